/*
 * Supplies the texts of the tables and completes the rules once they are read. The fields of Rules
 * load themselves through Offered and Own; the constructor then checks what a new player needs and
 * builds what is looked up by other keys.
 */
#include "server/Rules.h"

#include "server/Game.h"
#include "server/OfferedTables.h"

namespace server {
namespace {

// Fails while the rules are read, rather than later when a player needs the row.
template <class Row>
void Demand(const Table<Row>& table, const char* name, int key) {
  if (!table.Find(key)) throw std::runtime_error(Concat("the table ", name, " lacks ", key));
}

}  // namespace

Rules::Source Rules::Offered(const char* name) const { return {name, tables_.Read(name)}; }
Rules::Source Rules::Own(const char* name) const {
  return {name, ReadFile(places_.own / Concat(name, ".csv"))};
}

// The fields are filled before this body runs, and `places_` and `tables_` are declared ahead of
// them because their initializers use both.
Rules::Rules(const Places& places, const OfferedTables& tables) : places_(places), tables_(tables) {
  Table<cfgb> words = Offered("forbidenWords");
  for (const cfgb* row : words.All()) forbiddenWords.emplace_back(row->forbiden_words);
  // Points into `pieces`, which must stay unchanged from here on.
  for (const EquipQualityConfig* piece : pieces.All()) qualities_[{piece->equip_id, piece->quality}] = piece;

  // What every player begins with.
  Demand(levels, "shopkeeper_update", 1);
  Demand(shopSizes, "shop_size", 1);
  for (const FirstPiece* piece : firstFurniture.All()) Demand(furniture, "furniture", piece->id);

  // A line for each column of cells: its number, then a value for each row.
  constexpr int kFirstOutside = 101;
  for (auto& line : CSVParser::Deserialize(tables.Read("indoormap").value_or(""), CSVParser::kSkipLine)) {
    int column = ToNumber<int>(line[0]).value_or(0) - kFirstOutside;
    for (size_t row = 1; column >= 0 && row < line.size(); ++row)
      if (ToNumber<int>(line[row]).value_or(0)) blockedOutside.emplace(column, int(row) - 1);
  }
}

int Rules::TierAt(int level) const { return game::TierAt(tiers.All(), level); }

const BuildingUpgradeConfig* Rules::LevelOf(int building, int level) const {
  return buildingLevels.First([&](const BuildingUpgradeConfig& one) {
    return one.architecture_id == building && one.architecture_lv == level;
  });
}

}  // namespace server
