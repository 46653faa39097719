/*
 * Stands between the hero windows, the server and the hero store. Windows trigger request events,
 * which the request methods turn into messages; when the store reports a change, ListenForNews
 * turns it into events that refresh, close or open windows, and into sounds. Windows and requests
 * thus meet only through events. AddListeners ties all this together and must run before any of it
 * works.
 */
#include "client/heroes/RoleSystem.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/heroes/HeroInfoViews.h"
#include "client/net/Ask.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;

enum { kDismissSound = 14, kPutOnSound = 19, kTakeOffSound = 20 };

// One hero does not wait for what another one is to get.
template <class Request, class Field>
void SendOnceFor(int heroUid, Object* owner, Field Request::*field,
                 const std::type_identity_t<Field>& value) {
  // Field is deduced from the member pointer alone, since type_identity_t bars deduction from the
  // value, which is converted to the field's type instead.
  Request request = Of(field, value);
  request.heroUid = heroUid;
  SendOnce(owner, request, heroUid);
}

}  // namespace

void RoleSystem::AddListeners() {
  // The workers' listeners are added by the base class, so without this call the hero system would
  // lose them.
  WorkerSystem::AddListeners();
  ListenForRequests();
  ListenForWindows();
  ListenForNews();
  RoleDataProxy::inst()->onRefused.Add(Stay(), [](Refused why) {
    TellRefusal(why);
    // Where WasOtherwise holds, the heroes are fetched again, beyond telling the player why.
    if (WasOtherwise(why)) Trigger(Events::REQUEST_ROLEDATA);
  });
}

void RoleSystem::ListenForNews() {
  RoleDataProxy& heroes = *RoleDataProxy::inst();
  // The hero events go out for each changed hero, the two for the lists only once at the end: 3
  // heroes give 6 events and then 2, not 12.
  heroes.onHeroes.Add(Stay(), [](const RoleDataProxy::Heroes& changed) {
    for (auto& hero : changed) {
      Trigger(Events::RESPONSE_SETHEROINFODATA, hero->uid);
      Trigger(Events::RESPONSE_RESTINGSETDATA, hero, 0);
    }
    Trigger(Events::RESPONSE_EXPLORESHIFTIN);
    Trigger(Events::ROLEISSHOWING_SHOWUI);
  });
  heroes.onSlot.Add(Stay(), [] { Trigger(Events::BUYSLOT_HIDEUI); });
  // The recruiting windows are told to close before the new hero is shown.
  heroes.onHired.Add(Stay(), [](int heroUid) {
    Trigger(Events::ROLERECRUITSUB_HIDEUI);
    Trigger(Events::ROLERECRUIT_HIDEUI);
    Trigger(Events::GETHERO_SHOWUI, heroUid);
  });
  heroes.onDressed.Add(Stay(), [](int heroUid, bool isOn) {
    PlaySound(isOn ? kPutOnSound : kTakeOffSound);
    // Putting on ends the choice of pieces, taking off ends the window of the worn piece; either
    // way the hero's page follows.
    Trigger(isOn ? Events::ROLEWEAREQUIP_HIDEUI : Events::ROLEEQUIP_HIDEUI);
    Trigger(Events::ROLEINFO_SHOWUI, heroUid);
  });
  heroes.onRenamed.Add(Stay(), [](int heroUid) {
    PlaySound(kRenameSound);
    Trigger(Events::RESPONSE_SETHEROINFODATA, heroUid);  // he may look at another one by now
  });
  heroes.onDismissed.Add(Stay(), [](int heroUid) {
    PlaySound(kDismissSound);
    auto* page = GUIManager::Shown<RoleHeroInfoView>();
    // Both are read before ROLEINFO_HIDEUI, because hiding the page can change what is shown and
    // which window is current. If no page is open, isHis is false and decides alone.
    bool isHis = page && page->heroUid == heroUid, isSeen = page == GUIManager::CurrWindow();
    if (isHis) Trigger(Events::ROLEINFO_HIDEUI);
    // Only a player who was looking at the dismissed hero is led to the hero list; otherwise
    // ROLEISSHOWING_SHOWUI is sent.
    Trigger(Events::RESPONSE_EXPLORESHIFTIN);
    // The player may look at something else by now.
    Trigger(isHis && isSeen ? Events::ROLE_SHOWUI : Events::ROLEISSHOWING_SHOWUI);
  });
  heroes.onTransferred.Add(Stay(), [](int heroUid) {
    Trigger(Events::ROLETRANSFER_HIDEUI);
    Trigger(Events::ROLETRANSFERCOM_SHOWUI, heroUid);
    Trigger(Events::ROLEINFO_SHOWUI, heroUid);
  });
  heroes.onTaught.Add(Stay(), [](const HeroInfo& hero) { Trigger(Events::ROLEUSEITEMANIM_SHOW, hero); });
  heroes.onRested.Add(Stay(), [this](const std::vector<HeroInfo>& rested) { HeroesRested(rested); });
}

// One who was to join a party joins it now.
void RoleSystem::HeroesRested(const std::vector<HeroInfo>& rested) {
  using Explore = GameEventType::ExploreEvent;
  // The first entry is read below, so an empty list must end here.
  if (rested.empty()) return;
  RoleDataProxy& heroes = *RoleDataProxy::inst();
  int uid = rested.front().heroUid;
  // The resting and choosing windows close first, then the hero's data and the lists are
  // refreshed, and the party comes last.
  Trigger(Events::ROLERESTING_HIDEUI);
  Trigger(Explore::EXPLORESELECTHERO_HIDEUI);
  Tell("HideUI_RefugeSelectHero");
  Tell("RefreshUI_RefugeSelectHero");
  Trigger(Events::RESPONSE_SETHEROINFODATA, uid);
  Trigger(Events::ROLEISSHOWING_SHOWUI);
  // Several heroes only refresh the preparation windows, as no single one was picked for a place.
  if (rested.size() > 1) {
    Trigger(Explore::RESPONSE_PREPAREREFRESHDATA);
    Tell("RefreshUI_RefugePrepareUI");
  } else {
    // The place is handed over and set back to 0 in one step: with index 3 the event gets uid and
    // 3, and the next rest does not reuse it. The refuge keeps its own index, used up the same
    // way.
    Trigger(Explore::EXPLOREPREPAREADD_COM, uid, std::exchange(heroes.curExploreSelectHeroIndex, 0));
    Tell("ShowUI_RefugePrepareUIAddHero", uid, std::exchange(heroes.curRefugeSelectHeroIndex, 0));
  }
}

// ---- Requests

void RoleSystem::ListenForRequests() {
  // What a window triggers must fit the handler's parameters in order: REQUEST_REPAIREQUIP carries
  // a uid and a cost type, as requestRepairEquip takes them.
  auto on = [this](std::string_view event, auto operation) {
    EventController::inst()->AddListener(event, this, operation);
  };
  on(Events::REQUEST_ROLEDATA, &RoleSystem::requestRoleData);
  on(Events::REQUEST_BUYNEWSLOT, &RoleSystem::requestBuyNewSlot);
  on(Events::REQUEST_RECRUITLIST, &RoleSystem::requestRecruitRoleListData);
  on(Events::REQUEST_RECRUITREFRESH, &RoleSystem::requestRecruitRefresh);
  on(Events::REQUEST_BUYHERO, &RoleSystem::requestHeroBuy);
  on(Events::REQUEST_WEAREQUIP, &RoleSystem::requestWearEquip);
  on(Events::REQUEST_HEROWEARALLEQUIP, &RoleSystem::requestWearAllEquips);
  on(Events::REQUEST_RENAME, &RoleSystem::requestHeroRename);
  on(Events::REQUEST_DISMISSAL, &RoleSystem::requestDismissalHero);
  on(Events::REQUEST_USEHEROITEM, &RoleSystem::requestUseHeroItem);
  on(Events::REQUEST_HERORECOVER, &RoleSystem::requestRecoverHero);
  on(Events::REQUEST_HEROTRANSFER, &RoleSystem::requestHeroTransfer);
  on(Events::REQUEST_HEROREFRESH, &RoleSystem::requestHeroRefresh);
  on(Events::REQUEST_REPAIREQUIP, &RoleSystem::requestRepairEquip);
  on(Events::REQUEST_HEROEXCHANGELIST, &RoleSystem::requestHeroExchangeList);
  on(Events::REQUEST_HEROEXCHANGE, &RoleSystem::requestHeroExchange);
}

// Merely fetches data, so it uses Send and may go out again while an earlier one is still open.
void RoleSystem::requestRoleData() { Send(Request_Hero_Data()); }

void RoleSystem::requestBuyNewSlot(int buyType) {
  SendOnce(this, Of(&Request_Hero_FieldUnlock::useGem, buyType));
}

void RoleSystem::requestRecruitRoleListData() { Send(Request_Hero_BuyList()); }

void RoleSystem::requestRecruitRefresh(int costType) {
  SendOnce(this, Of(&Request_Hero_BuyListRefresh::refreshCostType, costType));
}

void RoleSystem::requestHeroBuy(int index, int costType) {
  // AskOnce gets the fields first and returns something to call with their values, so both lists
  // must keep the same order.
  AskOnce(this, &Request_Hero_Buy::heroIndex, &Request_Hero_Buy::costType)(index, costType);
}

void RoleSystem::requestWearEquip(int heroUid, int equipFieldId, int onOrOff, const std::string& equipUid) {
  Request_Hero_Equip request;
  request.heroUid = heroUid;
  request.equipField = equipFieldId;
  request.onOrOff = onOrOff;
  request.equipUid = equipUid;
  // The uid is also the key, so a second change of clothes for the same hero waits for the first,
  // but other heroes do not.
  SendOnce(this, request, heroUid);
}

void RoleSystem::requestWearAllEquips(int heroUid, const std::vector<HeroEquipAuto>& equips) {
  SendOnceFor(heroUid, this, &Request_Hero_EquipAuto::equip, equips);
}

// The name comes first here, unlike in the other requests about a hero, so the events must pass it
// first too.
void RoleSystem::requestHeroRename(const std::string& nickName, int heroUid) {
  SendOnceFor(heroUid, this, &Request_Hero_Setting::nickName, nickName);
}

void RoleSystem::requestDismissalHero(int heroUid) {
  SendOnce(this, Of(&Request_Hero_Fire::heroUid, heroUid), heroUid);
}

// Cards are used as fast as the player taps; contracts, which bring heroes, one after the other.
void RoleSystem::requestUseHeroItem(int itemId, int heroUid) {
  // A uid of 0 means the item is not for a hero; such a request is held to one at a time. With a
  // hero, plain Ask sends each tap.
  if (!heroUid) return SendOnce(this, Of(&Request_Hero_UseItem::itemId, itemId));
  Ask(&Request_Hero_UseItem::itemId, &Request_Hero_UseItem::heroId)(itemId, heroUid);
}

void RoleSystem::requestRecoverHero(int heroUid, int costType) {
  // For all who rest the uid is 0, which then serves as the key as well, apart from that of any
  // single hero.
  SendOnceFor(heroUid, this, &Request_Hero_Recover::costType, costType);
}

void RoleSystem::requestHeroTransfer(int heroUid, int targetHeroId) {
  SendOnceFor(heroUid, this, &Request_Hero_Transfer::targetHeroId, targetHeroId);
}

void RoleSystem::requestHeroRefresh(int heroUid) { Send(Of(&Request_Hero_DataRefresh::heroUid, heroUid)); }

void RoleSystem::requestRepairEquip(int heroUid, int costType) {
  // The cost type is one of the values of Request_Hero_FixBrokenEquip that the repair window
  // passes on.
  SendOnceFor(heroUid, this, &Request_Hero_FixBrokenEquip::costType, costType);
}

void RoleSystem::requestHeroExchangeList() { Send(Request_Hero_ExchangeList()); }

void RoleSystem::requestHeroExchange(int id) { SendOnce(this, Of(&Request_Hero_Exchange::id, id)); }

}  // namespace game
