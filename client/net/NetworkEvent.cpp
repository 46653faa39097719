#include "client/net/NetworkEvent.h"

#include "client/messages/MsgObjectFactory.h"
#include "client/net/NetworkPipeline.h"

namespace game {

void NetworkEvent::SetCallback(int cmd, const ReplyCallback& success, const ReplyCallback& failure) {
  Success[cmd] = success;
  if (failure) Fail[cmd] = failure;
}

// Callbacks may set others while they run.
void NetworkEvent::OnSuccess(int cmd, const std::shared_ptr<HttpMsgRspdBase>& reply) {
  Answered(cmd);
  if (auto found = Success.find(cmd); found != Success.end())
    if (ReplyCallback call = found->second) call(reply);
}

void NetworkEvent::OnFailed(int cmd) {
  Answered(cmd);
  if (auto found = Fail.find(cmd); found != Fail.end())
    if (ReplyCallback call = found->second) call(nullptr);
}

ReplyCallback NetworkEvent::CallbackOf(int cmd) const {
  auto found = Success.find(cmd);
  return found == Success.end() ? nullptr : found->second;
}

void NetworkEvent::clear() {
  Success.clear();
  Fail.clear();
  waiting_.clear();
}

bool NetworkEvent::IsWaiting(int cmd, const std::string& subject) const {
  return std::ranges::any_of(
      waiting_, [&](const Waiting& one) { return one.owner && one.cmd == cmd && one.subject == subject; });
}

bool NetworkEvent::StartWaiting(int cmd, const std::string& subject, Object* owner) {
  std::erase_if(waiting_, [](const Waiting& one) { return !one.owner; });
  if (IsWaiting(cmd, subject)) return false;
  waiting_.push_back({cmd, subject, owner});
  NetworkPipeline::Awaited = cmd;
  return true;
}

// Without an owner: nobody waits any more.
void NetworkEvent::StopWaiting(Object* owner) {
  std::erase_if(waiting_, [owner](const Waiting& one) { return !owner || one.owner == owner; });
}

// Answers come in the order of their requests. A request that has none is told of under its own command. The same
// message may also tell besides what has changed: then the wait goes on.
void NetworkEvent::Answered(int cmd) {
  int& request = NetworkPipeline::Answered;
  auto asked = std::ranges::find_if(waiting_, [&](const Waiting& one) {
    int reply = MsgType::ReplyTo(one.cmd);
    return (!request || one.cmd == request) && (reply ? reply : one.cmd) == cmd;
  });
  if (asked == waiting_.end()) return;
  waiting_.erase(asked);
  if (request) request = NetworkPipeline::kKnown;
}

}  // namespace game
