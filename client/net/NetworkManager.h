#pragma once
#include "client/core/Singleton.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/net/NetworkPipeline.h"
#include "engine/reflect/Property.h"
#include "engine/scene/Routine.h"

namespace game {

enum class Connection { kGood, kSlow, kLost };

// Brings the requests of the features to the server, and keeps the login alive.
class NetworkManager : public TSingletonHotfix<NetworkManager> {
  SCRIPTED
 public:
  // Replies that go to the scripts, by command: to them alone where it says true.
  std::map<int, bool> mHotfixResponseDict;
  bool isOnline = true;         // the server answers
  bool KeepAlivePause = false;  // nobody needs the login kept alive for now; it is all the same
  // The last good sign of life from the server. The next one tells it up to where the client knows the news.
  Response_Heartbeat lastHeartbeat;

  // From here on requests are sent.
  virtual void start();
  // What is on its way has no answer any more.
  virtual void clear();
  // The same for what the player asked for who leaves now; the next one starts afresh.
  virtual void Forget();
  // A message in the scripts' own words; its reply goes to them when mHotfixResponseDict says so.
  virtual void Send(int cmd, const std::string& jsonData);
  // Headers of the login's reply that go along with each later request.
  static std::vector<std::string> getHeaderList() { return {"x-kv-token"}; }

  // ---- For whoever tells the player
  Signal<Connection> onConnection;
  Signal<int> onRefused;  // the player has to leave; the error code says why
  Signal<> onStranger;    // the server is not the one whose file lies here
  Signal<std::shared_ptr<Response_Heartbeat>> onHeartbeat;

  // ---- The login
  virtual void startKeepAlive();
  // Begins again where it has ended.
  virtual void PauseKeepAlive(bool pause);
  virtual void HeartbeatDataInit();

  // 0 without a network, 1 over the carrier's, 2 over a local one.
  virtual int GetNetWorkType();
  PROPERTY virtual bool isWifi() { return GetNetWorkType() == 2; }
  // A server on this device needs no network.
  PROPERTY virtual bool isNotReachable();

  // ---- For scripts
  DefaultMessageEncodeHandler mEncodeHandler;  // reads the texts of mHotfixResponseDict
  virtual void sendLua(const std::shared_ptr<NetworkPackage>& package);
  virtual void LuaCallTest();
  // Sends a login without an account twice, and logs what the server says. Only while nobody is logged in.
  virtual void test();

 private:
  virtual void KeepAlive();
  virtual void sendHeartbeat();
  virtual void OnResponseHeartbetSuccess(const Reply<Response_Heartbeat>& response);
  virtual void Lose();
  virtual void Test(int times, const ReplyCallback& before);
  NOT_REFLECTED static Routine UpdateKeepAlive(NetworkManager* self);

  NOT_REFLECTED std::unique_ptr<NetworkPipeline> mNetworkPipeline;
  ListenerId sending_ = 0, sendingPackages_ = 0;
  Ref<MonoUpdater> pipeline_;  // has it called after all that happens in a frame
  RoutineId keepAlive_ = 0;
  double lastRspdTime = 0;       // game seconds at which the last heartbeat went out
  bool lastKeepAliveEnd = true;  // it was answered, or given up
  int keepaliveErrorCount = 0;   // in a row
};

}  // namespace game
