/*
 * Gives scripts their digests and a simple XOR, and enciphers data files with the cipher of
 * FileUtils. The streams here use keys[1] where those of FileUtils use keys[0].
 */
#include "client/net/EncryptoUtils.h"

#include "client/net/FileUtils.h"
#include "client/net/Protocol.h"
#include "engine/base/Bytes.h"
#include "engine/base/Log.h"

namespace game {

std::string EncryptoUtils::MD5Encrypt(const std::string& data) { return FileUtils::GetBytesMD5(data); }

std::string EncryptoUtils::EncryptSHA1(const std::string& content) {
  std::string result;
  // Unsigned, so that the shift gives an index from 0 to 15: 0xA9 becomes "A9".
  for (unsigned char byte : Sha1(content)) {
    if (!result.empty()) result += '-';
    result += "0123456789ABCDEF"[byte >> 4];
    result += "0123456789ABCDEF"[byte & 15];
  }
  return result;
}

std::string EncryptoUtils::XORBytes(std::string bytes, const std::string& key) {
  // The key repeats; an empty one leaves the bytes as they are and avoids a remainder by zero.
  for (size_t i = 0; i < bytes.size() && !key.empty(); ++i) bytes[i] ^= key[i % key.size()];
  return bytes;
}

std::string EncryptoUtils::encryptoStream(const std::string& bytes) {
  // Padding makes every success at least 8 bytes long, so an empty text can only mean failure.
  return FileUtils::Encrypt(bytes, Protocol::Current().keys[1], Protocol::Current().iv).value_or("");
}

std::optional<std::string> EncryptoUtils::decryptoStream(const std::string& bytes) {
  auto plain = FileUtils::Decrypt(bytes, Protocol::Current().keys[1], Protocol::Current().iv);
  if (!plain) LogError("These bytes were not enciphered here");
  return plain;
}

}  // namespace game
