/*
 * Feeds server replies to the mail store and the mail system and checks what the player would then
 * see. The store is a singleton and the system is new for each test, so the fixture initialises
 * the store before the system enters and clears it after the system has left. Mails are built
 * relative to one fixed moment, and most checks compare the ids in the order the store hands them
 * out.
 */
#include <gmock/gmock.h>

#include "client/config/GameFacts.h"
#include "client/config/LanguageConfig.h"
#include "client/mail/MailSystem.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class MailStoreTest : public StoreTest {
 protected:
  MailStoreTest() {
    store->Init();
    system.OnEnter();
  }
  ~MailStoreTest() override {
    system.OnExit();
    store->Clear();
  }
  // The time is an offset in seconds from kNow for the creation; the mail runs out 1000 seconds
  // after kNow unless a test changes that.
  static OneMail Mail(int id, EMailStatus state, int time) {
    OneMail mail;
    mail.mailId = id;
    mail.mailStatus = int(state);
    mail.createTime = kNow + time;
    mail.expireTime = kNow + 1000;
    return mail;
  }
  void List(std::vector<OneMail> mails) {
    Response_Mail_List reply;
    reply.mailList = std::move(mails);
    Answer(reply);
  }
  std::vector<int> Ids() const {
    std::vector<int> ids;
    for (auto& mail : store->GetAllEmailDatas()) ids.push_back(mail->id);
    return ids;
  }

  // Even with the offsets added this stays below 2,147,483,647, the limit of int.
  static constexpr int kNow = 1'800'000'000;
  EmailDataProxy* store = EmailDataProxy::inst();
  EmailSystem system;
};

TEST_F(MailStoreTest, OpenOnesComeFirst) {
  OneMail over = Mail(8, EMailStatus::Unread, 0);
  // Running out exactly now already counts as over.
  over.expireTime = kNow;
  List({Mail(5, EMailStatus::Unread, 10), Mail(9, EMailStatus::Read, 99), Mail(7, EMailStatus::Unclaimed, 20),
        Mail(6, EMailStatus::Deleted, 50), Mail(4, EMailStatus::Claimed, 80), over});
  // Unread and unclaimed mails come before the finished ones, and the newer first within each
  // group: 20 before 10, then 99 before 80. The deleted 6 and the expired 8 are left out.
  EXPECT_THAT(Ids(), ElementsAre(7, 5, 9, 4));
  EXPECT_EQ(system.mailIdMax, 9);
  EXPECT_TRUE(gameFacts.hasNewMail());
  List({Mail(4, EMailStatus::Claimed, 80), Mail(6, EMailStatus::Deleted, 50)});
  EXPECT_FALSE(gameFacts.hasNewMail());
  List({});
  EXPECT_THAT(Ids(), IsEmpty());
  // The highest id follows the last list that had mails, even downwards from 9 to 6, and counts
  // deleted ones. An empty list leaves it alone.
  EXPECT_EQ(system.mailIdMax, 6);
}

TEST_F(MailStoreTest, RefusalsChangeNothing) {
  List({Mail(5, EMailStatus::Unread, 10)});
  // Takes any reply by value and turns it into a refusal. Mail 5 must still be there and still be
  // new afterwards, so an empty list with an error must not clear the store.
  auto refuse = [&](auto reply) {
    reply.errorCode = int(Refused::kServerFault);
    Answer(reply);
    EXPECT_THAT(Ids(), ElementsAre(5));
    EXPECT_TRUE(store->needShowRedPoint());
  };
  refuse(Response_Mail_List());
  Response_Mail_Read read;
  read.mailId = 5;
  refuse(read);
  Response_Mail_Delete deleted;
  deleted.mailId = 5;
  refuse(deleted);
  refuse(Response_Mail_Claimed());
}

// The same refusal means two things. After an answered attempt it says that the text was not
// taken, so the text is kept. After an attempt whose answer never came it shows that the lost
// request had arrived, so the text can go.
TEST_F(MailStoreTest, FeedbackStaysUntilTheServerHasIt) {
  Response_Mail_Feedback tooSoon;
  tooSoon.errorCode = int(Refused::kTooMany);
  auto write = [](const std::string& text) {
    Trigger(GameEventType::EmailEvent::EMAIL_REQUEST_FEEDBACK, text);
  };
  write("More hats");
  Answer(tooSoon);
  EXPECT_EQ(store->unsentFeedback, "More hats") << "the pause is from before the game's start";
  write("More hats");
  Answer(tooSoon);
  EXPECT_EQ(store->unsentFeedback, "More hats");
  write("More hats");
  NetworkEvent::inst()->OnFailed(Response_Mail_Feedback::wCmd);
  EXPECT_EQ(store->unsentFeedback, "More hats");
  write("More hats");
  Answer(tooSoon);
  EXPECT_EQ(store->unsentFeedback, "") << "only the answer was lost";
}

TEST_F(MailStoreTest, TextsAreInThePlayersLanguage) {
  OneMail mail;
  mail.detailList = {{int(LanguageType::ENGLISH), "May", "", "Hello", "Hi"},
                     {int(LanguageType::GERMAN), "", "", "Hallo", ""}};
  // A reference to the live setting, which is why the old value is put back at the end.
  LanguageType& language = LanguageConfigManager::inst()->curType;
  LanguageType before = std::exchange(language, LanguageType::GERMAN);
  EmailData shown(mail);
  EXPECT_EQ(shown.title(), "Hallo");
  // The German entry has no sender, so this one field comes from the English entry while the title
  // stays German.
  EXPECT_EQ(shown.from(), "May") << "missing there";
  // The language is looked up at each call: the same EmailData now answers in English, as the mail
  // has no Korean entry.
  language = LanguageType::KOREAN;
  EXPECT_EQ(shown.title(), "Hello");
  language = before;
  EXPECT_EQ(EmailData(OneMail()).title(), "");
}

}  // namespace
}  // namespace game
