#include "engine/reflect/DeepCopy.h"
#include "engine/script/Held.h"
#include "engine/script/ScriptRules.h"

// What scripts see of the described classes: values with fields and operations, lists, maps and the classes
// themselves.
namespace engine::script {
namespace {

// Of a field or constant that the class has: the one among it and its bases that declares it has to be open.
template <class Member>
void DemandMember(lua_State* L, const TypeInfo* info, const Member& member,
                  std::span<const Member> TypeInfo::*members) {
  auto declares = [&] {
    std::span<const Member> own = info->*members;
    return !own.empty() && !std::less<>()(&member, &own.front()) && !std::less<>()(&own.back(), &member);
  };
  while (!declares()) info = info->base();
  DemandOpen(L, info, member.name);
}

bool PushConstant(lua_State* L, const TypeInfo* info, std::string_view name) {
  const ConstantInfo* constant = info->FindConstant(name);
  if (!constant) return false;
  DemandMember(L, info, *constant, &TypeInfo::constants);
  constant->text ? (void)lua_pushstring(L, constant->text)
  : constant->varies
      ? PushInside(L, *constant->type, std::make_shared<StaticSource>(const_cast<void*>(constant->value)))
  : constant->list  ? Push(L, *constant->type, constant->list())
  : constant->value ? Push(L, *constant->type, constant->value)
                    : lua_pushinteger(L, constant->number);
  return true;
}

// ---- Held values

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

int AddListener(lua_State* L) {
  Held& held = Self(L);
  void* signal = Alive(held);
  if (lua_type(L, 2) != LUA_TFUNCTION) Want(L, 2, "a function");
  OwnSource listener(*held.type->element, nullptr);
  Read(L, 2, *held.type->element, listener.Get());
  lua_pushinteger(L, held.type->listen(signal, listener.Get()));
  return 1;
}

int RemoveListener(lua_State* L) {
  Held& held = Self(L);
  held.type->unlisten(Alive(held), uint32_t(luaL_optinteger(L, 2, 0)));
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
  if (type.kind == Kind::kSignal) {
    if (name != "Add" && name != "Remove") throw ScriptError(Concat("a signal has no ", name));
    lua_pushcfunction(L, name == "Add" ? Safe<AddListener> : Safe<RemoveListener>);
    return 1;
  }
  if (!info) throw ScriptError("this value has no fields");
  if (PushMethod(L, info, name)) return 1;
  void* object = Alive(held);
  void* owner = object;
  if (const FieldInfo* field = info->FindField(name, &owner)) {
    DemandMember(L, info, *field, &TypeInfo::fields);
    size_t offset = size_t(static_cast<char*>(field->In(owner)) - static_cast<char*>(object));
    PushInside(L, *field->type, std::make_shared<FieldSource>(held.source, offset));
    return 1;
  }
  if (PushConstant(L, info, name)) return 1;
  if (ScriptRules::forRecords && !info->toObject && PushMethod(L, ScriptRules::forRecords, name)) return 1;
  throw ScriptError(Concat(info->name, " has no ", name));
}

int NewIndex(lua_State* L) {
  Held& held = Self(L);
  const Type& type = *held.type;
  void* object = Alive(held);
  bool hasItems = type.kind == Kind::kList || type.kind == Kind::kMap;
  if (hasItems && !type.assign) throw ScriptError(Concat("this is ", NameOf(type), " that can only be read"));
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
  DemandMember(L, info, *field, &TypeInfo::fields);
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

// The next of the pairs that Pairs has copied: keys and values by turns.
int NextPair(lua_State* L) {
  lua_Integer at = lua_tointeger(L, lua_upvalueindex(2));
  lua_pushinteger(L, at + 2);
  lua_replace(L, lua_upvalueindex(2));
  lua_rawgeti(L, lua_upvalueindex(1), at + 1);
  lua_rawgeti(L, lua_upvalueindex(1), at + 2);
  return 2;
}

// for key, value in pairs(x): in the order of x, and over a copy, so that the list may change meanwhile.
int Pairs(lua_State* L) {
  Held& held = Self(L);
  const Type& type = *held.type;
  lua_newtable(L);
  int copy = lua_gettop(L);
  lua_Integer count = 0;
  auto take = [&] {
    if (lua_isnil(L, -1)) return lua_pop(L, 2);
    lua_rawseti(L, copy, count + 2);
    lua_rawseti(L, copy, count + 1);
    count += 2;
  };
  void* object = Alive(held);
  if (type.kind == Kind::kMap)
    type.walk(object, [&](const void* key, const void*) {
      Push(L, *type.key, key);
      PushInside(L, *type.element, std::make_shared<MapSource>(held.source, type, key));
      take();
    });
  if (type.kind == Kind::kList)
    for (size_t i = 0; i < type.count(object); ++i) {
      lua_pushinteger(L, lua_Integer(i + 1));
      PushInside(L, *type.element, std::make_shared<ItemSource>(held.source, type, i));
      take();
    }
  lua_pushinteger(L, 0);
  lua_pushcclosure(L, NextPair, 2);
  return 1;
}

int Equal(lua_State* L) {
  Held *a = ToHeld(L, 1), *b = ToHeld(L, 2);
  lua_pushboolean(L, a && b && a->Get() == b->Get() && a->Get());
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
  if (PushConstant(L, info, name)) return 1;
  if (PushMethod(L, info, name)) return 1;
  const TypeInfo* inner = FindType(Concat(info->qualified, "::", name));
  if (!inner) throw ScriptError(Concat(info->name, " has no ", name));
  DemandOpen(L, inner);
  PushClass(L, inner);
  return 1;
}

int SetStatic(lua_State* L) {
  const TypeInfo* info = ToClass(L, 1);
  std::string name = lua_type(L, 2) == LUA_TSTRING ? lua_tostring(L, 2) : "";
  const ConstantInfo* field = info->FindConstant(name);
  if (!field || !field->varies) throw ScriptError(Concat(info->name, " has no static field ", name));
  DemandMember(L, info, *field, &TypeInfo::constants);
  Read(L, 3, *field->type, const_cast<void*>(field->value));
  return 0;
}

// Class(), Class(3, 4) with values for the fields in their order or for the class's own New, Class{x = 3}.
int Construct(lua_State* L) {
  const TypeInfo* info = ToClass(L, 1);
  DemandOpen(L, info);
  if (lua_gettop(L) > 1 && !lua_istable(L, 2) && info->FindMethod("New") && PushMethod(L, info, "New")) {
    lua_replace(L, 1);
    Call(L, lua_gettop(L) - 1, 1);
    return 1;
  }
  std::shared_ptr<void> object = MakeShared(*info);
  if (!object) throw ScriptError(Concat(info->name, " cannot be made"));
  void* made = object.get();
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
  DemandOpen(L, info);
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

void PushDeepCopy(lua_State* L, const ScriptValue& value) {
  PushValue(L, value);
  Held* held = ToHeld(L, -1);
  const TypeInfo* info = held ? InfoOfHeld(*held) : nullptr;
  void* object = info ? held->Get() : nullptr;
  if (!object) return;
  DemandOpen(L, info);
  if (auto copy = DeepCopy(*info, object)) PushHeld(L, *info->type, std::make_shared<SharedSource>(copy));
}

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
           {"__newindex", Safe<SetStatic>},
           {"__call", Safe<Construct>},
           {"__eq", SameClass},
           {"__tostring", DescribeClass}});
  lua_register(L, "Original", Safe<Original>);

  lua_newtable(L);
  lua_createtable(L, 0, 1);
  lua_pushstring(L, "v");
  lua_setfield(L, -2, "__mode");
  lua_setmetatable(L, -2);
  heldObjects = luaL_ref(L, LUA_REGISTRYINDEX);

  lua_pushglobaltable(L);
  lua_createtable(L, 0, 1);
  lua_pushcfunction(L, Safe<GlobalIndex>);
  lua_setfield(L, -2, "__index");
  lua_setmetatable(L, -2);
  lua_pop(L, 1);
}

}  // namespace engine::script
