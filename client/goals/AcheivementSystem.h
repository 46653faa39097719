#pragma once
#include "client/core/BaseSystem.h"
#include "client/goals/AcheivementDoneViews.h"
#include "client/goals/AcheivementUIView.h"

namespace game {

// Asks the server for achievements and their rewards, and opens the windows that show them.
class AcheivementSystem : public BaseSystem {
  SCRIPTED
 public:
  // For scripts: the windows that were opened last.
  Ref<AcheivementUIView> acheivementView;
  Ref<AcheivementDoneUIView> acheivementDoneView;
  Ref<AcheivementSpecialDoneView> acheivementSpecialDoneView;

  virtual void showAcheivementUI();
  virtual void hideAcheivementUI();
  virtual void setAcheivementData();
  // Waits until the one before has been read and the player can see it.
  virtual void showAcheivementDoneUI(int id);
  virtual void hideAcheivementDoneUI();
  virtual void showAcheivementSpecialDoneUI(int acheivementId);
  virtual void showMsgBos_NeedAcheivement(int acheivementId, const std::string& content);
  virtual void showAcuPDATE();

  virtual void requestAcheivementCheck();
  virtual void requestAcheivementAward(int id);
  virtual void requestAcheivementRoadAward(int id);

  void OnUpdate() override;
  void ReInitSystem() override;

 protected:
  void AddListeners() override;

 private:
  std::vector<int> banners_;  // the first one may be showing
  bool isOpening_ = false;
};

}  // namespace game
