/*
 * Runs two popups, one that shows a stack of equipment and one that takes pieces of it apart, and
 * the mediator that opens them on events. setEquipItem and SetData fill the windows from a stack.
 * When the bag changes, the mediator calls UpdateList on whichever window is showing, and that
 * looks the stack up by uid again and closes the window if it is gone. Locking and dismantling are
 * only requested here; the new numbers arrive with the bag's own events.
 */
#include "client/items/EquipItemViews.h"

#include "client/config/GameSettingManager.h"
#include "client/config/MakingRules.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/ProductionDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Sounds.h"
#include "client/ui/ViewPrefabName.h"

namespace game {

using Events = GameEventType;

// ---- One stack

void EquipItemDataView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  EquipItemDataComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  auto next = [this](const std::string& uid, int step) {
    std::string other = step < 0 ? GetFrontEquipItem(uid) : GetNextEquipItem(uid);
    // With no neighbour the answer is the same uid, so paging stays where it is.
    return other.empty() ? uid : other;
  };
  pager_.Use(pane.leftBtn, pane.rightBtn, next, [this](const std::string& uid) { TurnTo(uid); });
  pane.lockBtn->changed.Add(this, [this](bool isOn) {
    // A piece that the player does not own has an empty uid and cannot be locked. A toggle that
    // already agrees with the stack sends nothing.
    if (equip && !equip->itemUid.empty() && isOn != equip->isLock)
      Trigger(Events::EquipEvent::EQUIP_LOCK, equip->itemUid, isOn);
  });
  pane.removeBtn->clicked.Add(this, [this] {
    if (!equip) return;
    // A locked stack is refused here, before the dismantling window opens.
    if (equip->isLock) return ShowRefusal("物品已锁定");
    Trigger(Events::SHOWUI_EQUIPRESOLVEUI, equip);
  });
  pane.drawingBtn->clicked.Add(this, [this] {
    if (equip) Trigger(Events::SHOWUI_EQUIPINFOUI, equip->ID, EquipDataProxy::Drawings());
  });
}

void EquipItemDataView::onHide() {
  // With equip cleared, the button handlers and UpdateList do nothing on a hidden window, and the
  // stacks are no longer kept alive by it.
  equip = nullptr;
  currItemList.clear();
}

void EquipItemDataView::setEquipItem(const std::shared_ptr<EquipItem>& item,
                                     const ItemBagProxy::Equips& equipitems) {
  // UpdateList and TurnTo count on this: they pass on whatever the lookup gave, and a stack that
  // has left the bag comes as null.
  if (!item || !item->equipConfig) return hide();
  equip = item;
  // UpdateList, TurnTo and ShowAgain pass currItemList itself, so this may assign the list to
  // itself, which changes nothing. Clearing the member beforehand would empty the argument too.
  currItemList = equipitems;
  // The list holds shared pointers, which outlive stacks that have been used up. Those are dropped
  // so that the arrows do not lead to a stack that closes the window.
  std::erase_if(currItemList,
                [](auto& stack) { return !ItemBagProxy::inst()->GetEquipItem(stack->itemUid); });
  EquipItemDataComp& pane = *contentPane;
  const EquipDrawingsConfig& drawing = *equip->equipConfig->equipDrawingsConfig;
  bool isKnown = EquipDataProxy::inst()->GetEquipData(equip->ID) != nullptr;
  // An empty uid marks a piece that is shown without being in the bag; it gets neither the lock
  // nor the dismantling button.
  bool isOwned = !equip->itemUid.empty();
  // What a broken piece is, a good one of its kind tells.
  bool isBroken = GUIManager::GetViewIsShowingByViewID(ViewPrefabName::RoleEquipDamagedUI) ||
                  GUIManager::GetViewIsShowingByViewID(ViewPrefabName::RoleEquipDamagedInfoUI);
  pane.drawingBtn->GetNode()->SetActive(isKnown);
  pane.lockBtn->GetNode()->SetActive(isOwned && isKnown);
  pane.removeBtn->GetNode()->SetActive(isOwned && !isBroken && gameFacts.isGuideOver());
  pager_.Seen(equip->itemUid);

  int quality = equip->quality;
  pane.equipNameTx->text = equip->equipConfig->name();
  ShowKind(pane.equipSubTypeIcon, drawing.sub_type);
  pane.equipSubTypeTx->text = TierAndKind(drawing);
  pane.desTx->text = LocalText(drawing.desc);
  pane.qualityText->text = LocalText(StaticConstants::qualityNames.Of(quality));
  pane.qualityText->color = QualityColor(quality);
  pane.qualityIcon->SetSprite(StaticConstants::staticAtlasName, StaticConstants::qualityicon.Of(quality));
  pane.equipIconBg->SetSprite(StaticConstants::staticAtlasName,
                              StaticConstants::qualityColorSprict.Of(quality));
  ShowQualityFrame(pane.qualityFrame, quality);
  pane.equipIcon->SetSpriteURL(drawing.big_icon, StaticConstants::qualityColor.Of(quality), true);
  pane.inBoxNumberTx->text = Grouped(equip->Free());
  pane.inShelfNumberTx->text = Grouped(equip->onShelfCount);
  pane.lockBtn->SetOn(equip->isLock, true);
  pane.facts->Show(*equip->equipConfig, equip->sellPrice());
  if (isOwned && !equip->onShelfCount)
    pane.shelfWay->Show(drawing.sub_type);
  else
    pane.shelfWay->GetNode()->SetActive(false);
}

bool EquipItemDataView::ShowAgain() {
  // Fills the window from the stack and list it still keeps; if there is no stack, setEquipItem
  // hides it instead.
  setEquipItem(equip, currItemList);
  return true;
}

void EquipItemDataView::UpdateList() {
  // A piece without a uid would not be found in the bag, and looking it up would close the window
  // at each bag change.
  if (equip && !equip->itemUid.empty())
    setEquipItem(ItemBagProxy::inst()->GetEquipItem(equip->itemUid), currItemList);
}

std::string EquipItemDataView::Neighbour(const std::string& uid, int step) const {
  // A single stack would be its own neighbour in the circle, so fewer than two give an empty uid.
  return currItemList.size() < 2 ? "" : NextOf(currItemList, uid, step, &EquipItem::itemUid);
}

void EquipItemDataView::TurnTo(const std::string& uid) {
  setEquipItem(ItemBagProxy::inst()->GetEquipItem(uid), currItemList);
  // setEquipItem may have closed the window, in which case onHide clears equip and there is no
  // picture to animate.
  if (!equip || !GameSettingManager::inst()->needShowUIAnim()) return;
  Node* picture = contentPane->equipIcon->GetNode();
  // Stops the tween of the previous page, so quick paging does not leave two of them working on
  // the same scale.
  Tween::Kill(picture);
  Tween::Scale(picture, 1, 0.25f).From(0.7).Ease(Ease::kOutBack);
}

// ---- Taking it apart

void ResolveEquipItem::SetData(int itemID, int addCount, int count) {
  auto item = ItemBagProxy::inst()->GetItem(itemID);
  // A cell that was hidden by Clear has to come back when it gets an item.
  GetNode()->SetActive(item != nullptr);
  if (!item) return;
  resIcon->SetSprite(item->row->atlas, item->row->icon);
  int limit = ProductionDataProxy::inst()->GetResCountLimit(itemID);  // 0 without a bin
  // With a bin the text is stock and limit, as in 120/500; without one it is the stock alone.
  countTx->text = limit ? Concat(Grouped(item->count), "/", Grouped(limit)) : Grouped(item->count);
  // Widened before multiplying, so large amounts do not overflow an int. A part needed 3 times per
  // piece shows +12 for 4 pieces.
  addTx->text = Concat("+", Grouped(int64_t(addCount) * count));
}

void ResolveEquipUI::onInit() {
  ResolveEquipUIComp& pane = *contentPane;
  for (auto& button : {pane.closeBtn, pane.cancelBtn}) button->clicked.Add(this, [this] { hide(); });
  pane.resolveBtn->clicked.Add(this, [this] { resolveEquip(); });
  pane.addBtn->clicked.Add(this, [this] { setResolveNum(true); });
  pane.delBtn->clicked.Add(this, [this] { setResolveNum(false); });
}

void ResolveEquipUI::onHide() {
  // Cleared before the event below, which reaches this window's UpdateList through the mediator if
  // it still counts as shown; without data that returns at once.
  _data = nullptr;
  if (GameSettingManager::inst()->needShowUIAnim()) Trigger(Events::BagEvent::BAG_EQUIP_UPDATE);
}

void ResolveEquipUI::SetData(const std::shared_ptr<EquipItem>& equipItem) {
  // An empty stack is turned away as well, so the starting amount of 1 is always within the stack.
  if (!equipItem || equipItem->count < 1) return hide();
  _data = equipItem;
  resolveNum = 1;
  std::string name = _data->equipConfig->name();
  contentPane->titleTx->text = LocalText("正在分解{0}", {name});
  contentPane->tipsTx->text = LocalText("要分解{0}吗？", {name});
  const EquipDrawingsConfig& drawing = *_data->equipConfig->equipDrawingsConfig;
  contentPane->equipIcon->SetSprite(drawing.atlas, drawing.icon,
                                    StaticConstants::qualityColor.Of(_data->quality));
  refrshResolveEquipItems();
}

void ResolveEquipUI::UpdateList() {
  if (!_data) return;
  if (!ItemBagProxy::inst()->GetEquipItem(_data->itemUid)) return hide();
  // The bag updates a stack in place, so _data already has the new count. With 5 chosen and 3
  // left, the choice drops to 3.
  resolveNum = std::min(resolveNum, _data->count);
  refrshResolveEquipItems();
}

void ResolveEquipUI::setResolveNum(bool isAdd) {
  if (!_data) return;
  PlaySound(kAmountSound);
  int count = _data->count;
  // The amount runs in a circle from 1 to the stack's count. With 4 pieces, adding at 4 gives 5
  // and wraps to 1, and taking away at 1 gives 0 and wraps to 4.
  resolveNum += isAdd ? 1 : -1;
  if (resolveNum > count) resolveNum = 1;
  if (resolveNum < 1) resolveNum = count;
  refrshResolveEquipItems();
}

void ResolveEquipUI::refrshResolveEquipItems() {
  if (!_data) return;
  auto parts = PartsOf(*_data->equipConfig->equipDrawingsConfig);
  contentPane->resolveNumTx->text = ToText(resolveNum);
  for (size_t i = 0; i < contentPane->items.size(); ++i) {
    ResolveEquipItem& cell = *contentPane->items[i];
    // Cells beyond the last part are hidden, since they may still show a material of the stack
    // before.
    i < parts.size() ? cell.SetData(parts[i].needId, parts[i].needCount, resolveNum) : cell.Clear();
  }
}

void ResolveEquipUI::resolveEquip() {
  // Neither the count nor the window changes here. Once the bag reports the pieces gone,
  // UpdateList lowers the amount or closes the window.
  if (_data) Trigger(Events::EquipEvent::EQUIP_REMOVE, _data->itemUid, resolveNum);
}

// ---- What opens them

void EquipItemDataUIMediator::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(Events::SHOWUI_EQUIPITEMUI, this, &EquipItemDataUIMediator::openUI);
  events->AddListener(Events::HIDEUI_EQUIPITEMUI, this, &EquipItemDataUIMediator::closeUI);
  events->AddListener(Events::SHOWUI_EQUIPRESOLVEUI, this, &EquipItemDataUIMediator::openEquipResolveUI);
  events->AddListener(Events::HIDEUI_EQUIPRESOLVEUI, this, &EquipItemDataUIMediator::closeEquipResolveUI);
  // The stack that is shown can change in each of these ways.
  events->AddListener(Events::BagEvent::BAG_EQUIP_UPDATE, this, &EquipItemDataUIMediator::onBagEquipUpdate);
  events->AddListener(Events::BagEvent::Bag_inventory_numChg, this,
                      &EquipItemDataUIMediator::onBagEquipUpdate);
  events->AddListener(Events::EquipEvent::EQUIP_LOCK_ONE_REFRESH, this,
                      &EquipItemDataUIMediator::onEquipLockOneRefresh);
}

void EquipItemDataUIMediator::onEquipLockOneRefresh(const std::string&) { onBagEquipUpdate(); }

void EquipItemDataUIMediator::onBagEquipUpdate() {
  // Both are asked, because the dismantling window opens from the other one and the two can be on
  // show together.
  if (auto* view = GUIManager::Shown<EquipItemDataView>()) view->UpdateList();
  if (auto* view = GUIManager::Shown<ResolveEquipUI>()) view->UpdateList();
}

void EquipItemDataUIMediator::openUI(const std::string& equipuid, int equipid,
                                     const ItemBagProxy::Equips& equipitems) {
  // Opening by equipment id passes an empty uid and leaves the last one in place.
  if (!equipuid.empty()) currequipUid = equipuid;
  // The callback holds copies of the arguments, so it does not depend on the caller's still
  // existing when it runs.
  equipItemDataView = GUIManager::OpenView<EquipItemDataView>([=](EquipItemDataView* view) {
    ItemBagProxy* bag = ItemBagProxy::inst();
    if (!equipuid.empty()) return view->setEquipItem(bag->GetEquipItem(equipuid), equipitems);
    // By id, a stack that the player owns is preferred to a sample piece. The list is empty, so
    // there is nothing to page to.
    auto stack = bag->GetEquipItem(equipid);
    view->setEquipItem(stack ? stack : ItemBagProxy::Sample(equipid), {});
  });
}

void EquipItemDataUIMediator::closeUI() { GUIManager::HideView<EquipItemDataView>(); }

void EquipItemDataUIMediator::openEquipResolveUI(const std::shared_ptr<EquipItem>& equipItem) {
  equipResolveUI =
      GUIManager::OpenView<ResolveEquipUI>([equipItem](ResolveEquipUI* view) { view->SetData(equipItem); });
}

void EquipItemDataUIMediator::closeEquipResolveUI() { GUIManager::HideView<ResolveEquipUI>(); }

}  // namespace game
