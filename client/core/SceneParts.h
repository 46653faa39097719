#pragma once
#include "client/core/Logger.h"
#include "client/core/Singleton.h"
#include "engine/animation/Animator.h"
#include "engine/graphics/Material.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

// Small components for scenes, layouts and scripts, also those of others: the game's own use TFRotate, Sway, liuguangcrl
// and ShowFPS.
namespace game {

// Shows a text letter by letter.
class Typewriter : public Component {
 public:
  // A negative time is 0.02 seconds for a letter. `step` hears how much of the text is seen, 0 to 1.
  void StartTweenString(const std::string& str, float time, const std::function<void()>& endCallback = {},
                        const std::function<void(float)>& stepCallback = {});
  // The whole text, without callbacks.
  void StopTweenString();
  // The last letter comes next.
  void GoToEnd();

  void Update() override;

 private:
  int Length() const;

  bool isStartShow = false;
  float m_TimeSpace = 0.02f;
  double m_TimeCount = 0;
  std::function<void()> _endCompeleteCallback;
  std::function<void(float)> _stepCallback;
};

// Plays the light of a scene by the clock: its clip has four equal parts, one for each quarter of the day, and music
// goes with them.
class ScenesLightTimeAnimi : public Component {
  SCRIPTED
 public:
  float oneDayTimeLen = 60;  // minutes that a day in the game lasts
  float changeTime = 6;      // seconds from one light to the next

  void Start() override;
  void Update() override;

 private:
  virtual void updateLightState();
  virtual void playanim(float from, float speed);
  virtual void stop() {
    if (_animator) _animator->speed = 0;
  }
  virtual void PlayMusicOf(int quarter);
  virtual int Quarter() const;

  Ref<Animator> _animator;
  int state = -1, musicId = -1;
  double nextLook_ = 0, standsAt_ = 0;
};

// A first picture that comes out of the dark.
class HotfixSplashUI : public Component {
  SCRIPTED
 public:
  Ref<Image> img_splash;

  void Start() override;
};

// Puts a part of an object before or behind its other parts, wherever the object itself stands.
class SetRendererOrder : public Component {
  SCRIPTED
 public:
  int noneOrder = 0;

  void Awake() override {
    if (!_renderer) _renderer = GetNode()->Get<Renderer>();
  }
  virtual void setOrder(int order, bool isExtension);
  virtual void setLayer(const std::string& sortingLayerName);

 private:
  Ref<Renderer> _renderer;
};

// Turns something clockwise without end.
class TFRotate : public Component {
  SCRIPTED
 public:
  Ref<Node> rotateTF;
  float rotSpeed = 5;  // degrees a second

  void Update() override;
};

// What the wind moves: its node turns a little to and fro about its own place, which is the foot of most things.
class Sway : public Component {
 public:
  float degrees = 1.2f;  // to either side
  float seconds = 3.6f;  // there and back
  float every = 0;       // it only rattles, once in so many seconds

  void Start() override;
  void Update() override;

 private:
  float upright_ = 0, begin_ = 0;
};

// A background that wanders off and begins anew.
class BGMove : public Component {
  SCRIPTED
 public:
  Vec3 movespeed{-1.3f, 0.65f};  // a second

  void Update() override;
};

// Its node goes after so many seconds.
class ObjDestroy : public Component {
  SCRIPTED
 public:
  float lifeTime = 0;

  void Update() override;
};

// A line that follows moving things.
class LineRenderMgr : public Component {
  SCRIPTED
 public:
  std::vector<Ref<Node>> Trans;

  void Awake() override {
    _lineRenderer = GetNode()->Get<LineRenderer>();
    _animation = GetNode()->Get<Animator>();
  }
  void OnEnable() override {}  // for scripts to fill
  void OnDisable() override {}
  void Update() override;
  virtual void DelayAction(float delay, const std::function<void()>& action);
  virtual void FadeDisableTest() { FadeDisable({}); }
  virtual void FadeDisable(const std::function<void()>&) {}  // for scripts to fill

 private:
  Ref<LineRenderer> _lineRenderer;
  Ref<Animator> _animation;
};

// A band of light runs over its pictures while it is on.
class liuguangcrl : public Component {
  SCRIPTED
 public:
  Ref<Image> image, rawImage;
  std::shared_ptr<Material> liuguangMaterial = std::make_shared<Material>("Shine");

  void OnEnable() override { SetShine(true); }
  void OnDisable() override { SetShine(false); }

 private:
  virtual void SetShine(bool shines);
};

// Counts the pictures of a second.
class ShowFPS : public SingletonMono<ShowFPS> {
  SCRIPTED
 public:
  float fps = 0;
  float updateInterval = 0.5f;  // seconds from one count to the next
  // For whoever writes it on the screen.
  TextStyle fontStyle{.size = 80};
  Color fontColor{1, 1, 0};

  void Start() override;
  void Update() override;

 private:
  int frames = 0;
  double lastInterval = 0;
};

// Hears the start and the end of a clip that calls its operations.
class GameAnimationEvent : public Component {
  SCRIPTED
 public:
  std::function<void()> onPlayStart, onPlayStop;

  virtual void OnAnimation_Start() {
    Logger::Debug("GameAnimationEvent 开始动画");
    if (onPlayStart) onPlayStart();
  }
  virtual void OnAnimation_Stop() {
    Logger::Debug("GameAnimationEvent 动画播放结束");
    if (onPlayStop) onPlayStop();
  }
};

// A plain object that wants to be called in each frame, after all others.
struct IMonoUpdater {
  virtual ~IMonoUpdater() = default;
  virtual void onUpdate() = 0;
};

// Calls it; stays when scenes change.
class MonoUpdater : public Component {
  SCRIPTED
 public:
  IMonoUpdater* mUpdater = nullptr;
  virtual void setUpdater(IMonoUpdater* updater) { mUpdater = updater; }

  void Awake() override { GetNode()->KeepAcrossScenes(); }
  void Start() override;
  void LateUpdate() override {
    if (mUpdater) mUpdater->onUpdate();
  }
};

// ---- For scripts to fill

class EntityLvUPVfx : public Component {
  SCRIPTED
 public:
  Ref<Node> lvUpVFXObj;
  virtual void SetLvUpVfx(bool) {}
};

class EffectText : public Component {
  SCRIPTED
 public:
  Ref<Text> _text;
  Ref<Image> _artistictext;
};

class PEDestoryTimed : public Component {
  SCRIPTED
 public:
  void Start() override {}
  void Update() override {}
};

}  // namespace game
