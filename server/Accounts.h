#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <unordered_map>

#include "server/Database.h"
#include "server/Player.h"

namespace server {

// One login. Lasts until the player has logged in a few more times.
struct Session {
  std::string userId, device;
  std::string key;  // of its messages' cipher
  // The last requests and their answers, for those that come again.
  std::deque<std::pair<std::string, std::vector<std::string>>> answers;
};

// Who plays here: players, how they prove who they are, and their logins.
class Accounts {
 public:
  // `renew` brings players up to date who were saved by an older server.
  Accounts(const engine::Path& file, const std::function<void(Player&)>& renew);

  // ---- Players
  // Null when there is none.
  const Player* Find(const std::string& userId);
  // Stays as it is until the change that it belongs to is kept: see Replace.
  void Save(const Player& player);
  // What Find gives from now on.
  void Replace(const Player& player) { players_[player.userId] = player; }
  // The same for one whose client does not know yet.
  void ReplaceUnseen(const Player& player);
  // What his client knows of him; null when there is no such player.
  const Player* LastSeen(const std::string& userId);
  // His client knows everything now.
  void See(const std::string& userId) { seen_.erase(userId); }
  std::string NextUserId();

  // ---- Proofs
  // The secret text that logs the player in; always the same.
  std::string TokenOf(const std::string& userId) const;
  // Whose token it is; empty when it is none.
  std::string UserOf(const std::string& token) const;

  struct Binding {
    std::string userId;
    bool isProven;  // by the same token as when it was made
  };
  std::optional<Binding> FindBinding(int platform, const std::string& account, const std::string& token);
  void Bind(const std::string& userId, int platform, const std::string& account, const std::string& token);

  // ---- Logins
  // Gives the text that names the new session.
  std::string Begin(const Session& session);
  std::shared_ptr<Session> FindSession(const std::string& token);
  // Where the player logged in last; empty when he never did.
  std::string LastDevice(const std::string& userId);
  // Somebody has logged in as this player on another device since.
  bool IsElsewhere(const Session& session) { return LastDevice(session.userId) != session.device; }

  Database& Storage() { return database_; }

 private:
  Database database_;
  const std::function<void(Player&)> renew_;
  std::string secret_;
  std::unordered_map<std::string, Player> players_;
  std::unordered_map<std::string, Player> seen_;  // as they were before others changed them
  std::unordered_map<std::string, std::shared_ptr<Session>> sessions_;  // by the digest of their names
  std::unordered_map<std::string, std::string> devices_;                // where each player logged in last
};

}  // namespace server
