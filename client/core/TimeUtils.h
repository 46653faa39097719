#pragma once
#include <concepts>
#include <ctime>
#include <string>

#include "client/Client.h"

namespace game {

// Dates and durations as the player reads them. Seconds are whole numbers; one that is due shows as 1.
struct TimeUtils {
  static constexpr int MIN_SECS = 60, HOUR_SECS = 3600, FOUR_HOURS = 14400, SIX_HOURS = 21600,
                       EIGHT_HOURS = 28800, TEN_H_SECS = 36000, SIXTEEN_HOURS = 57600, DAY_SECS = 86400;

  // ---- The device's clock
  static int GetNowSeconds();
  static int GetTodayStartSecs();
  static std::tm getDateTimeBySecs(double secs);
  static std::string dateText(const std::tm& date);  // 25.12.2026, as the player's language writes it

  // ---- How long something takes
  // In its two largest units; a second one of 0 only when `zeroShow`.
  static std::string timeSpanStrip(int secs, bool zeroShow = false);
  // In two units too, as short as can be: for narrow places.
  static std::string timeSpanShort(int secs);
  static std::string timeSpan4Str(int secs);       // in all units
  static std::string timeTruncate2Str(int secs);   // in the largest alone
  static std::string pasttimeSpanStrip(int secs);  // ... ago
  static std::string timeSpan2Str(int secs);       // 05:30, hours and minutes or minutes and seconds
  static std::string timeSpan3Str(int secs);       // 01:05:30
  // Of a clock's hand that runs back over twelve hours.
  static float timeSpanAngle(int secs);
};

// ---- Numbers with the signs of the player's language

std::string Grouped(int64_t number);  // 1,234,567
std::string Grouped(double number);   // 1,234.5: at most three decimals
template <std::integral T>
std::string Grouped(T number) {
  return Grouped(int64_t(number));
}
std::string Ungrouped(const std::string& text);
std::string Percent(double number);  // 12.5%
// 0.99 $: `amount` is written with a point.
std::string Money(const std::string& currency, const std::string& amount);

struct AbbreviationUtility {
  // From 10,000 on shortened, in the units of the player's language: 12.3K, 1.2万.
  static std::string AbbreviateNumber(double number, int decimalPlaces = 1);
  static double RoundDown(double number, int decimalPlaces);
  static std::string PercentText(double number) { return Percent(number); }  // for scripts
};

}  // namespace game
