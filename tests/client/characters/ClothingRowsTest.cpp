/*
 * Builds one row of the clothing shop from a small layout and checks what it shows for different
 * pieces and when it calls back. Seen() fills the row with a piece and turns its visible parts
 * into one text, so that a price, a reason for the lock and an empty place can be compared in a
 * table of cases. The same row is filled again and again, so what an earlier piece switched on
 * must be switched off by the next.
 */
#include "client/wardrobe/ClothingRows.h"

#include <gtest/gtest.h>

#include "engine/scene/World.h"
#include "engine/ui/LayoutFile.h"

namespace game {
namespace {

// The component's entry ties its fields to children by name, for example glodIcon to the child
// "gold". A name changed on one side must be changed on the other.
const char* const kRow = R"({"size": [100, 100], "ShopClothingItemComp": {
  "selfBtn": "btn", "icon": "icon", "select": "select", "grayImg": "gray", "saleBgIcon": "saleBg", "saleIcon": "sale",
  "selectImg": "mark", "buyObj": "buy", "buySelectObj": "chosen", "glodIcon": "gold", "gemIcon": "gem",
  "buyGemText": "price", "lockText": "lock"}, "children": [
  {"name": "btn", "OverrideAnimatorButton": {}}, {"name": "icon", "Image": {}}, {"name": "select", "Image": {}},
  {"name": "gray", "Image": {}}, {"name": "saleBg", "Image": {}, "GUIIcon": {}}, {"name": "sale", "Image": {}, "GUIIcon": {}},
  {"name": "mark"}, {"name": "chosen"}, {"name": "buy"}, {"name": "gold"}, {"name": "gem"},
  {"name": "price", "Text": {}}, {"name": "lock", "Text": {}}]})";

class ClothingRowsTest : public testing::Test {
 protected:
  // The row belongs to the built tree, which World::Clear() takes down, so the fixture does not
  // delete it.
  ClothingRowsTest() { row = BuildLayoutText(kRow, "row")->Get<ShopClothingItemComp>(); }
  ~ClothingRowsTest() override { World::Clear(); }
  // What the player sees of the price: gold, gems, a reason, or nothing.
  std::string Seen(const dressconfig& piece, bool worn = false) {
    // The data gets the address of the piece, so the piece must live as long as the row may use
    // it.
    auto data = std::make_shared<RoleSubTypeData>(worn, &piece);
    row->InitData(
        data, 0, [this](ShopClothingItemComp*, bool byPlayer) { calls += byPlayer ? "player " : "itself "; },
        9);
    // A reason counts only together with the grey cover; without it the text "no cover" makes the
    // comparison fail.
    if (row->lockText->Enabled()) return row->grayImg->Enabled() ? row->lockText->text : "no cover";
    if (!row->buyObj->ActiveSelf()) return "";
    return row->buyGemText->text + (row->gemIcon->ActiveSelf() ? " gems" : " gold");
  }

  ShopClothingItemComp* row = nullptr;
  std::string calls;
};

TEST_F(ClothingRowsTest, SayWhatAPieceCostsOrWhyItIsLocked) {
  // Type 1 shows money and type 2 diamonds, while 3 and 4 show a reason for the lock. With guide
  // set to 1, the cases of types 1, 3 and 4 show nothing.
  struct Case {
    dressconfig piece;
    const char* seen;
  } cases[] = {{{.name = "a", .get_type = 1, .price_money = 740}, "740 gold"},
               {{.name = "a", .get_type = 1, .price_money = 740, .guide = 1}, ""},
               {{.name = "a", .get_type = 2, .price_diamond = 20}, "20 gems"},
               {{.name = "a", .get_type = 3, .sale_id = 5}, "未解锁"},
               {{.name = "a", .get_type = 3, .guide = 1}, ""},
               {{.name = "a", .get_type = 4}, "大亨之路解锁"},
               {{.name = "a", .get_type = 4, .guide = 1}, ""}};
  for (auto& c : cases) EXPECT_EQ(Seen(c.piece), c.seen) << c.piece.get_type;
}

TEST_F(ClothingRowsTest, AWornPieceReportsItself) {
  dressconfig piece{.name = "红", .val = "#ff0000"};
  Seen(piece, true);
  // A worn piece calls back while it is filled in, before anybody clicks.
  EXPECT_EQ(calls, "itself ");
  // The table's colour has no alpha part, and the result is opaque.
  EXPECT_EQ(row->icon->color, (Color{1, 0, 0, 1}));
  EXPECT_TRUE(row->selectImg->ActiveSelf());
  row->selfBtn->clicked.Fire();
  // The click goes through the same callback, now marked as coming from the player.
  EXPECT_EQ(calls, "itself player ");
  row->Clear();
  EXPECT_EQ(row->Data(), nullptr);
  EXPECT_FALSE(row->GetNode()->ActiveSelf());
}

}  // namespace
}  // namespace game
