#include "engine/script/Script.h"

#include "engine/base/Log.h"
#include "engine/script/Values.h"

namespace engine {
namespace {

lua_State* gState = nullptr;
uint32_t gEnvironment = 0;
std::function<std::optional<std::string>(const std::string&)> gLoader;
Script::List gList = nullptr;
// What it said; names stand in the descriptions, so that their places are enough.
std::map<std::pair<const TypeInfo*, const char*>, bool> gIsOpen;
// What keeps the replacements of operations alive.
std::map<ScriptSlot*, std::unique_ptr<ScriptFunction>> gReplacements;
// The slots of classes for what they inherit. They stay, with or without a function.
std::map<std::pair<const TypeInfo*, ScriptSlot*>, ScriptSlot> gHeirs;

constexpr int kGlobals = LUA_RIDX_GLOBALS;

int Trace(lua_State* L) {
  const char* message = luaL_tolstring(L, 1, nullptr);
  luaL_traceback(L, L, message, 1);
  return 1;
}

std::string Popped(lua_State* L) {
  size_t length = 0;
  const char* text = lua_tolstring(L, -1, &length);
  std::string copy(text ? text : "", length);
  lua_pop(L, 1);
  return copy;
}

// What stands before the name of a text; errors show neither.
constexpr char kUsual = '=', kTrusted = '@';

// Leaves the compiled text on the stack.
void Compile(lua_State* L, std::string_view text, const std::string& name, char kind = kUsual) {
  if (luaL_loadbufferx(L, text.data(), text.size(), (kind + name).c_str(), "t") != LUA_OK)
    throw ScriptError(Popped(L));
}

int LoadModule(lua_State* L) {
  std::string module = lua_tostring(L, 1);
  auto text = gLoader ? gLoader(module) : std::nullopt;
  if (!text) {
    lua_pushstring(L, ("no script '" + module + "'").c_str());
    return 1;
  }
  Compile(L, *text, module);
  return 1;
}

int Print(lua_State* L) {
  std::string line;
  for (int i = 1, count = lua_gettop(L); i <= count; ++i) {
    size_t length = 0;
    const char* text = luaL_tolstring(L, i, &length);
    line.append(i > 1 ? "\t" : "").append(text, length);
    lua_pop(L, 1);
  }
  LogInfo(line);
  return 0;
}

// The slot for an operation of the class's own, or its slot for one that it inherits.
ScriptSlot* FindSlot(lua_State* L, const TypeInfo* info, std::string_view name) {
  if (name == ".ctor") return info->constructor;
  for (const TypeInfo* at = info; at; at = info->made && at->base ? at->base() : nullptr)
    for (const MethodInfo& method : at->methods) {
      if (name != method.name || !method.slot) continue;
      script::DemandOpen(L, at, method.name);
      if (at == info) return method.slot;
      auto [heir, isNew] = gHeirs.try_emplace({info, method.slot});
      if (isNew)
        heir->second = {nullptr, method.slot->owner, std::exchange(method.slot->next, &heir->second), info};
      return &heir->second;
    }
  return nullptr;
}

// Replace(Class, "Operation", function or nil)
int Replace(lua_State* L) {
  const TypeInfo* info = script::ToClass(L, 1);
  std::string name = lua_isstring(L, 2) ? lua_tostring(L, 2) : "";
  if (!info) throw ScriptError("Replace wants a class, an operation and a function");
  ScriptSlot* slot = FindSlot(L, info, name);
  if (!slot) throw ScriptError(Concat(info->name, " has no operation ", name, " that can be replaced"));
  script::DemandOpen(L, info);
  slot->function = nullptr;
  gReplacements.erase(slot);
  if (lua_isnoneornil(L, 3)) return 0;
  lua_settop(L, 3);
  auto& kept = gReplacements[slot];
  kept = std::make_unique<ScriptFunction>(L);
  slot->function = kept.get();
  return 0;
}

int IsNull(lua_State* L) {
  Held* held = script::ToHeld(L, 1);
  lua_pushboolean(L, held ? !held->Get() : lua_isnoneornil(L, 1));
  return 1;
}

// What a script gives back. Nil leaves a text or list as it was: that of a result is empty.
void ReadGiven(lua_State* L, int index, const Type& type, void* value) {
  if (!lua_isnoneornil(L, index) || !script::CanBeEmpty(type)) script::Read(L, index, type, value);
}

void RunReplacementInLua(const ScriptSlot& slot, const MethodInfo& method, void* object, void** arguments,
                         void* result) {
  lua_State* L = gState;
  if (!L || !slot.function->Push(L)) return;
  const TypeInfo* owner = slot.owner();
  int count = 0;
  if (object) {
    script::PushObject(L, owner->toObject ? owner->toObject(object) : nullptr);
    ++count;
  }
  for (size_t i = 0; i < method.arguments.size(); ++i, ++count) {
    // Objects as they are, not as copies.
    const Type& type = *method.arguments[i];
    const TypeInfo* info = type.kind == Kind::kRecord && type.info ? type.info() : nullptr;
    Object* whole = info && info->toObject ? info->toObject(arguments[i]) : nullptr;
    whole ? script::PushObject(L, whole) : script::Push(L, type, arguments[i]);
  }
  // The result, then what the operation writes back.
  int top = lua_gettop(L) - count - 1;
  struct Now : script::Replacing {
    ~Now() { script::replacing = outer; }
  } now{{method, arguments, script::replacing}};
  script::replacing = &now;
  script::Call(L, count, LUA_MULTRET);
  int next = top + 1;
  if (method.result->kind != Kind::kVoid && result) {
    if (next > lua_gettop(L)) lua_pushnil(L);
    ReadGiven(L, next++, *method.result, result);
  }
  for (size_t i = 0; i < method.arguments.size(); ++i)
    if (method.outputs >> i & 1 && next <= lua_gettop(L))
      ReadGiven(L, next++, *method.arguments[i], arguments[i]);
  lua_settop(L, top);
}

void RunScriptInLua(ScriptFunction& function, std::span<const Type* const> arguments, void** values,
                    const Type& result, void* resultAt) {
  lua_State* L = gState;
  if (!L || !function.Push(L)) return;
  for (size_t i = 0; i < arguments.size(); ++i) script::Push(L, *arguments[i], values[i]);
  bool wanted = result.kind != Kind::kVoid;
  script::Call(L, int(arguments.size()), wanted);
  if (!wanted) return;
  ReadGiven(L, -1, result, resultAt);
  lua_pop(L, 1);
}

}  // namespace

namespace script {

// What counts is the text that asks: trusted ones and others call each other.
void DemandOpen(lua_State* L, const TypeInfo* info, const char* member) {
  auto [known, isNew] = gIsOpen.try_emplace({info, member});
  if (isNew) known->second = !gList || gList(*info, member);
  lua_Debug caller;
  if (known->second ||
      (lua_getstack(L, 1, &caller) && lua_getinfo(L, "S", &caller) && caller.source[0] == kTrusted))
    return;
  throw ScriptError(Concat(info->name, *member ? "." : "", member, " is not open to scripts"));
}

lua_State* State() { return gState; }
uint32_t Environment() { return gEnvironment; }

void Call(lua_State* L, int arguments, int results) {
  int at = lua_gettop(L) - arguments;
  lua_pushcfunction(L, Trace);
  lua_insert(L, at);
  // C++ that this call reaches must use the same Lua thread.
  lua_State* before = std::exchange(gState, L);
  int status = lua_pcall(L, arguments, results, at);
  gState = before;
  lua_remove(L, at);
  if (status != LUA_OK) throw ScriptError(Popped(L));
}

}  // namespace script

// ---- ScriptFunction

ScriptFunction::ScriptFunction(lua_State* from)
    : reference_(luaL_ref(from, LUA_REGISTRYINDEX)), environment_(gEnvironment) {}

ScriptFunction::~ScriptFunction() {
  if (gState && environment_ == gEnvironment) luaL_unref(gState, LUA_REGISTRYINDEX, reference_);
}

bool ScriptFunction::Push(lua_State* to) const {
  if (!gState || environment_ != gEnvironment) return false;
  luaL_checkstack(to, 32, nullptr);
  lua_rawgeti(to, LUA_REGISTRYINDEX, reference_);
  return true;
}

// ---- ScriptValue

// Makes a ScriptValue of the top of the stack and removes that.
class ScriptState {
 public:
  static ScriptValue Take(lua_State* L) {
    ScriptValue value;
    if (lua_isnil(L, -1))
      lua_pop(L, 1);
    else
      value.held_ = std::make_shared<ScriptFunction>(L);
    return value;
  }
  static void Push(lua_State* L, const ScriptValue& value) {
    if (!value.held_ || !value.held_->Push(L)) lua_pushnil(L);
  }
};

namespace script {
void PushValue(lua_State* L, const ScriptValue& value) { ScriptState::Push(L, value); }
ScriptValue TakeValue(lua_State* L) { return ScriptState::Take(L); }
}  // namespace script

ScriptValue::ScriptValue(const Type& type, const void* value) {
  if (!gState) return;
  luaL_checkstack(gState, 32, nullptr);
  script::Push(gState, type, value);
  *this = ScriptState::Take(gState);
}

// Runs code with the value on the stack and leaves the stack as it was.
template <class Code>
static auto With(const ScriptValue& value, Code code) {
  lua_State* L = gState;
  using Result = decltype(code(L));
  if (!L) return Result{};
  int top = lua_gettop(L);
  script::PushValue(L, value);
  struct Restore {
    lua_State* L;
    int top;
    ~Restore() { lua_settop(L, top); }
  } restore{L, top};
  return code(L);
}

bool ScriptValue::Fits(const Type& type) const {
  return With(*this, [&](lua_State* L) { return script::Fits(L, lua_gettop(L), type) > 0; });
}
bool ScriptValue::Read(const Type& type, void* value) const {
  return With(*this, [&](lua_State* L) {
    if (script::Fits(L, lua_gettop(L), type) == 0) return false;
    script::Read(L, lua_gettop(L), type, value);
    return true;
  });
}

// Tables and objects answer alike; errors in their metamethods come out as ScriptErrors.
static int GetEntry(lua_State* L) {
  lua_gettable(L, 1);
  return 1;
}
static int SetEntry(lua_State* L) {
  lua_settable(L, 1);
  return 0;
}

ScriptValue ScriptValue::Get(std::string_view name) const {
  return With(*this, [&](lua_State* L) {
    if (lua_isnil(L, -1)) return ScriptValue();
    lua_pushcfunction(L, GetEntry);
    lua_insert(L, -2);
    lua_pushlstring(L, name.data(), name.size());
    script::Call(L, 2, 1);
    return ScriptState::Take(L);
  });
}

void ScriptValue::Set(std::string_view name, const ScriptValue& value) const {
  With(*this, [&](lua_State* L) {
    if (lua_isnil(L, -1)) return 0;
    lua_pushcfunction(L, SetEntry);
    lua_insert(L, -2);
    lua_pushlstring(L, name.data(), name.size());
    ScriptState::Push(L, value);
    script::Call(L, 3, 0);
    return 0;
  });
}

int ScriptValue::Length() const {
  return With(*this, [](lua_State* L) { return lua_isnil(L, -1) ? 0 : int(luaL_len(L, -1)); });
}

ScriptValue ScriptValue::At(int index) const {
  return With(*this, [&](lua_State* L) {
    if (lua_isnil(L, -1)) return ScriptValue();
    lua_pushcfunction(L, GetEntry);
    lua_insert(L, -2);
    lua_pushinteger(L, index);
    script::Call(L, 2, 1);
    return ScriptState::Take(L);
  });
}

ScriptValue ScriptValue::Call(const std::vector<ScriptValue>& arguments) const {
  return With(*this, [&](lua_State* L) {
    if (lua_isnil(L, -1)) return ScriptValue();
    luaL_checkstack(L, int(arguments.size()) + 8, nullptr);
    for (const ScriptValue& argument : arguments) ScriptState::Push(L, argument);
    script::Call(L, int(arguments.size()), 1);
    return ScriptState::Take(L);
  });
}

// ---- Script

void Script::Open() {
  if (gState) return;
  lua_State* L = luaL_newstate();
  gState = L;
  ++gEnvironment;
  for (auto [name, open] : std::initializer_list<luaL_Reg>{{LUA_GNAME, luaopen_base},
                                                           {LUA_LOADLIBNAME, luaopen_package},
                                                           {LUA_COLIBNAME, luaopen_coroutine},
                                                           {LUA_TABLIBNAME, luaopen_table},
                                                           {LUA_STRLIBNAME, luaopen_string},
                                                           {LUA_MATHLIBNAME, luaopen_math},
                                                           {LUA_UTF8LIBNAME, luaopen_utf8}}) {
    luaL_requiref(L, name, open, 1);
    lua_pop(L, 1);
  }
  // Scripts come from the game's own set only: no files, no native code.
  for (const char* name : {"dofile", "loadfile", "load"}) {
    lua_pushnil(L);
    lua_setglobal(L, name);
  }
  lua_getglobal(L, "package");
  for (const char* name : {"loadlib", "searchpath"}) {
    lua_pushnil(L);
    lua_setfield(L, -2, name);
  }
  lua_createtable(L, 2, 0);
  lua_getfield(L, -2, "searchers");
  lua_rawgeti(L, -1, 1);  // what package.preload holds
  lua_rawseti(L, -3, 1);
  lua_pop(L, 1);
  lua_pushcfunction(L, script::Safe<LoadModule>);
  lua_rawseti(L, -2, 2);
  lua_setfield(L, -2, "searchers");
  lua_pop(L, 1);

  lua_register(L, "print", Print);
  lua_register(L, "Replace", script::Safe<Replace>);
  lua_register(L, "IsNull", script::Safe<IsNull>);
  script::OpenClasses(L);
  RunReplacement = RunReplacementInLua;
  RunScript = RunScriptInLua;
}

void Script::Close() {
  if (!gState) return;
  for (auto& [slot, function] : gReplacements) slot->function = nullptr;
  gReplacements.clear();
  lua_State* L = std::exchange(gState, nullptr);
  ++gEnvironment;
  lua_close(L);
  SetList(nullptr);
}

bool Script::IsOpen() { return gState != nullptr; }
void Script::SetList(List list) {
  gList = list;
  gIsOpen.clear();
}

ScriptValue Script::RunTrusted(std::string_view text, const std::string& name) {
  Open();
  Compile(gState, text, name, kTrusted);
  script::Call(gState, 0, 1);
  return ScriptState::Take(gState);
}

void Script::SetLoader(std::function<std::optional<std::string>(const std::string&)> loader) {
  gLoader = std::move(loader);
}

ScriptValue Script::Run(std::string_view text, const std::string& name, const ScriptValue& environment) {
  Open();
  Compile(gState, text, name);
  if (environment) {
    ScriptState::Push(gState, environment);
    if (!lua_setupvalue(gState, -2, 1)) lua_pop(gState, 1);
  }
  script::Call(gState, 0, 1);
  return ScriptState::Take(gState);
}

ScriptValue Script::Require(const std::string& module) { return Global("require")(module); }

ScriptValue Script::Global(std::string_view name) {
  Open();
  lua_rawgeti(gState, LUA_REGISTRYINDEX, kGlobals);
  return ScriptState::Take(gState).Get(name);
}

void Script::SetGlobal(std::string_view name, const ScriptValue& value) {
  Open();
  ScriptState::Push(gState, value);
  lua_setglobal(gState, std::string(name).c_str());
}

ScriptValue Script::NewEnvironment(const ScriptValue& self) {
  Open();
  lua_newtable(gState);
  ScriptState::Push(gState, self);
  lua_setfield(gState, -2, "self");
  lua_createtable(gState, 0, 1);
  lua_rawgeti(gState, LUA_REGISTRYINDEX, kGlobals);
  lua_setfield(gState, -2, "__index");
  lua_setmetatable(gState, -2);
  return ScriptState::Take(gState);
}

std::pair<const TypeInfo*, void*> ScriptValue::Described() const {
  return With(*this, [](lua_State* L) -> std::pair<const TypeInfo*, void*> {
    Held* held = script::ToHeld(L, lua_gettop(L));
    if (!held || held->type->kind != Kind::kRecord || !held->type->info) return {};
    return {held->type->info(), held->Get()};
  });
}

ScriptValue Script::DeepCopy(const ScriptValue& value) {
  return With(value, [&](lua_State* L) {
    script::PushDeepCopy(L, value);
    return ScriptState::Take(L);
  });
}

void Script::Update() {
  if (gState) lua_gc(gState, LUA_GCSTEP, 0);
}

}  // namespace engine
