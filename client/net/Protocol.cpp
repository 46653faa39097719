#include "client/net/Protocol.h"

#include <nlohmann/json.hpp>

#include "engine/base/Bytes.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"

namespace game {

static bool IsWhole(const Protocol& protocol) {
  for (auto* key : {&protocol.keys[0], &protocol.keys[1], &protocol.iv})
    if (key->size() != 8) return false;
  return true;
}

Protocol Protocol::Read(const Path& file) {
  Protocol protocol;
  if (auto text = ReadFile(file)) FromJson(ParseJson(*text, file.string()), protocol);
  if (IsWhole(protocol)) return protocol;
  protocol = {};
  for (auto* key : {&protocol.keys[0], &protocol.keys[1], &protocol.iv}) *key = ToBase64(RandomBytes(6));
  WriteFile(file, ToJsonText(protocol, 2));
  std::error_code ignored;
  std::filesystem::permissions(file, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write,
                               ignored);
  return protocol;
}

Protocol& Protocol::Current() {
  static Protocol protocol;
  return protocol;
}

}  // namespace game
