#pragma once
#include "engine/reflect/TypeOf.h"

namespace engine {

// Whether two values are the same, down to the last field. Never for what cannot be looked into.
bool AreAlike(const Type& type, const void* one, const void* other);

template <class T>
bool AreAlike(const T& one, const T& other) {
  return &one == &other || AreAlike(kType<T>, &one, &other);
}

}  // namespace engine
