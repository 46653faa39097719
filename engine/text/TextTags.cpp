/*
 * Splits marked-up UTF-8 into plain characters, runs of state and link addresses. ReadTags goes
 * from one "<" to the next, copies the text between recognised tags and hands each candidate to a
 * TagReader, which keeps what is open in stacks and counters. After an accepted tag the reader's
 * state holds from the current character count on. EscapeTags puts a marker behind each "<", which
 * ReadTags takes out again.
 */
#include "engine/text/TextTags.h"

#include "engine/base/Text.h"
#include "engine/reflect/Json.h"

namespace engine {

namespace {

constexpr float kMaxTagSize = 1000;
// Stands after a "<" that begins no tag.
constexpr char32_t kNoTag = 0x2060;

constexpr std::pair<std::string_view, std::string_view> kColorNames[] = {
    {"aqua", "00FFFF"},   {"black", "000000"},    {"blue", "0000FF"},    {"brown", "A52A2A"},
    {"cyan", "00FFFF"},   {"darkblue", "0000A0"}, {"fuchsia", "FF00FF"}, {"gold", "FFD700"},
    {"gray", "808080"},   {"green", "008000"},    {"grey", "808080"},    {"lightblue", "ADD8E6"},
    {"lime", "00FF00"},   {"magenta", "FF00FF"},  {"maroon", "800000"},  {"navy", "000080"},
    {"olive", "808000"},  {"orange", "FFA500"},   {"pink", "FFC0CB"},    {"purple", "800080"},
    {"red", "FF0000"},    {"silver", "C0C0C0"},   {"teal", "008080"},    {"white", "FFFFFF"},
    {"yellow", "FFFF00"},
};

// Follows the tags through a text and knows what holds at each place.
class TagReader {
 public:
  explicit TagReader(TaggedText& result) : result_(result) {}

  // Takes in what stands between "<" and ">"; false when that is no tag.
  bool Apply(std::string_view tag) {
    // Each kind is tracked by itself, so bold may end before an italic that was opened inside it.
    if (tag.starts_with('/')) return Close(Lower(tag.substr(1)));
    auto equals = tag.find('=');
    // The name is lowered, but the value keeps its case, which matters for addresses.
    std::string name = Lower(tag.substr(0, equals));
    if (equals == std::string_view::npos) return (name == "b" && ++bold_) || (name == "i" && ++italic_);
    std::string_view value = Trim(tag.substr(equals + 1));
    // At least two characters, so that a lone quote is not taken for both ends.
    if (value.size() >= 2 && (value.front() == '"' || value.front() == '\'') && value.back() == value.front())
      value = value.substr(1, value.size() - 2);
    return Open(name, value);
  }

  TagState State() const {
    TagState state;
    if (!colors_.empty()) state.color = colors_.back();
    if (!sizes_.empty()) state.size = sizes_.back();
    if (!links_.empty()) state.link = links_.back();
    state.bold = bold_ > 0;
    state.italic = italic_ > 0;
    return state;
  }

 private:
  bool Open(const std::string& name, std::string_view value) {
    if (name == "color") {
      auto color = ReadColor(value);
      if (color) colors_.push_back(*color);
      return color.has_value();
    }
    if (name == "size") {
      // What is no number becomes 0 and is refused, so the tag stays in the text.
      float size = ToNumber<float>(value).value_or(0);
      if (!(size > 0 && size <= kMaxTagSize)) return false;
      sizes_.push_back(size);
      return true;
    }
    if ((name != "link" && name != "a href") || value.empty()) return false;
    // The stack holds indices; closed links stay in result_.links, so runs that point to them
    // remain valid.
    links_.push_back(int(result_.links.size()));
    result_.links.emplace_back(value);
    return true;
  }

  bool Close(const std::string& name) {
    auto pop = [](auto& stack) {
      if (stack.empty()) return false;
      stack.pop_back();
      return true;
    };
    // Yields the count before the decrement, which is above 0 and so true; an end without a
    // beginning gives false.
    if (name == "b") return bold_ > 0 && bold_--;
    if (name == "i") return italic_ > 0 && italic_--;
    if (name == "color") return pop(colors_);
    if (name == "size") return pop(sizes_);
    return (name == "a" || name == "link") && pop(links_);
  }

  TaggedText& result_;
  std::vector<Color> colors_;
  std::vector<float> sizes_;
  std::vector<int> links_;
  int bold_ = 0, italic_ = 0;
};

// Where the tag that may begin at `open` ends; 0 when none does.
size_t EndOfTag(std::string_view text, size_t open) {
  // 0 can stand for none because a real end lies behind `open`. Another "<" or a line break before
  // the ">" rules the tag out.
  size_t end = text.find_first_of("<>\n", open + 1);
  return end != std::string_view::npos && text[end] == '>' ? end : 0;
}

}  // namespace

TaggedText ReadTags(std::string_view text) {
  static const std::string noTag = ToUtf8({&kNoTag, 1});
  TaggedText result;
  result.runs.push_back({0, {}});
  TagReader reader(result);
  size_t done = 0;  // up to here the text was taken over
  auto take = [&](size_t end) { result.text += FromUtf8(text.substr(done, end - done)); };
  for (size_t at = text.find('<'); at != std::string_view::npos; at = text.find('<', at + 1)) {
    // Keeps the "<" and drops one marker; a marker that was typed there survives, as EscapeTags
    // put its own before it.
    if (text.substr(at + 1).starts_with(noTag)) {
      take(at + 1);
      done = at + 1 + noTag.size();
      continue;
    }
    size_t end = EndOfTag(text, at);
    if (!end || !reader.Apply(text.substr(at + 1, end - at - 1))) continue;
    take(at);
    done = end + 1;
    int first = int(result.text.size());
    // Several tags at one character leave at most one run. If bold opens and closes at character
    // 2, its run is removed, and none is added as the state equals the previous run's.
    if (result.runs.back().first == first) result.runs.pop_back();
    TagState state = reader.State();
    if (result.runs.empty() || result.runs.back().state != state) result.runs.push_back({first, state});
  }
  take(text.size());
  return result;
}

std::string EscapeTags(std::string_view text) {
  return Replace(std::string(text), "<", "<" + ToUtf8({&kNoTag, 1}));
}

std::optional<Color> ReadColor(std::string_view text) {
  std::string name = Lower(text);
  for (auto& [known, rgb] : kColorNames)
    if (name == known) return ColorFromText(rgb);
  return ColorFromText(text);
}

}  // namespace engine
