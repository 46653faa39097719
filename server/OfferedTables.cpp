/*
 * Picks one version of each rule table when constructed and serves list, lookup, text and packed
 * form from that choice. The tables themselves are read only on request, and a packed one is kept
 * in memory from its first use.
 */
#include "server/OfferedTables.h"

#include "engine/base/Bytes.h"
#include "server/Game.h"

namespace server {

OfferedTables::OfferedTables(const Places& places) {
  // The newer folder comes first because emplace keeps an entry that is already there, so shipped
  // tables only fill the gaps.
  for (const Path& folder : {places.Newer(), places.shipped}) {
    LocalCsvCatalog catalog;
    if (!catalog.Load(folder)) continue;
    for (auto& [name, version] : catalog.csvFileList) tables_.emplace(name, Entry{folder, version});
  }
}

std::vector<CsvCfgCatalog> OfferedTables::List() const {
  std::vector<CsvCfgCatalog> list;
  for (auto& [name, entry] : tables_) list.push_back(entry.version);
  return list;
}

std::optional<CsvCfgCatalog> OfferedTables::Find(const std::string& name) const {
  auto found = tables_.find(name);
  return found == tables_.end() ? std::nullopt : std::optional(found->second.version);
}

std::optional<std::string> OfferedTables::Read(const std::string& name) const {
  auto found = tables_.find(name);
  if (found == tables_.end()) return std::nullopt;
  return ReadFile(LocalCsvCatalog::TableFile(found->second.folder, found->second.version));
}

const std::string& OfferedTables::Packed(const std::string& name) {
  static const std::string kNone;
  if (auto known = packed_.find(name); known != packed_.end()) return known->second;
  auto text = Read(name);
  if (!text) return kNone;
  return packed_[name] = ToBase64(Gzip(*text));
}

std::string OfferedTables::Digest() const {
  std::string names;
  // The map is sorted by name, so the same versions give the same digest whatever order the
  // catalogs had.
  for (auto& [name, entry] : tables_) names.append(entry.version.fileFullName).append("\n");
  return ToHex(Sha256(names));
}

}  // namespace server
