/*
 * Declares the shopkeeper's four states, which share a reference to him and a way to speak a
 * random line. Shopkeeper::Init makes them and hands him over; after that each one acts through
 * his public methods and keeps just its own timers and flags.
 */
#pragma once
#include "client/characters/Pet.h"
#include "client/characters/Shopkeeper.h"

// How the shopkeeper behaves.
namespace game {

class ShopkeeperState : public StateBase {
  SCRIPTED
 public:
  Ref<Shopkeeper> _shopkeeper;

 protected:
  virtual void Say(TalkConditionType condition);
};

// Stands at the counter.
class ShopkeeperOnCounterRoundState : public ShopkeeperState {
  SCRIPTED
 public:
  int getState() const override { return int(MachineShopkeeperState::onCounterRound); }
  void onEnter(const StateInfo* info) override;
  void onUpdate() override;

 private:
  // Seconds.
  static constexpr float logicRunTime = 1, otherIdleAnimTime = 5;
  // The first counts idle seconds, the second the time to the next check.
  float timer = 0, logicTimer = 0;
  // What has been started already. With both false the next check starts one of them.
  bool isBargaining = false, isIdle = false;
};

// Looks after the shop: one walk after the other.
class ShopkeeperRambleState : public ShopkeeperState {
  SCRIPTED
 public:
  int getState() const override { return int(MachineShopkeeperState::ramble); }
  // Loads the weights that onEnter picks from, so it has to run first.
  virtual void OnMade();
  void onEnter(const StateInfo* info) override;
  void onUpdate() override;
  void onExit() override;

 private:
  virtual void Wait();
  virtual void AtTheEnd(const std::function<void()>& action);
  virtual void GoToEmptyShelf(bool talks);
  virtual void Stroll(bool talks);
  virtual void GoToPet();

  std::vector<int> weights;
  float timer = 0, waitTime = 0;
  bool isWaiting = false;
  // On from setting out to the end of the looking.
  NOT_REFLECTED PetLook look_;
};

// On his way to the counter.
class ShopkeeperToCounterState : public ShopkeeperState {
  SCRIPTED
 public:
  int getState() const override { return int(MachineShopkeeperState::toCounter); }
  void onEnter(const StateInfo* info) override;
  void onUpdate() override;

 private:
  virtual void Go();
  virtual void GiveUp();
  virtual void Complain();

  // Fresh starts since the state was entered.
  int num = 0;
};

// The tutorial moves him.
class ShopkeeperOnGuideState : public ShopkeeperState {
  SCRIPTED
 public:
  // With no steps of its own, this state leaves all moves to others.
  int getState() const override { return int(MachineShopkeeperState::inGuide); }
};

}  // namespace game
