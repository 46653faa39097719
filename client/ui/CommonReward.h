#pragma once
#include "client/messages/OneRewardItem.h"
#include "client/stores/ItemBagProxy.h"
#include "client/ui/GUIIcon.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// Something that the player gets or may get, as windows show it.
struct CommonRewardData {
  // What an item stands for: types of the item table, and one that is none of its.
  enum Type {
    kWorker = int(ItemType::Craftsman),
    kDrawingItem = int(ItemType::EquipmentDrawing),
    kEquip = int(ItemType::Equip),
    kFurniture = int(ItemType::Furniture),
    kDress = int(ItemType::ShopkeeperDress),
    kToBag = int(ItemType::HeroCard),
    kDrawing = 1600
  };

  // An item's id; for kEquip that of a quality row, for kDrawing of a drawing; -1: nothing.
  int rewardId = -1;
  int64_t count = 0;
  int rarity = 0;  // 1 to 5, 0 for none
  int itemType = 0;
  int specialType = 0;  // 1 only for VIPs, 2 only with the seven-day pass

  CommonRewardData() = default;
  CommonRewardData(int id, int64_t amount, int rare, int type)
      : rewardId(id), count(amount), rarity(rare), itemType(type) {}
  CommonRewardData(const OneRewardItem& item)
      : CommonRewardData(item.itemId, item.count, item.quality, item.itemType) {}
};
inline std::vector<CommonRewardData> RewardsOf(const std::vector<OneRewardItem>& items) {
  return {items.begin(), items.end()};
}

// How it looks and what it is called, in the player's language; empty texts where the tables lack it.
struct RewardLooks {
  std::string atlas, icon, outline, name, desc;
};
RewardLooks LooksOf(const CommonRewardData& data);
// What the item is called that brings it: "Blueprint: Iron Sword" for the drawing of an iron sword.
std::string ItemName(const CommonRewardData& data);
// The drawing that it is, or that the piece is made from; null for all else.
const EquipDrawingsConfig* DrawingBehind(const CommonRewardData& data);

// A reward in a cell: theme/RewardCell. A click explains it.
class CommonRewardItem : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> bgIcon, icon;
  Ref<Text> numText, nameText;
  Ref<Button> selfBtn;
  Ref<Node> tuzhiImg;  // marks drawings
  CommonRewardData data;

  // The same with its appearance, one after another.
  virtual void setData(const CommonRewardData& shown, int index);
  virtual void SetData(const CommonRewardData& shown);
  virtual void clearData() { GetNode()->SetActive(false); }
  virtual void doAnim(int index);

  void Awake() override;
};

}  // namespace game
