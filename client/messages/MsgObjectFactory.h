#pragma once
#include "client/messages/Message.h"

namespace game {

// The commands of all message classes.
struct MsgType {
  static constexpr int PROTO_VERTION = 2020072201;
  static constexpr int BASE_CMD = 10000;

  // Of a message class, also with "_Cmd" after its name; 0 when there is none.
  static int Find(std::string_view name);
  // What answers a request; 0 when nothing does, or only a message of the same command.
  static int ReplyTo(int request);
};

// Makes the empty object that an incoming message is decoded into. A command alone does not say whether it is
// a request or a response: some name one of each.
class MsgObjectFactory {
 public:
  static MsgObjectFactory& Instance();

  // For the client. An unknown command is an std::invalid_argument.
  std::shared_ptr<HttpMsgRspdBase> createRspdMsgObjectByCommand(int command) const;
  bool HasResponse(int command) const { return responses_.count(command) != 0; }
  // For the server, in the same way. The request takes no number of its own.
  std::shared_ptr<HttpMsgRqstBase> createRqstMsgObjectByCommand(int command) const;
  // Where the messages of that command are declared; empty when there are none.
  std::string_view HeaderOf(int command) const;

 private:
  using Table = std::unordered_map<int, const TypeInfo*>;

  MsgObjectFactory();
  static const TypeInfo& Find(const Table& table, int command);

  Table requests_, responses_;
};

}  // namespace game
