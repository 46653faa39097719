/*
 * Readies the store of the player's workers: Init empties it, answers gameFacts' questions about
 * worker levels and binds two replies.
 */
#include "client/heroes/RoleDataProxy.h"

#include "client/config/GameFacts.h"

namespace game {

void RoleDataProxy::Init() {
  Clear();
  // An unknown worker gives nullopt, which callers can tell from a level.
  gameFacts.workerLevel = [](int workerId) -> std::optional<int> {
    auto worker = RoleDataProxy::inst()->GetWorker(workerId);
    return worker ? std::optional(worker->level) : std::nullopt;
  };
  OnReply(this, &RoleDataProxy::GetWorkerMakeExpData);
  OnReply(this, &RoleDataProxy::GetWorkerChangeData);
}

void RoleDataProxy::Clear() { _workerDic.clear(); }

}  // namespace game
