#pragma once
#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "engine/base/Math.h"

namespace game {

inline constexpr Color kRefusalColor{1, 40 / 255.0f, 40 / 255.0f, 1};
// A tip that only tells something.
inline constexpr Color kNoticeColor{1, 0xD9 / 255.0f, 7 / 255.0f, 1};
// A price on a button that the player cannot pay.
inline constexpr Color kTooDearColor{0xFD / 255.0f, 0x4F / 255.0f, 0x4F / 255.0f, 1};

// A short text that floats up and goes: a source text in the player's language, with "{0}" ... filled in.
inline void ShowTip(const std::string& text, const std::vector<std::string>& values = {}, Color color = {}) {
  Trigger(GameEventType::SHOWUI_TEXTMSGTIP, LocalText(text, values), color);
}
// The same when something is not possible.
inline void ShowRefusal(const std::string& text, const std::vector<std::string>& values = {}) {
  ShowTip(text, values, kRefusalColor);
}

// The door of a feature. One that is still to come says so.
template <class... Values>
void Open(std::string_view event, const Values&... values) {
  if (EventController::inst()->ContainsEvent(event)) return Trigger(event, values...);
  ShowTip("尚未开放，敬请期待！");
}

}  // namespace game
