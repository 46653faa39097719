#pragma once
#include <concepts>
#include <string>

#include "client/Client.h"

namespace game {

// On the device's clock.
struct DateTime {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
};

// Dates and durations as the player reads them. Seconds are whole numbers; one that is due shows as 1.
struct TimeUtils {
  static constexpr int MIN_SECS = 60, HOUR_SECS = 3600, FOUR_HOURS = 14400, SIX_HOURS = 21600,
                       EIGHT_HOURS = 28800, TEN_H_SECS = 36000, SIXTEEN_HOURS = 57600, DAY_SECS = 86400;

  // ---- The device's clock
  static int GetNowSeconds();
  static int GetTodayStartSecs();
  static DateTime getDateTimeBySecs(double secs);
  static std::string dateText(const DateTime& date);  // 25.12.2026, as the player's language writes it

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

  // ---- For scripts
  static int GetTodayEndLeftSecs();
  static bool checkIsSameDay(int savedTime);
  // The date in a time zone that lies `zoneOffset` hours from universal time.
  static DateTime getDateTimeByTimeZoneOffset(int zoneOffset, double secStamp);
  static std::string getDateTimeStr();         // 2026-12-25 08:30:00
  static std::string GetTime_yyyyMMdd_HHmm();  // 20261225_0830
  static std::string GetTime_yyyyMMdd();
  static std::string GetTime_HHmmss();
  static std::string timeSpan(int secs);  // 5', or 2"30'
  // All time zones that the system knows, to the log.
  static void PrintTimezones();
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
