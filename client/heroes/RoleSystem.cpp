#include "client/heroes/RoleSystem.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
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
  ListenForNews();
  RoleDataProxy::inst()->onRefused.Add(this, [](Refused why) {
    TellRefusal(why);
    if (WasOtherwise(why)) Trigger(Events::REQUEST_ROLEDATA);
  });
}

void RoleSystem::ListenForNews() {
  RoleDataProxy& heroes = *RoleDataProxy::inst();
  heroes.onHeroes.Add(this, [](const RoleDataProxy::Heroes& changed) {
    for (auto& hero : changed) {
      Trigger(Events::RESPONSE_SETHEROINFODATA, hero->uid);
      Trigger(Events::RESPONSE_RESTINGSETDATA, hero, 0);
    }
    Trigger(Events::RESPONSE_EXPLORESHIFTIN);
    Trigger(Events::ROLEISSHOWING_SHOWUI);
  });
  heroes.onSlot.Add(this, [] { Trigger(Events::BUYSLOT_HIDEUI); });
  heroes.onHired.Add(this, [](int heroUid) {
    Trigger(Events::ROLERECRUITSUB_HIDEUI);
    Trigger(Events::ROLERECRUIT_HIDEUI);
    Trigger(Events::GETHERO_SHOWUI, heroUid);
  });
  heroes.onDressed.Add(this, [](int heroUid, bool isOn) {
    PlaySound(isOn ? kPutOnSound : kTakeOffSound);
    Trigger(isOn ? Events::ROLEWEAREQUIP_HIDEUI : Events::ROLEEQUIP_HIDEUI);
    Trigger(Events::ROLEINFO_SHOWUI, heroUid);
  });
  heroes.onRenamed.Add(this, [](int heroUid) {
    PlaySound(kRenameSound);
    Trigger(Events::ROLEINFO_SHOWUI, heroUid);
  });
  heroes.onDismissed.Add(this, [] {
    PlaySound(kDismissSound);
    Trigger(Events::ROLEINFO_HIDEUI);
    Trigger(Events::ROLE_SHOWUI);
  });
  heroes.onTransferred.Add(this, [](int heroUid) {
    Trigger(Events::ROLETRANSFER_HIDEUI);
    Trigger(Events::ROLETRANSFERCOM_SHOWUI, heroUid);
    Trigger(Events::ROLEINFO_SHOWUI, heroUid);
  });
  heroes.onTaught.Add(this, [](const HeroInfo& hero) { Trigger(Events::ROLEUSEITEMANIM_SHOW, hero); });
  heroes.onRested.Add(this, [this](const std::vector<HeroInfo>& rested) { HeroesRested(rested); });
}

// One who was to join a party joins it now.
void RoleSystem::HeroesRested(const std::vector<HeroInfo>& rested) {
  using Explore = GameEventType::ExploreEvent;
  RoleDataProxy& heroes = *RoleDataProxy::inst();
  int uid = rested.front().heroUid;
  Trigger(Events::ROLERESTING_HIDEUI);
  Trigger(Explore::EXPLORESELECTHERO_HIDEUI);
  Tell("HideUI_RefugeSelectHero");
  Tell("RefreshUI_RefugeSelectHero");
  Trigger(Events::RESPONSE_SETHEROINFODATA, uid);
  Trigger(Events::ROLEISSHOWING_SHOWUI);
  if (rested.size() > 1) {
    Trigger(Explore::RESPONSE_PREPAREREFRESHDATA);
    Tell("RefreshUI_RefugePrepareUI");
  } else {
    Trigger(Explore::EXPLOREPREPAREADD_COM, uid, std::exchange(heroes.curExploreSelectHeroIndex, 0));
    Tell("ShowUI_RefugePrepareUIAddHero", uid, std::exchange(heroes.curRefugeSelectHeroIndex, 0));
  }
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
