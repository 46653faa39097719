/*
 * Turns a JSON text into a flat list of values, each with its kind and the offsets where it
 * stands, and converts between written and plain texts. Parser descends through the text once and
 * appends the values in the order in which they begin; nothing is copied or unescaped on the way.
 * Parse has to succeed before Find or ReadText give meaningful results, and the text must outlive
 * the JsonText, which only views it. Escapes are decoded in ReadText, while AppendJsonText goes
 * the other way and shares the character table with the parser.
 */
#include "client/messages/JsonText.h"

namespace game {
namespace {

enum CharKind : uint8_t { kPlain, kSpace, kDigit, kSpecial };  // kSpecial ends a run of plain text

// Worked out at compile time. The order counts: the control characters are all marked first, then
// tab, newline and carriage return are turned into kSpace. Bytes from 128 on stay kPlain, so UTF-8
// passes through unchanged.
constexpr std::array<CharKind, 256> kCharKinds = [] {
  std::array<CharKind, 256> kinds{};
  for (int c = 0; c < 32; ++c) kinds[c] = kSpecial;
  kinds['"'] = kinds['\\'] = kSpecial;
  for (char c : {' ', '\t', '\n', '\r'}) kinds[uint8_t(c)] = kSpace;
  for (char c = '0'; c <= '9'; ++c) kinds[uint8_t(c)] = kDigit;
  return kinds;
}();

class Parser {
 public:
  Parser(std::string_view text, std::vector<JsonText::Value>& values)
      : begin_(text.data()), at_(begin_), end_(begin_ + text.size()), values_(values) {}

  bool Run() {
    if (!Value(0)) return false;
    Skip(kSpace);
    return at_ == end_;
  }

 private:
  using Kind = JsonText::Kind;

  uint32_t Here() const { return uint32_t(at_ - begin_); }
  void Skip(CharKind kind) {
    while (at_ != end_ && kCharKinds[uint8_t(*at_)] == kind) ++at_;
  }
  bool Take(char c) {
    if (at_ == end_ || *at_ != c) return false;
    ++at_;
    return true;
  }
  void Add(Kind kind, uint32_t begin, uint32_t end, bool isEscaped = false) {
    // For a single value the next place is simply the one after it; Group corrects this for lists
    // and objects once their contents are known.
    values_.push_back({kind, isEscaped, begin, end, uint32_t(values_.size() + 1)});
  }

  bool Value(size_t depth) {
    Skip(kSpace);
    if (at_ == end_) return false;
    switch (*at_) {
      case '"':
        return Text();
      case '{':
        return Group(Kind::kObject, '}', depth);
      case '[':
        return Group(Kind::kList, ']', depth);
      case 't':
        return Word("true", Kind::kBool);
      case 'f':
        return Word("false", Kind::kBool);
      case 'n':
        return Word("null", Kind::kNull);
      default:
        return Number();
    }
  }
  bool Group(Kind kind, char closing, size_t depth) {
    // The outermost group has depth 0, so 128 groups within each other pass and the 129th fails.
    // This bounds the recursion.
    if (depth == JsonText::kMaxDepth) return false;
    // A place and not a reference, because the values added inside may make the vector move its
    // elements.
    size_t place = values_.size();
    Add(kind, Here(), 0);
    ++at_;
    Skip(kSpace);
    if (!Take(closing)) {
      do {
        if (kind == Kind::kObject && !Name()) return false;
        if (!Value(depth + 1)) return false;
        Skip(kSpace);
      } while (Take(','));
      if (!Take(closing)) return false;
    }
    // In [1,[2,3],4] the inner list stands at place 2 with its numbers at 3 and 4, so its next is
    // 5, where the 4 stands; the outer next is 6. The end lies behind the closing bracket.
    values_[place].end = Here();
    values_[place].next = uint32_t(values_.size());
    return true;
  }
  bool Name() {
    Skip(kSpace);
    if (at_ == end_ || *at_ != '"' || !Text()) return false;
    Skip(kSpace);
    return Take(':');
  }
  bool Text() {
    ++at_;
    uint32_t begin = Here();
    bool isEscaped = false;
    while (true) {
      while (at_ != end_ && kCharKinds[uint8_t(*at_)] != kSpecial) ++at_;
      if (at_ == end_) return false;
      if (*at_ == '"') break;
      // Here the character is a backslash or a control character, and only a backslash with
      // something after it goes on. Both are stepped over, so an escaped quote does not end the
      // text; whether the letter is a known one shows in Unescape.
      if (*at_ != '\\' || end_ - at_ < 2) return false;
      isEscaped = true;
      at_ += 2;
    }
    Add(Kind::kText, begin, Here(), isEscaped);
    ++at_;
    return true;
  }
  bool Word(std::string_view word, Kind kind) {
    if (std::string_view(at_, end_ - at_).substr(0, word.size()) != word) return false;
    Add(kind, Here(), Here() + uint32_t(word.size()));
    at_ += word.size();
    return true;
  }
  bool Digits() {
    const char* from = at_;
    Skip(kDigit);
    return at_ != from;
  }
  bool Number() {
    uint32_t begin = Here();
    Take('-');
    if (!Digits()) return false;
    if (Take('.') && !Digits()) return false;
    if (Take('e') || Take('E')) {
      if (!Take('+')) Take('-');
      if (!Digits()) return false;
    }
    // Only the form is checked; the digits are converted when somebody reads them.
    Add(Kind::kNumber, begin, Here());
    return true;
  }

  const char* begin_;
  const char* at_;
  const char* end_;
  std::vector<JsonText::Value>& values_;
};

// The four digits after "\u"; none when they are no such digits.
std::optional<char32_t> ReadUnit(std::string_view& text) {
  unsigned unit = 0;
  if (text.size() < 4) return std::nullopt;
  auto [stopped, error] = std::from_chars(text.data(), text.data() + 4, unit, 16);
  // All four must be hexadecimal digits: "12g4" stops after two and is refused.
  if (error != std::errc() || stopped != text.data() + 4) return std::nullopt;
  text.remove_prefix(4);
  return unit;
}

// A half of a pair without the other half reads as U+FFFD.
std::optional<char32_t> ReadEscaped(std::string_view& text) {
  std::optional<char32_t> first = ReadUnit(text);
  if (!first || (*first & 0xF800) != 0xD800) return first;
  if (*first >= 0xDC00 || text.substr(0, 2) != "\\u") return U'\uFFFD';
  std::string_view rest = text.substr(2);
  std::optional<char32_t> second = ReadUnit(rest);
  // The second escape is left in the text here, so that Unescape reads it as a character of its
  // own.
  if (!second || (*second & 0xFC00) != 0xDC00) return U'\uFFFD';
  text = rest;
  // Each half gives ten bits: D83D and DE00 make 0x10000 + 0xF400 + 0x200, which is U+1F600.
  return 0x10000 + ((*first - 0xD800) << 10) + (*second - 0xDC00);
}

std::optional<std::string> Unescape(std::string_view from) {
  constexpr std::string_view kLetters = "\"\\/bfnrt", kMeant = "\"\\/\b\f\n\r\t";
  std::string text;
  while (true) {
    size_t at = from.find('\\');
    text.append(from.substr(0, at));
    if (at == from.npos) return text;
    // There is a letter after each backslash, since Parser::Text refuses a text that ends with a
    // lone one.
    char letter = from[at + 1];
    from.remove_prefix(at + 2);
    if (letter == 'u') {
      std::optional<char32_t> character = ReadEscaped(from);
      if (!character) return std::nullopt;
      text.append(ToUtf8({&*character, 1}));
    } else if (size_t which = kLetters.find(letter); which != kLetters.npos) {
      text.push_back(kMeant[which]);
    } else {
      return std::nullopt;
    }
  }
}

}  // namespace

bool JsonText::Parse(std::string_view text) {
  text_ = text;
  values_.clear();
  // Offsets and places are 32 bits wide, which limits the length. After a failure the values read
  // so far remain, with groups that were never closed, so they must not be used.
  return text.size() < UINT32_MAX && Parser(text, values_).Run();
}

const JsonText::Value* JsonText::Find(std::string_view name) const {
  if (values_.empty() || values_[0].kind != Kind::kObject) return nullptr;
  // Steps from name to name, over whatever the value between them contains. Names are compared as
  // written, without decoding escapes, and the first of several equal ones wins.
  for (uint32_t at = 1; at < values_[0].next; at = values_[at + 1].next)
    if (Raw(values_[at]) == name) return &values_[at + 1];
  return nullptr;
}

bool JsonText::ReadText(const Value& value, std::string& text) const {
  if (value.kind == Kind::kNull || value.kind == Kind::kList || value.kind == Kind::kObject) return false;
  if (!value.isEscaped) return text.assign(Raw(value)), true;
  std::optional<std::string> read = Unescape(Raw(value));
  if (read) text = std::move(*read);
  return read.has_value();
}

void AppendJsonText(std::string& json, std::string_view text) {
  constexpr std::string_view kHex = "0123456789abcdef";
  json.push_back('"');
  size_t from = 0;
  for (size_t at = 0; at < text.size(); ++at) {
    char c = text[at];
    if (kCharKinds[uint8_t(c)] != kSpecial && uint8_t(c) >= 32) continue;
    json.append(text, from, at - from);
    from = at + 1;
    json.push_back('\\');
    if (c == '"' || c == '\\') {
      json.push_back(c);
    } else if (c == '\n') {
      json.push_back('n');
    } else {
      json.append({'u', '0', '0', kHex[uint8_t(c) >> 4], kHex[c & 15]});
    }
  }
  json.append(text, from);
  json.push_back('"');
}

}  // namespace game
