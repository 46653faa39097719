#pragma once
#include "client/messages/Message.h"

// How messages travel, for both sides. Each is a text (its command, "|" and a JSON object) and goes scrambled. With a
// session's key the whole body is enciphered as well: see FileUtils::ReqEnc.
namespace game {

// "10105|{...}"
template <class Message>
std::string MessageText(const Message& message) {
  return Concat(message.GetCMD(), "|", message.Encode());
}
// How the client writes requests and reads answers. Scripts read with it the answers that they asked for as texts.
struct DefaultMessageEncodeHandler {
  std::string encode(const HttpMsgRqstBase& request) const { return MessageText(request); }
  // Null for a text that is no message, or one of an unknown command.
  std::shared_ptr<HttpMsgRspdBase> decode(const std::string& text) const;
};

// Null for a text that is no message, or one of an unknown command. Whatever the message holds that cannot be read
// stays as it was.
std::shared_ptr<HttpMsgRspdBase> ReadResponse(std::string_view text);
// The server's clock when it sent the message; 0 when that does not say.
int ServerTimeOf(std::string_view text);

// ---- Requests: a form with one message and the last server time that the client knows
std::string WriteRequestBody(std::string_view message, int timestamp);
std::string WriteSecretRequestBody(std::string_view hex);
// What stands under "data" in either.
std::string_view RequestData(std::string_view body);

// ---- Replies: a list of messages
std::string WriteReplyBody(std::span<const std::string> messages);
std::optional<std::string> Unscramble(std::string_view text);
// Hands over the messages in their order. False for an empty list and at the first that cannot be read.
bool ReadReplyBody(std::string_view body, const std::function<void(const std::string& message)>& take,
                   const std::function<std::optional<std::string>(std::string_view)>& decipher = Unscramble);

// The same message without what nobody but the game itself may read.
std::string WithoutSecrets(const std::string& text);

}  // namespace game
