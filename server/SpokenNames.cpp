#include "server/SpokenNames.h"

#include "server/Rules.h"
#include "server/Translations.h"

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
  for (auto& [name, spoken] : spoken_)
    for (int i = 0; i < int(LanguageType::NONE); ++i)
      spoken.append("\n").append(Lower(texts_.Say(name, LanguageType(i))));
}

}  // namespace server
