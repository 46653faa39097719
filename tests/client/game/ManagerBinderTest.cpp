/*
 * Checks that ManagerBinder gathers game events and sends them as one batch when the time given to
 * startSeneEvent is over, and that it does so again after another call.
 */
#include "client/game/ManagerBinder.h"

#include <gtest/gtest.h>

#include "client/config/GameSettingManager.h"
#include "client/core/GameTimer.h"
#include "client/net/NetworkEvent.h"
#include "client/net/NetworkManager.h"
#include "client/stores/AccountDataProxy.h"

namespace game {
namespace {

TEST(BehaviourTest, GoesOutInBatchesAlsoAfterANewLogin) {
  std::string sent;
  ListenerId id =
      NetworkEvent::inst()->onSendRequest.Add([&](const std::shared_ptr<HttpMsgRqstBase>& request) {
        NetworkManager::inst()->clear();  // nothing is really sent
        auto* batch = dynamic_cast<Request_User_BehaviorCounter*>(request.get());
        if (!batch) return;
        // A batch shows as its option names and a dot, so "ab." is one request with two events.
        for (auto& one : batch->list) sent += one.optionName;
        sent += ".";
      });
  Node::Create("timer")->Add<GameTimer>();
  auto wait = [](float seconds) {
    for (; seconds > 0; seconds -= 0.1f) World::Frame(0.1);
  };
  auto* binder = ManagerBinder::inst();
  auto* account = AccountDataProxy::inst();
  binder->AddGameEvent(1, "early", "");
  account->isLogined = true;
  account->accountData.userID = "7";
  GameSettingManager::HandleEventState = 1;

  binder->startSeneEvent(5);
  binder->AddGameEvent(1, "a", "");
  binder->AddGameEvent(1, "b", "");
  wait(5.5f);
  // No batch is open between the sending of one and the next startSeneEvent, so this event goes
  // into neither; the one named early, added before the first start, is left out the same way.
  binder->AddGameEvent(1, "dropped", "");
  EXPECT_EQ(sent, "ab.");
  binder->startSeneEvent(5);
  binder->AddGameEvent(1, "c", "");
  wait(5.5f);
  EXPECT_EQ(sent, "ab.c.");

  GameSettingManager::HandleEventState = 0;
  account->OnLogOut();
  NetworkEvent::inst()->onSendRequest.Remove(id);
  binder->Release();
  World::Clear();
}

}  // namespace
}  // namespace game
