#pragma once
#include "client/stores/ItemBagProxy.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Text.h"

namespace game {

struct ItemInfoUIComp : Holder {
  Ref<Button> closeBtn;
  Ref<Text> nameTx, typeTx, desTx, inventoryTx;
  Ref<GUIIcon> icon;
  Ref<Animator> uiAnimator;
};

// What an item is for, and how many the player has.
class ItemInfoUIView : public PopupView<ItemInfoUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ItemInfoUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void ShowInfo(int itemid);
};

}  // namespace game
