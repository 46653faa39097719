/*
 * Adds up, anew on each call, the percents that decorations in the shop and before it give. The
 * getters all go through Sum, which walks two furniture lists of the shop's data and gathers the
 * effects of the pieces that stand there. GetBuffValByType picks the getter for a type and turns
 * its percents into a fraction. Nothing is kept between calls, so a piece that goes into storage
 * stops counting at the next question.
 */
#include "client/stores/FurnitureBuffMgr.h"

#include "client/stores/ShopDataProxy.h"

namespace game {

using Effect = FurnitureBuffType;

// With a sub-type only the buffs for it count.
static float Sum(Effect type, std::optional<int> subType = {}) {
  std::vector<const FurnitureBuffConfigData*> effects;
  for (kTileGroupType group : {kTileGroupType::Furniture, kTileGroupType::OutdoorFurniture}) {
    const IndoorData::Items* items = ShopDataProxy::inst()->GetEntitys(group);
    if (!items) continue;
    for (auto& item : *items) {
      // config is null for a style that the tables lack, so this has to be tested before buff_ids
      // is read.
      if (item->IsStored() || !item->config) continue;
      // An effect goes in once for each piece that carries it, so two equal pieces enter it twice.
      for (int id : item->config->buff_ids)
        if (const auto* effect = FurnitureBuffConfigManager::inst()->GetConfig(id)) effects.push_back(effect);
    }
  }
  return SumOfEffects(effects, type, subType);
}

float FurnitureBuffMgr::GetBuffValByType(Effect buffType, int subType) {
  float sum = 0;
  // subType is read by the two sub-type cases only; the others ignore it.
  switch (buffType) {
    case Effect::sell_subTypePriceUp:
      sum = getSubtypeEquipSellPriceUp(EquipSubType(subType));
      break;
    case Effect::sell_allPriceUp:
      sum = getAllEquipSellPriceUp();
      break;
    case Effect::make_subTypeSpeedUp:
      sum = getSubtypeEquipMakeSpeedUp(EquipSubType(subType));
      break;
    case Effect::make_allSpeedUp:
      sum = getAllEquipMakeSpeedUp();
      break;
    case Effect::equip_damageRaceDown:
      sum = getEquipDamageRaceDown();
      break;
    default:
      break;
  }
  // 15 percent become 0.15, and a sum of -5 becomes 0.
  return std::max(sum, 0.f) / 100;
}

float FurnitureBuffMgr::getSubtypeEquipSellPriceUp(EquipSubType subType) {
  return Sum(Effect::sell_subTypePriceUp, int(subType));
}
float FurnitureBuffMgr::getAllEquipSellPriceUp() { return Sum(Effect::sell_allPriceUp); }
float FurnitureBuffMgr::getSubtypeEquipMakeSpeedUp(EquipSubType subType) {
  return Sum(Effect::make_subTypeSpeedUp, int(subType));
}
float FurnitureBuffMgr::getAllEquipMakeSpeedUp() { return Sum(Effect::make_allSpeedUp); }
float FurnitureBuffMgr::getEquipDamageRaceDown() { return Sum(Effect::equip_damageRaceDown); }

}  // namespace game
