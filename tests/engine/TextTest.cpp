#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/graphics/Painter.h"
#include "engine/text/GlyphPages.h"
#include "engine/text/ShapedText.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextTags.h"

namespace engine {
namespace {

using testing::ElementsAre;

constexpr Color kRed{1, 0, 0, 1};

// The text as read, with "[" before and "]" after what stands in a state.
std::string Marked(const TaggedText& tagged, const std::function<bool(const TagState&)>& holds) {
  std::u32string marked;
  for (size_t i = 0; i < tagged.runs.size(); ++i) {
    size_t first = size_t(tagged.runs[i].first);
    size_t end = i + 1 < tagged.runs.size() ? size_t(tagged.runs[i + 1].first) : tagged.text.size();
    std::u32string part = tagged.text.substr(first, end - first);
    // Each run gets its own brackets, so bold "a" and bold italic "b" give "[a][b]". An empty run
    // gets none, or tags side by side would leave "[]" behind.
    marked += holds(tagged.runs[i].state) && !part.empty() ? U"[" + part + U"]" : part;
  }
  return ToUtf8(marked);
}

// A tag that cannot be read stays in the text, while a good one beside it still works:
// "<<b>a</b>>" shows "<a>" with the "a" in bold. End tags close their own kind in any order.
TEST(TextTags, AreReadInAnyCaseAndNested) {
  auto red = [](const TagState& s) { return s.color == kRed; };
  auto large = [](const TagState& s) { return s.size == 56; };
  auto bold = [](const TagState& s) { return s.bold; };
  auto slanted = [](const TagState& s) { return s.italic; };
  auto linked = [](const TagState& s) { return s.link == 0; };
  const struct {
    const char* text;
    std::function<bool(const TagState&)> holds;
    const char* expected;
  } cases[] = {
      {"a<color=#ff0000>b</color>c", red, "a[b]c"},
      {"<Color=#FF0000>12</Color>/10", red, "[12]/10"},
      {"<color=FF0000ff>剑</COLOR>盾", red, "[剑]盾"},
      {"<color=\"red\">a</color>b", red, "[a]b"},
      {"<color=red>a<color=#00ff00>b</color>c</color>", red, "[a]b[c]"},
      {"<color=red>open to the end", red, "[open to the end]"},
      {"<color=#ffffff><size=56>7</size></color>/9", large, "[7]/9"},
      {"<b>a<i>b</b>c</i>", bold, "[a][b]c"},
      {"<b>a<i>b</b>c</i>", slanted, "a[b][c]"},
      {"see <link=shop/7>here</link>.", linked, "see [here]."},
      {"see <a href=\"shop/7\">here</a>.", linked, "see [here]."},
      // No tags: shown as typed.
      {"1 < 2 > 0 <", red, "1 < 2 > 0 <"},
      {"<color=>a</color>", red, "<color=>a</color>"},
      {"<color=#12345>a<size=nan>b<size=-1>c<size=1e9>", red,
       "<color=#12345>a<size=nan>b<size=-1>c<size=1e9>"},
      {"<u>a</u></b><b=1><>", bold, "<u>a</u></b><b=1><>"},
      {"<<b>a</b>>", bold, "<[a]>"},
  };
  for (auto& test : cases) EXPECT_EQ(Marked(ReadTags(test.text), test.holds), test.expected) << test.text;
}

// The two functions are a pair: whatever ReadTags comes to accept as a tag, EscapeTags has to hide
// from it.
TEST(TextTags, EscapedTextIsShownAsTyped) {
  const std::string typed = "<color=red>I<b>me</b></color> <3 <<b>";
  EXPECT_EQ(ToUtf8(ReadTags(EscapeTags(typed)).text), typed);
  EXPECT_EQ(ToUtf8(ReadTags("<b>" + EscapeTags("<i>") + "</b>").text), "<i>");
}

TextLayout Layout(const std::string& text, float width, float height = 1000, TextStyle style = {}) {
  TextLayout layout;
  layout.SetStyle(style);
  layout.SetArea({0, 0, width, height});
  layout.SetText(text);
  return layout;
}

// What stands in each line.
std::vector<std::string> Lines(const TextLayout& layout, const std::string& text) {
  // Lines are found from outside, by the caret before each letter. This needs texts without tags
  // and letters of one UTF-16 unit: carets count those units, while the letters are taken from
  // UTF-32.
  std::vector<std::string> lines;
  float y = 0;
  for (int i = 0; i < layout.Length(); ++i) {
    Rect caret = layout.Caret(i);
    // Heights grow upwards, so a caret lower than the last by more than 1 begins a new line.
    if (lines.empty() || caret.y < y - 1) lines.emplace_back();
    y = caret.y;
    lines.back() += ToUtf8(FromUtf8(text).substr(size_t(i), 1));
  }
  return lines;
}

// A line may not begin with a closing sign or end with an opening one: at four letters "铁剑木盾，" is
// one too long, so 盾 goes down with its comma. A word is cut where it alone is wider than the
// area, and a width of 0 still takes one letter per line.
TEST(TextLayout, WrapsWhereReadersExpectIt) {
  // Chinese letters are as wide as the text is large: here 10.
  const struct {
    const char* text;
    float letters;
    std::vector<std::string> lines;
  } cases[] = {
      {"铁剑木盾皮甲", 4, {"铁剑木盾", "皮甲"}},     {"铁剑木盾，皮甲", 4, {"铁剑木", "盾，皮甲"}},
      {"铁剑木「盾」", 4, {"铁剑木", "「盾」"}},     {"铁剑\n\n盾", 4, {"铁剑\n", "\n", "盾"}},
      {"the old shop", 3, {"the ", "old ", "shop"}}, {"铁剑 1,250 金", 3, {"铁剑 ", "1,250 ", "金"}},
      {"검을 만들자", 4, {"검을 ", "만들자"}},       {"unbreakable", 3, {"unbre", "akabl", "e"}},
      {"铁剑木盾", 0, {"铁", "剑", "木", "盾"}},     {"走了……Go on", 4, {"走了……", "Go on"}},
  };
  for (auto& test : cases) {
    TextStyle style;
    style.size = 10;
    EXPECT_EQ(Lines(Layout(test.text, test.letters * 10, 1000, style), test.text), test.lines) << test.text;
  }
}

// At 8 letters to a line, the first text could run on to "入りま", but that would cut a word. It
// breaks after が instead, which leaves 5 and 6 letters.
TEST(TextLayout, JapaneseWordsStayWhole) {
  const struct {
    const char* text;
    float letters;
    std::vector<std::string> lines;
  } cases[] = {
      {"新しい品が入りました！", 8, {"新しい品が", "入りました！"}},
      {"助けになる道具を選ぶ", 7, {"助けになる", "道具を選ぶ"}},
      {"手紙を受け取るお店", 5, {"手紙を", "受け取る", "お店"}},
      {"次のお知らせ", 5, {"次の", "お知らせ"}},
      {"鉄、革のカーペット", 8, {"鉄、革の", "カーペット"}},
      {"しまうのはもったいない", 10, {"しまうのは", "もったいない"}},
      {"20%短くなります", 6, {"20%", "短くなります"}},
      {"剣がありました", 5, {"剣がありま", "した"}},  // no word begins there, and none may
      {"クモに引っ越してもらいましょう！", 13, {"クモに", "引っ越してもらいましょう！"}},
      {"真っ白な布のけが人", 8, {"真っ白な布の", "けが人"}},
      {"布で作るすね当て", 7, {"布で作る", "すね当て"}},
      {"赤いりんご三個", 5, {"赤いりんご", "三個"}},
      {"毎日もう一箱", 5, {"毎日", "もう一箱"}},
      // A sentence ends its line, unless that costs another one.
      {"最初のお客さんです！頭の上の吹き出しをタップ。",
       13,
       {"最初のお客さんです！", "頭の上の吹き出しをタップ。"}},
      {"客です！吹き出しをタップ。", 8, {"客です！", "吹き出しを", "タップ。"}},
      // Letters fill their lines.
      {"灯りは三年ぶりです。また明かりがついて、通りのみんながよく眠れます。",
       14,
       {"灯りは三年ぶりです。また明か", "りがついて、通りのみんながよ", "く眠れます。"}},
  };
  SetTextLanguage("ja");
  for (auto& test : cases) {
    TextStyle style;
    style.size = 10;
    EXPECT_EQ(Lines(Layout(test.text, test.letters * 10, 1000, style), test.text), test.lines) << test.text;
  }
  // So does a long question in the middle where phrases cost no line.
  TextStyle middle;
  middle.size = 10;
  middle.align = Align::kCenter;
  // These 37 letters need three lines of 18 in any case, so breaking them at phrases, into 16, 14
  // and 7, costs none.
  const std::string question = "いつでも戻れるように、店と設定を端末とサーバーに保存します。同意しますか？";
  EXPECT_EQ(Lines(Layout(question, 180, 1000, middle), question),
            (std::vector<std::string>{"いつでも戻れるように、店と設定を", "端末とサーバーに保存します。",
                                      "同意しますか？"}));
  // A failed EXPECT does not leave the test, so the language is set back even then.
  SetTextLanguage("zh-hans");
}

TEST(TextLayout, LinesOfALabelAreAboutAsLongAsEachOther) {
  TextStyle style;
  // Best fit brings the even lines, and with both limits at 10 it has no size left to choose.
  // Filling the lines would cut "铁剑木盾甲" into 4 and 1 letters; here it is 3 and 2.
  style.bestFit = true;
  style.minSize = style.maxSize = 10;
  const struct {
    const char* text;
    float letters;
    std::vector<std::string> lines;
  } cases[] = {
      {"アイアンソード", 6, {"アイアン", "ソード"}},
      {"铁剑木盾甲\n铁", 4, {"铁剑木", "盾甲\n", "铁"}},
      {"铁剑木", 1, {"铁", "剑", "木"}},
      {"铁剑木 盾", 3, {"铁剑木 ", "盾"}},  // a space is the better place
      // So is a sign: the end of a sentence first, then a pause.
      {"我闻得出来，您缺一瓶药水。", 9, {"我闻得出来，", "您缺一瓶药水。"}},
      {"没有任务。悬赏栏里有，也有报酬。", 11, {"没有任务。", "悬赏栏里有，也有报酬。"}},
      {"好，我们去看看森林", 5, {"好，我们去", "看看森林"}},  // not for another line
      {"that that that that", 8, {"that that ", "that that"}},
  };
  for (auto& test : cases)
    EXPECT_EQ(Lines(Layout(test.text, test.letters * 10, 1000, style), test.text), test.lines) << test.text;
}

TEST(TextLayout, StandsInAllNinePlaces) {
  // Places count from the top left, row by row. The text is 20 x 12 in an area of 100 x 52, so 80
  // and 40 are free and a step is 40 or 20: place 5 is in column 2 and row 1, at x 1080 and y 520.
  for (int place = 0; place < 9; ++place) {
    TextStyle style;
    style.size = 10;
    style.align = Align(place);
    TextLayout layout = Layout("铁剑", 100, 52, style);
    layout.SetArea({1000, 500, 100, 52});
    Rect caret = layout.Caret(0);
    EXPECT_NEAR(caret.x, 1000 + 40 * (place % 3), 0.1f) << place;
    EXPECT_NEAR(caret.y, 500 + 20 * (2 - place / 3), 0.1f) << place;
  }
}

// Width and height both bind the size, and a line is 1.2 times as high as its letters. In 60 x 72
// one line of four letters allows 15, but two lines of two allow 60 / 2 = 30 and 72 / 2.4 = 30.
TEST(TextLayout, BestFitTakesTheLargestSizeAtWhichAllIsSeen) {
  TextStyle style;
  style.bestFit = true;
  style.minSize = 10;
  style.maxSize = 40;
  const struct {
    const char* text;
    float width, height, size;
  } cases[] = {
      {"铁剑", 200, 100, 40},          {"铁剑木盾", 100, 30, 25},  // one line as wide as the area
      {"铁剑木盾", 100, 60, 25},                                   // two lines would be as high as 25 allows
      {"铁剑木盾", 60, 72, 30},                                    // two lines
      {"铁剑木盾铁剑木盾", 10, 5, 10},                             // never below the least size
  };
  for (auto& test : cases)
    EXPECT_NEAR(Layout(test.text, test.width, test.height, style).Size(), test.size, 0.3f)
        << test.text << " in " << test.width << " x " << test.height;
  // A word is not cut to be larger.
  TextLayout word = Layout("Schmiedemeister", 100, 100, style);
  EXPECT_EQ(word.Lines(), 1);
  EXPECT_LT(word.Size(), 20);
}

TEST(TextLayout, MeasuresWhatItNeeds) {
  TextStyle style;
  style.size = 10;
  TextLayout layout = Layout("铁剑木盾\n<size=20>甲</size>", 20, 10, style);
  EXPECT_NEAR(layout.PreferredWidth(), 40, 0.1f);
  EXPECT_NEAR(layout.Advance(), 60, 0.1f);
  // The largest letter sets the height of its line. At the area's own width of 20 the first line
  // wraps into two of 12; at 100 it does not.
  EXPECT_NEAR(layout.PreferredHeight(), 12 + 12 + 24, 0.1f);
  EXPECT_NEAR(layout.PreferredHeight(100), 12 + 24, 0.1f);
  // An area of just that size is enough.
  layout.SetArea({0, 0, layout.PreferredWidth(), 10});
  EXPECT_EQ(layout.Lines(), 2);
  // Without truncate, lines go on below an area that is too low. With it the first line stays,
  // though its 12 do not fit into 10.
  style.truncate = true;
  layout.SetStyle(style);
  EXPECT_EQ(layout.Lines(), 1);
}

TEST(TextLayout, CaretsAndPointsMatch) {
  const std::string text = "Wäre es 铁剑？\n木盾 <b>";
  TextStyle style;
  style.tags = false;
  style.size = 20;
  for (float width : {500.0f, 90.0f, 25.0f}) {
    TextLayout layout = Layout(text, width, 300, style);
    ASSERT_EQ(layout.Length(), Utf16Length(text));
    for (int i = 0; i <= layout.Length(); ++i) {
      Rect caret = layout.Caret(i);
      EXPECT_EQ(layout.IndexAt(caret.Center()), i) << "width " << width;
    }
    EXPECT_EQ(layout.IndexAt({-100, 10000}), 0);
    EXPECT_EQ(layout.IndexAt({10000, -10000}), layout.Length());
  }
  TextLayout layout = Layout(text, 500, 300, style);
  // From 8 to 13 stand 铁剑？, the line break and 木: three letters of 20, then one on the next line,
  // and no width for the break.
  std::vector<Rect> selected = layout.Selection(8, 13);
  ASSERT_EQ(selected.size(), 2u);
  EXPECT_NEAR(selected[0].w, 60, 0.1f);
  EXPECT_NEAR(selected[1].w, 20, 0.1f);
  EXPECT_EQ(Layout("", 100).Caret(5).x, 0);
}

TEST(TextLayout, FindsTheLinkUnderAPoint) {
  TextStyle style;
  style.size = 10;
  // The first line fills the width of 30 and stands from 12 to 24, the second from 0 to 12. Points
  // at x 31 and y 30 are therefore just outside the text.
  TextLayout layout = Layout("看<link=shop>铁剑</link>吧", 30, 24, style);  // the last letter wraps
  const struct {
    Vec2 point;
    const char* link;
  } cases[] = {{{5, 18}, ""}, {{15, 18}, "shop"}, {{29, 18}, "shop"},
               {{5, 6}, ""},  {{31, 18}, ""},     {{15, 30}, ""}};
  for (auto& test : cases) {
    const std::string* link = layout.LinkAt(test.point);
    EXPECT_EQ(link ? *link : "", test.link) << test.point.x << ", " << test.point.y;
  }
}

// Left edges of all quads, in order.
std::vector<float> Drawn(TextLayout& layout, const Affine& place = {}) {
  DrawList list;
  layout.Draw(list, {}, place);
  std::vector<float> edges;
  for (size_t i = 0; i < list.Vertices().size(); i += 4) edges.push_back(list.Vertices()[i].x);
  return edges;
}

// Hidden letters must keep their room: were they left out of the layout, centred text would shift
// with each new letter. Counts above the five letters there are show just those five.
TEST(TextLayout, TypewriterShowsLettersInTheirFinalPlaces) {
  TextStyle style;
  style.align = Align::kCenter;
  TextLayout layout = Layout("<color=red>铁剑</color>和<b>木盾</b>", 90, 200, style);
  const std::vector<float> all = Drawn(layout);
  ASSERT_EQ(all.size(), 5u);
  for (int shown = 0; shown <= 7; ++shown) {
    layout.SetShown(shown);
    size_t count = std::min<size_t>(size_t(shown), 5);
    EXPECT_EQ(Drawn(layout), std::vector<float>(all.begin(), all.begin() + long(count))) << shown;
  }
}

TEST(TextLayout, SurvivesAnyInput) {
  constexpr float kNan = std::numeric_limits<float>::quiet_NaN(),
                  kInfinite = std::numeric_limits<float>::infinity();
  std::string garbage, marks = "a";
  // The values are cut to single bytes and repeat after 7919, so broken UTF-8 and zeros are among
  // them.
  for (int i = 0; i < 1000000; ++i) garbage += char(i % 7919 * 31 >> 3);
  for (int i = 0; i < 50000; ++i) marks += "\u0301";
  for (const std::string& text :
       {std::string(), std::string("\xFF\xC0<\xE4\xB8"), std::string(300, '<'), garbage, marks})
    for (float bad : {0.0f, kNan, kInfinite, -5.0f}) {
      if (text.size() > 1000 && bad != 0) continue;  // slow enough once
      TextStyle style;
      style.size = style.minSize = style.lineSpacing = bad;
      style.bestFit = text.size() < 1000;
      TextLayout layout = Layout(text, bad, bad, style);
      layout.outlineWidth = text.size() < 1000 ? bad : 0;
      layout.shadowOffset = {0, bad};
      EXPECT_GE(layout.Lines(), 1);
      layout.IndexAt({bad, bad});
      layout.Caret(-3);
      layout.Selection(-5, 1 << 30);
      Affine place;
      place.ax.x = bad;
      if (text.size() < 1000) Drawn(layout, place);
      // One check does for both, since a sum with a NaN or an infinity in it is not finite.
      EXPECT_TRUE(std::isfinite(layout.PreferredHeight(bad) + layout.PreferredWidth()));
    }
}

TEST(Font, AMissingFileIsLoggedOnceAndOthersTakeItsPlace) {
  std::vector<std::string> errors;
  int listener = AddLogListener([&](const LogEntry& entry) { errors.push_back(entry.text); });
  TextStyle style;
  style.size = 10;
  for (int i = 0; i < 2; ++i)
    style.font = std::make_shared<Font>(std::vector<Font::Files>{{"Nowhere.ttf", ""}});
  EXPECT_NEAR(Layout("铁剑", 100, 100, style).Advance(), 20, 0.1f);
  // The listener writes to a local vector, so it must be gone before ASSERT_EQ can leave the test.
  RemoveLogListener(listener);
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_THAT(errors[0], testing::HasSubstr("Nowhere.ttf"));
}

TEST(Font, TextsThatNameNoneFollowTheOneThatIsChosen) {
  // One layout is measured three times: it must notice a new text font though neither its text nor
  // its style is set again.
  TextLayout layout = Layout("Sword", 100, 100, {});
  const float before = layout.Advance();
  SetTextFont(std::make_shared<Font>(std::vector<Font::Files>{{"DejaVuSans.ttf", "DejaVuSans-Bold.ttf"}}));
  EXPECT_NE(layout.Advance(), before);
  SetTextFont(nullptr);
  EXPECT_EQ(layout.Advance(), before);
}

// Greek letters with accents stand in another file than those without.
TEST(Font, AWordIsWrittenInOneStyle) {
  // Letters 0 to 3 are the Greek word, and one face must serve them all, with or without accent. 剑
  // still takes another, so the choice is made for a word and not for the whole text.
  auto shaped = Shape(ReadTags("Καλή 剑"), {Font::Default().get(), 20, false, false});
  std::set<int> faces;
  for (const auto& glyph : shaped.glyphs)
    if (glyph.letter < 4) faces.insert(glyph.face);
  EXPECT_EQ(faces.size(), 1u);
  EXPECT_NE(shaped.glyphs.back().face, shaped.glyphs.front().face);
}

TEST(Font, PictographsWithoutAShapeAreLeftOut) {
  const struct {
    const char* text;
    float letters;
  } cases[] = {{"剑\U0001F642盾", 2},
               {"剑\U0001F44D\U0001F3FD\u200D\uFE0F盾", 2},  // with its tone, a joiner and a selector
               {"\U0001F1E9\U0001F1EA", 0}};
  TextStyle style;
  style.size = 10;
  // What is left out takes no room: 剑 and 盾 measure 20 whether one code point or four stand
  // between them.
  for (auto& test : cases)
    EXPECT_NEAR(Layout(test.text, 500, 100, style).Advance(), test.letters * 10, 0.1f) << test.text;
  EXPECT_GT(Layout("\U0001F600", 500, 100, style).Advance(), 5) << "one that a font has";
  EXPECT_GT(Layout("\U00020000", 500, 100, style).Advance(), 5) << "other letters keep their box";
}

TEST(Font, LanguageChoosesTheRegionalForm) {
  TextLayout layout = Layout("骨", 100);
  auto shape = [&](const char* language) {
    SetTextLanguage(language);
    DrawList list;
    layout.Draw(list, {}, {});
    return Vec2{list.Vertices()[0].u, list.Vertices()[0].v};
  };
  // The calls run from left to right, so the last one leaves Chinese set for the tests that
  // follow. The layout must shape its text again each time, though only the language changes.
  Vec2 chinese = shape("zh-hans"), japanese = shape("ja"), again = shape("zh-hans");
  EXPECT_NE(chinese, japanese);
  EXPECT_EQ(chinese, again);
}

// Texts that stay on the screen keep their letters while others fill page after page.
TEST(GlyphPages, MakeRoomWithoutTakingLettersFromTheScreen) {
  GlyphPages pages;
  const int face = Font::Default()->Faces(false)[1]->Id();
  auto key = [&](int glyph) { return GlyphKey{uint16_t(face), uint16_t(glyph), 250 * 4}; };
  const GlyphPages::Place kept = pages.Find(key(1200));
  const auto texture = pages.UsePage(kept.page);
  size_t most = 0;
  for (int glyph = 1201; glyph < 1601; ++glyph) {
    if (glyph % 20 == 0) Clock::Step(0.02);
    // Using the page marks it as still on the screen. This is repeated for each new glyph because
    // time passes in between, while the pages of the other glyphs go unused.
    pages.UsePage(kept.page);
    pages.Find(key(glyph));
    most = std::max(most, pages.Count());
  }
  // Shows that room really had to be made; otherwise the kept texture would prove little.
  EXPECT_GT(pages.Version(), 0);
  EXPECT_LE(most, 9u);
  EXPECT_EQ(pages.UsePage(kept.page), texture);
  Clock::Reset();
}

}  // namespace
}  // namespace engine
