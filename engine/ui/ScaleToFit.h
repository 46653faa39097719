#pragma once
#include "engine/scene/Node.h"

namespace engine {

// Scales its node so that the rectangle just fits into the parent's: for drawn scenes that keep their shape on
// every screen.
class ScaleToFit : public Component {
 public:
  void OnEnable() override { LateUpdate(); }
  void LateUpdate() override;
};

}  // namespace engine
