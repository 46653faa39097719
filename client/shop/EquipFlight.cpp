/*
 * Flies a picture to its place with tweens on its own node, raised above a window or layer and
 * followed by a trail. Both kinds of flight start in Begin, which ends an earlier flight, notes
 * where the picture belongs and raises it. Fly then moves and scales it, and at the end calls Land
 * and removes the component.
 */
#include "client/shop/EquipFlight.h"

#include "client/core/D2DragCamera.h"
#include "client/core/EffectManager.h"
#include "engine/animation/Tween.h"
#include "engine/ui/LayoutFile.h"

namespace game {

static constexpr int kRiseEffect = 3025;
static constexpr int kAboveScreen = 10;                    // the next window lies 20 above it
static constexpr float kWay = 0.6f, kLeavesScreen = 0.3f;  // seconds

// The effects of a piece lie behind it.
static void PutBehind(Node* effect, const SpriteRenderer& sprite) {
  SetSorting(effect, SortingLayerName(sprite.GetSortingLayer()), sprite.Order() - 1);
}

// Sizes are meant for this zoom.
static float Zoom() {
  D2DragCamera* camera = D2DragCamera::inst();
  // A camera size of 6.5 gives 1 and a size of 13 gives 2, so the picture looks equally large on
  // the screen at either zoom.
  return camera && camera->camera ? camera->camera->size / 6.5f : 1;
}

EquipFlight::Above::Above(const Canvas& screen) : Above(screen.Layer(), screen.Order()) {}

EquipFlight* EquipFlight::Begin(SpriteRenderer* sprite, const Above& screen, Way way) {
  // Has to come before the layer and order are read, because a picture still in flight may carry
  // the raised ones instead of its own.
  End(sprite);
  Node* node = sprite->GetNode();
  auto* flight = node->Add<EquipFlight>();
  flight->layer_ = sprite->GetSortingLayer();
  flight->order_ = sprite->Order();
  flight->way_ = std::move(way);
  sprite->SetEnabled(true);
  node->SetWorldPosition({flight->way_.start.x, flight->way_.start.y, 0});
  SetSorting(node, screen.layer, screen.order + kAboveScreen);
  return flight;
}

void EquipFlight::End(SpriteRenderer* sprite) {
  if (sprite->GetNode()->Get<EquipFlight>()) Tween::Complete(sprite->GetNode());
}

void EquipFlight::PlayerEquipFlyAnimBySlot(SpriteRenderer* sprite, const Above& screen, Way way) {
  EquipFlight* flight = Begin(sprite, screen, std::move(way));
  Node* node = flight->GetNode();
  Tween::Move(node, node->Position() + Vec3{0, Zoom() * 1.6f}, 0.3f);
  EffectManager::inst()->Spawn(kRiseEffect, {}, Bind(flight, [node, sprite](GameEffect* effect) {
                                 effect->GetNode()->SetParent(node, false);
                                 PutBehind(effect->GetNode(), *sprite);
                                 effect->GetNode()->SetActive(true);
                               }));
  // Growing ends after 0.1 + 0.5 seconds, when the rise of 0.3 seconds is long over, so the move
  // in Fly does not compete with it.
  Tween::Scale(node, Zoom() * 0.9f, 0.5f).Delay(0.1f).Ease(Ease::kOutCubic).OnEnd(flight, [flight] {
    flight->Fly(0.1f);
  });
}

void EquipFlight::PlayEquipFlyAnim(SpriteRenderer* sprite, const Above& screen, Way way) {
  EquipFlight* flight = Begin(sprite, screen, std::move(way));
  flight->GetNode()->SetScale(flight->way_.endScale * 0.5f);
  flight->Fly(0);
}

void EquipFlight::Fly(float delay) {
  Node* node = GetNode();
  auto* sprite = node->Get<SpriteRenderer>();
  trail_ = BuildLayout("Trail_tuowei", node);
  if (trail_) PutBehind(trail_, *sprite);
  // A flight to a box keeps its raised sorting to the end. Any other returns to its own layer on
  // the way, and the trail has to be sorted again because its order was derived from the raised
  // one.
  if (!way_.flyToBox)
    Tween::Wait(node, kLeavesScreen).OnEnd(this, [this, node, sprite] {
      SetSorting(node, SortingLayerName(layer_), order_);
      if (trail_) PutBehind(trail_, *sprite);
    });
  Tween::Move(node, way_.end, kWay).Delay(delay).Ease(Ease::kOutSine);
  // Delay and duration equal those of the move, so the end of this tween can stand for the end of
  // both.
  Tween::Scale(node, way_.endScale, kWay).Delay(delay).Ease(Ease::kOutSine).OnEnd(this, [this] {
    Land();
    Destroy();
  });
}

void EquipFlight::Land() {
  if (trail_) trail_->Destroy();
  // The callback is taken out before it is called, so the second Land, from OnDestroy, finds
  // nothing left to call.
  if (auto landed = std::exchange(way_.landed, {})) landed();
}

}  // namespace game
