#pragma once
#include "client/Client.h"
#include "engine/scene/Node.h"

namespace game {

// Node layers of the world that the client tells apart.
enum GameLayer {
  kActorLayer = 10,      // people; a press on them does not move the camera
  kFurnitureLayer = 11,  // what the player may select in the shop
  kTopLayer = 15,        // what takes the finger from the things behind it
};

// Whether a node, such as a customer's bubble, keeps a finger that moves over it from dragging anything.
inline bool TakesFinger(const Node* node) {
  return node->Layer() == kTopLayer || node->Name() == "sp_popup" || node->Name() == "我是修复进度条";
}

}  // namespace game
