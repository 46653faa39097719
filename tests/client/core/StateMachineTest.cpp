/*
 * Drives a StateMachine through states that write each entry, step and exit into one string, so
 * that a comparison of text checks the order of calls as well as their number.
 */
#include "client/core/StateMachine.h"

#include <gtest/gtest.h>

#include "engine/base/Text.h"

namespace game {
namespace {

struct Reason : StateInfo {
  explicit Reason(int r) : reason(r) {}
  int reason;
};

class CharacterStates : public testing::Test {
 protected:
  // Writes down its steps; `next` is the state that its entry switches to.
  struct State : StateBase {
    State(CharacterStates& t, int i, int n) : test(t), id(i), next(n) {}
    int getState() const override { return id; }
    void onEnter(const StateInfo* info) override {
      test.steps += Concat("in", id, " ");
      if (auto* reason = dynamic_cast<const Reason*>(info))
        test.steps += Concat("because", reason->reason, " ");
      // Switches from inside onEnter, while the machine's outer SetState is still running.
      if (next) test.machine.SetState(next);
    }
    void onUpdate() override { test.steps += Concat("step", id, " "); }
    void onExit() override { test.steps += Concat("out", id, " "); }
    CharacterStates& test;
    int id, next;
  };
  void Add(int id, int next = 0) { machine.AddState(std::make_shared<State>(*this, id, next)); }
  std::string Steps() { return std::exchange(steps, ""); }

  StateMachine machine;
  std::string steps;
};

TEST_F(CharacterStates, SwitchAndStep) {
  Add(1), Add(2);
  machine.OnUpdate();
  EXPECT_EQ(machine.GetCurState(), -1);
  Reason reason(7);
  machine.SetState(1, &reason);
  machine.SetState(2);
  // No state has the id 9, so nothing is written and 2 stays current; setting 2 again below does
  // leave and enter it.
  machine.SetState(9);
  machine.OnUpdate();
  machine.SetState(2);
  EXPECT_EQ(Steps(), "in1 because7 out1 in2 step2 out2 in2 ");
}

TEST_F(CharacterStates, MaySwitchOnWhileBeingEntered) {
  Add(1), Add(2, 3), Add(3);
  machine.SetState(2);
  EXPECT_EQ(Steps(), "in2 in3 ");
  machine.SetState(1);
  machine.SetState(2);
  // State 1 is left twice: it stays current until the entry of 2 returns, so the nested switch to
  // 3 leaves 1 again and 2 never gets an exit. The outer call must not put 2 over the 3
  // afterwards.
  EXPECT_EQ(Steps(), "out3 in1 out1 in2 out1 in3 ");
  EXPECT_EQ(machine.GetCurState(), 3);
  machine.SetState(1);
  EXPECT_EQ(Steps(), "out3 in1 ");
}

TEST_F(CharacterStates, TheFirstOfTwoWithOneIdStaysAndARemovedOneRunsOn) {
  Add(1), Add(1, 2), Add(2);
  machine.SetState(1);
  EXPECT_EQ(machine.GetCurState(), 1);
  machine.DelState(1);
  machine.OnUpdate();
  // The id is gone, so this does nothing; it doesn't even leave the state that still runs.
  machine.SetState(1);
  EXPECT_EQ(Steps(), "in1 step1 ");
}

}  // namespace
}  // namespace game
