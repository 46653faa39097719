#pragma once
#include "client/messages/Message.h"

namespace game {

// The shop's level and its extension.
struct ShopData {
  int shopLevel = 0;
  int state = 0;
  int stateStartTime = 0;
  int stateEndTime = 0;
  int stateRemainTime = 0;
};

// The shop's level as the player's data carry it.
struct DesignData {
  int shopLevel = 0;
  int shopState = 0;
  int shopStateRemainTime = 0;
};

// One tile of the floor.
struct OneFloor {
  int x = 0;
  int y = 0;
  int furnitureId = 0;
};

// The floor styles that the player owns, and the tiles.
struct FloorData {
  std::vector<int> ownedFloorList;
  std::vector<OneFloor> floorList;
};

// The equipment on one slot of a shelf.
struct ShelfEquip {
  int fieldId = 0;
  std::string equipUid;
  int equipId = 0;
  int equipQuality = 0;
};

// One placed or stored item of any kind.
struct OneFurniture {
  int furnitureUid = 0;
  int furnitureId = 0;
  int level = 0;
  int x = 0;
  int y = 0;
  int rotate = 0;
  int stateStartTime = 0;
  int stateEndTime = 0;
  int stateRemainTime = 0;
  int state = 0;
  std::vector<ShelfEquip> equipList;
  int basementFlag = 0;
};

// A shelf.
struct OneShelf {
  int shelfUid = 0;
  int furnitureId = 0;
  int shelfType = 0;
  int shelfLevel = 0;
  int x = 0;
  int y = 0;
  int rotate = 0;
  int state = 0;
  int stateStartTime = 0;
  int stateEndTime = 0;
  int stateRemainTime = 0;
  std::vector<ShelfEquip> equipList;
  int basementFlag = 0;
};

// The shop's counter.
struct CounterData {
  int counterUid = 0;
  int furnitureId = 0;
  int counterLevel = 0;
  int x = 0;
  int y = 0;
  int rotate = 0;
  int state = 0;
  int stateStartTime = 0;
  int stateEndTime = 0;
  int stateRemainTime = 0;
};

// A storage box.
struct OneStoreBasket {
  int storeUid = 0;
  int furnitureId = 0;
  int storeLevel = 0;
  int x = 0;
  int y = 0;
  int rotate = 0;
  int state = 0;
  int stateStartTime = 0;
  int stateEndTime = 0;
  int stateRemainTime = 0;
  int basementFlag = 0;
};

// A basket for one kind of resource.
struct OneResBasket {
  int resUid = 0;
  int furnitureId = 0;
  int resType = 0;
  int resLevel = 0;
  int x = 0;
  int y = 0;
  int rotate = 0;
  int state = 0;
  int stateStartTime = 0;
  int stateEndTime = 0;
  int stateRemainTime = 0;
  int basementFlag = 0;
};

// A short summary of an item, for the script layer.
struct OwnedFurniture {
  int uid = 0;
  int designType = 0;
  int furnitureId = 0;
  int level = 0;
};

// One panel of the walls.
struct OneWall {
  int x = 0;
  int y = 0;
  int furnitureId = 0;
  int index = 0;
};

// The wall papers that the player owns, and the panels.
struct WallData {
  std::vector<int> ownedWallList;
  std::vector<OneWall> wallList;
};

// The basement.
struct BasementData {
  int level = 0;
  int state = 0;
  int stateStartTime = 0;
  int stateEndTime = 0;
  int stateRemainTime = 0;
  int basementFlag = 0;
};

}  // namespace game
