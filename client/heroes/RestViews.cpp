/*
 * Shows who is resting and ends the rest early for a meal or gems, either for one hero or for all.
 * A null data means all, and Tired, Meal and the request follow from it. Fill draws everything and
 * starts a timer that keeps the gem price up to date; onHide and the next Fill remove it.
 */
#include "client/heroes/RestViews.h"

#include "client/config/GemPrices.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;

}  // namespace

// Paying takes one, so the colour warns only when none is owned.
void ShowOneOf(Text* price, int64_t owned) {
  price->text = LocalText("1（现有{0}）", {Grouped(owned)});
  price->color = owned > 0 ? Color() : kTooDearColor;
}

void RoleRestingView::onInit() {
  isShowResPanel = true;
  RoleRestingComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.finishBtn->clicked.Add(this, [this] { hide(); });
  // Whether one or all are meant is read at the tap, so the same handler serves both uses of the
  // window.
  pane.itemBtn->clicked.Add(this, [this] { useItemMethod(data != nullptr, false); });
  pane.gemBtn->onBuy = [this] { useItemMethod(data != nullptr, true); };
}

// The timer's callback uses this window, so it must not outlive the showing. The id is zeroed in
// the same step, so it is not removed twice.
void RoleRestingView::onHide() { GameTimer::inst()->RemoveTimer(std::exchange(timerId, 0)); }

int RoleRestingView::Meal() const { return data ? kSoupForOne : kFeastForAll; }

// A single hero who has finished resting gives an empty list, which Fill takes as the sign to show
// the finished state.
std::vector<std::shared_ptr<RoleHeroData>> RoleRestingView::Tired() const {
  if (!data) return RoleDataProxy::inst()->GetRestingStateHeroCount();
  return data->isResting() ? std::vector{data} : std::vector<std::shared_ptr<RoleHeroData>>();
}

void RoleRestingView::setSingleData(const std::shared_ptr<RoleHeroData>& roleData, int) {
  data = roleData;
  Fill();
}

void RoleRestingView::setAllData() {
  data = nullptr;
  // Unlike a single hero, who is still shown when finished, an empty crowd leaves nothing to show.
  if (Tired().empty()) return hide();
  Fill();
}

void RoleRestingView::Refresh(const std::shared_ptr<RoleHeroData>& roleData, int isFromHeroInfo) {
  if (!data) return setAllData();
  // Compares the hero objects, not their uids, so news of another hero leaves the window alone.
  if (data == roleData) setSingleData(roleData, isFromHeroInfo);
}

void RoleRestingView::Fill() {
  RoleRestingComp& pane = *contentPane;
  auto tired = Tired();
  std::string name = data ? LocalText(data->nickName) : LocalText("所有英雄");
  pane.topText->text = LocalText("恢复{0}", {name});
  pane.restingText->text =
      data ? LocalText("{0}将准备好再次去冒险。", {name}) : LocalText("所有英雄马上就能再次出发。");
  // A hero who has finished still needs his cell, though Tired no longer names him.
  auto shown = tired.empty() && data ? std::vector{data} : tired;
  for (size_t i = 0; i < pane.resting.size(); ++i) {
    pane.resting[i]->GetNode()->SetActive(i < shown.size());
    if (i >= shown.size()) continue;
    pane.resting[i]->face->Show(*shown[i]);
    pane.resting[i]->levelText->text = ToText(shown[i]->level);
    CountState(pane.resting[i]->timeText, *shown[i]);
  }
  // Those without a cell are only counted: 8 heroes and 5 cells give "+3". Taking the smaller size
  // first keeps the unsigned difference from wrapping.
  size_t others = shown.size() - std::min(shown.size(), pane.resting.size());
  pane.restingCountText->text = others ? Concat("+", others) : "";
  pane.notFinishObj->SetActive(!tired.empty());
  pane.finishObj->SetActive(tired.empty());
  auto meal = ItemBagProxy::inst()->GetItem(Meal());
  if (meal) pane.itemIcon->SetSprite(meal->row->atlas, meal->row->icon);
  // A meal missing from the bag counts as 0.
  int64_t meals = meal ? meal->count : 0;
  ShowOneOf(pane.itemNumText, meals);
  // Comes before the early return, so the old timer also goes when nobody is tired any more.
  GameTimer::inst()->RemoveTimer(std::exchange(timerId, 0));
  if (tired.empty()) return;
  // Forgets the last price, so that ShowPrice sets the button again even if the sum is the same as
  // before.
  gemNum = 0;
  ShowPrice();
  timerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { ShowPrice(); });
}

// It falls while they rest.
void RoleRestingView::ShowPrice() {
  int gems = 0;
  for (auto& hero : Tired()) gems += DiamondCountUtils::GetHeroRestingFastCost(hero->remainTime());
  // The button is touched only when the sum has changed, not at each call of the timer.
  if (std::exchange(gemNum, gems) != gems) contentPane->gemBtn->SetPrice(StaticConstants::gemID, gems);
}

// Meals are counted here before asking. A uid of 0 in the request stands for all who rest.
void RoleRestingView::useItemMethod(bool isSingle, bool isUseGem) {
  if (isSingle && !data) return;
  int meal = isSingle ? kSoupForOne : kFeastForAll;
  if (!isUseGem && ItemBagProxy::inst()->resItemCount(meal) < 1) return ShowRefusal("道具数量不足");
  Trigger(Events::REQUEST_HERORECOVER, isSingle ? data->uid : 0,
          int(isUseGem ? EGoldOrGem::Gem : EGoldOrGem::Item1));
}

}  // namespace game
