/*
 * Adds behaviour to plain buttons: repeating while held, animation, sound and a pause after a
 * press, links, guards against hasty taps, purchase with a question, and the back key. Several
 * parts hook onto a Button when they start and count their time in Update. TapGuard and Sure work
 * together: Renew starts the guards below a part and takes back open questions. BuyButton uses
 * that when its price goes up, and calls onBuy when no question is left to ask.
 */
#include "client/ui/Buttons.h"

#include "client/config/GameFacts.h"
#include "client/config/ItemConfig.h"
#include "client/core/GameTimer.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/platform/LocalPlatform.h"
#include "client/stores/GuideDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"
#include "engine/animation/Tween.h"
#include "engine/base/Clock.h"
#include "engine/ui/Dropdown.h"

namespace game {

// ---- OverrideButton

static constexpr float SPEED = 1.2f, FASTESTTIME = 0.008f;
static constexpr int kSlowSteps = 4;  // each calls back so many times, in every eleventh frame

// holdTime starts at 2, not 0, because both the later pauses and the number of calls are worked
// out from powers with it. The first step comes after 0.36 seconds.
void OverrideButton::OnPress(const PointerEvent& event) {
  Button::OnPress(event);
  End();
  isHold = true;
  invokeCount = 0;
  holdTime = 2;
  invokeTime = 0.36f;
  timer = 0;
}

void OverrideButton::OnRelease(const PointerEvent& event) {
  Button::OnRelease(event);
  End();
}

void OverrideButton::OnDisable() {
  Button::OnDisable();
  End();
}

void OverrideButton::End() {
  isHold = false;
  // Steps already begun may have calls left in GameTimer; without this they would go on after the
  // finger is lifted.
  for (int id : timerIds) GameTimer::inst()->RemoveTimer(id);
  timerIds.clear();
}

void OverrideButton::Update() {
  Button::Update();
  if (!isHold) return;
  holdTime += Clock::Delta();
  timer += Clock::Delta();
  if (timer < invokeTime) return;
  timer = 0;
  bool isSlow = invokeCount < kSlowSteps;
  // Four slow steps come at about 0.36, 0.6, 0.84 and 1.08 seconds. The next, at about 1.32, has
  // holdTime 3.32: the pause shrinks to 0.055 seconds and the step asks for 4 calls. After about
  // 3.5 seconds of holding, the pause stays at 0.008.
  invokeTime = isSlow ? 0.24f : std::max(std::pow(0.41666667f, holdTime), FASTESTTIME);
  if (isSlow) ++invokeCount;
  Repeat(isSlow ? 0 : int(std::pow(holdTime, SPEED)));
}

// 0 is the slow repeating of the first steps.
void OverrideButton::Repeat(int count) {
  timerIds.push_back(
      GameTimer::inst()->AddTimerFrame(count ? 0 : 10, count ? count : kSlowSteps, engine::Bind(this, [this] {
                                         if (clickCallback) clickCallback();
                                       })));
}

// ---- OverrideAnimatorButton

void OverrideAnimatorButton::setTrigger(const std::string& triggerName) {
  if (auto* animator = GetNode()->Get<Animator>()) animator->SetTrigger(triggerName);
}

void OverrideAnimatorButton::OnPress(const PointerEvent& event) {
  Button::OnPress(event);
  auto* animator = GetNode()->Get<Animator>();
  if (interactable && animator) isItem ? animator->Play("clickDown") : animator->SetTrigger("Pressed");
}

void OverrideAnimatorButton::OnRelease(const PointerEvent& event) {
  Button::OnRelease(event);
  auto* animator = GetNode()->Get<Animator>();
  if (!interactable || !animator) return;
  if (!isItem) return animator->SetTrigger("Selected");
  // A press held until the down clip has run through rises at once. After a shorter tap clickDown
  // is given its full length first, and clipUp follows.
  if (animator->State() == "clickDown" && animator->StateTime() >= 1) return animator->Play("clipUp");
  float length = animator->StateLength();
  animator->Play("clickDown");
  Tween::Wait(this, length).OnEnd(this, [animator = Ref<Animator>(animator)] {
    if (animator) animator->Play("clipUp");
  });
}

// ---- ButtonEx

void ButtonEx::Awake() {
  _button = GetNode()->Get<Button>();
  if (!_button) return;
  _button->layoutClicked.Add(this, [this] {
    if (ButtonClickSoundId > 0) PlaySound(ButtonClickSoundId);
    if (clickDistance <= 0) return;
    Pause();
    // Pause has just switched the button off, so the click is fired by hand when isNeedCallBtnBack
    // asks for it.
    if (isNeedCallBtnBack && _button->Enabled()) _button->clicked.Fire();
  });
}

// A pause is no lock: the button keeps its colours.
void ButtonEx::Pause() {
  isPausing_ = true;
  left_ = clickDistance;
  turnsGrey_ = _button->greyWhenOff;
  _button->greyWhenOff = _button->interactable = false;
}

void ButtonEx::Resume() {
  if (!std::exchange(isPausing_, false)) return;
  _button->greyWhenOff = turnsGrey_;
  _button->interactable = true;
}

void ButtonEx::Update() {
  if (isPausing_ && (left_ -= Clock::Delta()) <= 0) Resume();
}

// ---- Links

void jumplinkBtn::Start() {
  if (!button) button = GetNode()->Get<Button>();
  if (!button) return SetEnabled(false);
  button->clicked.Clear();
  button->clicked.Add(this, [this] { OpenWebPage(linkUrl); });
}

void LinkOpener::OnClick(const PointerEvent& event) {
  auto* text = GetNode()->Get<Text>();
  auto point = ScreenToLocal(GetNode(), event.position);
  const std::string* link = text && point ? text->Layout().LinkAt(*point) : nullptr;
  if (link) OpenWebPage(*link);
}

// ---- FullNote

void FullNote::Update() {
  const auto* field = GetNode()->Get<InputField>();
  // A limit of 0 means none. Length is counted in UTF-16 units, so a character outside the basic
  // plane, such as a smiling-face emoji, takes two.
  bool isFull = field->limit > 0 && !field->whole && engine::Utf16Length(field->Value()) >= field->limit;
  count->GetNode()->SetActive(isFull);
  if (isFull) count->text = Concat(field->limit, "/", field->limit);
}

// ---- Sure

void Sure::OnEnable() {
  Node* button = GetNode()->Parent();
  button->Find(words)->Get<Text>()->SetEnabled(false);
  face_ = button->Get<Image>()->sprite;
  button->Get<Image>()->SetSprite("ui/button_green");
}

void Sure::OnDisable() {
  Node* button = GetNode()->Parent();
  button->Find(words)->Get<Text>()->SetEnabled(true);
  button->Get<Image>()->sprite = face_;
}

// The first call shows the question and returns false; the second hides it and returns true, so a
// caller acts on true alone.
bool Agreed(Node* question) {
  bool isAsked = question->ActiveSelf();
  question->SetActive(!isAsked);
  return isAsked;
}

// ---- TapGuard

void TapGuard::Renew(const Component* part, float least) {
  BeginAll(part->GetNode(), least);
  for (Sure* question : part->GetNode()->GetAll<Sure>()) question->GetNode()->SetActive(false);
}

void TapGuard::BeginAll(const Node* root, float least) {
  for (TapGuard* guard : root->GetAll<TapGuard>()) guard->Begin(least);
}

void TapGuard::Begin(float least) {
  constexpr float kSeconds = 0.5f;
  // A running guard is never shortened: one that ends at 12 stays so when Begin is called at 10
  // with the usual half second, which would give 10.5.
  end_ = std::max(end_, Clock::Now() + double(std::max(kSeconds, least)));
  Changed();
}

void TapGuard::Start() {
  if (!afterPress) return;
  for (Button* button : GetNode()->GetAll<Button>(true)) button->layoutClicked.Add(this, [this] { Begin(); });
}

void TapGuard::OnEnable() {
  Scope::OnEnable();
  Begin();
}

void TapGuard::Update() {
  if (!end_ || Clock::Now() < end_) return;
  end_ = 0;
  Changed();
}

// ---- BuyButton

void BuyButton::Start() {
  button->clicked.Add(this, [this] { Press(); });
}

void BuyButton::Press() {
  bool isLow = gameFacts.playerLevel() < level_;  // there is nothing to ask then
  // For a gem price the first press shows the question and stops; the second finds it open, so
  // asks is false and onBuy is called. A level too low, once, or a guide step that leads to this
  // button skips the question.
  bool asks = currency_ == StaticConstants::gemID && !isLow && !once && !asking->ActiveSelf() && !IsMeant();
  // kToldByFirst checks level and money before the question as well as at the press that buys;
  // kToldByOwner leaves both to the owner.
  bool isChecked = asks ? tooFewGems == TooFewGems::kToldByFirst : tooFewGems != TooFewGems::kToldByOwner;
  if (isChecked && !CanPay()) return;
  // Its owner may refuse, and then asks no second time.
  if (asks || tooFewGems != TooFewGems::kToldByOwner) asking->SetActive(asks);
  if (!asks && onBuy) onBuy();
}

bool BuyButton::CanPay() const {
  if (gameFacts.playerLevel() >= level_) return HasMoney(currency_, price_, refusal);
  ShowRefusal("店主等级不足");
  return false;
}

// The player may have been to the offers meanwhile, for what he lacked.
void BuyButton::OnEnable() {
  asking->SetActive(false);
  // The price is drawn anew just where the label still holds what this button wrote; other words
  // put there by its owner stay.
  if (currency_ && priceTxt->text == shownPrice_) ShowPrice();
}

bool BuyButton::IsMeant() const {
  const GuideConfigData* step = GuideDataProxy::inst()->CurInfo().Running();
  return step && step->RestrictsClicks() && step->btn_name == GetNode()->Name();
}

// The new price is compared with the old one before that is overwritten: going from 50 to 80 takes
// back an open question, from 50 to 30 leaves it.
void BuyButton::SetPrice(int currency, int64_t price) {
  // One that falls while the player is asked has been agreed to.
  if (currency != currency_ || price > price_) TapGuard::Renew(this);
  currency_ = currency;
  price_ = price;
  if (Node* coin = priceIcon->GetNode(); coin->ActiveSelf() != price > 0) {
    Box* words = priceTxt->GetNode()->GetBox();
    // The label has two places, with and without the coin. middle_ holds the x not in use and
    // swaps with the current one, which is right only when the coin appears or goes.
    words->SetPosition({std::exchange(middle_, words->Position().x), words->Position().y});
    coin->SetActive(price > 0);
  }
  if (const itemConfig* item = ItemconfigManager::inst()->GetConfig(currency))
    priceIcon->SetSprite(item->atlas + "/" + item->icon);
  ShowPrice();
}

void BuyButton::ShowPrice() { priceTxt->text = shownPrice_ = PriceText(currency_, price_); }

void BuyButton::SetLevel(int level) {
  level_ = level;
  bool isLow = gameFacts.playerLevel() < level;
  levelTxt->text = LocalText("{0}级解锁", {Grouped(level)});
  levelTxt->GetNode()->SetActive(isLow);
  verbTxt->GetNode()->SetActive(!isLow);
  SetGreyBelow(button->GetNode(), level);
}

void BuyButton::Update() {
  if (tooFewGems == TooFewGems::kOff) button->interactable = HasEnough(currency_, price_);
}

// ---- BackKey

// The window that a widget belongs to, or what lies above all of them.
static const Node* WindowOf(const Node* node) {
  const Node* all = FGUI::inst()->uiRootTF;
  while (node->Parent() && node->Parent() != all && node->Parent() != all->Parent()) node = node->Parent();
  return node;
}

bool BackKey::Press() {
  for (Dropdown* choice : FGUI::inst()->GetNode()->GetAll<Dropdown>())
    if (choice->list && choice->list->IsActive()) return choice->Close(), true;
  Button* uppermost = nullptr;
  std::tuple<int, int, bool, uint32_t> top;
  for (BackKey* key : FGUI::inst()->GetNode()->GetAll<BackKey>()) {
    auto* button = key->GetNode()->Get<Button>();
    auto* face = key->GetNode()->Get<Widget>();
    if (!button || !face || !button->CanUse()) continue;
    DrawPlace place = face->Place();
    // Around an explanation, say, that belongs to a window: the window's own cross may lie above that.
    bool isAround = dynamic_cast<TouchArea*>(face);
    // Compared from left to right: layer, then order, then a touch area ahead of a plain button,
    // then the place in the tree. The greatest wins.
    std::tuple now(int(place.layer), int(place.order), isAround, place.tree);
    if (uppermost && now < top) continue;
    uppermost = button;
    top = now;
  }
  if (!uppermost) return false;
  Node* met = Pointers::WidgetAt(ScreenArea(uppermost->GetNode()).Center());
  // If another window covers the middle of the button, the button is not what the player sees on
  // top, so the key is left untaken.
  if (met && WindowOf(met) != WindowOf(uppermost->GetNode())) return false;
  uppermost->Click();
  return true;
}

// ---- ConfirmBtnComp

void ConfirmBtnComp::Start() {
  immediatelyUpgradeBtn->clicked.Add(this, [this] { Arm(true); });
}

// One of the two buttons shows at a time: pressing the first brings up the confirming one, and
// Arm(false) goes back.
void ConfirmBtnComp::Arm(bool armed) {
  immediatelyUpgradeBtn->GetNode()->SetActive(!armed);
  confirmUpgradeBtn->GetNode()->SetActive(armed);
}

}  // namespace game
