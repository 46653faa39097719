#pragma once
#include <functional>
#include <memory>
#include <unordered_map>

#include "server/Database.h"
#include "server/Known.h"
#include "server/Player.h"

namespace server {

// One login. Lasts until the player has logged in a few more times.
struct Session {
  std::string userId, device;
  std::string key;  // of its messages' cipher
  int64_t id = 0;
  uint32_t lastNumber = 0;                   // the highest of the requests whose answers are kept
  uint32_t forgotten = 0;                    // up to there nobody knows any more what was carried out
  size_t answers = 0, bytes = 0;             // that are kept
  int64_t answered = 0;                      // when the latest of them was given
  std::map<uint32_t, std::string> refusals;  // the latest, by the numbers of their requests
  std::map<size_t, int64_t> fetched;         // what its client knows of each kind of `News`
  std::map<int, int> sciences;               // the levels of the union's that its client has been shown
};

// Who plays here: players, how they prove who they are, and their logins.
class Accounts {
 public:
  // Brings players up to date who were saved by an older server, and says what is wrong with one: nothing when he is
  // sound.
  using Renew = std::function<std::string(Player&)>;
  Accounts(const engine::Path& file, const Renew& renew);

  // ---- Players
  // Null when there is none. Throws when his record is damaged: it stays as it is, and he cannot play.
  const Player* Find(const std::string& userId);
  // Stays as it is until the change that it belongs to is kept: see Replace.
  void Save(const Player& player);
  // What Find gives from now on.
  void Replace(const Player& player);
  // What his client knows of him; `said` is the number that it brings. Null when he does not play.
  Known& KnownBy(const std::string& userId, std::optional<int64_t> said);
  Known* FindKnown(const std::string& userId);
  std::string NextUserId();
  // When the first of them could come: the town's people count from then on.
  int Founded() const { return founded_; }
  // Between two requests: memory is for those who play.
  void Tidy();

  // ---- Proofs
  // What a token says that the server gave out.
  struct Proof {
    std::string userId, mark;
    int number = 0;         // of the player's tokens: earlier ones are worthless
    bool isTicket = false;  // good for some minutes; leads to a new token
  };
  std::string TokenOf(const Player& player) const;
  // For somebody who has shown that the player's platform account is his.
  std::string TicketFor(const Player& player) const;
  std::optional<Proof> Check(const std::string& token) const;

  // Whom an account of a platform belongs to; empty when nobody.
  std::string FindBound(int platform, const std::string& account);
  void Bind(const std::string& userId, int platform, const std::string& account);

  // ---- Logins
  // Gives the text that names the new session.
  std::string Begin(const Session& session);
  std::shared_ptr<Session> FindSession(const std::string& token);
  // Where the player logged in last; empty when he never did.
  std::string LastDevice(const std::string& userId);
  // Somebody has logged in as this player on another device since.
  bool IsElsewhere(const Session& session) { return LastDevice(session.userId) != session.device; }
  // Somebody else has that number from now on.
  void EndLogins(const std::string& userId);
  // Whoever plays by other tables than these has to log in again.
  void EndOldLogins(const std::string& tables);

  // ---- Answers that must not be given twice: kept together with the change, for requests that come again
  struct Answer {
    std::vector<std::string> messages;
    std::string numbers;
  };
  void KeepAnswer(Session& session, uint32_t number, std::string_view request, const Answer& answer);
  // For a while, in memory only.
  void KeepRefusal(Session& session, uint32_t number, const std::string& message);
  // Without messages when the request is new.
  Answer FindAnswer(const Session& session, uint32_t number, std::string_view request);

  Database& Storage() { return database_; }

 private:
  std::string Sign(const std::string& claims) const;
  void ForgetAnswers(Session& session);
  void DropOldAnswers(int64_t now);

  const engine::Path file_;
  Database database_;
  const Renew renew_;
  std::string secret_;
  int founded_ = 0;
  std::unordered_map<std::string, Player> players_;
  std::unordered_map<std::string, Known> known_;                        // to the clients of those who play
  std::unordered_map<std::string, std::shared_ptr<Session>> sessions_;  // by the digest of their names
  std::unordered_map<std::string, std::string> devices_;                // where each player logged in last
  std::string record_;  // the text that was written last: its memory serves again
  int64_t nextCopy_ = 0, nextClock_ = 0;
  int64_t tidied_ = 0;             // answers until then are gone, but for the newest of each login
  std::shared_ptr<void> copying_;  // waits for its thread in the end
};

}  // namespace server
