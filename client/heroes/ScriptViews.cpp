/*
 * Offers heroes for exchange in a list and lets the player use up items that raise one hero. The
 * list takes its length and rows from the store, and a cell's buy button either requests the
 * exchange or notes the wanted hero in the store and leads to buying a slot. The item window
 * remembers hero and type, so that it can refill itself and look up the stock at each tap. Both
 * send requests or events and leave hero and item counts alone.
 */
#include "client/heroes/ScriptViews.h"

#include "client/config/Wording.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/Limits.h"

namespace game {

using Events = GameEventType::RoleEvent;

// ---- The exchange

void HeroOfferComp::Awake() {
  // Set once, but reads data at the tap, so it serves whichever offer the cell was given last.
  takeBtn->onBuy = [this] {
    RoleDataProxy& store = *RoleDataProxy::inst();
    if (store.FieldNumAbtractHeroNum() > 0) return Trigger(Events::REQUEST_HEROEXCHANGE, data->id);
    if (store.JudgeHeroFieldIsMax()) return ShowTip("无空闲槽位", {}, kNoticeColor);
    // He comes as soon as there is room.
    store.slotComType = 2;
    // Both store fields must be written before the event, whose handler may return without opening
    // the window.
    store.exchangeHeroId = data->id;
    Trigger(Events::BUYSLOT_SHOWUI, store.heroFieldCount);
  };
}

void HeroOfferComp::setData(const std::shared_ptr<HeroExchangeInfoData>& offer) {
  // Compares pointers: the same offer shown again keeps its guard, another object renews it.
  if (std::exchange(data, offer) != offer) TapGuard::Renew(this);
  face->Show(*offer);
  nameTxt->text = LocalText(offer->nickName);
  professionTxt->text = offer->cfg ? CallingText(offer->cfg->name, offer->gender) : "";
  takeBtn->SetPrice(StaticConstants::glodID, offer->unlockCost);
  takeBtn->SetLevel(offer->unlockLevel);
  takeBtn->GetNode()->SetActive(offer->IsWaiting());
  lockObj->SetActive(offer->state == int(EHeroExchangeState::Lock));
  // At level 12 with unlockLevel 15 the text names level 15; from 15 on it asks for the previous
  // hero first.
  bool isLow = gameFacts.playerLevel() < offer->unlockLevel;
  lockTxt->text = isLow ? LocalText("{0}级解锁", {Grouped(offer->unlockLevel)}) : LocalText("先招募前一位");
  takenObj->SetActive(offer->state == int(EHeroExchangeState::Unlock));
}

void RoleExchangeView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::roleExchange;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  offers_ = SimpleScroller<HeroOfferComp>(contentPane->list, 0);
  offers_.setItemRenderer([](int index, HeroOfferComp* cell) {
    cell->setData(RoleDataProxy::inst()->heroFrontExchangeList()[size_t(index)]);
  });
}

void RoleExchangeView::Refresh() {
  offers_.setCount(int(RoleDataProxy::inst()->heroFrontExchangeList().size()));
}

// ---- Seeds

void UseGeneItemView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->useBtn->clicked.Add(this, [this] {
    auto seed = ItemBagProxy::inst()->GetItemsByType(ItemType::HeroPropertyUp, type_);
    if (!seed || seed->count < 1) return ShowRefusal("道具数量不足");
    Request_Hero_UseHeroStatusItem request;
    request.itemId = seed->ID;
    request.heroId = heroUid_;
    request.itemCount = 1;
    // The space keeps hero 1 with item 23 ("1 23") apart from hero 12 with item 3 ("12 3").
    SendOnce(RoleDataProxy::inst(), request, Concat(heroUid_, " ", seed->ID));
  });
}

void UseGeneItemView::setData(int heroUid, int type) {
  heroUid_ = heroUid;
  type_ = type;
  auto hero = RoleDataProxy::inst()->GetHeroDataByUid(heroUid);
  auto seed = ItemBagProxy::inst()->GetItemsByType(ItemType::HeroPropertyUp, type);
  if (!hero || !seed) return hide();
  UseGeneItemComp& pane = *contentPane;
  pane.icon->SetSprite(seed->row->atlas, seed->row->icon);
  pane.nameTxt->text = LocalText(seed->row->name);
  pane.effectTxt->text = LocalText(seed->row->desc);
  pane.countTxt->text = ToText(seed->count);
  pane.usedTxt->text = Concat(hero->GetGeneItemNum(type), "/", hero->config->gene_num);
  // Depends on the hero's limit only; with no seeds left the tap answers with a refusal.
  pane.useBtn->interactable = hero->GetGeneItemNum(type) < hero->config->gene_num;
}

}  // namespace game
