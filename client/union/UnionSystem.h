#pragma once
#include <deque>

#include "client/core/BaseSystem.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/UnionModels.h"

namespace game {

// What a player asks for when he founds a union.
struct Request_createUnionClientData {
  std::string unionName;
  EUnionEnter enterSetting = EUnionEnter::Public;
  int enterLevel = 0;
  int64_t enterInvest = 0;
  int useGem = 0;  // 1: paid with gems, else with gold
};

// Sends whatever has to do with the player's union, which all others ask for by events, and follows him into a union,
// into its hall and out again. After the login and after joining it asks for all that a union gives.
class UnionSystem : public BaseSystem {
  SCRIPTED
 public:
  int unionMsgUid = 0;  // the newest line of the log that has been shown

  void ReInitSystem() override;

  // ---- Members, door and the union itself; without a number it is the player's own
  virtual void request_unionData(const std::string& unionId);
  virtual void request_findUnionData(const std::string& unionName);
  virtual void request_findPlayerData(const std::string& playerName);
  virtual void request_createUnion(const Request_createUnionClientData& data);
  virtual void request_enterUnion(const std::string& unionId);
  virtual void request_exitUnion();
  virtual void request_setUnionInfo(const std::string& unionName, int enterSetting, int enterLevel,
                                    int64_t enterInvest);
  virtual void request_setUnionMemberJob(const std::string& targetId, int job);
  virtual void request_kickoutUnionMember(const std::string& targetId);
  virtual void request_UnionMessageInfoRefresh();

  // ---- Aid
  virtual void request_UnionMemberHelpList();
  virtual void request_UnoinSetHelp(int furnitureUid);
  virtual void request_UnionHelpMember(int furnitureUid, const std::string& userId, int useGem, int helpAll);

  // ---- Tasks, by their places on the board
  virtual void request_unionTaskList();
  virtual void request_unionTaskRankList();
  virtual void request_unionTaskResult();
  virtual void request_checkUnionTask(int taskUid);
  virtual void request_startUnionTask(int taskUid);
  virtual void request_cancelUnionTask(int taskUid);
  virtual void request_rewardUnionTask(int taskUid);
  virtual void request_gemRewardUnionTask(int taskUid);

  // ---- Research and skills, by EUnionScienceType
  virtual void request_unionScienceList();
  virtual void request_unionScienceUpgrade(int type);
  virtual void request_unionSkillList();
  virtual void request_useUnionSkill(int type);
  virtual void request_unionSkillRefresh(int type);

  // ---- Windows (UnionWindows.cpp)
  virtual void showUnionMainUI();
  virtual void hideUnionMainUI();
  virtual void showUnionFindToolUI();
  virtual void showUnionCreateUI();
  virtual void showSelfUnionInfoUI();
  virtual void showUnionInfoUI(const UnionDetailInfo& info);
  virtual void showExitUnionMsgBox();
  virtual void showEnterUnionMsgBox(const std::string& unionId, const std::string& unionName);
  virtual void showUnionSetSettingUI();
  virtual void showUnionMemberSettingUI(const std::string& userUid, int memberJob);
  virtual void showUnionKickoutMemberConfirmUI(const std::string& userId);
  virtual void showUnionMsgUpdateUI(const std::vector<UnionMsgData>& messages);
  virtual void showUnionTaskResultUI(const std::shared_ptr<Response_Union_TaskResult>& result);
  virtual void showUnionTaskResetUI();
  virtual void showUnionBuffDetail(Node* icon, const std::shared_ptr<UnionBuffData>& buff);
  virtual void refreshUnionAidRedPointMess();
  // Those who stand in the hall.
  virtual void refreshUnionSceneMembers();

 protected:
  void AddListeners() override;

 private:
  virtual void AddRequests();
  virtual void AskForAll();
  virtual void hasNewTaskData();
  virtual void hasNewHelpData();
  virtual void hasNewScienceData();

  // ---- In and out
  virtual void enterUnionScene();
  virtual void LeaveUnionScene();
  virtual void UnionChanged();
  virtual void AnswerLost(bool wantsUnion);
  virtual void EndDoubt();
  virtual void getUnionDataResp(const Reply<Response_Union_Data>& reply);
  virtual void getCreateUnionResp(const Reply<Response_Union_Create>& reply);
  virtual void getCreateUnionFailResp(const Reply<Response_Union_Create>& reply);
  virtual void getEnterUnionResp(const Reply<Response_Union_Enter>& reply);
  virtual void getEnterUnionFailResp(const Reply<Response_Union_Enter>& reply);
  virtual void getExitUnionResp(const Reply<Response_Union_Leave>& reply);
  virtual void getUnionKickOutMessageResp(const Reply<Response_Union_KickOutMessage>& reply);
  virtual void SayThrownOut();
  virtual void getUnionMessageInfoRefreshResp(const Reply<Response_Union_MessageInfoRefresh>& reply);
  virtual void getUnionResultResp(const Reply<Response_Union_TaskResult>& reply);
  static void TellRefusal(int why);

  // ---- What windows wait for (UnionWindows.cpp)
  virtual void AddWindows();
  virtual void getFindUnionDataResp(const Reply<Response_Union_List>& reply);
  virtual void getFindPlayerDataResp(const Reply<Response_Union_UserData>& reply);
  virtual void getSetUnionInfoResp(const Reply<Response_Union_SetInfo>& reply);
  virtual void getSetUnionMemberJobResp(const Reply<Response_Union_SetUserRole>& reply);
  static void RefusedOrder(int why);
  virtual void getKickoutUnionMemberResp(const Reply<Response_Union_KickOut>& reply);
  static std::string Next(std::deque<std::string>& searched);

  std::string leftUnion_;  // and when, by the server: what it said of it before that counts no more
  int leaveTime_ = 0;
  std::optional<bool> wanted_;  // to be in a union or in none, when the answer was lost
  std::deque<std::string> searchedUnions_, searchedPlayers_;  // whose answers are on their way
};

}  // namespace game
