/*
 * Turns the records of unions, players and residents into what replies show of them. DetailOf
 * makes one MemberOf entry for each member, and the short form is used where a name, level and job
 * are enough. Residents have no account, so their presence is reckoned from the clock.
 */
#include "server/UnionCards.h"

#include "client/config/PeopleNames.h"
#include "server/Chance.h"
#include "server/People.h"
#include "server/Ranking.h"
#include "server/UnionRights.h"

namespace server {
namespace {

constexpr int kHour = 3600;

// Residents come for an hour now and then, somebody who plays much more often.
int LastActiveOf(const Resident& resident, int now) {
  // Goes back hour by hour, with dice seeded by resident and hour, so that whoever asks finds the
  // same. An a_day of 1 makes a limit of 50 in 100. Found in the present hour gives 0; found 3
  // hours ago in hour 100 gives the start of hour 98, when his hour was over.
  constexpr int kMostHours = 24;
  int hour = now / kHour;
  for (int ago = 0; ago < kMostHours; ++ago) {
    auto fate = Fate({resident.id, hour - ago});
    if (Random(0, 99, fate) < int(20 + 30 * resident.a_day)) return ago ? (hour - ago + 1) * kHour : 0;
  }
  return now - kMostHours * kHour;
}

}  // namespace

UnionData ShortOf(const Union& one, const std::string& userId) {
  const Comrade* comrade = one.Find(userId);
  return {one.id, one.name, one.Level(), comrade ? comrade->job : 0};
}

UnionData UnionDataOf(Turn& turn, const std::string& userId) {
  const Union* home = turn.unions.Of(userId);
  if (const Resident* resident = FindResident(userId, turn.rules)) {
    // The asker's union comes first, then the one in the residents' table. Being in the table is
    // not enough: the last line still asks whether he is a member.
    home = turn.unions.Of(turn.Me().userId);
    if (!home || !home->Find(userId)) home = turn.unions.Find(ToText(resident->union_id));
  }
  return home && home->Find(userId) ? ShortOf(*home, userId) : UnionData();
}

UnionMember MemberOf(Turn& turn, const std::string& userId, int job) {
  UserData data = CardOf(turn, userId);
  UnionMember member;
  member.userId = userId;
  member.nickName = data.nickName;
  member.gender = data.gender;
  member.memberJob = job;
  member.worth = data.worth;
  member.invest = data.invest;
  member.level = data.level;
  member.roleDress = data.userDress;
  return member;
}

UnionDetailData DetailOf(Turn& turn, const Union& one) {
  UnionDetailData detail;
  detail.unionId = one.id;
  detail.unionName = one.name;
  detail.unionLevel = one.Level();
  const Player& player = turn.Me();
  UnionDoor door = one.Find(player.userId) ? one.Door(turn.now) : DoorFor(player, one, turn.now);
  detail.enterSetting = door.setting;
  detail.enterLevel = door.level;
  detail.enterInvest = door.invest;
  detail.memberNumLimit = door.places;
  for (const Comrade& comrade : one.members)
    detail.memberList.push_back(MemberOf(turn, comrade.userId, comrade.job));
  detail.presidentUserId = one.President().userId;
  for (const UnionMember& member : detail.memberList)
    if (member.userId == detail.presidentUserId) detail.presidentNickName = member.nickName;
  return detail;
}

int LastActiveOf(Turn& turn, const std::string& userId) {
  if (const Resident* resident = FindResident(userId, turn.rules)) return LastActiveOf(*resident, turn.now);
  constexpr int kHereSeconds = 120;
  const Known* known = turn.game.accounts.FindKnown(userId);
  if (known && turn.now - known->Asked() < kHereSeconds) return 0;
  const Player* player = turn.game.accounts.Find(userId);
  // At least 1, because 0 means there now: a player without a record counts as away since long
  // ago.
  return std::max(1, player ? player->lastActive : 0);
}

}  // namespace server
