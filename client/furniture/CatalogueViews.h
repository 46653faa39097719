#pragma once
#include "client/furniture/ShopDesignSystem.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "client/ui/Toggles.h"
#include "engine/ui/Text.h"

namespace game {

// One card of a catalogue.
struct CustomizeListItemComp : Holder {
  Ref<Image> img_bg;
  Ref<Button> pickBtn;
  Ref<GUIIcon> img_icon;
  Ref<KindSign> img_subTypeIcon;
  Ref<Text> txt_title;
  Ref<Node> img_level, img_num;  // the level of the best one in store; how many stand in the shop
  Ref<Text> txt_level, txt_num, txt_storeNum;
  // What it offers: a word, a picture and a number, or what a shelf takes.
  Ref<Text> txt_type, txt_mark;
  Ref<GUIIcon> img_mark;
  std::vector<Ref<GUIIcon>> img_contentTypeList;
  Ref<Node> price;
  Ref<GUIIcon> img_cost;
  Ref<GUIIcon> giftBgIcon, giftIcon;  // in its place: the pack that sells it
  Ref<Text> txt_cost;
  Ref<Text> txt_owned;  // also: sold out, and what a VIP card is needed for
  Ref<Node> unlock;     // lies over what the player cannot have yet
  Ref<Text> text_unlock, txt_unlockSlider;
  Ref<Image> slider_unlock;
};

struct CatalogueComp : Holder {
  Ref<Button> closeBtn;
  std::vector<Ref<Toggle>> tg_group;
  Ref<ListView> sr_itemList;
  Ref<Animator> uiAnimator;
};

// A window with tabs full of cards.
class CatalogueView : public PopupView<CatalogueComp> {
  SCRIPTED
 public:
  std::string sortingLayerName() override { return "window"; }
  bool keepsPlace() override { return true; }
  void onInit() override;
  void onShown() override { onTabSelected(mDisplayType); }
  void onHide() override { mScroller.clear(); }
  void shiftIn() override;

 protected:
  void DoShowAnimation() override;
  bool ShowAgain() override { return true; }  // onShown did
  // Asks for the content of a tab.
  virtual void onTabSelected(int index);
  virtual void RequestTab() = 0;
  virtual void scrollItemRenderer(int index, CustomizeListItemComp* card) = 0;
  virtual void itemOnClick(int index) = 0;
  virtual int CardCount() const = 0;

  // ---- For the cards
  virtual void Begin(CustomizeListItemComp* card, const FurnitureConfig& row);
  virtual void ShowLocked(CustomizeListItemComp* card, const std::string& why, float progress,
                          const std::string& steps);
  virtual void ShowFact(CustomizeListItemComp* card, const std::string& name, const std::string& atlas,
                        const std::string& icon, const std::string& value);
  // Its effects, or else the energy that it brings.
  virtual void ShowGains(CustomizeListItemComp* card, const FurnitureConfig& row);
  virtual void ShowCost(CustomizeListItemComp* card, const FurnitureConfig& row, int64_t cost);

  int mDisplayType = 0;
  bool needShowAni = false;  // the first cards jump in one after another
  NOT_REFLECTED SimpleScroller<CustomizeListItemComp> mScroller;

 private:
  std::unique_ptr<CustomTabGroup> mTabGroup;
};

// The furniture that the player may buy or take out of his store.
class FurnitureSelectionUIView : public CatalogueView {
  SCRIPTED
 public:
  std::string viewID() override { return "FurnitureSelectionUI"; }
  void onHide() override {
    CatalogueView::onHide();
    curFurnId = -1;
  }
  virtual void refreshData(const std::vector<FurnitureEntry>& list);
  // Opens a tab, and scrolls to a piece of it unless that is -1.
  virtual void showTargetType(int type, int furnId);

  // ---- For scripts
  virtual std::string getTitleIcon() { return ""; }
  virtual std::string getMarkIcon() { return ""; }
  virtual std::string getCostIcon() { return ""; }
  virtual int getMarkNum() { return 0; }
  virtual void itemPicked() {}

 protected:
  void RequestTab() override;
  void scrollItemRenderer(int index, CustomizeListItemComp* card) override;
  void itemOnClick(int index) override;
  int CardCount() const override { return int(mDataList.size()); }

 private:
  virtual void ShowOffer(CustomizeListItemComp* card, const FurnitureDisplayData& entry);
  virtual bool HasRoom(const FurnitureConfig& row) const;

  std::vector<FurnitureEntry> mDataList;
  int curFurnId = -1;
};

// Floors and wallpapers.
class CustomizeSelectionUIView : public CatalogueView {
  SCRIPTED
 public:
  std::string viewID() override { return "CustomizeSelectionUI"; }
  virtual void refreshData(const std::vector<CustomizeEntry>& list);

 protected:
  void RequestTab() override;
  void scrollItemRenderer(int index, CustomizeListItemComp* card) override;
  void itemOnClick(int index) override;
  int CardCount() const override { return int(mDataList.size()); }

 private:
  virtual bool IsOwned(const FurnitureConfig& row) const;

  std::vector<CustomizeEntry> mDataList;
};

}  // namespace game
