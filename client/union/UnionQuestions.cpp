/*
 * Puts three questions and sends a yes on as an event. SetContent or SetData must run first, as it
 * fills in the text and prepares the state that the answer relies on. They end differently:
 * joining closes the windows and sends its request from a timer, leaving sends at once and then
 * hides itself, and throwing out sends but stays open.
 */
#include "client/union/UnionQuestions.h"

#include "client/config/PeopleNames.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/union/UnionInfoView.h"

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
  // The id is captured as a copy, not through this, because the window has already been closed
  // when the timer fires.
  GameTimer::inst()->AddTimer(1, 1, [id = _unionId] { Trigger(Events::UNION_REQUEST_ENTER, id); });
}

// ---- MsgBox_ExitUnionUI

void MsgBox_ExitUnionUI::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->okBtn->clicked.Add(this, [this] { onOKBtnClick(); });
}

void MsgBox_ExitUnionUI::onOKBtnClick() {
  Trigger(Events::UNION_REQUEST_EXIT);
  // Must be set before hide(), since onHide tells by it whether the player agreed or just closed
  // the window.
  isExit = true;
  hide();
}

// The window of the union that he leaves goes with it.
void MsgBox_ExitUnionUI::onHide() {
  // Reads and clears the mark in one step, so that closing the question later without a yes leaves
  // the other window open.
  if (std::exchange(isExit, false)) GUIManager::HideView<UnionInfoUI>();
}

void MsgBox_ExitUnionUI::SetContent() {
  isExit = false;
  const PlayerData& player = *User().playerData;
  contentPane->contentTx->text =
      LocalText("你确认要离开{0}吗？离开后你将无法享受联盟共享改造与研究技术等级加成！",
                {UnionNameOf(player.unionId, player.unionName)});
  // Neither the player nor residents count as somebody who could take over: a president alone with
  // two residents gets the text about the union's waiting days.
  bool hasOthers = std::ranges::any_of(User().unionDetailInfo.memberList, [&](const UnionMemberInfo& one) {
    return one.userId != player.userUid && !IsResident(one.userId);
  });
  bool isPresident = player.memberJob == int(EUnionJob::President);
  contentPane->costTx->text =
      !isPresident ? LocalText("如果您今天在这里帮过忙，去别的联盟帮忙要到明天才有联盟币。")
      : hasOthers ? LocalText("会长将由其他成员接任。您一天内回来，就还是会长。")
                  : LocalText("联盟会等您{0}天，之后就会解散。如果它只等您一人，您创建新联盟时它也会解散。",
                              {ToText(kUnionWaitsDays)});
}

// ---- KickOutUnionMemberAffirmUI

void KickOutUnionMemberAffirmUI::onInit() {
  for (Button* button : {contentPane->closeBtn.Get(), contentPane->cancelBtn.Get()})
    button->clicked.Add(this, [this] { hide(); });
  contentPane->confirmBtn->clicked.Add(this,
                                       [this] { Trigger(Events::UNION_REQUEST_KICKOUTMEMBER, curUserUid); });
}

void KickOutUnionMemberAffirmUI::SetData(const std::string& userUid) {
  curUserUid = userUid;
  contentPane->contentTx->text = LocalText("确定要将这名成员移除出联盟吗？{0}内对方不能再回来。",
                                           {std::string(Trim(TimeUtils::timeSpanStrip(kUnionPause)))});
}

void KickOutUnionMemberAffirmUI::onHide() {
  PlaySound(kTabSound);
  // Forgets the member, so SetData is needed before each showing; otherwise a confirmation would
  // carry an empty id.
  curUserUid.clear();
}

}  // namespace game
