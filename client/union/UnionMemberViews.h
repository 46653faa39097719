#pragma once
#include "client/messages/UnionMessages.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PersonHead.h"
#include "client/ui/PopupView.h"

namespace game {

struct UnionMemberSettingUIComp : Holder {
  Ref<Button> closeBtn, leftBtn, rightBtn, kickoutBtn, confirmBtn;
  Ref<Text> jobTx;
  Ref<GUIIcon> jobIcon;
  Ref<Animator> uiAnimator;
};

// Gives a member another job, or throws him out.
class UnionMemberSettingUI : public PopupView<UnionMemberSettingUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnionMemberSettingUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void SetData(const std::string& userUid, int memberJob);
  // Who has left meanwhile; empty while he is there.
  virtual std::string WhoHasGone() const;

 private:
  virtual void SetJob(int index);

  std::string curUserUid, name_;
  int gender_ = 0;
  int _job = 0, jobMax = 0, initJob = 0;  // places among all jobs; how many he can give
};

struct UnionMsgUpdateUIComp : Holder {
  Ref<Button> closeBtn, ignoreBtn, nextBtn;
  Ref<PersonHead> headGraphicTf;
  Ref<Text> nickNameTx, unionMsgTx;
  Ref<GUIIcon> memberJobIcon;
  Ref<Animator> uiAnimator;
};

// What has happened in the union since the player was last there, one thing after another.
class UnionMsgUpdateUI : public PopupView<UnionMsgUpdateUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnionMsgUpdateUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void SetData(const std::vector<UnionMsgData>& messages);

 private:
  virtual void nextMsg();
  virtual void ShowMessage(const UnionMsgData& message);

  std::vector<UnionMsgData> _unionUpdateMsgs;
  int _index = 0;
};

}  // namespace game
