#include "client/shop/Entity.h"

#include "client/ui/Sounds.h"
#include "engine/scene/Collider.h"

namespace game {

void ActorPosCrl::SetPosition(const MapCell& cell) {
  mapCell = cell;
  GetNode()->SetWorldPosition(MapUtils::CellPosToWorldPos(cell));
}

void Entity::OnSelected() {
  constexpr int kSelectSound = 21;
  if (isSelected) return;
  PlaySound(kSelectSound);
  isSelected = true;
  ShowGrid();
}

void Entity::UnSelected() {
  OccupyDrag = isSelected = false;
  HideGrid();
}

void Entity::SetColliderVisible(bool visible) {
  for (Collider* collider : GetNode()->GetAll<Collider>(true)) collider->SetEnabled(visible);
}

bool Entity::FindConfig() {
  currFurniture = FurnitureConfigManager::inst()->getConfig(id);
  if (currFurniture) return true;
  LogError("无法创建家具，找不到对应", id, "家具配置！");
  GetNode()->DestroyAfter(1);
  return false;
}

}  // namespace game
