/*
 * Holds the player's own listings as the server last sent them, and puts the market's lists in
 * order. SetBooths replaces the listings, compares them with the former ones and reports whether
 * something new waits; a running listing asks for fresh data when its time ends. For sorting, each
 * kind of thing becomes a Rank, and Rank::By makes a tuple of it, so list sorts and script
 * comparisons share the same rules.
 */
#include "client/stores/MarketDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"

namespace game {
namespace {

using Sort = EmarketItemSortType;

// By what a thing is put in order.
struct Rank {
  int level = 0, quality = 0;
  int64_t value = 0;
  int time = 0, type = 0;
  int64_t count = 0;

  // Those that come first are the smaller ones.
  using Order = std::tuple<int64_t, int64_t, int64_t, int64_t>;
  // Descending fields are negated, so a plain ascending comparison puts the largest first: levels
  // 5 and 3 become -5 and -3, and 5 leads. Level ties go to the higher quality, then the higher
  // value, in both directions. The first slot is 0 except for Type and Num, which use four keys.
  Order By(Sort sort) const {
    switch (sort) {
      case Sort::LevelDescending:
        return {0, -level, -quality, -value};
      case Sort::LevelAscending:
        return {0, level, -quality, -value};
      case Sort::ValueAscending:
        return {0, value, -level, -quality};
      case Sort::Quality:
        return {0, -quality, -value, -level};
      case Sort::Near:
        return {0, -time, 0, 0};
      case Sort::Type:
        return {type, -value, -level, -quality};
      case Sort::Num:
        return {-count, -value, -level, -quality};
      // ValueDescending lands here. So would max, but PutInOrder returns before asking for it.
      default:
        return {0, -value, -level, -quality};
    }
  }
};

Rank RankOf(const std::shared_ptr<EquipItem>& stack) {
  const EquipDrawingsConfig& drawing = *stack->equipConfig->equipDrawingsConfig;
  return {drawing.level, stack->quality, stack->sellPrice(), stack->getTime, drawing.sub_type, stack->count};
}
// A drawing is ranked as its piece of quality 1: the price of that, or 0 when the table has none,
// and the number of those the player holds.
Rank RankOf(const EquipDrawingsConfig* drawing) {
  const EquipQualityConfig* plain = EquipConfigManager::inst()->GetEquipQualityConfig(drawing->id, 1);
  return {drawing->level,
          1,
          plain ? plain->price_gold : 0,
          0,
          drawing->sub_type,
          ItemBagProxy::inst()->getEquipNumber(drawing->id, 1)};
}
Rank RankOf(const std::shared_ptr<Item>& item) { return {1, 0, item->row->low_price_m, 0, 0, item->count}; }
// Anything but equipment gets type 0. The gold price serves as the value; gemPrice plays no part.
Rank RankOf(const MarketItem& item) {
  int type = item.equipConfig ? item.equipConfig->equipDrawingsConfig->sub_type : 0;
  return {item.Level(), item.itemQuality, item.goldPrice, item.putawayTime, type, item.marketNum};
}

template <class Thing>
int Compare(const Thing& c1, const Thing& c2, Sort sort) {
  Rank::Order first = RankOf(c1).By(sort), second = RankOf(c2).By(sort);
  return first < second ? -1 : first > second;
}

// With max the list stays as it came. The sort is stable, so things that tie on all keys do not
// change places.
template <class Thing>
void PutInOrder(std::vector<Thing>& list, Sort sort) {
  if (sort == Sort::max) return;
  std::ranges::stable_sort(list,
                           [sort](const Thing& c1, const Thing& c2) { return Compare(c1, c2, sort) < 0; });
}

bool IsAny(Sort sort, std::initializer_list<Sort> sorts) { return std::ranges::count(sorts, sort); }

// The parameter's fraction is cut off before the bonus is added: 10 and a bonus of 5 give 15.
int Limit(Par parameter, kMarketItemType type) {
  return int(WorldPar(parameter)) + marketFacts.unionBonus(type);
}

}  // namespace

// ---- Things

MarketWare::MarketWare(int type, int id, int quality) : itemType(type), itemId(id), itemQuality(quality) {
  // One of the two configs is looked up, by itemType; the other stays null. When the table lacks
  // the thing both are null, which IsKnown reports and the getters below answer with empty text,
  // price 0 or level 1.
  if (IsEquip())
    equipConfig = EquipConfigManager::inst()->GetEquipInfoConfig(id, quality);
  else
    itemConfig = ItemconfigManager::inst()->GetConfig(id);
}

int MarketWare::Level() const { return equipConfig ? equipConfig->equipDrawingsConfig->level : 1; }
std::string MarketWare::Name() const {
  return equipConfig ? equipConfig->name() : itemConfig ? LocalText(itemConfig->name) : "";
}
std::string MarketWare::Atlas() const {
  return equipConfig ? equipConfig->equipDrawingsConfig->atlas : itemConfig ? itemConfig->atlas : "";
}
std::string MarketWare::Icon() const {
  return equipConfig ? equipConfig->equipDrawingsConfig->icon : itemConfig ? itemConfig->icon : "";
}
int MarketWare::UsualPrice(int money) const {
  // The game:: prefix is needed, since the member of the same name hides the free functions.
  return equipConfig  ? game::UsualPrice(*equipConfig->equipQualityConfig, money)
         : itemConfig ? game::UsualPrice(*itemConfig, money)
                      : 0;
}
int64_t MarketWare::Held() const {
  if (IsEquip()) return ItemBagProxy::inst()->getEquipNumber(itemId, itemQuality);
  auto item = ItemBagProxy::inst()->GetItem(itemId);
  return item ? std::max<int64_t>(0, item->count) : 0;
}

void BoothItem::Take(const BoothItemData& data) {
  // Assigns the base part alone, which looks up the configs anew; BoothItem's own fields are
  // filled below.
  static_cast<MarketWare&>(*this) = {data.itemType, data.itemId, data.itemQuality};
  boothField = data.boothFileId;
  remainNum = data.remainNum;
  marketType = data.marketType;
  moneyType = std::clamp(data.moneyType, int(kMarketGold), int(kMarketGems));
  unitPrice = data.unitPrice;
  exchangeNum = data.exchangeNum;
  timeIndex = data.timeIndex;
  isOver = data.remainTime <= 0;
  end.Set(data.remainTime);
  // Waits reads exchangeNum and end, so both must be set before this.
  refreshRedPoint();
  if (data.remainTime > 0)
    end.Then([] { Trigger(GameEventType::MarketCompEvent::MARKETBOOTH_REQUEST_DATA); });
}

void BoothItem::refreshRedPoint() {
  // While redPointShow is off the booth keeps its flag, which is false in a new one.
  if (MarketDataProxy::inst()->redPointShow) redPoint = Waits();
}

MarketItem::MarketItem(const SellOneItem& data)
    : MarketWare(data.itemType, data.itemId, data.itemQuality),
      putawayTime(data.putAwayTime),
      marketNum(data.marketNum),
      goldPrice(data.goldPrice),
      gemPrice(data.gemPrice) {}

// ---- The store

// A closed window may still hold one of them, which must not ask for the booths any more.
MarketDataProxy::Booths MarketDataProxy::DropBooths() {
  for (auto& booth : boothList) booth->end.Clear();
  // Leaves the member empty and hands over the old list, which SetBooths compares with the new
  // one.
  return std::exchange(boothList, {});
}

// The next player on this device begins with nothing.
void MarketDataProxy::Clear() {
  boothNum = 0;
  DropBooths();
  Payload.clear();
  SetRedPoint(false);
}

bool MarketDataProxy::SetBooths(const Response_Market_BoothData& data) {
  // The server's own number, not the size of boothList, which leaves out unknown goods.
  boothNum = data.Count;
  const Booths before = DropBooths();
  bool hasNews = false;
  for (const BoothItemData& one : data.saleList) {
    auto booth = std::make_shared<BoothItem>(one);
    if (!booth->IsKnown()) continue;
    boothList.push_back(booth);
    // A waiting booth is no news when it waited before with the same amount: 50 then and 50 now is
    // known, 50 then and 80 now is not. With 0 both times it has run out, which is known just if
    // the old one was already over when told. isOver is asked, not Waits, because DropBooths has
    // cleared the old clocks.
    auto isKnown = [&](auto& old) {
      return old->boothField == booth->boothField && old->exchangeNum == booth->exchangeNum &&
             (old->exchangeNum || old->isOver);
    };
    hasNews = hasNews || (booth->Waits() && std::ranges::none_of(before, isKnown));
  }
  onBooths.Fire();
  return hasNews;
}

void MarketDataProxy::SetRedPoint(bool isShown) {
  redPointShow = isShown;
  onRedPoint.Fire();
}

int MarketDataProxy::GetSubmitEquipLimit(kMarketItemType type) const {
  return Limit(Par::MostPiecesOffered, type);
}
int MarketDataProxy::GetSubmittMaterialLimit(kMarketItemType type) const {
  return Limit(Par::MostMaterialsOffered, type);
}

// ---- Orders

std::string MarketDataProxy::GetSortText(EmarketItemSortType sortType) {
  // Indexed by the enum's value, so names and enum must keep the same order; max has no name here.
  constexpr Values kNames{"物品阶数-", "物品阶数+", "物品价值-", "物品价值+",
                          "稀有度",    "最近",      "类型",      "数量"};
  return LocalText("排序方式：{0}", {LocalText(kNames[int(sortType)])});
}

void MarketDataProxy::MyHoldingEquipListSort(ItemBagProxy::Equips& list, Sort sort) {
  PutInOrder(list, sort);
}

void MarketDataProxy::EquipConfigListSort(EquipConfigManager::Drawings& list, Sort sort) {
  // Drawings all rank with quality 1 and time 0, so neither of these orders could tell them apart
  // by its own key.
  if (!IsAny(sort, {Sort::Quality, Sort::Near})) PutInOrder(list, sort);
}

void MarketDataProxy::ItemListSort(ItemBagProxy::Items& list, Sort sort) {
  // Items share one level, quality, time and type in their Rank, so orders by those leave the list
  // alone.
  if (IsAny(sort, {Sort::ValueDescending, Sort::ValueAscending, Sort::Num})) PutInOrder(list, sort);
}

void MarketDataProxy::MarketItemListSort(std::vector<MarketItem>& list, Sort sort) { PutInOrder(list, sort); }

// Levels 2 and 5 give -1 when ascending and 1 when descending.
int MarketDataProxy::CompareByLevel(const Stack& c1, const Stack& c2, bool isAscending) {
  return Compare(c1, c2, isAscending ? Sort::LevelAscending : Sort::LevelDescending);
}
int MarketDataProxy::CompareByLevel(Drawing c1, Drawing c2, bool isAscending) {
  return Compare(c1, c2, isAscending ? Sort::LevelAscending : Sort::LevelDescending);
}
int MarketDataProxy::CompareByLevel(const MarketItem& c1, const MarketItem& c2, bool isAscending) {
  return Compare(c1, c2, isAscending ? Sort::LevelAscending : Sort::LevelDescending);
}
int MarketDataProxy::CompareByValue(const Stack& c1, const Stack& c2, bool isAscending) {
  return Compare(c1, c2, isAscending ? Sort::ValueAscending : Sort::ValueDescending);
}
int MarketDataProxy::CompareByValue(Drawing c1, Drawing c2, bool isAscending) {
  return Compare(c1, c2, isAscending ? Sort::ValueAscending : Sort::ValueDescending);
}
int MarketDataProxy::CompareByValue(const Thing& c1, const Thing& c2, bool isAscending) {
  return Compare(c1, c2, isAscending ? Sort::ValueAscending : Sort::ValueDescending);
}
int MarketDataProxy::CompareByValue(const MarketItem& c1, const MarketItem& c2, bool isAscending) {
  return Compare(c1, c2, isAscending ? Sort::ValueAscending : Sort::ValueDescending);
}
int MarketDataProxy::CompareByQualiy(const Stack& c1, const Stack& c2) {
  return Compare(c1, c2, Sort::Quality);
}
int MarketDataProxy::CompareByQualiy(const MarketItem& c1, const MarketItem& c2) {
  return Compare(c1, c2, Sort::Quality);
}
// The lower type number comes first; within a type the higher value does.
int MarketDataProxy::CompareByType(const Stack& c1, const Stack& c2) { return Compare(c1, c2, Sort::Type); }
int MarketDataProxy::CompareByType(Drawing c1, Drawing c2) { return Compare(c1, c2, Sort::Type); }
int MarketDataProxy::CompareByType(const MarketItem& c1, const MarketItem& c2) {
  return Compare(c1, c2, Sort::Type);
}
int MarketDataProxy::CompareByNum(const Stack& c1, const Stack& c2) { return Compare(c1, c2, Sort::Num); }
int MarketDataProxy::CompareByNum(Drawing c1, Drawing c2) { return Compare(c1, c2, Sort::Num); }
int MarketDataProxy::CompareByNum(const Thing& c1, const Thing& c2) { return Compare(c1, c2, Sort::Num); }
int MarketDataProxy::CompareByNum(const MarketItem& c1, const MarketItem& c2) {
  return Compare(c1, c2, Sort::Num);
}

}  // namespace game
