/*
 * Connects the achievement store, the client's events and the windows. AddListeners ties each
 * event to a method and passes the store's signals on. Ordinary achievements go through an event
 * into banners_, from which OnUpdate opens one banner at a time; special ones and rewards of the
 * road are announced as pop-ups instead. The request methods only send, and do not wait for an
 * answer.
 */
#include "client/goals/AcheivementSystem.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/ui/PassingSign.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Rewards.h"
#include "client/ui/WindowEvents.h"

namespace game {

void AcheivementSystem::AddListeners() {
  using Events = GameEventType::AcheivementEvent;
  auto on = [this](std::string_view event, auto listener) {
    EventController::inst()->AddListener(event, this, listener);
  };
  on(Events::SHOWUI_ACHEIVEMENTUI, &AcheivementSystem::showAcheivementUI);
  on(Events::HIDEUI_ACHEIVEMENTUI, &AcheivementSystem::hideAcheivementUI);
  on(Events::ACHEIVEMENTSETDATA, &AcheivementSystem::setAcheivementData);
  on(Events::SHOWUI_ACHEIVEMENTDONEUI, &AcheivementSystem::showAcheivementDoneUI);
  on(Events::SHOWUI_ACHEIVEMENTDONESPECIALUI, &AcheivementSystem::showAcheivementSpecialDoneUI);
  on(Events::SHOWUI_MSGBOX_NEEDACHEIVEMENT, &AcheivementSystem::showMsgBos_NeedAcheivement);
  on(Events::REQUEST_ACHEIVEMENTCHECK, &AcheivementSystem::requestAcheivementCheck);
  on(Events::REQUEST_ACHEIVEMENTAWARD, &AcheivementSystem::requestAcheivementAward);
  on(Events::REQUEST_ACHEIVEMENTROADAWARD, &AcheivementSystem::requestAcheivementRoadAward);
  on(Events::HIDEACHEIVEMENTDONEUI_LIST, &AcheivementSystem::hideAcheivementDoneUI);
  on(Events::UPDATEAAA, &AcheivementSystem::showAcuPDATE);

  AcheivementDataProxy& store = *AcheivementDataProxy::inst();
  store.onReward.Add(Stay(), [](const std::vector<OneRewardItem>& items) { QueueRewards(RewardsOf(items)); });
  store.onRoadReward.Add(Stay(), [](const std::vector<OneRewardItem>& items) {
    AnnouncePopUp(std::make_shared<Award_AboutCommon>(RewardsOf(items)));
  });
  store.onDone.Add(Stay(), [](int id) { Trigger(Events::SHOWUI_ACHEIVEMENTDONEUI, id); });
  store.onSpecialDone.Add(Stay(), [](int id) {
    AnnouncePopUp(std::make_shared<Award_AboutVal>(ReceiveInfoUIType::SpecialAchievement, id));
  });
}

void AcheivementSystem::ReInitSystem() {
  BaseSystem::ReInitSystem();
  banners_.clear();
}

// ---- Windows

void AcheivementSystem::showAcheivementUI() {
  // The window is opened right after sending, so it first shows what the store already holds.
  requestAcheivementCheck();
  acheivementView = GUIManager::OpenView<AcheivementUIView>();
}
void AcheivementSystem::hideAcheivementUI() { GUIManager::HideView<AcheivementUIView>(); }
void AcheivementSystem::setAcheivementData() { FillShown(&AcheivementUIView::setData); }
void AcheivementSystem::showAcuPDATE() {
  GUIManager::OpenView<AcheivementUIView>([](AcheivementUIView* view) { view->setAcheivementRoadData(); });
}
void AcheivementSystem::showAcheivementSpecialDoneUI(int acheivementId) {
  acheivementSpecialDoneView = GUIManager::OpenView<AcheivementSpecialDoneView>(
      [acheivementId](AcheivementSpecialDoneView* view) { view->setSpecialData(acheivementId); });
}
void AcheivementSystem::showMsgBos_NeedAcheivement(int acheivementId, const std::string& content) {
  // The id and the text are copied, because the callback may run after the caller's string is
  // gone.
  GUIManager::OpenView<MsgBox_NeedAchievement>(
      [=](MsgBox_NeedAchievement* view) { view->SetData(acheivementId, content); });
}

// ---- Banners

void AcheivementSystem::showAcheivementDoneUI(int id) { banners_.push_back(id); }

void AcheivementSystem::hideAcheivementDoneUI() {
  // Emptied as well as hidden: with an id left in the queue, OnUpdate would open the banner again.
  banners_.clear();
  GUIManager::HideView<AcheivementDoneUIView>();
}

// One that was closed unread comes again. The end of a fight is known before it is seen.
void AcheivementSystem::OnUpdate() {
  bool isSeen = !gameFacts.isChangingState() && gameFacts.state() != kGameState::Battle;
  // Forgets an opening that never reached its callback, which would otherwise block the queue for
  // good.
  if (!isSeen) isOpening_ = false;
  if (!isSeen || isOpening_ || banners_.empty() || PassingSign::IsAnyPassing() ||
      GUIManager::Shown<AcheivementDoneUIView>())
    return;
  // Set before the call, since the callback may run at once; set afterwards, it would then stay
  // true.
  isOpening_ = true;
  GUIManager::OpenView<AcheivementDoneUIView>([this](AcheivementDoneUIView* view) {
    isOpening_ = false;
    acheivementDoneView = view;
    // The view can be used again, and listeners would add up: with 7 and 9 waiting, two of them
    // would drop both when 7 is read.
    view->onRead.Clear();
    view->onRead.Add(this, [this] {
      // New ids go to the back, so the first is still the one shown, unless the queue was emptied
      // meanwhile.
      if (!banners_.empty()) banners_.erase(banners_.begin());
    });
    // Comes after the listener is added, because setData can fire onRead at once for an id without
    // a row.
    if (!banners_.empty()) view->setData(banners_.front());
  });
}

// ---- Requests

void AcheivementSystem::requestAcheivementCheck() { Send(Request_Achievement_Check()); }

void AcheivementSystem::requestAcheivementAward(int id) {
  Send(Of(&Request_Achievement_Reward::achievementId, id));
}

void AcheivementSystem::requestAcheivementRoadAward(int id) {
  Send(Of(&Request_AchievementRoad_Reward::achievementRoadId, id));
}

}  // namespace game
