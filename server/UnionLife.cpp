/*
 * Brings a union from the moment it was last reckoned to the present, day by day. Within a day
 * guests come, tasks end, and helps are given at their planned times; at midnight a week may end
 * and a new day is laid down. Dice are seeded by union, subject and time, so chance does not hang
 * on who asks. At the end the next moment at which something happens is stored in nextEvent.
 */
#include "server/UnionLife.h"

#include "server/Chance.h"
#include "server/Now.h"
#include "server/People.h"
#include "server/Shop.h"
#include "server/UnionTasks.h"

namespace server {
namespace {

constexpr int kHour = 3600;

// Made for one call of Live: it holds references to the union and the rules and keeps no state of
// its own.
class Life {
 public:
  Life(Union& one, int townFounded, const Rules& rules)
      : one_(one), townFounded_(townFounded), rules_(rules), row_(rules.Unions()) {}

  void GoTo(int now) {
    // Nobody asks how it was long ago.
    constexpr int kMostDays = 15;
    int earliest = now - kMostDays * kDaySeconds;
    // A union that has not lived yet gets its first day here, which may begin in the middle of a
    // day, when it was founded.
    if (!one_.lived) BeginDay(std::max(one_.founded, earliest));
    // Days before `earliest` are jumped over, without their midnights and weeks. Guests are not
    // called for that time either.
    one_.lived = std::max(one_.lived, earliest);
    one_.nextGuest = std::max(one_.nextGuest, one_.lived);
    while (one_.lived < now) {
      // Steps end at midnight or at `now`. From Monday 22:00 to Wednesday 1:00 there are three: to
      // Tuesday's midnight, to Wednesday's, and to 1:00.
      int midnight = (DayOf(one_.lived) + 1) * kDaySeconds;
      GoOn(std::min(now, midnight));
      if (one_.lived < midnight) break;
      // The day before this midnight tells which week is over. It is closed before the new day
      // deals its tasks.
      int week = WeekOfDay(DayOf(midnight) - 1);
      if (WeekOfDay(DayOf(midnight)) != week) EndWeek(week);
      BeginDay(midnight);
    }
    if (one_.deserted && now >= WaitsUntil()) one_.LeadNext(now);
    // Once more outside the loop, which does not run at all when `lived` is already `now`.
    OpenKeptTasks(now);
    SetNextEvent();
  }

 private:
  int WaitsUntil() const { return one_.deserted + kUnionWaitsDays * kDaySeconds; }
  std::minstd_rand FateOf(int about, int day) const {
    // `about` keeps the dice of different subjects apart: 0 for guests, 1 for the day's tasks, 2
    // and up for residents, below 0 for spare tasks.
    return Fate({ToNumber<int>(one_.id).value_or(0), about, day});
  }
  std::vector<const Resident*> Residents() const {
    std::vector<const Resident*> found;
    for (const Comrade& comrade : one_.members)
      if (const Resident* resident = FindResident(comrade.userId, rules_)) found.push_back(resident);
    return found;
  }

  // ---- Within a day

  void GoOn(int until) {
    // One guest at most in a step, at his planned time: with nextGuest 1000 and a pause of 600 he
    // comes at 1000 and the next is due at 1600.
    if (one_.nextGuest <= until) Invite(std::exchange(one_.nextGuest, one_.nextGuest + row_.guest_pause));
    FinishTasks(until);
    OpenKeptTasks(until);
    for (Plea& plea : one_.pleas) Help(plea, until);
    // A player's stays until he has had the help.
    auto isOver = [&](const Plea& plea) { return plea.ends <= until && IsResident(plea.userId); };
    // What was planned ahead becomes visible when its begin is passed, so the counters rise then.
    // This needs the old `lived`, which is therefore moved last.
    auto hasBegun = [&](auto& thing) { return thing.begins > one_.lived && thing.begins <= until; };
    if (std::erase_if(one_.pleas, isOver) || std::ranges::any_of(one_.pleas, hasBegun)) ++one_.pleaChanges;
    if (std::ranges::any_of(one_.board, hasBegun)) ++one_.boardChanges;
    one_.lived = until;
  }

  // Residents fill up to half of the places. Those of the union itself come back; the others have none of their own.
  void Invite(int time) {
    int home = one_.IsOfResidents() ? ToNumber<int>(one_.id).value_or(0) : 0;
    auto residents =
        std::ranges::count_if(one_.members, [](auto& comrade) { return IsResident(comrade.userId); });
    // With 20 places no more residents come once there are 10, so that players find room.
    if (residents >= one_.places / 2 || one_.IsFull() || one_.enterSetting != int(EUnionEnter::Public))
      return;
    std::vector<const Resident*> guests = rules_.townspeople.Where([&](const Resident& resident) {
      std::string userId = ToText(resident.id);
      if (resident.union_id != home || one_.Find(userId)) return false;
      // Whom its leader does not want stays away.
      if (one_.outcasts.count(userId)) return false;
      // Level and investments as they were when he came, not as they are now.
      UserData data = PublicData(resident, time - townFounded_, rules_);
      return data.level >= one_.enterLevel && data.invest >= one_.enterInvest;
    });
    auto fate = FateOf(0, time);
    if (const Resident* guest = AnyOf(guests, fate)) one_.Enter(ToText(guest->id), time);
  }

  // Players claim theirs themselves, or lose them with their time.
  void FinishTasks(int until) {
    for (const Bounty& task : one_.board)
      if (IsResident(task.userId) && !task.IsOpen() && task.ends <= until) Reward(one_, task, rules_);
    // Has to follow the rewards, as it takes the tasks off the board. A player's own goes too,
    // done or not.
    auto isOver = [&](const Bounty& task) { return !task.IsOpen() && task.ends <= until; };
    if (std::erase_if(one_.board, isOver)) ++one_.boardChanges;
  }

  // What is left may be too hard for others; and residents throw out nobody who only takes tasks.
  bool HasChoice() const {
    return std::ranges::count_if(one_.board, &Bounty::IsOpen) >= (one_.IsOfResidents() ? 3 : 1);
  }
  bool IsKept(const Bounty& task) const {
    if (task.IsOpen() || IsResident(task.userId) || task.hasSpare) return false;
    if (one_.IsOfResidents()) return true;
    // In a union led by players a task that is done is not kept. One with some progress counts as
    // long as fewer than twice the day's tasks have hung.
    return !task.IsDone() && (!task.progress || HungToday() < 2 * TasksADay(one_, rules_));
  }
  // Their numbers begin anew each day, behind a round one.
  static constexpr int kRound = 1000;
  // A lastBounty of 5012 means 12 today. BeginDay then adds 988, and the new day starts from 6000.
  int HungToday() const { return one_.lastBounty % kRound; }
  int KeptUntil(const Bounty& task) const {
    constexpr int kSpareSeconds = kHour / 4, kIdleSeconds = 3 * kHour;
    return one_.IsOfResidents() ? task.begins + kSpareSeconds
                                : std::max(task.begins, task.moved) + kIdleSeconds;
  }
  // Whoever would find no choice gets one: residents hang another task beside each that a player keeps. In other unions
  // whoever does nothing about his for hours leaves it to the others, unless he has begun: then another one hangs there
  // too, as long as a day brings no more than twice the usual ones.
  void OpenKeptTasks(int until) {
    // The count is taken beforehand so that spare tasks are not looked at in turn. Deal may add to
    // the board and move its entries: `task` must not be used after it, and hasSpare is set
    // before.
    for (size_t i = 0, count = one_.board.size(); i < count && !HasChoice(); ++i) {
      Bounty& task = one_.board[i];
      if (!IsKept(task) || KeptUntil(task) > until) continue;
      ++one_.boardChanges;
      if (one_.IsOfResidents() || task.progress) {
        task.hasSpare = true;
        auto fate = FateOf(-task.uid, DayOf(until));
        Deal(one_, nullptr, fate, rules_);
      } else {
        task.userId.clear();
      }
    }
  }

  // Each helps once, residents only players.
  void Help(Plea& plea, int until) {
    // Catches up on several helps in one step, each at its own time: from 100 with a pause of 60
    // the next is at 160. The end is read anew each time, since a help may change it. A nextHelp
    // of 0 means that none will come.
    while (plea.nextHelp && plea.nextHelp <= std::min(until, plea.ends - 1)) {
      const Resident* helper = nullptr;
      for (const Resident* resident : Residents())
        if (!plea.IsHelpedBy(ToText(resident->id))) helper = resident;
      if (!helper || plea.times >= kMostUnionAid) {
        plea.nextHelp = 0;
        return;
      }
      one_.Help(plea, ToText(helper->id), 1, plea.nextHelp);
      plea.nextHelp += row_.help_pause;
      ++one_.pleaChanges;
    }
    // Otherwise SetNextEvent would plan for a help that can no longer be given.
    if (plea.nextHelp >= plea.ends) plea.nextHelp = 0;
  }

  // ---- Midnight

  void BeginDay(int now) {
    int day = DayOf(now);
    one_.lived = now;
    // Unions in the town's table get their door and notice back every day; others keep what their
    // members have set.
    if (const UnionRow* row = rules_.unions.Find(ToNumber<int>(one_.id).value_or(0))) {
      OpenDoor(one_, *row);
      MakeRoom(now, row->places);
    }
    // Tasks nobody took make way for new ones, while taken ones run on over midnight.
    std::erase_if(one_.board, [](const Bounty& task) { return task.IsOpen(); });
    for (const Resident* resident : Residents()) PlanDay(*resident, day);
    // Stands between the residents' plans and the open tasks, so that HungToday starts at 0 with
    // the latter.
    one_.lastBounty += kRound - HungToday();
    auto fate = FateOf(1, day);
    for (int i = TasksADay(one_, rules_); i > 0; --i) Deal(one_, nullptr, fate, rules_);
    if (one_.IsOfResidents() && day % std::max(1, row_.research_days) == 0) Research();
    ++one_.boardChanges;
    ++one_.pleaChanges;
  }

  // Where more than usual have come, players who have done nothing for the others go.
  void MakeRoom(int now, int usual) {
    constexpr int kIdleDays = 7;
    std::vector<std::string> away;
    for (Comrade& comrade : one_.members) {
      if (IsResident(comrade.userId)) continue;
      if (!comrade.seen) comrade.seen = now;  // older servers did not note it
      if (comrade.seen <= now - kIdleDays * kDaySeconds) away.push_back(comrade.userId);
    }
    // Those who may go are collected first, since Remove changes the list that was being walked
    // through. While there is still a usual place free, nobody has to.
    if (int(one_.members.size()) >= usual)
      for (const std::string& userId : away) one_.Remove(userId, UnionDeed::kThrownOut, now);
    one_.MakePlace(usual);
  }

  // Most of them do a task in the afternoon, and build something for some hours.
  void PlanDay(const Resident& resident, int day) {
    std::string userId = ToText(resident.id);
    int begin = day * kDaySeconds;
    auto fate = FateOf(2 + resident.id, day);
    // From 30 in 100 for an a_day of 0 to 80 for an a_day of 1.
    int tasksPercent = int(30 + 50 * resident.a_day);
    if (Random(0, 99, fate) < tasksPercent && !one_.TaskOf(userId))
      if (Bounty* task = Deal(one_, &resident, fate, rules_)) {
        task->begins = begin + Random(6 * kHour, 16 * kHour, fate);
        // At the latest 16 and 7 hours after midnight, so it is over by 23:00 of the same day.
        task->ends = task->begins + Random(2 * kHour, 7 * kHour, fate);
      }
    constexpr int kFirst = 0, kSecond = 12 * kHour, kLongest = 8 * kHour;
    for (int half : {kFirst, kSecond}) {
      auto kinds = rules_.furniture.Where([](const FurnitureConfig& one) {
        return one.type_1 == kTrunk || one.type_1 == kShelf || one.type_1 == kResourceBin;
      });
      const FurnitureConfig* kind = AnyOf(kinds, fate);
      if (!kind) continue;
      Plea plea;
      plea.userId = userId;
      // Type 3 gives 30001 in the first half of the day and 30002 in the second. The first ends
      // within 16 hours and the second within 28, so a number is free again before the next day
      // uses it.
      plea.furnitureUid = kind->type_1 * 10000 + (half ? 2 : 1);
      plea.furnitureId = kind->id;
      plea.furnitureType = kind->type_1;
      plea.level = Random(2, 12, fate);
      plea.begins = begin + half + Random(0, 8 * kHour, fate);
      plea.ends = plea.begins + Random(2 * kHour, kLongest, fate);
      plea.part = (plea.ends - plea.begins) / std::max(1, row_.help_part);
      one_.pleas.push_back(plea);
    }
  }

  // Leaves as much as it costs to the players who lead there.
  void Research() {
    const UnionTechnologyConfig* cheapest = nullptr;
    for (int kind : rules_.ScienceKinds()) {
      const UnionTechnologyConfig* next = NextLevelOf(one_, kind, rules_);
      if (next && (!cheapest || next->need_point < cheapest->need_point)) cheapest = next;
    }
    // A level that costs 300 is bought from 600 on, which leaves 300.
    if (cheapest && one_.funds >= 2 * cheapest->need_point) Raise(one_, *cheapest);
  }

  // ---- Monday

  void EndWeek(int week) {
    // Among equals the first in the list wins. Without points there is neither a best member nor
    // funds, but the week is still put down as over.
    auto best = std::ranges::max_element(one_.members, {}, &Comrade::points);
    UnionWeek ended{.number = week};
    if (best != one_.members.end() && best->points) {
      const UnoinTaskPopularityConfig* level = rules_.renownLevels.Find(one_.TaskLevel(rules_));
      ended.level = one_.TaskLevel(rules_);
      ended.funds = level ? level->reward_point_num : 0;
      ended.best = best->userId;
      ended.points = best->points;
      ++best->crowns;
    }
    one_.funds += ended.funds;
    one_.lastWeek = ended;
    // The task level above has to be read before this. Crowns stay, as FollowUnion passes on what
    // they have grown by.
    one_.renown = one_.awaitedPoints = 0;
    for (Comrade& comrade : one_.members) comrade.points = 0;
  }

  void SetNextEvent() {
    int next = std::min(one_.nextGuest, (DayOf(one_.lived) + 1) * kDaySeconds);
    if (one_.deserted) next = std::min(next, WaitsUntil());
    bool hasChoice = HasChoice();
    for (const Bounty& task : one_.board) {
      // The begin while it is still ahead, then the end: both change what is seen on the board.
      if (!task.IsOpen()) next = std::min(next, task.begins > one_.lived ? task.begins : task.ends);
      if (!hasChoice && IsKept(task)) next = std::min(next, KeptUntil(task));
    }
    for (const Plea& plea : one_.pleas) {
      // A player's plea may stay beyond its end, which would hold the next event in the past.
      if (IsResident(plea.userId)) next = std::min(next, plea.begins > one_.lived ? plea.begins : plea.ends);
      if (plea.nextHelp) next = std::min(next, plea.nextHelp);
    }
    one_.nextEvent = next;
  }

  Union& one_;
  const int townFounded_;
  const Rules& rules_;
  const UnionLifeRow& row_;
};

}  // namespace

void Live(Union& one, int now, int townFounded, const Rules& rules) {
  Life(one, townFounded, rules).GoTo(now);
}

void OpenDoor(Union& one, const UnionRow& row) {
  one.notice = row.notice;
  one.enterSetting = int(EUnionEnter::Public);
  one.enterLevel = row.enter_level;
  one.enterInvest = row.enter_invest;
  ++one.changes;
}

const UnionTechnologyConfig* NextLevelOf(const Union& one, int science, const Rules& rules) {
  const UnionTechnologyConfig* next = rules.Science(science, one.LevelOf(EUnionScienceType(science)) + 1);
  return IsOpenTo(one.Level(), next) ? next : nullptr;
}

void Raise(Union& one, const UnionTechnologyConfig& level) {
  // Whether the funds suffice has to be checked before, as Research does.
  one.funds -= level.need_point;
  one.sciences[level.big_type] = level.technology_level;
  ++one.changes;
}

}  // namespace server
