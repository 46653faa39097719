#pragma once
#include "client/guide/GMask.h"
#include "client/guide/GuideCards.h"
#include "client/steps/GuideManager.h"
#include "client/ui/uiWindow.h"
#include "engine/reflect/Property.h"

namespace game {

class GuideComp : public Holder {
  SCRIPTED
 public:
  Ref<GMask> gMask;
  Ref<GFullDialog> gFullDialog;
  Ref<GTips> gTips;
  Ref<GUnlockFurniture> gUnlockFurniture;
  Ref<GUnlockWorker> gUnlockWorker;
  Ref<GTask> gTask;
  Ref<GNewTask> gNewTask;
  Ref<GuideTriggerFinger> fingerTrans;
  Ref<Node> promptObj, networkMask;
  Ref<Node> skipPlace;
  Ref<Button> skipBtn;
  NOT_REFLECTED Ref<Node> prompted;  // the sign floats above it, wherever it goes

  // Short guides cannot be skipped, and on windows the button would be in the way.
  void Update() override;
  void LateUpdate() override;
};

// Lies above all windows while the tutorial runs, and shows what its step needs.
class GuideView : public ViewBase<GuideComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "GuideUI"; }
  std::string sortingLayerName() override { return "popup_2"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override;
  // However the tutorial ends, nothing of it stays in the shop.
  void onHide() override;

  virtual void Guide_OnUIOpen(K_Guide_UI uiType);
  virtual void Guide_OnUIHide(K_Guide_UI uiType);
  virtual void setFingerPos(Node* btnTrans, int size, bool needSetParent);
  virtual void setFingerFalse();
  // Above what waits to be taken.
  virtual void setPromptPos(Node* btnTrans, bool isActive);
  virtual void setNetworkMask(bool isActive) { contentPane->networkMask->SetActive(isActive); }
  virtual void setPreMask(bool activeState) { contentPane->gMask->setPreMask(activeState); }
  virtual void setSlotTarget(Node* target) { contentPane->gMask->setSlotTarget(target); }
  virtual void setNewTask(bool isOk) { contentPane->gNewTask->showGNewTask(isOk); }
  virtual void refreshTaskData() { contentPane->gTask->refreshTaskData(); }
  virtual void hideAllSubPanel();

  // ---- For scripts, which fill them: what a short guide points at, and the tutorial without its way out
  virtual void setTriggerMask(const std::string&, const std::string&, bool, bool) {}
  virtual void setTriggerMaskTarget(Node*) {}
  virtual void setSkipBtnNotActive() {}
  PROPERTY virtual GuideInfo& info() { return GuideDataProxy::inst()->CurInfo(); }
  // Another finger of theirs, below what it points at, and a timer of theirs: both end with the view's own finger.
  bool needSetParent = false;
  Ref<Node> fingerClone;
  int fingerTimerId = 0;

 private:
  virtual void EndFingerTimer();
};

}  // namespace game
