// Another piece from the shelves for a hero who wants to buy one.
#include "client/config/CustomerRules.h"
#include "client/config/GameFacts.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/customers/ShopperUIView.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Limits.h"

namespace game {

// Lets the player spend energy to offer a customer another piece from the shelves. SetSuggestList
// filters the pieces, sorts them by energy cost and puts the dearest affordable one on the suggest
// button; the list holds the unaffordable ones as well. The button and the cells both end in
// OnSuggestItemClick, which sends the choice on as an event. The scroller draws its cells by index
// from currOnShelfEquips, so its count must be set anew whenever that list changes while it is
// open.
static int EnergyFor(const EquipItem& equip) {
  return equip.equipConfig->equipQualityConfig->recommend_energy;
}
static int64_t Energy() { return UserDataProxy::inst()->playerData->energy; }

// ---- A cell

void SuggestListItem::Awake() {
  // Connected once, while setData may give the cell another piece later. The handler therefore
  // reads the cell's fields at the press, and compares the energy the player has then.
  pickBtn->clicked.Add(this, [this] {
    if (Energy() < recommend_energy) return ShowRefusal("能量不足");
    if (onclickCallBack) onclickCallBack(equipUid);
  });
}

void SuggestListItem::setData(const EquipItem& item, const std::function<void(const std::string&)>& onclick) {
  onclickCallBack = onclick;
  // Renewed only when the cell turns to another piece; a redraw of the same one leaves the guard
  // as it is.
  if (std::exchange(equipUid, item.itemUid) != item.itemUid) TapGuard::Renew(this);
  const EquipDrawingsConfig& drawing = *item.equipConfig->equipDrawingsConfig;
  bool isSuper = IsSuper(item.quality);
  itemNameTx->text = item.equipConfig->name();
  itemNameTx->color = QualityColor(item.quality);
  obj_superEquipSign->SetActive(isSuper);
  itemBgIcon->SetSprite("__common_1", isSuper ? "cktb_wupinkuang_super" : "cktb_wupinkuang");
  subTypeIcon->Show(drawing.sub_type);
  levelTx->text = ToText(drawing.level);
  storeTx->text = LocalText("x{0}", {ToText(item.count)});
  qualityIcon->SetSprite(StaticConstants::staticAtlasName,
                         StaticConstants::qualityColorSprict.Of(item.quality));
  ShowQualityFrame(qualityFrame, item.quality);
  itemIcon->SetSprite(drawing.atlas, drawing.icon,
                      item.quality == 1 ? "" : StaticConstants::qualityColor.Of(item.quality));
  sellPriceText->text = Grouped(item.sellPrice());
  recommend_energy = EnergyFor(item);
  suggestEnergyText->text = Concat("-", recommend_energy);
}

// ---- In the deal window

ItemBagProxy::Equips ShopperUIView::FilterTargetEquip(const ItemBagProxy::Equips& equips) {
  // Works on a copy, as the shelves' own list must stay whole. The record is used unchecked, so
  // somebody has to be shown; SetSuggestList makes sure of that. Locked pieces are left out.
  ItemBagProxy::Equips fitting = equips;
  auto record = Shown();
  auto* profession = HeroProfessionConfigManager::inst()->GetConfig(record->data.shopperId);
  std::erase_if(fitting, [&](const std::shared_ptr<EquipItem>& equip) {
    return equip->isLock ||
           !CanSuggest(record->data, profession, equip->equipid, *equip->equipConfig->equipDrawingsConfig);
  });
  return fitting;
}

void ShopperUIView::SetSuggestList(const ItemBagProxy::Equips& equips) {
  ShopperDealUIComp& pane = *contentPane;
  auto record = Shown();
  // Hidden first and shown again only near the end, so the early returns below leave no outdated
  // suggestion.
  pane.SuggestBtnTF->SetActive(false);
  if (!record || record->Is(EShopperType::Sell) || equips.empty()) return HideSuggestList();
  currOnShelfEquips = FilterTargetEquip(equips);
  // Ascending cost is what lets the search below split the list in two. Pieces of equal cost keep
  // the order they had on the shelves.
  std::ranges::stable_sort(currOnShelfEquips, {}, [](auto& equip) { return EnergyFor(*equip); });
  // An open list must learn its new length at once, as its cells index currOnShelfEquips directly.
  if (isShowingSuggests) SetListItemTotalCount(int(currOnShelfEquips.size()));
  auto tooDear =
      std::ranges::find_if(currOnShelfEquips, [](auto& equip) { return EnergyFor(*equip) > Energy(); });
  // With costs 5, 10 and 20 and 12 energy, tooDear stands at 20, two are affordable, and the one
  // before it, at 10, goes on the button. If nothing is too dear it stands at the end and the last
  // piece is taken.
  auto affordable = tooDear - currOnShelfEquips.begin();
  // With none affordable, tooDear is the beginning, and there is no element before it to take.
  if (!affordable) return;
  pane.SuggestBtnTF->SetActive(true);
  SetUsable(pane.SuggestBtn, true);
  pane.OtherSuggestBtn->GetNode()->SetActive(affordable > 1);
  SetCurrSuggest(**std::prev(tooDear));
}

void ShopperUIView::SetCurrSuggest(const EquipItem& equip) {
  ShopperDealUIComp& pane = *contentPane;
  if (std::exchange(currSuggestEquipItemUId, equip.itemUid) != equip.itemUid)
    TapGuard::Renew(pane.SuggestBtn);
  const EquipDrawingsConfig& drawing = *equip.equipConfig->equipDrawingsConfig;
  pane.SuggestIcon->SetSprite(drawing.atlas, drawing.icon, StaticConstants::qualityColor.Of(equip.quality));
  pane.suggest_superEquipSignObj->SetActive(IsSuper(equip.quality));
  pane.SuggestTLText->text = Concat("-", EnergyFor(equip));
  constexpr Color kMore{1, 0.84f, 0.36f, 1}, kLess{0.78f, 0.8f, 0.84f, 1};
  auto record = Shown();
  // If what he wants is missing, there is no deal to compare with, so any price counts as more.
  // Otherwise 400 against 500 gets the mark for less and the pale colour, 600 the golden one, and
  // an equal 500 the pale colour without the mark.
  bool isLess = !record->IsMissing() && equip.sellPrice() < record->data.price;
  bool isMore = record->IsMissing() || equip.sellPrice() > record->data.price;
  pane.SuggestPriceTx->text = Grouped(equip.sellPrice());
  pane.SuggestPriceTx->color = isMore ? kMore : kLess;
  pane.suggestBringsLess->SetActive(isLess);
}

void ShopperUIView::showSuggestList() {
  isShowingSuggests = true;
  // A list that is just closing still waits to be switched off; without this it would vanish soon
  // after being reopened.
  Tween::Kill(contentPane->uiAnimator);
  contentPane->suggestBgImg->SetActive(true);
  contentPane->suggestInventory->SetActive(true);
  SetListItemTotalCount(int(currOnShelfEquips.size()));
  // The best that he can pay for is the one on the button: the list begins there.
  auto best = std::ranges::find(currOnShelfEquips, currSuggestEquipItemUId, &EquipItem::itemUid);
  // The piece on the button may no longer be in the list, and then the scroller stays where it is.
  if (best != currOnShelfEquips.end()) scroller_.setItemByIndex(int(best - currOnShelfEquips.begin()));
  contentPane->uiAnimator->CrossFade("show", 0);
}

void ShopperUIView::SetListItemTotalCount(int count) {
  // refreshList passes the earlier count, which may be too large by now: 8 with 3 pieces left
  // becomes 3. This keeps the index in listitemRenderer within the list.
  listItemCount = std::clamp(count, 0, int(currOnShelfEquips.size()));
  scroller_.setCount(listItemCount);
}

void ShopperUIView::listitemRenderer(int index, SuggestListItem* cell) {
  // The callback is bound to the window, since it is kept in the cell after this call returns.
  cell->setData(*currOnShelfEquips[size_t(index)],
                engine::Bind(this, [this](const std::string& uid) { OnSuggestItemClick(uid); }));
}

void ShopperUIView::refreshList() { SetListItemTotalCount(listItemCount); }

void ShopperUIView::HideSuggestList() {
  isShowingSuggests = false;
  Tween::Kill(contentPane->uiAnimator);
  contentPane->suggestInventory->SetActive(false);
}

void ShopperUIView::OnSuggestItemClick(const std::string& equipUid) {
  // Nothing is changed here: the deal shown stays as it is until the answer to this event brings a
  // redraw.
  Trigger(GameEventType::ShopperEvent::SHOPPER_CHANGE_TAGETEQUIP, currShopperUId, equipUid);
}

}  // namespace game
