#pragma once
#include "client/config/EquipConfig.h"
#include "client/core/IDataModelProx.h"
#include "client/core/Moment.h"
#include "client/core/Singleton.h"
#include "client/messages/EquipMessages.h"
#include "engine/animation/Tween.h"
#include "engine/base/Signal.h"
#include "engine/reflect/Property.h"
#include "engine/render/SpriteRenderer.h"

namespace game {

// One drawing of the player.
struct EquipData {
  int equipDrawingId = 0;
  int level = 1;
  float sellAddition = 1;  // factor of the price of its pieces
  int mainType = 0, subType = 0;
  int equipState = 0;
  int beenMake = 0;
  int progressLevel = 0;  // milestones reached, 0 to 5
  int lastMakeTime = 0, unlockTime = 0, activateTime = 0;
  int favorite = 0;
  int starLevel = 0;
  int sellPrice = 0, buyPrice = 0;  // of the plain piece
  // With what the milestones save. A component with the id 0 is none.
  std::vector<needMaterialsInfo> needRes;
  needMaterialsInfo specialRes_1, specialRes_2;
  std::vector<progressItemInfo> progresInfoList;  // the five milestones
  int barMaxValue = 0, currBarValue = 0;          // the way to the next one
  double makeTime = 0;                            // seconds
  bool isNew = false;

  bool IsActive() const { return equipState == EquipInfo::kActive; }
  // For scripts: never made, and nobody has said on this device that it is no news.
  PROPERTY bool isNewActivate() const;
  void SetisNewActivate(bool isNews) const;
  void UpdateMackAddition(const EquipInfo& info, const EquipDrawingsConfig& row);
};

// A place in which one piece is made at a time.
class EquipMakerSlot : public Object {
  SCRIPTED
 public:
  int slotId = 0;
  int level = 1;
  int equipDrawingId = 0;
  double totalTime = 0;  // seconds of the whole making
  Moment end;            // only the server's answer makes it a done one
  int makeState = MakingSlot::kIdle;
  // Hears of each second of a making: the drawing, and what is left.
  std::function<void(int equipDrawingId, float secondsLeft)> coolTimeChange;

  PROPERTY virtual int currTime() const { return end.Left(); }
  virtual void StartWork(int drawingId, double countdown, double total, int state);
  // Nobody asks for its end any more; state and times stay.
  virtual void CancelWork();
  // Makes it idle.
  virtual void EndMake();
  virtual void ReInit() { EndMake(); }

  // ---- For scripts alone
  bool isAdvanced = false, working = false;
  double countDown = 0;
  NOT_REFLECTED Tween timerTween;
  PROPERTY virtual int endTime() const { return end.Time(); }
  virtual void UpLevel() { isAdvanced = true; }

 private:
  virtual void update();
  int timerId = 0;
};

// What the player can make and is making. EquipSystem fills it from the server's answers.
class EquipDataProxy : public TSingletonHotfix<EquipDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Drawing = std::shared_ptr<EquipData>;
  using Drawings = std::vector<Drawing>;
  using Slot = std::shared_ptr<EquipMakerSlot>;

  Signal<> onReady;  // a piece is finished while the player is in his shop

  void Init() override;
  void Clear() override;

  // ---- Drawings. Null for one that the player does not have.
  virtual Drawing GetEquipData(int equipDrawingId) const;
  // 0 all, 1 weapons, 2 armour, 3 the others.
  virtual Drawings GetEquipDatas(int type) const;
  virtual Drawings GetEquipDatasBySubTypes(const std::vector<int>& subTypes, int eqiupLevel) const;
  virtual Drawings GetFavoriteEquipDatas() const;
  virtual Drawings GetActivity_WorkerGameAddRateEquipDatas() const;
  // What was made last comes first, here and in the store.
  virtual Drawings GetCompareEquipDatas();
  // The drawings of one kind that are shown as still to unlock.
  virtual std::vector<int> GetNotUnLockEquips(int type) const;
  // What that worker can make now, the highest level first.
  virtual Drawings GetEquipsByWorkerId(int workerId) const;
  virtual bool compare(int equipDrawingId, int subtype) const;
  virtual void updateEquipInfo(const EquipInfo& info, bool isnew);

  // ---- Drawings that are new since the player looked last
  virtual void SetNewEquipDrawing(int drawingid) { NewEquip.push_back(drawingid); }
  virtual bool hasNewEquipDrawing() const { return !NewEquip.empty(); }
  virtual void ClearNewEquip() { NewEquip.clear(); }

  // ---- Slots. Null or -1 where there is none.
  std::vector<Slot> equipSlotList;
  virtual int mskeSlotCount() const { return int(equipSlotList.size()); }
  virtual Slot GetMakeSlotByIndex(int index) const;
  virtual Slot GetMakeSlot(int slotid) const;
  virtual int GetIdleEquipMakeSlot(int ignoreid) const;
  virtual int GetIdleEquipMakeSlotNum() const;
  virtual std::vector<int> GetAllWorkEquipMakeSlot() const;
  virtual Slot AddMakeSlot(int slotid);
  // Done ones first, then those that are done soonest, then idle ones.
  virtual void MaskeSlotsSort();
  virtual void ClearMakeSlots();

  Drawings EquipDataList;               // in the order of their arrival
  std::vector<int> NotUnlockEquipList;  // what milestones to come will unlock
  std::vector<int> NewEquip;
  bool lackResIsShowing = false;  // the window that shows what is short
  std::string toequipUid;         // the piece whose quality was raised last

  // ---- For scripts alone
  virtual Slot GetFreeMakeSlot() const { return GetMakeSlot(GetIdleEquipMakeSlot(-1)); }
  virtual const std::vector<int>& GetAllNewDrawings() const { return NewEquip; }
  // Whether it is one of them; it stays.
  virtual bool RemoveNewDrawing(int drawingid) const;
  int equipSubTypeCount = 0;  // kinds of drawings seen
  int slotId = 0, toStoreBasket = 0, isFromSlotOrBox = 0;
  bool needWait = false, onOrOff = false;
  std::string equipUid;
  Ref<SpriteRenderer> spriteRender;
};

inline EquipDataProxy& Crafting() { return *EquipDataProxy::inst(); }

}  // namespace game
