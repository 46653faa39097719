#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

// What the tags ask for at one place of a text.
struct TagState {
  std::optional<Color> color;
  float size = 0;  // 0: as the text
  bool bold = false, italic = false;
  int link = -1;  // in TaggedText::links

  bool operator==(const TagState&) const = default;
};

// A text without its tags, and what holds from which character on.
struct TaggedText {
  struct Run {
    int first;
    TagState state;
  };
  std::u32string text;
  std::vector<Run> runs;  // the first begins at character 0
  std::vector<std::string> links;
};

// Knows, in any letter case and nested: <color=#rrggbb> <color=#rrggbbaa> <color=red> <size=n> <b> <i>
// <link=address> <a href=address>, and their ends. All else stays in the text as typed.
TaggedText ReadTags(std::string_view text);
// The same text for places that read tags, so that all of it is seen as typed. For what players write.
std::string EscapeTags(std::string_view text);

// As ColorFromText, or a name such as "red".
std::optional<Color> ReadColor(std::string_view text);

}  // namespace engine
