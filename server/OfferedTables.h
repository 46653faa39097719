#pragma once
#include "client/config/CsvCatalog.h"

namespace server {

struct Places;

// The rule tables that the server hands out and plays by: of each the newer version where there is one. Chosen once, so
// that nobody sees other prices than he pays.
class OfferedTables {
 public:
  explicit OfferedTables(const Places& places);

  std::vector<game::CsvCfgCatalog> List() const;
  // None when there is no such table.
  std::optional<game::CsvCfgCatalog> Find(const std::string& name) const;
  std::optional<std::string> Read(const std::string& name) const;
  // As it travels; empty when there is no such table. Packed once: after an update every client asks for many.
  const std::string& Packed(const std::string& name);
  // Of all of them together.
  std::string Digest() const;

 private:
  struct Entry {
    engine::Path folder;
    game::CsvCfgCatalog version;
  };
  std::map<std::string, Entry> tables_;
  std::map<std::string, std::string> packed_;
};

}  // namespace server
