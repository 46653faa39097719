#include "client/config/WorldParConfig.h"
#include "client/stores/UserDataProxy.h"
#include "client/union/UnionFindView.h"
#include "engine/render/Scope.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace game {
namespace {

TEST_F(WindowsWithScripts, GreenOffersOnlyWhatThePlayerCanEnter) {
  tablefixture::Tables tables{{"world_par", "id,parameters\n132,8\n"}};
  WorldParConfigManager::inst()->InitCSVConfig();
  User().Init();
  PlayerData& player = *User().playerData;
  player.level = 20;
  auto* card = BuildLayout("union/HotCard", Node::CreateBox("window"))->Get<UnionHotItem>();
  enum Button { kGreen, kGrey, kNone };
  const UnionSimpleData open{.unionId = "7", .memberNum = 9, .memberNumLimit = 10, .enterLevel = 8};
  UnionSimpleData closed = open, full = open;
  closed.enterSetting = int(EUnionEnter::Personal);
  full.memberNum = 10;
  const struct {
    const char *what, *own;
    UnionSimpleData data;
    Button button;
  } cases[] = {{"open", "", open, kGreen},    {"private", "", closed, kGrey},
               {"full", "", full, kGrey},     {"another one", "8", open, kGrey},
               {"his own", "7", open, kNone}, {"open again", "", open, kGreen}};
  for (auto& one : cases) {
    User().SetUnion({one.own, *one.own ? "Northwind" : ""});
    card->SetData(one.data);
    Node* button = card->joinBtn->GetNode();
    EXPECT_EQ(!button->ActiveSelf()         ? kNone
              : button->Get<Tint>()->Grey() ? kGrey
                                            : kGreen,
              one.button)
        << one.what;
  }
  User().Clear();
}

}  // namespace
}  // namespace game
