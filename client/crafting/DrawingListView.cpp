/*
 * Shows the player's drawings in a scrolling list below two levels of tabs. currMainTypeSelected
 * and its entry in subTypeState decide what is listed: updateTypePanle brings the tabs in line
 * with them, updateEquipList collects and sorts the drawings, and ShowDrawings tells the scroller
 * how many cells to fill through Render. An index counts the drawings still to be learned first,
 * then currEquipList. The tabs must be updated before the list, since that step may correct the
 * choice. An update keeps the order on screen unless currEquipList was cleared before it.
 */
#include "client/crafting/DrawingListView.h"

#include "client/config/GameFacts.h"
#include "client/config/LanguageConfig.h"
#include "client/config/MarketRules.h"
#include "client/config/ShopConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Equips = GameEventType::EquipEvent;
using Production = GameEventType::ProductionEvent;

// Both the scroller and the index sums in its renderer count on this number.
constexpr int kCellsPerRow = 3;

// The beginning of a name: a tab has no room for more.
std::string ForTab(const std::string& name) {
  // The name is decoded before it is cut, so that no character is split in the middle of its UTF-8
  // bytes.
  size_t letters = LanguageConfigManager::inst()->curType == LanguageType::ENGLISH ? 8 : 4;
  return ToUtf8(FromUtf8(name).substr(0, letters));
}

}  // namespace

void EquipSubTypeitem::Awake() {
  // setSelect may call this ahead of the usual time. The flag keeps the listener from being added
  // twice, which would report each choice twice.
  if (std::exchange(init, true)) return;
  te->changed.Add(this, [this](bool isOn) { onToggleValueChange(isOn); });
}

// The tab that is left reports a change too, with false, and must not choose itself again.
void EquipSubTypeitem::onToggleValueChange(bool isOn) {
  if (isOn && OnSelect) OnSelect(index);
}

void EquipSubTypeitem::setSelect() {
  Awake();  // it may not have been seen yet
  te->SetOn(true);
}

// Either is enough: the level at which tabs open, or as many drawings as the world parameter asks
// for.
bool EquipListUIView::HasTabs() {
  return IsOpen(Par::DrawingTabsLevel) ||
         int(Crafting().GetEquipDatas(0).size()) >= int(WorldPar(Par::DrawingTabsCount));
}

void EquipListUIView::onInit() {
  isShowResPanel = true;
  equipBagComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  scroller_ = SimpleScroller<EquipMakeListItem>(pane.loopListView, kCellsPerRow, 10);
  scroller_.setItemRenderer([this](int place, EquipMakeListItem* cell) {
    // The list fills columns, so for few drawings the index is turned to make them read across.
    // With across_ = 3, places 0, 1, 2 form the first column and get drawings 0, 3, 6, while place
    // 3 gets drawing 1. With five drawings, places that come to 5 or more stay hidden.
    int index = across_ ? place % kCellsPerRow * across_ + place / kCellsPerRow : place;
    bool isThere = index < int(notUnlockEquip.size() + currEquipList.size());
    cell->GetNode()->SetActive(isThere);
    if (isThere) Render(index, cell);
  });
  pane.mainTypeTF->chosen.Add(this, [this](int index) { mainTypeSelectedChange(index); });
  // The numbers given below are the values of subTypeState[0] that updateEquipList tells apart: 1
  // for all, 2 for favourites, 3 for the activity.
  auto selects = [this](Toggle* tab, int index) {
    tab->changed.Add(this, [this, index](bool isOn) {
      if (isOn) SubTypeTableOnSelect(index);
    });
  };
  for (auto& kind : pane.subTypes) kind->OnSelect = [this](int index) { SubTypeTableOnSelect(index); };
  selects(pane.allTypeToggle, 1);
  selects(pane.collectToggle, 2);
  selects(pane.activity_workerGameToggle, 3);
  EventController::inst()->AddListener(Production::PRODUCTIONLIST_STATE_Change, contentPane.Get(), [this] {
    for (EquipMakeListItem* cell : scroller_.ItemsInView()) cell->UpdateMakeState();
  });
  // In the window of a drawing, above this one.
  EventController::inst()->AddListener(Equips::EQUIP_STARUPSUCCESS, contentPane.Get(),
                                       [this](int) { RefreshListItemsInfo(); });
  EventController::inst()->AddListener(Equips::EQUIP_FAVORITE, contentPane.Get(),
                                       [this](int, bool) { RefreshListItemsInfo(); });
}

// The next opening must not lead to an old drawing. The chosen tabs are kept.
void EquipListUIView::onHide() {
  curHighLightEqiupDrawingId = -1;
  isLed = false;
}

void EquipListUIView::shiftIn() {
  PopupView::shiftIn();
  if (contentPane) UpdateUIInfo();
}

// Main tab 0 holds the filters and tabs below count from 1, hence both additions: the second kind
// of the first group gives main tab 1 and subTypeState[1] = 2. A type found in no group leaves the
// choice as it was.
void EquipListUIView::setShowListSubtype(int type) {
  for (int tab = 0; tab < int(kEquipmentKinds.size()); ++tab) {
    auto found = std::ranges::find(kEquipmentKinds[tab], type);
    if (found == kEquipmentKinds[tab].end()) continue;
    currMainTypeSelected = tab + 1;
    subTypeState[tab + 1] = int(found - kEquipmentKinds[tab].begin()) + 1;
  }
}

void EquipListUIView::setMainToggle() {
  currMainTypeSelected = 0;
  subTypeState[0] = 1;
}

// Clearing the list lets the page begin in its own order. Scrolling comes after the update,
// because it searches the list that is built there.
void EquipListUIView::SetUIInfo() {
  currEquipList.clear();
  updateTopTypeGroup();
  UpdateUIInfo();
  ScrollToHighlighted();
  UpdateUnoinBuffInfo();
}

// Unlike SetUIInfo, this neither clears the list nor scrolls, so the player finds the drawings
// where he left them.
bool EquipListUIView::ShowAgain() {
  needShowAni = false;
  updateTopTypeGroup();
  UpdateUIInfo();
  return true;
}

void EquipListUIView::UpdateUIInfo() {
  // Another player may have left it on a tab that this one does not see.
  if (!gameFacts.isGuideOver() || !HasTabs()) setMainToggle();
  contentPane->mainTypeTF->Select(currMainTypeSelected, true);
  updateTypePanle();
  updateEquipList();
  updateResPlane();
}

void EquipListUIView::mainTypeSelectedChange(int index) {
  if (index == currMainTypeSelected) return;
  PlaySound(kTabSound);
  needShowAni = false;
  // Keeps the index within subTypeState, which is read with it right after; with four entries, 7
  // becomes 3.
  currMainTypeSelected = std::clamp(index, 0, int(subTypeState.size()) - 1);
  currEquipList.clear();
  updateTypePanle();
  updateEquipList();
  contentPane->loopListView->ScrollToStart();
}

void EquipListUIView::SubTypeTableOnSelect(int index) {
  // A reference into the array, so each main tab remembers its own choice when the player comes
  // back to it.
  int& chosen = subTypeState[currMainTypeSelected];
  // Also stops the echo when updateTypePanle turns on a tab that is chosen already.
  if (chosen == index) return;
  PlaySound(kTabSound);
  needShowAni = false;
  chosen = index;
  currEquipList.clear();
  updateEquipList();
  contentPane->loopListView->ScrollToStart();
}

void EquipListUIView::updateTopTypeGroup() {
  contentPane->mainTypeTF->GetNode()->SetActive(HasTabs());
  contentPane->subTypeTF->SetActive(HasTabs());
}

void EquipListUIView::updateTypePanle() {
  equipBagComp& pane = *contentPane;
  HotfixBridge* scripts = HotfixBridge::inst();
  bool isFilter = currMainTypeSelected == 0, hasActivity = scripts->GetActivity_WorkerGameFlag();
  // The activity may have ended since its tab was chosen. Without this step the list would stay on
  // a tab that is hidden below.
  if (isFilter && subTypeState[0] == 3 && !hasActivity) subTypeState[0] = 1;
  int chosen = subTypeState[currMainTypeSelected];

  // Group 0 of the kinds belongs to main tab 1, as tab 0 has filters instead. An empty list hides
  // the tabs for kinds in the loop.
  const auto kinds = isFilter ? std::vector<int>() : kEquipmentKinds[currMainTypeSelected - 1];
  for (int i = 0; i < int(pane.subTypes.size()); ++i) {
    EquipSubTypeitem& tab = *pane.subTypes[i];
    bool isSeen = i < int(kinds.size());
    tab.GetNode()->SetActive(isSeen);
    if (!isSeen) continue;
    // Tabs are reused for each group, so the kind and index are set anew. The index starts at 1,
    // like the entries of subTypeState.
    tab.type = kinds[i];
    tab.index = i + 1;
    ShowKind(tab.typeIcon, tab.type);
  }
  if (!isFilter) pane.subTypes[chosen - 1]->setSelect();
  int filter = 0;
  for (Toggle* toggle :
       {pane.allTypeToggle.Get(), pane.collectToggle.Get(), pane.activity_workerGameToggle.Get()}) {
    ++filter;
    toggle->GetNode()->SetActive(isFilter && (filter < 3 || hasActivity));
    toggle->SetOn(isFilter && filter == chosen, true);
  }
  if (hasActivity)
    pane.activity_workerGameNameTx->text =
        ForTab(scripts->GetActivity_WorkerGameStr(EOperatingActivityStringType::Name));
}

void EquipListUIView::updateEquipList() {
  // The old order is kept for the last sort, which ranks each drawing by its former place. New
  // ones share the rank past the end and keep their fresh order among themselves: after A, B, C, a
  // fresh C, D, A becomes A, C, D. With nothing before, all ranks are equal and the fresh order
  // stands.
  const auto before = std::move(currEquipList);
  notUnlockEquip.clear();
  int chosen = subTypeState[currMainTypeSelected];
  if (currMainTypeSelected > 0) {
    int kind = kEquipmentKinds[currMainTypeSelected - 1][chosen - 1];
    currEquipList = Crafting().GetEquipDatas(currMainTypeSelected);
    std::erase_if(currEquipList, [&](auto& drawing) { return drawing->subType != kind; });
    std::ranges::stable_sort(currEquipList, std::greater(), [](auto& drawing) { return drawing->level; });
    notUnlockEquip = Crafting().GetNotUnLockEquips(kind);
  } else if (chosen == 3) {
    currEquipList = Crafting().GetActivity_WorkerGameAddRateEquipDatas();
    std::ranges::stable_sort(currEquipList, std::greater(), [](auto& drawing) {
      return HotfixBridge::inst()->GetActivity_WorkerGameEquipMakeIntegralByDrawingId(
          drawing->equipDrawingId);
    });
  } else if (chosen == 2) {
    currEquipList = Crafting().GetFavoriteEquipDatas();
    std::ranges::stable_sort(currEquipList, std::greater(),
                             [](auto& drawing) { return drawing->lastMakeTime; });
  } else {
    currEquipList = Crafting().GetCompareEquipDatas();
  }
  // Below his finger nothing changes places: not what he has made or learned meanwhile.
  std::ranges::stable_sort(
      currEquipList, {}, [&](auto& drawing) { return std::ranges::find(before, drawing) - before.begin(); });
  contentPane->nullItem->SetActive(currMainTypeSelected > 0 && notUnlockEquip.empty() &&
                                   currEquipList.empty());

  // The tutorial points at a drawing: it has to stay where it is.
  const GuideConfigData* step = GuideDataProxy::inst()->CurInfo().Running();
  contentPane->loopListView->movable = !step || !step->RestrictsClicks();
  contentPane->loopListView->horizontal = FGUI::inst()->isLandscape;
  contentPane->loopListView->vertical = !FGUI::inst()->isLandscape;
  ShowDrawings(int(notUnlockEquip.size() + currEquipList.size()));
}

// A list that scrolls sideways fills one column after the other; the few that can all be seen stand side by side.
void EquipListUIView::ShowDrawings(int count) {
  constexpr int kColumnsInView = 3;
  // Up to nine drawings fit into view in landscape. Five make across_ 3 and nine places, two make
  // across_ 2 and six places; the renderer hides the places left over. Ten go back to plain
  // columns, and none gives a count of 0.
  bool areFew = FGUI::inst()->isLandscape && count <= kColumnsInView * kCellsPerRow;
  // Must be set before the count, since the renderer reads it for each cell.
  across_ = areFew ? std::min(kColumnsInView, count) : 0;
  scroller_.setCount(across_ ? across_ * kCellsPerRow : count);
}

void EquipListUIView::ScrollToHighlighted() {
  auto found = std::ranges::find(currEquipList, curHighLightEqiupDrawingId,
                                 [](auto& drawing) { return drawing->equipDrawingId; });
  bool isThere = found != currEquipList.end();
  // Drawings to be learned stand in front and have to be added to the index. If the highlighted
  // one is not listed, the list goes to its beginning.
  scroller_.setItemByIndex(isThere ? int(notUnlockEquip.size()) + int(found - currEquipList.begin()) : 0);
}

void EquipListUIView::Render(int index, EquipMakeListItem* cell) {
  // Negative for a drawing still to be learned. With two of those, index 1 gives -1 and index 3
  // gives the second learned one.
  int learned = index - int(notUnlockEquip.size());
  // Captures the view and not the list, so a touch hands over currEquipList as it is at that
  // moment.
  cell->itemOnclick = [this](int id) { Trigger(GameEventType::SHOWUI_EQUIPINFOUI, id, currEquipList); };
  learned < 0 ? cell->setNotUnLockDate(notUnlockEquip[index])
              : cell->setData(currEquipList[learned], curHighLightEqiupDrawingId, isLed);
  if (needShowAni && index <= 8) cell->showAnim(index);
}

void EquipListUIView::updateResPlane() {
  equipBagComp& pane = *contentPane;
  size_t used = 0;
  for (auto& item : ItemBagProxy::inst()->GetItemsByType(ItemType::Material)) {
    if (used == pane.resList.size()) break;
    pane.resList[used]->Show(item->ID);
    // A place that stays hidden after Show is not counted, and the next material takes it over.
    used += pane.resList[used]->GetNode()->ActiveSelf();
  }
  for (size_t i = used; i < pane.resList.size(); ++i) pane.resList[i]->GetNode()->SetActive(false);
  pane.resListParent->SetActive(used > 0);
}

void EquipListUIView::UpdateUnoinBuffInfo() {
  for (auto& skill : contentPane->unionBuffItems) skill->UpdateData();
}

void EquipListUIView::animateOpResItems() {
  constexpr float kSeconds = 0.5f, kClosed = -100;
  Row* row = contentPane->resList[0]->GetNode()->Parent()->Get<Row>();
  contentPane->resListParent->SetActive(true);
  auto* all = row->GetNode()->GetOrAdd<CanvasGroup>();
  // A run still under way is finished first. Otherwise the spacing read below would be one from
  // the middle of the movement, and the row would end there.
  for (Object* moving : {static_cast<Object*>(row), static_cast<Object*>(all)}) Tween::Complete(moving);
  Tween::Fade(all, 1, kSeconds).From(0.3);
  // The materials start pushed together along the direction of the row. With an open spacing of 10
  // they pass -45 when done is 0.5.
  Vec2 open = row->spacing, closed = row->upright ? Vec2{0, kClosed} : Vec2{kClosed, 0};
  Tween::Value(row, 0, 1, kSeconds, [=](float done) {
    row->spacing = closed + (open - closed) * done;
    row->Touch();
  }).Ease(Ease::kOutCubic);
}

void EquipListUIView::RefreshResProductionBar(int) {
  updateResPlane();
  RefreshListItemsInfo();
}

void EquipListUIView::RefreshListItemsInfo() {
  for (EquipMakeListItem* cell : scroller_.ItemsInView()) cell->refresh();
}

}  // namespace game
