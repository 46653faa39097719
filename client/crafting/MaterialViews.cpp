/*
 * Helps the player to get what a making lacks. RefillComp is the part that both windows share: it
 * shows how full a bin is and offers to fill it for gems or union coins. ResourceBuyProductionUI
 * puts it around one material, while LackResUIView leafs through a list of needs and adds ways
 * such as making, the market or exploring. Purchases go out as events; RefreshResProduction then
 * redraws the windows or drops needs that are met. When enough is there, an event tells the asker
 * to check again whether the making can begin.
 */
#include "client/crafting/MaterialViews.h"

#include "client/config/ExploreConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/GemPrices.h"
#include "client/config/GuideConfig.h"
#include "client/config/UnionConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/messages/ResourceMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"
#include "client/ui/ViewParts.h"

namespace game {
namespace {

using Bag = GameEventType::BagEvent;
using Production = GameEventType::ProductionEvent;
using Market = GameEventType::MarketCompEvent;

constexpr int kActivityMaterial = 30051;  // comes from an activity of the scripts

constexpr StockLook kStock{.isShort = nullptr, .needed = "bb887c", .size = 56};

// Null stands both for a material without production and for one whose production is not
// activated, so callers need a single test for "no bin".
ProductionDataProxy::Production ProductionOf(int itemId) {
  auto production = ProductionDataProxy::inst()->GetResProduction(itemId);
  return production && production->isActivate ? production : nullptr;
}

}  // namespace

// ---- Filling up

void RefillComp::Awake() {
  gemBuyButton->onBuy = [this] {
    gemBuyButton->asking->SetActive(false);
    if (HasMoney(StaticConstants::gemID, gemPrice_))
      Buy(Bag::Bag_BuyProduction, Request_Resource_BuyProduction::wCmd);
  };
  unionBuyButton->clicked.Add(this, [this] { BuyFromUnion(); });
}

bool RefillComp::Show(int itemId) {
  // Renewed only when the material changes; a refresh of the same one, as after a purchase, leaves
  // the guard as it is.
  if (std::exchange(itemId_, itemId) != itemId) TapGuard::Renew(this);
  auto production = ProductionOf(itemId);
  GetNode()->SetActive(production != nullptr);
  if (!production) return false;
  int limit = int(production->countLimit);
  // Room left in the bin: a limit of 100 with 70 in stock gives 30. Stock above the limit, say
  // 130, gives 0 and not -30, and so counts as full.
  lackCount_ = std::max(0, limit - int(ItemBagProxy::inst()->resItemCount(itemId)));
  bool isFull = lackCount_ < 1;
  isFull ? slider->RefreshMakeBar(1, 1)
         : slider->RefreshMakeBar(float(production->duration), float(production->time()));
  full->SetActive(isFull);
  gemBuyButton->GetNode()->SetActive(!isFull);
  gemPrice_ = DiamondCountUtils::GetEquipMakeMaterialsReFullCost(lackCount_);
  gemBuyButton->SetPrice(StaticConstants::gemID, gemPrice_);
  replenishCountTx->text = isFull ? "" : LocalText("{0} x{1}", {LocalText("补充"), Grouped(lackCount_)});
  // A full bin passes null, which hides the button, the countdown and the remaining count
  // together.
  ShowUnionOffer(isFull ? nullptr : UnionResourceConfigManager::inst()->GetConfig(itemId), *production);
  return true;
}

void RefillComp::SetBusy(bool isBusy) {
  gemBuyButton->button->interactable = unionBuyButton->interactable = !isBusy;
}

void RefillComp::ShowUnionOffer(const UnionResourceConfig* offer, ResourceProduction& production) {
  int times = production.unionCanBuyTimes();
  unionBuyButton->GetNode()->SetActive(offer && times > 0);
  unionBuyCountdownTx->GetNode()->SetActive(offer && times < 1);
  remainCountTx->text = offer && times > 0 ? LocalText("剩余{0}次", {Grouped(times)}) : "";
  if (!offer) return;
  if (times < 1) {
    unionBuyCountdownTx->format = [](int seconds) {
      return Concat(LocalText("下次倒计时"), "\n", TimeUtils::timeSpan3Str(seconds));
    };
    // Aims at least one second ahead even if the countdown reads 0. At its end Show runs for the
    // current material and reads the purchases left anew.
    unionBuyCountdownTx->CountTo(
        GameTimer::inst()->serverNow() + std::max(1, production.unionBuyCountdownTime()),
        [this] { Show(itemId_); });
  }
  unionPrice_ = offer->price;
  unionReplenishCountTx->text =
      LocalText("{0} x{1}", {LocalText("补充"), Grouped(offer->AmountFor(production.countLimit))});
  unionBuyCoinTx->text = Grouped(unionPrice_);
  unionBuyCoinTx->color =
      UserDataProxy::inst()->playerData->unionCoin < unionPrice_ ? kTooDearColor : Color();
}

void RefillComp::BuyFromUnion() {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  if (player.unionCoin < unionPrice_) return ShowRefusal(player.hasUnion() ? "联盟币不足" : "请先加入联盟");
  Buy(Bag::Bag_BuyProductionByUnoinCoin, Request_Resource_BuyProductionDaily::wCmd);
}

// What makings have used by now is to be filled up too, so the server hears of them first.
void RefillComp::Buy(std::string_view event, int command) {
  // A local copy, so that the check and the order name the same material even if a listener of the
  // first event calls Show with another one.
  int itemId = itemId_;
  // The id is part of the question, so a pending order blocks a second one for this material but
  // not one for a different material.
  if (NetworkEvent::inst()->IsWaiting(command, ToText(itemId))) return ShowTip("正在处理......");
  Trigger(Production::SyncUpdateProductionData);
  Trigger(event, itemId);
}

// ---- One material

void ResourceBuyProductionUI::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::selfUnionToken;
  contentPane->closeButton->clicked.Add(this, [this] { hide(); });
}

// Without a bin the limit is 0, so the window takes its low shape, the refill part hides and a tip
// asks for a bin. With a full bin the window stays open, but whoever waits for materials is told
// to check again.
void ResourceBuyProductionUI::setItem(int id) {
  itemId = id;
  needMaterialsInfo need{needMaterialsInfo::kMaterial, id, 0};
  ShowNeed(contentPane->icon, need);
  contentPane->nameTx->text = NameOf(need);
  auto production = ProductionOf(id);
  int owned = OwnedOf(need), limit = production ? int(production->countLimit) : 0;
  contentPane->currInventoryTx->text = StockText(owned, limit, kStock);
  constexpr float kWhole = 860, kNothingToBuy = 640;
  contentPane->uiAnimator->GetNode()->Get<FitsScreen>()->SetHeight(owned < limit ? kWhole : kNothingToBuy);
  if (!contentPane->refill->Show(id)) return ShowTip("请先摆放对应的资源篮");
  if (owned >= limit) Trigger(Production::UIRefresh_CheckMakeEquipRes);
}

void ResourceBuyProductionUI::RefreshResProduction(int id) {
  auto production = id == itemId ? ProductionOf(id) : nullptr;
  if (!production) return;
  // Closes once the bin is full; otherwise everything is drawn anew, since stock, price and offers
  // have all moved.
  ItemBagProxy::inst()->resItemCount(id) >= int64_t(production->countLimit) ? hide() : setItem(id);
}

// ---- All that is missing

void LackResUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::selfUnionToken;
  LackResUIComp& pane = *contentPane;
  pane.closeButton->clicked.Add(this, [this] { hide(); });
  // Finds its way by id and not by position, so leafing still works after setData has replaced the
  // list.
  auto next = [this](int id, int step) {
    return NextOf(_lackResItems, id, step, &needMaterialsInfo::needId);
  };
  pager_.Use(pane.leftBtn, pane.rightBtn, next, [this](int id) { See(id); });
  pane.makeButton->clicked.Add(this, [this] { Make(); });
  pane.marketButton->clicked.Add(this, [this] { GoToMarket(); });
  pane.ectypalButton->clicked.Add(this, [this] { GoExploring(); });
  pane.putResBoxButton->clicked.Add(this, [this] {
    const auto* help = GameHelpNavigationConfigManager::inst()->GetHelpConfigBytyp(
        helpConfig::kNoBin, _lackResItems[place_].needId);
    if (help) Tell("ShowUI_GameHintUI", help->id);
  });
}

void LackResUIView::onShown() { PlaySound(kOpenSound); }

void LackResUIView::onHide() {
  Tween::Kill(this);
  _lackResItems.clear();  // the next shortage begins with its first thing
  EquipDataProxy::inst()->lackResIsShowing = false;
  PlaySound(kTabSound);
}

// Remembers the id in sight, not its place: if the second of three is shown and the first drops
// out, See finds it again at place 0. After onHide the list is empty while place_ may still be 2,
// hence the bounds check; id 0 is then looked up, and if nothing matches, the first need is shown.
void LackResUIView::setData(const std::vector<needMaterialsInfo>& lackResItems) {
  if (lackResItems.empty()) return hide();
  // The same thing stays in sight while others are found.
  int shown = place_ < _lackResItems.size() ? _lackResItems[place_].needId : 0;
  _lackResItems = lackResItems;
  See(shown);
}

// An id that is not in the list falls back to the first need. The list must not be empty, because
// setItem reads it at place_ without a check.
void LackResUIView::See(int id) {
  auto found = std::ranges::find(_lackResItems, id, &needMaterialsInfo::needId);
  place_ = found == _lackResItems.end() ? 0 : size_t(found - _lackResItems.begin());
  setItem();
}

void LackResUIView::setItem() {
  LackResUIComp& pane = *contentPane;
  const needMaterialsInfo need = _lackResItems[place_];
  int owned = OwnedOf(need);
  pager_.Seen(need.needId);
  pane.titleNumTx->text = Concat(place_ + 1, "/", _lackResItems.size());
  ShowNeed(pane.icon, need);
  pane.nameTx->text = NameOf(need);
  pane.currInventoryTx->text = StockText(owned, need.needCount, kStock);
  pane.willDoTx->text = WhatWillDo(need);
  pane.makeButton->GetNode()->SetActive(need.type == need.kEquipment);
  pane.marketButton->GetNode()->SetActive(need.type != need.kMaterial);
  // Hidden first, because the window is reused for each need; the branches below switch on what
  // fits this one.
  pane.ectypalButton->GetNode()->SetActive(false);
  pane.putResBoxButton->GetNode()->SetActive(false);
  pane.lackResTips_1->GetNode()->SetActive(false);
  if (need.type == need.kItem) ShowWayToFind(need);
  // Where one leafs through several things, the arrows stay below the finger.
  constexpr float kWhole = 980, kOnlyWays = 710;
  bool hasMore = need.type == need.kMaterial || !pane.willDoTx->text.empty() || _lackResItems.size() > 1;
  pane.uiAnimator->GetNode()->Get<FitsScreen>()->SetHeight(hasMore ? kWhole : kOnlyWays);
  if (need.type != need.kMaterial) return pane.refill->GetNode()->SetActive(false);

  auto production = ProductionOf(need.needId);
  if (!pane.refill->Show(need.needId)) {
    ShowTip("请先摆放对应的资源篮");
    pane.willDoTx->text = LocalText("店里摆个资源篮，它会自己慢慢装满。");
  }
  // Another bin is needed where the others are too small.
  bool isTooSmall = !production || int(production->countLimit) < need.needCount;
  // Stuck means that waiting or buying cannot help. For a need of 50, a bin of 40 holding 30 is
  // too small but still fills, so the hint about growing stays. With 40 in it nothing more fits,
  // and the button for another bin appears.
  bool isStuck = isTooSmall && (!production || owned >= int(production->countLimit));
  pane.putResBoxButton->GetNode()->SetActive(isStuck);
  pane.lackResTips_1->GetNode()->SetActive(!isStuck);
  // Returns before the purchase buttons are enabled again below; CheckAgain keeps them locked for
  // its short wait.
  if (owned >= need.needCount) return CheckAgain();
  setBtnRefreshAni(false);
  // What has grown by now counts. It may fill this window anew.
  if (production) Trigger(Production::SyncUpdateProductionData);
}

void LackResUIView::ShowWayToFind(const needMaterialsInfo& need) {
  LackResUIComp& pane = *contentPane;
  auto show = [&](const std::string& atlas, const std::string& icon, const std::string& text) {
    pane.ectypalButton->GetNode()->SetActive(true);
    pane.ectypalBtnIcon->SetSprite(atlas, icon);
    pane.ectypalBtnText->text = text;
  };
  if (need.needId == kActivityMaterial) {
    HotfixBridge* scripts = HotfixBridge::inst();
    bool hasRewards = scripts->GetActivity_GoldenCityCanRewardCount() > 0;
    // Rewards still to be collected open this way even if the activity is no longer on or the
    // level is too low. Without them both the level and a running activity are needed.
    if (!hasRewards && !(IsOpen(Par::CityEventLevel) && scripts->GetActivity_GoldenCityFlag())) return;
    const itemConfig* item = ItemconfigManager::inst()->GetConfig(int(WorldPar(Par::CityEventItem)));
    return show(item ? item->atlas : "", item ? item->icon : "", LocalText("前往活动"));
  }
  if (const auto* place = ExploreInstanceConfigManager::inst()->GetConfigByDropid(need.needId))
    show(StaticConstants::exploreAtlas, place->instance_icon,
         LocalText("前往{0}", {LocalText(place->instance_name)}));
}

// Whoever asked for it looks again whether he can begin; a moment later, so that the numbers are seen.
void LackResUIView::CheckAgain() {
  // Ends a wait that is still running, so several refreshes in quick succession lead to one event,
  // 0.1 seconds after the last.
  Tween::Kill(this);
  setBtnRefreshAni(true);
  Tween::Wait(this, 0.1f).OnEnd(this, [this] {
    setBtnRefreshAni(false);
    Trigger(Production::UIRefresh_CheckMakeEquipRes);
  });
}

void LackResUIView::RefreshResProduction(int itemId) {
  auto isCovered = [&](const needMaterialsInfo& need) {
    return need.type == need.kMaterial && need.needId == itemId && OwnedOf(need) >= need.needCount;
  };
  if (_lackResItems.empty()) return;
  // The need in sight is redrawn even when it is met, so the player sees the new number before
  // setItem goes on to CheckAgain. Others that are met just leave the list. The shown need has a
  // different id there and survives, so setData never gets an empty list from here.
  if (_lackResItems[place_].needId == itemId) return setItem();
  auto left = _lackResItems;
  if (std::erase_if(left, isCovered)) setData(left);
}

void LackResUIView::Make() {
  // The need names a piece of a certain quality, while making starts from its drawing, so equip_id
  // is looked up first. A missing row and a drawing the player does not have end in the same
  // refusal.
  const EquipQualityConfig* piece =
      EquipConfigManager::inst()->GetEquipQualityConfig(_lackResItems[place_].needId);
  if (!piece || !EquipDataProxy::inst()->GetEquipData(piece->equip_id)) return ShowRefusal("图纸暂未解锁");
  Trigger(Production::EQUIP_PRODUCTIONLIST_START, piece->equip_id);
}

void LackResUIView::GoToMarket() {
  // Copied before the pop-ups close, since onHide of this window empties the list.
  const needMaterialsInfo need = _lackResItems[place_];
  if (!HasLevel(Par::MarketLevel)) return;
  // If 5 are needed and OwnedOf counts 2, 3 are lacking. If 1 of exactly this quality is in the
  // bag, the market is told 4, so that its window closes after 3 more and not after 2.
  int lackCount = need.needCount - OwnedOf(need);
  // The market's window closes once he has so many of just this quality.
  if (need.type == need.kEquipment) lackCount += ItemBagProxy::inst()->getEquipNumber(need.needId);
  GUIManager::ClosePopUps();
  Trigger(Market::MARKETUI_REQUIREDITEM, int(need.type == need.kItem), need.needId, lackCount, false);
}

void LackResUIView::GoExploring() {
  using Explore = GameEventType::ExploreEvent;
  HotfixBridge* scripts = HotfixBridge::inst();
  // Read first for the same reason as in GoToMarket: once this window is closed, place_ may point
  // past the end of the list.
  int item = _lackResItems[place_].needId;
  GUIManager::ClosePopUps();
  if (item != kActivityMaterial) {
    Trigger(Explore::EXPLORE_SHOWUI);
    if (const auto* place = ExploreInstanceConfigManager::inst()->GetConfigByDropid(item))
      Trigger(Explore::Explore_JumpToTargetExplore, place->instance_group);
    return;
  }
  // A running activity leads to its main window; one that is over leads to the reward list if
  // rewards are left, and otherwise nothing opens.
  if (scripts->GetActivity_GoldenCityFlag()) return Tell("OpenUI_GoldenCityMain", 0);
  if (scripts->GetActivity_GoldenCityCanRewardCount() > 0)
    Tell("OpenUI_GoldenCityRewardList", scripts->GetActivity_GoldenCityCurScoreLv());
}

}  // namespace game
