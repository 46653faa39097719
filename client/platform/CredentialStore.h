#pragma once
#include <string>

#include "client/Client.h"

namespace game {

// Keeps tokens between runs: in a file that only this user can read, enciphered with a key from the desktop's
// key service or, where there is none, from a second file of that kind. Nothing of it is ever logged.
class CredentialStore {
 public:
  // Empty when there is none, or when it was changed from outside.
  static std::string Get(const std::string& name);
  // An empty secret removes the entry. Written at once.
  static void Set(const std::string& name, const std::string& secret);
};

}  // namespace game
