#pragma once
#include <memory>

#include "client/config/CSVParser.h"
#include "engine/base/Files.h"

namespace game {

// The version of one table.
struct CsvCfgCatalog {
  std::string fileName, fileMd5;
  std::string fileFullName;  // both together: the name of its file
  std::string signature;     // of that name

  CsvCfgCatalog() = default;
  CsvCfgCatalog(const std::string& name, const std::string& md5)
      : fileName(name), fileMd5(md5), fileFullName(name + md5) {}
};

// Which version of each table a folder holds: the file "cfgs/CsvCatalog.txt" in it.
struct LocalCsvCatalog {
  std::map<std::string, CsvCfgCatalog> csvFileList;

  // False when there is none, or one that cannot be read.
  bool Load(const Path& folder);
  bool Save(const Path& folder) const;
  static Path TableFile(const Path& folder, const CsvCfgCatalog& table);
};

// The tables that a folder holds, each read when it is first asked for. For the server, tools and tests.
CSVParser::Source TablesIn(const Path& folder);

// Where the tables lie that the game ships with.
inline const Path kPackedTables = "build";

}  // namespace game
