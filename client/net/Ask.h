#pragma once
#include "client/net/NetworkEvent.h"

// Listeners that lead from an event to a request.
//   events->AddListener(Events::REQUEST_HEROREFRESH, this, Ask(&Request_Hero_DataRefresh::heroUid));
namespace game {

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

}  // namespace game
