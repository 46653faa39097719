#pragma once
#include "client/Client.h"
#include "engine/animation/Ease.h"
#include "engine/ui/Image.h"

namespace game {

// On the picture of a reward: it bursts out of the middle of the screen and flies to its target.
class fly : public Component {
  SCRIPTED
 public:
  Ref<Node> tt;                                   // set before it starts; without one it stays
  float range = 150;                              // of the burst, to each side
  float time_one = 0.5f, delay = 0.1f;            // seconds of the burst, and of the pause after it
  float time_two_low = 0.4f, time_two_up = 0.8f;  // the flight takes something between
  Ease secondCurve = Ease::kInQuad;

  // Called once: when it arrives, or when it is destroyed before.
  virtual void SetCallback(const std::function<void()>& arrived) { callback = arrived; }
  // Where it begins, in the space of its parent; it is asked again until the burst is over.
  NOT_REFLECTED void SetStart(const std::function<Vec2()>& place) { start_ = place; }

  void Start() override;
  void OnDestroy() override { Finish(); }

 private:
  virtual void Finish();
  std::function<void()> callback;
  NOT_REFLECTED std::function<Vec2()> start_;
};

// On a picture: it flies straight to a place of the world, where it is destroyed.
class FlyVfxCtrl : public Component {
  SCRIPTED
 public:
  virtual void SetSprite(const std::shared_ptr<const Sprite>& sprite, bool needSetNativeSize, float scale);
  // `endHandler` is called once: when it arrives, or when it is destroyed before.
  virtual void SetTarget(const Vec3& oriPos, const Vec3& endPos, float duration,
                         const std::function<void()>& endHandler);
  virtual void ClearEndHandler() { onAnimEndHandler = {}; }

  void OnDestroy() override {
    if (auto end = std::exchange(onAnimEndHandler, {})) end();
  }

 private:
  std::function<void()> onAnimEndHandler;
};

}  // namespace game
