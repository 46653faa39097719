#pragma once
#include "client/config/LanguageConfig.h"
#include "client/messages/UserMessages.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Dropdown.h"

namespace game {

class AudioManager;

struct SettingPanelComp : Holder {
  Ref<Slider> soundEffectSlider, musicEffectSlider;
  Ref<Toggle> soundEffectTog, musicEffectTog;
  Ref<Text> soundEffectText, musicEffectText;
  Ref<Node> norSoundEffectImgObj, muteSoundEffectImgObj, norMusicEffectImgObj, muteMusicEffectImgObj;
  Ref<Dropdown> dropdown;
  Ref<Toggle> hToggle, vToggle, uiAnimToggle;
  Ref<Button> closeBtn;

  // ---- Binding the account to a platform's: a row, and pages above the settings
  Ref<Button> bindingBtn;
  Ref<Text> bindingBtnText, bindingAwardCountText;
  Ref<Node> bindingAwardPanel, bindingPanelBG;
  Ref<Node> selectUITF;
  Ref<Button> googleBtn, closeSelectUIBtn;
  Ref<Node> bindingUITF;
  Ref<Button> okBtn, cancelBtn, closeBindingUIBtn;
  Ref<Text> playerName, playerLv, platformName;
  Ref<Node> changeUITF;
  Ref<Button> changeAccountBtn, cancelChangeBtn, closeChangeUIBtn;
  Ref<Text> currNiceNameText, currLevelText, remoteNiceNameText, remoteLevelText, platformName2;
  Ref<Animator> uiAnimator;
};

// Sound, language, screen and account.
class SettingPanelView : public PopupView<SettingPanelComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "SettingPanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void MgrTurn(const std::function<void(uiWindow*)>& fill) override;

  // Shows how far the binding is and closes its pages.
  virtual void updateBindingState();
  // As if the player asked for it.
  virtual void SetBindingPanel();

 private:
  // What sound effects and music have alike.
  struct NOT_REFLECTED Channel {
    Slider* slider;
    Toggle* toggle;
    Text* text;
    Node *normal, *mute;
    void (AudioManager::*setVolume)(float);
    void (AudioManager::*setMuted)(bool);
    float AudioManager::*volume;
  };
  NOT_REFLECTED Channel Sound();
  NOT_REFLECTED Channel Music();
  NOT_REFLECTED void Wire(Channel (SettingPanelView::*channel)());
  NOT_REFLECTED void SetVolume(const Channel& channel, float value);
  NOT_REFLECTED void ShowVolume(const Channel& channel);

  virtual void ListLanguages();
  virtual void SetLanguage(int index);
  virtual void OnSceneOrientationChange(bool landscape);
  virtual void ShowPage(Node* page);
  virtual void updateBindingQuery(const std::shared_ptr<UserData>& other);

  std::vector<LanguageType> languages_;  // of the list
  std::shared_ptr<UserData>
      boundTo_;  // the player whom the platform's account belongs to; none when it is free
};

}  // namespace game
