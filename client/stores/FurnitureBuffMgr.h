#pragma once
#include "client/config/DecorationEffects.h"
#include "client/config/EquipConfig.h"
#include "client/core/Singleton.h"

namespace game {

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
