#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Bytes as texts, and their digests. All digests are raw bytes: ToHex(Md5(data)).
std::string ToHex(std::string_view bytes);
// None for an odd length or anything that is no digit.
std::optional<std::string> FromHex(std::string_view text);
std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);

std::string Md5(std::string_view bytes);
std::string Sha1(std::string_view bytes);
std::string Sha256(std::string_view bytes);

// From the system's source for secrets.
std::string RandomBytes(size_t count);

std::string Gzip(std::string_view bytes);
// None when the data is damaged or would grow beyond `limit`.
std::optional<std::string> Gunzip(std::string_view bytes, size_t limit = 256 << 20);
// The same without the header of gzip, as archives hold it.
std::string Deflate(std::string_view bytes);
std::optional<std::string> Inflate(std::string_view bytes, size_t limit = 256 << 20);

}  // namespace engine
