#pragma once
#include "client/stores/EquipDataProxy.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/SlotStrip.h"
#include "engine/ui/Text.h"

namespace game {

// A making slot on the main screen: what is made there, how far it is, and that it can be taken. It counts by itself
// between two news of the crafting store.
class MakeSlot : public StripSlot {
  SCRIPTED
 public:
  Ref<GUIIcon> icon;
  Ref<Text> timeText;
  Ref<Image> coolBg;                      // fills while it is made
  Ref<Node> slotDiLiuguangObj, liuguang;  // seen while it is made, and when it is done
  int makeState = MakingSlot::kIdle;

  virtual int CurrEquipId() const { return currEquipID; }
  // `maketime` seconds are left of `totalTime`.
  virtual void UpdateState(int state, int equipDrawingId, double maketime, double totalTime);

  void SetAnimProgress(float progress) override;

  void Start() override;
  void Update() override;

  // ---- For scripts
  std::function<bool()> checkCanClickHandler;  // whether a press counts
  virtual void ReInit(int id) {
    slotId = id;
    UpdateState(MakingSlot::kIdle, 0, 0, 0);
  }
  virtual void StartMakeequip(int equipDrawingId, double mackTime, double total) {
    UpdateState(MakingSlot::kMaking, equipDrawingId, mackTime, total);
  }

 private:
  virtual void ShowDone(bool jumps);
  virtual void ShowTime();
  virtual void slotOnclick();

  int currEquipID = 0;
  double endTime = 0, makeTime = 0;  // seconds: left, and in all
  double time = 0;                   // when it last counted, on the server's clock
};

}  // namespace game
