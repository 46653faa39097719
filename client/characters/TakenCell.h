#pragma once
#include "client/shop/IndoorMap.h"

namespace game {

// An indoor cell that somebody keeps for himself until he frees it, takes another one or is gone.
class TakenCell {
 public:
  // What the map holds there meanwhile.
  explicit TakenCell(int mark) : mark_(mark) {}
  TakenCell(const TakenCell&) = delete;
  ~TakenCell() { Free(); }

  // Not where something else is.
  void Take(const MapCell& cell);
  void Free();
  bool Is(const MapCell& cell) const { return cell_ == cell; }

 private:
  int mark_;
  std::optional<MapCell> cell_;
};

}  // namespace game
