// What clients ask before they log in, and their reports of errors.
#include <nlohmann/json.hpp>

#include "client/net/messages/GateMessages.h"
#include "client/net/messages/ReportMessages.h"
#include "engine/base/Bytes.h"
#include "engine/reflect/Json.h"
#include "server/Game.h"
#include "server/OfferedTables.h"
#include "server/Turn.h"

namespace server {
namespace {

// The version of the newest bundles: their catalogue is a line with a signature, then JSON.
std::string ContentVersion(const Places& places) {
  for (const Path& folder : {places.Newer(), places.shipped}) {
    auto catalog = ReadFile(folder / "content/catalog");
    if (!catalog) continue;
    auto json = ParseJson(std::string_view(*catalog).substr(catalog->find('\n') + 1), "catalog");
    if (json.contains("version")) return json["version"].dump();
  }
  return "";
}

Response_Gate Welcome(Turn& turn, const Request_Gate&) {
  const HouseRules& house = turn.game.House();
  Response_Gate reply;
  reply.appVer = house.appVer;
  reply.resVer = ContentVersion(turn.game.places);
  reply.gameUrl = turn.game.address;
  if (!reply.resVer.empty()) reply.resUrl = turn.game.address + "/content";
  reply.noticeList = house.notices;
  reply.userBehaviorReportFlag = house.behaviorReports;
  reply.lei = turn.game.loginKey;
  return reply;
}

Response_Csv_List ListTables(Turn& turn, const Request_Csv_List&) {
  Response_Csv_List reply;
  for (const CsvCfgCatalog& table : OfferedTables(turn.game.places).List())
    reply.csvFileMd5List.push_back({table.fileName, table.fileMd5});
  Demand(!reply.csvFileMd5List.empty(), Refused::kServerFault, "no tables");
  return reply;
}

Response_Csv_Load GiveTable(Turn& turn, const Request_Csv_Load& request) {
  OfferedTables tables(turn.game.places);
  auto text = tables.Read(request.csvFileNameList);
  Demand(text.has_value(), Refused::kNotYours, "no such table");
  Response_Csv_Load reply;
  reply.csvFileContentList.push_back(
      {request.csvFileNameList, tables.Find(request.csvFileNameList)->fileMd5, ToBase64(Gzip(*text))});
  return reply;
}

// ---- Reports

template <class Report>
void Note(const Report& report) {
  constexpr size_t kLongest = 2000, kLongestName = 20;
  std::string stack = FromBase64(report.stackTrack).value_or("");
  LogWarning("Client ", report.ver.substr(0, kLongestName), " of \"", report.userId.substr(0, kLongestName),
             "\" reports: ", report.err.substr(0, kLongest), stack.empty() ? "" : "\n",
             stack.substr(0, kLongest));
}

Response_Client_Error TakeError(Turn&, const Request_Client_Error& request) {
  Note(request);
  return {};
}
Response_Client_Error2 TakeEarlyError(Turn&, const Request_Client_Error2& request) {
  Note(request);
  return {};
}

const Commands kCommands{Welcome, ListTables, GiveTable, TakeError, TakeEarlyError};

}  // namespace
}  // namespace server
