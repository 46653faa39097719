#include "client/mail/MailViews.h"

#include "client/config/PeopleNames.h"
#include "client/config/WrittenWords.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::EmailEvent;

constexpr const char* kAtlas = "email_atlas";

std::string Date(int time) { return TimeUtils::dateText(TimeUtils::getDateTimeBySecs(time)); }

}  // namespace

// ---- The list

void EmailItem::Awake() {
  button->clicked.Add(this, [this] { Trigger(Events::SHOWUI_EmailDetailsUI, _data); });
}

void EmailItem::SetData(const std::shared_ptr<EmailData>& data) {
  _data = data;
  titleTx->text = data->title();
  fromTx->text = data->from();
  dateTx->text = Date(data->dateTime);
  deadlineTx->text = LocalText("{0}后过期", {TimeUtils::timeTruncate2Str(data->Left())});
  std::string look = data->IsOpen() ? "youjian_weidu" : "youjian_icon";
  icon->SetSprite(kAtlas, data->hasAccessories() ? look + "1" : look);
  mask->SetActive(!data->IsOpen());
}

void EmailUI::onInit() {
  EmailUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.feedbackBtn->clicked.Add(this, [] { Trigger(Events::SHOWUI_FeedbackUI); });
  pane.allReceiveBtn->clicked.Add(this, [] { Trigger(Events::EMAIL_REQUEST_ALLREAD); });
  rows_ = SimpleScroller<EmailItem>(pane.superList, 1);
  rows_.setItemRenderer([this](int index, EmailItem* row) {
    row->GetNode()->SetName(Concat("letter_", emailItemList[size_t(index)]->id));
    row->SetData(emailItemList[size_t(index)]);
  });
}

void EmailUI::onShown() { Refresh(); }

bool EmailUI::ShowAgain() {
  Refresh();
  return true;
}

void EmailUI::Refresh() {
  emailItemList = EmailDataProxy::inst()->GetAllEmailDatas();
  contentPane->nothingTipsObj->SetActive(emailItemList.empty());
  contentPane->allReceiveBtn->interactable = EmailDataProxy::inst()->needShowRedPoint();
  rows_.setCount(int(emailItemList.size()));
}

// ---- One letter

void AccessorieItem::SetData(const AccessoryData& data, EMailStatus state) {
  GetNode()->SetActive(true);
  cell->SetData(data);
  if (data.count < 1) cell->numText->text = "";
  bool isTaken = IsTaken(state);
  bgGrayIcon->SetSprite(isTaken ? kAtlas : "", StaticConstants::GetItemBgIcon.Of(data.quality));
  gouImg->SetEnabled(isTaken);
}

void EmailDetailsUI::onInit() {
  EmailDetailsUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.readBtn->clicked.Add(this, [this] { onClaimedBtnClick(); });
  pane.delBtn->clicked.Add(this, [this] { onDelBtnClick(); });
}

void EmailDetailsUI::onShown() { PlaySound(kOpenSound); }
void EmailDetailsUI::onHide() { PlaySound(kTabSound); }

void EmailDetailsUI::SetData(const std::shared_ptr<EmailData>& data) {
  constexpr float kLessWhenLying = 120;
  EmailDetailsUIComp& pane = *contentPane;
  _data = data;
  pane.titleTx->text = data->title();
  pane.recipientTx->text = data->receiver();
  pane.contentTx->text = data->content();
  pane.addresserTx->text = data->from();

  float room = data->hasAccessories() ? hasAccessorysScrollViewHeight : notHasAccessorysScrollViewHeight;
  if (gameFacts.isLandscape()) room -= kLessWhenLying;
  Box* paper = pane.scrollViewRect->GetNode()->GetBox();
  paper->SetSize({paper->Size().x, room});
  pane.scrollViewRect->SetPosition({0, 1});
  pane.scrollViewRect->movable = pane.contentTx->PreferredHeight() > room;

  pane.AccessoryObj->SetActive(data->hasAccessories());
  for (size_t i = 0; i < pane.fourAccessorieItems.size(); ++i) {
    if (i >= data->accessories.size()) {
      pane.fourAccessorieItems[i]->Clear();
      continue;
    }
    pane.fourAccessorieItems[i]->SetData(data->accessories[i], data->state);
  }
  checkState();
}

void EmailDetailsUI::checkState() {
  if (!_data) return;
  bool isToTake = _data->IsOpen() && _data->hasAccessories();
  contentPane->readBtn->GetNode()->SetActive(isToTake);
  contentPane->delBtn->GetNode()->SetActive(!isToTake);
  if (_data->state == EMailStatus::Unread && !isToTake) Trigger(Events::EMAIL_REQUEST_SINGLEREAD, _data->id);
}

bool EmailDetailsUI::ShowAgain() {
  if (_data) SetData(_data);
  return true;
}

void EmailDetailsUI::NeedRefresh(int mailId) {
  auto mail = EmailDataProxy::inst()->GetEmailByID(mailId);
  if (_data && _data->id == mailId && mail) SetData(mail);
}

void EmailDetailsUI::NeedHide(int mailId) {
  if (!_data || _data->id != mailId) return;
  _data = nullptr;
  hide();
}

void EmailDetailsUI::RefreshOrHide() {
  if (!_data) return;
  int id = _data->id;
  EmailDataProxy::inst()->GetEmailByID(id) ? NeedRefresh(id) : NeedHide(id);
}

void EmailDetailsUI::onClaimedBtnClick() {
  if (_data) Trigger(Events::EMAIL_REQUEST_CLAIMED, _data->id);
}
void EmailDetailsUI::onDelBtnClick() {
  if (_data) Trigger(Events::EMAIL_REQUEST_SINGLEDEL, _data->id);
}

// ---- Feedback

void FeedbackUI::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->sendBtn->clicked.Add(this, [this] { onSendBtnClick(); });
}

// What did not arrive is still there, and what came too soon.
void FeedbackUI::onShown() {
  EmailDataProxy* store = EmailDataProxy::inst();
  contentPane->inputField->SetValue(store->unsentFeedback.empty() ? store->draft : store->unsentFeedback);
}

bool FeedbackUI::checkContent() {
  EmailDataProxy* store = EmailDataProxy::inst();
  if (!HasFeedbackLength(contentPane->inputField->Value()))
    return ShowRefusal("反馈问题要在5-200字之间"), false;
  if (store->canSendFeedback()) return true;
  store->draft = contentPane->inputField->Value();
  int wait = store->sendFeedbackTimingTime - int(GameTimer::inst()->serverNow());
  ShowRefusal("距下次反馈问题还需{0}秒", {Grouped(wait)});
  return false;
}

void FeedbackUI::onSendBtnClick() {
  if (!checkContent()) return;
  EmailDataProxy* store = EmailDataProxy::inst();
  if (store->unsentFeedback.empty()) store->draft.clear();  // else it is the next one
  Trigger(Events::EMAIL_REQUEST_FEEDBACK, contentPane->inputField->Value());
  hide();
}

}  // namespace game
