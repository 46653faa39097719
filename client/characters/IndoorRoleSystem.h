#pragma once
#include "client/characters/Passerby.h"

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

  virtual void OnMade();

 private:
  virtual bool IsStreetOpen();
  virtual void initCreatePasserBy();
  virtual void passerbyTimerMethod();
  virtual void WaitForNext();
  virtual void clearRole();

  static inline Ref<IndoorRoleSystem> instance_;
  std::map<int, Ref<Passerby>> passerbyDic;
  std::map<int, MapCell> passerbyPosCacheDic;
  bool passerbyInit = false, isStreetDropInit = false;
  int passerbyTimer = 0;
};

}  // namespace game
