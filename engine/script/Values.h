#pragma once
#include <lua.hpp>

#include "engine/script/Script.h"

// How C++ values look in Lua and the other way; shared by the files of this folder.
namespace engine {

// Where a C++ value lies that a script holds. Looked up anew at each use, so that an object that is gone or a
// list that shrank gives null and never a dangling pointer.
struct Source {
  virtual ~Source() = default;
  virtual void* Get() = 0;
};

// A C++ value in the hands of a script.
struct Held {
  const Type* type;
  std::shared_ptr<Source> source;
  void* Get() const { return source->Get(); }
};

// A Lua value in the hands of C++; see ScriptValue.
class ScriptFunction {
 public:
  explicit ScriptFunction(lua_State* from);  // takes the top of the stack
  ~ScriptFunction();
  // False when its environment was closed.
  bool Push(lua_State* to) const;

 private:
  int reference_;
  uint32_t environment_;
};

namespace script {

// A script function that runs in place of an operation, and what C++ has handed it.
struct Replacing {
  const MethodInfo& method;
  void** arguments;
  const Replacing* outer;
};
inline const Replacing* replacing = nullptr;

lua_State* State();
uint32_t Environment();  // counts the environments that were opened

void Push(lua_State* L, const Type& type, const void* value);
// A part of another value: stays where it is, and keeps that alive.
void PushInside(lua_State* L, const Type& type, std::shared_ptr<Source> source);
void PushObject(lua_State* L, Object* object);
void PushClass(lua_State* L, const TypeInfo* info);
void PushValue(lua_State* L, const ScriptValue& value);
// Another object like that; what is no object itself.
void PushDeepCopy(lua_State* L, const ScriptValue& value);
// Takes the top of the stack away.
ScriptValue TakeValue(lua_State* L);

// Texts, lists and maps: nil stands for an empty one where scripts hand it over or give it back.
inline bool CanBeEmpty(const Type& type) {
  return type.kind == Kind::kText || type.kind == Kind::kList || type.kind == Kind::kMap;
}
// How well a Lua value stands for a type: 0 not at all, more is better.
int Fits(lua_State* L, int index, const Type& type);
// Throws a ScriptError that names what was wanted.
void Read(lua_State* L, int index, const Type& type, void* value);
Held* ToHeld(lua_State* L, int index);
const TypeInfo* ToClass(lua_State* L, int index);

// Throws when the script that runs may not use what that class declares under that name, or the class itself. The name
// has to be that of the description.
void DemandOpen(lua_State* L, const TypeInfo* info, const char* member = "");

// Calls with the function and its arguments on the stack; a failure becomes a ScriptError with the calls that
// led there.
void Call(lua_State* L, int arguments, int results);

// Makes a C++ function safe for Lua: exceptions become script errors once all C++ objects are gone.
template <int (*Code)(lua_State*)>
int Safe(lua_State* L) {
  try {
    return Code(L);
  } catch (const std::exception& e) {
    lua_settop(L, 0);
    luaL_where(L, 1);
    lua_pushstring(L, e.what());
  }
  lua_concat(L, 2);
  return lua_error(L);
}

// The metatables of held values and classes.
void OpenClasses(lua_State* L);

}  // namespace script
}  // namespace engine
