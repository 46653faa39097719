/*
 * Runs the widget at a character's head, which shows either an icon or a speech bubble. ShowSpIcon
 * and showTalkPop switch each other's part off; headBubbleIsShow tells whether something shows,
 * isShowTalkPop whether it is the bubble. A talk of several lines moves on through talkTimer,
 * which calls NextTalk when a line has had its time. HidePopup plays the way out before it
 * switches the parts off. LateUpdate fits an open bubble to the screen.
 */
#include "client/characters/CharacterAttacher.h"

#include "client/config/GameFacts.h"
#include "client/core/D2DragCamera.h"
#include "engine/scene/Collider.h"

namespace game {
namespace {

constexpr float kFade = 0.35f;
constexpr float kOutline = 3, kPlainOutline = 1;
// The widget's units in one of the world.
constexpr float kUnits = 100;

// How long it takes to read a line: a Chinese letter is three bytes long, and says more.
float ToRead(const std::string& line) { return 0.07f * float(line.size()); }

void Restart(Animator* animator, const char* state) {
  // Fading over 0 seconds and advancing by 0 puts the new state in place at once, without waiting
  // for the next frame.
  if (animator->IsRunning()) animator->CrossFade(state, 0), animator->Advance(0);
}

}  // namespace

void CharacterAttacher::Awake() {
  spRoot->SetActive(false);
  talkRoot->SetActive(false);
  if (mouseListener)
    mouseListener->OnClick = Bind(this, [this](Vec2) {
      if (onClickHandler) onClickHandler();
    });
}

void CharacterAttacher::After(float seconds, const std::function<void()>& call) {
  // All talk shares one timer. Stopping it first keeps the end of an earlier line from cutting the
  // new one short.
  talkTimer.Kill();
  talkTimer = Tween::Wait(this, seconds).OnEnd(this, call);
}

// ---- The icon

void CharacterAttacher::ShowSpIcon(const std::shared_ptr<const Sprite>& sprite, int count, bool showCountTx,
                                   bool outline, const Color& outlineColor, bool needTile, float spScale) {
  // Must be read before the flags change. An icon that already stands takes a new picture or count
  // without playing its entrance again.
  bool isNew = !headBubbleIsShow || isShowTalkPop;
  talkTimer.Kill();
  isTalking = false;
  spRoot->SetActive(true);
  talkRoot->SetActive(false);
  isShowTalkPop = false;
  headBubbleIsShow = true;
  if (isNew) Restart(spAnim, "show");

  sp_icon->sprite = sprite;
  sp_icon->outlineColor = outline ? outlineColor : Color{0, 0, 0, 1};
  sp_icon->outlineWidth = outline ? kOutline : kPlainOutline;
  sp_icon->keepShape = true;
  // Without a sprite, or with a tiled one, the base is 100 by 100; a spScale of 0.5 then makes it
  // 50 by 50.
  Vec2 size = sprite && !needTile ? sprite->size : Vec2{kUnits, kUnits};
  sp_icon->GetNode()->GetBox()->SetSize(size * spScale);

  // A single one is not counted out: 3 shows "x3", 1 shows nothing.
  bool hasCount = showCountTx && count > 1;
  countText->text = hasCount ? LocalText("x{0}", {ToText(count)}) : "";
  countText->SetEnabled(hasCount);
  if (sp_countBg) sp_countBg->SetEnabled(hasCount);
}

void CharacterAttacher::ShowMissing(bool isMissing) {
  constexpr float kPale = 0.5f;
  missing->SetActive(isMissing);
  sp_icon->color = sp_icon->color.WithAlpha(isMissing ? kPale : 1);
}

// ---- Talk

void CharacterAttacher::showTalkPop(const std::string& text) {
  spRoot->SetActive(false);
  talkRoot->SetActive(true);
  isShowTalkPop = headBubbleIsShow = true;
  Restart(talkAnim, "show");
  talkTx->text = text;
}

void CharacterAttacher::Talk(const std::string& msg, const std::function<void()>& talkComplete) {
  if (msg.empty()) return;
  isTalking = true;
  showTalkPop(msg);
  // Ten Chinese letters are 30 bytes and stay for 2.1 seconds, or for talkSpacing if that is
  // longer.
  After(std::max(talkSpacing, ToRead(msg)), [this, talkComplete] {
    // Stops before calling back, so that a talk begun by the callback is not stopped by this one.
    StopTalk();
    if (talkComplete) talkComplete();
  });
}

void CharacterAttacher::Talk(const std::vector<std::string>& msgs, const std::function<void()>& stepComplete,
                             const std::function<void()>& endComplete) {
  // An empty list leaves a running talk alone and calls neither callback.
  if (msgs.empty()) return;
  talkMsgs = msgs;
  _stepComplete = stepComplete;
  _endComplete = endComplete;
  isTalking = true;
  talkIndex = 0;
  NextTalk();
}

void CharacterAttacher::NextTalk() {
  // ShowSpIcon and HidePopup clear isTalking, which ends the sequence without endComplete.
  if (!isTalking) return;
  if (talkIndex >= talkMsgs.size()) {
    StopTalk();
    if (_endComplete) _endComplete();
    return;
  }
  // The index moves on at once: with three lines the fourth call finds 3 and ends the talk.
  const std::string& line = talkMsgs[talkIndex++];
  if (isShowTalkPop) {
    talkTx->text = line;
  } else {
    showTalkPop(line);
    if (_stepComplete) _stepComplete();
  }
  After(std::max(talkSpacing, ToRead(line)), [this] { NextTalk(); });
}

// A camera that comes near does not make the words larger than the screen.
void CharacterAttacher::LateUpdate() {
  constexpr float kNear = 2.8f;  // in least zooms
  D2DragCamera* camera = D2DragCamera::inst();
  if (!isShowTalkPop || !camera) return;
  // With a least zoom of 5 the bubble has full size from a camera size of 14 upwards; at 7 it is
  // half as large.
  talkRoot->SetScale(std::min(1.0f, camera->camera->size / camera->minZoom() / kNear));
  KeepWordsOnScreen();
}

// Whoever stands at its edge is heard too; whoever is not seen is not.
void CharacterAttacher::KeepWordsOnScreen() {
  constexpr float kEdge = 0.01f, kTopBar = 0.06f;  // of the screen
  Box& box = *talkRoot->GetBox();
  Vec2 screen = ScreenSize(), head = LocalToScreen(nodeRoot, {});
  Vec2 aside;
  if (head.x > 0 && head.x < screen.x && head.y > 0 && head.y < screen.y) {
    Rect words = ScreenArea(talkTx->GetNode()->Parent());
    // Screen pixels for one unit of the box's position. The scale is divided out because the
    // position is not scaled: 300 pixels, a width of 200 and a scale of 0.5 give 3.
    float unit = ScreenArea(talkRoot).w / box.Size().x / talkRoot->Scale().x;
    // Takes off the shift of the frame before, so this is where the words would stand by
    // themselves. Otherwise each frame would correct the last correction.
    Vec2 corner = Vec2{words.x, words.y} - box.Position() * unit;
    Vec2 most = screen - Vec2{screen.x * kEdge, screen.y * kTopBar} - Vec2{words.w, words.h};
    // On a screen 1000 wide, words 300 wide may begin at 690 at most; from 750 they move by -60
    // pixels, or -20 units at 3 pixels each. Words too wide for both edges keep to the left one.
    // Upright they are only ever pushed down, below the top bar.
    aside = Vec2{std::max(std::min(corner.x, most.x), screen.x * kEdge) - corner.x,
                 std::min(0.0f, most.y - corner.y)} /
            unit;
  }
  // When the head is off the screen the shift is zero, and the bubble returns to its own place.
  box.SetPosition(aside);
}

// ---- Both

void CharacterAttacher::HidePopup(const std::function<void()>& handler) {
  if (!headBubbleIsShow) {
    if (handler) handler();
    return;
  }
  talkTimer.Kill();
  headBubbleIsShow = isTalking = false;
  // Picks the animator of the part that shows and clears the flag in one step, so LateUpdate
  // leaves the bubble alone on its way out.
  Restart(std::exchange(isShowTalkPop, false) ? talkAnim : spAnim, "hide");
  // The talk clip's length sets the wait for the icon as well.
  Tween::Wait(this, talkAnim->ClipLength("actorAttacher_hide")).OnEnd(this, [this, handler] {
    // Something new may be seen by now. What is off does not come back when the whole person is hidden and shown again.
    if (!headBubbleIsShow) {
      talkRoot->SetActive(false);
      spRoot->SetActive(false);
    }
    if (handler) handler();
  });
}

void CharacterAttacher::SetVisible(bool visible) {
  nodeRoot->SetActive(visible);
  if (mouseListener) mouseListener->SetEnabled(visible);
  if (!visible) return Restart(spAnim, "null");
  auto* whole = nodeRoot->GetOrAdd<CanvasGroup>();
  // Starts from nothing on each call, so showing someone who is already visible fades them in
  // anew.
  whole->SetAlpha(0);
  Tween::Fade(whole, 1, kFade);
}

void CharacterAttacher::TouchBody() {
  Rect& area = mouseListener->GetNode()->Get<Collider>()->area;
  // The widget hangs above the feet, so from its own origin they lie below zero: a height of 1.5
  // gives -150.
  float feet = -nodeRoot->Position().y * kUnits;
  // Only the lower edge moves. An area from 20 to 100 with feet at -150 becomes 250 high and still
  // ends at 100.
  area = {area.x, feet, area.w, area.Top() - feet};
}

void CharacterAttacher::SortTouch(int order) {
  constexpr int kAboveFurniture = 1000000;
  if (mouseListener) mouseListener->GetNode()->Get<Collider>()->order = kAboveFurniture + order;
}

void CharacterAttacher::SetSpBubbleAlpha(float alpha, float duration) {
  Tween::Fade(spRoot->GetOrAdd<CanvasGroup>(), alpha, duration);
}

}  // namespace game
