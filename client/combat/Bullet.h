#pragma once
#include "client/combat/Fighter.h"

namespace game {

// What flies from who shoots to his target. Only a picture: what it does is shown when the skill strikes.
class bullet : public Component {
  SCRIPTED
 public:
  Ref<FighterClr> startFighter, targetFighter;
  Vec3 targetPos;  // without a target it flies here
  float lifeTime = 0.2f;
  bool isleft = true;

  virtual void shot();
  virtual void TweeningOnComplete();
  virtual void dispose() { GetNode()->Destroy(); }
};

// A beam that stands between the two for a moment.
class LaserBullet : public bullet {
  SCRIPTED
 public:
  Ref<Node> start, end;
  float time = 0;

  void shot() override;
  void Update() override;
};

}  // namespace game
