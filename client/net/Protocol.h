#pragma once
#include "client/Client.h"
#include "engine/base/Files.h"
#include "engine/reflect/Type.h"

namespace game {

// What client and server have to agree on. Stands in a file that both read, never in the program.
struct Protocol {
  std::string gateHost = "http://127.0.0.1:8377";
  // The gate chooses one of these keys, of 8 characters each, for the login.
  SECRET std::array<std::string, 2> keys;
  SECRET std::string iv;
  // Which characters of a date make the key of that day.
  std::array<int, 8> dayKey{2, 3, 5, 6, 8, 9, 0, 4};
  // What a server shows that others than this machine reach, and who signs its tables and bundles. A player on another
  // machine needs this file from it, and trusts nobody else then.
  std::string certificate, contentKey;
  // The address that the player has given; empty for the game's own server.
  NOT_REFLECTED std::string named;

  // The header that names the session, in answers to logins and in all requests after one.
  static constexpr const char* kSession = "x-kv-token";
  // See AnswerNumbers.
  static constexpr const char* kNumbers = "x-kv-numbers";
  static constexpr const char* kFile = "build/protocol.json";
  static constexpr const char* kContentKeyFile = "build/content.key";
  // The file; one that is missing or damaged is written anew with fresh keys.
  static Protocol Read(const Path& file);
  // For a server that others reach: the file with a certificate. Gives the secret behind that, which stays on this machine;
  // throws when the file came from another one.
  static std::string OpenToOthers(const Path& file, Protocol& protocol);

  // The account at the platform of a plain computer that belongs to a token: whoever has one has the other.
  static std::string PlatformAccount(const std::string& token);
  // The one in use.
  static Protocol& Current();
};

}  // namespace game
