#pragma once
#include "client/config/ShopConfig.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// One thing that a new level unlocks. Its kind is the place of its column in "shopkeeper_update".
struct PlayerUpItemData {
  enum Kind {
    kMarket,
    kHeroSlot,
    kTrade,
    kMakerSlot,
    kShopSize,
    kAdventure,
    kWarrior,
    kWorker,
    kOccupation,
    kFurniture,
    kDecoration
  };
  int mainType = 0;
  int mainValue = 0;
  std::vector<int> subtypes;

  // Slots, the shop and professions are things that also cost gold.
  bool IsBought() const {
    return (mainType >= kHeroSlot && mainType <= kAdventure) || mainType == kOccupation;
  }
};

// All that a level unlocks, in the order in which it is shown.
std::vector<std::shared_ptr<PlayerUpItemData>> ParseLevel(const ShopkeeperUpconfig* row);

// One of the unlocked things in the list of the window.
struct PlayerUpItem : Holder {
  Ref<Button> selfBtn;
  Ref<Node> goldIcon, orderIcon;
  Ref<Image> typeIcon;
  Ref<Text> explainText, orderText;

  // Null hides it.
  void SetData(const std::shared_ptr<PlayerUpItemData>& shown, int index);
  void Awake() override;

  std::shared_ptr<PlayerUpItemData> data;
};

struct PlayerUpComp : Holder {
  Ref<Text> lvTipText, lvText;
  Ref<Button> continueBtn, shade;
  Ref<Node> shopKeeperTf, content, resItem;
  Ref<Animator> uiAnimator;
};

// Celebrates a new level, or several.
class PlayerUpView : public PopupView<PlayerUpComp> {
  SCRIPTED
 public:
  static constexpr int kItems = 5;

  std::string viewID() override { return ViewPrefabName::PlayerLevelUpUI; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  // All that has been unlocked since that level; 0: by the last one.
  virtual void Show(int before);

 protected:
  bool ShowAgain() override;

 private:
  virtual void ShowPage();
  virtual void GoOn();

  std::vector<std::shared_ptr<PlayerUpItemData>> unlocked_;
  int first_ = 0;  // of those that are seen
  std::vector<Ref<PlayerUpItem>> playerUpItemList;
};

// A picture in the explanation of an unlocked thing.
struct LevelUpShowItem : Holder {
  Ref<Image> contentGuiIcon, workerBg;
  Ref<Node> GoldIcon, type_bg;
  Ref<Text> orderTx;
  void SetData(const PlayerUpItemData& data, int itemId);
};

struct MsgBox_playerUpItemComp : Holder {
  Ref<Text> top_tip_text, bottom_tip_text;
  Ref<Button> closeBtn;
  Ref<Node> content, longItem, resItem, bottom_moneyIcon, bottom_moneyTips;
  Ref<Animator> uiAnimator;
};

// Explains one unlocked thing.
class MsgBoxPlayerUpItemUIView : public PopupView<MsgBox_playerUpItemComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::MsgBoxPlayerUpItemUI; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void setMsgText(const PlayerUpItemData& data);

 private:
  static constexpr int kItems = 4;
  std::vector<Ref<LevelUpShowItem>> items;
};

}  // namespace game
