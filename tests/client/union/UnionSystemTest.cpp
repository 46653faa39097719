/*
 * Checks how the union system takes the server's answers to joining, leaving and founding, and
 * when a player may enter at all. The player's membership in the store is what most tests look at.
 * Refusals must not change it, an answer for another union must not touch it, and after a lost
 * answer it decides which tip he hears.
 */
#include "client/config/WorldParConfig.h"
#include "client/messages/Refused.h"
#include "client/stores/UserDataProxy.h"
#include "client/union/UnionFindView.h"
#include "client/union/UnionSystem.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using UnionEvents = GameEventType::UnionEvent;

// The player "me" is a common member of union "7". The system enters before the union is set, and
// answers given in the tests reach the store with it in place.
class InAUnion : public StoreTest {
 protected:
  InAUnion() {
    user.Clear();
    user.Init();
    user.playerData->userUid = "me";
    system->OnEnter();
    user.SetUnion({"7", "Northwind", 3, int(EUnionJob::Common)});
  }
  ~InAUnion() override { user.Clear(); }

  UserDataProxy& user = User();
  std::shared_ptr<UnionSystem> system = Make<UnionSystem>();
};

TEST_F(InAUnion, TheServerTellsWhoBelongsToIt) {
  Response_Union_Data own;
  // His job is taken from his own entry in the member list, so Common becomes Manager.
  own.unionDetailData = {.unionId = "7",
                         .memberList = {{.userId = "me", .memberJob = int(EUnionJob::Manager)}}};
  Answer(own);
  EXPECT_EQ(user.playerData->memberJob, int64_t(EUnionJob::Manager));
  Response_Union_Data other;
  // Data for union "8" comes when he looks at it. It must not replace the details of his own,
  // which keep their one member.
  other.unionDetailData = {.unionId = "8"};
  Answer(other);
  EXPECT_EQ(user.unionDetailInfo.memberList.size(), 1u) << "he only looks at another one";
  Response_Union_Data refused;
  // A refusal and "you have no union" both come without union data. Only the error code tells them
  // apart, so it has to be looked at first.
  refused.errorCode = int(Refused::kServerFault);
  Answer(refused);
  EXPECT_TRUE(user.playerData->hasUnion());
  Answer(Response_Union_Data());
  EXPECT_FALSE(user.playerData->hasUnion()) << "he was thrown out";
  EXPECT_TRUE(user.unionDetailInfo.memberList.empty());
}

TEST_F(InAUnion, ARefusalTakesHimNowhere) {
  Response_Union_Leave refused;
  refused.errorCode = int(Refused::kNotNow);
  Answer(refused);
  EXPECT_TRUE(user.playerData->hasUnion());
  Answer(Response_Union_Leave());
  EXPECT_FALSE(user.playerData->hasUnion());
  // The refused answer still names union "8". The error must count before the id, or he would seem
  // to be a member.
  Response_Union_Enter full;
  full.errorCode = int(Refused::kUnionFull);
  full.unionId = "8";
  Answer(full);
  EXPECT_FALSE(user.playerData->hasUnion());
}

TEST_F(InAUnion, AfterALostAnswerHeHearsWhatHasBecomeOfIt) {
  std::vector<std::string> tips;
  EventController::inst()->AddListener(GameEventType::SHOWUI_TEXTMSGTIP, &user,
                                       [&](const std::string& text, Color) { tips.push_back(text); });
  Response_Union_Data own;
  own.unionDetailData = {.unionId = "7", .memberList = {{.userId = "me"}}};
  // The cases build on each other, as each leaves him with or without a union for the next. Still
  // having one after leaving means it failed, and having none after founding means the same. After
  // entering, being a member needs no word.
  struct {
    int command;
    bool hasUnion;
    const char* tip;
  } const cases[] = {{Response_Union_Leave::wCmd, true, "没有成功，请重试"},
                     {Response_Union_Leave::wCmd, false, "您已经离开了联盟"},
                     {Response_Union_Create::wCmd, false, "没有成功，请重试"},
                     {Response_Union_Enter::wCmd, true, ""}};
  for (auto& one : cases) {
    // A lost answer does not say whether the server has acted. The tip waits for the next data
    // about his own union.
    NetworkEvent::inst()->OnFailed(one.command);
    EXPECT_TRUE(tips.empty()) << "nobody knows yet";
    // The second answer must not bring the tip again.
    for (int i = 0; i < 2; ++i) Answer(one.hasUnion ? own : Response_Union_Data());
    EXPECT_EQ(user.playerData->hasUnion(), one.hasUnion);
    EXPECT_EQ(tips, *one.tip ? std::vector<std::string>{one.tip} : std::vector<std::string>()) << one.command;
    tips.clear();
  }
}

// The windows would close, and the server refuse.
TEST_F(InAUnion, NobodyIsAskedWhetherHeEntersWhereHeCannot) {
  // Row 132 holds 8 here, the level from which a player may enter unions at all. In the last case
  // the door asks for level 1 only, yet a player of 7 is refused.
  tablefixture::Tables tables{{"world_par", "id,parameters\n132,8\n"}};
  WorldParConfigManager::inst()->InitCSVConfig();
  user.playerData->level = 20;
  user.playerData->invest = 500;
  // Meeting a demand exactly is enough, as 20 and 500 in the first case show. Where several things
  // stand against him, one is told: being full comes before the level (30 asked of 20), and the
  // level before the investment (21 and 501 asked of 20 and 500).
  struct {
    const char* what;
    UnionDoor door;
    uint32_t level;
    std::optional<Refused> why;
  } const cases[] = {
      {"open", {.level = 20, .invest = 500, .members = 9, .places = 10}, 20, std::nullopt},
      {"private", {.setting = int(EUnionEnter::Personal), .places = 10}, 20, Refused::kUnionPrivate},
      {"full", {.level = 30, .members = 10, .places = 10}, 20, Refused::kUnionFull},
      {"for older ones", {.level = 21, .invest = 501, .places = 10}, 20, Refused::kUnionLevel},
      {"for generous ones", {.level = 1, .invest = 501, .places = 10}, 20, Refused::kUnionInvest},
      {"for everybody who knows unions", {.level = 1, .places = 10}, 7, Refused::kUnionLevel}};
  for (auto& one : cases) {
    user.playerData->level = one.level;
    EXPECT_EQ(WhyNotEnter(one.door), one.why) << one.what;
    // The short question must agree with the long one in each case.
    EXPECT_EQ(MayEnter(one.door), !one.why) << one.what;
  }
}

}  // namespace
}  // namespace game
