#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Texture.h"
#include "engine/render/Scope.h"

namespace engine {

// The named layers of the whole picture, from the farthest to the nearest; every layer is drawn above all
// those before it, whatever their orders. "Default" always exists. An unknown name counts as "Default".
void SetSortingLayers(std::vector<std::string> names);
int SortingLayer(std::string_view name);
const std::string& SortingLayerName(int layer);

// How one camera sees the world while a frame is recorded.
struct DrawContext {
  DrawList& list;
  Affine toScreen;  // from the world to screen pixels
  int layers;       // node layers that the camera sees, a bit for each
};

// A component that draws: sprites, texts, figures, particles, images. All of them go into one sorted list.
class Renderer : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
  // Adds what is seen of it, in screen pixels, with the colour and look given in `brush`. Called once a frame
  // for each camera that sees the node's layer.
  virtual void Draw(const DrawContext& context, const Brush& brush) = 0;

  // Where it stands among all others. Widgets follow their canvas.
  virtual DrawPlace Place() const;
  // Called by the camera: Draw within the masks above, unless nothing would be seen.
  void Record(const DrawContext& context);
  int GetSortingLayer() const { return layer_; }
  void SetSortingLayer(int layer) { layer_ = layer; }
  void SetSortingLayer(std::string_view name) { layer_ = SortingLayer(name); }
  int Order() const { return order_; }
  void SetOrder(int order) { order_ = order; }

  Color color;
  Look look;
  // A line of this colour around the shape; drawn when its width, in the node's own units, is not 0.
  Color outlineColor{0, 0, 0, 1};
  float outlineWidth = 0;

 protected:
  // Adds the outline around all that was drawn since the mark, when there is one.
  void DrawOutline(const DrawContext& context, size_t mark) const;

 private:
  int layer_ = SortingLayer("Default");
  int order_ = 0;
};

// Gives layer and order to all renderers below a node, inactive ones included.
void SetSorting(Node* node, std::string_view layer, int order);

// All renderers that are active now; in no particular order.
const std::vector<Renderer*>& ActiveRenderers();

}  // namespace engine
