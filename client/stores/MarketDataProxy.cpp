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
      default:
        return {0, -value, -level, -quality};
    }
  }
};

template <class Thing>
void PutInOrder(std::vector<Thing>& list, Sort sort, const std::function<Rank(const Thing&)>& rankOf) {
  std::vector<std::pair<Rank::Order, Thing>> ranked;
  for (Thing& thing : list) ranked.emplace_back(rankOf(thing).By(sort), std::move(thing));
  std::ranges::stable_sort(ranked, {}, &std::pair<Rank::Order, Thing>::first);
  for (size_t i = 0; i < list.size(); ++i) list[i] = std::move(ranked[i].second);
}

bool IsAny(Sort sort, std::initializer_list<Sort> sorts) { return std::ranges::count(sorts, sort); }

int Limit(Par parameter, kMarketItemType type) {
  return int(WorldPar(parameter)) + marketFacts.unionBonus(type);
}

}  // namespace

// ---- Things

MarketWare::MarketWare(int type, int id, int quality) : itemType(type), itemId(id), itemQuality(quality) {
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
  return equipConfig  ? game::UsualPrice(*equipConfig->equipQualityConfig, money)
         : itemConfig ? game::UsualPrice(*itemConfig, money)
                      : 0;
}
int64_t MarketWare::Held() const {
  if (IsEquip()) return ItemBagProxy::inst()->getEquipNumber(itemId, itemQuality);
  auto item = ItemBagProxy::inst()->GetItem(itemId);
  return item ? std::max<int64_t>(0, item->count) : 0;
}

BoothItem::BoothItem(const BoothItemData& data)
    : MarketWare(data.itemType, data.itemId, data.itemQuality),
      boothField(data.boothFileId),
      remainNum(data.remainNum),
      marketType(data.marketType),
      moneyType(std::clamp(data.moneyType, int(kMarketGold), int(kMarketGems))),
      unitPrice(data.unitPrice),
      exchangeNum(data.exchangeNum),
      timeIndex(data.timeIndex),
      redPoint(data.exchangeNum > 0 || data.remainTime <= 0) {
  end.Set(data.remainTime);
  if (data.remainTime > 0)
    end.Then([] { Trigger(GameEventType::MarketCompEvent::MARKETBOOTH_REQUEST_DATA); });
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
  boothNum = data.Count;
  const Booths before = DropBooths();
  bool hasNews = false;
  for (const BoothItemData& one : data.saleList) {
    auto booth = std::make_shared<BoothItem>(one);
    if (!booth->IsKnown()) continue;
    boothList.push_back(booth);
    auto isSame = [&](auto& old) {
      return old->boothField == booth->boothField && old->redPoint && old->exchangeNum == booth->exchangeNum;
    };
    hasNews = hasNews || (booth->redPoint && std::ranges::none_of(before, isSame));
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
  constexpr Values kNames{"物品阶数-", "物品阶数+", "物品价值-", "物品价值+",
                          "稀有度",    "最近",      "类型",      "数量"};
  return LocalText("排序方式：{0}", {LocalText(kNames[int(sortType)])});
}

void MarketDataProxy::MyHoldingEquipListSort(ItemBagProxy::Equips& list, Sort sort) {
  PutInOrder<std::shared_ptr<EquipItem>>(list, sort, [](auto& stack) {
    const EquipDrawingsConfig& drawing = *stack->equipConfig->equipDrawingsConfig;
    return Rank{drawing.level,  stack->quality,   stack->sellPrice(),
                stack->getTime, drawing.sub_type, stack->count};
  });
}

void MarketDataProxy::EquipConfigListSort(EquipConfigManager::Drawings& list, Sort sort) {
  if (IsAny(sort, {Sort::Quality, Sort::Near})) return;
  PutInOrder<const EquipDrawingsConfig*>(list, sort, [](auto* drawing) {
    const EquipQualityConfig* plain = EquipConfigManager::inst()->GetEquipQualityConfig(drawing->id, 1);
    return Rank{drawing->level,
                1,
                plain ? plain->price_gold : 0,
                0,
                drawing->sub_type,
                ItemBagProxy::inst()->getEquipNumber(drawing->id, 1)};
  });
}

void MarketDataProxy::ItemListSort(ItemBagProxy::Items& list, Sort sort) {
  if (!IsAny(sort, {Sort::ValueDescending, Sort::ValueAscending, Sort::Num})) return;
  PutInOrder<std::shared_ptr<Item>>(
      list, sort, [](auto& item) { return Rank{1, 0, item->row->low_price_m, 0, 0, item->count}; });
}

void MarketDataProxy::MarketItemListSort(std::vector<MarketItem>& list, Sort sort) {
  PutInOrder<MarketItem>(list, sort, [](const MarketItem& item) {
    int type = item.equipConfig ? item.equipConfig->equipDrawingsConfig->sub_type : 0;
    return Rank{item.Level(), item.itemQuality, item.goldPrice, item.putawayTime, type, item.marketNum};
  });
}

}  // namespace game
