#pragma once
#include "client/config/ItemConfig.h"
#include "client/config/UnionRules.h"
#include "client/config/WorkerConfig.h"
#include "client/core/GameTimer.h"
#include "client/core/Moment.h"
#include "client/messages/UnionAidMessages.h"
#include "client/messages/UnionMessages.h"
#include "client/messages/UnionTaskMessages.h"
#include "engine/reflect/Property.h"

namespace game {

// What a member is called by his job, in the player's language.
std::string UnionJobName(int64_t job, int gender);

// One member, as windows and the hall show him.
struct UnionMemberInfo {
  std::string userId;
  std::string _nickName;  // as stored
  int gender = 0, memberJob = 0, level = 0;
  int64_t invest = 0, worth = 0;
  RoleDress roleDress;

  PROPERTY std::string nickName() const;
  void SetInfo(const UnionMember& data);
};

// A union in full: the president first, then by job, investment and level.
struct UnionDetailInfo {
  std::string unionId, unionName;
  int unionLevel = 0;
  std::string presidentUserId, presidentNickName;
  int enterSetting = 0, enterLevel = 0;
  int64_t enterInvest = 0;
  int memberNumLimit = 0;
  std::vector<UnionMemberInfo> memberList;

  void SetInfo(const UnionDetailData& data);
  // Of all members together.
  int64_t Worth() const;
  // None for somebody else.
  std::optional<UnionMemberInfo> Member(const std::string& userId) const;
  UnionDoor Door() const {
    return {enterSetting, enterLevel, enterInvest, int(memberList.size()), memberNumLimit};
  }
};

// Somebody who asks for aid.
struct UnionMemberHelpData {
  OneHelpData severData;
  Moment end;  // of what he builds

  explicit UnionMemberHelpData(const OneHelpData& data);
  PROPERTY int remainTime() const { return end.Left(); }
  PROPERTY int cooltime() const { return end.Time(); }  // on the server's clock
  bool IsHelpedBy(const std::string& userId) const;
};

// A task on the union's board.
struct UnionTaskData {
  OneUnionTaskData data;
  Moment end;
  const UnoinTaskConfig* config = nullptr;
  const ArtisanNPCConfigData* npcConfig = nullptr;
  const itemConfig *selfAwardConfig = nullptr,
                   *unionAwardConfig = nullptr;  // the member's reward, the union's
  std::string atlas, icon;
  std::string about;  // a source text

  explicit UnionTaskData(const OneUnionTaskData& record) { SetInfo(record); }
  void SetInfo(const OneUnionTaskData& record);
  PROPERTY int remainTime() const { return end.Left(); }
  PROPERTY int endTime() const { return end.Time(); }  // on the server's clock
  // What it is about, in the player's language.
  PROPERTY std::string strParam_2() const;
  PROPERTY std::string StrParam_2() const { return strParam_2(); }
};

// How far the union is with one science.
struct UnionScienceData {
  enum State { kLocked, kCanUnlock, kResting, kCanRise };

  OneUnionScienceData serverData;
  const UnionTechnologyConfig *config = nullptr,
                              *nextLvCfg = nullptr;  // of this level, at least the first; the next
  const UnionLevelConfig *unionLvCfg = nullptr, *unionNextLvCfg = nullptr;  // only for the union's own level
  int state = kLocked;

  void SetInfo(const OneUnionScienceData& record);
  void Judge(int unionLevel);
};

// A skill that the union has used; it may be over.
struct UnionBuffData {
  OneUnionScienceSkillData serverData;
  Moment end;

  void SetInfo(const OneUnionScienceSkillData& record);
  PROPERTY int remainTime() const { return end.Left(); }
  PROPERTY int endTime() const { return end.Time(); }  // on the server's clock
  // The row of the skill; null when the table has none.
  PROPERTY const UnionTechnologyConfig* config() const;
};

}  // namespace game
