/*
 * Slides the shop's bottom bar in and out of view and starts the choice of design mode from its
 * button. The flag isShowin says whether the bar belongs in view: onShown derives it from the
 * design state, DoShowAnimation slides the bar in only when it is set, and shiftOut and shiftIn
 * flip it.
 */
#include "client/ui/MenuUIView.h"

#include "client/core/EventController.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/tasks/GuideDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/GameSettingManager.h"
#include "engine/animation/Tween.h"

namespace game {

static constexpr float kOut = -500;

// While the tutorial runs, only the steps that may use a button let it through.
static bool GuideAllows(const std::string& button) {
  const GuideInfo& guide = GuideDataProxy::inst()->CurInfo();
  if (guide.isAllOver) return true;
  const GuideConfigData* step = guide.m_curCfg;
  // Without a current step nothing passes. Otherwise a matching name or one of the listed guide
  // types is enough: a step of type 10 lets the button through whatever its btn_name is.
  return step && (step->btn_name == button ||
                  std::ranges::count(std::initializer_list<int>{3, 10, 11, 24}, step->guide_type));
}

void MenuUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::all;
  windowAnimTime = 0.6f;
  DoTweenUtil::ButtonClickTween(contentPane->btn_design, [] {
    if (!GuideAllows("设计按钮")) return;
    if (auto* design = IndoorMapEditSys::inst()) design->isClickFunriture = false;
    Trigger(GameEventType::ShopDesignEvent::EDITMODE_CHANGE, DesignMode::modeSelection,
            IndoorMap::tempItemUid);
  });
}

// It waits outside while the shop is designed, also when the screen turns.
void MenuUIView::onShown() {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  isShowin = !design || !design->isDesigning();
  Box& bottom = *contentPane->bottomAniTf->GetBox();
  // Set at once, without a slide: y is 0 in view and -500 outside.
  bottom.SetPosition({bottom.Position().x, isShowin ? 0 : kOut});
}

void MenuUIView::DoShowAnimation() {
  ViewBase::DoShowAnimation();
  if (isShowin) showSystemBtn();
}

void MenuUIView::DoHideAnimation() {
  ViewBase::DoHideAnimation();
  hideSystemBtn();
}

void MenuUIView::shiftOut() {
  // The exchange yields the old value, so a second call in a row starts no new slide.
  if (std::exchange(isShowin, false)) hideSystemBtn();
}

void MenuUIView::shiftIn() {
  if (!std::exchange(isShowin, true)) showSystemBtn();
}

void MenuUIView::showSystemBtn() {
  float seconds = GameSettingManager::inst()->needShowUIAnim() ? 0.3f : 0;
  // Ends a slide that is still running, which would otherwise move the same box towards another
  // place.
  Tween::Kill(contentPane->bottomAniTf);
  Tween::MoveBox(contentPane->bottomAniTf, {kKeep, 0}, seconds).From(Vec2{kKeep, kOut}).Ease(Ease::kOutBack);
}

void MenuUIView::hideSystemBtn() {
  if (!contentPane) return;
  float seconds = GameSettingManager::inst()->needShowUIAnim() ? 0.1f : 0;
  Tween::Kill(contentPane->bottomAniTf);
  Tween::MoveBox(contentPane->bottomAniTf, {kKeep, kOut}, seconds);
}

}  // namespace game
