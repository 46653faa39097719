#pragma once
#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/market/MarketWidgets.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "engine/render/Scope.h"

namespace game {

// What an answer with a list is about.
struct MarketPage {
  int side = 0, itemType = 0;  // kMarketTradingHallType, MarketKind
  std::vector<int> kinds;
  bool isHot = false;
  bool operator==(const MarketPage&) const = default;
};

// What a piece does for a hero.
struct WornPiece : Holder {
  Ref<Text> abrasionText;
  std::vector<Ref<EquipPropertyRow>> allProperty;

  void Show(const MarketItem& item);
};

// One thing on the market. Its layouts are market/Offer and, with a WornPiece, market/Piece.
class AuctionItem : public Holder {
  SCRIPTED
 public:
  Ref<Button> selfBtn;
  Ref<WarePicture> ware;
  Ref<Text> itemNameTx, marketNumText, inventoryNumText, goldNumText, gemNumText;
  Ref<GUIIcon> typeIcon;
  Ref<Node> grayMask, goldObj, gemObj;
  std::function<void(const MarketItem&)> onClickHandler;

  virtual void SetData(const MarketItem& item, kMarketTradingHallType side);
  void Awake() override;

 private:
  MarketItem item_;
};

// A list that the server is asked for again and again while somebody looks at it.
struct MarketListComp : Holder {
  Ref<Button> closeBtn;
  Ref<ListView> superList;
  Ref<Text> tx_nothingTip;
  Ref<Node> refreshMask;  // for a moment, while the player waits for another list
  Ref<ScreenPanel> levelScreen, qualityScreen;
  Ref<SortButton> sort;
  Ref<Animator> uiAnimator;
};

// The kind of window that such a list has.
template <class T>
class MarketListView : public PopupView<T> {
  SCRIPTED
 public:
  // Asks for what it shows. Until the answer comes the player sees what is known of it. `toSever`: he waits for it.
  virtual void TimingRefreshMethod(bool toSever) {
    if (toSever) showRefreshMask();
    ShowList();
    Trigger(GameEventType::MarketCompEvent::MARKET_MARKETITEMLIST_REFRESH, Wanted(), toSever);
  }
  virtual void showRefreshMask() {
    constexpr float kSeconds = 0.5f;
    auto cover = [this](bool isOn) {
      this->contentPane->refreshMask->SetActive(isOn);
      this->contentPane->superList->GetNode()->template GetOrAdd<CanvasGroup>()->SetAlpha(isOn ? 0 : 1);
    };
    cover(true);
    maskTimer_.Kill();
    maskTimer_ = Tween::Wait(this->contentPane, kSeconds).OnEnd(this->contentPane, [cover] { cover(false); });
  }
  // Whether it shows that page now.
  virtual bool IsOn(const MarketPage& page) const {
    Request_marketItemListData wanted = Wanted();
    return page == MarketPage{wanted.buyOrSell, wanted.itemType, wanted.subTypes, wanted.isHot == 1};
  }
  void onHide() override {
    PopupView<T>::onHide();
    levels_.clear();
    qualities_.clear();
    known_ = {};
  }

 protected:
  virtual Request_marketItemListData Wanted() const = 0;
  virtual void Take(const std::vector<MarketItem>& items, bool isMaintenancing) {
    curMarketList = items;
    known_ = Wanted();
    this->contentPane->tx_nothingTip->text = LocalText(isMaintenancing ? "市场正在维护中..." : "已空！");
    ShowList();
  }
  virtual void ShowList() {
    bool isKnown = known_ == Wanted();
    MarketDataProxy::MarketItemListSort(curMarketList, this->contentPane->sort->Current());
    cells_.setCount(isKnown ? int(curMarketList.size()) : 0);
    this->contentPane->tx_nothingTip->GetNode()->SetActive(isKnown && curMarketList.empty());
  }

  std::vector<MarketItem> curMarketList;
  Request_marketItemListData known_;     // what the list is an answer to
  std::vector<int> levels_, qualities_;  // that the player has chosen; none: all
  NOT_REFLECTED SimpleScroller<AuctionItem> cells_;
  Tween maskTimer_;
};

struct MarketTradingHallUIComp : MarketListComp {
  Ref<ToggleGroup> bigToggleGroup;
  Ref<MarketKinds> kinds;
  Ref<Text> title_1, title_2;
  Ref<GUIIcon> topBgIcon, titleTypeIcon;
};

// The trading hall: what others offer, or what they look for.
class MarketTradingHallUI : public MarketListView<MarketTradingHallUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MarketTradingHallUI"; }
  std::string sortingLayerName() override { return "window"; }
  ShowType showType() override { return ShowType::list; }
  void onInit() override;
  void onHide() override;
  // One thing of the list lies above it; the list stays in sight.
  void shiftIn() override {}
  void shiftOut() override {}

  virtual void SetTradingHallType(kMarketTradingHallType type);
  // What it shows now: side and kind (2 for what is hot) name it.
  virtual void RefreshSuperList(int, int, const std::vector<MarketItem>& items, bool isMaintenancing) {
    Take(items, isMaintenancing);
  }

 protected:
  bool ShowAgain() override;
  Request_marketItemListData Wanted() const override;

 private:
  enum { kHot, kWeapons, kClothes, kOther, kThings };

  virtual void typeSelectedChange(int index);

  kMarketTradingHallType tradingHallType{};
  int _bigType = kHot;
  bool hasAllKinds_ = false;   // of its tab, as the player has chosen
  int curSortType[2][2] = {};  // by side, and for equipment and things
  int refreshTimer = 0;
};

// What the market has for a shelf or a hero's slot.
class MarketInventoryUIView : public MarketListView<MarketListComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MarketInventoryUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;

  virtual void GetItemLists(const std::vector<int>& typeidArray, int maxLevel, bool canChangeLevel,
                            int fromType);
  // Nothing happens when the player looks at something else. Under maintenance the server names nothing.
  virtual void RefreshSuperList(int side, int itemType, const std::vector<int>& kinds,
                                const std::vector<MarketItem>& items, bool isMaintenancing) {
    if (isMaintenancing || IsOn({side, itemType, kinds})) Take(items, isMaintenancing);
  }

 protected:
  Request_marketItemListData Wanted() const override;

 private:
  std::vector<int> mTypeidArray;
  int mMarketInventoryFromType = byShelf, sortPlace_ = int(EmarketItemSortType::Quality);
};

}  // namespace game
