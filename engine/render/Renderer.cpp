/*
 * Holds the ordered names of the sorting layers and the list of enabled renderers, and prepares
 * each draw. Record merges the renderer's own colour and look with the scope in force, returns
 * early when the alpha or the clip is empty, and calls the subclass's Draw between a matching push
 * and pop of the mask. Renderers store a layer as its index, so the names must be set before
 * layers are looked up.
 */
#include "engine/render/Renderer.h"

#include <algorithm>

namespace engine {

static std::vector<std::string>& Layers() {
  static std::vector<std::string> layers{"Default"};
  return layers;
}

void SetSortingLayers(std::vector<std::string> names) {
  if (std::ranges::find(names, "Default") == names.end()) names.insert(names.begin(), "Default");
  Layers() = std::move(names);
}

int SortingLayer(std::string_view name) {
  auto& layers = Layers();
  auto found = std::ranges::find(layers, name);
  if (found == layers.end()) found = std::ranges::find(layers, "Default");
  return int(found - layers.begin());
}

const std::string& SortingLayerName(int layer) {
  return Layers()[layer >= 0 && layer < int(Layers().size()) ? layer : SortingLayer("Default")];
}

static std::vector<Renderer*> gActive;
const std::vector<Renderer*>& ActiveRenderers() { return gActive; }

void Renderer::OnEnable() { gActive.push_back(this); }

void Renderer::OnDisable() {
  // Windows come and go as a whole: what was enabled last is mostly disabled first.
  auto found = std::find(gActive.rbegin(), gActive.rend(), this);
  // A reverse iterator's base lies one element further on, so the base of the next one is the
  // element found.
  if (found != gActive.rend()) gActive.erase(std::next(found).base());
}

DrawPlace Renderer::Place() const {
  return {int16_t(layer_), order_, GetNode()->WorldPosition().z, GetNode()->TreeOrder()};
}

void Renderer::Record(const DrawContext& context) {
  const ScopeState& scope = Scope::Of(GetNode());
  Brush brush{color * scope.tint, 0, look, {}};
  if (brush.color.a <= 0) return;
  brush.packed = PackColor(brush.color);
  if (scope.grey) brush.look.grey = scope.grey;
  // Without the clamp the product could leave the range of a byte: 200 * 2 = 400 becomes 255.
  if (scope.brightness != 1)
    brush.look.brightness = uint8_t(std::clamp(float(look.brightness) * scope.brightness, 0.0f, 255.0f));
  brush.place = Place();
  if (!scope.mask) return Draw(context, brush);
  Rect clip = scope.mask->ScreenArea(context.toScreen);
  if (clip.w <= 0 || clip.h <= 0) return;
  context.list.PushClip(clip);
  Draw(context, brush);
  context.list.PopClip();
}

void Renderer::DrawOutline(const DrawContext& context, size_t mark) const {
  if (outlineWidth <= 0 || outlineColor.a <= 0) return;
  // Pixels in one unit of the node along x: at 192, a width of 0.05 gives 9.6 pixels.
  float pixel = (context.toScreen * GetNode()->ToWorld()).ax.Length();
  Color shown = outlineColor;
  shown.a *= color.a * Scope::Of(GetNode()).tint.a;
  context.list.AddOutline(mark, shown, outlineWidth * pixel);
}

void SetSorting(Node* node, std::string_view layer, int order) {
  for (Renderer* renderer : node->GetAll<Renderer>(true)) {
    renderer->SetSortingLayer(layer);
    renderer->SetOrder(order);
  }
}

}  // namespace engine
