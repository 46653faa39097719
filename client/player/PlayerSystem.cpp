/*
 * Joins the player's stored data to what he sees of it: currency counters, level-ups, renaming,
 * granted rewards and player cards. UserDataProxy reports logins and changes through its signals,
 * and this system turns them into events, sounds and windows. Gains in a currency take a detour
 * through PrizesToCome and are displayed when PrizesSeen is called, while spending shows at once.
 * SeenOf keeps the two consistent by leaving out what is still held back. Requests for other
 * players end in getOtherUserData, which opens the card by an event.
 */
#include "client/player/PlayerSystem.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/localisation/LanguageManager.h"
#include "client/platform/PlatformManager.h"
#include "client/steps/GuideManager.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/PrizesToCome.h"
#include "client/ui/Limits.h"
#include "client/ui/PopUIInfo.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Rewards.h"
#include "client/ui/Sounds.h"
#include "client/ui/WindowEvents.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

using Purse = GameEventType::ItemChangeEvent;

// ---- What he gets flies to where it is counted, what he spends goes at once

void ShowGold(int64_t change, int64_t old, int64_t now) {
  // A gain is handed to the flight with both totals; anything else updates the counter directly
  // and sounds like spending.
  change > 0 ? Trigger(GameEventType::GOLD_FLY, change, old, now) : Trigger(Purse::GOLDNUM_ADD, old, now);
  if (change < 1) PlaySound(kSpendSound);
}
void ShowGems(int64_t change, int64_t old, int64_t now) {
  PlaySound(kGemSound);
  // Unlike the other currencies, gems update their counter in either case, and the flight comes on
  // top for a gain.
  Trigger(Purse::GEMNUM_ADD, old, now);
  if (change > 0) Trigger(GameEventType::GEM_FLY, change);
}
void ShowEnergy(int64_t change, int64_t old, int64_t now) {
  if (change > 0) PlaySound(kEnergySound);
  change > 0 ? Trigger(GameEventType::ENERGY_FLY, change, old, now)
             : Trigger(Purse::ENERGYNUM_REDUCE, old, now);
}
void ShowUnionCoins(int64_t change, int64_t old, int64_t now) {
  PlaySound(kUnionCoinSound);
  change > 0 ? Trigger(GameEventType::UnionCoin_FLY, change, old, now)
             : Trigger(Purse::SELF_UNIONCOIN, old, now);
}

struct Currency {
  int item;
  void (*show)(int64_t change, int64_t old, int64_t now);
};
// MoneyChanged and PrizesSeen look up items here; one without an entry changes no counter through
// them.
constexpr Currency kCurrencies[] = {{StaticConstants::glodID, &ShowGold},
                                    {StaticConstants::energyID, &ShowEnergy},
                                    {StaticConstants::gemID, &ShowGems},
                                    {StaticConstants::unionCoinID, &ShowUnionCoins}};

// What he has seen of it.
int64_t SeenOf(int itemId) {
  // With 500 owned and 120 still on the way, he has seen 380. Union coins are read from the
  // player's data, the others from the bag.
  int64_t owned = itemId == StaticConstants::unionCoinID ? User().playerData->unionCoin
                                                         : ItemBagProxy::inst()->resItemCount(itemId);
  return owned - PrizesToCome::Of(itemId);
}

}  // namespace

void PlayerSystem::AddListeners() {
  using Events = GameEventType;
  EventController* events = EventController::inst();
  events->AddListener(Events::SHOWUI_SELFROLEINFO, this, &PlayerSystem::showSelfRoleInfoPanel);
  events->AddListener(Events::REFRESH_SELFROLEINFO, this, &PlayerSystem::refreshSelfRoleInfoPanel);
  events->AddListener(Events::SHOWUI_ROLEINFO, this, &PlayerSystem::ShowRoleInfoPanel);
  events->AddListener(Events::HIDEUI_ROLEINFO, this, &PlayerSystem::HideRoleInfoPanel);
  events->AddListener(Events::SHOWUI_CHANGENAME, this, &PlayerSystem::ShowChangeNamePanel);
  events->AddListener(Events::HIDEUI_CHANGENAME, this, &PlayerSystem::HideChangeNamePanel);
  events->AddListener(Events::SHOWUI_PLAYERUPUI, this, &PlayerSystem::ShowPlayerUpView);
  events->AddListener(Events::HIDEUI_PLAYERUPUI, this, &PlayerSystem::HidePlayerUpView);
  events->AddListener(Events::SHOWUI_MSGBOXPLAYERUPITEMUI, this, &PlayerSystem::ShowMsgBoxPlayerUpItemView);
  events->AddListener(Events::SocialEvent::REQUEST_OTHERUSERDATA, this,
                      &PlayerSystem::request_getOtherUserData);
  events->AddListener(Events::REQUESTUSERCUSTOM, this, &PlayerSystem::requestCustom);
  OnReply(this, &PlayerSystem::getOtherUserData, [] { TellRefusal(Refused::kServerFault); });
  OnReply(this, &PlayerSystem::OnResponseCommonReward);
  UserDataProxy* user = UserDataProxy::inst();
  user->onLogin.Add(Stay(), [this] { LoggedIn(); });
  user->onChange.Add(Stay(), [this](const Response_User_DataChange& news) { ValueChanged(news); });
  user->onLevelUp.Add(Stay(), [this](uint32_t old) { LeveledUp(old); });
  user->onRenamed.Add(Stay(), [this](bool agreed) { Renamed(agreed); });
  PrizesToCome::onSeen.Add(Stay(), [this](const std::map<int, int64_t>& prizes) { PrizesSeen(prizes); });
}

void PlayerSystem::ReInitSystem() {
  BaseSystem::ReInitSystem();
  // A level-up left unshown from before would otherwise keep LeveledUp from announcing the next
  // one.
  celebrated_ = 0;
}

// ---- The player's data

void PlayerSystem::ReportRole(const std::string& name) {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  // There may be no platform; then nothing is reported.
  if (PlatformManager* platform = PlatformManager::inst())
    platform->setRoleInfo(
        Concat("False:", player.userUid, ":", name, ":", player.vipLevel, ":", player.level));
}

void PlayerSystem::LoggedIn() {
  ReportRole(UserDataProxy::inst()->playerData->_playeruname);
  LanguageManager::inst()->SetFont();  // an update may have brought others
  GuideManager::inst()->waitStart = true;
  // An account that still needs a role goes to its creation, any other straight into the shop.
  bool isNew = AccountDataProxy::inst()->needCreatRole;
  HotfixBridge::inst()->ChangeState(isNew ? StateTransition{kGameState::CreatRole, false}
                                          : StateTransition{kGameState::Shop, true});
  // Once a day the player looks back on yesterday's chat.
  if (!DeviceSettings().Has(LookBackMark())) Trigger(GameEventType::ChatSysEvent::CHAT_REQUEST_DATA);
}

// The mark joins account and server date, so a new day or another account on the same device gives
// a different key.
std::string PlayerSystem::LookBackMark() {
  DateTime date = TimeUtils::getDateTimeBySecs(GameTimer::inst()->serverNow());
  return Concat(AccountDataProxy::inst()->account(), "_LookBack_", date.year, date.month, date.day);
}

// Sends each kind of change to those who display it. Currencies go through MoneyChanged; kinds
// without a case are ignored.
void PlayerSystem::ValueChanged(const Response_User_DataChange& news) {
  using Change = EUserDataChangeType;
  int64_t change = news.changeValue;
  switch (Change(news.dataType)) {
    case Change::Exp:
      return Trigger(GameEventType::USERDATA_EXPCHANGE, change);
    case Change::Gold:
      // Sent for every change of gold, also for expedition gains that skip MoneyChanged below.
      Trigger(GameEventType::ShopperEvent::SHOPPER_UPDATEBYENERGY);
      // The party's window counts what an expedition brings.
      if (change < 1 || EItemLogReason(news.reason) != EItemLogReason::ExplorePass)
        MoneyChanged(StaticConstants::glodID, change);
      return Trigger(GameEventType::CityBuildingEvent::HUD_ALLBUILDINGUPREFRESH);
    case Change::Gem:
      return MoneyChanged(StaticConstants::gemID, change);
    case Change::Energy:
      MoneyChanged(StaticConstants::energyID, change);
      // Comes after the counter, and also for energy gained, because the guide goes by the amount
      // owned and not by what has been seen.
      return EnergyChanged();
    case Change::EnergyLimit:
      return Trigger(Purse::ENERGYLIMITNUM_CHANGE);
    case Change::UnionCoin:
      return MoneyChanged(StaticConstants::unionCoinID, change);
    case Change::Prosperity:
      Trigger(GameEventType::MenuEvent::REFRESHLUXURYBTN);
      return Trigger(GameEventType::UI_TopRes_Update);
    default:
      return;
  }
}

// The wheel or a box may still keep it back; what he spends goes at once.
void PlayerSystem::MoneyChanged(int itemId, int64_t change) {
  if (change > 0) return PrizesToCome::Come(itemId, change);
  auto currency = std::ranges::find(kCurrencies, itemId, &Currency::item);
  if (currency == std::end(kCurrencies)) return;
  int64_t now = SeenOf(itemId);
  // The old count is worked out backwards: after spending 50 with 380 left in view, change is -50
  // and old is 430.
  currency->show(change, now - change, now);
}

void PlayerSystem::OnUpdate() {
  PrizesToCome::LetGo();
  ForgetFlights();
}

void PlayerSystem::EnergyChanged() {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  // Only full bars count: whole numbers are meant.
  int64_t fullBars = player.energyLimit ? player.energy / player.energyLimit : 0;
  // 250 energy with a limit of 100 is two full bars and reports 200; 99 reports 0. A limit of 0
  // counts as no bars, which avoids dividing by zero.
  Tell("CheckGuideTrigger", 5, float(fullBars * 100));
  Trigger(GameEventType::ShopperEvent::SHOPPER_UPDATEBYENERGY);
}

// Shows prizes that are no longer held back, one call per currency found among them; other items
// are passed over.
void PlayerSystem::PrizesSeen(const std::map<int, int64_t>& prizes) {
  for (const Currency& money : kCurrencies)
    if (auto seen = prizes.find(money.item); seen != prizes.end()) {
      // If 120 have just been seen and 500 now count as seen, the counter runs from 380 to 500.
      // This relies on PrizesToCome no longer counting those 120.
      int64_t now = SeenOf(money.item);
      money.show(seen->second, now - seen->second, now);
    }
}

void PlayerSystem::LeveledUp(uint32_t old) {
  uint32_t level = UserDataProxy::inst()->playerData->level;
  // Logs levels 1 to 5 and then each fifth: 7 is left out, 10 is logged.
  if (level < 6 || level % 5 == 0) LogGameEvent(Concat("Level_", level));
  ReportRole(UserDataProxy::inst()->playerData->playerName());
  // Several levels in a row are one reason to celebrate; a window that is open leads on to them.
  if (!celebrated_ && !GUIManager::Showing<PlayerUpView>()) {
    // Keeps the level before the first rise not yet celebrated: going from 4 to 5 and then to 6
    // before the window opens leaves 4 here.
    celebrated_ = int(old);
    AnnouncePopUp(std::make_shared<PopUIInfoBase>(ReceiveInfoUIType::ShopperLvUp));
  }
  Tell("Check_SystemUnlock", int(level));
  Tell("CheckGuideTrigger", 6, int(level));
  Tell("Check_DirectPurchasePushByLevel", int(level));
  Tell("RefreshUI_GiftSevenBtn");
  // True for the one rise that crosses the threshold, even if it skips levels: with a threshold of
  // 10, going from 8 to 11 passes, going from 10 to 11 does not.
  auto passes = [&](Par parameter) {
    float threshold = WorldPar(parameter);
    return float(old) < threshold && threshold <= float(level);
  };
  using Events = GameEventType;
  // Asks on every rise once the wheel is open, whereas the checks with passes act at the crossing
  // alone.
  if (IsOpen(Par::WheelLevel)) Trigger(Events::LotteryEvent::LOTTERY_REQUESTDATA);
  if (passes(Par::LuxuryLevel)) Trigger(Events::MenuEvent::REFRESHLUXURYBTN);
  if (passes(Par::TimeGiftsLevel)) Trigger(Events::MenuEvent::REFRESHONLINEREWARDBTNS);
  if (passes(Par::RefugeLevel)) Tell("Request_RefugeInfo");
  Tell("Refresh_MainRankBtnActive");
}

// The panel stays open over a refused name.
void PlayerSystem::Renamed(bool agreed) {
  if (!agreed) return ShowRefusal("改名失败，请换一个名称！");
  PlaySound(kRenameSound);
  Trigger(GameEventType::HIDEUI_CHANGENAME);
}

// Only shows what was granted; the counts come by pushes of their own.
void PlayerSystem::OnResponseCommonReward(const Reply<Response_User_CommonReward>& reply) {
  const auto& granted = reply->rewardList;
  if (granted.empty()) return;
  if (granted.size() == 1) {
    const OneRewardItem& one = granted[0];
    // Equipment and ordinary items have separate places in queueItem; the one that does not apply
    // gets 0.
    bool isEquip = one.itemType == CommonRewardData::kEquip;
    return AnnouncePopUp(std::make_shared<queueItem>(ReceiveInfoUIType::GetItem, "", isEquip ? one.itemId : 0,
                                                     isEquip ? 0 : one.itemId, one.count));
  }
  std::vector<CommonRewardData> rewards;
  // Several rewards are gathered into one window instead of queueing one for each.
  for (const OneRewardItem& one : granted) rewards.emplace_back(one.itemId, one.count, 0, one.itemType);
  AnnouncePopUp(std::make_shared<Award_AboutCommon>(std::move(rewards)));
}

// ---- Windows

void PlayerSystem::showSelfRoleInfoPanel() { _roleInfoPanel = OpenWith(&PlayerInfoPanelView::ShowSelfInfo); }

void PlayerSystem::refreshSelfRoleInfoPanel() {
  auto* view = GUIManager::Shown<PlayerInfoPanelView>();
  std::string shown = view ? view->curUserId() : "";
  // An empty id is the player's own card without server data. Another player's card stays as it
  // is, since refilling it would replace him with the player.
  if (view && (shown.empty() || shown == User().playerData->userUid)) view->ShowSelfInfo();
}

void PlayerSystem::ShowRoleInfoPanel(const std::shared_ptr<PlayerInfoData>& data) {
  // The lambda shares ownership of the data, so it stays alive until the view has been filled.
  GUIManager::OpenView<PlayerInfoPanelView>([data](PlayerInfoPanelView* view) { view->RefreshUIData(data); });
}

void PlayerSystem::HideRoleInfoPanel() { GUIManager::HideView<PlayerInfoPanelView>(); }

void PlayerSystem::ShowChangeNamePanel() { _changeNamePanel = GUIManager::OpenView<ChangeNameView>(); }

void PlayerSystem::HideChangeNamePanel() {
  if (GUIManager::Shown<ChangeNameView>()) GUIManager::HideView<ChangeNameView>();
}

void PlayerSystem::ShowPlayerUpView() {
  // Takes the starting level and clears it in one step, so the window can show the whole climb and
  // a later rise can be announced again.
  GUIManager::OpenView<PlayerUpView>(
      [before = std::exchange(celebrated_, 0)](PlayerUpView* view) { view->Show(before); });
}

void PlayerSystem::HidePlayerUpView() { GUIManager::HideView<PlayerUpView>(); }

void PlayerSystem::ShowMsgBoxPlayerUpItemView(const std::shared_ptr<PlayerUpItemData>& data) {
  // The data is dereferenced at once, so the event must carry an object.
  _msgBoxView = OpenWith(&MsgBoxPlayerUpItemUIView::setMsgText, *data);
}

// Sends the chosen look without touching the stored one.
void PlayerSystem::requestCustom(int gender, const RoleDress& dress) {
  Request_User_Custom request;
  request.gender = gender;
  request.userDress = dress;
  Send(request);
}

void PlayerSystem::request_getOtherUserData(const std::string& userId) {
  Request_Union_SearchUserData request;
  request.userId = userId;
  Send(request);
}

void PlayerSystem::getOtherUserData(const Reply<Response_Union_SearchUserData>& reply) {
  // A refused search tells the reason and opens no card.
  if (reply->errorCode) return TellRefusal(Refused(reply->errorCode));
  // Turns the time of last activity into seconds away: active at 996400 with the server at 1000000
  // gives 3600. A value below 1 becomes -1, which the card reads as present.
  int away = reply->lastActiveTime < 1 ? -1 : int(int64_t(reply->serverTime) - reply->lastActiveTime);
  auto data = std::make_shared<PlayerInfoData>(
      PlayerInfoData{reply->userData, reply->unionData, reply->petInfo, reply->vipData, away, reply->userId});
  PlayerData& self = *UserDataProxy::inst()->playerData;
  // A reply about the player himself also brings his stored union job up to date, before the card
  // is opened and reads it.
  if (reply->userId == self.userUid) self.memberJob = reply->unionData.memberJob;
  Trigger(GameEventType::SHOWUI_ROLEINFO, data);
}

}  // namespace game
