#pragma once
#include "client/core/MapUtils.h"
#include "client/core/Singleton.h"
#include "engine/reflect/Property.h"

namespace game {

// One cell that people may walk on. The costs and the parent belong to the search that is running.
struct PathNode {
  int cellX = 0, cellY = 0;  // its place in the grid
  MapCell WorldPos;          // the map cell
  bool isObstacle = true;
  int G = 0, H = 0;  // the way here, and at least to the goal; 10 for a step and 14 for one across a corner
  PathNode* parent = nullptr;
  uint32_t search = 0;  // the last one that found it
  bool isClosed = false;

  void setState(bool obstacle) { isObstacle = obstacle; }

  // For scripts.
  PROPERTY int F() const { return G + H; }
};

// An object, so that scripts are handed the grid itself.
struct PathGrid : Object, CellGrid<PathNode> {
  using CellGrid::CellGrid;
  PathNode* At(int x, int y) { return Has(x, y) ? &(*this)(x, y) : nullptr; }
};

// Finds ways over a grid, one at a time. It does not look for the very shortest: what it tries next has to be
// both nearer to the goal and cheaper, and the ways that people walk follow from that.
class SimpleAStart : public TSingletonHotfix<SimpleAStart> {
  SCRIPTED
 public:
  // In walking order, without the start; empty when there is no way.
  virtual std::vector<const PathNode*> FindPath(PathGrid& map, int startX, int startY, int endX, int endY);
  virtual int GetNodesDistance(const PathNode& a, const PathNode& b);

  // ---- Steps of a search
  // The cells beside one that can be entered.
  virtual std::vector<PathNode*> GetNeibourhood(const PathNode& node);
  // From one to the other by the parents; scripts may hand copies of both.
  virtual std::vector<const PathNode*> GeneratePath(const PathNode& start, const PathNode& end);

 private:
  struct NOT_REFLECTED Open {
    int F, H;
    PathNode* node;
  };
  NOT_REFLECTED PathNode* TakeBest();

  NOT_REFLECTED std::vector<Open> _openList;  // in the order in which they were found
  Ref<PathGrid> mapGrid;                      // where the steps look; a search of a script's own sets it
  uint32_t search_ = 0;
};

}  // namespace game
