#pragma once
#include "client/core/BaseSystem.h"
#include "client/stores/LotteryDataProxy.h"
#include "client/ui/CommonReward.h"

namespace game {

class LotteryGetRewardView;
class LotteryRecordView;
class LotteryUIView;

// Stands between the prize wheel's windows, its store and the server.
class LotterySystem : public BaseSystem {
  SCRIPTED
 public:
  // The windows that were opened last; but for the wheel they are for scripts.
  Ref<LotteryUIView> lotteryUIView;
  Ref<LotteryRecordView> lotteryRecordView;
  Ref<LotteryGetRewardView> lotteryRewardView;

  virtual void showLotteryUI();
  virtual void hideLotteryUI();
  virtual void RequestLotteryData();
  virtual void RequestSingleLottery(int payKind);
  virtual void RequestTenthLottery(int payKind);
  virtual void RequestJackpotRefresh(int gems, int useKind);
  virtual void RequestTimeOverState();
  // What only the open wheel wants to know.
  virtual void RefreshLotteryData();
  virtual void SetLotteryText();
  virtual void GetRewardComplete(bool isStageDone);
  // The kind is told by the refresh itself.
  virtual void RefreshLottery(int kind);
  virtual void ResponseSigleLottery(const std::vector<JackpotData>& prizes, int type);
  virtual void CumulativeGet(const std::vector<ShowPopupData>& rewards);
  virtual void showLotteryRecord();
  virtual void showLotteryGetReward(const std::vector<CommonRewardData>& rewards);
  virtual void showLotterySingleGetReward(const CommonRewardData& reward);

 protected:
  void AddListeners() override;

 private:
  virtual void OnRelink();
  // Null when the wheel is not open.
  virtual LotteryUIView* Wheel();
};

}  // namespace game
