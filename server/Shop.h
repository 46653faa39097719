#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// The groups of furniture, to be compared with the column `type_1`.
enum FurnitureGroup {
  kWallPaper = int(kTileGroupType::Wall),
  kFloor = int(kTileGroupType::Floor),
  kCarpet = int(kTileGroupType::Carpet),
  kWallDecoration = int(kTileGroupType::WallFurniture),
  kDecoration = int(kTileGroupType::Furniture),
  kCounter = int(kTileGroupType::Counter),
  kShelf = int(kTileGroupType::Shelf),
  kTrunk = int(kTileGroupType::Trunk),
  kResourceBin = int(kTileGroupType::ResourceBin),
  kOutdoorDecoration = int(kTileGroupType::OutdoorFurniture),
  kPetHouse = int(kTileGroupType::PetHouse)
};
// Of a piece and of the shop itself.
enum DesignState { kIdle, kBusy, kDone, kStored };

// Shelves, trunks and bins may only be as many as the shop's size allows.
bool HasRoomFor(const Player& player, const FurnitureConfig& kind, const Rules& rules);
// A new piece. It waits in the store until the player finds a place for it.
OneFurniture& AddFurniture(Player& player, int furnitureId, const Rules& rules);
inline bool HasFurniture(const Player& player, int furnitureId) {
  return std::ranges::count(player.furniture, furnitureId, &OneFurniture::furnitureId) > 0;
}
// Empties it before.
void PutInStore(Player& player, OneFurniture& piece);
// What time has finished by now.
bool IsShopDue(const Player& player, int now);
void AdvanceShop(Player& player, int now);
// Limits and values that follow from what stands in the shop.
void ReckonShop(Player& player, const Rules& rules);

// What one more costs who has so many.
int PriceOfNext(const FurnitureConfig& kind, int owned, const Rules& rules);
// What the next level of a piece takes and gives; null when there is none.
const BaseUpgradeConfig* NextLevel(const OneFurniture& piece, const Rules& rules);
const ShelfUpgradeConfig* ShelfLevel(const OneFurniture& shelf, const Rules& rules);
const ResourceBinUpgradeConfig* BinLevel(const OneFurniture& bin, const Rules& rules);

// The kinds of equipment that can be put there; none when the place is taken or not open yet.
std::vector<int> KindsAt(const OneFurniture& shelf, int place, const Rules& rules);
// Shows one more piece there: of this stack, or else the best one that is not shown yet. False when none fits.
bool FillFromStore(Player& player, OneFurniture& shelf, int place, const std::string& equipUid,
                   const Rules& rules);
// Lets the client see a piece come or go: from the store, or to the customer with that uid.
constexpr int kFromTheStore = 1;
void TellShelf(Turn& turn, const OneFurniture& shelf, const ShelfEquip& piece, bool isOn, int from);
// All that fits from the store.
void FillShelf(Turn& turn, OneFurniture& shelf);
// Shows a piece that has just come, and gives its shelf, where it is the last one. Null when none has room, and for what the
// player keeps for himself.
OneFurniture* Display(Player& player, int equipId, const Rules& rules);
// The same for so many that were bought.
void DisplayBought(Turn& turn, int equipId, int count);
// Takes pieces off until no more are shown than there are.
void ClearShelves(Player& player, BagEquip& equip);

// What the decorations that stand in the shop and before it are good for.
std::vector<const FurnitureBuffConfigData*> DecorationEffects(const Player& player, const Rules& rules);

// As the client wants it now: with the seconds that are left.
ShopData Dated(ShopData shop, int now);
OneFurniture Dated(OneFurniture piece, int now);

// Tells the client of every piece, and of every place on a shelf, that is another now.
void TellFurniture(Turn& turn, const Player& before, const Player& after);

}  // namespace server
