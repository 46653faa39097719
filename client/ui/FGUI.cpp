/*
 * Runs the one object that lies around all windows: touch masks, loading panel, login title,
 * health plates, fades between scenes, orientation and resolution. The first call of inst() builds
 * its layout; Awake then registers it and connects it to the platform, to touches and to the
 * loading code. From there Update watches for a turned screen and LateUpdate for a low frame rate.
 * Waits that can be replaced are kept as tweens in members and killed first, so that an old one
 * cannot end a newer state.
 */
#include "client/ui/FGUI.h"

#include "client/config/GameFacts.h"
#include "client/config/MediaConfig.h"
#include "client/config/SaveManager.h"
#include "client/config/WorldPar.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EffectManager.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/LoadingScreen.h"
#include "client/core/Logger.h"
#include "client/core/SceneParts.h"
#include "client/core/StaticConstants.h"
#include "client/core/Tips.h"
#include "client/core/TouchInputEvent.h"
#include "client/localisation/LanguageManager.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/GameMsgTipSystem.h"
#include "client/ui/GUIManager.h"
#include "client/ui/LoadingView.h"
#include "client/ui/PrefabTipUI.h"
#include "client/ui/UIAnimatorManger.h"
#include "engine/app/App.h"
#include "engine/assets/Content.h"
#include "engine/base/Clock.h"
#include "engine/base/Settings.h"
#include "engine/render/Camera.h"
#include "engine/ui/CanvasScaler.h"

namespace game {
namespace {

constexpr const char* kOrientation = "screenorientation";
constexpr const char* kTitle = "loginBgVer";
constexpr int kFirstTitle = 4;

Ref<FGUI> gInstance;

bool ScreenLies() { return ScreenSize().x > ScreenSize().y; }

void Show(Node* node, bool shown) {
  if (node) node->SetActive(shown);
}

}  // namespace

FGUI* FGUI::inst() {
  // Building the layout must run Awake, which sets gInstance; otherwise the return below would
  // give null.
  if (!gInstance) BuildLayout("FGUI", UiRoot());
  return gInstance;
}

void FGUI::Awake() {
  gInstance = this;
  ApplyHotfix(InfoOf<FGUI>());
  RoleDataProxy::inst()->heroGraphicCacheParent = heroGraphicCacheParent;
  sdkLoginBtn->clicked.Add(this, [] {
    if (PlatformManager* platform = PlatformManager::inst()) platform->LoginSdk();
  });
  btn_repair->clicked.Add(this, [this] { AskForRepair(); });
  GetNode()->GetOrAdd<UIAnimatorManger>();
  PlatformManager::onLogin.Add(this, [this](bool isDone) { Show(sdkLoginBtn->GetNode(), !isDone); });
  PlatformManager::onAskPrivacy.Add(this, [this] { privacyPanel->showPrivacyPanel(); });
  PlatformManager::onTill.Add(this, [this](PlatformManager::Till till) { WaitForTill(till); });
  isLandscape = ScreenLies();
  // The inset at the top counts for at most 50, however large the device reports it.
  bangsize = std::min(App::SafeArea().y, 50.0f);
  Logger::Debug("Screen   w:", ScreenSize().x);
  TouchInputEvent::onRelease.Add(this, [this](Vec2 place) { onMouseClick(place); });
  loadingScreen = {
      .say = Bind(this, [this](const std::string& text) { updateProgressText(text); }),
      .advance = Bind(this, [this](const std::string& text, float share,
                                   float seconds) { updateProglressBar(text, share, seconds); }),
      .showBadNetwork = Bind(this, [this](bool shown, float seconds) { setWifiObj(shown, seconds); }),
      .showTitle = Bind(this, [this] { RefreshLoginBG(); })};
  // The function is stored outside this object and may be asked without one; the answer is then
  // portrait.
  gameFacts.isLandscape = [] { return gInstance && gInstance->isLandscape; };
  // An update may have brought another look: the login shows it.
  Content::Changed().Add(this, [this] { title_.clear(); });
}

// A window of the desktop, or a phone, may be turned at any time.
void FGUI::Update() {
  // RotateScreen stores the new orientation, so one turn is handled once and not in every frame.
  if (ScreenLies() != isLandscape) setScreenOrientation(ScreenLies());
}

Vec2 FGUI::GameDesignSceneSize() const {
  return isLandscape ? StaticConstants::designSceneSizeL : StaticConstants::designSceneSize;
}

void FGUI::RotateScreen(bool landscape) {
  // The platform's own button would fly across.
  if (PlatformManager* platform = PlatformManager::inst()) {
    platform->setFloatBtnVisbale(false);
    Tween::Wait(platform, 1).OnEnd(platform, [platform] { platform->setFloatBtnVisbale(true); });
  }
  isLandscape = landscape;
  SaveManager::inst()->SaveInt(kOrientation, landscape);
  // Sides are swapped only when the screen does not lie as asked: 1080 x 1920 becomes 1920 x 1080.
  // After a turn noticed by Update the size already fits and nothing is resized.
  if (landscape != ScreenLies()) App::Resize(int(ScreenSize().y), int(ScreenSize().x));
  Vec2 design = GameDesignSceneSize();
  Logger::Debug(landscape ? "Landscape" : "Portrait", "   h:", ScreenSize().y, " w:", ScreenSize().x,
                "   design:", design.x, "x", design.y);
  // Fields of battle fit themselves into the screen.
  D2DragCamera* camera = D2DragCamera::inst();
  if (camera && gameFacts.state() != kGameState::Battle) camera->OnSceneRotate();
}

void FGUI::setScreenOrientation(bool landscape) {
  RotateScreen(landscape);
  if (PlatformManager* platform = PlatformManager::inst()) platform->ScreenOrientationChange(landscape);
  // Children here mean that the title is on show; it may have a layout of its own for the new
  // orientation.
  if (startvideotf->ChildCount()) RefreshLoginBG();
  HotfixBridge::inst()->CallBackAndChangeMainView();
  // Hidden and shown again, so that the task panels are set up anew for the turned screen.
  Tell("HideUI_GuideTask");
  Tell("ShowUI_GuideTask");
  Trigger(GameEventType::MainlineTaskEvent::REALHIDEPANEL);
  Trigger(GameEventType::MainlineTaskEvent::SHOWMAINLINEUI);
}

void FGUI::SetAllUIInteractable(bool interactable) {
  uiRootTF->GetOrAdd<CanvasGroup>()->SetInteractable(interactable);
}
void FGUI::SetAllUIAlpha(float alpha) { uiRootTF->GetOrAdd<CanvasGroup>()->SetAlpha(alpha); }

// ---- How fine the world is drawn

// The longer side, in pixels.
static constexpr std::array<int, 6> kHeights{1136, 1334, 1792, 1920, 2340, 2688};
static constexpr const char* kArrow = "arrow";  // the step, from 1
static constexpr float kSlowFps = 32, kPatience = 20;

int FGUI::arrow() {
  int saved = SaveManager::inst()->GetInt(kArrow, true);
  // Saved steps count from 1, so 3 is index 2 with 1792 pixels. Anything out of range, such as 0,
  // counts as not chosen, and the size of the screen decides between index 1 and 4.
  if (saved >= 1 && saved <= int(kHeights.size())) return saved - 1;
  return std::max(ScreenSize().x, ScreenSize().y) > StaticConstants::designSceneSize.y ? 1 : 4;
}

void FGUI::SaveArrow(int step) {
  // Brought into range before the 1 is added: step 9 becomes index 5 and is saved as 6.
  SaveManager::inst()->SaveInt(kArrow, std::clamp(step, 0, int(kHeights.size()) - 1) + 1, true);
}

void FGUI::LateUpdate() {
  if (closecheckFPS) return;
  // Another player may have logged in. Before it was ever slow, all is drawn.
  int step = arrow();
  bool isChosen = SaveManager::inst()->HasKey(kArrow, true);
  App::SetResolution(isChosen ? kHeights[size_t(step)] : 0);
  // Index 4 gives quality 2, the same as for a player without a saved step; each step down takes
  // one away.
  App::SetQuality(isChosen ? step - 2 : 2);
  ShowFPS* meter = ShowFPS::inst();
  // At the coarsest step, or without a meter, there is nothing left to do, and the flag ends later
  // calls in the first line.
  closecheckFPS = step == 0 || !meter;
  if (meter) meter->SetEnabled(step > 0);  // it cannot become coarser
  // `closecheckFPS` is tested first because it also covers a missing meter. One frame at 32 or
  // more sets the count back, so only an unbroken slow stretch adds up.
  if (closecheckFPS || meter->fps >= kSlowFps) {
    checkTimes = 0;
    return;
  }
  // Elsewhere the count pauses and is not cleared: 15 slow seconds in the shop still count when
  // the player comes back to it slow.
  if (gameFacts.state() != kGameState::Shop) return;
  checkTimes += Clock::RealDelta();
  if (checkTimes <= kPatience) return;
  // Cleared before the change, so that the new step gets its own 20 seconds to prove itself.
  checkTimes = 0;
  subResolution();
  if (D2DragCamera* camera = D2DragCamera::inst()) {
    camera->SetVolumeBloomActive(false, false);
    camera->beForcedFalse = true;
  }
}

// ---- Plates

Node* FGUI::CreatePlate(const std::string& layout, Node* target) {
  // Without a target no plate is built, and callers get null.
  Node* plate = target ? BuildLayout(layout, cityHudCanvas) : nullptr;
  if (plate) plate->GetOrAdd<Follow2DTarget>()->target = target;
  return plate;
}

Node* FGUI::CreaterHealthTip(int key, Node* target) {
  Node* plate = CreatePlate("combat/HealthTip", target);
  // Plates may have been destroyed together with what they hung on. Their empty entries are
  // dropped here, even when no new plate comes about.
  std::erase_if(bloodsHUDList, [](auto& one) { return !one.second; });
  if (!plate) return nullptr;
  plate->SetParent(hudPlanel, false);
  bloodsHUDList.emplace_back(key, plate);
  return plate;
}

void FGUI::DestroyHealthTip(int key) {
  // Keys are not checked for duplicates when added; of several plates with one key, the oldest
  // goes first.
  auto found = std::ranges::find(bloodsHUDList, key, [](auto& one) { return one.first; });
  if (found == bloodsHUDList.end()) return;
  // The entry can outlive its plate, so the plate may already be gone.
  if (found->second) found->second->Destroy();
  bloodsHUDList.erase(found);
}

// ---- Fingers

void FGUI::showGlobalMask(float selftime) {
  setGlobalMaskActice(true);
  mask_ = Tween::Wait(globalMask, selftime).OnEnd([this] { globalMask->touchable = false; });
}

void FGUI::setGlobalMaskActice(bool active) {
  // Without this, the end of an earlier showGlobalMask would free the screen in the middle of a
  // later block. Two calls of one second, half a second apart, block until 1.5 seconds after the
  // first.
  mask_.Kill();
  globalMask->touchable = active;
}

void FGUI::onMouseClick(Vec2 mousepos) {
  constexpr int kTapEffect = 3010;
  ShowEffect(kTapEffect, Vec3(mousepos));
}

void FGUI::ShowEffect(int vfxID, const Vec3& place) {
  EffectManager::inst()->Spawn(vfxID, {}, Bind(this, [this, place](GameEffect* effect) {
                                 Node* node = effect->GetNode();
                                 node->SetParent(vfxPlanel, false);
                                 node->SetLayer(kUiLayer, true);
                                 // Set after the parent, since a place in the world would not
                                 // survive a later change of parent that keeps local values.
                                 node->SetWorldPosition(place);
                                 node->SetActive(true);
                               }));
}

void FGUI::ShowGolbalAwaitMask() {
  setGlobalMaskActice(true);
  Show(golbalAwaitMask, true);
}

void FGUI::HideGolbalAwaitMask() {
  // Also drops the callback of a running TimerHideGolbalAwaitMask, so an order that was settled in
  // time brings no late message about a lost one.
  waiting_.Kill();
  setGlobalMaskActice(false);
  Show(golbalAwaitMask, false);
}

void FGUI::TimerHideGolbalAwaitMask(float delay, const std::function<void()>& callback) {
  waiting_.Kill();
  waiting_ = Tween::Wait(golbalAwaitMask, delay).OnEnd([this, callback] {
    HideGolbalAwaitMask();
    if (callback) callback();
  });
}

void FGUI::WaitForTill(PlatformManager::Till till) {
  // While the player pays there is no time limit; only the states after it end the mask.
  if (till == PlatformManager::Till::kPaying) return ShowGolbalAwaitMask();
  if (till == PlatformManager::Till::kClosed) return HideGolbalAwaitMask();
  // Until the game server has confirmed the order.
  TimerHideGolbalAwaitMask(WorldPar(Par::TillPatience, 15),
                           [] { ShowRefusal("充值订单好像丢了，请联系客服！"); });
}

// ---- Loading

void FGUI::showLoading() {
  Show(loadingPanle, true);
  Show(progressSlider->GetNode(), false);
  updateProgressText("");
}

void FGUI::hideLoading() {
  // Run first for its side effects: it hides the bar and empties the text, so that the next
  // loading does not begin with old progress.
  showLoading();
  Show(loadingPanle, false);
}

void FGUI::updateProgressText(const std::string& str) { proglressText->text = str; }

void FGUI::updateProglressBar(const std::string& str, float proglress, float dur) {
  updateProgressText(str);
  Show(progressSlider->GetNode(), true);
  // An older tween would go on pulling the bar to its own goal. The new one starts from the value
  // the bar has reached.
  Tween::Kill(progressSlider);
  if (dur <= 0) return progressSlider->SetValue(proglress);
  Tween::Value(progressSlider, progressSlider->Value(), proglress, dur,
               [this](float value) { progressSlider->SetValue(value); });
}

void FGUI::showGameTips(bool show, bool gotoShop) {
  std::string tip = show ? GameTipsConfigManager::inst()->GetRandemTipsStr() : "";
  // When there is no tip to show, the panel is left as it is.
  if (!tip.empty()) gameLoadingTips->Show(tip, gotoShop);
  if (!show) Show(gameLoadingTips->GetNode(), false);
}

void FGUI::AskForRepair() {
  GUIManager::OpenView<MsgBoxUIView>([this](MsgBoxUIView* question) {
    question->setMsgTextWithCancleBtn("是否重新加载游戏客户端？", "确定", "取消");
    question->okBtnOnclick = [this] {
      hideLoading();
      onRepair.Fire();
      // The message waits a second, which gives the listeners of onRepair time to work before the
      // player is told to close the game.
      Tween::Wait(this, 1).OnEnd([] {
        GUIManager::OpenView<MsgBoxUIView>([](MsgBoxUIView* box) {
          box->setMsgText(LocalText("客户端加载异常，已经重新修复客户端，请关闭游戏后再开启游戏！"),
                          "关闭游戏");
          box->okBtnOnclick = [] { PlatformManager::inst()->ExitApp(); };
        });
      });
    };
  });
}

void FGUI::SetPainBtnActive(bool isActive) { Show(btn_repair->GetNode(), isActive); }

void FGUI::setWifiObj(bool isShow, float showTime) {
  Tween::Kill(wifiImg);
  Show(wifiImg->GetNode(), isShow);
  // A blink that was killed can leave any alpha behind; each start, and each hiding, sets it back
  // to full.
  wifiImg->color.a = 1;
  if (isShow) Tween::Fade(wifiImg, 0, showTime).Loops(-1, true);
}

void FGUI::SetLoginBGVisible(bool visible) {
  if (visible) return RefreshLoginBG();
  startvideotf->DestroyChildren();
  // Forgetting the name matters: SetLoginInfo would otherwise take the removed title for one still
  // on show and build nothing.
  title_.clear();
}

// The device knows from the last login which title there is, before it has any tables.
void FGUI::RefreshLoginBG() {
  int title = DeviceSettings().GetInt(kTitle, kFirstTitle);
  // Only the login state asks the tables, with the device's number as the fallback; the result is
  // saved for the next start.
  if (gameFacts.state() == kGameState::Login) title = int(WorldPar(Par::Title, float(title)));
  DeviceSettings().SetInt(kTitle, title);
  SetLoginInfo();
}

void FGUI::SetLoginInfo() {
  // Takes the special layout if it exists, else the usual one, and in landscape its "L" form if
  // there is one: title 5 tries "title_5", then "title", and may end as "title_5L".
  auto find = [this](const std::string& special, const std::string& usual) {
    std::string layout = HasLayout(special) ? special : usual;
    return isLandscape && HasLayout(layout + "L") ? layout + "L" : layout;
  };
  std::string picture = find(Concat("title_", DeviceSettings().GetInt(kTitle, kFirstTitle)), "title");
  std::string name = find("title_name_" + LanguageManager::inst()->GetLanguageStr(), "title_name");
  // Both names together identify what is built. If neither changed, the title stays and its
  // layouts do not start afresh.
  if (std::exchange(title_, picture + name) == picture + name) return;
  startvideotf->DestroyChildren();
  BuildLayout(picture, startvideotf);
  if (HasLayout(name)) BuildLayout(name, startvideotf);
}

// ---- From one scene to the next

void FGUI::Fade(float from, float to, float time, Ease ease, const std::function<void()>& done) {
  Show(img_blackMask->GetNode(), true);
  img_blackMask->color.a = from;
  Tween::Kill(img_blackMask);
  Tween::Fade(img_blackMask, to, time).Ease(ease).OnEnd([this, to, done] {
    // A mask that ended clear is switched off, one that ended dark stays. This comes before
    // `done`, which may start the next fade.
    Show(img_blackMask->GetNode(), to > 0);
    if (done) done();
  });
}

void FGUI::SetBlackMaskFade(float fade, float time, const std::function<void()>& callback) {
  if (time > 0) return Fade(0, 1, time, Ease::kInQuart, callback);
  Tween::Kill(img_blackMask);
  img_blackMask->color.a = fade;
  Show(img_blackMask->GetNode(), fade > 0);
  if (callback) callback();
}

void FGUI::BlackMaskAnimation(const std::function<void()>& to1Callback,
                              const std::function<void()>& endCallback, float to1Time, float to0Time) {
  // Runs while the screen is black, so `to1Callback` can change the scene unseen. It copies both
  // callbacks because it may run long after this function has returned.
  auto back = [=, this] {
    if (to1Callback) to1Callback();
    Fade(1, 0, to0Time, Ease::kInQuart, endCallback);
  };
  // Without a time for darkening, the way back starts at once from full black.
  to1Time > 0 ? Fade(0, 1, to1Time, Ease::kOutQuad, back) : back();
}

void FGUI::StartExcessAnimation(bool forward, bool, const std::function<void()>& callback) {
  constexpr float kSpeed = 2;
  if (forward) Logger::Debug(std::string(97, '*'));
  if (D2DragCamera* camera = D2DragCamera::inst(); camera && camera->CameraChangeSceneAnim(forward))
    showGlobalMask(1);
  Show(sceneExcess->GetNode(), true);
  sceneExcess->speed = kSpeed;
  UIAnimatorManger::inst()->SetAnimatorValue(sceneExcess, "open", !forward)->OnComplete = [this, forward,
                                                                                           callback] {
    // Going forward, the cover stays on at the end; the call with `forward` false opens it and
    // then removes it.
    if (!forward) Show(sceneExcess->GetNode(), false);
    if (callback) callback();
  };
}

void FGUI::SetLoopJumpLoadingAnim(bool onOff) {
  dots_.Kill();
  Show(obj_loopJumpAnim, onOff);
  if (!onOff) return;
  std::string text = LocalText("正在进入商店中");
  tx_loopJumpBottom->text = text;
  dots_ = Tween::Wait(obj_loopJumpAnim, 0.35f).Loops(-1).OnLoop([this, text] {
    // Shows one, two, three dots and then one again. `dot_` is a member and is not reset, so a
    // restarted animation goes on with the next count.
    tx_loopJumpBottom->text = text + std::string(dot_ + 1, '.');
    dot_ = (dot_ + 1) % 3;
  });
}

}  // namespace game
