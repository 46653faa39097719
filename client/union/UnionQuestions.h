/*
 * Declares three popups, each as a struct of the widgets in its pane and a view class that fills
 * them and reacts to them. For joining and throwing out, the caller passes an id that the view
 * keeps until the player confirms; for leaving there is nothing to pass, as the view reads the
 * player's own data.
 */
#pragma once
#include "client/ui/PopupView.h"
#include "client/ui/Sounds.h"
#include "engine/ui/Text.h"

// Questions before somebody joins a union, leaves it or is thrown out.
namespace game {

struct MsgBox_EnterUnionComp : Holder {
  Ref<Button> closeBtn, cancelBtn, okBtn;
  Ref<Text> contentTx;
  Ref<Animator> uiAnimator;
};

class MsgBox_EnterUnionUI : public PopupView<MsgBox_EnterUnionComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MsgBox_EnterUnion"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void SetContent(const std::string& unionId, const std::string& unionName);

 private:
  virtual void onOKBtnClick();
  // Set by SetContent and copied into the delayed request.
  std::string _unionId;
};

struct MsgBox_ExitUnionComp : Holder {
  Ref<Button> closeBtn, okBtn;
  Ref<Text> contentTx, costTx;
  Ref<Animator> uiAnimator;
};

class MsgBox_ExitUnionUI : public PopupView<MsgBox_ExitUnionComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MsgBox_ExitUnion"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;
  virtual void SetContent();

 private:
  virtual void onOKBtnClick();
  // Lives from the yes to the onHide that follows; SetContent clears it too.
  bool isExit = false;  // he has said yes
};

struct KickOutUnionMemberAffirmUIComp : Holder {
  Ref<Button> closeBtn, cancelBtn, confirmBtn;
  Ref<Text> contentTx;
  Ref<Animator> uiAnimator;
};

// It stays until the server has answered.
class KickOutUnionMemberAffirmUI : public PopupView<KickOutUnionMemberAffirmUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "KickOutUnionMemberAffirmUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override { PlaySound(kOpenSound); }
  void onHide() override;
  virtual void SetData(const std::string& userUid);

 private:
  // Filled by SetData and emptied by onHide.
  std::string curUserUid;
};

}  // namespace game
