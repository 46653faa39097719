#pragma once
#include "client/config/TaskConfig.h"
#include "client/core/IDataModelProx.h"
#include "client/core/Moment.h"
#include "client/messages/SevenDayMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/reflect/Property.h"

namespace game {

// A goal of the first seven days.
struct SevenDayGoalSingle {
  int id = 0;
  int process = 0, limit = 0;  // what is reached, and what is asked for
  int rewardId1 = 0, rewardId2 = 0, rewardId3 = 0;
  ESevenDayTaskState state{};
  const SevenDayTaskConfigData* cfg = nullptr;

  void setData(const OneDayTask& data);
  // Below 0: it stands before the other one. What can be taken comes first.
  int CompareTo(const SevenDayGoalSingle& other) const;
};

// One day: its goals, and the great reward for all of them together.
struct SevenDayGoalData {
  int id = 0, listRewardId = 0;
  ESevenDayTaskState listState{};
  std::map<int, std::shared_ptr<SevenDayGoalSingle>> sevenDayDic;  // by goal
  const SevenDayAwardConfigData* cfg = nullptr;

  void setData(const SevenDayTask& data);
  void updateSingleData(const OneDayTask& data);
  // In the order in which they are shown.
  std::vector<std::shared_ptr<SevenDayGoalSingle>> sevenDayList() const;
  int GetCountByState(ESevenDayTaskState state) const;
  // Null for one of another day.
  std::shared_ptr<SevenDayGoalSingle> GetSingleDataById(int goal) const;
};

// The player's first seven days, as the server knows them.
class SevenDayGoalDataProxy : public TSingletonHotfix<SevenDayGoalDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  std::map<int, std::shared_ptr<SevenDayGoalData>> sevenDayDic;  // by day, from 1
  int curDay = 0;                                                // 0 before the first answer
  bool isAllOver = false;
  bool SevenDayFlag = false;  // he has the pass
  PayProduct sevenDayPassPayProduct;
  // What he has reached while another window lay above the main screen; null when there is nothing to tell.
  std::shared_ptr<SevenDayGoalSingle> waitSingleData;

  Signal<std::vector<OneRewardItem>> onGoalPaid, onDayPaid;
  Signal<> onPass;  // there is news, and he has the pass

  void Init() override;
  void Clear() override;

  PROPERTY virtual bool isShowRedPoint();
  // Null for a day that the server has not told of.
  virtual std::shared_ptr<SevenDayGoalData> GetDataByDayIndex(int day);
  // In the player's language.
  virtual std::string setTaskDescByType(const SevenDayGoalSingle& goal);
  // Whether the main screen tells what he has reached: newcomers have other things to look at.
  virtual bool CanAnnounce() const;
  // What he has reached while he was elsewhere.
  virtual void AnnounceWaiting();

 private:
  virtual void GetSevenDayCheckData(const Reply<Response_Activity_SevenDayCheck>& msg);
  virtual void GetSevenDayReward(const Reply<Response_Activity_SevenDayReward>& msg);
  virtual void GetSevenDayListRewardData(const Reply<Response_Activity_SevenDayListReward>& msg);
  virtual void GetSevenDayChange(const Reply<Response_Activity_SevenDayChange>& msg);
  virtual void GetSevenDayListChange(const Reply<Response_Activity_SevenDayListChange>& msg);

  virtual void UpdateDicData(const SevenDayTask& data);
  virtual void UpdateDicData(const OneDayTask& data);
  virtual void CalculateRefreshTime(int refreshTime);
  virtual void checkSevenDayIsAllOver();
  virtual void Announce(const std::shared_ptr<SevenDayGoalSingle>& goal);
  virtual void TellWindows();

  Moment nextDay_;
};
inline SevenDayGoalDataProxy& SevenDays() { return *SevenDayGoalDataProxy::inst(); }

}  // namespace game
