/*
 * Turns bytes into hexadecimal or Base64 text and back, computes digests and random bytes with
 * OpenSSL, and packs and unpacks with zlib. Both decoders look characters up in tables built at
 * compile time and check for wrong ones once at the end. The gzip and bare forms share Pack and
 * Unpack and differ only in the window value. Damaged input gives none, whereas a failing random
 * source throws.
 */
#include "engine/base/Bytes.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <zlib.h>

#include <array>
#include <stdexcept>

namespace engine {
namespace {

constexpr std::string_view kBase64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr int kGzip = 15 + 16, kBare = -15;  // the largest window, with the header of gzip or none

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
  std::string digest(EVP_MAX_MD_SIZE, 0);
  unsigned size = 0;
  // The buffer has room for the longest digest; OpenSSL reports the real length in `size`, and the
  // rest is cut off.
  EVP_Digest(bytes.data(), bytes.size(), reinterpret_cast<unsigned char*>(digest.data()), &size, kind,
             nullptr);
  digest.resize(size);
  return digest;
}

// What each character stands for among the digits, -1 for nothing.
using Digits = std::array<int8_t, 256>;
constexpr Digits DigitsOf(std::string_view characters) {
  Digits digits;
  digits.fill(-1);
  // The cast matters where char is signed: a character above 127 would otherwise give a negative
  // index.
  for (size_t i = 0; i < characters.size(); ++i) digits[uint8_t(characters[i])] = int8_t(i);
  return digits;
}
constexpr Digits kBase64Digits = DigitsOf(kBase64);
constexpr Digits kHexDigits = [] {
  Digits digits = DigitsOf("0123456789abcdef");
  for (char c = 'A'; c <= 'F'; ++c) digits[uint8_t(c)] = int8_t(c - 'A' + 10);
  return digits;
}();

}  // namespace

std::string ToHex(std::string_view bytes) {
  std::string text;
  text.reserve(bytes.size() * 2);
  for (unsigned char c : bytes) {
    text += "0123456789abcdef"[c >> 4];
    text += "0123456789abcdef"[c & 15];
  }
  return text;
}

std::optional<std::string> FromHex(std::string_view text) {
  if (text.size() % 2) return std::nullopt;
  std::string bytes(text.size() / 2, 0);
  int wrong = 0;
  for (size_t i = 0; i < bytes.size(); ++i) {
    int high = kHexDigits[uint8_t(text[2 * i])], low = kHexDigits[uint8_t(text[2 * i + 1])];
    // Digits are 0 to 15 and a wrong character is -1, so a single one turns `wrong` negative for
    // good. "4a" gives 4 << 4 | 10 = 74.
    wrong |= high | low;
    bytes[i] = char(high << 4 | low);
  }
  if (wrong < 0) return std::nullopt;
  return bytes;
}

std::string ToBase64(std::string_view bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (size_t i = 0; i < bytes.size(); i += 3) {
    uint32_t group = 0;
    for (size_t k = i; k < i + 3; ++k) group = group << 8 | (k < bytes.size() ? uint8_t(bytes[k]) : 0);
    // A group of n bytes needs n + 1 digits, and '=' fills up to four. The single byte 77 becomes
    // 77 << 16, whose first two digits are 19 and 16: "TQ==".
    for (size_t k = 0; k < 4; ++k) text += i + k <= bytes.size() ? kBase64[group >> (18 - 6 * k) & 63] : '=';
  }
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  if (text.size() % 4) return std::nullopt;
  size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
  std::string bytes(text.size() / 4 * 3, 0);
  int wrong = 0;
  for (size_t i = 0; i < text.size(); i += 4) {
    int group = 0;
    for (size_t k = i; k < i + 4; ++k) {
      // Only the padding at the very end counts as 0; an '=' anywhere else is no digit and spoils
      // the result. "TQ==" gives 19, 16, 0, 0, thus the bytes 77, 0, 0, of which the last two are
      // cut off below.
      int digit = k < text.size() - padding ? kBase64Digits[uint8_t(text[k])] : 0;
      wrong |= digit;
      group = group << 6 | (digit & 63);
    }
    char* to = &bytes[i / 4 * 3];
    to[0] = char(group >> 16), to[1] = char(group >> 8), to[2] = char(group);
  }
  if (wrong < 0) return std::nullopt;
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string Md5(std::string_view bytes) { return Digest(EVP_md5(), bytes); }
std::string Sha1(std::string_view bytes) { return Digest(EVP_sha1(), bytes); }
std::string Sha256(std::string_view bytes) { return Digest(EVP_sha256(), bytes); }

std::string RandomBytes(size_t count) {
  std::string bytes(count, 0);
  // Throwing keeps a caller from going on with the zeros that the string was filled with.
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), int(count)) != 1)
    throw std::runtime_error("no random bytes");
  return bytes;
}

static std::string Pack(std::string_view bytes, int window) {
  z_stream stream{};
  deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, window, 8, Z_DEFAULT_STRATEGY);
  // The bound depends on the settings made by deflateInit2, so it is asked for afterwards. With
  // that much room a single deflate call can finish the stream.
  std::string packed(deflateBound(&stream, bytes.size()), 0);
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = uInt(bytes.size());
  stream.next_out = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_out = uInt(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

static std::optional<std::string> Unpack(std::string_view bytes, int window, size_t limit) {
  z_stream stream{};
  if (inflateInit2(&stream, window) != Z_OK) return std::nullopt;
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = uInt(bytes.size());
  std::string result;
  char block[1 << 14];
  int state = Z_OK;
  // The limit is checked after each block, so data that swells enormously costs at most one block
  // of 16 KiB beyond it. Input that breaks off early makes inflate return an error instead of
  // Z_OK, which ends the loop too.
  while (state == Z_OK && result.size() <= limit) {
    stream.next_out = reinterpret_cast<Bytef*>(block);
    stream.avail_out = sizeof block;
    state = inflate(&stream, Z_NO_FLUSH);
    result.append(block, sizeof block - stream.avail_out);
  }
  inflateEnd(&stream);
  // Only Z_STREAM_END proves that the data was complete; a result of exactly `limit` bytes is
  // still accepted.
  if (state != Z_STREAM_END || result.size() > limit) return std::nullopt;
  return result;
}

std::string Gzip(std::string_view bytes) { return Pack(bytes, kGzip); }
std::optional<std::string> Gunzip(std::string_view bytes, size_t limit) {
  return Unpack(bytes, kGzip, limit);
}
std::string Deflate(std::string_view bytes) { return Pack(bytes, kBare); }
std::optional<std::string> Inflate(std::string_view bytes, size_t limit) {
  return Unpack(bytes, kBare, limit);
}

}  // namespace engine
