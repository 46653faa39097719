/*
 * Decides whether a content catalogue may be used. Read splits the signature line from the JSON,
 * checks the signature over the remaining bytes, and parses only after that; Fault then checks
 * that names and ranges fit together. Callers get a complete catalogue or null, so they may rely
 * on these rules without checking again.
 */
#include "engine/assets/Catalog.h"

#include <openssl/evp.h>

#include <nlohmann/json.hpp>

#include "engine/base/Bytes.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"

namespace engine {
namespace {

// Since a file must lie within its bundle, this also limits the buffer that reading one file
// needs.
constexpr int64_t kLargestBundle = int64_t(1) << 30;

const unsigned char* Bytes(std::string_view s) { return reinterpret_cast<const unsigned char*>(s.data()); }

// A bundle's name becomes that of a file.
bool IsPlainName(std::string_view name) {
  // Without slashes and without a dot in front, a name cannot point out of the folder it is
  // appended to.
  return !name.empty() && name[0] != '.' && std::ranges::all_of(name, [](char c) {
    return std::isalnum(static_cast<unsigned char>(c)) || c == '-' || c == '_' || c == '.';
  });
}

// What does not hold together; empty when all does.
std::string Fault(const Catalog& catalog) {
  for (auto& [name, bundle] : catalog.bundles)
    if (!IsPlainName(name) || bundle.size < 0 || bundle.size > kLargestBundle) return "the bundle " + name;
  for (auto& [address, file] : catalog.files) {
    auto bundle = catalog.bundles.find(file.bundle);
    // The size is compared with what is left, because at + size could overflow. In a bundle of 100
    // bytes, a file at 90 may have up to 10.
    if (bundle == catalog.bundles.end() || file.at < 0 || file.size < 0 || file.at > bundle->second.size ||
        file.size > bundle->second.size - file.at)
      return "the place of " + address;
  }
  return "";
}

}  // namespace

bool Catalog::IsSigned(std::string_view text, std::string_view signature, std::string_view publicKey) {
  std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
      EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, Bytes(publicKey), publicKey.size()),
      EVP_PKEY_free);
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> check(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  // No digest is named because Ed25519 does its own hashing and takes the whole message at once.
  return key && check && EVP_DigestVerifyInit(check.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
         EVP_DigestVerify(check.get(), Bytes(signature), signature.size(), Bytes(text), text.size()) == 1;
}

std::shared_ptr<const Catalog> Catalog::Read(std::string_view text, std::string_view publicKey) {
  // The signature covers everything after this line break, byte for byte.
  size_t end = text.find('\n');
  auto signature = end == text.npos ? std::nullopt : FromHex(text.substr(0, end));
  std::string_view list = signature ? text.substr(end + 1) : "";
  if (!signature || !IsSigned(list, *signature, publicKey)) {
    LogError("Content: the catalogue is not signed by the right key");
    return nullptr;
  }
  auto catalog = std::make_shared<Catalog>();
  std::string fault;
  FromJson(ParseJson(list, "content catalogue"), *catalog,
           {.report = [&](const std::string& problem) { fault = problem; }});
  if (fault.empty()) fault = Fault(*catalog);
  if (fault.empty()) return catalog;
  LogError("Content: the catalogue is wrong about ", fault);
  return nullptr;
}

}  // namespace engine
