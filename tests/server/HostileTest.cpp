/*
 * Sends the server what no proper client would: random, damaged, repeated and oversized requests,
 * broken tables and records, and connections that never get on. Some tests hand request texts
 * straight to Game::Take and compare the player's record before and after; those on OverHttp go
 * through real sockets. Each Play empties and uses the same folder, so there can be only one at a
 * time. Clock and log level belong to the whole program, and a test that changes them sets them
 * back at its end.
 */
#include <sys/ioctl.h>

#include "client/messages/ActivityMessages.h"
#include "client/messages/DesignMessages.h"
#include "client/messages/DeveloperMessages.h"
#include "client/messages/GuideMessages.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/HeroSlots.h"
#include "client/messages/MarketMessages.h"
#include "client/messages/MsgObjectFactory.h"
#include "client/messages/ShopperMessages.h"
#include "client/messages/UnionMessages.h"
#include "client/messages/UserMessages.h"
#include "engine/base/Bytes.h"
#include "engine/base/Clock.h"
#include "engine/net/HttpConnection.h"
#include "engine/reflect/Json.h"
#include "server/Bag.h"
#include "server/Heroes.h"
#include "server/Rescue.h"
#include "tests/server/Guest.h"
#include "tests/server/Visitor.h"
#include "tests/Troublemaker.h"

using namespace servertest;

namespace {

// Finds the requests by reflection, so a new class with a wCmd constant that derives from
// HttpMsgRqstBase takes part by itself.
std::vector<const TypeInfo*> RequestClasses() {
  std::vector<const TypeInfo*> classes;
  for (const TypeInfo* type : AllTypes())
    if (type->FindConstant("wCmd") && type->Is(InfoOf<HttpMsgRqstBase>())) classes.push_back(type);
  return classes;
}

// Heroes whom the requests can mean.
void AddHeroes(Play& play, server::Player player) {
  // `player` is a copy and becomes the record only with the last two calls. The uids 1 to 3 are
  // the ones that the examples further down name in heroInfoUIds.
  constexpr int kMercenary = 1001, kAptitude = 50;
  player.heroSlots = 6;
  for (int uid : {1, 2, 3}) {
    player.heroes.push_back(server::AnyHero(kMercenary, kAptitude, play.game->rules));
    player.heroes.back().heroUid = uid;
  }
  play.game->accounts.Save(player);
  play.game->accounts.Replace(player);
}

// What must hold for a record after whatever request: no amount below zero, no more pieces set
// aside than he has, no more heroes than places.
void ExpectSound(const server::Player& player) {
  const UserData& data = player.data;
  // The casts give the list one type, as the fields differ in width.
  for (int64_t amount : {data.gold, int64_t(data.gem), int64_t(data.energy), int64_t(data.drawing)})
    EXPECT_GE(amount, 0);
  for (auto& [id, count] : player.items) EXPECT_GE(count, 0) << id;
  for (const BagEquip& equip : player.equips) {
    EXPECT_GE(equip.onShelfCount, 0) << equip.equipUid;
    EXPECT_GE(server::FreeCount(equip), 0) << equip.equipUid;
  }
  EXPECT_LE(int(player.heroes.size()), player.heroSlots);
}

TEST(Hostile, NoRequestBreaksTheGame) {
  Clock::SetWall(1'800'000'000'000);
  SetLogLevel(LogKind::kError);
  Play play;
  WriteFile(play.saved / "server.json", "{\"takesCommands\": true}");
  Guest guest(play);
  guest.LogIn();
  AddHeroes(play, guest.Record());
  Troublemaker troublemaker;
  std::vector<const TypeInfo*> answered;
  for (const TypeInfo* type : RequestClasses()) {
    // Requests without a command on the server must be refused as not understood; only the others
    // go on to the rounds.
    if (server::Commands::Find(int(type->FindConstant("wCmd")->number))) {
      answered.push_back(type);
      continue;
    }
    auto answer = play.game->Take(guest.session, troublemaker.Write<HttpMsgRqstBase>(*type));
    EXPECT_EQ(ReadResponse(answer.messages.back())->errorCode, int(Refused::kNotUnderstood)) << type->name;
  }

  // Which requests went through at least once. The count at the end keeps the test from passing on
  // refusals alone: of 100 answered kinds, more than 40 must succeed.
  std::set<std::string> succeeded;
  // Ends with the first round that fails; later ones would only repeat the complaint.
  for (int round = 0; round < 100 && !testing::Test::HasFailure(); ++round) {
    // Time passes between the rounds, so that what one round begins can be finished in another.
    Clock::Step(600);
    for (const TypeInfo* type : answered) {
      std::string text = troublemaker.Write<HttpMsgRqstBase>(*type);
      SCOPED_TRACE(text.substr(0, 300));
      auto answer = play.game->Take(guest.session, text);
      auto reply = ReadResponse(answer.messages.back());
      ASSERT_TRUE(reply);
      if (!reply->errorCode) succeeded.insert(type->name);
      ExpectSound(guest.Record());
    }
  }
  // Nobody guesses an account of a platform.
  EXPECT_GT(succeeded.size(), answered.size() * 2 / 5) << "they came far enough to do harm";
  // What the random requests left behind has to be readable for a new game. There is no login
  // after it: the session must outlast the restart too.
  play.Restart();
  EXPECT_EQ(guest.Try(Request_User_Data()), Guest::kGood);
  Clock::Reset();
  SetLogLevel(LogKind::kInfo);
}

// What a player has of each kind, but for what comes by itself.
std::map<std::string, int64_t> BelongingsOf(const server::Player& player) {
  // Turns a record into one flat list of names and amounts, so that two moments can be compared
  // entry by entry.
  const UserData& data = player.data;
  std::map<std::string, int64_t> all{{"gold", data.gold},
                                     {"gems", data.gem},
                                     {"energy", data.energy},
                                     {"fragments", data.drawing},
                                     {"free names", player.freeNames},
                                     {"free heroes", player.freeUses.freeHeroBuyCount},
                                     {"free furniture", player.freeUses.freeDesignBuyCount},
                                     {"places for heroes", player.heroSlots},
                                     {"places for making", player.slots.size()},
                                     {"clothes", player.dresses.size()},
                                     {"shop", player.shop.shopLevel}};
  for (auto& [id, count] : player.items) all[Concat("item ", id)] += count;
  // Materials grow with time, which is no gain by a request. They have to be taken out after the
  // items were added, or they would be back.
  for (const OneProduction& material : player.materials) all.erase(Concat("item ", material.itemId));
  // Pieces in the bag and pieces worn by heroes share one entry, so dressing a hero neither gains
  // nor loses anything.
  for (const BagEquip& equip : player.equips) all[Concat("equip ", equip.equipId)] += equip.count;
  for (const OneFurniture& piece : player.furniture) ++all[Concat("furniture ", piece.furnitureId)];
  for (const OnePetInfo& pet : player.pets) ++all[Concat("pet ", pet.petId)];
  for (const WorkerInfo& worker : player.workers) ++all[Concat("worker ", worker.workerId)];
  for (const HeroInfo& hero : player.heroes) {
    // Heroes are told apart by uid, not by profession: a change of profession is no new hero.
    ++all[Concat("hero ", hero.heroUid)];
    // Adds 1 for a worn piece and 0 for an empty slot.
    for (const HeroEquip* worn : SlotsOf(hero)) all[Concat("equip ", worn->equipId)] += worn->equipId > 0;
  }
  return all;
}

// Every number that stands somewhere in a record: what a request about it can mean.
std::vector<int64_t> NumbersIn(std::string_view record) {
  constexpr const char* kDigits = "0123456789";
  // A set, so that a number which stands in many places counts once.
  std::set<int64_t> numbers;
  // Takes each run of digits, wherever it stands, inside texts as well; a minus sign is lost. From
  // `"uid":"70001","x":-5` come 5 and 70001.
  for (size_t end = 0, at; (at = record.find_first_of(kDigits, end)) != record.npos;) {
    // When the record ends in a digit, the search finds no end and the size takes its place.
    end = std::min(record.find_first_not_of(kDigits, at), record.size());
    // Runs that don't fit into an int are left out.
    if (auto number = ToNumber<int>(record.substr(at, end - at))) numbers.insert(*number);
  }
  return {numbers.begin(), numbers.end()};
}

// Thousands of requests from three who own a lot and share a union. Most of them make sense, a quarter are damaged on
// their way.
TEST(Hostile, NothingIsGainedForNothing) {
  // They give what was made, found, won, earned, paid or set out before.
  static const std::set<std::string> kGivers = {"Request_Equip_MakeEnd",
                                                "Request_Rubbish_Claimed",
                                                "Request_Explore_End",
                                                "Request_Explore_RewardVip",
                                                "Request_User_Lottery",
                                                "Request_User_LotteryTenth",
                                                "Request_Cumulative_Reward",
                                                "Request_Shopper_Chat",
                                                "Request_Shopper_Energy",
                                                "Request_User_BindingClaim",
                                                "Request_Achievement_Reward",
                                                "Request_AchievementRoad_Reward",
                                                "Request_Mail_Claimed",
                                                "Request_Activity_DailyGiftReward",
                                                "Request_DailyTask_Reward",
                                                "Request_Activity_Battle",
                                                "Request_Market_DealWith",
                                                "Request_Market_OffShelf",
                                                "Request_PiggyBank_Props",
                                                "Request_Pay_Balance",
                                                "Request_User_DailyBoxReward",
                                                "Request_User_MainTaskReward",
                                                "Request_Union_RewardUnionTask",
                                                "Request_Design_ShopFinish",
                                                "Request_Active_Reward",
                                                "Request_Design_ShopImmediately",
                                                "Request_User_CheckTriggerGuide",
                                                "Request_Activity_SevenDayReward",
                                                "Request_Activity_SevenDayListReward"};
  // What nobody finds by chance.
  static const std::pair<const char*, Troublemaker::Facts> kExamples[] = {
      {"Request_Explore_Start",
       {{"exploreId", "111"}, {"exploreType", "1"}, {"useItemId", "0"}, {"heroInfoUIds", "1"}}},
      {"Request_Market_ListedItems",
       {{"itemType", "1"}, {"itemId", "40101"}, {"itemNum", "2"}, {"buyOrSell", "0"}, {"unitPrice", "60"}}},
      {"Request_Market_ListedItems",
       {{"itemType", "0"},
        {"itemId", "201020"},
        {"itemQuality", "1"},
        {"itemNum", "1"},
        {"unitPrice", "70"}}},
      {"Request_Design_Buy", {{"designType", "7"}, {"furnitureId", "16001"}, {"x", "4"}, {"y", "9"}}},
      {"Request_Design_Upgrade", {{"designType", "7"}, {"uid", "70001"}}},
      {"Request_Design_Immediately", {{"designType", "7"}, {"uid", "70001"}}},
      {"Request_Design_Finish", {{"designType", "7"}, {"uid", "70001"}}},
      {"Request_Design_InStore", {{"designType", "7"}, {"uid", "70001"}}},
      {"Request_Hero_UseItem", {{"itemId", "100003"}, {"heroId", "1"}}},
      {"Request_Hero_UseItem", {{"itemId", "181001"}, {"heroId", "0"}}},
      {"Request_Union_SetNotice", {{"unionNotice", "Fresh bread at six"}}},
      {"Request_Union_SetHelp", {{"furnitureUid", "70001"}}},
      {"Request_Union_HelpMember", {{"helpAll", "1"}}},
      {"Request_Union_ScienceUpgrade", {{"type", "1"}}},
      {"Request_Activity_Battle", {{"heroInfoUIds", "1,2,3,0,0"}}},
      {"Request_AD_Start", {{"adType", "3"}}}};
  // The three guests take turns and every fourth round is damaged. As 3 and 4 share no factor,
  // each guest gets damaged rounds too: round 3 is the first guest's, round 7 the second's, round
  // 11 the third's.
  constexpr unsigned kRounds = 40;
  Clock::SetWall(1'800'000'000'000);
  SetLogLevel(LogKind::kException);
  Play play;
  Guest guests[] = {Guest(play, "one"), Guest(play, "another"), Guest(play, "a third")};
  // Commands are allowed for just this one request. With the second file they are off again, or a
  // random command in the rounds below could hand out gold for nothing.
  auto order = [&](Guest& guest, const std::string& command) {
    WriteFile(play.saved / "server.json", "{\"takesCommands\": true}");
    Request_Gm_Command request;
    request.command = command;
    EXPECT_EQ(guest.Try(request), Guest::kGood) << command;
    WriteFile(play.saved / "server.json", "{\"sells\": true}");
  };
  for (Guest& guest : guests) {
    guest.LogIn();
    // The heroes come before the commands, which then build on a record that has them.
    AddHeroes(play, guest.Record());
    for (const char* command :
         {"level 30", "gold 90000000", "gem 90000", "energy 500", "heroes 20", "save 90000000", "town 2000 9",
          "item 181001 9", "item 40101 90", "item 100003 9", "item 50001 9", "item 60001 9", "equip 201021 9",
          "equip 201022 9"})
      order(guest, command);
  }
  Troublemaker troublemaker;
  for (auto& [type, facts] : kExamples) troublemaker.Learn(type, facts);
  // Makes all three guests known as targets, so that requests about members of a union can hit a
  // real one.
  for (const Guest& guest : guests)
    for (const char* type : {"Request_Union_SetUserRole", "Request_Union_KickOut", "Request_Union_Impeach"})
      troublemaker.Learn(type, {{"targetId", guest.Record().userId},
                                {"userId", guest.Record().userId},
                                {"unionJob", ToText(int(EUnionJob::Manager))}});
  // Shared by all guests and without an id at first. So the first guest is refused and founds a
  // union; its id then stays here for the ones who follow.
  Request_Union_Enter entering;
  int unions = 0;
  // Who is in no union enters the latest one, or founds another.
  auto join = [&](Guest& guest) {
    if (guest.Try(entering) != Guest::kGood) {
      Request_Union_Create founding;
      founding.unionName = Concat("Shift ", ++unions);
      founding.enterLevel = 1;
      entering.unionId = guest.Ask<Response_Union_Create>(founding).unionData.unionId;
      // Fills the new union's funds, so that requests which spend them can succeed.
      order(guest, "funds 90000");
    }
    // Joining has changed the record, so the caller gets the new text to compare with.
    return ToJsonText(guest.Record());
  };
  std::vector<const TypeInfo*> answered = RequestClasses();
  // Leaves only requests that the server has a command for.
  std::erase_if(answered, [](const TypeInfo* type) {
    return !server::Commands::Find(int(type->FindConstant("wCmd")->number));
  });
  // They need others before them, so they come more often.
  const std::set<std::string> deep = {
      "Request_Activity_Battle",  "Request_AD_Start",           "Request_AD_End",
      "Request_PiggyBank_Props",  "Request_Market_ListedItems", "Request_Market_OffShelf",
      "Request_Union_SetUserRole"};
  // Twelve more of each, which makes thirteen in a round, spread out by the shuffle.
  for (const std::string& name : deep) answered.insert(answered.end(), 12, FindType(name));
  std::set<std::string> succeeded;
  for (unsigned round = 0; round < kRounds; ++round) {
    Guest& guest = guests[round % std::size(guests)];
    const Guest& other = guests[(round + 1) % std::size(guests)];
    bool isDamaged = round % 4 == 3;
    Clock::Step(900);
    guest.LogIn();                        // somebody may have come with his token
    guest.Try(Request_User_SkipGuide());  // what has grown by now is no gain
    std::string record = ToJsonText(guest.Record());
    // Taken from the next guest before the round, as nothing in it may cost him anything.
    auto others = BelongingsOf(other.Record());
    // The round is the seed: each has an order of its own, and a failure comes back when the test
    // runs again.
    std::shuffle(answered.begin(), answered.end(), std::minstd_rand(round));
    for (const TypeInfo* type : answered) {
      // A request may have led him out of his union, or somebody else may have. `record` must
      // follow, or the next refusal would seem to have changed something.
      if (guest.Record().membership.unionId.empty()) record = join(guest);
      // Learned anew before each request, so that uids which the last one created can be used at
      // once.
      troublemaker.Learn(NumbersIn(record));
      std::string text = troublemaker.Write<HttpMsgRqstBase>(*type);
      size_t command = text.find('|') + 1;  // damage there would make another request of it
      if (isDamaged) text = text.substr(0, command) + troublemaker.Damage(text.substr(command));
      SCOPED_TRACE(text.substr(0, 300));
      auto before = BelongingsOf(guest.Record());
      auto answer = play.game->Take(guest.session, text);
      std::string now = ToJsonText(guest.Record());
      if (ReadResponse(answer.messages.back())->errorCode) {
        // Compares the whole record as text, so even a changed counter or time would show.
        EXPECT_TRUE(now == record) << "a refusal changes nothing";
        continue;
      }
      succeeded.insert(type->name);
      troublemaker.Praise();
      for (const std::string& message : answer.messages) troublemaker.Hear(*ReadResponse(message));
      // The same text again in the same session, then without a session: neither may do anything
      // more. Only an undamaged one is repeated in the session.
      if (!isDamaged) play.game->Take(guest.session, text);
      play.game->Take("", text);
      EXPECT_TRUE(ToJsonText(guest.Record()) == now) << "done twice, or for a stranger";
      // From here on this is the state that a refusal must leave alone.
      record = now;
      ExpectSound(guest.Record());
      auto after = BelongingsOf(guest.Record());
      // What is gone altogether has no entry in `after`; the lookup makes one with 0, so it counts
      // as paid. Gold from 100 to 40 with an item from 0 to 1 passes, the item alone fails unless
      // the request is one of kGivers.
      bool hasPaid = std::ranges::any_of(before, [&](auto& one) { return one.second > after[one.first]; });
      for (auto& [what, count] : after)
        EXPECT_TRUE(count <= before[what] || hasPaid || kGivers.count(type->name))
            << type->name << " gives " << what;
    }
    // Looks at what he had before the round; what he got in the meantime is welcome.
    for (auto& [what, count] : BelongingsOf(other.Record()))
      EXPECT_GE(count, others[what]) << "somebody took " << what << " from him";
  }
  // These are the ones that need others before them. If one never gets through, the rounds have
  // not tested it.
  for (const std::string& name : deep)
    EXPECT_TRUE(succeeded.count(name)) << name << " has always been refused";
  Clock::Reset();
  SetLogLevel(LogKind::kInfo);
}

// Each amount is asked for twice at INT_MAX. A plain 32-bit sum would come to 4,294,967,294 and
// wrap to -2, which ExpectSound would see.
TEST(Hostile, WhoHasTheMostOfAllCanStillCountIt) {
  Play play;
  WriteFile(play.saved / "server.json", "{\"takesCommands\": true}");
  Guest guest(play);
  guest.LogIn();
  for (const char* what : {"gold", "gem", "energy", "exp", "save", "item 30001", "item 40101", "equip 201021",
                           "equip 201022", "equip 202021"})
    for (int times = 0; times < 2; ++times) {
      Request_Gm_Command request;
      request.command = Concat(what, " ", INT_MAX);
      EXPECT_EQ(guest.Try(request), Guest::kGood) << what;
    }
  ExpectSound(guest.Record());
  // Several kinds of equipment are that large, so their total must not run over either.
  EXPECT_GT(server::PiecesOf(guest.Record()), 0);
  // A gift on top of the full amounts still has to be accepted.
  EXPECT_EQ(guest.Try(Request_Activity_DailyGiftReward()), Guest::kGood);
}

TEST(Hostile, NewerTablesWithoutAGiftEndNobodysGame) {
  SetLogLevel(LogKind::kException);
  Play play;
  std::string items = play.game->tables.Read("item").value();
  size_t end = 0;
  // Finds the end of the fourth line; the offered table keeps these lines and loses the rest.
  for (int line = 0; line < 4; ++line) end = items.find('\n', end) + 1;
  Offer(play.game->places, "item", items.substr(0, end));
  // An offered table counts only from the next start.
  play.Restart();
  Guest guest(play);
  guest.LogIn();
  // The request that needs a missing item fails by itself, and the next one of the same guest is
  // served as usual.
  EXPECT_EQ(guest.Try(Request_Activity_List()), Refused::kServerFault);
  EXPECT_EQ(guest.Try(Request_User_Data()), Guest::kGood);
  SetLogLevel(LogKind::kInfo);
}

TEST(Hostile, NothingIsBuiltForLongerThanTheGameCanCount) {
  Play play;
  std::string sizes = play.game->tables.Read("shop_size").value();
  // Cuts the table behind the line break before row 2, so that the row added below takes the place
  // of that one and all after it.
  sizes.resize(sizes.find("\n2,") + 1);
  // 2147483647 is the largest int. Added to the present time in seconds it no longer fits into
  // one, and the remaining time would come out negative.
  Offer(play.game->places, "shop_size", sizes + "2,1,shop,0,0,0,100,2147483647,10,12,12,0,9,14,25\n");
  play.Restart();
  Guest guest(play);
  guest.LogIn();
  EXPECT_GT(guest.Ask<Response_Design_ShopUpgrade>(Request_Design_ShopUpgrade()).shopData.stateRemainTime, 0);
}

// A newcomer who lets the server keep as much as he can, in all of his logins.
TEST(Hostile, AnAccountTakesLittleRoom) {
  Clock::SetWall(1'800'000'000'000);
  Play play;
  Guest guest(play), other(play, "another phone");
  other.LogIn();
  // The number of kept answers and their total length. Ask only once some are kept: SUM over no
  // rows is NULL and no number.
  auto kept = [&] {
    auto rows = play.game->accounts.Storage().Run("SELECT COUNT(*), SUM(LENGTH(messages)) FROM answer");
    return std::pair(ToNumber<int>(rows[0][0]).value(), ToNumber<int>(rows[0][1]).value());
  };
  auto rename = [](const char* name) {
    Request_User_ChangeName request;
    request.nickName = name;
    return request;
  };
  guest.LogIn();
  server::Player rich = guest.Record();
  // Enough free names for all the renaming below, so that no rename fails for want of gems.
  rich.freeNames = 100;
  play.game->accounts.Replace(rich);
  std::string early, last;
  // Each login sends a first rename, two requests that are as large as possible, and a last
  // rename. The fifth one, login 4, ends with "Gunda".
  for (int login = 0; login < 5; ++login) {
    guest.LogIn();
    early = guest.TextOf(rename(login % 2 ? "Berta" : "Hedwig"));
    play.game->Take(guest.session, early);
    Request_User_BuyDress dresses;
    // 9000 times a dress that he owns already. The answer names it once, so it stays small.
    dresses.dressIdList.assign(9000, guest.Record().dresses.at(0));
    EXPECT_EQ(guest.Ask<Response_User_BuyDress>(dresses).dressIdList.size(), 1u);
    Request_Shopper_Queue queue;
    queue.shopperUid = guest.Ask<Response_Shopper_Data>(Request_Shopper_Data()).shopperList.at(0).shopperUid;
    // This text alone is as long as everything that may be kept in the end.
    queue.equipUid = std::string(100'000, '7');
    guest.Try(queue);
    last = guest.TextOf(rename(login % 2 ? "Runa" : "Gunda"));
    play.game->Take(guest.session, last);
  }
  EXPECT_LT(kept().second, 100'000);
  Clock::Step(3600 + 60);
  // Somebody else's request sets off the clearing, so the guest himself does nothing that could
  // disturb what is kept.
  other.Try(Request_Heartbeat());
  EXPECT_EQ(kept().first, 5) << "the newest of each login";
  // First with the running game, then with one that has only the folder to go by.
  for (bool isAnew : {false, true}) {
    if (isAnew) play.Restart();
    int gems = guest.Record().data.gem;
    // The newest request sent again gets its answer again and isn't carried out twice, as the gems
    // show.
    EXPECT_EQ(guest.Read<Response_User_ChangeName>(play.game->Take(guest.session, last)).nickName, "Gunda");
    auto late = ReadResponse(play.game->Take(guest.session, early).messages.back());
    // The answer to the early rename is gone. It has to be refused, not carried out as if it were
    // new.
    EXPECT_EQ(late->errorCode, int(Refused::kOutOfStep)) << isAnew;
    EXPECT_EQ(guest.Record().data.gem, gems);
  }
  EXPECT_EQ(guest.Try(rename("Isgard")), Guest::kGood) << "he plays on";
  for (int i = 0; i < 2; ++i) {
    Clock::Step(3600 + 60);
    other.Try(Request_Heartbeat());
  }
  // "Isgard" has taken the place of "Gunda" as the newest of the fifth login, so there are still
  // five.
  EXPECT_EQ(kept().first, 5) << "what was the newest goes once it is not any more";
  Clock::Reset();
}

TEST(Hostile, ADamagedRecordHarmsNobodyElse) {
  SetLogLevel(LogKind::kException);
  Play play;
  Guest victim(play), other(play);
  std::string userId = victim.LogIn().userId;
  other.LogIn();
  // Reads the stored text itself, past whatever the running game holds of this player.
  auto record = [&] {
    return play.game->accounts.Storage().Run("SELECT record FROM player WHERE id = ?", userId)[0][0];
  };
  auto write = [&](const std::string& text) {
    play.game->accounts.Storage().Run("UPDATE player SET record = ? WHERE id = ?", text, userId);
  };
  std::string sound = record();
  // Text that breaks off, an object without any fields, a shop level of 77, gold below zero, and a
  // number where a piece of furniture should be.
  for (std::string damaged :
       {std::string("{\"userId\": "), std::string("{}"),
        Replace(sound, "\"shopLevel\":1", "\"shopLevel\":77"), Replace(sound, "\"gold\":", "\"gold\":-"),
        Replace(sound, "\"furniture\":[", "\"furniture\":[7,")}) {
    // A replacement that finds nothing returns the text as it was, and the case would test
    // nothing.
    ASSERT_NE(damaged, sound);
    write(damaged);
    // The running game could still know the player from before; a new one has to read the damaged
    // text.
    play.Restart();
    EXPECT_EQ(victim.LogIn().errorCode, int(Refused::kServerFault)) << damaged.substr(0, 40);
    EXPECT_EQ(victim.Try(Request_User_Data()), Refused::kServerFault);
    EXPECT_EQ(other.Try(Request_User_Data()), Guest::kGood);
    // The failed login must not put a fresh record over the damaged one.
    EXPECT_EQ(record(), damaged) << "somebody may still repair it";
  }
  // Without a restart: once the text is whole again, the next login has to find it.
  write(sound);
  EXPECT_EQ(victim.LogIn().userId, userId);
  SetLogLevel(LogKind::kInfo);
}

TEST(Hostile, DamagedAccountsGiveWayToThoseOfTheLastGoodDay) {
  SetLogLevel(LogKind::kException);
  Play play;
  Guest guest(play), later(play, "another phone");
  std::string userId = guest.LogIn().userId;
  // SQLite keeps recent changes in the file ending in "-wal" until they are moved into the
  // database.
  Path file = play.saved / "accounts.db", log = file.string() + "-wal";
  play.game.reset();
  // Removes the copy that may exist already, so that CopyIfOld makes one now. It contains `guest`
  // but not `later`.
  std::filesystem::remove(file.string() + ".lastday");
  server::CopyIfOld(file);
  play.Restart();
  later.LogIn();
  // Read while the game still runs, because SQLite usually clears the log away when the last
  // connection closes.
  std::string written = ReadFile(log).value_or("");
  ASSERT_NE(written, "") << "what a server leaves that is killed now";
  // What may be found in place of the database; the last case, an optional without a value, stands
  // for no file at all.
  for (std::optional<std::string> left : {std::optional<std::string>("no database at all"), {""}, {}}) {
    play.game.reset();
    left ? void(WriteFile(file, *left)) : void(std::filesystem::remove(file));
    // The log belongs to the database that is gone. It must not be mixed into the copy that takes
    // its place.
    WriteFile(log, written);
    play.Restart();
    // He had logged in before the copy was made, so his account must be in it.
    EXPECT_EQ(guest.LogIn().userId, userId) << left.value_or("lost");
    EXPECT_EQ(play.game->accounts.Storage().Run("PRAGMA integrity_check")[0][0], "ok");
  }
  SetLogLevel(LogKind::kInfo);
}

TEST(Hostile, AnOldTokenOpensNobodyElsesAccountAfterARescue) {
  SetLogLevel(LogKind::kException);
  Play play;
  Guest early(play), late(play, "another phone"), next(play, "a third one");
  early.LogIn();
  Path file = play.saved / "accounts.db";
  play.game.reset();
  // As above, a fresh copy is made at this point; it knows `early` but not `late`.
  std::filesystem::remove(file.string() + ".lastday");
  server::CopyIfOld(file);
  play.Restart();
  std::string lost = late.LogIn().userId;
  play.game.reset();
  // Database, log and shared memory all go, so only the copy is left to start from.
  for (const char* part : {"", "-wal", "-shm"}) std::filesystem::remove(file.string() + part);
  play.Restart();
  // The copy doesn't know that this id was ever given out. A counter that just went on from it
  // would give it to the next one.
  EXPECT_NE(next.LogIn().userId, lost);
  // His account is lost, and his token must be refused instead of opening the account of somebody
  // newer.
  EXPECT_EQ(late.LogIn().errorCode, int(Refused::kWrongProof));
  SetLogLevel(LogKind::kInfo);
}

TEST(Hostile, NobodyNamesMoreCustomersThanAShopHolds) {
  Play play;
  Guest guest(play);
  guest.LogIn();
  Request_Shopper_Coming request;
  // Makes 39,999 uids with a bar behind each: "1|2|3|" and so on.
  for (int uid = 1; uid < 40'000; ++uid) request.shopperUidList += Concat(uid, "|");
  EXPECT_EQ(guest.Try(request), Refused::kNotUnderstood);
}

// The answer names them all again, and may be kept.
TEST(Hostile, NobodyAsksForMoreKindsThanThereAre) {
  Play play;
  Guest guest(play);
  guest.LogIn();
  Request_Market_OneItemList page;
  // A short choice in all three lists passes, so the refusals below are due to the length.
  page.subTypesList = page.levelsList = page.qualityList = {1, 2, 3};
  EXPECT_EQ(guest.Try(page), Guest::kGood);
  // Goes through the lists by pointers to members: each is made too long by itself while the other
  // two keep their defaults.
  for (auto list : {&Request_Market_OneItemList::subTypesList, &Request_Market_OneItemList::levelsList,
                    &Request_Market_OneItemList::qualityList}) {
    Request_Market_OneItemList large;
    (large.*list).assign(40'000, 1);
    EXPECT_EQ(guest.Try(large), Refused::kNotUnderstood);
  }
}

TEST_F(OverHttp, WhoSeesARequestHasNothing) {
  std::string key = visitor->LogIn();
  // No key, the two keys of the protocol itself and an invented one. Only the key that this login
  // returned may open the answer.
  for (const std::string& wrong :
       {std::string(), protocol.keys[0], protocol.keys[1], std::string("87654321")})
    EXPECT_FALSE(visitor->Ask<Response_User_Data>("/game/info", Request_User_Data(), wrong)) << wrong;
  // The same request with the right key succeeds, so it was the key that made the others fail.
  EXPECT_TRUE(visitor->Ask<Response_User_Data>("/game/info", Request_User_Data(), key));
}

TEST_F(OverHttp, NobodySendsMoreThanARequest) {
  // 4 MiB, which packs into very little as it is one letter over and over.
  std::string large(4 << 20, 'x');
  httplib::Client& http = visitor->http;
  // The size on the way says nothing about the size when unpacked, so a packed body is refused for
  // its encoding, with 415.
  auto packed = http.Post("/game/gate", {{"Content-Encoding", "gzip"}}, Gzip(large), "text/plain");
  // The server may hang up before the client has read the status. No reply counts as a refusal
  // too, here and in the two checks below.
  EXPECT_EQ(packed ? packed->status : 415, 415);
  // A body from a callback has no length given in advance; that is answered with 411, Length
  // Required.
  auto inPieces = http.Post(
      "/game/gate",
      [&](size_t from, httplib::DataSink& sink) {
        // Hands over 4096 bytes at a time, 1024 pieces in all, and then says that it is done.
        return from < large.size() ? sink.write(large.data() + from, 4096) : (sink.done(), true);
      },
      "text/plain");
  EXPECT_EQ(inPieces ? inPieces->status : 411, 411);
  auto whole = http.Post("/game/gate", large, "text/plain");
  EXPECT_EQ(whole ? whole->status : 413, 413);
  std::string ranges = "bytes=0-";
  // Makes 31 ranges that each cover the whole file: served as asked, one short request would fetch
  // it 31 times.
  for (int i = 0; i < 30; ++i) ranges += ",0-";
  EXPECT_EQ(http.Get("/content/catalog", {{"Range", ranges}})->status, 416);
  // After all this an ordinary request is still answered.
  EXPECT_TRUE(visitor->Ask<Response_Gate>("/game/gate", Request_Gate()));
}

// Two hundred who never come to an end: others are served, and the server stops at once.
TEST_F(OverHttp, SlowOnesKeepNobodyWaiting) {
  // The port is what follows the last colon of the address.
  int port = ToNumber<int>(server->Address().substr(server->Address().rfind(':') + 1)).value();
  std::vector<int> slow;
  for (int i = 0; i < 200; ++i) {
    sockaddr_in place{
        .sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    slow.push_back(socket(AF_INET, SOCK_STREAM, 0));
    ASSERT_EQ(connect(slow.back(), reinterpret_cast<sockaddr*>(&place), sizeof place), 0);
    // Only the first line, 26 bytes, and never the empty line that ends the headers. MSG_NOSIGNAL
    // makes a closed connection an error of send instead of a signal that would end the test.
    send(slow.back(), "POST /game/gate HTTP/1.1\r\n", 26, MSG_NOSIGNAL);
  }
  auto begun = std::chrono::steady_clock::now();
  for (int i = 0; i < 20; ++i) {
    Visitor player(server->Address(), protocol);
    EXPECT_NE(player.LogIn(), "");
  }
  // The slow connections are still open here; stopping must not wait for them.
  server.reset();
  // Covers the twenty logins and the stop together.
  EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(10));
  for (int one : slow) close(one);
}

// More than an address has places for, and none of them ever reads what it asked for.
TEST_F(OverHttp, WhoTakesNothingMakesRoom) {
  Path large = places.Newer() / "content/large";
  WriteFile(large, "x");
  // Sets the length to 64 MiB without writing them, far more than the buffers of a connection
  // usually take.
  std::filesystem::resize_file(large, 64 << 20);
  int port = ToNumber<int>(server->Address().substr(server->Address().rfind(':') + 1)).value();
  std::vector<int> deaf;
  for (int i = 0; i < 100; ++i) {
    sockaddr_in place{
        .sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    deaf.push_back(socket(AF_INET, SOCK_STREAM, 0));
    ASSERT_EQ(connect(deaf.back(), reinterpret_cast<sockaddr*>(&place), sizeof place), 0);
    std::string_view request = "GET /content/large HTTP/1.1\r\n\r\n";
    send(deaf.back(), request.data(), request.size(), MSG_NOSIGNAL);
  }
  char first;
  // Waits until a byte is there or the connection has ended. MSG_PEEK leaves the byte in place, so
  // nothing is ever taken from the server.
  for (int one : deaf) recv(one, &first, 1, MSG_PEEK);  // each has its answer, or has been dropped
  for (int i = 0; i < 20; ++i) {
    // These come from the same address as the hundred, so places have to be taken back from those
    // who don't read.
    Visitor player(server->Address(), protocol);
    EXPECT_NE(player.LogIn(), "");
  }
  for (int one : deaf) close(one);
}

TEST(Hostile, WhoTakesALargeFileLeavesOthersTheirTurns) {
  Path file = Play::MakeFolder() / "large";
  WriteFile(file, "x");
  std::filesystem::resize_file(file, 64 << 20);
  int ends[2], arrived = 0;
  // Two connected ends in one thread, without a server. They don't block, so a write that finds no
  // room returns at once.
  ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK, 0, ends), 0);
  HttpServer::Options options;
  HttpConnection connection(ends[0], nullptr, "", options);
  ASSERT_EQ(send(ends[1], "GET / HTTP/1.1\r\n\r\n", 18, 0), 18);
  // All 18 bytes of the request are there already, so one turn is enough to read it.
  ASSERT_TRUE(connection.Proceed());
  connection.Answer({.file = file, .size = 64 << 20});
  // A single turn to write. It has to stop after a part of the file, so that other connections get
  // theirs.
  connection.Proceed();
  // Asks how many bytes wait at the other end without reading them.
  ioctl(ends[1], FIONREAD, &arrived);
  EXPECT_GT(arrived, 0);
  EXPECT_LT(arrived, 100'000);
  // The rest is still to be sent, which the connection has to say to get another turn.
  EXPECT_TRUE(connection.WantsToWrite());
  close(ends[1]);
}

TEST(Hostile, AnAddressMakesOnlySoManyAccounts) {
  Play play;
  Guest guest(play);
  Request_User_Login request;
  // No token and a new number each time, so each call asks for a new account from the given
  // address.
  auto tryFrom = [&](const char* address) {
    return ReadResponse(play.game->Take("", guest.TextOf(request), {.address = address}).messages.back())
        ->errorCode;
  };
  WriteFile(play.saved / "server.json", "{\"isInMaintenance\": true}");
  // Logins refused during maintenance make no account and must not use up the places of the
  // address.
  for (int i = 0; i < 100; ++i) EXPECT_EQ(tryFrom("10.0.0.7"), int(Refused::kMaintenance));
  std::filesystem::remove(play.saved / "server.json");
  auto players = [&] {
    return ToNumber<int>(play.game->accounts.Storage().Run("SELECT COUNT(*) FROM player")[0][0]).value();
  };
  // A program takes one after the other, and plays with none: others behind that address can still begin.
  Guest reader(play, "a phone there");
  // Through Take and not LogIn, since only here can the address be given. Read keeps the session,
  // and the token is stored by hand.
  reader.token =
      reader.Read<Response_User_Login>(play.game->Take("", reader.TextOf(request), {.address = "10.0.0.7"}))
          .accountToken;
  // All 200 logins succeed, yet fewer than 100 accounts exist at the end: new ones take the places
  // of those that nobody plays. `reader` keeps his by sending something after each.
  for (int i = 0; i < 200; ++i) {
    EXPECT_EQ(tryFrom("10.0.0.7"), 0);
    EXPECT_EQ(reader.Try(Request_Heartbeat()), Guest::kGood) << "who still reads the first lines";
  }
  int made = players();
  EXPECT_GT(made, 20) << "a school has one address";
  EXPECT_LT(made, 100);
  // Somebody who means to play comes after the flood and still gets an account that works.
  auto login = guest.Read<Response_User_Login>(
      play.game->Take("", guest.TextOf(Request_User_Login()), {.address = "10.0.0.7"}));
  guest.token = login.accountToken;
  EXPECT_EQ(guest.Try(Request_User_Data()), Guest::kGood);
  // The number hasn't grown, so he has got the place of an unused one.
  EXPECT_EQ(players(), made);
  // Once they all play, there is no place left.
  for (auto& row : play.game->accounts.Storage().Run("SELECT id FROM player")) {
    server::Player player = *play.game->accounts.Find(row[0]);
    // Above the first level an account counts as played and no longer gives way.
    player.data.level = 2;
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  // Now the address is full, while another one can still begin and those who have an account play
  // on.
  EXPECT_EQ(tryFrom("10.0.0.7"), int(Refused::kTooMany));
  EXPECT_EQ(tryFrom("10.0.0.8"), 0);
  EXPECT_EQ(guest.Try(Request_User_Data()), Guest::kGood);
}

// A login that is sent again leads to the account that it has made, unless somebody else has got its place.
TEST(Hostile, NobodyLogsInToWhoHasTakenHisPlace) {
  Play play;
  Guest guest(play);
  // Each account id with the text of the login that first got it.
  std::map<std::string, std::string> logins;  // by whom they have made
  auto send = [&](const std::string& text) {
    return guest.Read<Response_User_Login>(play.game->Take("", text, {.address = "10.0.0.7"})).userId;
  };
  std::string userId, text;
  // Goes on until an id comes up a second time, when try_emplace finds it taken. That needs the
  // limit for one address: without places being given anew the loop would not end. Afterwards
  // `text` is the login that holds the place now, and logins[userId] the older one that lost it.
  do {
    Request_User_Login request;
    request.deviceId = "a phone there";
    text = guest.TextOf(request);
    userId = send(text);
  } while (logins.try_emplace(userId, text).second);
  // The newest login sent again, as after a lost answer, leads to the account it made.
  EXPECT_EQ(send(text), userId);
  // The older text once led to the same id. Now it must not, as the account behind it is somebody
  // else's.
  EXPECT_NE(send(logins[userId]), userId);
}

}  // namespace
