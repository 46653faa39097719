#include "server/SpokenNames.h"

#include "server/OfferedTables.h"
#include "server/Rules.h"

namespace server {

bool SpokenNames::Has(const std::string& name, const std::string& letters) {
  if (spoken_.empty()) Read();
  auto own = spoken_.find(name);
  return (own == spoken_.end() ? Lower(name) : own->second).find(Lower(letters)) != std::string::npos;
}

void SpokenNames::Read() {
  for (const NameConfig* row : rules_.names.All())
    for (const std::string& name : {row->male_name, row->female_name}) spoken_[name] = name;
  for (const UnionRow* row : rules_.unions.All()) spoken_[row->name] = row->name;
  for (const char* language : {"TC", "EN", "JPN", "KOR", "GER", "FRE", "SPA", "POR"}) {
    std::string table = tables_.Read(Concat("translate_", language)).value_or("");
    for (std::string_view line : Split(table, '\n')) {
      size_t comma = line.find(',');
      auto own = comma == line.npos ? spoken_.end() : spoken_.find(line.substr(0, comma));
      if (own != spoken_.end()) own->second.append("\n").append(Lower(Trim(line.substr(comma + 1))));
    }
  }
}

}  // namespace server
