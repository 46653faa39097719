#pragma once
#include "client/config/StoreConfig.h"
#include "client/config/TaskConfig.h"
#include "client/messages/Refused.h"

// What client and server agree on about offers.
namespace game {

// Packs are sold anew each Monday of the server's clock.
constexpr int kWeekSeconds = 7 * 24 * 3600, kFirstMonday = 4 * 24 * 3600;  // 1970 began with a Thursday
constexpr int WeekOf(int64_t time) { return int((time - kFirstMonday) / kWeekSeconds); }
// When the one after this begins.
constexpr int64_t NextWeek(int64_t now) { return kFirstMonday + int64_t(WeekOf(now) + 1) * kWeekSeconds; }

// One box of the daily tasks opens to VIPs only; `card` is null for others.
inline bool IsBoxFor(const ActiveTaskConfig& box, const VipLevelConfigData* card) {
  return !box.vip_on || (card && card->OpensLastTaskBox());
}

// The price in the smallest coin.
inline int CentsOf(const GamePayPricecConfig& price) {
  return int(std::lround(ToNumber<double>(price.money).value_or(0) * 100));
}

// The server does not sell anything.
constexpr Refused kTillClosed{202};

// Receipts of a shop that only pretends: this, and the order.
constexpr std::string_view kPretended = "test:";

}  // namespace game
