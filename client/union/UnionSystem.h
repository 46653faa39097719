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

 protected:
  void AddListeners() override;

 private:
  // ---- Requests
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
  virtual void getEnterUnionResp(const Reply<Response_Union_Enter>& reply);
  virtual void getExitUnionResp(const Reply<Response_Union_Leave>& reply);
  virtual void getUnionKickOutMessageResp(const Reply<Response_Union_KickOutMessage>& reply);
  virtual void SayThrownOut();
  virtual void getUnionMessageInfoRefreshResp(const Reply<Response_Union_MessageInfoRefresh>& reply);
  virtual void getUnionResultResp(const Reply<Response_Union_TaskResult>& reply);
  static void TellRefusal(int why);

  // ---- Windows (UnionWindows.cpp)
  virtual void AddWindows();
  virtual void showSelfUnionInfoUI();
  virtual void showUnionInfoUI(const UnionDetailInfo& info);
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
