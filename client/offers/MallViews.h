#pragma once
#include "client/stores/OffersDataProxy.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "client/ui/ViewParts.h"
#include "engine/ui/Text.h"

// Windows of what is offered for money; scripts open them: see data/lua/Offers.lua.
namespace game {

// A pack of gems. Its layout is offers/Pack.
class PackCell : public Holder {
  SCRIPTED
 public:
  virtual void setData(const GeneralPurchase& offer);
  void Awake() override;

  Ref<GUIIcon> icon;
  Ref<Text> countTxt, nameTxt, priceTxt;
  Ref<Button> buyBtn;
  Ref<CountdownText> soldTxt;  // in the place of the button until it can be bought again

 private:
  GeneralPurchase data;
};

struct MallComp : Holder {
  std::vector<Ref<PackCell>> packs;
  Ref<Button> closeBtn, cardBtn;
  Ref<Text> cardTxt;
  Ref<Animator> uiAnimator;
};

class MallView : public PopupView<MallComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MallUIView"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  virtual void Refresh();
};

// Something that a VIP has. Its layout is offers/Benefit.
class BenefitRow : public Holder {
  SCRIPTED
 public:
  Ref<Text> text, levelTxt;  // from which level on, where that is still to come
  Ref<Node> lockObj, tick;
};

struct BuyVipComp : Holder {
  std::vector<Ref<BenefitRow>> benefits;
  Ref<Button> closeBtn, buyBtn;
  Ref<Text> levelTxt, priceTxt, noteTxt;
  Ref<CountdownText> timeTxt;
  Ref<Animator> uiAnimator;
};

// The VIP card: what it gives on its level, and how long it runs.
class BuyVipView : public PopupView<BuyVipComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "BuyVipUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  virtual void Refresh();

 private:
  virtual void ShowBenefits(int level);
};

struct BoughtComp : Holder {
  Ref<GUIIcon> icon;
  Ref<Text> nameTxt;
  Ref<Button> okBtn;
  Ref<Animator> uiAnimator;
};

// Says what has been bought; the next news follow when it closes.
class BoughtView : public PopupView<BoughtComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MallBuyVipOtherComUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;
  virtual void setData(const std::string& atlas, const std::string& icon, const std::string& name);
};

}  // namespace game
