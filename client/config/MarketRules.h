#pragma once
#include <array>
#include <cmath>

#include "client/config/EquipConfig.h"
#include "client/config/ItemConfig.h"
#include "client/core/StaticConstants.h"

namespace game {

// The rules of the market that client and server share.

// What a listing of the player is for. What he asks for on behalf of his union is a request like any other.
enum class kMarketItemType { selfSell, selfBuy, UnionBuy };
// The sides of the trading hall. They are numbered the other way round: see SideOf.
enum class kMarketTradingHallType { selfBuy, selfSell };
// On which side of the hall others find such a listing.
constexpr kMarketTradingHallType SideOf(kMarketItemType listing) {
  return listing == kMarketItemType::selfSell ? kMarketTradingHallType::selfBuy
                                              : kMarketTradingHallType::selfSell;
}

enum MarketMoney { kMarketGold, kMarketGems };
enum MarketKind { kMarketEquipment, kMarketItem };
// Who looks into the hall for something: a shelf, or a hero.
enum MarketInventoryFromType { byShelf, byHeroWearEquip };
// How a deal in the hall has ended.
enum class MarketOutcome { Done = 1, Failed = 0, OtherPrice = -1, Gone = -2, Own = -3 };

// Weapons, clothes and all else, in the order of their tabs: EquipSubType.
inline const std::array<std::vector<int>, 3> kEquipmentKinds{
    {{1, 2, 3, 4, 5, 8, 6, 7}, {9, 10, 11, 12, 13, 14, 15, 16, 17}, {18, 19, 20, 21, 22, 23}}};

// The payload of a deal says which hero gets the piece, and in which slot.
struct PieceForHero {
  int hero = 0, slot = 0;

  std::string ToPayload() const { return Concat("1|", hero, "|", slot); }
  static std::optional<PieceForHero> Read(std::string_view payload) {
    std::vector<std::string_view> parts = Split(payload, '|');
    if (parts.size() != 3 || parts[0] != "1") return {};
    auto hero = ToNumber<int>(parts[1]), slot = ToNumber<int>(parts[2]);
    return hero && slot ? std::optional(PieceForHero{*hero, *slot}) : std::nullopt;
  }
};

// Beside equipment: what making needs of journeys, and boxes. What has no price is not traded.
inline bool IsTraded(const itemConfig& item) {
  return item.low_price_m > 0 &&
         (item.type == int(ItemType::TaskMaterial) || item.type == int(ItemType::Box));
}
// What one piece is worth there.
inline int UsualPrice(const EquipQualityConfig& piece, int money) {
  return money == kMarketGold ? piece.auction_price : piece.price_diamond;
}
inline int UsualPrice(const itemConfig& item, int money) {
  return money == kMarketGold ? item.low_price_m : item.low_price_d;
}
// How many more of it somebody can keep whose store holds so many of one material.
inline int64_t RoomFor(const itemConfig& item, int64_t held, int64_t pileLimit) {
  return (item.type == int(ItemType::TaskMaterial) ? pileLimit : item.amount_cap) - held;
}

// What the owner of a listing gets for one piece, or pays for it.
inline int64_t AfterTax(kMarketItemType listing, int money, int timeIndex, int64_t unitPrice) {
  int64_t rest = 100 - std::lround(StaticConstants::time_taxRates[money][size_t(timeIndex)] * 100);
  return listing == kMarketItemType::selfSell ? unitPrice * rest / 100 : (unitPrice * 100 + rest - 1) / rest;
}

// Between which prices one piece can be listed.
struct MarketPrices {
  int64_t least = 0, most = 0;
};
constexpr MarketPrices PricesInGold(int64_t usual) { return {(usual + 4) / 5 + 1, usual * 10}; }
constexpr MarketPrices PricesInGems(int64_t most) {
  return {StaticConstants::lowestGemPrice, std::max<int64_t>(StaticConstants::lowestGemPrice, most)};
}

// The most gems for a piece, by what a plain one of its drawing is worth on the market.
inline int MostGemsFor(int plainPrice, int quality) {
  float base = plainPrice <= 200 ? 10 : 15;
  if (plainPrice > 2000) base = 5 * std::trunc(std::log2(std::ceil(plainPrice / 1000.0))) + 10;
  return int(std::floor(base * (StaticConstants::qualityGemCoefficient(quality) * 5)));
}

}  // namespace game
