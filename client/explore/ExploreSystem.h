#pragma once
#include "client/core/BaseSystem.h"
#include "client/explore/LevelUps.h"
#include "client/messages/ExploreMessages.h"
#include "client/stores/ESlotAnimType.h"
#include "engine/reflect/Type.h"

namespace game {

class ExploreBuySlotView;
class ExploreFinishView;
class ExploreInfoView;
class ExplorePanelView;
class ExplorePrepareView;
class ExploreSelectHeroView;
class ExploreUnlockView;
class ExploreUseItemView;
class RoleAdventureView;
class RoleUpgradeView;

// Asks the server for what the windows of the expeditions want, and leads from one window to the next.
class ExploreSystem : public BaseSystem {
  SCRIPTED
 public:
  void ReInitSystem() override;

  // ---- Requests. What costs something goes out once until it is answered.
  virtual void requestExploreGroupData();
  virtual void requestExploreSlotData();
  virtual void requestExploreBuySlotData(int useGem);
  virtual void requestExploreUnlockData(int group, int useGem);
  virtual void requestExploreStartData(const ExploreSlot& party, int useItemId);
  virtual void requestExploreSlotRefreshData(int slotId);
  virtual void requestExploreSlotImmediately(int slotId);
  virtual void requestExploreEndData(int slotId);
  virtual void requestExploreVipReward(int slotId);

  // ---- Areas. Windows: see ExploreSystemWindows.cpp
  virtual void showExploreUI();
  virtual void hideExploreUI();
  virtual void jumpToTargetExplore(int groupId);
  virtual void showExploreInfoUI(int group);
  virtual void showExploreUnlockUI(int group);
  virtual void hideExploreUnlockUI();

  // ---- A party
  virtual void showExplorePrepareUI(int group, int index);
  virtual void hideExplorePrepareUI();
  virtual void responsePrepareRefreshData();
  virtual void sortHeroList();
  virtual void explorePrepareAddHeroCom(int heroUid, int index);
  virtual void explorePrepareRemoveHeroCom(int heroUid, int index);
  virtual void showExploreUseItemUI(int itemType);
  virtual void useItemComplete(int itemId);
  virtual void showExploreSelectHeroUI(int index, int exploreId, float itemExpFactor);
  virtual void hideExploreSelectHeroUI();

  // ---- Parties that are out
  virtual void showExploreBuySlot(int slotCount);
  virtual void hideExploreBuySlot();
  virtual void updateCityUISlotData(ESlotAnimType animType);
  virtual void showAdventureUIBySlot(int slotId);
  virtual void responseSetAdventureData(int slotId);

  // ---- One that is home
  virtual void showFinishSuccessUI(const std::vector<OneRewardItem>& rewards, int slotId, int exploreId);
  virtual void showFinishLoseUI(int exploreId);
  virtual void hideExploreFinishUI();
  virtual void buyVipComplete();
  virtual void exploreEndHeroUpgradeStart();
  virtual void exploreEndHeroUpgradeEnd();
  virtual void exploreEndExploreUpgradeEnd();

  // ---- New levels are celebrated one after another, heroes first; each waits until the player has closed the one before
  virtual void AddUpgradePanel(const upgradeItem& item);
  virtual void nextPanel();
  virtual void showUpgradePanel();

  std::vector<upgradeItem> itemLists;
  bool upgradePanelIsShow = false;

  // ---- For scripts
  // The windows that were opened last.
  Ref<ExplorePanelView> _exploreView;
  Ref<ExploreUseItemView> _exploreUseItemView;
  Ref<ExploreInfoView> _exploreInfoView;
  Ref<ExploreUnlockView> _exploreUnlockView;
  Ref<ExplorePrepareView> _explorePrepareView;
  Ref<ExploreSelectHeroView> _exploreSelectHeroView;
  Ref<ExploreBuySlotView> _exploreBuySlotView;
  Ref<RoleAdventureView> _roleAdventureView;
  Ref<ExploreFinishView> _exploreFinishView;
  Ref<RoleUpgradeView> _roleUpgradeView;

  virtual void exploreRemoveHeroCom(int heroUid, int index);

 protected:
  void AddListeners() override;

 private:
  virtual void ListenForRequests();
  virtual void ListenForWindows();
  // What the store tells leads from one window to the next.
  virtual void ListenForNews();
  // Heroes have rested, left or been dismissed.
  virtual void HeroesChanged();

  int areaToShow_ = 0;  // once the areas open
};

}  // namespace game
