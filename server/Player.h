#pragma once
#include <map>

#include "client/config/JourneyRules.h"
#include "client/messages/BagMessages.h"
#include "client/messages/DailyTaskMessages.h"
#include "client/messages/DesignRecords.h"
#include "client/messages/EquipMessages.h"
#include "client/messages/ExploreMessages.h"
#include "client/messages/HeroRecords.h"
#include "client/messages/PetRecords.h"
#include "client/messages/PrizeMessages.h"
#include "client/messages/ResourceMessages.h"
#include "client/messages/RubbishMessages.h"
#include "client/messages/ShopperMessages.h"
#include "client/messages/StoreRecords.h"
#include "client/messages/UserRecords.h"
#include "client/messages/WorkerMessages.h"
#include "server/Mail.h"
#include "server/Market.h"
#include "server/Ruins.h"
#include "server/Union.h"

namespace server {

using namespace game;

// Heroes are numbered from here on.
constexpr int kFirstHeroUid = 10100;

// As much of an amount as a message can tell.
constexpr int Tellable(int64_t amount) {
  return int(std::min<int64_t>(amount, std::numeric_limits<int>::max()));
}

// Somebody in the shop, or on his way there.
struct Customer {
  OneShopper shown;  // as the client knows him; leaveTime is a point in time here
  int cameTime = 0;
  int flag = 0;  // 1: there was no place at the counter
};

// Somebody who wants to be a hero of the player.
struct Recruit {
  HeroInfo hero;
  int gold = 0, gems = 0;  // either
  bool isHired = false;
};

// What the player and the residents of the town have invested in one building.
struct TownBuilding {
  int id = 0, level = 1;
  int mine = 0, theirs = 0;
  int helped = 0;    // of theirs, on this level
  int comrades = 0;  // of theirs: by players of his union
  int since = 0;     // when their next one was begun
};

// A place from which parties leave, and the party that is out.
struct Expedition {
  ExploreSlot slot;         // exploringRemainTime is the moment when they are home
  OneRewardItem extra;      // what the last party brought for VIPs only, until the next one leaves
  JourneyBuffs buffs = {};  // that ran when it left
};

// The prizes of the wheel that a player turns, and what he has won there.
struct Wheel {
  std::vector<JackpotData> prizes;  // by their sectors
  int endTime = 0;                  // when others take their place
  int stage = 0;                    // of the rewards for many turns: the row that comes next
  int turns = 0;                    // in its group
  std::vector<Recording> wins;      // the latest last
};

// What the player has had of an offer of a resident, or has given for a request, while it stood.
struct MarketDeal {
  int side = 0;  // kMarketTradingHallType
  Ware ware;
  int round = 0, count = 0, day = 0;
};

// The task of the main line that he has; none before he has asked for the first one.
struct MainTask {
  int id = 0;
  int64_t before = 0;  // what he had done when it began
  int reached = 0;
  bool isLineDone = false;
};

// A small task, and what he had done when it was dealt.
struct DailyTask {
  OneDailyTask shown;
  int64_t before = 0;
};

// The small tasks of one day. It begins when his client asks for them, not at midnight.
struct Day {
  int number = 0;
  std::vector<DailyTask> tasks;
  int nextTaskTime = 0;
  int lastType = 0;  // of the task that he has done last: another one follows
  int replacements = 0, nextReplacementTime = 0;
  int points = 0;
  std::vector<int> boxes;  // that he has opened
};

// How far he is with the goals of his first seven days.
struct SevenDays {
  int firstDay = 0;               // of the server's clock; 0 until they begin
  std::map<int, int64_t> before;  // what he had done by then for a goal
  std::map<int, int> goals;  // that he has reached, and an ESevenDayTaskState: what he has taken for them
  std::vector<int> days;     // whose great reward he has
  bool hasPass = false;
};

// Something that the player was to pay for, and once he has: when, and what it brought.
struct Order {
  std::string id;
  int price = 0;  // the row of "price_list"
  int paid = 0;
  std::vector<OneRewardItem> items;
};

// What he has ordered, and when he last paid each price.
struct Till {
  std::vector<Order> orders;  // the oldest first
  int lastOrder = 0;
  std::map<int, int> sold;
};

// What he has had of the day's offers for adverts, by EAdType, and which advert he has watched for what comes next.
struct Adverts {
  int day = 0;
  std::map<int, int> used, watched;
  int kind = 0;  // of the one that was ordered
  std::string order;
};

// Fills beside what he earns; `stage` 0 before its first day, and past the last one when it is over for the day.
struct MoneyBox {
  int day = 0, stage = 0;
  int64_t stored = 0, target = 0;
};

// What each day brings: how many gifts he has had, and on which day the last one.
struct DailyGifts {
  int had = 0, day = 0;
};

// His union, and what it gives him: the rules of shop, workshop and journeys know one player and the tables.
struct Membership {
  std::string unionId;       // empty for none
  int job = 0;               // EUnionJob
  bool isThrownOut = false;  // and has not been told so

  std::map<int, int> sciences;     // levels, by EUnionScienceType
  std::vector<UnionSkill> skills;  // that are running
  int lastSkill = 0;               // when the latest one that he has had something of was used
  // Clicks in the town's buildings that count for him, and the gold of the union's players that has gone into them.
  std::map<int, int> built;
  std::map<int, int64_t> builtGold;
  std::map<int, int> helped;  // when things will be done that others help him with, by their uids

  int seenNews = 0;  // the last one that he was told of
  int seenWeek = 0;  // the last one whose result he has seen
  int crowns = 0;    // those that he has had there
};

// What stays with him when he leaves a union.
struct UnionPast {
  std::vector<Plea> pleas;  // they go with him into the next one
  int nextCancelTime = 0;   // of a task
};

// The task of his union that he is at.
struct UnionTask {
  int uid = 0;         // on the board; 0 for none
  int64_t before = 0;  // what he had done when it began
  int progress = 0;
  // The last one that he gave up, and how far he was with what: he goes on there when he takes it again.
  int leftUid = 0, leftTarget = 0, leftProgress = 0;
};

// What unions have had of him on one day, and he of them: several bring no more than one.
struct UnionDay {
  int number = 0;
  int tasks = 0, mostTasks = 0;  // that he has finished; the least that one of these unions offers
  int begun = 0;                 // tasks that he has taken
  std::string helped;            // the union in which he has helped first
  std::string left;              // that he has left first
};

// All that the server keeps of one player; saved as a whole.
struct Player {
  std::string userId, account;
  std::string mark;              // by chance: tells him from anybody else who ever had that number
  int tokenNumber = 0;           // earlier tokens lead nobody in
  bool awaitsCharacter = false;  // he has not made his shopkeeper yet
  int lastActive = 0;  // when something of his changed last: while he plays that is every few moments
  UserData data;
  int freeNames = 1;
  FreeData freeUses;
  VIPInfo vip;  // endTime is the moment when it ends
  Till till;
  Adverts adverts;
  MoneyBox moneyBox;
  DailyGifts gifts;
  std::vector<int> dresses;  // bought ones

  // The account of a platform that he can log in with too.
  int bindingType = 0;
  std::string bindingId;
  bool isBindingRewarded = false;

  // ---- The shop
  ShopData shop;  // an extension replaces it whole
  FloorData floor;
  WallData walls;
  std::vector<OneFurniture> furniture;
  std::vector<OneRubbish> rubbish;  // dropped on the street
  int nextRubbishTime = 0, lastRubbishId = 0;
  // By the places that he has for them; petNextFeedTime is a point in time here.
  std::vector<OnePetInfo> pets;
  int mainPetUid = 0;

  // ---- Customers
  std::vector<Customer> customers;
  int lastCustomerUid = 0, lastCustomerTime = 0;  // a uid never returns

  // ---- The bag
  std::map<int, int> items;  // counts by id; money, energy and fragments stand in `data`
  std::vector<BagEquip> equips;
  Wheel wheel;
  int lastBoxRarity = 0;  // the row of what was rare in his last treasure box

  // ---- Making
  std::vector<EquipInfo> drawings;  // makeNeedTime follows from other things
  std::vector<MakingSlot> slots;    // without the state and the time left
  std::vector<WorkerInfo> workers;  // those that he has hired
  // What has ever grown: since when the next piece does, and what the union still sells; lastBuyTime is the point in
  // time when it sells again. The rest follows from the bins.
  std::vector<OneProduction> materials;

  // ---- Heroes
  int heroSlots = 1;
  std::vector<HeroInfo> heroes;  // without the time that is left of their states
  int lastHeroUid = kFirstHeroUid;
  std::vector<Recruit> recruits;
  int nextRecruitTime = 0;  // when others come for nothing
  int recruitChanges = 0;   // since an SR hero came for certain
  std::vector<int> exchangedHeroes;

  // ---- The town; a building that he has not invested in yet is missing
  std::vector<TownBuilding> town;

  // ---- Tasks
  MainTask mainTask;
  Day day;
  SevenDays sevenDays;
  // Achievements, and stages of their road, whose rewards he has taken.
  std::vector<int> achievements, roadStages;

  // ---- Expeditions
  std::vector<Expedition> expeditions{{.slot = {.slotId = 1}, .extra = {}}};
  // The areas that are open. bossRemainTime is the moment when the boss comes back; his state follows.
  std::vector<ExploreGroupData> areas{{.groupId = 1, .level = 1}};

  // ---- The market; what lies in his booths is a `Listing`
  int booths = 2;
  std::vector<MarketDeal> marketDeals;
  int marketDay = 0, thingsSold = 0;  // materials and boxes that residents bought in the hall on that day
  int gemsSavedSince = 0;  // moment: what residents have for his offers by now they have saved from then on
  int gemsDay = 0;         // on which day players have paid him ...
  int64_t gemsPaid = 0;    // ... so many gems there
  int goldDay = 0;         // the same for gold
  int64_t goldPaid = 0;

  Ruins ruins;

  std::vector<Letter> letters;  // the latest last
  LetterBox letterBox;

  Membership membership;
  UnionPast unionPast;
  UnionTask unionTask;
  UnionDay unionDay;

  // What he has done, by `Deed`, and how often to what.
  std::map<int, std::map<int, int64_t>> deeds;
};

}  // namespace server
