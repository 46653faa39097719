#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/ui/Buttons.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"

// Windows that only scripts open: see data/lua/Heroes.lua.
namespace game {

// A hero of some fame and what he asks for. Its layout is heroes/Offer.
class HeroOfferComp : public Holder {
  SCRIPTED
 public:
  virtual void setData(const std::shared_ptr<HeroExchangeInfoData>& offer);
  void Awake() override;

  Ref<HeroFace> face;
  Ref<Text> nameTxt, professionTxt, lockTxt;
  Ref<BuyButton> takeBtn;
  Ref<Node> lockObj, takenObj;

 private:
  std::shared_ptr<HeroExchangeInfoData> data;
};

struct RoleExchangeComp : Holder {
  Ref<Button> closeBtn;
  Ref<ListView> list;
  Ref<Animator> uiAnimator;
};

class RoleExchangeView : public PopupView<RoleExchangeComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleExchangeUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override { Refresh(); }
  virtual void Refresh();

 private:
  SimpleScroller<HeroOfferComp> offers_;
};

struct UseGeneItemComp : Holder {
  Ref<Button> closeBtn, useBtn;
  Ref<GUIIcon> icon;
  Ref<Text> nameTxt, effectTxt, countTxt, usedTxt;
  Ref<Animator> uiAnimator;
};

// Makes a hero better for good with seeds of one kind.
class UseGeneItemView : public PopupView<UseGeneItemComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UseGeneItemUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void setData(int heroUid, int type);
  virtual void Refresh() { setData(heroUid_, type_); }

 private:
  int heroUid_ = 0, type_ = 0;
};

}  // namespace game
