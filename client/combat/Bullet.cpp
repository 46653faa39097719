/*
 * Flies a node to its target, or holds a beam between two fighters, until lifeTime is over; both
 * then end in TweeningOnComplete, which destroys the node.
 */
#include "client/combat/Bullet.h"

#include "client/core/Logger.h"
#include "engine/animation/Tween.h"
#include "engine/base/Clock.h"
#include "engine/render/SpriteRenderer.h"

namespace game {

void bullet::shot() {
  GetNode()->SetActive(true);
  // The place is read once: a target that moves later is not followed, and without hitTF the
  // targetPos set beforehand counts.
  if (targetFighter && targetFighter->hitTF) targetPos = targetFighter->hitTF->WorldPosition();
  GetNode()->SetAngles({0, isleft ? 0.f : 180.f, 0});
  Tween::MoveWorld(GetNode(), targetPos, lifeTime).Ease(Ease::kLinear).OnEnd(this, [this] {
    TweeningOnComplete();
  });
}

void bullet::TweeningOnComplete() {
  Logger::Debug("子弹攻击完成");
  dispose();
}

void LaserBullet::shot() {
  GetNode()->SetActive(true);
  if (targetFighter && targetFighter->hitTF) targetPos = targetFighter->hitTF->WorldPosition();
  if (startFighter && startFighter->attkTF) start->SetWorldPosition(startFighter->attkTF->WorldPosition());
  end->SetWorldPosition(targetPos);
  time = 0;
}

void LaserBullet::Update() {
  time += Clock::Delta();
  if (time < lifeTime) return;
  SetEnabled(false);  // it ends once
  TweeningOnComplete();
}

}  // namespace game
