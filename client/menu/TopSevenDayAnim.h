#pragma once
#include "client/stores/SevenDayGoalDataProxy.h"
#include "client/ui/GUIIcon.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// How far the player is with something that he is asked for: comes from above, stays two seconds and goes. Its layout is
// menu/GoalNews.
class TopSevenDayAnim : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> bgIcon, icon;
  Ref<Slider> slider;
  Ref<Text> scheduleText, contentText;
  Ref<Button> selfBtn;
  Ref<Node> finishObj;
  float startPos = 200, endPos = -170;  // y while hidden, and shown: below his money

  // A tap leads to the goal.
  virtual void SetSevenDayTaskData(const std::shared_ptr<SevenDayGoalSingle>& task);
  // As the layout has it, in its turn among the pop-ups.
  virtual void PlayAnimShow();

  void Awake() override;

 private:
  virtual void playAnim();

  std::shared_ptr<SevenDayGoalSingle> curData;
  bool needNextMsg = false;  // others wait until it has gone
};

}  // namespace game
