/*
 * Fills the one notice with the text of its kind and, on the button, does what that kind needs:
 * update, leave or restart.
 */
#include "client/ui/PrefabTipUI.h"

#include "client/config/GameFacts.h"
#include "client/platform/PlatformManager.h"
#include "engine/animation/Tween.h"
#include "engine/base/Clock.h"

namespace game {

void PrefabTipUI::Awake() {
  okbtn->clicked.Add(this, [this] { Confirm(); });
  for (Button* button : {okbtn2.Get(), okbtn3.Get()})
    button->clicked.Add(this, [this] { GetNode()->SetActive(false); });
}

void PrefabTipUI::setShowInfo(int type) {
  static constexpr std::pair<const char*, const char*> kTexts[] = {
      {"客户端版本过旧，请更新最新的客户端安装包！", "确定"},
      {"发现游戏新内容，请重启游戏更新！", "确定"},
      {"您的账号在其它设备登陆！", "退出游戏"},
      {"内容更新完毕，请重新启动游戏！", "确定"},
      {"与服务器连接中断", "重新连接"}};
  if (!Enabled()) return;
  mType = type;
  GetNode()->SetActive(true);
  // Scripts may have shown another.
  okbtn->GetNode()->SetActive(true);
  for (Button* button : {okbtn2.Get(), okbtn3.Get()}) button->GetNode()->SetActive(false);
  // Both 999 and -1 take row 4, the lost connection; mType keeps the raw number, which Confirm's
  // last branch answers with a restart.
  auto [message, button] = kTexts[type >= 0 && type <= kContentUpdated ? type : 4];
  titleTxt->text = LocalText("提示");
  msgText->text = LocalText(message);
  okbtn_text->text = LocalText(button);
  uiAnimator->Play("show");
  // The other device has the account now.
  if (type == kLoginElsewhere) Tween::Wait(this, 1).OnEnd([] { Clock::SetScale(0); });
}

void PrefabTipUI::Confirm() {
  // Without a platform the button merely closes the notice.
  if (PlatformManager* platform = PlatformManager::inst()) {
    if (mType == kClientTooOld)
      platform->ToAppUpdateUrl();
    else if (mType > kClientTooOld && mType <= kContentUpdated)
      platform->ExitApp();
    else
      platform->Restart();
  }
  GetNode()->SetActive(false);
}

}  // namespace game
