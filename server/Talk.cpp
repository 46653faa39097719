/*
 * Keeps what is said in the chat rooms, in a database table and, for rooms that were asked for, in
 * memory as well. Say and the functions built on it only put lines into turn.said. Write numbers
 * and stores lines and Hold then adds them to memory, in this order, since Hold needs the times
 * that Write sets. Lines that wait are not stored at first: Hold gathers them in sums_, and
 * TellSums writes them a minute later. Table and memory drop old lines by the same rule and have
 * to stay alike.
 */
#include "server/Talk.h"

#include <nlohmann/json.hpp>

#include "client/config/PeopleNames.h"
#include "engine/base/Bytes.h"
#include "engine/reflect/Json.h"
#include "server/Chance.h"
#include "server/Now.h"
#include "server/Ranking.h"
#include "server/Turn.h"

namespace server {
namespace {

// A room keeps 100 lines, and at most 50 of them from one writer.
constexpr int kKept = 100, kKeptOfOne = kKept / 2;
constexpr size_t kMostInMemory = 500;  // rooms, and visitors
constexpr int kSumSeconds = 60;

// Many who talk in turn drive out each other, and nobody else: neither other addresses, nor who says little behind theirs.
std::vector<Said>::const_iterator OldestOfMost(const std::vector<Said>& room) {
  std::unordered_map<std::string, int> bySource;
  std::map<std::pair<std::string, std::string>, int> byWriter;
  auto writer = [](const Said& said) { return std::pair(said.source, said.line.userId); };
  for (const Said& said : room) ++bySource[said.source], ++byWriter[writer(said)];
  // Compares the source first and the writer second. If one source has 60 lines, by writers with
  // 30, 20 and 10, and another has 41, the writer with 30 loses a line. The first of equals is
  // taken, and so his oldest, as rooms are in order of time.
  return std::ranges::max_element(
      room, {}, [&](const Said& said) { return std::pair(bySource[said.source], byWriter[writer(said)]); });
}

// Kind 3 with the facts a and b gives "3|a|b". Facts must not contain a bar themselves.
std::string Joined(int kind, const std::vector<std::string>& facts) {
  std::string text = ToText(kind);
  for (const std::string& fact : facts) text.append("|").append(fact);
  return text;
}

}  // namespace

ChatContent LineOf(const std::string& userId, const UserData& who, const std::string& text) {
  ChatContent line;
  line.userId = userId;
  line.nickName = who.nickName;
  line.gender = who.gender;
  line.level = who.level;
  line.roleDress = who.userDress;
  line.content = text;
  return line;
}

void Say(Turn& turn, const TalkRoom& room, const std::string& userId, const UserData& who,
         const std::string& text) {
  // Without an address the writer is his own source; otherwise only the mark of the address is
  // kept with the line.
  const std::string& address = turn.origin.address;
  turn.said.push_back({.room = room,
                       .line = LineOf(userId, who, text),
                       .source = address.empty() ? userId : turn.game.talk.MarkOf(address)});
}

void TellUnion(Turn& turn, const Player& who, ESystemMsgType what, const std::vector<std::string>& facts) {
  const Union* home = turn.unions.Of(who.userId);
  if (!home) return;
  // The last fact of a building cost is the amount, so facts must not be empty then. It is kept
  // out of the text so that Hold finds equal lines and adds up their gold: 100 and 250 become one
  // line ending in "|350".
  bool isSum = what == ESystemMsgType::UnionBuildCost;
  auto told = isSum ? std::vector(facts.begin(), facts.end() - 1) : facts;
  Say(turn, {EChatChannel::System, home->id}, who.userId, who.data, Joined(int(what), told));
  if (isSum) turn.said.back().gold = ToNumber<int64_t>(facts.back()).value_or(0);
  turn.said.back().isLatest = what == ESystemMsgType::UnionNotice;
}

void TellAll(Turn& turn, const Player& who, ERaceLampType what, const std::vector<std::string>& facts) {
  Say(turn, {EChatChannel::RaceLamp, ""}, who.userId, who.data, Joined(int(what), facts));
}

void TellTales(Turn& turn) {
  for (auto& [unionId, tale] : turn.unions.TakeTales()) {
    std::vector<std::string> facts;
    if (!tale.whom.empty()) facts = {tale.whom, CardOf(turn, tale.whom).nickName};
    Say(turn, {EChatChannel::System, unionId}, tale.userId, CardOf(turn, tale.userId),
        Joined(tale.kind, facts));
    // Write sets the time only where there is none, so the tale keeps its own.
    turn.said.back().line.chatTime = tale.time;
  }
}

// ---- Talk

Talk::Talk(Database& database, int founded) : database_(database), salt_(RandomBytes(16)) {
  // Residents have talked before the first player came.
  constexpr int kBefore = 3 * kDaySeconds;
  // Whoever heard what a restored copy does not know has heard lower numbers than all that follow.
  constexpr int kMostInADay = 1'000'000;
  database_.Run(
      "CREATE TABLE IF NOT EXISTS talk (number INTEGER PRIMARY KEY, channel INTEGER, room TEXT, line TEXT)");
  database_.Run("CREATE INDEX IF NOT EXISTS by_room ON talk (channel, room, number)");
  int restored = ToNumber<int>(database_.Run("SELECT COUNT(*) FROM skipped")[0][0]).value_or(0);
  // Each row in skipped moves the beginning back by another million: two rows, by 2,000,000.
  begin_ = founded - kBefore - restored * kMostInADay;
  // MAX over an empty table still gives one row, whose empty value is read as 0.
  last_ = ToNumber<int>(database_.Run("SELECT MAX(number) FROM talk")[0][0]).value_or(0);
  auto lacks = [&](const char* column) {
    return database_.Run("SELECT * FROM pragma_table_info('talk') WHERE name = ?", column).empty();
  };
  // In older servers all rooms counted together, and could be far ahead of the clock.
  if (lacks("ahead")) {
    // Has to be added before source, because Write inserts its values by position.
    database_.Run("ALTER TABLE talk ADD COLUMN ahead INTEGER DEFAULT 0");
    database_.Run("UPDATE talk SET ahead = number - ?1 WHERE number > ?1", NumberAt(int(Now())));
  }
  if (lacks("source")) {
    database_.Run("ALTER TABLE talk ADD COLUMN source TEXT");
    // Older lines have no address, so their writer becomes the source, as in Say.
    database_.Run("UPDATE talk SET source = line ->> '$.userId'");
  }
}

Talk::~Talk() {
  // With the greatest int as the time every sum is due, so none that still waits is lost.
  Guarded("talk", [&] { TellSums(std::numeric_limits<int>::max()); });
}

const std::vector<Said>& Talk::Of(const TalkRoom& room) {
  if (auto held = rooms_.find(room); held != rooms_.end()) return held->second;
  // Drops all rooms at once; they can be read again from the table. References given out earlier
  // no longer hold after this.
  if (rooms_.size() > kMostInMemory) rooms_.clear();
  std::vector<Said>& lines = rooms_[room];
  for (auto& row : database_.Run(
           "SELECT line, number, ahead, source FROM talk WHERE channel = ? AND room = ? ORDER BY number",
           int(room.channel), room.name)) {
    Said& said = lines.emplace_back(Said{.room = room});
    FromJson(ParseJson(row[0], "talk"), said.line);
    said.number = ToNumber<int>(row[1]).value_or(0);
    said.ahead = ToNumber<int>(row[2]).value_or(0);
    said.source = row[3];
  }
  return lines;
}

int Talk::NumberAt(const TalkRoom& room, int time) {
  const std::vector<Said>& lines = Of(room);
  auto isBefore = [&](const Said& said) { return said.line.chatIndex - said.ahead < NumberAt(time); };
  auto next = std::ranges::partition_point(lines, isBefore);
  // A room that had more lines than seconds is ahead of the clock, and the last line before that
  // time tells by how much. If the clock gives 1000 and that line was 3 ahead, the number is 1003.
  return NumberAt(time) + (next == lines.begin() ? 0 : std::prev(next)->ahead);
}

std::vector<int> Talk::TimesOf(const std::string& userId, EChatChannel channel) const {
  std::vector<int> times;
  // Looks only at rooms in memory and reads none from the table.
  for (auto& [room, lines] : rooms_)
    if (room.channel == channel)
      for (const Said& said : lines)
        if (said.line.userId == userId) times.push_back(said.line.chatTime);
  std::ranges::sort(times, std::greater());
  return times;
}

// The salt is drawn anew for each Talk, so an address keeps its mark while this object lives and
// has another after a restart.
std::string Talk::MarkOf(const std::string& address) const { return ToHex(Sha256(salt_ + address)); }

void Talk::NumberInRoom(Said& said, int now) {
  int latest = 0, ahead = 0;
  for (auto& row : database_.Run("SELECT line ->> '$.chatIndex', ahead FROM talk WHERE channel = ? AND "
                                 "room = ? ORDER BY number DESC LIMIT 1",
                                 int(said.room.channel), said.room.name)) {
    latest = ToNumber<int>(row[0]).value_or(0);
    ahead = ToNumber<int>(row[1]).value_or(0);
  }
  // Rises with every line, even within one second: after number 1003, 3 ahead of a clock at 1000,
  // comes 1004, 4 ahead. Later lines keep that lead, so ahead does not shrink.
  said.line.chatIndex = std::max(latest + 1, NumberAt(now) + ahead + IsTalkMoment(now));
  said.ahead = said.line.chatIndex - NumberAt(now);
}

void Talk::Write(std::vector<Said>& lines, int now) {
  for (Said& said : lines) {
    if (!said.line.chatTime) said.line.chatTime = now;
    // A waiting line has got its time by now, from which Hold counts the minute.
    if (said.Waits()) continue;
    NumberInRoom(said, now);
    said.number = NextNumber(now);
    int channel = int(said.room.channel);
    database_.Run("INSERT INTO talk VALUES (?, ?, ?, ?, ?, ?)", said.number, channel, said.room.name,
                  ToJsonText(said.line), said.ahead, said.source);
    // A limit of -1 means none in SQLite, so all lines of this writer after his newest 50 go.
    database_.Run(
        "DELETE FROM talk WHERE number IN (SELECT number FROM talk WHERE channel = ? AND room = ? AND "
        "line ->> '$.userId' = ? ORDER BY number DESC LIMIT -1 OFFSET ?)",
        channel, said.room.name, said.line.userId, kKeptOfOne);
    // The same choice as in OldestOfMost: the source with most lines, in it the writer with most,
    // and of his the lowest number. It deletes only when the room has more than 100.
    database_.Run(
        "DELETE FROM talk WHERE number = (SELECT MIN(number) FROM talk WHERE channel = ?1 AND room = ?2 "
        "GROUP BY source, line ->> '$.userId' ORDER BY SUM(COUNT(*)) OVER (PARTITION BY source) DESC, "
        "COUNT(*) DESC, MIN(number) LIMIT 1) AND (SELECT COUNT(*) FROM "
        "talk WHERE channel = ?1 AND room = ?2) > CAST(?3 AS INTEGER)",
        channel, said.room.name, kKept);
  }
}

void Talk::Hold(const std::vector<Said>& lines) {
  for (const Said& said : lines) {
    if (!said.Waits()) {
      auto held = rooms_.find(said.room);
      if (held == rooms_.end()) continue;  // it is read with the others when somebody asks
      std::vector<Said>& room = held->second;
      room.push_back(said);
      auto isHis = [&](const Said& other) { return other.line.userId == said.line.userId; };
      if (std::ranges::count_if(room, isHis) > kKeptOfOne) room.erase(std::ranges::find_if(room, isHis));
      if (int(room.size()) > kKept) room.erase(OldestOfMost(room));
      continue;
    }
    // A room has one latest line, whoever wrote it; sums must also agree in writer and text.
    auto isSame = [&](const Said& other) {
      return other.room == said.room && other.isLatest == said.isLatest &&
             (said.isLatest ||
              (other.line.userId == said.line.userId && other.line.content == said.line.content));
    };
    auto sum = std::ranges::find_if(sums_, isSame);
    if (sum == sums_.end()) {
      sums_.push_back(said);
      nextSum_ = std::min(nextSum_, said.line.chatTime + kSumSeconds);
    } else if (said.isLatest) {
      // The first time is kept, so that new changes do not put off the telling: a notice from
      // second 0 that is changed at 50 is told at 60 with the new text.
      int began = sum->line.chatTime;
      sum->line = said.line;
      sum->line.chatTime = began;
    } else {
      sum->gold += said.gold;
    }
  }
}

void Talk::TellSums(int now) {
  std::vector<Said> due;
  nextSum_ = std::numeric_limits<int>::max();
  std::erase_if(sums_, [&](const Said& sum) {
    int end = sum.line.chatTime + kSumSeconds;
    if (end <= now) return due.push_back(sum), true;
    nextSum_ = std::min(nextSum_, end);
    return false;
  });
  // Both marks are cleared, because a line that still waited would be passed over by Write and
  // gathered again by Hold.
  for (Said& sum : due)
    if (!std::exchange(sum.isLatest, false)) sum.line.content += Concat("|", std::exchange(sum.gold, 0));
  Database::Change change(database_);
  // Takes the real time, as the argument may be the greatest int from the destructor. Hold follows
  // only after Keep, so memory does not show lines that were not stored.
  Write(due, int(Now()));
  change.Keep();
  Hold(due);
}

void Talk::BeginVisit(const std::string& userId, int lastActive) {
  if (visits_.size() > kMostInMemory) visits_.clear();
  Visits& visits = visits_[userId];
  // Counts from whichever is later, the last question or the last activity.
  visits.before = std::max(visits.latest, lastActive);
}

Talk::Visits Talk::Visit(const std::string& userId, int now) {
  Visits& visits = visits_.try_emplace(userId, Visits{now, now}).first->second;
  // Gives the time of the previous question and puts the present one in its place: asked at 100
  // and 130, the second answer has 100. Somebody new gets the present time for both.
  return {visits.before, std::exchange(visits.latest, now)};
}

const Said& Talk::Announced(const std::string& text, int now) {
  std::string content =
      Joined(int(ERaceLampType::Notice), {"0", Replace(text, "|", "/")});  // a bar ends a field
  // The same text keeps its line, number and time; only another text gets a new number.
  if (announced_.line.content == content) return announced_;
  announced_.line.content = content;
  announced_.line.chatTime = now;
  announced_.number = announced_.line.chatIndex = NextNumber(now);
  return announced_;
}

}  // namespace server
