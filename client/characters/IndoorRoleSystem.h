#pragma once
#include "client/characters/Passerby.h"
#include "client/characters/Pet.h"

namespace game {

// Knows who walks in and before the shop, and who comes next. Scripts make it and enter it with the shop.
class IndoorRoleSystem : public Object {
  SCRIPTED
 public:
  // Null before there is one.
  static IndoorRoleSystem* inst() { return instance_; }

  virtual void EnterSystem();
  virtual void ExitSystem();

  // ---- The street; see global parameters 1301, 1302 and 1501
  // Lets the people there go on and the next ones come. Below a level of the player the street is empty.
  virtual void StreetDropInit();
  virtual void AddPasserby(Passerby* passerby);
  virtual void RemovePasserby(int uid);
  // Where a passer-by was when the shop was left; (0, 0, 0) for none.
  virtual MapCell GetPasserbyOriCachePos(int uid);
  virtual void SetPasserbyOriCachePos(int uid);
  virtual void DelPasserbyOriCachePos(int uid) { passerbyPosCacheDic.erase(uid); }

  // ---- Pets
  // Null for one that is not to be seen.
  virtual Pet* GetPetByUid(int uid);
  virtual std::vector<Pet*> GetAllPetList();
  // Any one that somebody may look at; -1 for none.
  virtual int GetOnePetUid();

  // ---- Everybody in the shop, while it is designed and after that
  virtual void SetRolesVisible(bool visible);
  // Looks for another place where something stands in the way now.
  virtual void AllMovedShopperRefreshPos();

  virtual void OnMade();

 private:
  virtual void updateStartPets();
  virtual void AddPet(const std::shared_ptr<PetData>& data);
  virtual void RemovePet(int uid);
  virtual void petDataChangeHandler(int uid);
  virtual void petGotoDoorway();
  virtual void petLeaveDoorway();

  virtual bool IsStreetOpen();
  virtual void initCreatePasserBy();
  virtual void passerbyTimerMethod();
  virtual void WaitForNext();
  virtual void clearRole();

  static inline Ref<IndoorRoleSystem> instance_;
  std::map<int, Ref<Pet>> petRoleDic;
  std::map<int, Ref<Passerby>> passerbyDic;
  std::map<int, MapCell> passerbyPosCacheDic;
  bool passerbyInit = false, isStreetDropInit = false;
  int passerbyTimer = 0;
};

}  // namespace game
