/*
 * Loads an effect's prefab by its table row, puts a GameEffect on the new node and destroys that
 * node once its time has run out. Spawn checks the row and hands over to CreatEffect, which
 * answers later through a callback with the node still switched off. The effect's Start takes
 * looping and time from the row, and Update counts down to Die, which leaves through Despawn.
 */
#include "client/core/EffectManager.h"

#include "client/assets/AssetCache.h"
#include "client/config/MediaConfig.h"
#include "engine/animation/Particles.h"
#include "engine/base/Clock.h"

namespace game {

// What has begun may end in peace.
static constexpr float kLastSeconds = 0.5f;

void GameEffect::Start() {
  const VFXConfig* row = VFXConfigManager::inst()->GetConfig(vfxid);
  if (!row) return;
  isloop = row->isLoop;
  lifeTime = float(row->time) / 1000;
  onSpawn();
}

void GameEffect::onSpawn() {
  isPlaying = true;
  for (Particles* particles : GetNode()->GetAll<Particles>(true)) particles->loop = isloop;
  setSpeedRatio(speedRatio);
}

void GameEffect::setSpeedRatio(float ratio) {
  speedRatio = ratio;
  for (Particles* particles : GetNode()->GetAll<Particles>(true)) particles->speed = ratio;
}

void GameEffect::Update() {
  if (!isPlaying || isloop) return;
  // A row time of 2000 gives 2 seconds; at a ratio of 2 the effect goes after about 1.25 seconds,
  // because the half second of grace is sped up too.
  lifeTime -= Clock::Delta() * speedRatio;
  if (lifeTime < -kLastSeconds) Die();
}

void GameEffect::Die() {
  isPlaying = false;
  EffectManager::inst()->Despawn(this);
}

void EffectManager::Spawn(int vfxID, const Vec3& pos, const Callback& callback) {
  if (!VFXConfigManager::inst()->CheckForExistingTemplate(vfxID))
    return LogWarning("没有找到（", vfxID, "）特效的配置");
  CreatEffect(vfxID, [pos, callback](GameEffect* effect) {
    if (callback) return callback(effect);
    effect->GetNode()->SetPosition(pos);
    effect->GetNode()->SetAngles({});
    effect->GetNode()->SetActive(true);
  });
}

void EffectManager::CreatEffect(int id, const Callback& callback) {
  const VFXConfig* row = VFXConfigManager::inst()->GetConfig(id);
  if (!row) return;
  AssetCache::inst()->InstantiatePrefabAsync(row->vfxname, [id, callback](Node* node) {
    if (!node) return;
    node->SetActive(false);
    auto* effect = node->GetOrAdd<GameEffect>();
    effect->vfxid = id;
    if (callback) callback(effect);
  });
}

bool EffectManager::Despawn(GameEffect* effect) {
  effect->GetNode()->Destroy();
  return true;
}

}  // namespace game
