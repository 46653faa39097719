/*
 * Runs the settings window: volumes, language, screen orientation, interface animation and the
 * binding of an account. Sound and music share one path, because a Channel names the widgets and
 * AudioManager members of each, and Wire, SetVolume and ShowVolume work on either. The binding
 * pages go through ShowPage, which leaves at most one open. Values that the window loads itself
 * are set silently, so that its own change handlers do not answer them.
 */
#include "client/menu/SettingPanelView.h"

#include "client/config/CSVParser.h"
#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/config/PeopleNames.h"
#include "client/config/WorldPar.h"
#include "client/core/AudioManager.h"
#include "client/core/EventController.h"
#include "client/core/TimeUtils.h"
#include "client/localisation/LanguageManager.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"

namespace game {
namespace {

constexpr float kFull = 100;

}  // namespace

void SettingPanelView::onInit() {
  SettingPanelComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  Wire(&SettingPanelView::Sound);
  Wire(&SettingPanelView::Music);

  ListLanguages();
  pane.dropdown->changed.Add(this, [this](int index) { SetLanguage(index); });
  pane.dropdown->interactable = int(WorldPar(Par::HasLanguages)) == 1;

  bool lies = FGUI::inst()->isLandscape;
  (lies ? pane.hToggle : pane.vToggle)->SetOn(true, true);
  // A press changes both toggles, but only the one that goes on acts, and only if the screen does
  // not already lie that way. The screen is therefore turned once.
  for (Toggle* toggle : {pane.hToggle.Get(), pane.vToggle.Get()})
    toggle->changed.Add(this, [this, landscape = toggle == pane.hToggle](bool on) {
      if (on && landscape != FGUI::inst()->isLandscape) OnSceneOrientationChange(landscape);
    });
  pane.uiAnimToggle->changed.Add(this, [](bool on) { GameSettingManager::inst()->SetNeedShowUIAnim(on); });

  using Binding = GameEventType::BindingEvent;
  // The handler keeps a view of the event's name, not a copy, so only names that outlive the
  // button, such as constants, may be passed.
  auto raise = [](std::string_view event) { return [event] { Trigger(event); }; };
  pane.bindingBtn->clicked.Add(this, [this] { SetBindingPanel(); });
  pane.googleBtn->clicked.Add(this, raise(GameEventType::LOGIN_SDK));
  pane.okBtn->clicked.Add(this, raise(Binding::BINDINGACCOUNT));
  pane.changeAccountBtn->clicked.Add(this, [] {
    Trigger(Binding::CHANGEACCOUNTRLOGIN);
    FGUI::inst()->showGlobalMask(5);
  });
  // Each way out of a page ends in updateBindingState, which closes all pages and draws the state
  // anew.
  for (Button* button : {pane.closeSelectUIBtn.Get(), pane.closeBindingUIBtn.Get(),
                         pane.closeChangeUIBtn.Get(), pane.cancelBtn.Get(), pane.cancelChangeBtn.Get()})
    button->clicked.Add(this, [this] { updateBindingState(); });
  // These end with the layout, which may be made again.
  EventController::inst()->AddListener(
      Binding::UPDATEPLATFORMQUERY, contentPane,
      [this](const std::shared_ptr<UserData>& other) { updateBindingQuery(other); });
  EventController::inst()->AddListener(Binding::UPDATEBINGSTATE, contentPane,
                                       [this] { updateBindingState(); });
}

// What is saved is shown, and not saved anew.
void SettingPanelView::onShown() {
  for (const Channel& channel : {Sound(), Music()}) {
    // AudioManager counts from 0 to 1 and the slider to 100, so 0.35 is shown as 35.
    float volume = AudioManager::inst()->*channel.volume;
    channel.slider->SetValue(volume * kFull, true);
    channel.toggle->SetOn(volume > 0, true);
    ShowVolume(channel);
  }
  auto language = std::ranges::find(languages_, LanguageConfigManager::inst()->curType);
  // The dropdown works with positions in languages_, not with language types. A current language
  // that is not listed leaves the selection alone.
  if (language != languages_.end()) contentPane->dropdown->SetValue(int(language - languages_.begin()), true);
  contentPane->uiAnimToggle->SetOn(GameSettingManager::inst()->needShowUIAnim(), true);
  updateBindingState();
}

// ---- Sound

SettingPanelView::Channel SettingPanelView::Sound() {
  SettingPanelComp& pane = *contentPane;
  return {pane.soundEffectSlider,    pane.soundEffectTog,        pane.soundEffectText,
          pane.norSoundEffectImgObj, pane.muteSoundEffectImgObj, &AudioManager::SetSoundVolume,
          &AudioManager::SoundMute,  &AudioManager::soundVolume};
}

SettingPanelView::Channel SettingPanelView::Music() {
  SettingPanelComp& pane = *contentPane;
  return {pane.musicEffectSlider,    pane.musicEffectTog,        pane.musicEffectText,
          pane.norMusicEffectImgObj, pane.muteMusicEffectImgObj, &AudioManager::SetMusicVolume,
          &AudioManager::StopMusic,  &AudioManager::musicVolume};
}

// Takes the getter rather than a finished Channel, so the slider's handler asks for the widgets
// anew at each change.
void SettingPanelView::Wire(Channel (SettingPanelView::*channel)()) {
  Channel wired = (this->*channel)();
  wired.slider->maximum = kFull;
  GUIHelper::SetUIGray(wired.mute, true);
  wired.slider->changed.Add(this, [=, this](float value) { SetVolume((this->*channel)(), value / kFull); });
  // The slider follows, and with it the volume.
  wired.toggle->changed.Add(this, [=](bool on) { wired.slider->SetValue(on ? kFull : 0); });
}

void SettingPanelView::SetVolume(const Channel& channel, float value) {
  AudioManager* audio = AudioManager::inst();
  (audio->*channel.setMuted)(value == 0);
  (audio->*channel.setVolume)(value);
  // Set silently, or the toggle's own handler would answer: dragging the slider from 0 to 5
  // switches the toggle on, and that would throw the slider to 100.
  channel.toggle->SetOn(value > 0, true);
  ShowVolume(channel);
}

void SettingPanelView::ShowVolume(const Channel& channel) {
  // The value is read back from AudioManager, so SetVolume has to store it before calling this.
  float value = AudioManager::inst()->*channel.volume;
  channel.normal->SetActive(value > 0);
  channel.mute->SetActive(value <= 0);
  // A part of a percent does not count, but for what a float lacks of a whole one.
  double percent = std::floor(value * kFull + 0.01);
  // A product of 28.995 is shown as 29 and one of 28.5 as 28. A volume above 0 but below one
  // percent reads as 0 percent, not as off.
  channel.text->text = LocalText("（{0}）", {value > 0 ? Percent(percent) : LocalText("关闭")});
}

// ---- Language and screen

// Those that the game has texts in.
void SettingPanelView::ListLanguages() {
  Dropdown& list = *contentPane->dropdown;
  // The position of a name in the layout is taken as its LanguageType, so the names must stand in
  // that order. languages_ and the options grow together: if the second of three has no table,
  // index 1 afterwards means type 2.
  std::vector<std::string> names = std::move(list.options);
  list.options.clear();
  languages_.clear();
  for (size_t i = 0; i < names.size(); ++i) {
    if (!CSVParser::GetCSV(LanguageConfigManager::TableOf(LanguageType(i), 1))) continue;
    languages_.push_back(LanguageType(i));
    list.options.push_back(names[i]);
  }
}

void SettingPanelView::SetLanguage(int index) {
  // The cast turns a negative index into a huge number, so one comparison guards both ends.
  if (size_t(index) >= languages_.size()) return;
  LanguageManager::inst()->LanguageState(languages_[index]);
  // These texts are put together in code, so they are written again in the new language.
  ShowVolume(Sound());
  ShowVolume(Music());
  updateBindingState();
}

void SettingPanelView::MgrTurn(const std::function<void(uiWindow*)>& fill) {
  if (!contentPane) return PopupView::MgrTurn(fill);
  // Or the layout that comes would be told to choose the old side again.
  (FGUI::inst()->isLandscape ? contentPane->hToggle : contentPane->vToggle)->SetOn(true, true);
  // Which page is open has to be read before the turn, because the layout may be made again by it.
  bool isAsking = contentPane->selectUITF->ActiveSelf(),
       isAnswered = contentPane->bindingUITF->ActiveSelf() || contentPane->changeUITF->ActiveSelf();
  PopupView::MgrTurn({});  // a page that he has closed does not open again
  if (!isShowing) return;
  if (isAsking) ShowPage(contentPane->selectUITF);
  // The last answer is kept in boundTo_, so the page can be filled again without another query.
  if (isAnswered) updateBindingQuery(boundTo_);
}

void SettingPanelView::OnSceneOrientationChange(bool landscape) {
  FGUI::inst()->setScreenOrientation(landscape);
}

// ---- Binding

void SettingPanelView::ShowPage(Node* page) {
  // A null page closes all three and the background with them.
  SettingPanelComp& pane = *contentPane;
  pane.bindingPanelBG->SetActive(page != nullptr);
  for (Node* one : {pane.selectUITF.Get(), pane.bindingUITF.Get(), pane.changeUITF.Get()}) {
    one->SetActive(one == page);
    // The animation starts only after the page is active, and only on the page that opens.
    if (auto* animator = one == page ? one->Get<Animator>() : nullptr) animator->CrossFade("show", 0);
  }
}

void SettingPanelView::updateBindingState() {
  AccountDataProxy* account = AccountDataProxy::inst();
  // bindingClaimState means that the reward still waits. A bound account therefore counts as
  // rewarded only once the flag is off, and the award panel stays visible until then.
  bool isBound = account->currbindingType != EBindingType::None,
       isRewarded = isBound && !account->bindingClaimState;
  ShowPage(nullptr);
  contentPane->bindingAwardPanel->SetActive(!isRewarded);
  contentPane->bindingBtnText->text = LocalText(!isBound ? "未连接" : isRewarded ? "已连接" : "领取奖励");
  contentPane->bindingAwardCountText->text = ToText(WorldPar(Par::BindingGems));
}

void SettingPanelView::SetBindingPanel() {
  AccountDataProxy* account = AccountDataProxy::inst();
  // Follows the three states of the button's text: unbound opens the choice of platform, a waiting
  // reward is claimed, and once it has been claimed a press does nothing.
  if (account->currbindingType == EBindingType::None) return ShowPage(contentPane->selectUITF);
  if (account->bindingClaimState) Trigger(GameEventType::BindingEvent::GETBINDINGAWARD);
}

// The platform's account is free, or it belongs to another player's account.
void SettingPanelView::updateBindingQuery(const std::shared_ptr<UserData>& other) {
  // Kept before the window is tested for showing, since MgrTurn reads it to open the same page
  // again.
  boundTo_ = other;
  if (!isShowing) return;
  SettingPanelComp& pane = *contentPane;
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  std::string name = player.playerName(), level = ToText(player.level);
  std::string platform = AccountDataProxy::inst()->platformUseName;
  ShowPage(other ? pane.changeUITF : pane.bindingUITF);
  (other ? pane.currNiceNameText : pane.playerName)->text = name;
  (other ? pane.currLevelText : pane.playerLv)->text = level;
  (other ? pane.platformName2 : pane.platformName)->text = platform;
  // A free account has no other player to show, so only the page for a change goes on to fill the
  // remote side.
  if (!other) return;
  pane.remoteNiceNameText->text = NameOf("", other->nickName);
  pane.remoteLevelText->text = ToText(other->level);
}

}  // namespace game
