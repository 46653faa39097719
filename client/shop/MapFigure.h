#pragma once
#include "client/core/MapUtils.h"
#include "client/figures/DressUpSystem.h"
#include "engine/animation/Tween.h"

namespace game {

// ---- People and animals that stand on a cell of the map and never leave it

inline void PutOnMap(DressUpSystem* figure, const MapCell& cell, RoleDirectionType direction) {
  Vec3 place = MapUtils::CellPosToCenterPos(cell);
  figure->GetNode()->SetWorldPosition(place);
  figure->SetSortingAndOrderLayer("map_Actor", MapUtils::GetTileMapOrder(place.y - 0.2f, place.x, 1, 1));
  figure->SetDirection(direction);
}

// Rests once, then idles.
inline void PlayPet(DressUpSystem* figure) {
  figure->Play("rest", false, 1, 0,
               Bind(figure, [figure](std::shared_ptr<FigureTrack>) { figure->Play("idle", true); }));
}

}  // namespace game
