/*
 * Checks what a login leaves behind in the account, the player's data, the saved values and the
 * credential files. No server is needed: the fixture notes the parameters of the requests that are
 * sent, and the tests hand in replies through NetworkEvent, as if they came from the network.
 * Folder and Protocol name decide which stored credentials are read, so several tests switch them
 * midway.
 */
#include <gtest/gtest.h>

#include "client/config/LanguageConfig.h"
#include "client/config/SaveManager.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/net/NetworkManager.h"
#include "client/net/Protocol.h"
#include "client/platform/CredentialStore.h"
#include "client/player/AccountSystem.h"
#include "client/purchases/GamePay.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "engine/base/Clock.h"
#include "engine/base/Settings.h"
#include "tests/Scratch.h"

namespace game {
namespace {

class AccountTest : public testing::Test {
 protected:
  AccountTest() {
    std::filesystem::remove_all(folder);
    SetPersistentFolder(folder);
    Node::Create("timers")->Add<GameTimer>();
    sent = NetworkEvent::inst()->onSendRequest.Add([this](const std::shared_ptr<HttpMsgRqstBase>& request) {
      // Heartbeats come with time, not with what a test does, and would upset the counts.
      if (request->GetCMD() != Request_Heartbeat::wCmd) requests.push_back(request->GetJsonParams());
    });
    UserDataProxy::inst()->Init();
    system.OnEnter();
  }
  ~AccountTest() override {
    system.OnExit();
    // The listener holds this fixture, while NetworkEvent lives on after it.
    NetworkEvent::inst()->onSendRequest.Remove(sent);
    NetworkEvent::inst()->clear();
    AccountDataProxy::inst()->OnLogOut();
    NetworkManager::inst()->HeartbeatDataInit();
    World::Clear();
  }
  void Answer(Response_User_Login reply) {
    NetworkEvent::inst()->OnSuccess(10101, std::make_shared<Response_User_Login>(std::move(reply)));
  }

  Path folder = Scratch("account");
  ListenerId sent;
  std::vector<std::string> requests;
  AccountSystem system;
};

TEST_F(AccountTest, TheTokenOfTheFirstLoginBringsTheDeviceBack) {
  system.requestLogin();
  // The first login is still unanswered, so this one must send nothing.
  system.requestLogin();
  ASSERT_EQ(requests.size(), 1u) << "a second tap is no second login";
  EXPECT_EQ(AccountDataProxy::inst()->GetToken(), "");
  Response_User_Login reply;
  reply.account = "ida";
  reply.userId = "u7";
  reply.accountToken = "very secret";
  reply.bindingClaimState = 1;
  Answer(reply);
  EXPECT_EQ(AccountDataProxy::inst()->userId(), "u7");
  EXPECT_EQ(UserDataProxy::inst()->playerData->userUid, "u7");
  EXPECT_FALSE(AccountDataProxy::inst()->bindingClaimState);
  EXPECT_EQ(AccountDataProxy::inst()->GetToken(), "very secret");
  ASSERT_EQ(requests.size(), 2u) << "the login, then the player's data";
  // Neither the file nor a log line holds the token.
  for (auto& file : std::filesystem::recursive_directory_iterator(folder))
    EXPECT_EQ(ReadFile(file.path()).value_or("folder").find("very secret"), std::string::npos) << file.path();
  // Now a stored token exists to be sent, and the request must not show it in plain text.
  system.requestLogin();
  EXPECT_EQ(requests.back().find("very secret"), std::string::npos);
}

TEST_F(AccountTest, OnlyWhoHasMadeACharacterComesInFromTheStreet) {
  // Answers a login and gives the flag for making a character as it stands afterwards.
  auto logIn = [&](bool isNew) {
    Response_User_Login reply;
    reply.isNewUser = isNew;
    Answer(reply);
    return AccountDataProxy::inst()->awakeNeedCreatRole;
  };
  logIn(true);
  // The server no longer calls the player new, but the flag has to stay set from the login before.
  // Clear forgets it, so after that the same two replies end with 0.
  int hasMadeIt = logIn(false);
  EXPECT_NE(hasMadeIt, 0);
  logIn(true);
  AccountDataProxy::inst()->Clear();
  EXPECT_EQ(logIn(false), 0) << "somebody else, who has played before";
}

TEST_F(AccountTest, ARefusedLoginSaysWhyAndChangesNothing) {
  std::string shown;
  auto show = [&](const std::string& text) { shown = text; };
  EventController* events = EventController::inst();
  // Four kinds of message end up in the same string, so a test sees the text whichever way it is
  // shown. The one with a choice also keeps what its OK button would do.
  events->AddListener(GameEventType::SHOWUI_MSGBOX, &system, show);
  events->AddListener(GameEventType::SHOWUI_OK_MSGBOX, &system,
                      [=](const std::string& text, const std::function<void()>&) { show(text); });
  std::function<void()> agree;
  events->AddListener(GameEventType::SHOWUI_OKCANCLE_MSGBOX, &system,
                      [&](const std::string& text, const std::function<void()>& ok) {
                        shown = text;
                        agree = ok;
                      });
  events->AddListener(GameEventType::NoticeEvent::SHOWUI_NOTICE, &system,
                      [=](const Notice& notice) { show(notice.noticeTitle); });
  // Hands in a refused login and gives the text the player sees. The reply carries a user id all
  // the same, which must not count as being logged in.
  auto refuse = [&](int error) {
    shown.clear();
    Response_User_Login reply;
    reply.errorCode = error;
    reply.userId = "u9";
    Answer(reply);
    EXPECT_FALSE(AccountDataProxy::inst()->isLogined) << error;
    return shown;
  };
  constexpr const char* kMaintenance = "服务器正在维护中，请耐心等待最新通知！";
  EXPECT_EQ(refuse(104), "您的账号因为异常，已被封禁，请联系官方运营团队！");
  EXPECT_EQ(refuse(106), kMaintenance);
  EXPECT_EQ(refuse(1011), "登录失败!");
  // A notice in the player's language replaces the standard text of error 106. The French one is
  // passed over; the next, with its language left at the default, is shown.
  AccountDataProxy::inst()->mNotice = {{.lang = int(LanguageType::FRENCH), .noticeTitle = "Bonjour"}};
  EXPECT_EQ(refuse(106), kMaintenance) << "the news are in another language";
  AccountDataProxy::inst()->mNotice.push_back({.noticeTitle = "明天见"});
  EXPECT_EQ(refuse(106), "明天见");
  AccountDataProxy::inst()->mNotice.clear();
  EXPECT_TRUE(requests.empty());
  AccountDataProxy::inst()->setNewToken("of another server");
  // Starts with a text that no login sends, so that the check below fails if no request was seen.
  std::string token = "none yet";
  ListenerId login =
      NetworkEvent::inst()->onSendRequest.Add([&](const std::shared_ptr<HttpMsgRqstBase>& request) {
        // The cast to a reference throws if anything but a login is sent.
        token = dynamic_cast<Request_User_Login&>(*request).accountToken;
      });
  EXPECT_EQ(refuse(1003), "服务器不认识您的账号。要重新开始吗？");
  ASSERT_TRUE(agree);
  // Starting anew sends a login without a token, but the stored one stays, as no login has
  // succeeded yet.
  agree();
  NetworkEvent::inst()->onSendRequest.Remove(login);
  EXPECT_EQ(requests.size(), 1u);
  EXPECT_EQ(token, "");
  EXPECT_EQ(AccountDataProxy::inst()->GetToken(), "of another server");

  shown.clear();
  // A failed connection has to lift the mask as well, or it would catch the taps meant for the
  // message.
  FGUI::inst()->showGlobalMask(5);
  NetworkEvent::inst()->OnFailed(Response_User_Login::wCmd);
  EXPECT_EQ(shown, "登录失败!");
  EXPECT_FALSE(FGUI::inst()->globalMask->touchable) << "the message cannot be closed";
}

TEST_F(AccountTest, WhoPlaysOnSeveralServersStaysWhoHeIsOnEach) {
  // The key without a server's name, as older games wrote it.
  CredentialStore::Set("accountToken", "mine, from an older game");
  auto on = [](const char* server) {
    Protocol::Current().named = server;
    return AccountDataProxy::inst()->GetToken();
  };
  for (const char* server : {"http://ann", "http://bo"}) {
    // The server is named before the reply comes, for the token is stored under that name.
    on(server);
    Response_User_Login reply;
    reply.accountToken = Concat("of ", server);
    Answer(reply);
  }
  EXPECT_EQ(on("http://ann"), "of http://ann");
  EXPECT_EQ(on("http://bo"), "of http://bo");
  // A server without a token of its own gets that of the latest login, here bo's. With no name at
  // all, the old key is read.
  EXPECT_EQ(on("http://bo-has-moved"), "of http://bo");
  EXPECT_EQ(on(""), "mine, from an older game");
}

TEST_F(AccountTest, CredentialsChangedFromOutsideAreNone) {
  CredentialStore::Set("a", "one");
  CredentialStore::Set("b", "two");
  auto entries = ParseJson(*ReadFile(folder / "credentials.json"), "test");
  // Both entries are whole, but each stands under the other's name. Neither may be read, so an
  // entry has to be tied to its name.
  std::swap(entries["a"], entries["b"]);
  WriteFile(folder / "credentials.json", entries.dump());
  EXPECT_EQ(CredentialStore::Get("a") + CredentialStore::Get("b"), "");
}

TEST_F(AccountTest, WhatALockedKeyServiceGuardsIsNotLost) {
  Path locked = folder / "locked";
  // A file of credentials without its key: the store must count as locked, not as new.
  WriteFile(locked / "credentials.json", "sealed with a key from elsewhere");
  SetPersistentFolder(locked);
  // Nothing is stored until BeginAnew has been called. Even then the old file stays as it was, so
  // that its key may still open it later.
  CredentialStore::Set("a", "one");
  EXPECT_EQ(CredentialStore::Get("a"), "") << "the player has not been asked yet";
  EXPECT_EQ(CredentialStore::Open(), CredentialStore::State::kLocked);
  CredentialStore::BeginAnew();
  CredentialStore::Set("a", "one");
  EXPECT_EQ(CredentialStore::Get("a"), "one");
  EXPECT_EQ(ReadFile(locked / "credentials.json"), "sealed with a key from elsewhere");
}

TEST_F(AccountTest, AKeyIsReadAsEditorsLeaveItAndADamagedOneIsKept) {
  Path own = folder / "own";
  SetPersistentFolder(own);
  CredentialStore::Set("a", "one");
  std::string key = *ReadFile(own / "credentials.key");
  // Puts the same credentials beside another text for the key, in a folder of its own, and reads
  // them there. The store follows the persistent folder.
  auto open = [&](const char* name, const std::string& text) {
    Path copy = folder / name;
    std::filesystem::create_directories(copy);
    std::filesystem::copy(own / "credentials.json", copy);
    WriteFile(copy / "credentials.key", text);
    SetPersistentFolder(copy);
    return CredentialStore::Get("a");
  };
  // A line end added by an editor is no part of the key.
  EXPECT_EQ(open("edited", key + "\r\n"), "one");
  WriteFile(folder / "emptied/credentials.key", key);
  // The key is good but the credentials are empty, which has to count as damage, not as a first
  // start.
  WriteFile(folder / "emptied/credentials.json", "");
  SetPersistentFolder(folder / "emptied");
  EXPECT_EQ(CredentialStore::Open(), CredentialStore::State::kDamaged)
      << "nobody becomes a new player unasked";
  EXPECT_EQ(open("damaged", key.substr(1)), "");
  EXPECT_EQ(CredentialStore::Open(), CredentialStore::State::kDamaged);
  // Beginning anew moves the damaged key and the credentials aside under names ending in
  // ".damaged1", with their contents kept, and then stores with a new key.
  CredentialStore::BeginAnew();
  CredentialStore::Set("a", "two");
  EXPECT_EQ(CredentialStore::Get("a"), "two");
  EXPECT_EQ(ReadFile(folder / "damaged/credentials.key.damaged1"), key.substr(1));
  EXPECT_TRUE(std::filesystem::exists(folder / "damaged/credentials.json.damaged1"));
}

TEST_F(AccountTest, ValuesOfOneAccountAreNotThoseOfAnother) {
  SaveManager* store = SaveManager::inst();
  std::vector<int> read;
  // Without an account there is nobody to save for, so this value is dropped.
  store->SaveGameValue("spots", std::vector{1});
  EXPECT_FALSE(store->GetGameValue("spots", read)) << "before the login";
  Response_User_Login reply;
  reply.account = reply.userId = "ida";
  Answer(reply);
  store->SaveGameValue("spots", std::vector{3, 4});
  // The last argument ties the number to the account: read without it, the answer is 0, and so it
  // is for "bo" with it.
  store->SaveInt("arrow", 5, true);
  EXPECT_TRUE(store->GetGameValue("spots", read));
  EXPECT_EQ(read, (std::vector{3, 4}));
  EXPECT_EQ(store->GetInt("arrow"), 0);
  reply.account = reply.userId = "bo";
  Answer(reply);
  EXPECT_FALSE(store->GetGameValue("spots", read));
  EXPECT_EQ(store->GetInt("arrow", true), 0);
  // Writes the text under the name the store uses for this account and value. The list is cut off,
  // and must be read as no value at all.
  DeviceSettings().SetText("bo_spots", "[3, ");
  EXPECT_FALSE(store->GetGameValue("spots", read)) << "damaged";
}

TEST_F(AccountTest, UnconfirmedPurchasesWaitInTheAccountsFile) {
  Response_User_Login reply;
  // An id that would lead out of the folder as a file name. The dots, the slash and the space are
  // written as %2e, %2f and %20, which gives "gpay%2e%2e%2fu%207".
  reply.userId = "../u 7";
  Answer(reply);
  GamePay* pay = GamePay::inst();
  pay->AddPurchaseOrderToCheckList("a", "one", "");
  // The same order again makes no second entry, so "a" and "b" are two in all.
  pay->AddPurchaseOrderToCheckList("a", "again", "");
  // The last byte is not valid UTF-8, and the order must still survive saving and loading.
  pay->AddPurchaseOrderToCheckList("b", "two\xFF", "");
  pay->orderData->SetOrderState("a", 1);
  pay->SaveOrderData();
  EXPECT_TRUE(std::filesystem::exists(folder / "gamedata" / "gpay%2e%2e%2fu%207"));
  // Loads while the list is still filled; the entries must not double.
  pay->LoadOrderData();
  ASSERT_EQ(pay->orderData->dataList.size(), 2u);
  // Lets the login's own requests go out first, so that they are not counted below.
  World::Frame(1);  // the login also asks for newer tables
  size_t before = requests.size();
  pay->checkorder();
  for (int i = 0; i < 50; ++i) World::Frame(1);
  // Order "a" is in state 1 and is not asked about again; only "b" is, followed by the request for
  // the account.
  ASSERT_EQ(requests.size(), before + 2) << "the open one, and the account";
  EXPECT_EQ(requests[before].find("one"), std::string::npos);
}

TEST_F(AccountTest, PushesKeepThePlayerCurrent) {
  auto push = [](EUserDataChangeType type, int64_t value, int error = 0) {
    auto reply = std::make_shared<Response_User_DataChange>();
    reply->errorCode = error;
    reply->dataType = int(type);
    reply->newValue = value;
    NetworkEvent::inst()->OnSuccess(10106, reply);
  };
  // More than 32 bits can hold, so the value must stay 64 bits wide all the way.
  push(EUserDataChangeType::Gold, 1234567890123);
  push(EUserDataChangeType::Level, 4);
  // A kind the client does not know has to be passed over.
  push(EUserDataChangeType(99), 5);
  EXPECT_EQ(UserDataProxy::inst()->playerData->gold, 1234567890123);
  EXPECT_EQ(UserDataProxy::inst()->playerData->level, 4u);
  auto rename = [](const char* name, int error) {
    auto reply = std::make_shared<Response_User_ChangeName>();
    reply->nickName = name;
    reply->errorCode = error;
    NetworkEvent::inst()->OnSuccess(10108, reply);
  };
  // Only a real change of name uses up a free one: "Ida" takes 2 to 1, the same again takes none,
  // the refused "Idiot" neither, and "Bo" takes 1 to 0.
  UserDataProxy::inst()->playerData->freeNameCount = 2;
  rename("Ida", 0);
  rename("Ida", 0);
  EXPECT_EQ(UserDataProxy::inst()->playerData->freeNameCount, 1u) << "told again";
  rename("Idiot", 5);
  rename("Bo", 0);
  EXPECT_EQ(UserDataProxy::inst()->playerData->_playeruname, "Bo");
  EXPECT_EQ(UserDataProxy::inst()->playerData->freeNameCount, 0u);
  UserDataProxy::inst()->Clear();
  // Replies may still come after the data has been cleared. Nothing is compared here; the test
  // only has to reach its end.
  push(EUserDataChangeType::Gold, 1);
  rename("Ida", 0);
}

}  // namespace
}  // namespace game
