/*
 * Puts the player's stores on the game's own tables and stands in for the server. A test hands
 * replies to the stores through NetworkEvent with Answer or Load, lets frames pass with Wait, and
 * reads with Sent what the game asked for in return. The stores, the events and the clock are
 * shared by the whole process, so the fixture sets them up before each test and puts them back
 * afterwards.
 */
#pragma once
#include <gtest/gtest.h>

#include "client/config/EquipConfig.h"
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/IndoorGridMapClr.h"
#include "client/config/ShopConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/shop/OwnShopSystem.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "engine/assets/Sprites.h"
#include "engine/base/Clock.h"
#include "engine/ui/Scenes.h"
#include "tests/client/config/GameTables.h"

namespace shopfixture {

using namespace game;

// Furniture ids of the game's own table that the tests use.
enum {
  kCounter = 15001,
  kShelf = 16001,
  kTrunk = 17001,
  kWoodBin = 18001,
  kCarpet = 12001,
  kPicture = 13001,
  kPlant = 14001,
  kBench = 14004,
  kPetHouse = 22001
};

inline OneFurniture Piece(int uid, int id, int x, int y, int rotate = 0) {
  OneFurniture piece;
  piece.furnitureUid = uid;
  piece.furnitureId = id;
  piece.level = 1;
  piece.x = x;
  piece.y = y;
  piece.rotate = rotate;
  return piece;
}

// The player's stores with a shop as the server sends it, on the game's own tables.
class ShopTest : public testing::Test {
 protected:
  // The tables are chosen first, then parsed, and only then are the stores initialised, so that
  // nothing is set up on the tables of an earlier test.
  ShopTest() {
    Clock::SetWall(1'800'000'000'000);
    tablefixture::UseGameTables();
    for (IConfigManager* table : std::initializer_list<IConfigManager*>{
             FurnitureConfigManager::inst(), ExtensionConfigManager::inst(), IndoorGridMapClr::inst(),
             ShelfUpgradeConfigManager::inst(), CounterUpgradeConfigManager::inst(),
             TrunkUpgradeConfigManager::inst(), ResourceBinUpgradeConfigManager::inst(),
             ShelfDisplayConfigManager::inst(), EquipConfigManager::inst(), CameraMoveConfigManager::inst(),
             WorldParConfigManager::inst()})
      table->InitCSVConfig();
    Node::Create("timer")->Add<GameTimer>();
    user->Init();
    store->Init();
    // Marks the guide as over, so that the tests begin as a player who has left the tutorial
    // behind.
    GuideDataProxy::inst()->CurInfo().isAllOver = true;
    sent_ = NetworkEvent::inst()->onSendRequest.Add(
        [this](const std::shared_ptr<HttpMsgRqstBase>& request) { sent.push_back(request); });
  }
  ~ShopTest() override {
    // Goes first because the listener captures this and would write into a dead fixture if it
    // outlived it.
    NetworkEvent::inst()->onSendRequest.Remove(sent_);
    NetworkEvent::inst()->clear();
    EventController::inst()->Cleanup();
    store->Clear();
    user->Clear();
    World::Clear();
    Clock::Reset();
  }

  template <class Message>
  void Answer(Message reply) {
    // The reply's own type gives the command number, so a message cannot be delivered under the
    // wrong one.
    NetworkEvent::inst()->OnSuccess(Message::wCmd, std::make_shared<Message>(std::move(reply)));
  }
  void Load(int level, std::vector<OneFurniture> furniture) {
    Response_Design_Data reply;
    reply.shopData.shopLevel = level;
    reply.furnitureList = std::move(furniture);
    Answer(reply);
  }
  template <class Message>
  std::vector<std::shared_ptr<Message>> Sent() const {
    std::vector<std::shared_ptr<Message>> found;
    // Picks by dynamic type and keeps the order of sending. The requests are shared with the list,
    // not copied.
    for (auto& request : sent)
      if (auto one = std::dynamic_pointer_cast<Message>(request)) found.push_back(one);
    return found;
  }
  static void Wait(float seconds) {
    // Runs whole frames of 0.02 seconds, so Wait(0.5f) takes about 25. Rounding may add one, and
    // zero or less runs none.
    for (; seconds > 0; seconds -= 0.02f) World::Frame(0.02);
  }

  UserDataProxy* user = UserDataProxy::inst();
  ShopDataProxy* store = ShopDataProxy::inst();
  std::vector<std::shared_ptr<HttpMsgRqstBase>> sent;

 private:
  ListenerId sent_;
};

}  // namespace shopfixture
