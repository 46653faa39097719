#pragma once
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/core/BaseSystem.h"
#include "client/messages/DesignMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/IndoorData.h"

namespace game {

class FurnitureUpgradingView;
class MsgBox_FurnitureUpgradeView;

// Upgrades counter, shelves, storage boxes and bins: for gold after some time, for gems at once. The server does it
// all; what it makes of a piece comes with the shop's data.
class FurnitureUpgradeSystem : public BaseSystem {
  SCRIPTED
 public:
  static constexpr int kMaxLevel = 15;

  // For scripts: the windows that were opened last.
  Ref<MsgBox_FurnitureUpgradeView> msgBoxView;
  Ref<FurnitureUpgradingView> upgradingPanelView;

  // What one level of a piece is like; null when there is no such level.
  static const BaseUpgradeConfig* LevelOf(const ShopDesignItem& item, int level);

  // Whether there is room for what the next level makes of it. If not the player is led to it.
  static bool FurnitureCanUpgradeFinish(int furnitureUid);

  virtual void PostFrunitureUpgrade(int designType, int uid, int useGem);
  virtual void PostFrunitureUpgrade_Immediately(int designType, int uid);
  virtual void SaveUpgradeData(int uid, int costType);
  // Takes an upgrade whose time is over, when there is room for the new piece.
  virtual void furnitureUpgradeFinish(int uid);

  virtual void ShowUpgradePanel(const IndoorData::Item& item);
  virtual void RefreshShelfContent(const IndoorData::Item& shelf);
  virtual void ShowUpgradingPanel(const IndoorData::Item& item);
  virtual void ShowOtherUpgradingMSGBOX(const IndoorData::Item& busy);
  virtual void ShowUpgradeFinishPanel(const IndoorData::Item& item);

 protected:
  void AddListeners() override;

 private:
  virtual void Furniture_Refresh(int uid);
  virtual void OnStarted(const Reply<Response_Design_Upgrade>& reply);
  virtual void OnFinished(const Reply<Response_Design_Finish>& reply);
  virtual void OnImmediately(const Reply<Response_Design_Immediately>& reply);

  int funrUid = 0, costType = 0;  // the upgrade that was asked for last, and whether it is paid in gems
};

}  // namespace game
