/*
 * Fills the bag window and its cells. A refresh reads the lists for the current tab from
 * ItemBagProxy, then sets the header and the cell count, and the scroller has setBagItemData fill
 * cells from those lists by index, so the lists must be read before the count is set. A click
 * comes back through itemOnclick as text, and the current tab decides whether that text is a
 * stack's uid or an item's id. Locking, detail windows and hero screens are requested through
 * events.
 */
#include "client/items/BagUIView.h"

#include "client/config/FurnitureConfig.h"
#include "client/config/GuideConfig.h"
#include "client/config/SaveManager.h"
#include "client/config/UIUnLockConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/messages/OfferKinds.h"
#include "client/steps/ShelfWay.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/TreasureBoxDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType;

enum Tab { kEquipTab, kPartsTab, kOtherTab };

constexpr const char* kSortSetting = "BagUIView_SortList";
// Cells with a lower index pop in one by one: the first after 0.28 s, the ninth (index 8) after
// 0.44 s. Cells further down appear at once.
constexpr int kCellsThatMove = 9;

// Seconds after the window has begun to open.
float CellAppears(int index) { return 0.28f + 0.02f * float(index); }

bool IsBox(const Item& item) { return item.row->type == int(ItemType::Box); }
std::string Times(int64_t count) { return LocalText("x{0}", {Grouped(count)}); }

}  // namespace

// ---- A cell

void bagListItem::Awake() {
  selfBtn->clicked.Add(this, [this] { onselfclick(kCell); });
  infoBtn->clicked.Add(this, [this] { onselfclick(kInfo); });
  lockToggle->changed.Add(this, [this](bool isOn) {
    // The toggle merely asks for the change and leaves isLock alone. A value equal to the stack's
    // own is not sent, so putting the toggle back to the known state makes no new request.
    if (currEquip && isOn != currEquip->isLock) Trigger(Events::EquipEvent::EQUIP_LOCK, uid, isOn);
  });
  EventController::inst()->AddListener(Events::EquipEvent::EQUIP_LOCK_ONE_REFRESH, this,
                                       &bagListItem::onEquipLockOneRefresh);
}

void bagListItem::onselfclick(int fromType) {
  if (itemOnclick) itemOnclick(uid, fromType);
}

void bagListItem::onEquipLockOneRefresh(const std::string& equipUid) {
  if (currEquip && equipUid == uid) setData(currEquip);
}

void bagListItem::showAnim(int index) { DoTweenUtil::PopIn(GetNode(), CellAppears(index)); }

// One cell can be filled for different kinds in turn, so whatever another kind may have switched
// is reset here first, and the callers make their exceptions afterwards. For kEquip, currEquip has
// to be set before the call, because its quality is read here.
void bagListItem::setTypeState(Kind kind, bool isBox) {
  bool isEquip = kind == kEquip;
  for (Node* part : {level.Get(), price.Get(), lockToggle->GetNode(), equipSubTypeIcon->GetNode()})
    part->SetActive(isEquip);
  referralText->GetNode()->SetActive(!isEquip && !isBox);
  box->SetActive(isBox);
  typeText->GetNode()->SetActive(isEquip || isBox);
  if (isEquip) typeText->text = LocalText("价值");
  storeTx->GetNode()->SetActive(true);
  marketImg->SetActive(false);
  noShelf->SetActive(false);
  // The test for isEquip comes first since currEquip is null for items.
  bool isSuper = isEquip && IsSuper(currEquip->quality);
  obj_superEquipSign->SetActive(isSuper);
  itemBgIcon->SetSprite("__common_1", isSuper ? "cktb_wupinkuang_super" : "cktb_wupinkuang");
  // Undoes the 0.5 that setOtherData gives the icon of a box that has run out.
  GUIHelper::SetUIGrayColor(itemIcon->iconImage(), 1);
}

void bagListItem::setData(const std::shared_ptr<EquipItem>& item) {
  currEquip = item;
  uid = item->itemUid;
  setTypeState(kEquip, false);
  int quality = item->quality;
  const EquipDrawingsConfig& drawing = *item->equipConfig->equipDrawingsConfig;
  itemNameTx->text = item->equipConfig->name();
  itemNameTx->color = QualityColor(quality);
  levelTx->text = ToText(drawing.level);
  storeTx->text = Times(item->count);
  sellPriceText->text = Grouped(item->sellPrice());
  equipSubTypeIcon->Show(drawing.sub_type, quality);
  lockToggle->SetOn(item->isLock, true);
  qualityIcon->GetNode()->SetActive(true);
  qualityIcon->SetSprite(StaticConstants::staticAtlasName, StaticConstants::qualityColorSprict.Of(quality));
  ShowQualityFrame(qualityFrame, quality);
  itemIcon->SetSprite(drawing.atlas, drawing.icon, StaticConstants::qualityColor.Of(quality));
  // The warning needs both a help row for this kind of equipment and a config for the furniture it
  // names; if either is absent, noShelf stays hidden.
  const helpConfig* help = MissingFurniture(helpConfig::kNoShelf, drawing.sub_type);
  const FurnitureConfig* shelf = help ? FurnitureConfigManager::inst()->getConfig(help->Needed()) : nullptr;
  noShelf->SetActive(shelf);
  if (shelf) shelfIcon->SetSprite(shelf->atlas, shelf->icon);
}

void bagListItem::ShowItem(const Item& item, Kind kind) {
  // Without a stack, the lock toggle and the lock refresh do nothing on this cell.
  currEquip = nullptr;
  uid = ToText(item.ID);
  // The box layout is used for kOther alone; a kPart cell keeps its description whatever the
  // item's type.
  setTypeState(kind, kind == kOther && IsBox(item));
  qualityIcon->GetNode()->SetActive(false);
  itemNameTx->text = LocalText(item.row->name);
  // Replaces the quality colour that a stack of equipment may have left on the name.
  itemNameTx->color = {};
  itemIcon->SetSprite(item.row->atlas, item.row->icon);
  referralText->text = LocalText(item.row->desc);
  storeTx->text = Times(item.count);
}

void bagListItem::setData(const Item& item) { ShowItem(item, kPart); }

void bagListItem::setOtherData(const Item& item) {
  ShowItem(item, kOther);
  if (!IsBox(item)) return;
  // A box can be listed with a count of 0. It is then dimmed, its count gives way to the market
  // sign, and the text below offers buying instead of opening.
  bool isThere = item.count > 0;
  marketImg->SetActive(!isThere);
  storeTx->GetNode()->SetActive(isThere);
  if (!isThere) GUIHelper::SetUIGrayColor(itemIcon->iconImage(), 0.5f);
  boxBottomText->text = LocalText(isThere ? "立即打开" : "通过市场购买");
  // A box and its key are paired by id: the key's id is the box's id plus a fixed offset.
  auto key = ItemBagProxy::inst()->GetItem(item.ID + StaticConstants::tboxAndKeyOffset);
  if (!key) return;
  typeText->text = LocalText(key->row->name);
  boxKeyNumText->text = Grouped(key->count);
  // White with at least one key, red with none.
  boxKeyNumText->color = GUIHelper::GetColorByColorHex(key->count > 0 ? "FFFFFF" : "FF5E5E");
  boxKeyIcon->SetSprite(key->row->atlas, key->row->icon);
}

// ---- The window

void BagUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  BagComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.sortordButton->clicked.Add(this, [this] { sortBtnOnclick(); });
  pane.toggleGroup->chosen.Add(this, [this](int index) { mainTypeSelectedChange(index); });
  scroller_ = SimpleScroller<bagListItem>(pane.loopListView, 0);
  scroller_.setItemRenderer([this](int index, bagListItem* cell) { setBagItemData(index, cell); });
  EventController* events = EventController::inst();
  events->AddListener(Events::BagEvent::Bag_inventory_numChg, &pane, [this] { refreshList(); });
  events->AddListener(Events::BagEvent::BAG_RES_UPDATE, &pane, [this](int) {
    // The equipment tab shows no item counts, so it need not be read again when items change.
    if (currState != kEquipTab) refreshList();
  });
}

void BagUIView::DoShowAnimation() {
  // setBagItemData looks at this flag as it fills a cell, so it is raised before the opening goes
  // on.
  needShowAni = true;
  PopupView::DoShowAnimation();
  contentPane->maskObj->SetActive(true);
  // The mask stays until the moment at which the cell after the last moving one would appear: 3
  // cells give index 3 and 0.34 s, 50 cells are capped at index 9 and 0.46 s.
  GameTimer::inst()->AddTimer(this, CellAppears(std::min(getItemCount(), kCellsThatMove)), 1, [this] {
    needShowAni = false;
    // The pane may be gone by the time the timer fires.
    if (contentPane) contentPane->maskObj->SetActive(false);
  });
}

void BagUIView::onShown() {
  SaveManager* saved = SaveManager::inst();
  int order = saved->HasKey(kSortSetting, true) ? saved->GetInt(kSortSetting, true) : int(SortType::Time);
  // The saved number later serves as an index into the sort names, so one outside the enum is
  // pulled back to its nearest end.
  currEquipSortType = SortType(std::clamp(order, 0, int(SortType::Num) - 1));
  SetSortBtnText();
  ReadItems();
  contentPane->toggleGroup->Select(currState, true);
  showInfo();
  scroller_.setItemByIndex(0);
}

void BagUIView::shiftIn() {
  PopupView::shiftIn();
  refreshList();
}

void BagUIView::ReadItems() {
  ItemBagProxy* bag = ItemBagProxy::inst();
  // Equipment is read and sorted on whichever tab is open; the item list is emptied first and
  // filled for the two other tabs.
  bagEquipList = bag->GetAllEquipItem();
  ItemBagProxy::EquipItemSort(bagEquipList, currEquipSortType);
  bagItemList.clear();
  // The false leaves out items of which the player has none, though boxes follow a rule of their
  // own in GetItemsByTypes.
  if (currState == kPartsTab) bagItemList = bag->GetItemsByTypes({ItemType::TaskMaterial}, false);
  if (currState != kOtherTab) return;
  std::vector<ItemType> kinds;
  for (int type : types) kinds.push_back(ItemType(type));
  bagItemList = bag->GetItemsByTypes(kinds, false);
}

void BagUIView::mainTypeSelectedChange(int index) {
  PlaySound(kTabSound);
  // If the tab changes while the window is still opening, the new tab's cells should not pop in as
  // well.
  needShowAni = false;
  currState = index;
  refreshList();
  scroller_.setItemByIndex(0);
}

void BagUIView::ChangeStart(int state) {
  // exchange stores the new tab and returns the old one, so nothing is redrawn when the tab stays
  // the same.
  if (std::exchange(currState, state) != state) showInfo();
}

void BagUIView::refreshList() {
  // Bag events can arrive while the window is hidden; onShown reads the lists afresh anyway.
  if (!isShowing) return;
  ReadItems();
  showInfo();
}

int BagUIView::getItemCount() const {
  return int(currState == kEquipTab ? bagEquipList.size() : bagItemList.size());
}

void BagUIView::showInfo() {
  ItemBagProxy* bag = ItemBagProxy::inst();
  BagComp& pane = *contentPane;
  pane.sortordButton->GetNode()->SetActive(currState == kEquipTab);
  auto& player = UserDataProxy::inst()->playerData;
  int64_t pieces = bag->GetEquipInventory(), limit = bag->bagCountLimit();
  std::string room = Concat(pieces, "/", limit);
  // The text turns red as soon as the bag is full, at 100/100 and not first at 101/100.
  if (pieces >= limit) room = "<color=#d8301c>" + room + "</color>";
  // The third tab has no limit to show, and neither has the parts tab until there is player data.
  pane.bagLimitText->text = currState == kEquipTab ? LocalText("容量：") + room
                            : currState == kPartsTab && player
                                ? LocalText("堆叠上限：") + Grouped(player->pileLimit)
                                : "";
  pane.nullItem->SetActive(!getItemCount());
  scroller_.setCount(getItemCount());
}

void BagUIView::setBagItemData(int itemIndex, bagListItem* cell) {
  // Assigned, not added, so filling a cell again replaces its handler and one click is reported
  // once.
  cell->itemOnclick = [this](const std::string& uid, int fromType) { ListItemOnClick(uid, fromType); };
  if (currState == kEquipTab)
    cell->setData(bagEquipList[itemIndex]);
  else if (currState == kPartsTab)
    cell->setData(*bagItemList[itemIndex]);
  else
    cell->setOtherData(*bagItemList[itemIndex]);
  if (needShowAni && itemIndex < kCellsThatMove) cell->showAnim(itemIndex);
}

void BagUIView::ListItemOnClick(const std::string& uid, int fromType) {
  // Here uid is a real stack uid, and both kinds of click open the same window. The list goes
  // along so that its arrows can page through the stacks in the order shown.
  if (currState == kEquipTab) return Trigger(Events::SHOWUI_EQUIPITEMUI, uid, 0, bagEquipList);
  // On the other tabs the text is an item id; text that is no number is looked up as 0.
  auto item = ItemBagProxy::inst()->GetItem(ToNumber<int>(uid).value_or(0));
  if (!item) return;
  if (currState == kPartsTab || fromType == bagListItem::kInfo)
    return Trigger(Events::BagEvent::BAG_SHOW_ITEMINFO, item->ID);
  UseItem(*item);
}

void BagUIView::UseItem(const Item& item) {
  using Role = Events::RoleEvent;
  switch (ItemType(item.row->type)) {
    case ItemType::Box:
      // A box that has run out leads to the market instead of being opened.
      if (item.count <= 0) return Open(Events::MarketCompEvent::MARKETUI_REQUIREDITEM, 1, item.ID, 1, true);
      return OpenBox(item.ID);
    case ItemType::Turntable:
      return OpenWheel();
    case ItemType::RecoverHeroItem:
      // Items with effect 1 open the hero screen without asking whether anyone rests; the others
      // are refused when no hero is resting.
      if (item.row->effect == 1) return Open(Role::ROLE_SHOWUI);
      if (RoleDataProxy::inst()->GetRestingStateHeroCount().empty())
        return ShowRefusal("您的角色已经休息完毕了");
      return Open(Role::ALLROLERESTING_SHOWUI);
    case ItemType::HeroExp:
    case ItemType::HeroPropertyUp:
      return Open(Role::ROLE_SHOWUI);
    case ItemType::HeroCard:
      // A hero card needs a free hero slot, so the request is not sent without one.
      if (RoleDataProxy::inst()->FieldNumAbtractHeroNum() <= 0)
        return ShowRefusal("当前英雄栏位已满请先扩充栏位");
      return Open(Role::REQUEST_USEHEROITEM, item.ID, 0);
    default:
      Trigger(Events::BagEvent::BAG_SHOW_ITEMINFO, item.ID);
  }
}

void BagUIView::OpenBox(int itemId) {
  hide();
  // The box id has to be in place before the state changes, so that the new state finds it.
  TreasureBoxDataProxy::inst()->newBoxGroupId = itemId;
  TreasureBoxDataProxy::inst()->isBackToTown = false;
  HotfixBridge::inst()->ChangeState({kGameState::TBox, true});
}

void BagUIView::OpenWheel() {
  constexpr const char* kWheelButton = "toggle_lottery";
  UIUnLockConfigMrg* locks = UIUnLockConfigMrg::inst();
  // A config row for the button takes precedence. The level is compared only without such a row:
  // if it is 10, a player at 9 is refused and one at 10 gets in.
  if (locks->HasBtnMatchedCfg(kWheelButton)) {
    if (!locks->GetBtnInteractable(kWheelButton)) return ShowRefusal("转盘功能尚未解锁");
  } else if (int level = int(WorldPar(Par::WheelLevel)); gameFacts.playerLevel() < level) {
    return ShowRefusal("转盘{0}级可解锁", {Grouped(level)});
  }
  Tell("ShowUI_WelfareUI", EGiftPage::Wheel);
}

void BagUIView::sortBtnOnclick() {
  // Steps to the next order and from the last one back to 0.
  currEquipSortType = SortType((int(currEquipSortType) + 1) % int(SortType::Num));
  SetSortBtnText();
  refreshList();
  scroller_.setItemByIndex(0);
}

void BagUIView::SetSortBtnText() {
  // The names are picked by the enum's number, so their order must follow SortType. The order is
  // also saved here, which means that onShown writes back a value it had to clamp.
  constexpr Values kNames{"数量", "价值", "阶级", "稀有度", "最近", "类型"};
  contentPane->sortText->text = LocalText("排序方式：{0}", {LocalText(kNames[int(currEquipSortType)])});
  SaveManager::inst()->SaveInt(kSortSetting, int(currEquipSortType), true);
}

}  // namespace game
