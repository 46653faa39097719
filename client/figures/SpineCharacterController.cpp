/*
 * Drives a front and a back figure as one person. InitSystem takes them one by one under its own
 * node; SetDirection then shows one and hides the other. Motions, clothes and colours go to both
 * halves, so the hidden one is up to date at the next turn. Showing, sorting and placing in a
 * window reach only the halves that are a DressUpSystem.
 */
#include "client/figures/SpineCharacterController.h"

#include "client/figures/SpineUtils.h"

namespace game {

std::vector<DressUpBase*> SpineCharacterController::Halves() {
  std::vector<DressUpBase*> halves = {system_front, system_back};
  // A half that has not been given yet is null, so callers can go through the result without
  // testing.
  std::erase(halves, nullptr);
  return halves;
}

std::vector<DressUpSystem*> SpineCharacterController::WorldHalves() {
  std::vector<DressUpSystem*> found;
  for (DressUpBase* half : Halves())
    if (auto* one = dynamic_cast<DressUpSystem*>(half)) found.push_back(one);
  return found;
}

void SpineCharacterController::InitSystem(DressUpBase* system, bool isFront, EGender itsGender,
                                          const ReadyHandler& callback) {
  gender = itsGender;
  (isFront ? system_front : system_back) = system;
  system->GetNode()->SetParent(GetNode(), false);
  system->GetNode()->SetPosition({});
  system->GetNode()->SetScale(1);
  // The first half ends here, without its callback and with isInit still false. The callback that
  // runs is the one given with the second half.
  if (Halves().size() < 2) return;
  // Set before SetDirection, which refuses to turn until then.
  isInit = true;
  SetDirection(RoleDirectionType::Right);
  if (callback) callback(this);
}

void SpineCharacterController::SetDirection(RoleDirectionType direct) {
  if (!isInit) return LogError("尚未初始化，无法转换方向  gameObject.name : ", GetNode()->Name());
  direction = direct;
  // The value max is stored as the direction but leaves both halves as they are.
  if (direct >= RoleDirectionType::max || Halves().size() < 2) return;
  bool isBack = direct == RoleDirectionType::Positive || direct == RoleDirectionType::Left;
  DressUpBase *shown = isBack ? system_back : system_front, *hidden = isBack ? system_front : system_back;
  // It goes on where the other half was.
  auto from = hidden->Skeleton()->Track(), to = shown->Skeleton()->Track();
  // Read before the nodes are switched below, while the hidden half still tells whether it was the
  // visible one. When the same side is asked for again, that half is inactive already and the
  // shown one keeps its own time. Different motions are not matched.
  if (from && to && hidden->GetNode()->ActiveSelf() && from->motion == to->motion) to->time = from->time;
  shown->GetNode()->SetActive(true);
  hidden->GetNode()->SetActive(false);
  // Two figures serve four directions: Left is the back half mirrored and Right the front half
  // mirrored, while the others show their half as it is.
  shown->Skeleton()->mirrored = direct == RoleDirectionType::Left || direct == RoleDirectionType::Right;
}

void SpineCharacterController::Play(const std::string& aniName, bool isLoop, float speed, float trackTime,
                                    const CompleteHandler& completeDele) {
  for (auto* half : Halves()) half->Play(aniName, isLoop, speed, trackTime, completeDele);
}

void SpineCharacterController::SetAnimationSpeed(float speed) {
  for (auto* half : Halves()) half->SetAnimationSpeed(speed);
}

float SpineCharacterController::GetAnimTimeByName(const std::string& animName) {
  // The front half answers for both; without it the length is 0.
  return system_front ? system_front->GetAnimTimeByName(animName) : 0;
}

void SpineCharacterController::SwitchClothingByEquipId(int equipId) {
  for (auto* half : Halves()) half->SwitchClothingByEquipId(equipId);
}

void SpineCharacterController::SwitchClothingByCfg(const dressconfig* cfg) {
  for (auto* half : Halves()) half->SwitchClothingByCfg(cfg);
}

void SpineCharacterController::OverallClothing(const std::vector<int>& ids,
                                               const std::function<void()>& callback) {
  // The callback goes with the front half alone, so it does not tell whether the back one is done.
  // isInDressing asks both.
  if (system_front) system_front->OverallClothing(ids, callback);
  if (system_back) system_back->OverallClothing(ids);
}

bool SpineCharacterController::isInDressing() {
  return std::ranges::any_of(Halves(), [](auto* half) { return half->isInDressing; });
}

void SpineCharacterController::SetSkeletonAlpha(float alpha) {
  for (auto* half : Halves()) half->SetSkeletonAlpha(alpha);
}

void SpineCharacterController::SetSkeletonColor(const Color& color) {
  for (auto* half : Halves()) half->SetSkeletonColor(color);
}

void SpineCharacterController::SetActive(bool active) {
  for (auto* half : WorldHalves()) half->SetActive(active);
}

void SpineCharacterController::SetSortingAndOrderLayer(const std::string& sortingLayerName,
                                                       int sortingOrder) {
  for (auto* half : WorldHalves()) half->SetSortingAndOrderLayer(sortingLayerName, sortingOrder);
}

void SpineCharacterController::SetUIPosition(Node* tf, const std::string& sortingLayerName, int sortingOrder,
                                             float scale) {
  // The halves go onto this node with a scale of 1, which makes each 80, and the node takes the
  // wanted scale. With 0.5 that gives 40 in all, as for a single DressUpSystem.
  for (auto* half : WorldHalves()) half->SetUIPosition(GetNode(), sortingLayerName, sortingOrder, 1);
  GetNode()->SetParent(tf, false);
  GetNode()->SetPosition({});
  GetNode()->SetScale(scale);
  // Comes last, when the halves already hang below.
  GetNode()->SetLayer(kUiLayer, true);
}

void SpineCharacterController::TakeOutSlotAttachment(const std::string& slotName, bool isFront) {
  if (DressUpBase* half = isFront ? system_front : system_back) half->TakeOutSlotAttachment(slotName);
}

void SpineCharacterController::AttToAnotherSlot(const std::string& slot1Name, const std::string& slot2Name,
                                                float slot2Rot, Vec2 pos, Vec2 scale, bool isfront) {
  if (DressUpBase* half = isfront ? system_front : system_back)
    half->AttToAnotherSlot(slot1Name, slot2Name, slot2Rot, pos, scale);
}

void SpineCharacterController::PutAway(EquipSubType type) {
  const EquipClassification* place = EquipConfigManager::inst()->GetEquipTypeByID(int(type));
  // Without an entry for this kind there is no place to hang it, so it stays in the hand.
  if (!place) return;
  // GetPlaceWeaponSlotName needs somewhere to write the motion; nothing is played here. Both
  // halves are changed, so the weapon stays put away when the person turns.
  std::string motion;
  for (bool isFront : {true, false})
    AttToAnotherSlot(SpineUtils::GetHandSlotName(gender, type, isFront),
                     SpineUtils::GetPlaceWeaponSlotName(gender, type, isFront, motion),
                     place->GetSlotRotation(gender, isFront), place->GetSlotPos(gender, isFront),
                     place->GetSlotScale(gender, isFront), isFront);
}

}  // namespace game
