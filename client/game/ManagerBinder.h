#pragma once
#include "client/assets/AssetCache.h"
#include "client/config/ConfigManager.h"
#include "client/core/GameScenesManager.h"
#include "client/core/GameState.h"
#include "client/core/Singleton.h"
#include "client/messages/ReportMessages.h"
#include "client/net/NetworkManager.h"
#include "engine/base/Log.h"

namespace game {

// Holds what the whole client shares, from the first start to the end of the process.
class ManagerBinder : public TSingletonHotfix<ManagerBinder> {
  SCRIPTED
 public:
  GameScenesManager mSceneMgr;
  // Written by scripts when they carry out a change of the state; gameFacts tells it to others.
  kGameState mGameState = kGameState::Update;
  bool stateIsChanging = false;

  // What the player set in earlier sessions, and from now on reports of errors.
  virtual void Init();

  // ---- The tables: read over several frames; one that fails is logged and the others go on
  virtual void InitCfgManagerAsync(const std::function<void()>& callback);
  virtual void ReLoadCfgManagerAsync(const std::function<void()>& callback);

  // ---- What the player does, when the server wants to know
  virtual void AddGameEvent(int type, const std::string& eventname, const std::string& value);
  // Sends what has gathered every so many seconds.
  virtual void startSeneEvent(float dis);

  // The next start takes the packaged tables and checks everything again.
  virtual void ClearLocalUpdateCache();
  // Ends all timers, and frees the figures' bones.
  virtual void clear();
  void Release() override;

  // ---- For scripts
  virtual AssetCache* Asset() { return AssetCache::inst(); }
  Ref<NetworkManager> mNetworkMgr;  // once the start has come to the gate
  bool isReStart = false;
  int index = 0;
  // To fill:
  virtual void InitAfterPatched() {}
  virtual void StartGame() {}
  virtual void startGameSystem() {}
  virtual void ExitGameSystem() {}
  virtual void update() {}
  virtual void GC() {}

 protected:
  void init() override;

 private:
  virtual void ReadTables(bool again);
  virtual void Report(const LogEntry& entry);
  virtual void sendGameEventToServer();

  std::vector<IConfigManager*> cfgManagerList;
  std::function<void()> CSCfgManagerInitEnd;  // once they have been read
  float Behaviorupdatedis = 5, time = 0;      // seconds between two reports, and since the last one
  std::vector<OneBehavior> eventlist;
  bool sending = false;
  RoutineId reports_ = 0;
  int logListener = 0;
  double nextReport = 0;
  std::map<std::string, double> reported;  // errors, and until when they are not reported again
};

}  // namespace game
