#pragma once
#include <cstddef>
#include <functional>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace engine {

// Anything that others may hold with a Ref or that owns callbacks: nodes, components, views, stores, systems.
// Belongs to the main thread.
class Object {
 public:
  Object() = default;
  Object(const Object&) {}
  Object& operator=(const Object&) { return *this; }
  virtual ~Object() { EndLife(); }

 protected:
  // From here on every Ref to this object reads as null and its bound callbacks do nothing.
  void EndLife() {
    if (!life_) return;
    life_->alive = false;
    Life::Drop(std::exchange(life_, nullptr));
    ended_ = true;
  }

 private:
  template <class T>
  friend class Ref;

  struct Life {
    bool alive = true;
    int holders = 1;
    static void Drop(Life* life) {
      if (life && --life->holders == 0) delete life;
    }
  };
  Life* Hold() const {
    if (ended_) return nullptr;
    if (!life_) life_ = new Life;
    ++life_->holders;
    return life_;
  }

  mutable Life* life_ = nullptr;
  bool ended_ = false;
};

// Throws a std::logic_error that names the class.
[[noreturn]] void ThrowMissing(const std::type_info& type);

// How anything holds an object that may go away: reads as null once the object is destroyed.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : object_(object), life_(object ? object->Hold() : nullptr) {}
  Ref(const Ref& o) : object_(o.object_), life_(o.life_) {
    if (life_) ++life_->holders;
  }
  Ref(Ref&& o) noexcept
      : object_(std::exchange(o.object_, nullptr)), life_(std::exchange(o.life_, nullptr)) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& o) : Ref(o.Get()) {}
  ~Ref() { Object::Life::Drop(life_); }
  Ref& operator=(Ref o) noexcept {
    std::swap(object_, o.object_);
    std::swap(life_, o.life_);
    return *this;
  }

  T* Get() const { return life_ && life_->alive ? object_ : nullptr; }
  // Both throw where there is nothing: what was under way ends, the frame goes on.
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (T* object = Get()) return *object;
    ThrowMissing(typeid(T));
  }
  explicit operator bool() const { return Get() != nullptr; }
  operator T*() const { return Get(); }
  // Held an object at some time, even if that is destroyed by now.
  bool WasSet() const { return object_ != nullptr; }

 private:
  T* object_ = nullptr;
  Object::Life* life_ = nullptr;
};

// A callback that ends with its owner: once that is destroyed, calling it does nothing (and returns a
// default).
template <class Code>
auto Bind(Object* owner, Code code) {
  return [ref = Ref<Object>(owner),
          code = std::move(code)](auto&&... args) mutable -> std::invoke_result_t<Code&, decltype(args)...> {
    using Result = std::invoke_result_t<Code&, decltype(args)...>;
    if (ref) return code(std::forward<decltype(args)>(args)...);
    if constexpr (!std::is_void_v<Result>) return Result{};
  };
}

}  // namespace engine
