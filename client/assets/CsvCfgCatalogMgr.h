#pragma once
#include <unordered_set>

#include "client/config/CsvCatalog.h"
#include "client/messages/GateMessages.h"
#include "client/net/NetworkEvent.h"

namespace game {

// Keeps the rule tables those of the server: compares them before the login and fetches what changed. From its
// first use on, CSVParser reads its texts.
class CsvCfgCatalogMgr : public TSingleton<CsvCfgCatalogMgr> {
 public:
  // The callback hears whether all tables are up to date. After false the caller tries again.
  void InitCsvCatalog(const std::function<void(bool isUpToDate)>& callback);
  Signal<> onUpdated;  // something was fetched
  // Reads every table into memory.
  void ReloadCSVFile(const std::function<void()>& loadEnd);

  // Null when there is no such table. Until all have been read, those count that the game came with.
  const std::string* GetCsvbyName(const std::string& filename);
  bool IsContainsCsvByName(const std::string& filename) const { return csvMap.count(filename) > 0; }

 protected:
  void init() override;

 private:
  enum class Answer { kNone, kGood, kBad, kOther };

  Routine Check();
  Routine Fetch(std::vector<CsvCfgCatalog> tables);
  Routine ReadAll(std::function<void()> loadEnd);
  bool LoadLocalCatalog();
  void Finish(bool isUpToDate);
  void SaveCatalog();
  void TakeList(const Reply<Response_Csv_List>& reply);
  void TakeTable(const Reply<Response_Csv_Load>& reply);

  LocalCsvCatalog localCsvCatalog;
  std::vector<CsvCfgCatalog> remoteCsvList;
  std::unordered_map<std::string, std::string> csvMap;
  std::function<void(bool)> CheckAndUpdateEnd;
  Answer list_ = Answer::kNone, table_ = Answer::kNone;
  std::string awaited_;  // the table whose answer is waited for
  RoutineId check_ = 0;
};

}  // namespace game
