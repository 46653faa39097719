/*
 * Shows what stands on one shelf and which equipment of the bag could go there. Clicks change
 * nothing here: they trigger events with the shelf's uid, and the windows are drawn anew from the
 * data afterwards. The content window borrows the shelf's own model from the map, so Borrow must
 * give the old one back before another is taken and when the window hides or is disposed of. The
 * inventory window keeps a filtered list of the bag, shifted by one cell because the market comes
 * first.
 */
#include "client/furniture/ShelfViews.h"

#include "client/config/MarketConfig.h"
#include "client/config/MarketRules.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType;

// Without a drawings row the icon keeps its former sprite, while badge and frame still follow the
// quality.
void ShowEquip(GUIIcon* icon, GUIIcon* badge, Node* frame, const EquipConfig& equip, int quality) {
  if (equip.equipDrawingsConfig)
    icon->SetSprite(equip.equipDrawingsConfig->atlas, equip.equipDrawingsConfig->icon);
  badge->SetSprite(StaticConstants::staticAtlasName, StaticConstants::qualityColorSprict.Of(quality));
  ShowQualityFrame(frame, quality);
}

}  // namespace

// ---- A shelf

void ShelfGridComp::Show(const ShelfUpgradeConfig& row, int place, const ShopDesignItem& shelf) {
  // The first number decides: an empty list or -1 means that the shelf has no such place, 0 that
  // it is locked, anything else that it is open. So {-1} hides the node, {0} shows the lock, and
  // {3, 4} takes the kinds 3 and 4.
  auto takes = row.getFieldByLevel(place);
  bool exists = !takes.empty() && takes[0] != -1, isLocked = exists && takes[0] == 0;
  GetNode()->SetActive(exists);
  if (!exists) return;
  // Found by fieldId and not by position in the list, which may have gaps: with places 1 and 3
  // filled, place 2 finds nothing.
  auto there = std::ranges::find(shelf.equipList, place, &ShelfEquip::fieldId);
  bool isFilled = !isLocked && there != shelf.equipList.end();
  img_lock->SetActive(isLocked);
  // Where all places take the same, the signs above say it.
  bool isEmpty = !isLocked && !isFilled, isCommon = row.type == kCommonShelf;
  img_add->SetActive(isEmpty && isCommon);
  img_Equip_Bg->SetActive(isFilled);
  ShowKinds(typeIconGUI, isEmpty && !isCommon ? takes : std::vector<int>());
  infoBtn->GetNode()->SetActive(isFilled);
  // The same node is shown again after each change, so the old handlers go first, or one click
  // would act for the old state too. This stands before the return for locked places, which then
  // react to nothing.
  equipBtn->clicked.Clear();
  infoBtn->clicked.Clear();
  if (isLocked) return;
  if (!isFilled) {
    equipBtn->clicked.Add(this, [takes, uid = shelf.uid] {
      Trigger(Events::FurnitureUpgradeEvent::SHOPUPGRADE_SHOW_INVENTORYUI, takes, uid);
    });
    return;
  }
  // A copy, because the handlers below run later, when the shelf's list may have changed.
  ShelfEquip equip = *there;
  // An unknown id is only logged. The handlers are still added, so such a piece can be taken down.
  if (const EquipConfig* config = EquipConfigManager::inst()->GetEquipInfoConfig(equip.equipId))
    ShowEquip(equipIcon, qualityIcon, qualityFrame, *config, equip.equipQuality);
  else
    LogError("未找到该装备  id = ", equip.equipId);
  qualityIcon->GetNode()->SetActive(PlainQuality(equip.equipQuality) > 1);
  obj_superEquipSign->SetActive(IsSuper(equip.equipQuality));
  equipBtn->clicked.Add(this, [equip, uid = shelf.uid] {
    Trigger(Events::FurnitureDisplayEvent::SHELFUPGRADE_TAKEDOWNEQUIP, equip.fieldId, uid, equip.equipUid);
  });
  infoBtn->clicked.Add(this, [equip] {
    Open(Events::SHOWUI_EQUIPITEMUI, equip.equipUid, 0, std::vector<std::shared_ptr<EquipItem>>());
  });
}

// Only the sign of step counts. For an unknown piece, or one without a neighbour, the same uid
// comes back.
int NextFurniture(int uid, int step) {
  auto item = ShopDataProxy::inst()->GetFuriture(uid);
  auto near = item ? ShopDataProxy::inst()->getNearFurniture(uid, item->type, step < 0) : nullptr;
  return near ? near->uid : uid;
}

void SelectAgain(Furniture* piece) {
  IndoorMap* map = IndoorMap::inst();
  if (piece && map && map->CurrSelectEntity() == piece) piece->OnSelected();
}

void ShelfContentCtrlComp::Show(const ShopDesignItem& shelf) {
  if (!shelf.config) return;
  auto* rows = ShelfUpgradeConfigManager::inst();
  int kind = shelf.config->type_2;
  ShowKinds(img_contentTypeList, rows->GetShelfImgTypes(kind, true));
  // Picture i stands for level 1 + 5 * i, and is grey until that is reached. At level 6 picture 1
  // is coloured, as 6 > 5, and picture 2 is grey, as 6 <= 10.
  for (int i = 0; i < int(img_levelShelfList.size()); ++i) {
    const auto* row = rows->getConfigByType(kind, 1 + 5 * i);
    const auto* looks = row ? FurnitureConfigManager::inst()->getConfig(row->furniture_id) : nullptr;
    if (looks) img_levelShelfList[i]->SetSprite(looks->atlas, looks->icon);
    GUIHelper::SetUIGray(img_levelShelfList[i]->GetNode(), shelf.level <= 5 * i);
  }
  // Places count from 1, the nodes from 0. Without a row for this level the nodes keep what they
  // showed.
  const auto* row = rows->getConfigByType(kind, shelf.level);
  for (int i = 0; i < int(m_nodeList.size()) && row; ++i) m_nodeList[i]->Show(*row, i + 1, shelf);
}

void ShelfContentUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  pager_.Use(contentPane->btn_left, contentPane->btn_right, NextFurniture, [this](int uid) { TurnTo(uid); });
}

void ShelfContentUIView::onHide() {
  // Borrow(nullptr) clears mShelf, so the piece is held here to be marked once it is back in its
  // place.
  Ref<Furniture> back = mShelf;
  Borrow(nullptr);
  SelectAgain(back);
}

// Null only gives back. The piece is remembered before its model is checked, so a later call
// resets it in either case.
void ShelfContentUIView::Borrow(Furniture* furniture) {
  if (mShelf) mShelf->ReSetPos();
  mShelf = furniture;
  if (!furniture || !furniture->currFurniture) return;
  Canvas* canvas = GetRootTf()->GetInParents<Canvas>();
  // One order above the window's canvas, so that the model isn't drawn behind it.
  furniture->SetUIPosition(contentPane->shelfTf, canvas ? canvas->Layer() : sortingLayerName(),
                           canvas ? canvas->Order() + 1 : 1, furniture->currFurniture->height);
}

void ShelfContentUIView::setItem(const IndoorData::Item& item) {
  if (!item || !item->config) return hide();
  // Also needed when the same shelf is shown again: its model goes back first and is then borrowed
  // anew.
  Borrow(nullptr);
  mitem = item;
  if (IndoorMap* map = IndoorMap::inst()) {
    map->OnFurnituresSelect(item->uid);
    Borrow(map->GetFunitures(item->uid));
  }
  contentPane->nameTx->text = LocalText(item->config->name);
  const ShelfUpgradeConfig* row = LevelOf(*item);
  const FurnitureConfig* looks = row ? FurnitureConfigManager::inst()->getConfig(row->furniture_id) : nullptr;
  if (looks) contentPane->img_title->SetSprite(looks->atlas, looks->icon);
  pager_.Seen(item->uid);
  // Must come after mitem is set, since RefreshShelfGridItem ignores other shelves.
  RefreshShelfGridItem(item);
}

bool ShelfContentUIView::ShowAgain() {
  setItem(mitem);
  return true;
}

void ShelfContentUIView::RefreshShelfGridItem(const IndoorData::Item& shelf) {
  if (shelf == mitem) contentPane->ctrl->Show(*shelf);
}

void ShelfContentUIView::TurnTo(int uid) {
  PlaySound(kNextPieceSound);
  // Given back before the event, so that whoever handles PICK_ITEM finds the old piece in its
  // place; setItem would do it only afterwards.
  Borrow(nullptr);
  // The buttons below the window act on it too.
  Trigger(Events::ShopDesignEvent::PICK_ITEM, uid);
  setItem(ShopDataProxy::inst()->GetFuriture(uid));
}

// ---- What the bag has for it

void ShelfInventoryUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  scroller_ = SimpleScroller<ShelfInventoryItem>(contentPane->suggestItemList, 0, 20);
  scroller_.setItemRenderer([this](int index, ShelfInventoryItem* cell) { Render(index, cell); });
}

// The next time it begins at its start again.
void ShelfInventoryUIView::onHide() {
  currOnShelfEquips.clear();
  scroller_.setCount(0);
}

// The market may have brought something.
void ShelfInventoryUIView::shiftIn() {
  PopupView::shiftIn();
  Refresh();
}

void ShelfInventoryUIView::GetItemLists(const std::vector<int>& types, int uid, bool needShowUIAnim) {
  // Refresh passes the member itself as types; assigning a vector to itself leaves it unchanged.
  typeIdArray = types;
  shelfUid = uid;
  mNeedShowAnim = needShowUIAnim;
  currOnShelfEquips.clear();
  for (auto& equip : ItemBagProxy::inst()->GetEquipItemsByType(true, typeIdArray))
    if (!equip->isLock) currOnShelfEquips.push_back(equip);
  // One more for the market, so an empty bag still gives one cell.
  scroller_.setCount(int(currOnShelfEquips.size()) + 1);
}

// A cell may have shown another index before, so its parts are switched both ways and its handlers
// cleared before new ones are added.
void ShelfInventoryUIView::Render(int index, ShelfInventoryItem* cell) {
  // Only the first nine cells pop in, with values from 0.28 for cell 0 up to 0.44 for cell 8.
  if (mNeedShowAnim && index <= 8) DoTweenUtil::PopIn(cell->GetNode(), 0.28f + 0.02f * float(index));
  bool isMarket = index == 0;
  for (Node* part : {cell->infoBtn->GetNode(), cell->levelTx->GetNode(), cell->storeTx->GetNode(),
                     cell->lockToggle->GetNode(), cell->qualityIcon->GetNode()})
    part->SetActive(!isMarket);
  cell->clickToLookTx->GetNode()->SetActive(isMarket);
  // The test for the market must come first, as index - 1 would be -1 there.
  cell->obj_superEquipSign->SetActive(!isMarket && IsSuper(currOnShelfEquips[index - 1]->quality));
  cell->pickBtn->clicked.Clear();
  cell->infoBtn->clicked.Clear();
  cell->lockToggle->changed.Clear();
  cell->pickBtn->clicked.Add(this, [this, index] { Pick(index); });
  if (isMarket) {
    cell->itemBgIcon->SetSprite("ui/cell");
    cell->itemIcon->SetSprite("__common_1", "shichang_jiaoyitubiao");
    cell->itemNameTx->text = LocalText("交易所");
    cell->itemNameTx->color = QualityColor(1);
    return;
  }
  auto equip = currOnShelfEquips[index - 1];
  cell->itemBgIcon->SetSprite(IsSuper(equip->quality) ? "ui/quality_super_orange" : "ui/cell");
  ShowEquip(cell->itemIcon, cell->qualityIcon, cell->qualityFrame, *equip->equipConfig, equip->quality);
  cell->itemNameTx->text = equip->equipConfig->name();
  cell->itemNameTx->color = QualityColor(equip->quality);
  cell->levelTx->text = ToText(equip->equipConfig->equipDrawingsConfig->level);
  cell->storeTx->text = LocalText("x{0}", {ToText(equip->Free())});
  // Set while no handler is attached, so that showing the state does not ask for a change of the
  // lock.
  cell->lockToggle->SetOn(equip->isLock, true);
  cell->lockToggle->changed.Add(this, [equip](bool isOn) {
    if (isOn != equip->isLock) Trigger(Events::EquipEvent::EQUIP_LOCK, equip->itemUid, isOn);
  });
  cell->infoBtn->clicked.Add(this, [equip] {
    Open(Events::SHOWUI_EQUIPITEMUI, equip->itemUid, 0, std::vector<std::shared_ptr<EquipItem>>());
  });
}

void ShelfInventoryUIView::Pick(int index) {
  // Cell 1 stands for entry 0 of the list, cell 0 for the market.
  if (index > 0 && index <= int(currOnShelfEquips.size()))
    return Trigger(Events::FurnitureDisplayEvent::SHELFUPGRADE_PUTONEQUIP,
                   currOnShelfEquips[index - 1]->itemUid, shelfUid);
  if (!HasLevel(Par::MarketLevel)) return;
  Open(Events::MarketCompEvent::SHOWUI_MARKETINVENTORYUI, typeIdArray,
       MarketEquipLvManager::inst()->GetCurMarketLevel(), true, int(byShelf));
}

}  // namespace game
