/*
 * Links the events about global buffs with the windows and the server. AddListeners ties four
 * events to the methods here: two pass news on to the main screen and the detail window, one opens
 * that window, and one sends the server a buff's id.
 */
#include "client/blessings/GlobalBuffSystem.h"

#include "client/blessings/GlobalBuffViews.h"
#include "client/core/EventController.h"
#include "client/menu/MenuUIView.h"
#include "client/ui/WindowEvents.h"

namespace game {

void GlobalBuffSystem::AddListeners() {
  using Events = GameEventType::GlobalBuffEvent;
  EventController* events = EventController::inst();
  events->AddListener(Events::GLOBALBUFF_REFRESHUI_BUFFITEM, this, &GlobalBuffSystem::refreshMainUIBuffItems);
  events->AddListener(Events::GLOBALBUFF_SHOWUI_DETAIL, this, &GlobalBuffSystem::showGlobalBuffDetail);
  events->AddListener(Events::GLOBALBUFF_DELBUFFITEM, this, &GlobalBuffSystem::delOneBuff);
  events->AddListener(Events::REQEST_GLOBALBUFF_UPDATE, this, &GlobalBuffSystem::reqest_globalBuffUpdate);
}

void GlobalBuffSystem::refreshMainUIBuffItems() { FillShown(&MenuUIView::RefreshGlobalBuff); }
void GlobalBuffSystem::showGlobalBuffDetail(GlobalBuffType type) {
  // SetData hides the window again when there is no buff of this type.
  OpenWith(&GlobalBuffDetailUI::SetData, type);
}
// The window closes only if it shows the buff with this id.
void GlobalBuffSystem::delOneBuff(int buffUId) { FillShown(&GlobalBuffDetailUI::DelOneBuff, buffUId); }

void GlobalBuffSystem::reqest_globalBuffUpdate(int buffId) {
  Send(Of(&Request_Activity_Buff_Update::buffId, buffId));
}

}  // namespace game
