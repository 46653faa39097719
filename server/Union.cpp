/*
 * Keeps the membership of one union and settles who leads it. Enter and Remove change the list of
 * members and call Lead or LeadNext when the presidency has to pass. The news are also the memory
 * that decides what is news again: LastTime searches what Tell has written. A player who goes as
 * president is awaited for a day, and on his return gets back his points and the lead.
 */
#include "server/Union.h"

#include "server/Now.h"
#include "server/Rules.h"

namespace server {

// Only what is left up to kMostUnionAid counts: with one help left, a count of 3 adds the helper
// once and moves the end by one part. times must not exceed that limit, or count turns negative
// and size_t(count) huge.
void Plea::Help(const std::string& helper, int count) {
  count = std::min(count, kMostUnionAid - times);
  helpers.insert(helpers.end(), size_t(count), helper);
  times += count;
  ends -= count * part;
}

// Every union has its first level.
int Union::LevelOf(EUnionScienceType science) const {
  int least = science == EUnionScienceType::UnionLevelUp;
  return std::max(least, ValueOf(sciences, int(science)));
}

int Union::Level() const { return LevelOf(EUnionScienceType::UnionLevelUp); }

const Comrade& Union::President() const {
  static const Comrade kNobody;
  const Comrade* found = FindIn(members, int(EUnionJob::President), &Comrade::job);
  return found ? *found : kNobody;
}

int Union::TaskLevel(const Rules& rules) const {
  int level = 1;
  // Does not rely on the order of the rows: if level 2 needs 100 and level 3 needs 300, a renown
  // of 250 gives 2.
  for (const UnoinTaskPopularityConfig* row : rules.renownLevels.All())
    if (renown >= row->need_point_num) level = std::max(level, row->id);
  return level;
}

bool Union::HasPlayers() const {
  return std::ranges::any_of(members, [](const Comrade& one) { return !IsResident(one.userId); });
}

bool Union::IsOver(int now) const {
  return deserted && now >= deserted + kUnionWaitsDays * kDaySeconds && !HasPlayers();
}

int Union::WaitOf(const std::string& userId, int now) const {
  auto outcast = outcasts.find(userId);
  return outcast == outcasts.end() ? 0 : std::max(0, outcast->second + kUnionPause - now);
}

int Union::LastTime(UnionDeed deed, const std::string& userId) const {
  int last = 0;
  // The latest stand last, so the last match wins. A deed that Tell has dropped from the list
  // counts as never done.
  for (const UnionNews& one : news)
    if (one.deed == int(deed) && one.userId == userId) last = one.time;
  return last;
}

void Union::Tell(UnionDeed deed, int now, const std::string& userId, const std::string& byWhom,
                 int jobBefore) {
  constexpr size_t kKept = 50;
  news.push_back({++lastNews, now, int(deed), userId, byWhom, jobBefore});
  ++changes;
  if (news.size() > kKept) news.erase(news.begin());
}

void Union::Enter(const std::string& userId, int now) {
  members.push_back({.userId = userId, .since = now, .seen = now});
  if (IsOfResidents()) MakePlace(places);
  ++changes;
  bool isAwaited = IsAwaiting(now) && userId == awaited;
  // Who comes back within a day is no news, nor is that he leaves again; only once, that the president is back.
  int left = LastTime(UnionDeed::kLeave, userId);
  // A president who left at hour 1 and is back at hour 2 is news. If he leaves again at hour 3,
  // Remove keeps quiet, so left is still hour 1; his return at hour 4 finds the entry of hour 2
  // and is not told.
  if (left <= now - kDaySeconds || (isAwaited && LastTime(UnionDeed::kEnter, userId) < left)) {
    Tell(UnionDeed::kEnter, now, userId);
    tales.push_back({now, int(ESystemMsgType::EnterUnion), userId});
  }
  std::string leader = President().userId;
  if (isAwaited) {
    awaited.clear();
    Find(userId)->points = awaitedPoints;
  }
  if (isAwaited || leader.empty() || (IsResident(leader) && IsOwner(userId))) Lead(userId, now, userId);
}

void Union::Help(Plea& plea, const std::string& helper, int count, int now) {
  plea.Help(helper, count);
  if (Comrade* comrade = Find(helper)) comrade->seen = now;
  tales.push_back({now, int(ESystemMsgType::UnionHelp), helper, plea.userId});
}

void Union::SetJob(const std::string& userId, EUnionJob job, int now, const std::string& byWhom) {
  Comrade* comrade = Find(userId);
  if (!comrade || comrade->job == int(job)) return;
  int before = std::exchange(comrade->job, int(job));
  // Of a job that changes again within a day only the latest is news.
  std::erase_if(news, [&](const UnionNews& one) {
    // Takes deeds 2 to 4, so these three must stay side by side in UnionDeed.
    return one.userId == userId && one.deed >= int(UnionDeed::kBecomeMember) &&
           one.deed <= int(UnionDeed::kBecomePresident) && one.time > now - kDaySeconds;
  });
  Tell(job == EUnionJob::President ? UnionDeed::kBecomePresident
       : job == EUnionJob::Manager ? UnionDeed::kBecomeManager
                                   : UnionDeed::kBecomeMember,
       now, userId, byWhom, before);
}

void Union::Remove(const std::string& userId, UnionDeed how, int now, const std::string& byWhom) {
  const Comrade* comrade = Find(userId);
  if (!comrade) return;
  bool wasPresident = comrade->job == int(EUnionJob::President);
  bool hasLeft = how == UnionDeed::kLeave;
  if (!hasLeft || LastTime(how, userId) <= now - kDaySeconds) {
    Tell(how, now, userId, byWhom, comrade->job);
    if (hasLeft) tales.push_back({now, int(ESystemMsgType::LeaveUnion), userId});
  }
  // Whoever leads in the meantime and goes too does not displace the one who is awaited.
  if (wasPresident && !IsAwaiting(now) && !IsResident(userId)) {
    awaited = userId;
    awaitedUntil = now + kDaySeconds;
    awaitedPoints = comrade->points;
  }
  ++changes;
  // comrade is not valid after this, and userId must not refer to the member's own string, since
  // it is still used below.
  std::erase_if(members, [&](const Comrade& one) { return one.userId == userId; });
  if (std::erase_if(pleas, [&](const Plea& plea) { return plea.userId == userId; })) ++pleaChanges;
  if (Bounty* task = TaskOf(userId)) {
    task->userId.clear();
    ++boardChanges;
  }
  // Whom residents make room of may come back at once.
  if (how == UnionDeed::kThrownOut && !byWhom.empty()) {
    std::erase(owners, userId);
    // Residents stay away for good.
    std::erase_if(outcasts,
                  [&](auto& one) { return !IsResident(one.first) && one.second + kUnionPause <= now; });
    outcasts[userId] = now;
  }
  if (!wasPresident) return;
  if (!HasPlayers()) {
    deserted = now;
    if (!IsOwner(userId)) owners.push_back(userId);
    // Keeps the first and the latest: A and B become A and C when C goes.
    if (owners.size() > 2) owners.erase(owners.begin() + 1);
  }
  LeadNext(now);
}

void Union::Lead(const std::string& userId, int now, const std::string& byWhom) {
  // Gives the old job back without news. When nobody leads, the empty id of President finds no
  // member. The new leader, however, must be one already.
  if (Comrade* before = Find(President().userId)) before->job = before->jobBefore;
  Comrade& next = *Find(userId);
  next.jobBefore = next.job;
  if (IsResident(userId)) {
    next.job = int(EUnionJob::President);
  } else {
    SetJob(userId, EUnionJob::President, now, byWhom);
    deserted = 0;
  }
}

void Union::LeadNext(int now) {
  // The smallest wins: players before residents, then the higher job number, more finished tasks
  // and the earlier arrival. Of two managers with 3 and 5 tasks the second leads.
  auto rank = [](const Comrade& one) {
    return std::tuple(IsResident(one.userId), -one.job, -one.tasks, one.since);
  };
  if (!members.empty()) Lead(std::ranges::min_element(members, {}, rank)->userId, now);
}

}  // namespace server
