#pragma once
#include "client/core/IDataModelProx.h"
#include "client/core/Singleton.h"
#include "client/messages/MailMessages.h"
#include "client/stores/AccessoryData.h"
#include "engine/base/Signal.h"
#include "engine/reflect/Property.h"

namespace game {

// A letter to the player.
struct EmailData {
  int id = 0;
  EMailStatus state{};
  int dateTime = 0, deadlineTime = 0;  // on the server's clock
  std::vector<AccessoryData> accessories;
  std::vector<OneMailDetail> mailDetails;

  EmailData() = default;
  explicit EmailData(const OneMail& mail) { SetInfo(mail); }
  void SetInfo(const OneMail& mail);

  // In the player's language.
  PROPERTY std::string title() const { return In(&OneMailDetail::mailTitle); }
  PROPERTY std::string receiver() const { return In(&OneMailDetail::mailReceiver); }
  PROPERTY std::string content() const { return In(&OneMailDetail::mailContent); }
  PROPERTY std::string from() const { return In(&OneMailDetail::mailSender); }

  PROPERTY bool hasAccessories() const { return !accessories.empty(); }
  // To be read, or with things to be taken.
  bool IsOpen() const { return state == EMailStatus::Unread || state == EMailStatus::Unclaimed; }
  int Left() const;  // seconds

 private:
  std::string In(std::string OneMailDetail::*text) const;
};

// The player's letters.
class EmailDataProxy : public TSingletonHotfix<EmailDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Mails = std::vector<std::shared_ptr<EmailData>>;

  void Init() override;
  void Clear() override;

  std::map<int, std::shared_ptr<EmailData>> emaildDataDic;  // by their ids
  int sendFeedbackTimingTime = 0;                           // when the player may write to us again
  std::string unsentFeedback;                               // did not arrive
  std::string draft;                                        // came too soon after the last one
  Signal<> onMails;

  // In place of all others.
  virtual void SetEmails(const std::vector<OneMail>& mails);
  virtual void UpdateEmailData(const OneMail& info);
  // Null when there is none.
  virtual std::shared_ptr<EmailData> GetEmailByID(int id) const;
  virtual bool DelEmailById(int id);
  // Open ones first, then by their dates, the latest first.
  virtual Mails GetAllEmailDatas() const;
  PROPERTY virtual bool needShowRedPoint() const;
  PROPERTY virtual bool canSendFeedback() const;
};

}  // namespace game
