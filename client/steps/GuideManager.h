#pragma once
#include "client/core/Singleton.h"
#include "client/stores/GuideDataProxy.h"

namespace game {

// What a step of the tutorial waits for before it begins.
enum class K_Guide_Trigger {
  CompleteStep = 1,
  ArriveLevel,
  ArriveEquipNum,
  ArriveTarget,
  FirstStart,
  HaveTargetInBag,
  TargetPanelOpen,
  WaitTargetShopper,
  Max
};

// What ends it.
enum class K_Guide_End {
  None = 1,
  ClickTarget,
  ArriveLevel,
  ArriveEquipNum,
  DialogFinish,
  CreatNpcFinish,
  MoveToTarget,
  ClickCountArrive,
  Max
};

// What it shows above all windows.
enum class K_Guide_UI {
  GMask,
  GWhiteMask,
  GDialog,
  GTips,
  GTask,
  GMaskTips,
  GUnlockNewFurniture,
  GUnlockWorker,
  GFinger,
  GShopperMask,
  GNewTask,
  Max
};

// Plays the tutorial step by step: waits until one may begin, shows what belongs to it, and hears from all features when
// it is done. The server knows each step before it begins.
class GuideManager : public TSingletonHotfix<GuideManager> {
  SCRIPTED
 public:
  // The player has just logged in: the tutorial goes on once the shop stands.
  bool waitStart = false;
  bool isInit = false;  // not its base's: the shop stands, and the first step brings somebody into it
  bool isLoop = false;  // the server has not confirmed the step yet
  // A short guide of the scripts runs, and where its next piece of furniture is to stand: "x|y" or "x|y|direction".
  bool isInTriggerGuide = false;
  std::string triggerFurnOffset;
  bool isWaitHeroRestingTime = false;
  bool firstIsNotWait = false, secondIsNotWait = false;  // the player did not wait for his first journeys
  // Who came for the tutorial last, and before him.
  Ref<Node> curNpc, lastNpc;
  // For scripts: the making slot that the tutorial points at, and the drawing in it; -1 for none.
  Ref<Node> curTargetBtn;
  int CurrEquipId = -1;
  // While it is on, nothing in the shop takes a finger. Whoever keeps the shop sets it.
  std::function<void(bool isOn)> shieldShop = [](bool) {};

  // The server has the step. It begins as soon as it can, once.
  virtual void StepIsStored();
  virtual void waitNetworkBack();
  virtual void proceedGuide(bool isMatch);
  // Something that ends steps has happened; `val` counts for pieces only.
  virtual void GuideManager_OnCheckGuide(K_Guide_End type, int val);
  virtual void GuideManager_OnNextGuide();
  // The player has used what the step points at.
  virtual void Clicked();
  // What the step needs cannot be found: its scene begins anew, the second time the next one.
  virtual void BeginAnew();
  // After CurInfo().setGuideData(): that step begins.
  virtual void WaitTargetPanel();
  // The hero of the first journey has rested, or not yet.
  virtual void SetWaitHeroTimeNext(bool isArrive);
  virtual void HeroHasChanged(int heroUid);
  virtual void WeakGuidance();
  virtual void RemoveWeakGuidance();
  virtual void ShopkeeperMoveToCounter();
  virtual void TutorialIsOver();
  // Ends all that waits.
  virtual void RemoveAllTime();

  virtual bool levelCheck(int targetLv) const;
  virtual bool equipNumCheck(int targetNum) const { return m_gInfo->val >= targetNum; }

  // The window that has to be closed before the step can go on; null when none lies above it.
  virtual Node* WindowInTheWay(const std::string& wanted) const;
  // What closes a window.
  virtual Node* WayOut(Node* window) const;

 protected:
  void init() override;

 private:
  NOT_REFLECTED void BeginWhen(float pause, float patience, const std::function<bool()>& met);
  virtual void FollowUp(K_Guide_Type type);
  virtual bool IsNeedless(const GuideConfigData& step) const;
  virtual bool IsCustomerThere(int equipId) const;
  virtual void HideOverlay(const GuideConfigData& step);
  virtual void GoTo(int stepId);
  virtual Node* Help() const;

  GuideInfo* m_gInfo = nullptr;
  int begun_ = 0;                                      // the step that has begun, or waits for its moment
  int lostScene_ = 0;                                  // that has begun anew already
  NOT_REFLECTED std::unique_ptr<Object> step_, weak_;  // what waits belongs to them
};

}  // namespace game
