/*
 * Starts the short movements that windows share: clicks that shrink and spring back, fades, text
 * written letter by letter, bars that run on. The functions hand a tween to the node or widget and
 * return before it has run; later steps hang on OnEnd or OnLoop. Many first complete or kill what
 * still moves the same target, so that two tweens do not write one value. The click for windows
 * also asks the tutorial's current step whether its callback may wait for the movement.
 */
#include "client/ui/DoTweenUtil.h"

#include "client/config/GameSettingManager.h"
#include "client/config/Pick.h"
#include "client/stores/GuideDataProxy.h"
#include "client/ui/FGUI.h"
#include "engine/scene/World.h"

namespace game {

void DoTweenUtil::ButtonClickTween(Button* button, const std::function<void()>& listener) {
  if (listener) button->clicked.Add(listener);
}

// A step of the tutorial that points at another button than these does not wait for the movement.
static bool GuideIsImpatient() {
  const GuideInfo& guide = GuideDataProxy::inst()->CurInfo();
  return !guide.isAllOver && guide.m_curCfg && guide.m_curCfg->btn_name != "makeBtn" &&
         guide.m_curCfg->btn_name != "btn_furniture";
}

void DoTweenUtil::ClickTween(Node* rect, const std::function<void()>& callback) {
  Tween::Complete(rect);
  // Only the sign of the old width is kept, so a mirrored node stays mirrored: -1 goes to -0.8 and
  // back to -1. The node ends at scale 1 whatever size it had before.
  float side = rect->Scale().x < 0 ? -1.0f : 1.0f;
  Ref<Animator> animator = rect->Get<Animator>();
  if (animator) animator->SetEnabled(false);
  // Asked once and kept for the end: the callback may move the tutorial on, and a second look
  // could then call it twice or not at all.
  bool isEarly = GuideIsImpatient();
  if (isEarly && callback) callback();
  Tween::Scale(rect, {side * 0.8f, 0.8f, 0.8f}, 0.05f).OnEnd(rect, [=] {
    Tween::Scale(rect, {side, 1, 1}, 0.03f).OnEnd(rect, [=] {
      if (animator) animator->SetEnabled(true);
      if (!isEarly && callback) callback();
    });
  });
}

void DoTweenUtil::ClickTween(Node* node) {
  Tween::Complete(node);
  // Read only after the earlier tween was completed. A size caught halfway, say 0.9, would pass
  // for the full one and the node would stay too small.
  Vec3 full = node->Scale();
  Tween::Scale(node, full * 0.8f, 0.1f).OnEnd(node, [=] {
    Tween::Scale(node, full * 1.2f, 0.06f).OnEnd(node, [=] { Tween::Scale(node, full, 0.1f); });
  });
}

float DoTweenUtil::GetClipLength(const Animator* animator, const std::string& clip) {
  return animator ? animator->ClipLength(clip) : 0;
}

// ---- Fading

void DoTweenUtil::FadeTransparentTween(Renderer* graphic, float alpha, float duration, bool reset) {
  Tween::Complete(graphic);
  Tween::Fade(graphic, 0, duration).From(alpha).OnEnd(graphic, [=] {
    // The alpha comes back after the fade has ended, for a graphic that is hidden by other means
    // and must be visible at its next use.
    if (reset) graphic->color.a = alpha;
  });
}

void DoTweenUtil::FadeFromTransparentTween(Renderer* graphic, float alpha, float duration, float delay) {
  Tween::Complete(graphic);
  Tween::Fade(graphic, alpha, duration).From(0.0).Delay(delay);
}

void DoTweenUtil::Fade_a_To_0_All(Node* node, float alpha, float duration, bool reset) {
  for (Renderer* graphic : node->GetAll<Renderer>()) FadeTransparentTween(graphic, alpha, duration, reset);
}

void DoTweenUtil::Fade_0_To_a_All(Node* node, float alpha, float duration, float delay) {
  for (Renderer* graphic : node->GetAll<Renderer>())
    FadeFromTransparentTween(graphic, alpha, duration, delay);
}

// ---- Others

void DoTweenUtil::PopIn(Node* node, float delay) {
  // Without animations the same tween goes from 1 to 1 in no time and without delay, so the node
  // ends at full scale either way.
  bool isQuick = Animator::instant || !GameSettingManager::inst()->needShowUIAnim();
  Tween::Kill(node);
  Tween::Scale(node, 1, isQuick ? 0 : 0.25f)
      .From(isQuick ? 1 : 0)
      .Delay(isQuick ? 0 : delay)
      .Ease(Ease::kOutBack);
}

void DoTweenUtil::MainUIBtnCommonTween_Front(Node* imageRect, Text* text) {
  imageRect->SetActive(true);
  Tween::Scale(imageRect, 1, 0.1f).From(0.3).OnEnd(text, [text] {
    text->GetNode()->SetActive(true);
    Tween::Fade(text, 1, 0.3f).From(0.3);
  });
}

Tween DoTweenUtil::Timer(float interval, int ticks, const std::function<void()>& callback) {
  return Tween::Wait(World::KeptRoot(), interval).Loops(ticks).OnLoop(callback);
}

// The text with other letters from `shown` on; spaces, lines and tags stay.
static std::string Scrambled(const std::u32string& text, int64_t shown, bool hasTags,
                             const std::u32string& letters) {
  std::u32string mixed = text;
  bool isTag = false;
  int64_t place = 0;
  for (char32_t& letter : mixed) {
    // From '<' up to and including '>' nothing is replaced or counted. A '<' that is never closed
    // leaves the rest of the text as it is.
    isTag = isTag || (hasTags && letter == U'<');
    if (isTag) {
      isTag = letter != U'>';
      continue;
    }
    // Spaces and line breaks are counted but not replaced. With "<b>Hi</b> you" and `shown` 1, H
    // stays, i, y, o and u become other letters, and the tags and the space remain.
    if (place++ >= shown && letter != U' ' && letter != U'\n')
      letter = letters[RandomBelow(int(letters.size()))];
  }
  return ToUtf8(mixed);
}

Tween DoTweenUtil::DOText(Text* widget, const std::string& text, float duration, bool richTextEnabled,
                          ScrambleMode scrambleMode, const std::string& scrambleChars) {
  constexpr std::string_view kUpper = "ABCDEFGHIJKLMNOPQRSTUVWXYZ", kLower = "abcdefghijklmnopqrstuvwxyz",
                             kNumerals = "0123456789";
  widget->tags = richTextEnabled;
  widget->text = text;
  // Measured after tags and text are set, since both decide how many letters the layout has.
  int length = widget->Layout().Length();
  std::string letters = scrambleMode == ScrambleMode::Uppercase   ? std::string(kUpper)
                        : scrambleMode == ScrambleMode::Lowercase ? std::string(kLower)
                        : scrambleMode == ScrambleMode::Numerals  ? std::string(kNumerals)
                        : scrambleMode == ScrambleMode::Custom    ? scrambleChars
                        : scrambleMode == ScrambleMode::All       ? Concat(kUpper, kLower, kNumerals)
                                                                  : "";
  // An empty custom set lands here too and is written plainly, which keeps Scrambled from choosing
  // out of no letters.
  if (letters.empty()) {
    widget->shown = 0;
    return Tween::Count(widget, 0, length, duration, [widget](int64_t count) { widget->shown = int(count); })
        .Ease(Ease::kLinear)
        .OnEnd(widget, [widget] { widget->shown = -1; });
  }
  // Holds its own copies of the texts, because the tween runs on after the caller's strings may be
  // gone.
  auto write = [=, whole = FromUtf8(text), others = FromUtf8(letters)](int64_t count) {
    widget->text = Scrambled(whole, count, richTextEnabled, others);
  };
  // The whole text was put in for measuring; this covers it before the tween takes its first step.
  write(0);
  return Tween::Count(widget, 0, length, duration, write).Ease(Ease::kLinear).OnEnd(widget, [=] {
    widget->text = text;
  });
}

void DoTweenUtil::FillWithTime(Image* bar, double total, double left) {
  // The part of the time that is over, from 0 to 1. A total below one second counts as one, which
  // also rules out a division by zero.
  auto share = [total](double seconds) {
    return float(1 - std::clamp(seconds / std::max(total, 1.0), 0.0, 1.0));
  };
  float now = share(left), next = share(left - 1);
  Tween::Kill(bar);
  // With total 60 and left 15 the bar should be between 0.75 and about 0.767. Inside that range it
  // goes on from where it is, without a jerk; outside, it jumps to 0.75. The tween then takes one
  // second to reach the upper end, when the next call is due.
  if (bar->fill < now || bar->fill > next) bar->fill = now;
  if (left > 0)
    Tween::Value(bar, bar->fill, next, 1, [bar](float part) { bar->fill = part; }).Ease(Ease::kLinear);
}

bool DoTweenUtil::RectTransformOverlap(const Node* rect1, const Node* rect2, float& scale) {
  Rect first = AreaIn(FGUI::inst()->uiRootTF, rect1), second = AreaIn(FGUI::inst()->uiRootTF, rect2);
  scale = -1;
  // Edges that merely touch do not count, and `scale` stays -1. For a first rectangle from 0 to
  // 100 and a second from 60 to 160 it becomes (100 - 60) / 100 = 0.4.
  if (first.Right() <= second.x || first.x >= second.Right()) return false;
  scale = (first.x < second.x ? first.Right() - second.x : second.Right() - first.x) / second.w;
  return true;
}

}  // namespace game
