// Who hears what, and who may say it.
#include "client/config/PeopleNames.h"
#include "client/config/WorldPar.h"
#include "server/Talk.h"
#include "server/Turn.h"
#include "server/Wheel.h"

namespace server {
namespace {

constexpr size_t kMostLines = 100;

Response_Chat_Data LinesOf(Turn& turn, const TalkRoom& room, int after) {
  Response_Chat_Data reply;
  reply.chatChannel = int(room.channel);
  if (IsMuted(turn)) reply.errorCode = int(Refused::kMuted);
  // Without a union there is nobody to hear.
  if (room.channel != EChatChannel::World && room.name.empty()) return reply;
  auto& lines = reply.chatList;
  for (const Said& said : turn.game.talk.Of(room))
    if (said.line.chatIndex > after) lines.push_back(said.line);
  std::ranges::copy(TalkOfResidents(turn, room, after, kMostLines - std::min(kMostLines, lines.size())),
                    std::back_inserter(lines));
  std::ranges::stable_sort(lines, {}, &ChatContent::chatIndex);
  return reply;
}

// An answer for each channel.
Response_Chat_Data ShowLines(Turn& turn, const Request_Chat_Data& request) {
  const std::string& unionId = turn.Me().membership.unionId;
  turn.Push(LinesOf(turn, {EChatChannel::World, ""}, request.chatIndex));
  turn.Push(LinesOf(turn, {EChatChannel::Union, unionId}, request.unionChatIndex));
  return LinesOf(turn, {EChatChannel::System, unionId}, request.systemMsgIndex);
}

// Seconds until he has written fewer than `most` lines there in the last `seconds`. Those in other unions count too.
int PauseFor(Turn& turn, const TalkRoom& room, int seconds, size_t most) {
  turn.game.talk.Of(room);  // now it knows them
  std::vector<int> times = turn.game.talk.TimesOf(turn.Me().userId, room.channel);
  return times.size() < most ? 0 : std::max(0, times[most - 1] + seconds - turn.now);
}

Response_Chat_Send Write(Turn& turn, const Request_Chat_Send& request) {
  constexpr int kClocksDiffer = 2, kUnionSeconds = 30, kUnionLines = 10;
  const Player& player = turn.Me();
  turn.game.Allow();
  Demand(!IsMuted(turn), Refused::kMuted);
  turn.DemandLevel(Par::ChatLevel);
  auto channel = EChatChannel(request.chatChannel);
  bool isUnion = channel == EChatChannel::Union;
  Demand(isUnion || channel == EChatChannel::World, Refused::kNotUnderstood);
  Demand(!isUnion || !player.membership.unionId.empty(), Refused::kNotYours, "no union");
  std::string text = CheckedLine(turn, request.content);
  TalkRoom room{channel, isUnion ? player.membership.unionId : ""};
  int pause = int(turn.rules.Parameter(Par::ChatPause)) - kClocksDiffer;
  int wait = isUnion ? PauseFor(turn, room, kUnionSeconds, kUnionLines) : PauseFor(turn, room, pause, 1);
  Demand(!wait, Refused::kTooMany, ToText(wait));
  // Whoever says little does not wait for those who talk at his address.
  Demand(turn.game.firstLines.Allow(Rates::kFirstLine, Concat(request.chatChannel, " ", player.userId)) ||
             turn.game.rates.Allow(isUnion ? Rates::kUnionTalk : Rates::kTownTalk, turn.origin.address),
         Refused::kTooMany, "1");
  Say(turn, room, player.userId, player.data, text);
  return {};
}

const Commands kCommands{ShowLines, Write};

// ---- What heartbeats tell

const TalkRoom kAcrossTheScreen{EChatChannel::RaceLamp, ""};

struct Heard {
  int number = 0, time = 0;
  bool Knows(const Said& said) const { return number ? said.number <= number : said.line.chatTime <= time; }
};

// What residents do and what he has written himself is no news.
bool HasNews(Turn& turn, const TalkRoom& room, const Heard& heard) {
  return std::ranges::any_of(turn.game.talk.Of(room), [&](const Said& said) {
    const std::string& userId = said.line.userId;
    return !heard.Knows(said) && userId != turn.Me().userId && !IsResident(userId);
  });
}

ChatContent WinLine(const Recording& win, Talk& talk) {
  ChatContent line;
  line.chatIndex = talk.NumberAt(kAcrossTheScreen, win.recordingTime);
  line.chatTime = win.recordingTime;
  line.nickName = win.name;
  line.content = Concat(int(ERaceLampType::Prize), "|", win.recordingContent, "|", win.count);
  return line;
}

// `latest`: when he asked last.
void TellRaceLamp(Turn& turn, int known, int latest) {
  Response_Chat_Data news;
  news.chatChannel = int(EChatChannel::RaceLamp);
  // Who has just come hears only what is still true.
  if (const std::string& text = turn.game.House().announcement; !text.empty())
    if (const Said& said = turn.game.talk.Announced(text, turn.now); said.number > known)
      news.chatList.push_back(said.line);
  for (const Said& said : turn.game.talk.Of(kAcrossTheScreen))
    if (known && said.number > known && said.line.userId != turn.Me().userId)
      news.chatList.push_back(said.line);
  // Others in town win something too; that is worth a look once in some minutes.
  constexpr int kLongest = 3600;
  // Whoever talks much takes the numbers ahead of the clock.
  int from = std::max(std::min(turn.game.talk.TimeOf(known), latest - 1), turn.now - kLongest);
  if (known)
    for (const Recording& win : WinsOfOthers(turn, turn.Me(), from, turn.now - 1))
      if (win.quality == JackpotData::kVeryRare) news.chatList.push_back(WinLine(win, turn.game.talk));
  if (!news.chatList.empty()) turn.Push(news);
}

}  // namespace

bool IsMuted(Turn& turn) { return std::ranges::count(turn.game.House().muted, turn.Me().userId) > 0; }

std::string CheckedLine(const Turn& turn, std::string_view text) {
  Demand(Utf16Length(text) <= kLongestLine, Refused::kNotUnderstood, "too long");
  std::string line = TidyLine(text);
  Demand(!line.empty(), Refused::kNotUnderstood, "nothing to be seen");
  MaskWords(line, turn.rules.forbiddenWords, 1);
  return line;
}

void TellTalk(Turn& turn, const Request_Heartbeat& request, Response_Heartbeat& reply) {
  const std::string& unionId = turn.Me().membership.unionId;
  Talk& talk = turn.game.talk;
  Talk::Visits visits = talk.Visit(turn.Me().userId, turn.now);
  Heard heard{request.chatIndex, visits.before};
  reply.newChatEvent = HasNews(turn, {EChatChannel::World, ""}, heard);
  if (!unionId.empty()) {
    reply.newChatEvent |= HasNews(turn, {EChatChannel::Union, unionId}, heard);
    reply.newSystemMsgEvent = HasNews(turn, {EChatChannel::System, unionId}, heard);
  }
  TellRaceLamp(turn, request.raceLampIndex, visits.latest);
  reply.chatIndex = reply.raceLampIndex = talk.Newest(turn.now);
}

}  // namespace server
