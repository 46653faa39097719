/*
 * Loads and saves a folder's catalog of table versions, and builds a source that goes from a
 * table's name through that catalog to its file and returns the text.
 */
#include "client/config/CsvCatalog.h"

#include "client/config/SaveManager.h"

namespace game {

static Path CatalogFile(const Path& folder) { return folder / "cfgs/CsvCatalog.txt"; }

bool LocalCsvCatalog::Load(const Path& folder) { return SaveManager::Load(CatalogFile(folder), *this); }
bool LocalCsvCatalog::Save(const Path& folder) const { return SaveManager::Save(*this, CatalogFile(folder)); }

Path LocalCsvCatalog::TableFile(const Path& folder, const CsvCfgCatalog& table) {
  return folder / "cfgs" / (table.fileFullName + ".csv");
}

CSVParser::Source TablesIn(const Path& folder) {
  LocalCsvCatalog catalog;
  if (!catalog.Load(folder)) LogError("There are no tables in ", folder.string());
  // Shared by all copies of the returned function. Map nodes stay put, so a text pointer given out
  // survives later reads.
  auto texts = std::make_shared<std::map<std::string, std::string>>();
  return [folder, catalog, texts](const std::string& name) -> const std::string* {
    auto held = texts->find(name);
    if (held != texts->end()) return &held->second;
    auto table = catalog.csvFileList.find(name);
    if (table == catalog.csvFileList.end()) return nullptr;
    auto text = ReadFile(LocalCsvCatalog::TableFile(folder, table->second));
    // A failed read is not remembered, so the next request tries again.
    return text ? &texts->emplace(name, std::move(*text)).first->second : nullptr;
  };
}

}  // namespace game
