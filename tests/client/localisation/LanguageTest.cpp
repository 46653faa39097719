/*
 * Runs translation, plural and gender forms, window relabelling and the word filter against small
 * tables written inline. The fixture installs the tables, reads the start file and begins in
 * Chinese. A test then switches the shared LanguageManager and compares what LocalText,
 * CountedName, CallingText or a window's Text gives back. Since the manager outlives a test, the
 * fixture puts Chinese back at the end. Window tests need one World::Frame after adding the
 * component, before the language changes.
 */
#include <gmock/gmock.h>

#include "client/config/EquipConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/Wording.h"
#include "client/localisation/SetTextByLanguageType.h"
#include "client/localisation/WordFilter.h"
#include "engine/base/Settings.h"
#include "engine/scene/World.h"
#include "tests/client/config/GameTables.h"

using namespace game;

namespace {

class Language : public testing::Test {
 protected:
  // Pairs of table name and CSV text. English spreads over several tables: 02 repeats 出售, and 04
  // stands behind a gap at 03. Spanish has none. The byte 1f separates the forms of one entry; the
  // literals are split after it where the next letter is a hex digit, because \x1fBe would be read
  // as one longer escape.
  tablefixture::Tables tables{
      {"translate_start", "languages_game,languages_CN,languages_EN,languages_GER\n确定,确定,OK,Gut\n"},
      {"translate_CN", "languages_game,languages\n出售,出售\n你好 世界,你好 世界\n"},
      {"translate_EN",
       "languages_game,languages\n出售,Sell\n你好 世界,Hello， world\\nagain\n给{0}{1},{1} for {0}\n"},
      {"translate_02_EN", "languages_game,languages\n出售,Trade\n新,New\n"},
      {"translate_04_EN", "languages_game,languages\n新,Newest\n"},
      {"translate_GER",
       "languages_game,languages\n出售,Verkaufen\n拥有{1}名{0},{0} haben\x1f{0} haben: {1}\n"
       "矿工,Bergmann\x1f"
       "Bergfrau\n狼牙,Wolfszahn\x1fWolfszähne\n"},
      {"translate_FRE",
       "languages_game,languages\n{0}天,{0} jour\x1f{0} jours\n狼牙,Croc\x1f"
       "Crocs\n"},
      {"translate_KOR", "languages_game,languages\n{0}升到{1}级,{0}이(가) {1}(으)로\n"},
      {"forbidenWords", "id,forbiden_words\n1,ab\n2,*\n3,坏人\n"},
  };

  Language() {
    LanguageConfigManager::inst()->initstartcsvfile();
    LanguageManager::inst()->SetLanguage(LanguageType::SIMPLIFIED_CHINESE);
  }
  // The world goes first, so that no window left by a test is still there to be relabelled by the
  // switch back.
  ~Language() {
    World::Clear();
    LanguageManager::inst()->SetLanguage(LanguageType::SIMPLIFIED_CHINESE);
  }
};

TEST_F(Language, ReadsTextsAsTheTablesWriteThem) {
  EXPECT_EQ(LocalText("你好 世界"), "你好\u00A0世界") << "a Chinese line does not break here";
  LanguageManager::inst()->SetLanguage(LanguageType::ENGLISH);
  // The table holds a full-width comma, since a plain one would end the CSV field, and a backslash
  // followed by n. They come out as a plain comma and a line break.
  EXPECT_EQ(LocalText("你好 世界"), "Hello, world\nagain");
  EXPECT_EQ(LocalText("出售"), "Trade") << "a later table counts";
  EXPECT_EQ(LocalText("新"), "New") << "the tables are numbered without a gap";
  EXPECT_EQ(LocalText("确定"), "OK");
  // A text found in no table is its own translation.
  EXPECT_EQ(LocalText("没有"), "没有");
  EXPECT_EQ(LocalText(""), "");
  // Values are put in once and not searched again. Replacing {0} and then {1} in turn would make
  // "{1} for {1}" and then "3 for 3".
  EXPECT_EQ(LocalText("给{0}{1}", {"{1}", "3"}), "3 for {1}") << "what a player typed stays";
  // A placeholder without a value stays visible.
  EXPECT_EQ(LocalText("给{0}{1}", {"Ann"}), "{1} for Ann");
}

TEST_F(Language, ALanguageWithoutTableChangesNothing) {
  LanguageManager::inst()->SetLanguage(LanguageType::GERMAN);
  // Spanish has no table, so the switch is dropped whole: both the words and the stored setting
  // remain German.
  LanguageManager::inst()->SetLanguage(LanguageType::SPANISH);
  EXPECT_EQ(LocalText("出售"), "Verkaufen");
  EXPECT_EQ(DeviceSettings().GetText("languageType"), "GERMAN");
}

// The German cases show that the second value picks the form: "1.000" with "1" takes the short
// one, "1" with "2" the long one. Tags around a number are ignored, and a value that is no number
// counts as many. French takes 0 as one. Korean particles follow the last sound: 철검 ends in a
// consonant and gets 이, 사과 in a vowel and gets 가; 7 is read with a final ㄹ and takes 로, 10 takes
// 으로.
TEST_F(Language, SpeaksOfOneAndOfMany) {
  const struct {
    LanguageType language;
    std::string source;
    std::vector<std::string> values;
    std::string text;
  } kCases[] = {
      {LanguageType::GERMAN, "拥有{1}名{0}", {"1.000", "1"}, "1.000 haben"},
      {LanguageType::GERMAN, "拥有{1}名{0}", {"1", "2"}, "1 haben: 2"},
      {LanguageType::GERMAN, "拥有{1}名{0}", {"X", "<b>1</b>"}, "X haben"},
      {LanguageType::GERMAN, "拥有{1}名{0}", {"X", "1,5"}, "X haben: 1,5"},
      {LanguageType::GERMAN, "拥有{1}名{0}", {"X", "Y"}, "X haben: Y"},
      {LanguageType::FRENCH, "{0}天", {"0"}, "0 jour"},
      {LanguageType::FRENCH, "{0}天", {"21"}, "21 jours"},
      {LanguageType::KOREAN, "{0}升到{1}级", {"철검", "7"}, "철검이 7로"},
      {LanguageType::KOREAN, "{0}升到{1}级", {"<b>사과</b>", "10"}, "<b>사과</b>가 10으로"},
  };
  for (auto& c : kCases) {
    LanguageManager::inst()->SetLanguage(c.language);
    EXPECT_EQ(LocalText(c.source, c.values), c.text);
  }
}

TEST_F(Language, NamesThingsByTheirNumber) {
  LanguageManager::inst()->SetLanguage(LanguageType::GERMAN);
  // Without a number the first form is used.
  EXPECT_EQ(LocalText("狼牙"), "Wolfszahn");
  EXPECT_EQ(CountedName("狼牙", 1), "Wolfszahn");
  EXPECT_EQ(CountedName("狼牙", 10), "Wolfszähne");
  // Zero takes the plural in German, but the first form in French below.
  EXPECT_EQ(CountedName("狼牙", 0), "Wolfszähne");
  EXPECT_EQ(CountedName("出售", 2), "Verkaufen") << "one form for all";
  LanguageManager::inst()->SetLanguage(LanguageType::FRENCH);
  EXPECT_EQ(CountedName("狼牙", 0), "Croc");
}

TEST_F(Language, CallsMenAndWomenByTheirOwnWords) {
  LanguageManager::inst()->SetLanguage(LanguageType::GERMAN);
  EXPECT_EQ(CallingText("矿工", int(EGender::Male)), "Bergmann");
  EXPECT_EQ(CallingText("矿工", int(EGender::Female)), "Bergfrau");
  EXPECT_EQ(LocalText("矿工"), "Bergmann") << "nobody in particular";

  Node* window = Node::CreateBox("window");
  Text* text = window->Add<Text>();
  // The label starts with the second form, so the component has to recognise the entry and also
  // which of its forms was shown.
  text->text = CallingText("矿工", int(EGender::Female));
  window->Add<SetTextByLanguageType>();
  World::Frame(0);
  // Chinese has a single word here. The way back to Bergfrau works only if the chosen form is
  // remembered while that word is shown.
  LanguageManager::inst()->SetLanguage(LanguageType::SIMPLIFIED_CHINESE);
  EXPECT_EQ(text->text, "矿工");
  LanguageManager::inst()->SetLanguage(LanguageType::GERMAN);
  EXPECT_EQ(text->text, "Bergfrau");
}

TEST_F(Language, WindowsFollow) {
  Node* window = Node::CreateBox("window");
  auto add = [&](const char* words) {
    Text* text = Node::CreateBox("text", window)->Add<Text>();
    text->text = words;
    return text;
  };
  Text *sell = add("出售"), *name = add("出售"), *price = add("出售"), *other = add("123");
  // Switching tags off marks the label as a player's own words, which stay even when they equal a
  // table entry.
  name->tags = false;
  window->Add<SetTextByLanguageType>();
  World::Frame(0);

  LanguageManager::inst()->SetLanguage(LanguageType::ENGLISH);
  EXPECT_EQ(sell->text, "Trade");
  EXPECT_EQ(name->text, "出售") << "typed by a player";
  // Changed after the component has seen the label, so its words no longer match what was noted
  // and must not be overwritten.
  price->text = "12 gold";

  // Two switches pass while the window is hidden. On showing it again the labels go straight from
  // English to Chinese, the language of that moment.
  window->SetActive(false);
  LanguageManager::inst()->SetLanguage(LanguageType::GERMAN);
  LanguageManager::inst()->SetLanguage(LanguageType::SIMPLIFIED_CHINESE);
  EXPECT_EQ(sell->text, "Trade") << "nobody sees it";
  window->SetActive(true);
  EXPECT_EQ(sell->text, "出售");
  EXPECT_EQ(price->text, "12 gold") << "written by the window";
  EXPECT_EQ(other->text, "123");
}

TEST_F(Language, KnowsTextsAsTheyAreShown) {
  LanguageManager::inst()->SetLanguage(LanguageType::ENGLISH);
  Node* window = Node::CreateBox("window");
  Text* text = window->Add<Text>();
  // The label is already translated when the component first sees it. The source must be found
  // from the finished text, with its plain comma and real line break, not from the raw table
  // field.
  text->text = LocalText("你好 世界");
  window->Add<SetTextByLanguageType>();
  World::Frame(0);
  LanguageManager::inst()->SetLanguage(LanguageType::SIMPLIFIED_CHINESE);
  EXPECT_EQ(text->text, "你好\u00A0世界");
}

TEST_F(Language, HasFontsOfItsOwn) {
  LanguageManager* manager = LanguageManager::inst();
  manager->SetLanguage(LanguageType::KOREAN);
  auto korean = manager->curFont;
  ASSERT_TRUE(manager->isFontCom && manager->isTmpCom);
  EXPECT_EQ(TextFont(), korean);
  // Neither name exists: both flags turn false, while the font in use stays the Korean one.
  manager->LoadFont("TmpFont_Nowhere", "Font_Nowhere");
  EXPECT_FALSE(manager->isFontCom || manager->isTmpCom);
  EXPECT_EQ(TextFont(), korean) << "a missing one leaves the one before";
}

TEST_F(Language, FiltersWords) {
  WordFilter::inst()->InitCSV();
  // Upper case is matched, and a false start does not hide a word: aab gives a**. A zero-width
  // space inside a word is passed over and masked with it, but a plain space or a digit breaks the
  // word. 坏好人 is masked despite the character in between. The table entry * does not match
  // everything, as fine stays.
  const struct {
    std::string text, masked;
  } kCases[] = {
      {"xABz", "x**z"}, {"a1b", "a1b"},   {"ab ab", "** **"}, {"aab", "a**"},         {"a\u200Bb", "***"},
      {"a b", "a b"},   {"fine", "fine"}, {"", ""},           {"是坏人吗", "是**吗"}, {"坏好人", "***"},
  };
  for (auto& c : kCases) {
    std::string result;
    EXPECT_EQ(WordFilter::inst()->filter(c.text, result), c.text != c.masked) << c.text;
    EXPECT_EQ(result, c.masked);
    // With the fourth argument true the verdict is the same, but the result is the text as it came
    // in.
    EXPECT_EQ(WordFilter::inst()->filter(c.text, result, 1, true), c.text != c.masked) << c.text;
    EXPECT_EQ(result, c.text);
  }
  std::string result;
  // The last argument contains the forbidden ab itself, and the call must still return.
  EXPECT_TRUE(WordFilter::inst()->filter(" ab ", result, 1, false, true, "xab")) << "ends all the same";
}

// The region decides only where it matters: de_AT is plain German, while zh_TW differs from zh.
TEST(LanguageNames, FollowTheDevice) {
  EXPECT_EQ(LanguageNameOf("de_AT"), "GERMAN");
  EXPECT_EQ(LanguageNameOf("zh_TW"), "TRADITIONAL_CHINESE");
  EXPECT_EQ(LanguageNameOf("zh"), "SIMPLIFIED_CHINESE");
  EXPECT_EQ(LanguageNameOf(""), "ENGLISH");
}

}  // namespace
