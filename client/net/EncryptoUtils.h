#pragma once
#include <optional>
#include <string>

#include "client/net/FileUtils.h"

namespace game {

// For scripts: digests as they compare them; the ciphers, under a key of their own, are closed to them.
struct EncryptoUtils {
  static void Init() {}
  static std::string MD5Encrypt(const std::string& data);  // in small letters
  static bool IsMD5Match(const std::string& data, const std::string& md5) { return MD5Encrypt(data) == md5; }
  static std::string EncryptSHA1(const std::string& content);  // A9-99-3E-...
  // The same key twice gives the bytes back.
  static std::string XORBytes(std::string bytes, const std::string& key);

  static std::string encryptoStream(const std::string& bytes);
  static std::optional<std::string> decryptoStream(const std::string& bytes);
  template <class T>
  static bool serializeDataCrypto(const T& object, const std::string& path) {
    std::string sealed = encryptoStream(ToJsonText(object));
    return !sealed.empty() && FileUtils::saveFile(sealed, path);
  }
  template <class T>
  static std::optional<T> deserializeDataCrypto(const std::string& path) {
    auto sealed = FileUtils::loadFile(path);
    auto text = sealed ? decryptoStream(*sealed) : std::nullopt;
    return text ? FileUtils::deserializeDataBytes<T>(*text, path) : std::nullopt;
  }
};

}  // namespace game
