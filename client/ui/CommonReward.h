#pragma once
#include "client/ui/GUIIcon.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// Something that the player gets or may get, as windows show it.
struct CommonRewardData {
  // Types of the item table that stand for something else, and two that are none of its.
  enum Type {
    kWorker = 14,
    kDrawingItem = 16,
    kEquip = 26,
    kFurniture = 40,
    kDress = 41,
    kToBag = 42,
    kDrawing = 1600
  };

  int rewardId =
      -1;  // an item's id; for kEquip that of a quality row, for kDrawing of a drawing; -1: nothing
  int64_t count = 0;
  int rarity = 0;  // 1 to 5, 0 for none
  int itemType = 0;
  int specialType = 0;  // 1 only for VIPs, 2 only with the seven-day pass

  CommonRewardData() = default;
  CommonRewardData(int id, int64_t amount, int rare, int type)
      : rewardId(id), count(amount), rarity(rare), itemType(type) {}
};

// How it looks and what it is called, in the player's language; empty texts where the tables lack it.
struct RewardLooks {
  std::string atlas, icon, outline, name, desc;
};
RewardLooks LooksOf(const CommonRewardData& data);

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

  void Awake() override;
};

}  // namespace game
