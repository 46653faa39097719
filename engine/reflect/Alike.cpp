/*
 * Compares two values of one described type by recursion: AreAlike chooses by kind, and records,
 * lists and maps call it again for their parts. The kinds that have no case count as different.
 */
#include "engine/reflect/Alike.h"

#include <algorithm>
#include <cstring>

namespace engine {
namespace {

bool AreFieldsAlike(const TypeInfo& info, const void* one, const void* other) {
  auto baseIn = [&](const void* object) { return static_cast<const char*>(object) + info.baseOffset; };
  return (!info.base || AreFieldsAlike(*info.base(), baseIn(one), baseIn(other))) &&
         std::ranges::all_of(info.fields, [&](const FieldInfo& field) {
           return AreAlike(*field.type, field.In(one), field.In(other));
         });
}

// Optionals come here too, as lists of no item or one.
bool AreListsAlike(const Type& type, void* one, void* other) {
  size_t count = type.count(one);
  if (count != type.count(other)) return false;
  for (size_t i = 0; i < count; ++i)
    if (!AreAlike(*type.element, type.at(one, i), type.at(other, i))) return false;
  return true;
}

// Entries are paired by their place in the walk, not looked up by key.
bool AreMapsAlike(const Type& type, const void* one, const void* other) {
  std::vector<std::pair<const void*, const void*>> pairs;
  type.walk(one, [&](const void* key, const void* value) { pairs.emplace_back(key, value); });
  size_t same = 0, count = 0;
  type.walk(other, [&](const void* key, const void* value) {
    // After a difference `same` stands still while `count` runs on: if the second of three entries
    // differs, they end as 1 and 3. The size check also catches a second map that merely ends
    // earlier.
    if (count++ != same || same >= pairs.size()) return;
    same += AreAlike(*type.key, pairs[same].first, key) && AreAlike(*type.element, pairs[same].second, value);
  });
  return same == count && count == pairs.size();
}

}  // namespace

bool AreAlike(const Type& type, const void* one, const void* other) {
  switch (type.kind) {
    case Kind::kBool:
    case Kind::kInt:
    case Kind::kFloat:
    case Kind::kEnum:
      // By bytes, so 0.0 and -0.0 differ, while a NaN equals one with the same bits.
      return !std::memcmp(one, other, type.size);
    case Kind::kText:
      return *static_cast<const std::string*>(one) == *static_cast<const std::string*>(other);
    case Kind::kRecord:
      return type.info() && AreFieldsAlike(*type.info(), one, other);
    case Kind::kList:
    case Kind::kOptional:
      return AreListsAlike(type, const_cast<void*>(one), const_cast<void*>(other));
    case Kind::kMap:
      return AreMapsAlike(type, one, other);
    default:
      return false;
  }
}

}  // namespace engine
