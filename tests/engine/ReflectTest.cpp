/*
 * Checks the type information of the fixture classes: lookup by name, fields and constants behind
 * untyped pointers, calls through arrays of addresses, signals, and virtual methods whose bodies
 * are swapped at run time. For the swapping, the Reflect fixture points the global RunReplacement
 * at a lambda that logs the call and runs the code found in the method's slot. Slots and hook are
 * shared by the whole process, so the fixture's destructor empties the slots it filled and puts
 * the former hook back. The last test runs the generator script on a faulty header and reads its
 * messages.
 */
#include "tests/engine/ReflectFixture.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "engine/base/Files.h"
#include "tests/Scratch.h"

namespace fixture {

using namespace engine;

// Returns three things at once: 9 gives half = 4, the name appended to text, and false because 9
// is odd.
bool Ware::Split(int total, int& half, std::string& text) const {
  half = total / 2;
  text += name;
  return total % 2 == 0;
}

namespace {

// Stands for the script layer: a replacement is any C++ code.
using Code = std::function<void(void* object, void** arguments, void* result)>;

class Reflect : public testing::Test {
 protected:
  Reflect() {
    RunReplacement = [](const ScriptSlot& slot, const MethodInfo& method, void* object, void** arguments,
                        void* result) {
      // The slot's function is really the address of a Code object, stored by Replace. Both casts
      // have to name the same type, or the call goes astray.
      calls.push_back(std::string(slot.owner()->name) + "." + method.name);
      (*reinterpret_cast<Code*>(slot.function))(object, arguments, result);
    };
    calls.clear();
  }
  // The slots outlast the test but the Code objects die with codes_, so the slots are emptied
  // before the members are destroyed.
  ~Reflect() override {
    for (ScriptSlot* slot : filled_) slot->function = nullptr;
    RunReplacement = before_;
  }
  void Replace(ScriptSlot* slot, Code code) {
    ASSERT_TRUE(slot);
    // Each Code gets its own place on the heap, so the address in the slot holds while codes_
    // grows.
    codes_.push_back(std::make_unique<Code>(std::move(code)));
    slot->function = reinterpret_cast<ScriptFunction*>(codes_.back().get());
    filled_.push_back(slot);
  }
  static ScriptSlot* SlotOf(const char* type, const char* method) {
    return FindType(type)->FindMethod(method)->slot;
  }

  // Static, so that the hook can write to it without capturing the fixture.
  static inline std::vector<std::string> calls;

 private:
  std::vector<std::unique_ptr<Code>> codes_;
  std::vector<ScriptSlot*> filled_;
  // Initialised before the constructor's body sets the new hook, and therefore holds the former
  // one.
  decltype(RunReplacement) before_ = RunReplacement;
};

TEST_F(Reflect, FindsTypesByNameAndObjectsByClass) {
  EXPECT_EQ(FindType("Ware"), FindType("fixture::Ware"));
  EXPECT_EQ(FindType("Ware"), InfoOf<Ware>());
  EXPECT_EQ(FindType("Warehouse"), nullptr);
  // Local has no type information of its own, so looking up its object has to arrive at the
  // nearest known base, Bakery.
  struct Local : Bakery {};
  Local local;
  std::unique_ptr<Shop> made(New<Bakery>());
  EXPECT_EQ(TypeOfObject(&local), InfoOf<Bakery>());
  EXPECT_EQ(TypeOfObject(made.get()), InfoOf<Bakery>());
  EXPECT_TRUE(InfoOf<Bakery>()->Is(InfoOf<Shop>()));
  EXPECT_FALSE(InfoOf<Shop>()->Is(InfoOf<Bakery>()));
}

TEST_F(Reflect, ReadsFieldsOfEveryKind) {
  Ware ware;
  const TypeInfo* info = InfoOf<Ware>();
  EXPECT_EQ(info->FindField("unknown"), nullptr);
  EXPECT_EQ(info->FindField("token")->marks, kSecret);
  EXPECT_EQ(info->FindField("metal")->type->info()->FindConstant("kGold")->number, int64_t(ware.metal));

  // {"lock": {id: 4, shapes: [[(1, 2)]]}}, built without naming a C++ type.
  const FieldInfo* parts = info->FindField("parts");
  std::string key = "lock";
  // The map is still empty, so slot has to make the entry for the key before it can return the
  // address of the value.
  void* part = parts->type->slot(parts->In(&ware), &key);
  const TypeInfo* partInfo = parts->type->element->info();
  *static_cast<int*>(partInfo->FindField("id")->In(part)) = 4;
  const FieldInfo* shapes = partInfo->FindField("shapes");
  // Appending to the outer list yields the address of a new, empty row; the element type of that
  // list then appends a point to the row.
  void* row = shapes->type->append(shapes->In(part));
  void* point = shapes->type->element->append(row);
  *static_cast<float*>(shapes->type->element->element->info()->FindField("y")->In(point)) = 2;
  EXPECT_EQ(ware.parts["lock"].id, 4);
  // Only y was written, so x keeps its 0.
  EXPECT_EQ(ware.parts["lock"].shapes, (std::vector<std::vector<Vec2>>{{{0, 2}}}));
}

TEST_F(Reflect, FindsMembersOfAllBasesAtTheirPlace) {
  Ware ware;
  const TypeInfo* info = InfoOf<Ware>();
  EXPECT_EQ(info->base(), InfoOf<Wide>());
  const void* places[] = {&ware.width, &ware.name, &ware.serial, &ware.token};
  const char* names[] = {"width", "name", "serial", "token"};
  for (int i = 0; i < 4; ++i) {
    // FindField moves this pointer to the part of the object that holds the field, so it starts
    // again from the whole object in each round.
    void* at = &ware;
    const FieldInfo* field = info->FindField(names[i], &at);
    ASSERT_TRUE(field) << names[i];
    EXPECT_EQ(field->In(at), places[i]) << names[i];
  }
  void* at = &ware;
  int64_t width = 0;
  // Wide does not lie at the start of a Ware, so the call needs the moved pointer. Width takes no
  // arguments, hence the null array.
  info->FindMethod("Width", &at)->call(at, nullptr, &width, false);
  EXPECT_EQ(width, 5);
}

TEST_F(Reflect, KnowsConstants) {
  const ConstantInfo* code = InfoOf<Ware>()->FindConstant("kCode");
  EXPECT_EQ(*static_cast<const int*>(code->value), 11134);
  // An integral constant can be read in two ways: through the address of its value, or as a number
  // that needs no knowledge of its type.
  EXPECT_EQ(code->number, 11134);
  EXPECT_STREQ(InfoOf<Ware>()->FindConstant("kTable")->text, "ware");
}

TEST_F(Reflect, CallsWithOutputs) {
  Ware ware;
  const MethodInfo* split = InfoOf<Ware>()->FindMethod("Split");
  int total = 9, half = 0;
  std::string text = "of ";
  bool even = true;
  // Holds the address of each argument in the order of declaration, outputs included. The pointers
  // carry no type, so the variables have to match the parameters exactly.
  void* arguments[] = {&total, &half, &text};
  split->call(&ware, arguments, &even, false);
  // Bit i stands for argument i: half and text are bits 1 and 2, while total is taken by value and
  // leaves bit 0 clear.
  EXPECT_EQ(split->outputs, 0b110u);
  EXPECT_EQ(half, 4);
  EXPECT_EQ(text, "of none");
  EXPECT_FALSE(even);
}

TEST_F(Reflect, ListsAnOperationOnceForEachNumberOfArguments) {
  std::vector<Ware> wares(2);
  size_t place = 1;
  void* arguments[] = {&wares, &place};
  std::vector<int> serials;
  for (const MethodInfo& method : InfoOf<Ware>()->methods) {
    if (std::string_view(method.name) != "Copy") continue;
    Ware copy;
    method.call(nullptr, arguments, &copy, false);
    // The form with one argument ignores the second address and takes place 0; the other takes
    // place 1. The local copy drew a serial of its own, so equality shows that the call has
    // overwritten it.
    EXPECT_EQ(copy.serial, wares[method.arguments.size() == 2 ? 1 : 0].serial);
    serials.push_back(copy.serial);
  }
  EXPECT_EQ(serials.size(), 2u);
}

TEST_F(Reflect, HearsSignals) {
  Ware ware;
  const FieldInfo* sold = InfoOf<Ware>()->FindField("sold");
  int heard = 0;
  // Handed over as an untyped address, so its signature has to be the one that the signal fires
  // with.
  std::function<void(int)> listener = [&](int count) { heard += count; };
  uint32_t id = sold->type->listen(sold->In(&ware), &listener);
  ware.sold.Fire(2);
  sold->type->unlisten(sold->In(&ware), id);
  ware.sold.Fire(4);
  EXPECT_EQ(heard, 2);
}

TEST_F(Reflect, ReplacementServesAllCallersAndOverloads) {
  std::unique_ptr<Shop> shop(New<Shop>());
  // Both forms of Price share one slot, so this code answers for the int and for the name.
  Replace(SlotOf("Shop", "Price"), [](void*, void**, void* result) { *static_cast<int*>(result) = 100; });
  // The replaced Price gives 100, and Total's own body still adds the bonus of 1.
  EXPECT_EQ(shop->Total(), 101);
  EXPECT_EQ(shop->Price("abc"), 100);
  // Bakery has a Price(int) of its own, and inherits the other one.
  std::unique_ptr<Shop> bakery(New<Bakery>());
  // Bakery's own Price(int) does not go through Shop's slot: 1 * 3 = 3.
  EXPECT_EQ(bakery->Price(1), 3);
  EXPECT_EQ(bakery->Price("abc"), 100);
  SlotOf("Shop", "Price")->function = nullptr;
  EXPECT_EQ(shop->Total(), 21);
  EXPECT_EQ(bakery->Price("abc"), 3);
}

TEST_F(Reflect, ReplacementReachesTheBodyItReplaces) {
  std::unique_ptr<Bakery> bakery(New<Bakery>());
  const MethodInfo* price = InfoOf<Bakery>()->FindMethod("Price");
  Replace(price->slot, [&](void* object, void** arguments, void* result) {
    // The final true runs the real body. With false the call would come back to this replacement
    // without end.
    price->call(object, arguments, result, true);
    *static_cast<int*>(result) += 1;
  });
  // The body gives 5 * 3 = 15 and the replacement adds 1.
  EXPECT_EQ(bakery->Price(5), 16);
  Replace(SlotOf("Bakery", "Rename"),
          [](void*, void** arguments, void*) { *static_cast<std::string*>(arguments[0]) = "new"; });
  std::string name = "old";
  bakery->Rename(name);
  EXPECT_EQ(name, "new");
}

TEST_F(Reflect, ReplacementTakesAndGivesTexts) {
  std::unique_ptr<Shop> shop(New<Shop>());
  // Greet takes a string_view, yet the replacement finds a std::string behind arguments[0].
  Replace(SlotOf("Shop", "Greet"), [](void*, void** arguments, void* result) {
    *static_cast<std::string*>(result) = *static_cast<std::string*>(arguments[0]) + "?";
  });
  EXPECT_EQ(shop->Greet("Ann"), "Ann?");
  // Title returns a reference, so the replaced text has to be kept somewhere beyond the call. A
  // text too long for the string object itself would show it if that storage were gone.
  Replace(SlotOf("Shop", "Title"), [](void*, void**, void* result) {
    *static_cast<std::string*>(result) = "A title that is too long to stand inside of the text object itself";
  });
  EXPECT_EQ(shop->Title().substr(0, 7), "A title");
}

TEST_F(Reflect, ScriptedClassesShowTheirPrivateMembers) {
  std::unique_ptr<Shop> shop(New<Shop>());
  const TypeInfo* info = InfoOf<Shop>();
  int amount = 5;
  void* arguments[] = {&amount};
  // Earn returns nothing, so there is no place for a result. The bonus goes from 1 to 6.
  info->FindMethod("Earn")->call(shop.get(), arguments, nullptr, false);
  EXPECT_EQ(*static_cast<int*>(info->FindField("bonus_")->In(shop.get())), 6);
}

TEST_F(Reflect, ConstructorsAreReplacedFromTheBaseOn) {
  for (const char* type : {"Bakery", "Shop"})
    Replace(FindType(type)->constructor, [](void*, void**, void*) {});
  std::unique_ptr<Bakery> bakery(New<Bakery>());
  // Building a Bakery runs the constructor of Shop first, and each class reports to its own slot.
  EXPECT_THAT(calls, testing::ElementsAre("Shop..ctor", "Bakery..ctor"));
}

// The generator itself, on a header with one fault in each class.
TEST(ReflectGenerator, RefusesWithFileAndLineWhatScriptsCouldNotReplace) {
  namespace fs = std::filesystem;
  fs::path root = Scratch("reflect");
  // Removes what an earlier run left, since the test ends by checking that no output folder
  // exists.
  fs::remove_all(root);
  WriteFile(root / "bad/Bad.h", R"(#include <memory>
#include <vector>
namespace bad {
class Plain { using ScriptedClass = void; virtual void Fine(); static void Fine(int);
  void Fixed();
};
class Last { using ScriptedClass = void;
  virtual void Closed() final;
};
struct Flags {
  std::vector<bool> all;
};
struct Owner { std::vector<std::unique_ptr<int>> parts; };
}
)");
  // The path of the script is relative, so the test has to run from the folder that holds tools.
  // Messages go to stderr, which is sent to the log.
  std::string command = "/usr/bin/python3 tools/reflect.py --folder bad --root " + root.string() + " --out " +
                        (root / "out").string() + " 2> " + (root / "log").string();
  EXPECT_NE(std::system(command.c_str()), 0);
  std::string log = *ReadFile(root / "log");
  for (const char* problem : {"Bad.h:5:8: error: bad::Plain is SCRIPTED, so Fixed has to be virtual",
                              "Bad.h:8:16: error: bad::Last is SCRIPTED, so Closed cannot be final",
                              "Bad.h:11:21: error: the elements of all have no address",
                              "Bad.h:13:8: error: bad::Owner only seems to be copyable"})
    EXPECT_THAT(log, testing::HasSubstr(problem));
  // Four faults, four lines: the static overload of Fine, for one, must not be reported.
  EXPECT_EQ(std::ranges::count(log, '\n'), 4) << log;
  EXPECT_FALSE(fs::exists(root / "out"));
}

}  // namespace
}  // namespace fixture
