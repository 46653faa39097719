#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Align.h"
#include "engine/graphics/DrawList.h"
#include "engine/text/Font.h"

namespace engine {

// How a text is set. Lengths are in the units of its node.
struct TextStyle {
  std::shared_ptr<const Font> font;  // null: TextFont()
  float size = 32;
  bool bold = false, italic = false;
  Align align = Align::kUpperLeft;
  bool wrap = true;       // otherwise long lines run over the edges
  bool truncate = false;  // leaves out lines that do not fit the height
  float lineSpacing = 1;
  // Takes the largest size from minSize to maxSize at which the whole text fits.
  bool bestFit = false;
  float minSize = 10, maxSize = 40;
  bool tags = true;  // otherwise tags are shown as typed

  bool operator==(const TextStyle&) const = default;
};

// One text in a rectangle. Does its work when something is asked for or drawn and only if something changed.
// All indices count the characters seen, without tags; points lie in the space of the rectangle, y up.
class TextLayout {
 public:
  TextLayout();
  ~TextLayout();
  TextLayout(TextLayout&&) noexcept;
  TextLayout& operator=(TextLayout&&) noexcept;

  void SetText(std::string_view text);
  const std::string& Text() const;
  void SetStyle(const TextStyle& style);
  const TextStyle& Style() const;
  void SetArea(const Rect& area);
  const Rect& Area() const;
  // Draws only the first characters, all in their final places; -1 draws all.
  void SetShown(int characters);
  int Shown() const;

  // None of these needs a new layout. Tags change the colour for a part of the text.
  Color color;
  Color outlineColor{0, 0, 0, 1};
  float outlineWidth = 0;
  Color shadowColor{0, 0, 0, 0.5f};
  Vec2 shadowOffset;  // none at (0, 0)

  int Length() const;
  int Lines() const;
  // The size in use, after best fit.
  float Size() const;
  // Of the longest line when nothing is wrapped.
  float PreferredWidth() const;
  // Of all lines, wrapped at this width; by default that of the area.
  float PreferredHeight(float width = -1) const;
  // All advances added up, as if the text were one line.
  float Advance() const;

  // Where a caret before this character stands: x and y of its lower end, no width.
  Rect Caret(int index) const;
  // The caret place nearest to a point.
  int IndexAt(Vec2 point) const;
  // One rectangle for each line that holds a part of the characters from `first` to before `last`.
  std::vector<Rect> Selection(int first, int last) const;
  // The address of the link under a point; null when there is none.
  const std::string* LinkAt(Vec2 point) const;

  // Adds the text with its outline and shadow. `tint` and `look` are those of everything around it.
  void Draw(DrawList& list, const DrawPlace& place, const Affine& toScreen, const Color& tint = {},
            Look look = {});

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};

}  // namespace engine
