/*
 * Drives the bubble of an upgrade from a countdown to its finished state. setTime fixes the end on
 * the server's clock and starts a timer that calls refreshContent, which redraws the bar and the
 * text until nothing remains and then hands over to setFinished. The flag `completed` decides what
 * a tap does and whether the help button may show; checkAidBtn is run again whenever union data
 * changes.
 */
#include "client/shop/UpgradeAttacher.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/InputEventListener.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/localisation/LanguageManager.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/shop/OwnShopSystem.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/ShopperDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Sounds.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Collider.h"

namespace game {

using Design = GameEventType::ShopDesignEvent;

void UpgradeAttacher::Start() {
  GetNode()->GetOrAdd<InputEventListener>()->OnClick = [this](Vec2) { OnPointerClick(); };
  if (askAidListener)
    askAidListener->GetOrAdd<InputEventListener>()->OnClick = [this](Vec2) { onAskAidBtnClick(); };
  // It comes back when nobody has heard him.
  EventController::inst()->AddListener(GameEventType::UnionEvent::UNION_MEMBERHELPLISTREFRESH, this,
                                       [this] { checkAidBtn(); });
  User().onUnion.Add(this, [this] { checkAidBtn(); });
  LanguageManager::inst()->ChangeLangeuageEvent.Add(this, [this] {
    if (completed && txt_time) txt_time->text = LocalText("完成");
  });
}

// It would shine through between the buttons of a deal.
void UpgradeAttacher::Update() {
  if (Node* bubble = GetNode()->Child(0)) bubble->SetActive(!ShopperDataProxy::inst()->isDealing);
}

// `completed` has to be cleared first, because refreshContent returns at once while it is set.
// With no time left, refreshContent finishes the bubble right here, and then no timer is started.
void UpgradeAttacher::setTime(double totalTime, double remainTime) {
  completed = false;
  mRemainTime = remainTime;
  mTotalTime = std::trunc(totalTime);
  endtime = GameTimer::inst()->serverNow() + remainTime;
  refreshContent();
  clearTimer();
  ComeForward(completed);
  // Until it is over by the server's clock, which may be corrected meanwhile.
  if (!completed) timerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { refreshContent(); });
  checkAidBtn();
}

void UpgradeAttacher::refreshContent() {
  if (completed) return;
  mRemainTime = std::max(0.0, endtime - GameTimer::inst()->serverNow());
  if (mRemainTime <= 0) return setFinished();
  // With 100 seconds in total and 25 left the bar stands at 0.75. The lower bound of 1 keeps a
  // total of zero from dividing by zero.
  refreshProgressBar(float(1 - mRemainTime / std::max(mTotalTime, 1.0)));
  if (txt_time) txt_time->text = TimeUtils::timeSpanShort(int(mRemainTime));
}

void UpgradeAttacher::refreshProgressBar(float v) {
  if (pb_content) pb_content->fill = std::clamp(v, 0.0f, 1.0f);
}

// May be called repeatedly: the looks are set each time, but the animation and the event follow
// only when a countdown was running. A new bubble starts as completed, so calling this without
// setTime shows the end quietly.
void UpgradeAttacher::setFinished() {
  bool wasRunning = !completed;
  completed = true;
  clearTimer();
  if (txt_time) txt_time->text = LocalText("完成");
  refreshProgressBar(1);
  if (askAidListener) askAidListener->SetActive(fakeCheck);
  ComeForward(true);
  if (!wasRunning) return;
  FinishedAnim();
  Tell("EventSystem_AddEvent", "Design_Levelup_Event", "", 1, 5);
}

// What can be taken hides behind nothing, and no customer before it takes the tap.
void UpgradeAttacher::ComeForward(bool isDone) {
  constexpr int kAbovePeople = 3000000;
  if (isDone) setSortingLayer("Actors_PickUp");
  GetNode()->GetOrAdd<Collider>()->order = isDone ? kAbovePeople : 0;
}

void UpgradeAttacher::FinishedAnim() {
  Node* bubble = GetNode()->Child(0);
  if (!bubble) return;
  Tween::Scale(bubble, 0.7f, 0.3f).OnEnd(bubble, [bubble] {
    Tween::Scale(bubble, 1, 0.3f).Ease(Ease::kOutBack);
  });
}

void UpgradeAttacher::clearTimer() {
  // The id is zeroed as it is handed over, so a later call does not remove the same timer twice.
  // The timer service is checked because OnDestroy comes here too.
  if (GameTimer* timer = GameTimer::inst()) timer->RemoveTimer(std::exchange(timerId, 0));
}

void UpgradeAttacher::checkAidBtn() {
  if (!askAidListener) return;
  bool hasAsked = (type == kExtension ? User().helpShopExtenFlag : User().helpFurnitureFlag) != 0;
  bool inUnion = !gameFacts.unionId().empty();
  // The tutorial's flag overrides the other conditions. Otherwise the player must be in a union,
  // must not have asked yet for this kind of upgrade, and the upgrade must still be running.
  askAidListener->SetActive(fakeCheck || (inUnion && !hasAsked && !completed));
}

void UpgradeAttacher::setTriggerAidBtn() {
  fakeCheck = true;
  checkAidBtn();
}

void UpgradeAttacher::setSortingOrder(int order, bool isExtension) {
  GetNode()->GetOrAdd<Canvas>()->SetOrder(order);
  if (isExtension) setSortingLayer("Actors_PickUp");
}

void UpgradeAttacher::setSortingLayer(const std::string& sortingLayerName) {
  GetNode()->GetOrAdd<Canvas>()->SetLayer(sortingLayerName);
}

// Four outcomes: an extension is either completed or opens its panel, and furniture either reports
// its end or opens the window for the running upgrade. That window needs the item's record, so
// without one the tap does nothing.
void UpgradeAttacher::OnPointerClick() {
  IndoorMap* map = IndoorMap::inst();
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (!map || !design || !map->CanChangeSelectEntity()) return;
  auto* events = EventController::inst();
  if (type == kExtension)
    return completed ? OwnShopSystem::inst()->shopUpgradeFinish()
                     : events->TriggerEvent(GameEventType::SHOWUI_EXTENDINGPANEL);
  if (!completed) {
    if (auto item = ShopDataProxy::inst()->GetFuriture(FUid))
      events->TriggerEvent(GameEventType::SHOWUI_SHELFUPGRADINGUI, item);
    return;
  }
  if (Furniture* furniture = map->GetFunitures(FUid)) furniture->SelectInsteadOfOther();
  events->TriggerEvent(Design::Furniture_Upgrading_Finish, FUid);
}

void UpgradeAttacher::onAskAidBtnClick() {
  constexpr int kAskSound = 24, kExtensionHelp = 99999;
  IndoorMap* map = IndoorMap::inst();
  if (!map || !map->CanChangeSelectEntity()) return;
  PlaySound(kClickSound);
  PlaySound(kAskSound);
  askAidListener->SetActive(false);
  // The tutorial's tap uses up its flag and is reported to the guide only; no request goes to the
  // union.
  if (std::exchange(fakeCheck, false)) return Tell("Request_GuideTriggerFurnUpgrade");
  // An extension has no furniture uid, so a fixed number takes its place in the request.
  Trigger(GameEventType::UnionEvent::UNION_REQUEST_SETHELP, type == kExtension ? kExtensionHelp : FUid);
  ShowTip("您向联盟请求了帮助");
}

}  // namespace game
