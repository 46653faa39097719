#pragma once
#include "client/stores/UnionModels.h"
#include "client/ui/uiWindow.h"
#include "client/ui/UnionBuffItem.h"
#include "client/ui/ViewParts.h"
#include "engine/ui/Text.h"

namespace game {

struct UnionMainUIComp : Holder {
  Ref<Node> bottomAniTf, leftAnimTf, rightAnimTf;
  Ref<Text> unionLvTx, unionNameTx, unionMemberNumTx, worthTx;
  Ref<Button> cityBtn, findBtn, aidBtn, taskBtn, detailBtn, wealBtn, noticeBtn;
  Ref<Node> aidRedPointObj, taskRedPoint, noticeRedPoint;
  Ref<Text> aidRedPointNumTx;

  // ---- What the player and his union have; a tap explains it
  Ref<Button> selfUnionTokenBtn, unionCoinBtn, tipMaskBtn, spendBtn, studyBtn;
  Ref<Text> selfUnionTokenTx, unionCoinTx;
  Ref<Node> selfUnionCoinTipObj, unionCoinTipObj;

  // ---- The skills that run
  std::vector<Ref<UnionBuffItem>> unionBuffItems;
  Ref<Button> unionBuffDetailBgBtn;
  Ref<Node> unionBuffDetailTf;
  Ref<Image> unionBuffDetailBgTf, unionBuffFillBgTf;
  Ref<Text> unionBuffNameTx, unionBuffDesTx;
  Ref<CountdownText> unionBuffCountdownTx;
  Ref<Slider> unoinBuffSlider;
};

// The main screen of the union's hall.
class UnionMainUI : public ViewBase<UnionMainUIComp> {
  SCRIPTED
 public:
  ShowType showType() override { return ShowType::stays; }
  std::string viewID() override { return "UnionMainUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  void shiftOut() override;
  void shiftIn() override;

  virtual void SetUnoinDetailInfo();
  virtual void UpdateTokensMess();
  virtual void UpdateUnoinBuffInfo();
  virtual void RefreshAidRedPointMess();
  // The player's task is done, and waits for him.
  virtual void RefreshTaskRedPoint();
  // A table may switch off what unions give and study.
  virtual void setButtonFlag();
  virtual void ShowBuffDetailInfo(Node* icon, const std::shared_ptr<UnionBuffData>& buffData);
  // Counts down what is left of that skill.
  virtual void setBuffDetailTimer();
  virtual void clearBuffDetailTimer();

 private:
  virtual void OpenTip(Node* tip);
  virtual void HideBuffDetail();

  bool isCovered_ = false;                      // by another window, also when the screen is turned
  Ref<Node> curOpenTipObj;                      // for scripts
  std::shared_ptr<UnionBuffData> _curBuffData;  // that is explained
};

}  // namespace game
