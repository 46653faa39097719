#pragma once
#include "client/characters/IndoorRole.h"

namespace game {

// Somebody who looks for work: he stands before the shop and speaks to the player. A tap on him opens his offer.
class IndoorCanLockWorker : public IndoorRole {
  SCRIPTED
 public:
  void Init() override;
  // Another one takes the place.
  virtual void SetData(int workerId);
  void Update() override;

 private:
  virtual void Dress();
  virtual void onCharacterCreated();
  virtual void onClickHandler();
  virtual void Speak();

  int _workerId = -1;
  bool isDressing_ = false;
  float otherIdleAnimTimer = 0, talkTimer = 0;  // seconds
  float talkTimeSpacing = 10;
};

}  // namespace game
