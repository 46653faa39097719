#pragma once
#include "client/config/CsvCatalog.h"

namespace tablefixture {

// The tables that the game ships with.
inline void UseGameTables() {
  static const game::CSVParser::Source source = game::TablesIn(game::kPackedTables);
  game::CSVParser::SetSource(source);
}

// Tables of a test's own, as long as this lives. Their two lines for authors are left out here.
struct Tables {
  Tables(std::initializer_list<std::pair<std::string, std::string>> given) {
    for (auto& [name, text] : given) texts[name] = std::string(text).insert(text.find('\n'), "\n\n");
    game::CSVParser::SetSource([this](const std::string& name) {
      auto found = texts.find(name);
      return found == texts.end() ? nullptr : &found->second;
    });
  }
  ~Tables() { game::CSVParser::SetSource({}); }
  Tables(const Tables&) = delete;

  std::map<std::string, std::string> texts;
};

}  // namespace tablefixture
