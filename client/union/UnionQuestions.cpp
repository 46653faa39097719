#include "client/union/UnionQuestions.h"

#include "client/config/PeopleNames.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIManager.h"

namespace game {

using Events = GameEventType::UnionEvent;

// ---- MsgBox_EnterUnionUI

void MsgBox_EnterUnionUI::onInit() {
  for (Button* button : {contentPane->closeBtn.Get(), contentPane->cancelBtn.Get()})
    button->clicked.Add(this, [this] { hide(); });
  contentPane->okBtn->clicked.Add(this, [this] { onOKBtnClick(); });
}

void MsgBox_EnterUnionUI::SetContent(const std::string& unionId, const std::string& unionName) {
  _unionId = unionId;
  contentPane->contentTx->text = LocalText("你确认要加入{0}吗？", {unionName});
}

// The windows close first, this one too; then the way leads into the hall.
void MsgBox_EnterUnionUI::onOKBtnClick() {
  GUIManager::BackMainView();
  GameTimer::inst()->AddTimer(1, 1, [id = _unionId] { Trigger(Events::UNION_REQUEST_ENTER, id); });
}

// ---- MsgBox_ExitUnionUI

void MsgBox_ExitUnionUI::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->okBtn->clicked.Add(this, [this] {
    Trigger(Events::UNION_REQUEST_EXIT);
    hide();
  });
}

void MsgBox_ExitUnionUI::SetContent() {
  contentPane->contentTx->text =
      LocalText("你确认要离开{0}吗？离开后你将无法享受联盟共享改造与研究技术等级加成！",
                {UnionNameOf(User().playerData->unionId, User().playerData->unionName)});
}

// ---- KickOutUnionMemberAffirmUI

void KickOutUnionMemberAffirmUI::onInit() {
  for (Button* button : {contentPane->closeBtn.Get(), contentPane->cancelBtn.Get()})
    button->clicked.Add(this, [this] { hide(); });
  contentPane->confirmBtn->clicked.Add(this,
                                       [this] { Trigger(Events::UNION_REQUEST_KICKOUTMEMBER, curUserUid); });
}

void KickOutUnionMemberAffirmUI::onHide() {
  PlaySound(kTabSound);
  curUserUid.clear();
}

}  // namespace game
