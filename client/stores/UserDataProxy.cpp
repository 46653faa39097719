/*
 * Holds the player's own data and wires up the replies that change it. Init creates playerData,
 * lends a few answers to gameFacts and registers the handlers, also those for daily tasks and the
 * union. The login reply fills the data through initGameData; later changes come one kind at a
 * time through GetUserDataChangeResp. Gold, gems, energy and drawings are kept twice, in
 * playerData and in the bag, and have to be set together. After Clear playerData is null, so the
 * handlers here check it first.
 */
#include "client/stores/UserDataProxy.h"

#include <variant>

#include "client/config/GameFacts.h"
#include "client/config/ShopConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Logger.h"
#include "client/core/StaticConstants.h"
#include "client/messages/OfferKinds.h"
#include "client/messages/Refused.h"
#include "client/net/Ask.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/PrizesToCome.h"

namespace game {
namespace {

using Change = EUserDataChangeType;

// What the server tells of by its kind; a level has more to it.
const std::map<Change, std::variant<int64_t PlayerData::*, int PlayerData::*>> kValues{
    {Change::Exp, &PlayerData::CurrExp},
    {Change::Gold, &PlayerData::gold},
    {Change::Gem, &PlayerData::gem},
    {Change::Energy, &PlayerData::energy},
    {Change::EnergyLimit, &PlayerData::energyLimit},
    {Change::Drawing, &PlayerData::drawing},
    {Change::Worth, &PlayerData::worth},
    {Change::Prosperity, &PlayerData::prosperity},
    {Change::MasterCount, &PlayerData::masterCount},
    {Change::BagLimit, &PlayerData::bagLimit},
    {Change::PileLimit, &PlayerData::pileLimit},
    {Change::FreeDesignBuyCount, &PlayerData::designFreeCount},
    {Change::FreeHeroBuyCount, &PlayerData::heroBuyFreeCount},
    {Change::FreeEquipImproveCount, &PlayerData::equipImproveFreeCount},
    {Change::FreeExploreImmediateCount, &PlayerData::exploreImmediatelyFreeCount},
    {Change::Invest, &PlayerData::invest},
    {Change::MemberJob, &PlayerData::memberJob},
    {Change::UnionCoin, &PlayerData::unionCoin},
    {Change::Pet, &PlayerData::mainPetUid},
    {Change::UnionHelpCount, &PlayerData::unionHelpCount},
    {Change::UnionTaskCrownCount, &PlayerData::unionTaskCrownCount}};

// These lie in the bag too.
const std::map<Change, int> kCurrencies{{Change::Gold, StaticConstants::glodID},
                                        {Change::Gem, StaticConstants::gemID},
                                        {Change::Energy, StaticConstants::energyID},
                                        {Change::Drawing, StaticConstants::drawingID}};

// The count is the new total, not a difference.
void SetInBag(int itemId, int64_t count) { ItemBagProxy::inst()->updateItemNum(itemId, count); }

// What windows show of his union until the server has told the rest.
UnionDetailInfo ShortDetail(const UnionData& data) {
  UnionDetailInfo detail;
  detail.unionId = data.unionId;
  detail.unionName = data.unionName;
  detail.unionLevel = data.unionLevel;
  return detail;
}

}  // namespace

// ---- PlayerData

std::string PlayerData::playerName() const { return LocalText(_playeruname); }

void PlayerData::SetLevel(uint32_t newLevel) {
  level = newLevel;
  // MaxExp comes from the row of the next level: level 5 reads row 6 and 98 reads row 99. From 99
  // on row 99 is used again. Without a row MaxExp is 0.
  const auto* next = ShopkeeperUpconfigManager::inst()->GetConfig(level >= 99 ? 99 : int(level) + 1);
  MaxExp = next ? next->experience : 0;
}

void PlayerData::InitItemData(const UserData& user, const UnionData& unionData, int nameChanges,
                              const FreeData& freeData, const VIPInfo& vipInfo,
                              const OnePetInfo& mainPetInfo) {
  _playeruname = user.nickName;
  SetLevel(uint32_t(user.level));
  CurrExp = user.exp;
  gender = uint32_t(user.gender);
  userDress = user.userDress;
  gold = user.gold;
  gem = user.gem;
  energy = user.energy;
  energyLimit = user.energyLimit;
  drawing = user.drawing;
  unionCoin = user.unionCoin;
  unionHelpCount = user.unionHelpCount;
  unionTaskCrownCount = user.unionTaskCrownCount;
  bagLimit = user.bagLimit;
  pileLimit = user.pileLimit;
  worth = user.worth;
  invest = user.invest;
  prosperity = user.prosperity;
  masterCount = user.masterCount;
  guideId = user.guideId;
  freeNameCount = uint32_t(nameChanges);
  designFreeCount = freeData.freeDesignBuyCount;
  heroBuyFreeCount = freeData.freeHeroBuyCount;
  equipImproveFreeCount = freeData.freeEquipImproveCount;
  exploreImmediatelyFreeCount = freeData.freeExploreImmediateCount;
  mainPetUid = mainPetInfo.petUid;
  SetUnionData(unionData);
  setVipData(vipInfo);
}

void PlayerData::SetUnionData(const UnionData& data) {
  unionId = data.unionId;
  unionName = data.unionName;
  unionLevel = data.unionLevel;
  memberJob = data.memberJob;
}

// The state alone decides; vipLevel plays no part.
bool PlayerData::isVip() const { return vipState == int(EVIPState::Buy); }

void PlayerData::setVipData(const VIPInfo& data) {
  vipLevel = data.level;
  vipState = data.state;
}

// ---- UserDataProxy

void UserDataProxy::Init() {
  playerData = std::make_shared<PlayerData>();
  // These functions look the player up at each call instead of capturing him, because Clear drops
  // the object and Init makes another. Without a player the level is 1.
  gameFacts.playerLevel = [] {
    auto& player = UserDataProxy::inst()->playerData;
    return player ? int(player->level) : 1;
  };
  gameFacts.mainTaskGroup = [] { return inst()->currMainTaskGroup; };
  // The empty id without a player is what makes UnionStore::Counts drop union replies after Clear.
  gameFacts.unionId = [] {
    auto& player = UserDataProxy::inst()->playerData;
    return player ? player->unionId : "";
  };
  OnReply(this, &UserDataProxy::GetUserDataResp);
  OnReply(this, &UserDataProxy::GetUserDataChangeResp);
  OnReply(this, &UserDataProxy::GetChangeNameData);
  InitTaskData();
  InitUnionData();
}

void UserDataProxy::InitTaskData() {
  ClearTaskData();
  OnReply(this, &UserDataProxy::OnDailyTaskChanged);
  OnReply(this, &UserDataProxy::GetDailyTaskData, AskAgain<Request_DailyTask_Data>());
  OnReply(this, &UserDataProxy::GetDailyTaskRefresh);
  OnReply(this, &UserDataProxy::GetDailyTaskAward);
  OnReply(this, &UserDataProxy::GetDailyActiveBoxAward);
}

void UserDataProxy::InitUnionData() {
  ClearUnionData();
  SetUnionFacts();
  using Ask = GameEventType::UnionEvent;
  // Makes the handler for a wish that got no answer: it is treated like a refusal with
  // kServerFault. Only the view of the event's name is captured, so the text behind it must live
  // as long as the handler.
  auto failed = [this](std::string_view ask) {
    return [this, ask] { UnionRefused(int(Refused::kServerFault), ask); };
  };
  // Lists and news are registered without a failure handler, as no wish of the player hangs on
  // them; what he wants himself gets one.
  OnReply(this, &UserDataProxy::GetUnionMemberHelpListData);
  OnReply(this, &UserDataProxy::GetUnoinSetHelpData, failed(Ask::UNION_REQUEST_MEMBERHELPLIST));
  OnReply(this, &UserDataProxy::GetUnionHelpMemberData, failed(Ask::UNION_REQUEST_MEMBERHELPLIST));
  OnReply(this, &UserDataProxy::getUnionTaskListData);
  OnReply(this, &UserDataProxy::getUnionCheckTaskData);
  OnReply(this, &UserDataProxy::getUnionStartUnionTaskData, failed(Ask::UNION_REQUEST_TASKLIST));
  OnReply(this, &UserDataProxy::getUnionCancelTaskData, failed(Ask::UNION_REQUEST_TASKLIST));
  OnReply(this, &UserDataProxy::getUnionRewardTaskData, failed(Ask::UNION_REQUEST_TASKLIST));
  OnReply(this, &UserDataProxy::getUnionGemRewardTaskData, failed(Ask::UNION_REQUEST_TASKLIST));
  OnReply(this, &UserDataProxy::getUnionTaskChangedData);
  OnReply(this, &UserDataProxy::getUnionTaskRankListData);
  OnReply(this, &UserDataProxy::GetUnionScienceListData);
  OnReply(this, &UserDataProxy::GetUnionScienceUpgradeData, failed(Ask::UNION_REQUEST_SCIENCELIST));
  OnReply(this, &UserDataProxy::GetUnionScienceSkillListData);
  OnReply(this, &UserDataProxy::GetUnionScienceSkillUseData, failed(Ask::UNION_REQUEST_SKILLLIST));
  OnReply(this, &UserDataProxy::GetUnionScienceSkillRefreshData);
}

void UserDataProxy::Clear() {
  playerData = nullptr;
  PrizesToCome::Forget();
  ClearTaskData();
  ClearUnionData();
}

void UserDataProxy::SetUnion(const UnionData& data) {
  if (!playerData) return;
  // Has to be compared before SetUnionData overwrites the old id. In the same union a new name,
  // level or job is taken over and the lists stay.
  bool isOther = data.unionId != playerData->unionId;
  playerData->SetUnionData(data);
  if (!isOther) return;
  ClearUnionData();
  // Must follow ClearUnionData, which empties unionDetailInfo. Listeners of onUnion then find the
  // new name and level already in place.
  unionDetailInfo = ShortDetail(data);
  onUnion.Fire();
}

bool UserDataProxy::task_needShowRedPoint() const {
  return task_dailyNeedShowRedPoint() || task_unionTaskNeedShowRedPoint();
}

void UserDataProxy::initGameData(const UserData& userdata, const UserExtData& extdata,
                                 const UnionData& unionData, const FreeData& freeData, const VIPInfo& vipInfo,
                                 const OnePetInfo& mainPetInfo) {
  Logger::Debug("初始化GameUserData  initGameData");
  StaticConstants::shopMap_MaxLevel = int(WorldPar(Par::LargestShop, 10));
  // Needs a playerData that exists; GetUserDataResp checks this before it calls.
  playerData->InitItemData(userdata, unionData, extdata.freeNameCount, freeData, vipInfo, mainPetInfo);
  // Details that are already there for this same union are kept, since the short form would wipe
  // out the rest of them.
  if (unionDetailInfo.unionId != unionData.unionId) unionDetailInfo = ShortDetail(unionData);
  task_activePointEnd = int(WorldPar(Par::FullLiveness, 100));
  SetInBag(StaticConstants::glodID, playerData->gold);
  SetInBag(StaticConstants::gemID, playerData->gem);
  SetInBag(StaticConstants::energyID, playerData->energy);
  SetInBag(StaticConstants::drawingID, playerData->drawing);
  GuideDataProxy::inst()->setGuideData(playerData->guideId);
  Trigger(GameEventType::ShopkeeperComEvent::INITCLOTHE);
}

void UserDataProxy::GetUserDataResp(const Reply<Response_User_Data>& reply) {
  if (reply->errorCode || !playerData) return;
  Logger::Debug("Response_User_Data ：：1");
  initGameData(reply->userData, reply->userExtData, reply->unionData, reply->freeData, reply->vipData,
               reply->petInfo);
  // Fired last, so that listeners find player, union and bag filled.
  onLogin.Fire();
}

void UserDataProxy::GetUserDataChangeResp(const Reply<Response_User_DataChange>& reply) {
  if (!playerData) return;
  PlayerData& player = *playerData;
  auto type = Change(reply->dataType);
  // A currency goes to the bag here and to playerData further down. For Gold with 500 the bag is
  // set to 500, then player.gold, and after that onChange fires.
  if (auto currency = kCurrencies.find(type); currency != kCurrencies.end())
    SetInBag(currency->second, reply->newValue);
  // Level is not in kValues because MaxExp has to change with it and onLevelUp has to fire. A
  // repeated message with the same level does neither.
  if (type == Change::Level && player.level != uint32_t(reply->newValue)) LevelUp(uint32_t(reply->newValue));
  // The field is either int64_t or int, and the value is cast to whichever it is. A kind without
  // an entry changes nothing here, yet onChange below still tells of it.
  if (auto value = kValues.find(type); value != kValues.end())
    std::visit([&](auto field) { player.*field = std::decay_t<decltype(player.*field)>(reply->newValue); },
               value->second);
  onChange.Fire(*reply);
  Trigger(GameEventType::BagEvent::BAG_DATA_UPDATE);
}

void UserDataProxy::LevelUp(uint32_t level) {
  uint32_t old = playerData->level;
  playerData->SetLevel(level);
  // Listeners get the old level and can read the new one from playerData: going from 7 to 9 passes
  // 7.
  onLevelUp.Fire(old);
}

void UserDataProxy::GetChangeNameData(const Reply<Response_User_ChangeName>& reply) {
  if (!playerData) return;
  if (!reply->errorCode) {
    // A server that has begun anew tells everything once.
    if (reply->nickName == playerData->_playeruname) return;
    playerData->_playeruname = reply->nickName;
    // The check keeps the count from going below 0 when the change was not a free one.
    if (playerData->freeNameCount > 0) --playerData->freeNameCount;
  }
  // A refused name is told as well, with false, and leaves name and count untouched.
  onRenamed.Fire(reply->errorCode == 0);
}

}  // namespace game
