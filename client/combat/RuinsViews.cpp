/*
 * Shows the ruins in three windows fed from the store that Ruins() returns: the map with its house
 * plates, the house where a party is chosen, and the result of a fight. RuinsView redraws when the
 * store changes and hands a begun fight to the combat scene. In RuinsHouseView the slots are the
 * working copy of the party: Seat fills them from the store, and PartyChanged writes them back.
 * RuinsFinishView reads the finished fight and, when closed in the battle state, leads back to the
 * ruins.
 */
#include "client/combat/RuinsViews.h"

#include "client/combat/CombatView.h"
#include "client/combat/RuinsMap.h"
#include "client/config/JourneyRules.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"

namespace game {
namespace {

bool CanGo(const RoleHeroData& hero) { return hero.isIdle(); }
bool HasFallen(const HeroInfo& hero) { return hero.currentState == int(ERoleState::CantFight); }
std::string CostOfDefeat() {
  return LocalText("倒下的英雄{0}后才能再来。", {TimeUtils::timeSpanStrip(Ruins().nextDay.Left(), true)});
}
bool IsHurt(const std::shared_ptr<RoleHeroData>& hero) {
  // Agrees with ShowLife: 300 of 800 is hurt, while 0 without CantFight isn't, as an idle hero
  // then shows full life.
  bool isWounded = hero->remainHp > 0 && hero->remainHp < hero->attributeConfig.hp_basic;
  return isWounded || hero->currentState == int(ERoleState::CantFight);
}

}  // namespace

// ---- The map

void RuinsPlate::SetData(const ScriptValue& houseId) {
  int house = houseId.As<int>().value_or(0);
  bool isNext = house == Ruins().house;
  numberTxt->text = ToText(house);
  monstersTxt->text = LocalText("x{0}", {Grouped(Ruins().monsters)});
  monstersObj->SetActive(isNext);
  freeObj->SetActive(house < Ruins().house);
}

void RuinsView::onInit() {
  LookView::onInit();
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  // These end with the layout.
  Ruins().onChange.Add(contentObject, [this] {
    if (isShowing) Refresh();
  });
  Ruins().onFight.Add(contentObject, [this] { BeginFight(); });
  Ruins().onRefused.Add(contentObject, [](Refused why) { TellRefusal(why); });
}

void RuinsView::onShown() {
  SetInFront(true);
  Refresh();
  // isFightNews stays set until the finish window has shown the fight, so a result not yet seen is
  // offered when the map comes up.
  if (Ruins().isFightNews) Tell("OpenUI_RuinsFinishUI");
}
void RuinsView::onHide() { SetInFront(false); }
void RuinsView::shiftIn() {
  LookView::shiftIn();
  SetInFront(true);
}
void RuinsView::shiftOut() {
  LookView::shiftOut();
  SetInFront(false);
}

// The camera has other edges now.
void RuinsView::MgrTurn(const std::function<void(uiWindow*)>& fill) {
  LookView::MgrTurn(fill);
  // Refresh never gets as far as comparing a house 0, so this makes it build the houses again and
  // place the camera within the new edges.
  shown_ = 0;
  if (contentObject) Refresh();
}

void RuinsView::SetInFront(bool isInFront) {
  if (RuinsMap* map = RuinsMap::inst()) map->setIsInMain(isInFront);
}

void RuinsView::GoBack() { HotfixBridge::inst()->ChangeState({kGameState::Town, true}); }

void RuinsView::Refresh() {
  RuinsMap* map = RuinsMap::inst();
  int house = Ruins().house;
  auto* pane = GetRootTf()->Get<RuinsUIComp>();
  for (Node* sign : {pane->plate.Get(), pane->time.Get()}) sign->SetActive(house > 0);
  // Leaving here keeps shown_ as it was, so the full build still happens once the map exists and a
  // house is known.
  if (!map || !house || !isShowing) return;
  // A changed house rebuilds them all; otherwise panels that exist are only refilled, which leaves
  // the camera where the player has dragged it.
  bool isNew = std::exchange(shown_, house) != house;
  for (auto& one : map->houseList)
    if (isNew || !one->hud)
      one->CreatRuinsHUD(house);
    else
      one->hud->SetData(one->houseId);
  map->setCurHouse(house);
  // The current number is the house to be freed next, so house - 1 are done: 4 gives 3. Past
  // kRuinsHouses nothing is left to free.
  bool isOver = house > kRuinsHouses;
  Show(LocalText("遗迹"), house - 1);
  pane->timeNote->text = LocalText(isOver ? "全部解放！下次开始：" : "英雄痊愈：");
  pane->timeTxt->CountTo(Ruins().nextDay.Time());
  pane->timeNote->GetNode()->Parent()->SetActive(isOver || std::ranges::any_of(Ruins().heroes, IsHurt));
}

// Who has gone elsewhere meanwhile reads how it has ended when he comes back.
void RuinsView::BeginFight() {
  // A fight begins only while the player is at the ruins and no change of state is under way;
  // otherwise the event would pull him out of another scene.
  if (gameFacts.state() != kGameState::Ruins || gameFacts.isChangingState() || !Ruins().fightJourney) return;
  Trigger(GameEventType::CombatEvent::COMBAT_SETANDINTOCOMBAT, Ruins().fightJourney->id,
          int(CombatView::kRuins), Ruins().fightJourney->scenes, Ruins().fight->combatReport);
}

// ---- A house

void RuinsHeroItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    if (onTap) onTap(uid_);
  });
}

void RuinsHeroItem::Show(const RoleHeroData& hero, bool isChosen) {
  uid_ = hero.uid;
  face->Show(hero);
  levelText->text = ToText(hero.level);
  powerText->text = Grouped(hero.fightingNum);
  ShowLife(hpSlider, hero);
  chosenObj->SetActive(isChosen);
  GUIHelper::SetUIGray(face->GetNode(), !CanGo(hero));
}

void RuinsHouseView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  RuinsHouseComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.fightBtn->clicked.Add(this, [] { Ruins().Fight(); });
  cells_ = SimpleScroller<RuinsHeroItem>(pane.heroes, 0);
  cells_.setItemRenderer([this](int index, RuinsHeroItem* cell) {
    // The cell count must equal the length of heroes, which PartyChanged sees to.
    const RoleHeroData& hero = *Ruins().heroes[size_t(index)];
    cell->GetNode()->SetName(ToText(hero.uid));
    cell->onTap = [this](int uid) { Add(uid); };
    cell->Show(hero, std::ranges::count(Ruins().party, hero.uid) > 0);
  });
  // Places count from 1 in layout order. Seat relies on finding each number up to kRuinsParty, so
  // this has to come before the first Refresh.
  for (int place = 1; auto& item : pane.places) item->InitItem(place++);
  Ruins().onChange.Add(contentObject, [this] {
    if (isShowing) Refresh();
  });
}

void RuinsHouseView::onShown() { Refresh(); }

bool RuinsHouseView::ShowAgain() {
  Refresh();
  return true;
}

void RuinsHouseView::Refresh() {
  const ExploreInstanceConfigData* journey = Ruins().Journey();
  if (!journey) return hide();
  RuinsHouseComp& pane = *contentPane;
  pane.nameTxt->text = LocalText(journey->instance_name);
  pane.monstersTxt->text = LocalText("x{0}", {Grouped(Ruins().monsters)});
  pane.suggestText->text = Grouped(journey->recommend_power);
  pane.scene->SetSprite("areas", journey->scenes);
  if (auto* boss = MonsterConfigManager::inst()->GetConfig(journey->boss_id))
    pane.bossIcon->SetSprite(boss->monster_atlas, boss->monster_icon);
  pane.emptyText->GetNode()->SetActive(Ruins().heroes.empty());
  pane.riskText->text = CostOfDefeat();
  Seat();
}

RuinsPosItem* RuinsHouseView::At(int place) const {
  // Searches by index because drags renumber the slots, and the layout order then no longer tells
  // the place.
  auto found = std::ranges::find_if(contentPane->places, [&](auto& item) { return item->index == place; });
  return found == contentPane->places.end() ? nullptr : found->Get();
}

// Those who can still go.
void RuinsHouseView::Seat() {
  const std::vector<int>& party = Ruins().party;
  for (int place = 1; place <= kRuinsParty; ++place) {
    auto hero = Ruins().FindHero(size_t(place) <= party.size() ? party[size_t(place - 1)] : 0);
    if (hero && CanGo(*hero))
      At(place)->setData(hero, sortingLayerName(), int(UIorder));
    else
      At(place)->clearHeroData();
  }
  // Writes back who was seated: with {12, 0, 7} and 7 unable to go, the party becomes 12 followed
  // by zeros up to kRuinsParty.
  PartyChanged();
}

void RuinsHouseView::PartyChanged() {
  std::vector<int>& party = Ruins().party;
  // Rebuilt from the slots, with place p at position p - 1 and 0 for an empty one, so gaps keep
  // their place.
  party.clear();
  for (int place = 1; place <= kRuinsParty; ++place)
    party.push_back(At(place)->data ? At(place)->data->uid : 0);
  const ExploreInstanceConfigData* journey = Ruins().Journey();
  if (!journey) return;
  int strength = 0;
  for (auto& item : contentPane->places)
    if (item->data) strength += item->data->fightingNum;
  for (auto& item : contentPane->places)
    item->setFaceState(journey->recommend_power, strength, journey->team_strength);
  // Strengths of 1200 and 900 make 2100 and open the button; an empty party gives 0 and closes it.
  contentPane->fightBtn->interactable = strength > 0;
  // Comes after the party is rebuilt, since the cells look up their chosen mark in it.
  cells_.setCount(int(Ruins().heroes.size()));
}

// He takes a place in his row while there is one. A second tap sends him away again.
void RuinsHouseView::Add(int heroUid) {
  auto hero = Ruins().FindHero(heroUid);
  if (!hero || !CanGo(*hero)) return;
  const std::vector<int>& party = Ruins().party;
  auto seat = std::ranges::find(party, heroUid);
  // The place is worked out before Remove runs, as its PartyChanged clears the vector that seat
  // points into.
  if (seat != party.end()) return Remove(int(seat - party.begin()) + 1);
  bool isForFront = hero->config && BelongsInFront(*hero->config);
  int best = 0;
  for (int place = 1; place <= kRuinsParty; ++place) {
    bool suits = (place <= kFrontPlaces) == isForFront;
    // The first empty place is taken, then exchanged once for one in the right row. A back hero
    // with 1, 3 and 4 empty gets 1, then 3, and keeps 3; a front hero with only 3 and 4 empty gets
    // 3.
    if (!At(place)->data && (!best || (suits && (best <= kFrontPlaces) != isForFront))) best = place;
  }
  if (!best) return;
  At(best)->setData(hero, sortingLayerName(), int(UIorder));
  At(best)->CheckPosAndProfessionType();
  PartyChanged();
}

void RuinsHouseView::Remove(int place) {
  RuinsPosItem* item = At(place);
  if (!item) return;
  item->clearHeroData();
  PartyChanged();
}

// ---- The end of a fight

void RuinsFinishView::onInit() {
  for (Button* button : {contentPane->closeBtn.Get(), contentPane->continueBtn.Get()})
    button->clicked.Add(this, [this] { hide(); });
}

void RuinsFinishView::onShown() {
  const auto& fight = Ruins().fight;
  if (!fight) return hide();
  // Cleared on showing, so that going back to the map doesn't open the same result again.
  Ruins().isFightNews = false;
  RuinsFinishComp& pane = *contentPane;
  bool isFree = fight->remainCount == 0;
  pane.resultBg->SetSprite("__common_1", isFree ? "shoudao_piaodai" : "shoudao_shibai");
  pane.resultText->text = LocalText(isFree ? "解放成功！" : "撤退");
  pane.noteText->GetNode()->SetActive(!isFree);
  pane.noteText->text = LocalText("还剩{0}个怪物，倒下的不会再站起来。", {Grouped(fight->remainCount)});
  if (std::ranges::any_of(fight->heroInfo, HasFallen)) pane.noteText->text += "\n" + CostOfDefeat();
  for (size_t i = 0; i < pane.heroes.size(); ++i) {
    pane.heroes[i]->GetNode()->SetActive(i < fight->heroInfo.size());
    if (i >= fight->heroInfo.size()) continue;
    // Uses the fight's own record of the heroes, not those of the store, which may have changed
    // since.
    auto hero = Make<RoleHeroData>();
    hero->setData(fight->heroInfo[i]);
    pane.heroes[i]->Show(*hero);
  }
  for (size_t i = 0; i < pane.prizes.size(); ++i) {
    if (i >= fight->rewardItemList.size()) {
      pane.prizes[i]->clearData();
      continue;
    }
    const OneRewardItem& prize = fight->rewardItemList[i];
    pane.prizes[i]->setData(prize, int(i));
  }
}

void RuinsFinishView::onHide() {
  // Opened over the map, the window just closes; only from the battle does it lead away, and not
  // while a change is already running.
  if (gameFacts.state() == kGameState::Battle && !gameFacts.isChangingState())
    HotfixBridge::inst()->ChangeState({kGameState::Ruins, true});
}

}  // namespace game
