#pragma once
#include "client/guide/Cleaning.h"
#include "client/guide/GuideTrigger.h"
#include "client/steps/UseHook.h"

namespace game {

// Lets the player touch only what the tutorial's step speaks of, and tells when he has. It looks for that thing as long
// as the step runs, so that it finds it again in a turned or reopened window. A pop-up above it comes first.
class GMask : public GuideTriggerMask {
  SCRIPTED
 public:
  // A widget; "1" is a making.
  virtual void showGMask();
  // A piece of furniture that is to be cleaned.
  virtual void showGWhiteMask();
  // The customer who wants what the step names.
  virtual void showGMaskShopper();
  // What floats above somebody's head.
  virtual void showGMaskNpc(Node* head);
  virtual void setSlotTarget(Node* target);
  virtual void hideGMask();
  virtual void setPreMask(bool activeState);

  void Awake() override;
  void Update() override;
  bool Hit(Vec2 point) const override;

 private:
  NOT_REFLECTED void LookFor(const std::function<Node*()>& find);
  virtual void Look();
  virtual void Take(Node* target);
  virtual void PointAt(Node* target);
  virtual Node* FindWidget();
  virtual Node* FindCustomer();
  virtual void CountTap();
  virtual void Cover(bool isOn);

  int step_ = 0;  // that it helps with
  NOT_REFLECTED std::function<Node*()> find_;
  NOT_REFLECTED std::unique_ptr<UseHook> hook_;
  NOT_REFLECTED std::unique_ptr<Cleaning> cleaning_;
  Ref<Node> slot_;
  float pause_ = 0, missing_ = 0, seen_ = 0;  // seconds
  float covered_ = 0;                         // how long the fingers are still kept off
  int clickSum = 0;
  double intervalTime = 0;
};

}  // namespace game
