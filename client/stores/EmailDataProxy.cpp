/*
 * Keeps the player's letters by id and gives them out as a filtered, sorted list, from which the
 * red point is derived too. SetEmails rebuilds the whole store and fires onMails once at the end,
 * while UpdateEmailData and DelEmailById change a single letter without firing it.
 */
#include "client/stores/EmailDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/config/LanguageConfig.h"
#include "client/core/GameTimer.h"

namespace game {

void EmailData::SetInfo(const OneMail& mail) {
  id = mail.mailId;
  state = EMailStatus(mail.mailStatus);
  dateTime = mail.createTime;
  deadlineTime = mail.expireTime;
  accessories.assign(mail.itemList.begin(), mail.itemList.end());
  mailDetails = mail.detailList;
}

std::string EmailData::In(std::string OneMailDetail::*text) const {
  if (mailDetails.empty()) return "";
  auto detail =
      std::ranges::find(mailDetails, int(LanguageConfigManager::inst()->curType), &OneMailDetail::lang);
  // The first detail stands in when the language is missing or its text is empty. This is decided
  // for each field, so a translated title may stand above a content in the first language.
  return detail == mailDetails.end() || ((*detail).*text).empty() ? mailDetails[0].*text : (*detail).*text;
}

int EmailData::Left() const { return int(deadlineTime - ServerNow()); }

// ---- The store

void EmailDataProxy::Init() {
  gameFacts.hasNewMail = [] { return EmailDataProxy::inst()->needShowRedPoint(); };
}

void EmailDataProxy::Clear() {
  emaildDataDic.clear();
  sendFeedbackTimingTime = 0;
  unsentFeedback.clear();
  draft.clear();
}

void EmailDataProxy::SetEmails(const std::vector<OneMail>& mails) {
  emaildDataDic.clear();
  for (const OneMail& mail : mails) UpdateEmailData(mail);
  onMails.Fire();
}

void EmailDataProxy::UpdateEmailData(const OneMail& info) {
  // The index creates an empty entry for a new id. A known letter is changed in place, so pointers
  // to it stay current.
  auto& mail = emaildDataDic[info.mailId];
  if (!mail) mail = std::make_shared<EmailData>();
  mail->SetInfo(info);
}

std::shared_ptr<EmailData> EmailDataProxy::GetEmailByID(int id) const {
  auto found = emaildDataDic.find(id);
  return found == emaildDataDic.end() ? nullptr : found->second;
}

bool EmailDataProxy::DelEmailById(int id) { return emaildDataDic.erase(id) > 0; }

EmailDataProxy::Mails EmailDataProxy::GetAllEmailDatas() const {
  Mails mails;
  for (auto& [id, mail] : emaildDataDic)
    if (mail->state != EMailStatus::Deleted && mail->Left() > 0) mails.push_back(mail);
  // Descending order puts true before false: an unread letter from time 100 goes before a read one
  // from 200. The id settles equal dates.
  std::ranges::sort(mails, std::greater(),
                    [](auto& mail) { return std::tuple(mail->IsOpen(), mail->dateTime, mail->id); });
  return mails;
}

bool EmailDataProxy::needShowRedPoint() const {
  return std::ranges::any_of(GetAllEmailDatas(), [](auto& mail) { return mail->IsOpen(); });
}

bool EmailDataProxy::canSendFeedback() const {
  return GameTimer::inst()->serverNow() >= sendFeedbackTimingTime;
}

}  // namespace game
