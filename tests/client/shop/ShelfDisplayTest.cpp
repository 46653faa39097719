/*
 * Puts goods on and off a shelf that shows six at a time and compares which slots are seen, and
 * where, before and after one is taken away.
 */
#include "client/shop/ShelfDisplay.h"

#include "engine/ui/LayoutFile.h"
#include "tests/client/shop/ShopFixture.h"

namespace {

using namespace shopfixture;

// Where the goods stand that are seen, by slot.
std::map<std::string, Vec3> Seen(const ShelfDisplay& shelf) {
  std::map<std::string, Vec3> places;
  for (Node* slot : shelf.GetNode()->Find("picture")->Children())
    if (slot->Get<SpriteRenderer>()->Enabled()) places[slot->Name()] = slot->Position();
  return places;
}

class ShelfDisplayTest : public ShopTest {};

TEST_F(ShelfDisplayTest, TheFirstGoodsOfALargeShelfAreSeen) {
  constexpr int kIronSword = 201021;
  auto* shelf = BuildScene("shop/Shelf")->Get<ShelfDisplay>();
  shelf->ResetShelfUpgradeCfg(ShelfUpgradeConfigManager::inst()->getConfigByType(0, 12));
  auto turn = [&](int slot, bool isThere) {
    shelf->TakeEquipOnOrOff({slot, ToText(slot), kIronSword, 1}, 0, isThere, 0);
  };
  // Slot 9 comes first but is the one left out, so the slot number decides and not the order of
  // arrival.
  for (int slot : {9, 1, 2, 4, 5, 6, 8}) turn(slot, true);
  auto before = Seen(*shelf);
  EXPECT_EQ(before.size(), 6u);
  EXPECT_FALSE(before.count("9"));

  turn(4, false);
  auto after = Seen(*shelf);
  // The count has to be taken before after["9"] is read, because the map's operator[] adds a
  // missing key.
  EXPECT_EQ(after.size(), 6u);
  EXPECT_EQ(after["9"], before["4"]) << "the next one does not take the place that is free";
  before.erase("4");
  for (auto& [slot, place] : before) EXPECT_EQ(after[slot], place) << "slot " << slot << " has moved";
}

}  // namespace
