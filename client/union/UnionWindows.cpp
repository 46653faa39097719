/*
 * Connects the union's events, server replies and store signals to the windows that show them.
 * AddWindows registers the listeners; requests to show something open a window, and replies go to
 * the store and to windows that are already open. Search replies are matched to their searches by
 * queues of names, taken from the front as each reply or failure arrives. Orders to members and
 * settings close their windows after the server has agreed, while a refusal leaves them open. When
 * the player's union changes, windows that belong to the former state are hidden.
 */
#include "client/config/PeopleNames.h"
#include "client/core/Tips.h"
#include "client/messages/Refused.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/ViewPrefabName.h"
#include "client/ui/WindowEvents.h"
#include "client/union/UnionAidView.h"
#include "client/union/UnionEditViews.h"
#include "client/union/UnionFindView.h"
#include "client/union/UnionInfoView.h"
#include "client/union/UnionMainView.h"
#include "client/union/UnionMap.h"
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

// The fold hides the views one after another, in the order in which they are listed.
template <class... Views>
void HideAll() {
  (GUIManager::HideView<Views>(), ...);
}

}  // namespace

void UnionSystem::AddWindows() {
  EventController* events = EventController::inst();
  // Listeners are registered with this system as their owner.
  auto on = [&](std::string_view event, auto listener) { events->AddListener(event, this, listener); };
  using Self = UnionSystem;
  on(Events::SHOWUI_UNIONMAIN, &Self::showUnionMainUI);
  on(Events::HIDEUI_UNIONMAIN, &Self::hideUnionMainUI);
  on(Events::SHOWUI_UNIONFINDTOOL, &Self::showUnionFindToolUI);
  on(Events::SHOWUI_CREATEUNION, &Self::showUnionCreateUI);
  on(Events::SHOWUI_UNIONINFO, &Self::showSelfUnionInfoUI);
  on(Events::SHOWUI_EXITUNIONMSGBOX, &Self::showExitUnionMsgBox);
  on(Events::UNION_MSGBOX_ENTER, &Self::showEnterUnionMsgBox);
  on(Events::SHOWUI_UNIONSETSETTING, &Self::showUnionSetSettingUI);
  on(Events::SHOWUI_UNIONMEMBERSETTING, &Self::showUnionMemberSettingUI);
  on(Events::SHOWUI_UNIONKICKOUTMEMBERCONFIRM, &Self::showUnionKickoutMemberConfirmUI);
  on(Events::SHOWUI_UNIONMSGUPDATEUI, &Self::showUnionMsgUpdateUI);
  on(Events::SHOWUI_UNIONTASKRESULT, &Self::showUnionTaskResultUI);
  on(Events::SHOWUI_UNIONTASKRESET, &Self::showUnionTaskResetUI);
  on(Events::UNION_MEMBERHELPLISTREFRESH, &Self::refreshUnionAidRedPointMess);
  on(Events::UNION_REQUEST_BUFFDETAIL, &Self::showUnionBuffDetail);

  // Who founds one may have left another: he hears of it also when nobody knows.
  auto missed = [](std::deque<std::string>& searched) {
    // The name is taken off even when no window is open, or the next reply would be matched with
    // this failed search.
    bool isForAll = Next(searched).empty();
    if (auto* view = GUIManager::Shown<UnionFindToolUI>()) view->SearchFailed();
    if (auto* founding = GUIManager::Shown<UnionCreateUI>(); founding && isForAll)
      founding->contentPane->earlier->SetActive(true);
  };
  // The second callback runs when no proper reply comes, so it must take a name off the queue just
  // as the reply's handler does.
  OnReply(this, &UnionSystem::getFindUnionDataResp, [this, missed] { missed(searchedUnions_); });
  OnReply(this, &UnionSystem::getFindPlayerDataResp, [this, missed] { missed(searchedPlayers_); });

  // Nothing is hidden here, so the player can give the same order again from the open window.
  auto failed = [] { TellRefusal(int(Refused::kServerFault)); };
  OnReply(this, &UnionSystem::getSetUnionInfoResp, failed);
  OnReply(this, &UnionSystem::getSetUnionMemberJobResp, failed);
  OnReply(this, &UnionSystem::getKickoutUnionMemberResp, failed);

  // What shows the union that he was in, or that he was in none.
  User().onUnion.Add(Stay(), [] {
    // These windows would otherwise go on offering actions that belong to the union he was in, or
    // to having none.
    HideAll<UnionCreateUI, UnionFindToolUI, UnionSetSettingUI, UnionMemberSettingUI,
            KickOutUnionMemberAffirmUI, MsgBox_ExitUnionUI, UnionMsgUpdateUI, UnionNoticeUI, UnionAidUIView,
            UnionTaskUIView, UnionWealUI>();
    Trigger(GameEventType::TaskEvent::TASK_REFRESHUNIONTASKMESS);
    Trigger(GameEventType::EmailEvent::SHOWUI_RefreshTaskRedPoint);
  });
  // Whom an order was about may have left, and the player may have lost the right to give it.
  User().onUnionDetail.Add(Stay(), [this] {
    refreshUnionSceneMembers();
    auto* orders = GUIManager::Shown<UnionMemberSettingUI>();
    // The name is read before the windows are hidden, since it comes from the one that is shown.
    std::string gone = orders ? orders->WhoHasGone() : "";
    if (!gone.empty()) ShowTip("{0}退出公会", {gone});
    // Either reason closes the orders about a member. The union's settings concern no single
    // member, so a departure leaves them open and only the loss of the right closes them.
    if (!gone.empty() || !User().mayRuleUnion()) HideAll<KickOutUnionMemberAffirmUI, UnionMemberSettingUI>();
    if (!User().mayRuleUnion()) GUIManager::HideView<UnionSetSettingUI>();
  });
}

// An empty queue gives the same answer as a search without a name. A reply that nobody queued for
// is therefore treated as the general list.
std::string UnionSystem::Next(std::deque<std::string>& searched) {
  if (searched.empty()) return "";
  std::string name = searched.front();
  searched.pop_front();
  return name;
}

void UnionSystem::showUnionMainUI() { GUIManager::OpenView<UnionMainUI>(); }
void UnionSystem::hideUnionMainUI() { GUIManager::HideView<UnionMainUI>(); }
void UnionSystem::showUnionFindToolUI() { GUIManager::OpenView<UnionFindToolUI>(); }
void UnionSystem::showUnionCreateUI() {
  // The window opens before the request, because the reply's handler looks for a shown
  // UnionCreateUI and would otherwise pass it by.
  GUIManager::OpenView<UnionCreateUI>();
  request_findUnionData("");  // tells too whether he has left one
}
void UnionSystem::showExitUnionMsgBox() { OpenWith(&MsgBox_ExitUnionUI::SetContent); }
void UnionSystem::showEnterUnionMsgBox(const std::string& unionId, const std::string& unionName) {
  OpenWith(&MsgBox_EnterUnionUI::SetContent, unionId, unionName);
}
void UnionSystem::showUnionSetSettingUI() { GUIManager::OpenView<UnionSetSettingUI>(); }
void UnionSystem::showUnionMemberSettingUI(const std::string& userUid, int memberJob) {
  OpenWith(&UnionMemberSettingUI::SetData, userUid, memberJob);
}
void UnionSystem::showUnionKickoutMemberConfirmUI(const std::string& userId) {
  OpenWith(&KickOutUnionMemberAffirmUI::SetData, userId);
}
void UnionSystem::showUnionMsgUpdateUI(const std::vector<UnionMsgData>& messages) {
  OpenWith(&UnionMsgUpdateUI::SetData, messages);
}
void UnionSystem::showUnionTaskResultUI(const std::shared_ptr<Response_Union_TaskResult>& result) {
  OpenWith(&UnionTaskResultUI::SetData, result);
}
void UnionSystem::showUnionTaskResetUI() { GUIManager::OpenView<UnionTaskResetUI>(); }
void UnionSystem::showUnionBuffDetail(Node* icon, const std::shared_ptr<UnionBuffData>& buff) {
  FillShown(&UnionMainUI::ShowBuffDetailInfo, icon, buff);
}
void UnionSystem::refreshUnionAidRedPointMess() { FillShown(&UnionMainUI::RefreshAidRedPointMess); }
void UnionSystem::refreshUnionSceneMembers() {
  // There is nothing to refresh while no hall exists.
  if (UnionMap* hall = UnionMap::inst()) hall->RefreshRoles();
}

void UnionSystem::showSelfUnionInfoUI() {
  if (!User().playerData->hasUnion()) {
    ShowTip("请先加入一个联盟");
    return Trigger(Events::SHOWUI_UNIONFINDTOOL);
  }
  // An empty member list means that the details have not been loaded. They are asked for, but the
  // window opens at once with what the store holds.
  if (User().unionDetailInfo.memberList.empty()) Trigger(Events::UNION_REQUEST_DATA, "");
  showUnionInfoUI(User().unionDetailInfo);
}

void UnionSystem::showUnionInfoUI(const UnionDetailInfo& info) { RefillWith(&UnionInfoUI::SetData, info); }

// Those that the player has left to residents stand before theirs, what others have left behind them.
static bool HasLeftOne(const std::vector<UnionSimpleData>& hot) {
  // The order of the list matters: the search ends at the first residents' union. A player's union
  // followed by one without a president gives true; the same abandoned one after a residents'
  // union gives false, since somebody else left it.
  for (const UnionSimpleData& one : hot) {
    if (IsResidentsUnion(one.unionId)) return false;
    if (one.presidentUserId.empty() || IsResident(one.presidentUserId)) return true;
  }
  return false;
}

void UnionSystem::getFindUnionDataResp(const Reply<Response_Union_List>& reply) {
  // The name is taken first, whatever the reply says and whichever window is open, so that later
  // replies still meet their own names.
  std::string searched = Next(searchedUnions_);
  if (auto* view = GUIManager::Shown<UnionFindToolUI>())
    reply->errorCode ? view->SearchFailed() : view->GetUnionSimpleDatas(reply->unionList, searched);
  auto* founding = GUIManager::Shown<UnionCreateUI>();
  // Only the search without a name brings the general list, so a search by name must not change
  // the notice. After an error the notice is shown, since nothing rules out an earlier union.
  if (founding && searched.empty())
    founding->contentPane->earlier->SetActive(reply->errorCode || HasLeftOne(reply->unionList));
}

void UnionSystem::getFindPlayerDataResp(const Reply<Response_Union_UserData>& reply) {
  std::string searched = Next(searchedPlayers_);
  if (auto* view = GUIManager::Shown<UnionFindToolUI>())
    reply->errorCode ? view->SearchFailed() : view->GetFindPlayerDatas(reply->unionMemberList, searched);
}

// ---- The president's and the managers' orders. Their windows close once the server has agreed.

void UnionSystem::RefusedOrder(int why) {
  // The callers return right after this, before they hide anything, so the window stays open for
  // another try. For the reasons that WasOtherwise picks, the union's details are also fetched
  // again.
  TellRefusal(why);
  if (WasOtherwise(Refused(why))) Trigger(Events::UNION_REQUEST_DATA, "");
}

void UnionSystem::getSetUnionInfoResp(const Reply<Response_Union_SetInfo>& reply) {
  if (reply->errorCode) return RefusedOrder(reply->errorCode);
  // The store is updated first, because the info window is refilled from it two lines below.
  User().SetUnionDetail(reply->unionDetailData);
  GUIManager::HideView<UnionSetSettingUI>();
  RefillWith(&UnionInfoUI::SetData, User().unionDetailInfo);
}

void UnionSystem::getSetUnionMemberJobResp(const Reply<Response_Union_SetUserRole>& reply) {
  if (reply->errorCode) return RefusedOrder(reply->errorCode);
  // The window goes before the store changes. A listener to onUnionDetail then finds no order
  // window that is still about the old job.
  GUIManager::HideView<UnionMemberSettingUI>();
  User().SetUnionDetail(reply->unionDetailData);
  // Who makes another one president is none any more.
  Trigger(Events::UNION_REQUEST_DATA, "");
}

void UnionSystem::getKickoutUnionMemberResp(const Reply<Response_Union_KickOut>& reply) {
  if (reply->errorCode) return RefusedOrder(reply->errorCode);
  // Both windows are hidden before the new member list is stored. Otherwise the listener to
  // onUnionDetail could find the dismissed member missing and announce that he had left by
  // himself.
  GUIManager::HideView<KickOutUnionMemberAffirmUI>();
  GUIManager::HideView<UnionMemberSettingUI>();
  uiWindow* card = GUIManager::GetWindowByViewId(ViewPrefabName::PlayerInfoPanel);
  // The player's card may never have been made, or may be hidden already; it is closed only when
  // it is on the screen.
  if (card && card->isShowing) card->hide();
  User().SetUnionDetail(reply->unionDetailData);
}

}  // namespace game
