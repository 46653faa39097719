#pragma once
#include <optional>
#include "client/config/FurnitureConfig.h"

namespace game {

// The types of effects that decorations have.
enum class FurnitureBuffType {
  none,
  sell_subTypePriceUp,
  sell_allPriceUp,
  make_subTypeSpeedUp,
  make_allSpeedUp,
  make_subTypeQualityUp,
  make_allQualityUp,
  res_allSpeedUp,
  res_subTypeSpeedUp,
  hero_qualityUp,
  equip_damageRaceDown
};

// What several effects add together, in per cent. With a sub-type of equipment only those on it count.
inline float SumOfEffects(const std::vector<const FurnitureBuffConfigData*>& effects, FurnitureBuffType type,
                          std::optional<int> subType = {}) {
  float percents = 0;
  for (const FurnitureBuffConfigData* effect : effects)
    if (effect->type == int(type) && (!subType || effect->parameter_1 == *subType))
      percents += float(effect->getEffectVal());
  return percents;
}

}  // namespace game
