#include "client/player/GameLoginView.h"

#include "client/config/GameSettingManager.h"
#include "client/core/EventController.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/AccountDataProxy.h"
#include "client/ui/FGUI.h"

namespace game {

void GameLoginView::onInit() {
  contentPane->loginBtn->clicked.Add(this, [this] { loginGame(); });
  auto showAge = [this](bool shown) { contentPane->ageObjBtn->GetNode()->SetActive(shown); };
  contentPane->ageBtn->clicked.Add(this, [=] { showAge(true); });
  contentPane->ageObjBtn->clicked.Add(this, [=] { showAge(false); });
  contentPane->ageCloseBtn->clicked.Add(this, [=] { showAge(false); });
}

void GameLoginView::onShown() {
  contentPane->vText->text =
      Concat("app:v", GameSettingManager::appVersion, "_res:v", GameSettingManager::resVersion);
  bool isFirst = !std::exchange(hasBegun, true);
  if (const Notice* notice = AccountDataProxy::inst()->GetNotice())
    Trigger(GameEventType::NoticeEvent::SHOWUI_NOTICE, *notice);
  else if (isFirst)
    loginGame();
}

void GameLoginView::loginGame() {
  LogGameEvent("Start");
  Trigger(GameEventType::AccountEvent::UI_LoginServer, "", "");
  // No second tap while the answer is on its way.
  FGUI::inst()->showGlobalMask(5);
}

}  // namespace game
