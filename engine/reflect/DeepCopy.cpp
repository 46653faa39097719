/*
 * Copies objects value by value through their type descriptions. DeepCopy starts one table of
 * copies for the whole call; CopyOf looks there first, else makes the object and fills it through
 * CopyFields and CopyValue. Shared objects met on the way may lead back to CopyOf, so that two
 * holders of one object end up with one copy between them.
 */
#include "engine/reflect/DeepCopy.h"

namespace engine {
namespace {

// By the object that they were made from: several may hold one, or each other.
using Copies = std::map<const void*, std::shared_ptr<void>>;

std::shared_ptr<void> CopyOf(const TypeInfo& info, const void* from, Copies& copies);

void CopyValue(const Type& type, void* to, const void* from, Copies& copies);

void CopyFields(const TypeInfo& info, void* to, const void* from, Copies& copies) {
  if (info.base)
    CopyFields(*info.base(), static_cast<char*>(to) + info.baseOffset,
               static_cast<const char*>(from) + info.baseOffset, copies);
  for (const FieldInfo& field : info.fields) CopyValue(*field.type, field.In(to), field.In(from), copies);
}

// What cannot be copied keeps its first value.
void CopyValue(const Type& type, void* to, const void* from, Copies& copies) {
  switch (type.kind) {
    case Kind::kRecord:
      // One whose description lists no fields is assigned whole at the end, as is whatever else
      // leaves the switch by break.
      if (type.info && type.info() && !type.info()->fields.empty())
        return CopyFields(*type.info(), to, from, copies);
      break;
    case Kind::kList:
    case Kind::kOptional:
      if (!type.clear) break;
      // The constructor may have put items here already; the copies would otherwise land behind
      // them.
      type.clear(to);
      for (size_t i = 0, count = type.count(from); i < count; ++i)
        if (void* item = type.append(to))
          CopyValue(*type.element, item, type.at(const_cast<void*>(from), i), copies);
      return;
    case Kind::kMap:
      if (!type.slot) break;
      type.clear(to);
      return type.walk(from, [&](const void* key, const void* value) {
        CopyValue(*type.element, type.slot(to, key), value, copies);
      });
    case Kind::kShared:
      if (!type.info() || type.info()->toObject) break;  // others refer to it: it is held twice
      if (std::shared_ptr<void> held = type.owner(from))
        if (auto copy = CopyOf(*type.info(), held.get(), copies)) type.adopt(to, copy, copy.get());
      return;
    default:
      break;
  }
  if (type.assign) type.assign(to, from);
}

std::shared_ptr<void> CopyOf(const TypeInfo& info, const void* from, Copies& copies) {
  if (auto known = copies.find(from); known != copies.end()) return known->second;
  std::shared_ptr<void> copy = MakeShared(info);
  // Entered before the fields are filled: if A holds B and B holds A, the inner search finds the
  // unfinished copy of A and the recursion ends.
  copies[from] = copy;
  if (copy) CopyFields(info, copy.get(), from, copies);
  return copy;
}

}  // namespace

std::shared_ptr<void> DeepCopy(const TypeInfo& info, const void* object) {
  Copies copies;
  return CopyOf(info, object, copies);
}

std::shared_ptr<void> MakeShared(const TypeInfo& info) {
  if (!info.create) return nullptr;
  void* made = info.create();
  // Shares the count of the Object but points to `made`, since the Object part may lie at another
  // address.
  if (info.toObject) return {std::shared_ptr<Object>(info.toObject(made)), made};
  // Only a void* is known here, so the destructor runs through the type and the memory is released
  // separately.
  return {made, [type = info.type](void* at) {
            type->destroy(at);
            ::operator delete(at);
          }};
}

}  // namespace engine
