#pragma once
#include <vector>

#include "client/core/StaticConstants.h"

namespace game {

// One cell of a grid. The shop knows three kinds that differ by an offset:
//   map cells      all that is drawn; a step in x leads to the right and back, a step in y to the left and back
//   indoor cells   the shop's own grid, from map column 6 on
//   outdoor cells  the strip before the shop's door: the same numbers as map cells
struct MapCell {
  int x = 0, y = 0, z = 0;

  bool operator==(const MapCell&) const = default;
  MapCell operator+(const MapCell& o) const { return {x + o.x, y + o.y, z + o.z}; }
  MapCell operator-(const MapCell& o) const { return {x - o.x, y - o.y, z - o.z}; }
};

// Cells from a first to a last column and row.
struct CellRect {
  int xMin = 0, yMin = 0, xMax = 0, yMax = 0;

  bool operator==(const CellRect&) const = default;
  // The last column and row belong to it.
  bool Contains(int x, int y) const { return x >= xMin && x <= xMax && y >= yMin && y <= yMax; }
  // They do not.
  bool ContainsWithoutLast(int x, int y) const { return x >= xMin && x < xMax && y >= yMin && y < yMax; }
  CellRect Moved(int x, int y) const { return {xMin + x, yMin + y, xMax + x, yMax + y}; }
  MapCell Clamp(const MapCell& cell) const {
    return {std::clamp(cell.x, xMin, xMax), std::clamp(cell.y, yMin, yMax), cell.z};
  }
};

// A value for each cell from (0, 0) on.
template <class T>
class CellGrid {
 public:
  CellGrid() = default;
  CellGrid(int width, int height) : width_(width), height_(height), values_(size_t(width) * height) {}

  int Width() const { return width_; }
  int Height() const { return height_; }
  bool Has(int x, int y) const { return x >= 0 && x < width_ && y >= 0 && y < height_; }
  T& operator()(int x, int y) { return values_[size_t(x) * height_ + y]; }
  const T& operator()(int x, int y) const { return values_[size_t(x) * height_ + y]; }
  void Fill(const T& value) { values_.assign(values_.size(), value); }
  bool IsEmpty() const { return values_.empty(); }

 private:
  int width_ = 0, height_ = 0;
  std::vector<T> values_;
};

// From cells to places of the world and back, and what stands before what.
struct MapUtils {
  // The lowest corner of the cell.
  static Vec3 CellPosToWorldPos(const MapCell& cell) {
    Vec2 size = StaticConstants::CellSize;
    return {size.x * float(cell.x - cell.y) * 0.5f, size.y * float(cell.x + cell.y) * 0.5f};
  }
  static Vec3 CellPosToCenterPos(const MapCell& cell) { return CellPosToWorldPos(cell) + Vec3{0, 0.25f}; }
  static MapCell WorldPosToCellPos(const Vec3& pos);
  // Whether people who stand there cover each other on the screen.
  static bool AreCrowded(const MapCell& a, const MapCell& b);
  // Below a place of the screen, in pixels.
  static MapCell CellUnder(Vec2 screen);
  static MapCell IndoorCellposToMapCellPos(const MapCell& local) { return local + kIndoorOffset; }
  static MapCell MapCellPosToIndoorCellpos(const MapCell& local) { return local - kIndoorOffset; }
  // The order of a sprite whose lowest corner stands at (x, y) on so many cells: greater is drawn later.
  static int GetTileMapOrder(float y, float x, int sizeX, int sizeY);

  // No map reaches farther; what a server places beyond is left out.
  static constexpr CellRect kEverywhere{-1000, -1000, 1000, 1000};
  static constexpr MapCell kIndoorOffset{StaticConstants::IndoorOffsetX, StaticConstants::IndoorOffsetY, 0};
};

}  // namespace game
