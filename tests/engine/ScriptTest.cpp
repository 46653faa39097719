/*
 * Runs pieces of script against the reflected fixture classes and checks what scripts and C++ see
 * of each other. The fixture opens the script state before a test and closes it after; Get
 * evaluates an expression and converts its result, and Failure turns a script error into text.
 * Values cross over as globals, arguments and results, and as script functions that take the place
 * of virtual methods which C++ then calls. The fixture does not clear the World, so tests that
 * leave nodes or components there do it themselves.
 */
#include "engine/script/Script.h"

#include <gmock/gmock.h>

#include "engine/scene/World.h"
#include "engine/script/ScriptRoutine.h"
#include "engine/script/ScriptRules.h"
#include "tests/engine/ReflectFixture.h"

namespace fixture {
namespace {

using namespace engine;

class Scripts : public testing::Test {
 protected:
  Scripts() {
    Script::Open();
    Script::SetList(nullptr);  // that of another test
  }
  ~Scripts() override { Script::Close(); }
  template <class T>
  T Get(const std::string& code) {
    // The code has to be an expression, as it is put behind a return.
    auto value = Script::Run("return " + code, "test").As<T>();
    EXPECT_TRUE(value) << code;
    // A failed conversion is reported above and the test goes on with a default value.
    return value.value_or(T{});
  }
  std::string Failure(const std::string& code) {
    try {
      Script::Run(code, "test");
      return "none";
    } catch (const ScriptError& error) {
      // Other kinds of exception pass through and fail the test.
      return error.what();
    }
  }
};

TEST_F(Scripts, ReadAndWriteFieldsOfEveryKind) {
  // Shared with the script, so what the script writes shows up in this very object.
  auto ware = std::make_shared<Ware>();
  Script::SetGlobal("ware", ScriptValue(ware));
  Script::Run(R"(
    ware.name = "axe"
    ware.metal = Metal.kIron
    ware.price = 2.5
    ware.parts.lock = Part{id = 4, shapes = {{{1, 2}, {3, 4}}}}
    ware.parts.lock.shapes[1][2].x = 7
    ware.parts.lock.shapes[1]:Add(Vec2(5, 6))
    ware.parts.lock.shapes = {ware.parts.lock.shapes[1]}
    count = 0
    for name, part in pairs(ware.parts) do count = count + #part.shapes[1] end
  )",
              "test");
  EXPECT_EQ(ware->name, "axe");
  EXPECT_EQ(ware->metal, Metal::kIron);
  EXPECT_EQ(ware->price, 2.5f);
  // Lists count from 1 in scripts, so shapes[1][2] is the second point of the first row: (3, 4)
  // becomes (7, 4), then (5, 6) is added. The last assignment builds the new list from a row of
  // the old one, which has to survive that.
  EXPECT_EQ(ware->parts["lock"].shapes[0], (std::vector<Vec2>{{1, 2}, {7, 4}, {5, 6}}));
  EXPECT_EQ(Get<int>("count"), 3);
  EXPECT_EQ(Get<int>("Ware.kCode"), 11134);
  EXPECT_EQ(Get<std::string>("Ware.kTable"), "ware");
}

TEST_F(Scripts, CallsWithOverloadsAndOutputs) {
  Script::Run(R"(
    shop = Shop()
    byNumber, byName, byBoth = shop:Price(4), shop:Price("abc"), shop:Price("abc", 2)
    even, half, text = Ware():Split(9, 0, "of ")
    -- Surplus arguments are dropped, but count where operations share a name.
    surplus = {shop:Price(4, "more", {}), shop:Price("abc", 2, nil, 5), shop:Total("x"), Shop.Count(1, 2)}
  )",
              "test");
  // 4 * 2 = 8, 3 * 1 = 3, 3 * 2 = 6 and 9 / 2 = 4. Split's outputs follow its result as further
  // return values, though the call still passes something in their places.
  EXPECT_EQ(Get<std::vector<int>>("{byNumber, byName, byBoth, half}"), (std::vector<int>{8, 3, 6, 4}));
  // No form of Price takes three or four arguments, so the extra ones fall away and the first ones
  // choose the form: 4 * 2 and 3 * 2.
  EXPECT_EQ(Get<std::vector<int>>("surplus"), (std::vector<int>{8, 6, 21, 3}));
  EXPECT_FALSE(Get<bool>("even"));
  EXPECT_EQ(Get<std::string>("text"), "of none");
  EXPECT_EQ(Get<int>("Shop.Rows()[2].id"), 7) << "a list of rows";
}

TEST_F(Scripts, ReplaceOperationsThatCodeCalls) {
  std::unique_ptr<Shop> shop(New<Shop>());
  Script::Run(
      "Replace(Shop, 'Price', function(self, base) return Original(self, 'Price', base) + self.bonus_ end)",
      "test");
  // The original gives 20 and the script adds the bonus for 21; Total then adds the bonus once
  // more.
  EXPECT_EQ(shop->Total(), 22);
  Script::Run("Replace(Shop, 'Price', nil)", "test");
  EXPECT_EQ(shop->Total(), 21);

  // What a class inherits is replaced for its own objects alone.
  std::unique_ptr<Shop> inherits(New<Bakery>());
  Script::Run("Replace(Bakery, 'Total', function(self) return Original(self, 'Total') + 100 end)", "test");
  // 10 * 3 + 1 = 31 from the body that Bakery inherits, plus 100.
  EXPECT_EQ(inherits->Total(), 131);
  EXPECT_EQ(shop->Total(), 21);
  Script::Run("Replace(Shop, 'Total', function() return 1 end)", "test");
  // Original runs the C++ body and not the replacement set on Shop, which would make this 101.
  EXPECT_EQ(inherits->Total(), 131);
  EXPECT_EQ(shop->Total(), 1);
  Script::Run("Replace(Bakery, 'Total', nil)", "test");
  // Without a replacement of its own, Bakery falls back to the one set on Shop.
  EXPECT_EQ(inherits->Total(), 1);
  Script::Run("Replace(Shop, 'Total', nil)", "test");

  Script::Run("Replace(Bakery, '.ctor', function(self) self:Earn(5) end)", "test");
  std::unique_ptr<Bakery> bakery(New<Bakery>());
  // The constructor's replacement raises the bonus from 1 to 6, so the total is 30 + 6.
  EXPECT_EQ(bakery->Total(), 36);
  // The name is an output, so what the function returns is written back to the caller's string.
  Script::Run("Replace(Bakery, 'Rename', function(self, name) return name .. '?' end)", "test");
  std::string name = "oven";
  bakery->Rename(name);
  EXPECT_EQ(name, "oven?");
  Script::Run("Replace(Shop, 'Greet', function() end)", "test");
  EXPECT_EQ(bakery->Greet("you"), "") << "nothing to say";
}

TEST_F(Scripts, ReadPropertiesLikeFields) {
  Script::Run("shop = Bakery(); shop.bonus_ = 2", "test");
  // These run in order and build on each other: the fourth sets a replacement that the fifth takes
  // off. Replace itself yields nothing true, so the comparison behind the or decides.
  const char* cases[] = {
      "shop.Worth == 200",  // inherited
      "shop.First.id == 4 and Shop.First.id == 4",
      "Original(shop, 'Worth') == 200",
      "Replace(Shop, 'Worth', function(self) return self.bonus_ end) or shop.Worth == 2",
      "Replace(Shop, 'Worth', nil) or shop.Worth == 200",
  };
  for (const char* code : cases) EXPECT_TRUE(Get<bool>(code)) << code;
  // Worth is a method without a setter, so writing to it is refused as if there were no such
  // field.
  EXPECT_THAT(Failure("shop.Worth = 3"), testing::HasSubstr("no field Worth"));
}

TEST_F(Scripts, NameWhatIsWrongAndWhere) {
  struct {
    const char* code;
    const char* message;
  } cases[] = {
      {"\n\nlocal a = nil; a.b = 1", "test:3: attempt to index a nil value"},
      {"Shop():Prise(1)", "test:1: Shop has no Prise"},
      {"Vec2(1, 2).x = 'wide'", "test:1: Vec2.x wants a number, has wide"},
      {"Part().id = 1 << 40", "Part.id wants a whole number of 32 bits, has 1099511627776"},
      {"Ware().Split(1)", "call it with ':'"},
      {"Node.Create({})", "Create: argument 1 wants a text"},
      {"Part().shapes:Sort()", "a list has no Sort"},
      {"for _ in Part().shapes do end", "a list is no function"},
      {"require('nothing.here')", "no script 'nothing.here'"},
      {"error('stop')", "stack traceback"},
  };
  for (auto& one : cases) EXPECT_THAT(Failure(one.code), testing::HasSubstr(one.message)) << one.code;
  // The assertion raises an error if one of these names can be reached, so "none" means that
  // scripts find none of them.
  EXPECT_EQ(
      Failure("assert(not io and not os and not load and not package.loadlib and not package.searchpath)"),
      "none");
}

// What is handed over is right, or the script is told what is wrong with it.
TEST_F(Scripts, HandOverWhatOperationsNeed) {
  std::unique_ptr<Stall> stall(New<Stall>());
  const Part part{7};
  Sign sign;
  sign.text = "open";
  // Handed over as a Ref, so the script does not own the stall; the unique_ptr above keeps it.
  Script::SetGlobal("stall", ScriptValue(Ref<Stall>(stall.get())));
  // Lets IsFree take nil, while other operations refuse it. Both rules are static and have to be
  // unset at the end, or they would reach into later tests.
  ScriptRules::takesNone = [](const TypeInfo&, std::string_view name) { return name == "IsFree"; };
  ScriptRules::forRecords = InfoOf<ForRecords>();
  struct {
    const char *code, *said;
  } cases[] = {
      // Objects have to be there, unless they may be missing.
      {"stall:Sell()", "Sell: argument 1 wants Part"},
      {"stall:Sell(nil)", "Sell: argument 1 wants Part, has nil"},
      {"stall:Keep(nil)", "Keep: argument 1 wants Part"},
      {"stall:Keep(Part(3), nil)", "3"},
      {"stall:IsFree(nil)", "true"},
      {"stall:IsFree(gone)", "IsFree: argument 1 wants Part, has Node (gone)"},
      // Nil is an empty text, and an empty list.
      {"stall:Write(nil, nil)", "0"},
      // Surplus is dropped only where no form takes as much.
      {"Shop():Price(4, 'more', 5)", "8"},
      {"Shop():Price(4, 5)", "argument 1 wants a text, has 4"},
      {"Shop():Price('abc', nil)", "3"},
      // An operation of the class, and one of its objects.
      {"Stall.Close(2) + stall:Close()", "102"},
      // One of the class, asked of an object.
      {"Ware():Copy({Ware{name = 'axe'}}, 0).name", "axe"},
      {"Part(4):Sum(Part(3))", "7"},
      {"stall:Open(Ware)", "Ware"},
      {"stall:Open('Ware')", "Open: argument 1 wants a class"},
      {"(function() local list = {3, 1, 2} stall:Sort(list) return table.concat(list) end)()", "123"},
      {"Part(4):Twice()", "8"},
      {"Part(4):Thrice()", "Part has no Thrice"},
  };
  // Leaves a global that refers to a destroyed node. One of the cases needs it, so this has to run
  // before the loop.
  Script::Run("local old = Node.Create('old'); gone = old; old:DestroyNow()", "test");
  for (auto& one : cases) {
    // Result and error both end up as text: the call's value is stored in a global, which is read
    // if no error was raised.
    std::string said = Failure(std::string("said = tostring(") + one.code + ")");
    if (said == "none") said = Get<std::string>("said");
    EXPECT_THAT(said, testing::HasSubstr(one.said)) << one.code;
  }

  // Who takes an operation's place is handed the things themselves, and hands them on as they came.
  Script::Run(R"(
    for _, name in ipairs{'Sell', 'Lacks', 'Read', 'Weigh', 'Keep'} do
      Replace(Stall, name, function(self, ...) kept = ... return Original(self, name, ...) end)
    end)",
              "test");
  EXPECT_EQ(stall->Sell(&part), 7);
  EXPECT_EQ(Get<int>("kept.id"), 7) << "a row stays";
  // A script's own nil would be refused here, as the rule names IsFree alone. Original accepts the
  // null because C++ passed it in.
  EXPECT_TRUE(stall->Lacks(nullptr)) << "none goes on as it came";
  // Sign cannot be copied, so the script has to be handed the object itself.
  EXPECT_EQ(stall->Read(sign), "open");
  // The script sees a number either way, so Original has to go by the form that C++ called, not by
  // the value.
  EXPECT_EQ(stall->Weigh(Metal::kGold), "metal");
  EXPECT_EQ(stall->Weigh(3), "number");
  EXPECT_EQ(stall->Keep(std::make_shared<Part>(part)), 7);
  ScriptRules::takesNone = nullptr;
  ScriptRules::forRecords = nullptr;
}

TEST_F(Scripts, ObjectsAreTheSameUntilTheyAreGone) {
  Script::Run("lamp = Node.Create('lamp'); shade = Node.Create('shade', lamp)", "test");
  EXPECT_TRUE(Get<bool>("shade:Parent() == lamp and lamp:Find('shade') == shade and not IsNull(lamp)"));
  EXPECT_EQ(Get<Ref<Node>>("lamp").Get(), World::SceneRoot()->Child(0));
  // The list of children is taken before the lamp goes and takes its child along. It keeps its
  // length of 1, but the entry reads as nil.
  Script::Run("parts = lamp:Children(); lamp:DestroyNow()", "test");
  EXPECT_TRUE(Get<bool>("IsNull(lamp) and IsNull(shade) and IsNull(nil)"));
  EXPECT_TRUE(Get<bool>("#parts == 1 and parts[1] == nil"));
  EXPECT_THAT(Failure("lamp:SetName('x')"), testing::HasSubstr("gone"));
  World::Clear();
}

TEST_F(Scripts, CallbacksAndEnvironments) {
  auto twice = Script::Run("return function(text, n) return text:rep(n) end", "test")
                   .As<std::function<std::string(const std::string&, int)>>();
  ASSERT_TRUE(twice);
  EXPECT_EQ((*twice)("ab", 2), "abab");

  ScriptValue environment = Script::NewEnvironment(ScriptValue(7));
  Script::Run("function awake(a, b, c) return tostring(a) .. tostring(b) .. c + self end", "test",
              environment);
  // The environment's value 7 is self, so the call gives "1", "nil" and 3 + 7 = 10. The sum binds
  // more tightly than the joining of texts.
  EXPECT_EQ(environment.Get("awake").Call({ScriptValue(1), {}, ScriptValue(3)}).As<std::string>(), "1nil10");
  // The function was defined in the environment and must not leak into the globals.
  EXPECT_TRUE(Script::Global("awake").IsNil());

  // A callback that outlives the scripts does nothing.
  Script::Close();
  EXPECT_EQ((*twice)("ab", 2), "");
  // Opens the scripts again, so that the fixture's destructor has something to close.
  Script::Open();
}

TEST_F(Scripts, HearSignalsUntilTheyLeave) {
  Script::Run("ware = Ware(); heard = 0; id = ware.sold:Add(function(count) heard = heard + count end)",
              "test");
  // The plain pointer outlives the temporary shared_ptr because the script's global ware still
  // holds the record.
  auto* ware = Script::Global("ware").As<std::shared_ptr<Ware>>().value().get();
  ware->sold.Fire(2);
  Script::Run("ware.sold:Remove(id)", "test");
  ware->sold.Fire(4);
  EXPECT_EQ(Get<int>("heard"), 2);
  EXPECT_THAT(Failure("ware.sold:Add(nil)"), testing::HasSubstr("a function"));
}

TEST_F(Scripts, StartRoutinesThatTheyAreHanded) {
  int steps = 0;
  auto count = [](int* steps) -> Routine {
    // Counts before it waits, so a start adds one at once and each later frame adds another.
    for (;; co_await NextFrame()) ++*steps;
  };
  World::SceneRoot()->Add<Component>();
  Script::SetGlobal("count", ScriptValue(std::make_shared<Routine>(count(&steps))));
  Script::SetGlobal("owner", ScriptValue(Ref<Component>(World::SceneRoot()->Get<Component>())));
  Script::Run("ScriptRoutine.Start(owner, count); ScriptRoutine.Start(owner, count)", "test");
  World::Frame(0.02);
  // One from the first start and one from the frame. Starting the same routine a second time adds
  // nothing.
  EXPECT_EQ(steps, 2);
  // Belongs before the end of the test: the routine has no end of its own and holds the address of
  // the local steps.
  World::Clear();
}

TEST_F(Scripts, ModulesComeFromTheLoaderOnce) {
  int loads = 0;
  Script::SetLoader([&](const std::string& module) -> std::optional<std::string> {
    // Returning nullopt tells the scripts that there is no such module.
    if (module != "shop/prices") return std::nullopt;
    ++loads;
    return "return {axe = 30}";
  });
  // 30 + 30, where the second require takes the table kept from the first instead of asking the
  // loader again.
  EXPECT_EQ(Get<int>("require('shop/prices').axe + require('shop/prices').axe"), 60);
  EXPECT_EQ(loads, 1);
  // The loader refers to the local loads, so it has to go before the test returns.
  Script::SetLoader(nullptr);
}

}  // namespace
}  // namespace fixture
