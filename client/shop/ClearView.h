#pragma once
#include "client/Client.h"
#include "client/core/MapUtils.h"
#include "engine/render/SpriteRenderer.h"

namespace game {

// What a sprite covers in the world.
Rect WorldArea(const SpriteRenderer& sprite);

// Stands beside the map: whatever hides the piece that the player places, the customer with whom he deals or himself beside
// his pet becomes translucent meanwhile. Bubbles over furniture go from before people.
class ClearView : public Component {
 public:
  void LateUpdate() override;
  void OnDestroy() override { Look({}); }

 private:
  struct Seen {
    Rect area;
    int layer = 0, order = 0;
    Ref<Node> root;  // what lies below it hides nothing
    float left = 0;  // of what hides it
    bool operator==(const Seen&) const = default;
  };
  static Seen Piece();
  static Seen Customer();
  static Seen Keeper();
  static Seen Person(const Vec3& place, float left);
  void Look(const Seen& wanted);

  Seen seen_;
  std::vector<std::pair<Ref<SpriteRenderer>, float>> faded_;  // with what they were before
  std::vector<Ref<Node>> bubbles_;                            // that are off meanwhile
};

}  // namespace game
