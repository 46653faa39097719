/*
 * Sends heroes on journeys through a running server and checks departure, return, rewards, rest,
 * talents, bosses and what is paid for. A test prepares the record with Change, leaves with Party,
 * moves the clock and collects with ComeHome. That order matters, since a slot can be collected
 * when the journey is over and takes a new party when it is empty. Slot states are 0 for empty, 1
 * for under way and 2 for ready to collect.
 */
#include "client/messages/ExploreMessages.h"
#include "client/messages/HeroMessages.h"
#include "client/messages/HeroSlots.h"
#include "engine/base/Clock.h"
#include "server/Expeditions.h"
#include "server/Heroes.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// In seconds, while Clock takes milliseconds. SetTime counts from here and not from the present
// moment, so calling it twice with 60 changes nothing.
constexpr int64_t kNow = 1'800'000'000;
constexpr int kMercenary = 1001, kWoods = 111, kWolf = 121, kFangs = 40101, kOil = 120001, kFragments = 10004;

class Expeditions : public testing::Test {
 protected:
  Expeditions() {
    SetTime(0);
    guest.LogIn();
  }
  ~Expeditions() override { Clock::Reset(); }

  static void SetTime(int seconds) { Clock::SetWall((kNow + seconds) * 1000); }
  // Edits a copy and hands it to Save and Replace, so that the running game goes on with the
  // changed player.
  void Change(const std::function<void(server::Player&)>& change) {
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  // The hero is made in the same way for any level and then given the one asked for. His uid comes
  // from the player's own counter, raised in the same change so that no later hero gets it too. As
  // a side effect pileLimit becomes 50.
  int AddHero(int level) {
    HeroInfo hero = server::AnyHero(kMercenary, 30, play.game->rules);
    hero.level = level;
    Change([&](server::Player& player) {
      hero.heroUid = ++player.lastHeroUid;
      player.heroes.push_back(hero);
      player.data.pileLimit = 50;
    });
    return hero.heroUid;
  }
  // 0 and -1 in the list stand for empty places. Target 4 is the boss, which kWolf has and kWoods
  // has not.
  static Request_Explore_Start Party(std::vector<int> heroes, int journey = kWoods, int target = 1) {
    Request_Explore_Start request;
    request.exploreSlotId = 1;
    request.exploreId = journey;
    request.exploreType = target;
    request.heroInfoUIds = std::move(heroes);
    return request;
  }
  // The field comes as a member pointer because the requests name it differently: exploreSlotId,
  // slotId or group.
  template <class Request, class Field>
  static Request Of(Field Request::*field, int value) {
    Request request;
    request.*field = value;
    return request;
  }
  Response_Explore_End ComeHome() {
    return guest.Ask<Response_Explore_End>(Of(&Request_Explore_End::exploreSlotId, 1));
  }
  ExploreGroupData Area(int group = 1) {
    for (auto& area : guest.Ask<Response_Explore_Data>(Request_Explore_Data()).exploreGroupData)
      if (area.groupId == group) return area;
    return {};
  }
  // An item may be missing from the map and then counts as 0, so differences work for things not
  // owned before.
  int Has(int item) {
    auto& items = guest.Record().items;
    return items.contains(item) ? items.at(item) : 0;
  }

  Play play;
  Guest guest{play};
  int now_ = 0;
};

TEST_F(Expeditions, AStrongPartyBringsWhatItWasSentFor) {
  int hero = AddHero(30);
  auto left = guest.Ask<Response_Explore_Start>(Party({hero, 0, -1, 0, 0}));
  EXPECT_EQ(left.exploreSlot.exploreState, 1);
  EXPECT_EQ(left.exploreSlot.exploringRemainTime, 57) << "one hero is five per cent faster than none";
  ASSERT_THAT(left.heroInfo, SizeIs(1));
  EXPECT_EQ(left.heroInfo[0].currentState, int(ERoleState::Fighting));
  EXPECT_EQ(left.heroInfo[0].stateRemainTime, 57);
  EXPECT_EQ(guest.Try(Party({hero})), Refused::kNotNow) << "the place is taken";
  EXPECT_EQ(guest.Try(Of(&Request_Explore_End::exploreSlotId, 1)), Refused::kNotNow) << "he is still there";

  // The journey must outlive a restart. At 100 seconds its 57 are over, and so is the rest of 20
  // that follows.
  play.Restart();
  guest.LogIn();
  SetTime(100);
  auto slot = guest.Ask<Response_Explore_Refresh>(Of(&Request_Explore_Refresh::slotId, 1)).exploreSlotList;
  EXPECT_EQ(slot.exploreState, 2);
  int before = Has(kFangs);
  auto home = ComeHome();
  EXPECT_EQ(home.resultState, 0);
  EXPECT_EQ(home.exploreSlot.exploreState, 0);
  ASSERT_GE(home.rewardList.size(), 2u);
  EXPECT_EQ(home.rewardList[0].itemId, kFangs);
  EXPECT_EQ(Has(kFangs) - before, home.rewardList[0].count);
  EXPECT_EQ(home.rewardList.back().itemId, kFragments) << "the last one is for VIPs";
  EXPECT_EQ(guest.Times(server::Deed::kBring, kFangs), home.rewardList[0].count);
  EXPECT_EQ(guest.Times(server::Deed::kExploreArea, 1), 1);
  EXPECT_EQ(home.exploreGroupData.level, 2) << "the first journey is enough";
  // He rests since he came home.
  EXPECT_EQ(home.heroInfo[0].currentState, int(ERoleState::Idle));
  EXPECT_EQ(guest.Try(Of(&Request_Explore_End::exploreSlotId, 1)), Refused::kNotNow) << "once";

  auto extra = Of(&Request_Explore_RewardVip::exploreSlotId, 1);
  EXPECT_EQ(guest.Try(extra), Refused::kNotYours);
  Change(
      [](server::Player& player) { player.vip = {.state = 1, .endTime = std::numeric_limits<int>::max()}; });
  int64_t fragments = guest.Record().data.drawing;
  EXPECT_EQ(guest.Try(extra), Guest::kGood);
  EXPECT_EQ(guest.Record().data.drawing, fragments + 1);
  EXPECT_EQ(guest.Try(extra), Refused::kNotNow);

  // Who closes the game before he has seen the result loses nothing.
  for (int gained : {1, 2}) {
    // The first departure finds nothing outstanding, as the extra was claimed above: fragments +
    // 1. Each return leaves a new extra unclaimed and the next departure pays it, so the second
    // one finds fragments + 2. Steps of 10,000 seconds leave time for journey and rest.
    SetTime(gained * 10'000);
    EXPECT_EQ(guest.Try(Party({hero})), Guest::kGood);
    EXPECT_EQ(guest.Record().data.drawing, fragments + gained);
    SetTime(gained * 10'000 + 5000);
    ComeHome();
  }
}

TEST_F(Expeditions, AWeakPartyBringsNothingAndRestsLonger) {
  int hero = AddHero(1);
  Change([&](server::Player& player) {
    // Level 13 of the area opens journey 113, and taking equip1 away keeps the hero weak enough to
    // lose.
    player.areas[0].level = 13;
    player.heroes[0].equip1 = {};
  });
  guest.Ask<Response_Explore_Start>(Party({hero}, 113));
  SetTime(150);
  auto home = ComeHome();
  EXPECT_EQ(home.resultState, 1);
  EXPECT_THAT(home.rewardList, IsEmpty());
  EXPECT_EQ(home.exploreGroupData.exp, 0);
  EXPECT_EQ(home.heroInfo[0].level, 1);
  EXPECT_EQ(home.heroInfo[0].currentState, int(ERoleState::Resting));
}

TEST_F(Expeditions, TalentsDoWhatTheySay) {
  int hero = AddHero(30);
  auto goWith = [&](JourneyTalent effect) {
    const HeroTalentDataBase* talent = play.game->rules.talents.First(
        [&](const HeroTalentDataBase& one) { return one.entry1_type == int(effect); });
    // Experience and state are put back before each trip, so that the trips differ in the talent
    // alone. If no talent has the effect, id 0 means none.
    Change([&](server::Player& player) {
      player.heroes[0].talentId = talent ? talent->id : 0;
      player.heroes[0].exp = 0;
      player.heroes[0].currentState = int(ERoleState::Idle);
    });
    int seconds = guest.Ask<Response_Explore_Start>(Party({hero})).exploreSlot.exploreTotalTime;
    // now_ grows from call to call, so each trip begins when the last one was collected. 60
    // seconds cover the longest, which takes 57.
    SetTime(now_ += 60);
    HeroInfo back = ComeHome().heroInfo.at(0);
    return std::array{seconds, back.exp, back.stateEndTime - back.stateStartTime};
  };
  // Travel time, experience and length of rest. Each later line differs from this one in a single
  // number, the one its talent is for.
  EXPECT_THAT(goWith(JourneyTalent(0)), ElementsAre(57, 18, 20));
  EXPECT_THAT(goWith(JourneyTalent::Rest), ElementsAre(57, 18, 17));
  EXPECT_THAT(goWith(JourneyTalent::Experience), ElementsAre(57, 20, 20));
  EXPECT_THAT(goWith(JourneyTalent::Time), ElementsAre(49, 18, 20));
}

TEST_F(Expeditions, OnlyWhoMayCanLeave) {
  int hero = AddHero(30), other = AddHero(1);
  // Tire takes seconds, and 600 of them keep this hero from leaving at time 0.
  Change([&](server::Player& player) { server::Tire(player.heroes[1], 600, int(kNow)); });
  struct {
    Request_Explore_Start party;
    Refused why;
  } cases[]{{Party({}), Refused::kNotUnderstood},
            {Party({0, -1, 0}), Refused::kNotUnderstood},
            {Party({hero, hero}), Refused::kNotUnderstood},
            {Party({hero, 0, 0, 0, 0, 0}), Refused::kNotUnderstood},
            {Party({other}), Refused::kNotNow},
            {Party({999}), Refused::kNotYours},
            {Party({hero}, kWoods, 2), Refused::kLowLevel},
            {Party({hero}, kWoods, 4), Refused::kNotUnderstood},
            {Party({hero}, kWolf, 4), Refused::kLowLevel},
            {Party({hero}, 112), Refused::kLowLevel},
            {Party({hero}, 211), Refused::kNotYours},
            {Party({hero}, 7), Refused::kNotYours}};
  // A refused party may tie up neither hero nor slot, for the departure at the end needs both.
  for (auto& [party, why] : cases)
    EXPECT_EQ(guest.Try(party), why) << party.exploreId << ' ' << party.exploreType << ' '
                                     << testing::PrintToString(party.heroInfoUIds);
  auto boosted = Party({hero});
  boosted.useItemId = kOil;
  EXPECT_EQ(guest.Try(boosted), Refused::kNoMoney);
  // Fangs are an item but do not speed up a journey, hence another reason than for the missing
  // oil.
  boosted.useItemId = kFangs;
  EXPECT_EQ(guest.Try(boosted), Refused::kNotYours);
  boosted.useItemId = kOil;
  Change([](server::Player& player) { player.items[kOil] = 1; });
  EXPECT_EQ(guest.Ask<Response_Explore_Start>(boosted).exploreSlot.exploreTotalTime, 46);
  EXPECT_EQ(Has(kOil), 0);
}

TEST_F(Expeditions, NobodyStaysOnAJourneyThatIsNoMore) {
  int hero = AddHero(30);
  Change([](server::Player& player) { player.items[kOil] = 1; });
  auto party = Party({hero});
  party.useItemId = kOil;
  guest.Ask<Response_Explore_Start>(party);
  constexpr int kDropped = 999;
  // The rules have no journey 999. After the restart hero and slot have to be free again and the
  // oil spent at the start given back, or the hero would stay away for good.
  Change([](server::Player& player) { player.expeditions[0].slot.exploreId = kDropped; });
  play.Restart();
  guest.LogIn();
  EXPECT_EQ(guest.Ask<Response_Hero_Data>(Request_Hero_Data()).heroList[0].currentState,
            int(ERoleState::Idle));
  EXPECT_EQ(Has(kOil), 1) << "it has not helped anybody";
  EXPECT_EQ(guest.Try(Party({hero})), Guest::kGood);
}

TEST_F(Expeditions, ABossComesBackAfterAWhile) {
  int hero = AddHero(30);
  Change([](server::Player& player) {
    player.areas[0].level = 4;
    player.data.gem = 1000;
  });
  // The state reads 1 while the boss can be challenged, 2 while a party is on its way, 4 when the
  // party is ready to collect, and 3 while the boss is away.
  EXPECT_EQ(Area().bossExploreState, 1);
  guest.Ask<Response_Explore_Start>(Party({hero}, kWolf, 4));
  EXPECT_EQ(Area().bossExploreState, 2);
  EXPECT_GT(Area().bossRemainTime, 0);
  auto now = guest.Ask<Response_Explore_Immediately>(Of(&Request_Explore_Immediately::slotId, 1));
  EXPECT_EQ(now.exploreSlot.exploreState, 2);
  EXPECT_LT(guest.Record().data.gem, 1000);
  ASSERT_THAT(Guest::Among<Response_Hero_Change>(guest.later), SizeIs(1)) << "after the answer that says why";
  EXPECT_EQ(Area().bossExploreState, 4);
  auto home = ComeHome();
  EXPECT_GE(home.rewardList.size(), 5u) << "three materials, boxes, and the VIPs' own";
  EXPECT_LE(home.rewardList.size(), 6u);
  EXPECT_EQ(Area().bossExploreState, 3);
  // The clock still stands at 0. At 60 seconds the boss is away, and at exactly 360 he is back.
  EXPECT_EQ(Area().bossRemainTime, 360);
  SetTime(60);
  EXPECT_EQ(guest.Try(Party({hero}, kWolf, 4)), Refused::kNotNow) << "the boss is not there";
  SetTime(360);
  EXPECT_EQ(Area().bossExploreState, 1);
}

TEST_F(Expeditions, WhatDoesNotFitIsSold) {
  int hero = AddHero(30);
  Change([](server::Player& player) {
    player.data.pileLimit = 50;
    // The pile is at its limit, so all new fangs are sold for 10 gold each: 3 of them would give
    // 30. That is part of getMoney, and the count stays at 50.
    player.items[kFangs] = 50;
  });
  guest.Ask<Response_Explore_Start>(Party({hero}));
  SetTime(60);
  int64_t gold = guest.Record().data.gold;
  auto home = ComeHome();
  EXPECT_EQ(home.rewardList[0].recycledCount1, 0);
  EXPECT_EQ(home.rewardList[0].recycledCount2, home.rewardList[0].count * 10);
  EXPECT_EQ(guest.Record().data.gold, gold + home.getMoney);
  EXPECT_EQ(Has(kFangs), 50);
}

TEST_F(Expeditions, MorePlacesAndAreasArePaidFor) {
  Change([](server::Player& player) { player.data.gold = 10'000; });
  auto slot = Request_Explore_BuySlot();
  EXPECT_EQ(guest.Try(slot), Refused::kLowLevel);
  auto mine = Of(&Request_Explore_Unlock::group, 2);
  EXPECT_EQ(guest.Try(mine), Refused::kLowLevel);
  // Level 8 and area level 7 lift both refusals; the gold was there before.
  Change([](server::Player& player) {
    player.data.level = 8;
    player.areas[0].level = 7;
  });
  EXPECT_EQ(guest.Ask<Response_Explore_BuySlot>(slot).exploreSlot.slotId, 2);
  int64_t left = 10'000 - play.game->rules.slotPrices.Find(402)->money;
  EXPECT_EQ(guest.Record().data.gold, left);
  EXPECT_EQ(guest.Ask<Response_Explore_Unlock>(mine).exploreGroupData.groupState, 2);
  EXPECT_EQ(guest.Record().data.gold, left - play.game->rules.areaLevels.Find(201)->unlock_gold);
  EXPECT_EQ(guest.Try(mine), Refused::kNotNow);
  EXPECT_EQ(Area(2).level, 1);
}

}  // namespace
