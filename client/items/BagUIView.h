#pragma once
#include "client/stores/ItemBagProxy.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "engine/ui/Text.h"

namespace game {

// One thing that the player owns.
class bagListItem : public Holder {
  SCRIPTED
 public:
  enum Kind { kEquip, kPart, kOther };
  enum Click { kCell, kInfo };

  Ref<Button> selfBtn, infoBtn;
  Ref<Toggle> lockToggle;
  Ref<GUIIcon> itemBgIcon, qualityIcon, itemIcon, boxKeyIcon, shelfIcon;
  Ref<KindSign> equipSubTypeIcon;
  Ref<Text> itemNameTx, typeText, levelTx, storeTx, sellPriceText, referralText, boxBottomText, boxKeyNumText;
  Ref<Node> level, price, box, marketImg, qualityFrame, obj_superEquipSign;
  Ref<Node> noShelf;  // the furniture without which customers never see it
  // With the stack's uid, or the item's id as text.
  std::function<void(const std::string& uid, int fromType)> itemOnclick;

  virtual void setData(const std::shared_ptr<EquipItem>& item);
  virtual void setData(const Item& item);
  virtual void setOtherData(const Item& item);
  // What the server says of a stack that is shown; the lock springs back if it has refused it.
  virtual void onEquipLockOneRefresh(const std::string& equipUid);
  virtual void showAnim(int index);

  void Awake() override;

 private:
  virtual void setTypeState(Kind kind, bool isBox);
  virtual void ShowItem(const Item& item, Kind kind);
  virtual void onselfclick(int fromType);

  std::string uid;
  std::shared_ptr<EquipItem> currEquip;
};

struct BagComp : Holder {
  Ref<Button> closeBtn, sortordButton;
  Ref<ToggleGroup> toggleGroup;
  Ref<ListView> loopListView;
  Ref<Text> bagLimitText, sortText;
  Ref<Node> nullItem, maskObj;  // the latter over cells that still appear
  Ref<Animator> uiAnimator;
};

// All that the player owns, in three tabs: equipment, parts to make it from, everything else.
class BagUIView : public PopupView<BagComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "BagUI"; }
  std::string sortingLayerName() override { return "window"; }
  ShowType showType() override { return ShowType::list; }
  bool keepsPlace() override { return true; }
  void onInit() override;
  void onShown() override;
  void shiftIn() override;

  // After the bag has changed.
  virtual void refreshList();
  // For scripts alone: another tab, with what was read last.
  virtual void ChangeStart(int state);

 protected:
  void DoShowAnimation() override;

 private:
  virtual void mainTypeSelectedChange(int index);
  virtual void ReadItems();
  virtual void showInfo();
  virtual int getItemCount() const;
  NOT_REFLECTED void setBagItemData(int itemIndex, bagListItem* cell);
  virtual void ListItemOnClick(const std::string& uid, int fromType);
  virtual void UseItem(const Item& item);
  virtual void OpenBox(int itemId);
  virtual void OpenWheel();
  virtual void sortBtnOnclick();
  virtual void SetSortBtnText();

  // What the third tab lists: ItemType. Scripts may add to it.
  std::vector<int> types{4,  8,  13, 15, 16, 17, 18, 19, 20, 21, 22,
                         23, 24, 25, 42, 48, 49, 50, 54, 56, 57, 58};
  int currState = 0;  // the tab
  SortType currEquipSortType = SortType::Time;
  ItemBagProxy::Equips bagEquipList;
  ItemBagProxy::Items bagItemList;
  bool needShowAni = false;  // cells appear one after another
  NOT_REFLECTED SimpleScroller<bagListItem> scroller_;
};

}  // namespace game
