/*
 * Turns numbers into text, splits and edits strings, and converts between UTF-8 and whole
 * characters. Most functions work on bytes; the two UTF-16 functions decode with FromUtf8 first,
 * so an invalid byte counts as one U+FFFD there.
 */
#include "engine/base/Text.h"

#include <cctype>

namespace engine {

template <class T>
static std::string Shortest(T value) {
  char buffer[64];
  // Without a format or precision, to_chars gives the shortest exact form: 0.1f becomes "0.1".
  auto end = std::to_chars(buffer, buffer + sizeof buffer, value).ptr;
  return {buffer, end};
}
std::string ToText(float value) { return Shortest(value); }
std::string ToText(double value) { return Shortest(value); }

// With the one value "3", "{0} of {9}" gives "3 of {9}": an unknown index stays as written. After
// a brace that does not fit, the scan moves on by one byte only, so in "{a{0}" the inner "{0}" is
// still filled in.
std::string FillIn(std::string_view pattern, const std::vector<std::string>& values) {
  std::string text;
  for (size_t i = 0; i < pattern.size();) {
    size_t close = pattern[i] == '{' ? pattern.find('}', i) : std::string_view::npos;
    if (close != std::string_view::npos) {
      auto index = ToNumber<size_t>(pattern.substr(i + 1, close - i - 1));
      if (index && *index < values.size()) {
        text += values[*index];
        i = close + 1;
        continue;
      }
    }
    text += pattern[i++];
  }
  return text;
}

// The parts are views into the text, which must outlive them. "a,,b" gives "a", "" and "b"; an
// empty separator gives the whole text as one part.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator) {
  std::vector<std::string_view> parts;
  for (size_t from = 0;;) {
    size_t to = separator.empty() ? std::string_view::npos : text.find(separator, from);
    parts.push_back(text.substr(from, to - from));
    if (to == std::string_view::npos) return parts;
    from = to + separator.size();
  }
}

std::string_view Trim(std::string_view text) {
  // isspace is undefined for negative values, which bytes above 0x7F can have as plain char.
  auto blank = [](char c) { return std::isspace(static_cast<unsigned char>(c)) != 0; };
  while (!text.empty() && blank(text.front())) text.remove_prefix(1);
  while (!text.empty() && blank(text.back())) text.remove_suffix(1);
  return text;
}

std::string Lower(std::string_view text) {
  std::string lower(text);
  // Changes ASCII letters only, so the bytes of longer UTF-8 characters stay intact.
  for (char& c : lower) c = c >= 'A' && c <= 'Z' ? char(c + 32) : c;
  return lower;
}

std::string Replace(std::string text, std::string_view what, std::string_view with) {
  // An empty text is found everywhere, and the loop below would not end.
  if (what.empty()) return text;
  // Goes on behind the inserted text: replacing "a" with "aa" would otherwise never finish.
  for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += with.size())
    text.replace(at, what.size(), with);
  return text;
}

std::u32string FromUtf8(std::string_view text) {
  std::u32string out;
  out.reserve(text.size());
  for (size_t i = 0; i < text.size();) {
    auto lead = static_cast<unsigned char>(text[i]);
    // The high bits of the first byte tell how many bytes follow; -1 marks one that cannot start a
    // character.
    int more = lead < 0x80 ? 0 : lead >> 5 == 6 ? 1 : lead >> 4 == 14 ? 2 : lead >> 3 == 30 ? 3 : -1;
    // Keeps the payload bits of the first byte. For E2 82 AC, c goes from 2 to 0x82 to 0x20AC.
    char32_t c = more <= 0 ? lead : lead & (0x3F >> more);
    bool good = more >= 0 && i + more < text.size();
    for (int k = 1; good && k <= more; ++k) {
      auto next = static_cast<unsigned char>(text[i + k]);
      good = next >> 6 == 2;
      c = c << 6 | (next & 0x3F);
    }
    static constexpr char32_t kLeast[] = {0, 0x80, 0x800, 0x10000};
    // Refuses characters written longer than needed, such as C0 80, as well as surrogates and
    // values beyond Unicode. The test of good comes first because more may be -1, which is no
    // index.
    good = good && c >= kLeast[more] && c <= 0x10FFFF && !(c >= 0xD800 && c <= 0xDFFF);
    out += good ? c : U'\uFFFD';
    // A bad sequence costs one byte only, so in E2 41 the "A" survives.
    i += good ? more + 1 : 1;
  }
  return out;
}

std::string ToUtf8(std::u32string_view text) {
  std::string out;
  out.reserve(text.size());
  for (char32_t c : text) {
    if (c < 0x80) {
      out += char(c);
    } else if (c < 0x800) {
      out += char(0xC0 | c >> 6);
      out += char(0x80 | (c & 0x3F));
    } else if (c < 0x10000) {
      out += char(0xE0 | c >> 12);
      out += char(0x80 | (c >> 6 & 0x3F));
      out += char(0x80 | (c & 0x3F));
    } else {
      out += char(0xF0 | c >> 18);
      out += char(0x80 | (c >> 12 & 0x3F));
      out += char(0x80 | (c >> 6 & 0x3F));
      out += char(0x80 | (c & 0x3F));
    }
  }
  return out;
}

int Utf16Length(std::string_view text) {
  int length = 0;
  for (char32_t c : FromUtf8(text)) length += c > 0xFFFF ? 2 : 1;
  return length;
}

// Each character's cost is taken off before the test, so a pair that fits only by half is left
// out: "a" and one emoji cut to 2 give "a", cut to 3 both. A length of 0 or less gives an empty
// text.
std::string CutUtf16(std::string_view text, int length) {
  std::u32string all = FromUtf8(text);
  size_t keep = 0;
  while (keep < all.size() && (length -= all[keep] > 0xFFFF ? 2 : 1) >= 0) ++keep;
  return ToUtf8(std::u32string_view(all).substr(0, keep));
}

}  // namespace engine
