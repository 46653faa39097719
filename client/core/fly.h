#pragma once
#include "client/Client.h"
#include "engine/animation/Ease.h"
#include "engine/scene/Node.h"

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

  void Start() override;
  void OnDestroy() override { Finish(); }

 private:
  virtual void Finish();
  std::function<void()> callback;
};

}  // namespace game
