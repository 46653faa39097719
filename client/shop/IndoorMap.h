#pragma once
#include "client/core/Singleton.h"
#include "client/shop/BuildingSite.h"
#include "client/shop/RoomParts.h"
#include "client/shop/SimpleAStart.h"
#include "engine/render/TileMap.h"

namespace game {

class Furniture;
class IndoorCanLockWorker;
class Passerby;
class Pet;
class PetData;
class Shopkeeper;
class Shopper;
class ShopperData;
class StreetDrop;
struct StreetDropData;
class UpgradeAttacher;

// What the main layer of the shop's cells holds besides kTileGroupType: 0 free, -1 outside the shop, and where
// somebody stands. Furniture may be put there, and others may walk by.
inline constexpr int kShopkeeperMark = 1415926, kCustomerMark = 99999999;

// The shop on the screen: it builds room and furniture from the player's shop data, knows what stands on which
// cell, and finds ways for all who walk there.
class IndoorMap : public SingletonMono<IndoorMap> {
  SCRIPTED
 public:
  // The uid of a piece that is not bought yet.
  static constexpr int tempItemUid = -9999;

  // ---- Set in the scene
  Ref<Node> indoorFlootNode;  // bears room and furniture
  Ref<Node> indoorMask;       // while it is active, nothing in the shop takes a finger
  Ref<Node> actorRoot, petRoot, workerCanLockRoot, storyRoleRoot, streetDropRoot;
  Ref<RoomFrameProfabs> roomFrameProfabs;
  Ref<TileMap> indoorGridLine;  // shows in design mode what is free
  std::shared_ptr<const Sprite> tileGridItem_W, tileGridItem_R;
  std::vector<CellRect> pathGrid_Tile;  // where people may walk; indoors furniture may be in the way
  std::vector<MapCell> shopperStartPosList, shopperEndPosList, doorNodePosList;

  // ---- The build
  std::shared_ptr<IndoorData> mCurrIndoorMapData;
  std::string currUserId;  // whose shop it is
  bool isSelfe = true;
  bool isInit = false;  // all furniture stands
  Ref<BuildingSite> extension;

  virtual void CreateIndoorRoom(const std::string& userid, const std::shared_ptr<IndoorData>& data,
                                bool isvisit);
  virtual void RefreshFloor(const std::shared_ptr<IndoorData>& data);
  virtual void RefreshWall(const std::shared_ptr<IndoorData>& data);
  // The shop has grown.
  virtual void ShopUpdataRefreshFloor();
  // The building site and the time that it still takes.
  virtual void updateUpgradePop();

  // ---- What stands where; indoor cells, or outdoor ones where `indoor` is false
  virtual void MapGridLineVisible(bool visible);
  // Whether its cells are red on which something stands.
  virtual void ShowTaken(bool shown);
  virtual void SetGridFlags(bool indoor, int x, int y, int type, int flags);
  // Marks the cells of a piece as taken or free.
  virtual void SetIndoorGridFlags(int uid, int cellx, int celly, int dir, int flags);
  // -1 outside the shop.
  virtual int GetIndoorGridFlags(int x, int y) const;
  // Whether somebody cannot stand there. The last column and row are kept free.
  virtual bool IsObstacleGrid(int indoorx, int indoory) const;
  virtual bool CheckFurnituresOccGrid(const FurnitureConfig* row, int cellx, int celly, int dir) const;
  // Whether all these cells before the shop are for furniture, be they free or taken.
  NOT_REFLECTED static bool IsPlaceOutdoors(const CellRect& cells);
  // Any free one; the shop's first cell when there is none.
  virtual MapCell GetFreeGridPos() const;
  // Where something of that size fits nearest to a cell; else that cell.
  virtual MapCell _FindFreeCell(const MapCell& target, int sizeX, int sizeY, bool indoor,
                                bool ignoreRole) const;
  // Nearest to what the player looks at.
  virtual MapCell FindFreeCell(int sizeX, int sizeY, bool indoor) const;

  // ---- Ways, in map cells: in walking order, without the start; empty when there is none
  virtual std::vector<MapCell> FindPath(const MapCell& start, const MapCell& end);
  // Through furniture.
  virtual std::vector<MapCell> FindPathBarrierFree(const MapCell& start, const MapCell& end);
  // Past furniture, or through it (and `isBarred`) when that leaves no way.
  NOT_REFLECTED std::vector<MapCell> FindPathSomehow(const MapCell& start, const MapCell& end,
                                                     bool* isBarred = nullptr);

  // ---- Map cells where somebody may stand; (0, 0, 0) for none
  // The shopkeeper's; (99999, 99999, 99999) for none.
  virtual MapCell GetCounterOperationPos() const;
  virtual MapCell GetCounterFrontPos() const { return FindWaitingCell({}); }
  // The same, but none of these.
  NOT_REFLECTED MapCell FindWaitingCell(const std::vector<MapCell>& taken) const;
  virtual MapCell GetFurnitureFrontPos(int uid) const;
  // Where the next customer comes from.
  virtual MapCell GetStartPoint();
  virtual MapCell GetIndoorPoint() const;
  // Of a customer who comes in, or is here since the player's last visit.
  virtual MapCell GetShopperStart(const ShopperData& data, bool isNew);

  // ---- Who lives here
  virtual Shopkeeper* CreateShopkeeper();
  // One who is not new stands at the counter already.
  virtual Shopper* CreateShopper(const std::shared_ptr<ShopperData>& data, bool isNew);
  virtual Passerby* CreatePasserby();
  virtual Pet* CreatePet(const std::shared_ptr<PetData>& data);
  virtual IndoorCanLockWorker* CreateIndoorCanLockWorker(int workerId);
  virtual StreetDrop* CreateStreetDropItem(const std::shared_ptr<StreetDropData>& data);
  // Somebody of the tutorial.
  virtual Node* CreateIndoorStoryRole();

  // ---- Furniture; see client/shop/IndoorMapFurniture.cpp
  bool furnitureHandleResults = true;  // of the last test whether a piece may stand somewhere

  // Null when there is none.
  virtual Furniture* GetFunitures(int uid) const;
  virtual std::vector<Furniture*> IndoorFunituresList() const;
  virtual Furniture* CurrSelectEntity() const;
  virtual void AddFurnituresToMap(const IndoorData::Item& item, bool select, bool isCreatFurniture,
                                  bool isInit);
  // One that the player may buy.
  virtual void AddNewFurnituresToMap(int id, bool select);
  virtual void RemoveFurnituresOnMap(int uid);
  virtual void OnFurnituresSelect(int uid);
  virtual void OnFurnituresUnSelect();
  // Not while a new piece is held.
  virtual bool CanChangeSelectEntity() const;
  virtual bool isFurnitureOccupyDrag() const;
  // Whether the selected piece may stand there.
  virtual void ChangeFurniturePosint(int uid, const MapCell& cell, int dir);
  virtual void ChangeFurnitureDir();
  virtual void saveCurrentFurniture();
  // Follows the player's shop data.
  virtual void UpdateFurniture(int uid, bool changemodel);
  // The selected piece is paid and waits for the server, which then sends it or refuses.
  virtual void KeepBoughtFurniture();
  virtual void ClearNewFurniture(int furnitureId);
  virtual void SetFurnituresVisible(bool visible);
  // Over the houses of hungry pets.
  virtual void ShowPethouseFeedTips();
  virtual void HidePethouseFeedTips();

  // ---- For scripts
  // Forgets a piece, which stays where it is.
  virtual void RemoveFurnitureDataNotPrefab(int uid) { indoorFurnitures.erase(uid); }
  // Whether there is one, and which.
  virtual bool GetFurnituresByUid(int uid, Ref<Furniture>& furniture) const;

  void Start() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  virtual Node* Place(const std::string& piece, int x, int y);
  virtual Node* PlaceFrame(const std::string& piece, int x, int y);
  virtual void CreateFloor(const CellRect& rect, const IndoorData::Items& floorlist);
  virtual void CreateWall(const CellRect& rect, const IndoorData::Items& walllist);
  virtual void PlaceSill(const std::string& piece, int x, int y, int number, Vec2 shift);
  virtual void ShowPlayerCounter();
  NOT_REFLECTED Routine AsyncCreate();

  virtual void initGridFlags();
  virtual void updateGridFlags();
  virtual void initIndoorGridLine();
  virtual void setOccGrid(bool indoor, int x, int y, int type);
  virtual bool check(int minx, int miny, int sizeX, int sizeY, bool indoor, bool ignoreRole) const;
  virtual void InitPathGrid();
  virtual void UpdateAllPathObstacle();
  NOT_REFLECTED std::vector<MapCell> Search(PathGrid& grid, const MapCell& start, const MapCell& end);

  virtual Furniture* NewFurnitureGO(int uid, int id, int dir, const MapCell& cell, bool isCreatFurniture);
  virtual void LookAt(const MapCell& cell, bool indoor, bool saveInitPos);

  std::map<int, Ref<Floor>> floorGOList;    // by index
  std::map<int, Ref<WallBase>> wallGOList;  // by index
  Ref<Node> door, carport;
  std::vector<Ref<Node>> zhuziList;  // pillars and sills
  Ref<UpgradeAttacher> upgradeAttacher;

  NOT_REFLECTED CellGrid<int> indoorGridFlags, indoorfloorClothFlags, outdoorGridFlags;
  std::vector<int> wallFurnitureFlage;  // the left wall by x, then the right one by y
  struct NOT_REFLECTED Footprint {
    kTileGroupType type;
    CellRect cells;
    int dir;
  };
  NOT_REFLECTED void Mark(const Footprint& print, bool taken);
  NOT_REFLECTED void Take(int uid, const Footprint& print);
  NOT_REFLECTED std::map<int, Footprint> footprints_;  // what each piece has marked
  NOT_REFLECTED PathGrid indoorPathGrid, indoorPathGrid_barrierFree;
  int startposindex = 0;

  std::map<int, Ref<Furniture>> indoorFurnitures;  // by uid
  Ref<Furniture> currSelectEntity;
  std::vector<Ref<Furniture>> bought_;  // wait for the server's answer, with uids of their own
  int lastBoughtUid_ = tempItemUid;
};

}  // namespace game
