#pragma once
#include "client/config/EquipConfig.h"
#include "client/config/HeroConfig.h"
#include "client/config/SellPrice.h"
#include "client/messages/ShopperMessages.h"

// What client and server reckon alike at the counter.
namespace game {

// One price is changed once. After that he wants nothing else either.
inline bool IsPriceOpen(const OneShopper& shopper) { return !shopper.hasDisCount && !shopper.hasDouble; }

// Whether another piece from the shelves can be offered to him. Heroes buy what their profession wears, also for later;
// who has no profession knows what he wants.
inline bool CanSuggest(const OneShopper& shopper, const HeroProfessionConfigData* profession, int equipId,
                       const EquipDrawingsConfig& drawing) {
  return shopper.shopperType == int(EShopperType::Buy) && IsPriceOpen(shopper) &&
         equipId != shopper.targetEquipId && profession && profession->ContainsEquipSubType(drawing.sub_type);
}

// What a deal brings where the counter gives so much for one piece, while a buff adds so many per cent.
inline int EnergyOfDeal(const OneShopper& shopper, int ofCounter, float buff) {
  EShopperType type{shopper.shopperType};
  bool isLarge = type == EShopperType::Warrior || type == EShopperType::SellMultiple;
  return DealEnergy(isLarge ? ofCounter * shopper.targetCount : ofCounter, buff);
}

}  // namespace game
