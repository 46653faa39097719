#pragma once
#include <deque>

#include "client/core/IDataModelProx.h"
#include "client/messages/DesignMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/IndoorData.h"

namespace game {

// The store of the player's own shop. "None" is null, -1 for a uid and 0 for a count.
class ShopDataProxy : public TSingletonHotfix<ShopDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  void Init() override;
  void Clear() override;

  // Null before Init and after Clear.
  std::shared_ptr<IndoorData> shopData;
  bool hasIndoorData = false, mapdataIsReady = false;  // the server has answered once; since the last Clear

  virtual IndoorData::Item GetFuriture(int uid) const;
  virtual const IndoorData::Items* GetEntitys(kTileGroupType type) const;
  virtual IndoorData::Item GetCounter() const;
  virtual CellRect GetIndoorSize() const { return shopData ? shopData->size : CellRect(); }
  // The number from which the map counts the uids of its walls.
  virtual int GetFurnitureUid() const { return 100000000; }
  virtual int getFurnitureNum() const { return shopData ? int(shopData->allIndoorEntity.size()) : 0; }
  // Counter, shelf, storage box or bin.
  virtual bool CheckStorableType(kTileGroupType type) const;
  // Stored ones too. Of working furniture the whole kind counts, whatever its level has made of it.
  virtual int GetFuritureCount(int furnitureId) const;
  // Paid, but not here yet.
  virtual int GetPendingCount(const FurnitureConfig& kind) const;
  virtual int GetResourceBinCount(int resItemId) const;
  // The first one that is being upgraded or waits to be finished.
  virtual int GetCurrentUpgradefurniture() const;
  // The next one of that kind that stands in the shop, round and round.
  virtual IndoorData::Item getNearFurniture(int uid, kTileGroupType type, bool isLeft) const;

  // ---- Where people in the shop may go: any one that stands there
  virtual int GetOneShelfUid() const;
  virtual int GetOneDecorUid() const;
  // Half of the time a shelf, else a decoration.
  virtual int GetOneFuritureUid() const;
  virtual int GetOneEmptyShelfUid() const;
  // The first that shows this piece of equipment, or could show this kind of it.
  virtual int GetOneShelfUid(const std::string& equipUid) const;
  virtual int GetOneShelfUid(int equipSubType) const;
  // Whether one more piece of that kind can be shown.
  virtual bool HasPlaceFor(int equipSubType) const;
  virtual std::vector<int> GetShelfUidsByEquipUid(const std::string& equipUid) const;
  virtual std::vector<int> GetShelfUidsByEquipId(int equipId) const;
  // Up to so many different ones.
  virtual std::vector<int> GetRanShelfUids(int count, const std::vector<int>& excluded) const;
  virtual std::vector<int> GetRanDecorUids(int count, const std::vector<int>& excluded) const;
  // The excluded ones, then decorations, then shelves.
  virtual std::vector<int> GetRanFuritureUids(int count, int decorCount,
                                              const std::vector<int>& excluded) const;

  // The middle of any storage box, in the world.
  virtual Vec3 GetOneTrunkPosition(int& trunkUid) const;

  // ---- For scripts
  virtual IndoorData::Items GetEntitys(int kind) const;

  // ---- What the player changes
  struct ItemPlace {
    int x = 0, y = 0, dir = 0;
    kItemState state = kItemState::Idle;
  };
  virtual void requestLayout();
  virtual void setFurniturePos(int uid, int x, int y, int dir);
  virtual void moveItem(kTileGroupType type, int uid, int x, int y, int rot);
  virtual void buyItem(int furnitureId, kTileGroupType type, int x, int y, int rot);
  // Lays this floor where a tile begins in the rectangle, its last column and row left out.
  virtual void setFloor(const CellRect& rect, int floorId, bool buy);
  virtual void SetWall(int start, int count, int wallId, bool buy);
  // Tells the server how the shop looks, after it has grown.
  virtual void requestFloor();
  virtual void requestWall();
  virtual void updateShopData(const ShopData& data);
  virtual void updateFurnitureData(const OneFurniture& record);

  // ---- What changed without an event of its own
  Signal<> onFloor;               // the floor is no longer what was shown
  Signal<bool> onWalls;           // a request for wallpaper is over; whether the server agreed
  Signal<> onShopRefused;         // it will be asked for again
  Signal<int> onPurchaseRefused;  // of this furniture
  Signal<> onRefused;             // something that the player has changed is as it was before

  // ---- Replies
  virtual void OnResponseDesignData(const Reply<Response_Design_Data>& reply);
  virtual void OnResponseDesignMove(const Reply<Response_Design_Move>& reply);
  virtual void OnResponseDesignFurnitureChange(const Reply<Response_Design_FurnitureChange>& reply);
  virtual void ChangeShelfEquipList(const Reply<Response_Design_ShelfEquipChange>& reply);
  virtual void onDesignInStoreResp(const Reply<Response_Design_InStore>& reply);
  virtual void OnDesignSetFloorResp(const Reply<Response_Design_SetFloor>& reply);
  virtual void OnDesignSetWallResp(const Reply<Response_Design_SetWall>& reply);
  virtual void onDesignBuy(const Reply<Response_Design_Buy>& reply);

 private:
  virtual void MoveAnswered(bool agreed);
  virtual void BuyAnswered(bool agreed);
  virtual void WallsAnswered(bool agreed);
  virtual FloorData ShownFloor() const;
  // Null for a refusal.
  NOT_REFLECTED void FloorAnswered(const FloorData* agreed);
  virtual void SendFloor(int buyFloorId);
  virtual void SendWall(int start, int count, int wallId, int buyWallId);
  // A move that the server does not know yet is newer than what it tells.
  virtual OneFurniture WithPendingMove(const OneFurniture& told);

  virtual void ShowLateEquips(int equipId);

  // Put on shelves before the bag had heard of them.
  std::vector<Reply<Response_Design_ShelfEquipChange>> lateEquips_;
  ListenerId bag_ = 0;

  // What is shown already and waits for the server, and how it was before.
  std::deque<std::pair<int, ItemPlace>> pendingMoves_;
  std::map<int, ItemPlace> confirmedPlaces_;
  std::deque<int> pendingPurchases_;  // by furniture
  int pendingFloors_ = 0;
  FloorData confirmedFloor_;
  int pendingWalls_ = 0;
  std::map<int, int> pendingPapers_;  // by the piece of wall; each request names all pieces
};

inline ShopDataProxy& Shop() { return *ShopDataProxy::inst(); }
// What a shelf can show at its level; null for other furniture.
const ShelfUpgradeConfig* LevelOf(const ShopDesignItem& shelf);
// The map cells that it takes.
inline CellRect ShopOnMap() { return Shop().GetIndoorSize().Moved(StaticConstants::IndoorOffsetX, 0); }

}  // namespace game
