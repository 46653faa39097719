#pragma once
#include "client/ui/PopupView.h"
#include "engine/ui/InputField.h"

namespace game {

struct UnionNoticeComp : Holder {
  Ref<Button> closeBtn, saveBtn;
  Ref<Text> noticeTx;
  Ref<InputField> noticeField;  // only for who may write there
  Ref<Node> paper;
  Ref<Animator> uiAnimator;
};

// The notice in the union's hall. Only scripts open it: see data/lua/Union.lua.
class UnionNoticeUI : public PopupView<UnionNoticeComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnionNoticeUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  virtual void SetData(const std::string& notice, bool mayWrite);

  // The player has written something that nobody else has seen yet.
  virtual bool IsWritten() const { return contentPane->noticeField->Value() != shown_; }

  std::function<void(std::string)> onSave;

 private:
  std::string shown_;
};

}  // namespace game
