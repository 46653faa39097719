#pragma once
#include <functional>

#include "career/Diary.h"
#include "career/Line.h"
#include "client/messages/OfferKinds.h"
#include "client/messages/SevenDayMessages.h"

namespace career {

using namespace game;

// When somebody plays, and how.
struct Habits {
  std::string name;
  std::vector<int> hours;       // of the day at which he sits down
  int minutes = 0;              // that he stays
  bool choosesByTaste = false;  // makes what he feels like, not what pays
  bool onlyTrades = false;      // lives from the market as soon as it is open
  bool buysOnlyNews = false;    // what opens, but no better levels of what he has, and nothing in town
  bool spendsGems = false;  // on places to make things and larger shops, long before others can pay for them
  std::set<std::string> leaves = {};  // what he does without, by the names in Compare.cpp
};

// A player who never tires: he does by real requests what a sensible person would do, and moves the clock himself.
class Shopkeeper {
 public:
  Shopkeeper(server::Game& game, const Habits& habits);
  // One day on the calendar.
  void PlayDay();
  // What came of it all. Notes what has never worked, and what has not come to an end days after he left.
  const Diary& LookBack();

 private:
  // How long a person needs for something, in seconds.
  enum Pace { kTap = 2, kDeal = 5, kPurchase = 8, kLook = 12 };

  const server::Player& Me() const { return *game_.accounts.Find(userId_); }
  int Now() const;
  void Pass(int seconds);
  // Sends it, notes what it earned or cost, and lets the time pass that it takes. False when it was refused.
  template <class Reply>
  bool Do(const char* what, const HttpMsgRqstBase& request, int seconds, bool isSure = true);
  void Note(const char* what, int64_t gold, bool isSure);

  void Sit(int seconds);
  bool Leaves(const char* what) const { return habits_.leaves.contains(what); }
  int CountNews() const;

  // ---- Making. Each of these does one thing, and says whether there was one.
  bool Collect();
  bool Make(int secondsAway);
  // How much a piece is worth to him for each second in its slot; 0 when he cannot make it now.
  double Appeal(const EquipInfo& known, int secondsAway);
  bool HasAll(const EquipDrawingsConfig& drawing, const EquipInfo& known, bool isNoted);
  int InStock(int drawingId) const;

  // ---- Selling
  bool Meet();
  bool Serve();
  void Admire(const OneShopper& shopper);
  bool Deal(const OneShopper& shopper);
  bool Suggest(const OneShopper& shopper, int worth);
  bool FillShelves();
  bool EmptyMoneyBox();

  // ---- The market
  bool CanTrade() const;
  bool Trade();
  bool SetOut();
  void Bargain();

  // ---- The union
  bool HelpUnion();
  bool JoinUnion();
  void DoUnionTasks();
  void BuyFromUnion();

  // ---- Parties
  bool Explore();
  bool IsSought(int itemId) const;
  bool SendParty(int slotId);
  bool DressHeroes();
  bool TeachHeroes();
  int Held(int itemId) const { return ValueOf(Me().items, itemId); }
  int Spare(int itemId) const { return Held(itemId) - ValueOf(kept_, itemId); }
  bool WantsHouse() const;
  bool FreeHouse();

  // ---- The goals of his first seven days
  bool FollowDays();
  bool PickUp();
  // How much an open goal still asks for; 0 when none does.
  int Lacks(SevenDayTaskType type, int of = 0) const;
  // ---- Long goals: takes what they bring
  bool TakeAchievements();

  // ---- What is given to him besides
  bool TakePresents();
  void FollowLine();
  // Whether the main line waits for it.
  bool IsAsked(MainTaskType type, int of = 0) const;
  void FollowDailyTasks();
  void TurnWheel();
  void OpenBoxes();
  bool Watch(EAdType kind);
  void VisitTill();

  // ---- Spending
  struct Purchase {
    std::string what;
    int64_t price = 0;
    std::function<bool()> buy;
    bool isGreat = false;
    bool isVain = false;  // nothing comes of it: all else goes first
  };
  bool Spend();
  std::vector<Purchase> Wishes();
  void WishForLevels(std::vector<Purchase>& wishes);
  void WishForStoredBins(std::vector<Purchase>& wishes);
  void WishForFurniture(std::vector<Purchase>& wishes);
  void WishForTown(std::vector<Purchase>& wishes);
  bool HasUseFor(const BuildingConfig& building) const;
  void WishForHeroes(std::vector<Purchase>& wishes);
  void WishForFame(std::vector<Purchase>& wishes);
  bool SpendGems();
  bool FinishWorks();
  // Where there is room for it.
  bool PlaceFor(const FurnitureConfig& kind, const std::function<bool(int x, int y)>& put);
  bool IsMaterialHeld(int itemId) const;
  bool HasUseFor(const FurnitureConfig& kind, int owned);

  server::Game& game_;
  const server::Rules& rules_;
  const Habits habits_;
  Line line_;
  Diary diary_;
  std::string userId_;
  int64_t begun_ = 0;
  int nextMeeting_ = 0, nextPurchase_ = 0, nextDressing_ = 0, nextTrade_ = 0, nextHouse_ = 0, nextLesson_ = 0,
      nextUnion_ = 0, nextGoals_ = 0, nextGoal_ = 0, nextPresent_ = 0, nextTill_ = 0;
  std::vector<OneDayTask> goals_;  // of his first seven days
  int today_ = 0;                  // which of them
  std::map<int, int> kept_;        // how much of an item is not for making
  std::map<int, int> seenAt_;      // when each customer was seen first
};

}  // namespace career
