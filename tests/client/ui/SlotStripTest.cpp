/*
 * Drags and refills a strip of slots and checks in which of its four places each slot lies. Groups
 * 0 to 3 count the places from right to left, and slots that find no place of their own pile up at
 * either end. Show changes which slots exist, Drag moves them as a finger would, and both wait for
 * the movement to end before anything is read.
 */
#include "client/ui/SlotStrip.h"

#include <gmock/gmock.h>

#include "client/core/GameTimer.h"

namespace game {
namespace {

using testing::ElementsAre;

// Places lie 120 apart, at 180, 60, -60 and -180; slots have their numbers from 1 on.
class SlotStripTest : public testing::Test {
 protected:
  SlotStripTest() {
    Node* node = BuildLayoutText(
        R"({"size": [500, 150], "OverrideScrollRect": {}, "SlotStrip": {"slotSR": "."}, "children": [
      {"name": "makeSlotSigns", "children": [{"name": "a", "at": [180, 0]}, {"name": "b", "at": [60, 0]},
                                             {"name": "c", "at": [-60, 0]}, {"name": "d", "at": [-180, 0]}]},
      {"name": "makeSlotListContent"},
      {"name": "makeSlotItemGO", "StripSlot": {}, "Button": {}, "children": [{"name": "animObj"}]}]})",
        "strip");
    strip = node->Get<SlotStrip>();
    strip->closeGap = [](const SlotStrip::Counts& left) { return left[0] - 1; };
  }
  ~SlotStripTest() override { World::Clear(); }

  // The order of ids becomes the order of the slots. Slots not named are dropped before the
  // positions are worked out, so that they take no place.
  void Show(std::vector<int> ids, ESlotAnimType type = ESlotAnimType::Normal) {
    for (int i = 0; i < int(ids.size()); ++i) {
      strip->GetSlot(ids[i])->slotIndex = i;
      strip->GetSlot(ids[i])->GetNode()->SetActive(true);
    }
    strip->KeepOnly(ids);
    strip->updateSlotsPos(type);
    Wait(0.5f);
  }
  // Splits the way into equal steps; a positive one moves the slots to the right, towards group 0.
  void Drag(float way, int steps = 10) {
    strip->slotSR->onBeginDragHandle.Fire({way / float(steps), 0});
    for (int i = 0; i < steps; ++i) strip->slotSR->onDragHandle.Fire({way / float(steps), 0});
    strip->slotSR->onEndDragHandle.Fire({});
    Wait(0.5f);
  }
  std::vector<int> Groups() const {
    return Each([](StripSlot* slot) { return slot->slotGroup; });
  }
  std::vector<int> Places() const {
    return Each([](StripSlot* slot) { return int(std::round(slot->GetNode()->Position().x)); });
  }
  template <class Code>
  std::vector<int> Each(Code code) const {
    std::vector<int> values;
    for (StripSlot* slot : strip->getCurWorkingSlots()) values.push_back(code(slot));
    return values;
  }
  static void Wait(float seconds) {
    for (; seconds > 0; seconds -= 0.02f) World::Frame(0.02);
  }
  SlotStrip* strip;
};

TEST_F(SlotStripTest, MoreThanFourLieInAPile) {
  Show({1, 2, 3});
  EXPECT_THAT(Places(), ElementsAre(180, 60, -60));
  Show({1, 2, 3, 4, 5, 6, 7});
  EXPECT_THAT(Groups(), ElementsAre(0, 1, 2, 3, 3, 3, 3));
  // Those in the pile are shifted by about 6.67 each: -186.67, -193.33 and -200, rounded here.
  // Only the front one, slot 4, can be pressed.
  EXPECT_THAT(Places(), ElementsAre(180, 60, -60, -180, -187, -193, -200));
  EXPECT_TRUE(strip->GetSlot(4)->getBtn()->interactable);
  EXPECT_FALSE(strip->GetSlot(5)->getBtn()->interactable);
  EXPECT_FLOAT_EQ(strip->GetSlot(5)->animObj->Scale().x, 0.7f);
}

TEST_F(SlotStripTest, AFingerMovesThemFromPileToPile) {
  Show({1, 2, 3, 4, 5, 6});
  struct Case {
    float way;
    std::vector<int> groups;
  };
  // The cases build on each other, each starting where the last drag ended. 48 of 120 falls back,
  // 72 goes on by one place, and 900 stops when the last pile is down to one slot.
  for (const Case& c : {Case{-300, {0, 1, 2, 3, 3, 3}},        // the first pile keeps its last one
                        Case{0.4f * 120, {0, 1, 2, 3, 3, 3}},  // not far enough
                        Case{0.6f * 120, {0, 0, 1, 2, 3, 3}}, Case{900, {0, 0, 0, 1, 2, 3}},
                        Case{-0.6f * 120, {0, 0, 1, 2, 3, 3}}}) {
    Drag(c.way);
    EXPECT_EQ(Groups(), c.groups) << "after a drag by " << c.way;
  }
  EXPECT_THAT(Places(), ElementsAre(187, 180, 60, -60, -180, -187));
}

TEST_F(SlotStripTest, ComesHomeByItself) {
  Show({1, 2, 3, 4, 5, 6, 7});
  for (float way : {120, 240, 360}) {
    Drag(way);
    // Called directly instead of waiting for the strip to do it. It has to undo one, two and three
    // places alike.
    strip->springbackMethod();
    Wait(2);
    EXPECT_THAT(Groups(), ElementsAre(0, 1, 2, 3, 3, 3, 3)) << "from " << way;
  }
}

TEST_F(SlotStripTest, TheOthersCloseTheGap) {
  Show({1, 2, 3, 4, 5, 6, 7});
  Drag(240);
  // The drag by two places gave groups 0 0 0 1 2 3 3. Slot 5 leaves group 2, so 4 and 3 each move
  // up one place, while 6 and 7 stay in their pile.
  Show({1, 2, 3, 4, 6, 7}, ESlotAnimType::MakeEnd);
  EXPECT_THAT(Groups(), ElementsAre(0, 0, 1, 2, 3, 3));
  Show({2, 7}, ESlotAnimType::MakeEnd);
  EXPECT_THAT(Places(), ElementsAre(180, 60));
  // Dropped slots must also leave the content node, not just be hidden.
  EXPECT_EQ(strip->makeSlotListContent->ChildCount(), 2);
}

}  // namespace
}  // namespace game
