#pragma once
#include <functional>
#include <optional>

#include "engine/assets/AssetHandle.h"
#include "engine/assets/Catalog.h"
#include "engine/base/Files.h"
#include "engine/reflect/Type.h"

namespace engine {

// All files that the game is made of, by address: "layouts/title.json". They lie in bundles: those that the
// program came with, and newer ones from a host. Only bytes that a signed catalogue lists are ever given out.
// An update takes effect as a whole: until UseUpdate everything stays as it was, also when the program ends
// meanwhile.
class Content {
 public:
  struct Places {
    Path shipped = "build/content";
    Path downloads;  // where newer bundles are kept
    std::string publicKey;
    std::string hostKey;  // of what is downloaded; empty when it is the same
  };
  // False, with the reason in the log, when there is nothing to read from.
  static bool Open(const Places& places);
  static void Close();

  // ---- Reading; from any thread
  // None when there is no such file or it was damaged.
  static std::optional<std::string> Read(const std::string& address);
  static bool Has(const std::string& address);
  // The SHA-256 of the file in hexadecimal digits; empty when there is none.
  static std::string Digest(const std::string& address);
  // The addresses of all files in bundles with this label, or that begin so.
  static std::vector<std::string> WithLabel(const std::string& label);
  static std::vector<std::string> Below(const std::string& start);
  // False when its bundle is still to be fetched.
  static bool IsHere(const std::string& address);

  // ---- Updating
  // Where the host keeps its bundles and its catalogue: an address to which "/catalog" is added.
  static void SetHost(const std::string& url);
  // Whether the host's owner has signed the text.
  static bool IsSigned(std::string_view text, std::string_view signature);
  // Gives a bool: whether the host has something newer.
  static AssetHandle Check();
  // What the last Check found becomes the update; false when it found nothing.
  static bool PrepareUpdate();
  // Whether one is prepared and not in use yet, maybe since an earlier start.
  static bool HasUpdate();
  static int64_t DownloadSize(const std::string& label);
  // Fetches the bundles of a label, going on where an earlier try ended. Gives true. Its fraction begins at
  // kFractionBefore: what comes before the first byte counts too.
  static AssetHandle Download(const std::string& label);
  static AssetHandle DownloadFile(const std::string& address);
  static constexpr float kFractionBefore = 0.75f;
  // From now on the update is what is read; old bundles go. False while bundles of the label are missing.
  static bool UseUpdate(const std::string& label);
  // Whether a check or a download is under way.
  static bool IsBusy();
  // Also after Open.
  static Signal<>& Changed();

 private:
  static AssetHandle Fetch(const std::vector<std::string>& bundles);
};

// What was made from the content, by name; made anew once that has changed.
template <class T>
struct NOT_REFLECTED MadeFromContent {
  MadeFromContent() {
    Content::Changed().Add([this] { known.clear(); });
  }
  std::map<std::string, std::shared_ptr<const T>> known;
};

}  // namespace engine
