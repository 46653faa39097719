/*
 * Answers questions about what the shop's growth costs and how the camera moves, from rows held in
 * tables. Slot costs and level experience are worked out from the rows on every call. The camera
 * rows of three move types are picked out once, right after the table loads, and `GetConfg` hands
 * those out later, so `InitCSVConfig` has to run before it.
 */
#include "client/config/ShopConfig.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/Logger.h"

namespace game {

std::vector<const FieldCostConfig*> FieldConfigManager::GetFieldCostCfgs(int type) const {
  return data.Where([&](auto& row) { return row.type == type; });
}

const FieldCostConfig* FieldConfigManager::GetFieldConfig(int type, int sequence) const {
  auto* found = data.First([&](auto& row) { return row.type == type && row.sequence == sequence; });
  if (!found) Logger::Debug("查找FieldCostConfig配置失败: type = ", type);
  return found;
}

// Counts rows in table order, not by their `level`: 3 adds up the first three rows, 0 or less
// gives 0, and a number beyond the table gives the total.
int64_t ShopkeeperUpconfigManager::GetExpVal(int curLevel) const {
  int64_t sum = 0;
  for (auto* row : table_.All())
    if (curLevel-- > 0) sum += row->experience;
  return sum;
}

float CameraMoveConfig::X_revise() const { return gameFacts.isLandscape() ? x_revise_landscape : x_revise; }
float CameraMoveConfig::Y_revise() const { return gameFacts.isLandscape() ? y_revise_landscape : y_revise; }

void CameraMoveConfigManager::InitCSVConfig() {
  TableManager::InitCSVConfig();
  // There is no early exit, so a later row of the same type replaces an earlier one; null if the
  // type has no row.
  auto last = [&](kCameraMoveType type) {
    const CameraMoveConfig* found = nullptr;
    for (auto* row : table_.All())
      if (row->type == int(type)) found = row;
    return found;
  };
  // These point at rows of the table, so they must be picked again after every load.
  furnitureUpCfg = last(kCameraMoveType::furnitureUp);
  shopperDealCfg = last(kCameraMoveType::shopperDeal);
  citySceneCfg = last(kCameraMoveType::citySecene);
}

const CameraMoveConfig* CameraMoveConfigManager::GetConfg(kCameraMoveType moveType, int level) const {
  auto isSize = [&](auto& row) { return row.type == int(moveType) && row.level == level; };
  // Only `shopExtend` needs a search here, because its level counts; `none` and unknown types fall
  // through to the fallback.
  const CameraMoveConfig* found = moveType == kCameraMoveType::shopExtend    ? table_.First(isSize)
                                  : moveType == kCameraMoveType::furnitureUp ? furnitureUpCfg
                                  : moveType == kCameraMoveType::shopperDeal ? shopperDealCfg
                                  : moveType == kCameraMoveType::citySecene  ? citySceneCfg
                                                                             : nullptr;
  if (found) return found;
  static const char* const kNames[] = {"none", "shopExtend", "furnitureUp", "shopperDeal", "citySecene"};
  // The cast turns a negative type into a huge number, so one comparison catches both ends and
  // such a type is logged as a number.
  std::string name = size_t(moveType) < std::size(kNames) ? kNames[int(moveType)] : ToText(int(moveType));
  LogError("未找到对应相机高度配置  moveType : ", name, "    level : ", level);
  // Static, so that the returned pointer outlives the call. All misses share this object, and its
  // zooms are read afresh each time.
  static CameraMoveConfig fallback;
  fallback.zoom1 = WorldPar(Par::CameraHeight);
  fallback.zoom2 = WorldPar(Par::CloseCameraHeight);
  return &fallback;
}

}  // namespace game
