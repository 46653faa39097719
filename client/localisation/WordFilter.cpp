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
  std::u32string text = FromUtf8(result_str), mask = FromUtf8(replace_str);
  bool found = false;
  for (const std::string& entry : s_filters) {
    ForbiddenWord word(Replace(entry, replace_str, ""));
    for (size_t from = 0; auto place = word.Find(text, from, size_t(filter_deep));) {
      if (check_only) return true;
      found = true;
      auto [first, last] = *place;
      std::u32string masked;
      for (size_t i = first; i <= last; ++i) masked += mask;
      text.replace(first, last - first + 1, masked);
      from = first + masked.size();
    }
  }
  if (found) result_str = ToUtf8(text);
  return found;
}

}  // namespace game
