/*
 * Carries values across the border between C++ and Lua, steered by the kind in a Type. On the way
 * out, plain values become Lua values, while records, lists, maps and objects become userdata that
 * pair a Type with a Source, which is asked for the address at the moment of use. On the way in,
 * Fits judges whether a Lua value can stand for a type, and Read relies on that verdict before it
 * writes through the C++ pointer. Both directions call themselves again for elements, fields and
 * keys. What doesn't fit ends in Want, which throws a ScriptError.
 */
#include "engine/script/Values.h"

#include "engine/script/Held.h"

namespace engine::script {

Held& Self(lua_State* L) {
  // The object before the colon of a call arrives as argument 1; a call with a dot and no object
  // ends in the error below.
  Held* held = ToHeld(L, 1);
  if (!held) throw ScriptError("wants an object");
  return *held;
}

// Null for held lists, maps, signals and functions, so callers must be ready for it; As and
// ToObject are.
const TypeInfo* InfoOfHeld(const Held& held) {
  return held.type->kind == Kind::kRecord && held.type->info ? held.type->info() : nullptr;
}

// Climbs from a class to its bases and shifts the address by baseOffset at each step, as a base
// part need not start where the whole object does. If the base lies 16 bytes in, an object at 1000
// comes back as 1016. Null when wanted is no base of info, or when object is null.
void* As(void* object, const TypeInfo* info, const TypeInfo* wanted) {
  for (; info && object; info = info->base ? info->base() : nullptr) {
    if (info == wanted) return object;
    object = static_cast<char*>(object) + info->baseOffset;
  }
  return nullptr;
}

void PushHeld(lua_State* L, const Type& type, std::shared_ptr<Source> source) {
  // The Held is built inside memory that Lua owns. Lua frees such memory without running a C++
  // destructor by itself, so the metatable has to see to the release of the source. The Type is
  // kept by address and must outlive the userdata.
  new (lua_newuserdatauv(L, sizeof(Held), 0)) Held{&type, std::move(source)};
  luaL_setmetatable(L, kHeld);
}

// Does not return: it ends in a throw on both paths.
void Want(lua_State* L, int index, std::string_view wanted) {
  if (lua_isnone(L, index)) throw ScriptError(Concat("wants ", wanted, ", has nothing"));
  size_t length = 0;
  const char* text = luaL_tolstring(L, index, &length);
  // The text belongs to the Lua string on the stack, so it is copied before the pop. At most 80
  // bytes are kept, so that a huge string doesn't fill the message.
  std::string has(text, std::min<size_t>(length, 80));
  lua_pop(L, 1);
  throw ScriptError(Concat("wants ", wanted, ", has ", has));
}

// Completes the sentence "wants ..." of Want: a 4-byte integer gives "a whole number of 32 bits",
// an optional is named like its element, and records, enums and pointers go by the name of their
// class.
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
    case Kind::kSignal:
      return "a signal";
    case Kind::kOptional:
      return NameOf(*type.element);
    default:
      return type.info && type.info() ? type.info()->name : "something else";
  }
}

namespace {

Object* ToObject(const Held& held) {
  const TypeInfo* info = InfoOfHeld(held);
  void* object = info && info->toObject ? held.Get() : nullptr;
  return object ? info->toObject(object) : nullptr;
}

// One byte gives -128 to 127 when signed and 0 to 255 when not. Eight bytes return early because
// the shifts below would overflow; they take the full range of a Lua integer, signed or not.
int64_t IntegerRange(const Type& type, bool low) {
  if (type.size == 8) return low ? INT64_MIN : INT64_MAX;
  int bits = int(type.size) * 8;
  if (!type.isSigned) return low ? 0 : (1LL << bits) - 1;
  return low ? -(1LL << (bits - 1)) : (1LL << (bits - 1)) - 1;
}

std::optional<int64_t> ToInteger(lua_State* L, int index, const Type& type) {
  int isInteger = 0;
  // The type is checked first because lua_tointegerx would also accept the text "10". A float with
  // a whole value passes, so 3.0 gives 3, while 3.5 gives nothing.
  int64_t number = lua_type(L, index) == LUA_TNUMBER ? lua_tointegerx(L, index, &isInteger) : 0;
  if (!isInteger || number < IntegerRange(type, true) || number > IntegerRange(type, false))
    return std::nullopt;
  return number;
}

// Scripts hold it as a text.
bool IsLetter(const Type& type) { return type.size == 1 && *type.id == typeid(char); }

const ConstantInfo* ToEnumerator(lua_State* L, int index, const Type& type) {
  if (lua_type(L, index) != LUA_TSTRING || !type.info()) return nullptr;
  return type.info()->FindConstant(lua_tostring(L, index));
}

// A list of plain pointers: a script may keep it longer than the objects live. Those that are gone read as nil.
struct ObjectsSource : OwnSource {
  // Runs parallel to the items of the copied list, but may be shorter when the constructor stops
  // at a row; hence the std::min in Get.
  std::vector<Ref<Object>> objects;
  ObjectsSource(const Type& t, const void* from) : OwnSource(t, from) {
    for (size_t i = 0; i < t.count(from); ++i) {
      void* item = t.at(OwnSource::Get(), i);
      Object* object = t.element->object(item);
      if (!object && t.element->get(item)) return;  // rows of a table: they stay
      objects.emplace_back(object);
    }
  }
  // Clears the pointers of dead objects before anyone can follow them. An entry that was null from
  // the start is left alone, as its Ref was not set.
  void* Get() override {
    void* list = OwnSource::Get();
    for (size_t i = 0; i < std::min(objects.size(), type.count(list)); ++i)
      if (objects[i].WasSet() && !objects[i]) {
        type.element->setObject(type.at(list, i), nullptr);
        objects[i] = nullptr;
      }
    return list;
  }
};

}  // namespace

// ---- C++ to Lua

void PushObject(lua_State* L, Object* object) {
  // One userdata per living object is kept in a registry table under the object's address, so
  // pushing the same object twice gives the same Lua value, which compares equal and works as a
  // table key.
  if (!object) return lua_pushnil(L);
  lua_rawgeti(L, LUA_REGISTRYINDEX, heldObjects);
  lua_rawgetp(L, -1, object);
  Held* known = ToHeld(L, -1);
  // An address can be used again after its object is destroyed. The old userdata then yields null
  // here and is replaced in the table, instead of being passed off as the new object.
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

// For a value that lies within something else, such as a field. Parts are held through the source,
// so what a script changes in them reaches the original; Push would hand out a copy. Numbers,
// texts and the like still go by value.
void PushInside(lua_State* L, const Type& type, std::shared_ptr<Source> source) {
  void* at = source->Get();
  if (!at) return lua_pushnil(L);
  // A plain pointer is good as long as what holds it.
  void* plain = type.kind == Kind::kPointer && !type.object(at) ? type.get(at) : nullptr;
  if (plain && type.info())
    return PushHeld(L, *type.info()->type, std::make_shared<PointerSource>(std::move(source), plain));
  bool hasParts = type.kind == Kind::kRecord || type.kind == Kind::kList || type.kind == Kind::kMap ||
                  type.kind == Kind::kSignal;
  // A ScriptValue is described as a record, but has to arrive as the Lua value it stands for, not
  // as a userdata around it.
  bool isHeld = hasParts && *type.id != typeid(ScriptValue);
  isHeld ? PushHeld(L, type, std::move(source)) : Push(L, type, at);
}

void Push(lua_State* L, const Type& type, const void* value) {
  luaL_checkstack(L, 8, nullptr);
  switch (type.kind) {
    case Kind::kBool:
      return lua_pushboolean(L, *static_cast<const bool*>(value));
    case Kind::kInt:
    case Kind::kEnum: {
      if (IsLetter(type)) return void(lua_pushlstring(L, static_cast<const char*>(value), 1));
      int64_t number = 0;
      // Fills the low bytes of a zeroed number, which counts on a little-endian machine.
      std::memcpy(&number, value, type.size);
      int spare = 64 - int(type.size) * 8;
      // Carries the sign up to 64 bits. An int8_t of -2 is read as 254; shifted left by 56 and
      // back again it becomes -2. Unsigned types skip this and stay 254.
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
      // What is no object is the row of a table: it stays.
      if (plain && type.info()) return PushHeld(L, *type.info()->type, std::make_shared<StaticSource>(plain));
      return PushObject(L, object);
    }
    case Kind::kRecord:
      if (*type.id == typeid(ScriptValue)) return PushValue(L, *static_cast<const ScriptValue*>(value));
      [[fallthrough]];
    case Kind::kList:
    case Kind::kMap:
    case Kind::kFunction:
      // A type that can't be copied can't be held by value, so the script gets nil.
      if (!type.copy) return lua_pushnil(L);
      if (type.kind == Kind::kList && type.element->kind == Kind::kPointer)
        return PushHeld(L, type, std::make_shared<ObjectsSource>(type, value));
      return PushHeld(L, type, std::make_shared<OwnSource>(type, value));
    default:
      return lua_pushnil(L);
  }
}

// ---- Lua to C++

Held* ToHeld(lua_State* L, int index) { return static_cast<Held*>(luaL_testudata(L, index, kHeld)); }

// Takes a class userdata or the name of a class as text; null for anything else and for a name
// that FindType doesn't know.
const TypeInfo* ToClass(lua_State* L, int index) {
  auto* held = static_cast<const TypeInfo**>(luaL_testudata(L, index, kClass));
  if (held) return *held;
  return lua_type(L, index) == LUA_TSTRING ? FindType(lua_tostring(L, index)) : nullptr;
}

// 0 means that it doesn't fit; a higher number means a closer match, up to 4. The integer 3 scores
// 4 for an int and 3 for a float, while 3.0 scores 2 and 4. Read has to accept whatever gets more
// than 0 here, so the two switches must change together.
int Fits(lua_State* L, int index, const Type& type) {
  int kind = lua_type(L, index);
  bool nil = kind == LUA_TNIL || kind == LUA_TNONE;
  Held* held = ToHeld(L, index);
  switch (type.kind) {
    case Kind::kBool:
      return kind == LUA_TBOOLEAN ? 4 : 0;
    case Kind::kInt:
      if (kind == LUA_TSTRING) return IsLetter(type) && lua_rawlen(L, index) == 1 ? 4 : 0;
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
      return held && held->type == &type && held->Get() ? 4 : kind == LUA_TTABLE ? 3 : 0;
    case Kind::kRecord:
      if (*type.id == typeid(ScriptValue)) return 1;
      if (*type.id == typeid(TypeInfo) && !held) return kind == LUA_TUSERDATA && ToClass(L, index) ? 4 : 0;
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
      // The cast is tried on a scratch pointer of the wanted type, as asking setObject is the way
      // to learn whether it succeeds. Nothing of the caller is touched.
      bool good = type.setObject(memory, object);
      type.destroy(memory);
      return good ? 3 : 0;
    }
    default:
      return 0;
  }
}

// Fills a record from a table in one of two ways: {3, 4} by position into the first two fields, {x
// = 3} by name. Fields that the table leaves out keep their values.
void ReadRecord(lua_State* L, int index, const Type& type, void* value) {
  const TypeInfo* info = type.info();
  size_t next = 1, length = lua_rawlen(L, index);
  for (const FieldInfo& field : info->fields) {
    if (next > length) break;
    lua_rawgeti(L, index, lua_Integer(next++));
    Read(L, lua_gettop(L), *field.type, field.In(value));
    lua_pop(L, 1);
  }
  // One positional item is enough to make the whole table positional; names beside it are not
  // looked at.
  if (length > 0) return;
  lua_pushnil(L);
  while (lua_next(L, index)) {
    // Starts anew at value for each entry, because FindField gets its address and may move it to
    // the part that holds the field.
    void* object = value;
    // lua_tostring would turn a number key into a text in place, which confuses lua_next; so the
    // type is checked first.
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
      // Lists that can grow append. One of fixed size is filled in place: with three items, a
      // table of four throws at i = 4.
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
    // A fresh key for each entry, since slot needs a finished C++ key to find or make the place
    // for the value.
    OwnSource key(*type.key, nullptr);
    Read(L, lua_gettop(L) - 1, *type.key, key.Get());
    Read(L, lua_gettop(L), *type.element, type.slot(value, key.Get()));
    lua_pop(L, 1);
  }
}

void Read(lua_State* L, int index, const Type& type, void* value) {
  // A relative index such as -1 would mean another value as soon as something is pushed.
  index = lua_absindex(L, index);
  luaL_checkstack(L, 8, nullptr);
  // The cases below lean on this check and don't repeat it: the enumerator is followed without a
  // null test, and the source of a shared object is cast statically.
  if (!Fits(L, index, type)) Want(L, index, NameOf(type));
  Held* held = ToHeld(L, index);
  bool nil = lua_isnoneornil(L, index);
  switch (type.kind) {
    case Kind::kBool:
      *static_cast<bool*>(value) = lua_toboolean(L, index);
      return;
    case Kind::kInt:
    case Kind::kEnum: {
      if (IsLetter(type) && lua_type(L, index) == LUA_TSTRING)
        return void(*static_cast<char*>(value) = *lua_tostring(L, index));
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
        // With nil the source is made from nothing, and assigning that empties the function.
        OwnSource none(type, held ? held->Get() : nullptr);
        return type.assign(value, none.Get());
      }
      lua_pushvalue(L, index);
      return type.wrap(value, std::make_shared<ScriptFunction>(L));
    case Kind::kList:
    case Kind::kMap: {
      if (!type.assign) throw ScriptError("can only be read");
      if (held) return type.assign(value, held->Get());
      OwnSource made(type, value);  // what it gets may come from itself
      ReadTable(L, index, type, made.Get());
      // Comes last, so if an item doesn't fit and throws, value still has its old contents.
      return type.assign(value, made.Get());
    }
    case Kind::kRecord:
      if (*type.id == typeid(ScriptValue)) {
        lua_pushvalue(L, index);
        *static_cast<ScriptValue*>(value) = TakeValue(L);
        return;
      }
      if (!held) return ReadRecord(L, index, type, value);
      if (!type.assign) Want(L, index, "something that can be copied");
      // As finds the part that matches the wanted type, so from an object of a derived class just
      // the base part is copied.
      return type.assign(value, As(held->Get(), InfoOfHeld(*held), type.info()));
    case Kind::kShared:
      if (nil) return type.adopt(value, nullptr, nullptr);
      if (!held) return ReadRecord(L, index, *type.info()->type, type.makeNew(value));
      // The owner and the address go in separately: the count is shared with the script's holder,
      // while the pointer is shifted to the wanted base.
      return type.adopt(value, static_cast<SharedSource*>(held->source.get())->object,
                        As(held->Get(), InfoOfHeld(*held), type.info()));
    case Kind::kRef:
    case Kind::kPointer: {
      void* object = nil ? nullptr : held->Get();
      Object* whole = object ? ToObject(*held) : nullptr;
      // Nil and destroyed objects both end as a null pointer. What is there but is no Object, such
      // as a row of a table, is set by its plain address below.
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

}  // namespace engine::script
