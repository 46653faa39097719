/*
 * Draws the houses of the ruins by how far the player has come, and leads the camera back to his
 * house when the map is left alone. CreatRuinsHUD takes the number of the current house, sets
 * light, mist, guards, camera and panel from it, and enters the panel in the map's houseDic.
 * RuinsMap remembers the target house in setCurHouse, while touches stop and restart the idle
 * clock that Update runs.
 */
#include "client/combat/RuinsMap.h"

#include "client/config/EquipConfig.h"
#include "client/config/ExploreConfig.h"
#include "client/config/GameFacts.h"
#include "client/core/AudioManager.h"
#include "client/core/D2DragCamera.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TouchInputEvent.h"
#include "client/figures/CharacterManager.h"
#include "client/stores/RuinsDataProxy.h"
#include "client/ui/FGUI.h"
#include "engine/base/Clock.h"
#include "engine/text/TextTags.h"

namespace game {
namespace {

constexpr int kHouseSound = 143;
constexpr float kBackAfter = 10;  // seconds without a touch

}  // namespace

// ---- RuinsHouse

bool RuinsHouse::TOnClick(Vec2 position) {
  InputEventListener::TOnClick(position);
  AudioManager::inst()->PlaySound(kHouseSound);
  game::Tell("ClickEvent_House", houseId);
  return true;
}

// For a house with a sprite and curHouseId 3: house 2 is shown dimmed, 3 is lit and gets the
// camera, 4 is switched off.
void RuinsHouse::CreatRuinsHUD(int curHouseId) {
  RuinsMap* map = RuinsMap::inst();
  ShowProgress(curHouseId);
  if (sprite) {
    GetNode()->SetActive(houseId <= curHouseId);
    sprite->color = *ReadColor(houseId == curHouseId ? "#ffffff" : "#313131");
    if (Camera* camera = houseId == curHouseId ? Camera::Main() : nullptr) {
      Vec3 place = GetNode()->WorldPosition();
      // The camera keeps its own depth; only x and y follow the house.
      place.z = camera->GetNode()->WorldPosition().z;
      camera->GetNode()->SetWorldPosition(map ? map->GetClampPos(place) : place);
    }
  }
  // Made once and reused, so a later call only fills the panel anew.
  if (!hud) hud = PlateAs<LuaListItem>(FGUI::inst()->CreatRuinsHouseHUD(GetNode()));
  if (!hud) return;
  hud->GetNode()->SetActive(GetNode()->IsActive());
  if (map) map->setHouseDic(houseId, hud);
  hud->SetData(houseId);
}

void RuinsHouse::ShowProgress(int curHouseId) {
  bool isHeld = houseId == curHouseId;
  if (free) free->SetActive(houseId < curHouseId);
  // Guards are called only when the house turns to held, not at each refresh.
  if (held && held->ActiveSelf() != isHeld) {
    held->SetActive(isHeld);
    if (isHeld) CallGuards();
  }
  if (!mist) return;
  if (isHeld) return LiftMist();
  mist->Get<CanvasGroup>()->SetAlpha(1);
  mist->SetActive(houseId > curHouseId);
}

void RuinsHouse::LiftMist() {
  constexpr float kSeconds = 2;
  if (!mist->ActiveSelf()) return;
  Tween::Fade(mist->Get<CanvasGroup>(), 0, kSeconds).OnEnd(this, [this] { mist->SetActive(false); });
}

// The last of those who still stand: the boss, and some of his people.
void RuinsHouse::CallGuards() {
  constexpr float kScale = 0.05f;
  const ExploreInstanceConfigData* journey = Ruins().Journey();
  if (!journey || !places) return;
  std::vector<int> guards{journey->boss_id};
  // The order decides who is seen as the count falls: with two monsters left, the boss takes child
  // 0, the first of monster3_id takes child 1, and later places stay empty.
  for (auto* wave : {&journey->monster3_id, &journey->monster2_id, &journey->monster1_id})
    guards.insert(guards.end(), wave->begin(), wave->end());
  for (size_t i = 0; i < size_t(places->ChildCount()); ++i) {
    Ref<Node> place = places->Child(int(i));
    place->DestroyChildren();
    const MonsterConfigData* guard = i < guards.size() && int(i) < Ruins().monsters
                                         ? MonsterConfigManager::inst()->GetConfig(guards[i])
                                         : nullptr;
    if (!guard) continue;
    const auto* action = EquipActionConfigManager::inst()->GetCfg(guard->action_id);
    CharacterManager::inst()->GetCharacterByModel<DressUpSystem>(
        guard->monster_model, kScale, true, [=](DressUpSystem* figure) {
          // The figure may arrive after its place has been destroyed; then it has nowhere to stand
          // and goes too.
          if (!place) return figure->GetNode()->Destroy();
          figure->GetNode()->SetParent(place, false);
          figure->GetNode()->SetPosition({});
          if (place->Position().x < 0) figure->SetDirection(RoleDirectionType::Right);
          if (action) figure->Play(action->act_combat_standby, true);
        });
  }
}

// ---- RuinsMap

float RuinsMap::maxX() { return gameFacts.isLandscape() ? 3.29f : 5.7f; }
float RuinsMap::minX() { return gameFacts.isLandscape() ? -6.18f : -8.58f; }
float RuinsMap::maxY() { return gameFacts.isLandscape() ? 6.37f : 3.97f; }
float RuinsMap::minY() { return gameFacts.isLandscape() ? -7.91f : -5.5f; }

Vec3 RuinsMap::GetClampPos(const Vec3& position) {
  Vec3 place = position;
  if (place.x > maxX())
    place.x = maxX();
  else if (place.x < minX())
    place.x = minX();
  else if (place.y > maxY())
    place.y = maxY();
  else if (place.y < minY())
    place.y = minY();
  return place;
}

void RuinsMap::init() {
  TouchInputEvent::onPress.Add(this, [this](Vec2) { setUpdateState(false); });
  TouchInputEvent::onRelease.Add(this, [this](Vec2) { setUpdateState(true); });
}

void RuinsMap::setCurHouse(int houseId) {
  auto house = std::ranges::find_if(houseList, [&](auto& one) { return one && one->houseId == houseId; });
  // A number that matches no house leaves the former target in force.
  if (house != houseList.end()) curTargetHouse = (*house)->GetNode();
}

void RuinsMap::setUpdateState(bool state) {
  updateState = state;
  if (!state) addTime = 0;
}

void RuinsMap::Update() {
  // A window over the map only pauses the count, while a touch sets it back to zero.
  if (!isInMain || !updateState) return;
  addTime += Clock::Delta();
  if (addTime < kBackAfter) return;
  addTime = 0;
  D2DragCamera* camera = D2DragCamera::inst();
  if (!curTargetHouse || !camera) return;
  camera->LookToPosition(GetClampPos(curTargetHouse->WorldPosition()), {});
  // One return for each touch: the clock stands until a release sets updateState again.
  updateState = false;
}

}  // namespace game
