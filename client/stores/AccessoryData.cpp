/*
 * Joins a reward to its row of the item table in SetInfo, from which Picture then works out on
 * each call which table holds its atlas and icon.
 */
#include "client/stores/AccessoryData.h"

#include "client/config/EquipConfig.h"
#include "client/config/HeroConfig.h"

namespace game {

void AccessoryData::SetInfo(const OneRewardItem& reward) {
  static_cast<OneRewardItem&>(*this) = reward;
  config = ItemconfigManager::inst()->GetConfig(itemId);
  type = config ? ItemType(config->type) : ItemType();
  // Equipment may lack an item row, since Picture looks it up in the equipment table.
  if (!config && itemType != int(ItemType::Equip))
    LogError("OneRewardItem 未获取到对应itemCfg  itemID : ", itemId);
}

std::pair<std::string, std::string> AccessoryData::Picture() const {
  if (itemType == int(ItemType::Equip))
    if (const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(itemId))
      return {piece->equipDrawingsConfig->atlas, piece->equipDrawingsConfig->icon};
  if (!config) return {};
  // For a drawing or a hero, effect is the key into another table; without a row there, the item's
  // own picture does not step in.
  if (type == ItemType::EquipmentDrawing) {
    const auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfg(config->effect);
    return drawing ? std::pair(drawing->atlas, drawing->icon) : std::pair<std::string, std::string>();
  }
  if (type == ItemType::Hero) {
    const auto* calling = HeroProfessionConfigManager::inst()->GetConfig(config->effect);
    return calling ? std::pair(calling->atlas, calling->ocp_icon) : std::pair<std::string, std::string>();
  }
  return {config->atlas, config->icon};
}

}  // namespace game
