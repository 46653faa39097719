#pragma once
#include "client/stores/AcheivementDataProxy.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/LuaListItem.h"
#include "engine/ui/LayoutFile.h"

namespace game {

// An achievement as a row: how far the player is, and what it brings. Its layout is goals/Achievement.
class AcheivementItem : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> icon, awardIcon;
  Ref<Text> pointNumText, nameText, descText, scheduleText, awardNumText, collectTxt;
  Ref<Slider> slider;
  Ref<Button> selfBtn;
  Ref<Node> normalImg, gouImg, grayImg, canGetImg;
  Ref<Node> c_obj, lua_obj;  // scripts fill the row instead

  int index = 0;  // in the list
  std::shared_ptr<AcheivementData> data;

  virtual void setData(const std::shared_ptr<AcheivementData>& shown);
  virtual void ShowScript(int row);
  virtual void onUpdateItem(int newIndex) { index = newIndex; }

  void Awake() override;

 private:
  virtual void setState();
};

enum class K_Acheivement_AwardState { None, CanReward, Rewarded };

// A stage of the road. Its layout is goals/Stage.
class AcheivementAwardItem : public Holder {
  SCRIPTED
 public:
  Ref<Button> selfBtn, canAwardBtn;
  Ref<GUIIcon> icon;
  Ref<Text> numText;
  Ref<Node> gouObj;

  const AcheivementRoadConfigData* data = nullptr;
  K_Acheivement_AwardState roadState{};

  virtual void setData(const AcheivementRoadConfigData* row);
  virtual void refreshData();
  virtual void clearData() { data = nullptr; }

  void Awake() override;

 private:
  virtual void onButtonClick();
};

}  // namespace game
