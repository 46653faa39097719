/*
 * Keeps the configuration tables in step with the server and serves their texts to CSVParser.
 * Check loads the local catalog, asks for the server's list, has Fetch download what differs and
 * then saves the new catalog. The routines and the reply handlers meet only in list_, table_ and
 * awaited_: a routine resets its answer, sends, and waits until a handler sets it or time runs
 * out. New texts are seen only after ReloadCSVFile has read them into csvMap. init has to come
 * first, as it connects the handlers and the parser.
 */
#include "client/assets/CsvCfgCatalogMgr.h"

#include "client/assets/ResPathUtility.h"
#include "client/assets/ZipHelper.h"
#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/config/SaveManager.h"
#include "client/core/LoadingScreen.h"
#include "client/core/Logger.h"
#include "client/messages/ReportMessages.h"
#include "client/net/EncryptoUtils.h"
#include "client/net/FileUtils.h"
#include "client/net/NetworkConfig.h"
#include "engine/assets/Content.h"
#include "engine/base/Bytes.h"

namespace game {
namespace {

// Under this name SaveCatalog notes which application version the downloaded tables were saved
// with.
constexpr const char* kVersionSetting = "CsvAppV";
constexpr const char* kStartTexts = "translate_start";
// The wait for an answer is longer than the 30 seconds that Fetch sets as request timeout, so a
// request can fail by itself before the routine gives up on it.
constexpr float kAnswerSeconds = 35, kRetrySeconds = 2;
constexpr int kTableMillis = 30000;
constexpr int kTablesAFrame = 3;
// 64 MiB, the limit handed to the unpacking of one table.
constexpr size_t kLargestTable = 64 << 20;

// What the server sends becomes part of a file's name.
bool IsPlainName(const std::string& name) {
  // Dots and slashes are refused, so a name like "../x" cannot lead out of the folder. The
  // unsigned char matters: isalnum is undefined for negative values.
  return !name.empty() && std::all_of(name.begin(), name.end(), [](unsigned char c) {
    return std::isalnum(c) || c == '_' || c == '-';
  });
}

// Of a downloaded one only what it was when it came: a damaged one is fetched again.
std::optional<std::string> ReadTable(const CsvCfgCatalog& table) {
  Path file = LocalCsvCatalog::TableFile(GameDataFolder(), table);
  auto text = FileUtils::loadFile(file);
  if (text && EncryptoUtils::IsMD5Match(*text, table.fileMd5)) return text;
  if (text) LogError("The table ", file.string(), " is damaged");
  return FileUtils::loadFile(LocalCsvCatalog::TableFile(kPackedTables, table));
}

// Reads and hashes the whole file, so it costs as much as loading the table.
bool IsHere(const CsvCfgCatalog& table) { return ReadTable(table).has_value(); }

void ReportFailure(const std::string& what) {
  LogError(what);
  Request_Client_Error2 report;
  report.err = what;
  report.userId = gameFacts.userId();
  report.ver = GameSettingManager::appVersion;
  report.osType = 1;
  Send(report);
}

// Goes on once an answer is there or it is too late for one.
template <class Answer>
Until Answered(const Answer& answer) {
  // Keeps a reference to the answer, which must therefore outlive the wait, as the members list_
  // and table_ do. It has to be reset before sending, or an old answer would end the wait at once.
  auto isOver = [&answer, late = Seconds(kAnswerSeconds).ready] { return answer != Answer{} || late(); };
  return Until(isOver);
}

}  // namespace

void CsvCfgCatalogMgr::init() {
  OnReply(this, &CsvCfgCatalogMgr::TakeList, [this] { list_ = Answer::kBad; });
  OnReply(this, &CsvCfgCatalogMgr::TakeTable, [this] { table_ = Answer::kBad; });
  CSVParser::SetSource([](const std::string& name) { return inst()->GetCsvbyName(name); });
}

void CsvCfgCatalogMgr::InitCsvCatalog(const std::function<void(bool)>& callback) {
  // A check still under way is stopped, and its caller gets no answer any more.
  CheckAndUpdateEnd = callback;
  StopRoutine(check_);
  check_ = StartRoutine(this, Check());
}

void CsvCfgCatalogMgr::Finish(bool isUpToDate) {
  // The callback is taken out before it is called, so it runs once, and a new one that it sets is
  // not lost.
  if (auto callback = std::exchange(CheckAndUpdateEnd, {})) callback(isUpToDate);
}

// The downloaded tables count unless the application is newer than they are.
bool CsvCfgCatalogMgr::LoadLocalCatalog() {
  std::string version = SaveManager::inst()->GetString(kVersionSetting);
  // With 105 stored and an application numbered 110, the packed tables are used; with 110 stored,
  // the downloaded ones. An empty setting means that no download was ever noted.
  bool isCurrent = !version.empty() && ToNumber<int64_t>(version) >=
                                           GameSettingManager::VersionNumber(GameSettingManager::appVersion);
  if (isCurrent && localCsvCatalog.Load(GameDataFolder())) return true;
  if (localCsvCatalog.Load(kPackedTables)) return true;
  LogError("配置文件目录加载失败。检查CsvCatalog文件是否存在!");
  return false;
}

Routine CsvCfgCatalogMgr::Check() {
  co_await NextFrame();
  loadingScreen.say(LocalText("检查更新..."));
  if (!LoadLocalCatalog()) co_return Finish(false);

  list_ = Answer::kNone;
  Send(Request_Csv_List{});
  co_await Answered(list_);
  if (list_ != Answer::kGood) co_return Finish(false);

  std::vector<CsvCfgCatalog> changed;
  for (const CsvCfgCatalog& table : remoteCsvList) {
    // A table is skipped only if the catalog names the same version and its text can be read. New,
    // changed and damaged ones are all fetched.
    auto held = localCsvCatalog.csvFileList.find(table.fileName);
    if (held != localCsvCatalog.csvFileList.end() && held->second.fileFullName == table.fileFullName &&
        IsHere(table))
      continue;
    if (held != localCsvCatalog.csvFileList.end())
      Logger::Debug("检测到不一样的文件 ： ", table.fileFullName);
    changed.push_back(table);
  }
  if (!changed.empty()) {
    Logger::Debug("开始更新配置表 ");
    co_await Fetch(changed);
    // The server now has tables outside the list we hold, so the catalog stays as it was. Files
    // already stored remain, and the next check finds them through IsHere.
    if (table_ == Answer::kOther) co_return Finish(false);
    Logger::Debug("下载配置表完成！！！");
    SaveCatalog();
    onUpdated.Fire();
  }
  Finish(true);
}

// One after another. What an interrupted update has stored already is not fetched again.
Routine CsvCfgCatalogMgr::Fetch(std::vector<CsvCfgCatalog> tables) {
  loadingScreen.advance(LocalText("加载文件"), 0, 0);
  HttpRequestConst::SetDefaultTimeout(kTableMillis);
  table_ = Answer::kNone;
  // There is no limit to the tries: i moves on only when a table is here, and a failed one is
  // asked for again after kRetrySeconds. The tables are passed by value because the routine
  // outlives the call that started it.
  for (size_t i = 0; i < tables.size();) {
    // Also catches a table whose answer came late, during the pause after a failure: TakeTable has
    // stored it by then.
    if (IsHere(tables[i])) {
      ++i;
      continue;
    }
    awaited_ = tables[i].fileName;
    table_ = Answer::kNone;
    Send(Of(&Request_Csv_Load::csvFileNameList, awaited_));
    co_await Answered(table_);
    if (table_ == Answer::kOther) break;
    if (table_ == Answer::kGood) {
      Logger::Debug("下载csv 文件：", awaited_);
      ++i;
      loadingScreen.showBadNetwork(false, 0.3f);
      // i has already moved on, so the first of four tables shows (1/4) and a bar at 0.25.
      std::string count = FillIn("({0}/{1})", {ToText(i), ToText(tables.size())});
      loadingScreen.advance(LocalText("加载文件") + count, float(i) / float(tables.size()), 0.1f);
      continue;
    }
    // The number in the message tells the cases apart: 11 for a bad answer, 22 for none in time.
    ReportFailure(Concat("下载csv 文件失败，重新下载", table_ == Answer::kBad ? "11：" : "22：", awaited_));
    loadingScreen.advance(LocalText("加载文件中，请耐心等待！"), 0, 0.1f);
    loadingScreen.showBadNetwork(true, 0.38f);
    co_await Seconds(kRetrySeconds);
  }
  // With no name awaited, TakeTable ignores table answers that come later.
  awaited_.clear();
  HttpRequestConst::SetDefaultTimeout(HttpRequestConst::kUsualTimeout);
}

void CsvCfgCatalogMgr::TakeList(const Reply<Response_Csv_List>& reply) {
  if (reply->result) return;
  remoteCsvList.clear();
  for (const CsvFileMd5& table : reply->csvFileMd5List) {
    CsvCfgCatalog offered(table.fileName, table.fileMd5);
    // The signature covers the full name. A refused table is merely left out, so Check does not
    // touch the local one; the list is bad only if nothing remains.
    if (IsPlainName(offered.fileFullName) &&
        Content::IsSigned(offered.fileFullName, FromHex(table.signature).value_or("")))
      remoteCsvList.push_back(offered);
    else
      LogError("The server offers a table that its owner has not signed");
  }
  if (remoteCsvList.empty()) LogError("没有获取到服务器配置列表!!!!!!!");
  list_ = remoteCsvList.empty() ? Answer::kBad : Answer::kGood;
}

void CsvCfgCatalogMgr::TakeTable(const Reply<Response_Csv_Load>& reply) {
  if (reply->result) {
    table_ = Answer::kBad;
    return;
  }
  if (reply->csvFileContentList.empty()) return;
  const CsvFileContent& table = reply->csvFileContentList.front();
  // An answer to an earlier request does not end the wait for this one.
  if (table.fileName != awaited_) return;
  auto packed = FromBase64(table.fileContent);
  auto text = packed ? ZipHelper::UnGZip2(*packed, kLargestTable) : std::nullopt;
  if (!text) LogError(table.fileName, " 文件解压失败！！");
  if (!text) {
    table_ = Answer::kBad;
    return;
  }
  // Only what stood in the signed list. The server may have begun anew with other tables since: then so do we.
  CsvCfgCatalog version(table.fileName, FileUtils::GetBytesMD5(*text));
  // The full name is built anew from the MD5 of the text that came, so a text other than the
  // listed one finds no match.
  bool isListed = std::ranges::count(remoteCsvList, version.fileFullName, &CsvCfgCatalog::fileFullName);
  if (!isListed)
    table_ = Answer::kOther;
  else
    table_ = FileUtils::saveFileCheckDir(*text, LocalCsvCatalog::TableFile(GameDataFolder(), version))
                 ? Answer::kGood
                 : Answer::kBad;
}

// Old tables go only when nothing names them any more.
void CsvCfgCatalogMgr::SaveCatalog() {
  // Tables that the server no longer offers keep their entry, and so their file.
  for (const CsvCfgCatalog& table : remoteCsvList) localCsvCatalog.csvFileList[table.fileName] = table;
  // If saving fails, the catalog on disk still names the old files, so they must not be deleted
  // and the version is not noted.
  if (!localCsvCatalog.Save(GameDataFolder())) return;
  SaveManager::inst()->SaveString(kVersionSetting,
                                  ToText(GameSettingManager::VersionNumber(GameSettingManager::appVersion)));
  std::unordered_set<std::string> used;
  for (auto& [name, table] : localCsvCatalog.csvFileList) used.insert(table.fileFullName);
  // With the error code, a folder that cannot be opened gives an empty loop instead of an
  // exception.
  std::error_code error;
  for (auto& file : std::filesystem::directory_iterator(GameDataFolder() / "cfgs", error))
    if (file.path().extension() == ".csv" && !used.count(file.path().stem().string()))
      FileUtils::checkDelete(file.path());
}

void CsvCfgCatalogMgr::ReloadCSVFile(const std::function<void()>& loadEnd) {
  StartRoutine(this, ReadAll(loadEnd));
}

// Takes the callback by value, since a reference would be dangling after the first pause.
Routine CsvCfgCatalogMgr::ReadAll(std::function<void()> loadEnd) {
  co_await NextFrame();
  if (localCsvCatalog.csvFileList.empty()) LoadLocalCatalog();
  std::unordered_map<std::string, std::string> texts;
  std::string caption = LocalText("进入Cragholm...");
  // A copy, because a check may change the catalog while this loop pauses between frames.
  auto tables = localCsvCatalog.csvFileList;
  int count = 0;
  for (auto& [name, table] : tables) {
    // A table that cannot be read is left out, and GetCsvbyName then gives null for it.
    if (auto text = ReadTable(table)) texts[name] = std::move(*text);
    ++count;
    // Runs from 0.3 to 0.7: after 20 of 40 tables the bar stands at 0.5.
    loadingScreen.advance(caption, 0.3f + 0.4f * float(count) / float(tables.size()), 0);
    if (count % kTablesAFrame == 0) co_await NextFrame();
  }
  // Replaced in one go, so readers never see half a set. Pointers that GetCsvbyName gave into the
  // old map end here.
  csvMap = std::move(texts);
  if (loadEnd) loadEnd();
}

const std::string* CsvCfgCatalogMgr::GetCsvbyName(const std::string& filename) {
  auto found = csvMap.find(filename);
  if (found != csvMap.end()) return &found->second;
  // Until the first reload everything comes from the packed tables. Afterwards only the start
  // texts may fall back to them, so that old and new tables do not mix.
  if (!csvMap.empty() && filename != kStartTexts) return nullptr;
  static const CSVParser::Source packed = TablesIn(kPackedTables);
  return packed(filename);
}

}  // namespace game
