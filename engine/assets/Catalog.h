#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// The signed list of all content. It comes in bundles: files one after another, of which only the catalogue
// says where each begins.
struct Catalog {
  struct Bundle {
    int64_t size = 0;
    std::string sha256;  // in hexadecimal digits
    std::vector<std::string> labels;
  };
  struct File {
    std::string bundle;
    int64_t at = 0, size = 0;
    std::string sha256;
  };

  int64_t version = 0;                    // grows with every change
  std::map<std::string, Bundle> bundles;  // by file name
  std::map<std::string, File> files;      // by address

  // The text is a line with its Ed25519 signature, then JSON. Null, and a line in the log, when the signature
  // is not that of the key (32 bytes) or the list does not hold together.
  static bool IsSigned(std::string_view text, std::string_view signature, std::string_view publicKey);
  static std::shared_ptr<const Catalog> Read(std::string_view text, std::string_view publicKey);
};

}  // namespace engine
