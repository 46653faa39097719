#include "client/net/FileUtils.h"

#include <openssl/evp.h>

#include <mutex>
#include <random>

#include "client/core/TimeUtils.h"
#include "client/net/Protocol.h"
#include "engine/base/Bytes.h"
#include "engine/base/Log.h"

namespace game {
namespace {

struct Keys {
  std::mutex mutex;
  std::string request, binding;
  int index = 0;
};
Keys gKeys;

std::string Get(const std::string& key) {
  std::lock_guard lock(gKeys.mutex);
  return key;
}
void Set(std::string& key, const std::string& value) {
  std::lock_guard lock(gKeys.mutex);
  key = value;
}

// Triple DES with one key three times is plain DES, which the library keeps out of reach.
std::optional<std::string> Crypt(bool seal, std::string_view bytes, const std::string& key,
                                 const std::string& iv) {
  if (key.size() != 8 || iv.size() != 8) return std::nullopt;
  std::string thrice = key + key + key, result(bytes.size() + 8, 0);
  auto raw = [](auto& text) { return reinterpret_cast<unsigned char*>(const_cast<char*>(text.data())); };
  std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                     EVP_CIPHER_CTX_free);
  int written = 0, rest = 0;
  if (!EVP_CipherInit_ex(context.get(), EVP_des_ede3_cbc(), nullptr, raw(thrice), raw(iv), seal) ||
      !EVP_CipherUpdate(context.get(), raw(result), &written, raw(bytes), int(bytes.size())) ||
      !EVP_CipherFinal_ex(context.get(), raw(result) + written, &rest))
    return std::nullopt;
  result.resize(size_t(written + rest));
  return result;
}

std::string EncryptToHex(std::string_view bytes, const std::string& key) {
  auto sealed = FileUtils::Encrypt(bytes, key, Protocol::Current().iv);
  if (!sealed) LogError("A message cannot be enciphered: there is no key");
  return sealed ? ToHex(*sealed) : "";
}

std::string DecryptFromHex(std::string_view hex, const std::string& key) {
  auto bytes = FromHex(hex);
  auto text = bytes ? FileUtils::Decrypt(*bytes, key, Protocol::Current().iv) : std::nullopt;
  if (!text) LogError("A message cannot be deciphered");
  return text.value_or("");
}

}  // namespace

// ---- The key in force

void FileUtils::SetDkkIndex(int idx) {
  const auto& keys = Protocol::Current().keys;
  if (idx < 0 || size_t(idx) >= keys.size()) return LogError("There is no request key ", idx);
  std::lock_guard lock(gKeys.mutex);
  gKeys.index = idx;
  gKeys.request = keys[size_t(idx)];
}

int FileUtils::GetDkkIndex() {
  std::lock_guard lock(gKeys.mutex);
  return gKeys.index;
}

void FileUtils::SetEnc(const std::string& enc) { Set(gKeys.request, enc); }
void FileUtils::SetBindEnc(const std::string& bindenc) { Set(gKeys.binding, bindenc); }

std::string FileUtils::GenFirstEnc(int st) {
  // The last hour belongs to the next day.
  if (TimeUtils::getDateTimeBySecs(st).tm_hour > 22) st += TimeUtils::HOUR_SECS;
  std::tm date = TimeUtils::getDateTimeBySecs(st);
  char text[16] = {};
  std::strftime(text, sizeof text, "%Y-%m-%d", &date);
  std::string key;
  for (int place : Protocol::Current().dayKey) key += text[place];
  return key;
}

// ---- Messages

std::string FileUtils::ReqEnc(std::string_view bytes) { return EncryptToHex(bytes, Get(gKeys.request)); }
std::string FileUtils::ReqDec(std::string_view hex) { return DecryptFromHex(hex, Get(gKeys.request)); }
std::string FileUtils::BindRoleEnc(std::string_view bytes) { return EncryptToHex(bytes, Get(gKeys.binding)); }
std::string FileUtils::BindRoleDec(std::string_view hex) { return DecryptFromHex(hex, Get(gKeys.binding)); }

std::optional<std::string> FileUtils::Encrypt(std::string_view bytes, const std::string& key,
                                              const std::string& iv) {
  return Crypt(true, bytes, key, iv);
}
std::optional<std::string> FileUtils::Decrypt(std::string_view bytes, const std::string& key,
                                              const std::string& iv) {
  return Crypt(false, bytes, key, iv);
}

// The letter says how many characters stand between its two places.
std::string Scramble(std::string_view bytes) {
  static thread_local std::mt19937 random(std::random_device{}());
  size_t r = std::uniform_int_distribution<size_t>(0, 6)(random);
  char marker = char('b' + r);
  std::string text = marker + ToBase64(bytes);
  if (text.size() > r + 2) text.insert(r + 2, 1, marker);
  return text;
}

std::optional<std::string> Unscramble(std::string_view text) {
  if (text.empty() || text[0] < 'b' || text[0] > 'h') return std::nullopt;
  size_t second = size_t(text[0] - 'a') + 1;
  if (text.size() < second) return std::nullopt;
  std::string base(text.substr(1, second - 1));
  if (text.size() > second) base += text.substr(second + 1);
  return FromBase64(base);
}

}  // namespace game
