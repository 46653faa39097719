/*
 * Keeps what the server tells about the player's union: requests for aid, sciences, skills and
 * funds. A reply handler first asks Counts, or Took for something the player wanted himself, then
 * stores the records and tells listeners. Ends of aid requests and of skills are kept as moments
 * whose callbacks ask the server anew. ClearUnionData brings this state back to its start, and
 * SetUnionFacts lends two of the answers to the market and the prices.
 */
#include "client/stores/UnionStore.h"

#include "client/config/GameFacts.h"
#include "client/config/SellPrice.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/stores/MarketDataProxy.h"
#include "client/stores/UserDataProxy.h"

namespace game {
namespace {

using UnionEvents = GameEventType::UnionEvent;
using Science = EUnionScienceType;

std::string Me() { return User().playerData ? User().playerData->userUid : ""; }

// Type selfBuy reads the science for buying, other types the one for selling. A missing science, a
// missing config row or level 0 gives no extra listings.
int MoreListings(kMarketItemType type) {
  Science kind = type == kMarketItemType::selfBuy ? Science::MarketBuyLimit : Science::MarketSoldLimit;
  auto science = User().getUnionScienceDataByType(int(kind));
  return science && science->config && science->serverData.level ? science->config->add_num : 0;
}

float SkillPercent(int type) {
  auto skill = User().GetUnionBuffData(type);
  const UnionTechnologyConfig* row = skill ? skill->config() : nullptr;
  return row ? float(row->add2_num) : 0;
}

}  // namespace

void UnionStore::SetUnionFacts() {
  marketFacts.unionBonus = MoreListings;
  priceFacts.unionBuff = SkillPercent;
}

void UnionStore::ClearUnionData() {
  union_needRequest_Science = union_needRequest_MemberHelp = union_needRequest_Task = 0;
  unionDetailInfo = {};
  union_helpList.clear();
  // Back to 1, so the player may not ask for aid until a reply says that he may.
  helpFurnitureFlag = helpShopExtenFlag = 1;
  unionTaskLevel = 1;
  unionTaskPoint = 0;
  unionTaskList.clear();
  union_uCoin = 0;
  unionScienceDic.clear();
  for (auto& skill : unionBuffDatas) skill->end.Clear();  // a closed window may still hold it
  unionBuffDatas.clear();
  // Their callbacks ask for lists of the union whose data has just been dropped, so they have to
  // go too.
  for (Moment* end : {&aidEnd_, &boardEnd_, &cancelEnd_, &taskEnd_}) end->Clear();
}

void UnionStore::UnionRefused(int why, std::string_view ask) {
  onUnionRefused.Fire(why);
  Trigger(ask);
}

bool UnionStore::Counts(int errorCode) const { return !errorCode && !gameFacts.unionId().empty(); }

// A refusal is told even if the player has left meanwhile, because the error is looked at before
// Counts. A success that comes too late gives false without telling anything, so callers can
// simply return.
bool UnionStore::Took(int errorCode, std::string_view ask) {
  if (errorCode) UnionRefused(errorCode, ask);
  return Counts(errorCode);
}

void UnionStore::SetUnionDetail(const UnionDetailData& data) {
  unionDetailInfo.SetInfo(data);
  onUnionDetail.Fire();
}

bool UnionStore::mayRuleUnion() const {
  const PlayerData* player = User().playerData.get();
  return player && MayRuleUnion(player->unionId, player->memberJob);
}

// ---- Aid

void UnionStore::onUnionMemberHelpListChg(const std::vector<OneHelpData>& list) {
  union_helpList.clear();
  // INT_MAX stands for no end at all. End times of 0 or less take no part: 300, 0 and 120 give
  // 120.
  int soonest = INT_MAX;
  for (const OneHelpData& one : list) {
    union_helpList.push_back(std::make_shared<UnionMemberHelpData>(one));
    if (one.stateEndTime > 0) soonest = std::min(soonest, one.stateEndTime);
  }
  aidEnd_.Set(soonest);
  // The reply to this question comes back through this method and so sets the next end.
  if (soonest != INT_MAX) aidEnd_.Then([] { Trigger(UnionEvents::UNION_REQUEST_MEMBERHELPLIST); });
  Trigger(UnionEvents::UNION_MEMBERHELPLISTREFRESH);
  Tell("UNION_MEMBERHELPLISTREFRESH");
}

UnionStore::HelpList UnionStore::union_aidShowList() const {
  HelpList list;
  std::ranges::copy_if(union_helpList, std::back_inserter(list), [&](auto& one) {
    return one->severData.userId != Me() && one->severData.unionId == gameFacts.unionId();
  });
  // The key is a bool, and false sorts before true. The sort is stable, so the stored order stays
  // within both groups: A helped, B and C not, gives B, C, A.
  std::ranges::stable_sort(list, {}, [](auto& one) { return one->IsHelpedBy(Me()); });
  return list;
}

UnionStore::HelpList UnionStore::union_canAidList() const {
  HelpList list = union_aidShowList();
  std::erase_if(list, [](auto& one) { return one->IsHelpedBy(Me()); });
  return list;
}

void UnionStore::GetUnionMemberHelpListData(const Reply<Response_Union_MemberHelpList>& reply) {
  if (!Counts(reply->errorCode)) return;
  helpFurnitureFlag = reply->furnitureFlag;
  helpShopExtenFlag = reply->shopFlag;
  onUnionMemberHelpListChg(reply->helpList);
}

void UnionStore::GetUnoinSetHelpData(const Reply<Response_Union_SetHelp>& reply) {
  if (!Took(reply->errorCode, UnionEvents::UNION_REQUEST_MEMBERHELPLIST)) return;
  helpFurnitureFlag = reply->furnitureFlag;
  helpShopExtenFlag = reply->shopFlag;
  onUnionMemberHelpListChg(reply->helpList);
}

void UnionStore::GetUnionHelpMemberData(const Reply<Response_Union_HelpMember>& reply) {
  if (Took(reply->errorCode, UnionEvents::UNION_REQUEST_MEMBERHELPLIST))
    onUnionMemberHelpListChg(reply->helpList);
}

// ---- Sciences and skills

std::shared_ptr<UnionScienceData> UnionStore::getUnionScienceDataByType(int type) const {
  auto found = unionScienceDic.find(type);
  return found == unionScienceDic.end() ? nullptr : found->second;
}

UnionStore::Sciences UnionStore::UnionScienceList() const {
  Sciences list;
  for (auto& [type, science] : unionScienceDic) list.push_back(science);
  std::ranges::stable_partition(list,
                                [](auto& one) { return one->serverData.type == int(Science::UnionLevelUp); });
  return list;
}

int UnionStore::UnionLevel() const {
  auto level = getUnionScienceDataByType(int(Science::UnionLevelUp));
  return level ? level->serverData.level : 1;
}

std::shared_ptr<UnionBuffData> UnionStore::GetUnionBuffData(int big_Type) const {
  auto found =
      std::ranges::find_if(unionBuffDatas, [&](auto& one) { return one->serverData.type == big_Type; });
  return found != unionBuffDatas.end() && (*found)->remainTime() > 0 ? *found : nullptr;
}

void UnionStore::setUnionScienceData(const OneUnionScienceData& record) {
  // A known entry is changed in place, so whoever holds its pointer sees the new level. A new slot
  // must be filled before the loop below calls Judge through it.
  auto& science = unionScienceDic[record.type];
  if (!science) science = std::make_shared<UnionScienceData>();
  // Has to come before the loop, as UnionLevel reads this same entry when the record is the
  // union's level.
  science->SetInfo(record);
  // A new level of the union opens others, also such as no reply names.
  for (auto& [type, other] : unionScienceDic)
    if (type == record.type || record.type == int(Science::UnionLevelUp)) other->Judge(UnionLevel());
}

void UnionStore::TakeSciences(std::vector<OneUnionScienceData> list) {
  std::ranges::sort(list, std::greater(), &OneUnionScienceData::type);
  for (const OneUnionScienceData& record : list) setUnionScienceData(record);
}

void UnionStore::setUnionSciendceSkillData(const OneUnionScienceSkillData& record) {
  auto typeOf = [](auto& one) { return one->serverData.type; };
  // This search relies on unionBuffDatas being in ascending order of type, and the insertion keeps
  // it so. With 2, 5 and 9 stored, type 7 goes in before 9, while type 5 finds its own entry and
  // renews it.
  auto place = std::ranges::lower_bound(unionBuffDatas, record.type, {}, typeOf);
  if (place == unionBuffDatas.end() || typeOf(*place) != record.type)
    place = unionBuffDatas.insert(place, std::make_shared<UnionBuffData>());
  UnionBuffData& skill = **place;
  skill.SetInfo(record);
  // A skill that still runs asks for its own renewal when it ends. The type is captured by value,
  // since the callback outlives the record.
  if (skill.remainTime() > 0)
    skill.end.Then([type = record.type] { Trigger(UnionEvents::UNION_REQUEST_SKILLREFRESH, type); });
}

void UnionStore::TakeFunds(int64_t coins) {
  union_uCoin = coins;
  onUnionCoidChanged();
}

void UnionStore::onUnionCoidChanged() {
  Trigger(GameEventType::ItemChangeEvent::UNION_UNIONCOIN, union_uCoin, union_uCoin);
}

void UnionStore::onScienceSkillDataChanged() {
  onUnionSkills.Fire();
  Tell("onUnionScienceDataChanged");
}

void UnionStore::GetUnionScienceListData(const Reply<Response_Union_ScienceList>& reply) {
  if (!Counts(reply->errorCode)) return;
  TakeSciences(reply->scienceList);
  TakeFunds(reply->unionPoint);
  Tell("onUnionScienceDataChanged");
}

void UnionStore::GetUnionScienceUpgradeData(const Reply<Response_Union_ScienceUpgrade>& reply) {
  if (!Took(reply->errorCode, UnionEvents::UNION_REQUEST_SCIENCELIST)) return;
  // Fires before the new sciences are stored, so a listener that reads them at this point still
  // gets the old levels.
  onUnionStudied.Fire();
  TakeSciences(reply->scienceList);
  TakeFunds(reply->unionPoint);
  Tell("onUnionScienceDataChanged");
}

void UnionStore::GetUnionScienceSkillListData(const Reply<Response_Union_ScienceSkillList>& reply) {
  if (!Counts(reply->errorCode)) return;
  // The records are merged in: a skill that the reply does not name stays as it was.
  for (const OneUnionScienceSkillData& record : reply->skillList) setUnionSciendceSkillData(record);
  TakeFunds(reply->unionPoint);
  onScienceSkillDataChanged();
}

void UnionStore::GetUnionScienceSkillUseData(const Reply<Response_Union_ScienceSkillUse>& reply) {
  if (!Took(reply->errorCode, UnionEvents::UNION_REQUEST_SKILLLIST)) return;
  onUnionStudied.Fire();
  setUnionSciendceSkillData(reply->skill);
  TakeFunds(reply->unionPoint);
  onScienceSkillDataChanged();
}

void UnionStore::GetUnionScienceSkillRefreshData(const Reply<Response_Union_ScienceSkillRefresh>& reply) {
  if (!Counts(reply->errorCode)) return;
  setUnionSciendceSkillData(reply->skill);
  TakeFunds(reply->unionPoint);
  onScienceSkillDataChanged();
}

}  // namespace game
