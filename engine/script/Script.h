#pragma once
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/Type.h"

struct lua_State;

namespace engine {

// What went wrong in a script, with its file, line and calls.
struct ScriptError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A Lua value held by C++: a number, a text, a table, a function, an object ... Copies mean the same value.
class ScriptValue {
 public:
  ScriptValue() = default;
  template <class T>
  requires(!std::is_same_v<T, ScriptValue>) explicit ScriptValue(const T& value)
      : ScriptValue(kType<T>, &value) {}
  explicit ScriptValue(const char* text) : ScriptValue(std::string(text)) {}
  ScriptValue(const Type& type, const void* value);

  bool IsNil() const { return !held_; }
  explicit operator bool() const { return !IsNil(); }

  // Whether it can stand for a value of this type without loss, and the value itself.
  bool Fits(const Type& type) const;
  bool Read(const Type& type, void* value) const;
  template <class T>
  std::optional<T> As() const {
    T value{};
    return Read(kType<T>, &value) ? std::optional<T>(std::move(value)) : std::nullopt;
  }

  // The described object that it stands for, and its class; null for all other values. Good as long as nobody else
  // changes what holds it.
  std::pair<const TypeInfo*, void*> Described() const;

  // An entry of a table or a member of an object; nil when there is none.
  ScriptValue Get(std::string_view name) const;
  void Set(std::string_view name, const ScriptValue& value) const;
  int Length() const;
  ScriptValue At(int index) const;  // from 1

  // Calls the function; what goes wrong in it comes out as a ScriptError. Nil is no function: nothing
  // happens.
  template <class... Args>
  ScriptValue operator()(const Args&... args) const {
    return Call({ScriptValue(args)...});
  }
  ScriptValue Call(const std::vector<ScriptValue>& arguments) const;

 private:
  friend class ScriptState;
  std::shared_ptr<ScriptFunction> held_;
};

// The one Lua environment. Scripts see the described classes by their names: Node.Create("lamp"),
// node:SetName("x"), Vec2(3, 4), Ease.kOutBack; fields and operations by theirs, private ones of SCRIPTED
// classes too. Lists of C++ look like tables that start at 1; signal:Add(function) gives the number for signal:Remove.
// Beyond the language they have:
//   Replace(Class, "Operation", function(self, ...) end)   puts a function in place of an operation for all
//                                   objects of the class, also in place of one that it inherits; nil puts the
//                                   operation back; ".ctor" runs after the construction
//   Original(self, "Operation", ...)                       runs the body that was replaced
//   IsNull(value)                                          true for nil and for objects that were destroyed
class Script {
 public:
  static void Open();
  static void Close();
  static bool IsOpen();

  // Finds modules for require; none lets the next loader try.
  static void SetLoader(std::function<std::optional<std::string>(const std::string& module)> loader);

  // Whether scripts may use what a class declares under that name; an empty one means the class itself. Without such a
  // list they may use everything.
  using List = bool (*)(const TypeInfo& type, std::string_view member);
  static void SetList(List list);
  // Runs a text for which no list counts: that of whoever sits before the screen.
  static ScriptValue RunTrusted(std::string_view text, const std::string& name);

  // Runs a text. With an environment, its names are looked up and kept there.
  static ScriptValue Run(std::string_view text, const std::string& name, const ScriptValue& environment = {});
  static ScriptValue Require(const std::string& module);
  static ScriptValue Global(std::string_view name);
  static void SetGlobal(std::string_view name, const ScriptValue& value);
  // A table with `self`, behind which all globals can be seen.
  static ScriptValue NewEnvironment(const ScriptValue& self);

  // Another object with the same values, also in the objects that it holds; numbers, texts and tables themselves.
  static ScriptValue DeepCopy(const ScriptValue& value);

  // Frees unused memory little by little; once a frame.
  static void Update();
};

}  // namespace engine
