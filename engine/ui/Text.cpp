/*
 * Hands a text's fields to its kept layout each time somebody asks for it, so that drawing,
 * measuring and the wish for a size work from the same values; LateUpdate compares the string with
 * the one it saw last and calls for a new layout only when they differ.
 */
#include "engine/ui/Text.h"

namespace engine {

TextLayout& Text::Layout() const {
  TextLayout& layout = *layout_;
  layout.SetText(text);
  layout.SetStyle({.font = font,
                   .size = size,
                   .bold = bold,
                   .italic = italic,
                   .align = align,
                   .wrap = wrap,
                   .truncate = truncate,
                   .lineSpacing = lineSpacing,
                   .bestFit = bestFit,
                   .minSize = minSize,
                   .maxSize = size,
                   .tags = tags});
  layout.SetArea(Area());
  layout.SetShown(shown);
  return layout;
}

void Text::Draw(const DrawContext& context, const Brush& brush) {
  if (text.empty()) return;
  TextLayout& layout = Layout();
  layout.color = color;
  layout.outlineColor = outlineColor;
  layout.outlineWidth = outlineWidth;
  layout.shadowColor = shadowColor;
  layout.shadowOffset = shadowOffset;
  layout.Draw(context.list, brush.place, context.toScreen * GetNode()->ToWorld(), Scope::Of(GetNode()).tint,
              brush.look);
}

void Text::LateUpdate() {
  if (*measured_ == text) return;
  *measured_ = text;
  TouchLayout(GetNode());
}

Wish Text::Wanted(int axis) const {
  float wanted = axis == 0 ? PreferredWidth() : PreferredHeight();
  // Rounded up, since a box of 120 would be too narrow for a text of 120.2: it asks for 121.
  return {0, std::ceil(wanted), 0};
}

}  // namespace engine
