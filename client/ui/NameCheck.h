#pragma once
#include "client/config/WrittenWords.h"
#include "client/core/Tips.h"
#include "client/localisation/WordFilter.h"

namespace game {

// Whether a player or his pet may be called so. Tells him what is wrong with it.
inline bool IsNameAllowed(const std::string& name) {
  int length = NameLength(name);
  std::string ignored;
  if (name.empty())
    ShowRefusal("名称不能为空");
  else if (length < kShortestName || length > kLongestName)
    ShowRefusal("名称长度需要处于2与14字符之间");
  else if (!HasNameLetters(name) || WordFilter::inst()->filter(name, ignored, 1, true))
    ShowRefusal("名称中包含敏感内容");
  else
    return true;
  return false;
}

}  // namespace game
