#pragma once
#include "engine/reflect/Type.h"

namespace engine {

// Another object of the same class with the same values, also in the objects that it holds. Null when the class cannot be
// made.
std::shared_ptr<void> DeepCopy(const TypeInfo& info, const void* object);

// A new object of a class, which goes with its last holder.
std::shared_ptr<void> MakeShared(const TypeInfo& info);

}  // namespace engine
