#pragma once
#include "client/config/ItemConfig.h"
#include "client/messages/OneRewardItem.h"
#include "engine/reflect/Property.h"

namespace game {

// One thing that the player is given, with its row of the item table and its picture.
struct AccessoryData : OneRewardItem {
  const itemConfig* config = nullptr;
  ItemType type{};  // none without a row

  AccessoryData() = default;
  AccessoryData(const OneRewardItem& reward) { SetInfo(reward); }
  void SetInfo(const OneRewardItem& reward);

  // Empty texts where the tables lack it.
  PROPERTY std::string atlas() const { return Picture().first; }
  PROPERTY std::string icon() const { return Picture().second; }

 private:
  std::pair<std::string, std::string> Picture() const;
};

}  // namespace game
