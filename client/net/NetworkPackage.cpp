/*
 * Fills packages before they are sent: the command picks the path on the host, and the body
 * becomes the command, "|" and the JSON text. Messages of the game are encoded from their objects,
 * those of scripts arrive as finished JSON.
 */
#include "client/net/NetworkPackage.h"

#include "client/core/Logger.h"
#include "client/messages/GateMessages.h"
#include "client/messages/LoginMessages.h"
#include "client/messages/MsgObjectFactory.h"
#include "client/messages/ReportMessages.h"

namespace game {

std::string_view NetworkCommand::GetUrl(int cmd) {
  switch (cmd) {
    case Request_Gate::wCmd:
    case Request_Csv_List::wCmd:
    case Request_Csv_Load::wCmd:
    case Request_Client_Error2::wCmd:
      return kGate;
    case Request_User_Login::wCmd:
      return kLogin;
    case Request_User_BehaviorCounter::wCmd:
      return kCounter;
    case MsgType::BASE_CMD:
      return kTest;
    default:
      return kInfo;
  }
}

ScalableObjectPool<NetworkPackage>& NetworkPackage::POOL() {
  static ScalableObjectPool<NetworkPackage> pool;
  return pool;
}

void NetworkPackage::init(const HttpMsgRqstBase& request) {
  mCommand = request.GetCMD();
  mUrl = NetworkCommand::GetUrl(mCommand);
  mBody = DefaultMessageEncodeHandler().encode(request);
  if (!Logger::ENABLED) return;
  const TypeInfo& type = *FindType(typeid(request));
  // A single secret field keeps all parameters out of the log; only the type's name is written
  // then.
  bool isSecret = std::ranges::any_of(type.fields, [](auto& field) { return field.marks & kSecret; });
  Logger::Debug("++++++++++", type.name, isSecret ? "" : " : " + request.GetJsonParams());
}

void HotfixNetworkPackage::init(int cmd, const HotfixNetworkRequest& request) {
  mCommand = cmd;
  mUrl = NetworkCommand::GetUrl(cmd);
  // The command in the body comes from the request, while cmd picks the path; callers have to pass
  // the same number in both.
  mBody = Concat(request.GetCMD(), "|", request.Encode());
  Logger::Debug("HotfixNetworkPackage serialize body:", mBody);
}

}  // namespace game
