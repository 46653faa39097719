#pragma once
#include "client/messages/MsgObjectFactory.h"
#include "engine/reflect/Alike.h"
#include "server/Turn.h"

namespace server {

// A part of what clients know of their players: some fields of a player, and the function that shows them. It changes
// nothing; a handler of the question for them will do. A file of handlers names its parts below its commands:
//   const Told kTold{ShowLetters, &Player::letters};
// A function of the player serves as a field where only a piece of one counts.
// The client hears of it as soon as a field has changed, and again when that was lost on its way. Answers of the same
// feature say themselves what they change; so do those of other features whose commands are named first.
class NOT_REFLECTED Told {
 public:
  template <class Reply, class... Fields>
  explicit Told(Reply (*show)(Turn&), Fields... fields) : Told({}, show, fields...) {}
  // One that no answer says, not even of its own feature.
  enum Way { kByItself };
  template <class Reply, class... Fields>
  Told(Way, Reply (*show)(Turn&), Fields... fields) {
    Add({}, show, fields...);
  }
  template <class Reply, class Request, class... Fields>
  explicit Told(Reply (*show)(Turn&, const Request&), Fields... fields) : Told({}, show, fields...) {}

  template <class Reply, class Request, class... Fields>
  Told(std::initializer_list<int> saidBy, Reply (*show)(Turn&, const Request&), Fields... fields)
      : Told(
            saidBy, [show](Turn& turn) { return show(turn, *AnyRequest<Request>()); }, fields...) {}
  template <class Show, class... Fields>
  Told(std::initializer_list<int> saidBy, Show show, Fields... fields) {
    std::vector<int> commands = saidBy;
    commands.push_back(std::invoke_result_t<Show, Turn&>::wCmd);
    Add(commands, show, fields...);
  }

  static void TellAll(Turn& turn, const Player& before, const Player& after) {
    for (auto& tell : All()) tell(turn, before, after);
  }

 private:
  using Part = std::function<void(Turn&, const Player& before, const Player& after)>;
  // The answers to these commands, and to others of their features, say it.
  template <class Show, class... Fields>
  static void Add(const std::vector<int>& saidBy, Show show, Fields... fields) {
    All().push_back([=](Turn& turn, const Player& before, const Player& after) {
      bool isSame = (AreAlike(std::invoke(fields, before), std::invoke(fields, after)) && ...);
      bool isSaid =
          std::ranges::any_of(saidBy, [&](int command) { return AreOneFeature(command, turn.command); });
      turn.Tell(0, !isSame, isSaid, [&] { return show(turn); });
    });
  }

  static std::vector<Part>& All() {
    static std::vector<Part> all;
    return all;
  }
  // A feature has a hundred of commands to itself. Only those of 101 belong to several, with a header for each.
  static bool AreOneFeature(int one, int other) {
    constexpr int kShared = 101;
    auto headerOf = [](int command) { return MsgObjectFactory::Instance().HeaderOf(command); };
    return one / 100 == other / 100 && (one / 100 != kShared || headerOf(one) == headerOf(other));
  }
  template <class Request>
  static std::shared_ptr<Request> AnyRequest() {
    return std::static_pointer_cast<Request>(
        MsgObjectFactory::Instance().createRqstMsgObjectByCommand(Request::wCmd));
  }
};

}  // namespace server
