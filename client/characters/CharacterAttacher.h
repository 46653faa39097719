#pragma once
#include "client/core/InputEventListener.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// What floats above a person's head: either an icon with a number, or a line of talk. A finger can meet it.
class CharacterAttacher : public Holder {
  SCRIPTED
 public:
  Ref<Node> actorParent;  // bears the figure
  Ref<InputEventListener> mouseListener;
  Ref<Node> nodeRoot, spRoot, talkRoot, missing;
  Ref<Image> sp_bgIcon, sp_icon, sp_countBg;
  Ref<Text> countText, talkTx;
  Ref<Animator> spAnim, talkAnim;

  // With `needTile` the icon fills a square with this side in the world; else that is its scale.
  virtual void ShowSpIcon(const std::shared_ptr<const Sprite>& sprite, int count, bool showCountTx,
                          bool outline, const Color& outlineColor, bool needTile, float spScale);
  virtual void SetSpBgIcon(const std::shared_ptr<const Sprite>& sprite) { sp_bgIcon->sprite = sprite; }
  // What the icon shows is not there.
  virtual void ShowMissing(bool isMissing);
  // Calls back after its time, unless another line comes before.
  virtual void Talk(const std::string& msg, const std::function<void()>& talkComplete = {});
  // One line after another. Tells when the first one is seen, and when the last one is over.
  virtual void Talk(const std::vector<std::string>& msgs, const std::function<void()>& stepComplete,
                    const std::function<void()>& endComplete);
  virtual void StopTalk() { HidePopup({}); }
  // Calls back when nothing is seen any more.
  virtual void HidePopup(const std::function<void()>& handler);
  virtual void SetVisible(bool visible);
  virtual void SetSpBubbleAlpha(float alpha, float duration);

  // A finger meets all of the person, not only what floats above him.
  virtual void TouchBody();
  // Whoever has nothing to say to a finger leaves it to what lies behind.
  virtual void SetTouchable(bool isTouchable) {
    if (mouseListener) mouseListener->GetNode()->SetActive(isTouchable);
  }
  // Who stands before the others is met first.
  virtual void SortTouch(int order);

  void Awake() override;
  void LateUpdate() override;

  std::function<void()> onClickHandler;
  bool isShowTalkPop = false, headBubbleIsShow = false, isTalking = false;
  float talkSpacing = 2;  // seconds that each line stays

 private:
  virtual void showTalkPop(const std::string& text);
  virtual void NextTalk();
  virtual void KeepWordsOnScreen();
  virtual void After(float seconds, const std::function<void()>& call);

  NOT_REFLECTED Tween talkTimer;
  std::vector<std::string> talkMsgs;
  size_t talkIndex = 0;
  std::function<void()> _stepComplete, _endComplete;
};

}  // namespace game
