#pragma once
#include <map>

#include "client/config/PeopleNames.h"
#include "client/config/UnionRules.h"
#include "client/messages/ChatMessages.h"
#include "client/messages/UnionMessages.h"
#include "engine/base/Find.h"

namespace server {

using namespace game;

struct Rules;

// One member, be it a player or a resident.
struct Comrade {
  std::string userId;
  int job = 0;               // EUnionJob
  int jobBefore = 0;         // before he came to lead it: his again if he has only stood in
  int since = 0;             // when he came
  int seen = 0;              // when he came, or last did something for the others
  int spentDay = 0;          // the last one on which he has spent of the funds
  int tasks = 0;             // that he has finished here
  int points = 0;            // for those of this week
  int crowns = 0;            // for weeks in which he had the most
  std::map<int, int> built;  // his clicks in the buildings of the town
};

// Somebody who is at work on something in his shop and asks for help with it.
struct Plea {
  std::string userId;
  int furnitureUid = 0, furnitureId = 0, furnitureType = 0, level = 0;
  int begins = 0, ends = 0;
  int part = 0;                      // seconds that it ends earlier each time that somebody helps
  int times = 0;                     // that it was helped
  int nextHelp = 0;                  // when a resident comes; 0 when none does
  std::vector<std::string> helpers;  // each as often as it has counted

  bool IsHelpedBy(const std::string& one) const { return std::ranges::count(helpers, one); }
  void Help(const std::string& helper, int count);
};

// A task on the board. Residents take theirs for the day, and are seen at them from `begins` to `ends`.
struct Bounty {
  int uid = 0, taskId = 0, target = 0;
  std::string userId;  // who has taken it; empty for nobody
  int begins = 0, ends = 0;
  int moved = 0;  // when its taker was seen to get on with it
  int progress = 0, limit = 0;
  bool hasSpare = false;  // another one hangs there because of it

  bool IsOpen() const { return userId.empty(); }
  bool IsDone() const { return progress >= limit; }
};

// A skill that was used last.
struct UnionSkill {
  int kind = 0;  // EUnionScienceType
  int level = 0;
  int began = 0, ends = 0;
};

// What a week of tasks has come to.
struct UnionWeek {
  int number = 0;
  int level = 0, funds = 0;
  std::string best;  // the member with the most points
  int points = 0;
};

// What members do. The first ones have a line in the union's log, and are numbered like EUnionMessageType.
enum class UnionDeed {
  kEnter = 1,
  kBecomeMember,
  kBecomeManager,
  kBecomePresident,
  kLeave,
  kThrownOut,
  kVotedOut
};

// What all members hear in their chat.
struct UnionTale {
  int time = 0;
  int kind = 0;              // ESystemMsgType
  std::string userId, whom;  // whom it is about, and whom he has helped
};

struct UnionNews {
  int number = 0, time = 0;
  int deed = 0;
  std::string userId, byWhom;  // whom it is about, and who did it if that was somebody else
  int jobBefore = 0;
};

// All that the server keeps of one union. Who belongs to one stands here and nowhere else: what players' records say of
// it follows (see Membership).
struct Union {
  std::string id, name, notice;
  int founded = 0;
  int places = 0;
  int enterSetting = 0, enterLevel = 1;  // EUnionEnter
  int64_t enterInvest = 0;
  std::vector<Comrade> members;
  // Who founded it and who led it last, unless they were thrown out: they come in whatever the door says, and lead again
  // if no player does.
  std::vector<std::string> owners;
  int deserted = 0;  // when they left it to residents; 0 while a player leads
  // Who has led it until he left for others, and up to when he leads again if he comes back: nobody is thrown out before.
  std::string awaited;
  int awaitedUntil = 0;
  int awaitedPoints = 0;                // for his tasks of this week
  std::map<std::string, int> outcasts;  // whom it has thrown out, and when
  std::vector<UnionNews> news;          // the latest last
  int lastNews = 0;
  std::vector<UnionTale> tales;  // until the end of the request that has brought them about

  int64_t funds = 0;
  int spentDay = 0;             // when somebody last spent of them for a president who is away
  std::map<int, int> sciences;  // levels, by EUnionScienceType
  std::vector<UnionSkill> skills;
  // Clicks of its players in the buildings of the town, also of those who have left, and what they have paid.
  std::map<int, int> built;
  std::map<int, int64_t> builtGold;
  // Which newcomers' investments have counted for the others on that day.
  int givenDay = 0;
  std::vector<std::string> givers;

  std::vector<Plea> pleas;
  std::vector<Bounty> board;
  int lastBounty = 0;
  int renown = 0;  // of this week
  UnionWeek lastWeek;

  int lived = 0;      // up to when its residents' doings are reckoned
  int nextGuest = 0;  // when another resident comes
  int nextEvent = 0;  // when there is something to reckon again

  // One more after each change that members should see: of the union itself, of the pleas and of the board.
  int changes = 0, pleaChanges = 0, boardChanges = 0;

  int Level() const;
  int LevelOf(EUnionScienceType science) const;
  const Comrade* Find(const std::string& userId) const { return FindIn(members, userId, &Comrade::userId); }
  Comrade* Find(const std::string& userId) { return FindIn(members, userId, &Comrade::userId); }
  // Nobody only while it is being founded.
  const Comrade& President() const;
  bool IsFull() const { return int(members.size()) >= places; }
  // Residents take in whoever comes, up to a hundred.
  void MakePlace(int least) { places = std::max(least, std::min(int(members.size()) + 1, 100)); }
  // For strangers. While it waits for who has led it, one place is his, and who came while nobody is there would lead it.
  UnionDoor Door(int now) const {
    int setting = members.empty() ? int(EUnionEnter::Personal) : enterSetting;
    return {setting, enterLevel, enterInvest, int(members.size()), places - (deserted || IsAwaiting(now))};
  }
  bool IsAwaiting(int now) const { return !awaited.empty() && now < awaitedUntil; }
  // Seconds until whom it has thrown out may come back.
  int WaitOf(const std::string& userId, int now) const;
  bool IsOwner(const std::string& userId) const { return std::ranges::count(owners, userId); }
  bool HasPlayers() const;
  // Nobody has come back to it in time.
  bool IsOver(int now) const;
  // When something like that last happened to him; 0 if nobody remembers.
  int LastTime(UnionDeed deed, const std::string& userId) const;
  // Led by people of the town.
  bool IsOfResidents() const { return IsResidentsUnion(id); }
  // The task that he is at; null when there is none.
  const Bounty* TaskOf(const std::string& userId) const { return FindIn(board, userId, &Bounty::userId); }
  Bounty* TaskOf(const std::string& userId) { return FindIn(board, userId, &Bounty::userId); }
  int TaskLevel(const Rules& rules) const;

  // ---- Changes. Whatever happens to a member passes here.
  void Tell(UnionDeed deed, int now, const std::string& userId, const std::string& byWhom = "",
            int jobBefore = 0);
  void Enter(const std::string& userId, int now);
  void Help(Plea& plea, const std::string& helper, int count, int now);
  void SetJob(const std::string& userId, EUnionJob job, int now, const std::string& byWhom = "");
  // With his pleas and his task. If he was the president, the next in rank follows.
  void Remove(const std::string& userId, UnionDeed how, int now, const std::string& byWhom = "");
  // In the place of whoever led it. What residents do for who is away is no news.
  void Lead(const std::string& userId, int now, const std::string& byWhom = "");
  // The next in rank: residents lead no players.
  void LeadNext(int now);
};

}  // namespace server
