#include "client/core/Tips.h"
#include "client/messages/Refused.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/WindowEvents.h"
#include "client/union/UnionAidView.h"
#include "client/union/UnionEditViews.h"
#include "client/union/UnionFindView.h"
#include "client/union/UnionInfoView.h"
#include "client/union/UnionMainView.h"
#include "client/union/UnionMemberViews.h"
#include "client/union/UnionNoticeView.h"
#include "client/union/UnionQuestions.h"
#include "client/union/UnionSystem.h"
#include "client/union/UnionTaskResultViews.h"
#include "client/union/UnionTaskView.h"
#include "client/union/UnionWealView.h"

namespace game {

using Events = GameEventType::UnionEvent;

namespace {

template <class... Views>
void HideAll() {
  (GUIManager::HideView<Views>(), ...);
}

}  // namespace

void UnionSystem::AddWindows() {
  EventController* events = EventController::inst();
  auto on = [&](std::string_view event, auto listener) { events->AddListener(event, this, listener); };
  on(Events::SHOWUI_UNIONMAIN, [] { GUIManager::OpenView<UnionMainUI>(); });
  on(Events::HIDEUI_UNIONMAIN, Hides<UnionMainUI>());
  on(Events::SHOWUI_UNIONFINDTOOL, [] { GUIManager::OpenView<UnionFindToolUI>(); });
  on(Events::SHOWUI_CREATEUNION, [] { GUIManager::OpenView<UnionCreateUI>(); });
  on(Events::SHOWUI_UNIONINFO, &UnionSystem::showSelfUnionInfoUI);
  on(Events::SHOWUI_UNIONSETSETTING, [] { GUIManager::OpenView<UnionSetSettingUI>(); });
  on(Events::SHOWUI_UNIONMEMBERSETTING, Opens(&UnionMemberSettingUI::SetData));
  on(Events::SHOWUI_UNIONKICKOUTMEMBERCONFIRM, Opens(&KickOutUnionMemberAffirmUI::SetData));
  on(Events::SHOWUI_UNIONMSGUPDATEUI, Opens(&UnionMsgUpdateUI::SetData));
  on(Events::SHOWUI_UNIONTASKRESULT, Opens(&UnionTaskResultUI::SetData));
  on(Events::SHOWUI_UNIONTASKRESET, [] { GUIManager::OpenView<UnionTaskResetUI>(); });
  on(Events::SHOWUI_EXITUNIONMSGBOX, Opens(&MsgBox_ExitUnionUI::SetContent));
  on(Events::UNION_MSGBOX_ENTER, Opens(&MsgBox_EnterUnionUI::SetContent));
  on(Events::UNION_MEMBERHELPLISTREFRESH, Fills(&UnionMainUI::RefreshAidRedPointMess));
  on(Events::UNION_REQUEST_BUFFDETAIL, Fills(&UnionMainUI::ShowBuffDetailInfo));

  // Answers come in the order of the questions, and do not say what was searched for.
  auto notes = [](std::deque<std::string>& searched) {
    return [&searched](const std::string& name) {
      if (gameFacts.isLoggedIn()) searched.push_back(name);
    };
  };
  on(Events::UNION_REQUEST_LIST, notes(searchedUnions_));
  on(Events::UNION_REQUEST_FINDPLAYERLIST, notes(searchedPlayers_));
  auto missed = [](std::deque<std::string>& searched) {
    Next(searched);
    if (auto* view = GUIManager::Shown<UnionFindToolUI>()) view->SearchFailed();
  };
  OnReply(this, &UnionSystem::getFindUnionDataResp, [this, missed] { missed(searchedUnions_); });
  OnReply(this, &UnionSystem::getFindPlayerDataResp, [this, missed] { missed(searchedPlayers_); });

  auto failed = [] { TellRefusal(int(Refused::kServerFault)); };
  OnReply(this, &UnionSystem::getSetUnionInfoResp, failed);
  OnReply(this, &UnionSystem::getSetUnionMemberJobResp, failed);
  OnReply(this, &UnionSystem::getKickoutUnionMemberResp, failed);

  // What shows the union that he was in, or that he was in none.
  User().onUnion.Add(this, [] {
    HideAll<UnionCreateUI, UnionFindToolUI, UnionSetSettingUI, UnionMemberSettingUI,
            KickOutUnionMemberAffirmUI, MsgBox_ExitUnionUI, UnionMsgUpdateUI, UnionNoticeUI, UnionAidUIView,
            UnionTaskUIView, UnionWealUI>();
    Trigger(GameEventType::TaskEvent::TASK_REFRESHUNIONTASKMESS);
    Trigger(GameEventType::EmailEvent::SHOWUI_RefreshTaskRedPoint);
  });
  // Whom an order was about may have left, and the player may have lost the right to give it.
  User().onUnionDetail.Add(this, [] {
    auto* orders = GUIManager::Shown<UnionMemberSettingUI>();
    std::string gone = orders ? orders->WhoHasGone() : "";
    if (!gone.empty()) ShowTip("{0}退出公会", {gone});
    if (!gone.empty() || !User().mayRuleUnion()) HideAll<KickOutUnionMemberAffirmUI, UnionMemberSettingUI>();
    if (!User().mayRuleUnion()) GUIManager::HideView<UnionSetSettingUI>();
  });
}

std::string UnionSystem::Next(std::deque<std::string>& searched) {
  if (searched.empty()) return "";
  std::string name = searched.front();
  searched.pop_front();
  return name;
}

void UnionSystem::showSelfUnionInfoUI() {
  if (!User().playerData->hasUnion()) {
    ShowTip("请先加入一个联盟");
    return Trigger(Events::SHOWUI_UNIONFINDTOOL);
  }
  if (User().unionDetailInfo.memberList.empty()) Trigger(Events::UNION_REQUEST_DATA, "");
  showUnionInfoUI(User().unionDetailInfo);
}

void UnionSystem::showUnionInfoUI(const UnionDetailInfo& info) {
  GUIManager::OpenView<UnionInfoUI>([info](UnionInfoUI* view) { view->SetData(info); });
}

void UnionSystem::getFindUnionDataResp(const Reply<Response_Union_List>& reply) {
  std::string searched = Next(searchedUnions_);
  if (auto* view = GUIManager::Shown<UnionCreateUI>(); view && !reply->errorCode)
    view->ShowEarlier(reply->earlierUnion);
  if (auto* view = GUIManager::Shown<UnionFindToolUI>())
    reply->errorCode ? view->SearchFailed() : view->GetUnionSimpleDatas(reply->unionList, searched);
}

void UnionSystem::getFindPlayerDataResp(const Reply<Response_Union_UserData>& reply) {
  std::string searched = Next(searchedPlayers_);
  if (auto* view = GUIManager::Shown<UnionFindToolUI>())
    reply->errorCode ? view->SearchFailed() : view->GetFindPlayerDatas(reply->unionMemberList, searched);
}

// ---- The president's and the managers' orders. Their windows close once the server has agreed.

void UnionSystem::RefusedOrder(int why) {
  TellRefusal(why);
  if (WasOtherwise(Refused(why))) Trigger(Events::UNION_REQUEST_DATA, "");
}

void UnionSystem::getSetUnionInfoResp(const Reply<Response_Union_SetInfo>& reply) {
  if (reply->errorCode) return RefusedOrder(reply->errorCode);
  GUIManager::HideView<UnionSetSettingUI>();
  User().SetUnionDetail(reply->unionDetailData);
}

void UnionSystem::getSetUnionMemberJobResp(const Reply<Response_Union_SetUserRole>& reply) {
  if (reply->errorCode) return RefusedOrder(reply->errorCode);
  GUIManager::HideView<UnionMemberSettingUI>();
  User().SetUnionDetail(reply->unionDetailData);
  // Who makes another one president is none any more.
  Trigger(Events::UNION_REQUEST_DATA, "");
}

void UnionSystem::getKickoutUnionMemberResp(const Reply<Response_Union_KickOut>& reply) {
  if (reply->errorCode) return RefusedOrder(reply->errorCode);
  GUIManager::HideView<KickOutUnionMemberAffirmUI>();
  GUIManager::HideView<UnionMemberSettingUI>();
  uiWindow* card = GUIManager::GetWindowByViewId(ViewPrefabName::PlayerInfoPanel);
  if (card && card->isShowing) card->hide();
  User().SetUnionDetail(reply->unionDetailData);
}

}  // namespace game
