#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace server {

// The cover in which messages travel over HTTP: scrambled, and enciphered but for those of the gate.
struct Envelope {
  std::string text;  // a command, "|" and JSON
  std::string key;   // its cipher's; empty when there was none

  // 0 when the text has none.
  int Command() const;

  // Tries the keys that the sender may have used; without any it has to be plain. None when no message is in it.
  static std::optional<Envelope> Open(std::string_view body, const std::vector<std::string>& keys,
                                      const std::string& iv);
  // The answer goes back the way the request came.
  std::string Seal(const std::vector<std::string>& messages, const std::string& iv) const;
};

}  // namespace server
