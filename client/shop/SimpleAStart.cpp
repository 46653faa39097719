/*
 * Searches a way over a grid of cells, A* fashion. FindPath seeds the open list with the start,
 * then takes out one entry after another, closes its cell and enters or improves the neighbours
 * until the goal is closed. GeneratePath then follows the parents back. Costs, parents and marks
 * live in the grid's own cells, so a new search overwrites the last one's.
 */
#include "client/shop/SimpleAStart.h"

namespace game {

// Steps across corners cover the shorter side, straight ones the rest: 3 by 1 cells gives 30 + 4 =
// 34, which is one step of 14 and two of 10.
int SimpleAStart::GetNodesDistance(const PathNode& a, const PathNode& b) {
  int dx = std::abs(a.cellX - b.cellX), dy = std::abs(a.cellY - b.cellY);
  return 10 * std::max(dx, dy) + 4 * std::min(dx, dy);
}

PathNode* SimpleAStart::TakeBest() {
  size_t best = 0;
  for (size_t i = 1; i < _openList.size(); ++i)
    if (_openList[i].F < _openList[best].F && _openList[i].H < _openList[best].H) best = i;
  PathNode* node = _openList[best].node;
  _openList.erase(_openList.begin() + ptrdiff_t(best));
  return node;
}

std::vector<const PathNode*> SimpleAStart::FindPath(PathGrid& map, int startX, int startY, int endX,
                                                    int endY) {
  if (!map.Has(startX, startY) || !map.Has(endX, endY)) return {};
  PathNode *start = &map(startX, startY), *end = &map(endX, endY);
  mapGrid = &map;
  // A new number makes the marks of earlier searches stale, so the grid needs no clearing.
  ++search_;
  start->search = search_;
  start->isClosed = false;
  start->G = 0;
  start->H = GetNodesDistance(*start, *end);
  start->parent = nullptr;
  _openList.assign(1, {start->H, start->H, start});
  while (!_openList.empty()) {
    PathNode* pick = TakeBest();
    pick->isClosed = true;
    if (pick == end) break;
    for (PathNode* next : GetNeibourhood(*pick)) {
      bool isFound = next->search == search_;
      if (isFound && next->isClosed) continue;
      int g = pick->G + GetNodesDistance(*next, *pick);
      if (isFound && g >= next->G) continue;
      next->G = g;
      next->H = GetNodesDistance(*next, *end);
      next->parent = pick;
      next->search = search_;
      next->isClosed = false;
      Open entry{next->G + next->H, next->H, next};
      if (isFound)
        *std::ranges::find(_openList, next, &Open::node) = entry;
      else
        _openList.push_back(entry);
    }
  }
  // A blocked goal is not among the neighbours, so the list runs empty and the goal stays
  // unclosed.
  if (end->search != search_ || !end->isClosed) return {};
  return GeneratePath(*start, *end);
}

std::vector<PathNode*> SimpleAStart::GetNeibourhood(const PathNode& node) {
  std::vector<PathNode*> found;
  PathGrid* grid = mapGrid;
  if (!grid) return found;
  found.reserve(8);
  for (int y = node.cellY - 1; y <= node.cellY + 1; ++y)
    for (int x = node.cellX - 1; x <= node.cellX + 1; ++x)
      if (grid->Has(x, y) && !(*grid)(x, y).isObstacle && (x != node.cellX || y != node.cellY))
        found.push_back(&(*grid)(x, y));
  return found;
}

std::vector<const PathNode*> SimpleAStart::GeneratePath(const PathNode& start, const PathNode& end) {
  std::vector<const PathNode*> way;
  auto isStart = [&](const PathNode& node) { return node.cellX == start.cellX && node.cellY == start.cellY; };
  const PathNode* node = mapGrid ? mapGrid->At(end.cellX, end.cellY) : nullptr;
  for (; node && !isStart(*node); node = node->parent) way.push_back(node);
  std::ranges::reverse(way);
  return way;
}

}  // namespace game
