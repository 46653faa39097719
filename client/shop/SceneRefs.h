#pragma once
#include "client/core/D2DragCamera.h"
#include "client/shop/Furniture.h"

// For scenes and scripts of others: they name places of a shop. The game's own scene has them in IndoorMap.
namespace game {

struct IndoorScene : Component {
  Ref<Node> entityRootTF, pathGrid, indoorGridLine;
  Ref<CameraBounds> cameraBounds;
  Ref<Node> floor, wall_L, wall_R, IndoorPillar_01, IndoorPillar_02, IndoorPillar_03;
  Ref<Node> EntityPrefab, UpGradeAttacher, roleAttacher;
  std::map<int, Ref<Node>> floorGOList, wallGOList;
  std::map<int, Ref<Furniture>> indoorFurnitures;
  Ref<Node> roleStartPos, roleTargetPos;
};

struct ShopMapBehaviour : Component {
  Ref<Node> gameMapGrid, mapPathGrid, mapRootNode;
  std::shared_ptr<const Sprite> tileGridItem_W, tileGridItem_R;
};

}  // namespace game
