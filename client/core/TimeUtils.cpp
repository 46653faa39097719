#include "client/core/TimeUtils.h"

#include <cmath>
#include <limits>

#include "client/config/GameFacts.h"
#include "client/config/LanguageConfig.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

struct Unit {
  int seconds;
  const char *word, *ago;
};
constexpr Unit kUnits[] = {{TimeUtils::DAY_SECS, "天", "天前"},
                           {TimeUtils::HOUR_SECS, "时", "时前"},
                           {TimeUtils::MIN_SECS, "分", "分前"},
                           {1, "秒", "秒前"}};

// The largest unit that fits at least once.
const Unit* UnitOf(int secs) {
  const Unit* unit = kUnits;
  while (unit->seconds > 1 && secs < unit->seconds) ++unit;
  return unit;
}

std::string Part(int count, const char* word) { return ToText(count) + LocalText(word); }

std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + ToText(number); }

}  // namespace

// ---- The device's clock

int TimeUtils::GetNowSeconds() { return int(Clock::WallSeconds()); }

int TimeUtils::GetTodayStartSecs() {
  int now = GetNowSeconds();
  std::tm date = getDateTimeBySecs(now);
  return now - (date.tm_hour * HOUR_SECS + date.tm_min * MIN_SECS + date.tm_sec);
}

std::tm TimeUtils::getDateTimeBySecs(double secs) {
  time_t time = time_t(secs);
  std::tm date{};
  localtime_r(&time, &date);
  return date;
}

// ---- How long something takes

std::string TimeUtils::timeSpanStrip(int secs, bool zeroShow) {
  secs = std::max(1, secs);
  const Unit* unit = UnitOf(secs);
  std::string text = Part(secs / unit->seconds, unit->word);
  if (unit->seconds == 1) return text;
  int rest = secs % unit->seconds / unit[1].seconds;
  return rest || zeroShow ? text + Part(rest, unit[1].word) : text;
}

std::string TimeUtils::timeSpan4Str(int secs) {
  secs = std::max(1, secs);
  std::string text;
  for (const Unit* unit = UnitOf(secs); unit != std::end(kUnits); ++unit) {
    text += Part(secs / unit->seconds, unit->word);
    secs %= unit->seconds;
  }
  return text;
}

std::string TimeUtils::timeTruncate2Str(int secs) {
  secs = std::max(1, secs);
  const Unit* unit = UnitOf(secs);
  return Part(secs / unit->seconds, unit->word);
}

std::string TimeUtils::pasttimeSpanStrip(int secs) {
  secs = std::max(1, secs);
  const Unit* unit = UnitOf(secs);
  return Part(secs / unit->seconds, unit->ago);
}

std::string TimeUtils::timeSpan2Str(int secs) {
  secs = std::max(1, secs);
  if (secs >= HOUR_SECS && secs < DAY_SECS)
    return Concat(TwoDigits(secs / HOUR_SECS), ":", TwoDigits(secs % HOUR_SECS / MIN_SECS));
  if (secs >= MIN_SECS && secs < HOUR_SECS)
    return Concat(TwoDigits(secs / MIN_SECS), ":", TwoDigits(secs % MIN_SECS));
  return TwoDigits(secs);
}

std::string TimeUtils::timeSpan3Str(int secs) {
  secs = std::max(1, secs);
  return Concat(TwoDigits(secs / HOUR_SECS), ":", TwoDigits(secs % HOUR_SECS / MIN_SECS), ":",
                TwoDigits(secs % MIN_SECS));
}

float TimeUtils::timeSpanAngle(int secs) {
  constexpr int kDial = 12 * HOUR_SECS;
  return (1 - float(secs % kDial) / kDial) * 360;
}

// ---- Numbers

namespace {

// What a language writes between thousands and before decimals.
struct NumberSigns {
  const char *group = ",", *decimal = ".";
};

NumberSigns Signs() {
  switch (LanguageConfigManager::inst()->curType) {
    case LanguageType::GERMAN:
    case LanguageType::SPANISH:
    case LanguageType::PORTUGUESE:
      return {".", ","};
    case LanguageType::FRENCH:
      return {"\u00a0", ","};
    default:
      return {};
  }
}

}  // namespace

std::string Grouped(int64_t number) {
  std::string text = std::to_string(number);
  const char* sign = Signs().group;
  for (int at = int(text.size()) - 3; at > (number < 0); at -= 3) text.insert(size_t(at), sign);
  return text;
}

std::string Ungrouped(const std::string& text) { return Replace(text, Signs().group, ""); }

double AbbreviationUtility::RoundDown(double number, int decimalPlaces) {
  double power = std::pow(10, decimalPlaces);
  // 1.13 * 100 is a hair less than 113.
  constexpr double kHair = 4 * std::numeric_limits<double>::epsilon();
  return std::floor(number * power * (1 + kHair)) / power;
}

std::string AbbreviationUtility::AbbreviateNumber(double number, int decimalPlaces) {
  if (number < 10000) return Grouped(std::llround(number));
  using Size = std::pair<double, const char*>;
  static constexpr Size kLatin[] = {{1e15, "Q"}, {1e12, "T"}, {1e9, "B"}, {1e6, "M"}, {1e3, "K"}};
  static constexpr Size kAsian[] = {{1e12, "兆"}, {1e8, "亿"}, {1e4, "万"}};
  LanguageType language = LanguageConfigManager::inst()->curType;
  bool isAsian = language == LanguageType::SIMPLIFIED_CHINESE ||
                 language == LanguageType::TRADITIONAL_CHINESE || language == LanguageType::JAPANESE ||
                 language == LanguageType::KOREAN;
  // German has no short word for a thousand.
  if (language == LanguageType::GERMAN && number < 1e6) return Grouped(int64_t(number));
  for (auto& [size, word] : isAsian ? std::span<const Size>(kAsian) : std::span<const Size>(kLatin)) {
    if (number < size) continue;
    std::string text = ToText(RoundDown(number / size, decimalPlaces));
    if (size_t point = text.find('.'); point != text.npos) text.replace(point, 1, Signs().decimal);
    return text + LocalText(word);
  }
  return ToText(RoundDown(number, 0));
}

}  // namespace game
