#pragma once
#include "client/core/Singleton.h"

namespace game {

// Finds words in names and chat that nobody may write.
class WordFilter : public TSingletonHotfix<WordFilter> {
  SCRIPTED
 public:
  // Adds the words of the table.
  virtual void InitCSV();
  // Whether one of the words stands in `content`, whatever the case of its letters; in Chinese words with at most
  // `filter_deep` others between two of them. `result_str` is the text with `replace_str` for each letter found, or the text
  // itself with `check_only`.
  virtual bool filter(const std::string& content, std::string& result_str, int filter_deep = 1,
                      bool check_only = false, bool bTrim = false, const std::string& replace_str = "*");

 private:
  std::vector<std::string> s_filters;
};

}  // namespace game
