#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// What an item is; the column `type` of the table "item".
enum class ItemType {
  Glod = 1,
  Gem,
  Energy,
  Blueprint,
  Material,
  TaskMaterial,
  Bag,
  Box,
  Key,
  FusionStone,
  Activity,
  WarriorCoin,
  Hero,
  Craftsman,
  SpecialEquipment,
  EquipmentDrawing,
  Turntable,
  HeroExp,
  HeroTransfer,
  ExploreTimeItem,
  ExploreAddYieldItem,
  ExploreAttBonus,
  RecoverHeroItem,
  ExploreExpBonusItem,
  RepairEquipmentItem,
  Equip,
  Active,
  Gift,
  UnionCoin_self,
  UnionCoin_union,
  UnionRenown,
  Furniture = 40,
  ShopkeeperDress,
  HeroCard,
  MakeSlotNum,
  ExploreSlotNum,
  ShopSizeNum,
  HeroSlotNum,
  MarketSlotNum,
  Activity_WorkerGameCoin,
  EquipStarUp,
  HeroPropertyUp,
  PetSkin,
  PointActivity2Point = 55
};

// Anything that lies in the bag except equipment: materials, boxes, keys, drawings, currencies ...
struct itemConfig {
  int id = 0;
  std::string name, atlas, icon, model;
  int type = 0;      // ItemType
  int property = 0;  // rarity
  std::string desc;
  int price = 0, npc_price = 0, low_price_m = 0, low_price_d = 0;
  int amount_cap = 999999;
  int transaction = 0;
  int effect = 0;  // what it stands for: a drawing, a worker, a dress ... by type
  int effect_val = 0;
};

class ItemconfigManager : public TableManager<ItemconfigManager, itemConfig, &itemConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "item";

  // The item that carries a dress or a drawing.
  virtual const itemConfig* GetConfigByEffectId(int effectId) const {
    return table_.First([&](const itemConfig& item) { return item.effect == effectId; });
  }
};

// Meals that heal all who rest, and one.
constexpr int kFeastForAll = 150001, kSoupForOne = 150002;
// Repairs a broken piece; turns the wheel.
constexpr int kToolbox = 130400, kWheelTicket = 140001;

// A word that players may not write.
struct cfgb {
  int id = 0;
  std::string forbiden_words;
};

}  // namespace game
