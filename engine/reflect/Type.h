#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/Object.h"

// What plain code needs to know of a type to read, write, copy and call without templates. The facts about
// classes are written by tools/reflect.py from their headers; those about values (numbers, texts, lists,
// references, callbacks) follow from the C++ types here.
namespace engine {

struct TypeInfo;
struct MethodInfo;
class ScriptFunction;

enum class Kind : uint8_t {
  kVoid,
  kBool,
  kInt,       // of `size` bytes, see `isSigned`
  kFloat,     // float or double by `size`
  kText,      // std::string
  kEnum,      // stored as an integer of `size` bytes; its names stand in info()->constants
  kRecord,    // a class held by value
  kList,      // std::vector or std::array
  kMap,       // std::map or std::unordered_map
  kOptional,  // std::optional
  kShared,    // std::shared_ptr to a class
  kRef,       // Ref to an Object
  kPointer,   // plain pointer to a class; only for arguments and results
  kFunction,  // std::function
  kSignal,    // Signal; its element is the type of its listeners
  kOpaque,    // anything else: can be copied, not looked into
};

struct Type {
  Kind kind = Kind::kOpaque;
  bool isSigned = false;
  uint32_t size = 0;
  const std::type_info* id = nullptr;
  // The class or enumeration meant by kRecord, kEnum, kShared, kRef and kPointer; null when it is not
  // described.
  const TypeInfo* (*info)() = nullptr;
  // What lists, maps and optionals hold, and a map's keys.
  const Type* element = nullptr;
  const Type* key = nullptr;

  // Values: make a default or a copy in raw memory, assign, destroy. Null where the type cannot.
  void (*construct)(void* at) = nullptr;
  void (*copy)(void* at, const void* from) = nullptr;
  void (*assign)(void* to, const void* from) = nullptr;
  void (*destroy)(void* at) = nullptr;

  // Lists and optionals (which are lists of at most one). append gives the new element, null when full.
  size_t (*count)(const void* list) = nullptr;
  void* (*at)(void* list, size_t index) = nullptr;
  void* (*append)(void* list) = nullptr;
  void (*clear)(void* list) = nullptr;

  // Maps: the value of a key, null when there is none; the same, made where it is missing (null when the map can only
  // be read); walk all pairs in order.
  const void* (*find)(const void* map, const void* key) = nullptr;
  void* (*slot)(void* map, const void* key) = nullptr;
  void (*walk)(const void* map,
               const std::function<void(const void* key, const void* value)>& visit) = nullptr;

  // References and pointers: the object as its declared class, or null; and the other way.
  void* (*get)(const void* holder) = nullptr;
  void (*set)(void* holder, void* object) = nullptr;
  // kShared: makes a new object through the factory and holds it.
  void* (*makeNew)(void* holder) = nullptr;
  // kShared: what keeps the object alive; and a holder of an object of this class that something else keeps.
  std::shared_ptr<void> (*owner)(const void* holder) = nullptr;
  void (*adopt)(void* holder, std::shared_ptr<void> owner, void* object) = nullptr;
  // kRef and kPointer to an Object: as Object, so that its own class can be asked.
  Object* (*object)(const void* holder) = nullptr;
  // The other way; false (and null held) when the object is not of the wanted class.
  bool (*setObject)(void* holder, Object* object) = nullptr;

  // Functions: their result and arguments; wrap makes one that calls a script function.
  const Type* result = nullptr;
  std::span<const Type* const> arguments;
  void (*wrap)(void* function, std::shared_ptr<ScriptFunction> script) = nullptr;
  void (*invoke)(const void* function, void** arguments, void* result) = nullptr;

  // Signals: adds a listener (a value of the element's type); the number removes it again.
  uint32_t (*listen)(void* signal, const void* listener) = nullptr;
  void (*unlisten)(void* signal, uint32_t id) = nullptr;
};

enum FieldMarks : uint8_t {
  kSecret = 1,   // never logged: SECRET before the field
  kPrivate = 2,  // not public in its class
};

struct FieldInfo {
  const char* name;
  const Type* type;
  uint32_t offset;
  uint8_t marks = 0;
  uint16_t byName = 0;  // the fields sorted by name: this one's neighbour at the same place of that order

  void* In(void* object) const { return static_cast<char*>(object) + offset; }
  const void* In(const void* object) const { return static_cast<const char*>(object) + offset; }
};

// Holds the script function that replaces an operation; one for each class and operation name.
struct ScriptSlot {
  ScriptFunction* function = nullptr;
  // The class that the operation's body belongs to.
  const TypeInfo* (*owner)() = nullptr;
  // A class that only inherits the operation may have a function of its own: a list of such slots.
  ScriptSlot* next = nullptr;
  const TypeInfo* heir = nullptr;

  // The slot whose function counts for objects of that class; null when they keep the operation.
  const ScriptSlot* For(const TypeInfo& type) const { return function || next ? Find(type) : nullptr; }

 private:
  const ScriptSlot* Find(const TypeInfo& type) const;
};

struct MethodInfo {
  const char* name;
  const Type* result;
  std::span<const Type* const> arguments;
  // One bit for each argument that the operation writes back (a non-const reference).
  uint32_t outputs = 0;
  bool isStatic = false;
  // Calls with pointers to the arguments; the result is constructed in raw memory. `original` skips
  // replacements and later classes: the body written in this class runs (an abstract one does nothing).
  void (*call)(void* object, void** arguments, void* result, bool original) = nullptr;
  // Null when the operation cannot be replaced.
  ScriptSlot* slot = nullptr;
};

// A constant of a class, one of its static fields, or a name of an enumeration.
struct ConstantInfo {
  const char* name;
  uint16_t byName;  // as in FieldInfo
  const Type* type;
  const void* value;  // null for enumerations, texts and lists
  int64_t number = 0;
  const char* text = nullptr;
  bool varies = false;  // a static field
  // A constant list as scripts hold it.
  const void* (*list)() = nullptr;
};

struct TypeInfo {
  const char* name;       // without namespaces: "MsgBoxComp", "GameTimer::Timer"
  const char* qualified;  // "game::MsgBoxComp"
  const char* header;
  const Type* type;
  const TypeInfo* (*base)() = nullptr;  // the first described base class
  uint32_t baseOffset = 0;
  std::span<const FieldInfo> fields;    // in their order, without those of the base
  std::span<const MethodInfo> methods;  // sorted by name, overloads next to each other
  std::span<const ConstantInfo> constants;
  // Makes an object on the heap, with replaceable operations where the class is SCRIPTED. Null when abstract.
  void* (*create)() = nullptr;
  // The class of what create makes, where it is a derived one.
  const std::type_info* made = nullptr;
  // The new object as Object; null when the class is none.
  Object* (*toObject)(void* object) = nullptr;
  bool scripted = false;
  // Of a component: the hooks that it overrides (HooksOf).
  uint16_t hooks = 0;
  // The replaceable constructor's slot (called with the new object once it stands), for scripted classes.
  ScriptSlot* constructor = nullptr;

  bool Is(const TypeInfo* other) const;
  // By name, in this class or its bases; `object` is moved to the class that holds it.
  const FieldInfo* FindField(std::string_view name, void** object = nullptr) const;
  const MethodInfo* FindMethod(std::string_view name, void** object = nullptr) const;
  const ConstantInfo* FindConstant(std::string_view name) const;
};

// By name with or without namespaces; null when there is none.
const TypeInfo* FindType(std::string_view name);
const TypeInfo* FindType(const std::type_info& id);
// The class of a living object, its most derived described one.
const TypeInfo* TypeOfObject(const Object* object);
// All classes in the order of their names.
const std::vector<const TypeInfo*>& AllTypes();

template <class T>
const TypeInfo* InfoOf() {
  static const TypeInfo* info = FindType(typeid(T));
  return info;
}

// Null when the class is abstract, or (with a line in the log) when it is not described.
void* NewObject(const TypeInfo* info, const std::type_info& type);

// Makes an object whose operations scripts can replace. Use it for every class marked SCRIPTED. An OnMade()
// of the class runs before the replacements of its constructor. Whoever calls this compiles nothing of the class.
template <class T>
T* New() {
  return static_cast<T*>(NewObject(InfoOf<T>(), typeid(T)));
}
template <class T>
std::shared_ptr<T> Make() {
  return std::shared_ptr<T>(New<T>());
}

// Written by the generator for each class; may see its private members when the class is SCRIPTED.
template <class T>
struct Reflected;

// Stands in a class: scripts reach all of its fields and operations and can replace each operation, so every
// operation is virtual. What follows is private, as at the start of any class.
#define SCRIPTED                     \
  template <class>                   \
  friend struct ::engine::Reflected; \
  using ScriptedClass = void;

// Before a field: its value never stands in a log.
#ifdef REFLECTING
#define SECRET __attribute__((annotate("secret")))
#define NOT_REFLECTED __attribute__((annotate("not reflected")))
#else
#define SECRET
#define NOT_REFLECTED  // before a class, field or operation: unknown to scripts, files and the wire
#endif

// Runs the script function of a slot in place of an operation. `object` is of the slot's owner class;
// `result` holds a default value. Set by the script layer.
extern void (*RunReplacement)(const ScriptSlot& slot, const MethodInfo& method, void* object,
                              void** arguments, void* result);

}  // namespace engine

#include "engine/reflect/TypeOf.h"
