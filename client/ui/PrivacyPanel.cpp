/*
 * Shows the question about privacy and passes the answer to the platform: consent hides the panel
 * and then reports back, refusal asks the app to end and leaves the panel standing.
 */
#include "client/ui/PrivacyPanel.h"

#include "client/platform/PlatformManager.h"

namespace game {

void PrivacyPanel::Awake() {
  confimBtn->clicked.Add(this, [this] {
    hidePrivacyPanel();
    if (PlatformManager* platform = PlatformManager::inst()) platform->PrivacyCallBack();
  });
  refuseBtn->clicked.Add(this, [] {
    if (PlatformManager* platform = PlatformManager::inst()) platform->ExitApp();
  });
}

void PrivacyPanel::showPrivacyPanel() {
  GetNode()->SetActive(true);
  uiAnimator->Play("show");
}

void PrivacyPanel::hidePrivacyPanel() { GetNode()->SetActive(false); }

}  // namespace game
