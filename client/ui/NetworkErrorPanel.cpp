#include "client/ui/NetworkErrorPanel.h"

#include "client/net/NetworkManager.h"
#include "client/platform/PlatformManager.h"
#include "client/ui/Buttons.h"
#include "client/ui/FGUI.h"

namespace game {

static Ref<NetworkErrorPanel> gPanel;

NetworkErrorPanel* NetworkErrorPanel::inst() {
  if (!gPanel) {
    BuildLayout("NetworkErrorPanel", FGUI::inst()->golbalAwaitMask->Parent());
    FGUI::inst()->msgtipUI->GetNode()->MoveToLast();  // says why the player has to leave
  }
  return gPanel;
}

void NetworkErrorPanel::Awake() {
  gPanel = this;
  okBtn->clicked.Add(this, [this] {
    NetworkManager::inst()->PauseKeepAlive(false);
    hide();
  });
  exitBtn->clicked.Add(this, [] { PlatformManager::inst()->ExitApp(); });
}

void NetworkErrorPanel::showState(int state) {
  // A price may lie below the sign that the game waits.
  if (awaitTF->ActiveSelf() && state != kWaiting) TapGuard::BeginAll(FGUI::inst()->uiRootTF);
  msgWindow->SetActive(state == kLost);
  awaitTF->SetActive(state == kWaiting);
  errorWindow->SetActive(state == kNotStarted);
}

}  // namespace game
