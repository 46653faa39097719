/*
 * Listens to four signals of the network manager and turns them into what the player sees: a state
 * on the error panel, a tip or message box for a refusal, and a text when the server is not the
 * expected one. Heartbeats go on to GlobalEventHandler, which triggers the events of the features.
 * The listeners are all added under the owner that WatchConnection gets.
 */
#include "client/game/ConnectionNews.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/game/GlobalEventHandler.h"
#include "client/messages/Refused.h"
#include "client/net/NetworkManager.h"
#include "client/platform/PlatformManager.h"
#include "client/ui/FGUI.h"
#include "client/ui/GameMsgTipSystem.h"
#include "client/ui/GUIManager.h"
#include "client/ui/NetworkErrorPanel.h"

namespace game {
namespace {

void ShowState(Connection connection) {
  using Panel = NetworkErrorPanel;
  Panel::inst()->showState(connection == Connection::kGood   ? Panel::kNothing
                           : connection == Connection::kSlow ? Panel::kWaiting
                                                             : Panel::kLost);
}

// The player has to leave; the message says why. The server refuses again and again meanwhile.
void Refuse(int errorCode) {
  // While the tip is up, further refusals are dropped, whatever their code.
  if (FGUI::inst()->msgtipUI->GetNode()->ActiveSelf()) return;
  // The box needs its own check, as the one above sees only the tip; without it each repeated
  // refusal would ask for another box.
  auto ask = [](const char* text) {
    if (GUIManager::Showing<MsgBoxUIView>()) return;
    Trigger(GameEventType::SHOWUI_OK_MSGBOX, LocalText(text),
            std::function<void()>([] { PlatformManager::inst()->ExitApp(); }));
  };
  switch (Refused(errorCode)) {
    case Refused::kOldClient:
      return FGUI::inst()->msgtipUI->setShowInfo(PrefabTipUI::kClientTooOld);
    case Refused::kOldContent:
      return FGUI::inst()->msgtipUI->setShowInfo(PrefabTipUI::kNewContent);
    case Refused::kElsewhere:
      return FGUI::inst()->msgtipUI->setShowInfo(PrefabTipUI::kLoginElsewhere);
    case Refused::kBanned:
      return ask("您的账号因为异常，已被封禁，请联系官方运营团队！");
    case Refused::kMaintenance:
      return ask("服务器处于维护中，请重启游戏查看最新公告！");
    default:
      return FGUI::inst()->msgtipUI->setShowInfo(PrefabTipUI::kNoConnection);
  }
}

}  // namespace

void WatchConnection(Object* owner) {
  NetworkManager* network = NetworkManager::inst();
  network->onConnection.Add(owner, ShowState);
  network->onRefused.Add(owner, Refuse);
  network->onStranger.Add(owner, [] {
    std::string why = LocalText("这不是您要找的服务器。请从那里复制文件 build/protocol.json。");
    // Up to the login the text goes to the progress line. Update is named separately, so that it
    // counts wherever it stands in the order of the states.
    bool isStarting = gameFacts.state() == kGameState::Update || gameFacts.state() < kGameState::Login;
    if (isStarting) return FGUI::inst()->updateProgressText(why);
    Trigger(GameEventType::SHOWUI_OK_MSGBOX, why, std::function<void()>([] {}));
  });
  network->onHeartbeat.Add(owner, [](const std::shared_ptr<Response_Heartbeat>& news) {
    GlobalEventHandler::inst()->GameSystemDataChange(*news);
  });
}

}  // namespace game
