#pragma once
#include "client/core/EventController.h"
#include "client/messages/GateMessages.h"
#include "client/ui/PopupView.h"
#include "client/ui/ViewParts.h"
#include "engine/ui/Text.h"

namespace game {

struct NoticeUICom : Holder {
  Ref<Button> closeBtn;
  Ref<Text> titleText, contentText;
  Ref<Animator> uiAnimator;
};

// News from the server, to its letter.
class NoticeUIView : public PopupView<NoticeUICom> {
  SCRIPTED
 public:
  std::string viewID() override { return "ProclamationUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override {
    contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
    most_ = 0;
  }
  // It may have had its turn among the pop-ups.
  void onHide() override { Trigger(GameEventType::ReceiveEvent::GO_ON); }
  virtual void setNoticeData(const Notice& notice) {
    contentPane->titleText->text = notice.noticeTitle;
    contentPane->contentText->tags = true;
    contentPane->contentText->text = Replace(notice.noticeContent, "\\n", "\n");
    FitText();
  }

 private:
  // No higher than its text needs.
  virtual void FitText() {
    constexpr float kLeast = 560;
    auto* frame = contentPane->uiAnimator->GetNode()->Get<FitsScreen>();
    Node* text = contentPane->contentText->GetNode();
    float height = frame->panel->GetBox()->Size().y;
    if (!most_) most_ = height;
    float edges = height - text->Parent()->GetBox()->Size().y;
    frame->SetHeight(std::clamp(edges + contentPane->contentText->PreferredHeight(), kLeast, most_));
  }

  float most_ = 0;  // as the layout has it
};

}  // namespace game
