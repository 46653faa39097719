#pragma once
#include "client/config/EquipConfig.h"
#include "client/figures/FigureStand.h"
#include "client/stores/WorkerData.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/Scrolls.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

// What the windows about workers have in common.
namespace game {

// Why somebody cannot be hired yet; empty when nothing but money keeps him away.
std::string WhyLocked(const WorkerConfig& worker);

// One drawing that somebody works on.
struct WorkerDrawingItem : Holder {
  Ref<Button> selfBtn;
  Ref<GUIIcon> icon;
  Ref<KindSign> subTypeIcon;
  Ref<Text> lvText, nameText;
  std::function<void()> onClickHandle;

  void setData(const EquipDrawingsConfig& equipDrawCfg);
  void Awake() override;
};

// All of them. Its layout is workers/Drawings.
struct WorkerDrawings : Holder {
  Ref<ListView> list;
  void Show(const std::vector<int>& drawingIds, const std::function<void(int drawingId)>& onClick);

 private:
  std::vector<const EquipDrawingsConfig*> rows_;
  std::function<void(int)> onClick_;
  std::optional<SimpleScroller<WorkerDrawingItem>> cells_;
};

// Somebody who works here or would like to. Its layout is workers/Person.
struct WorkerPerson : Holder {
  Ref<FigureStand> workerTf;
  Ref<GUIIcon> typeIcon;
  Ref<Text> nameText, typeText;
  void Show(const WorkerConfig& worker);
};

// The same in the list of all people, with what keeps him from working here. Its layout is workers/Card.
struct WorkerItemComp : Holder {
  Ref<GUIIcon> headIcon, typeIcon;
  Ref<Text> nameTxt, professionTxt, addSpeedText;
  Ref<Node> unLockObj, lockObj, lockBgObj, redPoint;
  Ref<Text> levelTxt, expTxt, levelLimitTipTx;  // of one who works here
  Ref<Image> expSlider;
  Ref<Text> lockTips_up, lockTips_down;  // of one who does not
  Ref<GUIIcon> giftBgIcon, giftIcon;     // of one who comes with a pack
  void InitWorkerData(const WorkerData& worker);

 private:
  void ShowExperience(const WorkerData& worker);
};

}  // namespace game
