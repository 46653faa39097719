/*
 * Pleas for help with timed work in a shop live in the union's record, while the work itself stays
 * in the player's own. Asking copies a running work into a plea, helping changes pleas of others,
 * and TakeHelp carries an earlier end back to the asker. Changes to the list raise pleaChanges,
 * from which the heartbeat's number is made.
 */
#include "server/UnionAid.h"

#include "client/messages/UnionAidMessages.h"
#include "server/News.h"
#include "server/Ranking.h"
#include "server/Shop.h"
#include "server/UnionRights.h"
#include "server/UnionTasks.h"

namespace server {
namespace {

// The shop itself, which grows.
constexpr int kShop = 99999;

// What a player is at work on.
struct Work {
  int uid = 0, id = 0, type = 0, level = 0;
  int begins = 0, *ends = nullptr;
};

// Null `ends` when nothing is done there.
Work WorkOn(Player& player, int uid, const Rules& rules) {
  // `ends` points into the player's own record, so that TakeHelp can write through it; use it
  // before his furniture list is changed. The level is the one being worked towards: a piece at
  // level 3 gives 4.
  if (uid == kShop) {
    ShopData& shop = player.shop;
    if (shop.state != kBusy) return {};
    return {uid, 0, 0, shop.shopLevel + 1, shop.stateStartTime, &shop.stateEndTime};
  }
  OneFurniture* piece = FindIn(player.furniture, uid, &OneFurniture::furnitureUid);
  if (!piece || piece->state != kBusy) return {};
  const FurnitureConfig* kind = rules.furniture.Find(piece->furnitureId);
  int type = kind ? kind->type_1 : 0;
  return {uid, piece->furnitureId, type, piece->level + 1, piece->stateStartTime, &piece->stateEndTime};
}

// ---- What is shown

OneHelpData Show(Turn& turn, const Union& mine, const Plea& plea) {
  UserData data = CardOf(turn, plea.userId);
  OneHelpData shown;
  shown.furnitureUid = plea.furnitureUid;
  shown.furnitureId = plea.furnitureId;
  shown.furnitureType = plea.furnitureType;
  shown.level = plea.level;
  shown.userId = plea.userId;
  shown.name = data.nickName;
  shown.gender = data.gender;
  shown.userLevel = data.level;
  shown.userDress = data.userDress;
  shown.unionId = mine.id;
  shown.stateEndTime = plea.ends - turn.now;
  for (const std::string& helper : plea.helpers) shown.memberList.push_back({helper});
  return shown;
}

// The end itself no longer counts: begins 100 and ends 200 are seen from 100 to 199. The begin
// matters because residents' pleas are laid down for a day in advance.
bool IsSeen(const Plea& plea, int now) { return plea.begins <= now && plea.ends > now; }

// Whether somebody can still do something about it.
bool IsOpenFor(const Plea& plea, const std::string& userId) {
  return plea.userId != userId && plea.times < kMostUnionAid && !plea.IsHelpedBy(userId);
}

std::vector<OneHelpData> ListPleas(Turn& turn) {
  std::vector<OneHelpData> list;
  const std::string& userId = turn.Me().userId;
  const Union* mine = turn.unions.Of(userId);
  if (!mine) return list;
  // What needs no more help is only shown to who has had to do with it.
  for (const Plea& plea : mine->pleas)
    if (IsSeen(plea, turn.now) &&
        (plea.userId == userId || plea.IsHelpedBy(userId) || IsOpenFor(plea, userId)))
      list.push_back(Show(turn, *mine, plea));
  return list;
}

// The flags are 0 where he may still ask.
template <class Reply>
Reply ShowPleas(Turn& turn) {
  const Player& player = turn.Me();
  const Union* mine = turn.unions.Of(player.userId);
  Reply reply;
  reply.helpList = ListPleas(turn);
  // Both are 1 without a union and start at 0 with one. The loop counts a plea past its end too,
  // as long as it is in the list.
  reply.furnitureFlag = reply.shopFlag = !mine;
  if (mine)
    for (const Plea& plea : mine->pleas)
      if (plea.userId == player.userId)
        (plea.furnitureUid == kShop ? reply.shopFlag : reply.furnitureFlag) = 1;
  return reply;
}

// The 1 keeps a union whose pleas have not changed yet apart from having no union, which gives 0.
const News kNews{&Response_Heartbeat::newUnionHelpEvent, [](Turn& turn) -> int64_t {
                   const Union* mine = turn.unions.Of(turn.Me().userId);
                   return mine ? 1 + mine->pleaChanges : 0;
                 }};

Response_Union_MemberHelpList AskPleas(Turn& turn, const Request_Union_MemberHelpList&) {
  kNews.Fetched(turn);
  return ShowPleas<Response_Union_MemberHelpList>(turn);
}

// ---- Asking and helping

Response_Union_SetHelp Ask(Turn& turn, const Request_Union_SetHelp& request) {
  Player& player = turn.Change();
  Union& mine = ChangeUnionOf(turn, EUnionJob::Common);
  const UnionLifeRow& row = turn.rules.Unions();
  Work work = WorkOn(player, request.furnitureUid, turn.rules);
  Demand(work.ends, Refused::kNotNow, "nothing is done there");
  bool hasAsked = std::ranges::any_of(mine.pleas, [&](const Plea& plea) {
    return plea.userId == player.userId && plea.furnitureUid == request.furnitureUid;
  });
  Demand(!hasAsked, Refused::kNotNow, "once");
  // A part is a share of the whole time of the work, not of what is left: from 1000 to 4600 with a
  // help_part of 10 makes 360 seconds.
  Hang(mine,
       {.userId = player.userId,
        .furnitureUid = work.uid,
        .furnitureId = work.id,
        .furnitureType = work.type,
        .level = work.level,
        .begins = turn.now,
        .ends = *work.ends,
        .part = (*work.ends - work.begins) / std::max(1, row.help_part)},
       turn);
  return ShowPleas<Response_Union_SetHelp>(turn);
}

// One plea, or all that he has not helped with yet.
Response_Union_HelpMember Help(Turn& turn, const Request_Union_HelpMember& request) {
  Player& player = turn.Change();
  Union& mine = ChangeUnionOf(turn, EUnionJob::Common);
  const UnionLifeRow& row = turn.rules.Unions();
  int helped = 0, paid = 0;
  for (Plea& plea : mine.pleas) {
    bool isMeant =
        request.helpAll || (plea.furnitureUid == request.furnitureUid && plea.userId == request.userId);
    if (!isMeant || !IsSeen(plea, turn.now) || !IsOpenFor(plea, player.userId)) continue;
    // In the last place gems do no more than a free hand.
    paid += request.useGem && plea.times + 1 < kMostUnionAid;
    mine.Help(plea, player.userId, request.useGem ? kUnionAidForGems : 1, turn.now);
    ++helped;
  }
  // Pleas that are over, his own or already helped were passed over silently. It is refused when
  // none was left, and before gems are asked for.
  Demand(helped, Refused::kUnionAidOver);
  turn.reason = request.useGem ? EItemLogReason::UnionHelpGem : EItemLogReason::UnionHelp;
  if (request.useGem) turn.Pay(0, int64_t(paid) * kUnionAidGems);
  UnionDay& today = BeginUnionDay(player, turn.now);
  // Coins come from the first union he helps in on a day: with help_coins 5, three helps bring 15
  // there and nothing in another. unionHelpCount grows in both.
  if (today.helped.empty()) today.helped = mine.id;
  if (today.helped == mine.id) player.data.unionCoin += helped * row.help_coins;
  player.data.unionHelpCount += helped;
  ++mine.pleaChanges;
  Response_Union_HelpMember reply;
  reply.helpList = ListPleas(turn);
  return reply;
}

const Commands kCommands{AskPleas, Ask, Help};

}  // namespace

void Hang(Union& one, Plea plea, Turn& turn) {
  plea.nextHelp = turn.now + turn.rules.Unions().first_help;
  // Otherwise the first help would wait for an event that was planned before the plea was there.
  one.nextEvent = std::min(one.nextEvent, plea.nextHelp);
  one.pleas.push_back(std::move(plea));
  ++one.pleaChanges;
}

void TakeHelp(Turn& turn, Player& player) {
  const Union* mine = turn.unions.Of(player.userId);
  std::map<int, int> helped;
  std::vector<int> over;
  if (mine)
    for (const Plea& plea : mine->pleas) {
      if (plea.userId != player.userId) continue;
      Work work = WorkOn(player, plea.furnitureUid, turn.rules);
      // It may be about something that was begun after it.
      if (!work.ends || work.begins > plea.begins || work.level != plea.level) {
        // Either nothing is worked on there now, or the work is another one. A plea made at 100
        // would otherwise shorten work begun at 150.
        over.push_back(plea.furnitureUid);
        continue;
      }
      *work.ends = std::min(*work.ends, plea.ends);
      // The same ends as MembershipNow puts down, so that IsUnionDue finds both alike once the
      // pleas in `over` are erased.
      helped[plea.furnitureUid] = plea.ends;
    }
  player.membership.helped = helped;
  if (over.empty()) return;
  // `mine` is not null here, as `over` is filled only with a union. Without old pleas the union is
  // left untouched.
  Union& changed = turn.unions.Change(*mine);
  std::erase_if(changed.pleas, [&](const Plea& plea) {
    return plea.userId == player.userId && std::ranges::count(over, plea.furnitureUid);
  });
  ++changed.pleaChanges;
}

void TellPleas(Turn& turn, const Player& before, const Player& after) {
  constexpr int kFirst = Request_Union_MemberHelpList::wCmd, kLast = Request_Union_HelpMember::wCmd;
  bool isSaid = turn.command >= kFirst && turn.command <= kLast;
  turn.Tell(0, before.membership.helped != after.membership.helped, isSaid,
            [&] { return ShowPleas<Response_Union_MemberHelpList>(turn); });
}

}  // namespace server
