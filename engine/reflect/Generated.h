#pragma once
#include <cstddef>

#include "engine/reflect/Type.h"
#include "engine/scene/Component.h"

// What the files written by tools/reflect.py have in common.
#pragma GCC diagnostic ignored "-Winvalid-offsetof"

namespace engine {

// Type.cpp finds the descriptions of all files in this part of the program.
#define REFLECTED_TYPES REFLECTED_TYPES_AS(__COUNTER__)
#define REFLECTED_TYPES_AS(number) REFLECTED_TYPES_NAMED(number)
#define REFLECTED_TYPES_NAMED(number) \
  [[gnu::section("reflected"), gnu::used]] static const TypeInfo* reflected##number[]

#define BASE_OFFSET(Class, Base) \
  uint32_t(reinterpret_cast<uintptr_t>(static_cast<Base*>(reinterpret_cast<Class*>(4096))) - 4096)

// The slot for the nth operation name of a scripted class; -1 is its constructor.
template <class T, int N>
constinit inline ScriptSlot kSlot{nullptr, &InfoOf<T>};

// Runs the constructor replacements of the object's class and its bases, those of the bases first.
void RunConstructors(const TypeInfo& info, void* object);

template <class T, class Made>
constexpr auto Creator() -> void* (*)() {
  if constexpr (std::is_default_constructible_v<Made> && std::is_destructible_v<Made>)
    return []() -> void* {
      T* made = new Made();
      if constexpr (requires { made->OnMade(); }) made->OnMade();
      if constexpr (!std::is_same_v<T, Made>) RunConstructors(Reflected<T>::info, made);
      return made;
    };
  return nullptr;
}

// A scripted class that is none itself may be a further base of one.
template <class T, bool kIsScripted>
constexpr auto Upcast() -> Object* (*)(void*) {
  if constexpr (std::is_base_of_v<Object, T>)
    return [](void* object) -> Object* { return static_cast<T*>(object); };
  else if constexpr (kIsScripted)
    return [](void* object) -> Object* { return dynamic_cast<Object*>(static_cast<T*>(object)); };
  return nullptr;
}

template <class T, class From>
void* Address(From& from) {
  return const_cast<void*>(static_cast<const void*>(static_cast<const T*>(&from)));
}
template <class T>
void* Address(T& value) {
  return Address<T, T>(value);
}

// Keeps what a replacement gave for an operation that returns a reference, over the next 64 of its kind.
template <class T>
const T& Kept(T value) {
  static std::array<std::optional<T>, 64> kept;
  static size_t next = 0;
  return kept[next++ % kept.size()].emplace(std::move(value));
}

// Texts and lists that belong to somebody else, as scripts hold them.
inline std::string Owned(std::string_view text) { return std::string(text); }
inline std::string Owned(const char* text) { return text ? text : ""; }
inline std::optional<std::string> Owned(const std::string* text) {
  return text ? std::optional(*text) : std::nullopt;
}
template <class Path>
requires requires(const Path& path) { path.root_directory(); }
std::string Owned(const Path& path) { return path.string(); }
template <class T>
std::vector<std::remove_const_t<T>> Owned(std::span<T> list) {
  return {list.begin(), list.end()};
}

// The address of a constant that may have none of its own.
template <auto kValue>
inline constexpr auto kCopy = kValue;

// A constant in the form that scripts can hold.
template <const auto& kConstant>
const void* ForScripts() {
  static const auto shown = kConstant.ForScripts();
  return &shown;
}

// What an abstract operation does when its own body is asked for.
void NoBody(const Type& result, void* resultAt);

// The slow way of a replaceable operation: its script function is called.
template <class R>
[[gnu::cold, gnu::noinline]] R Replaced(const ScriptSlot& slot, int method, void* object, void** arguments) {
  const MethodInfo& replaced = slot.owner()->methods[method];
  if constexpr (std::is_void_v<R>) {
    RunReplacement(slot, replaced, object, arguments, nullptr);
  } else {
    R result{};
    RunReplacement(slot, replaced, object, arguments, &result);
    return result;
  }
}

}  // namespace engine
