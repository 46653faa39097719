/*
 * Plays the server to the client's heartbeat and checks what the player sees when it falls silent,
 * comes back or sends an error. A listener on onSendRequest notes each beat and, while isThere is
 * set, answers at once with a copy of answer, so a test steers the client by changing those two
 * fields and letting time pass. The waiting times build on beats about four seconds apart.
 */
#include <gmock/gmock.h>

#include "client/game/ConnectionNews.h"
#include "client/net/NetworkConfig.h"
#include "client/net/NetworkManager.h"
#include "client/stores/AccountDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/NetworkErrorPanel.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace game {
namespace {

class KeepAliveTest : public WindowsWithScripts {
 protected:
  KeepAliveTest() {
    NetworkConfig::SetHost("http://localhost/");
    AccountDataProxy::inst()->isLogined = true;
    NetworkManager::inst()->HeartbeatDataInit();
    WatchConnection(FGUI::inst());
    listener =
        NetworkEvent::inst()->onSendRequest.Add([this](const std::shared_ptr<HttpMsgRqstBase>& request) {
          if (auto beat = std::dynamic_pointer_cast<Request_Heartbeat>(request)) {
            beats.push_back(*beat);
            if (isThere) Answer();
          }
        });
    NetworkManager::inst()->startKeepAlive();
  }
  ~KeepAliveTest() override {
    NetworkEvent::inst()->onSendRequest.Remove(listener);
    AccountDataProxy::inst()->isLogined = false;
    // Runs on past the gap between two beats after the logout, before the listeners are cleared
    // for the next test.
    Wait(5);
    NetworkEvent::inst()->clear();
    EventController::inst()->Cleanup();
  }
  void Answer() {
    NetworkEvent::inst()->OnSuccess(answer.wCmd, std::make_shared<Response_Heartbeat>(answer));
  }
  static bool IsShown(Node* window) { return window->IsActive(); }

  std::vector<Request_Heartbeat> beats;
  Response_Heartbeat answer;
  bool isThere = true;
  ListenerId listener;
};

TEST_F(KeepAliveTest, TellsTheServerWhatItKnows) {
  int news = 0;
  EventController::inst()->AddListener(GameEventType::ChatSysEvent::CHAT_UPDATE_NewChatData, [&] { ++news; });
  answer.heartbeat = 7;
  answer.chatIndex = 12;
  answer.newChatEvent = 1;
  answer.newMailEvent = 2;
  Wait(3.5f);
  ASSERT_EQ(beats.size(), 1u);
  // Nothing is known yet, so the first beat carries 0; later ones send back what the last good
  // answer held, 7 and 12.
  EXPECT_EQ(beats[0].heartbeat, 0);
  EXPECT_EQ(news, 1);
  // A second login does not make it beat twice.
  NetworkManager::inst()->startKeepAlive();
  // Two beats fit into eight seconds, so one and two make three; a second loop beside the first
  // would send more.
  Wait(8);
  ASSERT_EQ(beats.size(), 3u);
  EXPECT_EQ(beats[1].heartbeat, 7);
  EXPECT_EQ(beats[1].chatIndex, 12);

  // With an error nothing counts, but it goes on.
  answer = {};
  answer.errorCode = 104;
  answer.newChatEvent = 1;
  news = 0;
  Wait(8);
  EXPECT_EQ(news, 0);
  EXPECT_EQ(beats.size(), 5u);
  // The failed answers carried heartbeat 0, but the 7 from the last good one is kept.
  EXPECT_EQ(beats[4].heartbeat, 7);
}

TEST_F(KeepAliveTest, SaysOnceWhyThePlayerHasToLeave) {
  answer.errorCode = 102;
  Wait(4);
  PrefabTipUI* message = FGUI::inst()->msgtipUI;
  ASSERT_TRUE(IsShown(message->GetNode()));
  // A marker: showing the message again for the next beats would overwrite it.
  message->msgText->text = "being read";
  Wait(8);
  EXPECT_EQ(message->msgText->text, "being read");
  message->GetNode()->SetActive(false);
}

TEST_F(KeepAliveTest, LosesTheServerAndFindsItAgain) {
  NetworkManager* network = NetworkManager::inst();
  int relinks = 0;
  EventController::inst()->AddListener(GameEventType::NETWORK_RELINK, [&] { ++relinks; });
  Wait(4);
  isThere = false;
  Wait(10);
  NetworkErrorPanel* panel = NetworkErrorPanel::inst();
  EXPECT_FALSE(network->isOnline);
  EXPECT_TRUE(IsShown(panel->awaitTF));
  isThere = true;
  Wait(5);
  EXPECT_TRUE(network->isOnline);
  EXPECT_FALSE(IsShown(panel->awaitTF));
  EXPECT_EQ(relinks, 1);

  // The ten silent seconds above brought just the waiting sign, and the client recovered by
  // itself. Fifty open the message window and end the beats, and the button starts them again.
  isThere = false;
  Wait(50);
  EXPECT_TRUE(IsShown(panel->msgWindow));
  size_t before = beats.size();
  Wait(20);
  EXPECT_EQ(beats.size(), before) << "it has ended";
  isThere = true;
  Press(panel->okBtn);
  EXPECT_FALSE(IsShown(panel->msgWindow));
  Wait(4);
  EXPECT_TRUE(network->isOnline);
}

TEST_F(KeepAliveTest, GoesOnWhenAnAnswerComesAfterAll) {
  NetworkManager* network = NetworkManager::inst();
  NetworkErrorPanel* panel = NetworkErrorPanel::inst();
  isThere = false;
  Wait(8);
  Answer();
  EXPECT_FALSE(IsShown(panel->awaitTF));
  Wait(0.8f);
  EXPECT_TRUE(network->isOnline) << "it was slow, not lost";

  while (!IsShown(panel->msgWindow)) Wait(0.1f);
  isThere = true;
  // An answer that comes after the window has opened closes it and sets the beats going without
  // the button: two in nine seconds.
  Answer();
  EXPECT_FALSE(IsShown(panel->msgWindow));
  size_t before = beats.size();
  Wait(9);
  EXPECT_EQ(beats.size(), before + 2);
}

}  // namespace
}  // namespace game
