/*
 * Shows what the next level of a piece of furniture brings and costs, counts down an upgrade that
 * is running, and sums up the gain once it is done. UpgradeFacts compares two level rows, and both
 * the panel and the closing window draw its result. In the panel setData keeps the piece in item_,
 * then ShowNextLevel sets next_, which ShowState needs to choose between buying, waiting and a
 * lacking building. The buttons don't change the piece: they send events, and the countdowns read
 * its state again at every tick. A timer belongs to its window and goes when that is hidden.
 */
#include "client/furniture/FurnitureUpgradeViews.h"

#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/GemPrices.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Design = GameEventType::ShopDesignEvent;
using Upgrading = GameEventType::FurnitureUpgradeEvent;
using System = FurnitureUpgradeSystem;

// The looks of a level are a furniture config of their own, named by the level's row: picture and
// footprint come from there. Null when there is no such level, so callers test it before use.
const FurnitureConfig* LooksOf(const ShopDesignItem& item, int level) {
  const auto* row = System::LevelOf(item, level);
  return row ? FurnitureConfigManager::inst()->getConfig(row->furniture_id) : nullptr;
}

std::string NameOf(const ShopDesignItem& item) { return item.config ? LocalText(item.config->name) : ""; }

// Held at 0 from below: an upgrade that ran out a while ago has no negative time to show or to
// charge for.
int SecondsLeft(const ShopDesignItem& item) { return std::max(0, int(item.entityState.leftTime())); }

// Either sign is enough: the time has run out, or the state has moved on from Upgrading. So a
// piece that is Upgraded or Idle counts as over whatever its clock says.
bool IsOver(const ShopDesignItem& item) {
  return SecondsLeft(item) < 1 || item.state != kItemState::Upgrading;
}

// Worked out from the seconds left at this moment, so a price on a button soon goes stale; the
// countdowns set it again as they tick.
int PriceOfRest(const ShopDesignItem& item) {
  return DiamondCountUtils::GetFurnitureUpgradeDiamonds(SecondsLeft(item));
}

// Without room for the next look the player is led to the piece instead.
void FinishAtOnce(const ShopDesignItem& item) {
  if (!System::FurnitureCanUpgradeFinish(item.uid)) return;
  // The piece and the way of paying are announced before the request itself. The 1 means gems, the
  // same value that the gem button hands to Upgrade; 0 is gold and waiting.
  Trigger(Upgrading::SHOPUPGRADE_SAVEDATA, item.uid, 1);
  Trigger(Upgrading::SHOPUPGRADE_UPGRADEFRUITURE_Immediately, int(item.type), item.uid);
}

// The picture before one of its facts; the last one is of the time that an upgrade takes.
std::string IconOf(const FurnitureConfig& config, int place) {
  // The config lists icon numbers by place, and the number is an index into the common table of
  // names. With a list of {4, 7}, place 1 gives entry 7; place 2 is past the end, becomes 0 and
  // yields an empty name. Entry 0 of the table is thus not used.
  int icon = place < int(config.iconitem_id.size()) ? config.iconitem_id[place] : 0;
  return icon > 0 && icon < int(StaticConstants::funitureItemIcons.size())
             ? StaticConstants::funitureItemIcons[icon]
             : "";
}

}  // namespace

// Takes the rows of both levels, adds the facts that suit the type of the piece, and puts the size
// behind them. The config of the item must be set, as each fact reads its icon from there. Without
// a row for the starting level the list is empty.
std::vector<ItemInfo> UpgradeFacts(const ShopDesignItem& item, int from, int to, bool isDone) {
  std::vector<ItemInfo> facts;
  const auto *old = System::LevelOf(item, from), *now = System::LevelOf(item, to);
  if (!old) return facts;
  // No row for the target level: the old one is compared with itself, so both values are equal and
  // Grows() is false for these facts.
  if (!now) now = old;
  auto fact = [&](int place, const char* name) {
    return ItemInfo{FurnitureUpgradeFinishView::GetItemIconAtlas(*item.config, place),
                    IconOf(*item.config, place), name};
  };
  // The row argument is a typed null that is not read; its type alone says which kind of row the
  // two base pointers are cast to, and the member pointer says which number to take. The cast is
  // unchecked, so the type given here must be the one that LevelOf yields for this type of
  // furniture.
  auto add = [&](int place, const char* name, auto row, auto field) {
    using Row = std::remove_pointer_t<decltype(row)>;
    facts.push_back(fact(place, name));
    facts.back().oldValue = static_cast<const Row*>(old)->*field;
    facts.back().newValue = static_cast<const Row*>(now)->*field;
  };
  switch (item.type) {
    case kTileGroupType::Counter:
      add(0, "售卖获得的能量", (CounterUpgradeConfig*)nullptr, &CounterUpgradeConfig::energy);
      break;
    case kTileGroupType::Shelf:
      add(0, "能量上限", (ShelfUpgradeConfig*)nullptr, &ShelfUpgradeConfig::energy);
      add(1, "容量", (ShelfUpgradeConfig*)nullptr, &ShelfUpgradeConfig::store);
      break;
    case kTileGroupType::Trunk:
      add(0, isDone ? "物品栏大小" : "仓库容量", (TrunkUpgradeConfig*)nullptr, &TrunkUpgradeConfig::space);
      add(1, "堆叠上限", (TrunkUpgradeConfig*)nullptr, &TrunkUpgradeConfig::pile_space);
      break;
    // Every type without a case of its own is read as a resource bin. A new type with another kind
    // of row needs its case above.
    default:
      add(0, isDone ? "容量" : "仓库容量", (ResourceBinUpgradeConfig*)nullptr,
          &ResourceBinUpgradeConfig::store);
  }
  const FurnitureConfig *before = LooksOf(item, from), *after = LooksOf(item, to);
  // When the target level has no looks the old ones stand in, and the size stays as it is. Without
  // looks for the starting level there is no size fact at all.
  if (before && !after) after = before;
  if (before) {
    ItemInfo size = fact(2, "大小");
    // The numbers are areas and serve to tell growth; what the player reads are the texts with the
    // sides. From 1x2 to 2x2 the area goes from 2 to 4 and grows, while 1x4 to 2x2 stays at 4 and
    // doesn't count as growth.
    size.oldValue = before->width * before->height;
    size.newValue = after->width * after->height;
    size.oldText = LocalText("{0}x{1}", {ToText(before->height), ToText(before->width)});
    size.newText = LocalText("{0}x{1}", {ToText(after->height), ToText(after->width)});
    facts.push_back(size);
  }
  return facts;
}

void UpgradeFinishItemComp::Show(const ItemInfo& info) {
  itemIconImg->SetSprite(info.atlas, info.icon);
  itemName->text = LocalText(info.itemName);
  // A text goes before the number, which is how the size shows its sides instead of its area.
  oldValue->text = info.oldText.empty() ? ToText(info.oldValue) : info.oldText;
  newValue->text = info.newText.empty() ? ToText(info.newValue) : info.newText;
  // Without growth the old value stands alone, with neither arrow nor new value.
  newValue->GetNode()->SetActive(info.Grows());
  arrow->SetActive(info.Grows());
}

// ---- The panel

void FurnitureUpgradeView::onInit() {
  isShowResPanel = true;
  FurniturePanelComp& my = *contentPane;
  my.closeBtn->clicked.Add(this, [this] { hide(); });
  pager_.Use(my.leftBtn, my.rightBtn, NextFurniture, [this](int uid) { TurnTo(uid); });
  my.topBtnsAndLinesObj->chosen.Add(this, [this](int page) {
    PlaySound(11);
    ShowPage(page);
  });
  my.upgradeBtn->onBuy = [this] { UpgradeInTime(); };
  my.immediatelyUpgradeBtn->onBuy = [this] { Upgrade(1); };
  // Ends an upgrade that is already running, while the two buttons above start one. The room is
  // tested first because the new look arrives at once.
  my.gangongBtn->onBuy = [this] {
    if (!System::FurnitureCanUpgradeFinish(item_->uid)) return hide();
    Trigger(Upgrading::SHOPUPGRADE_UPGRADEFRUITURE_Immediately, int(item_->type), item_->uid);
  };
  // Uses lacking_ unchecked: ShowState sets it and shows this button just while it isn't null.
  my.buildingBtn->clicked.Add(
      this, [this] { Trigger(GameEventType::CityBuildingEvent::BUILDING_ONCLICK, lacking_->buildingId); });
  // The town may grow in a window above this one.
  EventController::inst()->AddListener(GameEventType::CityBuildingEvent::HUD_ALLBUILDINGUPREFRESH, &my,
                                       [this] {
                                         // A town that grew matters here only if a building was
                                         // lacking. ShowState asks for it again and brings back
                                         // the buying buttons once nothing is missing.
                                         if (lacking_) ShowState();
                                       });
  my.completeUpgradeBtn->clicked.Add(this, [this] {
    // Without room the player has been led to it.
    if (!System::FurnitureCanUpgradeFinish(item_->uid)) return hide();
    Trigger(Design::Furniture_Upgrading_Finish, item_->uid);
  });
}

void FurnitureUpgradeView::onHide() {
  // The exchange leaves 0 behind, so that a later call doesn't remove a timer by an id that is no
  // longer its own.
  GameTimer::inst()->RemoveTimer(std::exchange(remainTimerId, 0));
  if (_curFurniture) {
    // Borrow(nullptr) clears _curFurniture, so the piece is kept here first. It is selected again
    // after it has gone back to its place.
    Ref<Furniture> back = _curFurniture;
    Borrow(nullptr);
    SelectAgain(back);
  }
}

// The piece itself stands in the window, and goes back to its place afterwards.
void FurnitureUpgradeView::Borrow(Furniture* furniture) {
  // The piece shown so far goes back before the next one is taken, so no more than one is away
  // from the shop. This also holds when the same piece is borrowed again by a refresh.
  if (_curFurniture) _curFurniture->ReSetPos();
  _curFurniture = furniture;
  if (!furniture || !furniture->currFurniture) return;
  // The piece is drawn one step above the canvas of the window: with canvas order 20 it gets 21.
  // Without a canvas it takes the window's layer and order 1.
  Canvas* canvas = GetRootTf()->GetInParents<Canvas>();
  furniture->SetUIPosition(contentPane->entityPos, canvas ? canvas->Layer() : sortingLayerName(),
                           canvas ? canvas->Order() + 1 : 1, furniture->currFurniture->height);
}

// Fills the whole panel for one piece and may be called again while it is open, by the arrows or
// when a level is reached. The order at the end matters: ShowNextLevel sets next_, and ShowState
// reads it.
void FurnitureUpgradeView::setData(const IndoorData::Item& item) {
  // This also catches a uid that no longer leads to a piece, as TurnTo passes on its lookup
  // untested.
  if (!item || !item->config) return hide();
  item_ = item;
  FurniturePanelComp& my = *contentPane;
  my.objName->text = LocalText(item->config->name);
  my.subtypeNameTx->text = LocalText(StaticConstants::furnitureSubTypeNames[int(item->type)]);
  my.introTxt->text = LocalText(item->config->des);
  my.currentLevelTxt->text = ToText(item->level);
  pager_.Seen(item->uid);
  IndoorMap* map = IndoorMap::inst();
  // With no indoor map there is no piece to borrow; null still sends the previous one home.
  Borrow(map ? map->GetFunitures(item->uid) : nullptr);
  my.topBtnsAndLinesObj->GetNode()->SetActive(item->type == kTileGroupType::Shelf);
  // Toggle and page are both put back to the first, so that a piece doesn't open on the page
  // chosen for the one before.
  my.topBtnsAndLinesObj->Select(0, true);
  ShowPage(0);
  RefreshShelfGridItem(item);
  ShowPhases();
  ShowNextLevel();
  ShowState();
}

bool FurnitureUpgradeView::ShowAgain() {
  setData(item_);
  return true;
}

void FurnitureUpgradeView::ShowPage(int page) {
  contentPane->introDataObj->SetActive(page == 0);
  contentPane->bottomBtnsObj->SetActive(page == 0);
  contentPane->ctrl->GetNode()->SetActive(page == 1);
}

void FurnitureUpgradeView::RefreshShelfGridItem(const IndoorData::Item& shelf) {
  // The goods of another shelf may have changed, which is of no concern here. The type is tested
  // too because setData calls this for every kind of piece.
  if (shelf == item_ && shelf->type == kTileGroupType::Shelf) contentPane->ctrl->Show(*shelf);
}

void FurnitureUpgradeView::ShowPhases() {
  constexpr int kLevels = 5;  // of one look
  FurniturePanelComp& my = *contentPane;
  int level = item_->level;
  std::set<std::string> pictures;
  for (int i = 0; i < int(my.phaseImgs.size()); ++i) {
    // One picture stands for five levels and is taken from the first of them: 1, 6 and 11 for the
    // first three.
    const FurnitureConfig* looks = LooksOf(*item_, 1 + kLevels * i);
    if (looks) {
      my.phaseImgs[i]->SetSprite(looks->atlas, looks->icon);
      // A set, so equal pictures count once. If all levels share one icon it ends up with a single
      // entry, and the row of phases is hidden below.
      pictures.insert(looks->icon);
    }
    my.phaseTexts[i]->text = LocalText("{0}级", {Grouped(1 + kLevels * i)});
    // The next level brings a new look.
    bool isNext = i > 0 && level == kLevels * i, isNow = level > kLevels * i && level <= kLevels * i + 6;
    my.frameImgs[i]->SetSprite(isNow    ? "ui/quality_frame_orange"
                               : isNext ? "ui/quality_frame_green"
                                        : "ui/quality_frame_white");
    constexpr Color kGreen{0.37f, 0.76f, 0.29f}, kPurple{0.72f, 0.52f, 0.95f};
    // There is an arrow between two pictures, hence the index one lower. At level 5 the arrow
    // before the second picture is green, since 5 == 5 * 1; at level 6 it is purple again.
    if (i > 0) my.arrowImgs[i - 1]->color = isNext ? kGreen : kPurple;
  }
  // The last picture is grey up to level 5 and gets its colours from level 6 on.
  GUIHelper::SetUIGray(my.phaseImgs.back()->GetNode(), level <= kLevels);
  bool changes = pictures.size() > 1;
  my.phases->SetActive(changes);
  // In landscape the stage keeps its size whether or not the phases are shown.
  if (gameFacts.isLandscape()) return;
  // Its own picture takes the room.
  constexpr float kUsual = 360, kLarge = 460, kScale = 0.86f, kLargeScale = 1.3f;
  my.stage->GetBox()->SetSize({my.stage->GetBox()->Size().x, changes ? kUsual : kLarge});
  my.entityPos->SetScale(changes ? kScale : kLargeScale);
}

void FurnitureUpgradeView::ShowNextLevel() {
  FurniturePanelComp& my = *contentPane;
  int level = item_->level;
  // Null at the highest level, or when the table has no row for the next one. The other methods
  // take that null as the sign that the piece can't be upgraded further.
  next_ = level < System::kMaxLevel ? System::LevelOf(*item_, level + 1) : nullptr;
  // At the top the level is compared with itself, so the facts still show the present values, but
  // without arrows.
  auto facts = UpgradeFacts(*item_, level, next_ ? level + 1 : level);
  for (size_t i = 0; i < my.itemsArray.size(); ++i) {
    // The rows are fixed in the layout: those without a fact are switched off, and facts beyond
    // the last row are not shown.
    my.itemsArray[i]->GetNode()->SetActive(i < facts.size());
    if (i < facts.size()) my.itemsArray[i]->Show(facts[i]);
  }
  // Cleared before the early return below, or the blocks of an earlier piece would remain under
  // one at its highest level.
  my.gridContent->GetNode()->DestroyChildren();
  my.item4TimeTxt->text = next_ ? TimeUtils::timeSpanStrip(next_->time) : "";
  my.item4TimeTxt->GetNode()->Parent()->SetActive(next_);
  my.item4NameTxt->text = LocalText("升级时间");
  my.item4Img->SetSprite(FurnitureUpgradeFinishView::GetItemIconAtlas(*item_->config, 3),
                         IconOf(*item_->config, 3));
  // The prices below may then be left from another piece; ShowState keeps sceneStateObj off
  // without a next level.
  if (!next_) return;
  const FurnitureConfig *now = LooksOf(*item_, level), *then = LooksOf(*item_, level + 1);
  if (now && then) ShowBlocks(*now, *then);
  // The time is read back from the text set above, so that one has to be filled first.
  my.upgradeBtn->verbTxt->text = Concat(LocalText("升级"), " · ", my.item4TimeTxt->text);
  my.upgradeBtn->SetPrice(StaticConstants::glodID, next_->money);
  my.upgradeBtn->SetLevel(next_->shopkeeper_level);
  my.immediatelyUpgradeBtn->SetPrice(StaticConstants::gemID, next_->diamond);
}

// Draws the footprint of the next look cell by cell. The inner loop runs over the height, and the
// grid's count is set to match it.
void FurnitureUpgradeView::ShowBlocks(const FurnitureConfig& now, const FurnitureConfig& next) {
  FurniturePanelComp& my = *contentPane;
  my.gridContent->count = next.height;
  for (int x = 0; x < next.width; ++x)
    for (int y = 0; y < next.height; ++y) {
      Node* block = my.oldPfb->GetNode()->Copy(my.gridContent->GetNode());
      block->SetActive(true);
      // Cells outside the present footprint get the picture for new ones. From 1 wide and 2 high
      // to 2 by 2, both cells with x = 0 stay old and both with x = 1 are new.
      if (x >= now.width || y >= now.height) block->Get<Image>()->sprite = my.newImg->sprite;
    }
}

void FurnitureUpgradeView::ShowState() {
  FurniturePanelComp& my = *contentPane;
  // Upgraded means that the time is over but the new level hasn't been taken yet, so it still
  // belongs to the waiting state.
  bool isBusy = item_->state == kItemState::Upgrading || item_->state == kItemState::Upgraded;
  // Only a bin's row may be cast like this; for other types bin stays null.
  auto* bin = item_->type == kTileGroupType::ResourceBin ? static_cast<const ResourceBinUpgradeConfig*>(next_)
                                                         : nullptr;
  lacking_ = isBusy ? nullptr : CityDataProxy::inst()->GetLackingBuilding(bin);
  my.maxLevelText->text = next_ ? "" : LocalText("已升至最高级");
  if (lacking_)
    my.buildingTxt->text =
        LocalText("需要{0}达到{1}级", {LocalText(lacking_->config->name), Grouped(bin->build_level)});
  my.buildingBtn->GetNode()->SetActive(lacking_ != nullptr);
  my.sceneStateObj->SetActive(!isBusy && next_ && !lacking_);
  my.turnStateObj->SetActive(isBusy);
  // Removed before the early return, so an idle piece keeps no timer and a second call doesn't
  // leave two running.
  GameTimer::inst()->RemoveTimer(std::exchange(remainTimerId, 0));
  if (!isBusy) return;
  remainTimerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { RemainTimeUpdate(); });
  // Called once by hand, so that texts and buttons are right before the first tick.
  RemainTimeUpdate();
}

// Swaps the gem button for the finishing one when the time is over. An idle piece goes through
// setData again, which shows its new values and, by way of ShowState, drops this timer.
void FurnitureUpgradeView::RemainTimeUpdate() {
  // It has its new level.
  if (item_->state == kItemState::Idle) return setData(item_);
  FurniturePanelComp& my = *contentPane;
  int left = SecondsLeft(*item_);
  bool isOver = IsOver(*item_);
  my.gangongBtn->GetNode()->SetActive(!isOver);
  my.completeUpgradeBtn->GetNode()->SetActive(isOver);
  my.timerTxt->text = isOver ? LocalText("就绪") : TimeUtils::timeSpanStrip(left, true);
  if (!isOver) my.gangongBtn->SetPrice(StaticConstants::gemID, PriceOfRest(*item_));
}

void FurnitureUpgradeView::UpgradeInTime() {
  if (!next_) return;
  // A timed upgrade has to wait while another piece is being upgraded, and the message offers to
  // finish that one. The gem button goes straight to Upgrade and skips this test.
  if (auto busy = ShopDataProxy::inst()->GetFuriture(ShopDataProxy::inst()->GetCurrentUpgradefurniture()))
    return Trigger(Upgrading::SHOWMSGBOX, busy);
  Upgrade(0);
}

void FurnitureUpgradeView::Upgrade(int useGem) {
  // The player has been led to it: it needs another place.
  if (useGem && !System::FurnitureCanUpgradeFinish(item_->uid)) return hide();
  Trigger(Upgrading::SHOPUPGRADE_SAVEDATA, item_->uid, useGem);
  Trigger(Upgrading::SHOPUPGRADE_UPGRADEFRUITURE, int(item_->type), item_->uid, useGem);
}

void FurnitureUpgradeView::TurnTo(int uid) {
  PlaySound(kNextPieceSound);
  TapGuard::Renew(contentPane);
  // The old piece goes back to its place before another one is picked in the shop.
  Borrow(nullptr);
  Trigger(Design::PICK_ITEM, uid);
  setData(ShopDataProxy::inst()->GetFuriture(uid));
}

// ---- While it is upgraded

void FurnitureUpgradingView::onInit() {
  FurnitureUpgradingComp& my = *contentPane;
  my.closeBtn->clicked.Add(this, [this] { hide(); });
  my.finishBtn->clicked.Add(this, [this] {
    Trigger(Design::Furniture_Upgrading_Finish, item->uid);
    hide();
  });
  my.immediatelyBtn->onBuy = [this] {
    // The window closes either way, also when there was no room and nothing was asked for.
    FinishAtOnce(*item);
    hide();
  };
}

void FurnitureUpgradingView::onShown() { PlaySound(10); }

void FurnitureUpgradingView::onHide() {
  PlaySound(11);
  GameTimer::inst()->RemoveTimer(std::exchange(remainTimerId, 0));
}

void FurnitureUpgradingView::SetData(const IndoorData::Item& shown) {
  item = shown;
  contentPane->typeText->text = NameOf(*item);
  if (item->config) contentPane->nextLevelImg->SetSprite(item->config->atlas, item->config->icon);
  // The window may be given another piece while it still counts for the last; without this the old
  // timer would run on with its id lost.
  GameTimer::inst()->RemoveTimer(remainTimerId);
  remainTimerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { TimeUpdate(); });
  TimeUpdate();
}

// Shows one of two buttons, to pay or to finish, along with the bar and the time.
void FurnitureUpgradingView::TimeUpdate() {
  FurnitureUpgradingComp& my = *contentPane;
  int left = SecondsLeft(*item);
  bool isOver = IsOver(*item);
  my.immediatelyBtn->GetNode()->SetActive(!isOver);
  my.finishBtn->GetNode()->SetActive(isOver);
  DoTweenUtil::FillWithTime(my.remainTimeSlider, item->entityState.stateTime(), isOver ? 0 : left);
  my.timeText->text = isOver ? LocalText("升级完成！") : TimeUtils::timeSpanStrip(left, true);
  // Nothing changes after the end, so the timer goes. SetData stores its id before the first call,
  // which lets a piece that is already over drop it right here.
  if (isOver) return GameTimer::inst()->RemoveTimer(std::exchange(remainTimerId, 0));
  my.immediatelyBtn->SetPrice(StaticConstants::gemID, PriceOfRest(*item));
}

// ---- Another one is busy

void MsgBox_FurnitureUpgradeView::onInit() {
  MsgBox_FurnitureUpgradeComp& my = *contentPane;
  for (auto& button : {my.closeBtn, my.cancelBtn}) button->clicked.Add(this, [this] { hide(); });
  my.yesBtn->clicked.Add(this, [this] {
    Trigger(Design::Furniture_Upgrading_Finish, item->uid);
    hide();
  });
  my.immediatelyBtn->onBuy = [this] {
    FinishAtOnce(*item);
    hide();
  };
}

void MsgBox_FurnitureUpgradeView::onHide() {
  GameTimer::inst()->RemoveTimer(std::exchange(remainTimerId, 0));
}

void MsgBox_FurnitureUpgradeView::SetData(const IndoorData::Item& busy) {
  item = busy;
  // As above, the old timer goes before its id is overwritten.
  GameTimer::inst()->RemoveTimer(remainTimerId);
  remainTimerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { TimeUpdate(); });
  TimeUpdate();
}

// It may be done while the player thinks about it.
void MsgBox_FurnitureUpgradeView::TimeUpdate() {
  MsgBox_FurnitureUpgradeComp& my = *contentPane;
  // Asked again at each tick, so the question about paying turns into the offer to finish, and the
  // two groups of buttons change places. This timer runs until the window is hidden.
  bool isDone = IsOver(*item);
  my.msgTxt->text = LocalText(
      isDone ? "{0}准备好升级了，完成它来开始新的升级吧！" : "{0}正在升级，要花费金条来立即完成升级吗？",
      {NameOf(*item)});
  my.finishStateObj->SetActive(isDone);
  my.upgradingStateObj->SetActive(!isDone);
  my.immediatelyBtn->SetPrice(StaticConstants::gemID, PriceOfRest(*item));
}

// ---- When it is done

void FurnitureUpgradeFinishView::onInit() {
  contentPane->confirmBtn->clicked.Add(this, [this] {
    PlaySound(kNextSound);
    hide();
  });
}

void FurnitureUpgradeFinishView::onShown() { PlaySound(25); }
void FurnitureUpgradeFinishView::onHide() { PlaySound(11); }

// Goes by the same place in the config's list as the icon itself, but looks up the row that names
// the atlas. Past the end of the list or without a row it is empty. The place must not be
// negative, as only the upper end is tested.
std::string FurnitureUpgradeFinishView::GetItemIconAtlas(const FurnitureConfig& config, int iconSerial) {
  const auto* row = iconSerial < int(config.iconitem_id.size())
                        ? FurnitureItemiconConfigManager::inst()->getConfig(config.iconitem_id[iconSerial])
                        : nullptr;
  return row ? row->atlas : "";
}

void FurnitureUpgradeFinishView::SetData(const IndoorData::Item& item) {
  FurnitureUpgradeFinishComp& my = *contentPane;
  if (item->config) my.nextLevelImg->SetSprite(item->config->atlas, item->config->icon_big);
  my.finishUpgradeText->text = LocalText("{0}升级到了等级{1}！", {NameOf(*item), Grouped(item->level)});
  // The piece already has its new level here, so the comparison looks back: at level 6 it goes
  // from 5 to 6.
  auto facts = UpgradeFacts(*item, item->level - 1, item->level, true);
  // Drops what stayed the same, such as the size when the footprint didn't change. It has to
  // happen before the rows are filled, so that no gaps are left between them.
  std::erase_if(facts, [](const ItemInfo& fact) { return !fact.Grows(); });
  for (size_t i = 0; i < my.itemsArray.size(); ++i) {
    my.itemsArray[i]->GetNode()->SetActive(i < facts.size());
    if (i < facts.size()) my.itemsArray[i]->Show(facts[i]);
  }
}

}  // namespace game
