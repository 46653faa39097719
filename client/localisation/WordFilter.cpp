#include "client/localisation/WordFilter.h"

#include "client/config/ItemConfig.h"

namespace game {
namespace {

struct Span {
  size_t first, last;
};

// The first place at or after `from` where the word's letters follow each other closely enough. Each letter is
// looked for where it comes first: one that is too far ends the search.
std::optional<Span> Find(const std::u32string& word, const std::u32string& text, size_t from, size_t gap) {
  size_t first = text.find(word[0], from), last = first;
  for (size_t i = 1; i < word.size() && last != text.npos; ++i) {
    size_t next = text.find(word[i], last + 1);
    last = next != text.npos && next - last <= gap + 1 ? next : text.npos;
  }
  if (last == text.npos) return std::nullopt;
  return Span{first, last};
}

}  // namespace

void WordFilter::InitCSV() {
  auto rows = CSVParser::GetConfigsFromCache<cfgb>("forbidenWords");
  if (!rows) return;
  for (const cfgb& row : *rows) s_filters.push_back(row.forbiden_words);
}

bool WordFilter::filter(const std::string& content, std::string& result_str, int filter_deep, bool check_only,
                        bool bTrim, const std::string& replace_str) {
  result_str = bTrim ? std::string(Trim(content)) : content;
  std::u32string text = FromUtf8(result_str), small = FromUtf8(Lower(result_str)),
                 mask = FromUtf8(replace_str);
  bool found = false;
  for (const std::string& entry : s_filters) {
    std::u32string word = FromUtf8(Lower(Replace(entry, replace_str, "")));
    if (word.empty()) continue;
    for (size_t from = 0; auto span = Find(word, small, from, filter_deep);) {
      if (check_only) return true;
      found = true;
      size_t length = span->last - span->first + 1;
      std::u32string masked;
      for (size_t i = 0; i < length; ++i) masked += mask;
      text.replace(span->first, length, masked);
      small.replace(span->first, length, masked);
      from = span->first + masked.size();
    }
  }
  if (found) result_str = ToUtf8(text);
  return found;
}

}  // namespace game
