// Finding unions and people by their names.
#include "client/config/WorldPar.h"
#include "server/People.h"
#include "server/Ranking.h"
#include "server/Turn.h"
#include "server/UnionCards.h"

namespace server {
namespace {

constexpr size_t kShown = 20;

UnionSimpleData LineOf(Turn& turn, const Union& one) {
  UnionSimpleData line;
  line.unionId = one.id;
  line.unionName = one.name;
  line.unionLevel = one.Level();
  line.presidentUserId = one.President().userId;
  line.presidentNickName = CardOf(turn, line.presidentUserId).nickName;
  line.memberNum = int(one.members.size());
  line.memberNumLimit = one.places;
  line.enterSetting = one.enterSetting;
  line.enterLevel = one.enterLevel;
  return line;
}

// Without a name those that the player could enter. Players' own come before those of residents.
Response_Union_List FindUnions(Turn& turn, const Request_Union_List& request) {
  const UserData& data = turn.Me().data;
  std::vector<const Union*> found;
  for (auto& [id, one] : turn.game.unions.All()) {
    bool isOpen = !one.Door().Refuses(data.level, data.invest, int(turn.rules.Parameter(Par::UnionLevel)));
    if (request.searchName.empty() ? isOpen : turn.game.names.Has(one.name, request.searchName))
      found.push_back(&one);
  }
  std::ranges::stable_sort(found, {},
                           [](const Union* one) { return std::pair(one->IsOfResidents(), -one->Level()); });
  if (found.size() > kShown) found.resize(kShown);
  Response_Union_List reply;
  for (const Union* one : found) reply.unionList.push_back(LineOf(turn, *one));
  return reply;
}

Response_Union_UserData FindPeople(Turn& turn, const Request_Union_UserData& request) {
  turn.Me();
  Response_Union_UserData reply;
  if (request.searchName.empty()) return reply;
  std::vector<std::string> found =
      PlayersCalled(turn.game.accounts.Storage(), request.searchName, int(kShown));
  for (const Resident* resident : turn.rules.townspeople.All())
    if (turn.game.names.Has(resident->name, request.searchName)) found.push_back(ToText(resident->id));
  if (found.size() > kShown) found.resize(kShown);
  for (const std::string& userId : found) {
    UnionData home = UnionDataOf(turn, userId);
    reply.unionMemberList.push_back({home.unionName, MemberOf(turn, userId, home.memberJob), home.unionId});
  }
  return reply;
}

const Commands kCommands{FindUnions, FindPeople};

}  // namespace
}  // namespace server
