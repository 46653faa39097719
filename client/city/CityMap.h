#pragma once
#include "client/city/HouseComp.h"
#include "client/core/InputEventListener.h"
#include "client/core/Singleton.h"

namespace game {

// A building of the town that can be tapped, with a plate above it.
class CityHouse : public InputEventListener {
  SCRIPTED
 public:
  int houseID = 0;              // its row in "architecture"
  float roof = 0;               // how much higher than usual its plate hangs
  std::vector<Ref<Node>> cfxs;  // lights, smoke and what turns: only where somebody works
  Ref<Node> more, most;         // what is built on at levels 2 and 7
  Ref<HouseComp> hud;

  virtual void updatehudinfo();
  virtual void showVFX(bool show);
  virtual void updateImg(bool isLock) { showVFX(!isLock); }
  bool TOnClick(Vec2 mousepos) override;

  void Awake() override;
  void Start() override { updatehudinfo(); }

 private:
  virtual void ShowParts();
};

// The town: what stands before what, and where the camera begins.
class CityMap : public SingletonMono<CityMap> {
  SCRIPTED
 public:
  std::vector<Ref<CityHouse>> houseList;
  Ref<Node> things;  // bears all else that people pass before and behind

  // Whoever stands lower on the screen is nearer. A thing has room for ten parts.
  static int OrderAt(float y) { return kNearest - int(std::lround(y * 1000)) * 10; }

  void Start() override;

 private:
  // Below the plates.
  static constexpr int kNearest = -1'000'000;
  virtual void Sort(Node* thing);
};

}  // namespace game
