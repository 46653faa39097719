/*
 * Checks that names from many scripts pass the word filter, and how names are tidied, cut and
 * numbered.
 */
#include "client/config/WrittenWords.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(WrittenWords, PeopleKeepTheirNames) {
  const std::vector<ForbiddenWord> words{ForbiddenWord("shit"), ForbiddenWord("坏人")};
  for (const char* name : {"L’Atelier", "ひなたの店", "민수네 가게", "Øyvind 2", "Zoë", "Zoe\u0308", "Мария",
                           "this hit", "Shirt", "好人坏", "दुकान", "100% Ida@Kai"})
    EXPECT_TRUE(IsNameGood(name, words)) << name;
  EXPECT_EQ(TidyName("  Ida   vom Fels "), "Ida vom Fels");
  EXPECT_EQ(CutAtRefused("Ida & Co"), "Ida ");
  // A number at the end gives way to the new one, and "12345" leaves no name, so "70" stands
  // without a space.
  for (auto [taken, free] : {std::pair("Ida", "Ida 70"),
                             {"Ida 12", "Ida 70"},
                             {"贝阿特丽丝好人", "贝阿特丽丝 70"},
                             {"12345", "70"}})
    EXPECT_EQ(NumberedName(taken, 70), free);
}

}  // namespace
}  // namespace game
