#include "client/stores/UserDataProxy.h"
#include "client/union/UnionAidView.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace game {
namespace {

// Rows are used again for others, and the list may change while the player thinks about it.
TEST_F(WindowsWithScripts, WhoIsHelpedForGemsIsAskedForEachMember) {
  User().Init();
  auto* row = BuildLayout("union/AidRow", Node::CreateBox("window"))->Get<UnionAidItem>();
  auto show = [&](const char* member) {
    row->SetData(std::make_shared<UnionMemberHelpData>(OneHelpData{.furnitureUid = 1, .userId = member}));
    return row->gemBtn->asking->ActiveSelf();
  };
  show("a");
  row->gemBtn->asking->SetActive(true);
  EXPECT_TRUE(show("a"));
  EXPECT_FALSE(show("b"));
  User().Clear();
}

}  // namespace
}  // namespace game
