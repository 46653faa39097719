#pragma once
#include "client/shop/IndoorMapEditSys.h"
#include "client/ui/Buttons.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/uiWindow.h"
#include "engine/ui/Text.h"

namespace game {

struct ShopDesignUIComp : Holder {
  // The menus of design mode.
  Ref<Node> trans_edit;
  Ref<Button> btn_done, btn_edit_pets, btn_customize, btn_furniture, btn_expand;
  Ref<Button> btn_basement;  // scripts show it, and say what it does
  // What can be done with a piece of furniture.
  Ref<Node> trans_op;
  Ref<Button> btn_cancel, btn_upgrade, btn_storage, btn_resource, btn_content, btn_edit, btn_op_pets,
      btn_rotate, btn_store;
  Ref<BuyButton> btn_confirm;
  Ref<Button> btn_noRoom;  // lies over that one while a piece stands badly, and says so
  Ref<Button> btn_skin;    // scripts show it
  Ref<Node> balance;       // as much room as a button takes
  Ref<GUIIcon> img_resIcon;
  Ref<Text> txt_resName, txt_resNum, txt_op_pets, txt_affirm, txt_cancel;
  Ref<Image> slider_content;
  // What it is.
  Ref<Node> go_itemTitle, img_itemTitle;
  Ref<Text> txt_itemLevel, txt_itemTitle;
  std::vector<Ref<Text>> txt_itemBuffDeses;
  // What can be done with a floor or a wallpaper.
  Ref<Node> create_op;
  Ref<Button> btn_back, create_btn_rotate, btn_applyAll, btn_apply;
};

// Which buttons belong to a piece that is picked, moved or made.
enum class kPickTypeOp {
  PickTrunk,
  PickBin,
  PickShelf,
  PickCounter,
  PickDecor,
  PickPetHouse,
  PickCarpet,
  Num
};
enum class kEditTypeOp { EditUpgradable, EditDecor, Num };
enum class kCreateTypeOp { CreateFurniture, CreateFloor, CreateWall, None };
enum class kDesignMode { None, Pick, Edit, Create };

// Lies over the shop while the player looks at a piece of furniture or designs the shop, and offers what he can do.
class ShopDesignUIView : public ViewBase<ShopDesignUIComp> {
  SCRIPTED
 public:
  ShowType showType() override { return ShowType::stays; }
  std::string viewID() override { return "ShopDesignUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  void shiftIn() override;

  // Follows the mode that the shop is in.
  virtual void Refresh();
  virtual void UpdateTitle(int uid) { onPickItem(uid); }
  // How full the shelf is.
  virtual void reSetContentSliderVal();
  // A material has grown.
  virtual void RefreshStock(int itemId);
  virtual void RefreshUIUnlock();
  // Whether the piece may stand where it is.
  virtual void CanApply(bool can);

  virtual kPickTypeOp toPickOp(kTileGroupType type) const;
  virtual kEditTypeOp toEditOp(kTileGroupType type) const;
  virtual kCreateTypeOp toCreateOp(kTileGroupType type) const;

  // ---- For scripts
  virtual void editModeSelect(kTileGroupType type);
  virtual void createModeSelect(kTileGroupType type);
  virtual void showOpButtons(int modeIdx, const std::vector<Ref<Button>>& buttons, bool needAnim);
  // Whether there may be one more shelf, bin or storage box.
  virtual bool spaceCheck(int type1, int level) const;
  virtual void onReleaseItem() {}
  virtual void btn_emptyOnClick() {}
  virtual void checkHandlerList() {}

 protected:
  void DoHideAnimation() override;

 private:
  using Row = std::vector<Ref<Button>>;

  virtual void onPickItem(int uid);
  virtual void showItemTitle();
  virtual void setResourceStatus();
  virtual void setBuffDes(const FurnitureConfig* row);
  virtual void onCreateFurniture(const FurnitureEntry& entry);
  virtual void onCreateCustomize(int id);
  virtual void onCreateFailedSpace();

  virtual void initModeList();
  NOT_REFLECTED void ShowRow(Node* bar, const Row& row);
  virtual void ShowMenus(bool visible);
  virtual void ShowPrice(const FurnitureEntry& bought);
  // Says what is missing.
  virtual bool buyCheck(int costType, int64_t needGold, int64_t needGem, int needLevel) const;

  virtual void btn_storeOnClick();
  virtual void btn_upgradeOnClick();
  virtual void btn_expandOnClick();
  virtual void Leave(DesignMode mode);

  std::map<kPickTypeOp, Row> mPickOpBtnList;
  std::map<kEditTypeOp, Row> mEditOpBtnList;
  std::map<kCreateTypeOp, Row> mCreateOpBtnList;
  kDesignMode mDesignMode = kDesignMode::None;  // for scripts: what the player began
  IndoorData::Item mSelectItem;
  bool isCreating_ = false;    // a new piece, floor or wallpaper is being placed
  FurnitureEntry bought_;      // that piece, unless it comes from the store
  bool confirmbtnMeet = true;  // he can pay for it
};

}  // namespace game
