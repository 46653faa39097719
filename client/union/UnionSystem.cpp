#include "client/union/UnionSystem.h"

#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/net/Ask.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Sounds.h"
#include "client/union/UnionFindView.h"

namespace game {
namespace {

using Events = GameEventType::UnionEvent;

void ChangeTo(kGameState state) { HotfixBridge::inst()->ChangeState({.state = state, .loading = true}); }

// What comes with an event fills these fields of a request.
template <class Request, class... Fields>
Request With(const std::tuple<Fields Request::*...>& fields, const Fields&... values) {
  Request request;
  std::apply([&](auto... field) { ((request.*field = values), ...); }, fields);
  return request;
}

template <class Request, class... Fields>
auto Asks(Fields Request::*... fields) {
  return [fields = std::tuple(fields...)](const Fields&... values) {
    if (gameFacts.isLoggedIn()) Send(With<Request, Fields...>(fields, values...));
  };
}
// For what changes something: once at a time.
template <class Request, class... Fields>
auto Does(Object* owner, Fields Request::*... fields) {
  return [owner, fields = std::tuple(fields...)](const Fields&... values) {
    if (gameFacts.isLoggedIn())
      SendOnce(owner, With<Request, Fields...>(fields, values...), Concat("", Concat(values, "|")...));
  };
}

}  // namespace

void UnionSystem::AddListeners() {
  AddRequests();
  AddWindows();
  EventController::inst()->AddListener(Events::ENTER_UNIONSCENE, this, &UnionSystem::enterUnionScene);

  OnReply(this, &UnionSystem::getUnionDataResp, [this] {
    if (wanted_) AskAgain<Request_Union_Data>()();
  });
  OnReply(this, &UnionSystem::getCreateUnionResp, [this] { AnswerLost(true); });
  OnReply(this, &UnionSystem::getEnterUnionResp, [this] { AnswerLost(true); });
  OnReply(this, &UnionSystem::getExitUnionResp, [this] { AnswerLost(false); });
  OnReply(this, &UnionSystem::getUnionKickOutMessageResp);
  OnReply(this, &UnionSystem::getUnionMessageInfoRefreshResp);
  OnReply(this, &UnionSystem::getUnionResultResp);

  UserDataProxy& user = User();
  user.onLogin.Add(this, [this] {
    UnionChanged();
    // He may have been thrown out while he was away.
    if (!User().playerData->hasUnion()) Send(Request_Union_KickOutMessage());
  });
  user.onUnion.Add(this, [this] { UnionChanged(); });
  // Who rises while he is in the hall hears of it at once.
  user.onChange.Add(this, [](const Response_User_DataChange& news) {
    if (EUserDataChangeType(news.dataType) == EUserDataChangeType::MemberJob &&
        gameFacts.state() == kGameState::Union)
      Trigger(Events::UNION_REQUEST_MSGINFOREFRESH);
  });
  user.onOwnTaskOver.Add(this, [] { Tell("HideUI_UnionSelfTaskDetailUI"); });
  user.onUnionRefused.Add(this, [](int why) { TellRefusal(why); });
  user.onUnionStudied.Add(this, [] { PlaySound(kStudySound); });
}

void UnionSystem::ReInitSystem() {
  unionMsgUid = 0;
  wanted_.reset();
  searchedUnions_.clear();
  searchedPlayers_.clear();
}

// ---- Requests

void UnionSystem::AddRequests() {
  EventController* events = EventController::inst();
  auto on = [&](std::string_view event, auto listener) { events->AddListener(event, this, listener); };

  on(Events::UNION_REQUEST_DATA, Asks(&Request_Union_Data::unionId));
  on(Events::UNION_REQUEST_LIST, Asks(&Request_Union_List::searchName));
  on(Events::UNION_REQUEST_FINDPLAYERLIST, Asks(&Request_Union_UserData::searchName));
  on(Events::UNION_REQUEST_MSGINFOREFRESH,
     [this] { Asks (&Request_Union_MessageInfoRefresh::unionMsgUid)(unionMsgUid); });
  on(Events::UNION_REQUEST_CREATE, [this](const Request_createUnionClientData& data) {
    using New = Request_Union_Create;
    Does(this, &New::unionName, &New::enterSetting, &New::enterLevel, &New::useGem, &New::enterInvest)(
        data.unionName, int(data.enterSetting), data.enterLevel, data.useGem, data.enterInvest);
  });
  on(Events::UNION_REQUEST_ENTER, Does(this, &Request_Union_Enter::unionId));
  on(Events::UNION_REQUEST_EXIT, Does<Request_Union_Leave>(this));
  using Settings = Request_Union_SetInfo;
  on(Events::UNION_REQUEST_SETINFO, Does(this, &Settings::unionName, &Settings::enterSetting,
                                         &Settings::enterLevel, &Settings::enterInvest));
  using Job = Request_Union_SetUserRole;
  on(Events::UNION_REQUEST_SETMEMBERJOB, Does(this, &Job::targetId, &Job::unionJob));
  on(Events::UNION_REQUEST_KICKOUTMEMBER, Does(this, &Request_Union_KickOut::targetId));

  on(Events::UNION_REQUEST_MEMBERHELPLIST, Asks<Request_Union_MemberHelpList>());
  on(Events::UNION_REQUEST_SETHELP, Does(this, &Request_Union_SetHelp::furnitureUid));
  using Help = Request_Union_HelpMember;
  on(Events::UNION_REQUEST_HELPMEMBER,
     Does(this, &Help::furnitureUid, &Help::userId, &Help::useGem, &Help::helpAll));

  on(Events::UNION_REQUEST_TASKLIST, Asks<Request_Union_TaskList>());
  on(Events::UNION_REQUEST_TASKRANKLIST, Asks<Request_Union_UnionTaskRankList>());
  on(Events::UNION_REQUEST_TASKRESULT, Asks<Request_Union_TaskResult>());
  on(Events::UNION_REQUEST_CHECKUNIONTASK, Asks(&Request_Union_CheckUnionTask::taskUid));
  on(Events::UNION_REQUEST_STARTUNIONTASK, Does(this, &Request_Union_StartUnionTask::taskId));
  on(Events::UNION_REQUEST_CANCELUNIONTASK, Does(this, &Request_Union_CancelUnionTask::taskId));
  on(Events::UNION_REQUEST_REWARDUNIONTASK, Does(this, &Request_Union_RewardUnionTask::taskId));
  on(Events::UNION_REQUEST_GEMREWARDUNIONTASK, Does(this, &Request_Union_AccelUnionTask::taskId));

  on(Events::UNION_REQUEST_SCIENCELIST, [] {
    Request_Union_ScienceList request;
    for (auto& science : User().UnionScienceList()) request.scienceList.push_back(science->serverData);
    if (gameFacts.isLoggedIn()) Send(request);
  });
  on(Events::UNION_REQUEST_SCIENCEUPGRADE, Does(this, &Request_Union_ScienceUpgrade::type));
  on(Events::UNION_REQUEST_SKILLLIST, Asks<Request_Union_ScienceSkillList>());
  on(Events::UNION_REQUEST_USESKILL, Does(this, &Request_Union_ScienceSkillUse::type));
  on(Events::UNION_REQUEST_SKILLREFRESH, Asks(&Request_Union_ScienceSkillRefresh::type));

  on(Events::UNION_HAVENEWTASKDATA, &UnionSystem::hasNewTaskData);
  on(Events::UNION_HAVENEWHELPDATA, &UnionSystem::hasNewHelpData);
  on(Events::UNION_HAVENEWSCIENCEDATA, &UnionSystem::hasNewScienceData);
}

// Journeys, market and upgrades need them, whether the player ever looks at his union or not.
void UnionSystem::AskForAll() {
  Trigger(Events::UNION_REQUEST_DATA, "");
  for (std::string_view event :
       {Events::UNION_REQUEST_MEMBERHELPLIST, Events::UNION_REQUEST_SCIENCELIST,
        Events::UNION_REQUEST_SKILLLIST, Events::UNION_REQUEST_TASKLIST, Events::UNION_REQUEST_TASKRESULT})
    Trigger(event);
}

namespace {

// News are fetched at once when somebody sees them, else by whoever opens the window.
void Fetch(bool isSeen, int& needsRequest, std::string_view event) {
  needsRequest = !isSeen;
  if (isSeen) Trigger(event);
}

bool IsShowing(const char* view) { return GUIManager::GetViewIsShowingByViewID(view); }

}  // namespace

void UnionSystem::hasNewTaskData() {
  Fetch(IsShowing(ViewPrefabName::TaskPanel) || IsShowing("UnionTaskUIView"), User().union_needRequest_Task,
        Events::UNION_REQUEST_TASKLIST);
}

void UnionSystem::hasNewHelpData() {
  kGameState state = gameFacts.state();
  // In the shop it says whether he may ask for help with what he builds.
  Fetch(state == kGameState::Shop || state == kGameState::Town || state == kGameState::Union ||
            IsShowing("UnionAidUIView"),
        User().union_needRequest_MemberHelp, Events::UNION_REQUEST_MEMBERHELPLIST);
}

void UnionSystem::hasNewScienceData() {
  Fetch(IsShowing("UnionWealUI"), User().union_needRequest_Science, Events::UNION_REQUEST_SCIENCELIST);
}

// ---- In and out

void UnionSystem::enterUnionScene() {
  if (!User().playerData->hasUnion()) {
    if (HasLevel(Par::UnionLevel)) Trigger(Events::SHOWUI_UNIONINFO);
    return;
  }
  ChangeTo(kGameState::Union);
  Trigger(Events::UNION_REQUEST_DATA, "");
}

void UnionSystem::LeaveUnionScene() {
  if (gameFacts.state() == kGameState::Union && !gameFacts.isChangingState()) ChangeTo(kGameState::Town);
}

void UnionSystem::UnionChanged() {
  unionMsgUid = 0;
  User().playerData->hasUnion() ? AskForAll() : LeaveUnionScene();
}

// The server may have done it all the same.
void UnionSystem::AnswerLost(bool wantsUnion) {
  wanted_ = wantsUnion;
  Trigger(Events::UNION_REQUEST_DATA, "");
}

void UnionSystem::EndDoubt() {
  auto wanted = std::exchange(wanted_, std::nullopt);
  if (!wanted) return;
  if (*wanted != User().playerData->hasUnion()) return TellRefusal(int(Refused::kServerFault));
  *wanted ? enterUnionScene() : ShowTip("您已经离开了联盟");
}

// Without a union in it, the answer about the player's own tells that he belongs to none any more.
void UnionSystem::getUnionDataResp(const Reply<Response_Union_Data>& reply) {
  if (reply->errorCode) return;
  if (leaveTime_ && reply->unionDetailData.unionId == leftUnion_ && reply->serverTime <= leaveTime_) return;
  const PlayerData& player = *User().playerData;
  const UnionDetailData& data = reply->unionDetailData;
  if (data.unionId.empty()) {
    User().SetUnion({});
    return EndDoubt();
  }
  auto self = std::ranges::find(data.memberList, player.userUid, &UnionMember::userId);
  if (self != data.memberList.end()) {
    // The answer to his joining may have been lost.
    User().SetUnion({data.unionId, data.unionName, data.unionLevel, self->memberJob});
  } else if (data.unionId != player.unionId) {
    UnionDetailInfo other;
    other.SetInfo(data);
    return showUnionInfoUI(other);
  }
  User().SetUnionDetail(data);
  Tell("onUnionDetailChanged");
  EndDoubt();
}

void UnionSystem::getCreateUnionResp(const Reply<Response_Union_Create>& reply) {
  if (reply->errorCode) return TellRefusal(reply->errorCode);
  LogGameEvent("Create_Guild");
  User().SetUnion(reply->unionData);
  if (!reply->unionData.unionId.empty()) enterUnionScene();
}

void UnionSystem::getEnterUnionResp(const Reply<Response_Union_Enter>& reply) {
  if (reply->errorCode == int(Refused::kUnionWait))
    return TellUnionWait(ToNumber<int>(reply->message).value_or(kUnionPause));
  if (reply->errorCode) return TellRefusal(reply->errorCode);
  User().SetUnion(reply->unionData);
  LogGameEvent("Join_Guild");
  if (!reply->unionId.empty()) enterUnionScene();
}

void UnionSystem::getExitUnionResp(const Reply<Response_Union_Leave>& reply) {
  if (reply->errorCode) return TellRefusal(reply->errorCode);
  ShowTip("您已经离开了联盟");
  leftUnion_ = User().playerData->unionId;
  leaveTime_ = reply->serverTime;
  User().SetUnion(reply->unionData);
}

// The server tells then what he belongs to.
void UnionSystem::getUnionKickOutMessageResp(const Reply<Response_Union_KickOutMessage>& reply) {
  constexpr float kSecondsToTip = 4;
  if (reply->errorCode || reply->showFlag != 1) return;
  if (User().playerData->hasUnion()) Trigger(Events::UNION_REQUEST_DATA, "");
  GameTimer::inst()->AddTimer(this, kSecondsToTip, 1, [this] { SayThrownOut(); });
}

// He may be on his way out of the hall: nobody reads behind the shutters.
void UnionSystem::SayThrownOut() {
  if (gameFacts.state() == kGameState::Loading)
    GameTimer::inst()->AddTimer(this, 1, 1, [this] { SayThrownOut(); });
  else
    ShowTip("您已经被踢出联盟", {}, {1, 0, 0, 1});
}

void UnionSystem::getUnionMessageInfoRefreshResp(const Reply<Response_Union_MessageInfoRefresh>& reply) {
  if (reply->errorCode) return;
  unionMsgUid = reply->unionMsgUid;
  if (!reply->unionMsgList.empty()) Trigger(Events::SHOWUI_UNIONMSGUPDATEUI, reply->unionMsgList);
}

void UnionSystem::getUnionResultResp(const Reply<Response_Union_TaskResult>& reply) {
  if (reply->errorCode || reply->showFlag) return;
  auto result = std::make_shared<Award_AboutUnionTaskResult>();
  result->type = ReceiveInfoUIType::UnoinTaskResult;
  result->data = reply;
  AnnouncePopUp(result);
}

void UnionSystem::TellRefusal(int why) {
  using Why = Refused;
  static const std::map<Why, const char*> kTexts{
      {Why::kNoSuchUnion, "没有此联盟信息，请加入其它联盟！"},
      {Why::kUnionWithoutPlaces, "此联盟人数上限信息错误，请稍后重试或加入其它联盟！"},
      {Why::kUnionFull, "该联盟已满员，请加入其它联盟！"},
      {Why::kUnionDissolved, "此联盟已解散，请加入其它联盟！"},
      {Why::kUnionNotEntered, "未知错误，无法加入联盟，请稍后重试！"},
      {Why::kUnionLevel, "未达到此联盟加入的最低等级，无法加入！"},
      {Why::kUnionNameless, "联盟名称为空！"},
      {Why::kUnionNotFounded, "未知错误，无法创建联盟，请稍后重试！"},
      {Why::kUnionNameTaken, "该联盟名称已存在！"},
      {Why::kUnionPrivate, "此联盟为私人联盟，无法加入！"},
      {Why::kUnionNotMade, "未知错误，无法创建联盟，请稍后重试！"},
      {Why::kUnionInvest, "未达到此联盟加入的最低投资额，无法加入！"},
      {Why::kUnionTaskTaken, "别人抢先接了这个任务"},
      {Why::kUnionAidOver, "已经不需要帮忙了"},
      {Why::kTooMany, "今天的联盟任务已经做够了，明天再来！"},
  };
  auto text = kTexts.find(Refused(why));
  text != kTexts.end() ? ShowRefusal(text->second) : game::TellRefusal(Refused(why));
}

}  // namespace game
