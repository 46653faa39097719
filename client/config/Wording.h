#pragma once
#include "client/config/LanguageConfig.h"

namespace game {

// A cell of a language's table may hold two texts: for one thing and for many, or for a man and for a woman. This stands
// between them, and behind a source text that means the second one. No player can type it.
constexpr char kBetweenForms = '\x1f';
std::string FormOf(const std::string& cell, bool isSecond);

// The cell's text with values in place of "{0}" ..., in the form for their number: that is the first whole one, in the order
// of the source text. Korean particles that follow a value, as in "{0}이(가)", fit its last sound.
std::string Worded(const std::string& source, const std::string& cell, const std::vector<std::string>& values,
                   LanguageType language);

// A thing in a sentence about so many: "iron sword" or "iron swords".
std::string CountedName(const std::string& thing, int64_t count);

// A calling such as "矿工" in the player's language, as it is said of a man or a woman (EGender).
std::string CallingText(const std::string& calling, int gender);

}  // namespace game
