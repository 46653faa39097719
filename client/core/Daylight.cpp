/*
 * Turns the clock into one shared darkness, which colours what stands below a Daylight node and
 * fades night lights in. NightLight only reads the value that the last Daylight::Update left.
 */
#include "client/core/Daylight.h"

#include "client/core/TimeUtils.h"

namespace game {

constexpr float kDawn = 6, kDusk = 18;

static float HourOfDay() {
  return float(TimeUtils::GetNowSeconds() - TimeUtils::GetTodayStartSecs()) / TimeUtils::HOUR_SECS;
}

float Daylight::Hour() const { return HourOfDay(); }

bool Daylight::IsNight() { return HourOfDay() < kDawn || HourOfDay() >= kDusk; }

void Daylight::Update() {
  constexpr float kChange = 1.5f;
  float hour = Hour();
  // The first term rises after dusk, the second falls after dawn: both 18:45 and 6:45 give 0.5.
  float night = std::max((hour - kDusk) / kChange, 1 - (hour - kDawn) / kChange);
  darkness = std::clamp(night, 0.0f, 1.0f);
  SetColor(Lerp(Color(), evening, darkness));
}

void NightLight::Draw(const DrawContext& context, const Brush& brush) {
  if (Daylight::darkness <= 0) return;
  // A light has its own colour, whatever the evening does to what it falls on.
  Brush shine = brush;
  shine.color = (shines ? color : brush.color).WithAlpha(brush.color.a * Daylight::darkness);
  shine.packed = PackColor(shine.color);
  if (shines) shine.look.glow = 255;
  SpriteRenderer::Draw(context, shine);
}

}  // namespace game
