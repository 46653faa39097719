#pragma once
#include "client/config/JourneyRules.h"
#include "client/core/Moment.h"
#include "client/messages/ExploreMessages.h"
#include "engine/base/Object.h"
#include "engine/reflect/Property.h"

namespace game {

enum class EExploreSlotType { None, Normal, Tower, GoldCastle };

// A place from which parties leave, and how the one that is out gets on.
class ExploreSlotData : public Object {
  SCRIPTED
 public:
  virtual void setData(const ExploreSlot& slotData);
  virtual bool isIdle() const { return exploreState == int(kExploreSlotState::Idle); }
  virtual bool isExploring() const { return exploreState == int(kExploreSlotState::Exploring); }
  virtual bool isFinished() const { return exploreState == int(kExploreSlotState::Finish); }
  // The scripts show it.
  virtual bool isRefuge() const { return slotType == int(EExploreSlotType::Tower); }

  PROPERTY virtual int exploringRemainTime() const { return homecoming.Left(); }

  int slotId = 0, exploreId = 0, exploreTotalTime = 0;
  Moment homecoming;  // then the server is asked how it went
  int exploreState = 0, exploreType = 0, useItemId = 0, slotType = 0;
  std::vector<int> heroInfoUIds;  // of those who are out

  // For scripts.
  PROPERTY virtual int exploringEndTime() const { return homecoming.Time(); }
};

// One target of an area: a material, or its boss.
struct ExploreItemData {
  int type = 0;  // kExploreTarget
  int id = 0;    // of the material, or the boss
  int unlockState = 0, unlockLevel = 0;
  std::vector<int> awards;  // items

  void setData(int kind, int what, int group, int unlocked);
};

// What helps every party now.
JourneyBuffs BuffsNow();

// An area and what the player has reached there.
class ExploreGroup : public Object, public AreaGains {
  SCRIPTED
 public:
  virtual void setData(const ExploreGroupData& data);
  virtual bool isOpen() const { return groupData.groupState == int(EExploreGroupState::Open); }
  // What heroes learn here, with all that runs now.
  PROPERTY virtual float AddExpPercent() const { return addExpPercent * BuffsNow().ExperienceFactor(); }
  // How long journeys take here, the same way.
  PROPERTY virtual float ExploreTimePercent() const;

  ExploreGroupData groupData;
  std::vector<int> dfficLevel{0, 0, 0};  // which level opens each difficulty
  int unlockNextExploreLevel = 0;        // the level of the area before that opens this one
  std::vector<ExploreItemData> explores;
  Moment bossEnd;  // of the fight with him, or of his rest

  // For scripts.
  PROPERTY virtual int bossEndTime() const { return bossEnd.Time(); }

 private:
  virtual void MakeTargets();
  NOT_REFLECTED std::unique_ptr<Object> countdown_;  // of the record's seconds
};

}  // namespace game
