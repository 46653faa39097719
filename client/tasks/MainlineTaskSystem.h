#pragma once
#include "client/core/BaseSystem.h"
#include "client/steps/UseHook.h"
#include "client/tasks/MainLineViews.h"

namespace game {

// What scripts say that the finger points at; it finds its place by itself.
enum class K_Operation_Finger { Normal, SceneFurn, ShopperPop, BuildInvest, max };

// Shows the main line of tasks, and carries out the steps of a jump: finds what the player has to touch, brings it into
// the picture, and points at it. See also MainlineSteps.cpp.
class MainlineTaskSystem : public BaseSystem {
  SCRIPTED
 public:
  Ref<MainLineTaskView> mainlineTaskView;
  Ref<MainLineTaskInfoView> mainlineTaskInfoView;
  Ref<Node> target;  // what the player has to touch now

  // ---- The task
  virtual void showMainlineTaskUI();
  virtual void hideMainlineTaskUI();
  virtual void realHideUI();
  virtual void refreshTaskData(bool needPlayAnim);
  virtual void newTaskPlayAnim();
  virtual void creatFloatPrefab(int itemId, int64_t count);
  virtual void showMainLineDialog(const std::string& talkStr);
  virtual void showMainlineInfoUI(const std::shared_ptr<MainlineData>& data);
  virtual void requestMainlineTask();
  virtual void requestMainlineReward();
  virtual void setTimerReset(bool state);
  virtual void setFingerActive(bool fingerActive);
  virtual void setTargetTrans(Node* targetTrans, bool needSetPosImmediately,
                              K_Operation_Finger type = K_Operation_Finger::Normal);

  // ---- Steps: each waits for its place, and ends with the next one
  virtual void waitTargetPanelOpen(const MainLineData& curOperationData);
  virtual void selectSceneFurn(int furnId);
  virtual void selectUIFurn(const MainLineData& data);
  virtual void recruitHero(const MainLineData& data);
  virtual void addHeroSlot(const MainLineData& data);
  virtual void clickHeroInfo(const MainLineData& data);
  virtual void clickShopperPop(int targetEquipId);
  virtual void openTargetTbox(int boxId, const MainLineData& data);
  virtual void buildInvest(int buildId);
  virtual void scienceBuildInvest();
  virtual void selectCanRecruitHero(const MainLineData& data);
  virtual void selectTargetEquipPage(int equipId);
  virtual void selectTargetWorker(const MainLineData& data);
  virtual void selectTargetTransferHero(const MainLineData& data);
  virtual void selectTargetExplore(const MainLineData& data);
  virtual void selectTargetTransferToggle(int heroId, const MainLineData& data);
  virtual void selectTargetEquip(const MainLineData& data);
  virtual void resetTargetExplore();
  virtual void resetSelectTargetEquipType();

  void ReInitSystem() override;
  void OnUpdate() override;

 protected:
  void AddListeners() override;

 private:
  virtual void AddListeners_Steps();
  virtual bool IsBarShown() { return mainlineTaskView && mainlineTaskView->isShowing; }
  virtual void ShowPaid(const std::vector<OneRewardItem>& rewards);

  // Looks again and again until `act` has found what it needs; says so when it never does. In a window it goes on looking:
  // what was found may be drawn anew, or show something else by then.
  NOT_REFLECTED void TryUntil(const std::function<bool()>& act, bool isInWindow = false);
  virtual Node* findTargetTrans(const MainLineData& curOperationData);
  virtual bool PointAt(Node* thing, Node* shown = nullptr);
  virtual void LetGo();
  virtual void BringIntoView(const Vec3& place);
  virtual void Used();
  virtual void FailJump();
  virtual void EndStep();
  // News lie above what the player has to touch.
  virtual bool IsBelowNews();

  NOT_REFLECTED std::unique_ptr<UseHook> hook_;
  Ref<Node> found_;                             // the target is the button in it
  NOT_REFLECTED std::unique_ptr<Object> step_;  // what waits belongs to it
  bool isBelowNews_ = false;                    // and the finger comes back after them
  bool answersNews_ = false;                    // the touch that lasts
  int resetEquipId = -1;                        // waits for the list of drawings
  std::optional<MainLineData> exploreData;      // waits for the areas
};

}  // namespace game
