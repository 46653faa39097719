#pragma once
#include "client/config/GuideConfig.h"
#include "client/core/BaseSystem.h"
#include "client/stores/CityDataProxy.h"
#include "client/stores/IndoorData.h"

namespace game {

// The tabs of floors and wallpapers.
enum class kCustomizeDisplayType { Floor, Wall, Extra, None };

// One floor or wallpaper.
struct CustomizeDisplayData {
  int id = 0;
  const FurnitureConfig* cfg = nullptr;
  bool owned = false;  // for scripts to set; the game asks the shop's data
};
using CustomizeEntry = std::shared_ptr<CustomizeDisplayData>;

// The catalogues of the shop's design mode: what is in them, in which order, and who shows them.
class ShopDesignSystem : public BaseSystem {
  SCRIPTED
 public:
  // What the player may see of a tab: what he can have first, then what waits for a higher level.
  virtual std::vector<FurnitureEntry> getDisplayGroup(kFurnitureDisplayType type);
  virtual std::vector<CustomizeEntry> getDisplayGroup(kCustomizeDisplayType type);
  virtual kFurnitureDisplayType getDisplayType(kTileGroupType type) const;
  virtual kCustomizeDisplayType getCustomizeType(kTileGroupType type) const;

  void ReInitSystem() override { isInit = false; }

  // Whether the player has the level for it, and the town what it needs.
  static bool IsUnlocked(const FurnitureConfig& row);
  // What a bin needs in the town before it is sold. Null when that is there, and for anything else.
  static CityDataProxy::Building LackingBuilding(const FurnitureConfig& row);
  // The tutorial's step while that has the player furnish the shop, else null; and what he gets for nothing then.
  static const GuideConfigData* GuideStep();
  static bool IsGift(const FurnitureConfig& row);

  // The order of the catalogues: less than 0 when a stands before b.
  virtual int sortByOrder(const FurnitureEntry& a, const FurnitureEntry& b) const;
  virtual int sortByOrder(const CustomizeEntry& a, const CustomizeEntry& b) const;
  // The place of a way to pay among what the player can have.
  virtual int getOrderByUnLockByCostType(int cost_type) const;

  // ---- For scripts
  // Keeps one card for each kind of shelf, storage box and bin, as long as another look of it is in store.
  virtual void enforceHasOne(int id, bool addOrDel);

 protected:
  void AddListeners() override;
  void OnInit() override { isInit = false; }

 private:
  virtual void initDisplayItems();
  virtual FurnitureEntry Count(const FurnitureConfig& row) const;
  virtual void onFurnitureDataUpdate(int uid, bool change);
  virtual void LeavePiece();

  virtual void onShowFurnitureSelectionUI();
  virtual void showTargetFurnitureSelectionUI(short type, int furnId);
  virtual void onHideFurnitureSelectionUI();
  virtual void onShowCustomizeSelectionUI();
  virtual void onHideCustomizeSelectionUI();
  virtual void onShowFurnitureSkinUI();
  virtual void onShowFurniturePaperUnLockUI();
  virtual void onFurnitureSelViewTabSelectd(kFurnitureDisplayType type);
  virtual void onCustomizeSelViewTabSelectd(kCustomizeDisplayType type);
  virtual void setShopDesignUISlider();
  virtual void upgradeEndShowItemTitle(int uid);
  // The storage box of the lowest level.
  virtual void showTrunkUpgradeUI();

  std::array<std::vector<FurnitureEntry>, 6> mFurnitureDataGroup;
  std::array<std::vector<CustomizeEntry>, 3> mCustomizeDataGroup;
  std::map<int, const FurnitureConfig*> enforceHasOneDic;  // the usual look of each kind
  bool isInit = false;
};

}  // namespace game
