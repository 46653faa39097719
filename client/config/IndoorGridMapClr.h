#pragma once
#include "client/config/ConfigManager.h"
#include "client/core/MapUtils.h"

namespace game {

// Where a floor tile or a piece of wall begins.
struct CellPosition {
  int index = 0;  // names the tile; walls are numbered along the left wall, then along the right one
  int x = 0, y = 0;
  int dir = 0;  // 1 on the right wall
};

// How the shop is laid out at each of its levels.
class IndoorGridMapClr : public TSingletonHotfix<IndoorGridMapClr>, public IConfigManager {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "indoormap";
  static constexpr int kOutdoorColumns = StaticConstants::IndoorOffsetX, kOutdoorRows = 36;

  // By column and row: 0 where things may stand before the shop; empty before the table was read.
  std::vector<std::vector<int>> outdoorGrid;

  void InitCSVConfig() override;
  void ReLoadCSVConfig() override { InitCSVConfig(); }

  // The cells that the shop covers. False when there is no such level; the rectangle stays.
  virtual bool GetCurrIndoorSize(int level, CellRect& size) const;
  // Every second cell each way; none for an unknown level.
  virtual std::vector<CellPosition> GetfloorPosList(int maplevel) const;
  // Just beyond the last row and the last column.
  virtual std::vector<CellPosition> GetWallPosList(int maplevel) const;
  // The table's rows of columns indoors, by column and row. Of use to scripts alone: the shop's size decides.
  std::vector<std::vector<int>> maxIndoorGrid;
  // For scripts to fill.
  virtual void ResetMapGrid(int) {}
};

}  // namespace game
