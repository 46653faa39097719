#pragma once
#include "client/stores/ShopkeeperDataProxy.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "client/ui/Toggles.h"
#include "client/wardrobe/ClothingRows.h"

namespace game {

struct ShopkeeperPanelComp : Holder {
  Ref<Node> roleTrans, modelCanvas, changeBtnList, batchPanel, batchSelectObj, batchGemIcon, batchGlodIcon;
  Ref<Button> exteriorBtn, fashionBtn, finishBtn, cancleBtn, applyBtn;
  // What is still to be paid.
  Ref<Button> batchCloseBtn, batchAllBtn, batchApplyBtn;
  Ref<ListView> batchContent;
  Ref<Text> batchPriceText;
};

// The wardrobe: the shopkeeper as he could be, and the way to keep it.
class ShopkeeperPanelView : public ViewBase<ShopkeeperPanelComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ShopkeeperPanel"; }
  ShowType showType() override { return ShowType::stays; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

  // Either there is nothing to keep, or the player takes it or leaves it.
  virtual void ShowFinishBtnOrChangeBtn(bool isFinish);
  virtual void OpenList(PanelType type);

 protected:
  bool ShowAgain() override;
  void beforeDispose() override { GiveBack(); }

 private:
  // The one figure stands here, the other one waits.
  virtual void SwitchSex(EGender gender);
  virtual void GiveBack();
  virtual void HideButtons();
  virtual void ApplyChangeClothe();
  virtual void RefreshBatchData();
  virtual void ShowBatch(bool isShown);
  virtual void BatchApplyClothe();
  virtual void BatchRemoveAllClothe();
  virtual void BuyDress();
  virtual void SendLook();

  std::vector<ShopkeeperDataProxy::Piece> getListData;
  std::vector<int> packs_;  // in which other pieces are sold, that of the last piece first
  SimpleScroller<CustomBuyItemComp> _batchItems;
  bool isPaying_ = false;  // the list of what is still to be paid is open
  bool isGemBuy = false;   // else only the pieces that cost gold are bought
  int64_t price_ = 0;
};

struct ShopkeeperSubUIComp : Holder {
  Ref<Text> topText;
  Ref<Button> closeBtn, bgCloseBtn, maleBtn, femaleBtn;
  Ref<ToggleGroupEX> group, fashionGroup;
  Ref<Node> maleSelect, femaleSelect, oneObj, twoObj;
  Ref<ListView> scrollView;
  Ref<Animator> uiAnimator;
};

// The pieces for one part, over the wardrobe. A tap tries one on, another tap buys it.
class ShopkeeperSubUIView : public PopupView<ShopkeeperSubUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ShopkeeperSubPanel"; }
  ShowType showType() override { return ShowType::stays; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;

  virtual void setData(PanelType type);
  virtual void BuyDressComplete() { ShowPieces(); }

 private:
  virtual ToggleGroupEX* Tabs(PanelType type);
  // The part that a tab opens; 0 for the choice between man and woman.
  virtual int PartOf(int tab);
  virtual void ShowTabs();
  virtual void ShowTab(int index);
  virtual void ShowSex();
  virtual void ShowPieces();
  virtual void SmallItemClickHandler(const ShopkeeperDataProxy::Piece& piece);

  PanelType curPanel = PanelType::exterior;
  int tab_ = 0;  // stays when the screen is turned
  std::vector<ShopkeeperDataProxy::Piece> needDatas;
  SimpleScroller<ShopClothingItemComp> pieces_;
};

struct ShopkeeperSingleBuyCom : Holder {
  Ref<Text> topText, nameText, priceText;
  Ref<Image> icon;
  Ref<Button> closeBtn, buyBtn;
  Ref<Node> goldObj, gemObj, sureAgainObj;
  Ref<Animator> uiAnimator;
};

// Sells one piece.
class ShopkeeperSingleBuyView : public PopupView<ShopkeeperSingleBuyCom> {
  SCRIPTED
 public:
  std::string viewID() override { return "ShopkeeperBuySingleUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override { contentPane->sureAgainObj->SetActive(false); }
  virtual void setData(const ShopkeeperDataProxy::Piece& piece);

 private:
  virtual void Buy();

  ShopkeeperDataProxy::Piece curData;
};

struct ShopkeeperPromptComp : Holder {
  Ref<Button> closeBtn, cancleBtn, confirmBtn;
  Ref<Animator> uiAnimator;
};

// Whether the player gives up what he has tried on.
class ShopkeeperPromptView : public PopupView<ShopkeeperPromptComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ShopkeeperPromptPanel"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;
};

}  // namespace game
