/*
 * Builds two tables at the first call of Instance, one of request classes and one of response
 * classes, each keyed by the command, and from then on only reads them. They come from the
 * reflected wCmd constants, so a new message class needs no entry here. MsgType::Find goes by the
 * class name past the tables, while ReplyTo and the create methods look commands up in them.
 */
#include "client/messages/MsgObjectFactory.h"

#include "engine/base/Log.h"

namespace game {

int MsgType::Find(std::string_view name) {
  if (name.ends_with("_Cmd")) name.remove_suffix(4);
  const TypeInfo* type = FindType(name);
  const ConstantInfo* command = type ? type->FindConstant("wCmd") : nullptr;
  return command ? int(command->number) : 0;
}

// An answer has the number right after its request: 12000 gives 12001. Pass only requests, as the
// response 12011 would give the pushed 12012.
int MsgType::ReplyTo(int request) {
  return MsgObjectFactory::Instance().HasResponse(request + 1) ? request + 1 : 0;
}

MsgObjectFactory& MsgObjectFactory::Instance() {
  static MsgObjectFactory factory;
  return factory;
}

MsgObjectFactory::MsgObjectFactory() {
  for (const TypeInfo* type : AllTypes()) {
    const ConstantInfo* command = type->FindConstant("wCmd");
    // 10601 always brings a Response_Hero_WorkerChange.
    if (!command || type->name == std::string_view("Response_Hero_WorkerUnlock")) continue;
    // Whatever has a wCmd and is no request lands among the responses; the static_casts below rest
    // on this split.
    Table& table = type->Is(InfoOf<HttpMsgRqstBase>()) ? requests_ : responses_;
    auto [entry, isNew] = table.emplace(int(command->number), type);
    // emplace keeps the class that came first.
    if (!isNew) LogError(type->name, " and ", entry->second->name, " have the same command");
  }
}

const TypeInfo& MsgObjectFactory::Find(const Table& table, int command) {
  auto found = table.find(command);
  if (found == table.end()) throw std::invalid_argument(Concat("count not find msg object for ", command));
  return *found->second;
}

std::string_view MsgObjectFactory::HeaderOf(int command) const {
  for (const Table* table : {&requests_, &responses_})
    if (auto found = table->find(command); found != table->end()) return found->second->header;
  return "";
}

std::shared_ptr<HttpMsgRspdBase> MsgObjectFactory::createRspdMsgObjectByCommand(int command) const {
  return std::shared_ptr<HttpMsgRspdBase>(static_cast<HttpMsgRspdBase*>(Find(responses_, command).create()));
}

std::shared_ptr<HttpMsgRqstBase> MsgObjectFactory::createRqstMsgObjectByCommand(int command) const {
  const TypeInfo& type = Find(requests_, command);
  // Set only after Find, because a throw from there would leave the flag on for this thread.
  MsgHead::isReceiving = true;
  std::shared_ptr<HttpMsgRqstBase> request(static_cast<HttpMsgRqstBase*>(type.create()));
  MsgHead::isReceiving = false;
  return request;
}

}  // namespace game
