#pragma once
#include "client/Client.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// The bubble over something that is being upgraded: how long it still takes, then that it is done. A tap leads to the
// next step. Its widgets stand in the layout "shop/UpgradeBubble".
class UpgradeAttacher : public Holder {
  SCRIPTED
 public:
  enum Kind { kFurniture, kExtension };

  Ref<Image> pb_content;
  Ref<Text> txt_time;
  Ref<Node> askAidListener;  // asks the union for help

  int type = kFurniture;
  int FUid = 0;  // of the piece of furniture

  // Both in seconds.
  virtual void setTime(double totalTime, double remainTime);
  virtual void setFinished();
  // The tutorial shows the button for help although there is no union.
  virtual void setTriggerAidBtn();
  virtual void OnPointerClick();
  virtual int getRemainTime() const { return int(mRemainTime); }
  // Among the things of the map; an extension stands above them.
  virtual void setSortingOrder(int order, bool isExtension);
  virtual void setSortingLayer(const std::string& sortingLayerName);

  void Start() override;
  void Update() override;
  void OnDestroy() override { clearTimer(); }

 private:
  virtual void refreshContent();
  virtual void refreshProgressBar(float v);
  virtual void checkAidBtn();
  virtual void clearTimer();
  virtual void ComeForward(bool isDone);
  virtual void FinishedAnim();
  virtual void onAskAidBtnClick();

  double mTotalTime = 0, mRemainTime = 0, endtime = 0;
  int timerId = 0;
  bool completed = true;
  bool fakeCheck = false;
};

}  // namespace game
