#include "engine/script/Held.h"

// Scripts call operations of C++ classes.
namespace engine::script {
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

// The overload that the arguments fit best. Missing ones at the end count as defaults, surplus ones are dropped.
const Overload& Choose(lua_State* L, const std::vector<Overload>& overloads, int first) {
  if (overloads.size() == 1) return overloads[0];
  const Overload* best = &overloads[0];
  int bestScore = -1;
  int given = lua_gettop(L) - first + 1;
  for (const Overload& overload : overloads) {
    int wanted = int(overload.method->arguments.size());
    int score = given > wanted ? 0 : 100 - 10 * (wanted - given);
    for (int i = 0; i < std::min(wanted, given) && score >= 0; ++i) {
      int fit = Fits(L, first + i, *overload.method->arguments[i]);
      score = fit ? score + fit : -1;
    }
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

}  // namespace

bool PushMethod(lua_State* L, const TypeInfo* info, std::string_view name) {
  // Kept for the whole run: classes do not change.
  static std::map<std::pair<const TypeInfo*, std::string>, std::vector<Overload>, std::less<>> known;
  auto [at, isNew] = known.try_emplace({info, std::string(name)});
  if (isNew) at->second = FindOverloads(info, name);
  if (at->second.empty()) return false;
  DemandOpen(L, at->second[0].owner, at->second[0].method->name);
  lua_pushlightuserdata(L, &at->second);
  lua_pushcclosure(L, Safe<CallMethod>, 1);
  return true;
}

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
  DemandOpen(L, overloads[0].owner, overloads[0].method->name);
  lua_remove(L, 2);
  return CallOperation(L, overloads, 1, true);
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

}  // namespace engine::script
