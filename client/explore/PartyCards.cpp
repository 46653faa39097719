// The places of a party, and what it can bring.
#include "client/config/GameFacts.h"
#include "client/config/JourneyRules.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/explore/PartyViews.h"
#include "client/stores/HeroLimits.h"
#include "client/ui/GUIHelper.h"

namespace game {
namespace {

// Climbs from the node under the pointer to the nearest card above it, because a drop lands on
// some picture or text inside a card. Gives null when there is none, or when the node itself is
// null.
ExploreHeroItemView* CardAt(Node* node) {
  for (; node; node = node->Parent())
    if (auto* card = node->Get<ExploreHeroItemView>()) return card;
  return nullptr;
}

}  // namespace

// ---- ExploreHeroItemView

void ExploreHeroItemView::Awake() {
  // Remembers where he stands in the layout, since dragging moves heroObj and both Show and
  // OnDragEnd must bring it back.
  home_ = heroObj->Position();
  selfBtn->clicked.Add(this, [this] {
    if (onClick) onClick(index);
  });
}

void ExploreHeroItemView::Show(const Hero& hero, bool isOpen) {
  std::vector<int> worn = hero ? hero->GetAllWearEquipId() : std::vector<int>();
  // Only another hero or other equipment counts as new. The party is shown again after many small
  // changes, and without this his looks and greeting would start over each time.
  bool looksNew = hero != data || worn != worn_;
  data = hero;
  worn_ = worn;
  GetNode()->SetActive(isOpen);
  addObj->SetActive(!hero);
  heroObj->SetActive(hero != nullptr);
  heroObj->SetPosition(home_);
  // An empty place ends here; what follows reads the hero.
  if (!hero) return talkBg->SetActive(false);
  setHeroEffect(hero->talentConfig);
  levelText->text = ToText(hero->level);
  ShowProfession(typeBgIcon, typeIcon, hero->config);
  if (!looksNew) return;
  heroTrans->Show(LooksOf(*hero));
  if (auto* action = ActionOf(*hero)) {
    heroTrans->Play(action->act_combat_standby);
    heroTrans->Play(action->act_combat_standby_show, false);
  }
}

void ExploreHeroItemView::setData(int place, const std::function<void(int index)>& add,
                                  const std::function<void(int heroUid, int index)>& remove) {
  index = place;
  onClick = [=, this](int at) {
    // The card is asked at the moment of the click, not when this was set: a filled place removes
    // its hero, an empty one adds. If the callback for that case was not given, nothing happens.
    if (data ? !remove : !add) return;
    data ? remove(data->uid, at) : add(at);
  };
  clearHeroData();
}

void ExploreHeroItemView::setHeroData(const Hero& hero, const std::string&, int, float canAddExp) {
  Show(hero, true);
  if (hero) powerText->text = Grouped(hero->fightingNum);
  setHeroTween(canAddExp);
}

void ExploreHeroItemView::Strike() {
  if (auto* action = data ? ActionOf(*data) : nullptr) heroTrans->Play(action->act_skill, false);
}

void ExploreHeroItemView::setHeroTween(float canAddExp) {
  if (!data) return;
  // The share is how full his level is now, and `after` is where the gain would bring him. From 1
  // upwards he reaches a new level, and the arrow is shown.
  HeroProgress progress = ProgressOf(*data, canAddExp);
  levelSlider->fill = progress.share;
  upObj->SetActive(progress.after >= 1);
  // The loop below never ends by itself, so the earlier one must go first, or two would pull at
  // the same bar. It also has to stop when there is nothing to gain.
  Tween::Kill(tweenImage);
  tweenImage->fill = progress.share;
  if (!progress.Grows()) return;
  // It grows, stays for a moment, and begins anew.
  constexpr float kGrows = 0.8f, kStays = 0.3f, kAll = 1.6f;
  // The value runs evenly from 0 to 1.6 in 1.6 seconds, so `now` is the time in seconds. From 0.2
  // to 0.6 the bar stands at 0.4 after 0.4 seconds, is at 0.6 from 0.8 to 1.1, and then shows 0.2
  // until the loop starts again. A gain beyond the level stops at a full bar.
  auto show = [bar = tweenImage.Get(), from = progress.share,
               to = std::min(progress.after, 1.0f)](float now) {
    bar->fill = now < kGrows + kStays ? Lerp(from, to, std::min(1.0f, now / kGrows)) : from;
  };
  Tween::Value(tweenImage, 0, kAll, kAll, show).Ease(Ease::kLinear).Loops(-1);
}

void ExploreHeroItemView::setHeroFighit(int power, const ExploreInstanceConfigData& journey, int partyPower) {
  powerText->text = Grouped(power);
  ShowMood(faceIcon, powerText, {power, journey.recommend_power}, {partyPower, journey.team_strength});
}

void ExploreHeroItemView::CheckPosAndProfessionType() {
  // Ends words that are still growing or waiting, so that their end can't hide the new ones.
  Tween::Kill(talkBg);
  // Places below kFrontPlaces are the front. He speaks only when his place and his profession
  // disagree; an empty place stays silent.
  bool isFront = index < kFrontPlaces, belongsInFront = data && BelongsInFront(*data->config);
  talkBg->SetActive(data && isFront != belongsInFront);
  if (!talkBg->ActiveSelf()) return;
  GetNode()->MoveToLast();  // nobody stands before his words
  talkText->text = LocalText(belongsInFront ? "我应该站在前排！" : "我应该站在后排！");
  Tween::Scale(talkBg, 1, 0.5f).From(0.01).Ease(Ease::kOutBack).OnEnd(this, [this] {
    Tween::Scale(talkBg, 0.01f, 0.5f).Delay(2).Ease(Ease::kInBack).OnEnd(this, [this] {
      talkBg->SetActive(false);
    });
  });
}

void ExploreHeroItemView::OnDragBegin(const PointerEvent&) {
  talkBg->SetActive(false);
  GetNode()->MoveToLast();  // above the others
}
void ExploreHeroItemView::OnDrag(const PointerEvent& event) {
  // Each event brings only the way since the last one, so it is added to where he is now.
  Vec2 way = MovementIn(GetNode(), event);
  heroObj->SetPosition(heroObj->Position() + Vec3{way.x, way.y});
}
void ExploreHeroItemView::OnDragEnd(const PointerEvent& event) {
  // He goes back home whatever he was dropped on. The card moves nobody itself: it reports both
  // places, and whoever set onDropped exchanges the heroes.
  heroObj->SetPosition(home_);
  ExploreHeroItemView* other = CardAt(event.over);
  if (other && other != this && onDropped) onDropped(index, other->index);
}

// ---- ExplorePrepareAwardItem

void ExplorePrepareAwardItem::setData(int itemId, const FindsRange& range) {
  GetNode()->SetActive(true);
  rangeText->text = LocalText("{0} - {1}", {Grouped(range.least), Grouped(range.most)});
  const itemConfig* item = ItemconfigManager::inst()->GetConfig(itemId);
  // The range is already shown by now; without a row the icon and name stay as they were.
  if (!item) return;
  icon->SetSprite(item->atlas, item->icon);
  nameText->text = LocalText(item->name);
}

// ---- ExplorePrepareItemView

void ExplorePrepareItemView::setData(const ExploreItemData& target,
                                     const std::shared_ptr<ExploreGroup>& group) {
  clearData();
  data = target;
  bool isBoss = data.type == int(kExploreTarget::Boss);
  // Only a boss can be away; ordinary targets depend on their unlocking alone.
  bool isAway = isBoss && group->groupData.bossExploreState != int(EBossExploreState::EB_Idle);
  const itemConfig* item = isBoss ? nullptr : ItemconfigManager::inst()->GetConfig(data.id);
  const MonsterConfigData* boss = isBoss ? MonsterConfigManager::inst()->GetConfig(data.id) : nullptr;
  if (item) icon->SetSprite(item->atlas, item->icon);
  if (boss) icon->SetSprite(boss->monster_atlas, boss->monster_icon);
  bool isReady = data.unlockState && !isAway;
  selfToggle->interactable = isReady;
  GUIHelper::SetUIGray(GetNode(), !isReady);
  // A locked target names the level it needs, an open item its name, and a boss nothing, which
  // leaves the text free for the countdown below.
  timeText->text = !data.unlockState ? LocalText("{0}级解锁", {Grouped(data.unlockLevel)})
                   : item            ? LocalText(item->name)
                                     : "";
  // Counts down only for an unlocked boss that is away and has at least a second left.
  if (!data.unlockState || !isAway || group->bossEnd.Left() < 1) return;
  auto* countdown = timeText->GetNode()->Get<CountdownText>();
  countdown->format = TimeUtils::timeSpan2Str;
  countdown->CountTo(group->bossEnd.Time());
}

// ---- ExplorePrepareAwardItem

void ExplorePrepareAwardItem::setRandomData(int difficulty, int area) {
  GetNode()->SetActive(true);
  // The icon's name is 60000 plus the area, so area 3 shows "60003". The difficulty counts from 1,
  // while the table of chances below begins at 0.
  icon->SetSprite("item_atlas", ToText(60000 + area));
  rangeText->text = Percent(std::atoi(StaticConstants::getKeyProbability[difficulty - 1]));
  nameText->text = LocalText("钥匙");
}

}  // namespace game
