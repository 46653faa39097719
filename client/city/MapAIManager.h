#pragma once
#include "client/figures/SpineCharacterController.h"
#include "engine/animation/Tween.h"

namespace game {

// Somebody who walks through the town, in his own clothes.
class MapAICtrl : public Component {
  SCRIPTED
 public:
  Ref<Node> actor_node;     // bears his figure
  std::vector<Vec3> paths;  // the way that he walks now
  int ranPathNumber = -1;   // where he began in the middle of a route; -1 for none

  // Walks a route from its first point on, or from any other one where nobody else has begun.
  virtual void Init(Node* path_parent, bool randomOrigin);
  // -1 to the right.
  virtual int getScaleX(const Vec3& from, const Vec3& to) const { return to.x > from.x ? -1 : 1; }
  // For scripts.
  virtual RoleDirectionType getDir(const Vec3& from, const Vec3& to) const {
    return to.x > from.x ? RoleDirectionType::Right : RoleDirectionType::Left;
  }

  void Update() override;
  void OnDestroy() override { tween.Kill(); }

 private:
  virtual bool setPaths(Node* route, bool randomOrigin);
  virtual void Walk();
  virtual void Turn(size_t point);
  virtual RoleDirectionType Ahead(const Vec3& from, const Vec3& to) const;
  virtual Tween Fade(float alpha);
  virtual void onComplete();

  Ref<SpineCharacterController> figure_;
  Tween tween;
};

// Sends people through the town. Below its node lie the routes: nodes named by numbers, with the points of the way.
class MapAIManager : public SingletonMono<MapAIManager> {
  SCRIPTED
 public:
  static constexpr float REFRESHTIME_LOW = 5, REFRESHTIME_HIGH = 8;
  static constexpr int STARTPEOPLE_NUM = 10;

  Ref<Node> actors_parent;
  std::vector<Ref<Node>> paths;
  std::vector<int> randPool;  // where people have begun
  std::vector<Ref<MapAICtrl>> actorPool;

  virtual void RecycleMapAI(MapAICtrl* actor) { actorPool.push_back(actor); }

  void Start() override;
  void Update() override;

 private:
  virtual MapAICtrl* Create();
  virtual Node* getRandomPath();

  float timer = 0, refreshTime = 0;
};

}  // namespace game
