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

// One of the unlocked things in the list of the window.
struct PlayerUpItem : Holder {
  Ref<Button> selfBtn;
  Ref<Node> goldIcon, orderIcon;
  Ref<Image> typeIcon;
  Ref<Text> explainText, orderText;

  void SetData(const std::shared_ptr<PlayerUpItemData>& shown, int index);
  void doAnim(int index);
  void Clear();
  void Awake() override;

  std::shared_ptr<PlayerUpItemData> data;
};

struct PlayerUpComp : Holder {
  Ref<Text> lvTipText, lvText;
  Ref<Button> continueBtn, shade;
  Ref<Node> shopKeeperTf, content, resItem;
  Ref<Animator> uiAnimator;
};

// Celebrates a new level, or several one after the other.
class PlayerUpView : public PopupView<PlayerUpComp> {
  SCRIPTED
 public:
  static constexpr int kItems = 5;

  std::string viewID() override { return "PlayerUpUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  // Begins with the level after that one; 0: stays with what it shows.
  virtual void Show(int before);
  // All that the level unlocks, in the order in which it is shown.
  virtual void ParseConfig();

 protected:
  bool ShowAgain() override;

 private:
  virtual void ShowLevel();
  virtual void GoOn();

  int level_ = 0;  // 0: the player's
  const ShopkeeperUpconfig* config = nullptr;
  std::vector<std::shared_ptr<PlayerUpItemData>> datas;
  std::vector<Ref<PlayerUpItem>> playerUpItemList;
};

// A picture in the explanation of an unlocked thing.
struct LevelUpShowItem : Holder {
  Ref<Image> contentGuiIcon, workerBg;
  Ref<Node> GoldIcon, type_bg;
  Ref<Text> orderTx;
  void SetData(int mainType, int itemId, int mainValue);
  void Clear() { GetNode()->SetActive(false); }
};

struct MsgBox_playerUpItemComp : Holder {
  Ref<Text> top_tip_text, bottom_tip_text;
  Ref<Button> closeBtn;
  Ref<Node> content, longItem, resItem, bottom_moneyIcon, bottom_moneyTips, bottom_unlockTips;
  Ref<Animator> uiAnimator;
};

// Explains one unlocked thing.
class MsgBoxPlayerUpItemUIView : public PopupView<MsgBox_playerUpItemComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MsgBox_playerUpItem"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void setMsgText(const PlayerUpItemData& data);
  virtual void RefreshItems(const PlayerUpItemData& data);
  // Leads back to the level.
  virtual void CloseBtnOnClick();

 private:
  static constexpr int kItems = 4;
  std::vector<Ref<LevelUpShowItem>> items;
};

}  // namespace game
