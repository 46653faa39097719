/*
 * Reads the map table into two grids and derives from a shop level where floor tiles and wall
 * pieces go. InitCSVConfig fills the grids. The two position lists do not use them: they ask
 * GetCurrIndoorSize for the level's rectangle and stay empty when it returns false.
 */
#include "client/config/IndoorGridMapClr.h"

#include "client/config/ShopConfig.h"
#include "client/core/Logger.h"

namespace game {

void IndoorGridMapClr::InitCSVConfig() {
  constexpr int kFirstOutdoorRow = 101;
  Logger::Debug("====================初始化地图网格========================");
  // Both grids go back to zeros before the table is looked up, so a reload drops the old values
  // even when the table is missing.
  outdoorGrid.assign(kOutdoorColumns, std::vector<int>(kOutdoorRows));
  maxIndoorGrid.assign(StaticConstants::IndoorMaxX, std::vector<int>(StaticConstants::IndoorMaxY));
  const std::string* csv = CSVParser::GetCSV(CONFIG_NAME);
  if (!csv) return LogError("CSV cache not found : ", CONFIG_NAME);
  for (const auto& cells : CSVParser::Deserialize(*csv, CSVParser::kSkipLine)) {
    if (cells[0].empty()) continue;
    auto id = ToNumber<int>(cells[0]);
    if (!id) LogError(CONFIG_NAME, ": a row is called ", cells[0]);
    if (!id) continue;
    bool isIndoor = *id < kFirstOutdoorRow;
    for (int y = 0; y + 1 < int(cells.size()); ++y) {
      std::string_view cell = Trim(cells[y + 1]);
      if (cell.empty()) continue;
      auto value = ToNumber<int>(cell);
      // Ids below 101 are indoor columns, the others outdoor ones counted from 101: in row 103 the
      // sixth cell goes to outdoorGrid[2][4]. A negative id turns into a huge size_t and fails the
      // bound check below.
      size_t x = size_t(isIndoor ? *id : *id - kFirstOutdoorRow);
      auto& grid = isIndoor ? maxIndoorGrid : outdoorGrid;
      if (value && x < grid.size() && size_t(y) < grid[x].size())
        grid[x][size_t(y)] = *value;
      else
        LogError(CONFIG_NAME, ": row ", *id, " has no place for its value ", y, ", ", cell);
    }
  }
  Logger::Debug("===========地图网格块初始化完成============");
}

bool IndoorGridMapClr::GetCurrIndoorSize(int level, CellRect& size) const {
  const ExtensionConfig* row = ExtensionConfigManager::inst()->GetExtensionConfig(level);
  if (!row) return false;
  CellRect read{row->cell_minx, row->cell_miny, row->cell_maxx, row->cell_maxy};
  constexpr CellRect kAll{0, 0, StaticConstants::IndoorMaxX - 1, StaticConstants::IndoorMaxY - 1};
  if (!kAll.Contains(read.xMin, read.yMin) || !kAll.Contains(read.xMax, read.yMax)) {
    LogError("The shop of level ", level, " does not fit into its map");
    return false;
  }
  size = read;
  return true;
}

std::vector<CellPosition> IndoorGridMapClr::GetfloorPosList(int maplevel) const {
  std::vector<CellPosition> list;
  CellRect size;
  if (!GetCurrIndoorSize(maplevel, size)) return list;
  for (int x = size.xMin; x < size.xMax; x += StaticConstants::floorSize)
    for (int y = size.yMin; y < size.yMax; y += StaticConstants::floorSize)
      list.push_back({StaticConstants::IndoorMaxY * y + StaticConstants::IndoorMaxX * x, x, y, 0});
  return list;
}

std::vector<CellPosition> IndoorGridMapClr::GetWallPosList(int maplevel) const {
  std::vector<CellPosition> list;
  CellRect size;
  if (!GetCurrIndoorSize(maplevel, size)) return list;
  // The list's size is the next index, so the numbers run on from one wall to the other. With x
  // and y from 4 to 9, this loop gives 0 to 2 at y 10 and the next one 3 to 5 at x 10.
  for (int x = size.xMin; x < size.xMax; x += 2) list.push_back({int(list.size()), x, size.yMax + 1, 0});
  for (int y = size.yMin; y < size.yMax; y += 2) list.push_back({int(list.size()), size.xMax + 1, y, 1});
  return list;
}

}  // namespace game
