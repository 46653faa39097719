#pragma once
#include "engine/script/Values.h"

// What scripts hold of C++: where it lies, and what can be done with it. Shared by the files of this folder.
namespace engine::script {

// Names of metatables.
constexpr const char *kHeld = "held", *kClass = "class";
// A table of what scripts hold, by the addresses of the objects; weak.
inline int heldObjects = LUA_NOREF;

// ---- Where values lie

struct NOT_REFLECTED ObjectSource : Source {
  Ref<Object> object;
  void* at;
  ObjectSource(Object* o, void* a) : object(o), at(a) {}
  void* Get() override { return object ? at : nullptr; }
};

struct NOT_REFLECTED SharedSource : Source {
  std::shared_ptr<void> object;
  explicit SharedSource(std::shared_ptr<void> o) : object(std::move(o)) {}
  void* Get() override { return object.get(); }
};

// A value of its own, copied from somewhere.
struct NOT_REFLECTED OwnSource : Source {
  const Type& type;
  std::unique_ptr<char[]> memory;
  OwnSource(const Type& t, const void* from) : type(t), memory(new char[t.size]) {
    from ? type.copy(memory.get(), from) : type.construct(memory.get());
  }
  ~OwnSource() override { type.destroy(memory.get()); }
  void* Get() override { return memory.get(); }
};

// A plain pointer; good as long as the object that gave it, or the list that holds it.
struct NOT_REFLECTED PointerSource : Source {
  std::shared_ptr<Source> owner;
  void* at;
  PointerSource(std::shared_ptr<Source> o, void* a) : owner(std::move(o)), at(a) {}
  void* Get() override { return owner && owner->Get() ? at : nullptr; }
};

// A static field.
struct NOT_REFLECTED StaticSource : Source {
  void* at;
  explicit StaticSource(void* a) : at(a) {}
  void* Get() override { return at; }
};

struct NOT_REFLECTED FieldSource : Source {
  std::shared_ptr<Source> parent;
  size_t offset;
  FieldSource(std::shared_ptr<Source> p, size_t o) : parent(std::move(p)), offset(o) {}
  void* Get() override {
    void* object = parent->Get();
    return object ? static_cast<char*>(object) + offset : nullptr;
  }
};

struct NOT_REFLECTED ItemSource : Source {
  std::shared_ptr<Source> list;
  const Type& type;
  size_t index;
  ItemSource(std::shared_ptr<Source> l, const Type& t, size_t i) : list(std::move(l)), type(t), index(i) {}
  void* Get() override {
    void* at = list->Get();
    return at && index < type.count(at) ? type.at(at, index) : nullptr;
  }
};

struct NOT_REFLECTED MapSource : Source {
  std::shared_ptr<Source> map;
  const Type& type;
  OwnSource key;
  MapSource(std::shared_ptr<Source> m, const Type& t, const void* k)
      : map(std::move(m)), type(t), key(*t.key, k) {}
  void* Get() override {
    void* at = map->Get();
    return at ? const_cast<void*>(type.find(at, key.Get())) : nullptr;
  }
};

// ---- What is held

void PushHeld(lua_State* L, const Type& type, std::shared_ptr<Source> source);
// The first argument of a call.
Held& Self(lua_State* L);
// Null for what is no object.
const TypeInfo* InfoOfHeld(const Held& held);
// The object as one of its base classes; null when it is none of them.
void* As(void* object, const TypeInfo* info, const TypeInfo* wanted);
// As errors call it.
std::string NameOf(const Type& type);
// Throws: something else was wanted in this place.
[[noreturn]] void Want(lua_State* L, int index, std::string_view wanted);
// {3, 4} in the order of the fields, or by name.
void ReadRecord(lua_State* L, int index, const Type& type, void* value);

// ---- Operations

// Leaves the function for an operation on the stack, or what a property of the first argument says. False where there is
// none.
bool PushMethod(lua_State* L, const TypeInfo* info, std::string_view name);
// Calls what is held there with the arguments behind it.
int Invoke(lua_State* L);
// Original(self, "Operation" or "Class.Operation", ...)
int Original(lua_State* L);

}  // namespace engine::script
