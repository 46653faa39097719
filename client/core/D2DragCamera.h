#pragma once
#include "client/config/ShopConfig.h"
#include "client/core/Singleton.h"
#include "engine/animation/Tween.h"
#include "engine/input/Touches.h"
#include "engine/render/Camera.h"

namespace game {

// Marks what the camera may show of a scene: from its node's place up to `pointa`.
class CameraBounds : public Component {
 public:
  Vec3 pointa;
  bool isHard = false;  // nothing lies behind: the camera stays within also while it moves by itself
  void OnEnable() override { current = this; }

  static inline Ref<CameraBounds> current;
};

// The camera of the shop, the city and other maps: one finger moves it, two fingers zoom, scenes and tasks lead it
// to a place and back. Stands on the camera's node; data/scenes/DragCamera.json has both.
class D2DragCamera : public SingletonMono<D2DragCamera> {
  SCRIPTED
 public:
  bool dragEnabled = true;
  bool isMoving = false;                   // it is led to a place: fingers have to wait
  bool npcIsMoving = false;                // it follows somebody
  bool onsceneChange = false;              // it comes into a scene or leaves it
  bool beForcedFalse = false;              // the player wants no glow
  float damper = 2, wheelSensitivity = 1;  // of the zoom with two fingers
  Ref<Camera> camera;
  // Whether the scene needs the finger itself, to move furniture or to lay floors. Set by the scene's map.
  std::function<bool()> isSceneBusy;

  // ---- Zoom, as half of the height that is seen
  virtual float minZoom() const;
  virtual float maxZoom() const;
  virtual void setMaxZoom(float value);
  virtual void updateCameMaxZoom(int shoplevel, kCameraMoveType type);

  // ---- To a place and back
  // In 0.7 seconds, to another zoom unless that is 0. With `saveInitPos` the way back leads to where it led
  // before; `canBreak` lets a finger take over. Without a zoom the callback comes at once.
  virtual void LookToPosition(const Vec3& pos, bool saveInitPos, float cameraOrthoSizeEndVal,
                              const std::function<void()>& compHandler, bool canBreak, Ease ea);
  // In one second; the way back stays.
  virtual void LookToPosition(const Vec3& pos, const std::function<void()>& compHandler);
  // As the table says for the occasion, after that with its own zoom.
  virtual void LookAt(const Vec3& subject, kCameraMoveType occasion, int level, bool saveInitPos,
                      bool canBreak, Ease ease);
  virtual void RestorePositionAndOrthgraphicSize();
  // The same, unless the player has moved it since it was led away.
  virtual void GoBack();
  // He wanted to come here: from the next place it leads back to this one.
  virtual void Stay() { ledTo_.reset(); }
  virtual void setCameraPositionAndSaveLastPos(const Vec3& pos);
  // Follows somebody until he is gone. Here `saveInitPos` notes the present place for the way back.
  virtual void SetNpc(Node* npc, bool saveInitPos, float size);
  virtual void RestoreOrthgraphicSize();

  // ---- The single movements; a new one ends the one before
  virtual Tween setCameraDOOrthoSizeTween(float size, float time, Ease ease,
                                          const std::function<void()>& tweenCallback);
  virtual void setDOMoveTween(const Vec3& pos, float time, Ease ease,
                              const std::function<void()>& tweenCallback);
  virtual void clearCameraTweeners();

  // ---- Scenes
  // Comes closer to the new scene, or goes away from the old one.
  // False where it stays as it is.
  virtual bool CameraChangeSceneAnim(bool far2);
  virtual void OnSceneRotate();

  // ---- Glow of what is bright
  // As the global parameters say; without them it stays as it is.
  virtual void setCameraBloom();
  virtual void SetVolumeBloomFloat(float threshold, float intensity, float scatter);
  // In fights only where the global parameters want it.
  virtual void SetVolumeBloomActive(bool active, bool isCombat);

  void LateUpdate() override;

 protected:
  void init() override;

 private:
  virtual void Place(const Vec3& pos);
  virtual void SavePlace();
  virtual bool IsWhereLed() const;
  virtual void StopMove(Tween& tween);
  virtual void Pan(const Touch& touch);
  virtual void Zoom(const Touch& first, const Touch& second);
  virtual void ClampCamera();

  float _minZoom = 3, _maxZoom = 8;
  float currentDistance = 8;  // the zoom that the player chose
  float aspect_ = 1;          // of the screen for which these sizes were set
  bool touchDown = false;     // the press may move the camera
  bool isPinching = false;
  Vec2 lastpos1, lastpos2;
  Vec3 lastPosition;
  NOT_REFLECTED std::optional<Vec3> ledTo_;  // until it goes back
  float lastOrthographicSize = 8;
  Ref<Node> npc;
  Tween cameraDOOrthoSizeTweener, selfDOMoveTweener;
};

}  // namespace game
