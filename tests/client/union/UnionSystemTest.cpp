#include "client/messages/Refused.h"
#include "client/stores/UserDataProxy.h"
#include "client/union/UnionSystem.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using UnionEvents = GameEventType::UnionEvent;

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
  own.unionDetailData = {.unionId = "7",
                         .memberList = {{.userId = "me", .memberJob = int(EUnionJob::Manager)}}};
  Answer(own);
  EXPECT_EQ(user.playerData->memberJob, int64_t(EUnionJob::Manager));
  Response_Union_Data other;
  other.unionDetailData = {.unionId = "8"};
  Answer(other);
  EXPECT_EQ(user.unionDetailInfo.memberList.size(), 1u) << "he only looks at another one";
  Response_Union_Data refused;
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
  Response_Union_Enter full;
  full.errorCode = int(Refused::kUnionFull);
  full.unionId = "8";
  Answer(full);
  EXPECT_FALSE(user.playerData->hasUnion());
}

}  // namespace
}  // namespace game
