#include "client/combat/CombatMapInfo.h"

#include "client/config/GameFacts.h"
#include "client/core/StaticConstants.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"

namespace game {
namespace {

constexpr float kPlainSize = 5;
// There is more room below on an upright screen, and more at the sides of one that lies.
constexpr Vec2 kUprightSpread{1, 1.6f}, kLyingSpread{1.8f, 1};

std::map<int, Ref<Node>> SitesBelow(const Node* side) {
  std::map<int, Ref<Node>> sites;
  if (!side) return sites;
  for (Node* site : side->Children())
    if (auto number = ToNumber<int>(site->Name())) sites[*number] = site;
  return sites;
}

Node* InScene(std::string_view name) { return World::SceneRoot() ? World::SceneRoot()->FindDeep(name) : nullptr; }

}  // namespace

void CombatMapInfo::initMapInfo() {
  if (gameFacts.state() != kGameState::Battle) return;
  Node* sites = InScene("Sites");
  sceneCentreTF = sites ? sites->Find("centre") : nullptr;
  attackerSites = SitesBelow(sites ? sites->Find("attacker") : nullptr);
  adversarySites = SitesBelow(sites ? sites->Find("adversary") : nullptr);
  skillBlackPlane = sites ? InScene("blackplane") : nullptr;
  if (skillBlackPlane) skillBlackPlane->SetActive(false);
  places_.clear();
  for (auto* side : {&attackerSites, &adversarySites})
    for (auto& [number, site] : *side) places_.emplace_back(site, site->Position());
  PlaceCamera();
}

void CombatMapInfo::PlaceCamera() {
  Camera* camera = Camera::Main();
  if (!camera) return;
  Node* start = InScene("CameraStartPoint");
  camera->GetNode()->SetWorldPosition(start ? start->WorldPosition() : Vec3());
  camera->size = kPlainSize;
  if (!start) return;
  auto [width, height] = ScreenSize();
  bool lies = gameFacts.isLandscape();
  Vec2 spread = lies ? kLyingSpread : kUprightSpread;
  for (auto& [site, place] : places_)
    if (site) site->SetPosition({place.x * spread.x, place.y * spread.y, place.z * spread.y});
  Vec2 design = lies ? StaticConstants::designSceneSizeL : StaticConstants::designSceneSize;
  camera->size = lies ? design.x / design.y * height * StaticConstants::combatCameraOrthographicLSize / width
                      : StaticConstants::combatCameraOrthographicSize * height / (design.y / design.x * width);
}

Node* CombatMapInfo::GetSiteTF(int site, bool isAdversary) {
  auto& sites = isAdversary ? adversarySites : attackerSites;
  auto found = sites.find(site);
  return found == sites.end() ? nullptr : found->second.Get();
}

}  // namespace game
