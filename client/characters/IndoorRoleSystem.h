#pragma once
#include "client/characters/IndoorCanLockWorker.h"
#include "client/characters/Passerby.h"
#include "client/characters/Pet.h"
#include "client/characters/Shopper.h"

namespace game {

// Knows who walks in and before the shop, and who comes next. Scripts make it and enter it with the shop. See also
// IndoorRoleCustomers.cpp and IndoorRoleStreet.cpp.
class IndoorRoleSystem : public Object {
  SCRIPTED
 public:
  // Null before there is one.
  static IndoorRoleSystem* inst() { return instance_; }

  virtual void EnterSystem();
  virtual void ExitSystem();

  // ---- Customers. They come in one after the other; see global parameters 8201 to 8203
  // Null for one that is not to be seen.
  virtual Shopper* GetShopperByUid(int uid);
  virtual std::vector<Shopper*> GetAllShopperList();
  virtual void SetShopperHeadTipsVisible(bool visible);

  // ---- The street; see global parameters 1301, 1302 and 1501
  // Lets the people there go on and the next ones come. Below a level of the player the street is empty.
  virtual void StreetDropInit();
  virtual void AddPasserby(Passerby* passerby);
  virtual void RemovePasserby(int uid);
  // Where a passer-by was when the shop was left; (0, 0, 0) for none.
  virtual MapCell GetPasserbyOriCachePos(int uid);
  virtual void SetPasserbyOriCachePos(int uid);
  virtual void DelPasserbyOriCachePos(int uid) { passerbyPosCacheDic.erase(uid); }
  // Something lies on the street from now on, for the player to pick up.
  virtual void LayDown(const std::shared_ptr<StreetDropData>& drop);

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
  // ---- What the deal and the server have for one of them; nothing when he is not here
  virtual void repeatShopperCheck(int uid);
  virtual void ShopperRemove(int uid) { shopperDic.erase(uid); }
  virtual void OnShopperDataChange(int uid);
  virtual void ShopperChangeAIReadyToLeaveState(int uid, EAIReadyToLeave type);
  virtual void ShopperChangeEquip(int uid, int equipId);
  virtual void ShopperSellItem(int uid);
  virtual void ShopperBargaining(int uid);
  virtual void ShopperStopBargaining(int uid);
  virtual void ShopperShowAllAnim();
  virtual void ShopperShowPopupCheckOut(int uid);
  virtual void ShopperHideBubble(int uid);

  virtual void AddListeners_Shopper();
  virtual void ClearShoppers();
  virtual void UpdateStartShopper() { PlaceShoppers(true); }
  // Those whom he has left there stand in the shop before the server has told of them again.
  virtual void ShowKnownShoppers(const std::string& map);
  virtual void PlaceShoppers(bool isNewList);
  NOT_REFLECTED Routine initShopperList(bool isNewList);
  virtual void checkShopperRelease();
  virtual void releaseWaitShoppers();
  NOT_REFLECTED Routine LetIn(size_t count);
  virtual void NewShopperComing(int uid);
  virtual void addWaitShopper(int uid, bool isInHurry);
  // Null when he is here already.
  virtual Shopper* AddShopper(const std::shared_ptr<ShopperData>& data, bool isNew);

  virtual void updateStartPets();
  virtual void AddPet(const std::shared_ptr<PetData>& data);
  virtual void RemovePet(int uid);
  virtual void petDataChangeHandler(int uid);
  virtual void petGotoDoorway();
  virtual void petLeaveDoorway();

  // Whoever asks for the least, first of those who can be hired now; -1 for nobody.
  virtual int getCanLockWorkerId();
  virtual void refreshIndoorCanLockWorker();

  virtual void AddListeners_StreetDrop();
  virtual void ClearStreet();
  virtual bool IsStreetOpen();
  virtual bool Spawn(const PasserbyData& data);
  virtual void initCreatePasserBy();
  virtual void passerbyTimerMethod();
  virtual void WaitForNext();
  virtual void initCreateStreetDrop();
  virtual void AddStreetDrop(StreetDrop* item);
  virtual void rubbishRefresh(int rubbishId);
  virtual void dealStreetDrop(int rubbishId);
  virtual void request_RubbishRefresh();
  virtual void request_RubbishClaimed(int rubbishId);
  virtual void clearRole();

  static inline Ref<IndoorRoleSystem> instance_;
  std::map<int, Ref<Shopper>> shopperDic;
  std::vector<int> waiting_;   // to be let in, the first one first
  std::vector<int> wereHere_;  // when the player left
  bool shopperIsReleased = false;
  RoutineId arrival_ = 0, release_ = 0;  // of those who are here when the player comes, and of those who wait
  int timerId = 0;
  float curTime = 0;
  std::map<int, Ref<Pet>> petRoleDic;
  Ref<IndoorCanLockWorker> indoorCanLockWorker;  // looks for work
  std::map<int, Ref<Passerby>> passerbyDic;
  std::map<int, MapCell> passerbyPosCacheDic;
  std::map<int, Ref<StreetDrop>> streetDopDic;  // by the drop's id
  bool passerbyInit = false, isStreetDropInit = false;
  int passerbyTimer = 0;
};

}  // namespace game
