#pragma once
#include "client/core/Singleton.h"
#include "client/messages/GateMessages.h"
#include "client/net/NetworkEvent.h"

namespace game {

// Walks the road from the first picture to the scripts:
//   version and update hosts -> platform -> gate -> newer assets -> newer tables -> scripts
// Each step starts the next one; what fails is tried again, and the player reads why it takes so long. Afterwards it
// tells the game when it goes to the background, and brings the player back to the login when asked.
class CSGameStart : public Component {
  SCRIPTED
 public:
  // Null before the first one wakes; a second one does nothing.
  static CSGameStart* Inst() { return instance; }

  std::string gateServerHost;  // without a path
  std::string gameServerUrl;   // told to the gate, which answers with the one to use
  std::string AssetHost;       // replaced by the gate's answer
  bool mProtocolEncryption = true;
  bool onApplicationFocus = true;

  // The platform has another host for this player.
  virtual void setGameServerUrl(const std::string& serverhost, const std::string& server);
  // Goes on with the gate; the platform is ready.
  virtual void StartGame();
  // Before the player logs in again: calls back whether there was something newer. The game goes on as it is.
  virtual void ReCheckUpdate(const std::function<void()>& hasUpdateCallback,
                             const std::function<void()>& notHasUpdateCallback);
  virtual void PlayRestart();

  void Awake() override;
  void Start() override;
  void OnDestroy() override;

 private:
  virtual void loadUrlUpdateCfg();
  virtual void InitSDK();
  virtual void startLinkGateServer();
  virtual void LoginGate();
  virtual void GetNoticeData(const Reply<Response_Gate>& msg);
  virtual bool IsUpdateNeeded(const std::string& serverResV);
  virtual void UpdateAssets(const std::string& serverResV);
  virtual void CheckTables(const std::function<void()>& done);
  virtual void EnterVersionManager();
  virtual void onUpdateComplete();
  virtual void OnFocus(bool focused);

  static inline Ref<CSGameStart> instance;
  std::string resVersion;  // of the assets that are here
  std::string updateResV;  // the application that they were last updated for
  bool isGateLink = false;
};

// Starts the scripts alone, in a scene that needs neither platform nor gate.
class GameStartHotfix : public Component {
  SCRIPTED
 public:
  void Awake() override { GetNode()->KeepAcrossScenes(); }
  void Start() override;
};

}  // namespace game
