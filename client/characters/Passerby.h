#pragma once
#include "client/characters/IndoorRole.h"
#include "client/characters/StreetDrop.h"
#include "client/core/StateMachine.h"

namespace game {

enum class MachinePasserbyState { none, wait, onCreate, toDrop, toLeave };

// What brings a passer-by into the street.
struct PasserbyData {
  PasserbyData() = default;
  explicit PasserbyData(const StreetRoleOriPosConfig* row) : config(row) {}
  // He will lose that on his way.
  explicit PasserbyData(const std::shared_ptr<StreetDropData>& drop)
      : config(StreetRolePosConfigManager::inst()->GetDropConfig()), streetDropData(drop) {}

  const StreetRoleOriPosConfig* config = nullptr;  // where he comes from
  std::shared_ptr<StreetDropData> streetDropData;  // null for none
};

// Somebody in the clothes of a profession who walks along the street and is gone.
class Passerby : public IndoorRole {
  SCRIPTED
 public:
  void Init() override;
  // Comes into the street as soon as he is dressed.
  virtual void SetData(int uid, const PasserbyData& data);
  virtual int GetCurState() { return _machine.GetCurState(); }
  virtual void SetState(MachinePasserbyState state) { _machine.SetState(int(state)); }
  // While the shop is not seen. Then he goes on from where he was.
  virtual void Pause() { SetState(MachinePasserbyState::wait); }
  virtual void Resume() {
    if (GetCurState() == int(MachinePasserbyState::wait)) SetState(MachinePasserbyState::onCreate);
  }

  void Update() override { _machine.OnUpdate(); }

  int passerbyUid = 0;
  PasserbyData data;

 private:
  virtual void creatRole();
  virtual void onCreateEnd();

  NOT_REFLECTED StateMachine _machine;
  uint32_t creatShopkeeperLv = 0;  // the player's when he was dressed
};

// Passers-by are dressed once and come back again and again.
class PasserByPoolMgr : public SingletonMono<PasserByPoolMgr> {
  SCRIPTED
 public:
  // Null outside the shop.
  virtual Passerby* GetPassBy(const PasserbyData& data);
  virtual void RecyclePasserby(Passerby* passerby);

 private:
  static constexpr int initNum = 10;
  virtual void initPasserByModels();
  virtual Passerby* Create();

  std::vector<Ref<Passerby>> passerbyPool;
  int passerbyUid = 0;
  bool isInit = false;
};

}  // namespace game
