#pragma once
#include "engine/base/Uncopied.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widget.h"

namespace engine {

// A text in a window or in the world. Its fields may be changed at any time; work is done only when they
// differ.
class Text : public Widget, public Sized {
 public:
  std::string text;
  std::shared_ptr<const Font> font;
  float size = 36;
  bool bold = false, italic = false;
  Align align = Align::kCenter;
  bool wrap = true;
  bool truncate = false;
  // Shrinks down to `minSize` until everything fits.
  bool bestFit = false;
  float minSize = 16;
  float lineSpacing = 1;
  // Off for what players typed: shown to the letter.
  bool tags = true;
  // Only the first characters; -1 shows all.
  int shown = -1;
  Color shadowColor{0, 0, 0, 0.5f};
  Vec2 shadowOffset;

  Text() { touchable = false; }
  void Draw(const DrawContext& context, const Brush& brush) override;
  void LateUpdate() override;
  Wish Wanted(int axis) const override;

  float PreferredWidth() const { return Layout().PreferredWidth(); }
  float PreferredHeight() const { return Layout().PreferredHeight(); }
  // For carets, links and measures; up to date with the fields.
  TextLayout& Layout() const;

 private:
  mutable Uncopied<TextLayout> layout_;
  Uncopied<std::string> measured_;
};

}  // namespace engine
