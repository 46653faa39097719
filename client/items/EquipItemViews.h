#pragma once
#include "client/core/BaseSystem.h"
#include "client/steps/ShelfWay.h"
#include "client/stores/ItemBagProxy.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/Pager.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Text.h"

namespace game {

struct EquipItemDataComp : Holder {
  Ref<Button> closeBtn, leftBtn, rightBtn, drawingBtn, removeBtn;
  Ref<Toggle> lockBtn;
  Ref<GUIIcon> equipIconBg, equipIcon, equipSubTypeIcon, qualityIcon;
  Ref<Node> qualityFrame;
  Ref<Text> equipNameTx, equipSubTypeTx, qualityText, desTx, inBoxNumberTx, inShelfNumberTx;
  Ref<EquipFacts> facts;
  Ref<ShelfWay> shelfWay;  // while none of them is on show
  Ref<Animator> uiAnimator;
};

// All about one stack of equipment, or about a piece that the player need not own.
class EquipItemDataView : public PopupView<EquipItemDataComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "EquipItemDataUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;

  // Without a stack the window closes. The arrows lead through the list.
  virtual void setEquipItem(const std::shared_ptr<EquipItem>& item, const ItemBagProxy::Equips& equipitems);
  // After the bag has changed.
  virtual void UpdateList();
  // The stack before or after that one, in a circle; empty where there is no other.
  virtual std::string GetFrontEquipItem(const std::string& uid) const { return Neighbour(uid, -1); }
  virtual std::string GetNextEquipItem(const std::string& uid) const { return Neighbour(uid, 1); }

 protected:
  bool ShowAgain() override;

 private:
  virtual void TurnTo(const std::string& uid);
  virtual std::string Neighbour(const std::string& uid, int step) const;

  Pager<std::string> pager_;
  std::shared_ptr<EquipItem> equip;
  ItemBagProxy::Equips currItemList;
};

// One material that comes back.
class ResolveEquipItem : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> resIcon;
  Ref<Text> countTx, addTx;
  virtual void SetData(int itemID, int addCount, int count);
  virtual void Clear() { GetNode()->SetActive(false); }
};

struct ResolveEquipUIComp : Holder {
  Ref<Button> closeBtn, addBtn, delBtn, cancelBtn, resolveBtn;
  Ref<GUIIcon> equipIcon;
  Ref<Text> titleTx, resolveNumTx, tipsTx;
  std::vector<Ref<ResolveEquipItem>> items;
  Ref<Animator> uiAnimator;
};

// Takes pieces of a stack apart for their materials.
class ResolveEquipUI : public PopupView<ResolveEquipUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ResolveEquipUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;

  virtual void SetData(const std::shared_ptr<EquipItem>& equipItem);
  // After the bag has changed.
  virtual void UpdateList();
  // One piece more or fewer, round and round.
  virtual void setResolveNum(bool isAdd);

 private:
  virtual void refrshResolveEquipItems();
  virtual void resolveEquip();

  std::shared_ptr<EquipItem> _data;
  int resolveNum = 1;
};

// Opens both windows and keeps them current.
class EquipItemDataUIMediator : public BaseSystem {
  SCRIPTED
 public:
  // For scripts: the windows that were opened last, and the stack that was asked for by its uid.
  Ref<EquipItemDataView> equipItemDataView;
  Ref<ResolveEquipUI> equipResolveUI;
  std::string currequipUid;

  virtual void openUI(const std::string& equipuid, int equipid, const ItemBagProxy::Equips& equipitems);
  virtual void closeUI();
  virtual void openEquipResolveUI(const std::shared_ptr<EquipItem>& equipItem);
  virtual void closeEquipResolveUI();

 protected:
  void AddListeners() override;

 private:
  virtual void onBagEquipUpdate();
  virtual void onEquipLockOneRefresh(const std::string& uid);
};

}  // namespace game
