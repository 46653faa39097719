/*
 * Lays buttons, a title and a price over the shop while a piece is looked at, moved or newly
 * placed. onInit wires the buttons and builds the tables of button rows; later Refresh, driven by
 * the mode and uid in IndoorMapEditSys, or one of the create handlers picks a row and hands it to
 * ShowRow. Taps mostly go out as events, and EDITMODE_CHANGE is how the view asks for another
 * mode. mSelectItem, isCreating_, bought_ and confirmbtnMeet carry the state between these calls.
 * ShowPrice must have set confirmbtnMeet before CanApply reads it.
 */
#include "client/furniture/ShopDesignUIView.h"

#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/ItemConfig.h"
#include "client/config/UIUnLockConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Logger.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/furniture/ShopDesignSystem.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/shop/OwnShopSystem.h"
#include "client/steps/GuideManager.h"
#include "client/stores/PetDataProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType;
using Design = Events::ShopDesignEvent;
using Type = kTileGroupType;

// A short guide of the scripts may want the player to do something else.
bool IsKeptFromUpgrades() {
  constexpr int kNoUpgrades = 9999;
  // Without a running trigger guide the scripts are not asked at all.
  if (!GuideManager::inst()->isInTriggerGuide) return false;
  ScriptValue guide = HotfixBridge::inst()->GetTriggerData();
  // An empty answer of the scripts counts as no restriction, so it is tested before triggerVal is
  // read.
  return guide && guide.Get("triggerVal").As<int>() == kNoUpgrades;
}

// Where the piece in hand stands.
bool IsGoodPlace() {
  // With no map, or with nothing in hand, the place counts as good; otherwise btn_noRoom would
  // appear where there is nothing to place.
  Furniture* piece = IndoorMap::inst() ? IndoorMap::inst()->CurrSelectEntity() : nullptr;
  return !piece || piece->Results;
}

// Look and behaviour change together, so a grey button can't be pressed and a coloured one can.
void Enable(Button* button, bool enabled) {
  GUIHelper::SetUIGray(button->GetNode(), !enabled);
  button->interactable = enabled;
}

}  // namespace

void ShopDesignUIView::onInit() {
  isShowResPanel = true;
  windowAnimTime = 0.4f;
  // The rows hold the buttons of contentPane, so they are built once here, before ShowRow can ask
  // for one.
  initModeList();
  ShopDesignUIComp& my = *contentPane;
  auto on = [this](Button* button, std::function<void()> act) { button->clicked.Add(this, std::move(act)); };
  // The stored handler keeps only a view of the event name. Pass constants that outlive the
  // window, not a string built on the spot.
  auto send = [&](Button* button, std::string_view event) { on(button, [event] { Trigger(event); }); };
  on(my.btn_furniture, [] {
    // A guide step that names this button, or "0", may also name the tab to open: conditon_param_2
    // "3" opens tab 3. A step for another button, no step, or a text that isn't a number opens the
    // plain furniture window. Tab 0 still counts as a tab, because the optional is tested and not
    // its value.
    const GuideConfigData* step = ShopDesignSystem::GuideStep();
    bool isMeant = step && (step->btn_name == "0" || step->btn_name == "btn_furniture");
    auto tab = isMeant ? ToNumber<short>(step->conditon_param_2) : std::nullopt;
    tab ? Trigger(Events::SHOWUI_TARGETFURN, *tab, -1) : Trigger(Events::SHOWUI_FURNITUREUI);
  });
  send(my.btn_customize, Events::SHOWUI_CUSTOMIZEUI);
  on(my.btn_edit_pets, [] {
    if (HasLevel(Par::PetsLevel)) Tell("ShowUI_MainPetUI");
  });
  on(my.btn_done, [this] { Leave(DesignMode::normal); });
  on(my.btn_cancel, [this] { Leave(DesignMode::normal); });
  on(my.btn_expand, [this] { btn_expandOnClick(); });
  on(my.btn_edit, [this] {
    // onPickItem replaces only None, so Edit survives the Refresh that may follow the event.
    mDesignMode = kDesignMode::Edit;
    Trigger(Design::EDITMODE_CHANGE, DesignMode::FurnitureEdit, IndoorMap::tempItemUid);
  });
  on(my.btn_op_pets, [this] { Trigger(Design::LOOKPETHOUSE, mSelectItem); });
  on(my.btn_storage, [] { Open(Events::SHOWUI_BAGUI); });
  on(my.btn_resource, [this] {
    // A bin at 30/50 opens the purchase, one at 50/50 does nothing, and neither does an item
    // without a stock entry.
    int item = mSelectItem ? mSelectItem->resItemId() : -1;
    auto stock = gameFacts.stock(item);
    if (stock && stock->first < stock->second)
      Trigger(Events::BagEvent::ShopDesign_Resource_BuyProduction, item);
  });
  // Plays a sound before turning; create_btn_rotate, in the bar for wallpapers, sends the same
  // event without one.
  on(my.btn_rotate, [] {
    PlaySound(22);
    Trigger(Design::ROTATE_ITEM);
  });
  send(my.btn_skin, Events::SHOWUI_SKINUI);
  send(my.create_btn_rotate, Design::ROTATE_ITEM);
  on(my.btn_store, [this] { btn_storeOnClick(); });
  send(my.btn_content, Events::SHOWUI_SHELFCONTENTUI);
  on(my.btn_upgrade, [this] { btn_upgradeOnClick(); });
  my.btn_confirm->onBuy = [this] {
    // Apply has to go out while the shop is still in the mode in which the piece was placed, since
    // Leave switches that mode.
    Trigger(Design::Apply, false);
    Leave(DesignMode::modeSelection);
  };
  on(my.btn_noRoom, [] { ShowRefusal("这里放不下，换个地方吧"); });
  on(my.btn_back, [this] {
    // The mode is left first, then the window with the floors and wallpapers opens again for
    // another choice.
    Leave(DesignMode::modeSelection);
    Trigger(Events::SHOWUI_CUSTOMIZEUI);
  });
  on(my.btn_apply, [] { Trigger(Design::Apply, false); });
  on(my.btn_applyAll, [] { Trigger(Design::Apply, true); });
}

void ShopDesignUIView::onShown() {
  auto* events = EventController::inst();
  // Clears earlier registrations first, so that being shown twice without onHide between doesn't
  // make each handler run twice.
  events->RemoveListeners(this);
  events->AddListener(Design::Create_Furniture, this, &ShopDesignUIView::onCreateFurniture);
  events->AddListener(Design::Create_Customize, this, &ShopDesignUIView::onCreateCustomize);
  events->AddListener(Design::Create_Failed_Space, this, &ShopDesignUIView::onCreateFailedSpace);
  events->AddListener(Design::Furniture_CANAPPLY, this, &ShopDesignUIView::CanApply);
  Refresh();
  RefreshUIUnlock();
}

// Drops the selection and the piece being bought, so the next showing starts from what
// IndoorMapEditSys says and not from an old piece.
void ShopDesignUIView::onHide() {
  EventController::inst()->RemoveListeners(this);
  isCreating_ = false;
  mDesignMode = kDesignMode::None;
  mSelectItem = nullptr;
  bought_ = nullptr;
}

void ShopDesignUIView::shiftIn() {
  ViewBase::shiftIn();
  // During a placement the bar, title and price come from the create handlers, and Refresh would
  // work from the selected uid instead.
  if (!isCreating_) Refresh();
  // A copy is passed because ShowPrice takes a reference and assigns it to bought_ itself. With
  // enough money now, this call makes the confirm button usable again.
  if (!confirmbtnMeet) ShowPrice(FurnitureEntry(bought_));  // he may have been to the offers
  RefreshUIUnlock();
}

// The menus vanish at once, while the furniture bar shrinks for 0.15 seconds; HideView waits for
// the end of that.
void ShopDesignUIView::DoHideAnimation() {
  ShowMenus(false);
  Node* bar = contentPane->trans_op;
  Tween::Scale(bar, 0, 0.15f).Ease(Ease::kOutCubic).OnEnd(this, [this, bar] {
    // Switched off before its scale goes back to 1, so the full-sized bar doesn't flash up, yet
    // has its proper size when next shown.
    bar->SetActive(false);
    bar->SetScale(1);
    HideView();
  });
}

// isCreating_ is cleared before the event goes out: a Refresh that it sets off must not take the
// finished placement for a running one and leave the menus hidden.
void ShopDesignUIView::Leave(DesignMode mode) {
  isCreating_ = false;
  if (IndoorMapEditSys* design = IndoorMapEditSys::inst()) design->isClickFunriture = false;
  Trigger(Design::EDITMODE_CHANGE, mode, IndoorMap::tempItemUid);
}

// ---- What is shown

void ShopDesignUIView::Refresh() {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (!design) return;
  int uid = design->currEntityUid();
  switch (design->shopDesignMode) {
    case DesignMode::FurnitureEdit:
      // A uid that the shop data knows is an owned piece. If it lies in storage it gets the short
      // row for new pieces, without store and upgrade; otherwise its type decides.
      if (auto item = Shop().GetFuriture(uid)) {
        ShowMenus(false);
        // Fills the title only, as the shop is being designed; the row is chosen right below.
        onPickItem(uid);
        ShowRow(contentPane->trans_op, item->IsStored() ? mCreateOpBtnList[kCreateTypeOp::CreateFurniture]
                                                        : mEditOpBtnList[toEditOp(item->type)]);
      } else if (!isCreating_) {
        // Reached when nothing is selected. While isCreating_ holds, an unknown uid belongs to the
        // new piece, and its bar stays.
        ShowMenus(true);
      }
      break;
    case DesignMode::modeSelection:
      isCreating_ = false;
      confirmbtnMeet = true;  // a piece that is too dear has been put back
      // A tap on a piece now means to move it.
      design->shopDesignMode = DesignMode::FurnitureEdit;
      ShowMenus(true);
      break;
    case DesignMode::normal:
      // Outside design mode the view lives only as long as a piece is selected; a uid of 0 or less
      // closes it.
      uid > 0 ? onPickItem(uid) : hide();
      break;
    default:
      break;
  }
}

// Makes the piece the selected one and fills its title. In design mode the row of buttons is left
// to the caller; otherwise the row for picked pieces is shown here. If the uid is unknown,
// mSelectItem becomes null and what is on screen stays as it was.
void ShopDesignUIView::onPickItem(int uid) {
  mSelectItem = Shop().GetFuriture(uid);
  if (!mSelectItem) return;
  if (mDesignMode == kDesignMode::None) mDesignMode = kDesignMode::Pick;
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (!design || !design->isDesigning()) {
    ShowMenus(false);
    ShowRow(contentPane->trans_op, mPickOpBtnList[toPickOp(mSelectItem->type)]);
  }
  showItemTitle();
}

// Needs a selected piece: mSelectItem is used here without a test, and onPickItem has made sure of
// it. A piece without a config row gets an empty name and no buff lines, but still its level.
void ShopDesignUIView::showItemTitle() {
  ShopDesignUIComp& my = *contentPane;
  const FurnitureConfig* row = mSelectItem->config;
  my.txt_itemTitle->text = row ? LocalText(row->name) : "";
  my.img_itemTitle->SetActive(Shop().CheckStorableType(mSelectItem->type));
  my.txt_itemLevel->text = ToText(mSelectItem->level);
  // An owned piece has nothing to pay, so this clears any earlier purchase and lets confirming
  // depend on the place alone.
  ShowPrice(nullptr);
  if (mSelectItem->type == Type::ResourceBin) setResourceStatus();
  auto pet = PetDataProxy::inst()->GetPetDataByFurnitureUid(mSelectItem->uid);
  my.txt_op_pets->text = pet ? pet->petInfo.petName : LocalText("宠物");
  reSetContentSliderVal();
  setBuffDes(row);
}

void ShopDesignUIView::RefreshStock(int itemId) {
  // Stock of other items changes too; only the bin on display that holds this very item needs new
  // numbers.
  if (mSelectItem && mSelectItem->type == Type::ResourceBin && mSelectItem->resItemId() == itemId)
    setResourceStatus();
}

void ShopDesignUIView::setResourceStatus() {
  // Callers make sure that a bin is selected. An item without config loses its name here but keeps
  // the icon shown before; one without a stock entry shows no number.
  int id = mSelectItem->resItemId();
  const auto* item = ItemconfigManager::inst()->GetConfig(id);
  auto stock = gameFacts.stock(id);
  if (item) {
    Logger::Debug("setResourceStatus :", item->atlas, " icon:", item->icon);
    contentPane->img_resIcon->SetSprite(item->atlas, item->icon);
  }
  contentPane->txt_resName->text = item ? LocalText(item->name) : "";
  contentPane->txt_resNum->text = stock ? Concat(stock->first, "/", stock->second) : "";
}

void ShopDesignUIView::reSetContentSliderVal() {
  // May be called at any time from outside, so it checks the selection itself. For anything but a
  // shelf the slider keeps its last value.
  if (!mSelectItem || !mSelectItem->config || mSelectItem->type != Type::Shelf) return;
  // Capacity depends on the kind of shelf and its level. With a store of 6 and 3 items in
  // equipList the slider stands at 0.5; a store of 0 is left out, as it would divide by zero.
  const auto* row =
      ShelfUpgradeConfigManager::inst()->getConfigByType(mSelectItem->config->type_2, mSelectItem->level);
  if (row && row->store > 0)
    contentPane->slider_content->fill = float(mSelectItem->equipList.size()) / float(row->store);
}

void ShopDesignUIView::setBuffDes(const FurnitureConfig* row) {
  auto& lines = contentPane->txt_itemBuffDeses;
  // The layout sets how many buffs can be seen: with three lines and one buff, two lines are
  // hidden, and a fourth buff would not show. An id without config hides its own line and doesn't
  // move the others up.
  for (size_t i = 0; i < lines.size(); ++i) {
    const auto* buff = row && i < row->buff_ids.size()
                           ? FurnitureBuffConfigManager::inst()->GetConfig(row->buff_ids[i])
                           : nullptr;
    lines[i]->GetNode()->SetActive(buff);
    if (buff) lines[i]->text = LocalText(buff->type_title, {Grouped(buff->getEffectVal())});
  }
}

void ShopDesignUIView::initModeList() {
  // Order within a row sets only when each button pops in, not where it stands. The tables are
  // read with operator[], which adds an empty row for a missing key, so a new enum value without
  // an entry here would bring up a bar with no buttons.
  const ShopDesignUIComp& my = *contentPane;
  // Shared by decor being moved and a carpet merely picked: a carpet can be turned or put away at
  // once, without going through btn_edit.
  Row turned{my.btn_cancel, my.btn_rotate, my.btn_store, my.btn_confirm->button};
  mPickOpBtnList = {{kPickTypeOp::PickTrunk, {my.btn_cancel, my.btn_upgrade, my.btn_storage, my.btn_edit}},
                    {kPickTypeOp::PickBin, {my.btn_cancel, my.btn_upgrade, my.btn_resource, my.btn_edit}},
                    {kPickTypeOp::PickShelf, {my.btn_cancel, my.btn_upgrade, my.btn_content, my.btn_edit}},
                    {kPickTypeOp::PickCounter, {my.btn_cancel, my.btn_upgrade, my.btn_edit}},
                    {kPickTypeOp::PickDecor, {my.btn_cancel, my.btn_edit}},
                    {kPickTypeOp::PickPetHouse, {my.btn_cancel, my.btn_edit, my.btn_op_pets}},
                    {kPickTypeOp::PickCarpet, turned}};
  mEditOpBtnList = {{kEditTypeOp::EditUpgradable,
                     {my.btn_cancel, my.btn_rotate, my.btn_store, my.btn_upgrade, my.btn_confirm->button}},
                    {kEditTypeOp::EditDecor, turned}};
  mCreateOpBtnList = {
      {kCreateTypeOp::CreateFurniture, {my.btn_cancel, my.btn_rotate, my.btn_confirm->button}},
      {kCreateTypeOp::CreateFloor, {my.btn_back, my.btn_applyAll, my.btn_apply}},
      {kCreateTypeOp::CreateWall, {my.btn_back, my.create_btn_rotate, my.btn_applyAll, my.btn_apply}}};
}

kPickTypeOp ShopDesignUIView::toPickOp(Type type) const {
  switch (type) {
    case Type::Trunk:
      return kPickTypeOp::PickTrunk;
    case Type::ResourceBin:
      return kPickTypeOp::PickBin;
    case Type::Shelf:
      return kPickTypeOp::PickShelf;
    case Type::Counter:
      return kPickTypeOp::PickCounter;
    case Type::PetHouse:
      return kPickTypeOp::PickPetHouse;
    case Type::Carpet:
      return kPickTypeOp::PickCarpet;
    // Types without a row of their own can only be closed or moved.
    default:
      return kPickTypeOp::PickDecor;
  }
}

kEditTypeOp ShopDesignUIView::toEditOp(Type type) const {
  // One test answers for both: what CheckStorableType accepts also gets the upgrade button.
  return Shop().CheckStorableType(type) ? kEditTypeOp::EditUpgradable : kEditTypeOp::EditDecor;
}

kCreateTypeOp ShopDesignUIView::toCreateOp(Type type) const {
  return type == Type::Wall    ? kCreateTypeOp::CreateWall
         : type == Type::Floor ? kCreateTypeOp::CreateFloor
                               : kCreateTypeOp::CreateFurniture;
}

// Shows one of the two bars with just the given buttons. Buttons are first switched off across the
// bar, so a row should consist of buttons that lie under that bar.
void ShopDesignUIView::ShowRow(Node* bar, const Row& row) {
  ShopDesignUIComp& my = *contentPane;
  // Read before the bar is switched on. Buttons pop in only when the bar appears; a change of row
  // on a visible bar happens at once.
  bool wasHidden = !bar->ActiveSelf();
  // DoHideAnimation may still be shrinking this bar; without the kill and the reset it could be
  // shown at a fraction of its size.
  Tween::Kill(bar);
  bar->SetScale(1);
  my.trans_op->SetActive(bar == my.trans_op);
  my.create_op->SetActive(bar == my.create_op);
  my.go_itemTitle->SetActive(bar == my.trans_op);
  for (Button* button : bar->GetAll<Button>(true)) button->GetNode()->SetActive(false);
  float delay = 0;
  for (auto& button : row) {
    // The lock is looked up by the node's name, so renaming a button in the layout also changes
    // which config entry governs it.
    if (!UIUnLockConfigMrg::inst()->GetBtnInteractable(button->GetNode()->Name())) continue;
    button->GetNode()->SetActive(true);
    // The delay grows before it is used: 0.04 for the first button, 0.08 for the second, and a
    // locked one adds nothing.
    if (wasHidden) DoTweenUtil::PopIn(button->GetNode(), delay += 0.04f);
  }
  // Where nothing is to confirm, nothing is lost either.
  my.txt_cancel->text = LocalText(my.btn_confirm->GetNode()->ActiveSelf() ? "取消" : "返回");
  // Turning and confirming keep their places, whatever else can be done.
  my.balance->SetActive(my.btn_store->GetNode()->ActiveSelf() && !my.btn_upgrade->GetNode()->ActiveSelf());
  // btn_noRoom belongs to no row, so after the switching above its state is worked out anew from
  // the piece in hand.
  my.btn_noRoom->GetNode()->SetActive(!IsGoodPlace());
}

// Showing the menus puts both bars and the title away; hiding them leaves these alone, because
// callers go on to show or animate a bar.
void ShopDesignUIView::ShowMenus(bool visible) {
  ShopDesignUIComp& my = *contentPane;
  for (Node* other : {my.trans_op.Get(), my.create_op.Get(), my.go_itemTitle.Get()})
    if (visible) other->SetActive(false);
  // Menus that are already open don't pop in again on each Refresh, though the bars above have
  // been hidden by then.
  if (visible == my.trans_edit->ActiveSelf()) return;
  my.trans_edit->SetActive(visible);
  float delay = 0;
  for (auto& button : {my.btn_customize, my.btn_furniture, my.btn_edit_pets, my.btn_expand, my.btn_done})
    if (visible) DoTweenUtil::PopIn(button->GetNode(), delay += 0.05f);
}

void ShopDesignUIView::RefreshUIUnlock() {
  // The click on this button tests the same Par::PetsLevel, so a change here needs the same change
  // there, or the grey look and the answer would disagree.
  SetGreyBelow(contentPane->btn_edit_pets->GetNode(), Par::PetsLevel);
}

// ---- Something new

static int64_t PriceOf(const FurnitureDisplayData& entry) {
  // Pieces of the kVip cost type and gifts of a guide are shown and checked with a price of 0.
  bool isFree = entry.cfg->cost_type == FurnitureConfig::kVip || ShopDesignSystem::IsGift(*entry.cfg);
  return isFree ? 0 : int64_t(entry.costNum());
}

// Null means that nothing is to be paid. The entry is kept in bought_ so that shiftIn can repeat
// the check when the player returns from another window.
void ShopDesignUIView::ShowPrice(const FurnitureEntry& bought) {
  ShopDesignUIComp& my = *contentPane;
  bought_ = bought;
  // Only gold has its own case; kGems and kVip both show the gem icon. Either txt_affirm or the
  // price is visible, not both.
  bool isForGold = !bought || bought->cfg->cost_type == FurnitureConfig::kGold;
  my.txt_affirm->GetNode()->SetActive(!bought);
  my.btn_confirm->SetPrice(isForGold ? StaticConstants::glodID : StaticConstants::gemID,
                           bought ? PriceOf(*bought) : 0);
  my.btn_confirm->priceTxt->GetNode()->SetActive(bought != nullptr);
  // Gifts skip every check, the level included. For the rest this may put a message on screen,
  // since buyCheck tells the player what is missing. The price is passed twice because the cost
  // type decides which of the two amounts counts.
  confirmbtnMeet =
      !bought || ShopDesignSystem::IsGift(*bought->cfg) ||
      buyCheck(bought->cfg->cost_type, PriceOf(*bought), PriceOf(*bought), bought->cfg->unlock_lv);
  // Comes last, as CanApply reads the confirmbtnMeet set just above.
  CanApply(IsGoodPlace());
}

bool ShopDesignUIView::buyCheck(int costType, int64_t needGold, int64_t needGem, int needLevel) const {
  bool isForGold = costType == FurnitureConfig::kGold;
  // Other cost types are neither counted nor tied to a level here.
  if (!isForGold && costType != FurnitureConfig::kGems) return true;
  if (!IndoorMapEditSys::inst()->buyCheck(costType, needGold, needGem, needLevel)) return false;
  // The level binds gold pieces only, and not during a trigger guide: at level 5 a gold piece that
  // needs 8 is refused, while a gem piece passes this step.
  bool isHigh = !isForGold || gameFacts.playerLevel() >= needLevel || GuideManager::inst()->isInTriggerGuide;
  if (!isHigh) ShowRefusal("店主等级不足");
  return isHigh;
}

// Sets the title itself instead of calling showItemTitle, because a piece that is being bought has
// no entry in the shop data yet and mSelectItem may be null.
void ShopDesignUIView::onCreateFurniture(const FurnitureEntry& entry) {
  ShopDesignUIComp& my = *contentPane;
  isCreating_ = true;
  mDesignMode = kDesignMode::Create;
  // Found means that the piece comes out of storage: it keeps its level and costs nothing below.
  // Not found means a purchase, shown at level 1 with its price.
  mSelectItem = Shop().GetFuriture(entry->uid);
  ShowMenus(false);
  ShowRow(my.trans_op, mCreateOpBtnList[kCreateTypeOp::CreateFurniture]);
  my.txt_itemTitle->text = LocalText(entry->cfg->name);
  my.txt_itemLevel->text = ToText(mSelectItem ? mSelectItem->level : 1);
  my.img_itemTitle->SetActive(Shop().CheckStorableType(Type(entry->cfg->type_1)));
  ShowPrice(mSelectItem ? nullptr : entry);
  setBuffDes(entry->cfg);
}

void ShopDesignUIView::onCreateCustomize(int id) {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(id);
  // Leaves before anything is changed, so an unknown id disturbs neither the mode nor the bars.
  if (!row) return;
  ShopDesignUIComp& my = *contentPane;
  bool isFloor = Type(row->type_1) == Type::Floor;
  isCreating_ = true;
  mDesignMode = kDesignMode::Create;
  // Here the event carries the config id of the floor or wallpaper, not the uid of a piece.
  // Whatever isn't a floor is treated as a wall.
  Trigger(Design::EDITMODE_CHANGE, isFloor ? DesignMode::FloorEdit : DesignMode::WallEdit, id);
  ShowMenus(false);
  Enable(my.btn_apply, true);  // a piece may have stood badly before
  ShowRow(my.create_op, mCreateOpBtnList[toCreateOp(Type(row->type_1))]);
}

void ShopDesignUIView::onCreateFailedSpace() { Trigger(Events::SHOWUI_MSGBOX, LocalText("没有足够的空间")); }

// Applying a floor or wallpaper depends on the place alone, confirming a piece also on the price.
// A well-placed piece that is too dear thus has a grey confirm button without btn_noRoom over it.
void ShopDesignUIView::CanApply(bool can) {
  Enable(contentPane->btn_apply, can);
  Enable(contentPane->btn_confirm->button, can && confirmbtnMeet);
  contentPane->btn_noRoom->GetNode()->SetActive(!can);
}

// ---- Buttons

void ShopDesignUIView::btn_storeOnClick() {
  if (!mSelectItem) return;
  if (mSelectItem->type == Type::Counter) return ShowTip("柜台不可被回收", {}, kNoticeColor);
  // Anything but Idle is refused, so a piece whose upgrade is finished but not yet collected stays
  // out of storage as well.
  if (mSelectItem->state != kItemState::Idle) return ShowTip("不能存放正在升级的家具", {}, kNoticeColor);
  IndoorMapEditSys::inst()->storeItem(mSelectItem->uid, int(mSelectItem->type));
}

void ShopDesignUIView::btn_upgradeOnClick() {
  if (!mSelectItem) return;
  if (mSelectItem->state == kItemState::Upgraded)
    Trigger(Design::Furniture_Upgrading_Finish, mSelectItem->uid);
  if (mSelectItem->state == kItemState::Upgrading) Trigger(Events::SHOWUI_SHELFUPGRADINGUI, mSelectItem);
  // A guide holds back only a new upgrade; one that is running or finished can still be opened.
  if (mSelectItem->state == kItemState::Idle && !IsKeptFromUpgrades())
    Trigger(Events::SHOWUI_UPGRADEPANEL, mSelectItem);
}

void ShopDesignUIView::btn_expandOnClick() { OwnShopSystem::inst()->Expand(); }

// ---- For scripts

void ShopDesignUIView::editModeSelect(Type type) {
  // Takes the same row as Refresh would for a placed piece of this type, but selects nothing, so
  // the title keeps its last content.
  ShowMenus(false);
  ShowRow(contentPane->trans_op, mEditOpBtnList[toEditOp(type)]);
}

void ShopDesignUIView::createModeSelect(Type) {
  ShowRow(contentPane->create_op, mCreateOpBtnList[kCreateTypeOp::CreateFloor]);
}

void ShopDesignUIView::showOpButtons(int, const Row& buttons, bool) {
  Node* create = contentPane->create_op;
  // The first button decides: if it lies under create_op, that bar is used, else trans_op. An
  // empty list therefore empties trans_op. Locked buttons stay hidden here too, since ShowRow does
  // the showing.
  bool creates = !buttons.empty() && std::ranges::count(create->GetAll<Button>(true), buttons[0].Get());
  ShowRow(creates ? create : contentPane->trans_op.Get(), buttons);
}

bool ShopDesignUIView::spaceCheck(int, int) const {
  const auto& shop = Shop().shopData;
  // Counts the piece to come: with a limit of 10, nine pieces leave room and ten don't. Without
  // shop data the answer is no.
  return shop && shop->furnitureLimit() >= shop->indoorMapFurniture() + 1;
}

}  // namespace game
