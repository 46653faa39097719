#pragma once
#include "client/core/Singleton.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Figure.h"

namespace game {

// The scene in which treasure boxes are opened: a model of each, and the dragon that brings them.
class TBoxManager : public SingletonMono<TBoxManager> {
  SCRIPTED
 public:
  using Callback = std::function<void()>;

  // Brings the model of that index; calls back when it lies still, at once where there is no such model.
  virtual void setBox(int index, const Callback& completeHandler);
  virtual void setCurFalse();
  // Opens it. `moveCameraHandler` is called a little before the end.
  virtual void playOpenAnim(const Callback& animCompHandler, const Callback& moveCameraHandler);
  virtual void playAnim(const std::string& animName, const Callback& animCompHandler);
  virtual void CloseEffect() { openBoxEffect->SetActive(false); }
  // Whether there is a model that could be opened.
  virtual bool HasModel() const { return curBox && curAnim; }

  std::vector<Ref<Node>> boxes;
  Ref<Node> curBox;
  Ref<Animator> curAnim;
  Ref<Figure> sceneAnim;
  Ref<Node> openBoxEffect;
  int timerId = 0;
  // All that stands in the middle, and how it stands on a screen that lies on its side.
  Ref<Node> stage, hoard;  // the latter only upright, where the cave is high
  Vec3 stagePlace, stagePlaceL;
  float stageScale = 1, stageScaleL = 1;

  void Update() override;

 protected:
  void init() override;

 private:
  virtual void Arrive(const Callback& completeHandler);
  virtual void Fly(bool andStays);
  virtual void FitScreen(bool isLandscape);

  std::optional<bool> wasLandscape_;
};

}  // namespace game
