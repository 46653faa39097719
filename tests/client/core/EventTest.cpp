/*
 * Checks the event bus: who is called, in which order, with which values, and what happens when
 * listeners change or end in the middle of a trigger. Tests register methods or lambdas, trigger
 * by name and compare the text a Hearer wrote down. The bus is a singleton shared by all of them,
 * so each test ends with a Cleanup.
 */
#include <gtest/gtest.h>

#include "engine/scene/Node.h"
#include "tests/client/core/CoreFixture.h"

namespace fixture {
namespace {

class EventBus : public testing::Test {
 protected:
  // Runs before the members are destroyed, so the bus lets go of its listeners while the hearer
  // still exists.
  ~EventBus() override { bus->Cleanup(); }
  // Empties the text as it reads it, so each check sees just what was heard since the last one.
  std::string Heard() { return std::exchange(hearer->heard, ""); }

  EventController* bus = EventController::inst();
  std::unique_ptr<Hearer> hearer{New<Hearer>()};
};

TEST_F(EventBus, CallsInOrderAndRemovesTheLastEqualOne) {
  bus->AddListener("A", hearer.get(), &Hearer::Plain);
  bus->AddListener("A", hearer.get(), [this] { hearer->heard += "code "; });
  bus->AddListener("A", hearer.get(), &Hearer::Plain);
  bus->TriggerEvent("A");
  // Of two equal listeners the later one goes, which is why "plain code " is left and not "code
  // plain ".
  EXPECT_EQ(Heard(), "plain code plain ");
  bus->RemoveListener("A", hearer.get(), &Hearer::Plain);
  bus->TriggerEvent("A");
  EXPECT_EQ(Heard(), "plain code ");
  // Names are compared exactly: a space at the end or a small letter makes another event.
  bus->TriggerEvent("A ");
  bus->TriggerEvent("a");
  EXPECT_EQ(Heard(), "");
}

TEST_F(EventBus, ForgetsANameWithItsLastListener) {
  ListenerId id = bus->AddListener("A", [] {});
  EXPECT_TRUE(bus->ContainsEvent("A"));
  bus->RemoveListener("A", id);
  EXPECT_FALSE(bus->ContainsEvent("A"));
  bus->AddListener("A", hearer.get(), &Hearer::Plain);
  // Destroying the owner removes its listeners, and with the last of them the name.
  hearer.reset();
  EXPECT_FALSE(bus->ContainsEvent("A"));
  bus->TriggerEvent("A");
}

TEST_F(EventBus, CallsOnlyWhomTheValuesFit) {
  bus->AddListener("long", hearer.get(), &Hearer::Long);
  // An int is not turned into an int64_t, and too few or too many values do not fit either. Such
  // calls pass silently.
  bus->TriggerEvent("long", 7);
  bus->TriggerEvent("long");
  bus->TriggerEvent("long", int64_t(7), 1);
  EXPECT_EQ(Heard(), "");
  bus->TriggerEvent("long", int64_t(7));
  EXPECT_EQ(Heard(), "long 7 ");

  bus->AddListener("text", hearer.get(), &Hearer::Text);
  // Text literals and lambdas are the exceptions: they reach listeners that take a std::string or
  // a std::function.
  bus->TriggerEvent("text", "so ", true);
  bus->TriggerEvent("text", std::string("so "), false);
  EXPECT_EQ(Heard(), "so true so false ");

  bus->AddListener("code", hearer.get(), [](const std::function<void()>& code) { code(); });
  bus->TriggerEvent("code", [this] { hearer->heard = "called"; });
  EXPECT_EQ(Heard(), "called");

  bus->TriggerEvent("code", Bind(hearer.get(), [this] { hearer->heard = "bound"; }));
  EXPECT_EQ(Heard(), "bound");
}

TEST_F(EventBus, ObjectsFitWhereABaseClassIsTaken) {
  bus->AddListener("award", hearer.get(), &Hearer::Reward);
  struct Other : Award {};
  auto award = std::make_shared<EquipAward>();
  award->id = 4;
  bus->TriggerEvent("award", award);
  // Other derives from Award too but is not delivered, so award 4 is the one that is heard.
  bus->TriggerEvent("award", std::make_shared<Other>());
  EXPECT_EQ(Heard(), "award 4 ");
  // The bus keeps no share of the object after the trigger.
  EXPECT_EQ(award.use_count(), 1);

  bus->AddListener("anybody", hearer.get(), &Hearer::Anybody);
  bus->TriggerEvent("anybody", hearer.get());
  // An empty Ref arrives as a null pointer; the listener is still called.
  bus->TriggerEvent("anybody", Ref<Node>());
  EXPECT_EQ(Heard(), "somebody nobody ");
}

TEST_F(EventBus, RefusesListenersOfAnotherShape) {
  EXPECT_TRUE(bus->AddListener("A", hearer.get(), &Hearer::Number));
  // The first listener fixes the values of a name. A different shape is refused with an id that
  // counts as false, even int64_t after int.
  EXPECT_FALSE(bus->AddListener("A", hearer.get(), &Hearer::Long));
  EXPECT_FALSE(bus->AddListener("A", hearer.get(), &Hearer::Plain));
  bus->TriggerEvent("A", 1);
  EXPECT_EQ(Heard(), "int 1 ");
}

TEST_F(EventBus, ScriptsTriggerAndListen) {
  bus->AddListener("text", hearer.get(), &Hearer::Text);
  bus->AddListener("long", hearer.get(), &Hearer::Long);
  bus->AddListener("anybody", hearer.get(), &Hearer::Anybody);
  // The script must stay open until after the last trigger, because that one calls a function
  // living in it. Swapped or missing values are skipped as in C++, and 1 << 40 shows that whole
  // numbers pass beyond 32 bits.
  Script::Open();
  Script::SetGlobal("hearer", ScriptValue(hearer.get()));
  Script::Run(R"(
    local bus = EventController.inst()
    bus:TriggerEvent_Lua2("text", "so ", true)
    bus:TriggerEvent_Lua2("text", true, "so ")
    bus:TriggerEvent_Lua1("text", "so ")
    bus:TriggerEvent_Lua1("long", 1 << 40)
    bus:TriggerEvent_Lua1("anybody", hearer)
    bus:AddListener(GameEventType.MoveSystemEvent.Leave, function() hearer.heard = hearer.heard .. "left" end)
  )",
              "test");
  bus->TriggerEvent("MoveSystemEvent_Leave");
  EXPECT_EQ(Heard(), "so true long 1099511627776 somebody left");
  Script::Close();
}

TEST_F(EventBus, ChangesDuringATriggerCountFromTheNextOn) {
  // Captured by reference, since the id is known only after the second listener is added.
  ListenerId last = 0;
  bus->AddListener("A", hearer.get(), [&] {
    hearer->heard += "first ";
    bus->RemoveListener("A", last);
    bus->AddListener("A", hearer.get(), &Hearer::Plain);
  });
  last = bus->AddListener("A", hearer.get(), [&] { hearer->heard += "last "; });
  bus->TriggerEvent("A");
  // A trigger works through the listeners it began with: the removed one is still called, the
  // added one not yet.
  EXPECT_EQ(Heard(), "first last ");
  bus->TriggerEvent("A");
  EXPECT_EQ(Heard(), "first plain ");

  bus->AddListener("B", hearer.get(), [&] { bus->Cleanup(); });
  bus->AddListener("B", hearer.get(), &Hearer::Plain);
  bus->TriggerEvent("B");
  // The Cleanup leaves the first round whole, so "plain " is heard once, and this second trigger
  // finds nobody.
  bus->TriggerEvent("B");
  EXPECT_EQ(Heard(), "plain ");
}

TEST_F(EventBus, AnOwnerThatEndsDuringATriggerIsNotCalled) {
  // This listener has no owner, so it survives the reset it performs. Unlike a removed listener,
  // one whose owner has ended is skipped in the same round, or a destroyed object would be called.
  bus->AddListener("A", [&] { hearer.reset(); });
  bus->AddListener("A", hearer.get(), &Hearer::Plain);
  bus->TriggerEvent("A");
  EXPECT_FALSE(hearer);
}

TEST_F(EventBus, AnExceptionComesOutOfTheTrigger) {
  bus->AddListener("A", [] { throw std::runtime_error("no"); });
  bus->AddListener("A", hearer.get(), &Hearer::Plain);
  EXPECT_THROW(bus->TriggerEvent("A"), std::runtime_error);
  // The exception ends the round, so listeners further on are not reached.
  EXPECT_EQ(Heard(), "");
}

TEST_F(EventBus, ASystemListensWhileItIsEntered) {
  hearer->OnEnter();
  bus->TriggerEvent("ENTERED");
  // "init " and not "too early " shows that isEnter is already set when OnInit runs.
  EXPECT_EQ(Heard(), "init plain ");
  hearer->OnExit();
  bus->TriggerEvent("ENTERED");
  // Leaving must drop the signal's listener as well as the one on the bus; otherwise entering
  // again would hear "store " twice.
  Hearer::store.Fire();
  EXPECT_EQ(Heard(), "");
  EXPECT_FALSE(hearer->isEnter);
  hearer->OnEnter();
  Hearer::store.Fire();
  EXPECT_EQ(Heard(), "init store ");
}

// The bus compares names exactly, so the space in the first text counts, and two constants with
// equal text are one event.
TEST(EventNames, SomeTextsDifferFromTheirConstants) {
  EXPECT_EQ(GameEventType::SHOWUI_TASKPANEL, "SHOWUI_TASKPANEL ");
  EXPECT_EQ(GameEventType::MoveSystemEvent::Leave, "MoveSystemEvent_Leave");
  EXPECT_EQ(GameEventType::ExploreEvent::ROLEADVENTUREBYSLOT_SHOWUI,
            GameEventType::RoleEvent::ROLEADVENTUREBYSLOT_SHOWUI);
}

}  // namespace
}  // namespace fixture
