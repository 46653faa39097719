#pragma once
#include "client/core/BaseSystem.h"
#include "client/ui/Buttons.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Text.h"

namespace game {

struct MsgBoxComp : Holder {
  Ref<Text> msgText, okBtnText, cancleBtnText;
  Ref<Button> okBtn, cancleBtn;
  Ref<Animator> uiAnimator;
};

// A message that the player has to answer. A new one takes the place of the one before.
class MsgBoxUIView : public PopupView<MsgBoxComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MsgBox"; }
  std::string sortingLayerName() override { return "top"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override;
  void onHide() override;

  // Buttons are source texts; so is the message with two of them, while it stands as it is with one.
  virtual void setMsgText(const std::string& msg, const std::string& okBtnMsg);
  virtual void setMsgTextWithCancleBtn(const std::string& msg, const std::string& okBtnMsg,
                                       const std::string& cancleBtnMsg);

  // Runs once, after the box has begun to close.
  std::function<void()> okBtnOnclick;
  // The same when it closes in any other way, or another message takes its place.
  std::function<void()> otherwise;

 private:
  virtual void Fill(const std::string& msg, const std::string& okBtnMsg, bool hasCancel);
  virtual void Unanswered();
};

struct TextTipcomp : Holder {
  Ref<Node> rect;  // the template of a tip, with its "Text"
};

// Short messages that rise and fade without keeping anybody from anything, the newest above the others.
class GameTextTipView : public ViewBase<TextTipcomp> {
  SCRIPTED
 public:
  std::string viewID() override { return "TextTip"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override;
  void onShown() override;

  virtual void ShowText(const std::string& msg, Color color);
  // Closes the view two seconds after the last call.
  virtual void DelayHide();

  float delayTime = 2, upMoveTime = 0.5f;

 private:
  virtual float FreeHeight(Node* tip);
  virtual void StepAside();
};

// Shows message boxes and text tips to whoever asks for them by an event.
class GameMsgTipSystem : public BaseSystem {
  SCRIPTED
 public:
  Ref<GameTextTipView> gameTextTipView;  // for scripts: the one that was opened last

  virtual void ShowMsgBox(const std::string& msg);
  virtual void ShowOkMsgBox(const std::string& msg, const std::function<void()>& ok);
  virtual void ShowOkCancleMsgBox(const std::string& msg, const std::function<void()>& ok);
  // Always white, so that it can be read everywhere.
  virtual void ShowMsgTip(const std::string& msg, const Color& color);

 protected:
  void AddListeners() override;

 private:
  std::vector<std::string> waiting_;  // tips until the view is there
};

}  // namespace game
