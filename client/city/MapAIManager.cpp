/*
 * Sends walkers along the routes of the town and uses them again. The manager starts ten of them
 * part of the way along random routes, then every few seconds takes one from actorPool, or builds
 * one, and calls Init. Init reads the points of the route and gets a figure if there is none yet;
 * Walk then moves the walker with a tween that ends in onComplete, which puts him back into the
 * pool. randPool holds the points where walkers have begun midway, and setPaths refuses a point
 * that is in it.
 */
#include "client/city/MapAIManager.h"

#include "client/city/CityMap.h"
#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/config/RoleConfig.h"
#include "client/core/Logger.h"
#include "client/figures/CharacterManager.h"
#include "engine/base/Clock.h"
#include "engine/ui/LayoutFile.h"

namespace game {

// ---- MapAICtrl

void MapAICtrl::Init(Node* path_parent, bool randomOrigin) {
  // Reset first: if setPaths fails, onComplete must not take the number of an earlier walk out of
  // randPool, where it may belong to somebody else by now.
  ranPathNumber = -1;
  // A route that can't be walked ends the walk at once, and the walker waits in the pool for
  // another turn.
  if (!path_parent || !setPaths(path_parent, randomOrigin)) return onComplete();
  if (figure_) return Walk();
  CharacterManager::inst()->MakeFullCharacter(
      false, CharacterManager::inst()->RandomLooks(), CharacterManager::characterScale, true,
      [self = Ref<MapAICtrl>(this)](SpineCharacterController* figure) {
        // The walker may be gone by the time his figure is ready; then nobody would own it, so it
        // is destroyed.
        if (!self) return figure->GetNode()->Destroy();
        self->figure_ = figure;
        figure->GetNode()->SetParent(self->actor_node, false);
        figure->GetNode()->SetPosition({});
        self->Walk();
      });
}

bool MapAICtrl::setPaths(Node* route, bool randomOrigin) {
  constexpr int kFromEnds = 3, kRouteKey = 1000;
  int count = route->ChildCount(), first = 0;
  if (randomOrigin) {
    if (count < 2 * kFromEnds) return false;
    // Leaves out the first three points and keeps at least three to walk: of 10 points it picks
    // one from 3 to 7, of 6 only 3.
    first = kFromEnds + RandomBelow(count - 2 * kFromEnds + 1);
    // One number for route and point: point 5 of route "2" is 2005. This stays unique while routes
    // have fewer than 1000 points; a name that is no number counts as 0.
    int key = first + kRouteKey * ToNumber<int>(route->Name()).value_or(0);
    auto& begun = MapAIManager::inst()->randPool;
    if (std::ranges::count(begun, key)) return false;
    begun.push_back(key);
    ranPathNumber = key;
  }
  paths.clear();
  for (int i = first; i < count; ++i) paths.push_back(route->Child(i)->WorldPosition());
  // One point is no way, and Walk needs paths[0].
  return paths.size() > 1;
}

void MapAICtrl::Walk() {
  constexpr float kPace = 1.1f;  // of the legs, so that the feet stay on the ground
  float way = 0;
  for (size_t i = 1; i < paths.size(); ++i) way += (paths[i] - paths[i - 1]).Length();
  GetNode()->SetWorldPosition(paths[0]);
  figure_->SetActive(true);
  // He begins unseen and fades in when the tween starts. SetActive is needed as well, because a
  // reused figure was switched off after its last walk.
  figure_->SetSkeletonAlpha(0);
  figure_->Play(IndoorRoleActionConfigManager::inst()->GetRandomAction(figure_->gender,
                                                                       kIndoorRoleActionType::normal_walking),
                true, kPace);
  // The time grows with the length, so long and short routes are walked at a like pace: 10 units
  // take 45 to 55 seconds.
  float seconds = RandomBetween(4.5f, 5.5f) * way;
  Logger::Debug("[城市游客]需要移动", seconds, "秒完成该路径");
  tween.Kill();
  tween = Tween::MoveAlong(GetNode(), paths, seconds)
              .Ease(Ease::kLinear)
              .OnStart(this, [this] { Fade(1); })
              .OnPoint(this, [this](int point) { Turn(size_t(point)); })
              .OnEnd(this, [this] { onComplete(); });
}

void MapAICtrl::Turn(size_t point) {
  // Nothing follows the last point, so he keeps his direction there.
  if (point + 1 < paths.size()) figure_->SetDirection(Ahead(paths[point], paths[point + 1]));
}

// Who walks up the screen is seen from behind.
RoleDirectionType MapAICtrl::Ahead(const Vec3& from, const Vec3& to) const {
  // getScaleX gives -1 for a way to the right. From (0, 0) to (1, 1) he gets Positive, to (1, -1)
  // Right. A level way counts as down, and one straight up or down as not to the right.
  bool isRight = getScaleX(from, to) < 0;
  if (to.y > from.y) return isRight ? RoleDirectionType::Positive : RoleDirectionType::Left;
  return isRight ? RoleDirectionType::Right : RoleDirectionType::Negative;
}

// People come out of doors and go in again.
Tween MapAICtrl::Fade(float alpha) {
  // Ends a fade that may still run from the last walk, so that two tweens don't set the same
  // alpha. The new one goes on from the present value, without a jump.
  Tween::Kill(figure_);
  return Tween::Value(figure_, figure_->skeletonAlpha(), alpha, 0.5f,
                      [this](float value) { figure_->SetSkeletonAlpha(value); });
}

void MapAICtrl::onComplete() {
  if (MapAIManager* town = MapAIManager::inst()) {
    if (ranPathNumber != -1) std::erase(town->randPool, ranPathNumber);
    town->RecycleMapAI(this);
  }
  // There is no figure yet if the very first Init failed.
  if (figure_) Fade(0).OnEnd(this, [this] { figure_->SetActive(false); });
}

void MapAICtrl::Update() {
  // Uses the formula that orders the buildings, in each frame, so that he passes before and behind
  // them as he moves.
  if (figure_) figure_->SetSortingAndOrderLayer("Default", CityMap::OrderAt(GetNode()->WorldPosition().y));
}

// ---- MapAIManager

void MapAIManager::Start() {
  for (Node* route : GetNode()->Children()) paths.emplace_back(route);
  for (int i = 0; i < STARTPEOPLE_NUM; ++i) Create()->Init(getRandomPath(), true);
  randPool.clear();
}

MapAICtrl* MapAIManager::Create() { return BuildScene("town/Walker", actors_parent)->Get<MapAICtrl>(); }

Node* MapAIManager::getRandomPath() {
  if (paths.empty()) return nullptr;
  int index = RandomBelow(int(paths.size()));
  Logger::Debug("[城市]所要去的路径为  第", index, "条");
  return paths[size_t(index)];
}

void MapAIManager::Update() {
  if (gameFacts.state() != kGameState::Town) return;
  // 0 means that no waiting time has been drawn yet. The time drawn counts from the next frame on,
  // and only while the player is in the town.
  if (refreshTime == 0) {
    refreshTime = RandomBetween(REFRESHTIME_LOW, REFRESHTIME_HIGH);
    return Logger::Debug("[城市]下一只城市游客出现的时间为 : ", refreshTime, "秒");
  }
  timer += Clock::Delta();
  if (timer < refreshTime) return;
  timer = refreshTime = 0;
  // Walkers destroyed while they waited leave empty references, which must go before one is
  // picked.
  std::erase_if(actorPool, [](auto& waiting) { return !waiting; });
  MapAICtrl* actor = actorPool.empty() ? Create() : actorPool.back().Get();
  // Taken out before Init, which can put the same walker back at once when his route is refused.
  if (!actorPool.empty()) actorPool.pop_back();
  actor->Init(getRandomPath(), randomResult(49));
}

}  // namespace game
