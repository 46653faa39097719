/*
 * Collects the forbidden words from a table and looks for them in a text, either masking them or
 * only reporting that one is there.
 */
#include "client/localisation/WordFilter.h"

#include "client/config/ItemConfig.h"
#include "client/config/WrittenWords.h"

namespace game {

void WordFilter::InitCSV() {
  auto rows = CSVParser::GetConfigsFromCache<cfgb>("forbidenWords");
  if (!rows) return;
  for (const cfgb& row : *rows) s_filters.push_back(row.forbiden_words);
}

bool WordFilter::filter(const std::string& content, std::string& result_str, int filter_deep, bool check_only,
                        bool bTrim, const std::string& replace_str) {
  result_str = bTrim ? std::string(Trim(content)) : content;
  std::vector<ForbiddenWord> words;
  // The mask is cut out of each entry first: with "*", the entry "a*b" is searched as "ab".
  for (const std::string& entry : s_filters) words.emplace_back(Replace(entry, replace_str, ""));
  if (!check_only) return MaskWords(result_str, words, size_t(filter_deep), replace_str);
  std::u32string text = FromUtf8(result_str);
  // Stops at the first word found. result_str has been set above and keeps the unmasked text,
  // trimmed if bTrim is on.
  return std::ranges::any_of(words,
                             [&](auto& word) { return word.Find(text, 0, size_t(filter_deep)).has_value(); });
}

}  // namespace game
