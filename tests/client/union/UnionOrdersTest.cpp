/*
 * Checks that the windows about a member follow the union's data while they are open. The fixture
 * makes the player president of a union with Ben in it and opens the window for Ben's job. The
 * tests then change the data, either directly in the store through Hear or by an answer from the
 * network, and look at which windows remain and what they show.
 */
#include "client/net/NetworkEvent.h"
#include "client/player/PlayerInfoPanelView.h"
#include "client/stores/UserDataProxy.h"
#include "client/union/UnionMemberViews.h"
#include "client/union/UnionSystem.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace game {
namespace {

// The president looks at the job of a member, while others go on.
class UnionOrders : public WindowsWithScripts {
 protected:
  // The store and the system must be ready before the window is asked for, and Ben must be in the
  // member list by then. The wait gives the window time to open.
  UnionOrders() {
    user.Clear();
    user.Init();
    user.playerData->userUid = "me";
    system->OnEnter();
    EventController::inst()->AddListener(GameEventType::SHOWUI_TEXTMSGTIP, &user,
                                         [this](const std::string&, Color) { ++tips; });
    Hear(EUnionJob::President, EUnionJob::Common);
    Trigger(GameEventType::UnionEvent::SHOWUI_UNIONMEMBERSETTING, "ben", int(EUnionJob::Common));
    Wait(0.5f);
  }
  // The store, the network events and the listeners are shared between tests, so what this one
  // left in them is cleared.
  ~UnionOrders() override {
    user.Clear();
    NetworkEvent::inst()->clear();
    EventController::inst()->Cleanup();
  }
  // What the server says of the union by now; without a job Ben has left.
  void Hear(EUnionJob mine, std::optional<EUnionJob> bens) {
    // The player's own job is kept in two places, his union and the member list, so both are told
    // the same.
    user.SetUnion({"1007", "Northwind", 3, int(mine)});
    UnionDetailData data{.unionId = "1007"};
    data.memberList = {{.userId = "me", .memberJob = int(mine)}};
    if (bens) data.memberList.push_back({.userId = "ben", .nickName = "Ben", .memberJob = int(*bens)});
    user.SetUnionDetail(data);
  }

  UserDataProxy& user = User();
  std::shared_ptr<UnionSystem> system = Make<UnionSystem>();
  int tips = 0;
};

// The first news changes nothing and must leave the window open. Only when Ben is missing from the
// list does it close, with a single tip counted since the fixture began.
TEST_F(UnionOrders, TheWindowClosesWithAWordWhenHeHasLeft) {
  Hear(EUnionJob::President, EUnionJob::Common);
  EXPECT_TRUE(GUIManager::Showing<UnionMemberSettingUI>());
  Hear(EUnionJob::President, std::nullopt);
  EXPECT_FALSE(GUIManager::Showing<UnionMemberSettingUI>());
  EXPECT_EQ(tips, 1);
}

// The two jobs change places: the player is now a common member and Ben the president.
TEST_F(UnionOrders, TheWindowClosesForWhoHasNoSayAnyMore) {
  Hear(EUnionJob::Common, EUnionJob::President);
  EXPECT_FALSE(GUIManager::Showing<UnionMemberSettingUI>());
}

// An answer about his card could come when the player has closed it, or reads another one.
TEST_F(UnionOrders, TheCardFollowsWithoutBeingAskedForAgain) {
  int asked = 0;
  EventController::inst()->AddListener(GameEventType::SocialEvent::REQUEST_OTHERUSERDATA, &user,
                                       [&](const std::string&) { ++asked; });
  auto card = std::make_shared<PlayerInfoData>();
  card->userUid = "ben";
  card->unionData = {"1007", "Northwind", 3, int(EUnionJob::Common)};
  // The fixture has opened the job window already. It is hidden so that the card opens first and
  // the job window after it, as when a player comes from the card.
  GUIManager::HideView<UnionMemberSettingUI>();
  // The view gets the same shared card that the test keeps, so a change made through the view can
  // be read here.
  GUIManager::OpenView<PlayerInfoPanelView>([&](PlayerInfoPanelView* view) { view->RefreshUIData(card); });
  Wait(0.5f);
  Trigger(GameEventType::UnionEvent::SHOWUI_UNIONMEMBERSETTING, "ben", int(EUnionJob::Common));
  Wait(0.5f);
  auto agreed = std::make_shared<Response_Union_SetUserRole>();
  agreed->userId = "ben";
  agreed->unionDetailData = {.unionId = "1007",
                             .memberList = {{.userId = "me", .memberJob = int(EUnionJob::President)},
                                            {.userId = "ben", .memberJob = int(EUnionJob::Manager)}}};
  // Hands in the server's answer as a success, without a request having been sent.
  NetworkEvent::inst()->OnSuccess(agreed->wCmd, agreed);
  Wait(0.5f);
  EXPECT_FALSE(GUIManager::Showing<UnionMemberSettingUI>());
  // The card on show went from Common to Manager by the answer alone, as no request for his data
  // was counted.
  EXPECT_EQ(card->unionData.memberJob, int(EUnionJob::Manager));
  EXPECT_EQ(asked, 0);
}

}  // namespace
}  // namespace game
