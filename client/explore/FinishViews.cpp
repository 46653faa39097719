/*
 * Shows how a journey ended, either as a loss with advice or as a win played step by step by a
 * coroutine, and holds the small window for an area's new level. The heroes and the area that
 * Journeys() keeps from before are compared with what the stores hold now, and the difference is
 * animated. New levels go out as UPGRADEADD events; meanwhile the finish window hides its panel
 * and waits until a counter and a flag, moved by further events, tell that the celebrations are
 * over. Begin has to run before each showing, as it stops the old routine and resets this state.
 */
#include "client/explore/FinishViews.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/explore/LevelUps.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/HeroLimits.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/Sounds.h"
#include "engine/base/Clock.h"
#include "engine/scene/Routine.h"

namespace game {
namespace {

using Events = GameEventType::ExploreEvent;

Tween FillTo(Image* bar, float from, float to, float seconds) {
  // Two tweens on one bar would overwrite each other's fill, so the earlier one ends first.
  Tween::Kill(bar);
  return Tween::Value(bar, from, to, seconds, [bar](float share) { bar->fill = share; }).Ease(Ease::kOutQuad);
}

// What the player can do better next time.
std::string WhyLost(const ExploreInstanceConfigData& journey) {
  // The first reason that fits is told. With 1000 recommended, three heroes of 2700 in all fall
  // short of 3000 and are each too weak. With 3300 they pass, but a team_strength of 4000 asks for
  // more heroes. Without heroes the first test compares 0 with 0 and does not hold.
  int strength = 0;
  for (auto& hero : Journeys().heroInfos) strength += hero->fightingNum;
  if (strength < journey.recommend_power * int(Journeys().heroInfos.size()))
    return LocalText("这里每位英雄需要约{0}战力。", {Grouped(journey.recommend_power)});
  if (strength < journey.team_strength) return LocalText("下次多带几位英雄吧！");
  if (Journeys().ranOutOfRounds)
    return LocalText("{0}回合内没能打败所有敌人。", {Grouped(int(WorldPar(Par::FightRounds)))});
  return LocalText("只差一点！");
}

}  // namespace

// ---- ExploreFinishHeroItemView

void ExploreFinishHeroItemView::setData(const RoleHeroData& before, const RoleHeroData& now) {
  face->Show(now);
  levelObj->SetActive(true);
  stateObj->SetActive(false);
  // Level and bar start from the state before the journey, so that Grow has something to move; the
  // face already shows the hero as he is now.
  levelText->text = ToText(before.level);
  stateText->text = "";
  levelSlider->fill = ProgressOf(before).share;
  gainSlider->fill = 0;
}

// Returns whether there is a new level, which tells Play to queue a celebration. A hero at his
// limit without a new level gets the limit text, even in place of the one for the last level.
bool ExploreFinishHeroItemView::Grow(const RoleHeroData& before, const RoleHeroData& now) {
  HeroProgress progress = ProgressOf(now);
  if (progress.isLast) stateText->text = progress.text;
  if (before.level >= now.level) {
    if (progress.isLimited) stateText->text = LocalText("已达上限");
    gainSlider->fill = progress.share;
    FillTo(levelSlider, levelSlider->fill, progress.share, 1.2f);
    return false;
  }
  // Raises the count of the finish window through AddHeroCount, so that it waits for this hero's
  // celebration as well.
  Trigger(Events::HEROUPGRADESTART);
  gainSlider->fill = 1;
  // The bar fills up in 0.4 seconds and then runs from 0 to the new share in 0.8, together the 1.2
  // of a hero without a new level. Several levels make one run: from 4 to 7 the text changes once,
  // straight to 7. Level and share are captured by value, as the hero may be gone when the first
  // part ends.
  FillTo(levelSlider, levelSlider->fill, 1, 0.4f)
      .OnEnd(this, [this, level = now.level, share = progress.share] {
        levelText->text = ToText(level);
        DoTweenUtil::PopIn(levelText->GetNode()->Parent(), 0);
        gainSlider->fill = share;
        FillTo(levelSlider, 0, share, 0.8f);
      });
  return true;
}

void ExploreFinishHeroItemView::setState(const RoleHeroData& now) {
  levelObj->SetActive(false);
  stateObj->SetActive(true);
  idleObj->SetActive(!now.isResting());
  restingObj->SetActive(now.isResting());
  // This is the length of the whole rest, not what is left of it.
  if (now.isResting()) timeText->text = TimeUtils::timeSpanStrip(now.endTime - now.startTime, true);
}

// ---- ExploreAwardItemView

void ExploreAwardItemView::setData(const OneRewardItem& award, bool isForVips, int index) {
  data = award;
  isVip = isForVips;
  bool isPlayerVip = UserDataProxy::inst()->playerData->isVip();
  cell->SetData(award);
  vipImg->SetActive(isVip);
  lockImg->SetActive(isVip && !isPlayerVip);
  huangguanImg->SetActive(isVip && isPlayerVip);
  limitObj->SetActive(false);
  changeObj->SetActive(false);
  GetNode()->SetActive(true);
  // Cells appear one after another: cell 0 after 0.2 seconds, cell 5 after 0.7.
  DoTweenUtil::PopIn(GetNode(), float(index) * 0.1f + 0.2f);
}

void ExploreAwardItemView::RecoveryData() {
  bool isLocked = isVip && !UserDataProxy::inst()->playerData->isVip();
  // A locked reward is left alone until vipBuyRefresh calls again. Equal counts mean that nothing
  // is converted.
  if (isLocked || data.count == data.recycledCount1) return;
  limitObj->SetActive(true);
  // With count 10, recycledCount1 6 and recycledCount2 200, the note shows for half a second, then
  // the money runs from 0 to 200 while the number falls from 10 to 6.
  Tween::Wait(limitObj, 0.5f).OnEnd(this, [this] {
    limitObj->SetActive(false);
    changeObj->SetActive(true);
    Tween::Count(changeMoneyText, 0, data.recycledCount2, 0.6f,
                 [this](int64_t money) { changeMoneyText->text = LocalText("x{0}", {Grouped(money)}); });
    Tween::Count(cell, data.count, data.recycledCount1, 0.6f, [this](int64_t count) {
      cell->numText->text = LocalText("x{0}", {Grouped(count)});
    }).OnEnd(this, [this] {
      limitObj->SetActive(true);
      Tween::Fade(limitObj->GetOrAdd<CanvasGroup>(), 1, 1).From(0.0).Loops(9, true);  // and stays
    });
  });
}

// ---- ExploreFinishView

void ExploreFinishView::onInit() {
  ExploreFinishCom& pane = *contentPane;
  pane.continueBtn->clicked.Add(this, [this] { ExitExplore(); });
  pane.collectBtn->clicked.Add(this, [this] { ExitExplore(); });
  pane.collectAllBtn->clicked.Add(this, [this] { CollectAll(); });
  pane.uiAnimator->GetNode()->Get<Button>()->clicked.Add(this, [this] { isHurried_ = true; });
  // Without the double reward the simple one can still be taken.
  auto back = [this] { contentPane->collectBtn->GetNode()->SetActive(true); };
  Journeys().onRefused.Add(contentObject, [back](Refused) { back(); });
  Journeys().onLost.Add(contentObject, back);
}

void ExploreFinishView::onHide() {
  // Play may still be waiting when the window closes, and would go on to show areas and rewards in
  // it.
  StopRoutines(contentPane);
  Trigger(GameEventType::ReceiveEvent::GO_ON);
}

void ExploreFinishView::Begin(int explore, bool isSuccess) {
  ExploreFinishCom& pane = *contentPane;
  StopRoutines(contentPane);
  levelUpHeroCount = 0;
  isAreaCelebrated_ = false;
  isHurried_ = false;
  pane.panel->SetActive(true);
  pane.finishBgIcon->SetSprite("__common_1", isSuccess ? "shoudao_piaodai" : "shoudao_shibai");
  pane.finishResultText->text = LocalText(isSuccess ? "冒险完成!" : "冒险失败");
  if (auto* journey = ExploreInstanceConfigManager::inst()->GetConfig(explore))
    pane.exploreNameAndDiffText->text =
        Journeys().wasInRefuge() ? LocalText(journey->instance_name) : JourneyTitle(*journey, isSuccess);
  pane.exploreObj->SetActive(false);
  pane.awardsObj->SetActive(false);
  pane.loseText->GetNode()->SetActive(!isSuccess);
  for (Button* button : {pane.collectBtn.Get(), pane.collectAllBtn.Get()})
    button->GetNode()->SetActive(false);
  // A loss can be left at once. After a win the buttons stay away until ShowAwards is done.
  pane.continueBtn->GetNode()->SetActive(!isSuccess);
  const auto& before = Journeys().heroInfos;
  for (size_t i = 0; i < pane.heroes.size(); ++i) {
    // Null both for places beyond the party and for a hero who is no longer in the store; either
    // way the place stays hidden.
    auto now = i < before.size() ? RoleDataProxy::inst()->GetHeroDataByUid(before[i]->uid) : nullptr;
    pane.heroes[i]->GetNode()->SetActive(now != nullptr);
    if (!now) continue;
    pane.heroes[i]->setData(*before[i], *now);
    // A win counts every hero shown. With three heroes, one of them with a new level, the count
    // goes to 3, Grow makes it 4, and Play takes off 3. The 1 left over holds the window until one
    // more HEROUPGRADEEND.
    isSuccess ? AddHeroCount() : pane.heroes[i]->setState(*now);
  }
}

void ExploreFinishView::setExploreLoseFinishData(int explore) {
  Begin(explore, false);
  auto* journey = ExploreInstanceConfigManager::inst()->GetConfig(explore);
  std::string advice = LocalText("更好的装备和更多的同伴会有帮助。");
  // An unknown journey leaves no numbers to judge the loss by, so only the general advice is
  // shown.
  contentPane->loseText->text = journey ? Concat("<b>", WhyLost(*journey), "</b>\n", advice) : advice;
}

void ExploreFinishView::setExploreSuccessFinishData(const std::vector<OneRewardItem>& bagResources, int slot,
                                                    int explore) {
  // Slot and rewards are stored before the routine starts, since Play and CollectAll read them
  // later.
  slotId = slot;
  getItemList = bagResources;
  Begin(explore, true);
  contentPane->Run(Play());
}

void ExploreFinishView::AddHeroCount() { ++levelUpHeroCount; }
void ExploreFinishView::RemoveHeroCount() { --levelUpHeroCount; }
void ExploreFinishView::ExploreLevelUpComplete() { isAreaCelebrated_ = false; }

Routine ExploreFinishView::Celebrate() {
  auto areOver = [this] { return levelUpHeroCount <= 0 && !isAreaCelebrated_; };
  // With nothing to wait for the panel is not hidden at all, so it does not flicker. The wait
  // below ignores isHurried_: a tap shortens pauses, not celebrations.
  if (areOver()) co_return;
  contentPane->panel->SetActive(false);
  co_await Until(areOver);
  contentPane->panel->SetActive(true);
}

// A tap on the window ends it early, and all that follow.
Until ExploreFinishView::Pause(float seconds) {
  double end = Clock::Now() + seconds;
  return Until([this, end] { return isHurried_ || Clock::Now() >= end; });
}

// First the heroes, then the area, then the finds.
Routine ExploreFinishView::Play() {
  co_await Pause(0.6f);
  // A copy, because the routine is suspended several times and the store's list may be replaced in
  // between.
  const auto before = Journeys().heroInfos;
  std::vector<upgradeItem> higher;
  for (size_t i = 0; i < std::min(before.size(), contentPane->heroes.size()); ++i)
    if (auto now = RoleDataProxy::inst()->GetHeroDataByUid(before[i]->uid))
      if (contentPane->heroes[i]->Grow(*before[i], *now))
        higher.push_back({kExploreItemUpgradeType::HeroUpgrade, now->uid, 3, 0});
  // Outlasts the 1.2 seconds of the bars, so that no celebration covers them while they move.
  co_await Pause(1.4f);
  for (const upgradeItem& level : higher) Trigger(Events::UPGRADEADD, level);
  // Takes back what Begin counted for the same shown heroes. Without this Celebrate would wait for
  // ever, even with no new level.
  for (auto& hero : contentPane->heroes)
    if (hero->GetNode()->ActiveSelf()) Trigger(Events::HEROUPGRADEEND);
  co_await Celebrate();
  // Who could learn nothing on the way goes on saying so.
  for (size_t i = 0; i < std::min(before.size(), contentPane->heroes.size()); ++i)
    if (auto now = RoleDataProxy::inst()->GetHeroDataByUid(before[i]->uid);
        now && (before[i]->level < now->level || !ProgressOf(*now).isLimited))
      contentPane->heroes[i]->setState(*now);
  if (!Journeys().wasInRefuge()) co_await ShowArea();
  co_await ShowAwards();
}

Routine ExploreFinishView::ShowArea() {
  const ExploreGroupData before = Journeys().exploreGroupData;
  auto now = Journeys().GetGroupDataByGroupId(before.groupId);
  // Without the area there is nothing to compare, and Play goes on to the rewards.
  if (!now) co_return;
  int level = now->groupData.level;
  contentPane->exploreObj->SetActive(true);
  ExploreProgress& progress = *contentPane->progress;
  progress.Show(before.groupId, before.level, before.exp);
  float from = progress.scheduleSlider->fill;
  co_await Pause(0.6f);
  // From level 2 at 0.8 to level 3 at 0.3 the bar first runs from 0.8 to 1, then from 0 to 0.3.
  // Without a new level it moves once, from the old share to the new.
  if (before.level < level) {
    FillTo(progress.scheduleSlider, from, 1, 0.6f);
    co_await Pause(0.7f);
    from = 0;
  }
  progress.Show(before.groupId, level, now->groupData.exp);
  // Show has just put the slider at its final share. That is read as the goal, while the movement
  // starts back at from.
  FillTo(progress.scheduleSlider, from, progress.scheduleSlider->fill, 0.8f);
  co_await Pause(1);
  if (before.level < level) {
    // Raised before the event goes out, so that the end of the celebration cannot come before the
    // flag it lowers.
    isAreaCelebrated_ = true;
    Trigger(Events::UPGRADEADD, upgradeItem{kExploreItemUpgradeType::ExploreUpgrade, 0, 0, before.groupId});
    co_await Celebrate();
  }
  contentPane->exploreObj->SetActive(false);
}

Routine ExploreFinishView::ShowAwards() {
  ExploreFinishCom& pane = *contentPane;
  int count = int(std::min(getItemList.size(), pane.awards.size()));
  pane.awardsObj->SetActive(true);
  constexpr float kLarge = 1.17f;  // a row of all six has no room for it
  pane.awards[0]->GetNode()->Parent()->SetScale(size_t(count) < pane.awards.size() ? kLarge : 1);
  PlaySound(kRewardListSound);
  for (int i = 0; i < int(pane.awards.size()); ++i) {
    ExploreAwardItemView& cell = *pane.awards[size_t(i)];
    // The last entry of the list is the one for VIPs: of four rewards that is the cell with index
    // 3.
    if (i < count)
      cell.setData(getItemList[size_t(i)], i == int(getItemList.size()) - 1, i);
    else
      cell.GetNode()->SetActive(false);
  }
  // Six rewards wait 1.1 seconds, by which time the last has begun to appear at 0.7.
  co_await Pause(float(count) * 0.1f + 0.5f);
  for (int i = 0; i < count; ++i) contentPane->awards[size_t(i)]->RecoveryData();
  ShowButtons();
}

void ExploreFinishView::ShowButtons() {
  contentPane->collectAllBtn->GetNode()->SetActive(true);
  contentPane->collectBtn->GetNode()->SetActive(!UserDataProxy::inst()->playerData->isVip());
}

void ExploreFinishView::CollectAll() {
  // While the guide still runs, this button only leaves, so that neither a request nor the
  // purchase window gets in its way. Afterwards a VIP asks for the reward, and the store's
  // onVipReward closes the window; others are offered VIP, and vipBuyRefresh follows a purchase.
  if (!GuideDataProxy::inst()->CurInfo().isAllOver) return ExitExplore();
  if (UserDataProxy::inst()->playerData->isVip()) return Trigger(Events::REQUEST_EXPLOREREWARDVIP, slotId);
  Tell("ShowUI_BuyVipUI", 1);
}

void ExploreFinishView::vipBuyRefresh() {
  // Before the buttons are out, ShowAwards has yet to read the VIP state by itself. The test for
  // an empty list also keeps the subtraction below from wrapping around.
  if (getItemList.empty() || !contentPane->collectAllBtn->GetNode()->ActiveSelf()) return;
  ShowButtons();
  size_t last = std::min(getItemList.size(), contentPane->awards.size()) - 1;
  bool isVip = UserDataProxy::inst()->playerData->isVip();
  contentPane->awards[last]->lockImg->SetActive(!isVip);
  contentPane->awards[last]->huangguanImg->SetActive(isVip);
  // The first call returned early while the reward was locked; now its conversion can be shown.
  contentPane->awards[last]->RecoveryData();
}

void ExploreFinishView::ExitExplore() {
  if (std::ranges::any_of(Journeys().heroInfos, [](auto& hero) { return ProgressOf(*hero).isLimited; }))
    Tell("HasMaxLevelHero");
  bool isRefuge = Journeys().wasInRefuge();
  // Set before the change of state, so that it is already there when the shop comes up.
  if (isRefuge) Journeys().needShowRefugePanel = true;
  hide();
  // Outside a battle the window just closes and the player stays where he is.
  if (gameFacts.state() == kGameState::Battle)
    HotfixBridge::inst()->ChangeState({isRefuge ? kGameState::Shop : kGameState::Town, true});
}

// ---- ExploreUpgradeView

void ExploreUpgradeView::onInit() {
  contentPane->okBtn->clicked.Add(this, [this] { hide(); });
}

// Lets both waiters go on: ExploreFinishView drops its flag and ExploreSystem shows the next new
// level.
void ExploreUpgradeView::onHide() { Trigger(Events::EXPLOREUPGRADEEND); }

void ExploreUpgradeView::setExploreData(int groupId) {
  auto group = Journeys().GetGroupDataByGroupId(groupId);
  auto* boss = ExploreInstanceConfigManager::inst()->GetConfigByGroupId(groupId);
  auto* level = group ? ExploreInstanceLvConfigManager::inst()->GetConfigDataByGroupAndLevel(
                            groupId, group->groupData.level)
                      : nullptr;
  // Hiding instead of staying empty still runs onHide, so the queue does not get stuck on an area
  // without data.
  if (!boss || !level) return hide();
  PlaySound(kLevelSound);
  ExploreUpgradeCom& pane = *contentPane;
  pane.contentText->text =
      LocalText("{0}到达等级{1}", {LocalText(boss->instance_name), Grouped(level->instance_lv)});
  pane.headIcon->SetSprite(StaticConstants::exploreAtlas, boss->instance_icon);
  pane.getIcon->SetSprite(level->effect_atlas, level->effect_icon);
  pane.getNew->text = GainText(*level);
  pane.upImg->SetActive(IsMore(*level));
}

}  // namespace game
