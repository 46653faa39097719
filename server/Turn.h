#pragma once
#include <functional>
#include <set>
#include <stdexcept>

#include "client/messages/ChangeKinds.h"
#include "client/messages/DesignMessages.h"
#include "client/messages/Refused.h"
#include "server/Game.h"

namespace server {

using game::Refused;

// Thrown by a handler: the request has an error code for an answer, and nothing has changed.
struct Refusal : std::runtime_error {
  explicit Refusal(Refused code_, const std::string& reason = "") : std::runtime_error(reason), code(code_) {}
  Refused code;
};
// Refuses unless the condition holds.
inline void Demand(bool condition, Refused code, const std::string& reason = "") {
  if (!condition) throw Refusal(code, reason);
}

// One request being answered. What a handler changes counts only if it ends well; then the client is told of every
// value that is another now, before it gets the answer.
class Turn {
 public:
  Turn(Game& game_, std::shared_ptr<Session> session_);

  Game& game;
  const Rules& rules;
  const int now;  // Unix seconds
  // Null before the login.
  std::shared_ptr<Session> session;
  std::string_view text;  // the request as it came
  uint32_t number = 0;    // its own; 0 for none
  Origin origin;

  // Who asks, and the same to be changed. Refuse when he may not play.
  const Player& Me();
  Player& Change();
  // Who asks, with what has grown by now: for answers that change nothing.
  Player MeByNow();
  // Somebody else's, for gifts and the like. His client hears of it with the answer to its next request.
  Player& ChangeOther(const std::string& userId);
  // A new player, who is the one that asks from now on. Gives his id.
  std::string Begin(const Player& player);
  // Why the player's values change, for the client.
  EItemLogReason reason{};
  // Pieces of furniture that the client wants to see even if they are as before.
  std::set<int> shown;
  // What customers took from shelves, and what came in its place: the client lets it fly.
  std::vector<Response_Design_ShelfEquipChange> shelfNews;
  // The answer names all customers; nobody has to be told of them besides.
  bool listsCustomers = false;
  // Places of shelves, each after its shelf, that a finished piece flies to.
  std::set<std::pair<int, int>> flown;
  // Workers who have made something. The client hears of them even if they learned nothing by it.
  std::set<int> taught;
  // Who has just been hired: the answer brings him, after the drawings that he knows.
  int hired = 0;

  void Pay(int64_t gold, int64_t gems);
  // A message that travels before the answer.
  void Push(HttpMsgRspdBase& message);
  void Push(HttpMsgRspdBase&& message) { Push(message); }
  // One that the client can take only once it has the answer. Gone with it when the request is refused.
  void PushAfter(HttpMsgRspdBase&& message);

  // ---- For the commands' table
  // Writes the changes down; Settle makes them the state that others see, Forget drops them.
  void Keep();
  void KeepAnswer();
  void Settle();
  void Forget();
  // With what was to follow it.
  void Answer(HttpMsgRspdBase& message);

  std::vector<std::string> messages;
  std::string newSession;  // the name of the one that this turn began

 private:
  // What time has done to him.
  void Advance(Player& player);
  void TellChanges(Player before, Player after);

  const Player* me_ = nullptr;
  bool isAllowed_ = false;
  std::optional<Player> draft_;
  std::map<std::string, Player> others_;  // drafts too
  std::vector<std::string> after_;
};

// Which function answers which request. A file of handlers ends with a table of them:
//   Response_User_ChangeName ChangeName(Turn& turn, const Request_User_ChangeName& request) { .. }
//   const Commands kCommands{ChangeName, ..};
class Commands {
 public:
  using Handler = std::function<void(Turn&, const HttpMsgRqstBase&)>;

  template <class... Replies, class... Requests>
  explicit Commands(Replies (*... handlers)(Turn&, const Requests&)) {
    (Add(handlers), ...);
  }
  // Null when nobody answers that command.
  static const Handler* Find(int command);
  // Carries it out as a whole, or gives the reason why nothing has changed. The answer is written once it is known what
  // else the client has to hear.
  NOT_REFLECTED static std::optional<Refusal> Try(
      Turn& turn, const std::function<void()>& handle, const std::function<void()>& answer = [] {});

 private:
  static std::map<int, Handler>& All();

  template <class Reply, class Request>
  static void Add(Reply (*handler)(Turn&, const Request&)) {
    All()[Request::wCmd] = [handler](Turn& turn, const HttpMsgRqstBase& request) {
      Reply reply;
      auto refusal = Try(
          turn, [&] { reply = handler(turn, static_cast<const Request&>(request)); },
          [&] { turn.Answer(reply); });
      if (!refusal) return;
      reply = {};
      reply.errorCode = int(refusal->code);
      reply.message = refusal->what();
      turn.Answer(reply);
    };
  }
};

}  // namespace server
