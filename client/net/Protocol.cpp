/*
 * Keeps the file of keys that client and server share. ReadOrMake reads it or replaces it with
 * fresh keys, and must run under the file's lock, which Read and OpenToOthers take. OpenToOthers
 * also adds a certificate, whose secret stays in a second file beside it. Current begins with
 * empty keys until it is assigned.
 */
#include "client/net/Protocol.h"

#include <nlohmann/json.hpp>

#include "engine/base/Bytes.h"
#include "engine/base/FileLock.h"
#include "engine/base/PrivateFile.h"
#include "engine/net/Tls.h"
#include "engine/reflect/Json.h"

namespace game {

static bool IsWhole(const Protocol& protocol) {
  for (auto* key : {&protocol.keys[0], &protocol.keys[1], &protocol.iv})
    if (key->size() != 8) return false;
  return std::ranges::all_of(protocol.dayKey, [](int place) { return place >= 0 && place < 10; });
}

// Under its lock: servers and their first clients may begin at the same moment.
static Protocol ReadOrMake(const Path& file) {
  Protocol protocol;
  if (auto text = ReadFile(file)) FromJson(ParseJson(*text, file.string()), protocol);
  if (IsWhole(protocol)) return protocol;
  protocol = {};
  // Six random bytes make exactly 8 characters of Base64 without padding, the length that IsWhole
  // asks for.
  for (auto* key : {&protocol.keys[0], &protocol.keys[1], &protocol.iv}) *key = ToBase64(RandomBytes(6));
  WritePrivateFile(file, ToJsonText(protocol, 2));
  return protocol;
}

Protocol Protocol::Read(const Path& file) {
  FileLock lock(file);
  return ReadOrMake(file);
}

std::string Protocol::OpenToOthers(const Path& file, Protocol& protocol) {
  FileLock lock(file);
  protocol = ReadOrMake(file);  // another server may have opened it since
  Path secret = file;
  secret.replace_extension(".private.pem");
  auto key = ReadFile(secret);
  if (!key && !protocol.certificate.empty())
    throw std::runtime_error(
        Concat(file.string(), " belongs to another server. Remove it to have one of your own"));
  Protocol before = protocol;
  // Also when the certificate was lost with the file: everybody needs the new file then.
  if (!key || protocol.certificate.empty()) {
    Certificate made = Certificate::Make();
    // The secret is written first: if that fails, the shared file does not yet name a certificate
    // that nobody can use.
    if (!WritePrivateFile(secret, made.key))
      throw std::runtime_error(Concat("cannot write ", secret.string()));
    key = made.key;
    protocol.certificate = made.text;
  }
  protocol.contentKey = Trim(ReadFile(kContentKeyFile).value_or(""));
  if (protocol.certificate != before.certificate || protocol.contentKey != before.contentKey)
    WritePrivateFile(file, ToJsonText(protocol, 2));
  return *key;
}

// The first 32 of 64 hex digits, so 128 bits; the same token gives the same account each time.
std::string Protocol::PlatformAccount(const std::string& token) { return ToHex(Sha256(token)).substr(0, 32); }

Protocol& Protocol::Current() {
  static Protocol protocol;
  return protocol;
}

}  // namespace game
