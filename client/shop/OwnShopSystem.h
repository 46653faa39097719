#pragma once
#include "client/Client.h"
#include "client/core/BaseSystem.h"
#include "engine/base/Math.h"
#include "engine/reflect/Type.h"

namespace game {

// Leads into the player's own shop: has it built when its data are there, opens its windows and goes on with the
// tutorial; later it follows the shop's growth.
class OwnShopSystem : public BaseSystem {
  SCRIPTED
 public:
  OwnShopSystem() { instance = this; }
  // Null before the shop was first entered.
  static OwnShopSystem* inst() { return instance; }

  // ---- The shop's size
  virtual void shopUpgradeRefresh();
  virtual void shopUpgradeFinish();
  // What comes next on the way to a larger shop.
  virtual void Expand();

 protected:
  void AddListeners() override;
  void OnInit() override;

 private:
  virtual void serverdataReady();
  virtual void IndoorMapInitEnd(const std::string& userid);
  virtual void PrepareGuide();
  virtual void StartGuide();
  virtual void ComeFromStreet(const std::function<void()>& arrived);
  virtual void onShopUpdate();
  virtual void CameraMove_CheckExtendUpOrFurnitureUpEnd();

  static inline Ref<OwnShopSystem> instance;
  bool indoorLoaded = false;
};

}  // namespace game
