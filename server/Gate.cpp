// What clients ask before they log in, and their reports of errors.
#include "client/config/GameSettingManager.h"
#include "client/messages/GateMessages.h"
#include "client/messages/ReportMessages.h"
#include "engine/base/Bytes.h"
#include "server/Game.h"
#include "server/Turn.h"

namespace server {
namespace {

Response_Gate Welcome(Turn& turn, const Request_Gate&) {
  const HouseRules& house = turn.game.House();
  Response_Gate reply;
  reply.appVer = house.appVer.empty() ? kAppVersion : house.appVer;
  reply.resVer = turn.game.ContentVersion();
  // The way that he came leads here again.
  reply.gameUrl = turn.origin.url;
  // Without a version there is no address for bundles either: the field stays as the reply was
  // made.
  if (!reply.resVer.empty()) reply.resUrl = turn.origin.url + "/content";
  reply.noticeList = house.notices;
  reply.userBehaviorReportFlag = house.behaviorReports;
  reply.lei = turn.game.loginKey;
  return reply;
}

Response_Csv_List ListTables(Turn& turn, const Request_Csv_List&) {
  Response_Csv_List reply;
  for (const CsvCfgCatalog& table : turn.game.tables.List())
    reply.csvFileMd5List.push_back({table.fileName, table.fileMd5, table.signature});
  Demand(!reply.csvFileMd5List.empty(), Refused::kServerFault, "no tables");
  return reply;
}

Response_Csv_Load GiveTable(Turn& turn, const Request_Csv_Load& request) {
  OfferedTables& tables = turn.game.tables;
  const std::string &name = request.csvFileNameList, &packed = tables.Packed(name);
  // An unknown name has nothing packed. The refusal must come first, because the result of Find is
  // dereferenced below without a check.
  Demand(!packed.empty(), Refused::kNotYours, "no such table");
  Response_Csv_Load reply;
  reply.csvFileContentList.push_back({name, tables.Find(name)->fileMd5, packed});
  return reply;
}

// ---- Reports

template <class Reply, class Report>
Reply Note(Turn& turn, const Report& report) {
  constexpr size_t kLongest = 2000, kLongestName = 20;
  // Counted by address, because the user id is only what the report itself says.
  Demand(turn.game.rates.Allow(Rates::kErrorReport, turn.origin.address), Refused::kTooMany);
  // One line whatever stands in it: nobody else writes our log.
  auto cut = [](const std::string& text, size_t longest) {
    // Cuts first and replaces then, so the limit counts characters of the report; each line break
    // makes the log line two longer.
    return Replace(text.substr(0, longest), "\n", " / ");
  };
  // Base64 turns 4 characters into 3 bytes: the 4000 let through give up to 3000, more than the
  // 2000 that are logged, and as 4000 is a multiple of 4 no group is cut apart. What cannot be
  // decoded is left out.
  std::string stack = FromBase64(report.stackTrack.substr(0, 2 * kLongest)).value_or("");
  LogWarning("Client ", cut(report.ver, kLongestName), " of \"", cut(report.userId, kLongestName),
             "\" reports: ", cut(report.err, kLongest), stack.empty() ? "" : " / ", cut(stack, kLongest));
  return {};
}

Response_Client_Error TakeError(Turn& turn, const Request_Client_Error& request) {
  return Note<Response_Client_Error>(turn, request);
}
Response_Client_Error2 TakeEarlyError(Turn& turn, const Request_Client_Error2& request) {
  return Note<Response_Client_Error2>(turn, request);
}

// Game::Take finds these handlers by the command of their request, so one that is missing here is
// answered as not understood.
const Commands kCommands{Welcome, ListTables, GiveTable, TakeError, TakeEarlyError};

}  // namespace
}  // namespace server
