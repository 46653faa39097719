#pragma once
#include "client/Client.h"
#include "engine/base/Text.h"
#include "engine/reflect/Type.h"
#include "engine/script/Script.h"

// The bases of all that travels between client and server. A message is a plain struct: its constant `wCmd`,
// then its fields in their order. On the wire each field stands under a short key that follows from its
// place, so fields are never moved or left out; only what differs from 0 and "" is written.
namespace game {

class JsonText;

// Numbers the requests of this process, sent or not.
struct MsgHead {
  static inline uint32_t keyMsgSeqBase = 0;

  bool IncKeyMsgSeq();
  uint32_t GetKeyMsgSeq() const { return _keyMsgSeq; }

  uint32_t _keyMsgSeq = 0;
  // Requests that this thread makes meanwhile are received ones: they bring their number.
  static inline thread_local bool isReceiving = false;
};

struct INetworkRequest {
  virtual ~INetworkRequest() = default;
  virtual int GetCMD() const = 0;
  // The JSON text that travels.
  virtual std::string Encode() const = 0;
};

// For scripts: the JSON text of a single record, such as a OneRewardItem, as it stands within messages.
struct RecordText {
  static std::string Encode(const ScriptValue& record);
  // False when a value cannot be read; those before it keep what they got.
  static bool Decode(const ScriptValue& record, const std::string& json);
  // With the fields' own names.
  static std::string GetJsonData(const ScriptValue& record);
};

// Scripts see each as the message that it is.
struct INetworkResponse : Object {
  virtual int GetCMD() const = 0;
};

// Base of every request. The server reads the same classes back.
struct HttpMsgRqstBase : INetworkRequest {
  HttpMsgRqstBase() { msgHead.IncKeyMsgSeq(); }

  int GetCMD() const override;
  std::string Encode() const override;
  // Every field under its own name, for logs: of secrets only the length.
  std::string GetJsonParams() const;
  // Nobody asks for these.
  virtual std::string getParams() const { throw std::logic_error("not implemented"); }
  void Send(int) const {}
  // With the number that it was sent under. False when a value cannot be read; those before it keep what they got.
  NOT_REFLECTED bool Decode(const JsonText& json);

  MsgHead msgHead;
};

// Base of every response.
struct HttpMsgRspdBase : INetworkResponse {
  // The server time of the last reply.
  static inline int LastServerTime = 0;

  int GetCMD() const override;
  // Whether the reply held the field at all. With an error code other than 0 only such fields count.
  bool Has(std::string_view field) const;
  // As for requests. Fields without content stay out, so that an error brings none that could be applied.
  NOT_REFLECTED bool Decode(const JsonText& json);
  bool Decode(const std::string& json);
  std::string Encode() const;
  std::string GetJsonData() const;

  int result = 0;      // the error code, 0 for success
  int serverTime = 0;  // Unix seconds
  // These travel before the fields of every response; the first two are `result` and `serverTime` again.
  int errorCode = 0;
  int timestamp = 0;
  std::string message;

 private:
  uint64_t held_ = 0;  // a bit for each key
};

// ---- For scripts; none of these travels

struct UniversalNetworkRequest : INetworkRequest {
  std::vector<std::string> texts;

  std::string getParams() const;
  int GetCMD() const override { throw std::logic_error("not implemented"); }
  std::string Encode() const override { throw std::logic_error("not implemented"); }
};

struct TestNetworkRequest : INetworkRequest {
  std::string c_id, pos, code, userId;

  std::string getParams() const {
    return Concat("c_id=", c_id, "pos=", pos, "code=", code, "userId=", userId);
  }
  int GetCMD() const override { throw std::logic_error("not implemented"); }
  std::string Encode() const override { throw std::logic_error("not implemented"); }
};

struct TestNetworkResponse {
  int a = 0;
  bool b = false;
  std::string c;
};

}  // namespace game
