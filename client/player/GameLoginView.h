#pragma once
#include "client/ui/uiWindow.h"
#include "engine/ui/InputField.h"

namespace game {

struct GameLoginComp : Holder {
  Ref<Button> loginBtn, ageBtn, ageObjBtn, ageCloseBtn;
  Ref<Text> vText;
  // Hidden: the account is the platform's.
  Ref<InputField> accountInput, passwordInput;
  Ref<Text> 用户名Txt, 密码Txt, 登入Txt;
};

// Between the platform's login and the game: the version, the news of the day and the button that begins.
class GameLoginView : public ViewBase<GameLoginComp> {
  SCRIPTED
 public:
  ShowType showType() override { return ShowType::stays; }
  std::string viewID() override { return "GameLogin"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void MgrTurn(const std::function<void(uiWindow*)>& fill) override;
  virtual void loginGame();
  // Who was logged in here last; the player can begin.
  virtual void setLastAccountInput(const std::string& account);

 private:
  virtual void ShowAge(bool shown);

  bool isAgeShown_ = false, isTurning_ = false;
};

}  // namespace game
