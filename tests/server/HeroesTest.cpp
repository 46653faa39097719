/*
 * Follows heroes from the tavern to their dismissal: hired, named, dressed, taught, changed in
 * profession, tired out, healed and exchanged. The fixture gives each test a fresh game and one
 * guest who is logged in at the fixed time kNow. A test sends requests through the guest and
 * checks the reply, the pushes around it or the stored record. What would take long to earn is
 * written straight into the record by Change. Some tests ask no player at all and hold the rule
 * tables to account instead.
 */
#include "client/config/WorldPar.h"
#include "client/messages/DeveloperMessages.h"
#include "client/messages/HeroMessages.h"
#include "client/messages/HeroSlots.h"
#include "engine/base/Clock.h"
#include "server/Bag.h"
#include "server/Heroes.h"
#include "server/Town.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

// In milliseconds. Times inside a player's record, such as nextRecruitTime, are in seconds, hence
// the kNow / 1000 further down.
constexpr int64_t kNow = 1'800'000'000'000, kHour = 3'600'000;
// Ids from the game's tables. kNotes, kNotes + 1 and kScroll are neighbours, 100001 to 100003, and
// the test of returned experience adds up the worth of these three.
constexpr int kIronSword = 201021, kHuntingBow = 203021, kSoup = 150002, kNotes = 100001, kScroll = 100003,
              kMercenary = 1001, kKnight = 2001;

class Heroes : public testing::Test {
 protected:
  // `play` and `guest` are already built when this body runs, so the game starts before the time
  // is set. The login is the first request that happens at kNow.
  Heroes() {
    Clock::SetWall(kNow);
    guest.LogIn();
  }
  // The clock belongs to the whole test program; a time left standing would reach into the next
  // test.
  ~Heroes() override { Clock::Reset(); }

  // As if he had done it himself.
  void Change(const std::function<void(server::Player&)>& change) {
    // Record() gives only a const view of the server's state, so the change is made on a copy and
    // handed back as a whole. Call Record() again afterwards instead of keeping an older
    // reference.
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  // A mercenary with a sword, and what the tests need.
  HeroInfo AddHero(int aptitude = 30) {
    // The uid comes from the record's own counter, inside the change. As `hero` is captured by
    // reference, the returned copy carries the same uid.
    HeroInfo hero = server::AnyHero(kMercenary, aptitude, play.game->rules);
    Change([&](server::Player& player) {
      hero.heroUid = ++player.lastHeroUid;
      // Slots, gold and gems are set, not added: a second call also makes up for what was spent in
      // between.
      player.heroSlots = 12;
      player.heroes.push_back(hero);
      player.data.gold = player.data.gem = 100'000;
    });
    return hero;
  }
  // Asks the server instead of reading the record, so the answer reflects the time that has
  // passed. The question replaces guest.pushes and guest.later; read those first.
  HeroInfo Hero(int uid) {
    for (const HeroInfo& hero : guest.Ask<Response_Hero_Data>(Request_Hero_Data()).heroList)
      if (hero.heroUid == uid) return hero;
    // Nobody by that uid: the empty HeroInfo has heroUid 0, which the test of the dismissal relies
    // on.
    return {};
  }
  // Counts what lies in the bag, over all stacks of that id. A piece that a hero wears is not
  // among them.
  int Pieces(int equipId) {
    int count = 0;
    for (const BagEquip& stack : guest.Record().equips) count += stack.equipId == equipId ? stack.count : 0;
    return count;
  }
  // onOrOff is 0 to put the piece on and 1 to take it off. The tests name a piece by its equip id
  // as text.
  Refused Dress(int uid, int slot, int onOrOff, const std::string& piece) {
    Request_Hero_Equip request;
    request.heroUid = uid;
    request.equipField = slot;
    request.onOrOff = onOrOff;
    request.equipUid = piece;
    return guest.Try(request);
  }

  // Must stand before `guest`, which keeps a reference to it.
  Play play;
  Guest guest{play};
};

TEST_F(Heroes, TheFirstOneComesForNothing) {
  Request_Hero_Buy hire;
  // The tavern has no list before the first refresh, and that one costs nothing.
  EXPECT_EQ(guest.Try(hire), Refused::kNotYours) << "nobody is there yet";
  EXPECT_EQ(guest.Ask<Response_Hero_BuyList>(Request_Hero_BuyList()).refreshCostValue, 0);
  guest.Ask<Response_Hero_BuyListRefresh>(Request_Hero_BuyListRefresh());
  // The new list is sent ahead of the answer and so lies in `pushes`. After a hiring it follows
  // the answer and lies in `later`.
  auto lists = guest.Pushed<Response_Hero_BuyList>();
  ASSERT_THAT(lists, SizeIs(1));
  ASSERT_THAT(lists[0].enlistHeroList, SizeIs(4));
  EXPECT_GT(lists[0].nextRefreshTime, 0);
  EXPECT_EQ(guest.Try(Request_Hero_BuyListRefresh()), Refused::kNotNow) << "the next one costs gems";

  int64_t gold = guest.Record().data.gold;
  hire.heroIndex = 2;
  hire.costType = int(EGoldOrGem::Gold);
  HeroInfo hero = guest.Ask<Response_Hero_Buy>(hire).newHero;
  auto after = Guest::Among<Response_Hero_BuyList>(guest.later);
  ASSERT_THAT(after, SizeIs(1)) << "where the tavern is closed, no card turns";
  EXPECT_EQ(after[0].enlistHeroList.at(size_t(hire.heroIndex)).recruitState, 1);
  EXPECT_EQ(hero.heroUid, 10101);
  EXPECT_EQ(hero.heroId, lists[0].enlistHeroList[2].heroId);
  EXPECT_EQ(hero.aptitude, lists[0].enlistHeroList[2].aptitude);
  EXPECT_NE(hero.equip1.equipId, 0);
  EXPECT_FALSE(hero.nickName.empty());
  EXPECT_GT(hero.fightPoint, 0);
  // The first hero is free; the second, further down, has to lower the gold.
  EXPECT_EQ(guest.Record().data.gold, gold);
  EXPECT_EQ(guest.Try(hire), Refused::kNotNow) << "he is hired";
  hire.heroIndex = 1;
  // With enough gold the refusal can only come from the missing slot. It must leave the gold
  // untouched.
  Change([](server::Player& player) { player.data.gold = 100'000; });
  EXPECT_EQ(guest.Try(hire), Refused::kNoRoom);
  EXPECT_EQ(guest.Record().data.gold, 100'000);

  Request_Hero_FieldUnlock slot;
  EXPECT_EQ(guest.Try(slot), Refused::kLowLevel);
  slot.useGem = 1;
  EXPECT_EQ(guest.Ask<Response_Hero_FieldUnlock>(slot).heroFieldLimit, 2);
  EXPECT_EQ(guest.Try(hire), Guest::kGood);
  EXPECT_LT(guest.Record().data.gold, 100'000);

  // Card 0 was never hired, so only the age of the list can be the reason for this refusal.
  Clock::SetWall(kNow + 24 * kHour);
  hire.heroIndex = 0;
  EXPECT_EQ(guest.Try(hire), Refused::kNotNow) << "the list has closed";
  // Both heroes must come back from the folder, as the restart throws the running game away.
  play.Restart();
  guest.LogIn();
  EXPECT_THAT(guest.Ask<Response_Hero_Data>(Request_Hero_Data()).heroList, SizeIs(2));
}

TEST_F(Heroes, HaveNamesAndLooksOfTheirOwn) {
  const auto names = play.game->rules.names.All();
  Change([&](server::Player& player) {
    // Starts at 1: the two names of row 0 are the only ones that no hero bears.
    for (size_t i = 1; i < names.size(); ++i)
      for (const std::string& name : {names[i]->male_name, names[i]->female_name})
        player.heroes.emplace_back().nickName = name;
    // The player bears this one, as his language has it.
    player.heroes[0].nickName = "";
    // This name has just been taken from heroes[0], so only the player bears it, and in
    // translation. Whoever picks a name has to see through that.
    player.data.nickName = play.game->translations.Say(names[1]->male_name, LanguageType::ENGLISH);
    // If both texts were the same, the test would say nothing about translations.
    EXPECT_NE(player.data.nickName, names[1]->male_name);
    // One slot more than there are heroes, or the hiring would be refused.
    player.heroSlots = int(player.heroes.size()) + 1;
  });
  guest.Ask<Response_Hero_BuyListRefresh>(Request_Hero_BuyListRefresh());
  EXPECT_THAT(guest.Ask<Response_Hero_Buy>(Request_Hero_Buy()).newHero.nickName,
              testing::AnyOf(names[0]->male_name, names[0]->female_name));
  RoleDress keeper = guest.Record().data.userDress;
  // A hundred draws, since a single one could differ from the keeper's hair by luck.
  for (int i = 0; i < 100; ++i)
    EXPECT_NE(server::AnyHero(kMercenary, 30, play.game->rules, {keeper}).roleDress.hair, keeper.hair);
}

// What the button says is what he pays.
TEST_F(Heroes, HigherLevelsHearThatOthersCostMore) {
  // The house rules are handed over when a game is made, so the change needs a restart, and the
  // guest a new login.
  play.house.takesCommands = true;
  play.Restart();
  guest.LogIn();
  guest.Ask<Response_Hero_BuyListRefresh>(Request_Hero_BuyListRefresh());
  Request_Gm_Command rise;
  rise.command = "level 10";
  guest.Ask<Response_Gm_Command>(rise);
  // Rising in level pushes the list again, with the price that counts from now on.
  auto lists = guest.Pushed<Response_Hero_BuyList>();
  ASSERT_THAT(lists, SizeIs(1));
  int64_t gems = guest.Record().data.gem;
  Request_Hero_BuyListRefresh others;
  others.refreshCostType = lists[0].refreshCostType;
  // The next free change is a minute away, so this one has to be paid.
  Change([](server::Player& player) { player.nextRecruitTime = int(kNow / 1000) + 60; });
  guest.Ask<Response_Hero_BuyListRefresh>(others);
  // A full hour counts from the paid change, not the 60 seconds that were left.
  EXPECT_EQ(guest.Pushed<Response_Hero_BuyList>().at(0).nextRefreshTime, 3600)
      << "paid for, and gone at once";
  // The price is the one announced before the purchase, to the gem.
  EXPECT_EQ(guest.Record().data.gem, gems - lists[0].refreshCostValue);
}

// As often as the player reads; one change of eleven brings an SR for certain.
TEST_F(Heroes, RaritiesComeAsOftenAsPromised) {
  // Lists go in rounds of eleven: i = 0 to 9 show the counts 1 to 10, i = 10 is the sure one and
  // shows 0, i = 11 shows 1 again. An SR that comes by luck in between does not reset the count.
  constexpr int kSureAfter = 10;
  const server::Rules& rules = play.game->rules;
  // Rarities run from 1 to 4, so place 0 stays unused.
  std::array<int, 5> seen{};
  int recruits = 0, luckless = 0;
  for (int i = 0; i < 2500; ++i) {
    // Makes each change due and free.
    Change([](server::Player& player) { player.nextRecruitTime = 0; });
    guest.Ask<Response_Hero_BuyListRefresh>(Request_Hero_BuyListRefresh());
    auto list = guest.Pushed<Response_Hero_BuyList>().at(0);
    bool isSure = i % (kSureAfter + 1) == kSureAfter;
    EXPECT_EQ(list.recruitRefreshCount, isSure ? 0 : i % (kSureAfter + 1) + 1);
    int best = 0;
    for (const EnlistHeroInfo& card : list.enlistHeroList) {
      int rarity = server::HeroRarity(card.aptitude, rules);
      best = std::max(best, rarity);
      // Cards of a sure list don't follow the plain chances and would spoil the statistics.
      if (isSure) continue;
      ++seen[size_t(rarity)];
      ++recruits;
    }
    // Rarity 3 is the SR; a sure list whose best card is below that breaks the promise.
    luckless += isSure && best < 3;
  }
  EXPECT_EQ(luckless, 0);
  for (int rarity = 1; rarity <= 4; ++rarity) {
    // The tables keep the four chances one after the other, in thousandths.
    double promised = rules.Parameter(Par::RecruitChance + (rarity - 1)) / 1000;
    // Allows about four standard deviations. With four cards a list, 2273 lists give 9092
    // recruits; a promised 0.1 may then miss by 4 * sqrt(0.1 / 9092), about 0.013. Play seeds the
    // chance with 1, so the same code draws the same cards.
    EXPECT_NEAR(double(seen[size_t(rarity)]) / recruits, promised, 4 * std::sqrt(promised / recruits))
        << rarity;
  }
}

// A talent for pistols is worth nothing to who never holds one, and one for rogues nothing to a sage.
TEST_F(Heroes, CanUseTheirTalents) {
  const server::Rules& rules = play.game->rules;
  for (const HeroProfessionConfigData* profession : rules.professions.All())
    for (int rarity = 1; rarity <= 4; ++rarity)
      for (int i = 0; i < 10; ++i) {
        // Takes the lowest aptitude that still belongs to the rarity.
        HeroInfo hero = server::AnyHero(profession->id, server::AptitudesOf(rarity, rules).first, rules);
        const HeroTalentDataBase* talent = rules.talents.Find(hero.talentId);
        ASSERT_TRUE(talent) << profession->id << ' ' << rarity;
        EXPECT_EQ(talent->quality, rarity + 1);
        if (auto ring = talent->GetRingVal()) EXPECT_EQ(ring->GetRingHeroType(), profession->type);
        // Effects 26 to 48 stand for kinds of equipment 1 to 23: effect 26 asks for kind 1, effect
        // 48 for kind 23. Others are not checked here.
        for (int effect : {talent->entry1_type, talent->entry3_type})
          if (effect >= 26 && effect <= 48)
            EXPECT_TRUE(profession->ContainsEquipSubType(effect - 25)) << talent->name;
      }
}

TEST_F(Heroes, WearWhatSuitsThem) {
  int uid = AddHero().heroUid;
  // He owns both pieces, so a refusal below is about the slot or his profession.
  Change([&](server::Player& player) {
    for (int piece : {kIronSword, kHuntingBow}) server::GiveEquip(player, piece, 1, 0, play.game->rules);
  });
  // A new hero may come with a weapon, perhaps this very sword; the counts below allow for both.
  int swords = Pieces(kIronSword), worn = Hero(uid).equip1.equipId;
  EXPECT_EQ(Dress(uid, 1, 0, "no such piece"), Refused::kNotYours);
  EXPECT_EQ(Dress(uid, 7, 0, ToText(kIronSword)), Refused::kNotUnderstood);
  EXPECT_EQ(Dress(uid, 2, 0, ToText(kIronSword)), Refused::kNotNow) << "not on his body";
  EXPECT_EQ(Dress(uid, 1, 0, ToText(kHuntingBow)), Refused::kNotNow) << "he is no hunter";
  EXPECT_EQ(Dress(uid, 1, 0, ToText(kIronSword)), Guest::kGood);
  EXPECT_EQ(Hero(uid).equip1.equipId, kIronSword);
  // One sword leaves the bag and the old weapon returns to it. If that was an iron sword too, the
  // count stays the same.
  EXPECT_EQ(Pieces(kIronSword), swords - (worn != kIronSword));
  // Taking off names the piece as well: what he doesn't wear can't be taken from him, nor the same
  // sword twice.
  EXPECT_EQ(Dress(uid, 1, 1, ToText(kHuntingBow)), Refused::kNotYours);
  EXPECT_EQ(Dress(uid, 1, 1, ToText(kIronSword)), Guest::kGood);
  EXPECT_EQ(Dress(uid, 1, 1, ToText(kIronSword)), Refused::kNotYours);
  EXPECT_EQ(Hero(uid).equip1.equipId, 0);
  EXPECT_EQ(Pieces(kIronSword), swords + (worn == kIronSword));
}

TEST_F(Heroes, GrowAndChangeTheirProfession) {
  int uid = AddHero().heroUid;
  Change([](server::Player& player) {
    player.items[kNotes] = 1;
    player.items[kScroll] = 9;
  });
  Request_Hero_UseItem card;
  card.itemId = kNotes;
  card.heroId = uid;
  // Goes to Take directly because the order of messages matters here: the last one is not the
  // answer itself but command 10599.
  auto answer = play.game->Take(guest.session, guest.TextOf(card));
  EXPECT_EQ(ReadResponse(answer.messages.back())->GetCMD(), 10599) << "after the answer that says why";
  // From level 1, 50 + 60 + 75 = 185 points bring him to level 4, and 200 - 185 = 15 remain.
  EXPECT_EQ(Hero(uid).level, 4) << "50, 60 and 75 of 200 points";
  EXPECT_EQ(Hero(uid).exp, 15);
  EXPECT_EQ(guest.Try(card), Refused::kNoMoney);

  Request_Hero_Transfer transfer;
  transfer.heroUid = uid;
  transfer.targetHeroId = kKnight;
  EXPECT_EQ(guest.Try(transfer), Refused::kLowLevel);
  card.itemId = kScroll;
  // The building sets how high heroes can rise; without it the scrolls would not bring him to
  // level 15.
  Change([](server::Player& player) { player.town.push_back({CityBuildingId::Heroes, 20}); });
  while (Hero(uid).level < 15) ASSERT_EQ(guest.Try(card), Guest::kGood);
  EXPECT_EQ(guest.Try(transfer), Refused::kNoMoney) << "no badges";
  // Gives exactly what the table asks for, so the missing badges were the only obstacle.
  Change([&](server::Player& player) {
    for (auto& need : play.game->rules.professions.Find(kKnight)->GetHeroProfessionNeedMatDatas())
      player.items[need.itemId] = need.needItemCount;
  });
  HeroInfo before = Hero(uid);
  HeroInfo knight = guest.Ask<Response_Hero_Transfer>(transfer).hero;
  EXPECT_EQ(knight.heroId, kKnight);
  const auto& wardrobe = play.game->rules.professions.Find(kKnight)->dress_b;
  EXPECT_TRUE(std::ranges::count(wardrobe, knight.roleDress.upper)) << "he does not look like a knight";
  EXPECT_EQ(knight.roleDress.hair, before.roleDress.hair);
  EXPECT_GT(knight.fightPoint, before.fightPoint);
  EXPECT_EQ(guest.Try(transfer), Refused::kNotYours) << "he is one already";

  // All comes back when he goes, and what he wore.
  int weapon = knight.equip1.equipId, pieces = Pieces(weapon), scrolls = guest.Record().items.at(kScroll);
  Request_Hero_Fire farewell;
  farewell.heroUid = uid;
  guest.Ask<Response_Hero_Fire>(farewell);
  // What he wore returns to the bag, and his experience returns as cards.
  EXPECT_EQ(Pieces(weapon), pieces + 1);
  EXPECT_GT(guest.Record().items.at(kNotes) + guest.Record().items.at(kScroll), scrolls);
  EXPECT_EQ(guest.Record().items.at(110001), 3);
  EXPECT_EQ(Hero(uid).heroUid, 0);
  EXPECT_EQ(guest.Try(farewell), Refused::kNotYours);
}

TEST_F(Heroes, GiveBackTheExperienceThatIsTooMuch) {
  HeroInfo hero = AddHero();
  const server::Rules& rules = play.game->rules;
  // The highest level that the building allows at present.
  int last = int(server::EffectOf(guest.Record(), CityBuildingId::Heroes, rules));
  auto needed = [&](int level) {
    return rules.heroLevels.Find(level)->getExp(server::HeroRarity(hero.aptitude, rules));
  };
  // One level below the limit with no points, so a single scroll leads beyond it.
  Change([&](server::Player& player) {
    player.heroes.back().level = last - 1;
    player.heroes.back().exp = 0;
    player.items[kScroll] = 1;
  });
  Request_Hero_UseItem card;
  card.itemId = kScroll;
  card.heroId = hero.heroUid;
  ASSERT_EQ(guest.Try(card), Guest::kGood);
  EXPECT_EQ(Hero(hero.heroUid).level, last);
  // Works on a copy of the items, as the lookup adds a zero for a card he doesn't have.
  auto worth = [&](int item) {
    auto items = guest.Record().items;
    return int64_t(items[item]) * rules.items.Find(item)->effect;
  };
  // The scroll pays for the step to `last` and fills up the one after it, which he can't take yet.
  // The rest is to be given back.
  int64_t rest = rules.items.Find(kScroll)->effect - needed(last) - needed(last + 1);
  int64_t smallest = rules.items.Find(kNotes)->effect;
  // With a smaller rest nothing would come back and the next check would compare zeros.
  ASSERT_GT(rest, smallest);
  // Cards come back only whole: with notes worth 200, a rest of 730 would return 600.
  EXPECT_EQ(worth(kNotes) + worth(kNotes + 1) + worth(kScroll), rest / smallest * smallest);
}

TEST_F(Heroes, RestAndGetTheirSwordsBack) {
  int tired = AddHero().heroUid, other = AddHero().heroUid;
  Request_Hero_Recover heal;
  heal.heroUid = tired;
  heal.costType = int(EGoldOrGem::Gem);
  EXPECT_EQ(guest.Try(heal), Refused::kNotNow) << "nobody pays for nothing";
  Change([&](server::Player& player) {
    for (HeroInfo& hero : player.heroes) server::Tire(hero, 600, int(kNow / 1000));
    // heroes[0] is `tired`, the first one added. The piece in slot 1 moves to brokenEquip and
    // leaves the slot empty.
    server::Break(player.heroes[0], 1);
    player.items[kSoup] = 1;
  });
  int sword = Hero(tired).brokenEquip.equipId;
  EXPECT_EQ(Hero(tired).stateRemainTime, 600);
  EXPECT_EQ(Hero(tired).equip1.equipId, 0);
  heal.costType = int(EGoldOrGem::Item1);
  EXPECT_EQ(guest.Try(heal), Guest::kGood);
  EXPECT_EQ(Hero(tired).currentState, int(ERoleState::Idle));
  EXPECT_EQ(Hero(other).currentState, int(ERoleState::Resting));
  // Uid 0 means all heroes at once, for which the single soup was not the price.
  heal.heroUid = 0;
  EXPECT_EQ(guest.Try(heal), Refused::kNoMoney) << "that takes a feast";
  // An hour is longer than the 600 seconds he had to rest.
  Clock::SetWall(kNow + kHour);
  EXPECT_EQ(Hero(other).currentState, int(ERoleState::Idle)) << "time heals too";

  Request_Hero_FixBrokenEquip repair;
  repair.heroUid = tired;
  repair.costType = 25;
  EXPECT_EQ(guest.Try(repair), Refused::kNoMoney);
  repair.costType = 1;
  EXPECT_EQ(guest.Try(repair), Refused::kNotYours) << "gold is for VIPs";
  repair.costType = 2;
  EXPECT_EQ(guest.Ask<Response_Hero_FixBrokenEquip>(repair).heroInfo.equip1.equipId, sword);
  // Nothing is broken any more, so there is nothing to pay for.
  EXPECT_EQ(guest.Try(repair), Refused::kNotNow);
}

TEST_F(Heroes, FamousOnesComeInTurn) {
  AddHero();
  auto states = [this] {
    std::vector<int> all;
    for (auto& offer : guest.Ask<Response_Hero_ExchangeList>(Request_Hero_ExchangeList()).exchangeHeroList)
      all.push_back(offer.exchangeState);
    return all;
  };
  // 1 is still closed, 2 can be taken, 3 has been taken. Taking one opens the next.
  EXPECT_THAT(states(), ElementsAre(2, 1, 1, 1, 1, 1));
  Request_Hero_Exchange take;
  take.id = 2;
  EXPECT_EQ(guest.Try(take), Refused::kNotNow);
  take.id = 1;
  // State 2 only says that it is his turn; the level is checked when he is taken.
  EXPECT_EQ(guest.Try(take), Refused::kLowLevel);
  Change([](server::Player& player) { player.data.level = 5; });
  guest.Ask<Response_Hero_Exchange>(take);
  EXPECT_THAT(guest.Pushed<Response_Hero_Buy>(), SizeIs(1)) << "he is welcomed";
  EXPECT_THAT(states(), ElementsAre(3, 2, 1, 1, 1, 1));
  EXPECT_EQ(guest.Try(take), Refused::kNotNow);
}

TEST_F(Heroes, FamousOnesAreBetterThanAnybodyInTheTavernForThatGold) {
  const server::Rules& rules = play.game->rules;
  for (const server::ExchangeRow* famous : rules.exchangeHeroes.All()) {
    const server::RecruitRow* prices = nullptr;
    // Keeps the last row that his level reaches, so the rows have to come in rising order of
    // level.
    for (const server::RecruitRow* row : rules.recruits.All())
      if (row->level <= famous->level) prices = row;
    ASSERT_TRUE(prices);
    int rarity = 0;
    // The prices stand in the order of the rarities 1 to 4. Rarity is counted up in the first half
    // of the `if`, so it keeps step even when a price is too high. Gold that pays for an SR must
    // buy more than the best aptitude of rarities 1, 2 and 3.
    for (int64_t gold : {prices->gold_n, prices->gold_r, prices->gold_sr, prices->gold_ssr})
      if (++rarity; gold <= famous->gold)
        EXPECT_GT(famous->aptitude, server::AptitudesOf(rarity, rules).second) << famous->id;
  }
}

}  // namespace
