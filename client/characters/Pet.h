#pragma once
#include "client/characters/IndoorRole.h"
#include "client/core/StateMachine.h"
#include "client/stores/PetDataProxy.h"

namespace game {

enum class MachinePetState {
  none = -1,
  ramble,
  stayBySee,   // somebody admires it
  stayDoorway  // waits for a rich customer
};

// One of the player's pets, about in the shop.
class Pet : public IndoorRole {
  SCRIPTED
 public:
  void Init() override;
  // Dresses it too when it looks different now.
  virtual void SetData(const std::shared_ptr<PetData>& data);
  virtual void DestroySelf() { GetNode()->Destroy(); }

  virtual MachinePetState GetCurState() { return MachinePetState(_machine.GetCurState()); }
  virtual void SetState(MachinePetState state) { _machine.SetState(int(state)); }

  // ---- Who admires it: it keeps still for the first one, and goes on after the last one
  // See PetLook.
  virtual int StayBySeeCount() { return stayBySeeCount; }
  virtual void SetStayBySeeCount(int count);
  // Where somebody may stand beside it, as a map cell; (0, 0, 0) for none.
  virtual MapCell GetFreePos();

  // ---- Ways. What follows is done at once when it is there already
  virtual void MoveToRandomPos();
  // False when the door is full.
  virtual bool moveToDoorway();

  virtual void Play(const std::string& motion, bool loop = true, const std::function<void()>& over = {});

  Component* Character() override { return figure_; }
  void stopMove() override;
  void onMoveStart() override { Play("walk"); }
  void onMoveStepComplete(const Vec3& curPos, const Vec3& nextPos) override;
  void onMoveEndComplete() override;
  RoleDirectionType getDir(const MapCell& from, const MapCell& to) override;
  void SetVisible(bool visible) override;
  void Update() override { _machine.OnUpdate(); }

  int petUid = 0;
  std::shared_ptr<PetData> petData;
  std::function<void()> moveEndCompleteHandler;
  bool canMoveToRandomPos = true;

 private:
  virtual void onCharacterCreated();
  bool SortFigure(int order, const std::string& sortingLayerName) override;

  Ref<DressUpSystem> figure_;
  const PetConfig* kind_ = nullptr;  // that the figure shows
  bool isAsked_ = false;             // for the figure
  int stayBySeeCount = 0;
  NOT_REFLECTED StateMachine _machine;
};

// Somebody's look at a pet. The pet keeps still until he turns away or is gone.
class PetLook {
 public:
  PetLook() = default;
  PetLook(const PetLook&) = delete;
  ~PetLook() { End(); }

  void Begin(Pet* pet);
  void End();
  bool IsOn() const { return isOn_; }

 private:
  void Count(int change);

  Ref<Pet> pet_;
  bool isOn_ = false;
};

}  // namespace game
