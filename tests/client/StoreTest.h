#pragma once
#include <gtest/gtest.h>

#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/net/NetworkEvent.h"
#include "client/net/NetworkManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"

namespace game {

// A store without its server: the test answers, on a clock of its own.
class StoreTest : public testing::Test {
 protected:
  StoreTest() {
    Clock::SetWall(1'800'000'000'000);
    Node::Create("timer")->Add<GameTimer>();
    NetworkManager::inst()->HeartbeatDataInit();  // the server is there
  }
  ~StoreTest() override {
    NetworkEvent::inst()->clear();
    EventController::inst()->Cleanup();
    World::Clear();
    Clock::Reset();
  }
  template <class Message>
  void Answer(Message reply) {
    NetworkEvent::inst()->OnSuccess(Message::wCmd, std::make_shared<Message>(std::move(reply)));
  }
};

}  // namespace game
