// What he invests outside the shop.
#include "server/Town.h"

#include "career/Do.h"
#include "server/Workers.h"

namespace career {

// Nobody invests in what does nothing for him.
bool Shopkeeper::HasUseFor(const BuildingConfig& building) const {
  using Type = kCityBuildingType;
  // What a goal or the main line asks for is worth the money even if the checks below would turn
  // it down.
  if (Lacks(SevenDayTaskType::kBuildingLevel, building.id) ||
      (building.architecture_type == int(Type::Science) && Lacks(SevenDayTaskType::kScience)) ||
      IsAsked(MainTaskType::kInvest, building.id) || IsAsked(MainTaskType::kBuildingLevel, building.id))
    return true;
  if (building.architecture_type == int(Type::Resource)) {
    // A building that supplies a material helps only while a bin for that material stands in the
    // shop.
    const ResourceBinUpgradeConfig* bin =
        rules_.bins.First([&](const ResourceBinUpgradeConfig& row) { return row.build_id == building.id; });
    return bin && IsMaterialHeld(bin->item_id);
  }
  if (building.id == CityBuildingId::Heroes) {
    // Worth raising once a hero has reached the level the building allows: with an effect of 10, a
    // hero at 10 is reason enough, heroes at 9 are not.
    int highest = int(server::EffectOf(Me(), building.id, rules_));
    return std::ranges::any_of(Me().heroes, [&](const HeroInfo& hero) { return hero.level >= highest; });
  }
  if (building.architecture_type != int(Type::Science)) return false;
  if (building.unlock_type != int(kCityBuildingUnlockType::NeedOneWorker))
    return building.id == CityBuildingId::Trade || building.id == CityBuildingId::Engineering;
  // Here unlock_id names a worker. Without him the building is useless; with him it pays once his
  // level has caught up with its effect.
  const WorkerInfo* pupil = server::FindWorker(Me(), building.unlock_id);
  return pupil && pupil->workerLevel >= int(server::EffectOf(Me(), building.id, rules_));
}

void Shopkeeper::WishForTown(std::vector<Purchase>& wishes) {
  for (const BuildData& known : server::TownOf(Me(), Now(), rules_).buildData) {
    const BuildingConfig* row = rules_.buildings.Find(known.buildId);
    const BuildingUpgradeConfig* level = rules_.LevelOf(known.buildId, known.buildLevel);
    // Passes over buildings whose state is 0 and those with no further level.
    if (!known.buildState || !rules_.LevelOf(known.buildId, known.buildLevel + 1) || !HasUseFor(*row))
      continue;
    // The clicks still missing, paid in one request: if a level takes 20 and 15 are in, he pays
    // for 5.
    int clicks = level->click_num - known.buildCostCount;
    uint64_t gems,
        gold = InvestCost(rules_.investments.All(), known.oneSelfCostCount, clicks, row->cost_grade, gems);
    // Becomes a great wish when the main line waits for this level, so that Spend saves for it.
    // The closure keeps its own copy of known, since it runs after this loop has ended.
    wishes.push_back({Concat("level ", known.buildLevel + 1, " of ", known.buildId), int64_t(gold),
                      [=, this] {
                        Request_City_BuildCost request;
                        request.buildId = known.buildId;
                        request.buildCostCount = clicks;
                        return Do<Response_City_BuildDataChanged>("town", request, kPurchase);
                      },
                      IsAsked(MainTaskType::kBuildingLevel, known.buildId)});
  }
}

}  // namespace career
