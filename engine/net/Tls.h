#pragma once
#include <string>
#include <string_view>

namespace engine {

// What a server shows to prove itself, and the secret behind it; both as PEM texts.
struct Certificate {
  std::string text, key;
  // A new one that nobody else has signed.
  static Certificate Make();
};

// Hosts reached over HTTPS have to show exactly this certificate, whatever their names are. Empty: one that is in order
// as usual. For the whole process, before the first connection.
void TrustOnly(std::string_view certificate);

// Sets a connection of the library curl to that.
void ApplyTrust(void* curl);

}  // namespace engine
