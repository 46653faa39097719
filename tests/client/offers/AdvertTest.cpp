/*
 * Plays the whole round of a rewarded advert without a server or a real platform. Want fires the
 * game's event, TakeOrder and Confirm put in the server's replies, and Watch sends what the
 * platform reports; the layer notes each advert that is played. The test mixes the order of these
 * steps to see which reward is given, and when.
 */
#include "client/messages/AdMessages.h"
#include "client/offers/AdRewardedVideoSystem.h"
#include "client/platform/PlatformManager.h"
#include "client/ui/FGUI.h"
#include "tests/client/ui/ScriptsFixture.h"
#include "tests/Scratch.h"

namespace game {
namespace {

using Adverts = GameEventType::GameAdEvent;

// Always has an advert, and notes which ones are wanted.
struct AdvertLayer : PlatformLayer {
  // The ids of the played adverts one after another: "13" means advert 1, then advert 3.
  std::string played;
  Value Call(const std::string& method, const std::vector<Value>& arguments) override {
    if (method == "PlatformType") return int(PlatformType::tolvixandroid);
    if (method == "IsRewardedVideoAvailable") return true;
    if (method == "GamePlayRewardedVideo") played += As<std::string>(arguments.at(0));
    return {};
  }
};

class AdvertTest : public WindowsWithScripts {
 protected:
  AdvertTest() {
    SetPersistentFolder(Scratch("adverts"));
    FGUI::inst();
    // The manager gets its answers from this static layer, so it is set before the manager is made
    // and taken away in the destructor.
    PlatformManager::layer = layer;
    platform = Node::Create("platform")->Add<PlatformManager>();
    store->Init();
    system.OnEnter();
    EventController::inst()->AddListener(GameEventType::LotteryEvent::SINGLE_LOTTERY, platform,
                                         [this](int) { ++turns; });
    Response_AD_UserData counts;
    // Each of the three kinds starts with two adverts left for the day.
    for (EAdType type : {EAdType::Prize, EAdType::PrizeChange, EAdType::DailyBox})
      counts.adList.push_back({.adType = int(type), .adDayRemain = 2});
    Answer(counts);
  }
  ~AdvertTest() override {
    system.OnExit();
    store->Clear();
    NetworkEvent::inst()->clear();
    PlatformManager::layer = nullptr;
  }
  template <class Message>
  static void Answer(const Message& reply) {
    // Takes the path of a reply from the network: it is handed out by its command number to
    // whoever listens.
    NetworkEvent::inst()->OnSuccess(Message::wCmd, std::make_shared<Message>(reply));
  }
  static void Want(EAdType type) { Trigger(Adverts::GAMEAD_START, int(type)); }
  static void TakeOrder(EAdType type) {
    Response_AD_Start reply;
    reply.adType = int(type);
    reply.adId = ToText(reply.adType);
    Answer(reply);
  }
  void Watch() {
    // An advert seen to its end reports the reward first and the closing second.
    platform->Receive("RewardedVideoAdRewarded", "");
    platform->Receive("RewardedVideoClose", "");
  }
  static void Confirm(EAdType type) {
    Response_AD_End reply;
    reply.adType = int(type);
    Answer(reply);
  }

  std::shared_ptr<AdvertLayer> layer = std::make_shared<AdvertLayer>();
  PlatformManager* platform;
  RewardedVideoDataProxy* store = RewardedVideoDataProxy::inst();
  AdRewardedVideoSystem system;
  int turns = 0;
};

TEST_F(AdvertTest, OneThatIsConfirmedLateIsGoodForLater) {
  Want(EAdType::Prize);
  TakeOrder(EAdType::Prize);
  Watch();
  // The prize advert has been watched but not yet confirmed when the player turns to the box. The
  // confirmation must therefore not start the lottery now, but be kept.
  Want(EAdType::DailyBox);
  Confirm(EAdType::Prize);
  EXPECT_EQ(turns, 0) << "he wants the box now";
  TakeOrder(EAdType::DailyBox);
  EXPECT_EQ(layer->played, "13");
  Watch();
  Confirm(EAdType::DailyBox);
  // The kept confirmation is used up here: the lottery turns once, and no third advert is added to
  // "13".
  Want(EAdType::Prize);
  EXPECT_EQ(turns, 1);
  EXPECT_EQ(layer->played, "13") << "nobody watches twice for one thing";
}

}  // namespace
}  // namespace game
