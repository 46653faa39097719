/*
 * Turns the flags of a heartbeat into events for the features, then gives the whole message to the
 * scripts and lastly has the red points updated. These last two steps happen with every heartbeat,
 * even when no flag is set.
 */
#include "client/game/GlobalEventHandler.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"

namespace game {

void GlobalEventHandler::GameSystemDataChange(const Response_Heartbeat& data) {
  using Event = GameEventType;
  EventController* events = EventController::inst();
  auto tell = [events](int flag, auto... event) {
    // Only the value 1 counts as news; 0 and all other numbers trigger nothing.
    if (flag == 1) events->TriggerEvent(event...);
  };
  tell(data.newChatEvent, Event::ChatSysEvent::CHAT_UPDATE_NewChatData);
  tell(data.newMailEvent, Event::EmailEvent::EMAIL_REQUEST_DATA);
  tell(data.newUnionBuildEvent, Event::CityBuildingEvent::CITYBUILDING_GET_DATA);
  tell(data.newUnionBuildEvent, Event::SevenDayGoalEvent::REQUEST_SEVENDAYCHECK);
  tell(data.newUnionEvent, Event::UnionEvent::UNION_REQUEST_DATA, "");
  tell(data.newUnionScienceEvent, Event::UnionEvent::UNION_HAVENEWSCIENCEDATA);
  tell(data.newUnionSkillEvent, Event::UnionEvent::UNION_REQUEST_SKILLLIST);
  tell(data.newUnionHelpEvent, Event::UnionEvent::UNION_HAVENEWHELPDATA);
  tell(data.newUnionTaskEvent, Event::UnionEvent::UNION_HAVENEWTASKDATA);
  tell(data.newMarketEvent, Event::MarketCompEvent::MARKET_REDPOINT_HAVENEWBOOTHDATA);
  // Shares its event with newChatEvent, so a heartbeat with both flags triggers it twice.
  tell(data.newSystemMsgEvent, Event::ChatSysEvent::CHAT_UPDATE_NewChatData);
  CallLuaGlobalHeartbeatEvent(data);
  events->TriggerEvent(Event::UpdateGameRedPoints);
}

void GlobalEventHandler::CallLuaGlobalHeartbeatEvent(const Response_Heartbeat& data) {
  HotfixBridge::inst()->OncallLuaGlobalHeartbeatEvent(data.GetJsonData());
}

}  // namespace game
