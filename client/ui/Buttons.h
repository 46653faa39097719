#pragma once
#include "client/Client.h"
#include "engine/animation/Animator.h"
#include "engine/render/Scope.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"

namespace game {

// Beside its click, calls back faster and faster while it is held.
class OverrideButton : public Button {
  SCRIPTED
 public:
  std::function<void()> clickCallback;
  virtual void SetClickCallback(const std::function<void()>& callback) { clickCallback = callback; }

  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
  void OnDisable() override;
  void Update() override;

 private:
  virtual void Repeat(int count);
  virtual void End();

  float holdTime = 0, invokeTime = 0, timer = 0;
  int invokeCount = 0;
  std::vector<int> timerIds;
  bool isHold = false;
};

// Shows by its animator that it is pressed: with the triggers "Pressed" and "Selected", as an item of a list with
// the states "clickDown" and "clipUp".
class OverrideAnimatorButton : public Button {
  SCRIPTED
 public:
  bool isItem = false;
  virtual void setTrigger(const std::string& triggerName);

  void OnPress(const PointerEvent& event) override;
  void OnRelease(const PointerEvent& event) override;
};

// Gives the button beside it a sound, and a pause after each click.
class ButtonEx : public Component {
 public:
  float clickDistance = 0.5f;      // seconds; 0 for none
  int ButtonClickSoundId = 8;      // 0 for none
  bool isNeedCallBtnBack = false;  // the pause begins with one more click

  void Awake() override;
  void OnDisable() override { Resume(); }
  void Update() override;

 private:
  void Pause();
  void Resume();

  Ref<Button> _button;
  float left_ = 0;
  bool isPausing_ = false, turnsGrey_ = false;
};

// The button opens a web page.
class jumplinkBtn : public Component {
 public:
  Ref<Button> button;  // the one beside it when not set
  std::string linkUrl;
  void Start() override;
};

// Opens the web pages that the text beside it links to.
class LinkOpener : public Component, public PointerHandler {
 public:
  int Takes() const override { return kClick; }
  void OnClick(const PointerEvent& event) override;
};

// Takes whole numbers.
class OverrideInputField : public InputField {
 public:
  OverrideInputField() { whole = true; }
};

// Beside an InputField: says how many letters that takes, once it takes no more.
class FullNote : public Component {
 public:
  Ref<Text> count;
  void Update() override;
};

// Where one place has both, what costs something looks different from what brings something.
constexpr const char *kPayingFace = "ui/button_gold", *kEarningFace = "ui/button_green";

// The question between two presses of a price. For a while it stands on the button in the place of its words, and the
// button is green. Its layout is theme/Sure.
class Sure : public Component {
 public:
  std::string words = "verbTxt";  // on the same button
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::shared_ptr<const Sprite> face_;
};

// True at the second press, while that question stands; the first one asks it.
bool Agreed(Node* question);

// On a button that spends something, or a group of them: no press counts there in the half second after something has
// changed under the finger, which was meant for what stood there before. That is when they come, when one of them was
// pressed, and when Renew tells that it would buy something else now. theme/PriceButton has one.
class TapGuard : public Scope {
 public:
  bool afterPress = true;  // false for what is used several times in a row

  // For who presses again, since what stood there before seemed not to hear him: he has not read yet what this is.
  static constexpr float kToRead = 1.2f;

  // Another thing is for sale on that node and below: questions about the last one are taken back as well.
  static void Renew(const Component* part, float least = 0);
  // What stood above has gone.
  static void BeginAll(const Node* root, float least = 0);

  // No press counts for half a second, or for `least` if that is longer.
  void Begin(float least = 0);
  bool IsOver() const { return !end_; }
  void Start() override;
  void OnEnable() override;
  void Update() override;

 protected:
  void Apply(ScopeState& state) const override { state.interactable &= !end_; }

 private:
  double end_ = 0;  // 0 when it is over
};

// Who tells the player that he has too few gems for a price.
enum class TooFewGems {
  kToldBySecond,  // press, after he was asked
  kToldByFirst,
  kOff,         // nobody: the button cannot be pressed
  kToldByOwner  // of `onBuy`, who looks at level and gold too
};

// What something costs and what for. Gold buys at the first press, gems ask before. Who has too little or too low a level
// sees it, and is told. Where the tutorial points at the button one press is enough. Its layout is theme/BuyButton; others
// may lack all but the button and the question, and need a TapGuard.
class BuyButton : public Component {
 public:
  Ref<Button> button;
  Ref<Image> priceIcon;
  Ref<Text> priceTxt;
  // Above the price: what is bought, from which level on, or the question between the two presses.
  Ref<Text> verbTxt, levelTxt;
  Ref<Node> asking;
  bool once = false;  // gems buy at the first press too
  TooFewGems tooFewGems = TooFewGems::kToldBySecond;
  std::string refusal;  // for who has too little, instead of the usual one
  std::function<void()> onBuy;

  // StaticConstants::gemID or glodID; a price of 0 is free.
  void SetPrice(int currency, int64_t price);
  void SetLevel(int level);

  void Start() override;
  void OnEnable() override;
  void Update() override;

 private:
  void Press();
  bool CanPay() const;
  void ShowPrice();
  bool IsMeant() const;

  int currency_ = 0, level_ = 0;
  int64_t price_ = 0;
  std::string shownPrice_;
  float middle_ = 0;  // where the words stand without a coin, or with it while there is none
};

// Beside a button that closes something or says no: the Back key presses the uppermost one.
class BackKey : public Component {
 public:
  // False when there is none, or something else lies above it.
  static bool Press();
};

// A purchase in two steps: the first button gives way to one that confirms, until the window opens again.
class ConfirmBtnComp : public Component {
 public:
  Ref<Button> immediatelyUpgradeBtn, confirmUpgradeBtn;
  void Start() override;
  void OnEnable() override { Arm(false); }

 private:
  void Arm(bool armed);
};

}  // namespace game
