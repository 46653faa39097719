/*
 * Shows the union's notice as plain text or, to those who may write, in a field whose every change
 * passes through CutNotice; saving hands the text to onSave, if one is set.
 */
#include "client/union/UnionNoticeView.h"

#include "client/config/PeopleNames.h"
#include "client/config/WrittenWords.h"
#include "client/stores/UserDataProxy.h"

namespace game {

void UnionNoticeUI::onInit() {
  contentPane->noticeField->limit = kLongestNotice;
  contentPane->noticeField->changed.Add(
      this, [this](const std::string& text) { contentPane->noticeField->SetValue(CutNotice(text)); });
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->saveBtn->clicked.Add(this, [this] {
    contentPane->noticeField->Leave();
    if (onSave) onSave(contentPane->noticeField->Value());
  });
}

void UnionNoticeUI::SetData(const std::string& written, bool mayWrite) {
  std::string notice = UnionNameOf(User().playerData->unionId, written);
  contentPane->paper->SetActive(!mayWrite);
  contentPane->noticeTx->text = notice.empty() ? LocalText("公告栏还是空的") : notice;
  contentPane->noticeField->GetNode()->SetActive(mayWrite);
  contentPane->noticeField->SetValue(notice, true);
  // Read back from the field instead of taken from notice: had the field shortened the text,
  // IsWritten would otherwise be true before anything was typed.
  shown_ = contentPane->noticeField->Value();
  contentPane->saveBtn->interactable = mayWrite;
}

}  // namespace game
