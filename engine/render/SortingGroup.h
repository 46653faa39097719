#pragma once
#include "engine/render/Renderer.h"

namespace engine {

// Puts all renderers below its node on a sorting layer when it wakes; their orders stay.
class SortingGroup : public Component {
 public:
  std::string layer = "Default";

  void Awake() override {
    for (Renderer* renderer : GetNode()->GetAll<Renderer>(true)) renderer->SetSortingLayer(layer);
  }
};

}  // namespace engine
