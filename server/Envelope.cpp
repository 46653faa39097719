#include "server/Envelope.h"

#include "client/net/FileUtils.h"
#include "client/net/JsonText.h"
#include "engine/base/Bytes.h"

namespace server {

using namespace game;

static constexpr std::string_view kData = "&data=", kTime = "&ts=";

std::optional<Envelope> Envelope::Open(std::string_view body, const std::vector<std::string>& keys,
                                       const std::string& iv) {
  if (body.substr(0, kData.size()) != kData) return std::nullopt;
  std::string_view data = body.substr(kData.size());
  size_t end = data.find(kTime);
  if (end != data.npos) {
    auto text = Unscramble(data.substr(0, end));
    return text ? std::optional(Envelope{std::move(*text), ""}) : std::nullopt;
  }
  auto bytes = FromHex(data);
  for (const std::string& key : keys) {
    auto inner = bytes ? FileUtils::Decrypt(*bytes, key, iv) : std::nullopt;
    if (!inner || inner->find(kTime) == inner->npos) continue;
    if (auto opened = Open(*inner, {}, iv)) return Envelope{std::move(opened->text), key};
  }
  return std::nullopt;
}

std::string Envelope::Seal(const std::vector<std::string>& messages, const std::string& iv) const {
  std::string list = "[";
  for (const std::string& message : messages) {
    if (list.size() > 1) list += ',';
    AppendJsonText(list, Scramble(message));
  }
  list += ']';
  return key.empty() ? list : ToHex(FileUtils::Encrypt(list, key, iv).value_or(""));
}

}  // namespace server
