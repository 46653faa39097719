/*
 * Plays currency changes from the server into PlayerSystem and checks which top-bar events follow,
 * in what order and with what numbers. The fixture's listeners write each event as one line, so
 * "GOLD_FLY 500 100 600" is change, old and new amount. A test delivers the change first and runs
 * OnUpdate second; between the two, PrizesToCome::Keep can hold back the part that a prize window
 * will show, until Collect releases it. User data, bag and held prizes are shared singletons, so
 * the destructor empties them for the next test.
 */
#include <gmock/gmock.h>

#include "client/core/StaticConstants.h"
#include "client/player/PlayerSystem.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/PrizesToCome.h"
#include "client/stores/UserDataProxy.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Kind = EUserDataChangeType;
using Purse = GameEventType::ItemChangeEvent;
using Why = EItemLogReason;

// What the top bar hears when the player gets or spends something.
class PurseTest : public StoreTest {
 protected:
  PurseTest() {
    tablefixture::UseGameTables();
    ItemconfigManager::inst()->InitCSVConfig();
    User().Init();
    ItemBagProxy::inst()->Init();
    system->OnEnter();
    auto* events = EventController::inst();
    // The three groups need listeners of their own because the arguments differ: these events
    // carry change, old and new, the counting ones old and new, and GEM_FLY the change alone.
    for (std::string_view flight :
         {GameEventType::GOLD_FLY, GameEventType::ENERGY_FLY, GameEventType::UnionCoin_FLY})
      events->AddListener(flight, system.get(), [=, this](int64_t change, int64_t old, int64_t now) {
        heard.push_back(Concat(flight, ' ', change, ' ', old, ' ', now));
      });
    for (std::string_view count :
         {Purse::GOLDNUM_ADD, Purse::GEMNUM_ADD, Purse::ENERGYNUM_REDUCE, Purse::SELF_UNIONCOIN})
      events->AddListener(count, system.get(), [=, this](int64_t old, int64_t now) {
        heard.push_back(Concat(count, ' ', old, ' ', now));
      });
    events->AddListener(GameEventType::GEM_FLY, system.get(),
                        [this](int64_t change) { heard.push_back(Concat("GEM_FLY ", change)); });
  }
  ~PurseTest() override {
    PrizesToCome::Forget();
    system->OnExit();
    ItemBagProxy::inst()->Clear();
    User().Clear();
  }
  // Delivers a change without running the system's update, which leaves a test room to call Keep
  // in between. The change is derived from the two amounts: 600 to 50 gives -550.
  void Come(Kind kind, int64_t old, int64_t now, Why why = Why::MailReward) {
    heard.clear();
    Response_User_DataChange news;
    news.dataType = int(kind);
    news.oldValue = old;
    news.changeValue = now - old;
    news.newValue = now;
    news.reason = int(why);
    Answer(news);
  }
  std::vector<std::string> Change(Kind kind, int64_t old, int64_t now, Why why = Why::MailReward) {
    Come(kind, old, now, why);
    system->OnUpdate();
    return heard;
  }

  std::unique_ptr<PlayerSystem> system{New<PlayerSystem>()};
  std::vector<std::string> heard;
};

TEST_F(PurseTest, WhatComesFliesAndWhatGoesIsCounted) {
  EXPECT_THAT(Change(Kind::Gold, 100, 600), ElementsAre("GOLD_FLY 500 100 600"));
  EXPECT_THAT(Change(Kind::Gold, 600, 50), ElementsAre("GOLDNUM_ADD 600 50"));
  // Gems that come raise two events, and ElementsAre also checks their order: the count first,
  // then the flight.
  EXPECT_THAT(Change(Kind::Gem, 10, 15), ElementsAre("GEMNUM_ADD 10 15", "GEM_FLY 5"));
  EXPECT_THAT(Change(Kind::Gem, 15, 3), ElementsAre("GEMNUM_ADD 15 3"));
  EXPECT_THAT(Change(Kind::Energy, 5, 9), ElementsAre("ENERGY_FLY 4 5 9"));
  EXPECT_THAT(Change(Kind::Energy, 9, 8), ElementsAre("ENERGYNUM_REDUCE 9 8"));
  EXPECT_THAT(Change(Kind::UnionCoin, 0, 7), ElementsAre("UnionCoin_FLY 7 0 7"));
  EXPECT_THAT(Change(Kind::UnionCoin, 7, 1), ElementsAre("SELF_UNIONCOIN 7 1"));
  const PlayerData& player = *User().playerData;
  EXPECT_EQ(player.gold, 50);
  EXPECT_EQ(player.gem, 3);
  EXPECT_EQ(ItemBagProxy::inst()->resItemCount(StaticConstants::gemID), 3);
}

// The money comes first, then the answer that names it.
TEST_F(PurseTest, PrizesFlyOnceTheyHaveBeenSeen) {
  constexpr int kGold = StaticConstants::glodID, kGem = StaticConstants::gemID;
  EXPECT_THAT(Change(Kind::Gold, 30, 40, Why::ExplorePass), IsEmpty()) << "the party's window shows it";
  // The second Come clears heard, so the check for silence below covers the gems and both calls of
  // Keep.
  Come(Kind::Gold, 40, 140);
  Come(Kind::Gem, 5, 25);
  PrizesToCome::Keep(PrizesToCome::kWheel, kGold, 60);
  PrizesToCome::Keep(PrizesToCome::kBoxes, kGem, 500);
  EXPECT_THAT(heard, IsEmpty());
  // Of the 100 gold that came, 60 wait for the wheel, so the bar goes from 40 to 80 although the
  // purse holds 140.
  system->OnUpdate();
  EXPECT_THAT(heard, ElementsAre("GOLD_FLY 40 40 80")) << "what no window names";
  EXPECT_EQ(PrizesToCome::Of(kGem), 20) << "no more than has come";
  // The purse falls from 140 to 130, but the bar still lacks the 60 held back and therefore counts
  // from 80 to 70.
  EXPECT_THAT(Change(Kind::Gold, 140, 130), ElementsAre("GOLDNUM_ADD 80 70")) << "spent meanwhile";

  heard.clear();
  PrizesToCome::Collect(PrizesToCome::kBoxes);
  EXPECT_THAT(heard, ElementsAre("GEMNUM_ADD 5 25", "GEM_FLY 20")) << "each window its own";
  heard.clear();
  // Collect speaks at once, without OnUpdate, and starts from the 70 that the bar shows.
  PrizesToCome::Collect(PrizesToCome::kWheel);
  EXPECT_THAT(heard, ElementsAre("GOLD_FLY 60 70 130"));
  heard.clear();
  PrizesToCome::Collect(PrizesToCome::kWheel);
  EXPECT_THAT(heard, IsEmpty());

  Come(Kind::Gold, 130, 230);
  PrizesToCome::Keep(PrizesToCome::kWheel, kGold, 100);
  User().Clear();
  EXPECT_EQ(PrizesToCome::Of(kGold), 0) << "the next player's purse is his own";
  User().Init();
}

}  // namespace
}  // namespace game
