/*
 * Makes self-signed certificates and ties curl connections to the public key of one. TrustOnly
 * turns a certificate's text into a digest in a string shared by the whole process, and ApplyTrust
 * hands that to a curl handle. Nothing locks the string, so TrustOnly has to be done before other
 * threads connect.
 */
#include "engine/net/Tls.h"

#include <curl/curl.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509.h>

#include <memory>

#include "engine/base/Bytes.h"

namespace engine {
namespace {

using Bio = std::unique_ptr<BIO, decltype(&BIO_free_all)>;
using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using X509Ptr = std::unique_ptr<X509, decltype(&X509_free)>;

// 946,080,000 seconds, which still fits where long has 32 bits.
constexpr long kSecondsOfLife = 30L * 365 * 24 * 3600;

std::string TextOf(const Bio& bio) {
  char* text = nullptr;
  // The pointer leads into the BIO's own memory, so the text is copied while that lives.
  long size = BIO_get_mem_data(bio.get(), &text);
  return {text, size_t(size)};
}

// As curl wants it: the digest of the public key.
std::string gTrusted;

}  // namespace

Certificate Certificate::Make() {
  Key key(EVP_EC_gen("P-256"), EVP_PKEY_free);
  X509Ptr owned(X509_new(), X509_free);
  X509* x509 = owned.get();
  // Counted from zero: 2 stands for X.509 version 3.
  X509_set_version(x509, 2);
  ASN1_INTEGER_set(X509_get_serialNumber(x509), 1);
  X509_gmtime_adj(X509_getm_notBefore(x509), -24 * 3600);  // clocks differ
  X509_gmtime_adj(X509_getm_notAfter(x509), kSecondsOfLife);
  X509_set_pubkey(x509, key.get());
  X509_NAME* name = X509_get_subject_name(x509);
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("game server"),
                             -1, -1, 0);
  X509_set_issuer_name(x509, name);
  // Comes last, because the signature covers the fields set above.
  X509_sign(x509, key.get(), EVP_sha256());
  Bio text(BIO_new(BIO_s_mem()), BIO_free_all), secret(BIO_new(BIO_s_mem()), BIO_free_all);
  PEM_write_bio_X509(text.get(), x509);
  PEM_write_bio_PrivateKey(secret.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
  return {TextOf(text), TextOf(secret)};
}

void TrustOnly(std::string_view certificate) {
  gTrusted.clear();
  if (certificate.empty()) return;
  Bio bio(BIO_new_mem_buf(certificate.data(), int(certificate.size())), BIO_free_all);
  X509Ptr x509(PEM_read_bio_X509(bio.get(), nullptr, nullptr, nullptr), X509_free);
  // Starts as null so that i2d_X509_PUBKEY allocates the buffer, which is then ours to free.
  unsigned char* key = nullptr;
  int size = x509 ? i2d_X509_PUBKEY(X509_get_X509_PUBKEY(x509.get()), &key) : 0;
  // One that cannot be read is nobody's.
  std::string_view bytes(reinterpret_cast<char*>(key), size > 0 ? size_t(size) : 0);
  // With its prefix the text is never empty, so ApplyTrust pins even when the certificate could
  // not be read.
  gTrusted = "sha256//" + ToBase64(Sha256(bytes));
  OPENSSL_free(key);
}

void ApplyTrust(void* curl) {
  if (gTrusted.empty()) return;
  // curl compares this key even with the two checks below switched off.
  curl_easy_setopt(curl, CURLOPT_PINNEDPUBLICKEY, gTrusted.c_str());
  // Nobody else vouches for it, and players reach it under any name.
  curl_easy_setopt(curl, CURLOPT_SSL_VERIFYPEER, 0L);
  curl_easy_setopt(curl, CURLOPT_SSL_VERIFYHOST, 0L);
}

}  // namespace engine
