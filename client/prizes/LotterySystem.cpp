/*
 * Joins the wheel's events to its windows and to the server. AddListeners binds each event to one
 * method, and those methods send a request, open a window or pass news on to the wheel. Wheel() is
 * looked up anew for each piece of news, so a closed wheel is simply passed over. Prizes are the
 * exception: ResponseSigleLottery collects them itself when no wheel is there to show them.
 */
#include "client/prizes/LotterySystem.h"

#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/Tips.h"
#include "client/platform/PlatformManager.h"
#include "client/prizes/LotteryRewardViews.h"
#include "client/prizes/LotteryUIView.h"
#include "client/stores/PrizesToCome.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Rewards.h"

namespace game {

using WheelEvents = GameEventType::LotteryEvent;

void LotterySystem::AddListeners() {
  EventController* events = EventController::inst();
  // A method takes its event's values as parameters: JACKPOT_REFRESH brings gems and a kind,
  // LOTTERY_GETREWARDCOMPLETE a bool.
  auto on = [&](std::string_view event, auto listener) { events->AddListener(event, this, listener); };
  on(WheelEvents::LOTTERY_SHOWVIEW, &LotterySystem::showLotteryUI);
  on(WheelEvents::LOTTERY_REQUESTDATA, &LotterySystem::RequestLotteryData);
  on(WheelEvents::SINGLE_LOTTERY, &LotterySystem::RequestSingleLottery);
  on(WheelEvents::TENTH_LOTTERY, &LotterySystem::RequestTenthLottery);
  on(WheelEvents::JACKPOT_REFRESH, &LotterySystem::RequestJackpotRefresh);
  on(WheelEvents::SINGLE_LOTTERY_COM, &LotterySystem::ResponseSigleLottery);
  on(WheelEvents::CUMULATIVE_GET, &LotterySystem::CumulativeGet);
  on(WheelEvents::TIMEIS_OK, &LotterySystem::RequestTimeOverState);
  on(WheelEvents::LOTTERYRECORD_SHOWUI, &LotterySystem::showLotteryRecord);
  on(WheelEvents::LOTTERYREWARD_SHOWUI, &LotterySystem::showLotteryGetReward);
  on(WheelEvents::LOTTERYSINGLEREWARD_SHOWUI, &LotterySystem::showLotterySingleGetReward);
  on(WheelEvents::LOTTERY_REFRESH, &LotterySystem::RefreshLottery);
  on(WheelEvents::LOTTERY_DATA, &LotterySystem::RefreshLotteryData);
  on(WheelEvents::FREELOTERRY_OK, &LotterySystem::SetLotteryText);
  on(WheelEvents::LOTTERY_GETREWARDCOMPLETE, &LotterySystem::GetRewardComplete);
  on(GameEventType::NETWORK_RELINK, &LotterySystem::OnRelink);
  LotteryDataProxy::inst()->onRefused.Add(Stay(), [](const std::string& text) {
    ShowRefusal(text);
    Trigger(GameEventType::GameAdEvent::GAMEAD_GETDATA);  // an advert that was to pay for it is still good
  });
}

LotteryUIView* LotterySystem::Wheel() { return GUIManager::Shown<LotteryUIView>(); }

void LotterySystem::RefreshLotteryData() {
  // A closed wheel misses nothing, since showLotteryUI refreshes the items when it opens.
  if (LotteryUIView* wheel = Wheel()) wheel->RefreshItemData();
}

void LotterySystem::SetLotteryText() {
  if (LotteryUIView* wheel = Wheel()) wheel->RefreshBtnText();
  Trigger(GameEventType::GameAdEvent::GAMEAD_GETDATA);  // a new day has new ones
}

void LotterySystem::GetRewardComplete(bool isStageDone) {
  if (LotteryUIView* wheel = Wheel()) wheel->RefreshCumulativeData(isStageDone);
}

// The number is taken only to fit the event; Tell gets a fixed false.
void LotterySystem::RefreshLottery(int) { Tell("Lottery_JackpotJumpAnim", false); }

// An answer that got lost may have brought prizes.
void LotterySystem::OnRelink() {
  // With a uid of 0 in curCumulativeData, a new connection asks for nothing.
  if (LotteryDataProxy::inst()->curCumulativeData.uid) RequestLotteryData();
}

// ---- Windows

void LotterySystem::showLotteryUI() {
  // Below the level of Par::WheelLevel no window is opened.
  if (!HasLevel(Par::WheelLevel)) return;
  GUIManager::OpenView<LotteryUIView>([this](LotteryUIView* view) {
    lotteryUIView = view;
    view->RefreshItemData();
  });
}

void LotterySystem::hideLotteryUI() { GUIManager::HideView<LotteryUIView>(); }

void LotterySystem::showLotteryRecord() { lotteryRecordView = GUIManager::OpenView<LotteryRecordView>(); }

void LotterySystem::showLotteryGetReward(const std::vector<CommonRewardData>& rewards) {
  // The rewards are captured by value, so the callback does not depend on the caller's list still
  // being there.
  lotteryRewardView = GUIManager::OpenView<LotteryGetRewardView>(
      [rewards](LotteryGetRewardView* view) { view->setRewardInfo(rewards); });
}

void LotterySystem::showLotterySingleGetReward(const CommonRewardData& reward) {
  // The same window as for many prizes; here the callback fills its part for a single one.
  lotteryRewardView = GUIManager::OpenView<LotteryGetRewardView>(
      [reward](LotteryGetRewardView* view) { view->setSingleRewardInfo(reward); });
}

// ---- The server

void LotterySystem::RequestLotteryData() { Send(Request_Jackpot_Data()); }

void LotterySystem::RequestSingleLottery(int payKind) {
  // The money field gets the kind of payment and not a price.
  SendOnce(this, Of(&Request_User_Lottery::money, payKind));
}

void LotterySystem::RequestTenthLottery(int payKind) {
  SendOnce(this, Of(&Request_User_LotteryTenth::money, payKind));
}

// The gems that come with the event are left out; only the kind goes to the server.
void LotterySystem::RequestJackpotRefresh(int, int useKind) {
  SendOnce(this, Of(&Request_Jackpot_Refresh::useType, useKind));
}

void LotterySystem::RequestTimeOverState() { Send(Request_Prize_Free()); }

// ---- Prizes

void LotterySystem::ResponseSigleLottery(const std::vector<JackpotData>& prizes, int type) {
  LogGameEvent("LuckyDraw", "");
  Tell("WelfareLottery_getJackpotDatas", prizes, type);
  // With the wheel open the method ends here and Collect is not called, so from then on the prizes
  // are in the wheel's hands.
  if (LotteryUIView* wheel = Wheel()) return wheel->GetSingleLotteryData(prizes, type);
  PrizesToCome::Collect(PrizesToCome::kWheel);  // nobody looks
}

void LotterySystem::CumulativeGet(const std::vector<ShowPopupData>& rewards) {
  std::vector<CommonRewardData> shown;
  // The row supplies the property and the type, so a reward without one is left out: of three
  // rewards with one row missing, two are queued. QueueRewards is called even if none is left.
  for (const ShowPopupData& reward : rewards)
    if (reward.itemConfig)
      shown.emplace_back(reward.itemId, reward.itemNum, reward.itemConfig->property, reward.itemConfig->type);
  QueueRewards(shown);
}

}  // namespace game
