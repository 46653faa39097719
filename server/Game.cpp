#include "server/Game.h"

#include <nlohmann/json.hpp>

#include "client/net/JsonText.h"
#include "client/net/messages/LoginMessages.h"
#include "client/net/messages/ReportMessages.h"
#include "client/net/MsgObjectFactory.h"
#include "engine/base/Clock.h"
#include "engine/reflect/Json.h"
#include "server/Crafting.h"
#include "server/Drawings.h"
#include "server/Looks.h"
#include "server/Shop.h"
#include "server/Turn.h"

namespace server {
namespace {

// More than a client can send before it gives a request up and tries again.
constexpr size_t kAnswersKept = 300;

// Without a number two equal requests are two requests.
bool HasNumber(const JsonText& json) {
  const JsonText::Value* value = json.Find("_0");
  uint32_t number = 0;
  return value && json.ReadNumber(*value, number) && number;
}

// The reply class of a command that nobody answers, or else a message that clients let pass.
std::shared_ptr<HttpMsgRspdBase> EmptyReply(int command) {
  try {
    return MsgObjectFactory::Instance().createRspdMsgObjectByCommand(command + 1);
  } catch (const std::invalid_argument&) {
    return std::make_shared<Response_Notify>();
  }
}

}  // namespace

Game::Game(const Places& places_, const HouseRules& usual)
    : places(places_),
      rules(places),
      accounts(places.saved / "accounts.db",
               [this](Player& player) {
                 CompleteLook(player);
                 MakeRoomForCounter(player, rules);
                 BeginMaking(player, rules);
                 ReckonDrawings(player, int(Clock::WallSeconds()), rules);
               }),
      usual_(usual) {}

std::string Game::KeyOf(const std::string& session) {
  std::lock_guard lock(mutex_);
  auto found = accounts.FindSession(session);
  return found ? found->key : "";
}

Game::Answer Game::Take(const std::string& sessionName, std::string_view text) {
  size_t bar = text.find('|');
  int command = bar == text.npos ? 0 : ToNumber<int>(text.substr(0, bar)).value_or(0);
  std::lock_guard lock(mutex_);
  // A login starts afresh, whoever was logged in there before.
  Turn turn(*this, command == Request_User_Login::wCmd ? nullptr : accounts.FindSession(sessionName));
  auto refuse = [&](Refused code) {
    auto reply = EmptyReply(command);
    reply->errorCode = int(code);
    turn.Push(*reply);
    return Answer{turn.messages, ""};
  };

  JsonText json;
  const Commands::Handler* handler = Commands::Find(command);
  if (!handler || !json.Parse(text.substr(bar + 1))) return refuse(Refused::kNotUnderstood);
  auto request = MsgObjectFactory::Instance().createRqstMsgObjectByCommand(command);
  if (!request->Decode(json)) return refuse(Refused::kNotUnderstood);

  auto session = HasNumber(json) ? turn.session : nullptr;
  if (session)
    for (auto& [answered, messages] : session->answers)
      if (answered == text) return {messages, ""};
  (*handler)(turn, *request);
  if (session) {
    auto& answers = session->answers;
    answers.emplace_back(text, turn.messages);
    if (answers.size() > kAnswersKept) answers.pop_front();
  }
  return {turn.messages, turn.newSession};
}

const HouseRules& Game::House() {
  Path file = places.saved / "server.json";
  std::error_code missing;
  auto changed = std::filesystem::last_write_time(file, missing);
  if (std::exchange(houseChanged_, changed) == changed) return house_;
  auto text = ReadFile(file);
  auto json = ParseJson(text.value_or("{}"), file.string());
  // While the file is damaged the rules stay as they are.
  if (!json.is_object()) return house_;
  house_ = usual_;
  FromJson(json, house_);
  return house_;
}

void Game::Admit(const Session& session) {
  Demand(!accounts.IsElsewhere(session), Refused::kElsewhere);
  Admit(session.userId);
}

void Game::Admit(const std::string& userId) {
  const HouseRules& house = House();
  Demand(!house.isInMaintenance, Refused::kMaintenance);
  Demand(std::ranges::find(house.banned, userId) == house.banned.end(), Refused::kBanned);
}

void Game::Allow() {
  int oneIn = House().refusedOneIn;
  Demand(oneIn <= 0 || ++changes_ % oneIn, Refused::kServerFault, "turned down to try the client");
}

}  // namespace server
