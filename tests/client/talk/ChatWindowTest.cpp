/*
 * Drives the chat window as a player would, by filling the field and pressing the button, while
 * the test plays the server. What the window sends is recorded on its way out, and replies come
 * back through NetworkEvent. The tests follow a written line from the field to the server and, if
 * it is refused or lost, back into the field. The rest covers what the window does when it is
 * closed, when it opens again and when the player or his union changes.
 */
#include <gmock/gmock.h>

#include "client/config/GameFacts.h"
#include "client/config/SaveManager.h"
#include "client/messages/Refused.h"
#include "client/stores/UserDataProxy.h"
#include "client/talk/ChatSystem.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr const char* kWriter = "100001";

// The window, with a server that answers as the test wants.
class ChatWindowTest : public WindowsWithScripts {
 protected:
  // Saved keys are deleted before the store and the system start, so that no waiting time or
  // blocked writer is left from an earlier test. The listeners come after OnEnter, and the last
  // wait gives the window time to open.
  ChatWindowTest() : before_(gameFacts) {
    gameFacts.userId = [] { return kWriter; };
    SaveManager::inst()->DeleteKey("ChatSpace", true);
    SaveManager::inst()->DeleteKey("chatCurrTable", true);
    SaveManager::inst()->DeleteKey("Chat_BlockUserIds", true);
    SaveManager::inst()->DeleteKey("chat_world", true);
    Script::Run("require 'Talk'", "test");
    ChatDataProxy::inst()->Clear();
    ChatDataProxy::inst()->Init();
    system.reset(New<ChatSystem>());
    system->OnEnter();
    EventController::inst()->AddListener(GameEventType::SHOWUI_TEXTMSGTIP, system.get(),
                                         [this](const std::string&, Color) { ++tips; });
    EventController::inst()->AddListener(GameEventType::SHOWUI_OK_MSGBOX, system.get(),
                                         [this](const std::string&, std::function<void()>) { ++questions; });
    sending_ =
        NetworkEvent::inst()->onSendRequest.Add([this](const std::shared_ptr<HttpMsgRqstBase>& request) {
          // Only chat lines are kept with their text. Requests for new lines are merely counted,
          // and other requests pass unnoticed.
          if (auto line = std::dynamic_pointer_cast<Request_Chat_Send>(request))
            sent.push_back(line->content);
          asked += request->GetCMD() == Request_Chat_Data::wCmd;
        });
    EventController::inst()->TriggerEvent(GameEventType::ChatSysEvent::CHAT_SHOWVIEW);
    Wait(0.5f);
  }
  ~ChatWindowTest() override {
    // The recorder captures this, so it is taken off before anything else is torn down. The system
    // leaves while the events it listens to still exist.
    NetworkEvent::inst()->onSendRequest.Remove(sending_);
    system->OnExit();
    NetworkEvent::inst()->clear();
    EventController::inst()->Cleanup();
    gameFacts = before_;
  }

  ChatMsgUICom& Pane() { return *system->chatMsgView->contentPane; }
  std::string Written() { return Pane().inputField->Value(); }
  void Write(const std::string& text) {
    Pane().inputField->SetValue(text);
    // A line that may not be sent yet stays in the field, so Written tells afterwards whether it
    // was taken.
    Press(Pane().sendBtn);
  }
  void Answer(int error) {
    auto reply = std::make_shared<Response_Chat_Send>();
    reply->errorCode = error;
    NetworkEvent::inst()->OnSuccess(reply->wCmd, reply);
    // Gives the system its turn after the answer, so that a request it put off is sent before the
    // test counts.
    system->OnUpdate();
  }
  // The server has this line, of his or of somebody else.
  void Hear(int number, const std::string& text, const std::string& writer = kWriter) {
    auto reply = std::make_shared<Response_Chat_Data>();
    ChatContent& line = reply->chatList.emplace_back();
    line.chatIndex = number;
    line.userId = writer;
    line.content = text;
    NetworkEvent::inst()->OnSuccess(reply->wCmd, reply);
    Wait(0.1f);
  }

  std::unique_ptr<ChatSystem> system;
  std::vector<std::string> sent;
  int asked = 0, tips = 0, questions = 0;

 private:
  const GameFacts before_;
  ListenerId sending_;
};

TEST_F(ChatWindowTest, ALineThatWasTakenIsGone) {
  // The last one is a zero-width space, which looks empty but is not whitespace to every trimming
  // function.
  for (const char* nothing : {"", "  ", "\u200B"}) Write(nothing);
  EXPECT_THAT(sent, IsEmpty()) << "the next line does not wait for them";
  // Sends what is still due from opening the window, so that the count starts from zero.
  system->OnUpdate();
  asked = 0;
  Write("good day");
  // The space goes out as a non-breaking one, so the sent text differs from the typed one.
  EXPECT_THAT(sent, ElementsAre("good\u00a0day"));
  EXPECT_EQ(Written(), "");
  Answer(0);
  EXPECT_EQ(asked, 1) << "he sees it among the others";
  // An accepted line starts a waiting time. This one is not sent, stays in the field and brings
  // one tip.
  Write("too early");
  EXPECT_THAT(sent, SizeIs(1));
  EXPECT_EQ(Written(), "too early");
  EXPECT_EQ(tips, 1);
}

TEST_F(ChatWindowTest, ARefusedLineComesBackWithTheReason) {
  for (Refused why : {Refused::kNotUnderstood, Refused::kServerFault, Refused::kMuted, Refused::kTooMany}) {
    tips = questions = 0;
    Write("good day");
    Answer(int(why));
    EXPECT_EQ(Written(), "good day");
    EXPECT_EQ(tips + questions, 1);
    // Being muted is told in a message box and the other reasons in a passing tip, but never in
    // both.
    EXPECT_EQ(questions, why == Refused::kMuted);
  }
  EXPECT_THAT(sent, SizeIs(4)) << "he may try again at once";

  // What a union does not hear lets nobody write to the town earlier.
  SaveManager::inst()->DeleteKey("ChatSpace", true);
  // Starts the waiting time for the town. The refusal of the union line below must not end it, so
  // "too early" is held back and the count stays at six: four refused, this one and the union's.
  Write("good day");
  Answer(0);
  EventController::inst()->TriggerEvent(GameEventType::ChatSysEvent::CHAT_SENDMSG, std::string("hi"),
                                        int(EChatChannel::Union));
  Answer(int(Refused::kServerFault));
  Write("too early");
  EXPECT_THAT(sent, SizeIs(6));
}

TEST_F(ChatWindowTest, ResidentsChangeTheirLanguageWithThePlayer) {
  // Reads the row on top as drawn, on the side for lines of other writers.
  auto shown = [&] { return Pane().scrollView->RowAt(0)->Get<ChatItem>()->OtherItem->msgText->text; };
  Hear(3, "hello", "7");
  EXPECT_EQ(shown(), "hello");
  gameFacts.text = [](const std::string& key, const std::vector<std::string>&) {
    return "guten Tag: " + key;
  };
  // The text is worked out when the window shows its rows, so it has to close fully and open again
  // to pick up the new language.
  system->hideChatView();
  Wait(1);
  EventController::inst()->TriggerEvent(GameEventType::ChatSysEvent::CHAT_SHOWVIEW);
  Wait(0.5f);
  EXPECT_EQ(shown(), "guten Tag: hello");
}

TEST_F(ChatWindowTest, ALostLineComesBackUnlessItHasArrived) {
  // The same text is known under number 3 beforehand, so the text alone cannot prove that the lost
  // line arrived.
  Hear(3, "hi");
  Write("hi");
  NetworkEvent::inst()->OnFailed(Response_Chat_Send::wCmd);
  EXPECT_EQ(Written(), "hi");
  Hear(3, "hi");
  EXPECT_EQ(Written(), "hi") << "that was an older one";
  // A new number with the same text means that the server did get the line, so the copy in the
  // field is taken back before he sends it twice.
  Hear(4, "hi");
  EXPECT_EQ(Written(), "");
}

TEST_F(ChatWindowTest, WhatHeWritesMeanwhileStays) {
  Write("first");
  Pane().inputField->SetValue("second");
  // The field is in use, so the refused line is kept aside and does not overwrite it. It comes
  // back once "second" has been sent and the field is empty.
  Answer(int(Refused::kServerFault));
  EXPECT_EQ(Written(), "second");
  Press(Pane().sendBtn);
  EXPECT_THAT(sent, ElementsAre("first", "second"));
  EXPECT_EQ(Written(), "first") << "now there is room for it";
}

TEST_F(ChatWindowTest, TheNextPlayerDoesNotGetWhatTheLastOneWrote) {
  Write("mine");
  Pane().inputField->SetValue("more");
  Answer(int(Refused::kServerFault));
  // Has to drop the line kept aside too. Otherwise the press below would empty the field and bring
  // "mine" back to somebody else.
  system->ReInitSystem();
  Press(Pane().sendBtn);
  EXPECT_EQ(Written(), "");
}

TEST_F(ChatWindowTest, WhoIsThrownOutHearsHisUnionNoMore) {
  std::string unionId = "7";
  gameFacts.unionId = [&] { return unionId; };
  // Lets the system notice the union before its line comes, since a change of union empties the
  // list.
  system->OnUpdate();
  auto reply = std::make_shared<Response_Chat_Data>();
  reply->chatChannel = int(EChatChannel::Union);
  reply->chatList.emplace_back().chatIndex = 3;
  NetworkEvent::inst()->OnSuccess(reply->wCmd, reply);
  Pane().tableGroup->Select(1);
  EXPECT_FALSE(Pane().noneMsgText->GetNode()->ActiveSelf());
  EXPECT_TRUE(Pane().inputRow->ActiveSelf());
  unionId.clear();
  // The id alone tells nobody. This event makes the open window look again, hiding the input row
  // and showing the notice.
  User().onUnion.Fire();
  EXPECT_TRUE(Pane().noneMsgText->GetNode()->ActiveSelf());
  EXPECT_FALSE(Pane().inputRow->ActiveSelf()) << "nobody would hear him";
}

TEST_F(ChatWindowTest, TheDotIsForAClosedWindow) {
  auto announce = [&] {
    // Two flags of one heartbeat.
    for (int i = 0; i < 2; ++i)
      EventController::inst()->TriggerEvent(GameEventType::ChatSysEvent::CHAT_UPDATE_NewChatData);
    // Both flags are gathered until the update, which sends one request at most.
    system->OnUpdate();
  };
  system->OnUpdate();
  asked = 0;
  announce();
  EXPECT_EQ(asked, 1);
  EXPECT_FALSE(ChatDataProxy::inst()->hasRedTip);
  system->hideChatView();
  Wait(1);
  announce();
  // Still the one from before: a closed window asks for nothing and only lights the dot.
  EXPECT_EQ(asked, 1);
  EXPECT_TRUE(ChatDataProxy::inst()->hasRedTip);
}

}  // namespace
}  // namespace game
