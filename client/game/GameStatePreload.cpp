/*
 * Gives scripts two ways through the loading screen. initConfigs fills managerList and goes on
 * without reading; InitGameConfigs reads the forbidden words and then the tables in managerList,
 * spread over frames. Both end in GoOn, which starts the game in ManagerBinder and asks for the
 * login a second later. While managerList is empty, InitGameConfigs reads the words alone.
 */
#include "client/game/GameStatePreload.h"

#include "client/config/BuildingConfig.h"
#include "client/config/EquipConfig.h"
#include "client/config/ExploreConfig.h"
#include "client/config/FurnitureConfig.h"
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/GuideConfig.h"
#include "client/config/HeroConfig.h"
#include "client/config/IndoorGridMapClr.h"
#include "client/config/ItemConfig.h"
#include "client/config/LanguageConfig.h"
#include "client/config/LookConfig.h"
#include "client/config/MarketConfig.h"
#include "client/config/MediaConfig.h"
#include "client/config/RoleConfig.h"
#include "client/config/ShopConfig.h"
#include "client/config/SkillConfig.h"
#include "client/config/StoreConfig.h"
#include "client/config/TaskConfig.h"
#include "client/config/UIUnLockConfig.h"
#include "client/config/WorkerConfig.h"
#include "client/config/WorldParConfig.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/game/ConfigManagers.h"
#include "client/game/ManagerBinder.h"
#include "client/localisation/WordFilter.h"

namespace game {

// Both the routine and the timer can still lead to the login, so both have to end before the
// hiding event goes out; otherwise they could pull the player out of a later state.
void GameStatePreload::onExit() {
  StopRoutine(reading_);
  GameTimer::inst()->RemoveTimer(timer_);
  PlainState::onExit();
}

void GameStatePreload::initConfigs() {
  // The order of the types is the order of reading. Each class must have a reflected `inst` method
  // and derive from IConfigManager, since ConfigManagerOf calls the one and casts to the other.
  // The list only points to the managers and does not own them.
  managerList = ConfigManagers<
      LanguageConfigManager, ResourceBinUpgradeConfigManager, GameTipsConfigManager, UIUnLockConfigMrg,
      VFXConfigManager, ItemconfigManager, heroupgradeconfigManager, EquipConfigManager,
      TaskItemConfigManager, ExtensionConfigManager, dressconfigManager, CharacterModelConfigManager,
      FieldConfigManager, CounterUpgradeConfigManager, ShelfUpgradeConfigManager,
      FurnitureClassificationConfigManager, FurnitureItemiconConfigManager, TrunkUpgradeConfigManager,
      FurnitureConfigManager, ShopkeeperUpconfigManager, MusicConfigManager, AITalkConfigManager,
      ShelfDisplayConfigManager, WorkerConfigManager, WorkerUpConfigManager, MarketBoothConfigManger,
      MarketEquipLvManager, CumulativeRewardConfigManager, WorldParConfigManager, IndoorGridMapClr,
      HeroAttributeConfigManager, heroSkillConfigManager, BuildingConfigManager, HeroProfessionConfigManager,
      BuildingCostConfigManager, BuildingUpgradeConfigManager, ExploreInstanceConfigManager,
      ExploreInstanceLvConfigManager, MonsterConfigManager, EquipActionConfigManager,
      TreasureBoxConfigManager, BuffConfigManager, HeroSkillShowConfigManager, HeroTalentDBConfigManager,
      GuideConfigManager, NameConfigManager, GamePayPricecConfigManager>();
  GoOn();
}

void GameStatePreload::InitGameConfigs() {
  // A second call starts over; the earlier reading ends here and never gets to its own GoOn.
  StopRoutine(reading_);
  reading_ = StartRoutine(this, [](GameStatePreload* self) -> Routine {
    WordFilter::inst()->InitCSV();
    // Walks a copy, because the routine pauses between tables and managerList may be filled anew
    // meanwhile.
    for (IConfigManager* manager : std::vector(self->managerList)) {
      // A table that fails is passed over, and the others are still read.
      Guarded("reading a table", [manager] { manager->InitCSVConfig(); });
      co_await NextFrame();
    }
    self->GoOn();
  }(this));
}

void GameStatePreload::GoOn() {
  ManagerBinder::inst()->StartGame();
  timer_ = GameTimer::inst()->AddTimer(this, 1, 1, [] {
    HotfixBridge::inst()->ChangeState({kGameState::Login, false});
  });
}

}  // namespace game
