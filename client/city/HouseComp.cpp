/*
 * Fills the plate over a building and keeps a touch area in the world beneath it. setHouseInfo
 * reads the store, switches between the locked and the unlocked half, runs the matching handler
 * and, where there are levels, turns the investments into a bar. LateUpdate fits the touch area to
 * the half that is shown, frame by frame, since plate and world move against each other. The
 * handlers and `roof` must be set before setHouseInfo, which uses them at once.
 */
#include "client/city/HouseComp.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/TimeUtils.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Follow2DTarget.h"
#include "engine/render/Camera.h"
#include "engine/render/Scope.h"
#include "engine/scene/Collider.h"
#include "engine/ui/Widget.h"

namespace game {

static constexpr float kUnit = 125;

void HouseComp::Awake() {
  Node* touch = Node::Create("plate of the town");
  touch->Add<Collider>()->order = 1;  // before all buildings
  eventListener = touch->Add<InputEventListener>();
}

void HouseComp::OnDestroy() {
  // Awake makes the touch node apart from the plate, so it has to be destroyed along with it here.
  if (eventListener) eventListener->GetNode()->Destroy();
}

void HouseComp::LateUpdate() {
  Camera* camera = Camera::Main();
  Node* shown = unLockTF->ActiveSelf() ? unLockTF : lockTF;
  if (!camera || !eventListener || !shown) return;
  auto* faded = GetNode()->Get<CanvasGroup>();
  // A plate without a CanvasGroup counts as seen. At alpha 0 the touch node is switched off, so
  // that a plate nobody sees takes no taps.
  bool isSeen = !faded || faded->Alpha() > 0;
  eventListener->GetNode()->SetActive(isSeen);
  if (!isSeen) return;
  Rect area = ScreenArea(shown);
  Vec3 low = camera->ToWorld({area.x, area.y}), high = camera->ToWorld({area.Right(), area.Top()});
  // Two opposite corners give the area: (1, 2) and (3, 2.5) make it 2 wide and 0.5 high.
  eventListener->GetNode()->Get<Collider>()->area = {low.x, low.y, high.x - low.x, high.y - low.y};
}

void HouseComp::Lift(float height) {
  constexpr float kTopBar = 150;  // with the plate's own height
  auto* follows = GetNode()->Get<Follow2DTarget>();
  // The height is turned into world units, 110 / 125 = 0.88, while `roof` is in them already and
  // is added as it is.
  follows->offset = {0, height / kUnit + roof};
  follows->topEdge = kTopBar;
}

void HouseComp::setHouseInfo(int houseid) {
  const BuildingConfig* row = BuildingConfigManager::inst()->GetConfig(houseid);
  if (!row) return;
  Building building = CityDataProxy::inst()->GetBuildingData(houseid);
  // Leaves before either handler runs; the two halves stay as they were.
  if (!building) return lvProgress->SetValue(0);
  canInvestText->text = LocalText("可投资");
  bool isLocked = building->IsLocked();
  float light = isLocked ? 0.66f : 1;
  if (Node* house = GetNode()->Get<Follow2DTarget>()->target)
    house->GetOrAdd<Tint>()->SetColor({light, light, light});
  lockTF->SetActive(isLocked);
  unLockTF->SetActive(!isLocked);
  Lift(moveBase);
  // Runs before the return for locked buildings, so that they get their call too. A handler that
  // was not set is passed over.
  if (auto& handler = isLocked ? lockHandler : unLockHandler) handler();
  if (isLocked) return;

  bool isLab = houseid == CityBuildingId::ScienceLab,
       hasLevel = isLab || !building->Is(kCityBuildingType::Functional);
  // Both marks are cleared first, because a building without levels returns below and would
  // otherwise keep old ones.
  redPointObj->SetActive(false);
  canInvestText->GetNode()->Parent()->SetActive(false);
  lvImg->GetNode()->SetActive(hasLevel);
  lvProgress->GetNode()->SetActive(hasLevel);
  nameText->text = LocalText(row->name);
  if (!hasLevel) return;
  // A plate with a level bar hangs higher, by default at 220 instead of 110.
  Lift(moveBase + unLockCommonMoveDis);
  if (!isLab) {
    nameText->text = LocalText("{0}[Lv.{1}]", {LocalText(row->name), Grouped(building->level)});
    return ShowProgress({building});
  }
  // Makes the bubble for new schools look again, since it listens for this event.
  Trigger(GameEventType::CityBuildingEvent::HUD_SCIENCEBUILDINGREFRESH);
  auto schools = CityDataProxy::inst()->GetAllCanShowScienceBuildingData();
  redPointObj->SetActive(std::ranges::any_of(schools, [](const Building& school) { return school->isNew; }));
  ShowProgress(schools);
}

void HouseComp::ShowProgress(const std::vector<Building>& buildings) {
  constexpr float kLeast = 0.05f;
  int done = 0, needed = 0;
  bool canInvest = false;
  for (const Building& building : buildings) {
    // The lab's bar covers all its schools together: 3 of 10 and 1 of 10 give 4 / 20 = 0.2.
    done += building->costCount();
    needed += building->needClickCount();
    canInvest = canInvest || CanInvest(*building);
  }
  canInvestText->GetNode()->Parent()->SetActive(canInvest);
  // The bar never drops below 0.05, so a building nobody has invested in still shows a little. The
  // check for 0 keeps the division out when there is nothing to click for or the list is empty.
  lvProgress->SetValue(needed > 0 ? std::max(kLeast, float(done) / float(needed)) : kLeast);
}

// Players learn it here; later they know.
bool HouseComp::CanInvest(const CityBuildingData& building) {
  const auto& player = *UserDataProxy::inst()->playerData;
  // A player exactly on the limit still gets the hint. The config is checked here because its
  // cost_grade is read below.
  if (!building.config || !building.NextLevel() || player.level > WorldPar(Par::InvestHintLevel))
    return false;
  uint64_t gems = 0;
  uint64_t price = BuildingCostConfigManager::inst()->GetInvestCost(building.oneSelfCostCount, 1,
                                                                    building.config->cost_grade, gems);
  return player.gold >= int64_t(price);
}

}  // namespace game
