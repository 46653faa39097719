/*
 * Measures two costs over the same ten tables: turning them into rows, and merely splitting their
 * text at line ends and commas. Both benchmarks go through EachTable, which calls a generic lambda
 * once for each pair of row type and table name, so their times can be set side by side.
 */
#include <benchmark/benchmark.h>

#include "client/config/BuildingConfig.h"
#include "client/config/CsvCatalog.h"
#include "client/config/EquipConfig.h"
#include "client/config/FurnitureConfig.h"
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/HeroConfig.h"
#include "client/config/ItemConfig.h"
#include "client/config/LanguageConfig.h"
#include "client/config/LookConfig.h"
#include "client/config/ShopConfig.h"

namespace bench {

using namespace game;

// The largest tables of the game, most of its bytes.
template <class Each>
void EachTable(Each each) {
  // The row type cannot be deduced from the name, so it is given by hand.
  each.template operator()<equipDisplayConfig>("shelf_dress");
  each.template operator()<EquipQualityConfig>("equip");
  each.template operator()<NewLanguageConfigData>("translate_EN");
  each.template operator()<NewLanguageConfigData>("translate_GER");
  each.template operator()<HeroAttributeConfigeData>("hero_attributes");
  each.template operator()<BuildingUpgradeConfig>("architecture_update");
  each.template operator()<EquipDrawingsConfig>("equip_property");
  each.template operator()<itemConfig>("item");
  each.template operator()<dressconfig>("dress");
  each.template operator()<FurnitureConfig>("furniture");
}

void ReadTables(benchmark::State& state) {
  CSVParser::SetSource(TablesIn(kPackedTables));
  // Summed before the timed loop, so that this pass over the texts is not measured.
  size_t bytes = 0;
  EachTable([&]<class Row>(const char* name) { bytes += CSVParser::GetCSV(name)->size(); });
  for (auto _ : state)
    EachTable([]<class Row>(const char* name) {
      benchmark::DoNotOptimize(CSVParser::GetConfigsFromCache<Row>(name));
    });
  // One pass reads this many bytes, so the total grows with the iterations.
  state.SetBytesProcessed(int64_t(bytes * state.iterations()));
}
BENCHMARK(ReadTables)->Name("tables, into rows")->Unit(benchmark::kMicrosecond);

// What no reader can do without: every byte seen, every cell found.
void SplitTables(benchmark::State& state) {
  CSVParser::SetSource(TablesIn(kPackedTables));
  for (auto _ : state)
    EachTable([]<class Row>(const char* name) {
      // Without DoNotOptimize the split cells would be unused and the work could be dropped.
      for (std::string_view line : Split(*CSVParser::GetCSV(name), '\n'))
        benchmark::DoNotOptimize(Split(line, ','));
    });
}
BENCHMARK(SplitTables)->Name("tables, only split")->Unit(benchmark::kMicrosecond);

}  // namespace bench
