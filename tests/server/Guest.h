#pragma once
#include <gmock/gmock.h>

#include "client/config/CsvCatalog.h"
#include "client/messages/LoginMessages.h"
#include "client/net/MessageBody.h"
#include "client/net/Protocol.h"
#include "engine/base/Bytes.h"
#include "server/Chance.h"
#include "server/Deeds.h"
#include "server/Game.h"
#include "server/Turn.h"

namespace servertest {

using namespace game;
using server::Refused;

// A newer version of a table, which counts from the next start on.
inline void Offer(const server::Places& places, const std::string& name, const std::string& text) {
  LocalCsvCatalog newer;
  CsvCfgCatalog table = newer.csvFileList[name] = CsvCfgCatalog(name, ToHex(Md5(text)));
  WriteFile(LocalCsvCatalog::TableFile(places.Newer(), table), text);
  newer.Save(places.Newer());
}

// A fresh game with a folder of its own. Its players have had the lesson, unless the house wants it otherwise.
struct Play {
  explicit Play(const server::HouseRules& house_ = {.givesCharacters = true})
      : saved(MakeFolder()), house(house_) {
    server::Chance().seed(1);
    Restart();
  }
  void Restart() {
    game.reset();
    game = std::make_unique<server::Game>(server::Places{.saved = saved}, house);
  }
  static Path MakeFolder() {
    Path folder = "build/test/served";
    std::filesystem::remove_all(folder);
    return folder;
  }

  Path saved;
  server::HouseRules house;
  std::unique_ptr<server::Game> game;
};

// Somebody who plays, without a client around him.
struct Guest {
  // Each begins with other numbers: two devices never send the very same request.
  explicit Guest(Play& play_, const std::string& device_ = "a phone")
      : play(play_), device(device_), number(1000 * ++guests) {}

  // The text of a request under its next number.
  std::string TextOf(const HttpMsgRqstBase& request) {
    std::string text = request.Encode();
    return Concat(request.GetCMD(), "|{\"_0\":", ++number, text.substr(text.find(',')));
  }
  // The answer to a request; what came before it lies in `pushes`, what followed in `later`.
  template <class Reply>
  Reply Ask(const HttpMsgRqstBase& request) {
    return Read<Reply>(play.game->Take(session, TextOf(request)));
  }
  template <class Reply>
  Reply Read(const server::Game::Answer& answer) {
    if (!answer.newSession.empty()) session = answer.newSession;
    pushes.clear();
    later.clear();
    for (const std::string& message : answer.messages) pushes.push_back(ReadResponse(message));
    while (!pushes.empty()) {
      auto last = pushes.back();
      pushes.pop_back();
      if (auto reply = std::dynamic_pointer_cast<Reply>(last)) return *reply;
      later.insert(later.begin(), last);
    }
    ADD_FAILURE() << "no answer: " << answer.messages.back();
    return {};
  }
  // Only whether it was refused, and why.
  Refused Try(const HttpMsgRqstBase& request) {
    server::Game::Answer answer = play.game->Take(session, TextOf(request));
    auto reply = ReadResponse(answer.messages.back());
    EXPECT_TRUE(!reply->errorCode || answer.messages.size() == 1) << "nothing changes with a refusal";
    return Refused(reply->errorCode);
  }
  static constexpr Refused kGood{0};

  Response_User_Login LogIn() {
    Request_User_Login request;
    request.deviceId = device;
    request.accountToken = token;
    request.platformUid = platformToken.empty() ? "" : Protocol::PlatformAccount(platformToken);
    request.platformToken = platformToken;
    auto reply = Ask<Response_User_Login>(request);
    if (!reply.errorCode) token = reply.accountToken;
    return reply;
  }
  // The pushes of one kind.
  template <class Message>
  std::vector<Message> Pushed() const {
    return Among<Message>(pushes);
  }
  template <class Message>
  static std::vector<Message> Among(const std::vector<std::shared_ptr<HttpMsgRspdBase>>& messages) {
    std::vector<Message> found;
    for (auto& push : messages)
      if (auto one = std::dynamic_pointer_cast<Message>(push)) found.push_back(*one);
    return found;
  }
  // His state as the server keeps it.
  const server::Player& Record() const { return *play.game->accounts.Find(token.substr(0, token.find('.'))); }
  int64_t Times(server::Deed deed, int of = 0) { return server::TimesDone(Record(), deed, of); }

  Play& play;
  std::string device, session, token, platformToken;
  int number;
  static inline int guests = 0;
  std::vector<std::shared_ptr<HttpMsgRspdBase>> pushes, later;
};

}  // namespace servertest
