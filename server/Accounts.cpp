/*
 * Keeps players, logins and given answers in SQLite, with maps in front that fill on demand. Save
 * writes a player's row, and Replace then changes the copy that Find gives. Player tokens are
 * stored nowhere: Sign seals claims with the kept secret, and Check seals them again to compare.
 * Login tokens are random, and the database holds only their digests. KeepAnswer stores what
 * FindAnswer gives to a repeated request; ForgetAnswers trims by number and size, DropOldAnswers
 * by age. Tidy belongs between requests, as it may empty the map that Find's pointers lead into.
 */
#include "server/Accounts.h"

#include <openssl/crypto.h>
#include <openssl/hmac.h>
#include <openssl/sha.h>

#include <future>

#include <nlohmann/json.hpp>

#include "client/config/PeopleNames.h"
#include "engine/base/Bytes.h"
#include "engine/reflect/Json.h"
#include "server/Now.h"
#include "server/Ranking.h"
#include "server/Rescue.h"

namespace server {
namespace {

// Logins of one player that are kept.
constexpr int kKept = 5;
// More than a client can send before it gives a request up and tries again. The oldest go when there are half as many
// more, or when they take too much room.
constexpr size_t kAnswersKept = 300, kMostBytes = 2 << 20;
// No client repeats anything any more, but for the last request of a phone that has slept.
constexpr int kAnswerSeconds = 3600;
constexpr size_t kMostInMemory = 2000;
constexpr int kTicketSeconds = 600;

std::string NewSecret() { return ToHex(RandomBytes(24)); }
std::string Digest(std::string_view secret) { return ToHex(Sha256(secret)); }

}  // namespace

Accounts::Accounts(const Path& file, const Renew& renew)
    : file_(file), database_(Rescued(file)), renew_(renew) {
  for (const char* table : {
           "CREATE TABLE IF NOT EXISTS secret (value TEXT)",
           "CREATE TABLE IF NOT EXISTS tables (digest TEXT)",
           "CREATE TABLE IF NOT EXISTS clock (latest INTEGER)",
           "CREATE TABLE IF NOT EXISTS skipped (id INTEGER)",  // see Rescue
           "CREATE TABLE IF NOT EXISTS town (founded INTEGER)",
           "CREATE TABLE IF NOT EXISTS player (id INTEGER PRIMARY KEY, record TEXT NOT NULL)",
           "CREATE TABLE IF NOT EXISTS binding (platform INTEGER, account TEXT, player INTEGER UNIQUE, "
           "PRIMARY KEY (platform, account))",
           "CREATE TABLE IF NOT EXISTS session (id INTEGER PRIMARY KEY, digest TEXT UNIQUE, player INTEGER, "
           "device TEXT, key TEXT)",
           "CREATE TABLE IF NOT EXISTS answer (session INTEGER, number INTEGER, request TEXT, messages TEXT, "
           "PRIMARY KEY (session, number)) WITHOUT ROWID",
       })
    database_.Run(table);
  BeginRanking(database_);
  // Only the first start writes a secret. Later ones read the same one back, or the tokens given
  // out before would fail in Check.
  database_.Run("INSERT INTO secret SELECT ? WHERE NOT EXISTS (SELECT * FROM secret)", NewSecret());
  secret_ = database_.Run("SELECT value FROM secret")[0][0];
  // Older servers kept less.
  auto lacks = [this](const char* table, const char* column) {
    return database_.Run("SELECT * FROM pragma_table_info(?) WHERE name = ?", table, column).empty();
  };
  if (lacks("clock", "machine")) database_.Run("ALTER TABLE clock ADD COLUMN machine INTEGER DEFAULT 0");
  database_.Run("INSERT INTO clock (latest) SELECT 0 WHERE NOT EXISTS (SELECT * FROM clock)");
  auto clock = database_.Run("SELECT latest, machine FROM clock")[0];
  GoOnFrom(ToNumber<int64_t>(clock[0]).value_or(0), ToNumber<int64_t>(clock[1]).value_or(0));
  database_.Run("INSERT INTO town SELECT ? WHERE NOT EXISTS (SELECT * FROM town)", Now());
  founded_ = ToNumber<int>(database_.Run("SELECT founded FROM town")[0][0]).value_or(0);
  // Rows from before the column would have the time 0 and could go at the first DropOldAnswers,
  // whose span begins at 0. With the present time they get a full hour more. The index below has
  // to wait until the column exists.
  if (lacks("answer", "time")) {
    database_.Run("ALTER TABLE answer ADD COLUMN time INTEGER DEFAULT 0");
    database_.Run("UPDATE answer SET time = ?", Now());
  }
  database_.Run("CREATE INDEX IF NOT EXISTS by_time ON answer (time)");
}

// ---- Players

const Player* Accounts::Find(const std::string& userId) {
  auto held = players_.find(userId);
  if (held != players_.end()) return &held->second;
  if (!NumberOfId(userId)) return nullptr;
  auto rows = database_.Run("SELECT record FROM player WHERE id = ?", userId);
  if (rows.empty()) return nullptr;
  Player player;
  std::string fault;
  auto note = [&](const std::string& problem) {
    // A newer server may have known more.
    if (!problem.ends_with("is unknown")) fault = problem;
  };
  auto json = ParseJson(rows[0][0], "player " + userId);
  FromJson(json, player, {.report = note});
  if (!json.is_object() || player.userId != userId) fault = "it is not his";
  if (fault.empty()) fault = renew_(player);
  if (!fault.empty())
    throw std::runtime_error(Concat("the record of player ", userId, " is damaged: ", fault));
  return &(players_[userId] = player);
}

void Accounts::Save(const Player& player) {
  record_.clear();
  WriteJson(record_, kType<Player>, &player);
  database_.Run("INSERT OR REPLACE INTO player (id, record) VALUES (?, ?)", player.userId, record_);
  // Rank is given the player as Find still has him beside the new one, or null when he is not in
  // memory; Replace must therefore come after Save.
  auto held = players_.find(player.userId);
  Rank(database_, player, held == players_.end() ? nullptr : &held->second);
}

void Accounts::Replace(const Player& player) {
  // An empty `userId` means that the element has just been made here, with no earlier token number
  // to compare.
  Player& held = players_[player.userId];
  if (!held.userId.empty() && held.tokenNumber < player.tokenNumber)
    NoteToken(file_, player.userId, player.tokenNumber);
  held = player;
}

Known& Accounts::KnownBy(const std::string& userId, std::optional<int64_t> said) {
  if (Known* known = FindKnown(userId)) return known->Ask(Now());
  // Whatever was told before this server began: he hears everything once.
  constexpr int64_t kAhead = 10'000, kMost = 1'000'000'000'000;
  // A client that says 500 goes on from 10,500, and one that says nothing from 0. Negative numbers
  // count as 0, and the upper bound keeps the sum from overflowing.
  return (known_[userId] = Known(said ? std::clamp<int64_t>(*said, 0, kMost) + kAhead : 0)).Ask(Now());
}

Known* Accounts::FindKnown(const std::string& userId) {
  auto known = known_.find(userId);
  return known == known_.end() ? nullptr : &known->second;
}

std::string Accounts::NextUserId() {
  // Numbers in `skipped` count as used too: with 1007 as the highest of both tables the next is
  // 1008. Empty text means that both tables are empty.
  std::string last =
      database_.Run("SELECT MAX(id) FROM (SELECT id FROM player UNION ALL SELECT id FROM skipped)")[0][0];
  return ToText(last.empty() ? kFirstPlayerId : ToNumber<int>(last).value() + 1);
}

void Accounts::Tidy() {
  auto empty = [](auto& map) {
    if (map.size() > kMostInMemory) map.clear();
  };
  empty(players_);
  empty(sessions_);
  empty(devices_);
  constexpr int kClockSeconds = 60, kCopySeconds = 3600;
  int64_t now = Now();
  if (now >= nextClock_) {
    nextClock_ = now + kClockSeconds;
    // What clients know has no rows to come back from, so this map is not emptied whole: only
    // entries that IsLeft names go.
    for (auto one = known_.begin(); one != known_.end();)
      one = one->second.IsLeft() ? known_.erase(one) : ++one;
    Guarded("clock", [&] { database_.Run("UPDATE clock SET latest = ?, machine = ?", now, MachineNow()); });
    Guarded("answers", [&] { DropOldAnswers(now); });
  }
  if (now < nextCopy_ || players_.empty()) return;  // a copy without players saves nobody
  nextCopy_ = now + kCopySeconds;
  // The future of std::async waits in its destructor, so this line blocks until the last copy has
  // ended. The lambda takes the path by value and touches nothing else of this object.
  copying_ = {};  // never two at once
  auto copy = [file = file_] { Guarded("copy", [&] { CopyIfOld(file); }); };
  copying_ = std::make_shared<std::future<void>>(std::async(std::launch::async, copy));
}

// ---- Proofs: the player, the number of his token, his mark and, for a ticket, how long it is good; signed. Players of
// older servers have no mark

std::string Accounts::Sign(const std::string& claims) const {
  std::string proof(SHA256_DIGEST_LENGTH, 0);
  auto bytes = [](const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
  HMAC(EVP_sha256(), secret_.data(), int(secret_.size()), bytes(claims), claims.size(),
       const_cast<unsigned char*>(bytes(proof)), nullptr);
  return claims + "." + ToHex(proof);
}

std::string Accounts::TokenOf(const Player& player) const {
  // Three shapes: "1001" with neither number nor mark, "1001.2" without a mark and "1001.2.ab"
  // with both. Check tells them apart by their parts, so no part may hold a dot itself.
  if (player.mark.empty() && !player.tokenNumber) return Sign(player.userId);
  return Sign(Concat(player.userId, ".", player.tokenNumber, player.mark.empty() ? "" : ".", player.mark));
}

std::string Accounts::TicketFor(const Player& player) const {
  // The dots are written even around an empty mark, so that the end time remains the fourth part,
  // by which Check knows a ticket.
  return Sign(Concat(player.userId, ".", player.tokenNumber, ".", player.mark, ".", Now() + kTicketSeconds));
}

std::optional<Accounts::Proof> Accounts::Check(const std::string& token) const {
  // Everything before the last dot is signed anew and the whole token compared, in a time that
  // does not depend on where the first difference lies. A token without a dot is signed whole, so
  // the result is longer and the sizes differ.
  std::string claims = token.substr(0, token.rfind('.')), right = Sign(claims);
  if (token.size() != right.size() || CRYPTO_memcmp(token.data(), right.data(), right.size()) != 0)
    return std::nullopt;
  std::vector<std::string_view> parts = Split(claims, '.');
  // Shorter tokens are filled up with empty parts: "1001" gives the number 0 and an empty mark.
  parts.resize(std::max<size_t>(parts.size(), 3));
  bool isTicket = parts.size() > 3;
  if (isTicket && ToNumber<int64_t>(parts[3]).value_or(0) < Now()) return std::nullopt;
  // Says only what was signed. Whether the number is still the player's latest is for the caller
  // to compare.
  return Proof{std::string(parts[0]), std::string(parts[2]), ToNumber<int>(parts[1]).value_or(0), isTicket};
}

std::string Accounts::FindBound(int platform, const std::string& account) {
  auto rows =
      database_.Run("SELECT player FROM binding WHERE platform = ? AND account = ?", platform, account);
  return rows.empty() ? "" : rows[0][0];
}

void Accounts::Bind(const std::string& userId, int platform, const std::string& account) {
  database_.Run("INSERT INTO binding (platform, account, player) VALUES (?, ?, ?)", platform, account,
                userId);
}

// ---- Logins

std::string Accounts::Begin(const Session& session) {
  std::string token = NewSecret();
  database_.Run("INSERT INTO session (digest, player, device, key) VALUES (?, ?, ?, ?)", Digest(token),
                session.userId, session.device, session.key);
  // The new login counts too: the newest five stay, and the sixth and older go with their answers.
  // In SQLite OFFSET needs a LIMIT, and -1 sets none.
  for (auto& old :
       database_.Run("SELECT digest, id FROM session WHERE player = ? ORDER BY id DESC LIMIT -1 OFFSET ?",
                     session.userId, kKept)) {
    sessions_.erase(old[0]);
    database_.Run("DELETE FROM session WHERE id = ?", old[1]);
    database_.Run("DELETE FROM answer WHERE session = ?", old[1]);
  }
  devices_[session.userId] = session.device;
  known_[session.userId] = Known();  // whoever logs in asks for everything
  return token;
}

std::shared_ptr<Session> Accounts::FindSession(const std::string& token) {
  if (token.empty()) return nullptr;
  std::string digest = Digest(token);
  if (auto held = sessions_.find(digest); held != sessions_.end()) return held->second;
  // The LEFT JOIN keeps a login that has no answers yet; its sums are NULL and become 0 below.
  // LENGTH counts characters in a text, so the cast to BLOB makes it count bytes, as `text.size()`
  // does in KeepAnswer.
  auto rows = database_.Run(
      "SELECT player, device, key, session.id, MAX(number), MIN(number), COUNT(number), "
      "SUM(LENGTH(CAST(messages AS BLOB))), MAX(time) FROM session LEFT JOIN answer ON answer.session = "
      "session.id "
      "WHERE digest = ? GROUP BY session.id",
      digest);
  if (rows.empty()) return nullptr;
  auto& row = rows[0];
  Session session{row[0], row[1], row[2], ToNumber<int64_t>(row[3]).value(),
                  ToNumber<uint32_t>(row[4]).value_or(0)};
  // All below the lowest kept number is taken as forgotten: 7 gives 6. Without answers the 1 keeps
  // the unsigned subtraction at 0.
  session.forgotten = std::max(ToNumber<uint32_t>(row[5]).value_or(0), 1u) - 1;
  session.answers = ToNumber<size_t>(row[6]).value_or(0);
  session.bytes = ToNumber<size_t>(row[7]).value_or(0);
  session.answered = ToNumber<int64_t>(row[8]).value_or(0);
  return sessions_[digest] = std::make_shared<Session>(session);
}

std::string Accounts::LastDevice(const std::string& userId) {
  auto held = devices_.find(userId);
  if (held != devices_.end()) return held->second;
  auto rows = database_.Run("SELECT device FROM session WHERE player = ? ORDER BY id DESC LIMIT 1", userId);
  return devices_[userId] = rows.empty() ? "" : rows[0][0];
}

void Accounts::EndLogins(const std::string& userId) {
  for (auto& old : database_.Run("DELETE FROM session WHERE player = ? RETURNING digest, id", userId)) {
    sessions_.erase(old[0]);
    database_.Run("DELETE FROM answer WHERE session = ?", old[1]);
  }
}

void Accounts::EndOldLogins(const std::string& tables) {
  auto rows = database_.Run("SELECT digest FROM tables");
  // On the first start there is no row, so the logins stay and only the digest is written.
  // Otherwise the deletions and the new digest belong to one change, so that old logins are not
  // left beside new tables.
  if (!rows.empty() && rows[0][0] == tables) return;
  Database::Change change(database_);
  if (!rows.empty())
    for (const char* old : {"DELETE FROM session", "DELETE FROM answer", "DELETE FROM tables"})
      database_.Run(old);
  database_.Run("INSERT INTO tables VALUES (?)", tables);
  change.Keep();
}

// ---- Answers

// Texts without a line break; the numbers hold no "|".
void Accounts::KeepAnswer(Session& session, uint32_t number, std::string_view request, const Answer& answer) {
  std::string text = answer.numbers;
  for (const std::string& message : answer.messages) text.append(text.empty() ? "" : "\n").append(message);
  // DropOldAnswers passes over the newest answer of a login, and its span then moves on beyond
  // that time. Once another answer follows, the old one needs a fresh time, or it would stay until
  // ForgetAnswers or the end of the login.
  int64_t now = Now();
  // What was the newest goes with this one.
  if (session.answered < now - kAnswerSeconds)
    database_.Run("UPDATE answer SET time = ? WHERE session = ? AND number = ?", now, session.id,
                  session.lastNumber);
  session.answered = now;
  database_.Run("INSERT OR REPLACE INTO answer VALUES (?, ?, ?, ?, ?)", session.id, number, Digest(request),
                text, now);
  session.lastNumber = std::max(session.lastNumber, number);
  session.bytes += text.size();
  // The 451st answer sets off the trimming, or the first byte beyond 2 MiB. It goes down to 300
  // answers and about 1 MiB, so that it is not due again at the very next request.
  if (++session.answers > kAnswersKept * 3 / 2 || session.bytes > kMostBytes) ForgetAnswers(session);
}

void Accounts::ForgetAnswers(Session& session) {
  auto rows = database_.Run(
      "SELECT number, LENGTH(CAST(messages AS BLOB)) FROM answer WHERE session = ? ORDER BY number DESC",
      session.id);
  session.answers = session.bytes = 0;
  // From the newest down, the first row that no longer fits becomes the limit, and the DELETE
  // takes it and all beneath. The newest is kept whatever its size, since `answers` is still 0 for
  // it. When all fit, `forgotten` stays as it was.
  for (auto& row : rows) {
    size_t bytes = ToNumber<size_t>(row[1]).value_or(0);
    if (session.answers >= kAnswersKept || (session.answers && session.bytes + bytes > kMostBytes / 2)) {
      session.forgotten = std::max(session.forgotten, ToNumber<uint32_t>(row[0]).value_or(0));
      break;
    }
    ++session.answers;
    session.bytes += bytes;
  }
  database_.Run("DELETE FROM answer WHERE session = ? AND number <= ?", session.id, session.forgotten);
}

void Accounts::DropOldAnswers(int64_t now) {
  int64_t until = now - kAnswerSeconds;
  // Only the span since the last run is searched, which the index on `time` serves; after a start
  // it reaches back to 0. The newest answer of each login stays, however old.
  auto rows = database_.Run(
      "DELETE FROM answer WHERE time >= ? AND time < ? AND number < (SELECT MAX(number) FROM answer AS other "
      "WHERE other.session = answer.session) RETURNING session, number, LENGTH(CAST(messages AS BLOB))",
      tidied_, until);
  tidied_ = until;
  if (rows.empty()) return;
  // Logins that are not in memory need no correction: FindSession counts their rows afresh.
  std::unordered_map<std::string, Session*> held;
  for (auto& [digest, session] : sessions_) held[ToText(session->id)] = session.get();
  for (auto& row : rows) {
    auto found = held.find(row[0]);
    if (found == held.end()) continue;
    Session& session = *found->second;
    session.forgotten = std::max(session.forgotten, ToNumber<uint32_t>(row[1]).value_or(0));
    --session.answers;
    session.bytes -= ToNumber<size_t>(row[2]).value_or(0);
  }
}

void Accounts::KeepRefusal(Session& session, uint32_t number, const std::string& message) {
  session.refusals[number] = message;
  // The map is sorted by number, so the refusal with the lowest one goes first.
  if (session.refusals.size() > kAnswersKept) session.refusals.erase(session.refusals.begin());
}

Accounts::Answer Accounts::FindAnswer(const Session& session, uint32_t number, std::string_view request) {
  auto refusal = session.refusals.find(number);
  if (refusal != session.refusals.end()) return {{refusal->second}, ""};
  if (number > session.lastNumber) return {};
  // A kept number with a different request text finds nothing and counts as new.
  auto rows = database_.Run("SELECT messages FROM answer WHERE session = ? AND number = ? AND request = ?",
                            session.id, number, Digest(request));
  if (rows.empty()) return {};
  auto lines = Split(rows[0][0], '\n');
  // A first line without "|" holds the numbers. With "5" above "1|a" the bool is true and, added
  // as 1, skips that line; with "1|a" first it adds 0 and all lines are messages.
  bool hasNumbers = lines[0].find('|') == rows[0][0].npos;
  return {{lines.begin() + hasNumbers, lines.end()}, std::string(hasNumbers ? lines[0] : "")};
}

}  // namespace server
