/*
 * Opens, covers, closes and turns windows through GUIManager and checks which of them can be seen.
 * A window switches off the nodes of the windows below it, which still count as showing, and gives
 * them back when it closes, while a pop-up leaves them visible. Layouts come from the text in this
 * fixture and arrive with a frame, so Open asks for a view and then steps one. A closed view is
 * used again, and its layout is rebuilt only when the screen or the language calls for another.
 */
#include <gmock/gmock.h>

#include "client/config/LanguageConfig.h"
#include "client/example/ExampleSystem.h"
#include "tests/client/ui/ScriptsFixture.h"
#include "tests/client/ui/ViewFixture.h"

namespace fixture {
namespace {

class WindowStackTest : public WindowsWithScripts {
 protected:
  WindowStackTest() {
    // Addresses that end in L are the forms for a screen that lies. Only TestBook has one, so the
    // others get nullopt and keep their single layout. missing_ is checked first, so that a test
    // can take away any of them.
    AddLayoutSource([](const std::string& address) -> std::optional<std::string> {
      if (address == missing_) return std::nullopt;
      if (address == "TestBook")
        return Concat(
            kBook,
            R"(, "ScrollView": {"content": "content"}, "children": [{"name": "content", "size": [100, 1000]}]}]})");
      if (address == "TestBookL")
        return Concat(
            kBook,
            R"(, "ScrollView": {"content": "content", "horizontal": true, "vertical": false}, "children": [{"name": "content", "size": [900, 100]}]}]})");
      if (address == "NoteUI") return kNoteLayout;
      if (!address.starts_with("Test") || address.back() == 'L') return std::nullopt;
      if (address == "TestOffer")
        return R"({"NoteComp": {}, "children": [{"name": "CoverBG", "Image": {}}]})";
      // TestSecond only points to TestPart, which gets the plain layout from this same line. It
      // therefore fails to load when either of the two is missing.
      return address == "TestSecond" ? R"({"use": "TestPart"})" : R"({"NoteComp": {}})";
    });
  }
  // Left open in the middle of the list node: the source above adds a ScrollView for one direction
  // and closes the brackets. Changes here must keep both endings valid.
  static constexpr const char* kBook = R"({"BookComp": {}, "children": [
    {"name": "titleTxt", "Text": {}}, {"name": "input", "InputField": {}},
    {"name": "tabs", "ToggleGroup": {}, "children": [{"name": "a", "Toggle": {}}, {"name": "b", "Toggle": {}}]},
    {"name": "list", "size": [100, 100])";
  // Swaps width and height. The second frame gives a layout that was asked for during the first
  // one time to arrive.
  static void Turn() {
    Vec2 size = ScreenSize();
    SetScreenSize({size.y, size.x});
    World::Frame(0.02);
    World::Frame(0.02);
  }
  // Returns the view even when its layout could not be read, so a caller has to check IsSeen. The
  // pointer belongs to GUIManager.
  template <class View>
  View* Open() {
    View* view = GUIManager::OpenView<View>();
    World::Frame(0.02);
    return view;
  }
  // Asks more than isShowing, which stays true for a covered window. A view that has no layout
  // counts as not seen.
  static bool IsSeen(uiWindow* window) { return window->contentObject && window->contentObject->IsActive(); }
  static inline std::string missing_;  // a layout that cannot be read now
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

  // The window is closed from under the pop-up. What it covered must come back even though it was
  // not on top.
  second->hide();
  EXPECT_TRUE(IsSeen(first));
  EXPECT_FALSE(GUIManager::Showing<SecondView>());
  EXPECT_EQ(GUIManager::allShowingView().size(), 2u);
  EXPECT_EQ(Open<SecondView>(), second) << "the same one comes back";
  GUIManager::CloseAllUI();
  EXPECT_TRUE(GUIManager::allShowingView().empty());
}

TEST_F(WindowStackTest, AWindowThatOpensOutOfAPopUpIsSeen) {
  auto* box = Open<NoticeView>();
  auto* window = Open<FirstView>();
  EXPECT_TRUE(IsSeen(window) && !IsSeen(box));
  int filled = 0;
  GUIManager::RefillView<NoticeView>([&](NoticeView*) { ++filled; });
  World::Frame(0.02);
  EXPECT_TRUE(IsSeen(box) && filled == 1) << "asked for again, above the window";
  // Opening a window that is already open lifts it to the top, so it covers the pop-up again until
  // it is hidden.
  Open<FirstView>();
  window->hide();
  EXPECT_TRUE(IsSeen(box));
}

TEST_F(WindowStackTest, ScreensBelowHearThatTheyAreCovered) {
  auto* ground = Open<GroundView>();
  Open<NoticeView>();
  EXPECT_TRUE(IsSeen(ground));
  auto* first = Open<FirstView>();
  EXPECT_FALSE(IsSeen(ground));
  // Opened again, the screen moves above the window, so closing that window later changes nothing
  // for it.
  Open<GroundView>();
  EXPECT_TRUE(IsSeen(ground)) << "opened again, above the other";
  first->hide();
  EXPECT_TRUE(IsSeen(ground));
  Open<FirstView>();
  GUIManager::CloseAllUI();
  EXPECT_TRUE(IsSeen(ground)) << "there is no way on without it";
  EXPECT_EQ(GUIManager::allShowingView().size(), 1u);
}

TEST_F(WindowStackTest, WhatATapBesideItClosesStaysOnNoScreen) {
  auto* ground = Open<GroundView>();
  // OfferView has the same ShowType as the screen, and the CoverBG in its layout sets it apart.
  // Both ways of leaving must close it and keep the screen.
  for (auto leave : {&GUIManager::CloseAllUI, &GUIManager::BackMainView}) {
    auto* offer = Open<OfferView>();
    EXPECT_TRUE(IsSeen(ground) && IsSeen(offer));
    leave();
    EXPECT_TRUE(IsSeen(ground));
    EXPECT_FALSE(IsSeen(offer));
  }
}

TEST_F(WindowStackTest, WindowsGoOnInTheirOrderWhenTheScreenTurns) {
  int filled = 0;
  auto* first = GUIManager::OpenView<FirstView>([&](FirstView*) { ++filled; });
  World::Frame(0.02);
  auto* second = Open<SecondView>();
  auto* third = Open<ThirdView>();
  Ref<Node> layout = first->contentObject;
  Turn();
  EXPECT_TRUE(IsSeen(third));
  EXPECT_FALSE(IsSeen(first) || IsSeen(second));
  // The Ref would be empty had the layout been destroyed. As it is kept, the callback of the
  // opener does not run again either.
  EXPECT_EQ(first->contentObject, layout) << "one layout serves both ways";
  EXPECT_EQ(filled, 1);
  third->hide();
  EXPECT_TRUE(IsSeen(second));
  EXPECT_FALSE(IsSeen(first));
}

TEST_F(WindowStackTest, AnotherLayoutShowsWhatTheWindowWasShowing) {
  int filled = 0;
  auto* book = GUIManager::OpenView<BookView>([&](BookView*) { ++filled; });
  World::Frame(0.02);
  auto choose = [&] {
    book->contentPane->tabs->Select(1);
    // A quarter of the way along in both directions. The vertical position counts from the end, so
    // isChosen turns 0.75 into 1 - 0.75 = 0.25 and can compare either form.
    book->contentPane->list->SetPosition({0.25f, 0.75f});
    book->contentPane->input->SetValue("Ida");
  };
  auto isChosen = [&] {
    ScrollView& list = *book->contentPane->list;
    return book->contentPane->tabs->Selected() == 1 && book->contentPane->input->Value() == "Ida" &&
           std::abs((list.vertical ? 1 - list.Position().y : list.Position().x) - 0.25f) < 0.01f;
  };
  choose();
  Turn();
  EXPECT_TRUE(isChosen());
  EXPECT_FALSE(book->contentPane->list->vertical);
  // The page is still 0, so ShowAgain returns false and the callback given to OpenView fills the
  // new layout.
  EXPECT_EQ(filled, 2) << "only its opener knows what it shows";

  // With a page above 0 ShowAgain opens that page itself, so filled stays at 2. This also sets
  // borrowed again, which beforeDispose cleared along with the old layout.
  book->Open(7);
  auto* above = Open<FirstView>();
  Turn();
  EXPECT_EQ(filled, 2);
  EXPECT_EQ(book->contentPane->titleTxt->text, "7");
  EXPECT_TRUE(book->borrowed && isChosen());
  EXPECT_FALSE(IsSeen(book));
  above->hide();
  EXPECT_TRUE(IsSeen(book));

  // One that is closed meanwhile comes in the right form.
  book->hide();
  EXPECT_TRUE(book->contentPane->list->vertical);
  // The book is closed during this turn and keeps its upright layout. The right one is fetched
  // when it is opened again.
  Turn();
  Open<BookView>();
  EXPECT_TRUE(IsSeen(book));
  EXPECT_FALSE(book->contentPane->list->vertical);
}

TEST_F(WindowStackTest, AClosedWindowSpeaksTheNewLanguage) {
  LanguageType& language = LanguageConfigManager::inst()->curType;
  // curType is shared by all tests and has to be put back. Only EXPECTs follow, which do not leave
  // the test when they fail, so the last line is reached.
  LanguageType before = language;
  auto* book = Open<BookView>();
  book->contentPane->input->SetValue("Ida");
  book->hide();
  EXPECT_EQ(Open<BookView>()->contentPane->input->Value(), "Ida") << "it waited as it was";
  book->hide();
  language = LanguageType::KOREAN;
  EXPECT_EQ(Open<BookView>()->contentPane->input->Value(), "");
  language = before;
}

TEST_F(WindowStackTest, AWindowMayCloseItselfWhileItOpens) {
  bool opened = false;
  GUIManager::OpenView<FirstView>([&](FirstView* view) {
    // isShowing is already true inside the callback, so the hide has something to close and must
    // leave neither a showing view nor a current window.
    opened = view->isShowing;
    view->hide();
  });
  World::Frame(0.02);
  EXPECT_TRUE(opened);
  EXPECT_FALSE(GUIManager::Showing<FirstView>());
  EXPECT_EQ(GUIManager::CurrWindow(), nullptr);
}

TEST_F(WindowStackTest, AWindowWithoutALayoutIsInNobodysWay) {
  auto lose = [](const std::string& missing) {
    missing_ = missing;
    // Layouts that were read before are remembered, so without this SecondView would still find
    // its own.
    ForgetLayouts();
  };
  auto* first = Open<FirstView>();
  for (const char* missing : {"TestSecond", "TestPart"}) {
    lose(missing);
    Open<SecondView>();
    // Closing a pop-up makes the manager look for the window below, which must be first and not
    // the one that failed to load.
    Open<NoticeView>()->hide();
    EXPECT_TRUE(IsSeen(first)) << missing;
    EXPECT_EQ(GUIManager::CurrWindow(), first) << missing;
  }
  lose("");
  EXPECT_TRUE(IsSeen(Open<SecondView>())) << "it can be read again";
}

TEST_F(WindowStackTest, AWindowOnItsWayOutIsClosed) {
  auto* note = Open<NoteView>();
  ASSERT_TRUE(GUIManager::Showing<NoteView>());
  note->leaves = 0.2f;
  note->hide();
  // The tween of 0.2 s has only begun, so the node is still visible, but the manager already
  // counts the view as closed.
  EXPECT_TRUE(IsSeen(note));
  EXPECT_FALSE(GUIManager::Showing<NoteView>());
}

TEST_F(WindowStackTest, TheOldWayShowsWhatTheStackHolds) {
  auto system = Make<ExampleSystem>();
  system->ShowExamplePanel();
  World::Frame(0.02);
  EXPECT_FALSE(GUIManager::Showing<ExampleView>()) << "nobody has made it known";
  auto* view = Open<ExampleView>();
  EXPECT_TRUE(IsSeen(view));
  view->hide();
  World::Frame(0.02);
  // The view has been opened through GUIManager once, so the call that did nothing before now
  // brings back that same view.
  system->ShowExamplePanel();
  World::Frame(0.02);
  EXPECT_TRUE(IsSeen(view));
}

}  // namespace
}  // namespace fixture
