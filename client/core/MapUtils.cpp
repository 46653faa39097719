#include "client/core/MapUtils.h"

#include "engine/render/Camera.h"

namespace game {

MapCell MapUtils::WorldPosToCellPos(const Vec3& pos) {
  float a = 2 * pos.x / StaticConstants::CellSize.x, b = 2 * pos.y / StaticConstants::CellSize.y;
  return {int(std::floor((a + b) * 0.5f)), int(std::floor((b - a) * 0.5f)), 0};
}

bool MapUtils::AreCrowded(const MapCell& a, const MapCell& b) {
  constexpr float kWidth = 1.1f, kHeight = 1;    // of what floats above them
  constexpr float kBehind = 0.4f, kTall = 1.8f;  // or one would stand on the other's head
  Vec3 way = CellPosToWorldPos(a) - CellPosToWorldPos(b);
  float x = std::abs(way.x), y = std::abs(way.y);
  return (x < kWidth && y < kHeight) || (x < kBehind && y < kTall);
}

MapCell MapUtils::CellUnder(Vec2 screen) {
  Camera* camera = Camera::Main();
  return camera ? WorldPosToCellPos(camera->ToWorld(screen)) : MapCell();
}

int MapUtils::GetTileMapOrder(float y, float x, int sizeX, int sizeY) {
  // The middle of its first four cells counts.
  Vec3 middle = CellPosToWorldPos({std::min(sizeX, 2), std::min(sizeY, 2), 0}) * 0.5f;
  return 10000 - int((y + middle.y) * 250) - int((x + middle.x) * 24);
}

}  // namespace game
