/*
 * Does what the mail windows ask for by event: opens views, sends requests and puts the replies
 * into EmailDataProxy. Handlers that change single letters fire the store's onMails, and
 * RefreshViews, attached to it in AddListeners, then redraws the list and the red points. Refusals
 * of deleting and claiming pass through Fail, which may fetch the list again. Feedback goes its
 * own way: its text stays in the store until it counts as delivered.
 */
#include "client/mail/MailSystem.h"

#include "client/config/GameSettingManager.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/mail/MailViews.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Limits.h"
#include "client/ui/PopUIInfo.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Rewards.h"
#include "client/ui/WindowEvents.h"

namespace game {
namespace {

using Events = GameEventType::EmailEvent;

void TellFull() { ShowRefusal("放不下了，东西先留在信里。"); }

EmailDataProxy& Mails() { return *EmailDataProxy::inst(); }

}  // namespace

void EmailSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(Events::SHOWUI_EmailMainUI, this, &EmailSystem::showEmailMainUI);
  events->AddListener(Events::SHOWUI_FeedbackUI, this, &EmailSystem::showFeedbackUI);
  events->AddListener(Events::SHOWUI_EmailDetailsUI, this, &EmailSystem::showEmailDetailsUI);
  events->AddListener(Events::EMAIL_REQUEST_DATA, this, &EmailSystem::request_emailData);
  events->AddListener(Events::EMAIL_REQUEST_ALLREAD, this, &EmailSystem::request_emailAllRead);
  events->AddListener(Events::EMAIL_REQUEST_SINGLEREAD, this, &EmailSystem::request_emailSingleRead);
  events->AddListener(Events::EMAIL_REQUEST_CLAIMED, this, &EmailSystem::request_emailClaimed);
  events->AddListener(Events::EMAIL_REQUEST_SINGLEDEL, this, &EmailSystem::request_emailSingleDel);
  events->AddListener(Events::EMAIL_REQUEST_FEEDBACK, this, &EmailSystem::request_feedback);
  events->AddListener(GameEventType::ReceiveEvent::GO_ON, this, &EmailSystem::TellWhatStayed);

  // A lost answer to deleting or claiming is handled like a server fault. The list and the read
  // mark have no such handler.
  auto failed = [this] { Fail(Refused::kServerFault); };
  OnReply(this, &EmailSystem::getEmailDataResp);
  OnReply(this, &EmailSystem::getEmailAlreadyRead);
  OnReply(this, &EmailSystem::getSingleEmailDelResp, failed);
  OnReply(this, &EmailSystem::getemailClaimedDataResp, failed);
  OnReply(this, &EmailSystem::getFeedbackResp, [this] {
    // Remembers which text was lost, so that getFeedbackResp can recognise it when the player
    // sends it again.
    lostFeedback_ = Mails().unsentFeedback;
    FeedbackFailed();
  });
  Mails().onMails.Add(Stay(), [this] { RefreshViews(); });
}

void EmailSystem::ReInitSystem() {
  BaseSystem::ReInitSystem();
  // The next list request starts from 0 again instead of from the highest letter seen before.
  mailIdMax = 0;
  isToTellFull_ = false;
}

void EmailSystem::showEmailMainUI() { GUIManager::OpenView<EmailUI>(); }
void EmailSystem::showFeedbackUI() { GUIManager::OpenView<FeedbackUI>(); }
void EmailSystem::showEmailDetailsUI(const std::shared_ptr<EmailData>& mail) {
  if (!mail) return;
  // The callback holds its own share of the letter, so it lives until the view has received it,
  // even if the store drops it meanwhile.
  GUIManager::OpenView<EmailDetailsUI>([this, mail](EmailDetailsUI* view) {
    _emailDetailsUI = view;
    view->SetData(mail);
  });
}

void EmailSystem::TellWhatStayed() {
  // The flag is cleared as it is read, so one claim gives one tip however often GO_ON is
  // triggered.
  if (std::exchange(isToTellFull_, false)) TellFull();
}

void EmailSystem::RefreshViews() {
  // The list is redrawn only while it is shown, the red points in any case.
  if (auto* list = GUIManager::Shown<EmailUI>()) list->Refresh();
  Trigger(GameEventType::UpdateGameRedPoints);
}

void EmailSystem::Fail(Refused why) {
  why == Refused::kNoRoom ? TellFull() : TellRefusal(why);
  // Only reasons that WasOtherwise accepts lead to a new request; after others the list is kept.
  if (WasOtherwise(why)) request_emailData();
}

// ---- The list

void EmailSystem::request_emailData() {
  if (gameFacts.isLoggedIn()) Send(Of(&Request_Mail_List::mailId, mailIdMax));
}

void EmailSystem::getEmailDataResp(const Reply<Response_Mail_List>& reply) {
  // An error reply that still brings a list is used; one without it leaves the letters alone.
  if (reply->errorCode && !reply->Has("mailList")) return;
  // Ids 7, 12 and 9 give 12. An empty list has no maximum, so the old value stays.
  if (!reply->mailList.empty()) mailIdMax = std::ranges::max(reply->mailList, {}, &OneMail::mailId).mailId;
  Mails().SetEmails(reply->mailList);
  // The one that is being read may be another now, or gone.
  if (auto* details = GUIManager::Shown<EmailDetailsUI>()) details->RefreshOrHide();
}

// ---- One letter

void EmailSystem::request_emailSingleRead(int mailId) {
  SendOnce(this, Of(&Request_Mail_Read::mailId, mailId), mailId);
}

void EmailSystem::getEmailAlreadyRead(const Reply<Response_Mail_Read>& reply) {
  auto mail = Mails().GetEmailByID(reply->mailId);
  // A letter that is no longer in the store is passed over.
  if (reply->errorCode || !mail) return;
  mail->state = EMailStatus::Read;
  Mails().onMails.Fire();
}

void EmailSystem::request_emailSingleDel(int mailId) {
  SendOnce(this, Of(&Request_Mail_Delete::mailId, mailId), mailId);
}

void EmailSystem::getSingleEmailDelResp(const Reply<Response_Mail_Delete>& reply) {
  if (reply->errorCode) return Fail(Refused(reply->errorCode));
  // Already gone from the store: logged only, with no refresh of the views.
  if (!Mails().DelEmailById(reply->mailId)) return LogError("本地无此邮件,, mailId ： ", reply->mailId);
  Mails().onMails.Fire();
  if (auto* details = GUIManager::Shown<EmailDetailsUI>()) details->NeedHide(reply->mailId);
}

// ---- What came with them

void EmailSystem::request_emailAllRead() {
  // 0 claims from all letters at once, and is sent only while the red point says that something is
  // open.
  if (Mails().needShowRedPoint()) request_emailClaimed(0);
}

void EmailSystem::request_emailClaimed(int mailId) {
  // Claims for different letters share one wait. claimed_ has room for a single claim, so it may
  // be set only after this check has passed; otherwise the pending reply would be judged by the
  // wrong id.
  if (!NetworkEvent::inst()->StartWaiting(Request_Mail_Claimed::wCmd, "", this)) return;
  claimed_ = mailId;
  Send(Of(&Request_Mail_Claimed::mailId, mailId));
}

void EmailSystem::getemailClaimedDataResp(const Reply<Response_Mail_Claimed>& reply) {
  // Runs before the error check, so letters that come with a refusal are taken over as well.
  // Letters the store does not know are not added.
  for (const OneMail& mail : reply->mailList) {
    if (Mails().GetEmailByID(mail.mailId)) Mails().UpdateEmailData(mail);
    GUIManager::HideView<EmailDetailsUI>();
  }
  Mails().onMails.Fire();
  if (reply->errorCode) Fail(Refused(reply->errorCode));
  std::vector<CommonRewardData> rewards = RewardsOf(reply->itemList);
  // All that could be taken is; the window with it would cover the tip.
  bool isFull = !reply->errorCode && !claimed_ && Mails().needShowRedPoint();
  // isFull means that claiming all succeeded and yet something is left in the letters. With two or
  // more rewards a popup follows, and the tip waits for GO_ON; with one or none it is shown at
  // once.
  isToTellFull_ = isFull && rewards.size() > 1;
  if (isFull && !isToTellFull_) TellFull();
  if (rewards.size() == 1) User().DealWithAward(reply->itemList[0]);
  // Comes last, because the rewards are moved away here and the flag for the tip must be set
  // before the popup.
  if (rewards.size() > 1) AnnouncePopUp(std::make_shared<Award_AboutCommon>(std::move(rewards)));
}

// ---- What the player thinks

void EmailSystem::request_feedback(const std::string& text) {
  // The pause starts with the sending, not with the answer: at 1000 and with a pause of 60 it
  // lasts until 1060.
  Mails().sendFeedbackTimingTime = int(GameTimer::inst()->serverNow()) + int(WorldPar(Par::FeedbackPause));
  Mails().unsentFeedback = text;
  Request_Mail_Feedback request;
  request.osType = int(EOsType::Android);
  request.ver = GameSettingManager::appVersion;
  request.feedback = text;
  SendOnce(this, request);
}

void EmailSystem::getFeedbackResp(const Reply<Response_Mail_Feedback>& reply) {
  // The pause may have begun with this very text, of which only the answer was lost.
  bool hasArrivedBefore =
      Refused(reply->errorCode) == Refused::kTooMany && Mails().unsentFeedback == lostFeedback_;
  // Example: the answer to a text was lost and the same text, sent again, meets kTooMany; that
  // counts as delivered. A different text with the same refusal has failed.
  if (reply->errorCode && !hasArrivedBefore) return FeedbackFailed();
  Mails().unsentFeedback.clear();
  ShowTip("反馈成功", {}, kNoticeColor);
}

// His text waits in the window for the next try.
void EmailSystem::FeedbackFailed() {
  // Takes back the pause that request_feedback set before sending.
  Mails().sendFeedbackTimingTime = 0;
  ShowRefusal("反馈没有送达，您写的内容还在。");
}

}  // namespace game
