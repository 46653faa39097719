/*
 * Fills the two windows about the union's tasks and decides what follows each: after the result
 * comes the countdown to the new tasks, and after that the other pop-ups go on. Only a result
 * closed by its own hide leads to the second window.
 */
#include "client/union/UnionTaskResultViews.h"

#include "client/config/PeopleNames.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Sounds.h"
#include "engine/text/TextTags.h"

namespace game {

// ---- UnionTaskResultUI

void UnionTaskResultUI::onInit() {
  isShowResPanel = true;
  contentPane->continueBtn->clicked.Add(this, [this] { hide(); });
}

void UnionTaskResultUI::onShown() { PlaySound(kCheerSound); }

void UnionTaskResultUI::hide() {
  // Has to be set before the base class closes the window, because onHide reads it.
  isRead_ = true;
  PopupView::hide();
}

// Closed another way, by a change of the game's state, it leads nowhere.
void UnionTaskResultUI::onHide() {
  // Reading the mark also clears it, so a window shown again and then closed from outside does not
  // count as read.
  Trigger(std::exchange(isRead_, false) ? GameEventType::UnionEvent::SHOWUI_UNIONTASKRESET
                                        : GameEventType::ReceiveEvent::GO_ON);
}

void UnionTaskResultUI::SetData(const std::shared_ptr<Response_Union_TaskResult>& data) {
  UnionTaskResultUIComp& pane = *contentPane;
  pane.unionTaskLvTx->text = ToText(data->unionTaskLevel);
  pane.unionTokenTx->text = ToText(data->unionPoint);
  pane.playerHeadIconTf->Show(data->gender, data->userDress);
  // The name stands between colour tags, so tags inside it are escaped and shown as plain text.
  pane.playerNameTx->text = Concat("<color=#ffffff>", EscapeTags(NameOf(data->userId, data->name)),
                                   "</color>", LocalText("最有价值的玩家"));
  pane.playerTokenTx->text = LocalText("x{0}", {ToText(data->userPoint)});
}

// ---- UnionTaskResetUI

void UnionTaskResetUI::onInit() {
  isShowResPanel = true;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->toRenownBtn->clicked.Add(this, [] { Tell("ShowUI_UnionTaskUIView"); });
  EventController::inst()->AddListener(GameEventType::TaskEvent::TASK_REFRESHUNIONTASKMESS, contentObject,
                                       [this] {
                                         // While the window is hidden the news can be passed over,
                                         // since onShown reads the store afresh.
                                         if (isShowing) SetData();
                                       });
}

void UnionTaskResetUI::SetData() {
  // The store gives the time left and the countdown wants a moment: at 1000 with 600 to go it
  // counts to 1600.
  contentPane->countdownTx->CountTo(ServerNow() + User().unionTaskRefreshTime());
}

void UnionTaskResetUI::onHide() {
  contentPane->countdownTx->Stop();
  Trigger(GameEventType::ReceiveEvent::GO_ON);
}

}  // namespace game
