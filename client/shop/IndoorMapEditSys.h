#pragma once
#include "client/core/BaseSystem.h"
#include "client/figures/CharacterManager.h"
#include "client/shop/FloorEditer.h"
#include "client/shop/WallEditer.h"
#include "client/stores/IndoorData.h"
#include "engine/base/Signal.h"

namespace game {

class Furniture;
class Shopkeeper;

// What a touch on the shop means.
enum class DesignMode {
  normal,         // the shop is open
  modeSelection,  // the player designs it, and holds nothing
  FurnitureEdit,  // one piece of furniture is moved, turned, stored or bought
  FloorEdit,
  WallEdit,
  LookPetHouse  // one pet house and who lives there
};

// Lets the player design his shop.
class IndoorMapEditSys : public BaseSystem {
  SCRIPTED
 public:
  IndoorMapEditSys() { instance = this; }
  // Null before the shop was first entered.
  static IndoorMapEditSys* inst() { return instance; }

  // ---- For those who are in the shop: whether they are to be seen, and that something may stand in their way
  NOT_REFLECTED static inline Signal<bool> onPeopleShown;
  NOT_REFLECTED static inline Signal<> onShopChanged;

  // ---- Design mode
  DesignMode shopDesignMode = DesignMode::normal;
  bool isClickFunriture = false;  // the player has picked a piece; see the design panel
  bool isRoleVisible = true;
  bool Flag_designChanged = false;  // people have to look where they stand once the design is over

  virtual bool isDesigning() const { return shopDesignMode != DesignMode::normal; }
  virtual bool isSelfShop() const;
  // -1 for none, IndoorMap::tempItemUid for one that is not bought yet.
  virtual int currEntityUid() const { return _currSelectFunritureUid; }
  // `parameter` is the floor or the wallpaper to paint with.
  virtual void DesignModeChange(DesignMode mode, int parameter);
  // Asks the server; the piece goes when that has agreed.
  virtual void storeItem(int uid, int type);
  // Sends what the player has chosen; with `all` the whole floor or wall.
  virtual void OnDesignApply(bool all);
  // Whether the player has the money; says so when not.
  virtual bool buyCheck(int costType, int64_t needGold, int64_t needGem, int needLevel) const;
  // The finger lays a floor or papers a wall, or there is one pet house to look at.
  virtual bool HoldsFinger() const {
    return shopDesignMode == DesignMode::LookPetHouse || (floorEditer && floorEditer->isHeld) ||
           (wallEditer && wallEditer->isHeld);
  }
  virtual void HideRole() { SetRolesVisible(false); }
  virtual void ShowRole() { SetRolesVisible(true); }
  virtual void ExitDesigning();

  // ---- The shopkeeper; see client/characters/IndoorMapEditSysShopkeeper.cpp
  Ref<Shopkeeper> shopKeeper;  // set by the scripts
  // To be called when he has come.
  virtual void SpawnShopkeeper();

  // ---- One pet house; see client/pets/IndoorMapEditSysPets.cpp
  Ref<DressUpSystem> petHouse_shopkeeper, petHouse_pet;  // made for the first look
  virtual void lookPetHouse(const IndoorData::Item& house);
  virtual void exitLookPetHouse();
  // Places the pet, and the shopkeeper before it, who keeps his dress unless that may have changed.
  virtual void ShowPethouseCharacter(Furniture* house, bool shopkeeperNeedChg);
  virtual void hidePethouseCharacter();

  // ---- For scripts
  bool storePetHouseByPetSetting = false;  // a pet's settings have its house stored
  virtual void EnterDesigning() {}

 protected:
  void AddListeners() override;
  void OnInit() override;

 private:
  virtual void AddListeners_Shopkeeper();
  virtual void ShopkeeperChangeClothing();
  virtual void AddRoundCounterNum();
  virtual void SubtractRoundCounterNum();
  virtual void ShopperAllNew();

  // ---- Modes
  virtual void ShowWholeShop();
  virtual void EnterPainting();
  virtual void LeavePainting();
  virtual void Release();
  virtual void SetRolesVisible(bool visible);
  virtual void DesignChanged();
  virtual void OnPointBlank();
  virtual void OnPointClick(int layer);

  // ---- Furniture
  virtual void PickItem(int uid);
  // The chosen piece is on its way into the store: a move would call it back.
  virtual bool IsLeaving() const;
  virtual void RotateItem();
  virtual void StoreResult(int uid, int type);
  virtual void MoveRotate(int uid, int x, int y, int dir);
  virtual void CreateFurniture(const FurnitureEntry& entry);
  virtual void DataUpdate(int uid, bool changed);
  virtual void ReShowBins();
  virtual void EditWallMove(bool next);
  virtual void EditFloorScale(bool) {}

  NOT_REFLECTED void ShowFigure(Ref<DressUpSystem>& figure, const std::string& name,
                                const CharacterManager::Looks& looks,
                                const std::function<void(DressUpSystem*)>& ready);

  static inline Ref<IndoorMapEditSys> instance;

  int _currSelectFunritureUid = -1;
  Ref<FloorEditer> floorEditer;
  Ref<WallEditer> wallEditer;
};

inline bool IsDesigningShop() {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  return design && design->isDesigning();
}

}  // namespace game
