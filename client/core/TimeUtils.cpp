/*
 * Turns the device's clock, lengths of time and numbers into text for the player. Durations in
 * words are cut up along one table of units and translated through LocalText, while clock-like
 * forms such as 01:05:30 are put together from plain digits. Numbers, money and dates take their
 * signs from a set chosen by the current language. That set is looked up anew at each call, so a
 * change of language shows in the next text that is made.
 */
#include "client/core/TimeUtils.h"

#include <cmath>
#include <ctime>
#include <fstream>
#include <limits>

#include "client/config/GameFacts.h"
#include "client/config/LanguageConfig.h"
#include "client/core/Logger.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

struct Unit {
  int seconds;
  const char* word;
};
// Must run from the largest unit down to 1 second: UnitOf stops at that last row, and whoever
// reads unit[1] first checks that it is not there yet.
constexpr Unit kUnits[] = {
    {TimeUtils::DAY_SECS, "天"}, {TimeUtils::HOUR_SECS, "时"}, {TimeUtils::MIN_SECS, "分"}, {1, "秒"}};

// The largest unit that fits at least once.
const Unit* UnitOf(int secs) {
  const Unit* unit = kUnits;
  while (unit->seconds > 1 && secs < unit->seconds) ++unit;
  return unit;
}

// In so many units from the largest on; each row of them is a text of its own, such as "{0}天{1}时".
std::string Span(int secs, int units, const char* suffix = "") {
  std::string source;
  std::vector<std::string> counts;
  // Zero and negative spans count as 1 second.
  secs = std::max(1, secs);
  // For 90000 seconds in two units, the first round takes 1 day and leaves 3600, the second takes
  // 1 hour, which gives "{0}天{1}时" with 1 and 1. A unit that comes to 0 stays in the text, and a
  // span that starts near the end of the table gets fewer units than asked.
  for (const Unit* unit = UnitOf(secs); unit != std::end(kUnits) && int(counts.size()) < units; ++unit) {
    source += Concat("{", counts.size(), "}", unit->word);
    counts.push_back(Grouped(secs / unit->seconds));
    secs %= unit->seconds;
  }
  // The suffix joins the source text before the lookup, so a translation can place it where its
  // language needs it.
  return LocalText(source + suffix, counts);
}

std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + ToText(number); }

std::tm LocalTime(double secs) {
  time_t time = time_t(secs);
  std::tm date{};
  localtime_r(&time, &date);
  return date;
}

std::string Written(const std::tm& date, const char* pattern) {
  // strftime returns 0 when the text and its closing zero do not fit in here, and the result is
  // then an empty string.
  char text[32];
  return std::string(text, std::strftime(text, sizeof text, pattern, &date));
}

std::string Now(const char* pattern) { return Written(LocalTime(TimeUtils::GetNowSeconds()), pattern); }

}  // namespace

// ---- The device's clock

int TimeUtils::GetNowSeconds() { return int(Clock::WallSeconds()); }

int TimeUtils::GetTodayStartSecs() {
  int now = GetNowSeconds();
  DateTime date = getDateTimeBySecs(now);
  return now - (date.hour * HOUR_SECS + date.minute * MIN_SECS + date.second);
}

int TimeUtils::GetTodayEndLeftSecs() { return GetTodayStartSecs() + DAY_SECS - GetNowSeconds(); }

bool TimeUtils::checkIsSameDay(int savedTime) {
  int start = GetTodayStartSecs();
  return savedTime > start && savedTime < start + DAY_SECS;
}

DateTime TimeUtils::getDateTimeBySecs(double secs) {
  std::tm date = LocalTime(secs);
  return {date.tm_year + 1900, date.tm_mon + 1, date.tm_mday, date.tm_hour, date.tm_min, date.tm_sec};
}

DateTime TimeUtils::getDateTimeByTimeZoneOffset(int zoneOffset, double secStamp) {
  int mine = int(LocalTime(GetNowSeconds()).tm_gmtoff / HOUR_SECS);
  return getDateTimeBySecs(secStamp + (mine - zoneOffset) * HOUR_SECS);
}

std::string TimeUtils::getDateTimeStr() { return Now("%Y-%m-%d %H:%M:%S"); }
std::string TimeUtils::GetTime_yyyyMMdd_HHmm() { return Now("%Y%m%d_%H%M"); }
std::string TimeUtils::GetTime_yyyyMMdd() { return Now("%Y%m%d"); }
std::string TimeUtils::GetTime_HHmmss() { return Now("%H:%M:%S"); }

void TimeUtils::PrintTimezones() {
  std::string names = "PrintTimezones:";
  std::ifstream zones("/usr/share/zoneinfo/tzdata.zi");
  for (std::string line; std::getline(zones, line);)
    if (line.starts_with("Z ")) names += Concat(Split(line, ' ')[1], "\n");
  Logger::Debug(names);
}

// ---- How long something takes

std::string TimeUtils::timeSpanStrip(int secs, bool zeroShow) {
  const Unit* unit = UnitOf(secs);
  // A second unit needs at least one whole one in the rest: 3661 leaves 61 and shows a minute,
  // 3659 leaves 59 and does not. Seconds are ruled out first, because unit[1] would lie past the
  // table.
  bool hasRest = unit->seconds > 1 && secs % unit->seconds >= unit[1].seconds;
  return Span(secs, hasRest || zeroShow ? 2 : 1);
}

std::string TimeUtils::timeSpanShort(int secs) {
  secs = std::max(1, secs);
  const Unit* unit = UnitOf(secs);
  std::string text = ToText(secs / unit->seconds) + LocalText(unit->word);
  // Unlike timeSpanStrip, this shows a second unit of 0 as well: 3600 reads as 1 hour and 0
  // minutes.
  if (unit->seconds > 1) text += ToText(secs % unit->seconds / unit[1].seconds) + LocalText(unit[1].word);
  return std::string(Trim(text));
}

std::string TimeUtils::timeSpan4Str(int secs) { return Span(secs, 4); }

std::string TimeUtils::timeTruncate2Str(int secs) { return Span(secs, 1); }

std::string TimeUtils::pasttimeSpanStrip(int secs) { return Span(secs, 1, "前"); }

std::string TimeUtils::timeSpan2Str(int secs) {
  secs = std::max(1, secs);
  // The same text can mean two things: 3900 gives 01:05 in hours and minutes, 65 gives 01:05 in
  // minutes and seconds.
  if (secs >= HOUR_SECS && secs < DAY_SECS)
    return Concat(TwoDigits(secs / HOUR_SECS), ":", TwoDigits(secs % HOUR_SECS / MIN_SECS));
  if (secs >= MIN_SECS && secs < HOUR_SECS)
    return Concat(TwoDigits(secs / MIN_SECS), ":", TwoDigits(secs % MIN_SECS));
  return TwoDigits(secs);
}

std::string TimeUtils::timeSpan3Str(int secs) {
  secs = std::max(1, secs);
  // Hours do not wrap at a day: 90000 gives 25:00:00.
  return Concat(TwoDigits(secs / HOUR_SECS), ":", TwoDigits(secs % HOUR_SECS / MIN_SECS), ":",
                TwoDigits(secs % MIN_SECS));
}

std::string TimeUtils::timeSpan(int secs) {
  if (secs < MIN_SECS) return "1'";
  std::string minutes = ToText(secs % HOUR_SECS / MIN_SECS) + "'";
  return secs >= HOUR_SECS ? ToText(secs / HOUR_SECS) + "\"" + minutes : minutes;
}

float TimeUtils::timeSpanAngle(int secs) {
  constexpr int kDial = 12 * HOUR_SECS;
  // Three hours are a quarter of the dial and give 270. Twelve hours give 360 again, just as 0
  // does.
  return (1 - float(secs % kDial) / kDial) * 360;
}

// ---- Numbers

namespace {

// How a language writes numbers, sums of money and dates.
struct Signs {
  // In `money`, {0} is the currency and {1} the amount. The signs are strings because a no-break
  // space takes two bytes in UTF-8.
  const char *group = ",", *decimal = ".", *percent = "%", *money = "{0}{1}", *date = "%Y-%m-%d";
};

Signs SignsOf(LanguageType language) {
  switch (language) {
    case LanguageType::ENGLISH:
      // Fields that are not named keep their defaults, so just the date differs.
      return {.date = "%-d %b %Y"};
    case LanguageType::JAPANESE:
      return {.date = "%Y/%m/%d"};
    case LanguageType::KOREAN:
      return {.date = "%Y.%m.%d"};
    case LanguageType::GERMAN:
      return {".", ",", "\u00a0%", "{1}\u00a0{0}", "%d.%m.%Y"};
    case LanguageType::SPANISH:
      return {".", ",", "\u00a0%", "{1}\u00a0{0}", "%d/%m/%Y"};
    case LanguageType::PORTUGUESE:
      return {".", ",", "%", "{0}\u00a0{1}", "%d/%m/%Y"};
    case LanguageType::FRENCH:
      return {"\u00a0", ",", "\u00a0%", "{1}\u00a0{0}", "%d/%m/%Y"};
    default:
      return {};
  }
}

Signs SignsNow() { return SignsOf(LanguageConfigManager::inst()->curType); }

// The text must not be grouped yet: in German, the group sign in 1.234 would turn into a decimal
// comma.
std::string WithDecimalSign(const std::string& text) { return Replace(text, ".", SignsNow().decimal); }

}  // namespace

std::string Grouped(int64_t number) {
  std::string text = std::to_string(number);
  const char* sign = SignsNow().group;
  // Going from right to left keeps the places still to come valid after an insertion. For negative
  // numbers the loop stops at 1, so that no sign follows the minus: -123456 gives -123,456.
  for (int at = int(text.size()) - 3; at > (number < 0); at -= 3) text.insert(size_t(at), sign);
  return text;
}

// Undoes Grouped only while the language is still the one that the text was written in.
std::string Ungrouped(const std::string& text) { return Replace(text, SignsNow().group, ""); }

std::string Grouped(double number) {
  // Rounding comes before the split, so that it carries into the whole part: 0.9996 becomes 1000
  // thousandths and reads 1. -0.0004 becomes 0 and loses its minus.
  auto thousandths = std::llround(std::abs(number) * 1000);
  std::string text = (number < 0 && thousandths ? "-" : "") + Grouped(thousandths / 1000);
  if (thousandths % 1000 == 0) return text;
  // For 1234.5 the rest is 500, written as 0.5; its leading 0 is dropped and the point replaced.
  return text + WithDecimalSign(ToText(double(thousandths % 1000) / 1000).substr(1));
}

std::string Percent(double number) { return Grouped(number) + SignsNow().percent; }

std::string Money(const std::string& currency, const std::string& amount) {
  return FillIn(SignsNow().money, {currency, WithDecimalSign(amount)});
}

std::string TimeUtils::dateText(const DateTime& date) {
  std::tm day{};
  // std::tm counts years from 1900 and months from 0.
  day.tm_year = date.year - 1900, day.tm_mon = date.month - 1, day.tm_mday = date.day;
  return Written(day, SignsNow().date);
}

double AbbreviationUtility::RoundDown(double number, int decimalPlaces) {
  double power = std::pow(10, decimalPlaces);
  // 1.13 * 100 is a hair less than 113.
  constexpr double kHair = 4 * std::numeric_limits<double>::epsilon();
  // The hair is a factor, so it grows with the number. Negative numbers move away from zero: -1.15
  // to one place gives -1.2.
  return std::floor(number * power * (1 + kHair)) / power;
}

std::string AbbreviationUtility::AbbreviateNumber(double number, int decimalPlaces) {
  // Negative numbers of any size end here too, and so stay unabbreviated.
  if (number < 10000) return Grouped(int64_t(std::llround(number)));
  using Size = std::pair<double, const char*>;
  static constexpr Size kLatin[] = {{1e15, "Q"}, {1e12, "T"}, {1e9, "B"}, {1e6, "M"}, {1e3, "K"}};
  static constexpr Size kAsian[] = {{1e12, "兆"}, {1e8, "亿"}, {1e4, "万"}};
  LanguageType language = LanguageConfigManager::inst()->curType;
  bool isAsian = language == LanguageType::SIMPLIFIED_CHINESE ||
                 language == LanguageType::TRADITIONAL_CHINESE || language == LanguageType::JAPANESE ||
                 language == LanguageType::KOREAN;
  // German has no short word for a thousand.
  if (language == LanguageType::GERMAN && number < 1e6) return Grouped(int64_t(number));
  // The first size that fits wins, so both tables must run from the largest down. 12345 gives
  // 12.345 and then 12.3K in English, 1.2345 and then 1.2万 in Chinese.
  for (auto& [size, word] : isAsian ? std::span<const Size>(kAsian) : std::span<const Size>(kLatin)) {
    if (number < size) continue;
    return WithDecimalSign(ToText(RoundDown(number / size, decimalPlaces))) + LocalText(word);
  }
  return ToText(RoundDown(number, 0));
}

}  // namespace game
