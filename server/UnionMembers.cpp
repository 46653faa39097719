// Who belongs to which union: founding, entering and leaving, and who may do what there.
#include "client/config/PeopleNames.h"
#include "client/config/WorldPar.h"
#include "server/FoldedName.h"
#include "server/Looks.h"
#include "server/News.h"
#include "server/Now.h"
#include "server/UnionAid.h"
#include "server/UnionCards.h"
#include "server/UnionGifts.h"
#include "server/UnionRights.h"
#include "server/UnionTasks.h"

namespace server {
namespace {

// ---- What members see of it

int64_t LatestOf(Turn& turn) {
  const Player& player = turn.Me();
  const Union* mine = turn.unions.Of(player.userId);
  // Without a union it is 1 for who was thrown out and has not been told, and 0 otherwise. With
  // one it is at least 1.
  return mine ? 1 + mine->changes : player.membership.isThrownOut;
}

const News kNews{&Response_Heartbeat::newUnionEvent, LatestOf};

// Gives whether he had to be told.
bool TellThrownOut(Turn& turn) {
  // Reading the mark clears it, so he is told once, by whichever of the two commands asks first.
  // The record is changed only if the mark is set.
  return turn.Me().membership.isThrownOut && std::exchange(turn.Change().membership.isThrownOut, false);
}

// Without a number the player's own; without a union nothing is in the answer, and who was thrown out is told so.
Response_Union_Data Show(Turn& turn, const Request_Union_Data& request) {
  const Player& player = turn.Me();
  const Union* shown =
      request.unionId.empty() ? turn.unions.Of(player.userId) : turn.unions.Find(request.unionId);
  Demand(shown || request.unionId.empty(), Refused::kNoSuchUnion);
  Response_Union_Data reply;
  if (shown) reply.unionDetailData = DetailOf(turn, *shown);
  // Looking up a union by its number, even his own, neither marks the news as fetched nor tells
  // him that he was thrown out.
  if (!request.unionId.empty()) return reply;
  kNews.Fetched(turn);
  if (TellThrownOut(turn)) {
    Response_Union_KickOutMessage message;
    message.showFlag = 1;
    turn.Push(message);
  }
  return reply;
}

Response_Union_KickOutMessage ShowThrownOut(Turn& turn, const Request_Union_KickOutMessage&) {
  Response_Union_KickOutMessage reply;
  reply.showFlag = TellThrownOut(turn);
  return reply;
}

// Coming and going are his own doing, jobs are not.
bool KnowsOf(const std::string& userId, const UnionNews& news) {
  // Who is made a manager by another still hears of it: the news is about him, but it is no move.
  // Who names somebody does not, as he did it himself.
  bool isMove = news.deed == int(UnionDeed::kEnter) || news.deed == int(UnionDeed::kLeave);
  return news.byWhom == userId || (news.userId == userId && isMove);
}

// What others have done there since the player last heard of it.
Response_Union_MessageInfoRefresh ShowNews(Turn& turn, const Request_Union_MessageInfoRefresh& request) {
  const Player& player = turn.Me();
  Response_Union_MessageInfoRefresh reply;
  const Union* mine = turn.unions.Of(player.userId);
  if (!mine) return reply;
  reply.unionMsgUid = mine->lastNews;
  int known = player.membership.seenNews;
  // The number in the request goes before the one in the record, if it is from 1 to lastNews. A
  // smaller one shows older news again; one out of range is ignored.
  if (request.unionMsgUid > 0 && request.unionMsgUid <= mine->lastNews) known = request.unionMsgUid;
  for (const UnionNews& news : mine->news) {
    if (news.number <= known || KnowsOf(player.userId, news)) continue;
    // The deed is sent as it is, as the message type, so those numbered beyond Impeach are left
    // out.
    if (news.deed > int(EUnionMessageType::Impeach)) continue;
    UnionMember member = MemberOf(turn, news.userId, news.jobBefore);
    UnionMsgData& line = reply.unionMsgList.emplace_back();
    line.unionMsgType = news.deed;
    line.unionId = ToNumber<int>(mine->id).value_or(0);
    line.eventTime = news.time;
    line.userId = news.userId;
    line.nickName = member.nickName;
    line.optionUserId = news.byWhom;
    line.gender = member.gender;
    line.level = member.level;
    line.userDress = member.roleDress;
    line.memberJob = news.jobBefore;
  }
  // Marked as seen up to the last, including news left out above. The record is touched only when
  // there was something newer.
  if (player.membership.seenNews < mine->lastNews) turn.Change().membership.seenNews = mine->lastNews;
  return reply;
}

// ---- Coming and going

void CheckDoor(int setting, int level, int64_t invest) {
  Demand((setting == int(EUnionEnter::Public) || setting == int(EUnionEnter::Personal)) && level >= 1 &&
             level <= StaticConstants::UnionEnterLvMax && invest >= 0,
         Refused::kNotUnderstood);
}

void CheckUnionName(Turn& turn, const std::string& name) {
  Demand(!name.empty(), Refused::kUnionNameless);
  Demand(IsUnionNameGood(name, turn.rules.forbiddenWords), Refused::kWrongName);
  // Folded once and then compared with every union's name. What counts is likeness, so a name need
  // not be the same to be taken.
  FoldedName folded(name);
  bool isTaken = std::ranges::any_of(
      turn.unions.All(), [&](const Union* one) { return turn.game.names.IsLike(one->name, folded); });
  Demand(!isTaken, Refused::kUnionNameTaken);
}

// He brings what he still needs help with.
void ComeInto(Union& one, Player& player, Turn& turn) {
  one.Enter(player.userId, turn.now);
  // The exchange empties his past, so that a plea is not hung a second time in a later union. Hang
  // plans the residents' first help anew from now.
  for (Plea& plea : std::exchange(player.unionPast.pleas, {})) Hang(one, std::move(plea), turn);
}

// And takes it with him, and the reward for what he has done.
void GoFrom(Union& one, Player& player, UnionDeed how, Turn& turn) {
  // Task and pleas have to be looked at while he is still a member, so both come before Remove.
  if (const Bounty* task = one.TaskOf(player.userId); task && task->IsDone())
    PayTask(turn, one, player, *task);
  for (const Plea& plea : one.pleas)
    if (plea.userId == player.userId) player.unionPast.pleas.push_back(plea);
  // Who did it is named only when he was thrown out; on leaving it stays empty.
  one.Remove(player.userId, how, turn.now, how == UnionDeed::kThrownOut ? turn.Me().userId : "");
  // Only the first union left on a day is noted. After leaving A and then B it is still A, so
  // FollowUnion adds him clicks in A but not in B for the rest of the day.
  if (UnionDay& today = BeginUnionDay(player, turn.now); today.left.empty()) today.left = one.id;
}

Response_Union_Create Found(Turn& turn, const Request_Union_Create& request) {
  Player& player = turn.Change();
  turn.DemandLevel(Par::UnionLevel);
  Demand(!turn.unions.Of(player.userId), Refused::kUnionNotFounded, "he is in one");
  // Goes before the name is checked, so that the name of his earlier union does not stand in the
  // way of the new one.
  if (const Union* earlier = EarlierUnionOf(turn, player)) turn.unions.Dissolve(*earlier);
  CheckUnionName(turn, request.unionName);
  CheckDoor(request.enterSetting, request.enterLevel, request.enterInvest);
  turn.reason = EItemLogReason::UnionCreate;
  // Comes after the checks of level, name and door, so nothing is asked for a union that is
  // refused.
  request.useGem ? turn.Pay(0, int64_t(turn.rules.Parameter(Par::UnionGems)))
                 : turn.Pay(int64_t(turn.rules.Parameter(Par::UnionGold)), 0);
  Union& mine = turn.unions.Found(request.unionName);
  mine.enterSetting = request.enterSetting;
  mine.enterLevel = request.enterLevel;
  mine.enterInvest = request.enterInvest;
  // Reckoned from his own hall at once; later changes come through SetPlaces.
  mine.places = PlacesOf(player, turn.rules);
  mine.owners = {player.userId};
  ComeInto(mine, player, turn);
  Response_Union_Create reply;
  reply.unionData = ShortOf(mine, player.userId);
  return reply;
}

Response_Union_Enter Enter(Turn& turn, const Request_Union_Enter& request) {
  Player& player = turn.Change();
  const Union* found = turn.unions.Find(request.unionId);
  // A number that was once in use gets another answer than one that never was.
  Demand(found, turn.game.unions.HasHad(request.unionId) ? Refused::kUnionDissolved : Refused::kNoSuchUnion);
  Demand(!turn.unions.Of(player.userId), Refused::kUnionNotEntered, "he is in one");
  Demand(!player.awaitsCharacter, Refused::kUnionNotEntered, "nobody knows him");
  auto why = DoorFor(player, *found, turn.now)
                 .Refuses(player.data.level, player.data.invest, int(turn.rules.Parameter(Par::UnionLevel)));
  if (why) throw Refusal(*why);
  int wait = found->WaitOf(player.userId, turn.now);
  // The wait that is left goes with the refusal, so that it can be shown.
  Demand(!wait, Refused::kUnionWait, ToText(wait));
  Union& mine = turn.unions.Change(*found);
  ComeInto(mine, player, turn);
  Response_Union_Enter reply;
  reply.unionId = mine.id;
  reply.unionData = ShortOf(mine, player.userId);
  return reply;
}

Response_Union_Leave Leave(Turn& turn, const Request_Union_Leave&) {
  Player& player = turn.Change();
  Union& left = ChangeUnionOf(turn, EUnionJob::Common);
  // Emptied here so that MembershipNow does not take him for thrown out: it goes by a unionId
  // without a union.
  player.membership = {};
  GoFrom(left, player, UnionDeed::kLeave, turn);
  return {};
}

// ---- Who may do what

void DemandRuleOver(Turn& turn, const Union& mine, const std::string& userId) {
  const Comrade* comrade = mine.Find(userId);
  // Who asks has to be a member of `mine`, as his own entry is not checked; both callers have the
  // union from the turn's player. A target who is no member is refused.
  Demand(comrade && MayRuleMember(mine.id, mine.Find(turn.Me().userId)->job, comrade->job),
         Refused::kNotYours);
}

Response_Union_KickOut ThrowOut(Turn& turn, const Request_Union_KickOut& request) {
  Union& mine = RuleUnionOf(turn);
  DemandRuleOver(turn, mine, request.targetId);
  // While an earlier leader may still come back, players cannot be thrown out; residents can.
  Demand(IsResident(request.targetId) || !mine.IsAwaiting(turn.now), Refused::kUnionWait,
         "who leads it may come back");
  // What a player has had of it by now stays his.
  if (IsResident(request.targetId))
    mine.Remove(request.targetId, UnionDeed::kThrownOut, turn.now, turn.Me().userId);
  else
    GoFrom(mine, turn.ChangeOther(request.targetId), UnionDeed::kThrownOut, turn);
  Response_Union_KickOut reply;
  reply.unionDetailData = DetailOf(turn, mine);
  return reply;
}

// There is one president: who names another one goes on as a manager. Residents lead no players.
Response_Union_SetUserRole SetJob(Turn& turn, const Request_Union_SetUserRole& request) {
  Union& mine = ChangeUnionOf(turn, EUnionJob::President);
  DemandRuleOver(turn, mine, request.targetId);
  Demand(!mine.IsAwaiting(turn.now), Refused::kUnionWait, "who leads it may come back");
  auto job = EUnionJob(request.unionJob);
  // The job is a plain number from the request and may be anything, so the cast is checked before
  // it is used.
  Demand(job == EUnionJob::Common || job == EUnionJob::Manager || job == EUnionJob::President,
         Refused::kNotUnderstood);
  const std::string& userId = turn.Me().userId;
  if (job == EUnionJob::President) {
    Demand(!IsResident(request.targetId), Refused::kNotYours, "residents lead no players");
    // The old president steps down before SetJob names the new one, so that there are not two at a
    // time.
    mine.Find(userId)->job = int(EUnionJob::Manager);  // that somebody else leads says it all
  }
  mine.SetJob(request.targetId, job, turn.now, userId);
  Response_Union_SetUserRole reply;
  reply.userId = request.targetId;
  reply.unionDetailData = DetailOf(turn, mine);
  return reply;
}

// Without a name it keeps its own.
Response_Union_SetInfo SetDoor(Turn& turn, const Request_Union_SetInfo& request) {
  Union& mine = RuleUnionOf(turn);
  CheckDoor(request.enterSetting, request.enterLevel, request.enterInvest);
  if (!request.unionName.empty() && request.unionName != mine.name) {
    // Called for its demand alone: a manager may set the door, but the name is for the president.
    ChangeUnionOf(turn, EUnionJob::President);
    Demand(!mine.IsAwaiting(turn.now), Refused::kUnionWait, "who leads it may come back");
    CheckUnionName(turn, request.unionName);
    mine.name = request.unionName;
  }
  mine.enterSetting = request.enterSetting;
  mine.enterLevel = request.enterLevel;
  mine.enterInvest = request.enterInvest;
  ++mine.changes;
  Response_Union_SetInfo reply;
  reply.unionDetailData = DetailOf(turn, mine);
  return reply;
}

// Whoever pays for it takes the place of a president who has been away for days. Nobody does who has only come for that.
Response_Union_Impeach VoteOut(Turn& turn, const Request_Union_Impeach& request) {
  Union& mine = ChangeUnionOf(turn, EUnionJob::Common);
  // Copies, since the jobs change below and President() would then give somebody else.
  const std::string userId = turn.Me().userId, president = mine.President().userId;
  // The request has to name who leads now. If another has taken the place in the meantime, it is
  // refused instead of hitting the wrong one.
  Demand(president == request.userId && president != userId, Refused::kNotYours);
  int last = LastActiveOf(turn, president);
  int away = int(turn.rules.Parameter(Par::PresidentAway));
  // A `last` of 0 means that he is there now. A president without a record has 1 and counts as
  // long away.
  Demand(last && turn.now - last >= away, Refused::kNotNow);
  // Nor does anybody pay for a place that goes back to who has led it.
  int begin = std::max(mine.Find(userId)->since + away, mine.IsAwaiting(turn.now) ? mine.awaitedUntil : 0);
  // Whoever votes has to have been a member for as long as the president must be away. With
  // `since` 1000 and 500 seconds, somebody who tries at 1200 is refused with 300 to go.
  Demand(turn.now >= begin, Refused::kNotNow, ToText(begin - turn.now));
  turn.Pay(0, int64_t(turn.rules.Parameter(Par::VotingOutGems)));
  // Told with the job he had, before it is taken from him. The old president then becomes a common
  // member before the new one is named.
  mine.Tell(UnionDeed::kVotedOut, turn.now, president, userId, int(EUnionJob::President));
  mine.Find(president)->job = int(EUnionJob::Common);
  mine.SetJob(userId, EUnionJob::President, turn.now, userId);
  Response_Union_Impeach reply;
  reply.userId = president;
  reply.unionDetailData = DetailOf(turn, mine);
  return reply;
}

// ---- The notice

Response_Union_Notice ShowNotice(Turn& turn, const Request_Union_Notice&) {
  Response_Union_Notice reply;
  reply.unionNotice = UnionOf(turn).notice;
  return reply;
}

// Several lines as people may write them in the talk, but without words that would be hidden there.
std::string TidyNotice(const std::string& notice, const Rules& rules) {
  constexpr size_t kGap = 1;
  std::u32string letters = FromUtf8(notice);
  // A notice that is too long is refused, not shortened. Of the characters below a space only the
  // line break may be in it.
  Demand(Utf16Length(notice) <= kLongestNotice && CutNotice(notice) == notice &&
             std::ranges::none_of(letters, [](char32_t c) { return c < ' ' && c != '\n'; }) &&
             std::ranges::none_of(rules.forbiddenWords,
                                  [&](auto& word) { return word.Find(letters, 0, kGap).has_value(); }),
         Refused::kWrongName);
  std::string tidy;
  for (std::string_view line : Split(notice, '\n')) tidy.append(TidyLine(line)).append("\n");
  // Every line got a break behind it, so the last one is taken off: "a\nb" comes out with one
  // break and not two.
  tidy.pop_back();
  return tidy;
}

Response_Union_SetNotice SetNotice(Turn& turn, const Request_Union_SetNotice& request) {
  Union& mine = RuleUnionOf(turn);
  Demand(!IsMuted(turn), Refused::kMuted);
  std::string notice = TidyNotice(request.unionNotice, turn.rules);
  // Saving the same text again neither raises the counter nor sends the members another message.
  // Compared after tidying, so differences that TidyLine removes do not count.
  if (mine.notice != notice) {
    mine.notice = notice;
    ++mine.changes;
    TellUnion(turn, turn.Me(), ESystemMsgType::UnionNotice, {mine.notice});
  }
  Response_Union_SetNotice reply;
  reply.unionNotice = mine.notice;
  return reply;
}

const Commands kCommands{Show,     ShowThrownOut, ShowNews, Found,   Enter,      Leave,
                         ThrowOut, SetJob,        SetDoor,  VoteOut, ShowNotice, SetNotice};

}  // namespace
}  // namespace server
