#include "server/Accounts.h"

#include <openssl/crypto.h>
#include <openssl/hmac.h>
#include <openssl/sha.h>

#include <nlohmann/json.hpp>

#include "engine/base/Bytes.h"
#include "engine/base/Clock.h"
#include "engine/reflect/Json.h"

namespace server {
namespace {

constexpr int kFirstUserId = 100001;
// Logins of one player that are kept.
constexpr int kKept = 5;

std::string NewSecret() { return ToHex(RandomBytes(24)); }
std::string Digest(const std::string& secret) { return ToHex(Sha256(secret)); }

}  // namespace

Accounts::Accounts(const Path& file, const std::function<void(Player&)>& renew)
    : database_(file), renew_(renew) {
  for (const char* table : {
           "CREATE TABLE IF NOT EXISTS secret (value TEXT)",
           "CREATE TABLE IF NOT EXISTS player (id INTEGER PRIMARY KEY, record TEXT NOT NULL)",
           "CREATE TABLE IF NOT EXISTS binding (platform INTEGER, account TEXT, digest TEXT, player INTEGER "
           "UNIQUE, "
           "PRIMARY KEY (platform, account))",
           "CREATE TABLE IF NOT EXISTS session (id INTEGER PRIMARY KEY, digest TEXT UNIQUE, player INTEGER, "
           "device TEXT, key TEXT)",
       })
    database_.Run(table);
  database_.Run("INSERT INTO secret SELECT ? WHERE NOT EXISTS (SELECT * FROM secret)", NewSecret());
  secret_ = database_.Run("SELECT value FROM secret")[0][0];
}

// ---- Players

const Player* Accounts::Find(const std::string& userId) {
  auto held = players_.find(userId);
  if (held != players_.end()) return &held->second;
  auto rows = database_.Run("SELECT record FROM player WHERE id = ?", userId);
  if (rows.empty()) return nullptr;
  Player player;
  FromJson(ParseJson(rows[0][0], "player " + userId), player,
           {.report = [&](const std::string& problem) { LogError("Player ", userId, ": ", problem); }});
  renew_(player);
  return &(players_[userId] = player);
}

void Accounts::Save(const Player& player) {
  database_.Run("INSERT OR REPLACE INTO player (id, record) VALUES (?, ?)", player.userId,
                ToJsonText(player));
}

void Accounts::ReplaceUnseen(const Player& player) {
  if (const Player* known = Find(player.userId)) seen_.emplace(player.userId, *known);
  Replace(player);
}

const Player* Accounts::LastSeen(const std::string& userId) {
  auto seen = seen_.find(userId);
  return seen == seen_.end() ? Find(userId) : &seen->second;
}

std::string Accounts::NextUserId() {
  std::string last = database_.Run("SELECT MAX(id) FROM player")[0][0];
  return ToText(last.empty() ? kFirstUserId : ToNumber<int>(last).value() + 1);
}

// ---- Proofs

std::string Accounts::TokenOf(const std::string& userId) const {
  std::string proof(SHA256_DIGEST_LENGTH, 0);
  auto bytes = [](const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
  HMAC(EVP_sha256(), secret_.data(), int(secret_.size()), bytes(userId), userId.size(),
       const_cast<unsigned char*>(bytes(proof)), nullptr);
  return userId + "." + ToHex(proof);
}

std::string Accounts::UserOf(const std::string& token) const {
  std::string userId = token.substr(0, token.find('.')), right = TokenOf(userId);
  return token.size() == right.size() && CRYPTO_memcmp(token.data(), right.data(), right.size()) == 0 ? userId
                                                                                                      : "";
}

std::optional<Accounts::Binding> Accounts::FindBinding(int platform, const std::string& account,
                                                       const std::string& token) {
  auto rows = database_.Run("SELECT player, digest FROM binding WHERE platform = ? AND account = ?", platform,
                            account);
  if (rows.empty()) return std::nullopt;
  return Binding{rows[0][0], rows[0][1] == Digest(token)};
}

void Accounts::Bind(const std::string& userId, int platform, const std::string& account,
                    const std::string& token) {
  database_.Run("INSERT INTO binding (platform, account, digest, player) VALUES (?, ?, ?, ?)", platform,
                account, Digest(token), userId);
}

// ---- Logins

std::string Accounts::Begin(const Session& session) {
  std::string token = NewSecret();
  database_.Run("INSERT INTO session (digest, player, device, key) VALUES (?, ?, ?, ?)", Digest(token),
                session.userId, session.device, session.key);
  for (auto& old :
       database_.Run("SELECT digest FROM session WHERE player = ? ORDER BY id DESC LIMIT -1 OFFSET ?",
                     session.userId, kKept)) {
    sessions_.erase(old[0]);
    database_.Run("DELETE FROM session WHERE digest = ?", old[0]);
  }
  devices_[session.userId] = session.device;
  See(session.userId);  // whoever logs in asks for everything
  return token;
}

std::shared_ptr<Session> Accounts::FindSession(const std::string& token) {
  if (token.empty()) return nullptr;
  std::string digest = Digest(token);
  std::shared_ptr<Session>& session = sessions_[digest];
  if (session) return session;
  auto rows = database_.Run("SELECT player, device, key FROM session WHERE digest = ?", digest);
  if (rows.empty()) {
    sessions_.erase(digest);
    return nullptr;
  }
  return session = std::make_shared<Session>(Session{rows[0][0], rows[0][1], rows[0][2], {}});
}

std::string Accounts::LastDevice(const std::string& userId) {
  auto held = devices_.find(userId);
  if (held != devices_.end()) return held->second;
  auto rows = database_.Run("SELECT device FROM session WHERE player = ? ORDER BY id DESC LIMIT 1", userId);
  return devices_[userId] = rows.empty() ? "" : rows[0][0];
}

}  // namespace server
