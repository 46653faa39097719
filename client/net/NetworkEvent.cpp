#include "client/net/NetworkEvent.h"

namespace game {

void NetworkEvent::SetCallback(int cmd, const ReplyCallback& success, const ReplyCallback& failure) {
  Success[cmd] = success;
  if (failure) Fail[cmd] = failure;
}

// Callbacks may set others while they run.
void NetworkEvent::OnSuccess(int cmd, const std::shared_ptr<HttpMsgRspdBase>& reply) {
  if (auto found = Success.find(cmd); found != Success.end())
    if (ReplyCallback call = found->second) call(reply);
}

void NetworkEvent::OnFailed(int cmd) {
  if (auto found = Fail.find(cmd); found != Fail.end())
    if (ReplyCallback call = found->second) call(nullptr);
}

void NetworkEvent::clear() {
  Success.clear();
  Fail.clear();
}

}  // namespace game
