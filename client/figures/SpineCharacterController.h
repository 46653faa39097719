#pragma once
#include "client/figures/DressUpSystem.h"

namespace game {

// A person who walks about: one figure seen from the front and one from the back, of which it shows one.
class SpineCharacterController : public Component {
  SCRIPTED
 public:
  using CompleteHandler = DressUpBase::CompleteHandler;
  using ReadyHandler = std::function<void(SpineCharacterController*)>;

  // Takes one half; with the second one it is ready and looks to the right.
  virtual void InitSystem(DressUpBase* system, bool isFront, EGender gender, const ReadyHandler& callback);
  virtual void SetDirection(RoleDirectionType direct);

  // ---- Both halves do the same
  virtual void Play(const std::string& aniName, bool isLoop, float speed = 1, float trackTime = 0,
                    const CompleteHandler& completeDele = {});
  virtual float AnimationSpeed() { return system_front ? system_front->AnimationSpeed() : 0; }
  virtual void SetAnimationSpeed(float speed);
  virtual float GetAnimTimeByName(const std::string& animName);
  virtual std::string GetRandomAnimName() { return system_front ? system_front->GetRandomAnimName() : ""; }
  virtual void SwitchClothingByEquipId(int equipId);
  virtual void SwitchClothingByCfg(const dressconfig* cfg);
  virtual void OverallClothing(const std::vector<int>& ids, const std::function<void()>& callback = {});
  virtual bool isInDressing();
  virtual float skeletonAlpha() { return system_front ? system_front->skeletonAlpha() : 0; }
  virtual void SetSkeletonAlpha(float alpha);
  virtual Color skeletonColor() { return system_front ? system_front->skeletonColor() : Color(); }
  virtual void SetSkeletonColor(const Color& color);
  virtual void SetActive(bool active);
  virtual void SetSortingAndOrderLayer(const std::string& sortingLayerName, int sortingOrder);
  // See DressUpSystem.
  virtual void SetUIPosition(Node* tf, const std::string& sortingLayerName, int sortingOrder, float scale);

  // ---- One half alone
  virtual void TakeOutSlotAttachment(const std::string& slotName, bool isFront);
  virtual void AttToAnotherSlot(const std::string& slot1Name, const std::string& slot2Name, float slot2Rot,
                                Vec2 pos, Vec2 scale, bool isfront);
  // Takes a weapon or shield of that kind out of the hand and hangs it where it is carried.
  virtual void PutAway(EquipSubType type);

  Ref<DressUpBase> system_front, system_back;
  bool isInit = false;
  RoleDirectionType direction = RoleDirectionType::max;
  EGender gender = EGender::Male;

 private:
  // Those that are there.
  virtual std::vector<DressUpBase*> Halves();
  virtual std::vector<DressUpSystem*> WorldHalves();
};

}  // namespace game
