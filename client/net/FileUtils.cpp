/*
 * Keeps the keys in force and turns messages into enciphered hexadecimal digits and back. A
 * request key comes from the protocol's list, from a session or from a date; ReqEnc and ReqDec
 * take a copy of it and pass it through Schedule, which refuses a wrong length, to Crypt. Scramble
 * and Unscramble are a separate layer that uses no key. The keys are shared between threads behind
 * one mutex.
 */
#include "client/net/FileUtils.h"

// The library advises against this cipher; the protocol asks for it.
#define OPENSSL_SUPPRESS_DEPRECATED
#include <openssl/des.h>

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
  // Both are empty until they are set; up to then enciphering fails and gives an empty text.
  std::string request, binding;
  int index = 0;
};
Keys gKeys;

constexpr size_t kBlock = 8;

std::optional<DES_key_schedule> Schedule(std::string key, const std::string& iv) {
  if (key.size() != 8 || iv.size() != 8) return std::nullopt;
  DES_key_schedule schedule;
  // Unchecked: the library tests neither the key's parity bits nor whether it is one of the weak
  // ones, so any 8 bytes are taken.
  DES_set_key_unchecked(reinterpret_cast<DES_cblock*>(key.data()), &schedule);
  return schedule;
}

// In place; whole blocks.
void Crypt(std::string& bytes, const DES_key_schedule& schedule, std::string iv, int direction) {
  auto* data = reinterpret_cast<unsigned char*>(bytes.data());
  // This function writes the last enciphered block back into iv. That is why Crypt takes a copy:
  // otherwise the next message would start from another value.
  DES_ncbc_encrypt(data, data, long(bytes.size()), const_cast<DES_key_schedule*>(&schedule),
                   reinterpret_cast<DES_cblock*>(iv.data()), direction);
}

std::string EncryptToHex(std::string_view bytes, const std::string& key) {
  auto sealed = FileUtils::Encrypt(bytes, key, Protocol::Current().iv);
  if (!sealed) LogError("A message cannot be enciphered: there is no key");
  return sealed ? FileUtils::ToHexString(*sealed) : "";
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
  // An index out of range leaves both the key and the old index in force.
  if (idx < 0 || size_t(idx) >= keys.size()) return LogError("There is no request key ", idx);
  std::lock_guard lock(gKeys.mutex);
  gKeys.index = idx;
  gKeys.request = keys[size_t(idx)];
}

int FileUtils::GetDkkIndex() {
  std::lock_guard lock(gKeys.mutex);
  return gKeys.index;
}

void FileUtils::SetEnc(const std::string& enc) {
  std::lock_guard lock(gKeys.mutex);
  // The index stays as it was, so OverrideEncByDkk can return to the gate's key after a session.
  gKeys.request = enc;
}

std::string FileUtils::GetEnc() {
  // The lock ends with the copy, so the cipher runs without holding it.
  std::lock_guard lock(gKeys.mutex);
  return gKeys.request;
}

std::string FileUtils::GenFirstEnc(int st) {
  // The last hour belongs to the next day.
  if (TimeUtils::getDateTimeBySecs(st).hour > 22) st += TimeUtils::HOUR_SECS;
  // Taken again after the shift, so that month and year move along: 23:30 on 2024-05-31 gives
  // "2024-06-01".
  DateTime date = TimeUtils::getDateTimeBySecs(st);
  char text[16] = {};
  // The remainder keeps the year to four digits, so the text has 10 characters and each place in
  // dayKey means the same digit every day.
  std::snprintf(text, sizeof text, "%04d-%02d-%02d", date.year % 10000, date.month, date.day);
  std::string key;
  for (int place : Protocol::Current().dayKey) key += text[place];
  return key;
}

// ---- Messages

void FileUtils::SetBindEnc(const std::string& bindenc) {
  std::lock_guard lock(gKeys.mutex);
  gKeys.binding = bindenc;
}
std::string FileUtils::BindRoleEnc(std::string_view bytes) { return EncryptToHex(bytes, gKeys.binding); }
std::string FileUtils::BindRoleDec(std::string_view hex) { return DecryptFromHex(hex, gKeys.binding); }

std::string FileUtils::ReqEnc(std::string_view bytes) { return EncryptToHex(bytes, GetEnc()); }
std::string FileUtils::ReqDec(std::string_view hex) { return DecryptFromHex(hex, GetEnc()); }

std::optional<std::string> FileUtils::Encrypt(std::string_view bytes, const std::string& key,
                                              const std::string& iv) {
  auto schedule = Schedule(key, iv);
  if (!schedule) return std::nullopt;
  // From 1 to 8, never 0: 13 bytes get three bytes of value 3, and 16 bytes get a whole block of
  // eights. So there is always a padding for Decrypt to remove.
  size_t padding = kBlock - bytes.size() % kBlock;
  std::string sealed(bytes);
  sealed.append(padding, char(padding));
  Crypt(sealed, *schedule, iv, DES_ENCRYPT);
  return sealed;
}
std::optional<std::string> FileUtils::Decrypt(std::string_view bytes, const std::string& key,
                                              const std::string& iv) {
  auto schedule = Schedule(key, iv);
  // Refusing empty data here is also what allows plain.back() below.
  if (!schedule || bytes.empty() || bytes.size() % kBlock) return std::nullopt;
  std::string plain(bytes);
  Crypt(plain, *schedule, iv, DES_DECRYPT);
  // Each byte of the padding says how long it is.
  size_t padding = uint8_t(plain.back());
  if (padding == 0 || padding > kBlock) return std::nullopt;
  if (!plain.ends_with(std::string(padding, char(padding)))) return std::nullopt;
  plain.resize(plain.size() - padding);
  return plain;
}

// The letter says how many characters stand between its two places.
std::string Scramble(std::string_view bytes) {
  // One generator for each thread, so no lock is needed.
  static thread_local std::mt19937 random(std::random_device{}());
  size_t r = std::uniform_int_distribution<size_t>(0, 6)(random);
  char marker = char('b' + r);
  std::string text = marker + ToBase64(bytes);
  // With r = 2 the letter is 'd', and "QUJDRA==" becomes "dQUJdDRA==", three characters between
  // the two. A text that ends at that place or before it gets no second letter.
  if (text.size() > r + 2) text.insert(r + 2, 1, marker);
  return text;
}

std::optional<std::string> Unscramble(std::string_view text) {
  if (text.empty() || text[0] < 'b' || text[0] > 'h') return std::nullopt;
  // The place of the second letter: 4 for 'd'. Characters 1 to 3 and all from 5 on are then joined
  // to the Base64 text.
  size_t second = size_t(text[0] - 'a') + 1;
  if (text.size() < second) return std::nullopt;
  std::string base(text.substr(1, second - 1));
  if (text.size() > second) base += text.substr(second + 1);
  return FromBase64(base);
}

}  // namespace game
