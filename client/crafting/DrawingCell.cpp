/*
 * Shows one drawing in the list of things to make, and is reused for others. setData fills it for
 * a drawing the player has learned, setNotUnLockDate for one he hasn't; currData is null in the
 * second case, and much of the code decides by that. Both go through ShowLooks, then add what is
 * theirs and hide what the other may have left. While a piece is being made, UpdateMakeState
 * follows the slot that finishes first, timechange takes its time and Update moves the bar. Clicks
 * go out as events.
 */
#include "client/crafting/DrawingCell.h"

#include "client/config/GameFacts.h"
#include "client/config/MakingRules.h"
#include "client/config/StoreConfig.h"
#include "client/config/WorkerConfig.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "client/ui/LuaListItem.h"
#include "engine/animation/Tween.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

using Equips = GameEventType::EquipEvent;
using Production = GameEventType::ProductionEvent;

std::string PortraitOf(int workerId) {
  const WorkerConfig* row = WorkerConfigManager::inst()->GetConfig(workerId);
  return row ? row->icon : "";
}

}  // namespace

void EquipMakeListItem::Awake() {
  auto showAll = [this] {
    if (itemOnclick && gameFacts.isGuideOver()) itemOnclick(id);
  };
  equipInfoBtn->clicked.Add(this, showAll);
  selfBtn->onHeld = showAll;
  // While the tutorial runs, or without a learned drawing, holding does nothing.
  selfBtn->canHold = [this] { return currData && gameFacts.isGuideOver(); };
  selfBtn->clicked.Add(this, [this] { onClick(); });
  favoriteBtn->changed.Add(this, [this](bool isOn) {
    // Passed on only where the switch differs from the data, so setting it to what the data say
    // asks for nothing. The data themselves are not altered here.
    if (currData && isOn != (currData->favorite == 1)) Trigger(Equips::EQUIP_FAVORITE, id, isOn);
  });
}

// Reads currData to tell learned from not learned, so both callers set or clear it first.
void EquipMakeListItem::ShowLooks(const EquipDrawingsConfig& row) {
  // Only another drawing resets the picture; a refill with the same one lets a running animation
  // finish.
  if (std::exchange(id, row.id) != row.id) {
    Tween::Kill(equipIcon->GetNode());  // the last one was just made
    equipIcon->GetNode()->SetScale(PictureScale());
  }
  GetNode()->SetName(ToText(id));  // the tutorial looks for it
  nameText->text = LocalText(row.name);
  levelText->text = ToText(row.level);
  subTypeIcon->Show(row.sub_type);
  equipIcon->SetSprite(row.atlas, row.icon);

  constexpr int kMastered = 5;
  // Learned and active are two steps: a learned drawing that isn't active yet still needs its
  // fragments, and needDrawingTf shows them.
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
  favoriteBtn->interactable = isLearned;
  if (!isLearned) favoriteBtn->SetOn(false, true);
  needDrawingTf->SetActive(isLearned && !isActive);
  lockText->GetNode()->SetActive(!isLearned);
  if (auto* script = GetNode()->Get<LuaListItem>()) script->SetData(id);
}

void EquipMakeListItem::setData(const EquipDataProxy::Drawing& item, int highlighted, bool isLed) {
  const EquipDrawingsConfig* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(item->equipDrawingId);
  // An unknown drawing hides the whole cell and leaves the old data in place.
  if (!row) return GetNode()->SetActive(false);
  currData = item;
  ShowLooks(*row);
  highLightVFXObj->SetActive(highlighted == id);
  isPointedAt_ = isLed && highlighted == id;
  // These three belong to ShowWayToLearn and may still be seen from a drawing that wasn't learned.
  lockObj->SetActive(false);
  placeObj->SetActive(false);
  unLockNeedIcon->GetNode()->SetActive(false);
  if (item->IsActive()) Crafting().ClearNewEquip();
  // No count is known yet. It has to be set before refresh, or UpdateMakeState would compare the
  // makings of this drawing with those of the last one and might play UseUp.
  makings_ = -1;
  refresh();
}

void EquipMakeListItem::refresh() {
  if (!currData) return;
  favoriteBtn->SetOn(currData->favorite == 1, true);
  newTip->SetActive(currData->IsActive() && currData->isNew);
  setStarUpInfo(id);
  int64_t fragments = UserDataProxy::inst()->playerData->drawing;
  // The row is not checked again: setData stores currData only after it has found one.
  const EquipDrawingsConfig& row = *EquipConfigManager::inst()->GetEquipDrawingsCfg(id);
  needDrawingcountTx->text = StockText(fragments, row.activate_drawing, {.isShort = "44e2ff"});
  GUIHelper::SetSingleUIGray(needDrawingTf, fragments < row.activate_drawing);
  // The costs are laid out before UpdateMakeState, which may let copies of their pictures fly off
  // from where they lie.
  updateRes();
  ShowNextStep();
  UpdateMakeState();
}

void EquipMakeListItem::refreshData(const EquipDataProxy::Drawing& item) {
  // Compares the object, not the id, so news of other drawings is ignored.
  if (item == currData) updateRes();
}

void EquipMakeListItem::setStarUpInfo(int equipDrawingId) {
  if (!currData || equipDrawingId != id) return;
  // With no star at all the whole row is hidden; from the first one on all are there, and
  // ShowStars lights as many as are earned.
  for (auto& star : starIcons) star->GetNode()->SetActive(currData->starLevel > 0);
  ShowStars(starIcons, currData->starLevel);
}

void EquipMakeListItem::updateRes() {
  int pieces = ItemBagProxy::inst()->getEquipAllNumber(id);
  numberText->GetNode()->Parent()->SetActive(pieces > 0);
  numberText->text = LocalText("x{0}", {Grouped(pieces)});
  // A drawing not learned shows only how many pieces the player owns; setNotUnLockDate relies on
  // this stop.
  if (!currData) return;

  const EquipDrawingsConfig& row = *EquipConfigManager::inst()->GetEquipDrawingsCfg(id);
  auto makers = MakersOf(row);
  // Nobody waits for whom the server has never spoken of.
  auto missing = std::ranges::find_if(makers, [](const Maker& maker) {
    return RoleDataProxy::inst()->GetWorker(maker.workerId) && !HasWorker(maker.workerId, maker.level);
  });
  // The first maker who falls short takes the place of the costs, with his portrait and the level
  // he needs.
  bool isBlocked = missing != makers.end();
  workerneedlevelobj->SetActive(isBlocked);
  needResList->SetActive(!isBlocked);
  SetSecondRow(false);
  if (!isBlocked) {
    ShowCosts(needResItem, CostsOf(row, currData->progressLevel));
    return LayCosts();
  }
  workerIcon2->SetSprite(StaticConstants::roleHeadIconAtlasName, PortraitOf(missing->workerId));
  needWorkerlevel->text = LocalText("{0}级", {Grouped(missing->level)});
}

void EquipMakeListItem::SetSecondRow(bool isThere) {
  // What follows moves things by a difference, so it may run only on a real change; otherwise
  // calls with the same value would add up.
  if (std::exchange(hasSecondRow_, isThere) == isThere) return;
  Vec2 way{0, isThere ? secondRow : -secondRow};
  needResList->GetBox()->SetSize(needResList->GetBox()->Size() + way);
  if (!areBelowPicture) return;
  for (Node* node : {starIcons[0]->GetNode()->Parent(), numberText->GetNode()->Parent()})
    node->GetBox()->SetPosition(node->GetBox()->Position() + way);
  // The picture moves half as far as the stars and the number. With secondRow at 60 the list grows
  // by 60, those move by 60 and the picture by 30, while PictureScale makes it smaller.
  for (Node* node : {equipIcon->GetNode(), makeNode.Get()}) {
    node->GetBox()->SetPosition(node->GetBox()->Position() + way * 0.5f);
    node->SetScale(PictureScale());
  }
}

float EquipMakeListItem::PictureScale() const {
  constexpr float kSmaller = 0.82f;
  return hasSecondRow_ && areBelowPicture ? kSmaller : 1;
}

// In one line what is missing is larger than what is there.
void EquipMakeListItem::LayCosts() {
  constexpr float kMissing = 1.35f, kSmall = 0.9f;
  constexpr size_t kInOneLine = 4, kInTwo = 3;
  std::vector<needRes*> costs;
  for (auto& cost : needResItem)
    if (cost->GetNode()->ActiveSelf()) costs.push_back(cost);
  // Measured once, before the sizes are altered below. Read later, it would give the width of an
  // earlier cost instead of that of the layout.
  if (costSize_.x == 0) costSize_ = needResItem[0]->GetNode()->GetBox()->Size();
  // Up to four costs stay in one line; five are split into three and two.
  SetSecondRow(costs.size() > kInOneLine);
  // Of parts it says how many there are, too.
  auto sizeOf = [&](needRes* cost) {
    constexpr float kPicture = 48;
    Text* text = cost->countText;
    // Shrinking is switched off while the text is measured and then put back as it was.
    bool shrinks = std::exchange(text->bestFit, false);
    float width = kPicture + text->PreferredWidth();
    text->bestFit = shrinks;
    // Never narrower than the layout: with 100 there, a text of 70 makes 48 + 70 = 118, and one of
    // 40 stays at 100.
    return Vec2{std::max(costSize_.x, width), costSize_.y};
  };
  auto lay = [&](std::span<needRes*> row, float y, float there, float missing) {
    constexpr float kEdges = 24;
    auto widthOf = [&](needRes* cost) { return sizeOf(cost).x * (cost->isEnough ? there : missing); };
    float width = 0;
    for (needRes* cost : row) width += widthOf(cost);
    // Shrinks a row that is too wide and never enlarges one: a list of 424 leaves 400, so costs of
    // 500 in all get 0.8. The lower bound of 1 keeps an empty row from dividing by zero.
    float fits = std::min(1.0f, (needResList->GetBox()->Size().x - kEdges) / std::max(1.0f, width));
    // Starts half the row to the left of the middle. Two costs with a room of 100 begin at -100
    // and have their centres at -50 and 50.
    float x = -width * fits / 2;
    for (needRes* cost : row) {
      float room = widthOf(cost) * fits;
      // The size is set unscaled, since the scale is given to the node separately; `room` already
      // has both in it.
      cost->GetNode()->GetBox()->SetSize(sizeOf(cost));
      cost->GetNode()->GetBox()->SetPosition({x + room / 2, y});
      cost->GetNode()->SetScale(fits * (cost->isEnough ? there : missing));
      x += room;
    }
  };
  if (hasSecondRow_) {
    // A row gets 45 percent of the list's height: of 200 that is 90, so the rows lie at 45 and
    // -45, and a cost 60 high is scaled by 1.5. This must follow SetSecondRow, which changes that
    // height.
    float height = needResList->GetBox()->Size().y * 0.45f, scale = height / costSize_.y;
    lay(std::span(costs).first(kInTwo), height / 2, scale, scale);
    return lay(std::span(costs).subspan(kInTwo), -height / 2, scale, scale);
  }
  bool isThere = std::ranges::all_of(costs, &needRes::isEnough);
  // When nothing is missing, everything is shown large.
  lay(costs, 0, isThere ? kMissing : kSmall, kMissing);
}

void EquipMakeListItem::ShowNextStep() {
  // progressLevel is also the index of the next step. With five steps, level 4 still shows the
  // last one, and level 5 hides bar and icons.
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
  isPointedAt_ = false;
  ShowLooks(*row);
  // Hides what setData, refresh and ShowNextStep may have left of a learned drawing.
  for (Node* part :
       {newTip.Get(), highLightVFXObj.Get(), hand.Get(), needResList.Get(), workerneedlevelobj.Get(),
        makeNode.Get(), nextStageIcon->GetNode(), nextStageBgIcon->GetNode()})
    part->SetActive(false);
  for (auto& star : starIcons) star->GetNode()->SetActive(false);
  SetSecondRow(false);
  updateRes();
  lockText->text = LocalText(row->unlock_dec);
  // Comes after ShowLooks, which shows lockText, because a drawing learned from a worker hides it
  // again.
  ShowWayToLearn(*row);
}

void EquipMakeListItem::ShowWayToLearn(const EquipDrawingsConfig& row) {
  enum Place { kBoxes = 3, kNinja, kCommander };
  // Zero when no other drawing teaches this one. Otherwise the bar counts how often the other has
  // been made, from 0 if that one isn't learned either.
  int teacherId = TaughtBy(row);
  targetBar->GetNode()->SetActive(teacherId);
  unLockNeedIcon->GetNode()->SetActive(teacherId);
  lockObj->SetActive(false);
  placeObj->SetActive(false);
  lockLevelTx->GetNode()->SetActive(false);
  if (teacherId) {
    auto teacher = Crafting().GetEquipData(teacherId);
    targetBar->Show(teacher ? teacher->beenMake : 0, row.unlock_val_02);
    if (auto* other = EquipConfigManager::inst()->GetEquipDrawingsCfg(teacherId))
      unLockNeedIcon->SetSprite(other->atlas, other->icon);
  } else if (row.unlock_type == int(DrawingWay::kWorker)) {
    ShowWorkerToLearnFrom(row);
  } else if (row.unlock_show_type == kBoxes) {
    placeObj->SetActive(true);
    placeTx->text = LocalText("搜索");
    const auto* box = TreasureBoxConfigManager::inst()->GetConfigByGroup(row.unlock_show_val);
    if (const itemConfig* item = box ? ItemconfigManager::inst()->GetConfig(box->box_item_id) : nullptr)
      placeIcon->SetSprite(item->atlas, item->icon);
  } else if (row.unlock_show_type == kNinja || row.unlock_show_type == kCommander) {
    placeObj->SetActive(true);
    placeTx->text = LocalText("前往");
    placeIcon->SetSprite(StaticConstants::staticAtlasName,
                         row.unlock_show_type == kNinja ? "zhiye_renzhe" : "zhiye_zhihuiguan");
  }
}

void EquipMakeListItem::ShowWorkerToLearnFrom(const EquipDrawingsConfig& row) {
  auto makers = MakersOf(row);
  lockText->GetNode()->SetActive(false);
  lockObj->SetActive(!makers.empty());
  if (makers.empty())
    return LogError("没有未解锁的工匠，也没有等级不足的工匠，此装备的未解锁类型为 工匠解锁？？？");
  // Hiring comes first: as long as one maker isn't there, the cell asks for him, and only then for
  // the level that TeacherOf names.
  auto missing =
      std::ranges::find_if_not(makers, [](const Maker& maker) { return HasWorker(maker.workerId); });
  bool mustHire = missing != makers.end();
  auto [workerId, level] = mustHire ? *missing : TeacherOf(row);
  const WorkerConfig* worker = WorkerConfigManager::inst()->GetConfig(workerId);
  std::string name = worker ? LocalText(worker->name) : "";
  lockIcon->SetSprite(StaticConstants::roleHeadIconAtlasName, worker ? worker->icon : "");
  if (mustHire) {
    lockTx->text = LocalText("招募{0}", {name});
    return;
  }
  lockLevelTx->GetNode()->SetActive(true);
  lockLevelTx->text = ToText(level);
  lockTx->text = LocalText("需{0}达到{1}级", {name, Grouped(level)});
}

void EquipMakeListItem::UpdateMakeState() {
  int makings = 0;
  bool hasBegun = false;
  // Chosen anew on each call, so a slot that has finished is not followed any longer.
  currSlot = nullptr;
  for (auto& slot : Crafting().equipSlotList) {
    if (!currData || slot->equipDrawingId != id || slot->makeState != MakingSlot::kMaking ||
        slot->currTime() <= 0)
      continue;
    ++makings;
    // Counts as just begun within its first second: of 30 seconds, 29 or more are left.
    hasBegun |= slot->currTime() >= int(slot->totalTime) - 1;
    // Of two makings with 12 and 5 seconds left, the bar follows the one with 5.
    if (!currSlot || slot->currTime() < currSlot->currTime()) currSlot = slot;
  }
  makeNode->SetActive(makings > 0);
  // The hand points here only while this drawing isn't being made and a slot is idle for it.
  hand->SetActive(isPointedAt_ && !makings && Crafting().GetIdleEquipMakeSlotNum() > 0);
  barText->text = ToText(makings);
  if (currSlot) {
    secondsLeft_ = currSlot->currTime();
    currSlot->coolTimeChange = std::function<void(int, float)>(
        Bind(this, [this](int drawingId, float left) { timechange(drawingId, left); }));
  }
  // After setData the old count is -1, so makings that already run play nothing. From 0 to 1 with
  // a fresh slot, UseUp plays.
  int before = std::exchange(makings_, makings);
  // The server's list brings back one after the other what has long been going on.
  if (before >= 0 && makings > before && hasBegun) UseUp();
}

// By now the cell may show another drawing, and the slot be followed by another cell.
void EquipMakeListItem::timechange(int equipDrawingId, float secondsLeft) {
  if (equipDrawingId != id || !currSlot) return;
  if (secondsLeft <= 0) return UpdateMakeState();  // the next one, if there is one
  // Small differences come from the whole seconds and would make the bar jerk: at 9.3 a report of
  // 9 is ignored, while one of 12 is taken over.
  if (std::abs(secondsLeft_ - secondsLeft) > 1.5) secondsLeft_ = secondsLeft;
}

// The slot counts in whole seconds; the bar runs smoothly between them.
void EquipMakeListItem::Update() {
  if (!currSlot || currSlot->totalTime <= 0) return;
  secondsLeft_ -= Clock::Delta();
  // With 12 of 30 seconds left, the bar is filled to 0.6.
  barImage->fill = float(std::clamp(1 - secondsLeft_ / currSlot->totalTime, 0.0, 1.0));
}

// What a making takes goes from the costs into the piece.
void EquipMakeListItem::UseUp() {
  float delay = 0;
  Vec3 target = equipIcon->GetNode()->WorldPosition();
  for (auto& cost : needResItem) {
    if (!cost->GetNode()->IsActive()) continue;
    Node* from = cost->iconImage->GetNode();
    // A copy flies, so the cost itself stays in its cell; the copy destroys itself on arrival.
    Node* flying = from->Copy(GetNode());
    flying->SetWorldPosition(from->WorldPosition());
    Tween::MoveWorld(flying, target, 0.4f).Ease(Ease::kInBack).Delay(delay).OnEnd(flying, [flying] {
      flying->Destroy();
    });
    // Each cost leaves a little later. Three start at 0, 0.06 and 0.12 seconds and the last
    // arrives at 0.52; the piece begins its swelling at 0.18 + 0.3 = 0.48.
    delay += 0.06f;
  }
  Node* piece = equipIcon->GetNode();
  float size = PictureScale(), swollen = size * 1.25f;
  // A swelling still under way is stopped and the size restored, so that quick makings don't
  // disturb each other.
  Tween::Kill(piece);
  piece->SetScale(size);
  Tween::Scale(piece, size, 0.35f).From(Vec3{swollen, swollen, 1}).Ease(Ease::kOutBack).Delay(delay + 0.3f);
}

void EquipMakeListItem::showAnim(int index) { DoTweenUtil::PopIn(GetNode(), 0.28f + 0.02f * float(index)); }

// An active drawing asks to be made, an unlocked one opens the window to activate it, and one not
// learned opens the worker's window if it is learned that way. Otherwise a click does nothing.
void EquipMakeListItem::onClick() {
  if (currData && currData->IsActive()) return Trigger(Production::EQUIP_PRODUCTIONLIST_START, id);
  if (currData && currData->equipState == EquipInfo::kUnlocked)
    return Trigger(GameEventType::SHOWUI_UNLOCKDRAWINGUI, id);
  const EquipDrawingsConfig* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(id);
  if (!currData && row && row->unlock_type == int(DrawingWay::kWorker))
    Trigger(GameEventType::SHOWUI_UNLOCKDRAWINGBYWORKERUI, row);
}

}  // namespace game
