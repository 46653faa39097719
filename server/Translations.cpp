/*
 * Reads the tables of all languages when a text is first asked for, then answers from memory: it
 * looks up the source text and puts the values in.
 */
#include "server/Translations.h"

#include "client/config/Wording.h"
#include "server/OfferedTables.h"

namespace server {

using namespace game;

void Translations::Read() {
  languages_.resize(size_t(LanguageType::NONE));
  // Parts are numbered from 1, and the first that cannot be read ends the language. A source found
  // twice keeps its later text.
  for (size_t i = 0; i < languages_.size(); ++i)
    for (int part = 1; auto text = tables_.Read(LanguageConfigManager::TableOf(LanguageType(i), part));
         ++part)
      for (NewLanguageConfigData& row : CSVParser::ParseConfigs<NewLanguageConfigData>(*text))
        languages_[i][row.languages_game] = TextOfCell(std::move(row.languages), LanguageType(i));
}

std::string Translations::Say(const std::string& source, LanguageType language,
                              const std::vector<std::string>& values) {
  if (languages_.empty()) Read();
  const Texts& texts = languages_[size_t(language)];
  auto found = texts.find(source);
  return Worded(source, found == texts.end() ? TextOfCell(source, language) : found->second, values,
                language);
}

}  // namespace server
