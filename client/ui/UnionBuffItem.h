#pragma once
#include "client/stores/UnionModels.h"
#include "client/ui/GUIIcon.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"

namespace game {

// A skill that the player's union has running, with a ring that empties; a tap explains it. It is seen only while the
// skill runs. Its layout is theme/UnionBuff; several lie in theme/UnionBuffs.
class UnionBuffItem : public Holder {
  SCRIPTED
 public:
  Ref<Button> button;
  Ref<GUIIcon> unionBuffIcon;
  Ref<Image> ringImg;
  int big_type = 0;                    // EUnionScienceType
  bool isMemberOfUnionMainUI = false;  // the union's hall explains it itself

  virtual void UpdateData();
  static void UpdateAll(const Node* below);
  void Awake() override;
  void Update() override;

 private:
  virtual void onButtonClick();

  std::shared_ptr<UnionBuffData> _data;
};

}  // namespace game
