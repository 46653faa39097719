#pragma once
#include "client/config/EquipConfig.h"
#include "client/core/Singleton.h"

namespace game {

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

// What the decorations that stand in the shop and before it add to prices, work and heroes.
class FurnitureBuffMgr : public TSingletonHotfix<FurnitureBuffMgr> {
  SCRIPTED
 public:
  virtual void init() {}
  // A fraction, never below 0. Types that are not listed below give 0.
  virtual float GetBuffValByType(FurnitureBuffType buffType, int subType);

  // Percents.
  virtual float getSubtypeEquipSellPriceUp(EquipSubType subType);
  virtual float getAllEquipSellPriceUp();
  virtual float getSubtypeEquipMakeSpeedUp(EquipSubType subType);
  virtual float getAllEquipMakeSpeedUp();
  virtual float getEquipDamageRaceDown();
};

}  // namespace game
