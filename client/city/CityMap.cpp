/*
 * Links the town's buildings to their plates and puts what stands in the town in drawing order. A
 * building makes its plate on the first updatehudinfo, gives it handlers that switch effects and
 * added parts, and goes through the same call again when the language changes. When the map
 * starts, it shifts the order of renderers and colliders by the height at which their node stands,
 * so drawing and taps follow the same order.
 */
#include "client/city/CityMap.h"

#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/localisation/LanguageManager.h"
#include "client/stores/CityDataProxy.h"
#include "client/stores/GuideDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/FGUI.h"
#include "client/ui/Sounds.h"
#include "engine/scene/Collider.h"

namespace game {

using Events = GameEventType::CityBuildingEvent;

// ---- CityHouse

void CityHouse::Awake() {
  LanguageManager::inst()->ChangeLangeuageEvent.Add(this, [this] { updatehudinfo(); });
}

void CityHouse::updatehudinfo() {
  if (!hud) {
    hud = PlateAs<HouseComp>(FGUI::inst()->CreaterHousePlane(GetNode()));
    if (!hud) return;
    hud->roof = roof;
    hud->unLockHandler = Bind(this, [this] {
      showVFX(true);
      ShowParts();
    });
    hud->lockHandler = Bind(this, [this] { showVFX(false); });
    hud->eventListener->OnClick = Bind(this, [this](Vec2 place) { TOnClick(place); });
  }
  Trigger(Events::HUD_BUILDINGUPADD, houseID, hud);
  hud->setHouseInfo(houseID);
  auto building = CityDataProxy::inst()->GetBuildingData(houseID);
  // setHouseInfo runs neither handler while the store doesn't know the building, so the effects
  // are set here too: off without data.
  showVFX(building && !building->IsLocked());
}

void CityHouse::showVFX(bool show) {
  for (Node* effect : cfxs)
    if (effect) effect->SetActive(show);
}

void CityHouse::ShowParts() {
  auto building = CityDataProxy::inst()->GetBuildingData(houseID);
  int level = building ? building->level : 0;
  if (more) more->SetActive(level >= CityBuildingData::kMoreLevel);
  if (most) most->SetActive(level >= CityBuildingData::kMostLevel);
}

bool CityHouse::TOnClick(Vec2 mousepos) {
  constexpr int kSound = 143;
  InputEventListener::TOnClick(mousepos);
  PlaySound(kSound);
  // Before the guide is over a tap still gives its sound, but no BUILDING_ONCLICK goes out.
  if (!GuideDataProxy::inst()->CurInfo().isAllOver) return false;
  DoTweenUtil::ClickTween(GetNode());
  Trigger(Events::BUILDING_ONCLICK, houseID);
  return true;
}

// ---- CityMap

void CityMap::Start() {
  for (Node* thing : things->Children()) Sort(thing);
  for (CityHouse* house : houseList) Sort(house->GetNode());
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->setCameraPositionAndSaveLastPos({1, -1, 0});
}

void CityMap::Sort(Node* thing) {
  int order = OrderAt(thing->WorldPosition().y);
  // Added, not set, so the parts of a thing keep their order among themselves. A thing must
  // therefore be sorted just once. At y = 2.5 the shift is -1,025,000, at y = -1 it is -990,000,
  // which lies in front.
  for (Renderer* renderer : thing->GetAll<Renderer>(true)) renderer->SetOrder(renderer->Order() + order);
  for (Collider* collider : thing->GetAll<Collider>(true)) collider->order += order;
}

}  // namespace game
