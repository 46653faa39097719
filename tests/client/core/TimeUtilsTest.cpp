/*
 * Pins down how durations, large numbers, percentages, prices and dates are written. Durations are
 * checked in Chinese units; the number tests switch the language through LanguageConfigManager's
 * curType. That setting is shared and outlasts a test, so both number tests put Simplified Chinese
 * back.
 */
#include "client/core/TimeUtils.h"

#include <gtest/gtest.h>

#include "client/config/LanguageConfig.h"

namespace game {
namespace {

TEST(TimeUtilsTest, DurationsReadAsPlayersSayThem) {
  struct Case {
    int secs;
    const char *strip, *all, *largest, *ago, *clock, *longClock;
  };
  // Below one second the texts still say one, as -3 shows. 86459 is a day and 59 seconds: the
  // strip drops the hours because they are 0, the short clock gives the bare seconds from a day
  // on, and the long clock counts hours past 24. The short clock shows minutes and seconds for 61
  // but hours and minutes for 3661, and both read 01:01.
  for (const Case& c :
       std::initializer_list<Case>{{-3, "1秒", "1秒", "1秒", "1秒前", "01", "00:00:01"},
                                   {61, "1分1秒", "1分1秒", "1分", "1分前", "01:01", "00:01:01"},
                                   {3661, "1时1分", "1时1分1秒", "1时", "1时前", "01:01", "01:01:01"},
                                   {7200, "2时", "2时0分0秒", "2时", "2时前", "02:00", "02:00:00"},
                                   {86459, "1天", "1天0时0分59秒", "1天", "1天前", "86459", "24:00:59"},
                                   {90000, "1天1时", "1天1时0分0秒", "1天", "1天前", "90000", "25:00:00"}}) {
    EXPECT_EQ(TimeUtils::timeSpanStrip(c.secs), c.strip);
    EXPECT_EQ(TimeUtils::timeSpan4Str(c.secs), c.all);
    EXPECT_EQ(TimeUtils::timeTruncate2Str(c.secs), c.largest);
    EXPECT_EQ(TimeUtils::pasttimeSpanStrip(c.secs), c.ago);
    EXPECT_EQ(TimeUtils::timeSpan2Str(c.secs), c.clock);
    EXPECT_EQ(TimeUtils::timeSpan3Str(c.secs), c.longClock);
  }
  // The flag keeps the second unit even when it is 0.
  EXPECT_EQ(TimeUtils::timeSpanStrip(86459, true), "1天0时");
  EXPECT_EQ(TimeUtils::timeSpanShort(7200), "2时0分");
  EXPECT_EQ(TimeUtils::timeSpanShort(0), "1秒");
  EXPECT_EQ(TimeUtils::timeSpanAngle(10800), 270);
}

TEST(NumberTest, LargeNumbersAreShortInEachLanguage) {
  struct Case {
    double number;
    int places;
    const char *chinese, *english;
  };
  // Chinese steps by ten thousand and English by thousand: 12345 is 1.2345万 or 12.345K, cut to one
  // place. The places are an upper bound, so 1500000 gives 1.5M and not 1.50M. 9999 is still
  // written in full.
  for (const Case& c : std::initializer_list<Case>{{9999, 1, "9,999", "9,999"},
                                                   {12345, 1, "1.2万", "12.3K"},
                                                   {1500000, 2, "150万", "1.5M"},
                                                   {11300, 2, "1.13万", "11.3K"},
                                                   {2.5e12, 1, "2.5兆", "2.5T"}}) {
    LanguageConfigManager::inst()->curType = LanguageType::SIMPLIFIED_CHINESE;
    EXPECT_EQ(AbbreviationUtility::AbbreviateNumber(c.number, c.places), c.chinese);
    LanguageConfigManager::inst()->curType = LanguageType::ENGLISH;
    EXPECT_EQ(AbbreviationUtility::AbbreviateNumber(c.number, c.places), c.english);
  }
  LanguageConfigManager::inst()->curType = LanguageType::GERMAN;
  // German writes 25000 out, where English already shortens 11300 to 11.3K.
  EXPECT_EQ(AbbreviationUtility::AbbreviateNumber(25000, 2), "25.000");
  EXPECT_EQ(AbbreviationUtility::AbbreviateNumber(1250000, 2), "1,25M");
  // Ungrouped has to undo Grouped under the same language, since German's separator is the dot
  // that English uses for decimals.
  for (LanguageType language : {LanguageType::GERMAN, LanguageType::FRENCH, LanguageType::ENGLISH}) {
    LanguageConfigManager::inst()->curType = language;
    EXPECT_EQ(Ungrouped(Grouped(1234567)), "1234567") << int(language);
  }
  LanguageConfigManager::inst()->curType = LanguageType::SIMPLIFIED_CHINESE;
  EXPECT_EQ(Grouped(-1234567), "-1,234,567");
  EXPECT_EQ(Grouped(123), "123");
}

TEST(NumberTest, EachLanguageWritesItsOwnWay) {
  DateTime date{2026, 12, 5};
  const struct {
    LanguageType language;
    const char *percent, *money, *date;
  } kCases[] = {
      {LanguageType::SIMPLIFIED_CHINESE, "1,000.05%", "$0.99", "2026-12-05"},
      {LanguageType::ENGLISH, "1,000.05%", "$0.99", "5 Dec 2026"},
      {LanguageType::GERMAN, "1.000,05\u00a0%", "0,99\u00a0$", "05.12.2026"},
      {LanguageType::FRENCH, "1\u00a0000,05\u00a0%", "0,99\u00a0$", "05/12/2026"},
      {LanguageType::JAPANESE, "1,000.05%", "$0.99", "2026/12/05"},
  };
  for (auto& c : kCases) {
    LanguageConfigManager::inst()->curType = c.language;
    EXPECT_EQ(Percent(1000.05f), c.percent);
    EXPECT_EQ(Money("$", "0.99"), c.money);
    EXPECT_EQ(TimeUtils::dateText(date), c.date);
  }
  LanguageConfigManager::inst()->curType = LanguageType::SIMPLIFIED_CHINESE;
  // A value that rounds to zero loses its minus sign as well.
  EXPECT_EQ(Grouped(-0.0001), "0");
  EXPECT_EQ(Grouped(-2.5), "-2.5");
  EXPECT_EQ(Grouped(2.9999), "3");
}

}  // namespace
}  // namespace game
