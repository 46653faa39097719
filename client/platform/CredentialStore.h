#pragma once
#include <string>

#include "client/Client.h"

namespace game {

// Keeps tokens between runs: in a file that only this user can read, enciphered with a key from the desktop's
// key service or, where there is none, from a second file of that kind. Nothing of it is ever logged.
class CredentialStore {
 public:
  // What was kept can be read, or the key service does not open it now, or its key is lost.
  enum class State { kOpen, kLocked, kDamaged };
  // Tries again while it is not open. Until then there are no secrets, and none is kept.
  static State Open();
  // The player goes on without them. What the service guards is there again once that opens; what nobody can read
  // any more is set aside.
  static void BeginAnew();

  // Empty when there is none, or when it was changed from outside.
  static std::string Get(const std::string& name);
  // An empty secret removes the entry. Written at once.
  static void Set(const std::string& name, const std::string& secret);
};

}  // namespace game
