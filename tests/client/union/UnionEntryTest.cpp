/*
 * Sets a union's entry conditions in the editor: the lowest level, the kind of entry and the
 * investment asked for. The tests fire the clicked and ended signals themselves, as a player's
 * taps and typing would, and then read the values the editor holds.
 */
#include <gtest/gtest.h>

#include "client/config/LanguageConfig.h"
#include "client/union/UnionEntryEditor.h"
#include "engine/scene/World.h"
#include "engine/ui/LayoutFile.h"

namespace game {
namespace {

constexpr int64_t kMost = std::numeric_limits<int64_t>::max();

class UnionEntryTest : public testing::Test {
 protected:
  // The editor below is a member with an initializer, so it is already built when this body runs
  // its frame.
  UnionEntryTest() {
    World::Frame(0.02);
    editor->Show(0, 1, 0);
  }
  ~UnionEntryTest() override { World::Clear(); }

  UnionEntryEditor* editor = BuildLayout("union/Entry")->Get<UnionEntryEditor>();
};

// Left of level 1 comes 99. The kinds of entry also go round: left of 0 is 1, and right of that is
// 0 again.
TEST_F(UnionEntryTest, ArrowsGoRound) {
  editor->lvLeftBtn->clicked.Fire();
  EXPECT_EQ(editor->enterlevel(), 99);
  editor->lvRightBtn->clicked.Fire();
  EXPECT_EQ(editor->enterlevel(), 1);
  editor->enterLeftBtn->clicked.Fire();
  EXPECT_EQ(editor->rangeIndex(), 1);
  editor->enterRightBtn->clicked.Fire();
  EXPECT_EQ(editor->rangeIndex(), 0);
}

TEST_F(UnionEntryTest, WhatIsWrittenFits) {
  struct Case {
    const char* text;
    int level;
    int64_t invest;
  };
  // The same text goes into both fields. The level is held within 1 and 99, and text it cannot
  // read as a number, such as "1,000", leaves 7 standing. The investment loses its sign, so "-5"
  // gives 5, stops at kMost, and becomes 0 for "abc".
  for (const Case& c :
       {Case{"150", 99, 150}, Case{"0", 1, 0}, Case{"-5", 1, 5}, Case{"abc", 7, 0}, Case{"1,000", 7, 1000},
        Case{"9223372036854775808", 7, kMost}, Case{"-9223372036854775808", 1, kMost}}) {
    // Starts again from 7 and 3, so that a value left alone can be told from one carried over from
    // the case before.
    editor->Show(0, 7, 3);
    editor->lowestLvField->ended.Fire(c.text);
    editor->investField->ended.Fire(c.text);
    EXPECT_EQ(editor->enterlevel(), c.level) << c.text;
    EXPECT_EQ(editor->joinInvsetVal(), c.invest) << c.text;
  }
  EXPECT_EQ(editor->investField->Value(), "9,223,372,036,854,775,807");
}

// Leaving the field sends back the text it shows, grouped in the manner of the language, and that
// must be read as the same 1250000.
TEST_F(UnionEntryTest, WhatItShowsCanBeLeftAsItIs) {
  LanguageType& language = LanguageConfigManager::inst()->curType;
  LanguageType before = language;
  for (LanguageType one : {LanguageType::ENGLISH, LanguageType::GERMAN, LanguageType::FRENCH}) {
    language = one;
    editor->Show(0, 1, 1'250'000);
    editor->investField->ended.Fire(editor->investField->Value());
    EXPECT_EQ(editor->joinInvsetVal(), 1'250'000) << editor->investField->Value();
  }
  language = before;
}

}  // namespace
}  // namespace game
