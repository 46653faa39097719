#pragma once
#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

inline std::string_view ToText(std::string_view text) { return text; }
inline std::string_view ToText(const char* text) { return text ? text : ""; }
inline std::string_view ToText(const std::string& text) { return text; }
inline std::string_view ToText(bool value) { return value ? "true" : "false"; }
inline std::string ToText(char c) { return std::string(1, c); }
// The shortest decimal form that reads back as the same number.
std::string ToText(float value);
std::string ToText(double value);
template <class T>
requires std::is_integral_v<T> std::string ToText(T value) { return std::to_string(value); }

// The texts and numbers one after another: Concat("level ", 7, " of ", name).
template <class... Parts>
std::string Concat(const Parts&... parts) {
  std::string text;
  (text.append(ToText(parts)), ...);
  return text;
}

// Puts values[n] in place of "{n}" in one pass; a value that holds "{0}" itself stays as it is.
std::string FillIn(std::string_view pattern, const std::vector<std::string>& values);

// An empty text gives one empty part.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator);
inline std::vector<std::string_view> Split(std::string_view text, char separator) {
  return Split(text, std::string_view(&separator, 1));
}
std::string_view Trim(std::string_view text);
std::string Lower(std::string_view text);
std::string Replace(std::string text, std::string_view what, std::string_view with);

// The whole text as one number, or none.
template <class T>
std::optional<T> ToNumber(std::string_view text) {
  T value{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return value;
}

// Characters; a byte that is no valid UTF-8 reads as U+FFFD.
std::u32string FromUtf8(std::string_view text);
std::string ToUtf8(std::u32string_view text);
// The length as phones count it: characters beyond U+FFFF count twice.
int Utf16Length(std::string_view text);
// The first characters of at most that length; never half a character.
std::string CutUtf16(std::string_view text, int length);

}  // namespace engine
