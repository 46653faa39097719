#pragma once
#include "client/core/BaseSystem.h"
#include "client/crafting/CraftingWidgets.h"
#include "client/messages/EquipMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/Pager.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Text.h"

namespace game {

struct EquipDrawingsConfig;
struct WorkerConfig;

struct UnLockDrawingComp : Holder {
  Ref<Button> closeBtn, unLockBtn;
  Ref<GUIIcon> equipIcon, equipSubTypeIcon;
  Ref<Text> equipNameTx, currDrawingCountTx, needDrawingCountTx, remainDrawindCountTx, needDrawingCountBtnTx;
  Ref<Node> lackOfDrawCountObj;
  std::vector<Ref<needWorker>> makers;
  Ref<Animator> uiAnimator;
};

// Activates a drawing for fragments.
class UnLockDrawingUIView : public PopupView<UnLockDrawingComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnLockDrawingUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void showInfo(int drawingId);

 private:
  virtual void UnLockEquip();
  int currEquipId = 0;
};

struct UnLockDrawingByWorkerUIComp : Holder {
  Ref<Text> workerInfoTip, workerInfoTx;
  Ref<Button> leftBtn, rightBtn, closeBtn, workerInfoBtn, equipDesBtn;
  Ref<GUIIcon> equipIcon, workerIcon;
  Ref<Animator> uiAnimator;
};

// Names the people whom the player still needs to learn a drawing: to be hired, or to learn more themselves.
class UnLockDrawingByWorkerUIView : public PopupView<UnLockDrawingByWorkerUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnLockDrawingByWorkerUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  virtual void showInfo(const EquipDrawingsConfig* drawing);

 private:
  virtual void See(int workerId);
  virtual void GoToWorker();

  int _equipDrawingId = 0;
  int teacherLevel_ = 0;  // what he needs who is hired
  std::vector<int> workers;
  int workerId_ = 0;  // who is seen
  Pager<int> pager_;
};

// Opens these windows and has drawings activated.
class UnLockEquipUIMediator : public BaseSystem {
  SCRIPTED
 public:
  // For scripts: the windows that were opened last.
  Ref<UnLockDrawingUIView> unLockDrawingUIView;
  Ref<UnLockDrawingByWorkerUIView> unLockDrawingByWorkerUIView;

  virtual void showLockDrawingUI(int drawingId);
  virtual void showLockDrawingByWorkerUI(const EquipDrawingsConfig* drawing);
  virtual void UnLockEquipHandle(int drawingId);

 protected:
  void AddListeners() override;

 private:
  virtual void OnEquipActivateResp(const Reply<Response_Equip_Activate>& reply);
};

}  // namespace game
