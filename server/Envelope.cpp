/*
 * Opens a request by deciphering its hex data with one key after another and unscrambling the
 * plain body inside, then seals the reply with the key that fitted.
 */
#include "server/Envelope.h"

#include "client/net/FileUtils.h"
#include "client/net/MessageBody.h"
#include "engine/base/Bytes.h"

namespace server {

using namespace game;

std::optional<Envelope> Envelope::Open(std::string_view body, const std::vector<std::string>& keys,
                                       const std::string& iv) {
  constexpr std::string_view kTime = "&ts=";
  std::string_view data = RequestData(body);
  if (keys.empty()) {
    auto text = body.find(kTime) == body.npos ? std::nullopt : Unscramble(data);
    return text ? std::optional(Envelope{std::move(*text), ""}) : std::nullopt;
  }
  auto bytes = FromHex(data);
  for (const std::string& key : keys) {
    auto inner = bytes ? FileUtils::Decrypt(*bytes, key, iv) : std::nullopt;
    // Deciphering with a wrong key may still yield bytes, so only a text that holds the time field
    // counts.
    if (!inner || inner->find(kTime) == inner->npos) continue;
    // The inner body is opened as a plain one, which leaves its key empty, so the fitting key is
    // put in here.
    if (auto opened = Open(*inner, {}, iv)) return Envelope{std::move(opened->text), key};
  }
  return std::nullopt;
}

int Envelope::Command() const { return ToNumber<int>(text.substr(0, text.find('|'))).value_or(0); }

std::string Envelope::Seal(const std::vector<std::string>& messages, const std::string& iv) const {
  std::string list = WriteReplyBody(messages);
  return key.empty() ? list : ToHex(FileUtils::Encrypt(list, key, iv).value_or(""));
}

}  // namespace server
