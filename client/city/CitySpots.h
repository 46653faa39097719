#pragma once
#include "client/core/InputEventListener.h"
#include "client/ui/GUIIcon.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// A bubble over a place in the town, with somebody or something in it that waits. Its widgets stand in "city/Bubble".
class CityBubble : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> icon;
  Ref<Node> animRoot;
  Ref<Text> tips;                      // what waits there, where the layout has a place for it
  float moveDis = 20, moveBase = 100;  // how far it moves up and down, and from where

  // Says so in the player's language.
  virtual void SetFont() {}
  virtual bool IsSeen() const { return animRoot->ActiveSelf(); }

 protected:
  // Moves up and down from then on.
  virtual void Show(const std::string& atlas, const std::string& sprite, float delay = 0.3f);
  virtual void Hide();
};

// The school that has opened last, while nobody has looked at it.
class ScienceLabBuildingUnLockHud : public CityBubble {
  SCRIPTED
 public:
  // Whether there is one.
  virtual bool FindUnLockBuilding();
};

// A worker who can be hired.
class WorkerRecruitHud : public CityBubble {
  SCRIPTED
 public:
  void SetFont() override;
  virtual void FindCanLockWorker();

  int workerId = 0;  // 0 for none
};

// Members of the union who ask for aid; it moves while the player can still give some.
class UnionAidHUD : public CityBubble {
  SCRIPTED
 public:
  void SetFont() override;
  virtual void CanShowUnionAid();
};

// A place that can be tapped while its bubble is seen; otherwise the finger meets what lies behind.
class ScienceLabBuildingUnLockTip : public InputEventListener {
  SCRIPTED
 public:
  Ref<ScienceLabBuildingUnLockHud> hud;

  virtual void updateHudInfo();
  bool TOnMouseDown(Vec2) override { return hud && hud->IsSeen(); }
  bool TOnClick(Vec2 mousepos) override;
  void Awake() override;
  void Start() override { updateHudInfo(); }
};

class CityWorkerRecruit : public InputEventListener {
  SCRIPTED
 public:
  Ref<WorkerRecruitHud> hud;

  virtual void updateHudInfo();
  bool TOnMouseDown(Vec2) override { return hud && hud->IsSeen(); }
  bool TOnClick(Vec2 mousepos) override;
  void Awake() override;
  void Start() override { updateHudInfo(); }
};

class CityUnionAid : public InputEventListener {
  SCRIPTED
 public:
  Ref<UnionAidHUD> hud;

  virtual void updateHudInfo();
  bool TOnMouseDown(Vec2) override { return hud && hud->IsSeen(); }
  bool TOnClick(Vec2 mousepos) override;
  void Awake() override;
  void Start() override;
};

}  // namespace game
