#pragma once
#include "client/shop/Furniture.h"
#include "engine/animation/Particles.h"
#include "engine/render/Scope.h"

namespace game {

// Dust that flies from a piece of furniture. Its parts stand in the scene shop/Dust.
class GuideDust : public Component {
  SCRIPTED
 public:
  Ref<Particles> vfx1, vfx2, vfx3;

  virtual void PlayDust();
  // How its parts stand to each other at the two pieces that the lesson has cleaned; others keep those of the scene.
  virtual void setDustPos(int curFurnUid);
};

// The bar over a piece of furniture that is being cleaned. Its layout is shop/CleaningBar.
class GuideAttacher : public Holder {
  SCRIPTED
 public:
  Ref<Image> pb_content;

  virtual void setSchedule(float curSchedule, float max);
  void Awake() override;
};

// A dirty piece of furniture comes forward out of the dark, and every tap sweeps one of its cobwebs away. All is as
// before when this ends.
class Cleaning : public Object {
 public:
  Cleaning(Furniture* piece, int taps, const std::function<void()>& over);
  Cleaning(const Cleaning&) = delete;
  ~Cleaning() override;

  // What takes the finger.
  Node* Touched() const { return touched_; }
  // The dark of the shop lies below the menus. Again from time to time: a turned screen has others.
  void DimMenus();

 private:
  void Tap();
  void Sort(bool isForward);

  Ref<Furniture> piece_;
  Ref<Node> touched_, dark_;
  Ref<GuideAttacher> bar_;
  Ref<GuideDust> dust_;
  std::vector<Ref<Tint>> dimmed_;
  int taps_, done_ = 0;
  std::function<void()> over_;
};

}  // namespace game
