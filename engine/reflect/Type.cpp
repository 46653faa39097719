/*
 * Gathers the type descriptions that the linker lays side by side into one registry, and finds
 * them by name, by C++ type or from a living object. Members are sought by binary search in a
 * class and then up its described bases, with the object pointer moved along. The registry is
 * built at the first lookup and stays unchanged afterwards. RunReplacement and RunScript begin as
 * functions that only log, until a script layer sets its own.
 */
#include "engine/reflect/Type.h"

#include <cxxabi.h>

#include "engine/base/Log.h"
#include "engine/reflect/Generated.h"

// The linker sets these around all REFLECTED_TYPES, so the list is complete before any code runs.
extern "C" const engine::TypeInfo* __start_reflected[];
extern "C" const engine::TypeInfo* __stop_reflected[];

namespace engine {
namespace {

struct Registry {
  std::vector<const TypeInfo*> all{__start_reflected, __stop_reflected};
  std::unordered_map<std::string_view, const TypeInfo*> names;
  // By the address of the name, which a program has once for each type.
  std::unordered_map<const char*, const TypeInfo*> ids;

  Registry() {
    // Has to come before the sort, whose comparison reads through each pointer.
    std::erase(all, nullptr);  // the linker's padding between files
    std::sort(all.begin(), all.end(), [](const TypeInfo* a, const TypeInfo* b) {
      return std::string_view(a->qualified) < b->qualified;
    });
    for (const TypeInfo* info : all) {
      // emplace keeps the first entry: of a::Item and b::Item, the short name Item means a::Item,
      // which sorts first.
      names.emplace(info->name, info);
      ids.emplace(info->type->id->name(), info);
      // An object from create may be of a derived class; its id leads to the described class too.
      if (info->made) ids.emplace(info->made->name(), info);
    }
    // A second pass that overwrites, so a full name wins over an equal short name of another
    // class.
    for (const TypeInfo* info : all) names[info->qualified] = info;
  }
  static const Registry& Get() {
    static const Registry registry;
    return registry;
  }
};

const MethodInfo kConstructor{.name = ".ctor", .result = &kType<void>};

// The place of the name in a span whose order by name `at` gives; its end when there is none.
template <class At>
size_t LowerBound(size_t count, std::string_view name, At at) {
  // Names before low are smaller than the wanted one, those from low + count on are not. For d in
  // a, c, e: c is smaller, so low = 2 and count = 1; e is not, so count = 0 and the result is 2.
  // Among equal names this finds the first.
  size_t low = 0;
  while (count > 0) {
    size_t half = count / 2;
    if (at(low + half).name < name) {
      low += half + 1;
      count -= half + 1;
    } else {
      count = half;
    }
  }
  return low;
}

template <class Info>
const Info* FindSorted(std::span<const Info> infos, std::string_view name) {
  auto at = [&](size_t i) -> const Info& {
    // byName of entry i is the place of the i-th name in sorted order: fields y, x, z carry 1, 0,
    // 2.
    if constexpr (requires { infos[i].byName; }) return infos[infos[i].byName];
    return infos[i];
  };
  size_t place = LowerBound(infos.size(), name, at);
  return place < infos.size() && at(place).name == name ? &at(place) : nullptr;
}

// A member of the derived class hides one of the same name in a base. The object is moved only
// when something is found.
template <class Info>
const Info* FindMember(const TypeInfo* info, std::span<const Info> TypeInfo::*infos, std::string_view name,
                       void** object) {
  size_t offset = 0;
  for (; info; info = info->base ? info->base() : nullptr) {
    if (const Info* found = FindSorted(info->*infos, name)) {
      if (object) *object = static_cast<char*>(*object) + offset;
      return found;
    }
    offset += info->baseOffset;
  }
  return nullptr;
}

}  // namespace

bool TypeInfo::Is(const TypeInfo* other) const {
  for (const TypeInfo* info = this; info; info = info->base ? info->base() : nullptr)
    if (info == other) return true;
  return false;
}

// The class nearest to the object's own wins: a function set for heir B also serves a class
// derived from B, before the slot's own function is considered. Heirs without a function are
// passed over.
const ScriptSlot* ScriptSlot::Find(const TypeInfo& type) const {
  for (const TypeInfo* info = &type; next && info; info = info->base ? info->base() : nullptr)
    for (const ScriptSlot* slot = next; slot; slot = slot->next)
      if (slot->heir == info && slot->function) return slot;
  return function ? this : nullptr;
}

const FieldInfo* TypeInfo::FindField(std::string_view wanted, void** object) const {
  return FindMember(this, &TypeInfo::fields, wanted, object);
}
const MethodInfo* TypeInfo::FindMethod(std::string_view wanted, void** object) const {
  return FindMember(this, &TypeInfo::methods, wanted, object);
}
const ConstantInfo* TypeInfo::FindConstant(std::string_view wanted) const {
  return FindMember(this, &TypeInfo::constants, wanted, nullptr);
}

const TypeInfo* FindType(std::string_view name) {
  auto& names = Registry::Get().names;
  auto found = names.find(name);
  return found == names.end() ? nullptr : found->second;
}

const TypeInfo* FindType(const std::type_info& id) {
  auto& ids = Registry::Get().ids;
  auto found = ids.find(id.name());
  return found == ids.end() ? nullptr : found->second;
}

void* NewObject(const TypeInfo* info, const std::type_info& type) {
  if (info) return info->create ? info->create() : nullptr;
  LogError("Only classes of headers can be made by New, which is not so for ", type.name());
  return nullptr;
}

// Classes that are known to one .cpp file only count as their first described base.
static const TypeInfo* FindNearest(const std::type_info& id) {
  if (const TypeInfo* info = FindType(id)) return info;
  // The C++ runtime describes a class with one plain base differently from one with several or
  // virtual bases. The latter are searched in depth, in order of declaration, and the first hit
  // counts.
  if (auto* single = dynamic_cast<const abi::__si_class_type_info*>(&id))
    return FindNearest(*single->__base_type);
  if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&id))
    for (unsigned i = 0; i < several->__base_count; ++i)
      if (const TypeInfo* info = FindNearest(*several->__base_info[i].__base_type)) return info;
  return nullptr;
}

// typeid of a null object would throw, hence the test.
const TypeInfo* TypeOfObject(const Object* object) { return object ? FindNearest(typeid(*object)) : nullptr; }

const std::vector<const TypeInfo*>& AllTypes() { return Registry::Get().all; }

// Bases come first, as in C++, each with the pointer shifted to its own part of the object.
void RunConstructors(const TypeInfo& info, void* object) {
  if (info.base) RunConstructors(*info.base(), static_cast<char*>(object) + info.baseOffset);
  if (info.constructor && info.constructor->function)
    RunReplacement(*info.constructor, kConstructor, object, nullptr, nullptr);
}

void NoBody(const Type& result, void* resultAt) {
  if (result.construct) result.construct(resultAt);
}

// A constant initial value, so a layer that sets the pointer during start-up is not overwritten
// later.
void (*RunReplacement)(const ScriptSlot&, const MethodInfo&, void*, void**,
                       void*) = [](const ScriptSlot& slot, const MethodInfo& method, void*, void**, void*) {
  LogError(slot.owner()->name, ".", method.name, ": replaced, but there is no script layer");
};

void (*RunScript)(ScriptFunction&, std::span<const Type* const>, void**, const Type&,
                  void*) = [](ScriptFunction&, std::span<const Type* const>, void**, const Type&, void*) {
  LogError("A script callback was called, but there is no script layer");
};

}  // namespace engine
