/*
 * Shows the list of achievements and, above a slider, the road of stages with their rewards.
 * onInit builds what stays the same, the listeners and one item for each stage; each showing then
 * goes through setData, which counts the rows, refreshes the road and slides to the stage that
 * matters. Rows are filled on demand by listitemRenderer, so the list and the two flags must be
 * set before the count.
 */
#include "client/goals/AcheivementUIView.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/HotfixBridge.h"

namespace game {
namespace {

AcheivementDataProxy& Achievements() { return *AcheivementDataProxy::inst(); }
auto Road() { return AcheivementRoadConfigManager::inst()->GetAllConfig(); }

}  // namespace

// ---- Life

void AcheivementUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSettingAndEnergy;
  InitData();
  AddUIEvent();
  // Must follow InitData, which empties awardItems.
  CreatAwardItem();
  contentPane->leftObj->SetActive(false);
  isShowLevelGrowth = isShowGemGet = false;
}

void AcheivementUIView::InitData() {
  awardItems.clear();
  acheivementList.clear();
}

void AcheivementUIView::AddUIEvent() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  ScrollView* road = contentPane->scrollRect;
  road->moved.Add(this, [this](Vec2 position) { OnScrollViewChange(position); });
  for (auto [arrow, way] :
       {std::pair(contentPane->leftObj.Get(), -1.0f), std::pair(contentPane->rightObj.Get(), 1.0f)})
    arrow->GetOrAdd<Button>()->clicked.Add(this, [road, way = way] {
      constexpr float kStages = 780, kSeconds = 0.25f;
      // Turns a distance into a share of the scrollable width: with a range of 3120, one tap moves
      // by 780 / 3120 = 0.25. The lower limit of 1 prevents a division by zero when there is
      // nothing to scroll.
      float from = road->Position().x, to = from + way * kStages / std::max(1.0f, road->Range().x);
      Tween::Value(road, from, std::clamp(to, 0.0f, 1.0f), kSeconds, [road](float x) {
        road->SetPosition({x, 0});
      });
    });
  list_ = SimpleScroller<AcheivementItem>(contentPane->scrollView, 0);
  list_.setItemRenderer([this](int index, AcheivementItem* row) { listitemRenderer(index, row); });
}

void AcheivementUIView::CreatAwardItem() {
  constexpr float kStage = 384, kFirst = 480, kBetween = 380, kRest = 100;
  AcheivementComp& pane = *contentPane;
  auto stages = Road();
  auto widen = [](Node* node, float width) { node->GetBox()->SetSize({width, node->GetBox()->Size().y}); };
  widen(pane.roadSlider->GetNode(), kStage * float(stages.size()));
  // One unit of the slider is one stage, which setAcheivementRoadData relies on when it sets the
  // value.
  pane.roadSlider->maximum = float(stages.size());
  widen(pane.contentRect, kStage * float(stages.size()) + kRest);
  for (size_t i = 0; i < stages.size(); ++i) {
    Node* node = pane.awardItemPfb->GetNode()->Copy(pane.contentRect);
    // Items stand at 480, 860, 1240 and so on.
    node->GetBox()->SetPosition({kFirst + kBetween * float(i), node->GetBox()->Position().y});
    node->SetName(Concat("stage_", stages[i]->id));
    node->SetActive(true);
    awardItems.emplace_back(node->Get<AcheivementAwardItem>())->setData(stages[i]);
  }
}

void AcheivementUIView::onShown() {
  // Back to the start first, so that the slide in ShowStage begins from there.
  contentPane->scrollRect->SetPosition({0, 1});
  setData();
}

// ---- The list

void AcheivementUIView::setData() {
  acheivementList = Achievements().acheivementList();
  isShowLevelGrowth = IsOpen(Par::GrowthFundLevel) && !HotfixBridge::inst()->HasBuyLevelGrowth();
  isShowGemGet = IsOpen(Par::FreeGemsLevel);
  // Each flag adds one row: 30 achievements with both flags set make 32.
  SetListItemTotalCount(int(acheivementList.size()) + isShowLevelGrowth + isShowGemGet);
  setAcheivementRoadData();
}

void AcheivementUIView::SetListItemTotalCount(int count) {
  listItemCount = std::max(0, count);
  list_.setCount(listItemCount);
}

void AcheivementUIView::listitemRenderer(int index, AcheivementItem* row) {
  enum { kGrowth = 1, kGems };
  row->onUpdateItem(index);
  int scripts = isShowLevelGrowth + isShowGemGet;
  // The extra rows come first. With both, row 0 is growth, row 1 gems and row 2 the first
  // achievement; with gems alone, row 1 is already the first achievement.
  if (index < scripts) return row->ShowScript(index == 0 && isShowLevelGrowth ? kGrowth : kGems);
  auto& goal = acheivementList.at(size_t(index - scripts));
  row->GetNode()->SetName(ToText(goal->id));
  row->setData(goal);
}

// ---- The road

void AcheivementUIView::setAcheivementRoadData() {
  auto* stage = AcheivementRoadConfigManager::inst()->GetConfig(Achievements().AcheivementRoadId());
  if (!stage) return;
  AcheivementComp& pane = *contentPane;
  // Indexes start at 1, so the first stage has none before it and counts from 0 points.
  auto* before =
      stage->index > 1 ? AcheivementRoadConfigManager::inst()->GetConfigByIndex(stage->index - 1) : nullptr;
  int begin = before ? before->need_point : 0, points = Achievements().AchievementRoadPoint();
  pane.roadIcon->SetSprite(stage->altas, stage->frame);
  pane.roadNameText->text = LocalText(stage->name);
  pane.roadScheduleText->text = ToText(points);

  // A stage that needs no more than the one before it is reached together with that.
  float share = stage->need_point > begin ? float(points - begin) / float(stage->need_point - begin) : 1;
  constexpr float kLeast = 0.05f;
  // Whole stages plus the share of the current one: if the stage before needs 100 and stage 3
  // needs 300, 150 points give 2 + 50 / 200 = 2.25. At the very start 0.05 keeps a little of the
  // bar visible.
  pane.roadSlider->SetValue(std::max(kLeast, float(stage->index - 1) + share), true);

  if (curEffect) curEffect->SetActive(false);
  constexpr int kFirstColor = 2;
  // A colour below 2 turns into a huge number here, so the one comparison below rules out both
  // ends; colour 2 is effects[0].
  size_t color = size_t(stage->level_color - kFirstColor);
  curEffect = color < pane.effects.size() ? pane.effects[color] : nullptr;
  if (curEffect) curEffect->SetActive(true);
  for (auto& item : awardItems) item->refreshData();
  ShowStage();
}

// What can be taken, or else what comes next.
void AcheivementUIView::ShowStage() {
  using State = EAchievementRoadRewardState;
  constexpr float kStage = 390, kBefore = 436, kSeconds = 0.5f;
  auto stages = Achievements().acheivementRoadList();
  auto next = std::ranges::find(stages, State::CanReward, &AcheivementRoadData::state);
  if (next == stages.end()) next = std::ranges::find(stages, State::Disable, &AcheivementRoadData::state);
  // With nothing to take and nothing to come, 0 leads back to the start.
  int index = next == stages.end() ? 0 : (*next)->index;
  // Stage 2 gives 780 - 436 = 344 and stage 3 gives 734. Stage 1 would give -46, so it stays at 0.
  float offset = index > 1 ? kStage * float(index) - kBefore : 0;
  // setData can run again during the slide, and two movements must not pull at the same box.
  Tween::Kill(contentPane->contentRect);
  Tween::MoveBox(contentPane->contentRect, {-offset, kKeep}, kSeconds).OnEnd(contentPane, [this] {
    OnScrollViewChange(contentPane->scrollRect->Position());
  });
}

// Position runs from 0 to 1, so each arrow disappears only at its own end.
void AcheivementUIView::OnScrollViewChange(const Vec2& position) {
  contentPane->leftObj->SetActive(position.x > 0);
  contentPane->rightObj->SetActive(position.x < 1);
}

}  // namespace game
