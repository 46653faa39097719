#pragma once
#include "client/stores/LotteryDataProxy.h"
#include "client/ui/CommonReward.h"
#include "client/ui/Toggles.h"
#include "engine/ui/Image.h"

namespace game {

enum { kTurnSound = 108 };

// One sector of the prize wheel. Its layout is prizes/Sector.
class AwardItemUI : public Holder {
  SCRIPTED
 public:
  virtual void InitData(const LotteryData& shown);
  // Lights it up; calls back half a second later.
  virtual void SetHighLight(const std::function<void()>& callback = {});
  virtual void SetGray() {}  // for scripts to fill
  virtual void ClearData() { data = {}; }
  void Awake() override;
  void LateUpdate() override;

  Ref<GUIIcon> bgIcon, icon, stateIcon;
  Ref<Text> numText, qualityText;
  Ref<Node> highObj, grayObj, gouObj;
  Ref<Button> selfBtn;

  LotteryData data;
  CommonRewardData commonData;
};

// The wheel's pointer: the pegs between the sectors push it aside, which ticks.
class LotteryPointer : public Component {
 public:
  Ref<Node> disc;
  void Update() override;

 private:
  float angle_ = 0;
  double tickedAt_ = 0;
};

// The chest that many turns open; a tap tells what is in it.
class CumulativeItemUI : public Holder {
  SCRIPTED
 public:
  virtual void InitData(const CumulativeRewardData& stage);
  virtual void ClearData() { _data = {}; }
  virtual const CumulativeRewardData& Data() const { return _data; }
  void Awake() override;

  Ref<Button> clickBtn;
  Ref<GUIIcon> icon;

 private:
  CumulativeRewardData _data;
};

// ---- For scripts alone

// Tabs that begin with the first one each time they are seen.
class ToggleGroupLottery : public ToggleGroupEX {
  SCRIPTED
 public:
  bool NotNeedEnable = false;  // they stay as they were left

  // Chooses the first one.
  virtual void SetToggleEvent();
  void OnEnable() override;
};

// The parts of a wheel's disc.
class LotteryAnim : public Component {
  SCRIPTED
 public:
  Ref<Node> dipanTrans, zhenTrans;
  bool isIdle = false;
  int index = 0;
  virtual void setIdle(bool idle) { isIdle = idle; }
};

}  // namespace game
