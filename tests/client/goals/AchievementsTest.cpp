/*
 * Feeds made-up server answers to the shared achievement store and checks what comes out: the
 * order of its list, the red point in gameFacts, and the news told through onDone and
 * onSpecialDone. The fixture loads two small tables, starts the store and records the events and
 * callbacks it causes. A test then sends a full list through Check or single changes through Push.
 * The store and gameFacts outlive a test, so the destructor has to put both back.
 */
#include <gmock/gmock.h>

#include "client/config/GameFacts.h"
#include "client/stores/AcheivementDataProxy.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Change = EAchievementChangeType;
using Events = GameEventType::AcheivementEvent;
using Stage = EAchievementRoadRewardState;
using State = EAchievementState;

// Each stands for itself, but for 20 and 21, which follow each other; 7 is a special one.
class AchievementStore : public StoreTest {
 protected:
  // Members are built before this body runs, so the tables are in place for InitCSVConfig, and the
  // copy in before is taken ahead of Init and of the new state function.
  AchievementStore() {
    AcheivementConfigManager::inst()->InitCSVConfig();
    AcheivementRoadConfigManager::inst()->InitCSVConfig();
    store.Init();
    gameFacts.state = [] { return kGameState::Shop; };
    EventController::inst()->AddListener(Events::ACHEIVEMENTSETDATA, &store, [this] { ++redrawn; });
    EventController::inst()->AddListener(Events::REQUEST_ACHEIVEMENTCHECK, &store, [this] { ++asked; });
    store.onDone.Add([this](int id) { banners.push_back(id); });
    store.onSpecialDone.Add([this](int id) { special.push_back(id); });
  }
  // The callbacks hold this fixture's address, so they have to leave the shared store before the
  // fixture is gone.
  ~AchievementStore() override {
    store.Clear();
    store.onDone.Clear();
    store.onSpecialDone.Clear();
    gameFacts = before;
  }
  void Check(const std::vector<OneAchievement>& goals, const std::vector<OneAchievementRoad>& stages = {}) {
    Response_Achievement_Check reply;
    reply.achievementList = goals;
    reply.achievementRoadList = stages;
    Answer(reply);
  }
  void Push(const std::vector<OneAchievementChange>& changes) {
    Response_Achievement_Change push;
    push.achievementChangeList = changes;
    Answer(push);
  }
  static OneAchievement Goal(int id, State state) { return {id, int(state), 1}; }
  static OneAchievementChange Done(int id) { return {int(Change::Done), Goal(id, State::Done), 0}; }
  std::vector<int> Listed() {
    std::vector<int> ids;
    for (auto& goal : store.acheivementList()) ids.push_back(goal->id);
    return ids;
  }

  // Must stay a member: the constructor body reads these rows. 20 and 21 share group 20, and 7 has
  // if_special set.
  tablefixture::Tables tables{
      {"achievement", "id,if_special,group\n3,0,3\n4,0,4\n5,0,5\n7,1,7\n9,0,9\n12,0,12\n20,0,20\n21,0,20\n"},
      {"achievement_road", "id,index\n1,1\n2,2\n"}};
  const GameFacts before = gameFacts;
  AcheivementDataProxy& store = *AcheivementDataProxy::inst();
  std::vector<int> banners, special;
  int redrawn = 0, asked = 0;
};

TEST_F(AchievementStore, WhatCanBeTakenComesFirst) {
  Check({Goal(5, State::Rewarded), Goal(9, State::Doing), Goal(12, State::Done), Goal(3, State::Doing),
         Goal(4, State::Done), Goal(21, State::Doing), Goal(20, State::Doing), Goal(7, State::NotDoable)});
  // Done (4, 12) comes before Doing (3, 9, 21), and Rewarded (5) is last, with rising ids inside a
  // state. Group 20 is shown by 21 alone, and 7, which is NotDoable, is left out.
  EXPECT_THAT(Listed(), ElementsAre(4, 12, 3, 9, 21, 5)) << "one of each group is under way";
  store.Clear();
  EXPECT_THAT(Listed(), IsEmpty());
}

TEST_F(AchievementStore, TheRedPointStandsForGoalsAndStages) {
  auto stage = [](Stage state) { return std::vector<OneAchievementRoad>{{1, int(state)}, {2, 0}}; };
  EXPECT_FALSE(store.NeedRedPoint());
  // Goal 3 is still under way, so it is the stage alone that lights the point here, and taking its
  // reward puts it out.
  Check({Goal(3, State::Doing)}, stage(Stage::CanReward));
  EXPECT_TRUE(gameFacts.hasNewAchievement());
  Check({Goal(3, State::Doing)}, stage(Stage::Rewarded));
  EXPECT_FALSE(gameFacts.hasNewAchievement());
  Push({Done(3)});
  EXPECT_TRUE(gameFacts.hasNewAchievement());
}

TEST_F(AchievementStore, NewsAreBannersOrWindows) {
  // Three changes give three redraws but two pieces of news, as the last one is a Change and not a
  // Done.
  Push({Done(3), Done(7), {int(Change::Change), Goal(9, State::Doing), 0}});
  EXPECT_THAT(banners, ElementsAre(3));
  EXPECT_THAT(special, ElementsAre(7));
  EXPECT_EQ(redrawn, 3);
  Push({Done(3), Done(7)});
  EXPECT_EQ(banners.size() + special.size(), 2u) << "a server that begins anew says it again";
  // Elsewhere a special one passes without a word.
  gameFacts.state = [] { return kGameState::Town; };
  // Puts 7 back to Doing, so that the Done that follows is new and its silence comes from the
  // state Town, not from being a repeat.
  Check({Goal(7, State::Doing)});
  Push({Done(7), Done(4)});
  EXPECT_THAT(special, ElementsAre(7));
  EXPECT_THAT(banners, ElementsAre(3, 4));
  // Nobody knows the second one: what follows is dropped with it.
  Push({Done(5), Done(99), Done(12)});
  EXPECT_THAT(banners, ElementsAre(3, 4, 5));
  EXPECT_FALSE(store.GetAcheivementDataById(12));
}

// The window offered something that is not there: it asks, and then shows the truth.
TEST_F(AchievementStore, ARefusedClaimIsLookedInto) {
  Check({Goal(3, State::Done)});
  Response_Achievement_Reward refused;
  refused.errorCode = 1;
  // A refusal sends out a request but redraws nothing yet; the next Check does that, even though
  // it brings a goal already known.
  Answer(refused);
  EXPECT_EQ(asked, 1);
  EXPECT_EQ(redrawn, 0);
  Check({Goal(3, State::Rewarded)});
  EXPECT_EQ(redrawn, 1);
  Check({Goal(3, State::Rewarded)});
  EXPECT_EQ(redrawn, 1) << "who asks by himself shows it himself";
  Check({Goal(3, State::Rewarded), Goal(4, State::Doing)});
  EXPECT_EQ(redrawn, 2) << "a new level has opened another one";
}

}  // namespace
}  // namespace game
