#pragma once
#include "client/core/Singleton.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// Above everything: the sign that the client waits for the server, the message that it has lost it, and the one that the
// game cannot start on this device.
class NetworkErrorPanel : public Holder {
  SCRIPTED
 public:
  enum State { kNothing, kLost, kWaiting, kNotStarted };

  static NetworkErrorPanel* inst();

  virtual void showState(int state);
  virtual void hide() { showState(kNothing); }

  void Awake() override;

  Ref<Button> okBtn, exitBtn;
  Ref<Node> msgWindow, awaitTF, errorWindow;

  // ---- For scripts
  virtual void ReResponse() {}
  Ref<Node> bgTF;
  Ref<Text> tipText, msgText, okBtnText;
};

}  // namespace game
