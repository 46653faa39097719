/*
 * Carries the player's wishes about his union to the server and brings the answers back into his
 * store. Events land in the request_ methods, which send either freely or once at a time; the
 * answers reach the get...Resp methods, which write to the store, and UnionChanged reacts when the
 * store reports another membership. When the answer to founding, joining or leaving is lost,
 * wanted_ keeps what he was after until an answer about the union's data settles it. The store has
 * to be written before anything here asks whether he has a union.
 */
#include "client/union/UnionSystem.h"

#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/net/Ask.h"
#include "client/net/NetworkManager.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Sounds.h"
#include "client/ui/ViewPrefabName.h"
#include "client/union/UnionEditViews.h"
#include "client/union/UnionFindView.h"

namespace game {
namespace {

using Events = GameEventType::UnionEvent;

void ChangeTo(kGameState state) { HotfixBridge::inst()->ChangeState({.state = state, .loading = true}); }

// Before the login the request is dropped without an error or a later try, so whoever keeps count
// of his questions has to make the same test himself.
void AskFor(const auto& request) {
  if (gameFacts.isLoggedIn()) Send(request);
}
// For what changes something: once at a time. `what` tells apart what can be done side by side.
void Do(Object* owner, const auto& request, const auto&... what) {
  // The bar after each part keeps the parts apart: a player "u7" and job 2 give "u7|2|", and 1
  // with 23 gives "1|23|", which is not the "12|3|" of 12 with 3.
  SendOnce(owner, request, Concat("", Concat(what, "|")...));
}
void DoLoggedIn(Object* owner, const auto& request, const auto&... what) {
  if (gameFacts.isLoggedIn()) Do(owner, request, what...);
}

}  // namespace

void UnionSystem::AddListeners() {
  AddRequests();
  AddWindows();
  EventController::inst()->AddListener(Events::ENTER_UNIONSCENE, this, &UnionSystem::enterUnionScene);

  OnReply(this, &UnionSystem::getUnionDataResp, [this] {
    // Only an answer leads to EndDoubt, so while a doubt is open a lost answer is asked for again.
    // With nothing in doubt the loss is let go.
    if (wanted_) AskAgain<Request_Union_Data>()();
  });
  // The argument is where the player wanted to end up: true for in a union, as after founding and
  // joining, false for in none.
  OnReply(this, &UnionSystem::getCreateUnionResp, [this] { AnswerLost(true); });
  OnReply(this, &UnionSystem::getEnterUnionResp, [this] { AnswerLost(true); });
  OnReply(this, &UnionSystem::getExitUnionResp, [this] { AnswerLost(false); });
  OnReply(this, &UnionSystem::getUnionKickOutMessageResp);
  OnReply(this, &UnionSystem::getUnionMessageInfoRefreshResp);
  OnReply(this, &UnionSystem::getUnionResultResp);

  UserDataProxy& user = User();
  user.onLogin.Add(Stay(), [this] {
    UnionChanged();
    // He may have been thrown out while he was away.
    if (!User().playerData->hasUnion()) Send(Request_Union_KickOutMessage());
  });
  user.onUnion.Add(Stay(), [this] { UnionChanged(); });
  // Who rises while he is in the hall hears of it at once.
  user.onChange.Add(Stay(), [](const Response_User_DataChange& news) {
    if (EUserDataChangeType(news.dataType) == EUserDataChangeType::MemberJob &&
        gameFacts.state() == kGameState::Union)
      Trigger(Events::UNION_REQUEST_MSGINFOREFRESH);
  });
  user.onOwnTaskOver.Add(Stay(), [] { Tell("HideUI_UnionSelfTaskDetailUI"); });
  user.onUnionRefused.Add(Stay(), [](int why) { TellRefusal(why); });
  user.onUnionStudied.Add(Stay(), [] { PlaySound(kStudySound); });
}

// A name left in the queues would be matched with the first answer that comes afterwards, and the
// later ones would all be off by one.
void UnionSystem::ReInitSystem() {
  unionMsgUid = 0;
  wanted_.reset();
  searchedUnions_.clear();
  searchedPlayers_.clear();
}

// ---- Requests

void UnionSystem::AddRequests() {
  EventController* events = EventController::inst();
  // The pointers lead to virtual methods, so a subclass that overrides one gets the event without
  // registering again.
  auto on = [&](std::string_view event, auto listener) { events->AddListener(event, this, listener); };
  using Self = UnionSystem;
  on(Events::UNION_REQUEST_DATA, &Self::request_unionData);
  on(Events::UNION_REQUEST_LIST, &Self::request_findUnionData);
  on(Events::UNION_REQUEST_FINDPLAYERLIST, &Self::request_findPlayerData);
  on(Events::UNION_REQUEST_CREATE, &Self::request_createUnion);
  on(Events::UNION_REQUEST_ENTER, &Self::request_enterUnion);
  on(Events::UNION_REQUEST_EXIT, &Self::request_exitUnion);
  on(Events::UNION_REQUEST_SETINFO, &Self::request_setUnionInfo);
  on(Events::UNION_REQUEST_SETMEMBERJOB, &Self::request_setUnionMemberJob);
  on(Events::UNION_REQUEST_KICKOUTMEMBER, &Self::request_kickoutUnionMember);
  on(Events::UNION_REQUEST_MSGINFOREFRESH, &Self::request_UnionMessageInfoRefresh);

  on(Events::UNION_REQUEST_MEMBERHELPLIST, &Self::request_UnionMemberHelpList);
  on(Events::UNION_REQUEST_SETHELP, &Self::request_UnoinSetHelp);
  on(Events::UNION_REQUEST_HELPMEMBER, &Self::request_UnionHelpMember);

  on(Events::UNION_REQUEST_TASKLIST, &Self::request_unionTaskList);
  on(Events::UNION_REQUEST_TASKRANKLIST, &Self::request_unionTaskRankList);
  on(Events::UNION_REQUEST_TASKRESULT, &Self::request_unionTaskResult);
  on(Events::UNION_REQUEST_CHECKUNIONTASK, &Self::request_checkUnionTask);
  on(Events::UNION_REQUEST_STARTUNIONTASK, &Self::request_startUnionTask);
  on(Events::UNION_REQUEST_CANCELUNIONTASK, &Self::request_cancelUnionTask);
  on(Events::UNION_REQUEST_REWARDUNIONTASK, &Self::request_rewardUnionTask);
  on(Events::UNION_REQUEST_GEMREWARDUNIONTASK, &Self::request_gemRewardUnionTask);

  on(Events::UNION_REQUEST_SCIENCELIST, &Self::request_unionScienceList);
  on(Events::UNION_REQUEST_SCIENCEUPGRADE, &Self::request_unionScienceUpgrade);
  on(Events::UNION_REQUEST_SKILLLIST, &Self::request_unionSkillList);
  on(Events::UNION_REQUEST_USESKILL, &Self::request_useUnionSkill);
  on(Events::UNION_REQUEST_SKILLREFRESH, &Self::request_unionSkillRefresh);

  // These three are news and not orders: they go through Fetch, which decides whether a request is
  // sent now or later.
  on(Events::UNION_HAVENEWTASKDATA, &Self::hasNewTaskData);
  on(Events::UNION_HAVENEWHELPDATA, &Self::hasNewHelpData);
  on(Events::UNION_HAVENEWSCIENCEDATA, &Self::hasNewScienceData);
}

// The answer may be about his own union or about another; getUnionDataResp tells them apart by the
// member list and the ids.
void UnionSystem::request_unionData(const std::string& unionId) {
  AskFor(Of(&Request_Union_Data::unionId, unionId));
}

// Answers come in the order of the questions, and do not say what was searched for.
void UnionSystem::request_findUnionData(const std::string& unionName) {
  // The same test as in AskFor: a name queued without a request behind it would put the next
  // answers under the wrong names.
  if (gameFacts.isLoggedIn()) searchedUnions_.push_back(unionName);
  AskFor(Of(&Request_Union_List::searchName, unionName));
}

void UnionSystem::request_findPlayerData(const std::string& playerName) {
  if (gameFacts.isLoggedIn()) searchedPlayers_.push_back(playerName);
  AskFor(Of(&Request_Union_UserData::searchName, playerName));
}

void UnionSystem::request_createUnion(const Request_createUnionClientData& data) {
  Request_Union_Create request;
  request.unionName = data.unionName;
  request.enterSetting = int(data.enterSetting);
  request.enterLevel = data.enterLevel;
  request.useGem = data.useGem;
  request.enterInvest = data.enterInvest;
  // No key goes along, so two foundings under different names still count as the same act and do
  // not run side by side.
  DoLoggedIn(this, request);
}

void UnionSystem::request_enterUnion(const std::string& unionId) {
  // With the id as key, a second tap on the same union is held back while the first is under way,
  // but asking at another union is not.
  DoLoggedIn(this, Of(&Request_Union_Enter::unionId, unionId), unionId);
}

void UnionSystem::request_exitUnion() { DoLoggedIn(this, Request_Union_Leave()); }

void UnionSystem::request_setUnionInfo(const std::string& unionName, int enterSetting, int enterLevel,
                                       int64_t enterInvest) {
  Request_Union_SetInfo request;
  request.unionName = unionName;
  request.enterSetting = enterSetting;
  request.enterLevel = enterLevel;
  request.enterInvest = enterInvest;
  DoLoggedIn(this, request);
}

void UnionSystem::request_setUnionMemberJob(const std::string& targetId, int job) {
  Request_Union_SetUserRole request;
  request.targetId = targetId;
  request.unionJob = job;
  // Both values are in the key: job 2 and job 3 for the same player are two orders, and so is one
  // job for two players.
  DoLoggedIn(this, request, targetId, job);
}

void UnionSystem::request_kickoutUnionMember(const std::string& targetId) {
  DoLoggedIn(this, Of(&Request_Union_KickOut::targetId, targetId), targetId);
}

void UnionSystem::request_UnionMessageInfoRefresh() {
  // 0, as after a login or a change of union, means that nothing of the log has been shown yet.
  AskFor(Of(&Request_Union_MessageInfoRefresh::unionMsgUid, unionMsgUid));
}

void UnionSystem::request_UnionMemberHelpList() { Send(Request_Union_MemberHelpList()); }

void UnionSystem::request_UnoinSetHelp(int furnitureUid) {
  Do(this, Of(&Request_Union_SetHelp::furnitureUid, furnitureUid), furnitureUid);
}

void UnionSystem::request_UnionHelpMember(int furnitureUid, const std::string& userId, int useGem,
                                          int helpAll) {
  Request_Union_HelpMember request;
  request.furnitureUid = furnitureUid;
  request.userId = userId;
  request.useGem = useGem;
  request.helpAll = helpAll;
  // Help with gems and help without are different acts: for furniture 5 of "u7" the keys are
  // "5|u7|1|0|" and "5|u7|0|0|".
  Do(this, request, furnitureUid, userId, useGem, helpAll);
}

void UnionSystem::request_unionTaskList() { Send(Request_Union_TaskList()); }
void UnionSystem::request_unionTaskRankList() { Send(Request_Union_UnionTaskRankList()); }
void UnionSystem::request_unionTaskResult() { Send(Request_Union_TaskResult()); }
void UnionSystem::request_checkUnionTask(int taskUid) {
  Send(Of(&Request_Union_CheckUnionTask::taskUid, taskUid));
}
// The field of this request and of the three below is called taskId, but it takes the same taskUid
// that a row of the board reads from its task.
void UnionSystem::request_startUnionTask(int taskUid) {
  Do(this, Of(&Request_Union_StartUnionTask::taskId, taskUid), taskUid);
}
void UnionSystem::request_cancelUnionTask(int taskUid) {
  Do(this, Of(&Request_Union_CancelUnionTask::taskId, taskUid), taskUid);
}
void UnionSystem::request_rewardUnionTask(int taskUid) {
  Do(this, Of(&Request_Union_RewardUnionTask::taskId, taskUid), taskUid);
}
void UnionSystem::request_gemRewardUnionTask(int taskUid) {
  Do(this, Of(&Request_Union_AccelUnionTask::taskId, taskUid), taskUid);
}

void UnionSystem::request_unionScienceList() {
  Request_Union_ScienceList request;
  // What the store holds of each science goes along with the question. With none known yet the
  // list is empty and the request is sent all the same.
  for (auto& science : User().UnionScienceList()) request.scienceList.push_back(science->serverData);
  Send(request);
}
void UnionSystem::request_unionScienceUpgrade(int type) {
  Do(this, Of(&Request_Union_ScienceUpgrade::type, type), type);
}
void UnionSystem::request_unionSkillList() { Send(Request_Union_ScienceSkillList()); }
void UnionSystem::request_useUnionSkill(int type) {
  Do(this, Of(&Request_Union_ScienceSkillUse::type, type), type);
}
void UnionSystem::request_unionSkillRefresh(int type) {
  Send(Of(&Request_Union_ScienceSkillRefresh::type, type));
}

// Journeys, market and upgrades need them, whether the player ever looks at his union or not.
void UnionSystem::AskForAll() {
  // The empty id asks for the player's own union. It is the one event here with an argument, which
  // is why it stands outside the loop.
  Trigger(Events::UNION_REQUEST_DATA, "");
  for (std::string_view event :
       {Events::UNION_REQUEST_MEMBERHELPLIST, Events::UNION_REQUEST_SCIENCELIST,
        Events::UNION_REQUEST_SKILLLIST, Events::UNION_REQUEST_TASKLIST, Events::UNION_REQUEST_TASKRESULT})
    Trigger(event);
}

namespace {

// News are fetched at once when somebody sees them, else by whoever opens the window.
void Fetch(bool isSeen, int& needsRequest, std::string_view event) {
  // needsRequest is a field of the user's store and is written both ways. With the task board open
  // it becomes 0 and the list is asked for; with the board closed it becomes 1 and nothing is sent
  // until the window opens. Several pieces of news in between still cost one request.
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
  // Unlike tasks and research, being in one of these places is enough here, with no window open.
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
  if (NetworkManager::inst()->KeepAlivePause) return;  // a fight has begun before the answer came
  ChangeTo(kGameState::Union);
  Trigger(Events::UNION_REQUEST_DATA, "");
}

void UnionSystem::LeaveUnionScene() {
  // A change of state already under way is left to finish, so that no second one is started on top
  // of it.
  if (gameFacts.state() == kGameState::Union && !gameFacts.isChangingState()) ChangeTo(kGameState::Town);
}

// Runs after the login and when the store reports another membership. The place in the log belongs
// to one union, so it starts from 0 for the next. Without a union nothing is asked for; he is only
// led out of the hall if he stands in it.
void UnionSystem::UnionChanged() {
  unionMsgUid = 0;
  User().playerData->hasUnion() ? AskForAll() : LeaveUnionScene();
}

// The server may have done it all the same.
void UnionSystem::AnswerLost(bool wantsUnion) {
  // Noted before the question goes out, so that the answer finds it. A later loss replaces an
  // earlier one: what he wanted last counts.
  wanted_ = wantsUnion;
  Trigger(Events::UNION_REQUEST_DATA, "");
}

void UnionSystem::EndDoubt() {
  // The wish is taken out before it is acted on. enterUnionScene asks for the union's data again,
  // and that answer comes back here; were the wish still there, it would send him into the hall
  // once more.
  auto wanted = std::exchange(wanted_, std::nullopt);
  if (!wanted) return;
  // If joining was in doubt, wanted is true; if the data then show him without a union, hasUnion
  // is false, the two differ and he is told of a fault of the server.
  if (*wanted != User().playerData->hasUnion()) return TellRefusal(int(Refused::kServerFault));
  *wanted ? enterUnionScene() : ShowTip("您已经离开了联盟");
}

// Without a union in it, the answer about the player's own tells that he belongs to none any more.
void UnionSystem::getUnionDataResp(const Reply<Response_Union_Data>& reply) {
  if (reply->errorCode) return;
  // An answer written before he left would put him back into the union he has just left. With
  // leaveTime_ at 100, one about that union from 100 or earlier is dropped, while one from 101
  // counts, for he may have joined again. A leaveTime_ of 0 means that he has not left any.
  if (leaveTime_ && reply->unionDetailData.unionId == leftUnion_ && reply->serverTime <= leaveTime_) return;
  const PlayerData& player = *User().playerData;
  const UnionDetailData& data = reply->unionDetailData;
  if (data.unionId.empty()) {
    // The store is emptied first because EndDoubt compares the wish with it.
    User().SetUnion({});
    return EndDoubt();
  }
  // Three cases follow. Is he among the members, this is his union, whatever the store said
  // before. Is he not and the id is a strange one, he was only looking at another union. Is he not
  // but the id is his own, the details are taken and his membership stays as it is.
  auto self = std::ranges::find(data.memberList, player.userUid, &UnionMember::userId);
  if (self != data.memberList.end()) {
    // The answer to his joining may have been lost.
    User().SetUnion({data.unionId, data.unionName, data.unionLevel, self->memberJob});
  } else if (data.unionId != player.unionId) {
    UnionDetailInfo other;
    other.SetInfo(data);
    // Leaves without EndDoubt, since a look at another union says nothing about his own.
    return showUnionInfoUI(other);
  }
  User().SetUnionDetail(data);
  // Told after the store is filled, so that whoever reads the details there on this news finds the
  // new ones.
  Tell("onUnionDetailChanged");
  EndDoubt();
}

void UnionSystem::getCreateUnionResp(const Reply<Response_Union_Create>& reply) {
  if (reply->errorCode) return getCreateUnionFailResp(reply);
  LogGameEvent("Create_Guild");
  User().SetUnion(reply->unionData);
  GUIManager::HideView<UnionCreateUI>();
  GUIManager::HideView<UnionFindToolUI>();
  if (!reply->unionData.unionId.empty()) enterUnionScene();
}

void UnionSystem::getCreateUnionFailResp(const Reply<Response_Union_Create>& reply) {
  TellRefusal(reply->errorCode);
}

void UnionSystem::getEnterUnionFailResp(const Reply<Response_Union_Enter>& reply) {
  if (reply->errorCode == int(Refused::kUnionWait))
    return TellUnionWait(ToNumber<int>(reply->message).value_or(kUnionPause));
  TellRefusal(reply->errorCode);
}

void UnionSystem::getEnterUnionResp(const Reply<Response_Union_Enter>& reply) {
  if (reply->errorCode) return getEnterUnionFailResp(reply);
  User().SetUnion(reply->unionData);
  LogGameEvent("Join_Guild");
  // The id of the answer decides whether he goes in; the membership that enterUnionScene looks at
  // comes from unionData, stored above.
  if (!reply->unionId.empty()) enterUnionScene();
}

void UnionSystem::getExitUnionResp(const Reply<Response_Union_Leave>& reply) {
  if (reply->errorCode) return TellRefusal(reply->errorCode);
  ShowTip("您已经离开了联盟");
  // Has to be read before SetUnion overwrites it. With the time below it lets getUnionDataResp
  // drop late answers about this union. Leading him out of the hall is not done here but in
  // UnionChanged.
  leftUnion_ = User().playerData->unionId;
  leaveTime_ = reply->serverTime;
  User().SetUnion(reply->unionData);
  GUIManager::HideView<UnionFindToolUI>();
}

// The server tells then what he belongs to.
void UnionSystem::getUnionKickOutMessageResp(const Reply<Response_Union_KickOutMessage>& reply) {
  constexpr float kSecondsToTip = 4;
  if (reply->errorCode || reply->showFlag != 1) return;
  // If the store still has him in a union, the answer to this corrects it: an empty id there
  // clears his membership.
  if (User().playerData->hasUnion()) Trigger(Events::UNION_REQUEST_DATA, "");
  GameTimer::inst()->AddTimer(this, kSecondsToTip, 1, [this] { SayThrownOut(); });
}

// He may be on his way out of the hall: nobody reads behind the shutters.
void UnionSystem::SayThrownOut() {
  // Puts itself off by one second at a time, with a timer that runs once. If the loading lasts
  // another 2.5 seconds, the third further try speaks.
  if (gameFacts.state() == kGameState::Loading)
    GameTimer::inst()->AddTimer(this, 1, 1, [this] { SayThrownOut(); });
  else
    ShowTip("您已经被踢出联盟", {}, {1, 0, 0, 1});
}

void UnionSystem::getUnionMessageInfoRefreshResp(const Reply<Response_Union_MessageInfoRefresh>& reply) {
  if (reply->errorCode) return;
  // Moved on even when the list is empty, so that the next question starts from the server's
  // latest number.
  unionMsgUid = reply->unionMsgUid;
  if (!reply->unionMsgList.empty()) Trigger(Events::SHOWUI_UNIONMSGUPDATEUI, reply->unionMsgList);
}

void UnionSystem::getUnionResultResp(const Reply<Response_Union_TaskResult>& reply) {
  // Here a set showFlag keeps the window away, whereas the message about being thrown out needs it
  // to be 1.
  if (reply->errorCode || reply->showFlag) return;
  auto result = std::make_shared<Award_AboutUnionTaskResult>();
  result->type = ReceiveInfoUIType::UnoinTaskResult;
  result->data = reply;
  AnnouncePopUp(result);
}

void UnionSystem::TellRefusal(int why) {
  using Why = Refused;
  // Built at the first call and kept. A map holds one entry for each reason, so a second text for
  // the same reason would be lost.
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
      {Why::kUnionFundsSpent, "您今天已经动用过联盟资金了，明天再来！"},
      {Why::kUnionWait, "前任会长一天内可能会回来，在那之前还不能这样做。"},
      {Why::kOutOfStep, "已经有人做过了，稍后再看看吧。"},
  };
  auto text = kTexts.find(Refused(why));
  // The game:: is needed: inside the class the bare name finds this very method and not the
  // general one, which handles the reasons without a text above.
  text != kTexts.end() ? ShowRefusal(text->second) : game::TellRefusal(Refused(why));
}

}  // namespace game
