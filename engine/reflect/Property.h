#pragma once
#include <cstdint>

// Before an operation without arguments: scripts read it like a field, x.endTime.
#ifdef REFLECTING
#define PROPERTY __attribute__((annotate("property")))
#else
#define PROPERTY
#endif

namespace engine {

// Stands in MethodInfo::outputs of such an operation.
constexpr uint32_t kProperty = 1u << 31;

}  // namespace engine
