#include "client/stores/UserDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/config/ShopConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/messages/OfferKinds.h"
#include "client/messages/Refused.h"
#include "client/net/Ask.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/MenuFacts.h"

namespace game {
namespace {

using PurseEvents = GameEventType::ItemChangeEvent;
using Change = EUserDataChangeType;
using Reason = EItemLogReason;

// Currencies lie in the bag too.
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
  const auto* next = ShopkeeperUpconfigManager::inst()->GetConfig(level >= 99 ? 99 : int(level) + 1);
  MaxExp = next ? next->experience : 0;
}

void PlayerData::InitItemData(const Response_User_Data& data) {
  const UserData& user = data.userData;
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
  freeNameCount = uint32_t(data.userExtData.freeNameCount);
  designFreeCount = data.freeData.freeDesignBuyCount;
  heroBuyFreeCount = data.freeData.freeHeroBuyCount;
  equipImproveFreeCount = data.freeData.freeEquipImproveCount;
  exploreImmediatelyFreeCount = data.freeData.freeExploreImmediateCount;
  mainPetUid = data.petInfo.petUid;
  SetUnionData(data.unionData);
  setVipData(data.vipData);
}

void PlayerData::SetUnionData(const UnionData& data) {
  unionId = data.unionId;
  unionName = data.unionName;
  unionLevel = data.unionLevel;
  memberJob = data.memberJob;
}

bool PlayerData::isVip() const { return vipState == int(EVIPState::Buy); }

void PlayerData::setVipData(const VIPInfo& data) {
  vipLevel = data.level;
  vipState = data.state;
}

// ---- UserDataProxy

void UserDataProxy::Init() {
  playerData = std::make_shared<PlayerData>();
  gameFacts.playerLevel = [] {
    auto& player = UserDataProxy::inst()->playerData;
    return player ? int(player->level) : 1;
  };
  gameFacts.mainTaskGroup = [] { return inst()->currMainTaskGroup; };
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
  menuFacts.hasTaskReward = [] { return UserDataProxy::inst()->task_needShowRedPoint(); };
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
  auto failed = [this](std::string_view ask) {
    return [this, ask] { UnionRefused(int(Refused::kServerFault), ask); };
  };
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
  ClearTaskData();
  ClearUnionData();
}

void UserDataProxy::SetUnion(const UnionData& data) {
  if (!playerData) return;
  bool isOther = data.unionId != playerData->unionId;
  playerData->SetUnionData(data);
  if (!isOther) return;
  ClearUnionData();
  unionDetailInfo = ShortDetail(data);
  onUnion.Fire();
}

bool UserDataProxy::task_needShowRedPoint() const {
  return task_dailyNeedShowRedPoint() || task_unionTaskNeedShowRedPoint();
}

void UserDataProxy::initGameData(const Response_User_Data& data) {
  StaticConstants::shopMap_MaxLevel = int(WorldPar(Par::LargestShop, 10));
  playerData->InitItemData(data);
  if (unionDetailInfo.unionId != data.unionData.unionId) unionDetailInfo = ShortDetail(data.unionData);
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
  initGameData(*reply);
  onLogin.Fire();
}

void UserDataProxy::GetUserDataChangeResp(const Reply<Response_User_DataChange>& reply) {
  if (!playerData) return;
  PlayerData& player = *playerData;
  int64_t old = reply->oldValue, change = reply->changeValue, value = reply->newValue;
  switch (Change(reply->dataType)) {
    case Change::Exp:
      player.CurrExp = value;
      Trigger(GameEventType::USERDATA_EXPCHANGE, change);
      break;
    case Change::Level:
      if (player.level != uint32_t(value)) LevelUp(uint32_t(value));
      break;
    case Change::Gold:
      SetInBag(StaticConstants::glodID, value);
      if (change < 1) {
        Trigger(PurseEvents::GOLDNUM_ADD, old, value);
      } else if (Reason(reply->reason) != Reason::Prize && Reason(reply->reason) != Reason::ExplorePass) {
        // Boxes, the wheel and the expeditions show theirs themselves.
        Trigger(GameEventType::GOLD_FLY, change, old, value);
      }
      player.gold = value;
      Trigger(GameEventType::CityBuildingEvent::HUD_ALLBUILDINGUPREFRESH);
      break;
    case Change::Gem:
      if (change < 1 || Reason(reply->reason) != Reason::Prize) Trigger(PurseEvents::GEMNUM_ADD, old, value);
      player.gem = value;
      SetInBag(StaticConstants::gemID, value);
      break;
    case Change::Energy:
      if (change < 1)
        Trigger(PurseEvents::ENERGYNUM_REDUCE, old, value);
      else if (Reason(reply->reason) != Reason::Prize)
        Trigger(GameEventType::ENERGY_FLY, change, old, value);
      // Whole numbers on purpose: 0 until all of it is there, then 100.
      Tell("CheckGuideTrigger", 5, player.energyLimit ? float(value / player.energyLimit * 100) : 0.0f);
      player.energy = value;
      SetInBag(StaticConstants::energyID, value);
      Trigger(GameEventType::ShopperEvent::SHOPPER_UPDATEBYENERGY);
      break;
    case Change::EnergyLimit:
      player.energyLimit = value;
      Trigger(PurseEvents::ENERGYLIMITNUM_CHANGE);
      break;
    case Change::Drawing:
      player.drawing = value;
      SetInBag(StaticConstants::drawingID, value);
      break;
    case Change::Worth:
      player.worth = value;
      break;
    case Change::Prosperity:
      player.prosperity = value;
      Trigger(GameEventType::MenuEvent::REFRESHLUXURYBTN);
      break;
    case Change::MasterCount:
      player.masterCount = value;
      break;
    case Change::BagLimit:
      player.bagLimit = value;
      break;
    case Change::PileLimit:
      player.pileLimit = value;
      break;
    case Change::FreeDesignBuyCount:
      player.designFreeCount = value;
      break;
    case Change::FreeHeroBuyCount:
      player.heroBuyFreeCount = value;
      break;
    case Change::FreeEquipImproveCount:
      player.equipImproveFreeCount = value;
      break;
    case Change::FreeExploreImmediateCount:
      player.exploreImmediatelyFreeCount = value;
      break;
    case Change::Invest:
      player.invest = value;
      break;
    case Change::MemberJob:
      player.memberJob = value;
      break;
    case Change::UnionCoin:
      value > player.unionCoin ? Trigger(GameEventType::UnionCoin_FLY, change, old, value)
                               : Trigger(PurseEvents::SELF_UNIONCOIN, old, value);
      player.unionCoin = value;
      break;
    case Change::Pet:
      player.mainPetUid = int(value);
      break;
    case Change::UnionHelpCount:
      player.unionHelpCount = int(value);
      break;
    case Change::UnionTaskCrownCount:
      player.unionTaskCrownCount = int(value);
      break;
    case Change::ShopperLevelUp:
      break;
  }
  onChange.Fire(Change(reply->dataType), change);
  Trigger(GameEventType::BagEvent::BAG_DATA_UPDATE);
}

void UserDataProxy::LevelUp(uint32_t level) {
  uint32_t old = playerData->level;
  playerData->SetLevel(level);
  onLevelUp.Fire(old);
}

void UserDataProxy::GetChangeNameData(const Reply<Response_User_ChangeName>& reply) {
  if (!playerData) return;
  if (!reply->errorCode) {
    playerData->_playeruname = reply->nickName;
    if (playerData->freeNameCount > 0) --playerData->freeNameCount;
  }
  onRenamed.Fire(reply->errorCode == 0);
}

}  // namespace game
