#pragma once
#include "client/config/EquipConfig.h"
#include "client/core/StaticConstants.h"

namespace game {

// The rules of making that client and server share.

// What one making uses up. A component with the id 0 is none.
struct MakingCosts {
  std::vector<needMaterialsInfo> materials;
  std::array<needMaterialsInfo, 2> components;
};

// Somebody who works on a piece, and what he has to have learned.
struct Maker {
  int workerId = 0, level = 0;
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

// What the stars of a drawing are paid with.
constexpr int kStarItem = StaticConstants::EquipStarUpItemId;

std::vector<Maker> MakersOf(const EquipDrawingsConfig& drawing);
// How a drawing is learned: its column `unlock_type`.
enum class DrawingWay { kWorker = 1, kMaking, kElsewhere };
// The other drawing that has to be made so often for it; 0 when it is learned another way.
inline int TaughtBy(const EquipDrawingsConfig& drawing) {
  return drawing.unlock_type == int(DrawingWay::kMaking) ? drawing.unlock_val_01 : 0;
}
// Who teaches the player a drawing of the kind that people know.
inline Maker TeacherOf(const EquipDrawingsConfig& drawing) {
  return {drawing.unlock_val_01, drawing.unlock_val_02};
}
// What one making takes once so many milestones are reached.
MakingCosts CostsOf(const EquipDrawingsConfig& drawing, int milestones);
// How many milestones so many pieces reach.
int MilestonesFor(const EquipDrawingsConfig& drawing, int made);
// How long one making takes when workers and decorations add so many per cent to the speed.
int SecondsToMake(const EquipDrawingsConfig& drawing, int milestones, float fasterBy);
// How many times as likely as in the table the milestones make pieces that are better than plain.
float LuckFactor(const EquipDrawingsConfig& drawing, int milestones);
// 1 plus what the milestones add to the price of a piece.
float SellFactor(const EquipDrawingsConfig& drawing, int milestones);
// The qualities that will do where this one is asked for, in the order in which they are used up. Extraordinary pieces
// stand in for plain ones of their quality, never the other way round.
std::vector<int> QualitiesFor(int wanted);
// What is left of one piece that is taken apart.
std::vector<needMaterialsInfo> PartsOf(const EquipDrawingsConfig& drawing);
// What it takes not to wait that long.
int EnergyToFinish(const EquipDrawingsConfig& drawing, double secondsLeft);

}  // namespace game
