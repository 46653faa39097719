#include <gmock/gmock.h>

#include "tests/client/ui/ScriptsFixture.h"
#include "tests/client/ui/ViewFixture.h"

namespace fixture {
namespace {

class WindowStackTest : public WindowsWithScripts {
 protected:
  WindowStackTest() {
    AddLayoutSource([](const std::string& address) -> std::optional<std::string> {
      if (address.rfind("Test", 0) != 0) return std::nullopt;
      return R"({"NoteComp": {}})";
    });
  }
  template <class View>
  View* Open() {
    View* view = GUIManager::OpenView<View>();
    World::Frame(0.02);
    return view;
  }
  static bool IsSeen(uiWindow* window) { return window->contentObject && window->contentObject->IsActive(); }
};

TEST_F(WindowStackTest, AWindowCoversTheOneBelowAndGivesItBack) {
  auto* first = Open<FirstView>();
  ASSERT_TRUE(first && IsSeen(first));
  auto* second = Open<SecondView>();
  EXPECT_TRUE(IsSeen(second));
  EXPECT_FALSE(IsSeen(first));
  EXPECT_TRUE(first->isShowing) << "covered, not closed";
  auto* box = Open<NoticeView>();
  EXPECT_TRUE(IsSeen(second) && IsSeen(box)) << "a pop-up covers nothing";
  EXPECT_GT(second->UIorder, first->UIorder);
  EXPECT_EQ(GUIManager::GetCurrWindowViewID(), "TestNotice");

  second->hide();
  EXPECT_TRUE(IsSeen(first));
  EXPECT_FALSE(GUIManager::Showing<SecondView>());
  EXPECT_EQ(GUIManager::allShowingView().size(), 2u);
  EXPECT_EQ(Open<SecondView>(), second) << "the same one comes back";
  GUIManager::CloseAllUI();
  EXPECT_TRUE(GUIManager::allShowingView().empty());
}

TEST_F(WindowStackTest, AnOpenWindowIsFilledAgainWhenTheScreenTurns) {
  auto* view = GUIManager::OpenView<NoticeView>([](NoticeView* notice) { notice->windowAnimTime += 1; });
  World::Frame(0.02);
  Ref<Node> upright = view->contentObject;
  SetScreenSize({1920, 1080});
  World::Frame(0.02);
  World::Frame(0.02);
  EXPECT_FALSE(upright);
  EXPECT_TRUE(IsSeen(view));
  EXPECT_EQ(view->windowAnimTime, 2);
}

TEST_F(WindowStackTest, AWindowMayCloseItselfWhileItOpens) {
  bool opened = false;
  GUIManager::OpenView<FirstView>([&](FirstView* view) {
    opened = view->isShowing;
    view->hide();
  });
  World::Frame(0.02);
  EXPECT_TRUE(opened);
  EXPECT_FALSE(GUIManager::Showing<FirstView>());
  EXPECT_EQ(GUIManager::CurrWindow(), nullptr);
}

}  // namespace
}  // namespace fixture
