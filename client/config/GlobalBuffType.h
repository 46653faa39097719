#pragma once

namespace game {

// What a buff for the whole shop does; also its row in the table "overall_buff".
enum class GlobalBuffType {
  none,
  sell_priceUp,
  sell_expUp,
  sell_energyUp,
  sell_doublePriceUp,
  make_equipSpeedUp,
  make_equipRarityUp,
  make_materialsSpeedUp,
  explore_speedUp,
  hero_restTimeDown,
  explore_dropUp,
  explore_heroExpUp,
  hero_rarityUp,
  box_uniqueAwardUp,
  sell_doubleEnergyDown,
  make_equipDoubleUp
};

enum class GlobalBuffState { Running = 1, Ended };

}  // namespace game
