#pragma once
#include "client/characters/Shopper.h"

// What a customer does in each of his states.
namespace game {

class ShopperStateBase : public StateBase {
  SCRIPTED
 public:
  // What he is about ends with the state.
  void onExit() override { StopRoutine(std::exchange(routine_, 0)); }

  Ref<Shopper> _shopper;

 protected:
  virtual const OneShopper& Record() { return _shopper->shopperData->data; }
  // Special customers are let through everywhere.
  virtual bool IsSpecial() { return !IsCommon(Record().shopperType); }
  // He goes without having been served, and the server hears of it.
  virtual void GiveUp(int reason);
  NOT_REFLECTED void Begin(Routine routine);

 private:
  RoutineId routine_ = 0;
};

// From the street to the door.
class ShopperToInDoorState : public ShopperStateBase {
  SCRIPTED
 public:
  int getState() const override { return int(MachineShopperState::toInDoor); }
  void onEnter(const StateInfo* info) override;
  void onUpdate() override;

  // ---- For scripts: a word on the way in
  // (0, 0, 0) where there is no cell for it.
  virtual MapCell randomTalkPos();
  virtual void talk();

 private:
  virtual void Arrive();
  // While the player is new, who does not find what he wants takes something that can be made; else 0.
  virtual int WishOfBeginner();

  bool canMoveToInDoor = false, moveEndHandlerTrigger = false;
  float answerTime = 0;
  NOT_REFLECTED WayTurn turn;
};

// A buyer looks around before he asks for the counter.
class ShopperRambleState : public ShopperStateBase {
  SCRIPTED
 public:
  int getState() const override { return int(MachineShopperState::ramble); }
  virtual void OnMade();
  void onEnter(const StateInfo* info) override;
  void onExit() override;

  // ---- For scripts: the first shelf that holds this piece of the bag and has room before it; -1 for none
  virtual int GetTargetShelfByEquipUid(const std::string& targetEquipUid);

 private:
  virtual ShopperRambleType Choose();
  virtual void SetTalk();
  // Without stops he asks for the counter at once.
  virtual std::vector<Shopper_PathData> Route();
  virtual int ShelfWithWish();
  virtual void shopperRambleEndComplete();

  std::map<int, std::vector<int>> weights;  // by the group's first number
};

// To a place before the counter.
class ShopperToCounterState : public ShopperStateBase {
  SCRIPTED
 public:
  int getState() const override { return int(MachineShopperState::toCounter); }
  void onEnter(const StateInfo* info) override;
  void onUpdate() override;

 private:
  bool canMoveToCounter = false;
  float timer = 0;
  NOT_REFLECTED WayTurn turn;
};

// Waits there until the player has dealt with him.
class ShopperQueuingState : public ShopperStateBase {
  SCRIPTED
 public:
  int getState() const override { return int(MachineShopperState::queuing); }
  void onEnter(const StateInfo* info) override;
  void onUpdate() override;

 private:
  virtual void DrawShakeTime();

  // Seconds.
  static constexpr float checkTopPopOutTime = 2, otherIdleAnimTime = 5;
  static constexpr float bubbleShakeAnimTime_bottom = 4, bubbleShakeAnimTime_top = 6;
  float checkTopPopOutTimer = 0, otherIdleAnimTimer = 0;
  float bubbleShakeAnimTime_time = 0, bubbleShakeAnimTime_timer = 0;
};

// The deal is over: he shows what he thinks of it, and puts on what he has bought.
class ShopperReadyToLeaveState : public ShopperStateBase {
  SCRIPTED
 public:
  int getState() const override { return int(MachineShopperState::readyToLeave); }
  void onEnter(const StateInfo* info) override;

 private:
  NOT_REFLECTED Routine End(EAIReadyToLeave type, int equipId);
  // Where the new piece will be carried. Returns the movement that puts it there.
  virtual std::string MakeRoom(EquipSubType kind);
};

// Out into the street, and away.
class ShopperLeaveState : public ShopperStateBase {
  SCRIPTED
 public:
  int getState() const override { return int(MachineShopperState::leave); }
  void onEnter(const StateInfo* info) override;
  void onUpdate() override;

 private:
  virtual void Complain(int reason);
  virtual void Go();

  static constexpr float kLongestSearch = 10;  // seconds; walled in for ever he just goes
  bool canLeave = false;
  float timer = 0;
  NOT_REFLECTED WayTurn turn;
};

}  // namespace game
