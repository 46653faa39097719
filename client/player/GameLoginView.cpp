/*
 * Shows the screen between the platform's login and the game. Showing it announces a stored
 * notice, writes the texts and version and restores the saved account. The start button sends the
 * contents of both input fields as an event, and the login itself happens elsewhere. Two flags
 * carry the state over a turn of the screen: one keeps the notice from coming up again, the other
 * brings an open age window back.
 */
#include "client/player/GameLoginView.h"

#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/core/EventController.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/AccountDataProxy.h"
#include "client/ui/FGUI.h"
#include "engine/base/Settings.h"

namespace game {

void GameLoginView::onInit() {
  contentPane->loginBtn->clicked.Add(this, [this] { loginGame(); });
  contentPane->accountInput->GetNode()->SetActive(false);
  // The parent is scaled to zero as well, so whatever else sits beside the input is not seen
  // either; the fields still supply the values that loginGame sends.
  contentPane->accountInput->GetNode()->Parent()->SetScale(0);
  contentPane->ageBtn->clicked.Add(this, [this] { ShowAge(true); });
  contentPane->ageObjBtn->clicked.Add(this, [this] { ShowAge(false); });
  contentPane->ageCloseBtn->clicked.Add(this, [this] { ShowAge(false); });
}

void GameLoginView::onShown() {
  const Notice* notice = AccountDataProxy::inst()->GetNotice();
  if (notice && !isTurning_)  // he has read it then
    Trigger(GameEventType::NoticeEvent::SHOWUI_NOTICE, *notice);
  GameLoginComp& pane = *contentPane;
  pane.密码Txt->text = LocalText("密码");
  pane.用户名Txt->text = LocalText("用户名");
  pane.passwordInput->placeholder->text = LocalText("密码") + "...";
  pane.accountInput->placeholder->text = LocalText("输入用户名") + "...";
  pane.登入Txt->text = LocalText("登录");
  pane.vText->text =
      Concat("app:v", GameSettingManager::appVersion, "_res:v", GameSettingManager::resVersion);
  if (DeviceSettings().Has("account")) pane.accountInput->SetValue(DeviceSettings().GetText("account"));
  if (isAgeShown_) ShowAge(true);  // the screen was turned
}

void GameLoginView::MgrTurn(const std::function<void(uiWindow*)>& fill) {
  // The flag must be up before the base class turns the window and down after it, because onShown
  // reads it when it runs during the turn.
  isTurning_ = true;
  ViewBase::MgrTurn(fill);
  isTurning_ = false;
}

void GameLoginView::ShowAge(bool shown) {
  isAgeShown_ = shown;
  contentPane->ageObjBtn->GetNode()->SetActive(shown);
  // The two are switched in opposition, so leaving the age window through either of its buttons
  // brings the other button back.
  FGUI::inst()->SetPainBtnActive(!shown);  // it lies above this window
}

void GameLoginView::setLastAccountInput(const std::string& account) {
  contentPane->accountInput->SetValue(account);
  contentPane->loginBtn->GetNode()->SetActive(true);
}

void GameLoginView::loginGame() {
  LogGameEvent("Start");
  Trigger(GameEventType::AccountEvent::UI_LoginServer, contentPane->accountInput->Value(),
          contentPane->passwordInput->Value());
  // No second tap while the answer is on its way.
  FGUI::inst()->showGlobalMask(5);
}

}  // namespace game
