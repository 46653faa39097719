#pragma once
#include "client/ui/uiWindow.h"
#include "engine/ui/Text.h"

namespace game {

struct GameLoginComp : Holder {
  Ref<Button> loginBtn, ageBtn, ageObjBtn, ageCloseBtn;
  Ref<Text> vText;
};

// Between the platform's login and the game: the version, the news of the day and the button that begins. The first
// time it begins by itself, unless there is news to read.
class GameLoginView : public ViewBase<GameLoginComp> {
  SCRIPTED
 public:
  ShowType showType() override { return ShowType::stays; }
  std::string viewID() override { return ViewPrefabName::GameLoginUI; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  virtual void loginGame();

 private:
  static inline bool hasBegun = false;
};

}  // namespace game
