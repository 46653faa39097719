#include "client/stores/FurnitureBuffMgr.h"

#include "client/stores/ShopDataProxy.h"

namespace game {

using Type = FurnitureBuffType;

// With a sub-type only the buffs for it count.
static float Sum(Type type, std::optional<EquipSubType> subType = {}) {
  std::vector<const FurnitureBuffConfigData*> effects;
  for (kTileGroupType group : {kTileGroupType::Furniture, kTileGroupType::OutdoorFurniture}) {
    const IndoorData::Items* items = ShopDataProxy::inst()->GetEntitys(group);
    if (!items) continue;
    for (auto& item : *items) {
      if (item->IsStored() || !item->config) continue;
      for (int id : item->config->buff_ids)
        if (const auto* effect = FurnitureBuffConfigManager::inst()->GetConfig(id)) effects.push_back(effect);
    }
  }
  return SumOfEffects(effects, type, subType ? int(*subType) : 0);
}

float FurnitureBuffMgr::GetBuffValByType(Type buffType, int subType) {
  float sum = 0;
  switch (buffType) {
    case Type::sell_subTypePriceUp:
      sum = getSubtypeEquipSellPriceUp(EquipSubType(subType));
      break;
    case Type::sell_allPriceUp:
      sum = getAllEquipSellPriceUp();
      break;
    case Type::make_subTypeSpeedUp:
      sum = getSubtypeEquipMakeSpeedUp(EquipSubType(subType));
      break;
    case Type::make_allSpeedUp:
      sum = getAllEquipMakeSpeedUp();
      break;
    case Type::equip_damageRaceDown:
      sum = getEquipDamageRaceDown();
      break;
    default:
      break;
  }
  return std::max(sum, 0.f) / 100;
}

float FurnitureBuffMgr::getSubtypeEquipSellPriceUp(EquipSubType subType) {
  return Sum(Type::sell_subTypePriceUp, subType);
}
float FurnitureBuffMgr::getAllEquipSellPriceUp() { return Sum(Type::sell_allPriceUp); }
float FurnitureBuffMgr::getSubtypeEquipMakeSpeedUp(EquipSubType subType) {
  return Sum(Type::make_subTypeSpeedUp, subType);
}
float FurnitureBuffMgr::getAllEquipMakeSpeedUp() { return Sum(Type::make_allSpeedUp); }
float FurnitureBuffMgr::getEquipDamageRaceDown() { return Sum(Type::equip_damageRaceDown); }

}  // namespace game
