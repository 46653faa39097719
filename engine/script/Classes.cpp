#include "engine/base/Log.h"
#include "engine/script/Values.h"

// What scripts see of the described classes: values with fields and operations, lists, maps and the classes
// themselves.
namespace engine::script {

void PushValue(lua_State* L, const ScriptValue& value);
ScriptValue TakeValue(lua_State* L);

namespace {

constexpr const char* kHeld = "held";
constexpr const char* kClass = "class";
int gObjects = LUA_NOREF;  // address of an object -> what scripts hold of it; weak

// ---- Where values lie

struct ObjectSource : Source {
  Ref<Object> object;
  void* at;
  ObjectSource(Object* o, void* a) : object(o), at(a) {}
  void* Get() override { return object ? at : nullptr; }
};

struct SharedSource : Source {
  std::shared_ptr<void> object;
  explicit SharedSource(std::shared_ptr<void> o) : object(std::move(o)) {}
  void* Get() override { return object.get(); }
};

// A value of its own, copied from somewhere.
struct OwnSource : Source {
  const Type& type;
  std::unique_ptr<char[]> memory;
  OwnSource(const Type& t, const void* from) : type(t), memory(new char[t.size]) {
    from ? type.copy(memory.get(), from) : type.construct(memory.get());
  }
  ~OwnSource() override { type.destroy(memory.get()); }
  void* Get() override { return memory.get(); }
};

// A plain pointer; good as long as the object that gave it, or the list that holds it.
struct PointerSource : Source {
  std::shared_ptr<Source> owner;
  void* at;
  PointerSource(std::shared_ptr<Source> o, void* a) : owner(std::move(o)), at(a) {}
  void* Get() override { return owner && owner->Get() ? at : nullptr; }
};

struct FieldSource : Source {
  std::shared_ptr<Source> parent;
  size_t offset;
  FieldSource(std::shared_ptr<Source> p, size_t o) : parent(std::move(p)), offset(o) {}
  void* Get() override {
    void* object = parent->Get();
    return object ? static_cast<char*>(object) + offset : nullptr;
  }
};

struct ItemSource : Source {
  std::shared_ptr<Source> list;
  const Type& type;
  size_t index;
  ItemSource(std::shared_ptr<Source> l, const Type& t, size_t i) : list(std::move(l)), type(t), index(i) {}
  void* Get() override {
    void* at = list->Get();
    return at && index < type.count(at) ? type.at(at, index) : nullptr;
  }
};

void* MapItem(const Type& type, void* map, const void* key) {
  void* found = nullptr;
  type.walk(map, [&](const void* k, const void* item) {
    bool same = type.key->kind == Kind::kText
                    ? *static_cast<const std::string*>(k) == *static_cast<const std::string*>(key)
                    : std::memcmp(k, key, type.key->size) == 0;
    if (same) found = const_cast<void*>(item);
  });
  return found;
}

struct MapSource : Source {
  std::shared_ptr<Source> map;
  const Type& type;
  OwnSource key;
  MapSource(std::shared_ptr<Source> m, const Type& t, const void* k)
      : map(std::move(m)), type(t), key(*t.key, k) {}
  void* Get() override {
    void* at = map->Get();
    return at ? MapItem(type, at, key.Get()) : nullptr;
  }
};

// ---- Helpers

const TypeInfo* InfoOfHeld(const Held& held) {
  return held.type->kind == Kind::kRecord && held.type->info ? held.type->info() : nullptr;
}

// The object as one of its base classes; null when it is none of them.
void* As(void* object, const TypeInfo* info, const TypeInfo* wanted) {
  for (; info && object; info = info->base ? info->base() : nullptr) {
    if (info == wanted) return object;
    object = static_cast<char*>(object) + info->baseOffset;
  }
  return nullptr;
}

Object* ToObject(const Held& held) {
  const TypeInfo* info = InfoOfHeld(held);
  void* object = info && info->toObject ? held.Get() : nullptr;
  return object ? info->toObject(object) : nullptr;
}

void PushHeld(lua_State* L, const Type& type, std::shared_ptr<Source> source) {
  new (lua_newuserdatauv(L, sizeof(Held), 0)) Held{&type, std::move(source)};
  luaL_setmetatable(L, kHeld);
}

[[noreturn]] void Want(lua_State* L, int index, std::string_view wanted) {
  size_t length = 0;
  const char* text = luaL_tolstring(L, index, &length);
  std::string has(text, std::min<size_t>(length, 80));
  lua_pop(L, 1);
  throw ScriptError(Concat("wants ", wanted, ", has ", has));
}

int64_t IntegerRange(const Type& type, bool low) {
  if (type.size == 8) return low ? INT64_MIN : INT64_MAX;
  int bits = int(type.size) * 8;
  if (!type.isSigned) return low ? 0 : (1LL << bits) - 1;
  return low ? -(1LL << (bits - 1)) : (1LL << (bits - 1)) - 1;
}

std::optional<int64_t> ToInteger(lua_State* L, int index, const Type& type) {
  int isInteger = 0;
  int64_t number = lua_type(L, index) == LUA_TNUMBER ? lua_tointegerx(L, index, &isInteger) : 0;
  if (!isInteger || number < IntegerRange(type, true) || number > IntegerRange(type, false))
    return std::nullopt;
  return number;
}

const ConstantInfo* ToEnumerator(lua_State* L, int index, const Type& type) {
  if (lua_type(L, index) != LUA_TSTRING || !type.info()) return nullptr;
  return type.info()->FindConstant(lua_tostring(L, index));
}

std::string NameOf(const Type& type) {
  switch (type.kind) {
    case Kind::kBool:
      return "true or false";
    case Kind::kInt:
      return Concat("a whole number of ", type.size * 8, " bits");
    case Kind::kFloat:
      return "a number";
    case Kind::kText:
      return "a text";
    case Kind::kList:
      return "a list";
    case Kind::kMap:
      return "a table";
    case Kind::kFunction:
      return "a function";
    case Kind::kOptional:
      return NameOf(*type.element);
    default:
      return type.info && type.info() ? type.info()->name : "something else";
  }
}

}  // namespace

// ---- C++ to Lua

void PushObject(lua_State* L, Object* object) {
  if (!object) return lua_pushnil(L);
  lua_rawgeti(L, LUA_REGISTRYINDEX, gObjects);
  lua_rawgetp(L, -1, object);
  Held* known = ToHeld(L, -1);
  if (!known || !known->Get()) {
    lua_pop(L, 1);
    const TypeInfo* info = TypeOfObject(object);
    if (!info) info = InfoOf<Object>();
    // Classes that no header shows lie around their first described base.
    PushHeld(L, *info->type, std::make_shared<ObjectSource>(object, dynamic_cast<void*>(object)));
    lua_pushvalue(L, -1);
    lua_rawsetp(L, -3, object);
  }
  lua_remove(L, -2);
}

void PushInside(lua_State* L, const Type& type, std::shared_ptr<Source> source) {
  void* at = source->Get();
  if (!at) return lua_pushnil(L);
  // A plain pointer is good as long as what holds it.
  void* plain = type.kind == Kind::kPointer && !type.object(at) ? type.get(at) : nullptr;
  if (plain && type.info())
    return PushHeld(L, *type.info()->type, std::make_shared<PointerSource>(std::move(source), plain));
  bool isPart = type.kind == Kind::kRecord || type.kind == Kind::kList || type.kind == Kind::kMap;
  isPart&&* type.id != typeid(ScriptValue) ? PushHeld(L, type, std::move(source)) : Push(L, type, at);
}

void Push(lua_State* L, const Type& type, const void* value) {
  luaL_checkstack(L, 8, nullptr);
  switch (type.kind) {
    case Kind::kBool:
      return lua_pushboolean(L, *static_cast<const bool*>(value));
    case Kind::kInt:
    case Kind::kEnum: {
      int64_t number = 0;
      std::memcpy(&number, value, type.size);
      int spare = 64 - int(type.size) * 8;
      if (type.isSigned) number = int64_t(uint64_t(number) << spare) >> spare;
      return lua_pushinteger(L, number);
    }
    case Kind::kFloat:
      return lua_pushnumber(
          L, type.size == 4 ? *static_cast<const float*>(value) : *static_cast<const double*>(value));
    case Kind::kText: {
      auto& text = *static_cast<const std::string*>(value);
      lua_pushlstring(L, text.data(), text.size());
      return;
    }
    case Kind::kOptional:
      return type.count(value) ? Push(L, *type.element, type.at(const_cast<void*>(value), 0))
                               : lua_pushnil(L);
    case Kind::kShared: {
      auto object = type.owner(value);
      const TypeInfo* info = type.info();
      if (!object || !info) return lua_pushnil(L);
      // Objects are shown as what they really are.
      if (Object* whole = info->toObject ? info->toObject(object.get()) : nullptr)
        if (const TypeInfo* real = TypeOfObject(whole))
          return PushHeld(
              L, *real->type,
              std::make_shared<SharedSource>(std::shared_ptr<void>(object, dynamic_cast<void*>(whole))));
      return PushHeld(L, *info->type, std::make_shared<SharedSource>(object));
    }
    case Kind::kRef:
    case Kind::kPointer: {
      Object* object = type.object(value);
      void* plain = object ? nullptr : type.get(value);
      if (plain && type.info())
        return PushHeld(L, *type.info()->type, std::make_shared<PointerSource>(nullptr, plain));
      return PushObject(L, object);
    }
    case Kind::kRecord:
      if (*type.id == typeid(ScriptValue)) return PushValue(L, *static_cast<const ScriptValue*>(value));
      [[fallthrough]];
    case Kind::kList:
    case Kind::kMap:
    case Kind::kFunction:
      if (!type.copy) return lua_pushnil(L);
      return PushHeld(L, type, std::make_shared<OwnSource>(type, value));
    default:
      return lua_pushnil(L);
  }
}

// ---- Lua to C++

Held* ToHeld(lua_State* L, int index) { return static_cast<Held*>(luaL_testudata(L, index, kHeld)); }

const TypeInfo* ToClass(lua_State* L, int index) {
  auto* held = static_cast<const TypeInfo**>(luaL_testudata(L, index, kClass));
  if (held) return *held;
  return lua_type(L, index) == LUA_TSTRING ? FindType(lua_tostring(L, index)) : nullptr;
}

int Fits(lua_State* L, int index, const Type& type) {
  int kind = lua_type(L, index);
  bool nil = kind == LUA_TNIL || kind == LUA_TNONE;
  Held* held = ToHeld(L, index);
  switch (type.kind) {
    case Kind::kBool:
      return kind == LUA_TBOOLEAN ? 4 : 0;
    case Kind::kInt:
      return !ToInteger(L, index, type) ? 0 : lua_isinteger(L, index) ? 4 : 2;
    case Kind::kFloat:
      return kind != LUA_TNUMBER ? 0 : lua_isinteger(L, index) ? 3 : 4;
    case Kind::kText:
      return kind == LUA_TSTRING ? 4 : 0;
    case Kind::kEnum:
      return ToInteger(L, index, type) ? 3 : ToEnumerator(L, index, type) ? 4 : 0;
    case Kind::kOptional:
      return nil ? 3 : Fits(L, index, *type.element);
    case Kind::kFunction:
      return nil ? 1 : kind == LUA_TFUNCTION || (held && held->type == &type) ? 4 : 0;
    case Kind::kList:
    case Kind::kMap:
      return held && held->type == &type ? 4 : kind == LUA_TTABLE ? 3 : 0;
    case Kind::kRecord:
      if (*type.id == typeid(ScriptValue)) return 1;
      if (held) return As(held->Get(), InfoOfHeld(*held), type.info()) ? 4 : 0;
      return kind == LUA_TTABLE && type.info() ? 2 : 0;
    case Kind::kShared:
      if (nil) return 1;
      if (held)
        return dynamic_cast<SharedSource*>(held->source.get()) &&
                       As(held->Get(), InfoOfHeld(*held), type.info())
                   ? 4
                   : 0;
      return kind == LUA_TTABLE && type.info() && type.info()->create ? 2 : 0;
    case Kind::kRef:
    case Kind::kPointer: {
      if (nil) return 1;
      if (!held || !held->Get()) return held ? 1 : 0;  // what was destroyed counts as none
      if (As(held->Get(), InfoOfHeld(*held), type.info())) return 4;
      Ref<Object> holder;
      void* memory = &holder;
      Object* object = ToObject(*held);
      if (!object) return 0;
      // A class may stand in a second line of bases.
      std::unique_ptr<char[]> room(new char[type.size]);
      memory = room.get();
      type.construct(memory);
      bool good = type.setObject(memory, object);
      type.destroy(memory);
      return good ? 3 : 0;
    }
    default:
      return 0;
  }
}

static void ReadRecord(lua_State* L, int index, const Type& type, void* value) {
  const TypeInfo* info = type.info();
  // {3, 4} in the order of the fields, or by name.
  size_t next = 1, length = lua_rawlen(L, index);
  for (const FieldInfo& field : info->fields) {
    if (next > length) break;
    lua_rawgeti(L, index, lua_Integer(next++));
    Read(L, lua_gettop(L), *field.type, field.In(value));
    lua_pop(L, 1);
  }
  if (length > 0) return;
  lua_pushnil(L);
  while (lua_next(L, index)) {
    void* object = value;
    std::string name = lua_type(L, -2) == LUA_TSTRING ? lua_tostring(L, -2) : "";
    const FieldInfo* field = info->FindField(name, &object);
    if (!field) throw ScriptError(Concat(info->name, " has no field ", name));
    Read(L, lua_gettop(L), *field->type, field->In(object));
    lua_pop(L, 1);
  }
}

static void ReadTable(lua_State* L, int index, const Type& type, void* value) {
  if (type.clear) type.clear(value);
  if (type.kind == Kind::kList) {
    for (lua_Integer i = 1, length = lua_Integer(lua_rawlen(L, index)); i <= length; ++i) {
      void* item = type.append                      ? type.append(value)
                   : size_t(i) <= type.count(value) ? type.at(value, size_t(i - 1))
                                                    : nullptr;
      if (!item) throw ScriptError("wants a shorter list");
      lua_rawgeti(L, index, i);
      Read(L, lua_gettop(L), *type.element, item);
      lua_pop(L, 1);
    }
    return;
  }
  lua_pushnil(L);
  while (lua_next(L, index)) {
    OwnSource key(*type.key, nullptr);
    Read(L, lua_gettop(L) - 1, *type.key, key.Get());
    Read(L, lua_gettop(L), *type.element, type.slot(value, key.Get()));
    lua_pop(L, 1);
  }
}

void Read(lua_State* L, int index, const Type& type, void* value) {
  index = lua_absindex(L, index);
  luaL_checkstack(L, 8, nullptr);
  if (!Fits(L, index, type)) Want(L, index, NameOf(type));
  Held* held = ToHeld(L, index);
  bool nil = lua_isnoneornil(L, index);
  switch (type.kind) {
    case Kind::kBool:
      *static_cast<bool*>(value) = lua_toboolean(L, index);
      return;
    case Kind::kInt:
    case Kind::kEnum: {
      auto number = ToInteger(L, index, type);
      int64_t bits = number ? *number : ToEnumerator(L, index, type)->number;
      std::memcpy(value, &bits, type.size);
      return;
    }
    case Kind::kFloat:
      if (type.size == 4) *static_cast<float*>(value) = float(lua_tonumber(L, index));
      if (type.size == 8) *static_cast<double*>(value) = lua_tonumber(L, index);
      return;
    case Kind::kText: {
      size_t length = 0;
      const char* text = lua_tolstring(L, index, &length);
      static_cast<std::string*>(value)->assign(text, length);
      return;
    }
    case Kind::kOptional:
      type.clear(value);
      if (!nil) Read(L, index, *type.element, type.append(value));
      return;
    case Kind::kFunction:
      if (nil || held) {
        OwnSource none(type, held ? held->Get() : nullptr);
        return type.assign(value, none.Get());
      }
      lua_pushvalue(L, index);
      return type.wrap(value, std::make_shared<ScriptFunction>(L));
    case Kind::kList:
    case Kind::kMap:
      return held ? type.assign(value, held->Get()) : ReadTable(L, index, type, value);
    case Kind::kRecord:
      if (*type.id == typeid(ScriptValue)) {
        lua_pushvalue(L, index);
        *static_cast<ScriptValue*>(value) = TakeValue(L);
        return;
      }
      if (!held) return ReadRecord(L, index, type, value);
      if (!type.assign) Want(L, index, "something that can be copied");
      return type.assign(value, As(held->Get(), InfoOfHeld(*held), type.info()));
    case Kind::kShared:
      if (nil) return type.adopt(value, nullptr, nullptr);
      if (!held) return ReadRecord(L, index, *type.info()->type, type.makeNew(value));
      return type.adopt(value, static_cast<SharedSource*>(held->source.get())->object,
                        As(held->Get(), InfoOfHeld(*held), type.info()));
    case Kind::kRef:
    case Kind::kPointer: {
      void* object = nil ? nullptr : held->Get();
      Object* whole = object ? ToObject(*held) : nullptr;
      if (whole || !object)
        type.setObject(value, whole);
      else
        type.set(value, As(object, InfoOfHeld(*held), type.info()));
      return;
    }
    default:
      return;
  }
}

// ---- Operations

namespace {

// All operations of one name that a class has, its own first.
struct Overload {
  const MethodInfo* method;
  const TypeInfo* owner;
};

std::vector<Overload> FindOverloads(const TypeInfo* info, std::string_view name) {
  std::vector<Overload> found;
  for (; info; info = info->base ? info->base() : nullptr)
    for (const MethodInfo& method : info->methods)
      if (name == method.name) found.push_back({&method, info});
  return found;
}

// The arguments of one call in C++ form.
class Arguments {
 public:
  Arguments(lua_State* L, const MethodInfo& method, int first) {
    for (size_t i = 0; i < method.arguments.size(); ++i) {
      const Type& type = *method.arguments[i];
      int index = first + int(i);
      Held* held = type.kind == Kind::kRecord && *type.id != typeid(ScriptValue) ? ToHeld(L, index) : nullptr;
      // Objects are handed on as they are, not as copies.
      if (held) {
        pointers_.push_back(As(held->Get(), InfoOfHeld(*held), type.info()));
        if (pointers_.back()) continue;
        Want(L, index, NameOf(type));
      }
      if (!type.construct) throw ScriptError(Concat("wants ", NameOf(type), " as argument ", i + 1));
      own_.push_back(std::make_unique<OwnSource>(type, nullptr));
      pointers_.push_back(own_.back()->Get());
      if (index > lua_gettop(L)) continue;
      try {
        Read(L, index, type, pointers_.back());
      } catch (const ScriptError& error) {
        throw ScriptError(Concat(method.name, ": argument ", i + 1, " ", error.what()));
      }
    }
  }
  void** Get() { return pointers_.data(); }

 private:
  std::vector<void*> pointers_;
  std::vector<std::unique_ptr<OwnSource>> own_;
};

// The overload that the arguments fit best. Missing ones at the end count as defaults.
const Overload& Choose(lua_State* L, const std::vector<Overload>& overloads, int first) {
  if (overloads.size() == 1) return overloads[0];
  const Overload* best = &overloads[0];
  int bestScore = -1;
  int given = lua_gettop(L) - first + 1;
  for (const Overload& overload : overloads) {
    int wanted = int(overload.method->arguments.size());
    int score = 100 - 10 * std::abs(wanted - given);
    for (int i = 0; i < std::min(wanted, given) && score >= 0; ++i) {
      int fit = Fits(L, first + i, *overload.method->arguments[i]);
      score = fit ? score + fit : -1;
    }
    if (given > wanted) score = -1;
    if (score > bestScore) {
      best = &overload;
      bestScore = score;
    }
  }
  return *best;
}

// Calls with the object (when the operation wants one) at `first`, its arguments behind it.
int CallOperation(lua_State* L, const std::vector<Overload>& overloads, int first, bool original) {
  bool isStatic = overloads[0].method->isStatic;
  std::shared_ptr<Source> keep;
  void* object = nullptr;
  const Overload& chosen = Choose(L, overloads, isStatic ? first : first + 1);
  const MethodInfo& method = *chosen.method;
  if (!isStatic) {
    Held* held = ToHeld(L, first);
    if (!held) throw ScriptError(Concat(method.name, " wants its object: call it with ':'"));
    keep = held->source;
    object = As(held->Get(), InfoOfHeld(*held), chosen.owner);
    if (!object) throw ScriptError(Concat(method.name, ": the object is gone or no ", chosen.owner->name));
    ++first;
  }
  if (lua_gettop(L) - first + 1 > int(method.arguments.size()))
    throw ScriptError(Concat(method.name, " takes only ", method.arguments.size(), " arguments"));
  Arguments arguments(L, method, first);

  int results = 0;
  const Type& type = *method.result;
  if (type.kind == Kind::kVoid) {
    method.call(object, arguments.Get(), nullptr, original);
  } else {
    std::unique_ptr<char[]> room(new char[type.size]);
    method.call(object, arguments.Get(), room.get(), original);
    std::unique_ptr<void, void (*)(void*)> result(room.get(), type.destroy);
    void* plain = type.kind == Kind::kPointer && !type.object(room.get()) ? type.get(room.get()) : nullptr;
    if (plain && type.info())
      PushHeld(L, *type.info()->type, std::make_shared<PointerSource>(keep, plain));
    else
      Push(L, type, room.get());
    ++results;
  }
  for (size_t i = 0; i < method.arguments.size(); ++i)
    if (method.outputs >> i & 1) {
      Push(L, *method.arguments[i], arguments.Get()[i]);
      ++results;
    }
  return results;
}

int CallMethod(lua_State* L) {
  auto& overloads = *static_cast<std::vector<Overload>*>(lua_touserdata(L, lua_upvalueindex(1)));
  return CallOperation(L, overloads, 1, false);
}

// Leaves the function for an operation on the stack, or nothing and returns false.
bool PushMethod(lua_State* L, const TypeInfo* info, std::string_view name) {
  // Kept for the whole run: classes do not change.
  static std::map<std::pair<const TypeInfo*, std::string>, std::vector<Overload>, std::less<>> known;
  auto [at, isNew] = known.try_emplace({info, std::string(name)});
  if (isNew) at->second = FindOverloads(info, name);
  if (at->second.empty()) return false;
  lua_pushlightuserdata(L, &at->second);
  lua_pushcclosure(L, Safe<CallMethod>, 1);
  return true;
}

// Original(self, "Operation" or "Class.Operation", ...)
int Original(lua_State* L) {
  Held* held = ToHeld(L, 1);
  std::string name = lua_type(L, 2) == LUA_TSTRING ? lua_tostring(L, 2) : "";
  const TypeInfo* info = held ? InfoOfHeld(*held) : nullptr;
  if (size_t dot = name.find('.'); dot != name.npos) {
    info = FindType(name.substr(0, dot));
    name = name.substr(dot + 1);
  }
  auto overloads = FindOverloads(info, name);
  if (overloads.empty()) throw ScriptError("Original wants an object and the name of one of its operations");
  // The nearest class that has it is meant.
  std::erase_if(overloads, [&](auto& o) { return o.owner != overloads[0].owner; });
  lua_remove(L, 2);
  return CallOperation(L, overloads, 1, true);
}

// ---- Held values

Held& Self(lua_State* L) {
  Held* held = ToHeld(L, 1);
  if (!held) throw ScriptError("wants an object");
  return *held;
}

void* Alive(const Held& held) {
  void* object = held.Get();
  if (!object) throw ScriptError(Concat("this ", NameOf(*held.type), " is gone"));
  return object;
}

size_t ToIndex(lua_State* L, int index) {
  int isInteger = 0;
  lua_Integer number = lua_tointegerx(L, index, &isInteger);
  return isInteger && number > 0 ? size_t(number - 1) : SIZE_MAX;
}

int AddItem(lua_State* L) {
  Held& held = Self(L);
  void* item = held.type->append ? held.type->append(Alive(held)) : nullptr;
  if (!item) throw ScriptError("this list cannot grow");
  Read(L, 2, *held.type->element, item);
  return 0;
}

int ClearItems(lua_State* L) {
  Held& held = Self(L);
  if (!held.type->clear) throw ScriptError("this list cannot be emptied");
  held.type->clear(Alive(held));
  return 0;
}

int Index(lua_State* L) {
  Held& held = Self(L);
  const Type& type = *held.type;
  if (type.kind == Kind::kList) {
    if (lua_type(L, 2) == LUA_TSTRING) {
      std::string_view name = lua_tostring(L, 2);
      if (name != "Add" && name != "Clear") throw ScriptError(Concat("a list has no ", name));
      lua_pushcfunction(L, name == "Add" ? Safe<AddItem> : Safe<ClearItems>);
      return 1;
    }
    size_t index = ToIndex(L, 2);
    index < type.count(Alive(held))
        ? PushInside(L, *type.element, std::make_shared<ItemSource>(held.source, type, index))
        : lua_pushnil(L);
    return 1;
  }
  if (type.kind == Kind::kMap) {
    OwnSource key(*type.key, nullptr);
    Read(L, 2, *type.key, key.Get());
    PushInside(L, *type.element, std::make_shared<MapSource>(held.source, type, key.Get()));
    return 1;
  }
  const TypeInfo* info = InfoOfHeld(held);
  std::string_view name = lua_type(L, 2) == LUA_TSTRING ? lua_tostring(L, 2) : "";
  if (!info) throw ScriptError("this value has no fields");
  if (PushMethod(L, info, name)) return 1;
  void* object = Alive(held);
  void* owner = object;
  if (const FieldInfo* field = info->FindField(name, &owner)) {
    size_t offset = size_t(static_cast<char*>(field->In(owner)) - static_cast<char*>(object));
    PushInside(L, *field->type, std::make_shared<FieldSource>(held.source, offset));
    return 1;
  }
  if (const ConstantInfo* constant = info->FindConstant(name)) {
    constant->text    ? (void)lua_pushstring(L, constant->text)
    : constant->value ? Push(L, *constant->type, constant->value)
                      : lua_pushinteger(L, constant->number);
    return 1;
  }
  throw ScriptError(Concat(info->name, " has no ", name));
}

int NewIndex(lua_State* L) {
  Held& held = Self(L);
  const Type& type = *held.type;
  void* object = Alive(held);
  if (type.kind == Kind::kList) {
    size_t index = ToIndex(L, 2), count = type.count(object);
    void* item = index < count                   ? type.at(object, index)
                 : index == count && type.append ? type.append(object)
                                                 : nullptr;
    if (!item) throw ScriptError(Concat("the list has only ", count, " places"));
    Read(L, 3, *type.element, item);
    return 0;
  }
  if (type.kind == Kind::kMap) {
    OwnSource key(*type.key, nullptr);
    Read(L, 2, *type.key, key.Get());
    Read(L, 3, *type.element, type.slot(object, key.Get()));
    return 0;
  }
  const TypeInfo* info = InfoOfHeld(held);
  std::string_view name = lua_type(L, 2) == LUA_TSTRING ? lua_tostring(L, 2) : "";
  const FieldInfo* field = info ? info->FindField(name, &object) : nullptr;
  if (!field) throw ScriptError(Concat(NameOf(type), " has no field ", name));
  try {
    Read(L, 3, *field->type, field->In(object));
  } catch (const ScriptError& error) {
    throw ScriptError(Concat(info->name, ".", name, " ", error.what()));
  }
  return 0;
}

int Length(lua_State* L) {
  Held& held = Self(L);
  if (!held.type->count) throw ScriptError(Concat(NameOf(*held.type), " has no length"));
  lua_pushinteger(L, lua_Integer(held.type->count(Alive(held))));
  return 1;
}

// for key, value in pairs(x): over a copy, so that the list may change meanwhile.
int Pairs(lua_State* L) {
  Held& held = Self(L);
  const Type& type = *held.type;
  lua_getglobal(L, "next");
  lua_newtable(L);
  int table = lua_gettop(L);
  void* object = Alive(held);
  if (type.kind == Kind::kMap)
    type.walk(object, [&](const void* key, const void*) {
      Push(L, *type.key, key);
      PushInside(L, *type.element, std::make_shared<MapSource>(held.source, type, key));
      lua_settable(L, table);
    });
  if (type.kind == Kind::kList)
    for (size_t i = 0; i < type.count(object); ++i) {
      PushInside(L, *type.element, std::make_shared<ItemSource>(held.source, type, i));
      lua_rawseti(L, table, lua_Integer(i + 1));
    }
  return 2;
}

int Equal(lua_State* L) {
  Held *a = ToHeld(L, 1), *b = ToHeld(L, 2);
  lua_pushboolean(L, a && b && a->Get() == b->Get() && a->Get());
  return 1;
}

int Invoke(lua_State* L) {
  Held& held = Self(L);
  if (held.type->kind != Kind::kFunction) throw ScriptError(Concat(NameOf(*held.type), " is no function"));
  auto keep = held.source;
  MethodInfo form{.name = "callback", .result = held.type->result, .arguments = held.type->arguments};
  Arguments arguments(L, form, 2);
  if (form.result->kind == Kind::kVoid) {
    held.type->invoke(keep->Get(), arguments.Get(), nullptr);
    return 0;
  }
  std::unique_ptr<char[]> room(new char[form.result->size]);
  held.type->invoke(keep->Get(), arguments.Get(), room.get());
  std::unique_ptr<void, void (*)(void*)> result(room.get(), form.result->destroy);
  Push(L, *form.result, room.get());
  return 1;
}

int Describe(lua_State* L) {
  Held& held = Self(L);
  void* object = held.Get();
  lua_pushstring(L, Concat(NameOf(*held.type), object ? "" : " (gone)").c_str());
  return 1;
}

int Free(lua_State* L) {
  if (Held* held = ToHeld(L, 1)) held->~Held();
  return 0;
}

// ---- Classes

int ClassIndex(lua_State* L) {
  const TypeInfo* info = ToClass(L, 1);
  std::string name = lua_type(L, 2) == LUA_TSTRING ? lua_tostring(L, 2) : "";
  if (const ConstantInfo* constant = info->FindConstant(name)) {
    constant->text    ? (void)lua_pushstring(L, constant->text)
    : constant->value ? Push(L, *constant->type, constant->value)
                      : lua_pushinteger(L, constant->number);
    return 1;
  }
  if (PushMethod(L, info, name)) return 1;
  const TypeInfo* inner = FindType(Concat(info->qualified, "::", name));
  if (!inner) throw ScriptError(Concat(info->name, " has no ", name));
  PushClass(L, inner);
  return 1;
}

// Class(), Class(3, 4) with values for the fields in their order, Class{x = 3}.
int Construct(lua_State* L) {
  const TypeInfo* info = ToClass(L, 1);
  if (!info->create) throw ScriptError(Concat(info->name, " cannot be made"));
  void* made = info->create();
  std::shared_ptr<void> object;
  if (info->toObject)
    object = std::shared_ptr<void>(std::shared_ptr<Object>(info->toObject(made)), made);
  else
    object = std::shared_ptr<void>(made, [info](void* at) {
      info->type->destroy(at);
      ::operator delete(at);
    });
  if (lua_istable(L, 2) && lua_gettop(L) == 2) {
    ReadRecord(L, 2, *info->type, made);
  } else {
    int next = 2;
    for (const FieldInfo& field : info->fields)
      if (next <= lua_gettop(L)) Read(L, next++, *field.type, field.In(made));
    if (next <= lua_gettop(L)) throw ScriptError(Concat(info->name, " has fewer fields"));
  }
  PushHeld(L, *info->type, std::make_shared<SharedSource>(std::move(object)));
  return 1;
}

int DescribeClass(lua_State* L) {
  lua_pushstring(L, ToClass(L, 1)->name);
  return 1;
}

int SameClass(lua_State* L) {
  lua_pushboolean(L, ToClass(L, 1) == ToClass(L, 2));
  return 1;
}

// Names that are no global yet may be classes.
int GlobalIndex(lua_State* L) {
  const TypeInfo* info = lua_type(L, 2) == LUA_TSTRING ? FindType(lua_tostring(L, 2)) : nullptr;
  if (!info) return 0;
  PushClass(L, info);
  lua_pushvalue(L, 2);
  lua_pushvalue(L, -2);
  lua_rawset(L, 1);
  return 1;
}

void NewMeta(lua_State* L, const char* name, std::initializer_list<luaL_Reg> functions) {
  luaL_newmetatable(L, name);
  for (const luaL_Reg& function : functions) {
    lua_pushcfunction(L, function.func);
    lua_setfield(L, -2, function.name);
  }
  lua_pushboolean(L, 0);
  lua_setfield(L, -2, "__metatable");
  lua_pop(L, 1);
}

}  // namespace

void PushClass(lua_State* L, const TypeInfo* info) {
  if (!info) return lua_pushnil(L);
  *static_cast<const TypeInfo**>(lua_newuserdatauv(L, sizeof info, 0)) = info;
  luaL_setmetatable(L, kClass);
}

void OpenClasses(lua_State* L) {
  NewMeta(L, kHeld,
          {{"__index", Safe<Index>},
           {"__newindex", Safe<NewIndex>},
           {"__len", Safe<Length>},
           {"__pairs", Safe<Pairs>},
           {"__eq", Equal},
           {"__call", Safe<Invoke>},
           {"__tostring", Safe<Describe>},
           {"__gc", Free}});
  NewMeta(L, kClass,
          {{"__index", Safe<ClassIndex>},
           {"__call", Safe<Construct>},
           {"__eq", SameClass},
           {"__tostring", DescribeClass}});
  lua_register(L, "Original", Safe<Original>);

  lua_newtable(L);
  lua_createtable(L, 0, 1);
  lua_pushstring(L, "v");
  lua_setfield(L, -2, "__mode");
  lua_setmetatable(L, -2);
  gObjects = luaL_ref(L, LUA_REGISTRYINDEX);

  lua_pushglobaltable(L);
  lua_createtable(L, 0, 1);
  lua_pushcfunction(L, Safe<GlobalIndex>);
  lua_setfield(L, -2, "__index");
  lua_setmetatable(L, -2);
  lua_pop(L, 1);
}

}  // namespace engine::script
