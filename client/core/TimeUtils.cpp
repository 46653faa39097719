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
  const char* word;
};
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
  secs = std::max(1, secs);
  for (const Unit* unit = UnitOf(secs); unit != std::end(kUnits) && int(counts.size()) < units; ++unit) {
    source += Concat("{", counts.size(), "}", unit->word);
    counts.push_back(Grouped(secs / unit->seconds));
    secs %= unit->seconds;
  }
  return LocalText(source + suffix, counts);
}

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
  const Unit* unit = UnitOf(secs);
  bool hasRest = unit->seconds > 1 && secs % unit->seconds >= unit[1].seconds;
  return Span(secs, hasRest || zeroShow ? 2 : 1);
}

std::string TimeUtils::timeSpanShort(int secs) {
  secs = std::max(1, secs);
  const Unit* unit = UnitOf(secs);
  std::string text = ToText(secs / unit->seconds) + LocalText(unit->word);
  if (unit->seconds > 1) text += ToText(secs % unit->seconds / unit[1].seconds) + LocalText(unit[1].word);
  return std::string(Trim(text));
}

std::string TimeUtils::timeSpan4Str(int secs) { return Span(secs, 4); }

std::string TimeUtils::timeTruncate2Str(int secs) { return Span(secs, 1); }

std::string TimeUtils::pasttimeSpanStrip(int secs) { return Span(secs, 1, "前"); }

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

// How a language writes numbers, sums of money and dates.
struct Signs {
  const char *group = ",", *decimal = ".", *percent = "%", *money = "{0}{1}", *date = "%Y-%m-%d";
};

Signs SignsOf(LanguageType language) {
  switch (language) {
    case LanguageType::ENGLISH:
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

std::string WithDecimalSign(const std::string& text) { return Replace(text, ".", SignsNow().decimal); }

}  // namespace

std::string Grouped(int64_t number) {
  std::string text = std::to_string(number);
  const char* sign = SignsNow().group;
  for (int at = int(text.size()) - 3; at > (number < 0); at -= 3) text.insert(size_t(at), sign);
  return text;
}

std::string Ungrouped(const std::string& text) { return Replace(text, SignsNow().group, ""); }

std::string Grouped(double number) {
  auto thousandths = std::llround(std::abs(number) * 1000);
  std::string text = (number < 0 && thousandths ? "-" : "") + Grouped(thousandths / 1000);
  if (thousandths % 1000 == 0) return text;
  return text + WithDecimalSign(ToText(double(thousandths % 1000) / 1000).substr(1));
}

std::string Percent(double number) { return Grouped(number) + SignsNow().percent; }

std::string Money(const std::string& currency, const std::string& amount) {
  return FillIn(SignsNow().money, {currency, WithDecimalSign(amount)});
}

std::string TimeUtils::dateText(const std::tm& date) {
  char text[32];
  std::strftime(text, sizeof text, SignsNow().date, &date);
  return text;
}

double AbbreviationUtility::RoundDown(double number, int decimalPlaces) {
  double power = std::pow(10, decimalPlaces);
  // 1.13 * 100 is a hair less than 113.
  constexpr double kHair = 4 * std::numeric_limits<double>::epsilon();
  return std::floor(number * power * (1 + kHair)) / power;
}

std::string AbbreviationUtility::AbbreviateNumber(double number, int decimalPlaces) {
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
  for (auto& [size, word] : isAsian ? std::span<const Size>(kAsian) : std::span<const Size>(kLatin)) {
    if (number < size) continue;
    return WithDecimalSign(ToText(RoundDown(number / size, decimalPlaces))) + LocalText(word);
  }
  return ToText(RoundDown(number, 0));
}

}  // namespace game
