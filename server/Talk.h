#pragma once
#include <map>
#include <unordered_map>

#include "client/messages/ChatMessages.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/UserRecords.h"
#include "server/Database.h"

namespace server {

using namespace game;

struct Player;
class Turn;

// ---- For features that have something to tell

// What a player does becomes a line among the news of his union; `facts` as ESystemMsgType names them. Nothing without a
// union. What a union brings about itself stands in its `tales`.
void TellUnion(Turn& turn, const Player& who, ESystemMsgType what, const std::vector<std::string>& facts);
// The same for what runs across everybody's screen.
void TellAll(Turn& turn, const Player& who, ERaceLampType what, const std::vector<std::string>& facts);

// Whoever may not chat, because he has disturbed others.
bool IsMuted(Turn& turn);
// One line that others will read, as they may see it: refuses more than 100 letters, and what shows none.
std::string CheckedLine(const Turn& turn, std::string_view text);

// ---- For `Turn`: the tales of unions
void TellTales(Turn& turn);

// ---- For the heartbeat: whether somebody else has written, and what runs across the screen
void TellTalk(Turn& turn, const Request_Heartbeat& request, Response_Heartbeat& reply);

// Lines that are read together. A union's rooms bear its id.
struct TalkRoom {
  EChatChannel channel = EChatChannel::World;
  std::string name;
  auto operator<=>(const TalkRoom&) const = default;
};

// Something that was said. Others hear it once the request has ended well.
struct Said {
  TalkRoom room;
  ChatContent line;  // `chatIndex` counts in its room
  // What may be done many times in a minute is told once: with the sum of the gold at its end, or as it was last.
  int64_t gold = 0;
  bool isLatest = false;
  bool Waits() const { return gold || isLatest; }
  std::string source;  // whose lines count together: the mark of an address, or the writer's id
  // ---- Once it is written
  int number = 0;  // among the lines of all rooms
  int ahead = 0;   // by how much the numbers of its room have outrun the clock
};

// In the name of whoever that is.
ChatContent LineOf(const std::string& userId, const UserData& who, const std::string& text);
void Say(Turn& turn, const TalkRoom& room, const std::string& userId, const UserData& who,
         const std::string& text);

// What players have said: a hundred lines of each room, half of them of one writer at most; then the oldest of the address
// that has most of them goes. They lie in the accounts'
// database and, for those who talk, in memory. Each room counts its own lines, and goes on by one a second: so the lines of
// residents have numbers that follow from their time and from what players wrote before, and need not be kept. Heartbeats
// have one number for all rooms.
class Talk {
 public:
  Talk(Database& database, int founded);
  ~Talk();

  // The oldest first.
  const std::vector<Said>& Of(const TalkRoom& room);
  // That of what a resident says there then. Players' lines of the same second follow.
  int NumberAt(const TalkRoom& room, int time);
  // When he has said his latest lines in all rooms of that channel, the latest first; older ones may be missing.
  std::vector<int> TimesOf(const std::string& userId, EChatChannel channel) const;
  // Stands for an address; nobody can tell which.
  std::string MarkOf(const std::string& address) const;
  // Numbers the lines and writes them down; Hold makes them heard.
  void Write(std::vector<Said>& lines, int now);
  void Hold(const std::vector<Said>& lines);
  // Between two requests: tells what a minute has brought together.
  void Settle(int now) {
    if (now >= nextSum_) TellSums(now);
  }

  // ---- For heartbeats: numbers of all rooms together
  // Above all that was ever heard by then.
  int Newest(int now) const { return std::max(last_, NumberAt(now) - 1); }
  // Clients may name any number.
  int TimeOf(int number) const {
    return int(std::clamp<int64_t>(int64_t(number) + begin_, begin_, std::numeric_limits<int>::max()));
  }
  // The text of "server.json" that runs across the screens, under a number of its own.
  const Said& Announced(const std::string& text, int now);

  // ---- When players listen: what was said since their last visit is new to them
  void BeginVisit(const std::string& userId, int lastActive);
  struct Visits {
    int before = 0, latest = 0;  // the end of the one before this, and when he was here last
  };
  // He is here; gives how it was until now.
  Visits Visit(const std::string& userId, int now);

 private:
  int NumberAt(int time) const { return time - begin_; }
  int NextNumber(int now) { return last_ = std::max(last_ + 1, NumberAt(now)); }
  void NumberInRoom(Said& said, int now);
  void TellSums(int now);

  Database& database_;
  const std::string salt_;
  int begin_ = 0, last_ = 0;
  std::map<TalkRoom, std::vector<Said>> rooms_;
  std::vector<Said> sums_;
  int nextSum_ = std::numeric_limits<int>::max();
  Said announced_;
  std::unordered_map<std::string, Visits> visits_;
};

// ---- What residents say, by the clock

// Residents say something once in such a time.
constexpr int kTalkSeconds = 600;
// When: a moment for each kind of room.
int TalkMomentOf(int round, EChatChannel channel);
bool IsTalkMoment(int time);
// Their latest lines after that number, `most` at most; the oldest first.
std::vector<ChatContent> TalkOfResidents(const Turn& turn, const TalkRoom& room, int after, size_t most);

}  // namespace server
