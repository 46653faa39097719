/*
 * Reads the configuration tables, reports errors to the server and sends what the player does in
 * batches. Tables are read by a routine over several frames, after which the stored callback runs.
 * Errors come from a log listener and pass a limit on repeats in Report. Player events gather in
 * eventlist until the routine of startSeneEvent sends them. InitCfgManagerAsync has to come before
 * ReLoadCfgManagerAsync, which reuses its list.
 */
#include "client/game/ManagerBinder.h"

#include "client/assets/ResPathUtility.h"
#include "client/config/BuildingConfig.h"
#include "client/config/EquipConfig.h"
#include "client/config/ExploreConfig.h"
#include "client/config/FurnitureConfig.h"
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/config/GuideConfig.h"
#include "client/config/HeroConfig.h"
#include "client/config/IndoorGridMapClr.h"
#include "client/config/ItemConfig.h"
#include "client/config/LanguageConfig.h"
#include "client/config/LookConfig.h"
#include "client/config/MarketConfig.h"
#include "client/config/MediaConfig.h"
#include "client/config/RoleConfig.h"
#include "client/config/SaveManager.h"
#include "client/config/ShopConfig.h"
#include "client/config/SkillConfig.h"
#include "client/config/StoreConfig.h"
#include "client/config/TaskConfig.h"
#include "client/config/UIUnLockConfig.h"
#include "client/config/UnionConfig.h"
#include "client/config/WorkerConfig.h"
#include "client/config/WorldParConfig.h"
#include "client/core/GameTimer.h"
#include "client/figures/CharacterManager.h"
#include "client/game/ConfigManagers.h"
#include "client/messages/ReportMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "engine/base/Bytes.h"
#include "engine/base/Clock.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

// All tables that are read before the game begins, in this order.
std::vector<IConfigManager*> TablesToRead() {
  // GameStatePreload::initConfigs has a shorter list of its own; a table added here is not read on
  // that way.
  return ConfigManagers<
      LanguageConfigManager, ItemconfigManager, heroupgradeconfigManager, EquipConfigManager,
      TaskItemConfigManager, VFXConfigManager, ExtensionConfigManager, dressconfigManager,
      CharacterModelConfigManager, FieldConfigManager, CounterUpgradeConfigManager, ShelfUpgradeConfigManager,
      ResourceBinUpgradeConfigManager, FurnitureClassificationConfigManager, FurnitureItemiconConfigManager,
      TrunkUpgradeConfigManager, FurnitureConfigManager, ShopkeeperUpconfigManager, MusicConfigManager,
      AITalkConfigManager, ShelfDisplayConfigManager, WorkerConfigManager, WorkerUpConfigManager,
      MarketBoothConfigManger, MarketEquipLvManager, CumulativeRewardConfigManager, WorldParConfigManager,
      IndoorGridMapClr, heroSkillConfigManager, HeroAttributeConfigManager, HeroProfessionConfigManager,
      BuildingConfigManager, BuildingCostConfigManager, BuildingUpgradeConfigManager,
      ExploreInstanceConfigManager, ExploreInstanceLvConfigManager, MonsterConfigManager,
      EquipActionConfigManager, TreasureBoxConfigManager, BuffConfigManager, HeroSkillShowConfigManager,
      HeroTalentDBConfigManager, GuideConfigManager, AcheivementRoadConfigManager, AcheivementConfigManager,
      GameHelpNavigationConfigManager, ActiveTaskConfigManager, SevenDayAwardConfigManager,
      SevenDayTaskConfigManger, StreetRolePosConfigManager, StreetDropPosConfigManager,
      GuideTaskConfigManager, GuideTriggerOperationConfigManager, GlobalBuffConfigManager,
      ArtisanNPCConfigManager, UIUnLockConfigMrg, GameTipsConfigManager, UnionTaskPopularityConfigManager,
      UnionTaskConfigManager, UnionLevelConfigManager, UnionTechnologyConfigManager, TaskMainConfigManager,
      OperationConfigManager, SevenDayTaskListConfigManager, UnionResourceConfigManager,
      VipLevelConfigManager, PetConfigManager, AITalkProbConfigManager, CameraMoveConfigManager,
      FurnitureBuffConfigManager, HeroBuffConfigManager, IndoorRoleActionConfigManager,
      FurnitureBuyCostConfigManager, GamePayPricecConfigManager, UrlUpdateConfigManager>();
}

constexpr int kTablesAFrame = 10;
// Equal errors are reported at most this often, and nothing is for so long after a report has failed.
constexpr double kReportSeconds = 60;

}  // namespace

// Differs from Init below only in the case of its name. The functions look up the instance at each
// call, so gameFacts gives the state of that moment and not a copy.
void ManagerBinder::init() {
  gameFacts.state = [] { return inst()->mGameState; };
  gameFacts.isChangingState = [] { return inst()->stateIsChanging; };
}

void ManagerBinder::Init() {
  // With a combatDefaultSpeed of 1, combat plays at 3 unless the device has stored another speed.
  float speed = GameSettingManager::combatDefaultSpeed * 3;
  GameSettingManager::combatPlaySpeed = DeviceSettings().GetFloat("combatPlaySpeed", speed);
  // A repeated call refreshes the speed but must not add the callbacks and the listener again, or
  // each error would be handled twice.
  if (logListener) return;
  for (int reply : {Response_Client_Error::wCmd, Response_Client_Error2::wCmd})
    NetworkEvent::inst()->SetCallback(reply, {}, Bind(this, [this](const std::shared_ptr<HttpMsgRspdBase>&) {
                                        // A report that fails at second 100 silences all reports
                                        // until second 160, for both kinds of request.
                                        nextReport = Clock::RealNow() + kReportSeconds;
                                      }));
  FGUI::onRepair.Add(this, [this] { ClearLocalUpdateCache(); });
  logListener = AddLogListener([](const LogEntry& entry) {
    // The entry is captured by value because Report runs from the posted task, when the listener's
    // reference may be gone.
    if (entry.kind >= LogKind::kError) World::Post([entry] { inst()->Report(entry); });
  });
}

void ManagerBinder::Report(const LogEntry& entry) {
  double now = Clock::RealNow();
  // Forgetting expired texts first lets them be reported again and keeps the map from growing
  // without end.
  std::erase_if(reported, [now](auto& error) { return error.second <= now; });
  // A text logged at seconds 10 and 40 is sent once; at second 70 its entry has expired and it is
  // sent again. During the silence after a failure nothing is entered in `reported`, so the same
  // text can go out as soon as the silence ends.
  if (now < nextReport || !reported.emplace(entry.text, now + kReportSeconds).second) return;
  // Generic, because the two request types share these fields but are sent as different commands.
  auto send = [&entry](auto request) {
    request.err = entry.text;
    if (auto player = UserDataProxy::inst()->playerData) request.userId = player->userUid;
    request.ver = GameSettingManager::appVersion;
    request.stackTrack = ToBase64(entry.stack);
    request.osType = 1;
    Send(request);
  };
  // Before the login only the gate listens.
  gameFacts.isLoggedIn() ? send(Request_Client_Error()) : send(Request_Client_Error2());
}

// ---- The tables

void ManagerBinder::InitCfgManagerAsync(const std::function<void()>& callback) {
  cfgManagerList = TablesToRead();
  CSCfgManagerInitEnd = callback;
  ReadTables(false);
}

// Works on the list from InitCfgManagerAsync. While that is empty, nothing is read and the
// callback still comes, a frame later.
void ManagerBinder::ReLoadCfgManagerAsync(const std::function<void()>& callback) {
  CSCfgManagerInitEnd = callback;
  ReadTables(true);
}

void ManagerBinder::ReadTables(bool again) {
  // The lambda takes its values as parameters and not as captures: parameters are copied into the
  // coroutine, while captures would die with the temporary lambda at the first pause.
  StartRoutine(this, [](ManagerBinder* self, bool reload) -> Routine {
    co_await NextFrame();
    if (reload) FGUI::inst()->updateProgressText(LocalText("正在进入Cragholm..."));
    // A copy, so that a new cfgManagerList set between two frames does not disturb the loop.
    auto tables = self->cfgManagerList;
    for (size_t i = 0; i < tables.size(); ++i) {
      Guarded("reading a table", [&] { reload ? tables[i]->ReLoadCSVConfig() : tables[i]->InitCSVConfig(); });
      // Pauses after the 10th, the 20th table and so on: 25 tables take three frames. The pause
      // keeps the picture moving while they are read.
      if ((i + 1) % kTablesAFrame == 0) co_await NextFrame();
    }
    // Called through a copy, since the callback may itself start a reload and so replace
    // CSCfgManagerInitEnd while it runs.
    if (auto done = self->CSCfgManagerInitEnd) done();
  }(this, again));
}

// ---- What the player does

void ManagerBinder::AddGameEvent(int type, const std::string& eventname, const std::string& value) {
  std::string user = AccountDataProxy::inst()->userId();
  // Such events are dropped, not kept for later: those without an account, those while the setting
  // is off, and those in the second after a batch was sent.
  if (user.empty() || !GameSettingManager::HandleEventState || sending) return;
  eventlist.push_back({user, int(ServerNow()), type, eventname, value});
}

void ManagerBinder::startSeneEvent(float dis) {
  StopRoutine(reports_);
  // The old routine may have been stopped during its one-second wait; `sending` would then stay
  // true and AddGameEvent would drop events until the next batch.
  sending = false;
  Behaviorupdatedis = dis;
  time = 0;
  reports_ = StartRoutine(this, [](ManagerBinder* self) -> Routine {
    for (;;) {
      co_await NextFrame();
      self->time += Clock::Delta();
      // With a `dis` of 30, the list is looked at in the first frame where the sum exceeds 30. The
      // count restarts even if the list is empty, so the next look is a full interval away.
      if (self->time <= self->Behaviorupdatedis) continue;
      self->time = 0;
      if (self->eventlist.empty()) continue;
      self->sending = true;
      self->sendGameEventToServer();
      co_await Seconds(1);
      self->sending = false;
    }
  }(this));
}

void ManagerBinder::sendGameEventToServer() {
  if (eventlist.empty()) return;
  // The exchange empties the list in the same step, so no event goes out in two batches; nothing
  // is put back here if sending fails.
  Send(Of(&Request_User_BehaviorCounter::list, std::exchange(eventlist, {})));
}

// ---- The end of things

// The rest of the folder stays: purchases that have been paid for wait there.
void ManagerBinder::ClearLocalUpdateCache() {
  DeviceSettings().Delete("needUpdateAssets");
  DeviceSettings().Delete("resVersion");
  // Taking the error code keeps remove_all from throwing, for example when a file cannot be
  // deleted.
  std::error_code ignored;
  std::filesystem::remove_all(GameDataFolder() / "cfgs", ignored);
}

void ManagerBinder::Release() {
  // Has to go first: the listener's task calls inst(), which must not happen on behalf of an
  // instance that is being released.
  RemoveLogListener(logListener);
  TSingletonHotfix::Release();
}

void ManagerBinder::clear() {
  // The timer is shared, so this also ends timers that others have set, such as a state change
  // waiting in GameStateManager.
  GameTimer::inst()->clearAll();
  CharacterManager::inst()->UnLoadAllSkeletonDataAsset();
}

}  // namespace game
