#include "client/ui/NetworkErrorPanel.h"

#include "client/net/NetworkManager.h"
#include "client/platform/PlatformManager.h"
#include "client/ui/FGUI.h"

namespace game {

static Ref<NetworkErrorPanel> gInstance;

NetworkErrorPanel* NetworkErrorPanel::inst() {
  if (!gInstance) BuildLayout("NetworkErrorPanel", FGUI::inst()->golbalAwaitMask->Parent());
  return gInstance;
}

void NetworkErrorPanel::Awake() {
  gInstance = this;
  okBtn->clicked.Add(this, [this] {
    NetworkManager::inst()->PauseKeepAlive(false);
    hide();
  });
  exitBtn->clicked.Add(this, [] { PlatformManager::inst()->ExitApp(); });
}

void NetworkErrorPanel::showState(int state) {
  msgWindow->SetActive(state == kLost);
  awaitTF->SetActive(state == kWaiting);
  errorWindow->SetActive(state == kNotStarted);
}

}  // namespace game
