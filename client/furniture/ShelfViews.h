#pragma once
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/stores/IndoorData.h"
#include "client/stores/ItemBagProxy.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/Pager.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "engine/ui/Text.h"

namespace game {

class Furniture;

// The next piece of its kind that stands in the shop.
int NextFurniture(int uid, int step);
// A piece that a window has shown is marked again, unless the player has left it meanwhile.
void SelectAgain(Furniture* piece);
constexpr int kNextPieceSound = 21;

// One place of a shelf: empty, filled or not open yet.
struct ShelfGridComp : Holder {
  Ref<Button> equipBtn, infoBtn;
  Ref<Node> img_lock, img_add, img_Equip_Bg, qualityFrame, obj_superEquipSign;
  Ref<GUIIcon> equipIcon, qualityIcon;
  std::vector<Ref<GUIIcon>> typeIconGUI;  // what it takes

  void Show(const ShelfUpgradeConfig& row, int place, const ShopDesignItem& shelf);
};

// All places of a shelf, how it looks at the levels 1, 6 and 11, and what it takes.
struct ShelfContentCtrlComp : Holder {
  std::vector<Ref<ShelfGridComp>> m_nodeList;
  std::vector<Ref<GUIIcon>> img_contentTypeList, img_levelShelfList;

  void Show(const ShopDesignItem& shelf);
};

struct ShelfContentUIComp : Holder {
  Ref<Button> closeBtn, btn_left, btn_right;
  Ref<Node> shelfTf;  // here the shelf itself stands meanwhile
  Ref<GUIIcon> img_title;
  Ref<Text> nameTx;
  Ref<ShelfContentCtrlComp> ctrl;
  Ref<Animator> uiAnimator;
};

// What stands on one shelf, and what else could.
class ShelfContentUIView : public PopupView<ShelfContentUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ShelfContentUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override;
  virtual void setItem(const IndoorData::Item& item);
  virtual void TurnTo(int uid);
  // Nothing for another shelf.
  virtual void RefreshShelfGridItem(const IndoorData::Item& shelf);

 protected:
  void beforeDispose() override { Borrow(nullptr); }
  bool ShowAgain() override;

 private:
  virtual void Borrow(Furniture* furniture);

  Pager<int> pager_;
  IndoorData::Item mitem;
  Ref<Furniture> mShelf;
};

struct ShelfInventoryItem : Holder {
  Ref<Button> pickBtn, infoBtn;
  Ref<Image> itemBgIcon;
  Ref<GUIIcon> itemIcon, qualityIcon;
  Ref<Text> itemNameTx, levelTx, storeTx, clickToLookTx;
  Ref<Toggle> lockToggle;
  Ref<Node> qualityFrame, obj_superEquipSign;
};

struct ShelfInventoryComp : Holder {
  Ref<Button> closeBtn;
  Ref<ListView> suggestItemList;
  Ref<Animator> uiAnimator;
};

// The equipment of the bag that a place of a shelf takes; first the way to the market.
class ShelfInventoryUIView : public PopupView<ShelfInventoryComp> {
  SCRIPTED
 public:
  std::vector<int> typeIdArray;  // the kinds that it shows

  std::string viewID() override { return "ShelfInventoryUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override;
  void shiftIn() override;
  virtual void GetItemLists(const std::vector<int>& typeIdArray, int shelfUid, bool needShowUIAnim);
  virtual void Refresh() { GetItemLists(typeIdArray, shelfUid, false); }
  virtual bool IsFor(const ShopDesignItem& shelf) const { return shelf.uid == shelfUid; }

 private:
  virtual void Render(int index, ShelfInventoryItem* cell);
  virtual void Pick(int index);

  int shelfUid = 0;
  bool mNeedShowAnim = false;  // cells appear one after another
  std::vector<std::shared_ptr<EquipItem>> currOnShelfEquips;
  NOT_REFLECTED SimpleScroller<ShelfInventoryItem> scroller_;
};

}  // namespace game
