/*
 * Plays whole combat reports through the combat system, with the game's tables and real frames,
 * and checks that the player ends up at the result. A small duel is the base report, and tests
 * break or extend it before playing. One helper plays a report to its end and leaves; another
 * stops as soon as both fighters stand there, so that a test can handle them directly. The result
 * is recognised by the award message, which the fixture counts. Other tests look at the camera,
 * the monsters' figures, the combat window and the ruins without playing a report to its end.
 */
#include "client/combat/CombatSystem.h"

#include "client/combat/RuinsMap.h"
#include "client/combat/RuinsPosItem.h"
#include "client/config/ExploreConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/core/AudioManager.h"
#include "client/game/ManagerBinder.h"
#include "client/net/NetworkManager.h"
#include "client/stores/RuinsDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "engine/sound/Audio.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace game {
namespace {

using Events = GameEventType::CombatEvent;

// These ids have to exist in the game's tables; the cases with unknown things use numbers such as
// 5, 77 and 999 instead.
constexpr int kWoods = 113, kMercenary = 1001, kSword = 201080, kWolf = 80101, kSlash = 1, kWhirlwind = 4;
constexpr int kShield = 1, kCourage = 2;

// A negative life is harm. The anger values are added to what a fighter has: after one such blow
// the striker has 25 more, after two 50 more. hited = 1 marks a hit, as 0 would be a miss.
CombatAction Skill(int id, int skill, int from, int to, int life) {
  CombatAction action;
  action.actionId = id;
  action.actionType = int(BattleActionType::skill);
  action.skillId = skill;
  action.actionFrom = {.key = from, .anger = 25};
  action.actionTarget = {{.key = to, .anger = 10, .effectList = {{.hp = life, .hited = 1}}}};
  return action;
}

// One hero kills one wolf with a single blow.
CombatReport Duel() {
  // The keys 1 and 2 tie everything together: waves, actions and result refer to fighters by them.
  // The blow takes exactly the wolf's 50 life, and the result agrees with that.
  CombatReport report;
  report.info.attackers = {{.key = 1,
                            .site = 1,
                            .sex = 1,
                            .job = kMercenary,
                            .hp = 100,
                            .currentHp = 100,
                            .anger = 100,
                            .weapon = kSword}};
  report.info.adversarys = {{.key = 2, .site = 1, .isMonster = 1, .job = kWolf, .hp = 50, .currentHp = 50}};
  report.waves = {{.waveId = 1, .attackerKeys = {1}, .adversaryKeys = {2}, .rounds = {{.roundId = 1}}}};
  report.waves[0].rounds[0].actions = {Skill(1, kSlash, 1, 2, -50)};
  report.result = {.winSide = 1, .attacker = {{.key = 1, .hp = 100}}, .adversary = {{.key = 2, .dead = 1}}};
  return report;
}

// Returns a reference, so cases change the report itself. It needs a report that still has its
// first wave and round.
CombatRound& RoundOf(CombatReport& report) { return report.waves[0].rounds[0]; }

class CombatTest : public WindowsWithScripts {
 protected:
  CombatTest() {
    tablefixture::UseGameTables();
    // The timer and the sounds must outlive the scene changes that come with entering and leaving
    // a fight.
    GameTimer::inst()->GetNode()->KeepAcrossScenes();
    Node::Create("sounds", World::KeptRoot())->Add<AudioManager>();
    // The tables load over several frames, so frames are run by hand until the callback sets the
    // flag that it holds by reference.
    bool hasTables = false;
    ManagerBinder::inst()->InitCfgManagerAsync([&] { hasTables = true; });
    while (!hasTables) World::Frame(0.02);
    GameSettingManager::combatPlaySpeed = 3;
    ReceiveAwardUIMediator::OpenExploreEndUI = [] {};
    // Counts how often the player is led to the result. Other messages use the same event and are
    // left out by their type.
    EventController::inst()->AddListener(GameEventType::ReceiveEvent::NEWITEM_MSG, system.get(),
                                         [this](const std::shared_ptr<PopUIInfoBase>& info) {
                                           if (info->type == ReceiveInfoUIType::ExploreAward) ++results;
                                         });
    system->OnEnter();
  }
  // The fight is left while the system still exists to clean up after it. Then the global state is
  // put back for the next test.
  ~CombatTest() override {
    Leave();
    system = nullptr;
    ReceiveAwardUIMediator::OpenExploreEndUI = {};
    Audio::StopAll();
    NetworkManager::inst()->PauseKeepAlive(false);
    EventController::inst()->Cleanup();
    ManagerBinder::inst()->mGameState = kGameState::Update;
  }

  static void Leave() {
    HotfixBridge::inst()->ChangeState({kGameState::Preload, false});
    Wait(0.6f);
  }
  // Plays until the player is led to the result; false when he never is.
  bool Play(const CombatReport& report, int journey = kWoods) {
    // Allows 30 seconds of play. Exactly one result counts as success, so a report that ends twice
    // fails just like one that never ends, and the system must not believe that it is still
    // playing.
    results = 0;
    system->SetAndPlayCombatReport(journey, CombatView::kExplore, "", report);
    for (int seconds = 0; seconds < 30 && !results; ++seconds) Wait(1);
    Leave();
    return results == 1 && !CombatSystem::isPlaying;
  }
  // Until the fighters stand there.
  void Begin(const CombatReport& report) {
    // Fighters are loaded over several frames, so this waits up to 300 * 0.02 = 6 seconds. It
    // returns before the first blow has changed anyone's life.
    system->SetAndPlayCombatReport(kWoods, CombatView::kExplore, "", report);
    for (int i = 0; i < 300 && !Fighter(1); ++i) Wait(0.02f);
    ASSERT_TRUE(Fighter(1) && Fighter(2));
  }
  FighterClr* Fighter(int key) { return FindFighter(system->allFighterList, key); }

  std::shared_ptr<CombatSystem> system = Make<CombatSystem>();
  int results = 0;
};

// Whatever a report or a table lacks.
TEST_F(CombatTest, EveryReportLeadsToTheResult) {
  const std::pair<const char*, std::function<void(CombatReport&)>> kCases[] = {
      {"as it should be", [](CombatReport&) {}},
      {"nothing", [](CombatReport& report) { report = {}; }},
      {"no waves", [](CombatReport& report) { report.waves.clear(); }},
      {"an unknown place", [](CombatReport& report) { report.info.attackers[0].site = 77; }},
      {"an unknown monster", [](CombatReport& report) { report.info.adversarys[0].job = 5; }},
      {"an unknown weapon", [](CombatReport& report) { report.info.attackers[0].weapon = 5; }},
      {"nobody acts", [](CombatReport& report) { RoundOf(report).actions[0].actionFrom = {}; }},
      {"nobody is struck", [](CombatReport& report) { RoundOf(report).actions[0].actionTarget.clear(); }},
      {"strangers are struck",
       [](CombatReport& report) { RoundOf(report).actions[0].actionTarget[0].key = 9; }},
      {"an unknown skill", [](CombatReport& report) { RoundOf(report).actions[0].skillId = 999; }},
      {"an unknown action", [](CombatReport& report) { RoundOf(report).actions[0].actionType = 9; }},
      {"an action comes again",
       [](CombatReport& report) { RoundOf(report).endActions = RoundOf(report).actions; }},
      {"the dead strike",
       [](CombatReport& report) { RoundOf(report).endActions = {Skill(2, kWhirlwind, 2, 1, -5)}; }},
  };
  // Each case starts from a fresh duel, so the damage done to one report cannot hide or cause a
  // failure in another.
  for (auto& [what, change] : kCases) {
    CombatReport report = Duel();
    change(report);
    EXPECT_TRUE(Play(report)) << what;
  }
  EXPECT_TRUE(Play(Duel(), 5)) << "an unknown journey";
}

TEST_F(CombatTest, ShowsWhatTheReportTells) {
  CombatReport report = Duel();
  // The second blow hits a wolf who is already dead. It is there to be skipped: if it were played,
  // the hero's anger would be 50 at the end and not 25.
  RoundOf(report).endActions = {Skill(2, kSlash, 1, 2, -1)};
  Begin(report);
  EXPECT_EQ(Fighter(2)->currHp, 50);
  // Life reaches zero as soon as the blow lands, while isDeath follows within the next 0.4
  // seconds. The loop therefore stops between the two.
  for (int i = 0; i < 200 && Fighter(2)->currHp; ++i) Wait(0.02f);
  EXPECT_EQ(Fighter(2)->currHp, 0);
  EXPECT_EQ(Fighter(1)->currAnger, 25);
  EXPECT_FALSE(Fighter(2)->isDeath) << "he falls a little later";
  Wait(0.4f);
  EXPECT_TRUE(Fighter(2)->isDeath);
  // The player has seen enough: what goes on ends, nothing new begins.
  Trigger(Events::COMBAT_USE_SKIP);
  for (int i = 0; i < 300 && !results; ++i) Wait(0.02f);
  EXPECT_EQ(results, 1);
  EXPECT_EQ(Fighter(1)->currAnger, 25) << "the second blow came all the same";
}

TEST_F(CombatTest, ALateReportDoesNotBreakIn) {
  Begin(Duel());
  // An empty report arrives in the middle of the fight. It gets its own result at once, and the
  // exchange sets the count back to zero so that the result of the running fight can be counted
  // separately below.
  system->SetAndPlayCombatReport(kWoods, CombatView::kExplore, "", {});
  EXPECT_EQ(std::exchange(results, 0), 1) << "the player hears of it";
  for (int i = 0; i < 200 && Fighter(2)->currHp; ++i) Wait(0.02f);
  EXPECT_EQ(Fighter(2)->currHp, 0) << "the fight does not go on";
  for (int seconds = 0; seconds < 30 && !results; ++seconds) Wait(1);
  EXPECT_EQ(results, 1);
}

TEST_F(CombatTest, LifeAngerAndWhatLasts) {
  Begin(Duel());
  FighterClr* hero = Fighter(1);
  // The fraction is cut off, not rounded: -30.9 takes 30, and 100 becomes 70.
  hero->Damage(-30.9f, 1, false);
  EXPECT_EQ(hero->currHp, 70);
  hero->Damage(50, 1, false);
  EXPECT_EQ(hero->currHp, 100) << "not above full life";
  // The second argument is the hit flag. With 0 the harm is ignored, whatever its size.
  hero->Damage(-50, 0, false);
  EXPECT_EQ(hero->currHp, 100) << "a miss";
  // 10 - 30 would be below zero, where anger stops.
  hero->AngerChange(10);
  hero->AngerChange(-30);
  EXPECT_EQ(hero->currAnger, 0);
  // Effects of one kind are counted. Two shields need two removals before HaveBuff turns false,
  // and a third removal must do no harm.
  hero->AddBuffer(kShield);
  hero->AddBuffer(kShield);
  hero->AddBuffer(kCourage);
  hero->RemoveBuffer(kShield);
  EXPECT_TRUE(hero->HaveBuff(kShield));
  hero->RemoveBuffer(kShield);
  hero->RemoveBuffer(kShield);
  EXPECT_FALSE(hero->HaveBuff(kShield));
  hero->Death();
  EXPECT_FALSE(hero->HaveBuff(kCourage)) << "the dead carry nothing";
  EXPECT_EQ(hero->currHp, 0);
}

// Poison at the end of a wave: the next one takes his place before he has fallen.
TEST_F(CombatTest, WhoMakesRoomForOthersFallsAllTheSame) {
  Begin(Duel());
  int fallen = 0;
  Fighter(2)->onFallen.Add(system.get(), [&] { ++fallen; });
  // The blow is deadly, but the fall comes a little later, and the fighter is removed before that.
  // Those who listen to onFallen must still hear of it, and exactly once.
  Fighter(2)->Damage(-50, 1, false);
  Fighter(2)->DeletSelf();
  Wait(0.4f);
  EXPECT_EQ(fallen, 1);
}

TEST_F(CombatTest, ManyNumbersCanBeRead) {
  Begin(Duel());
  // The harms differ because the numbers are found again by their value; two equal ones would
  // share an entry in the map. The pauses let each number settle before the next appears.
  for (int harm : {-10, -20, -30}) {
    Fighter(1)->Damage(float(harm), 1, false);
    Wait(0.2f);
  }
  std::map<int, float> heights;
  for (HealthEffect* number : Fighter(1)->healthTip->GetNode()->GetAll<HealthEffect>())
    heights[number->changeHp] = number->_animator->GetNode()->WorldPosition().y;
  ASSERT_EQ(heights.size(), 3u);
  // The newest number, -30, is the lowest. Its distance to -20 is taken as the height of a line,
  // and -10 must be about one more line above that, so old numbers do not pile up in one place.
  float line = heights[-20] - heights[-30];
  EXPECT_GT(line, 0);
  EXPECT_GT(heights[-10] - heights[-20], line * 0.9f) << "each newer one lifts all before it";
}

TEST_F(CombatTest, FightersGoWithTheirPlacesWhenTheScreenTurns) {
  Begin(Duel());
  Wait(1);
  // The orientation is swapped for a fixed answer and the old function is kept, since gameFacts is
  // shared and has to be restored at the end.
  auto isLandscape = std::exchange(gameFacts.isLandscape, [] { return true; });
  Vec3 before = Fighter(1)->fighterObject->WorldPosition();
  // The wolf reaches the origin in 0.1 seconds, well inside the wait. He is then away from his
  // seat when OnUpdate moves the seats.
  Fighter(2)->MoveToTarget("run", {}, 0.1f);
  Wait(0.2f);
  system->OnUpdate();
  EXPECT_LT(Fighter(1)->fighterObject->WorldPosition().x, before.x - 0.2f)
      << "there is more room at the sides";
  EXPECT_EQ(Fighter(2)->fighterObject->WorldPosition(), Vec3()) << "who is at his target stays there";
  // On his way back he must go to where his seat is now, not to where it was when he left.
  Fighter(2)->EndAttack();
  Wait(0.2f);
  EXPECT_EQ(Fighter(2)->fighterObject->WorldPosition(), Fighter(2)->seat->WorldPosition());
  gameFacts.isLandscape = isLandscape;
}

// Each has all its pictures, and the movements that its row names.
TEST_F(CombatTest, MonstersAreWhole) {
  for (const MonsterConfigData* monster : MonsterConfigManager::inst()->GetAllConfig()) {
    auto figure = FigureData::Load(Concat("monster_", monster->monster_model));
    ASSERT_TRUE(figure) << monster->id;
    // FindBone gives an index, which is negative when the figure has no such bone.
    EXPECT_GE(figure->FindBone("top"), 0) << monster->id;
    for (auto& slot : figure->slots) EXPECT_TRUE(slot.sprite) << monster->id << ' ' << slot.name;
    // The result is used without a check, so each monster's action_id needs a row in the action
    // table.
    const EquipAction& action = *EquipActionConfigManager::inst()->GetCfg(monster->action_id);
    for (auto* motion :
         {&action.act_combat_standby, &action.act_run, &action.act_attack, &action.act_skill, &action.act_hit,
          &action.act_victory, &action.act_failed, &action.act_failed_standby})
      EXPECT_TRUE(figure->motions.contains(*motion)) << monster->id << ' ' << *motion;
  }
}

TEST_F(CombatTest, TheCameraKeepsTheWidth) {
  Begin(Duel());
  auto isLandscape = std::exchange(gameFacts.isLandscape, [] { return ScreenSize().x > ScreenSize().y; });
  // What stays the same is size * width / height. Upright, 4 * 1080 / 1920 and 5 * 1080 / 2400 are
  // both 2.25; lying, 2.6 * 1920 / 1080 and 2.08 * 2400 / 1080 are both about 4.62.
  for (auto [screen, size] : {std::pair(Vec2{1080, 1920}, 4.0f),
                              {{1080, 2400}, 5.0f},
                              {{1920, 1080}, 2.6f},
                              {{2400, 1080}, 2.08f}}) {
    SetScreenSize(screen);
    system->OnUpdate();
    EXPECT_NEAR(Camera::Main()->size, size, 0.001f) << screen.x;
  }
  gameFacts.isLandscape = isLandscape;
  SetScreenSize({1080, 1920});
}

TEST_F(CombatTest, TheRuinsShowHowManyHaveFallen) {
  // The view gets its numbers by asking the scripts, so this answer has to be registered before
  // setState is called.
  Script::Run(R"(require('Events').On('GetRuinsBattleData', function()
    return {triggerCondition = 20, triggerVal = 15, position = '2/5/3/4'}
  end))",
              "ruins");
  CombatView* view = nullptr;
  GUIManager::OpenView<CombatView>([&](CombatView* opened) { view = opened; });
  Wait(0.2f);
  ASSERT_TRUE(view);
  view->setState(CombatView::kRuins);
  std::vector<std::string> shares{view->contentPane->ruinsScheduleText->text};
  // With a condition of 20, one fallen monster is worth 5%. From 25% the steps 1, 1, 6 and 1 lead
  // to 30%, 35%, 65% and 70%; several falling at once must count in full.
  for (int fallen : {1, 1, 6, 1}) {
    view->refreshState(1, fallen);
    shares.push_back(view->contentPane->ruinsScheduleText->text);
  }
  EXPECT_EQ(shares, (std::vector<std::string>{"25%", "30%", "35%", "65%", "70%"}));
  view->endState(false);
  EXPECT_EQ(view->contentPane->ruinsScheduleText->text, "80%");
}

TEST_F(CombatTest, AngerEndsWithTheFight) {
  CombatView* view = nullptr;
  GUIManager::OpenView<CombatView>([&](CombatView* opened) { view = opened; });
  Wait(0.2f);
  ASSERT_TRUE(view);
  // The glow belongs to the card, not to the fighter, so it would stay lit for the next party if
  // InitFighter did not switch it off.
  Node* glow = view->contentPane->fighterCards[0]->_SkillVfx->GetNode();
  const std::vector<CombatFighter> party = Duel().info.attackers;
  view->InitFighter(party);
  view->updateAnger(1, 100);
  EXPECT_TRUE(glow->ActiveSelf());
  view->InitFighter(party);  // the next fight finds the same cards
  EXPECT_FALSE(glow->ActiveSelf());
}

TEST_F(CombatTest, TheMapOfTheRuinsHasEdges) {
  auto isLandscape = std::exchange(gameFacts.isLandscape, [] { return false; });
  auto* map = Node::Create("map")->Add<RuinsMap>();
  // x is checked first, and once it has been pulled back to 5.7 the y of -9 is left as it is. With
  // x inside its limits, y is pulled back to -5.5. z is kept in both cases.
  EXPECT_EQ(map->GetClampPos({7, -9, 1}), Vec3(5.7f, -9, 1)) << "only the first edge counts";
  EXPECT_EQ(map->GetClampPos({0, -9, 1}), Vec3(0, -5.5f, 1));
  gameFacts.isLandscape = isLandscape;
}

TEST_F(CombatTest, OneHeroStandsInAPlaceForTheRuins) {
  auto* place = BuildLayout("combat/RuinsPos", FGUI::inst()->uiRootTF)->Get<RuinsPosItem>();
  std::shared_ptr<RoleHeroData> heroes[] = {Make<RoleHeroData>(), Make<RoleHeroData>()};
  // Both heroes are set without a frame in between, so the first is still loading when the second
  // replaces him. Only the later one, with gender 2, may stand there when loading is over.
  for (int i : {0, 1}) {
    heroes[i]->setData({.heroUid = i + 1, .heroId = kMercenary, .level = 1, .gender = i + 1});
    place->setData(heroes[i], "window", 1);  // before the one before him has come
  }
  Wait(2);
  ASSERT_EQ(place->heroTrans->ChildCount(), 1);
  EXPECT_EQ(int(place->heroTrans->Child(0)->Get<DressUpSystem>()->gender), 2);
}

TEST_F(CombatTest, HousesOfTheRuinsCanBeReckonedWith) {
  Ruins().Init();
  // The stage id comes from the server and may be any int. At these extremes even adding or
  // subtracting one would overflow, so the value must be brought into 0 to kRuinsHouses + 1 before
  // it is used.
  for (int house : {INT_MAX, INT_MIN}) {
    auto reply = std::make_shared<Response_Activity_Data>();
    reply->currentStageId = house;
    NetworkEvent::inst()->OnSuccess(Response_Activity_Data::wCmd, reply);
    EXPECT_TRUE(Ruins().house >= 0 && Ruins().house <= kRuinsHouses + 1) << house;
  }
  Ruins().Clear();
}

}  // namespace
}  // namespace game
