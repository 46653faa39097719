#pragma once
#include "client/stores/UnionModels.h"
#include "client/ui/GUIIcon.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// What a task of the union is about, how hard it is and what it brings. Its layout is theme/UnionTask.
struct UnionTaskFace : Holder {
  Ref<GUIIcon> unionTaskTargetIcon, selfAwardIcon, unionAwardIcon;
  Ref<Text> unionTaskNameTx, selfAwardNumTx, unionAwardNumTx;
  std::vector<Ref<GUIIcon>> stars;
  Ref<Button> starsBtn;

  void Awake() override;
  void Show(const UnionTaskData& task);
};

// To the material that unions sell and the player lacks most.
void SpendUnionCoins();

// The player's own one, unless he has just given one up: then it says how long he has to wait.
void GiveUpUnionTask();

}  // namespace game
