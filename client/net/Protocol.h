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

  // The header that names the session, in answers to logins and in all requests after one.
  static constexpr const char* kSession = "x-kv-token";
  static constexpr const char* kFile = "build/protocol.json";
  // The file; one that is missing or damaged is written anew with fresh keys.
  static Protocol Read(const Path& file);
  // The one in use.
  static Protocol& Current();
};

}  // namespace game
