#include "client/heroes/RoleSystem.h"

#include "client/core/EventController.h"
#include "client/net/Ask.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;

enum { kDismissSound = 14, kPutOnSound = 19, kTakeOffSound = 20 };

}  // namespace

void RoleSystem::AddListeners() {
  ListenForRequests();
  ListenForWindows();
  RoleDataProxy& heroes = *RoleDataProxy::inst();
  heroes.onDressed.Add(this, [](bool isOn) { PlaySound(isOn ? kPutOnSound : kTakeOffSound); });
  heroes.onRenamed.Add(this, [] { PlaySound(kRenameSound); });
  heroes.onDismissed.Add(this, [] { PlaySound(kDismissSound); });
  heroes.onRefused.Add(this, [](Refused why) {
    TellRefusal(why);
    if (WasOtherwise(why)) Trigger(Events::REQUEST_ROLEDATA);
  });
}

void RoleSystem::ListenForRequests() {
  auto on = [this](std::string_view event, auto listener) {
    EventController::inst()->AddListener(event, this, listener);
  };
  on(Events::REQUEST_ROLEDATA, Ask<Request_Hero_Data>());
  on(Events::REQUEST_RECRUITLIST, Ask<Request_Hero_BuyList>());
  on(Events::REQUEST_HEROEXCHANGELIST, Ask<Request_Hero_ExchangeList>());
  on(Events::REQUEST_HEROREFRESH, Ask(&Request_Hero_DataRefresh::heroUid));
  // Cards are used as fast as the player taps; contracts, which bring heroes, one after the other.
  on(Events::REQUEST_USEHEROITEM,
     [teach = Ask(&Request_Hero_UseItem::itemId, &Request_Hero_UseItem::heroId),
      sign = AskOnce(this, &Request_Hero_UseItem::itemId)](int itemId, int heroUid) {
       heroUid ? teach(itemId, heroUid) : sign(itemId);
     });

  on(Events::REQUEST_RECRUITREFRESH, AskOnce(this, &Request_Hero_BuyListRefresh::refreshCostType));
  on(Events::REQUEST_BUYHERO, AskOnce(this, &Request_Hero_Buy::heroIndex, &Request_Hero_Buy::costType));
  on(Events::REQUEST_BUYNEWSLOT, AskOnce(this, &Request_Hero_FieldUnlock::useGem));
  on(Events::REQUEST_HEROEXCHANGE, AskOnce(this, &Request_Hero_Exchange::id));
  on(Events::REQUEST_WEAREQUIP, AskOnce(this, &Request_Hero_Equip::heroUid, &Request_Hero_Equip::equipField,
                                        &Request_Hero_Equip::onOrOff, &Request_Hero_Equip::equipUid));
  on(Events::REQUEST_HEROWEARALLEQUIP,
     AskOnce(this, &Request_Hero_EquipAuto::heroUid, &Request_Hero_EquipAuto::equip));
  on(Events::REQUEST_RENAME, AskOnce(this, &Request_Hero_Setting::nickName, &Request_Hero_Setting::heroUid));
  on(Events::REQUEST_DISMISSAL, AskOnce(this, &Request_Hero_Fire::heroUid));
  on(Events::REQUEST_HEROTRANSFER,
     AskOnce(this, &Request_Hero_Transfer::heroUid, &Request_Hero_Transfer::targetHeroId));
  on(Events::REQUEST_HERORECOVER,
     AskOnce(this, &Request_Hero_Recover::heroUid, &Request_Hero_Recover::costType));
  on(Events::REQUEST_REPAIREQUIP,
     AskOnce(this, &Request_Hero_FixBrokenEquip::heroUid, &Request_Hero_FixBrokenEquip::costType));
}

}  // namespace game
