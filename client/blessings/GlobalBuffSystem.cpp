#include "client/blessings/GlobalBuffSystem.h"

#include "client/blessings/GlobalBuffViews.h"
#include "client/core/EventController.h"
#include "client/ui/WindowEvents.h"

namespace game {

void GlobalBuffSystem::AddListeners() {
  using Events = GameEventType::GlobalBuffEvent;
  EventController* events = EventController::inst();
  events->AddListener(Events::GLOBALBUFF_SHOWUI_DETAIL, this, Opens(&GlobalBuffDetailUI::SetData));
  events->AddListener(Events::GLOBALBUFF_DELBUFFITEM, this, Fills(&GlobalBuffDetailUI::DelOneBuff));
  events->AddListener(Events::REQEST_GLOBALBUFF_UPDATE, this, &GlobalBuffSystem::reqest_globalBuffUpdate);
}

void GlobalBuffSystem::reqest_globalBuffUpdate(int buffId) {
  Send(Of(&Request_Activity_Buff_Update::buffId, buffId));
}

}  // namespace game
