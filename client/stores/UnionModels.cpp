/*
 * Turns the server's records of a union into what windows show: members, aid, tasks, sciences and
 * skills. The SetInfo methods copy a record and, where tables are involved, look up the rows that
 * belong to it. End times go into a Moment, from which the remaining time is read. A science needs
 * SetInfo before Judge, because its state is judged from the record and rows found there.
 */
#include "client/stores/UnionModels.h"

#include "client/config/EquipConfig.h"
#include "client/config/ExploreConfig.h"
#include "client/config/PeopleNames.h"
#include "client/config/Wording.h"
#include "client/core/StaticConstants.h"

namespace game {

// ---- Members

std::string UnionJobName(int64_t job, int gender) {
  switch (EUnionJob(job)) {
    case EUnionJob::Common:
      return CallingText("成员", gender);
    case EUnionJob::Manager:
      return CallingText("管理员", gender);
    case EUnionJob::President:
      return CallingText("会长", gender);
  }
  // A job outside the three has no name and gives an empty text.
  return "";
}

// Worked out from the id and the stored name whenever it is read; _nickName itself stays as the
// server sent it.
std::string UnionMemberInfo::nickName() const { return NameOf(userId, _nickName); }

void UnionMemberInfo::SetInfo(const UnionMember& data) {
  userId = data.userId;
  _nickName = data.nickName;
  gender = data.gender;
  memberJob = data.memberJob;
  level = data.level;
  invest = data.invest;
  constexpr int64_t kMost = 1'000'000'000'000'000;  // those of a whole union can be added up
  // Negative worth becomes 0. At this limit more than nine thousand members still fit into the
  // 64-bit sum of Worth().
  worth = std::clamp<int64_t>(data.worth, 0, kMost);
  roleDress = data.roleDress;
}

void UnionDetailInfo::SetInfo(const UnionDetailData& data) {
  unionId = data.unionId;
  unionName = data.unionName;
  unionLevel = data.unionLevel;
  presidentUserId = data.presidentUserId;
  presidentNickName = data.presidentNickName;
  enterSetting = data.enterSetting;
  enterLevel = data.enterLevel;
  enterInvest = data.enterInvest;
  memberNumLimit = data.memberNumLimit;
  // Without this a second SetInfo would list every member twice.
  memberList.clear();
  for (const UnionMember& member : data.memberList) memberList.emplace_back().SetInfo(member);
  // Highest first, by job, then investment, then level: of two members with the same job, 800
  // invested at level 2 stands before 500 at level 9. Members equal in all three keep the server's
  // order.
  std::ranges::stable_sort(memberList, std::greater(), [](const UnionMemberInfo& member) {
    return std::tuple(member.memberJob, member.invest, member.level);
  });
}

int64_t UnionDetailInfo::Worth() const {
  int64_t worth = 0;
  for (const UnionMemberInfo& member : memberList) worth += member.worth;
  return worth;
}

// Hands out a copy, which outlasts the next SetInfo but does not pass changes back to the list.
std::optional<UnionMemberInfo> UnionDetailInfo::Member(const std::string& userId) const {
  auto found = std::ranges::find(memberList, userId, &UnionMemberInfo::userId);
  return found == memberList.end() ? std::nullopt : std::optional(*found);
}

// ---- Aid

UnionMemberHelpData::UnionMemberHelpData(const OneHelpData& data) : severData(data) {
  end.Set(data.stateEndTime);
}

bool UnionMemberHelpData::IsHelpedBy(const std::string& userId) const {
  return std::ranges::count(severData.memberList, userId, &OneUnionMemberHelpData::userId);
}

// ---- Tasks

void UnionTaskData::SetInfo(const OneUnionTaskData& record) {
  // The values are those of big_type in the task table: kFind is 4, kEarn 5, kInvest 6 and
  // kExplore 7. Any other value keeps the task's own picture and an empty `about`.
  enum About { kMake = 1, kGather = 3, kFind, kEarn, kInvest, kExplore };
  data = record;
  end.Set(record.endTime);
  config = UnionTaskConfigManager::inst()->GetConfig(record.taskId);
  // The record and its end time are already set here and config is null; the fields below keep
  // what they held before.
  if (!config) return LogError("联盟悬赏任务配置表 未读取到该id ： ", record.taskId);
  npcConfig = ArtisanNPCConfigManager::inst()->GetConfig(config->npc_id);
  selfAwardConfig = ItemconfigManager::inst()->GetConfig(config->reward_type);
  unionAwardConfig = ItemconfigManager::inst()->GetConfig(config->union_reward_type);

  // The task's own picture is the default; it stays when the target has no row or is only a
  // number.
  atlas = config->atlas;
  icon = config->icon;
  about.clear();
  // The rows differ in type, so the columns for picture and name are passed as member pointers. A
  // null row changes nothing, which the exploring tasks rely on, as they pass theirs unchecked.
  auto look = [this](const auto* row, const std::string& sheet, auto picture, auto name) {
    if (!row) return;
    atlas = sheet;
    icon = row->*picture;
    about = row->*name;
  };
  int target = record.taskTargetId;
  if (config->big_type == kMake) {
    // Checked here already, because row->atlas is read before `look` could test the row.
    if (const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(target))
      look(row, row->atlas, &EquipDrawingsConfig::icon, &EquipDrawingsConfig::name);
  } else if (config->big_type == kGather || config->big_type == kFind) {
    if (const auto* row = ItemconfigManager::inst()->GetConfig(target))
      look(row, row->atlas, &itemConfig::icon, &itemConfig::name);
  } else if (config->big_type == kExplore) {
    look(ExploreInstanceConfigManager::inst()->GetConfig(target), StaticConstants::exploreAtlas,
         &ExploreInstanceConfigData::instance_icon, &ExploreInstanceConfigData::instance_name);
  } else if (config->big_type == kEarn || config->big_type == kInvest) {
    // The target is an amount here, not an id: 5000 is shown as "5000".
    about = ToText(target);
  }
}

// Translated on reading, so `about` can stay a source text.
std::string UnionTaskData::strParam_2() const { return LocalText(about); }

// ---- Sciences and skills

void UnionScienceData::SetInfo(const OneUnionScienceData& record) {
  serverData = record;
  const auto* sciences = UnionTechnologyConfigManager::inst();
  // Level 0 has no row of its own and shows the first: at level 0 both rows are those of level 1,
  // at level 3 they are those of 3 and 4.
  config = sciences->GetConfig(record.type, std::max(1, record.level));
  nextLvCfg = sciences->GetConfig(record.type, record.level + 1);
  if (record.type != int(EUnionScienceType::UnionLevelUp)) return;
  unionLvCfg = UnionLevelConfigManager::inst()->GetConfig(std::max(1, record.level));
  unionNextLvCfg = UnionLevelConfigManager::inst()->GetConfig(record.level + 1);
}

void UnionScienceData::Judge(int unionLevel) {
  // Comes first, so the union's own level can rise whether or not the science table has a row for
  // it.
  if (serverData.type == int(EUnionScienceType::UnionLevelUp))
    state = kCanRise;
  else if (!config)
    state = kResting;
  else if (!serverData.level)
    state = IsOpenTo(unionLevel, config) ? kCanUnlock : kLocked;
  else
    state = IsOpenTo(unionLevel, nextLvCfg) ? kCanRise : kResting;
}

void UnionBuffData::SetInfo(const OneUnionScienceSkillData& record) {
  serverData = record;
  end.Set(record.time);
}

const UnionTechnologyConfig* UnionBuffData::config() const {
  // Looked up on each call; a skill at level 0 gets the row of level 1.
  return UnionTechnologyConfigManager::inst()->GetConfig(serverData.type, std::max(1, serverData.level));
}

}  // namespace game
