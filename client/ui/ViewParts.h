#pragma once
#include "client/Client.h"
#include "engine/animation/Tween.h"
#include "engine/base/Signal.h"
#include "engine/render/Camera.h"
#include "engine/scene/Node.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// On the same node as a text: the time that is left until a moment of the server's clock.
class CountdownText : public Component {
  SCRIPTED
 public:
  std::string pattern = "{0}";  // a source text; "{0}" is the time
  // Writes the seconds; in the two largest units unless set.
  std::function<std::string(int)> format;

  // Calls back once the time is over, at once when it is over already.
  virtual void CountTo(double serverTime, const std::function<void()>& over = {});
  virtual void Stop() { end_ = 0; }
  void Update() override;

 private:
  double end_ = 0;
  int shown_ = -1;
  std::function<void()> over_;
};

// On a picture: stands right before a text, as a coin before its price.
class BeforeText : public Component {
 public:
  Ref<Text> text;  // the first one beside it when not set
  float gap = 8;
  void Start() override;
  void LateUpdate() override;
};

// Lets a text run once from right to left through the window that lies above its node. Gives the seconds that it takes.
float RunAcross(Text* text);

// A picture behind a window that covers the whole screen, whatever its sides.
class UIBatch : public Component {
 public:
  bool isBatchBetter = false;  // a square larger than the screen
  bool isBatchH = false;       // as wide as the screen, in its own proportions
  bool isBatchV = false;       // as high
  void OnEnable() override;
};

// Makes a window that is larger than the screen as small as needed and keeps it below the top bar.
class FitsScreen : public Component {
 public:
  Ref<Node> panel;
  float head = 0;  // room above it on an upright screen, for an Onlooker
  // For a window that has more or less to show.
  void SetHeight(float height);
  void OnEnable() override { OnBoxChanged(); }
  void OnBoxChanged() override;
};

// On a list in a window: makes the window no larger than its rows need. It opens in the middle of its place; if the list
// changes later, all that stands above it stays where it is, as long as the window has room below. One whose list scrolls
// sideways keeps its size, or all would move.
class FitsList : public Component {
 public:
  float least = 300;  // room for the rows
  void Start() override;
  void LateUpdate() override;
  void OnDisable() override;

 private:
  Ref<Node> panel_;
  Vec2 largest_, place_;  // of the panel
  float open_ = 0;        // seconds
};

// ---- For scripts

class CameraTextureBG : public Component {
  SCRIPTED
 public:
  Ref<Camera> _camera;
  Ref<Image> _targetImage;
  virtual void showImage() {}
  virtual void hideImage() {}
  virtual void startTake() {}
};

// The atlases that a window needs.
struct UIDependencyData {
  std::string uiName;
  std::vector<Ref<Object>> atlasList;
};

// How a part of a window comes and goes.
class IAnimHelper : public Object {
  SCRIPTED
 public:
  virtual void popup(int /*type*/, const std::function<void()>& callback) { callback(); }
  virtual void popin(int /*type*/, const std::function<void()>& callback) { callback(); }
};
struct SubUI {
  std::shared_ptr<IAnimHelper> mAnimHelper;
};

// ---- Parts of layouts

// Puts a part of a window into the layer of windows.
class CanvasSortingUti : public Component {
 public:
  void OnEnable() override;
};

// Moves a window's part to a place and back, and tells when it is there.
class DOTweenViewAnimator : public Component {
  SCRIPTED
 public:
  Signal<bool> onAnimComplete;  // with isShow
  Vec3 animVal;                 // where it stands while shown
  float seconds = 0.3f;
  bool isShow = false;

  void Awake() override { hidden_ = GetNode()->Position(); }
  virtual void show() { Move(true); }
  virtual void hide() { Move(false); }

 private:
  virtual void Move(bool shown);
  virtual void animComplete() { onAnimComplete.Fire(isShow); }
  Vec3 hidden_;
};

}  // namespace game
