/*
 * Places the parts of a shop's room and gives them their pictures. Each create looks up its config
 * and passes a sprite name to Load, which shows the result when it arrives; RoomFrameProfabs
 * copies named pieces of the frame.
 */
#include "client/shop/RoomParts.h"

#include "engine/assets/Assets.h"

namespace game {

void RoomPart::SetCellPosInt(const MapCell& cell) {
  cellpos = cell;
  Vec3 place = MapUtils::CellPosToWorldPos(MapUtils::IndoorCellposToMapCellPos(cell));
  GetNode()->SetPosition({place.x, place.y, 5});
}

void RoomPart::Load(const std::string& sprite, Ref<SpriteRenderer> renderer) {
  wanted_ = sprite;
  Assets::Load<Sprite>(sprite).WhenDone(this, [this, sprite, renderer](const AssetHandle& handle) {
    // Loads may end in any order: if A is asked for and then B, a late A fails this test and B
    // stays.
    if (wanted_ == sprite && renderer && handle.Succeeded()) renderer->sprite = handle.Get<Sprite>();
  });
}

void Floor::create() {
  if (FindConfig() && !currFurniture->sprites.empty())
    Load(currFurniture->sprites, GetNode()->Get<SpriteRenderer>());
}

void Floor::SetUpState(int state) {
  static constexpr Color kColors[] = {{1, 1, 1}, {1, 0, 0}, {0, 1, 0}};
  floorstate = state;
  auto* renderer = GetNode()->Get<SpriteRenderer>();
  // Another state is stored but leaves the colour as it was.
  if (renderer && state >= 0 && state < 3) renderer->color = kColors[state];
}

void WallBase::create() {
  if (!FindConfig() || currFurniture->sprites.empty()) return;
  // Index 4 gives kind 1, so wallbase_2 and a paper ending in "_2"; index -5 gives kind 2 and
  // "_3".
  int kind = std::abs(index % 3);
  if (baseRenderer) baseRenderer->sprite = std::array{wallbase_1, wallbase_2, wallbase_3}[kind];
  Load(Concat(currFurniture->sprites, "_", kind + 1), paperRenderer);
}

Node* RoomFrameProfabs::GetGameProfab(const std::string& name) const {
  for (Node* child : GetNode()->Children())
    if (child->Name() == name) return child;
  return nullptr;
}

Node* RoomFrameProfabs::Make(const std::string& name, Node* parent) const {
  Node* piece = GetGameProfab(name);
  if (!piece) {
    LogError("The scene has no ", name);
    return nullptr;
  }
  Node* made = piece->Copy(parent);
  made->SetActive(true);
  return made;
}

}  // namespace game
