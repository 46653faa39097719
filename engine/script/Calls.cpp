#include "engine/reflect/Property.h"
#include "engine/script/Held.h"
#include "engine/script/ScriptRules.h"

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

bool IsObject(const Type& type) {
  return type.kind == Kind::kShared || type.kind == Kind::kRef || type.kind == Kind::kPointer;
}

// Operations that share a name, and what runs in place of one of them while its Original is asked for.
struct Asked {
  const std::vector<Overload>& overloads;
  const Replacing* from = nullptr;

  // Whether nil may stand for that argument: as an empty text or list, or as an object that the operation can do without.
  // Who runs in place of an operation hands on what C++ has handed him, none included.
  bool TakesNone(const MethodInfo& method, size_t i) const {
    const Type& type = *method.arguments[i];
    if (CanBeEmpty(type)) return true;
    bool isObject = IsObject(type);
    if (!isObject && type.kind != Kind::kRecord) return false;
    if (method.outputs >> i & 1) return true;  // the operation gives it
    if (isObject && from && &from->method == &method && !type.get(from->arguments[i])) return true;
    return std::ranges::any_of(overloads, [&](const Overload& one) {
      const MethodInfo& other = *one.method;
      if (&other == &method) return ScriptRules::takesNone && ScriptRules::takesNone(*one.owner, method.name);
      // An object with a default value can be left out.
      return isObject && other.arguments.size() <= i &&
             std::equal(other.arguments.begin(), other.arguments.end(), method.arguments.begin());
    });
  }
};

// The arguments of one call in C++ form.
class Arguments {
 public:
  // Without `asked` nil may stand for any object.
  Arguments(lua_State* L, const MethodInfo& method, int first, const Asked* asked = nullptr) {
    for (size_t i = 0; i < method.arguments.size(); ++i) {
      int index = first + int(i);
      try {
        Add(L, index, *method.arguments[i],
            lua_isnoneornil(L, index) &&
                (asked ? asked->TakesNone(method, i) : IsObject(*method.arguments[i])));
      } catch (const ScriptError& error) {
        throw ScriptError(Concat(method.name, ": argument ", i + 1, " ", error.what()));
      }
    }
  }
  void** Get() { return pointers_.data(); }

 private:
  void Add(lua_State* L, int index, const Type& type, bool isNone) {
    bool isRecord = type.kind == Kind::kRecord && *type.id != typeid(ScriptValue);
    Held* held = isRecord || IsObject(type) ? ToHeld(L, index) : nullptr;
    if (held && !held->Get()) Want(L, index, NameOf(type));
    // Objects are handed on as they are, not as copies; so are classes.
    bool isClass = isRecord && !held && *type.id == typeid(TypeInfo);
    if (isClass && !Fits(L, index, type)) Want(L, index, "a class");
    if (isClass) return pointers_.push_back(const_cast<TypeInfo*>(ToClass(L, index)));
    if (isRecord && held) {
      pointers_.push_back(As(held->Get(), InfoOfHeld(*held), type.info()));
      return pointers_.back() ? void() : Want(L, index, NameOf(type));
    }
    if (!type.construct) Want(L, index, NameOf(type));
    own_.push_back(std::make_unique<OwnSource>(type, nullptr));
    pointers_.push_back(own_.back()->Get());
    if (isNone) return;
    if ((isRecord || IsObject(type)) && lua_isnoneornil(L, index)) Want(L, index, NameOf(type));
    // A value that is left out at the end is 0, false or the like.
    if (!lua_isnone(L, index)) Read(L, index, type, pointers_.back());
  }

  std::vector<void*> pointers_;
  std::vector<std::unique_ptr<OwnSource>> own_;
};

// The overload that the arguments fit best, in a replacement that which was called. Missing ones at the end count as
// defaults. Surplus ones are dropped where no overload takes as many.
const Overload& Choose(lua_State* L, const Asked& asked, int first, bool isStatic) {
  auto& [overloads, from] = asked;
  if (overloads.size() == 1) return overloads[0];
  int given = std::max(0, lua_gettop(L) - first + 1), told = given;
  while (told > 0 && lua_isnil(L, first + told - 1)) --told;
  bool isExact = std::ranges::any_of(overloads, [&](const Overload& one) {
    return one.method->isStatic == isStatic && int(one.method->arguments.size()) == given;
  });
  const Overload* best = nullptr;
  int bestScore = -3;  // below 0: it does not fit
  for (const Overload& overload : overloads) {
    const MethodInfo& method = *overload.method;
    int wanted = int(method.arguments.size());
    if (method.isStatic != isStatic || (isExact && wanted < told)) continue;
    int score = given > wanted ? 0 : 100 - 10 * (wanted - given);
    for (int i = 0; i < std::min(wanted, given) && score >= 0; ++i) {
      const Type& type = *method.arguments[size_t(i)];
      bool isNone = lua_isnil(L, first + i), takesNone = isNone && asked.TakesNone(method, size_t(i));
      int fit = takesNone ? 1 : isNone && IsObject(type) ? 0 : Fits(L, first + i, type);
      score = fit ? score + fit : wanted == given ? -1 : -2;
    }
    if (score >= 0 && wanted == given && from && &from->method == &method) return overload;
    if (score > bestScore) {
      best = &overload;
      bestScore = score;
    }
  }
  return *best;
}

// A list that was changed in place: the script's own changes, too.
void GiveBack(lua_State* L, int index, const Type& type, void* list) {
  Held* held = ToHeld(L, index);
  if (void* own = held ? held->Get() : nullptr) type.assign(own, list);
  if (!lua_istable(L, index)) return;
  lua_Integer count = lua_Integer(type.count(list)), before = lua_Integer(lua_rawlen(L, index));
  for (lua_Integer i = 0; i < std::max(count, before); ++i) {
    i < count ? Push(L, *type.element, type.at(list, size_t(i))) : lua_pushnil(L);
    lua_rawseti(L, index, i + 1);
  }
}

// What runs in place of one of these operations.
const Replacing* FindReplacing(const std::vector<Overload>& overloads) {
  const Replacing* one = replacing;
  auto isIt = [&](const Overload& overload) { return overload.method == &one->method; };
  while (one && std::ranges::none_of(overloads, isIt)) one = one->outer;
  return one;
}

// Calls with the object (when the operation wants one) at `first`, its arguments behind it.
int CallOperation(lua_State* L, const std::vector<Overload>& overloads, int first, bool original) {
  Asked asked{overloads, original ? FindReplacing(overloads) : nullptr};
  Held* self = ToHeld(L, first);
  // A class may have an operation both for itself and for its objects.
  auto isForSelf = [&](const Overload& one) {
    return !one.method->isStatic && self && As(self->Get(), InfoOfHeld(*self), one.owner);
  };
  bool isStatic = std::ranges::any_of(overloads, [](auto& one) { return one.method->isStatic; }) &&
                  std::ranges::none_of(overloads, isForSelf);
  // Asked of an object, an operation of the class leaves that out, unless it takes one there.
  auto takesSelf = [&](const Overload& one) {
    return !one.method->arguments.empty() && Fits(L, first, *one.method->arguments[0]);
  };
  if (isStatic && self && As(self->Get(), InfoOfHeld(*self), overloads[0].owner) &&
      std::ranges::none_of(overloads, takesSelf))
    ++first;
  std::shared_ptr<Source> keep;
  void* object = nullptr;
  const Overload& chosen = Choose(L, asked, isStatic ? first : first + 1, isStatic);
  const MethodInfo& method = *chosen.method;
  if (!isStatic) {
    if (!self) throw ScriptError(Concat(method.name, " wants its object: call it with ':'"));
    keep = self->source;
    object = As(self->Get(), InfoOfHeld(*self), chosen.owner);
    if (!object) throw ScriptError(Concat(method.name, ": the object is gone or no ", chosen.owner->name));
    ++first;
  }
  Arguments arguments(L, method, first, &asked);

  int results = 0, top = lua_gettop(L);
  const Type& type = *method.result;
  if (type.kind == Kind::kVoid) {
    method.call(object, arguments.Get(), nullptr, original);
  } else {
    std::unique_ptr<char[]> room(new char[type.size]);
    method.call(object, arguments.Get(), room.get(), original);
    std::unique_ptr<void, void (*)(void*)> result(room.get(), type.destroy);
    void* plain = type.kind == Kind::kPointer && !type.object(room.get()) ? type.get(room.get()) : nullptr;
    if (plain && keep && type.info())
      PushHeld(L, *type.info()->type, std::make_shared<PointerSource>(keep, plain));
    else
      Push(L, type, room.get());
    ++results;
  }
  for (size_t i = 0; i < method.arguments.size(); ++i)
    if (method.outputs >> i & 1) {
      if (int index = first + int(i); index <= top && method.arguments[i]->kind == Kind::kList)
        GiveBack(L, index, *method.arguments[i], arguments.Get()[i]);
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
  if (at->second[0].method->outputs & kProperty) {
    lua_settop(L, 1);
    return CallOperation(L, at->second, 1, false);
  }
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
  // Some scripts still ask for a list as if it were an operation: object:List(). A loop that lacks ipairs brings no object.
  if (held.type->kind == Kind::kList && ToHeld(L, 2)) {
    lua_settop(L, 1);
    return 1;
  }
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
