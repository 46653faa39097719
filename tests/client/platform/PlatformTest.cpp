/*
 * Checks what the game makes of a platform's messages: payments, logins, adverts and links to web
 * pages. Most tests put a SilentLayer under the PlatformManager and play the platform themselves
 * by calling Receive. Without a layer the manager falls back on LocalPlatform, whose static hooks
 * stand for the player's answers. The last test opens pages through a small script in place of the
 * browser.
 */
#include <gmock/gmock.h>

#include <thread>

#include "client/messages/PayMessages.h"
#include "client/net/NetworkEvent.h"
#include "client/platform/LocalPlatform.h"
#include "client/platform/PlatformManager.h"
#include "client/ui/Buttons.h"
#include "client/ui/FGUI.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "tests/client/ui/ScriptsFixture.h"
#include "tests/Scratch.h"

namespace game {
namespace {

// Does nothing but note what it is asked for.
struct SilentLayer : PlatformLayer {
  explicit SilentLayer(PlatformType type_) : type(type_) {}
  Value Call(const std::string& method, const std::vector<Value>&) override {
    // Noted before it is answered, so the list also holds the question for the type.
    calls.push_back(method);
    if (method == "PlatformType") return int(type);
    return {};
  }
  PlatformType type;
  std::vector<std::string> calls;
};

class PlatformTest : public WindowsWithScripts {
 protected:
  // The layer is static and would otherwise be there for the next test.
  ~PlatformTest() override { PlatformManager::layer = nullptr; }
  PlatformManager* Start(PlatformType type) {
    PlatformManager::layer = layer = std::make_shared<SilentLayer>(type);
    return Node::Create("platform")->Add<PlatformManager>();
  }
  std::shared_ptr<SilentLayer> layer;
};

TEST_F(PlatformTest, APaymentThatEndsLetsThePlayerGoOn) {
  PlatformManager* platform = Start(PlatformType::tolvixandroid);
  std::string cancelled, paid;
  // Notes which orders are cancelled at the server. It refers to locals of this test and must be
  // removed before they are gone.
  ListenerId sent =
      NetworkEvent::inst()->onSendRequest.Add([&](const std::shared_ptr<HttpMsgRqstBase>& request) {
        if (auto* cancel = dynamic_cast<Request_Pay_OrderCancel*>(request.get()))
          cancelled += cancel->gameOrderId;
      });
  Node* mask = FGUI::inst()->golbalAwaitMask;
  // Starts a payment, which must raise the waiting mask, then ends it with the given result and
  // tells whether the mask is still up.
  auto pay = [&](const std::string& order, const std::string& result) {
    platform->PayProduct("gems", "u1", order, true,
                         [&](bool, const std::string& which, const std::string& data, const std::string&,
                             const std::string&) { paid += which + data; });
    EXPECT_TRUE(mask->ActiveSelf()) << result;
    platform->Receive("OnPayFinish", result);
    return mask->ActiveSelf();
  };
  // Three ways to end without a purchase. Each takes the mask off and none calls back, but only
  // "cancel" tells the server, so cancelled is just "a".
  EXPECT_FALSE(pay("a", "cancel"));
  EXPECT_FALSE(pay("b", "error"));
  EXPECT_FALSE(pay("c", ""));
  EXPECT_EQ(cancelled, "a");
  EXPECT_EQ(paid, "");
  // Other text counts as a receipt and goes to the callback with its order. The mask stays up for
  // the server's answer.
  EXPECT_TRUE(pay("d", " receipt")) << "the game server has to confirm it";
  // A second end of the same payment must not call back again: paid stays "d receipt".
  platform->Receive("OnPayFinish", " again");
  EXPECT_EQ(paid, "d receipt");
  // With no answer from the server, the mask has to go by itself within this time.
  Wait(16);
  EXPECT_FALSE(mask->ActiveSelf()) << "but not for ever";
  NetworkEvent::inst()->onSendRequest.Remove(sent);
}

TEST_F(PlatformTest, ALoginChangesWhatItNames) {
  PlatformManager* platform = Start(PlatformType::tolvixandroid);
  auto logIn = [&](const char* data) {
    platform->Receive("OnLoginSuccess", data);
    return Concat(platform->GetUserID(), " ", platform->GetUserToken(), " ", platform->GetChannelType());
  };
  // The data is user, token and channel, divided by bars; a fourth part is ignored. Parts that are
  // not there keep their last value, so "bo|word" leaves the channel at "shop", and empty data
  // changes nothing.
  EXPECT_EQ(logIn("ida|secret|shop|more"), "ida secret shop");
  EXPECT_EQ(logIn("bo|word"), "bo word shop");
  EXPECT_EQ(logIn("cleo"), "cleo word shop");
  EXPECT_EQ(logIn(""), "cleo word shop");
}

TEST_F(PlatformTest, AnUnknownPlatformIsAskedNothing) {
  PlatformManager* platform = Start(PlatformType::googleplay);
  platform->LoginSdk();
  // The callback is empty, and the receipt that follows must not lead to a call of it.
  platform->PayProduct("gems", "u1", "a", true, {});
  platform->Receive("OnPayFinish", "receipt");
  platform->Receive("NoSuchThing", "");
  EXPECT_FALSE(platform->IsRewardedVideoAvailable());
  EXPECT_EQ(platform->GetUserID(), "");
  // The type is asked for once; the login, the payment and the question about adverts after it
  // must not reach the layer.
  EXPECT_THAT(layer->calls, testing::ElementsAre("PlatformType"));
}

TEST_F(PlatformTest, APlainComputerPretends) {
  Path folder = Scratch("platform");
  std::filesystem::remove_all(folder);
  SetPersistentFolder(folder);
  PlatformManager::layer = nullptr;
  auto* platform = Node::Create("platform")->Add<PlatformManager>();
  std::string watched, paid;
  // Both events add the advert's kind. One that is broken off only closes and adds one "3"; one
  // seen to its end is rewarded and closed and adds two, which makes "333".
  for (std::string_view event : {AdEvent::RewardedVideoAdRewarded, AdEvent::RewardedVideoAdClosed})
    EventController::inst()->AddListener(event, platform, [&](const std::string& kind) { watched += kind; });
  auto pay = [&] {
    // The third and fourth parts between the ampersands become the name and the cents of the sale:
    // "Gems" and 99.
    platform->PayProduct("gems&order&Gems&99", "u1", "order", true,
                         [&](bool, const std::string& order, const std::string& receipt, const std::string&,
                             const std::string&) { paid += order + " " + receipt; });
  };
  pay();
  Wait(1);
  // With no sell hook the payment ends by itself: the mask is gone after a second and paid is
  // still empty.
  EXPECT_FALSE(FGUI::inst()->golbalAwaitMask->ActiveSelf()) << "nobody asks the player: nothing is bought";
  EXPECT_FALSE(platform->IsRewardedVideoAvailable());

  LocalPlatform::Sale asked;
  LocalPlatform::sell = [&](const LocalPlatform::Sale& sale) { asked = sale; };
  LocalPlatform::showAdvert = [] {};
  pay();
  Wait(3);
  EXPECT_EQ(asked.name + ToText(asked.cents), "Gems99");
  EXPECT_EQ(paid, "") << "not before he agrees";
  // The callback runs inside EndSale, with no frame in between. The receipt is "test:" and the
  // order.
  LocalPlatform::EndSale(asked, true);
  EXPECT_EQ(paid, "order test:order") << "in that very moment";
  EXPECT_TRUE(platform->IsRewardedVideoAvailable());
  platform->PlayRewardedVideo("3");
  LocalPlatform::EndAdvert(false);
  EXPECT_EQ(watched, "3") << "broken off";
  platform->PlayRewardedVideo("3");
  LocalPlatform::EndAdvert(true);
  EXPECT_EQ(watched, "333");
  // The hooks are static, and sell refers to a local of this test, so they are emptied here.
  LocalPlatform::sell = {};
  LocalPlatform::showAdvert = {};

  platform->GameHandleEventLog("GameLogin", "ida");
  std::string statistics = ReadFile(folder / "statistics.log").value_or("");
  EXPECT_THAT(statistics, testing::HasSubstr("GameLogin"));
  EXPECT_THAT(statistics, testing::Not(testing::HasSubstr("ida"))) << "no personal data";
  std::string device = platform->GetDeviceUniqueIdentifier();
  // The identifier has to be the same each time it is asked for.
  EXPECT_EQ(platform->GetDeviceUniqueIdentifier(), device);
  EXPECT_GT(device.size(), 16u);
}

TEST_F(PlatformTest, OnlyWebPagesAreOpened) {
  // An address must begin with the full scheme and go on after it: "http:" is too short, a leading
  // space spoils it, and "httpx" is another scheme. "--help" would reach the opening program as an
  // option.
  for (const char* address : {"", "file:///etc/passwd", "ftp://host", "javascript:alert(1)", "--help",
                              "http:", " https://host", "httpx://host"})
    EXPECT_FALSE(OpenWebPage(address)) << address;
}

// Whatever a script presses, fires or calls.
TEST_F(PlatformTest, WebPagesOpenFromRealTapsOnly) {
  Path folder = Scratch("browser"), opened = folder / "opened";
  std::filesystem::remove_all(folder);
  // Takes the place of the system's xdg-open, being first in PATH, and writes each address it is
  // given as one line into a file.
  WriteFile(folder / "xdg-open", Concat("#!/bin/sh\necho \"$1\" >> '", opened.string(), "'\n"));
  std::filesystem::permissions(folder / "xdg-open", std::filesystem::perms::owner_all);
  std::string path = getenv("PATH");
  setenv("PATH", Concat(folder.string(), ":", path).c_str(), 1);
  auto pages = [&](size_t count) {
    // The script runs in a process of its own, so its lines come a little later. This looks up to
    // 100 times, 10 milliseconds apart, and then gives whatever is there.
    for (int i = 0; i < 100; ++i) {
      if (auto text = ReadFile(opened); text && std::ranges::count(*text, '\n') >= int(count)) break;
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return ReadFile(opened).value_or("");
  };
  SetScreenSize({1080, 1920});
  Node* node = Node::CreateBox("link", UiRoot());
  node->GetBox()->SetSizeDelta({1080, 1920});
  node->Add<Image>();
  auto* button = node->Add<Button>();
  node->Add<jumplinkBtn>()->linkUrl = "https://shop.example/news";
  World::Frame(0.02);
  // None of these four ways is a finger on the screen, so none may open a page. The first line
  // found below must come from the tap.
  button->Click();
  button->OnClick({});
  button->clicked.Fire();
  EXPECT_FALSE(OpenWebPage("https://shop.example/"));
  // Tries to open a second page within the same tap; only the button's own link may get through.
  button->clicked.Add([] { OpenWebPage("https://shop.example/another"); });
  auto tap = [] {
    for (TouchPhase phase : {TouchPhase::kBegan, TouchPhase::kEnded}) {
      // The middle of the screen, which the box of 1080 by 1920 covers. Both phases need their own
      // step, dispatch and frame to become a click.
      Touches::Report(0, phase, {540, 960});
      Touches::Step();
      Pointers::Dispatch();
      World::Frame(0.02);
    }
  };
  tap();
  EXPECT_EQ(pages(1), "https://shop.example/news\n") << "a tap opens one page";
  // A dispatch without a new touch must open nothing; only the next tap adds the second line.
  Pointers::Dispatch();
  tap();
  EXPECT_EQ(pages(2), "https://shop.example/news\nhttps://shop.example/news\n");
  // The environment belongs to the whole process, so the old path is put back.
  setenv("PATH", path.c_str(), 1);
}

}  // namespace
}  // namespace game
