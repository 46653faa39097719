#pragma once
#include "client/core/InputEventListener.h"
#include "client/stores/PetDataProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/LookView.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "client/ui/Toggles.h"
#include "client/ui/ViewParts.h"

namespace game {

// One place for a pet, and who lives there.
class PetPlaceComp : public Component {
 public:
  Ref<Node> stand, star;
  Ref<GUIIcon> houseIcon;  // while nobody lives there
  Ref<Text> nameTxt, levelTxt;
  Ref<Button> chooseBtn, putUpBtn, lookBtn;

  void Show(const std::shared_ptr<PetData>& pet, const std::function<void()>& act);
};

struct MainPetUIComp : Holder {
  Ref<ListView> places;
  Ref<BuyButton> placeBtn;
  Ref<Node> nextPlace, nullItem;
  Ref<Text> nextHouseTxt;
  // Who moves in.
  Ref<Node> chooser, kindStand;
  Ref<ToggleGroupEX> kinds;
  Ref<InputField> petNameInput;
  Ref<Button> createBtn, chooserCloseBtn, closeBtn;
  Ref<Animator> uiAnimator;
};

// The player's pets: those in the shop, those whose houses are stored, and places for more.
class MainPetView : public PopupView<MainPetUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MainPetUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override { Refresh(); }
  void onHide() override { contentPane->chooser->SetActive(false); }
  virtual void Refresh();

 private:
  virtual void Act(const std::shared_ptr<PetData>& pet);
  virtual void ShowKind(int index);
  virtual void MoveIn();

  PetDataProxy::Pets pets_;
  SimpleScroller<PetPlaceComp> places_;
  int petUid_ = 0, kind_ = 0;  // to move in
};

struct PetHouseUIComp : Holder {
  Ref<Button> feedBtn, renameBtn, mainPetBtn, leftBtn, rightBtn;
  Ref<CountdownText> feedTxt;
  Ref<Node> mainPetMark;
  Ref<Node> nameObj;
  Ref<InputField> petNameInput;
  Ref<Button> nameEnterBtn, nameCloseBtn;
};

// A pet house and who lives there: food, a name, and the next one.
class PetHouseDesignView : public LookView {
  SCRIPTED
 public:
  std::string viewID() override { return "PetHouseDesignUI"; }
  void onInit() override;
  void onHide() override { pet_->nameObj->SetActive(false); }
  // An empty house has no pet.
  virtual void setData(const std::shared_ptr<PetData>& pet);
  virtual void Refresh();

 protected:
  void GoBack() override;

 private:
  Ref<PetHouseUIComp> pet_;
  int petUid_ = 0;
};

}  // namespace game
