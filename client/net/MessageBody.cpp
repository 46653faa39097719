/*
 * Turns message texts into objects and wraps them into request and reply bodies. ReadResponse does
 * the parsing that decode and WithoutSecrets share: the leading digits pick the object's type, the
 * JSON behind them fills it. ServerTimeOf builds no object and reads a single number. A reply body
 * is a JSON list of scrambled texts, which ReadReplyBody deciphers and hands over one by one.
 */
#include "client/net/MessageBody.h"

#include "client/messages/JsonText.h"
#include "client/messages/MsgObjectFactory.h"
#include "client/net/FileUtils.h"
#include "engine/base/Log.h"

namespace game {
namespace {

constexpr size_t kCommandDigits = 5;

// None when the text has no place for a command or what follows is no JSON.
bool ParseContent(std::string_view text, JsonText& json) {
  // The size check keeps substr in range: six characters leave an empty rest at position 6, five
  // would make it throw.
  return text.size() > kCommandDigits && json.Parse(text.substr(kCommandDigits + 1));
}

}  // namespace

std::shared_ptr<HttpMsgRspdBase> ReadResponse(std::string_view text) {
  auto command = ToNumber<int>(text.substr(0, kCommandDigits));
  JsonText json;
  if (!command || !ParseContent(text, json)) return nullptr;
  try {
    auto message = MsgObjectFactory::Instance().createRspdMsgObjectByCommand(*command);
    message->Decode(json);
    return message;
  } catch (const std::invalid_argument& unknown) {
    LogError(unknown.what());
    return nullptr;
  }
}

std::shared_ptr<HttpMsgRspdBase> DefaultMessageEncodeHandler::decode(const std::string& text) const {
  auto message = ReadResponse(text);
  // What else the text says may be secret.
  if (!message) LogError("DefaultMessageEncodeHandler decode failed : ", text.substr(0, kCommandDigits));
  return message;
}

std::string WithoutSecrets(const std::string& text) {
  auto message = ReadResponse(text);
  if (!message) return text;
  // Applied to a reference, typeid yields the message's actual class, whose marked fields are
  // wanted.
  const HttpMsgRspdBase& itself = *message;
  bool isChanged = false;
  for (const FieldInfo& field : FindType(typeid(itself))->fields) {
    if (!(field.marks & kSecret)) continue;
    // The cast holds only as long as kSecret marks nothing but strings.
    static_cast<std::string*>(field.In(message.get()))->clear();
    isChanged = true;
  }
  return isChanged ? MessageText(*message) : text;
}

int ServerTimeOf(std::string_view text) {
  JsonText json;
  int time = 0;
  if (ParseContent(text, json))
    if (const JsonText::Value* value = json.Find("d")) json.ReadNumber(*value, time);
  return time;
}

std::string WriteRequestBody(std::string_view message, int timestamp) {
  return Concat("&data=", Scramble(message), "&ts=", timestamp);
}

std::string WriteSecretRequestBody(std::string_view hex) { return Concat("&data=", hex); }

std::string_view RequestData(std::string_view body) {
  constexpr std::string_view kName = "&data=";
  size_t begin = body.find(kName);
  if (begin == body.npos) return {};
  // "&data=abc&ts=5" becomes "abc&ts=5" and is cut at the next "&". Where none follows, find gives
  // npos and substr keeps the whole rest.
  body.remove_prefix(begin + kName.size());
  return body.substr(0, body.find('&'));
}

std::string WriteReplyBody(std::span<const std::string> messages) {
  std::string body = "[";
  for (const std::string& message : messages)
    body.append(body.size() > 1 ? ",\"" : "\"").append(Scramble(message)).append("\"");
  return body + "]";
}

bool ReadReplyBody(std::string_view body, const std::function<void(const std::string& message)>& take,
                   const std::function<std::optional<std::string>(std::string_view)>& decipher) {
  JsonText list;
  // A value's next is the index behind all that it contains, so a root whose next is 1 has no
  // elements.
  if (!list.Parse(body) || list.At(0).kind != JsonText::Kind::kList || list.At(0).next == 1) return false;
  for (uint32_t at = 1; at < list.At(0).next; at = list.At(at).next) {
    std::string text;
    if (list.At(at).kind != JsonText::Kind::kText || !list.ReadText(list.At(at), text)) return false;
    std::optional<std::string> message = decipher(text);
    if (!message || message->empty()) return false;
    // Messages before an unreadable one have been taken already when this returns false.
    take(*message);
  }
  return true;
}

}  // namespace game
