#pragma once
#include "client/Client.h"
#include "engine/render/Scope.h"
#include "engine/render/SpriteRenderer.h"

namespace game {

// The light of the hour on all that stands below its node: as drawn by day, coloured from evening to morning.
class Daylight : public Tint {
  SCRIPTED
 public:
  Color evening;

  // 0 by day, 1 when it is dark; the same everywhere.
  static inline float darkness = 0;

  // Of the player's day, 0 to 24.
  virtual float Hour() const;
  // From dusk to dawn, also before a scene has its light.
  static bool IsNight();
  void Update() override;
};

// The shine of a lamp or a window. It is seen when it gets dark.
class NightLight : public SpriteRenderer {
 public:
  bool shines = true;  // else it is only something that looks different at night

  void Draw(const DrawContext& context, const Brush& brush) override;
};

// What is seen only when it gets dark, in its own colours. For windows; scenes have NightLight.
class AfterDark : public Scope {
 protected:
  void Apply(ScopeState& state) const override {
    state.tint = Color().WithAlpha(state.tint.a * Daylight::darkness);
  }
};

// What is a sign for the player, and no part of the world: no light changes its colours.
class AsDrawn : public Scope {
 protected:
  void Apply(ScopeState& state) const override { state.tint = Color().WithAlpha(state.tint.a); }
};

}  // namespace game
