#pragma once
#include "client/net/MessageBody.h"
#include "engine/base/Text.h"
#include "server/Game.h"
#include "server/Turn.h"

namespace career {

// A player's line to the server, without a client around him.
class Line {
 public:
  explicit Line(server::Game& game) : game_(game) {}

  // Null when it was refused; then `refused` says why.
  template <class Reply>
  std::shared_ptr<Reply> Ask(const game::HttpMsgRqstBase& request) {
    server::Game::Answer answer = game_.Take(session_, game::MessageText(request));
    if (!answer.newSession.empty()) session_ = answer.newSession;
    std::string command = engine::Concat(Reply::wCmd, "|");
    for (const std::string& text : answer.messages) {
      if (!text.starts_with(command)) continue;
      auto reply = std::dynamic_pointer_cast<Reply>(game::ReadResponse(text));
      refused = server::Refused(reply ? reply->errorCode : int(server::Refused::kServerFault));
      if (reply && !reply->errorCode) return reply;
    }
    return nullptr;
  }

  server::Refused refused{};

 private:
  server::Game& game_;
  std::string session_;
};

}  // namespace career
