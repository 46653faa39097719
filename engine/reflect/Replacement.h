#pragma once
#include "engine/reflect/Generated.h"

namespace engine {

// How an argument goes on to CallReplacement: small values without an address, so that they stay in registers.
template <class T>
using Handed = std::conditional_t<std::is_trivially_copyable_v<T>, T, T&>;

// What a replaceable operation does once it is replaced. All that needs memory stands here: an operation that is not
// costs no more than any virtual call.
template <class R, class... Args>
[[gnu::cold, gnu::noinline]] R CallReplacement(const ScriptSlot& slot, int method, void* object,
                                               Args... arguments) {
  void* values[] = {Address(arguments)..., nullptr};
  return Replaced<R>(slot, method, object, values);
}

}  // namespace engine
