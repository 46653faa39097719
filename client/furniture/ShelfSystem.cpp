/*
 * Asks the server to put goods on shelves or take them off, and keeps the windows and the displays
 * in the shop in step with the result. PutEquipOnByShelf picks a place, notes it in asked_ and
 * sends the request; OnPutOn takes the note away again. The change itself comes in through
 * EquipChangeByShelf, which updates the windows and then the display kept for that shelf in
 * _shelfDisplayDic. The notes count as filled places meanwhile, so quick taps don't ask for the
 * same place twice.
 */
#include "client/furniture/ShelfSystem.h"

#include "client/config/GameSettingManager.h"
#include "client/core/EventController.h"
#include "client/core/Logger.h"
#include "client/furniture/ShelfViews.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType;
using Display = Events::FurnitureDisplayEvent;

// What the place takes that the player fills: the list of what fits shows just that.
std::vector<int> KindsAsked() {
  // Empty without the window. On shelves that are not common ones no place matches an empty list,
  // so nothing can be put there then.
  auto* inventory = GUIManager::GetWindow<ShelfInventoryUIView>();
  return inventory ? inventory->typeIdArray : std::vector<int>();
}

}  // namespace

void ShelfSystem::AddListeners() {
  auto* events = EventController::inst();
  auto on = [&](std::string_view event, auto operation) { events->AddListener(event, this, operation); };
  on(Events::SHOWUI_SHELFCONTENTUI, &ShelfSystem::onShowShelfContentUI);
  on(Events::HIDEUI_SHELFCONTENTUI, &ShelfSystem::onHideShelfContentUI);
  on(Events::FurnitureUpgradeEvent::SHOPUPGRADE_SHOW_INVENTORYUI, &ShelfSystem::ShowInventoryUI);
  on(Events::FurnitureUpgradeEvent::SHOPUPGRADE_HIDE_INVENTORYUI, &ShelfSystem::HideInventoryUI);
  on(Display::SHELFUPGRADE_PUTONEQUIP, &ShelfSystem::PutEquipOnByShelf);
  on(Display::SHELFUPGRADE_TAKEDOWNEQUIP, &ShelfSystem::TakeEquipDownByShelf);
  on(Display::ShelfChange_Equip, &ShelfSystem::EquipChangeByShelf);
  on(Display::ShelfDisplay_ReBind, &ShelfSystem::ReBindShlefDisplayByUid);
  // The second handler passes null, so a request that ended without a reply gives up its note in
  // asked_ too.
  OnReply(this, &ShelfSystem::OnPutOn, [this] { OnPutOn(nullptr); });
  OnReply(this, &ShelfSystem::OnTakenOff);
}

// Ties a display to a shelf, in place of an earlier one, and draws it anew. The level's row is set
// first, before any place is touched.
void ShelfSystem::ReBindShlefDisplayByUid(int shelfUid, const Ref<ShelfDisplay>& display,
                                          const ShelfUpgradeConfig* row) {
  auto shelf = ShopDataProxy::inst()->GetFuriture(shelfUid);
  if (!display || !shelf) return;
  _shelfDisplayDic[shelfUid] = display;
  display->shelfUid = shelfUid;
  display->ResetShelfUpgradeCfg(row);
  // The shelf lists just its filled places, so the others are emptied one by one before the goods
  // are drawn. Places count from 1.
  for (int place = 1; place <= ShelfUpgradeConfig::kPlaces; ++place)
    if (!std::ranges::count(shelf->equipList, place, &ShelfEquip::fieldId))
      display->TakeEquipOnOrOff({place, "", 0, 0}, 0, false, 0);
  display->RefreshDisPlay(shelf->equipList);
  CloseInventoryWhenFull(*shelf, KindsAsked());
  RefreshShelfContent(shelf);
}

void ShelfSystem::AddShelfDisplayByUid(int shelfUid, const Ref<ShelfDisplay>& display) {
  // The first display stays: a second one for the same shelf is ignored and isn't given the uid.
  // Replacing it is the work of ReBindShlefDisplayByUid.
  if (display && _shelfDisplayDic.try_emplace(shelfUid, display).second) display->shelfUid = shelfUid;
}

// ---- What the player does

int ShelfSystem::GetShelfIdleEquipItemIndex(ShopDesignItem& shelf, const std::vector<int>& kinds) const {
  // This sorts the shelf's own list, so callers find it in the order of the places afterwards.
  std::ranges::stable_sort(shelf.equipList, {}, &ShelfEquip::fieldId);
  const ShelfUpgradeConfig* row = LevelOf(shelf);
  // A copy, because the places asked for are added below and must not appear as real goods on the
  // shelf.
  std::vector<ShelfEquip> shown = shelf.equipList;
  for (const Asked& asked : asked_)
    if (asked.shelfUid == shelf.uid && !std::ranges::count(shown, asked.fieldId, &ShelfEquip::fieldId))
      shown.push_back({asked.fieldId, asked.equipUid, 0, 0});
  for (int place = 1; row && place <= ShelfUpgradeConfig::kPlaces; ++place) {
    auto takes = KindsAt(*row, shown, place);
    // A common shelf gives its first place that still takes something. On others the kinds must
    // equal the wanted list exactly, order included. Without a row or a fitting place the result
    // is -1.
    if (!takes.empty() && (row->type == kCommonShelf || takes == kinds)) return place;
  }
  return -1;
}

void ShelfSystem::PutEquipOnByShelf(const std::string& equipUid, int shelfUid) {
  auto shelf = ShopDataProxy::inst()->GetFuriture(shelfUid);
  auto equip = ItemBagProxy::inst()->GetEquipItem(equipUid);
  int place = shelf ? GetShelfIdleEquipItemIndex(*shelf, KindsAsked()) : -1;
  // Pieces already on their way count as used: with 2 free and 2 asked for, 2 <= 2 holds and a
  // third tap does nothing.
  if (place < 0 || !equip || equip->Free() <= std::ranges::count(asked_, equipUid, &Asked::equipUid)) return;
  Request_Design_OnShelf request;
  request.designType = int(kTileGroupType::Shelf);
  request.shelfUid = shelfUid;
  request.fieldId = place;
  request.equipUid = equipUid;
  // Noted before sending, so that the next tap sees both the place and the piece as taken.
  asked_.push_back({shelfUid, place, equipUid});
  Send(request);
}

void ShelfSystem::OnPutOn(const Reply<Response_Design_OnShelf>& reply) {
  // Replies are matched by order, not by content: each one removes the oldest note. The list may
  // be empty by now, as opening the inventory clears it.
  if (!asked_.empty()) asked_.pop_front();
  if (reply && reply->errorCode) TellRefusal(Refused(reply->errorCode));
}

void ShelfSystem::OnTakenOff(const Reply<Response_Design_OffShelf>& reply) {
  if (reply->errorCode) TellRefusal(Refused(reply->errorCode));
}

void ShelfSystem::TakeEquipDownByShelf(int fieldId, int shelfUid, const std::string& equipUid) {
  Request_Design_OffShelf request;
  request.designType = int(kTileGroupType::Shelf);
  request.shelfUid = shelfUid;
  request.fieldId = fieldId;
  request.equipUid = equipUid;
  // The key is made of shelf and place, with a space to keep them apart: shelf 1, place 23 gives
  // "1 23" and shelf 12, place 3 gives "12 3".
  SendOnce(this, request, Concat(shelfUid, " ", fieldId));
}

void ShelfSystem::onShowShelfContentUI() {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  // Without the edit system or a selected piece there is nothing to show, and no window opens.
  auto shelf = design ? ShopDataProxy::inst()->GetFuriture(design->currEntityUid()) : nullptr;
  if (shelf)
    _contentView =
        GUIManager::OpenView<ShelfContentUIView>([shelf](ShelfContentUIView* view) { view->setItem(shelf); });
}

void ShelfSystem::onHideShelfContentUI() { GUIManager::HideView<ShelfContentUIView>(); }

void ShelfSystem::RefreshShelfContent(const IndoorData::Item& shelf) {
  // The content window is told directly if it is shown; others learn of the change through the
  // event.
  if (auto* content = GUIManager::Shown<ShelfContentUIView>()) content->RefreshShelfGridItem(shelf);
  Trigger(Events::RefreshUI_Furniture_ShelfContent, shelf);
}

void ShelfSystem::ShowInventoryUI(const std::vector<int>& kinds, int shelfUid) {
  asked_.clear();  // after a login nobody answers any more
  _inventoryView = GUIManager::OpenView<ShelfInventoryUIView>([kinds, shelfUid](ShelfInventoryUIView* view) {
    view->GetItemLists(kinds, shelfUid, GameSettingManager::inst()->needShowUIAnim());
  });
}

void ShelfSystem::HideInventoryUI() { GUIManager::HideView<ShelfInventoryUIView>(); }

void ShelfSystem::RefreshInventoryUI() {
  if (auto* inventory = GUIManager::Shown<ShelfInventoryUIView>()) inventory->Refresh();
}

void ShelfSystem::CloseInventoryWhenFull(ShopDesignItem& shelf, const std::vector<int>& kinds) {
  auto* inventory = GUIManager::Shown<ShelfInventoryUIView>();
  // Full means that no place is left for these kinds, not that every place is taken. A window open
  // for another shelf is just refreshed.
  bool isFull = inventory && inventory->IsFor(shelf) && GetShelfIdleEquipItemIndex(shelf, kinds) < 0;
  isFull ? HideInventoryUI() : RefreshInventoryUI();
}

// ---- What the server tells

void ShelfSystem::EquipChangeByShelf(const IndoorData::Item& shelf,
                                     const Reply<Response_Design_ShelfEquipChange>& change) {
  constexpr int kPutOnSound = 19, kTakeOffSound = 20;
  bool isPutOn = change->onOrOff == 1;
  const ShelfUpgradeConfig* row = LevelOf(*shelf);
  // The kinds come from the place that has changed, not from the window. After putting on, the
  // list closes once no further place takes the same kinds; after taking off, it is only
  // refreshed.
  auto kinds = row ? row->getFieldByLevel(change->shelfEquip.fieldId) : std::vector<int>();
  isPutOn ? CloseInventoryWhenFull(*shelf, kinds) : RefreshInventoryUI();
  RefreshShelfContent(shelf);
  // Changes that were made automatically stay silent.
  if (change->isAuto == 0) PlaySound(isPutOn ? kPutOnSound : kTakeOffSound);
  onEquipChgByShelfDisplayByUid(shelf->uid, change->shelfEquip, change->isAuto, isPutOn,
                                change->isFromSlotOrBox);
  Trigger(Events::ShopDesignEvent::reSetContentSliderVal);
}

void ShelfSystem::onEquipChgByShelfDisplayByUid(int shelfUid, const ShelfEquip& equip, int isAuto,
                                                bool onOrOff, int isFromSlotOrBox) {
  // A shelf may have no display at the moment. The change is then just logged, and a display bound
  // later draws its goods from the shelf's list.
  auto display = _shelfDisplayDic.find(shelfUid);
  if (display == _shelfDisplayDic.end() || !display->second)
    return Logger::Debug("该Uid未找到对应货柜显示    uid = ", shelfUid);
  display->second->TakeEquipOnOrOff(equip, isAuto, onOrOff, isFromSlotOrBox);
}

}  // namespace game
