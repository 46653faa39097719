/*
 * Signs a text with the private key under build/, so that tests can produce signed content
 * themselves. The path is relative, so the tests must run from the folder that contains build/.
 */
#pragma once
#include <openssl/evp.h>
#include <openssl/pem.h>

#include <memory>

#include "engine/base/Bytes.h"

namespace fixture {

// As the owner of the game signs what it downloads; in hexadecimal digits.
inline std::string SignAsOwner(const std::string& text) {
  std::unique_ptr<BIO, decltype(&BIO_free_all)> file(BIO_new_file("build/content.private.pem", "r"),
                                                     BIO_free_all);
  std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
      PEM_read_bio_PrivateKey(file.get(), nullptr, nullptr, nullptr), EVP_PKEY_free);
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
  std::string signature(64, '\0');
  size_t size = signature.size();
  // No digest is named, as Ed25519 requires: it hashes by itself, takes the whole text in one call
  // and yields 64 bytes.
  EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get());
  EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(signature.data()), &size,
                 reinterpret_cast<const unsigned char*>(text.data()), text.size());
  return engine::ToHex(signature);
}

}  // namespace fixture
