#pragma once
#include "client/market/MarketWidgets.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"

namespace game {

// Something that can be offered or asked for. Its layout is market/Pick.
class ToMarketByBagListItem : public Holder {
  SCRIPTED
 public:
  Ref<Button> selfBtn;
  Ref<WarePicture> ware;
  Ref<Text> itemNameTx, storeTx, priceText;
  Ref<Node> lockObj;
  std::function<void(const MarketWare&)> onClickHandler;

  // How many the player has; none are not named. Locked ones cannot be offered.
  virtual void SetData(const MarketWare& ware, int64_t count, bool isLocked);
  void Awake() override;

 private:
  MarketWare ware_;
};

struct ToMarketByBagUIComp : Holder {
  Ref<Button> closeBtn;
  Ref<ToggleGroup> bigToggleGroup;
  Ref<MarketKinds> kinds;
  Ref<ListView> superList;
  Ref<Text> tx_nothingTip, title_1;
  Ref<Node> shelf;    // all but the line below it
  Ref<Text> laterTx;  // when the market takes what is missing in the list
  Ref<GUIIcon> topBgIcon, titleTypeIcon;
  Ref<ScreenPanel> levelScreen, qualityScreen;
  Ref<SortButton> sort;
  Ref<Animator> uiAnimator;
};

// What a new listing is about: something of the bag, or what the player would like to have.
class ToMarketByBagUI : public PopupView<ToMarketByBagUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ToMarketByBagUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void SetMarketItemType(kMarketItemType type);

 protected:
  bool ShowAgain() override;

 private:
  enum { kWeapons, kClothes, kOther, kThings };
  struct NOT_REFLECTED Row {
    MarketWare ware;
    int64_t count = 0;
    bool isLocked = false;
  };

  virtual void typeSelectedChange(int index);
  virtual void ReadList();
  virtual void TellOfLater();
  NOT_REFLECTED std::vector<Row> Stacks() const;
  NOT_REFLECTED std::vector<Row> Drawings() const;
  NOT_REFLECTED std::vector<Row> Things() const;

  kMarketItemType marketType{};
  int _bigType = kWeapons;
  std::vector<int> levels_, qualities_;  // that the player has chosen; none: all
  int curSortType[2][2] = {};            // by kind of listing, and for equipment and things
  NOT_REFLECTED std::vector<Row> rows_;
  NOT_REFLECTED SimpleScroller<ToMarketByBagListItem> cells_;
};

}  // namespace game
