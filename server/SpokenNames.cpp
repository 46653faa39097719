/*
 * Looks for typed letters, or for a name that looks alike, in what a name is called in every
 * language. The names of residents, unions and the name lists are read once with their
 * translations, at the first question. A name that is not among them is compared only as it is
 * written.
 */
#include "server/SpokenNames.h"

#include "server/Rules.h"
#include "server/Translations.h"

namespace server {

bool SpokenNames::Has(const std::string& name, const std::string& letters) {
  const Spoken* own = Find(name);
  return (own ? own->small : Lower(name)).find(Lower(letters)) != std::string::npos;
}

bool SpokenNames::IsLike(const std::string& name, const FoldedName& other) {
  const Spoken* own = Find(name);
  if (!own) return FoldedName(name).IsLike(other);
  return std::ranges::any_of(own->folded, [&](const FoldedName& one) { return one.IsLike(other); });
}

const SpokenNames::Spoken* SpokenNames::Find(const std::string& name) {
  auto read = [&](const std::string& own) {
    Spoken& spoken = spoken_[own];
    auto add = [&](const std::string& text) {
      // The line break keeps translations apart, so letters cannot match across the end of one and
      // the start of the next.
      spoken.small.append("\n").append(Lower(text));
      spoken.folded.emplace_back(text);
    };
    add(own);
    for (int i = 0; i < int(LanguageType::NONE); ++i) add(texts_.Say(own, LanguageType(i)));
  };
  if (spoken_.empty()) {
    for (const Resident* resident : rules_.townspeople.All()) read(resident->name);
    for (const UnionRow* row : rules_.unions.All()) read(row->name);
    for (const NameConfig* row : rules_.names.All())
      for (const std::string& name : {row->female_name, row->male_name}) read(name);
  }
  auto found = spoken_.find(name);
  return found == spoken_.end() ? nullptr : &found->second;
}

}  // namespace server
