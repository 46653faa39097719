#pragma once
#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/market/MarketWidgets.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"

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
struct AuctionItem : Holder {
  Ref<Button> selfBtn;
  Ref<WarePicture> ware;
  Ref<Text> itemNameTx, marketNumText, inventoryNumText, goldNumText, gemNumText;
  Ref<Node> grayMask, goldObj, gemObj, heldObj;
  std::function<void(const MarketItem&)> onClickHandler;

  void SetData(const MarketItem& item, kMarketTradingHallType side);
  void Awake() override;

 private:
  MarketItem item_;
};

// A list that the server is asked for again and again while somebody looks at it.
struct MarketListComp : Holder {
  Ref<Button> closeBtn;
  Ref<ListView> superList;
  Ref<Text> tx_nothingTip;
  Ref<ScreenPanel> levelScreen, qualityScreen;
  Ref<SortButton> sort;
  Ref<Animator> uiAnimator;
};

// The kind of window that such a list has.
template <class T>
class MarketListView : public PopupView<T> {
  SCRIPTED
 public:
  // Asks for what it shows. Until the answer comes the player sees what is known of it.
  virtual void TimingRefreshMethod(bool toSever) {
    ShowList();
    Trigger(GameEventType::MarketCompEvent::MARKET_MARKETITEMLIST_REFRESH, Wanted(), toSever);
  }
  // Nothing happens when the page is another one.
  virtual void RefreshSuperList(const MarketPage& page, const std::vector<MarketItem>& items,
                                bool isMaintenancing) {
    Request_marketItemListData wanted = Wanted();
    if (page != MarketPage{wanted.buyOrSell, wanted.itemType, wanted.subTypes, wanted.isHot == 1}) return;
    curMarketList = items;
    known_ = wanted;
    this->contentPane->tx_nothingTip->text = LocalText(isMaintenancing ? "市场正在维护中..." : "已空！");
    ShowList();
  }

  void onHide() override {
    PopupView<T>::onHide();
    levels_.clear();
    qualities_.clear();
    known_ = {};
  }

 protected:
  virtual Request_marketItemListData Wanted() const = 0;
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
};

struct MarketTradingHallUIComp : MarketListComp {
  Ref<ToggleGroup> bigToggleGroup;
  Ref<MarketKinds> kinds;
  Ref<Text> title_1, title_2;
  Ref<GUIIcon> topBgIcon;
};

// The trading hall: what others offer, or what they look for.
class MarketTradingHallUI : public MarketListView<MarketTradingHallUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::MarketTradingHallUI; }
  std::string sortingLayerName() override { return "window"; }
  ShowType showType() override { return ShowType::list; }
  void onInit() override;
  void onHide() override;
  // One thing of the list lies above it; the list stays in sight.
  void shiftIn() override {}
  void shiftOut() override {}

  virtual void SetTradingHallType(kMarketTradingHallType type);

 protected:
  bool ShowAgain() override;
  Request_marketItemListData Wanted() const override;

 private:
  enum { kHot, kWeapons, kClothes, kOther, kThings };

  virtual void typeSelectedChange(int index);

  kMarketTradingHallType tradingHallType{};
  int _bigType = kHot;
  int curSortType[2][2] = {};  // by side, and for equipment and things
  int refreshTimer = 0;
};

// What the market has for a shelf or a hero's slot.
class MarketInventoryUIView : public MarketListView<MarketListComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::MarketInventoryUI; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;

  virtual void GetItemLists(const std::vector<int>& typeidArray, int maxLevel, bool canChangeLevel,
                            int fromType);

 protected:
  Request_marketItemListData Wanted() const override;

 private:
  enum { byShelf, byHeroWearEquip };

  std::vector<int> mTypeidArray;
  int mMarketInventoryFromType = byShelf, sortPlace_ = int(EmarketItemSortType::Quality);
};

struct MarketItemInfoComp : Holder {
  Ref<Button> closeBtn, infoBtn, goldBtn, gemBtn;
  Ref<WarePicture> ware;
  Ref<Text> titleText, itemNameText, inventoryNumText, marketNumText, goldLowPriceText;
  Ref<Text> goldTip, gemTip, goldPriceText, gemPriceText;
  Ref<Node> goldCanClickObj, goldProcessingObj, gemCanClickObj, gemProcessingObj, gemAffirmObj;
  Ref<Animator> uiAnimator;
};

// One thing on the market, to be bought or sold piece by piece.
class MarketItemInfoUI : public PopupView<MarketItemInfoComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::MarketItemInfoUI; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override;

  virtual void SetData(const MarketItem& item, kMarketTradingHallType hallType);
  // Somebody needs so many of it all in all; of equipment the id is that of a quality row.
  virtual void SetRequiredData(int itemType, int equipIdOrItemId, int needNum);
  // What it costs now. Figures of something else do not count.
  virtual void AskForFigures();
  virtual void TakeFigures(const MarketItem& item);
  // How a deal has ended, and what is left.
  virtual void refreshCallBackMethod(const MarketItem& marketItem, kMarketTradingHallType hallType,
                                     int reason);

 protected:
  bool ShowAgain() override;

 private:
  virtual void setInfo();
  virtual void onBtnClick(int moneyType, int costMoney);
  virtual void setBtnRefreshAni(bool isInDealing);
  // Tells why not.
  virtual bool CanDeal(int moneyType) const;

  MarketItem _item;
  kMarketTradingHallType _hallType{};
  int _needNum = 0;  // 0: nobody needs it
  bool isWaiting_ = false;
  Tween askAgain_;
};

}  // namespace game
