/*
 * Picks loading tips at random and looks up music names, with an empty string wherever no row
 * fits.
 */
#include "client/config/MediaConfig.h"

#include "client/config/Pick.h"

namespace game {

std::string GameTipsConfigManager::GetRandemTipsStr() const {
  // With no rows to draw from, the pick is a null pointer, hence the check below.
  const GameTipsConfig* row = ListExstensions::GetRandomElement(cfgsList.All());
  return row ? row->tips : std::string();
}

std::string GameTipsConfigManager::GetRandomTipsByType(TipsType tipsType) const {
  const GameTipsConfig* row =
      ListExstensions::GetRandomElement(cfgsList.Where([&](auto& row) { return row.type == int(tipsType); }));
  return row ? row->tips : std::string();
}

std::string MusicConfigManager::GetMusicName(int id) const {
  const MusicConfig* row = GetConfig(id);
  return row ? row->name : std::string();
}

}  // namespace game
