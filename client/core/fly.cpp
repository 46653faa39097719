/*
 * Flies pictures to a target and reports the arrival once. Start goes through a burst, a pause and
 * the flight, where the end of one begins the next; FlyVfxCtrl has a single flight. Both end by
 * destroying their node, and OnDestroy calls whatever callback is still held.
 */
#include "client/core/fly.h"

#include "client/config/Pick.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"

namespace game {

void fly::Start() {
  if (!tt) return;
  Node* node = GetNode();
  // Several that come together do not move alike.
  if (Animator* animator = node->Get<Animator>()) animator->Play(animator->State(), RandomBetween(0, 1));
  // A little below the middle, where the thumb is not.
  Vec2 middle{0, -0.125f * node->Parent()->GetBox()->Size().y};
  Vec2 burst{RandomBetween(-range, range), RandomBetween(-range, range)};
  auto move = [this, node, middle, burst](float share) {
    node->GetBox()->SetPosition((start_ ? start_() : middle) + burst * share);
  };
  move(0);
  Tween::Value(node, 0, 1, time_one, move).OnEnd(this, [this, node] {
    Tween::Wait(this, delay).OnEnd(this, [this, node] {
      // The target may be gone after the burst; destroying the node still calls the callback,
      // through OnDestroy.
      if (!tt) return node->Destroy();
      Tween::MoveWorld(node, tt->WorldPosition(), RandomBetween(time_two_low, time_two_up))
          .Ease(secondCurve)
          .OnEnd(this, [this, node] {
            Finish();
            node->Destroy();
          });
    });
  });
}

void fly::Finish() {
  // Emptied before the call, so that OnDestroy, which follows the arrival, finds nothing to call
  // again.
  if (auto arrived = std::exchange(callback, {})) arrived();
}

void FlyVfxCtrl::SetSprite(const std::shared_ptr<const Sprite>& sprite, bool needSetNativeSize, float scale) {
  Image* image = GetNode()->Get<Image>();
  if (!image) return;
  image->sprite = sprite;
  if (needSetNativeSize) image->SetNativeSize();
  GetNode()->SetScale(scale);
}

void FlyVfxCtrl::SetTarget(const Vec3& oriPos, const Vec3& endPos, float duration,
                           const std::function<void()>& endHandler) {
  Node* node = GetNode();
  node->SetActive(true);
  node->SetWorldPosition(oriPos);
  onAnimEndHandler = endHandler;
  // Goes from 1 to the scale that SetSprite gave, so SetSprite has to come first.
  Tween::Scale(node, node->Scale(), duration).From(Vec3{1, 1, 1});
  Tween::MoveWorld(node, endPos, duration).Ease(Ease::kInQuad).OnEnd(this, [node] { node->Destroy(); });
}

}  // namespace game
