#pragma once
#include "client/config/CsvCatalog.h"

// The tables that the game ships with, for the tests of a process.
namespace tablefixture {

inline void UseGameTables() {
  static const game::CSVParser::Source source = game::TablesIn(game::kPackedTables);
  game::CSVParser::SetSource(source);
}

}  // namespace tablefixture
