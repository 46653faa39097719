#pragma once
#include "client/Client.h"
#include "engine/base/Text.h"

namespace game {

// A JSON text whose values are read where they stand. Made for replies: one pass, no copies.
class JsonText {
 public:
  enum class Kind : uint8_t { kNull, kBool, kNumber, kText, kList, kObject };

  struct Value {
    Kind kind;
    bool isEscaped;  // a text with backslashes
    uint32_t begin, end;
    // The place of the value that follows this one and everything in it.
    uint32_t next;
  };

  // False when the text is no JSON, holds more than one value or is nested deeper than kMaxDepth. Keeps a
  // view of the text.
  bool Parse(std::string_view text);

  // The whole text's value stands at 0, the first value of a list or object right after it. In an object,
  // names and values take turns.
  const Value& At(uint32_t place) const { return values_[place]; }
  // What the whole text, an object, has under a name; null when there is nothing.
  const Value* Find(std::string_view name) const;
  // As written, a text without its quotes.
  std::string_view Raw(const Value& value) const {
    return text_.substr(value.begin, value.end - value.begin);
  }
  // A number as its digits; none for null, lists and objects.
  bool ReadText(const Value& value, std::string& text) const;
  // A whole number, also one written as a text.
  template <class T>
  bool ReadNumber(const Value& value, T& number) const {
    if (value.kind != Kind::kNumber && value.kind != Kind::kText) return false;
    std::optional<T> read = ToNumber<T>(Raw(value));
    if (read) number = *read;
    return read.has_value();
  }

  static constexpr size_t kMaxDepth = 128;

 private:
  std::string_view text_;
  std::vector<Value> values_;
};

// Appends the text in quotes.
void AppendJsonText(std::string& json, std::string_view text);

}  // namespace game
