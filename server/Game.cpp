/*
 * Turns a request text into an answer and keeps what all players share. Take decodes the text
 * first, then holds the one mutex while a Turn carries session, origin and replies to the handler
 * and back. Handlers reach the other methods from inside Take, so those take no lock themselves.
 * KeyOf does take it, and because the mutex is not recursive, a handler may call neither KeyOf nor
 * Take. House rules and the content version are read again when their files change.
 */
#include "server/Game.h"

#include <nlohmann/json.hpp>

#include "client/messages/JsonText.h"
#include "client/messages/LoginMessages.h"
#include "client/messages/MsgObjectFactory.h"
#include "client/messages/ReportMessages.h"
#include "engine/reflect/Json.h"
#include "server/Bag.h"
#include "server/Crafting.h"
#include "server/Deeds.h"
#include "server/Drawings.h"
#include "server/Expeditions.h"
#include "server/FloorPlan.h"
#include "server/Looks.h"
#include "server/Now.h"
#include "server/Pets.h"
#include "server/Records.h"
#include "server/Shop.h"
#include "server/Town.h"
#include "server/Turn.h"

namespace server {
namespace {

// As long as a client tries to log in.
constexpr int kNewcomerSeconds = 120;

// 0 when it has none: then two equal requests are two requests.
uint32_t NumberOf(const JsonText& json) {
  const JsonText::Value* value = json.Find("_0");
  uint32_t number = 0;
  return value && json.ReadNumber(*value, number) ? number : 0;
}

// The reply class of a command that nobody answers, or else a message that clients let pass.
std::shared_ptr<HttpMsgRspdBase> EmptyReply(int command) {
  // A reply has the number of its request plus one. The limit keeps that sum within int:
  // 2147483647 becomes 1000000001 instead of overflowing.
  constexpr int kLast = 1'000'000'000;
  try {
    return MsgObjectFactory::Instance().createRspdMsgObjectByCommand(std::min(command, kLast) + 1);
  } catch (const std::invalid_argument&) {
    return std::make_shared<Response_Notify>();
  }
}

// A catalogue of bundles is a line with a signature, then JSON.
std::string VersionIn(std::string_view catalog) {
  // Without a line break find gives npos, and npos + 1 is 0, so the whole text is parsed. dump
  // keeps the quotes around a version that is a string.
  auto json = ParseJson(catalog.substr(catalog.find('\n') + 1), "catalog");
  return json.contains("version") ? json["version"].dump() : "";
}

}  // namespace

// The members are built in the order of their declaration: the callback for accounts needs rules,
// and market, unions and talk need the storage of accounts. Moving one in the header can break
// this.
Game::Game(const Places& places_, const HouseRules& usual)
    : places(places_),
      tables(places),
      rules(places, tables),
      accounts(places.saved / "accounts.db",
               [this](Player& player) {
                 std::string fault = FaultOf(player, rules);
                 if (!fault.empty()) return fault;
                 CompleteLook(player);
                 GiveExperience(player, 0, rules);  // levels may ask for less than they did
                 MakeRoomForCounter(player, rules);
                 OpenPetPlaces(player, rules);
                 BeginMaking(player, rules);
                 EndLostJourneys(player, rules);
                 RaiseFullBuildings(player, int(Now()), rules);
                 ReckonDrawings(player, int(Now()), rules);
                 RecallDeeds(player, rules);
                 BringLetters(player, int(Now()), rules);
                 return fault;
               }),
      usual_(usual) {
  accounts.EndOldLogins(tables.Digest());
}

std::string Game::KeyOf(const std::string& session) {
  std::lock_guard lock(mutex_);
  auto found = accounts.FindSession(session);
  return found ? found->key : "";
}

Game::Answer Game::Take(const std::string& sessionName, std::string_view text, const Origin& origin) {
  // What takes time with a large request is done before others have to wait for it.
  size_t bar = text.find('|');
  // No bar means command 0, and then npos + 1 hands the whole text on below. "12|{}" gives command
  // 12 and "{}".
  int command = bar == text.npos ? 0 : ToNumber<int>(text.substr(0, bar)).value_or(0);
  JsonText json;
  const Commands::Handler* handler = Commands::Find(command);
  std::shared_ptr<HttpMsgRqstBase> request;
  if (handler && json.Parse(text.substr(bar + 1))) {
    request = MsgObjectFactory::Instance().createRqstMsgObjectByCommand(command);
    if (!request->Decode(json)) request = nullptr;
  }

  std::lock_guard lock(mutex_);
  accounts.Tidy();
  Guarded("talk", [&] { talk.Settle(int(Now())); });
  // A login starts afresh, whoever was logged in there before.
  Turn turn(*this, command == Request_User_Login::wCmd ? nullptr : accounts.FindSession(sessionName));
  turn.text = text;
  turn.origin = origin;
  if (!request) {
    auto reply = EmptyReply(command);
    reply->errorCode = int(Refused::kNotUnderstood);
    turn.Push(*reply);
    return {turn.messages, "", ""};
  }
  turn.number = NumberOf(json);
  if (turn.session && turn.number) {
    // A repeat with the same number and text gets the earlier answer and does not reach the
    // handler, so it cannot pay or take twice.
    Accounts::Answer given = accounts.FindAnswer(*turn.session, turn.number, text);
    if (!given.messages.empty()) return {given.messages, "", given.numbers};
  }
  (*handler)(turn, *request);
  return {turn.messages, turn.newSession, turn.Numbers()};
}

// Each entry lives equally long, so the oldest is in front and the clearing can stop at the first
// that still holds. One remembered at 1000 holds up to and including 1120.
std::string Game::FindNewcomer(std::string_view request) {
  while (!newcomers_.empty() && newcomers_.front().until < Now()) newcomers_.pop_front();
  const Newcomer* found = FindIn(newcomers_, request, &Newcomer::request);
  return found ? found->userId : "";
}

void Game::RememberNewcomer(std::string_view request, const std::string& userId, const std::string& address) {
  constexpr size_t kMostAddresses = 10'000, kMostOfOne = 500;
  newcomers_.push_back({std::string(request), userId, Now() + kNewcomerSeconds});
  if (address.empty()) return;
  // Has to come before the reference is taken, which clear would leave dangling. Forgetting only
  // means that idle newcomers are no longer found.
  if (arrivals_.size() > kMostAddresses) arrivals_.clear();
  std::deque<std::string>& arrived = arrivals_[address];
  arrived.push_back(userId);
  if (arrived.size() > kMostOfOne) arrived.pop_front();
}

std::string Game::TakeIdleNewcomer(const std::string& address) {
  constexpr int kHereSeconds = 60;
  std::deque<std::string>& arrived = arrivals_[address];
  // Counts the entries there at the start, since those who asked lately go to the back; waiting
  // for an empty queue might not end. Whoever has begun to play is dropped for good.
  for (size_t left = arrived.size(); left; --left) {
    std::string userId = arrived.front();
    arrived.pop_front();
    const Player* player = accounts.Find(userId);
    if (!player || !player->deeds.empty() || player->data.level > 1 || player->bindingType) continue;
    // He may be just about to begin.
    const Known* known = accounts.FindKnown(userId);
    if (known && Now() - known->Asked() < kHereSeconds) {
      arrived.push_back(userId);
      continue;
    }
    // The login that has made him leads to nobody any more.
    std::erase_if(newcomers_, [&](const Newcomer& one) { return one.userId == userId; });
    return userId;
  }
  return "";
}

const HouseRules& Game::House() {
  Path file = places.saved / "server.json";
  std::error_code missing;
  // A missing file gives the smallest time instead of an exception. That differs from the last
  // real one, so deleting the file brings back the usual rules.
  auto changed = std::filesystem::last_write_time(file, missing);
  if (houseChanged_ == changed) return house_;
  std::string text = ReadFile(file).value_or("{}");
  // Whoever writes it may not have come to the end yet.
  constexpr auto kWriting = std::chrono::seconds(2);
  bool isNew = changed > std::filesystem::file_time_type::clock::now() - kWriting;
  if (isNew && !nlohmann::ordered_json::accept(text, true)) return house_;
  // Set only now, so a half-written file is tried again at the next call, but one still damaged
  // after two seconds is read just once.
  houseChanged_ = changed;
  auto json = ParseJson(text, file.string());
  // While the file is damaged the rules stay as they are.
  if (!json.is_object()) return house_;
  house_ = usual_;
  FromJson(json, house_,
           {.report = [&](const std::string& problem) { LogError(file.string(), ": ", problem); }});
  return house_;
}

std::string Game::ContentVersion() {
  for (const Path& folder : {places.Newer(), places.shipped}) {
    Path file = folder / "content/catalog";
    std::error_code missing;
    auto changed = std::filesystem::last_write_time(file, missing);
    if (missing) continue;
    ReadCatalog& known = catalogs_[file];
    if (std::exchange(known.changed, changed) != changed)
      known.version = VersionIn(ReadFile(file).value_or(""));
    if (!known.version.empty()) return known.version;
  }
  return "";
}

void Game::Admit(const Session& session) {
  Demand(!accounts.IsElsewhere(session), Refused::kElsewhere);
  Admit(session.userId);
}

void Game::Admit(const std::string& userId) {
  const HouseRules& house = House();
  Demand(!house.isInMaintenance, Refused::kMaintenance);
  Demand(!std::ranges::count(house.banned, userId), Refused::kBanned);
}

// With 3, changes 1 and 2 pass and the third is refused, since 3 % 3 is 0. The count is shared by
// all players; 0 or less turns this off.
void Game::Allow() {
  int oneIn = House().refusedOneIn;
  Demand(oneIn <= 0 || ++changes_ % oneIn, Refused::kServerFault, "turned down to try the client");
}

}  // namespace server
