#pragma once
#include "client/core/BaseSystem.h"
#include "client/mail/MailViews.h"
#include "client/messages/Refused.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/EmailDataProxy.h"

namespace game {

// Asks for the player's letters, opens their windows and does what he wants done with them.
class EmailSystem : public BaseSystem {
  SCRIPTED
 public:
  int mailIdMax = 0;                    // the highest that has come
  Ref<EmailDetailsUI> _emailDetailsUI;  // that was opened last

  void ReInitSystem() override;

  virtual void showEmailMainUI();
  virtual void showFeedbackUI();
  virtual void showEmailDetailsUI(const std::shared_ptr<EmailData>& mail);

  virtual void request_emailData();
  virtual void request_emailAllRead();
  virtual void request_emailSingleRead(int mailId);
  virtual void request_emailClaimed(int mailId);
  virtual void request_emailSingleDel(int mailId);
  virtual void request_feedback(const std::string& text);

 protected:
  void AddListeners() override;

 private:
  virtual void getEmailDataResp(const Reply<Response_Mail_List>& reply);
  virtual void getEmailAlreadyRead(const Reply<Response_Mail_Read>& reply);
  virtual void getemailClaimedDataResp(const Reply<Response_Mail_Claimed>& reply);
  virtual void getSingleEmailDelResp(const Reply<Response_Mail_Delete>& reply);
  virtual void getFeedbackResp(const Reply<Response_Mail_Feedback>& reply);

  virtual void TellWhatStayed();
  virtual void RefreshViews();
  // The letters may be others than the player thinks.
  virtual void Fail(Refused why);
  virtual void FeedbackFailed();

  int claimed_ = 0;            // whose things were asked for last; 0 for all
  bool isToTellFull_ = false;  // once what has come is seen
  std::string lostFeedback_;   // nobody knows whether the server has it
};

}  // namespace game
