/*
 * Serves signed content bundles over HTTP from a folder on disk. Publish joins files into bundles,
 * records their places and hashes in a catalog, and writes that catalog through Sign, so clients
 * need PublicKey to check it. Answer reads the folder anew for each request, so a test can alter a
 * file between two requests and the change is served. The two atomics link the test with the
 * server's threads: one cuts bundle answers short, the other counts what went out.
 */
#pragma once
#include <openssl/evp.h>

#include <nlohmann/json.hpp>

#include "engine/assets/Content.h"
#include "engine/base/Bytes.h"
#include "tests/engine/LocalHost.h"

namespace fixture {

using namespace engine;

// Signs bundles as the packer does and hands them out. It can hang up in the middle of one.
class NOT_REFLECTED ContentHost {
 public:
  explicit ContentHost(const Path& folder) : folder_(folder) {
    std::filesystem::remove_all(folder);
    key_ = EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519");
    host_.server.Get("/(.+)", [this](const httplib::Request& request, httplib::Response& response) {
      Answer(request.matches[1], response);
    });
  }
  ~ContentHost() {
    host_.Stop();
    EVP_PKEY_free(key_);
  }

  std::string Url() const { return host_.Url(); }
  std::string PublicKey() const {
    std::string key(32, '\0');
    size_t size = key.size();
    EVP_PKEY_get_raw_public_key(key_, reinterpret_cast<unsigned char*>(key.data()), &size);
    return key;
  }

  // One bundle for each label, with files by address.
  using Bundles = std::map<std::string, std::map<std::string, std::string>>;
  // Addresses come sorted from the map in both loops, so the offsets match the joined data: a map
  // of 30000 bytes lies at 0 and "old rules" at 30000, 30009 in all. The hash in the name gives
  // changed content a new file beside the old one.
  void Publish(int version, const Bundles& bundles) {
    nlohmann::json catalog = {{"version", version}, {"bundles", {}}, {"files", {}}};
    for (auto& [label, files] : bundles) {
      std::string data;
      for (auto& [address, text] : files) data += text;
      std::string name = label + "-" + ToHex(Sha256(data)).substr(0, 8);
      catalog["bundles"][name] = {
          {"size", data.size()}, {"sha256", ToHex(Sha256(data))}, {"labels", {label}}};
      size_t at = 0;
      for (auto& [address, text] : files) {
        catalog["files"][address] = {
            {"bundle", name}, {"at", at}, {"size", text.size()}, {"sha256", ToHex(Sha256(text))}};
        at += text.size();
      }
      WriteFile(folder_ / name, data);
    }
    WriteFile(folder_ / "catalog", Sign(catalog.dump()));
  }
  std::string Sign(const std::string& text) const {
    std::string signature(64, '\0');
    size_t size = signature.size();
    EVP_MD_CTX* context = EVP_MD_CTX_new();
    // Ed25519 takes no separate digest, hence the null, and signs the whole text in one call.
    EVP_DigestSignInit(context, nullptr, nullptr, nullptr, key_);
    EVP_DigestSign(context, reinterpret_cast<unsigned char*>(signature.data()), &size,
                   reinterpret_cast<const unsigned char*>(text.data()), text.size());
    EVP_MD_CTX_free(context);
    return ToHex(signature) + "\n" + text;
  }
  const Path& Folder() const { return folder_; }

  std::atomic<int64_t> hangUpAfter = -1;  // bytes of an answer; -1 never
  std::atomic<int64_t> bytesSent = 0;     // of bundles

 private:
  void Answer(const std::string& name, httplib::Response& response) {
    auto file = Inside(folder_, name);
    auto text = file ? ReadFile(*file) : std::nullopt;
    if (!text) {
      response.status = 404;
      return;
    }
    if (name == "catalog") return response.set_content(*text, "text/plain");
    // The provider runs after Answer has returned, so it shares ownership of the data.
    auto data = std::make_shared<std::string>(std::move(*text));
    response.set_content_provider(data->size(), "application/octet-stream",
                                  [this, data](size_t from, size_t length, httplib::DataSink& sink) {
                                    int64_t limit = hangUpAfter;
                                    size_t part = std::min<size_t>(length, 4096);
                                    // The limit is a position in the bundle, checked before each
                                    // piece of up to 4096 bytes. With 120000, 29 pieces or 118784
                                    // bytes pass and the thirtieth breaks the connection.
                                    if (limit >= 0 && int64_t(from + part) > limit) return false;
                                    bytesSent += int64_t(part);
                                    return sink.write(data->data() + from, part);
                                  });
  }

  Path folder_;
  EVP_PKEY* key_;
  LocalHost host_;
};

}  // namespace fixture
