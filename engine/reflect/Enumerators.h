#pragma once
#include "engine/reflect/Type.h"

namespace engine {

// The name of an enumeration's value; empty for a number that has none.
template <class T>
std::string_view EnumeratorName(T value) {
  for (const ConstantInfo& known : kType<T>.info()->constants)
    if (known.number == int64_t(value)) return known.name;
  return "";
}

}  // namespace engine
