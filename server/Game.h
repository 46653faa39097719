#pragma once
#include <deque>
#include <mutex>

#include "client/messages/GateMessages.h"
#include "server/Accounts.h"
#include "server/Market.h"
#include "server/OfferedTables.h"
#include "server/Rates.h"
#include "server/Rules.h"
#include "server/SpokenNames.h"
#include "server/Talk.h"
#include "server/Translations.h"
#include "server/Unions.h"

namespace server {

// What whoever runs the server can set while it runs: the file "server.json" beside the accounts.
struct HouseRules {
  bool isInMaintenance = false;
  std::vector<std::string> banned;  // ids of users
  std::vector<std::string> muted;   // those who may not chat
  std::string appVer;               // older ones are turned away; if empty, the gate names kAppVersion
  std::vector<Notice> notices;      // shown before the login, one for each language
  std::string announcement;         // runs across everybody's screen once
  int behaviorReports = 0;          // 1: clients report what players do
  bool takesCommands = false;       // those of developers: see Developer.cpp
  bool givesCharacters = false;     // new players come with one and need no lessons: for drives
  bool sells = false;               // takes the receipts that clients write themselves
  int refusedOneIn = 0;             // turns down every so many-th change: tries how clients take it
};

// Where things lie.
struct Places {
  engine::Path saved;                // accounts
  engine::Path shipped = "build";    // tables and bundles that the game comes with
  engine::Path own = "data/server";  // tables that no client is given
  // Newer versions of both, below the same names; those that are here take the place of the shipped ones.
  engine::Path Newer() const { return saved / "hosted"; }
};

// Where a request came from.
struct Origin {
  std::string address;  // of the machine; empty within this one
  std::string url;      // by which it reached the server
  // Up to which change the client knows its player; see AnswerNumbers. None from clients that do not say.
  std::optional<int64_t> known;
};

// The game that all players share. It takes requests and gives answers, whatever way they came.
class Game {
 public:
  // `usual`: what holds as long as "server.json" says nothing else.
  explicit Game(const Places& places, const HouseRules& usual = {});

  struct Answer {
    std::vector<std::string> messages;  // each a command, "|" and JSON; never none
    std::string newSession;             // after a login: what its requests have to name
    std::string numbers;                // see AnswerNumbers; may be empty
  };
  // `text` is a command, "|" and JSON. From any thread; players take turns.
  Answer Take(const std::string& session, std::string_view text, const Origin& origin = {});
  // The key of a session's cipher; empty when there is no such session.
  std::string KeyOf(const std::string& session);

  // ---- For the handlers
  const Places places;
  // Newer ones count from the next start on, for clients and rules alike.
  OfferedTables tables;
  const Rules rules;
  Translations translations{tables};
  Accounts accounts;
  Market market{accounts.Storage()};
  Unions unions{accounts.Storage(), rules, accounts.Founded()};
  SpokenNames names{translations, rules};
  Talk talk{accounts.Storage(), accounts.Founded()};
  Rates rates, firstLines;  // by address; by writer
  int loginKey = 0;         // which of the protocol's keys enciphers logins
  // The player whom that very request has made on a new device already; empty when there is none.
  std::string FindNewcomer(std::string_view request);
  void RememberNewcomer(std::string_view request, const std::string& userId, const std::string& address);
  // Who began from there first and has done nothing since: another one takes his place when the address may have no more.
  // Empty when there is none.
  std::string TakeIdleNewcomer(const std::string& address);

  const HouseRules& House();
  // Of the newest bundles; empty when there are none.
  std::string ContentVersion();
  // Refuses players who may not play now.
  void Admit(const Session& session);
  void Admit(const std::string& userId);
  // Refuses now and then if the house wants it.
  void Allow();

 private:
  std::mutex mutex_;
  const HouseRules usual_;
  HouseRules house_ = usual_;
  std::filesystem::file_time_type houseChanged_;
  int changes_ = 0;
  struct ReadCatalog {
    std::filesystem::file_time_type changed;
    std::string version;
  };
  std::map<engine::Path, ReadCatalog> catalogs_;
  struct Newcomer {
    std::string request, userId;
    int64_t until;
  };
  std::deque<Newcomer> newcomers_;
  std::unordered_map<std::string, std::deque<std::string>> arrivals_;  // their ids, by addresses
};

}  // namespace server
