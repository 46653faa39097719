#include "client/combat/CombatMapInfo.h"

#include "client/config/GameFacts.h"
#include "client/core/StaticConstants.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"

namespace game {
namespace {

constexpr float kPlainSize = 5;
// Upright there is more room below, lying at the sides.
constexpr Vec2 kUprightSpread{1, 1.7f}, kLyingSpread{1.8f, 1.2f};
// There each row also stands farther from the enemy than the one above it, so that its bar hides no weapon.
constexpr float kSlant = 0.7f;
// Upright the rows stand close above each other: smaller fighters keep their bars clear of those behind them.
constexpr float kUprightSize = 0.86f;
constexpr float kTall = 1.5f, kDepth = 1.72f;  // a fighter; from the first row to the last one
constexpr float kDepthInFront = 1.28f;  // to the last one above the cards: lying, the others have them aside
// What the cards cover: as much of any upright screen, and a part of the lower half of one that lies.
constexpr float kCards = 1.5f, kPartOfCards = 0.67f;

std::map<int, Ref<Node>> SitesBelow(const Node* side) {
  std::map<int, Ref<Node>> sites;
  if (!side) return sites;
  for (Node* site : side->Children())
    if (auto number = ToNumber<int>(site->Name())) sites[*number] = site;
  return sites;
}

Node* InScene(std::string_view name) {
  return World::SceneRoot() ? World::SceneRoot()->FindDeep(name) : nullptr;
}

}  // namespace

void CombatMapInfo::initMapInfo() {
  if (gameFacts.state() != kGameState::Battle) return;
  Node* sites = sites_ = InScene("Sites");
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
  Vec2 design = lies ? StaticConstants::designSceneSizeL : StaticConstants::designSceneSize;
  camera->size = lies
                     ? design.x / design.y * height * StaticConstants::combatCameraOrthographicLSize / width
                     : StaticConstants::combatCameraOrthographicSize * height / (design.y / design.x * width);
  SpreadSites(start->WorldPosition().y, camera->size, lies);
}

// On a low screen the rows move together: heads stay below its edge, and feet above the cards.
void CombatMapInfo::SpreadSites(float middle, float half, bool lies) {
  if (!sites_) return;
  float first = sites_->WorldPosition().y, highest = std::min(first, middle + half - kTall);
  Vec2 spread = lies ? kLyingSpread : kUprightSpread;
  float free = lies ? half * (1 - kPartOfCards) : half - kCards;  // below the middle
  spread.y = std::min(spread.y, (highest - middle + free) / (lies ? kDepthInFront : kDepth));
  for (auto& [site, place] : places_) {
    if (!site) continue;
    site->SetScale(lies ? 1 : kUprightSize);
    float row = highest - first + place.y * spread.y;
    float farther = lies ? std::copysign(kSlant, place.x) * (-place.y - kDepth / 2) : 0;
    site->SetPosition({place.x * spread.x + farther, row, row});
  }
}

Node* CombatMapInfo::GetSiteTF(int site, bool isAdversary) {
  auto& sites = isAdversary ? adversarySites : attackerSites;
  auto found = sites.find(site);
  return found == sites.end() ? nullptr : found->second.Get();
}

}  // namespace game
