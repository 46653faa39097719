#pragma once
#include "client/combat/FollowBloodstrip.h"
#include "client/config/EquipConfig.h"
#include "client/config/MediaConfig.h"
#include "client/config/SkillConfig.h"
#include "client/core/EffectManager.h"
#include "client/figures/DressUpSystem.h"
#include "client/messages/CombatReport.h"

namespace game {

// Where all of a fight is drawn, with the order that tells what lies above what: fighters stand at 0, above the fallen,
// those of an anger skill at 2, with the darkness between them; effects lie above all.
struct FightLayer {
  static constexpr const char* kName = "map_Actor";
  enum { kFallen = -1, kFighters, kDarkness, kLifted, kEffects };
};

// The sign of something that lasts on a fighter.
class Buffer : public Object {
  SCRIPTED
 public:
  int buffId = -1, targetKey = -1;
  Ref<Node> targetTF;
  const BuffConfig* buffConfig = nullptr;
  Ref<GameEffect> gameEffect;
  float vfxLifeTime = 0;  // seconds; 0 without an effect, -1 for one that repeats
  bool Loop = true;
  float speedRatio = 1;

  virtual void InitBuffInfo(int id, int key, Node* parent);
  virtual void SpeedRatio(float ratio);
  virtual void EndVFX();
  ~Buffer() override { EndVFX(); }
};

// Somebody in a fight, as the report tells of him. The numbers are those that are seen.
class FighterClr : public Object {
  SCRIPTED
 public:
  // Runs in from the side and stands where `seat` is.
  static std::shared_ptr<FighterClr> CreatFighter(const CombatFighter& fighterData, Node* seat, bool isLeft);
  ~FighterClr() override { DeletSelf(); }
  static constexpr int kBareHandsKind = 11;

  int key = 0, site = 0;
  CombatFighter fighter;
  bool isLeft = false, isMonster = false;
  Ref<Node> fighterObject, headTipTF, entityTF, attkTF, hitTF;
  Ref<Node> seat;
  Vec3 startPos;  // where the seat is
  Ref<FollowBloodstrip> healthTip;
  Ref<DressUpSystem> dressUpClr;            // null until it has come
  const EquipAction* currAction = nullptr;  // names all his movements
  int equipType = 0;                        // kind of his weapon
  bool isDeath = false;
  int currHp = 0, currAnger = 0;
  std::map<int, int> buffsList;  // how often each is on him
  std::map<int, std::shared_ptr<Buffer>> buffVfxList;
  bool ismoveing = false, isIdle = true, isAway = false;
  std::string currMoveAnimName;
  Ref<GameEffect> chargeVfxGo;
  Signal<> onFallen;

  // ---- The pace of the replay
  virtual float speedRatio() { return speedRatio_; }
  virtual void SetSpeedRatio(float ratio);

  // ---- Movements
  virtual void setLayerOrder(int order);
  virtual void MoveToTarget(const std::string& moveanim, const Vec3& target, float duration);
  // Once; with `backIdle` he stands again after it.
  virtual void PlayAnim(const std::string& name, bool backIdle);
  virtual void EndAttack();
  virtual void Cheer();
  // His place moves when the screen is turned; he with it, unless he is at a target.
  virtual void KeepSeat();
  // Light below who acts.
  virtual void ShowTurn(bool isHis);
  virtual void Death();
  virtual void DeletSelf();

  // ---- Effects
  virtual void ShowAttackFx(const VFXConfig* row) { ShowFx(row); }
  virtual void ShowHitFx(const VFXConfig* row) { ShowFx(row); }
  virtual void ChargeVfx(const VFXConfig* row, float life, bool show);

  // ---- Life and anger
  virtual void AngerChange(int anger);
  virtual void UserAngerSkill();
  virtual void Damage(float damage, int hited, bool critical);

  // ---- What lasts on him
  virtual bool HaveBuff(int buffid) { return buffsList.contains(buffid); }
  virtual void AddBuffer(int buffid);
  virtual void RemoveBuffer(int buffid);

 private:
  virtual void Create(const CombatFighter& data, Node* place, bool left);
  virtual void ChooseAction();
  virtual void MakeFigure();
  virtual void characterloadend(DressUpSystem* figure);
  virtual void moveEnd();
  virtual void Fall();
  virtual void Stand();
  virtual void FaceEnemy(bool toEnemy);
  virtual void ShowFx(const VFXConfig* row, const EffectManager::Callback& shown = {});
  virtual void PlayBuff(int id);
  virtual bool CanMove() { return dressUpClr && currAction; }

  float speedRatio_ = 1;
};

// The first one of that key, or null.
FighterClr* FindFighter(const std::vector<std::shared_ptr<FighterClr>>& fighters, int key);

}  // namespace game
