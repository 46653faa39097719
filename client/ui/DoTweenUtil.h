#pragma once
#include "client/figures/SpineCharacterController.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace game {

// Movements that windows have in common.
struct DoTweenUtil {
  // For scripts: what a button does. It shows by itself that it is pressed, so here code says clicked.Add(this, ..).
  static void ButtonClickTween(Button* button, const std::function<void()>& listener);
  // Small and back, then the callback; a running step of the tutorial that waits for something else calls it at
  // once.
  static void ClickTween(Node* rect, const std::function<void()>& callback);
  // The same for things in the world: small, a little too large, back.
  static void ClickTween(Node* node);
  // 0 without animator or clip.
  static float GetClipLength(const Animator* animator, const std::string& clip);

  // ---- Fading, a text's outline included. With `reset` it is seen again at the end.
  static void FadeTransparentTween(Renderer* graphic, float alpha, float duration, bool reset);
  static void FadeFromTransparentTween(Renderer* graphic, float alpha, float duration, float delay);
  // All that is active below a node.
  static void Fade_a_To_0_All(Node* node, float alpha, float duration, bool reset);
  static void Fade_0_To_a_All(Node* node, float alpha, float duration, float delay);
  // People, on both sides.
  static Tween Fade(DressUpBase* figure, float alpha, float duration) {
    return FadePerson(figure, alpha, duration);
  }
  static Tween Fade(SpineCharacterController* figure, float alpha, float duration) {
    return FadePerson(figure, alpha, duration);
  }

  // Cells of a list and buttons of a row appear one after another.
  static void PopIn(Node* node, float delay);
  // A picture grows, then its text appears.
  static void MainUIBtnCommonTween_Front(Node* imageRect, Text* text);
  // Calls back after each interval, `ticks` times or (below 0) without end. Kill the tween to stop it.
  static Tween Timer(float interval, int ticks, const std::function<void()>& callback);
  // What stands in the place of letters that are still to come.
  enum class ScrambleMode { None, All, Uppercase, Lowercase, Numerals, Custom };
  // Writes the text letter by letter; without `richTextEnabled` tags are letters like others.
  static Tween DOText(Text* widget, const std::string& text, float duration, bool richTextEnabled = true,
                      ScrambleMode scrambleMode = ScrambleMode::None, const std::string& scrambleChars = "");

  // For a window that hears of the time once a second: its bar goes on evenly until then.
  static void FillWithTime(Image* bar, double total, double left);

  // Whether two rectangles of windows share a part of the width, and how much of the second one's.
  static bool RectTransformOverlap(const Node* rect1, const Node* rect2, float& scale);

 private:
  template <class Person>
  static Tween FadePerson(Person* figure, float alpha, float duration) {
    return Tween::Value(figure, figure->skeletonAlpha(), alpha, duration,
                        [figure](float now) { figure->SetSkeletonAlpha(now); });
  }
};

}  // namespace game
