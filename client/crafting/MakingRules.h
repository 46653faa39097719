#pragma once
#include "client/config/EquipConfig.h"

namespace game {

// The rules of making that client and server share.

// What one making uses up. A component with the id 0 is none.
struct MakingCosts {
  std::vector<needMaterialsInfo> materials;
  std::array<needMaterialsInfo, 2> components;
};

enum class MilestoneReward {
  kLessMaterial = 1,
  kLessComponent1,
  kLessComponent2,
  kLessTime,     // by so many per cent
  kBetterPrice,  // 115 is 15 % more
  kUnlocksDrawing = 7,
  kBetterQuality  // so many times as likely
};

// What one making takes once so many milestones are reached.
MakingCosts CostsOf(const EquipDrawingsConfig& drawing, int milestones);
// 1 plus what the milestones add to the price of a piece.
float SellFactor(const EquipDrawingsConfig& drawing, int milestones);
// The qualities of the stacks that a component comes from, in the order in which they are used up.
std::vector<int> QualitiesFor(int wanted);
// What it takes not to wait that long.
int EnergyToFinish(const EquipDrawingsConfig& drawing, double secondsLeft);

}  // namespace game
