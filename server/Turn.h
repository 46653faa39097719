#pragma once
#include <functional>
#include <set>
#include <stdexcept>

#include "client/messages/ChangeKinds.h"
#include "client/messages/DesignMessages.h"
#include "client/messages/Refused.h"
#include "client/net/AnswerNumbers.h"
#include "client/net/MessageBody.h"
#include "server/Game.h"
#include "server/Known.h"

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
// value that is another now, before it gets the answer. With each answer it hears too what it has missed.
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
  int command = 0;
  Origin origin;

  // Who asks, and the same to be changed. Refuse when he may not play.
  const Player& Me();
  Player& Change();
  // Who asks, with what has grown by now: for answers that change nothing.
  Player MeByNow();
  // Somebody else's, for gifts and the like. His client hears of it with the answer to its next request.
  Player& ChangeOther(const std::string& userId);
  // What it changes of unions counts or is dropped with all the rest.
  UnionDrafts unions;
  // Who asks from now on. Gives his id.
  std::string Begin(const Player& player);
  // Somebody new, whom this request has made: a copy of it leads to him too.
  std::string newcomer;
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
  // What others hear of it.
  std::vector<Said> said;

  // Refuses whoever is below the level that this parameter of the game names.
  void DemandLevel(Par level);
  void Pay(int64_t gold, int64_t gems);
  // For one more making slot, hero or party, by its number. Gems open one before its level.
  void PayPlace(FieldCostConfig::Kind kind, int number, bool useGem);

  // ---- What the client knows of its player: see Told for a whole list at once

  // Brings the message that `make` gives if the client has to hear it: now that something has changed, unless the answer
  // itself says so, or because an earlier answer was lost or overtaken. `id` tells apart what such messages are about.
  // Gives whether it is told.
  template <class Make>
  bool Tell(int64_t id, bool hasChanged, bool isSaid, Make make) {
    int64_t since = Note({std::invoke_result_t<Make>::wCmd, id}, hasChanged, isSaid);
    if (since) TellOf(since, make());
    return since != 0;
  }
  template <class Make>
  bool Tell(int64_t id, bool hasChanged, Make make) {
    return Tell(id, hasChanged, false, make);
  }
  // Something about what has just changed: of no use to whoever hears of that later.
  void TellBesides(HttpMsgRspdBase&& message);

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
  void Refuse(HttpMsgRspdBase& message, const Refusal& refusal);

  std::vector<std::string> messages;
  // What travels beside them; empty when they are about nobody's state.
  std::string Numbers() const { return known_ ? numbers_.ToText() : ""; }
  std::string newSession;  // the name of the one that this turn began

 private:
  // What time has done to him.
  void Advance(Player& player);
  void TellClient();
  void TellChanges(Player before, Player after);
  // Somebody else's client hears it with its next answer.
  void TellOther(const Player& after);
  // The number of the change that the client has to hear of; 0 when it knows it.
  int64_t Note(const Known::Part& part, bool hasChanged, bool isSaid);
  void TellOf(int64_t change, HttpMsgRspdBase&& message);
  // As it travels.
  std::string TextOf(HttpMsgRspdBase& message) const;

  const Player* me_ = nullptr;
  bool isAllowed_ = false;
  std::optional<Player> draft_;
  std::map<std::string, Player> others_;  // drafts too
  std::vector<std::string> after_;

  Known* known_ = nullptr;
  AnswerNumbers numbers_;
  bool isForLater_ = false;  // its messages are not made yet
  int64_t change_ = 0;       // the number of what this request has changed
  std::vector<std::pair<int64_t, std::string>> told_;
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
      turn.command = Request::wCmd;
      auto refusal = Try(
          turn, [&] { reply = handler(turn, static_cast<const Request&>(request)); },
          [&] { turn.Answer(reply); });
      if (!refusal) return;
      reply = {};
      turn.Refuse(reply, *refusal);
    };
  }
};

}  // namespace server
