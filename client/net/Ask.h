#pragma once
#include "client/config/GameFacts.h"
#include "client/core/GameTimer.h"
#include "client/net/NetworkEvent.h"

namespace game {

// ---- Listeners that lead from an event to a request; where there is more to do, Send takes what Of fills
//   events->AddListener(Events::REQUEST_HEROREFRESH, this, Ask(&Request_Hero_DataRefresh::heroUid));

// Sends what came with the event in these fields of a request: each time, ...
template <class Request, class... Fields>
auto Ask(Fields Request::*... fields) {
  return [=](const Fields&... values) {
    Request request;
    ((request.*fields = values), ...);
    Send(request);
  };
}
// ... or, for what costs something, once until it is answered.
template <class Request, class... Fields>
auto AskOnce(Object* owner, Fields Request::*... fields) {
  return [=](const Fields&... values) {
    Request request;
    ((request.*fields = values), ...);
    SendOnce(owner, request);
  };
}

// ---- What nobody asks for a second time by himself: when it was lost, the game does, as long as that makes sense
//   OnReply(this, &PetDataProxy::getPetInfoResp, AskAgain<Request_User_PetInfo>());
// After a refusal it takes its time.
constexpr float kAfterRefusal = 5;
template <class Request>
std::function<void()> AskAgain(
    float pause = 1, bool (*makesSense)() = [] { return gameFacts.isLoggedIn(); }) {
  return [=] {
    GameTimer::inst()->AddTimer(pause, 1, [makesSense] {
      if (makesSense()) Send(Request());
    });
  };
}

}  // namespace game
