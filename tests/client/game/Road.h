/*
 * Sets up and takes down the client's start-up for the tests that walk it.
 */
#pragma once
#include "client/assets/CsvCfgCatalogMgr.h"
#include "client/core/AudioManager.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/LuaManager.h"
#include "client/game/CSGameStart.h"
#include "client/game/ManagerBinder.h"
#include "client/platform/PlatformManager.h"

namespace fixture {

using namespace game;

// The start-up road, from its first scene on.
inline CSGameStart* BeginRoad(const std::string& gate) {
  Node* node = Node::Create("Start");
  node->Add<GameTimer>();
  node->Add<AudioManager>();
  node->Add<PlatformManager>();
  auto* start = node->Add<CSGameStart>();
  start->gateServerHost = gate;
  // No frame has run yet, so a caller can still set fields of the start component, as
  // UpdateRoadTest does with gameServerUrl.
  return start;
}

// As if the game had ended.
inline void LeaveRoad() {
  HotfixBridge::inst()->Release();
  ManagerBinder::inst()->Release();
  CsvCfgCatalogMgr::inst()->Release();
  EventController::inst()->Cleanup();
  World::Clear();
  LuaManager::SetScripts(nullptr);
  // Comes after the bridge, the listeners and the nodes are gone, so that none of them outlives
  // the scripts.
  Script::Close();
}

}  // namespace fixture
