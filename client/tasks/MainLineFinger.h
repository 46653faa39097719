#pragma once
#include "client/ui/TalkBox.h"

namespace game {

// The table of tuning numbers can do without these tasks.
bool HasMainLine();

// The hand that points at what the player should touch next. It lies above all windows, follows its target, and lets
// touches through. Without a jump it reminds newcomers of their task.
class MainLineTaskFinger : public Component {
  SCRIPTED
 public:
  Ref<Node> fingerRect;

  Ref<Node> targetTrans;
  bool isStart = false;  // counts towards the reminder
  float time = 0;
  bool isUpdateRefreshFinger = false;

  virtual void setBoolState(bool curState);
  // In a window or in the world.
  virtual void setTargetTrans(Node* target, bool needSetPosImmediately);
  virtual void setFingerState(bool isAlive);

  // ---- For scripts: a place instead of a thing
  virtual void setTargetTrans(const Vec3& position, bool needSetPosImmediately);
  virtual void setFingerPos(const Vec3& position);

  void Start() override;
  void Update() override;
  void LateUpdate() override;

 private:
  virtual void setFingerPos(Node* target);
  virtual bool IsWanted(const Node* target);
  virtual Vec2 PlaceOf(const Node* target);
  virtual void MoveTo(Vec2 place);
  virtual void Remind();

  float fingerTime = 0, targetLevel = 0;
  Tween flight_;
};

// The guide says why something does not work yet.
class MainLineTaskDialog : public TalkBox {
  SCRIPTED
};

}  // namespace game
