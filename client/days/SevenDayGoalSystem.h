#pragma once
#include "client/core/BaseSystem.h"
#include "client/stores/SevenDayGoalDataProxy.h"

namespace game {

class SevenDayGoalView;

// Asks the server for the first seven days, opens their window, and leads from a goal to where it is reached.
class SevenDayGoalSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void showSevenDayUI();
  virtual void hideSevenDayUI();
  virtual void requestSevenDayCheck();
  virtual void requestSevenDayAward(int goal);
  virtual void requestSevenDayListAward(int dayList);
  virtual void refreshSevenDayUI();
  virtual void sevenDayJump(int goal);
  // Opens what belongs to a goal of this kind, without pointing at anything.
  virtual void JumpPanelOperation(const std::shared_ptr<SevenDayGoalSingle>& goal);
  virtual void btn_expandOnClick();

 protected:
  void AddListeners() override;

 private:
  Ref<SevenDayGoalView> sevenDayView;
};

}  // namespace game
