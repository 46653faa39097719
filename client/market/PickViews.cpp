/*
 * Lets the player pick what to sell or to request. SetMarketItemType sets the direction and the
 * filters, typeSelectedChange adapts the controls to the tab, and ReadList fills rows_ from one of
 * three sources: held equipment, drawings or other things. The list draws its cells from rows_ by
 * index, and a click on one sends the chosen ware on to the window for submitting it. Changing a
 * filter reads the rows again and goes back to the top; sorting just reads them again.
 */
#include "client/market/PickViews.h"

#include "client/config/MarketConfig.h"
#include "client/core/EventController.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Sort = EmarketItemSortType;

// Drawings have neither a quality nor a day on which they came.
const std::vector<Sort> kDrawingOrders{Sort::LevelDescending, Sort::LevelAscending, Sort::ValueDescending,
                                       Sort::ValueAscending,  Sort::Type,           Sort::Num};
// No orders by level or quality here: things are listed with quality 1 and without a level.
const std::vector<Sort> kThingOrders{Sort::ValueDescending, Sort::ValueAscending, Sort::Num};

}  // namespace

void ToMarketByBagListItem::Awake() {
  // Passes on the ware from the latest SetData, so a cell that is used again reports what it shows
  // now.
  selfBtn->clicked.Add(this, [this] {
    if (onClickHandler) onClickHandler(ware_);
  });
}

void ToMarketByBagListItem::SetData(const MarketWare& shown, int64_t count, bool isLocked) {
  ware_ = shown;
  ware->Show(shown);
  // Has to follow Show, which switches the level on for every ware.
  ware->levelObj->SetActive(shown.IsEquip());
  itemNameTx->text = shown.Name();
  itemNameTx->color = NameColor(shown);
  // A count of 0, as for a drawing of which the player holds no piece, leaves the text empty.
  storeTx->text = count > 0 ? LocalText("x{0}", {Grouped(count)}) : "";
  priceText->text = Grouped(shown.UsualPrice());
  lockObj->SetActive(isLocked);
}

void ToMarketByBagUI::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  ToMarketByBagUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.bigToggleGroup->chosen.Add(this, [this](int index) {
    PlaySound(kTabSound);
    typeSelectedChange(index);
  });
  pane.kinds->onChange = pane.levelScreen->onApply = pane.qualityScreen->onApply = [this] {
    ReadList();
    cells_.setItemByIndex(0);
  };
  pane.sort->onChange = [this] { ReadList(); };
  cells_ = SimpleScroller<ToMarketByBagListItem>(pane.superList, 0);
  cells_.setItemRenderer([this](int index, ToMarketByBagListItem* cell) {
    const Row& row = rows_[size_t(index)];
    // The lock is copied into the handler, because the row it comes from is gone once ReadList
    // replaces rows_. Locked goods stay visible and are refused on the click.
    cell->onClickHandler = [this, isLocked = row.isLocked](const MarketWare& ware) {
      if (isLocked) return ShowRefusal("该物品已锁定");
      ToSubmitMarketItemData data{marketType, ware.itemType, ware.itemId, ware.itemQuality, ware.IsSuper()};
      Trigger(GameEventType::MarketCompEvent::SHOWUI_SUBMITMARKETITEMUI, data);
    };
    cell->SetData(row.ware, row.count, row.isLocked);
  });
}

void ToMarketByBagUI::onShown() { PlaySound(kOpenSound); }

void ToMarketByBagUI::onHide() {
  PlaySound(kTabSound);
  // The next opening starts with all levels and qualities. The places in the sort orders are not
  // reset here.
  levels_.clear();
  qualities_.clear();
}

void ToMarketByBagUI::SetMarketItemType(kMarketItemType type) {
  marketType = type;
  bool isSale = type == kMarketItemType::selfSell;
  ToMarketByBagUIComp& pane = *contentPane;
  pane.title_1->text = LocalText(isSale ? "出售物品" : "求购物品");
  ShowDirection(pane.titleTypeIcon, isSale);
  pane.topBgIcon->SetSprite("market_atlas_newAdd", isSale ? "shichang_dinglv" : "shichang_dinglan");
  // The filters must be set before typeSelectedChange, whose list already asks them what passes.
  // Levels above the market's current one cannot be chosen and are not part of "all" either.
  pane.levelScreen->Reset(MarketEquipLvManager::inst()->GetCurMarketLevel(), &levels_);
  pane.qualityScreen->Reset(kMarketQualities, &qualities_);
  pane.bigToggleGroup->Select(kWeapons, true);
  typeSelectedChange(kWeapons);
}

// Goes back to the weapons tab, but the chosen levels and qualities remain, as they are kept in
// the window and not in the filters.
bool ToMarketByBagUI::ShowAgain() {
  SetMarketItemType(marketType);
  return true;
}

void ToMarketByBagUI::typeSelectedChange(int index) {
  _bigType = index;
  bool isThings = index == kThings, isSale = marketType == kMarketItemType::selfSell;
  ToMarketByBagUIComp& pane = *contentPane;
  pane.kinds->Show(isThings ? std::vector<int>() : MarketKinds::Of(index), true, pane.superList);
  pane.levelScreen->GetNode()->SetActive(!isThings);
  // Quality matters just for equipment that is sold; requests list drawings, each with quality 1.
  pane.qualityScreen->GetNode()->SetActive(!isThings && isSale);
  // Four places are remembered, by direction and by tab: selling equipment uses [0][0], requesting
  // things [1][1]. The lists of orders differ in length, so they cannot share one.
  pane.sort->Show(isThings ? kThingOrders
                  : isSale ? kAllOrders
                           : kDrawingOrders,
                  &curSortType[!isSale][isThings]);
  ReadList();
  cells_.setItemByIndex(0);
}

void ToMarketByBagUI::ReadList() {
  // rows_ and the count of the list must change together, since the renderer takes its index into
  // rows_ unchecked.
  rows_ = _bigType == kThings ? Things() : marketType == kMarketItemType::selfSell ? Stacks() : Drawings();
  cells_.setCount(int(rows_.size()));
  contentPane->tx_nothingTip->GetNode()->SetActive(rows_.empty());
  TellOfLater();
}

void ToMarketByBagUI::TellOfLater() {
  constexpr float kLine = 52;
  int tier = MarketEquipLvManager::inst()->GetCurMarketLevel();
  const MarketItemLevelConfig* next = MarketEquipLvManager::inst()->GetConfig(tier + 1);
  // Looks at all held pieces of the chosen kinds, whatever the filters let through. At tier 3 a
  // piece of level 5 is enough to show the line, though the text names the requirements of the
  // next row, 4. After the last row nothing is announced.
  bool isMissing =
      next && _bigType != kThings && marketType == kMarketItemType::selfSell &&
      std::ranges::any_of(ItemBagProxy::inst()->GetEquipItemsByType(false, contentPane->kinds->Chosen()),
                          [&](auto& stack) { return stack->equipConfig->equipDrawingsConfig->level > tier; });
  contentPane->laterTx->GetNode()->SetActive(isMissing);
  // Frees 52 for the line while it is shown and gives the space back otherwise.
  contentPane->shelf->GetBox()->Fill(0, isMissing ? kLine : 0);
  if (isMissing)
    contentPane->laterTx->text = LocalText("店主到{0}级，市场就收{1}阶的装备。",
                                           {Grouped(next->shopper_level), Grouped(next->equipment_level)});
}

std::vector<ToMarketByBagUI::Row> ToMarketByBagUI::Stacks() const {
  auto stacks = ItemBagProxy::inst()->GetEquipItemsByType(false, contentPane->kinds->Chosen());
  std::erase_if(stacks, [&](auto& stack) {
    // Extraordinary pieces are filtered by their plain quality, while the row below keeps the full
    // one, so the ware still counts as extraordinary.
    return !contentPane->qualityScreen->Lets(PlainQuality(stack->quality)) ||
           !contentPane->levelScreen->Lets(stack->equipConfig->equipDrawingsConfig->level);
  });
  MarketDataProxy::MyHoldingEquipListSort(stacks, contentPane->sort->Current());
  std::vector<Row> rows;
  for (auto& stack : stacks)
    rows.push_back({MarketWare(kMarketEquipment, stack->ID, stack->quality), stack->count, stack->isLock});
  return rows;
}

std::vector<ToMarketByBagUI::Row> ToMarketByBagUI::Drawings() const {
  auto drawings = EquipConfigManager::inst()->GetEquipConfigsByTypes(contentPane->kinds->Chosen());
  std::erase_if(drawings, [&](auto* drawing) { return !contentPane->levelScreen->Lets(drawing->level); });
  MarketDataProxy::EquipConfigListSort(drawings, contentPane->sort->Current());
  std::vector<Row> rows;
  for (auto* drawing : drawings) {
    MarketWare ware(kMarketEquipment, drawing->id, 1);
    // Drawings that make no known ware are left out; those of which the player holds nothing stay,
    // since they can be requested.
    if (ware.IsKnown()) rows.push_back({ware, ware.Held()});
  }
  return rows;
}

std::vector<ToMarketByBagUI::Row> ToMarketByBagUI::Things() const {
  auto things = ItemBagProxy::inst()->GetItemsByTypes({ItemType::TaskMaterial, ItemType::Box}, true);
  bool isSale = marketType == kMarketItemType::selfSell;
  // For a sale at least one must be held; a request also lists things with a count of 0.
  std::erase_if(things, [&](auto& thing) { return !IsTraded(*thing->row) || (isSale && thing->count < 1); });
  MarketDataProxy::ItemListSort(things, contentPane->sort->Current());
  std::vector<Row> rows;
  for (auto& thing : things) rows.push_back({MarketWare(kMarketItem, thing->ID, 1), thing->count});
  return rows;
}

}  // namespace game
