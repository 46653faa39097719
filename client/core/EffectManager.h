#pragma once
#include "client/core/Singleton.h"

namespace game {

// An effect that was spawned: goes by itself when its time is over, unless it repeats.
class GameEffect : public Component {
  SCRIPTED
 public:
  int vfxid = 0;
  bool isloop = false;
  float lifeTime = 0;  // seconds that are left
  float speedRatio = 1;

  virtual void setSpeedRatio(float ratio);
  virtual void Die();

  void Start() override;
  void Update() override;

 private:
  virtual void onSpawn();

  bool isPlaying = false;
};

// Shows the effects of the table "vfx_mobile".
class EffectManager : public TSingletonHotfix<EffectManager> {
  SCRIPTED
 public:
  using Callback = std::function<void(GameEffect*)>;

  // At this place of the scene. With a callback it arrives switched off, to be placed and switched on there. Nothing
  // comes for an effect that does not exist.
  virtual void Spawn(int vfxID, const Vec3& pos, const Callback& callback = {});
  virtual void CreatEffect(int id, const Callback& callback);
  virtual bool Despawn(GameEffect* effect);

  // ---- For scripts to fill
  virtual GameEffect* SpawnUIVFX(int, Node*, Node*, bool, float, const Vec3&) { return nullptr; }
  virtual void playEffect(GameEffect*, const Vec3&) {}
};

}  // namespace game
