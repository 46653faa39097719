/*
 * Lets the player choose a rectangle of floor with the fingers and lays the chosen floor there.
 * Begin puts pale tiles over the whole shop, starts the sprite loading, connects the touch area
 * and the four corners, and sets a rectangle of one tile. Both kinds of drag turn finger movement
 * into steps of kStep cells and pass a candidate to setSize, which alone changes size and redraws
 * tiles, outline and touch area. Apply then converts size to indoor cells and hands it to the
 * shop's data.
 */
#include "client/shop/FloorEditer.h"

#include "client/config/FurnitureConfig.h"
#include "client/core/EventController.h"
#include "client/core/InputEventListener.h"
#include "client/core/Logger.h"
#include "client/shop/FurniturePaperUnlockUI.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/ShopDataProxy.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Collider.h"

namespace game {
namespace {

constexpr int kStep = StaticConstants::floorSize;

}  // namespace

void FloorEditer::Begin(int id) {
  ShowRoom();
  setFloorSprite(id);
  auto* area = floorPanle->GetOrAdd<InputEventListener>();
  area->MouseDown = [this](Vec2 at) { floorMouseDown(at); };
  area->MouseUp = [this](Vec2) { isHeld = false; };
  area->MouseDrag = [this](Vec2, Vec2 to) { floorDrag(to); };
  auto follow = [this](Node* vertex, bool last_x, bool last_y) {
    auto* handle = vertex->GetOrAdd<InputEventListener>();
    handle->MouseDown = [this](Vec2) { isHeld = true; };
    handle->MouseUp = [this](Vec2) { isHeld = false; };
    handle->MouseDrag = [=, this](Vec2, Vec2 to) { vertexDrag(vertex, last_x, last_y, to); };
  };
  follow(vertex_D, false, false);
  follow(vertex_L, false, true);
  follow(vertex_T, true, true);
  follow(vertex_R, true, false);
  CellRect shop = ShopOnMap();
  setSize({shop.xMin, shop.yMin, shop.xMin + kStep, shop.yMin + kStep});
}

void FloorEditer::ShowRoom() {
  constexpr float kPale = 0.3f;
  CellRect shop = ShopOnMap();
  for (int x = shop.xMin; x < shop.xMax; x += kStep)
    for (int y = shop.yMin; y < shop.yMax; y += kStep) {
      Node* tile = floorGo->Copy(GetNode());
      tile->SetPosition(MapUtils::CellPosToWorldPos({x, y, 0}));
      tile->SetActive(true);
      room_.push_back(tile->Get<SpriteRenderer>());
      room_.back()->color.a = kPale;
      // One order lower than the model tile, so the chosen rectangle covers the pale tiles.
      room_.back()->SetOrder(room_.back()->Order() - 1);
    }
}

bool FloorEditer::setSize(const CellRect& rect) {
  CellRect shop = ShopOnMap();
  // The far edges may overhang by less than one step, because a shop whose width is no multiple of
  // kStep still needs a last tile. With a step of two and a shop from 0 to 7, an xMax of 8 passes
  // and 9 does not.
  bool fits = rect.xMin >= shop.xMin && rect.yMin >= shop.yMin && rect.xMax < shop.xMax + kStep &&
              rect.yMax < shop.yMax + kStep && rect.xMin < rect.xMax && rect.yMin < rect.yMax;
  if (!fits) return false;
  size = rect;
  size_t used = 0;
  for (int x = rect.xMin; x < rect.xMax; x += kStep)
    for (int y = rect.yMin; y < rect.yMax; y += kStep) {
      // Tiles are reused between calls: new ones are made only when the list is too short, and
      // surplus ones are hidden below.
      if (used == floorList.size()) {
        floorList.push_back(floorGo->Copy(floorPanle)->Get<SpriteRenderer>());
        floorList.back()->sprite = sprite_;
      }
      Node* tile = floorList[used++]->GetNode();
      tile->SetPosition(MapUtils::CellPosToWorldPos({x, y, 0}));
      tile->SetActive(true);
    }
  for (size_t i = used; i < floorList.size(); ++i) floorList[i]->GetNode()->SetActive(false);

  std::vector<Vec3> corners;
  auto add = [&](int x, int y, Node* vertex) {
    corners.push_back(MapUtils::CellPosToWorldPos({x, y, 0}));
    vertex->SetPosition({corners.back().x, corners.back().y, vertex->Position().z});
  };
  // The corners go round the rectangle in order, as both the polygon and the line need; the line
  // gets the first one again to close it.
  add(rect.xMin, rect.yMin, vertex_D);
  add(rect.xMin, rect.yMax, vertex_L);
  add(rect.xMax, rect.yMax, vertex_T);
  add(rect.xMax, rect.yMin, vertex_R);
  auto& area = floorPanle->GetOrAdd<Collider>()->polygon;
  area.clear();
  for (const Vec3& corner : corners) area.push_back(corner.xy());
  corners.push_back(corners[0]);
  outLine->points = corners;
  sp_skin->SetPosition(
      MapUtils::CellPosToWorldPos({(rect.xMin + rect.xMax) / 2, (rect.yMin + rect.yMax) / 2, 0}));
  return true;
}

void FloorEditer::setFloorSprite(int id) {
  floorId = id;
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(id);
  if (!row) return;
  Assets::Load<Sprite>(row->sprites).WhenDone(this, [this, id](const AssetHandle& handle) {
    // A sprite that arrives after another floor was chosen is dropped. The accepted one is kept in
    // sprite_ for tiles that setSize makes later.
    if (floorId != id || !handle.Succeeded()) return;
    sprite_ = handle.Get<Sprite>();
    for (auto* tiles : {&floorList, &room_})
      for (auto& tile : *tiles) tile->sprite = sprite_;
  });
}

void FloorEditer::floorMouseDown(Vec2 position) {
  isHeld = true;
  floorMouseOffset = MapUtils::CellUnder(position);
}

void FloorEditer::floorDrag(Vec2 position) {
  MapCell under = MapUtils::CellUnder(position), way = under - floorMouseOffset;
  auto step = [](int cells) { return std::abs(cells) < kStep ? 0 : cells < 0 ? -kStep : kStep; };
  // The axes are tried one by one, so a slanting drag still slides along a wall that blocks one of
  // them. The reference cell moves on even after a refusal, so turning back from the edge takes
  // effect after one step.
  for (MapCell move : {MapCell{step(way.x), 0, 0}, MapCell{0, step(way.y), 0}}) {
    if (move == MapCell()) continue;
    setSize(size.Moved(move.x, move.y));
    floorMouseOffset = under;
  }
}

void FloorEditer::vertexDrag(Node* vertex, bool last_x, bool last_y, Vec2 position) {
  // Measured from where the corner stands now, not from where the finger went down. With a step of
  // two, a distance of 2 does nothing and 3 moves the edge by 2.
  MapCell way = MapUtils::CellUnder(position) - MapUtils::WorldPosToCellPos(vertex->WorldPosition());
  // The corner lags behind a little, so that it does not tremble.
  auto step = [](int cells) { return std::abs(cells) <= kStep ? 0 : cells < 0 ? -kStep : kStep; };
  CellRect rect = size;
  if (int x = step(way.x)) {
    (last_x ? rect.xMax : rect.xMin) += x;
    // A refused x is taken back, or it would make setSize refuse y as well.
    if (!setSize(rect)) rect = size;
  }
  if (int y = step(way.y)) {
    (last_y ? rect.yMax : rect.yMin) += y;
    setSize(rect);
  }
  Logger::Debug("拖拽 鼠标坐标：", size.xMin, ", ", size.yMin, ", ", size.xMax - size.xMin, ", ",
                size.yMax - size.yMin);
}

void FloorEditer::Apply(bool all) {
  ShopDataProxy& shop = *ShopDataProxy::inst();
  if (!shop.shopData) return;
  CellRect rect = all ? shop.GetIndoorSize() : size.Moved(-StaticConstants::IndoorOffsetX, 0);
  if (shop.shopData->hasFloor(floorId)) return shop.setFloor(rect, floorId, false);
  // The rectangle and id are copied, so later changes in the editor do not alter what was bought.
  // The floor is laid even if the editor is gone by then; only the change of mode needs it.
  BuyPaper(floorId, [&shop, rect, id = floorId, self = Ref<FloorEditer>(this)] {
    shop.setFloor(rect, id, true);
    // A pet's house may have come meanwhile.
    if (self)
      Trigger(GameEventType::ShopDesignEvent::EDITMODE_CHANGE, DesignMode::modeSelection,
              IndoorMap::tempItemUid);
  });
}

}  // namespace game
