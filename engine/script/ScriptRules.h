#pragma once
#include "engine/reflect/Type.h"

namespace engine {

// What the program says of its classes to scripts, besides Script::SetList.
struct NOT_REFLECTED ScriptRules {
  // Whether an operation can do without the objects and records among its arguments. All others refuse nil for one, but for
  // objects with a default value.
  static inline bool (*takesNone)(const TypeInfo& type, std::string_view operation) = nullptr;
  // The static operations of this class are also those of each record, which they get first: record:Encode().
  static inline const TypeInfo* forRecords = nullptr;
};

}  // namespace engine
