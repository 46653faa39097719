#pragma once
#include "client/net/NetworkEvent.h"
#include "client/stores/UnionModels.h"
#include "engine/base/Signal.h"
#include "engine/reflect/Property.h"

namespace game {

// What the player's union is, and what it gives him: a part of UserDataProxy. It is emptied when he leaves.
class UnionStore {
  SCRIPTED
 public:
  using HelpList = std::vector<std::shared_ptr<UnionMemberHelpData>>;
  using Tasks = std::vector<std::shared_ptr<UnionTaskData>>;
  using Sciences = std::vector<std::shared_ptr<UnionScienceData>>;
  using Buffs = std::vector<std::shared_ptr<UnionBuffData>>;

  virtual ~UnionStore() = default;

  // 1 when something is new that nobody has asked for yet: whoever shows it asks when he opens.
  int union_needRequest_Science = 0, union_needRequest_MemberHelp = 0, union_needRequest_Task = 0;

  // ---- News without an event of their own
  Signal<> onUnion;            // the player belongs to another union now, or to none
  Signal<> onUnionDetail;      // its members, jobs or rules
  Signal<> onUnionSkills;      // one begins or is over
  Signal<> onUnionStudied;     // the player has raised a science or used a skill
  Signal<> onUnionTasks;       // others have changed the board
  Signal<> onOwnTaskOver;      // given up, or paid
  Signal<int> onUnionRefused;  // what the player wanted, with the server's reason

  // ---- Members
  UnionDetailInfo unionDetailInfo;
  // Whether the player decides on members, door and notice.
  virtual bool mayRuleUnion() const;
  virtual void SetUnionDetail(const UnionDetailData& data);

  // ---- Aid
  HelpList union_helpList;
  int helpFurnitureFlag = 1, helpShopExtenFlag = 1;  // 0 while the player may ask for aid
  // Those of others in his union; the ones that he has helped come last.
  PROPERTY virtual HelpList union_aidShowList() const;
  PROPERTY virtual HelpList union_canAidList() const;

  // ---- Tasks
  int unionTaskLevel = 1, unionTaskPoint = 0;
  Tasks unionTaskList;
  // His own first, then open ones, running ones by their end, finished ones.
  PROPERTY virtual const Tasks& UnionTaskList();
  // In seconds: until there are new ones; until the player may give up the next.
  PROPERTY virtual int unionTaskRefreshTime() const { return boardEnd_.Left(); }
  PROPERTY virtual int unionTaskCancelCoolTime() const { return cancelEnd_.Left(); }
  // Null without one.
  PROPERTY virtual std::shared_ptr<UnionTaskData> selfUnionTask() const;
  PROPERTY virtual bool task_unionTaskNeedShowRedPoint() const;
  // The open task before or after this one, round and round.
  virtual std::shared_ptr<UnionTaskData> GetCheckTurnPageData(bool isLeft,
                                                              const std::shared_ptr<UnionTaskData>& data);

  // ---- Sciences and skills
  int64_t union_uCoin = 0;  // the union's funds
  std::map<int, std::shared_ptr<UnionScienceData>> unionScienceDic;
  Buffs unionBuffDatas;
  // Null for one that the union does not know.
  virtual std::shared_ptr<UnionScienceData> getUnionScienceDataByType(int type) const;
  // The union's own level first.
  PROPERTY virtual Sciences UnionScienceList() const;
  PROPERTY virtual int UnionLevel() const;
  PROPERTY virtual const Buffs& UnionBuffDatas() const { return unionBuffDatas; }
  // One that runs, or null.
  virtual std::shared_ptr<UnionBuffData> GetUnionBuffData(int big_Type) const;
  PROPERTY virtual int64_t Union_uCoin() const { return union_uCoin; }

  // ---- Replies
  virtual void GetUnionMemberHelpListData(const Reply<Response_Union_MemberHelpList>& reply);
  virtual void GetUnoinSetHelpData(const Reply<Response_Union_SetHelp>& reply);
  virtual void GetUnionHelpMemberData(const Reply<Response_Union_HelpMember>& reply);
  virtual void getUnionTaskListData(const Reply<Response_Union_TaskList>& reply);
  virtual void getUnionCheckTaskData(const Reply<Response_Union_CheckUnionTask>& reply);
  virtual void getUnionStartUnionTaskData(const Reply<Response_Union_StartUnionTask>& reply);
  virtual void getUnionCancelTaskData(const Reply<Response_Union_CancelUnionTask>& reply);
  virtual void getUnionRewardTaskData(const Reply<Response_Union_RewardUnionTask>& reply);
  virtual void getUnionGemRewardTaskData(const Reply<Response_Union_AccelUnionTask>& reply);
  virtual void getUnionTaskChangedData(const Reply<Response_Union_UnionTaskChange>& reply);
  virtual void getUnionTaskRankListData(const Reply<Response_Union_UnionTaskRankList>& reply);
  virtual void GetUnionScienceListData(const Reply<Response_Union_ScienceList>& reply);
  virtual void GetUnionScienceUpgradeData(const Reply<Response_Union_ScienceUpgrade>& reply);
  virtual void GetUnionScienceSkillListData(const Reply<Response_Union_ScienceSkillList>& reply);
  virtual void GetUnionScienceSkillUseData(const Reply<Response_Union_ScienceSkillUse>& reply);
  virtual void GetUnionScienceSkillRefreshData(const Reply<Response_Union_ScienceSkillRefresh>& reply);

  // ---- What they are made of
  virtual void onUnionMemberHelpListChg(const std::vector<OneHelpData>& list);
  // Seconds until there are new tasks, and until the player may give up the next.
  virtual void refreshUnionTaskTimers(int refreshTime, int cancelCoolTime, int taskLevel, int taskPoint);
  virtual void refreshUnoinTaskList(const std::vector<OneUnionTaskData>& list);
  // Both.
  virtual void refreshUnionTaskData(int refreshTime, int cancelCoolTime, int taskLevel, int taskPoint,
                                    const std::vector<OneUnionTaskData>& list);
  virtual void refreshOneUnionTask(const OneUnionTaskData& record);
  virtual void setUnionScienceData(const OneUnionScienceData& record);
  virtual void setUnionSciendceSkillData(const OneUnionScienceSkillData& record);
  // The union has other funds.
  virtual void onUnionCoidChanged();
  virtual void onScienceSkillDataChanged();

  // ---- For scripts: on the server's clock
  PROPERTY virtual int unionTaskRefreshEndTime() const { return boardEnd_.Time(); }
  PROPERTY virtual int unionTaskCancelCoolEndTime() const { return cancelEnd_.Time(); }

 protected:
  // With what market and journeys have to know.
  virtual void SetUnionFacts();
  virtual void ClearUnionData();
  // Refused or without an answer: `ask` is the event that asks how things stand.
  virtual void UnionRefused(int why, std::string_view ask);
  // What comes late is not for who has left.
  virtual bool Counts(int errorCode) const;
  // The same for what the player wanted: a refusal is told, and `ask` fired.
  virtual bool Took(int errorCode, std::string_view ask);

 private:
  template <class Message>
  void TakeBoard(const Message& reply);
  template <class Message>
  void TakeOwnTask(const Message& reply, bool isPaid);
  virtual void AskWhenTaskEnds();
  virtual void TakeFunds(int64_t coins);
  // The union's level first: it opens others.
  virtual void TakeSciences(std::vector<OneUnionScienceData> list);

  // The first end of what was asked for, of the board, of the wait after giving up, of a task.
  Moment aidEnd_, boardEnd_, cancelEnd_, taskEnd_;
};

}  // namespace game
