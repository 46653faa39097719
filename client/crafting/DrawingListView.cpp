#include "client/crafting/DrawingListView.h"

#include "client/config/StoreConfig.h"
#include "client/config/WorkerConfig.h"
#include "client/config/WorldParConfig.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/heroes/RoleDataProxy.h"
#include "client/items/ItemBagProxy.h"
#include "client/player/UserDataProxy.h"
#include "client/tasks/GuideDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/LuaListItem.h"
#include "client/ui/Sounds.h"
#include "client/ui/Tips.h"
#include "engine/animation/Tween.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

using Equips = GameEventType::EquipEvent;
using Production = GameEventType::ProductionEvent;

constexpr int kMastered = 5;
constexpr int kCellsPerRow = 3;
// The kinds of equipment below each main tab.
const std::array<std::vector<int>, 3> kKinds{
    {{1, 2, 3, 4, 5, 8, 6, 7}, {9, 10, 11, 12, 13, 14, 15, 16, 17}, {18, 19, 20, 21, 22, 23}}};

bool GuideRuns() { return !GuideDataProxy::inst()->CurInfo().isAllOver; }

std::string PortraitOf(int workerId) {
  const WorkerConfig* row = WorkerConfigManager::inst()->GetConfig(workerId);
  return row ? row->icon : "";
}

}  // namespace

// ---- HoldButton

void HoldButton::OnPress(const PointerEvent& event) {
  Button::OnPress(event);
  held_ = 0;
  hasActed_ = false;
}

void HoldButton::OnRelease(const PointerEvent& event) {
  Button::OnRelease(event);
  End();
}

void HoldButton::OnClick(const PointerEvent& event) {
  if (!std::exchange(hasActed_, false)) Button::OnClick(event);
}

void HoldButton::OnDisable() {
  Button::OnDisable();
  End();
}

void HoldButton::End() {
  held_ = -1;
  if (ring) ring->GetNode()->SetActive(false);
}

void HoldButton::Update() {
  constexpr float kQuiet = 0.2f;  // a mere touch shows no ring
  Button::Update();
  if (held_ < 0 || !onHeld) return;
  held_ += Clock::RealDelta();
  if (ring) {
    ring->GetNode()->SetActive(held_ > kQuiet);
    ring->fill = held_ / kHold;
  }
  if (held_ < kHold) return;
  End();
  hasActed_ = true;
  onHeld();
}

// ---- A drawing in the list

void EquipMakeListItem::Awake() {
  auto showAll = [this] {
    if (itemOnclick && !GuideRuns()) itemOnclick(id);
  };
  equipInfoBtn->clicked.Add(this, showAll);
  selfBtn->onHeld = Bind(this, [this, showAll] {
    if (currData) showAll();
  });
  selfBtn->clicked.Add(this, [this] { onClick(); });
  favoriteBtn->changed.Add(this, [this](bool isOn) {
    if (currData && isOn != (currData->favorite == 1)) Trigger(Equips::EQUIP_FAVORITE, id, isOn);
  });
}

void EquipMakeListItem::ShowLooks(const EquipDrawingsConfig& row) {
  id = row.id;
  GetNode()->SetName(ToText(id));  // the tutorial looks for it
  nameText->text = LocalText(row.name);
  levelText->text = ToText(row.level);
  ShowKind(subTypeIcon, row.sub_type);
  equipIcon->SetSprite(row.atlas, row.icon);

  bool isLearned = currData != nullptr, isActive = isLearned && currData->IsActive();
  bool isMastered = isLearned && currData->progressLevel >= kMastered;
  bg->SetSprite("__common_1", isMastered  ? "zhizuo_wupindi2"
                              : isLearned ? "zhizuo_wupindi"
                                          : "zhizuo_wupindi1");
  nameBg->SetSprite("__common_1", isMastered  ? "zhizuo_mingzidi1"
                                  : isLearned ? "zhizuo_mingzidi"
                                              : "zhizuo_mingzidihui");
  tx_master->SetActive(isMastered);
  GUIHelper::SetUIGray(levelTf, !isLearned);
  GUIHelper::SetSingleUIGray(equipIcon->GetNode(), !isLearned);
  unLockItemIcon->SetActive(!isLearned);
  equipInfoBtn->GetNode()->SetActive(isLearned);
  favoriteBtn->GetNode()->SetActive(isLearned);
  favoriteBtn->SetOn(isLearned && currData->favorite == 1, true);
  newTip->SetActive(isActive && currData->isNew);
  needDrawingTf->SetActive(isLearned && !isActive);
  lockText->GetNode()->SetActive(!isLearned);
  if (auto* script = GetNode()->Get<LuaListItem>()) script->SetData(id);
}

void EquipMakeListItem::setData(const EquipDataProxy::Drawing& item, int highlighted) {
  const EquipDrawingsConfig* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(item->equipDrawingId);
  if (!row) return GetNode()->SetActive(false);
  currData = item;
  ShowLooks(*row);
  highLightVFXObj->SetActive(highlighted == id);
  lockObj->SetActive(false);
  unLockNeedIcon->GetNode()->SetActive(false);
  if (item->IsActive()) Crafting().ClearNewEquip();
  makings_ = -1;
  refresh();
}

void EquipMakeListItem::refresh() {
  if (!currData) return;
  for (auto& star : starIcons) star->GetNode()->SetActive(currData->starLevel > 0);
  ShowStars(starIcons, currData->starLevel);
  int64_t fragments = UserDataProxy::inst()->playerData->drawing;
  const EquipDrawingsConfig& row = *EquipConfigManager::inst()->GetEquipDrawingsCfg(id);
  needDrawingcountTx->text = Concat(fragments < row.activate_drawing ? "<color=#ff8a70>" : "<color=#ffffff>",
                                    fragments, "</color>/", row.activate_drawing);
  updateRes();
  ShowNextStep();
  UpdateMakeState();
}

void EquipMakeListItem::updateRes() {
  int pieces = ItemBagProxy::inst()->getEquipAllNumber(id);
  numberText->GetNode()->Parent()->SetActive(pieces > 0);
  numberText->text = Concat("x", pieces);
  if (!currData) return;

  const EquipDrawingsConfig& row = *EquipConfigManager::inst()->GetEquipDrawingsCfg(id);
  size_t blocker = 0;
  auto isReady = [&](size_t place) {
    auto worker = RoleDataProxy::inst()->GetWorker(row.artisan_id[place]);
    int needed = place < row.artisan_lv.size() ? row.artisan_lv[place] : 0;
    return !worker || (worker->state == EWorkerState::Unlock && worker->level >= needed);
  };
  while (blocker < row.artisan_id.size() && isReady(blocker)) ++blocker;
  bool isBlocked = blocker < row.artisan_id.size();
  workerneedlevelobj->SetActive(isBlocked);
  needResList->SetActive(!isBlocked);
  if (isBlocked) {
    workerIcon2->SetSprite(StaticConstants::roleHeadIconAtlasName, PortraitOf(row.artisan_id[blocker]));
    int needed = blocker < row.artisan_lv.size() ? row.artisan_lv[blocker] : 0;
    needWorkerlevel->text = LocalText("{0}级", {ToText(needed)});
  } else {
    ShowCosts(needResItem, CostsOf(row, currData->progressLevel));
  }
}

void EquipMakeListItem::ShowNextStep() {
  bool hasStep = currData->IsActive() && currData->progressLevel >= 0 &&
                 currData->progressLevel < int(currData->progresInfoList.size());
  targetBar->GetNode()->SetActive(hasStep);
  nextStageIcon->GetNode()->SetActive(hasStep);
  nextStageBgIcon->GetNode()->SetActive(false);
  if (!hasStep) return;
  targetBar->Show(currData->currBarValue, currData->barMaxValue);
  const progressItemInfo& step = currData->progresInfoList[currData->progressLevel];
  GUIHelper::SetMilestonesIconText(step, nextStageIcon, nullptr);
  if (step.type != int(MilestoneReward::kUnlocksDrawing)) return;
  nextStageBgIcon->GetNode()->SetActive(true);
  nextStageBgIcon->SetSprite("equipMakeUI_atlas", Crafting().compare(step.reward_id, currData->subType)
                                                      ? "zhizuo_tuzhi1"
                                                      : "zhizuo_tuzhi2");
}

void EquipMakeListItem::setNotUnLockDate(int equipdrawingid) {
  const EquipDrawingsConfig* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(equipdrawingid);
  if (!row) return GetNode()->SetActive(false);
  currData = nullptr;
  ShowLooks(*row);
  for (Node* part : {highLightVFXObj.Get(), needResList.Get(), workerneedlevelobj.Get(), makeNode.Get(),
                     nextStageIcon->GetNode(), nextStageBgIcon->GetNode()})
    part->SetActive(false);
  for (auto& star : starIcons) star->GetNode()->SetActive(false);
  updateRes();
  lockText->text = LocalText(row->unlock_dec);
  ShowWayToLearn(*row);
}

void EquipMakeListItem::ShowWayToLearn(const EquipDrawingsConfig& row) {
  enum Way { kWorker = 1, kMakings, kElsewhere };
  enum Place { kBoxes = 3, kNinja, kCommander };
  bool byMaking = row.unlock_type == kMakings;
  targetBar->GetNode()->SetActive(byMaking);
  unLockNeedIcon->GetNode()->SetActive(byMaking);
  lockObj->SetActive(false);
  lockLevelTx->GetNode()->SetActive(false);
  if (byMaking) {
    auto teacher = Crafting().GetEquipData(row.unlock_val_01);
    targetBar->Show(teacher ? teacher->beenMake : 0, row.unlock_val_02);
    if (auto* other = EquipConfigManager::inst()->GetEquipDrawingsCfg(row.unlock_val_01))
      unLockNeedIcon->SetSprite(other->atlas, other->icon);
  } else if (row.unlock_type == kWorker) {
    ShowWorkerToLearnFrom(row);
  } else if (row.unlock_show_type == kBoxes) {
    lockObj->SetActive(true);
    lockTx->text = LocalText("搜索");
    const auto* box = TreasureBoxConfigManager::inst()->GetConfigByGroup(row.unlock_show_val);
    if (const itemConfig* item = box ? ItemconfigManager::inst()->GetConfig(box->box_item_id) : nullptr)
      lockIcon->SetSprite(item->atlas, item->icon);
  } else if (row.unlock_show_type == kNinja || row.unlock_show_type == kCommander) {
    lockObj->SetActive(true);
    lockTx->text = LocalText("前往");
    lockIcon->SetSprite(StaticConstants::staticAtlasName,
                        row.unlock_show_type == kNinja ? "zhiye_renzhe" : "zhiye_zhihuiguan");
  }
}

void EquipMakeListItem::ShowWorkerToLearnFrom(const EquipDrawingsConfig& row) {
  auto isHired = [](int workerId) {
    auto worker = RoleDataProxy::inst()->GetWorker(workerId);
    return worker && worker->state == EWorkerState::Unlock;
  };
  auto missing = std::ranges::find_if_not(row.artisan_id, isHired);
  bool mustHire = missing != row.artisan_id.end();
  lockText->GetNode()->SetActive(false);
  lockObj->SetActive(!row.artisan_id.empty());
  if (row.artisan_id.empty()) return;
  int workerId = mustHire ? *missing : row.artisan_id.front();
  const WorkerConfig* worker = WorkerConfigManager::inst()->GetConfig(workerId);
  std::string name = worker ? LocalText(worker->name) : "";
  lockIcon->SetSprite(StaticConstants::roleHeadIconAtlasName, worker ? worker->icon : "");
  if (mustHire) {
    lockTx->text = LocalText("招募") + " " + name;
    return;
  }
  std::string level = ToText(row.artisan_lv.empty() ? 0 : row.artisan_lv.front());
  lockLevelTx->GetNode()->SetActive(true);
  lockLevelTx->text = level;
  lockTx->text = LocalText("需{0}达到{1}级", {name, level});
}

void EquipMakeListItem::UpdateMakeState() {
  int makings = 0;
  currSlot = nullptr;
  for (auto& slot : Crafting().equipSlotList) {
    if (!currData || slot->equipDrawingId != id || slot->makeState != EquipMakerSlot::kMaking ||
        slot->currTime <= 0)
      continue;
    ++makings;
    if (!currSlot || slot->currTime < currSlot->currTime) currSlot = slot;
  }
  makeNode->SetActive(makings > 0);
  barText->text = ToText(makings);
  if (currSlot) secondsLeft_ = currSlot->currTime;
  int before = std::exchange(makings_, makings);
  if (before >= 0 && makings > before) UseUp();
}

// The slot counts in whole seconds; the bar runs smoothly between them.
void EquipMakeListItem::Update() {
  if (!currSlot) return;
  if (currSlot->currTime <= 0) return UpdateMakeState();  // the next one, if there is one
  if (currSlot->totalTime <= 0) return;
  secondsLeft_ -= Clock::Delta();
  if (std::abs(secondsLeft_ - currSlot->currTime) > 1.5) secondsLeft_ = currSlot->currTime;
  barImage->fill = float(std::clamp(1 - secondsLeft_ / currSlot->totalTime, 0.0, 1.0));
}

// What a making takes goes from the costs into the piece.
void EquipMakeListItem::UseUp() {
  float delay = 0;
  Vec3 target = equipIcon->GetNode()->WorldPosition();
  for (auto& cost : needResItem) {
    if (!cost->GetNode()->IsActive()) continue;
    Node* from = cost->iconImage->GetNode();
    Node* flying = from->Copy(GetNode());
    flying->SetWorldPosition(from->WorldPosition());
    Tween::MoveWorld(flying, target, 0.4f).Ease(Ease::kInBack).Delay(delay).OnEnd(flying, [flying] {
      flying->Destroy();
    });
    delay += 0.06f;
  }
  Node* piece = equipIcon->GetNode();
  Tween::Kill(piece);
  piece->SetScale(1);
  Tween::Scale(piece, 1, 0.35f).From(Vec3{1.25f, 1.25f, 1}).Ease(Ease::kOutBack).Delay(delay + 0.3f);
}

void EquipMakeListItem::showAnim(int index) { DoTweenUtil::PopIn(GetNode(), 0.28f + 0.02f * float(index)); }

void EquipMakeListItem::onClick() {
  if (currData && currData->IsActive()) return Trigger(Production::EQUIP_PRODUCTIONLIST_START, id);
  if (currData && currData->equipState == 1) return Trigger(GameEventType::SHOWUI_UNLOCKDRAWINGUI, id);
  if (currData) return;
  const EquipDrawingsConfig* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(id);
  if (row && row->unlock_type == 1) Trigger(GameEventType::SHOWUI_UNLOCKDRAWINGBYWORKERUI, row);
}

// ---- The list

bool EquipListUIView::HasTabs() {
  return gameFacts.playerLevel() >= int(WorldPar(163)) ||
         int(Crafting().GetEquipDatas(0).size()) >= int(WorldPar(162));
}

void EquipListUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::all;
  equipBagComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  scroller_ = SimpleScroller<EquipMakeListItem>(pane.loopListView, kCellsPerRow, 10);
  scroller_.setItemRenderer([this](int index, EquipMakeListItem* cell) { Render(index, cell); });
  pane.mainTypeTF->chosen.Add(this, [this](int index) { mainTypeSelectedChange(index); });
  auto selects = [this](Toggle* tab, int index) {
    tab->changed.Add(this, [this, index](bool isOn) {
      if (isOn) SubTypeTableOnSelect(index);
    });
  };
  for (int i = 0; i < int(pane.subTypes.size()); ++i) selects(pane.subTypes[i]->te, i + 1);
  selects(pane.allTypeToggle, 1);
  selects(pane.collectToggle, 2);
  selects(pane.activity_workerGameToggle, 3);
  EventController::inst()->AddListener(Production::PRODUCTIONLIST_STATE_Change, contentPane.Get(), [this] {
    for (EquipMakeListItem* cell : scroller_.ItemsInView()) cell->UpdateMakeState();
  });
  EventController::inst()->AddListener(Equips::EQUIP_STARUPSUCCESS, contentPane.Get(),
                                       [this](int) { RefreshListItemsInfo(); });
}

void EquipListUIView::onHide() { curHighLightEqiupDrawingId = -1; }

void EquipListUIView::setShowListSubtype(int type) {
  for (int tab = 0; tab < int(kKinds.size()); ++tab) {
    auto found = std::ranges::find(kKinds[tab], type);
    if (found == kKinds[tab].end()) continue;
    currMainTypeSelected = tab + 1;
    subTypeState[tab + 1] = int(found - kKinds[tab].begin()) + 1;
  }
}

void EquipListUIView::setMainToggle() {
  currMainTypeSelected = 0;
  subTypeState[0] = 1;
}

void EquipListUIView::SetUIInfo() {
  updateTopTypeGroup();
  UpdateUIInfo();
  ScrollToHighlighted();
}

bool EquipListUIView::ShowAgain() {
  needShowAni = false;
  updateTopTypeGroup();
  UpdateUIInfo();
  return true;
}

void EquipListUIView::UpdateUIInfo() {
  if (GuideRuns()) currMainTypeSelected = 0;
  contentPane->mainTypeTF->Select(currMainTypeSelected, true);
  updateTypePanle();
  updateEquipList();
  updateResPlane();
}

void EquipListUIView::mainTypeSelectedChange(int index) {
  if (index == currMainTypeSelected) return;
  PlaySound(kTabSound);
  needShowAni = false;
  currMainTypeSelected = std::clamp(index, 0, int(subTypeState.size()) - 1);
  updateTypePanle();
  updateEquipList();
  contentPane->loopListView->ScrollToStart();
}

void EquipListUIView::SubTypeTableOnSelect(int index) {
  int& chosen = subTypeState[currMainTypeSelected];
  if (chosen == index) return;
  PlaySound(kTabSound);
  needShowAni = false;
  chosen = index;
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
  if (isFilter && subTypeState[0] == 3 && !hasActivity) subTypeState[0] = 1;
  int chosen = subTypeState[currMainTypeSelected];

  const auto kinds = isFilter ? std::vector<int>() : kKinds[currMainTypeSelected - 1];
  for (int i = 0; i < int(pane.subTypes.size()); ++i) {
    EquipSubTypeitem& tab = *pane.subTypes[i];
    bool isSeen = i < int(kinds.size());
    tab.GetNode()->SetActive(isSeen);
    tab.te->SetOn(isSeen && i + 1 == chosen, true);
    if (isSeen) ShowKind(tab.typeIcon, kinds[i]);
  }
  int filter = 0;
  for (Toggle* toggle :
       {pane.allTypeToggle.Get(), pane.collectToggle.Get(), pane.activity_workerGameToggle.Get()}) {
    ++filter;
    toggle->GetNode()->SetActive(isFilter && (filter < 3 || hasActivity));
    toggle->SetOn(isFilter && filter == chosen, true);
  }
  if (hasActivity)
    pane.activity_workerGameNameTx->text =
        scripts->GetActivity_WorkerGameStr(EOperatingActivityStringType::Name);
}

void EquipListUIView::updateEquipList() {
  notUnlockEquip.clear();
  int chosen = subTypeState[currMainTypeSelected];
  if (currMainTypeSelected > 0) {
    int kind = kKinds[currMainTypeSelected - 1][chosen - 1];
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
  contentPane->nullItem->SetActive(notUnlockEquip.empty() && currEquipList.empty());

  // The tutorial points at a drawing: it has to stay where it is.
  const GuideConfigData* step = GuideDataProxy::inst()->CurInfo().Running();
  bool scrolls = !step || !step->RestrictsClicks(), isLandscape = FGUI::inst()->isLandscape;
  contentPane->loopListView->horizontal = isLandscape && scrolls;
  contentPane->loopListView->vertical = !isLandscape && scrolls;
  scroller_.setCount(int(notUnlockEquip.size() + currEquipList.size()));
}

void EquipListUIView::ScrollToHighlighted() {
  auto found = std::ranges::find(currEquipList, curHighLightEqiupDrawingId,
                                 [](auto& drawing) { return drawing->equipDrawingId; });
  bool isThere = found != currEquipList.end();
  scroller_.setItemByIndex(isThere ? int(notUnlockEquip.size()) + int(found - currEquipList.begin()) : 0);
}

void EquipListUIView::Render(int index, EquipMakeListItem* cell) {
  int learned = index - int(notUnlockEquip.size());
  cell->itemOnclick = [this](int id) { Trigger(GameEventType::SHOWUI_EQUIPINFOUI, id, currEquipList); };
  learned < 0 ? cell->setNotUnLockDate(notUnlockEquip[index])
              : cell->setData(currEquipList[learned], curHighLightEqiupDrawingId);
  if (needShowAni && index <= 8) cell->showAnim(index);
}

void EquipListUIView::updateResPlane() {
  equipBagComp& pane = *contentPane;
  size_t used = 0;
  for (auto& item : ItemBagProxy::inst()->GetItemsByType(ItemType::Material)) {
    if (used == pane.resList.size()) break;
    pane.resList[used]->Show(item->ID);
    used += pane.resList[used]->GetNode()->ActiveSelf();
  }
  for (size_t i = used; i < pane.resList.size(); ++i) pane.resList[i]->GetNode()->SetActive(false);
  pane.resListParent->SetActive(used > 0);
}

void EquipListUIView::RefreshResProductionBar(int) {
  updateResPlane();
  RefreshListItemsInfo();
}

void EquipListUIView::RefreshListItemsInfo() {
  for (EquipMakeListItem* cell : scroller_.ItemsInView()) cell->refresh();
}

}  // namespace game
