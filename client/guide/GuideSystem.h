#pragma once
#include "client/config/WorkerConfig.h"
#include "client/core/BaseSystem.h"
#include "client/guide/GuideView.h"
#include "client/guide/NpcController.h"

namespace game {

// The tutorial's hands: opens its view, tells the server how far the player is, and leads those who come into the shop
// for it. What happens when, GuideManager decides.
class GuideSystem : public BaseSystem {
  SCRIPTED
 public:
  Ref<GuideView> _guideView;  // for scripts: the one that was opened last

  void ReInitSystem() override;

  // ---- What its view shows. Where something is to be seen, the view opens first.
  virtual void showGuideByType(K_Guide_UI type);
  virtual void hideGuideByType(K_Guide_UI type);
  virtual void realHideGuide();
  virtual void hideAllSubPanel();
  virtual void setFingerPos(Node* btnTrans, int size, bool needSetParent);
  virtual void setPromptPos(Node* btnTrans, bool active);
  virtual void fingerActiveFalse();
  virtual void showPreMask(bool activeState);
  virtual void setNetworkMask(bool isActive);
  virtual void setSlotTarget(Node* target);
  virtual void setTriggerMask(const std::string& panelName, const std::string& btnName, bool needWait,
                              bool isStrong);
  virtual void setTriggerDialog(int speaker, int side, const std::string& text);
  virtual void refreshTask();
  virtual void setGNewTask(bool isOk);

  // ---- The server
  // Asks again until it answers: the step begins only then.
  virtual void requestSetGuide(int guideId);
  virtual void requestGuideData(int guideId);
  virtual void requestSkipGuide();
  virtual void reSendGuideId();

  // ---- People
  virtual void npcCreat();
  virtual void creat(const ArtisanNPCConfigData* curWorker, const MapCell& creatPos, bool needShowPrompt,
                     RoleDirectionType dir);
  virtual void setNpcMove();
  virtual void cameraZoomInNpc(Node* npcObj);
  // Waits for a tap on his sign.
  virtual void pointAtNpc();
  virtual void npcLeave();

  // ---- For scripts, which fill them
  virtual void setTarget(Node*) {}
  virtual void setTriggerMaskTarget(Node* trans);
  virtual void hideSkipBtn();

 protected:
  void AddListeners() override;

 private:
  // Opens the view first when it is closed.
  NOT_REFLECTED void OnView(const std::function<void(GuideView&)>& act);
  NOT_REFLECTED void IfShown(const std::function<void(GuideView&)>& act);
  virtual void Arrived();
  // The tutorial is over: nothing of it stays.
  virtual void CleanUp();
  virtual void shieldShop(bool isOn);

  NOT_REFLECTED std::unique_ptr<Object> walk_, asking_;
};

}  // namespace game
