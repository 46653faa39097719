/*
 * Presses the join button of a union card and looks at what the player is told. It is either the
 * question whether to enter, noted here by the union's id, or a tip that says why he cannot.
 */
#include "client/core/EventController.h"
#include "client/stores/UserDataProxy.h"
#include "client/union/UnionFindView.h"
#include "engine/render/Scope.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace game {
namespace {

TEST_F(WindowsWithScripts, ACardAsksWhetherToJoin) {
  User().Init();
  auto* card = BuildLayout("union/HotCard", Node::CreateBox("window"))->Get<UnionHotItem>();
  std::vector<std::string> told;
  // Both listeners write into one list, so a case also fails when a tip and the question come
  // together.
  EventController::inst()->AddListener(GameEventType::SHOWUI_TEXTMSGTIP, card,
                                       [&](const std::string& text, Color) { told.push_back(text); });
  EventController::inst()->AddListener(
      GameEventType::UnionEvent::UNION_MSGBOX_ENTER, card,
      [&](const std::string& id, const std::string&) { told.push_back(id); });
  const UnionSimpleData open{.unionId = "7", .memberNum = 9, .memberNumLimit = 10, .enterLevel = 8};
  UnionSimpleData closed = open, full = open;
  closed.enterSetting = int(EUnionEnter::Personal);
  full.memberNum = 10;
  const struct {
    const char *what, *own;
    UnionSimpleData data;
    const char* answer;
  } cases[] = {{"open", "", open, "7"},
               {"private: the server knows for whom", "", closed, "7"},
               {"full", "", full, "该联盟已满员，请加入其它联盟！"},
               {"he is in another one", "8", full, "您当前已拥有联盟"}};
  for (auto& one : cases) {
    // An empty id means he has no union. In the last case the card's union is full as well, so the
    // tip about his own union must win.
    User().SetUnion({one.own, *one.own ? "Northwind" : ""});
    card->SetData(one.data);
    told.clear();
    Press(card->joinBtn);
    EXPECT_EQ(told, std::vector<std::string>{one.answer}) << one.what;
  }
  // The listeners hold a reference to a local list and must be gone before it is.
  EventController::inst()->RemoveListeners(card);
  User().Clear();
}

}  // namespace
}  // namespace game
