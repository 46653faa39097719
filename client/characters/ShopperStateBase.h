#pragma once
// What the states of a customer share.
#include "client/characters/Shopper.h"
#include "client/config/GameFacts.h"
#include "client/core/GameEventType.h"
#include "engine/base/Clock.h"

namespace game {

struct ShopperStateBase : StateBase {
  using State = MachineShopperState;
  using Act = kIndoorRoleActionType;
  using Events = GameEventType::ShopperEvent;

  ShopperStateBase(Shopper* shopper, State state) : _shopper(shopper), state_(state) {}
  int getState() const override { return int(state_); }
  // What he is about ends with the state.
  void onExit() override { StopRoutine(std::exchange(routine_, 0)); }

 protected:
  const OneShopper& Record() const { return _shopper->shopperData->data; }
  // Special customers are let through everywhere.
  bool IsSpecial() const { return !IsCommon(Record().shopperType); }
  void Begin(Routine routine) {
    StopRoutine(routine_);
    routine_ = _shopper->Run(std::move(routine));
  }

  Shopper* _shopper;

 private:
  State state_;
  RoutineId routine_ = 0;
};

}  // namespace game
