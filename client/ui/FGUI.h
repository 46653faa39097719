#pragma once
#include "client/platform/PlatformManager.h"
#include "client/ui/Follow2DTarget.h"
#include "client/ui/PrefabTipUI.h"
#include "client/ui/PrivacyPanel.h"
#include "engine/animation/Tween.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

class GameLoadingTips;

// The root of all windows, with what lies above them: the mask that keeps fingers off, loading bar, curtain. Its
// widgets stand in the layout "FGUI".
class FGUI : public Holder {
  SCRIPTED
 public:
  // Made at the first call; outlives the scenes.
  static FGUI* inst();

  Ref<Node> uiRootTF, uiHideRootTF;
  Ref<Node> heroGraphicCacheParent;  // figures that no window shows just now
  // Below the windows: plates of the city, health bars, effects.
  Ref<Node> cityHudCanvas, hudPlanel, vfxPlanel;
  Ref<Image> globalMask, img_blackMask, wifiImg;
  Ref<Node> golbalAwaitMask, loadingPanle, obj_loopJumpAnim;
  Ref<Slider> progressSlider;
  Ref<Text> proglressText, tx_loopJumpBottom;
  Ref<Node> startvideotf;
  Ref<AudioSource> videoMusic;  // from the first picture until the gate has answered
  Ref<Button> sdkLoginBtn, btn_repair;
  Ref<Animator> sceneExcess;  // its shutters
  Ref<GameLoadingTips> gameLoadingTips;
  Ref<PrefabTipUI> msgtipUI;
  Ref<PrivacyPanel> privacyPanel;

  bool isLandscape = false;
  // What the device takes of the lower edge, in pixels, at most 50. For scripts.
  float bangsize = 0;

  // ---- The screen
  virtual Vec2 GameDesignSceneSize() const;
  // Turns everything at once; windows with a layout of their own for that side load it anew.
  virtual void RotateScreen(bool landscape);
  // The same as the player's choice: the open windows follow.
  virtual void setScreenOrientation(bool landscape);
  virtual void SetAllUIInteractable(bool interactable);
  virtual void SetAllUIAlpha(float alpha);

  // ---- How fine the world is drawn: in one of six steps, which each account keeps
  // Scripts set it to false; from then on a shop that is drawn too slowly for long becomes coarser.
  bool closecheckFPS = true;
  virtual int arrow();
  virtual void AddResolution() { SaveArrow(arrow() + 1); }
  virtual void subResolution() { SaveArrow(arrow() - 1); }

  // ---- Plates over something of the world, which end with it. They lie below the windows
  virtual Node* CreaterHousePlane(Node* target) { return CreatePlate("city/HousePlate", target); }
  virtual Node* CreateWorkerRecruitHUD(Node* target) { return CreatePlate("city/WorkerBubble", target); }
  virtual Node* CreateBuildingUnLockHUD(Node* target) { return CreatePlate("city/ScienceBubble", target); }
  virtual Node* CreateUnionAidHUD(Node* target) { return CreatePlate("city/AidBubble", target); }
  virtual Node* CreatRuinsHouseHUD(Node* target) { return CreatePlate("combat/RuinsHouse", target); }
  virtual Node* CreaterHealthTip(int key, Node* target);
  virtual void DestroyHealthTip(int key);

  // ---- Fingers
  // Keeps them off for so many seconds from now; a new call replaces the one before.
  virtual void showGlobalMask(float selftime);
  virtual void setGlobalMaskActice(bool active);
  // A little sparkle where the finger was.
  virtual void onMouseClick(Vec2 mousepos);
  // An effect of the table "vfx_mobile" above all windows, at a place of theirs.
  virtual void ShowEffect(int vfxID, const Vec3& place);
  // The sign that the player has to wait.
  virtual void ShowGolbalAwaitMask();
  virtual void HideGolbalAwaitMask();
  virtual void TimerHideGolbalAwaitMask(float delay, const std::function<void()>& callback);

  // ---- Loading
  virtual void showLoading();
  virtual void hideLoading();
  virtual void updateProgressText(const std::string& str);
  virtual void updateProglressBar(const std::string& str, float proglress, float dur);
  // Any tip of the table, above a picture of the shop or the city.
  virtual void showGameTips(bool show, bool gotoShop);
  // The button that loads all tables anew; it asks first.
  virtual void SetPainBtnActive(bool isActive);
  NOT_REFLECTED static inline Signal<> onRepair;  // the player wants it
  virtual void setWifiObj(bool isShow, float showTime);
  virtual void SetLoginBGVisible(bool visible);
  // The title that the server's tables name.
  virtual void RefreshLoginBG();
  // As it looks on this side of the screen, with the game's name in the player's language.
  virtual void SetLoginInfo();

  // ---- From one scene to the next
  virtual void SetBlackMaskFade(float fade, float time, const std::function<void()>& callback);
  // To black and back; without a first time it starts black.
  virtual void BlackMaskAnimation(const std::function<void()>& to1Callback,
                                  const std::function<void()>& endCallback, float to1Time, float to0Time);
  // Closes the shutters over the old scene, or opens them onto the new one.
  virtual void StartExcessAnimation(bool forward, bool toshop, const std::function<void()>& callback);
  virtual void SetLoopJumpLoadingAnim(bool onOff);

  // ---- For scripts: the icons of the top bar that rewards fly to; null while there is no bar
  virtual Node* energyTargetTf() { return uiRootTF->Find("TopPlayerInfoPanel/energyTargetTf"); }
  virtual Node* goldFlyTargetTf() { return uiRootTF->Find("TopPlayerInfoPanel/goldTargetTf"); }
  virtual Node* gemFlyTargetTf() { return uiRootTF->Find("TopPlayerInfoPanel/gemTargetTf"); }
  virtual Node* unionCoinTargetTf() { return uiRootTF->Find("TopPlayerInfoPanel/unionCoinTargetTf"); }

  void Awake() override;
  void Update() override;
  void LateUpdate() override;

 private:
  virtual void SaveArrow(int step);
  virtual Node* CreatePlate(const std::string& layout, Node* target);
  virtual void AskForRepair();
  virtual void WaitForTill(PlatformManager::Till till);
  virtual void Fade(float from, float to, float time, Ease ease, const std::function<void()>& done);

  Tween mask_, waiting_, dots_;
  int dot_ = 0;
  std::string title_;    // its layout, while it is seen
  float checkTimes = 0;  // how long it has been slow
  std::vector<std::pair<int, Ref<Node>>> bloodsHUDList;
};

// What a plate's layout holds; null without a plate.
template <class T>
T* PlateAs(Node* plate) {
  return plate ? plate->Get<T>() : nullptr;
}

}  // namespace game
