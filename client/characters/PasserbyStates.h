#pragma once
#include "client/characters/Passerby.h"
#include "client/characters/WayTurn.h"

// How somebody comes along the street and goes again.
namespace game {

class PasserbyState : public StateBase {
  SCRIPTED
 public:
  Ref<Passerby> passerby;
};

// Out of sight: the shop is not seen, or he rests until the next time.
class PasserbyOnWaitState : public PasserbyState {
  SCRIPTED
 public:
  int getState() const override { return int(MachinePasserbyState::wait); }
  void onEnter(const StateInfo* info) override;
};

// Comes into the street, or stands where he was.
class PasserbyOnCreateState : public PasserbyState {
  SCRIPTED
 public:
  int getState() const override { return int(MachinePasserbyState::onCreate); }
  void onEnter(const StateInfo* info) override;
};

// To the place where he will lose something.
class PasserbyToDropState : public PasserbyState {
  SCRIPTED
 public:
  int getState() const override { return int(MachinePasserbyState::toDrop); }
  void onEnter(const StateInfo* info) override;
  void onUpdate() override;
  // Also when the player leaves the shop meanwhile: it is there when he comes back.
  void onExit() override;

 private:
  bool canMove = false;
  NOT_REFLECTED WayTurn turn;
};

// Out of the street.
class PasserbyToLeaveState : public PasserbyState {
  SCRIPTED
 public:
  int getState() const override { return int(MachinePasserbyState::toLeave); }
  void onEnter(const StateInfo* info) override;
  void onUpdate() override;

 private:
  virtual MapCell Exit();

  bool canLeave = false;
  NOT_REFLECTED WayTurn turn;
};

}  // namespace game
