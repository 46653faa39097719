/*
 * Feeds short CSV texts to CSVParser and checks the typed rows, the bare cells and the complaints
 * that come back. A typed table has its column names in the first line and its rows from the
 * fourth on, so Parse slips two filler lines in between, while tests of line ends and line numbers
 * write out the whole text. Cells that are absent or empty leave the defaults of Ware, such as the
 * name "nameless".
 */
#include <gmock/gmock.h>

#include "tests/client/config/TableFixture.h"

using namespace game;
using tablefixture::Metal;
using tablefixture::Ware;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

std::vector<Ware> Parse(const std::string& header, const std::string& lines) {
  return CSVParser::ParseConfigs<Ware>(header + "\n,\n,\n" + lines);
}

TEST(CSVParser, FillsFieldsByColumnName) {
  auto rows =
      Parse("isNew,name,words,numbers,places,id,count,small,tiny,large,weight,exact,metal,price,unknown",
            "0,铁剑,a::b,1::3:,0.5:-2,7,4000000000,65535,255,-9000000000,1.5,2e3,kGold,12,x\n"
            "1,, ,,, +8 ,1,1,1,1,.5,1,7,,x\n");
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[0].id, 7);
  EXPECT_EQ(rows[0].name, "铁剑");
  EXPECT_EQ(rows[0].price, 12);
  EXPECT_EQ(rows[0].count, 4000000000u);
  EXPECT_EQ(rows[0].small, 65535);
  EXPECT_EQ(rows[0].tiny, 255);
  EXPECT_EQ(rows[0].large, -9000000000);
  EXPECT_EQ(rows[0].weight, 1.5f);
  EXPECT_EQ(rows[0].exact, 2000);
  EXPECT_FALSE(rows[0].isNew);
  EXPECT_EQ(rows[0].metal, Metal::kGold);
  // Numbers skip empty pieces, so "1::3:" gives 1 and 3, whereas words keep them.
  EXPECT_THAT(rows[0].numbers, ElementsAre(1, 3));
  EXPECT_THAT(rows[0].places, ElementsAre(0.5f, -2.0f));
  EXPECT_THAT(rows[0].words, ElementsAre("a", "", "b"));
  // Blanks and a plus sign are allowed around a number.
  EXPECT_EQ(rows[1].id, 8);
  EXPECT_EQ(rows[1].metal, Metal::kGold) << "by number";
  EXPECT_EQ(rows[1].name, "nameless") << "an empty cell changes nothing";
  EXPECT_EQ(rows[1].price, 5);
  EXPECT_THAT(rows[1].numbers, ElementsAre(9));
  EXPECT_THAT(rows[1].words, ElementsAre(" "));
}

TEST(CSVParser, ReadsLinesOfAnyLength) {
  // A blank line makes no row, but ",,," makes one of defaults. Cells under a nameless column or
  // past the header are dropped.
  auto rows = Parse("id,name,,price", "1\n\n2,b,x,3,4,5\n,,,\n");
  ASSERT_EQ(rows.size(), 3u);
  EXPECT_EQ(rows[0].id, 1);
  EXPECT_EQ(rows[0].name, "nameless");
  EXPECT_EQ(rows[1].price, 3);
  EXPECT_EQ(rows[2].id, 0);
  EXPECT_TRUE(Parse("id", "").empty());
}

TEST(CSVParser, OneCrLfIsTheOnlyLineEnd) {
  // A digit or a letter from a to f right after \xBF would be read as part of the escape, so the
  // first column cannot start with one.
  auto rows = CSVParser::ParseConfigs<Ware>("\xEF\xBB\xBFid,name\r\n\r\n\r\n1,a\nb\r\n2,c");
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[0].name, "a\nb");
  EXPECT_EQ(rows[1].name, "c");
}

TEST(CSVParser, NamesThePlaceOfWhatItCannotRead) {
  const struct {
    std::string csv, complaint;
  } kCases[] = {
      {"id,price\n\n\n1,2\n3,abc", "line 5, column \"price\": \"abc\""},
      {"id\n\n\n2.5", "\"2.5\""},
      {"id\n\n\n+-2", "\"+-2\""},
      {"tiny\n\n\n256", "\"256\""},
      {"count\n\n\n-1", "\"-1\""},
      {"weight\n\n\nnan", "\"nan\""},
      {"numbers\n\n\n1:x:2", "\"1:x:2\""},
      {"metal\n\n\nkTin", "\"kTin\""},
      {"id,price,id\n\n\n1,2,3", "two columns"},
      {"id\n1", "fewer than 3 lines"},
  };
  for (auto& c : kCases) {
    try {
      CSVParser::ParseConfigs<Ware>(c.csv);
      ADD_FAILURE() << "no complaint about " << c.csv;
    } catch (const std::runtime_error& e) {
      EXPECT_THAT(e.what(), HasSubstr(c.complaint));
    }
  }
  EXPECT_EQ(Parse("id,price,id", "1,2").size(), 1u) << "no row reaches the second one";
}

TEST(CSVParser, GivesBareCells) {
  // Here CRLF is not understood and the empty end of the text still counts as a line, unlike in
  // typed rows.
  EXPECT_THAT(CSVParser::Deserialize("a,b\r\nc,\r\n", 1),
              ElementsAre(ElementsAre("c", "\r"), ElementsAre("")));
  auto maps = CSVParser::DeserializeWithFieldName("id,,name\n\n\n5,x,Sword\n6\n", 3);
  ASSERT_EQ(maps.size(), 2u);
  EXPECT_EQ(maps[0], (std::map<std::string, std::string>{{"id", "5"}, {"name", "Sword"}}));
  EXPECT_EQ(maps[1].size(), 1u);
  // With nothing skipped, the header comes back as the first row.
  EXPECT_EQ(CSVParser::DeserializeWithFieldName("id\n5", 0)[0]["id"], "id");
}

TEST(CSVParser, AHundredThousandRows) {
  std::string csv = "id,name\n\n\n";
  for (int i = 1; i <= 100000; ++i) csv += Concat(i, ",ware ", i, "\n");
  auto rows = CSVParser::ParseConfigs<Ware>(csv);
  ASSERT_EQ(rows.size(), 100000u);
  EXPECT_EQ(rows.back().name, "ware 100000");
}

}  // namespace
