/*
 * Holds what pieces on the map have in common: selection, touches, the search for their table row
 * and the loading of their model. A derived class calls FindConfig first and goes on only if it
 * succeeds, then LoadModel, whose callback receives the finished model. ListenTo then passes
 * touches on that model to the virtual methods.
 */
#include "client/shop/Entity.h"

#include "client/core/InputEventListener.h"
#include "client/ui/Sounds.h"
#include "engine/assets/Assets.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Collider.h"
#include "engine/ui/LayoutFile.h"

namespace game {

void ActorPosCrl::SetPosition(const MapCell& cell) {
  mapCell = cell;
  GetNode()->SetWorldPosition(MapUtils::CellPosToWorldPos(cell));
}

void Entity::OnSelected() {
  constexpr int kSelectSound = 21;
  // Selecting a piece again neither repeats the sound nor calls ShowGrid a second time.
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

std::vector<Renderer*> Entity::AddLight(Node* model) {
  std::vector<Renderer*> lights;
  // Counters and shelves share one light each; for other types the name comes from the table row,
  // so currFurniture must be set by then.
  std::string light = type == kTileGroupType::Counter ? "shop/counter_light"
                      : type == kTileGroupType::Shelf ? "shop/shelf_light"
                                                      : currFurniture->prefabnew + "_light";
  if (!HasLayout(light)) return lights;
  // What falls on the floor stays above all carpets.
  bool liesFlat = type == kTileGroupType::Carpet || type == kTileGroupType::WallFurniture;
  // Lights on the floor layer are left out of the result unless the piece itself lies flat, so the
  // caller does not move them up to the picture.
  for (Renderer* renderer : BuildScene(light, model)->GetAll<Renderer>(true))
    if (liesFlat || renderer->GetSortingLayer() != SortingLayer("map_floor")) lights.push_back(renderer);
  return lights;
}

void Entity::ListenTo(Node* model) {
  // An existing listener is used again and its handlers are replaced, so connecting a model twice
  // does not double its touches.
  auto* listener = model->GetOrAdd<InputEventListener>();
  listener->OnClick = [this](Vec2 at) { MouseClick(at); };
  listener->MouseDown = [this](Vec2 at) { MouseDown(at); };
  listener->MouseUp = [this](Vec2 at) { MouseUp(at); };
  listener->MouseDrag = [this](Vec2 from, Vec2 to) { Drag(from, to); };
}

bool Entity::FindConfig(const std::string& kind) {
  currFurniture = FurnitureConfigManager::inst()->getConfig(id);
  if (currFurniture) return true;
  LogError("无法创建", kind, "，找不到对应", id, kind, "配置！");
  // The object still exists when this returns false, so callers have to stop there and not read
  // currFurniture.
  GetNode()->DestroyAfter(1);
  return false;
}

void Entity::LoadModel(const std::string& picture, Node* parent, const std::function<void(Node*)>& loaded) {
  Assets::Load<Sprite>(picture).WhenDone(
      this, [this, wanted = ++wantedModel_, picture, parent, loaded](const AssetHandle& handle) {
        // Each request carries its own number. If a second one starts before the first is
        // answered, wantedModel_ is 2 and the answer numbered 1 is dropped, in whichever order
        // they arrive.
        if (wanted != wantedModel_) return;
        if (!handle.Succeeded()) return LogError("No picture of furniture ", id, ": ", picture);
        Node* model = BuildScene(type == kTileGroupType::Shelf              ? "shop/Shelf"
                                 : type == kTileGroupType::Trunk            ? "shop/Chest"
                                 : type == kTileGroupType::OutdoorFurniture ? "shop/StreetPiece"
                                                                            : "shop/Piece",
                                 parent);
        // Each of the four scenes needs a child "picture" with a SpriteRenderer, since neither is
        // checked here.
        model->Find("picture")->Get<SpriteRenderer>()->sprite = handle.Get<Sprite>();
        loaded(model);
      });
}

}  // namespace game
