#pragma once
#include "client/core/Singleton.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"

namespace game {

// Above everything: the sign that the client waits for the server, and the message that it has lost it.
class NetworkErrorPanel : public Holder {
  SCRIPTED
 public:
  enum State { kNothing, kLost, kWaiting };

  static NetworkErrorPanel* inst();

  virtual void showState(int state);
  virtual void hide() { showState(kNothing); }

  void Awake() override;

  Ref<Button> okBtn;
  Ref<Node> msgWindow, awaitTF;
};

}  // namespace game
