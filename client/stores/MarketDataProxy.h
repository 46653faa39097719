#pragma once
#include "client/config/MarketRules.h"
#include "client/core/IDataModelProx.h"
#include "client/core/Moment.h"
#include "client/messages/MarketMessages.h"
#include "client/stores/ItemBagProxy.h"
#include "engine/reflect/Property.h"

namespace game {

enum class EmarketItemSortType {
  LevelDescending,
  LevelAscending,
  ValueDescending,
  ValueAscending,
  Quality,
  Near,
  Type,
  Num,
  max
};

// A thing that is traded, as the market names it: equipment by its drawing and quality, anything else by its id.
struct MarketWare {
  int itemType = 0;  // MarketKind
  int itemId = 0, itemQuality = 1;
  const game::EquipConfig* equipConfig = nullptr;
  const game::itemConfig* itemConfig = nullptr;

  MarketWare() = default;
  MarketWare(int type, int id, int quality);

  bool IsKnown() const { return equipConfig || itemConfig; }
  bool IsEquip() const { return itemType == kMarketEquipment; }
  bool IsSame(const MarketWare& other) const {
    return itemType == other.itemType && itemId == other.itemId &&
           (!IsEquip() || itemQuality == other.itemQuality);
  }
  bool IsSuper() const { return IsEquip() && game::IsSuper(itemQuality); }
  int Level() const;
  std::string Name() const;
  std::string Atlas() const;
  std::string Icon() const;
  int UsualPrice(int money = kMarketGold) const;
  // How many the player has.
  int64_t Held() const;
};

// One of the player's own listings.
struct BoothItem : MarketWare {
  int boothField = 0;
  int remainNum = 0;   // pieces that are still to be traded
  int marketType = 0;  // kMarketItemType
  int moneyType = 0;   // MarketMoney
  int unitPrice = 0;
  int exchangeNum = 0;  // what waits to be collected: money of an offer, pieces of a request
  int timeIndex = 0;
  bool isOver = false;  // when the server told of it
  bool redPoint = false;
  Moment end;

  BoothItem() = default;
  explicit BoothItem(const BoothItemData& data) { Take(data); }
  PROPERTY int remainTime() const { return end.Left(); }
  bool IsOffer() const { return marketType == int(kMarketItemType::selfSell); }
  // Something is to be collected there, or nobody came in time.
  bool Waits() const { return exchangeNum > 0 || remainTime() <= 0; }
  void refreshRedPoint();

  // For scripts.
  PROPERTY int endTime() const { return end.Time(); }
  void SetInfo(int field, int type, int id, int quality, int remain, int side, int money, int price,
               int exchanged, int time, double seconds) {
    Take({field, type, id, quality, remain, side, money, exchanged, time, int(seconds), price});
  }

 private:
  void Take(const BoothItemData& data);
};

// What others offer or look for of one thing.
struct MarketItem : MarketWare {
  int putawayTime = 0, marketNum = 0, goldPrice = 0, gemPrice = 0;

  MarketItem() = default;
  explicit MarketItem(const SellOneItem& data);
  // For scripts.
  void SetInfo(double time, int type, int id, int quality, int count, int gold, int gems) {
    *this = MarketItem(SellOneItem{int(time), type, id, quality, count, gold, gems});
  }
};

// What a page of the hall shows.
struct Request_marketItemListData {
  int buyOrSell = 0, itemType = 0;  // kMarketTradingHallType, MarketKind
  std::vector<int> subTypes, levels, qualitys;
  int isHot = 0;
  bool operator==(const Request_marketItemListData&) const = default;
};
struct Request_marketItemData {
  int buyOrSell = 0, itemType = 0, itemId = 0, itemQuality = 0;

  Request_marketItemData() = default;
  Request_marketItemData(kMarketTradingHallType side, const MarketWare& ware)
      : buyOrSell(int(side)), itemType(ware.itemType), itemId(ware.itemId), itemQuality(ware.itemQuality) {}
};
struct Request_submitBoothItemData {
  int itemType = 0, itemId = 0, itemQuality = 0, itemNum = 0;
  int buyOrSell = 0, moneyType = 0, unitPrice = 0, timeIndex = 0;  // kMarketItemType
};
struct ToSubmitMarketItemData {
  kMarketItemType marketType{};
  int itemType = 0, itemId = 0, itemQuality = 0;
  bool isSuper = false;
};

// What the market asks of features that may not be there yet.
struct MarketFacts {
  // Pieces that a listing may hold more, by the union's science.
  std::function<int(kMarketItemType type)> unionBonus = [](kMarketItemType) { return 0; };
  // Whether gems may be used there: an achievement opens them.
  std::function<bool()> mayUseGems = [] { return true; };
};
inline MarketFacts marketFacts;

// The player's booths, and the orders of all lists of the market.
class MarketDataProxy : public TSingletonHotfix<MarketDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Booths = std::vector<std::shared_ptr<BoothItem>>;

  void Init() override {}
  void Clear() override;

  int boothNum = 0;
  Booths boothList;           // in the server's order
  bool redPointShow = false;  // something waits at the booths
  // For whom the next piece is bought: a PieceForHero.
  std::string Payload;

  // Replaces all booths. Whoever shows them hears of it. True when something waits at one of them that did not before.
  virtual bool SetBooths(const Response_Market_BoothData& data);
  virtual void SetRedPoint(bool isShown);
  Signal<> onBooths, onRedPoint;

  // How many pieces one listing may hold.
  virtual int GetSubmitEquipLimit(kMarketItemType type) const;
  virtual int GetSubmittMaterialLimit(kMarketItemType type) const;

  static std::string GetSortText(EmarketItemSortType sortType);
  static void MyHoldingEquipListSort(ItemBagProxy::Equips& list, EmarketItemSortType sortType);
  static void EquipConfigListSort(EquipConfigManager::Drawings& list, EmarketItemSortType sortType);
  static void ItemListSort(ItemBagProxy::Items& list, EmarketItemSortType sortType);
  static void MarketItemListSort(std::vector<MarketItem>& list, EmarketItemSortType sortType);

  // ---- For scripts: below 0 when the first one comes first. A direction turns its own order only, not that of ties.
  using Stack = std::shared_ptr<EquipItem>;
  using Thing = std::shared_ptr<Item>;
  using Drawing = const EquipDrawingsConfig*;
  static int CompareByLevel(const Stack& c1, const Stack& c2, bool isAscending);
  static int CompareByLevel(Drawing c1, Drawing c2, bool isAscending);
  static int CompareByLevel(const MarketItem& c1, const MarketItem& c2, bool isAscending);
  static int CompareByValue(const Stack& c1, const Stack& c2, bool isAscending);
  static int CompareByValue(Drawing c1, Drawing c2, bool isAscending);
  static int CompareByValue(const Thing& c1, const Thing& c2, bool isAscending);
  static int CompareByValue(const MarketItem& c1, const MarketItem& c2, bool isAscending);
  static int CompareByQualiy(const Stack& c1, const Stack& c2);
  static int CompareByQualiy(const MarketItem& c1, const MarketItem& c2);
  static int CompareByType(const Stack& c1, const Stack& c2);
  static int CompareByType(Drawing c1, Drawing c2);
  static int CompareByType(const MarketItem& c1, const MarketItem& c2);
  static int CompareByNum(const Stack& c1, const Stack& c2);
  static int CompareByNum(Drawing c1, Drawing c2);
  static int CompareByNum(const Thing& c1, const Thing& c2);
  static int CompareByNum(const MarketItem& c1, const MarketItem& c2);

 private:
  virtual Booths DropBooths();
};

}  // namespace game
