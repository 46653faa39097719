#pragma once

namespace engine {

// A member that belongs to one object, such as a cache or a running state: a copy of the object gets a new one.
template <class T>
struct Uncopied {
  T value{};

  Uncopied() = default;
  Uncopied(const Uncopied&) {}
  Uncopied& operator=(const Uncopied&) { return *this; }
  T& operator*() { return value; }
  T* operator->() { return &value; }
  const T& operator*() const { return value; }
  const T* operator->() const { return &value; }
};

}  // namespace engine
