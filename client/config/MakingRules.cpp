/*
 * Works out what making a piece of equipment costs, how long it takes and what its milestones
 * improve. MilestonesFor turns the number of pieces made into a count of milestones, which the
 * other functions take as an argument. They pass it to ForReached, which hands them the reached
 * rewards one by one, and each picks out the types that concern it. Nothing is stored between
 * calls.
 */
#include "client/config/MakingRules.h"

#include <cmath>

namespace game {
namespace {

struct Step {
  int type, reward_id;
  float reward_value;
};

// Calls with each milestone that is reached. Without their texts: a server asks for all drawings at each request.
template <class Take>
void ForReached(const EquipDrawingsConfig& row, int milestones, Take take) {
  const Step all[] = {{row.progress1_reward_type, row.progress1_reward_id, row.progress1_reward_val},
                      {row.progress2_reward_type, row.progress2_reward_id, row.progress2_reward_val},
                      {row.progress3_reward_type, row.progress3_reward_id, row.progress3_reward_val},
                      {row.progress4_reward_type, row.progress4_reward_id, row.progress4_reward_val},
                      {row.progress5_reward_type, row.progress5_reward_id, row.progress5_reward_val}};
  // More than five milestones count as five; zero or fewer call nothing.
  for (int i = 0; i < std::min(milestones, int(std::size(all))); ++i) take(all[i]);
}

}  // namespace

std::vector<Maker> MakersOf(const EquipDrawingsConfig& drawing) {
  std::vector<Maker> makers;
  // The two lists belong together by index, so gaps are skipped here and not removed beforehand:
  // ids 3, 0, 7 with levels 2, 5 give maker 3 at level 2 and maker 7 at level 0.
  for (size_t i = 0; i < drawing.artisan_id.size(); ++i)
    if (drawing.artisan_id[i] > 0)
      makers.push_back({drawing.artisan_id[i], i < drawing.artisan_lv.size() ? drawing.artisan_lv[i] : 0});
  return makers;
}

MakingCosts CostsOf(const EquipDrawingsConfig& drawing, int milestones) {
  MakingCosts costs;
  costs.materials = drawing.GetNeedMaterialsInfos();
  costs.components = {{{drawing.component1_type, drawing.component1_id, drawing.component1_num},
                       {drawing.component2_type, drawing.component2_id, drawing.component2_num}}};
  ForReached(drawing, milestones, [&](const Step& step) {
    // The range test needs the enumerators between these two to be reductions as well. Which need
    // is lowered depends on reward_id alone, and it never falls below 0.
    if (step.type < int(MilestoneReward::kLessMaterial) || step.type > int(MilestoneReward::kLessComponent2))
      return;
    auto lower = [&](needMaterialsInfo& need) {
      if (need.needId == step.reward_id)
        need.needCount = std::max(0, need.needCount - int(step.reward_value));
    };
    std::ranges::for_each(costs.materials, lower);
    std::ranges::for_each(costs.components, lower);
  });
  return costs;
}

int MilestonesFor(const EquipDrawingsConfig& drawing, int made) {
  auto all = drawing.GetProgressItemInfos();
  // Since ForReached takes the first ones, the steps must be ordered by rising exp. With steps at
  // 5, 15 and 30, 15 pieces made give 2.
  return int(std::ranges::count_if(all, [&](const progressItemInfo& step) { return made >= step.exp; }));
}

int SecondsToMake(const EquipDrawingsConfig& drawing, int milestones, float fasterBy) {
  float seconds = float(drawing.production_time);
  ForReached(drawing, milestones, [&](const Step& step) {
    // Reductions multiply, and fasterBy divides afterwards: 600 seconds with two steps of 10 per
    // cent are 486, and 50 per cent faster makes them 324.
    if (step.type == int(MilestoneReward::kLessTime)) seconds *= 1 - step.reward_value / 100;
  });
  return std::max(1, int(std::lround(seconds / (1 + fasterBy / 100))));
}

float LuckFactor(const EquipDrawingsConfig& drawing, int milestones) {
  float factor = 1;
  ForReached(drawing, milestones, [&](const Step& step) {
    // Here the reward is itself a factor, so two of them multiply.
    if (step.type == int(MilestoneReward::kBetterQuality)) factor *= step.reward_value;
  });
  return factor;
}

float SellFactor(const EquipDrawingsConfig& drawing, int milestones) {
  float factor = 1;
  ForReached(drawing, milestones, [&](const Step& step) {
    // Here the reward is a percentage of the price, and only what exceeds 100 is added: 125 and
    // 110 together give 1.35.
    if (step.type == int(MilestoneReward::kBetterPrice)) factor += (step.reward_value - 100) * 0.01f;
  });
  return factor;
}

std::vector<int> QualitiesFor(int wanted) {
  constexpr int kSuper = 100, kBest = 5;
  std::vector<int> qualities;
  for (int quality = wanted; quality <= kBest; ++quality) qualities.push_back(quality);
  // The remainder maps both scales to one grade: 3 gives 3, 4, 5, 103, 104, 105, while 103 skips
  // the first loop and gives 103 to 105.
  for (int quality = kSuper + wanted % kSuper; quality <= kSuper + kBest; ++quality)
    qualities.push_back(quality);
  return qualities;
}

std::vector<needMaterialsInfo> PartsOf(const EquipDrawingsConfig& drawing) {
  std::vector<needMaterialsInfo> parts;
  // An id without a number, or the reverse, is ignored.
  size_t kinds = std::min(drawing.delete_material_id.size(), drawing.delete_material_num.size());
  for (size_t i = 0; i < kinds; ++i)
    parts.push_back(
        {needMaterialsInfo::kMaterial, drawing.delete_material_id[i], drawing.delete_material_num[i]});
  return parts;
}

int EnergyToFinish(const EquipDrawingsConfig& drawing, double secondsLeft) {
  // Also keeps the division below from a zero time.
  if (drawing.production_time <= 0 || secondsLeft <= 0) return 0;
  // The price is in proportion to the table's full time, not the shortened one, and rounds up: 100
  // energy for 400 seconds makes 90 seconds cost 23.
  return int(std::ceil(float(drawing.speed_up_energy) / float(drawing.production_time) * float(secondsLeft)));
}

}  // namespace game
