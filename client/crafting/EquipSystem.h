#pragma once
#include "client/core/BaseSystem.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/ESlotAnimType.h"
#include "client/ui/PieceWarnings.h"

namespace game {

class EquipListUIView;
class EquipMakingView;
class LackResUIView;
class ResourceBuyProductionUI;

// The way of a piece: drawing, costs, start, end. A making begins here at once and is reported to the server together
// with those that follow within a second; what the server says afterwards holds. See also EquipSystemCosts.cpp,
// EquipSystemReplies.cpp and EquipSystemWindows.cpp.
class EquipSystem : public BaseSystem {
  SCRIPTED
 public:
  // ---- Making
  virtual void getEquipInfo();
  virtual void EquipMakeStart(int equipDrawingId);
  virtual void SyncEquipMakerData();
  virtual void EquipSlotUpdate(int slotId);
  // `useGem` 1 pays with gems, 0 with energy.
  virtual void EquipMakeFaster(int slotId, int useGem);
  // Takes a finished piece.
  virtual void Equipmaked(int slotId);
  virtual void EquipFavorite(int equipDrawingId, bool favorite);
  virtual void request_equipStarUP(int equipDrawingId);

  // ---- Costs. What is missing is shown to the player.
  virtual bool CheckMakeEquipRes(int equipDrawingId);
  virtual bool checkRes(const needMaterialsInfo& need);
  virtual void _checkMakeEquipRes();
  virtual PieceWarnings GetWarnings(const EquipData& drawing) const;

  // ---- Slots: 0 pays with gold, 1 with gems
  virtual void BuyMakingSlot(int payType);

  // ---- Windows
  virtual void openEquipListUI();
  virtual void hideEquipListUI();
  // The next making goes into that slot; -1 is the first idle one.
  virtual void SelectEquip(int slotId);
  virtual void ShowMakeEquipList(int equipDrawingId, bool jump);
  virtual void showTargetEquipType(int equipDrawingId);
  virtual void RefreshEquipListUI();
  virtual void ShowMakingSlotInfo(int slotId);
  virtual void showEquipDrawingsInfoUI(int equipDrawingId, const EquipDataProxy::Drawings& list);
  virtual void showEquipInfoByEquipDrawingId(int equipDrawingId);
  virtual void hideEquipDrawingsInfoUI();
  virtual void refreshEquipInfoUIStarUp();
  virtual void OpenRequiredUI(int equipDrawingId, int quality, int count, bool allQuality);
  virtual void checkLackResUI();
  virtual void hideLackResUI();
  virtual void RefreshResProductionBar(int itemId);
  virtual void OnResItemChange(int itemId);
  virtual void showResourceBuyProductionUI(int itemId);
  // The window of one slot, if it is open.
  virtual void RefreshMakingView(int slotId, int makingState);
  virtual void HideMakingView();

  // For scripts: the windows that were opened last.
  Ref<EquipListUIView> equipListUIView;
  Ref<EquipMakingView> equipMakingView;
  Ref<LackResUIView> lackResUIView;
  Ref<ResourceBuyProductionUI> _resourceBuyProductionUI;

  // For scripts to fill: what leads to an item.
  virtual void showHelpLink(const itemConfig*) {}

  int currSlotHandler = -1;                     // the slot of the next making
  std::vector<needMaterialsInfo> lackResItems;  // what the last check missed

 protected:
  void AddListeners() override;
  // Another player may follow.
  void ReInitSystem() override;

 private:
  static constexpr int kRefusedSound = 39;
  static constexpr Color kWarningColor{1, 0xD9 / 255.0f, 7 / 255.0f, 1};

  virtual bool HasMakers(const EquipDrawingsConfig& drawing) const;

  // ---- Steps of a start
  virtual bool ChooseSlot();
  virtual void requestEquipMake(int equipDrawingId);
  virtual void LocalMakeEquip(const MakeStartSlot& start);
  virtual void UseComponent(const needMaterialsInfo& need);
  virtual void CheckEquipMakerList();
  // Once the server knows of all that was used up, its counts hold again.
  virtual void LetBagFollow();
  // The server does not have what is shown here.
  virtual void Resync();
  // What there is: drawings, slots and the bag.
  virtual void AskForAll();
  virtual void ResyncSoon();
  virtual void OnRelink();

  virtual void showLackResUIView();
  virtual void checkMakeSlotDirectPurchase(int price);

  // ---- Replies
  virtual void OnEquipDataResp(const Reply<Response_Equip_Data>& reply);
  virtual void OnEquipMakingListUpdate(const Reply<Response_Equip_MakingList>& reply);
  virtual void EquipMakeStartResp(const Reply<Response_Equip_MakeStart>& reply);
  virtual void EquipMakeRefreshResp(const Reply<Response_Equip_MakeRefresh>& reply);
  virtual void EquipMakeFasterResp(const Reply<Response_Equip_MakeFaster>& reply);
  virtual void EquipMakeEndResp(const Reply<Response_Equip_MakeEnd>& reply);
  virtual void EquipInfoChange(const Reply<Response_Equip_EquipInfoChange>& reply);
  virtual void EquipBuySlotResp(const Reply<Response_Equip_BuySlot>& reply);
  virtual void equipStarUpResp(const Reply<Response_Hero_UseEquipItem>& reply);
  virtual void SetSlots(const std::vector<MakingSlot>& slots);
  virtual void KeepGoing(const std::vector<MakeStartSlot>& starts);
  virtual bool DropStart(int slotId);
  virtual void AnnouncePiece(const Response_Equip_MakeEnd& made);
  virtual void HintAtShelf(int drawingId, bool isInStore);

  std::vector<MakeStartSlot> _makeStartList;  // begun here, the server does not know it yet
  std::deque<std::vector<MakeStartSlot>> startsOnTheWay_;
  bool isOutOfStep_ = false;  // a start was lost
  int SendMakeidTimerId = 0, resyncTimer_ = 0;
  int question_ = 0;               // which question the player may still answer
  int _lackResEquipDrawingId = 0;  // whose shortage was shown last
};

}  // namespace game
