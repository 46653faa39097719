#pragma once
#include <functional>

#include "client/Client.h"
#include "engine/render/SpriteRenderer.h"

namespace game {

// A piece of equipment on its way through the shop, above the main screen or all that stands there until it nears its
// place. Stands on the picture that flies, and ends with it.
class EquipFlight : public Component {
 public:
  struct Way {
    Vec3 start;          // in the world
    Vec3 end, endScale;  // in the picture's parent
    bool flyToBox = false;
    // Called once: when it lands, when another flight of the same picture begins, or when the shop is left.
    std::function<void()> landed;
  };

  // What it flies above: a window, or a layer of the shop.
  struct Above {
    Above(const Canvas& screen);
    Above(std::string_view layer_, int order_) : layer(layer_), order(order_) {}
    std::string layer;
    int order;
  };

  // Out of a making slot: it rises and grows, then it flies.
  static void PlayerEquipFlyAnimBySlot(SpriteRenderer* sprite, const Above& screen, Way way);
  // Out of something in the shop.
  static void PlayEquipFlyAnim(SpriteRenderer* sprite, const Above& screen, Way way);
  // Lets a picture that flies be at its place at once.
  static void End(SpriteRenderer* sprite);

  void OnDestroy() override { Land(); }

 private:
  static EquipFlight* Begin(SpriteRenderer* sprite, const Above& screen, Way way);
  void Fly(float delay);
  void Land();

  Way way_;
  Ref<Node> trail_;
  int layer_ = 0, order_ = 0;  // where the picture belongs
};

}  // namespace game
