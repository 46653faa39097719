#pragma once
#include "client/core/BaseSystem.h"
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
  Ref<Animator> uiAnimator;
};

// Activates a drawing for fragments.
class UnLockDrawingUIView : public PopupView<UnLockDrawingComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::UnLockDrawingUI; }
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
  std::string viewID() override { return ViewPrefabName::UnLockDrawingByWorkerUI; }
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
  virtual void showLockDrawingUI(int drawingId);
  virtual void showLockDrawingByWorkerUI(const EquipDrawingsConfig* drawing);
  virtual void UnLockEquipHandle(int drawingId);

 protected:
  void AddListeners() override;

 private:
  virtual void OnEquipActivateResp(const Reply<Response_Equip_Activate>& reply);
};

struct RequiredComp : Holder {
  Ref<Button> closeBtn, makeBtn, marketBuyBtn;
  Ref<GUIIcon> equipIcon;
  Ref<Text> equipNameTx, numberTx;
  Ref<Animator> uiAnimator;
};

// A piece that somebody asks for and the player lacks.
class RequiredUIView : public PopupView<RequiredComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::RequiredEquipUI; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  // The player may have bought some meanwhile.
  void shiftIn() override;
  virtual void SetInfo(int equipdrawingId, int quality, int needCount, bool allQuality);

 private:
  virtual void Make();

  int currEquipId = 0, currEquipQuality = 0, curNeedCount = 0;
  bool _allQuality = false;
};

struct UseAdvancedEquipTipsCom : Holder {
  Ref<Button> closeBtn, okBtn, cancleBtn;
  Ref<GUIIcon> itemIcon, itemBg;
  Ref<Text> headText, qualiyText, itemName, itemIntroduce;
  Ref<Animator> uiAnimator;
};

// Asks before something precious is used up.
class UseAdvancedEquipView : public PopupView<UseAdvancedEquipTipsCom> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::UseAdvancedEquipTips; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void setCurrEquipInfo(int equipid, const std::string& itemIntroduceTx);

  std::function<void(bool isAgreed, const std::string& itemIntroduceTx)> backEvent;

 private:
  virtual void Answer(bool isAgreed);
  std::string curItemIntroduceTx;
};

// Asks about one piece after the other; the action follows the last yes.
class UseAdvancedEquipTipsMediator : public BaseSystem {
  SCRIPTED
 public:
  virtual void onUseAdvancedEquip(const std::function<void()>& callback, const std::vector<int>& equipList,
                                  const std::string& itemIntroduceTx);
  virtual void showView(int equipid, const std::string& itemIntroduceTx);
  virtual void onUIBack(bool value, const std::string& itemIntroduceTx);
  virtual void hideView();

 protected:
  void AddListeners() override;

 private:
  std::vector<int> currEquipList;  // still to be asked about
  std::function<void()> okCallBack;
};

}  // namespace game
