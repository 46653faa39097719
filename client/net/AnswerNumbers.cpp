/*
 * Turns the change numbers of an answer into a short line of text and back, and tells which
 * messages a client has already heard of. ToText folds equal neighbours into one word with a
 * count, and Read unfolds them, so `told` again has one number for each message from `first` on,
 * which IsOld relies on.
 */
#include "client/net/AnswerNumbers.h"

#include "engine/base/Text.h"

namespace game {

// "17 12 1 14*3 17": latest, since and first; then the changes, equal ones together.
std::string AnswerNumbers::ToText() const {
  std::string text = Concat(latest, " ", since, " ", first);
  for (size_t i = 0, next; i < told.size(); i = next) {
    for (next = i + 1; next < told.size() && told[next] == told[i];) ++next;
    text += Concat(" ", told[i]);
    if (next > i + 1) text += Concat("*", next - i);
  }
  return text;
}

AnswerNumbers AnswerNumbers::Read(std::string_view text) {
  constexpr int64_t kMostMessages = 100'000;
  std::vector<int64_t> heads;
  AnswerNumbers numbers;
  for (std::string_view word : Split(text, ' ')) {
    size_t star = word.find('*');
    auto number = ToNumber<int64_t>(word.substr(0, star));
    auto count = star == word.npos ? 1 : ToNumber<int64_t>(word.substr(star + 1));
    // The limit is tested before anything is inserted, so a short word with a huge count cannot
    // fill the memory.
    if (!number || !count || *count < 1 || *count > kMostMessages - int64_t(numbers.told.size())) return {};
    heads.size() < 3 ? heads.push_back(*number)
                     : void(numbers.told.insert(numbers.told.end(), size_t(*count), *number));
  }
  if (heads.size() < 3) return {};
  numbers.latest = heads[0];
  numbers.since = heads[1];
  numbers.first = size_t(heads[2]);
  return numbers;
}

bool AnswerNumbers::IsOld(size_t message, int64_t known) const {
  // The order matters: the numbers have no sign, so message - first would wrap below `first`. With
  // "17 12 1 14*3 17", messages 1 to 3 have 14 and message 4 has 17; for a known 14 only the first
  // three are old.
  return message >= first && message - first < told.size() && told[message - first] <= known;
}

}  // namespace game
