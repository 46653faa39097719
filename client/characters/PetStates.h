#pragma once
#include "client/characters/Pet.h"

// How a pet behaves.
namespace game {

class PetState : public StateBase {
  SCRIPTED
 public:
  void onExit() override { _pet->moveEndCompleteHandler = nullptr; }

  Ref<Pet> _pet;
};

// Goes somewhere, does a trick or two, rests and goes on.
class PetRambleState : public PetState {
  SCRIPTED
 public:
  int getState() const override { return int(MachinePetState::ramble); }
  void onEnter(const StateInfo* info) override;

 private:
  virtual void Show(int tricks);

  int timerId = 0;
};

// Keeps still for those who admire it.
class PetStayBySeeState : public PetState {
  SCRIPTED
 public:
  int getState() const override { return int(MachinePetState::stayBySee); }
  void onEnter(const StateInfo* info) override;
};

// Calls at the door.
class PetStayDoorWay : public PetState {
  SCRIPTED
 public:
  int getState() const override { return int(MachinePetState::stayDoorway); }
  void onEnter(const StateInfo* info) override;
};

}  // namespace game
