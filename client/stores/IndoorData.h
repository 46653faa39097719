#pragma once
#include "client/config/FurnitureRules.h"
#include "client/core/Dictionary.h"
#include "client/core/MapUtils.h"
#include "client/core/Moment.h"
#include "client/messages/DesignRecords.h"
#include "engine/reflect/Property.h"
#include "engine/reflect/Type.h"

namespace game {

// Of a piece of furniture, and (but for the last one) of the shop that is being extended.
enum class kItemState { Idle, Upgrading, Upgraded, Stored };

// The tabs of the furniture catalogue.
enum class kFurnitureDisplayType {
  ShelfAndTrunk,
  ResourceBin,
  Furniture,
  OutdoorFurniture,
  Carpet,
  Extra,
  None
};

// One kind of furniture that the player may put into the shop.
struct FurnitureDisplayData {
  int id = 0;
  int uid = -1;  // the best one in store
  const FurnitureConfig* cfg = nullptr;
  int level = 1;  // of that one
  int storeNum = 0, placedNum = 0;

  // The next one of working furniture costs more than the one before.
  PROPERTY float costNum() const;
};
using FurnitureEntry = std::shared_ptr<FurnitureDisplayData>;

// The player's shop as the server knows it: its size and all that stands in it. Nothing ever leaves it: what was
// put away is kept with the state Stored.
class IndoorData : public Object {
  SCRIPTED
 public:
  // The time that a step takes, on the server's clock in seconds.
  struct ShopEntityState {
    double stateStartTime = 0, stateEndTime = 0;
    double stateRemainTime = 0;  // at LocalTime
    double LocalTime = 0;

    void Set(double start, double end, double remain);
    PROPERTY double stateTime() const { return stateEndTime - stateStartTime; }
    // Below 0 once it is over.
    PROPERTY double leftTime() const;
  };

  // A floor tile, a piece of wall or a piece of furniture.
  struct ShopDesignItem : Object {
    int index = 0;  // of tiles and pieces of wall, see CellPosition
    int uid = 0;
    int id = 0;  // the row of the table "furniture"
    kTileGroupType type = kTileGroupType::None;
    int level = 1;
    int x = 0, y = 0;  // indoor cell; outdoor cell of what stands outdoors
    int sizeX = 0, sizeY = 0;
    int dir = 0;
    kItemState state = kItemState::Idle;
    const FurnitureConfig* config = nullptr;
    std::vector<ShelfEquip> equipList;  // what a shelf shows
    ShopEntityState entityState;
    Moment upgraded;  // when the time of an upgrade is over

    void SetConfig(int furnitureId);
    void SetData(const OneFurniture& record);
    // Tells that the time of an upgrade is over.
    void Refresh();
    // What a bin holds; -1 for other things.
    PROPERTY int resItemId() const;
    bool IsStored() const { return state == kItemState::Stored; }
  };
  using Item = std::shared_ptr<ShopDesignItem>;
  using Items = std::vector<Item>;

  int shopLevel = 0;
  kItemState currentState = kItemState::Idle;
  ShopEntityState extension;
  CellRect size;
  Items floorList, wallPaperList, floorClothList, wallDecorList, decorList, shelfList, resBasketList,
      storageBoxList, outdoorDecor, petHouseList;
  Item counter;
  Dictionary<int, Item> allIndoorEntity;  // all furniture by its uid, in the order in which it came
  std::vector<int> OwnedFloorList, OwnedWallList;

  // ---- From the server's replies
  virtual void InitIndoorData(const ShopData& shopData, const FloorData& floorData, const WallData& wallData,
                              const std::vector<OneFurniture>& furnitureList);
  // An unknown level changes nothing.
  virtual void setShopData(const ShopData& shopData);
  // Whether the server knows as many tiles (or pieces of wall) as there are now.
  virtual bool InitIndoorFloorData(const FloorData& floorData);
  virtual bool InitIndoorWallPaperData(const WallData& wallData);
  virtual void InitIndoorFurnitures(const std::vector<OneFurniture>& list);
  virtual void SetFurnitureData(const OneFurniture& record);

  // ---- What a larger shop needs more of
  virtual void updateBaseMapFloor();
  virtual void updateBaseMapWall();

  // ---- Questions; null when there is none
  virtual Item GetFuriture(int uid) const;
  // Null for the counter and for what is in no list.
  virtual const Items* GetEntitys(kTileGroupType type) const;
  virtual Item FindFloor(int x, int y) const;
  virtual Item FindWallPaper(int x, int y) const;
  virtual bool hasFloor(int id) const { return std::ranges::count(OwnedFloorList, id) > 0; }
  virtual bool hasWall(int id) const { return std::ranges::count(OwnedWallList, id) > 0; }
  // One that stands there, also while it waits to be finished.
  virtual bool hasFurnitureInShop(int furnitureId) const;
  // How many shelves, boxes and bins stand in the shop, and how many may.
  virtual int indoorMapFurniture() const;
  virtual int furnitureLimit() const;
  PROPERTY virtual double stateTime() const { return extension.stateTime(); }
  PROPERTY virtual double leftTime() const { return extension.leftTime(); }

  // ---- For scripts: of the extension
  PROPERTY virtual int stateStartTime() const { return int(extension.stateStartTime); }
  PROPERTY virtual int stateEndTime() const { return int(extension.stateEndTime); }
  PROPERTY virtual int stateRemainTime() const { return int(extension.stateRemainTime); }
  PROPERTY virtual double LocalTime() const { return extension.LocalTime; }

 private:
  virtual void File(const Item& item);
};
using ShopDesignItem = IndoorData::ShopDesignItem;

}  // namespace game
