/*
 * Builds, at compile time, the tables through which plain code handles C++ values without
 * templates. kType<T> picks the TypeMaker that fits T; this one starts from ValueType, with size,
 * identity and lifetime functions, and adds what its kind can do. Tables refer to one another by
 * pointer, as a list does to its element, so nested types are followed step by step. The functions
 * in them cast void* back without a check: the caller must hand over memory of just the type that
 * the table describes.
 */
#pragma once
#include "engine/base/Signal.h"
#include "engine/reflect/Type.h"

namespace engine {

// Declared ahead because kType and the makers need each other. A specialisation must be seen
// before kType of such a type is used, or the general maker would take a std::vector for a record.
template <class T>
struct TypeMaker;

// The facts about a C++ type; constant data.
template <class T>
inline constexpr Type kType = TypeMaker<T>::Make();

// Tables are constant data, but the registry exists only at run time; so they hold this function
// instead of its answer.
template <class T>
const TypeInfo* FindInfo() {
  return InfoOf<T>();
}

// Functions, as the compiler takes longer for as many lambdas.
template <class T>
void ConstructAt(void* at) {
  // The brackets matter: they make numbers and pointers start at zero. The memory must be raw, as
  // nothing that stood there is destroyed.
  new (at) T();
}
template <class T>
void CopyAt(void* at, const void* from) {
  new (at) T(*static_cast<const T*>(from));
}
// Unlike CopyAt, this needs a living value at the target.
template <class T>
void AssignTo(void* to, const void* from) {
  *static_cast<T*>(to) = *static_cast<const T*>(from);
}
template <class T>
void DestroyAt(void* at) {
  // Ends the value only; the memory stays with the caller.
  static_cast<T*>(at)->~T();
}

// An entry stays null where T lacks the ability, and its function is then not even instantiated,
// which would fail to compile. Callers have to test for null.
template <class T>
constexpr Type ValueType(Kind kind) {
  Type type;
  type.kind = kind;
  type.size = sizeof(T);
  type.id = &typeid(T);
  if constexpr (std::is_default_constructible_v<T>) type.construct = ConstructAt<T>;
  if constexpr (std::is_copy_constructible_v<T>) type.copy = CopyAt<T>;
  // Needs the constructor too: a class that deletes only that one may have members that cannot be assigned.
  if constexpr (std::is_copy_constructible_v<T> && std::is_copy_assignable_v<T>) type.assign = AssignTo<T>;
  if constexpr (std::is_destructible_v<T>) type.destroy = DestroyAt<T>;
  return type;
}

template <class T>
struct TypeMaker {
  static constexpr Type Make() {
    // Must be asked before is_integral, which holds for bool as well.
    if constexpr (std::is_same_v<T, bool>) {
      return ValueType<T>(Kind::kBool);
    } else if constexpr (std::is_integral_v<T>) {
      Type type = ValueType<T>(Kind::kInt);
      type.isSigned = std::is_signed_v<T>;
      return type;
    } else if constexpr (std::is_floating_point_v<T>) {
      return ValueType<T>(Kind::kFloat);
    } else if constexpr (std::is_enum_v<T>) {
      Type type = ValueType<T>(Kind::kEnum);
      // is_signed is false for an enumeration itself, so its underlying type is asked.
      type.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
      type.info = FindInfo<T>;
      return type;
    } else if constexpr (std::is_class_v<T>) {
      Type type = ValueType<T>(Kind::kRecord);
      type.info = FindInfo<T>;
      return type;
    } else {
      // For example a union or a pointer to a number.
      return ValueType<T>(Kind::kOpaque);
    }
  }
};

template <>
struct TypeMaker<void> {
  // void has no size, so ValueType cannot serve; size stays 0 and the functions null.
  static constexpr Type Make() { return {.kind = Kind::kVoid, .id = &typeid(void)}; }
};
template <>
struct TypeMaker<std::string> {
  static constexpr Type Make() { return ValueType<std::string>(Kind::kText); }
};

template <class T>
struct TypeMaker<std::vector<T>> {
  using List = std::vector<T>;
  static constexpr Type Make() {
    Type type = ValueType<List>(Kind::kList);
    type.element = &kType<T>;
    type.count = [](const void* list) { return static_cast<const List*>(list)->size(); };
    // A list of bools has no addressable elements: use std::vector<uint8_t>.
    if constexpr (!std::is_same_v<T, bool>) {
      type.at = [](void* list, size_t i) -> void* { return &(*static_cast<List*>(list))[i]; };
      // The pointer that append gives holds only until the list grows again, as growth may move
      // all elements.
      if constexpr (std::is_default_constructible_v<T>)
        type.append = [](void* list) -> void* { return &static_cast<List*>(list)->emplace_back(); };
    }
    type.clear = [](void* list) { static_cast<List*>(list)->clear(); };
    return type;
  }
};

template <class T, size_t N>
struct TypeMaker<std::array<T, N>> {
  using List = std::array<T, N>;
  static constexpr Type Make() {
    Type type = ValueType<List>(Kind::kList);
    type.element = &kType<T>;
    // The length belongs to the type, so the list is not looked at. append and clear stay null,
    // which tells an array from a vector of the same kind.
    type.count = [](const void*) { return N; };
    type.at = [](void* list, size_t i) -> void* { return &(*static_cast<List*>(list))[i]; };
    return type;
  }
};

template <class T>
struct TypeMaker<std::optional<T>> {
  using List = std::optional<T>;
  static constexpr Type Make() {
    Type type = ValueType<List>(Kind::kOptional);
    type.element = &kType<T>;
    type.count = [](const void* list) -> size_t { return static_cast<const List*>(list)->has_value(); };
    // One star reaches the optional, the next its value, which must be there: ask count first. The
    // index is ignored.
    type.at = [](void* list, size_t) -> void* { return &**static_cast<List*>(list); };
    type.append = [](void* list) -> void* { return &static_cast<List*>(list)->emplace(); };
    type.clear = [](void* list) { static_cast<List*>(list)->reset(); };
    return type;
  }
};

template <class Map>
struct MapMaker {
  static constexpr Type Make() {
    Type type = ValueType<Map>(Kind::kMap);
    type.key = &kType<typename Map::key_type>;
    type.element = &kType<typename Map::mapped_type>;
    type.count = [](const void* map) { return static_cast<const Map*>(map)->size(); };
    type.clear = [](void* map) { static_cast<Map*>(map)->clear(); };
    type.find = [](const void* map, const void* key) -> const void* {
      auto found = static_cast<const Map*>(map)->find(*static_cast<const typename Map::key_type*>(key));
      return found == static_cast<const Map*>(map)->end() ? nullptr : &found->second;
    };
    // Where find gives null for a missing key, slot adds it with a default value, so the count
    // grows by one.
    if constexpr (std::is_default_constructible_v<typename Map::mapped_type>)
      type.slot = [](void* map, const void* key) -> void* {
        return &(*static_cast<Map*>(map))[*static_cast<const typename Map::key_type*>(key)];
      };
    // The pointers lead into the map itself, so the visitor must not add or remove entries. A
    // std::map goes by ascending key, an unordered one by its own order.
    type.walk = [](const void* map, const std::function<void(const void*, const void*)>& visit) {
      for (auto& [key, value] : *static_cast<const Map*>(map)) visit(&key, &value);
    };
    return type;
  }
};
// Fits only the default comparison and allocator; a map with its own comparison falls to the
// general maker and counts as a record.
template <class K, class V>
struct TypeMaker<std::map<K, V>> : MapMaker<std::map<K, V>> {};
template <class K, class V>
struct TypeMaker<std::unordered_map<K, V>> : MapMaker<std::unordered_map<K, V>> {};

template <class T>
struct TypeMaker<std::shared_ptr<T>> {
  using Holder = std::shared_ptr<T>;
  static constexpr Type Make() {
    Type type = ValueType<Holder>(Kind::kShared);
    type.info = FindInfo<std::remove_const_t<T>>;
    // const is cast away so that one signature serves holders of const and non-const objects.
    type.get = [](const void* holder) -> void* {
      return const_cast<std::remove_const_t<T>*>(static_cast<const Holder*>(holder)->get());
    };
    // The former object is let go. When the class cannot be made, the holder ends up empty and the
    // result is null.
    type.makeNew = [](void* holder) -> void* {
      *static_cast<Holder*>(holder) = engine::Make<std::remove_const_t<T>>();
      return const_cast<std::remove_const_t<T>*>(static_cast<Holder*>(holder)->get());
    };
    type.owner = [](const void* holder) -> std::shared_ptr<void> {
      return std::const_pointer_cast<std::remove_const_t<T>>(*static_cast<const Holder*>(holder));
    };
    // The holder shares the owner's count but points at object. For a part inside a larger object,
    // the whole lives as long as this holder. object must already be the address of a T, as a cast
    // from void* shifts nothing.
    type.adopt = [](void* holder, std::shared_ptr<void> owner, void* object) {
      *static_cast<Holder*>(holder) = Holder(std::move(owner), static_cast<T*>(object));
    };
    return type;
  }
};

// Kept out of the type's data, so that a class may still be incomplete where a Ref to it stands in a header.
template <class T>
struct ObjectCast {
  static Object* Up(const T* object) {
    if constexpr (std::is_base_of_v<Object, T>) return const_cast<std::remove_const_t<T>*>(object);
    return nullptr;
  }
  // dynamic_cast gives null for an object of another class. For a T that is no Object the cast is
  // not compiled at all.
  static T* Down(Object* object) {
    if constexpr (std::is_base_of_v<Object, T>) return dynamic_cast<T*>(object);
    return nullptr;
  }
};

template <class Holder, class T>
constexpr Type PointerType(Kind kind) {
  Type type = ValueType<Holder>(kind);
  type.info = FindInfo<std::remove_const_t<T>>;
  type.get = [](const void* holder) -> void* {
    return const_cast<std::remove_const_t<T>*>(static_cast<T*>(*static_cast<const Holder*>(holder)));
  };
  // Takes the address as that of a T, unchecked; setObject is the way that tests the class.
  type.set = [](void* holder, void* object) { *static_cast<Holder*>(holder) = static_cast<T*>(object); };
  type.object = [](const void* holder) -> Object* {
    T* object = *static_cast<const Holder*>(holder);
    return object ? ObjectCast<T>::Up(object) : nullptr;
  };
  type.setObject = [](void* holder, Object* object) {
    T* wanted = ObjectCast<T>::Down(object);
    *static_cast<Holder*>(holder) = wanted;
    // Null for null is a success; only an object of the wrong class gives false, and the holder is
    // then null too.
    return wanted || !object;
  };
  return type;
}
template <class T>
struct TypeMaker<Ref<T>> {
  static constexpr Type Make() { return PointerType<Ref<T>, T>(Kind::kRef); }
};
// Pointers to anything but classes go to the general maker and become opaque.
template <class T>
requires std::is_class_v<T>
struct TypeMaker<T*> {
  static constexpr Type Make() { return PointerType<T*, T>(Kind::kPointer); }
};

// Calls the script function behind a callback. Set by the script layer.
extern void (*RunScript)(ScriptFunction& script, std::span<const Type* const> arguments, void** values,
                         const Type& result, void* resultAt);

// const std::string& and std::string share one table. The array has static storage, so the spans
// in Type can point into it.
template <class... Args>
inline constexpr std::array<const Type*, sizeof...(Args)> kTypes{&kType<std::remove_cvref_t<Args>>...};

template <class R, class... Args>
struct TypeMaker<std::function<R(Args...)>> {
  using Function = std::function<R(Args...)>;
  static constexpr Type Make() {
    Type type = ValueType<Function>(Kind::kFunction);
    type.result = &kType<R>;
    type.arguments = kTypes<Args...>;
    // The callback holds a share of the script function, and so does each copy of the callback.
    type.wrap = [](void* function, std::shared_ptr<ScriptFunction> script) {
      *static_cast<Function*>(function) = [script](Args... args) -> R {
        // For a reference parameter this is the address of the caller's own object, so what the
        // script writes arrives there. The null at the end keeps the array from being empty when
        // there are no arguments.
        void* values[] = {const_cast<void*>(static_cast<const void*>(&args))..., nullptr};
        if constexpr (std::is_void_v<R>) {
          RunScript(*script, kTypes<Args...>, values, kType<void>, nullptr);
        } else {
          // Made before the call, so there is a valid result even if RunScript writes none.
          R result{};
          RunScript(*script, kTypes<Args...>, values, kType<R>, &result);
          return result;
        }
      };
    };
    type.invoke = [](const void* function, void** values, void* result) {
      // Numbers the arguments: for (int, std::string) the sequence is 0, 1, which reads values[0]
      // and values[1].
      Invoke(*static_cast<const Function*>(function), values, result, std::index_sequence_for<Args...>());
    };
    return type;
  }
  template <size_t... I>
  static void Invoke(const Function& function, [[maybe_unused]] void** values, [[maybe_unused]] void* result,
                     std::index_sequence<I...>) {
    // The cast to Args copies a value, binds a reference to the caller's object and lets an rvalue
    // reference move from it. A result is constructed in raw memory, so the caller has to destroy
    // it.
    if constexpr (std::is_void_v<R>)
      function(static_cast<Args>(*static_cast<std::remove_reference_t<Args>*>(values[I]))...);
    else
      new (result) R(function(static_cast<Args>(*static_cast<std::remove_reference_t<Args>*>(values[I]))...));
  }
};

template <class... Args>
struct TypeMaker<Signal<Args...>> {
  using Listener = typename Signal<Args...>::Listener;
  static constexpr Type Make() {
    Type type = ValueType<Signal<Args...>>(Kind::kSignal);
    // A listener is an ordinary function value, so one that calls a script is made with wrap of
    // this element type.
    type.element = &kType<Listener>;
    type.listen = [](void* signal, const void* listener) -> uint32_t {
      return static_cast<Signal<Args...>*>(signal)->Add(*static_cast<const Listener*>(listener));
    };
    type.unlisten = [](void* signal, uint32_t id) { static_cast<Signal<Args...>*>(signal)->Remove(id); };
    return type;
  }
};

}  // namespace engine
