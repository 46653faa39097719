/*
 * Lets the player pick a run of wall pieces and see a paper on it. Changes by finger, button or
 * turn all go through `setEditorWallSize`, which checks the fit and then moves the shades, the
 * frame, the touch area and both handles together. The pieces of both walls stand in one list, the
 * left wall first, and `FirstIndex` turns a run into a place in it. `Begin` has to come first, as
 * it fills that list and wires the touches; `Apply` hands the chosen pieces to the store.
 */
#include "client/shop/WallEditer.h"

#include "client/config/FurnitureConfig.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/InputEventListener.h"
#include "client/core/Tips.h"
#include "client/shop/FurniturePaperUnlockUI.h"
#include "client/stores/ShopDataProxy.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Collider.h"

namespace game {
namespace {

constexpr int kPiece = 2;  // cells
constexpr float kHeight = 1.8f;
constexpr float kPale = 0.3f;  // where it is not chosen

// Where a piece of the wall begins.
Vec3 PlaceOnWall(int dir, int piece) {
  // Walls stand one cell beyond the shop's edge. With xMin 0 and yMax 9, piece 3 of the left wall
  // begins at cell {6, 10}. A piece equal to the count gives the end of the wall.
  CellRect shop = ShopOnMap();
  return MapUtils::CellPosToWorldPos(dir ? MapCell{shop.xMax + 1, shop.yMin + kPiece * piece, 0}
                                         : MapCell{shop.xMin + kPiece * piece, shop.yMax + 1, 0});
}

}  // namespace

int WallEditer::PieceCount(int dir) const {
  CellRect shop = ShopOnMap();
  // Both edges belong to the shop, hence the 1: x from 0 to 9 is ten cells and five pieces. An odd
  // cell at the end is not counted.
  return ((dir ? shop.yMax - shop.yMin : shop.xMax - shop.xMin) + 1) / kPiece;
}

void WallEditer::Begin(int wallid) {
  wallPaperId = wallid;
  ShopDataProxy::inst()->onWalls.Add(this, [this](bool agreed) {
    // `Apply` notes the payment before the answer is here. A refusal takes that back, while an
    // agreement alone never sets it.
    isPaid_ = isPaid_ && agreed;
    if (!agreed) return;
    Trigger(GameEventType::ShopDesignEvent::Edit_Wall_Move, true);
    ShowTip("已应用墙纸", {}, kNoticeColor);
  });
  // The left wall first, in the order that `FirstIndex` counts on.
  for (int dir = 0; dir < 2; ++dir)
    for (int i = 0; i < PieceCount(dir); ++i) {
      Node* piece = wallGo->Copy(wallPanle);
      piece->SetPosition(PlaceOnWall(dir, i));
      piece->SetScale({dir ? -1.0f : 1.0f, 1, 1});
      piece->SetActive(true);
      wallList.push_back(piece->Get<SpriteRenderer>());
    }
  setWallSprite();
  auto* area = wallPanle->GetOrAdd<InputEventListener>();
  area->MouseDown = [this](Vec2 at) { EditWallMouseDown(at); };
  area->MouseUp = [this](Vec2) { isHeld = false; };
  area->MouseDrag = [this](Vec2, Vec2 to) { EditWallDrag(to); };
  // On the right wall the ends change sides.
  auto pull = [this](Node* vertex, int endOf) {
    auto* handle = vertex->GetOrAdd<InputEventListener>();
    handle->MouseDown = [this](Vec2) { isHeld = true; };
    handle->MouseUp = [this](Vec2) { isHeld = false; };
    // `run.dir` is compared at each drag and not once here, since the run may have changed walls
    // by then.
    handle->MouseDrag = [=, this](Vec2, Vec2 to) { wallEditVertexDrag(vertex, run.dir == endOf, to); };
  };
  pull(vertex_R, 0);
  pull(vertex_L, 1);
  Tween::Value(outLine, 0, 1, 1.2f,
               [this](float t) {
                 outLine->color = Lerp(Color{0.63f, 1, 0.72f}, Color{0.19f, 1, 0}, t);
                 outLine->endColor = Lerp(Color{0.77f, 1, 0.65f}, Color{0.67f, 1, 0.6f}, t);
               })
      .Ease(Ease::kInQuad)
      .Loops(-1, true);
  setEditorWallSize({});
  // The first run lies on the wall already set, so the call above does not move the camera.
  LookAtWall(run.dir);
}

bool WallEditer::setEditorWallSize(WallRun wanted) {
  int pieces = PieceCount(wanted.dir);
  // A run of 5 brought to a wall of 4 pieces becomes 4. On the same wall nothing is cut, and a run
  // that is too long is refused below.
  if (wanted.dir != run.dir) wanted.count = std::min(wanted.count, pieces);
  if (wanted.start < 0 || wanted.count < 1 || wanted.start + wanted.count > pieces) return false;
  if (wanted.dir != run.dir) LookAtWall(wanted.dir);
  // Set before `FirstIndex`, which reads it.
  run = wanted;
  int first = FirstIndex();
  for (int i = 0; i < int(wallList.size()); ++i)
    wallList[i]->color.a = i >= first && i < first + run.count ? 1 : kPale;

  Vec3 low = PlaceOnWall(run.dir, run.start), high = PlaceOnWall(run.dir, run.start + run.count),
       up{0, kHeight};
  outLine->points = {low, low + up, high + up, high, low};
  wallPanle->GetOrAdd<Collider>()->polygon = {low.xy(), (low + up).xy(), (high + up).xy(), high.xy()};
  auto put = [&](Node* vertex, const Vec3& end) {
    vertex->SetPosition({end.x, end.y + kHeight / 2, vertex->Position().z});
  };
  // The right wall is counted from its outer end back to the corner, so there its low end belongs
  // to the right handle.
  put(vertex_L, run.dir ? high : low);
  put(vertex_R, run.dir ? low : high);
  return true;
}

// All of it is seen then, wherever the run is.
void WallEditer::LookAtWall(int dir) {
  if (D2DragCamera* camera = D2DragCamera::inst())
    camera->LookToPosition(PlaceOnWall(dir, PieceCount(dir) / 2), true, camera->maxZoom(), {}, false,
                           Ease::kOutSine);
}

void WallEditer::EditWallMove(bool next) {
  WallRun wanted = run;
  // To the right on the screen is up in number on the left wall, but down on the right one.
  wanted.start += next == (run.dir == 0) ? 1 : -1;
  // From one wall to the other at the corner, and at the outer ends.
  bool overCorner = wanted.start >= PieceCount(run.dir), overEnd = wanted.start < 0;
  // Both walls count towards the corner. With five pieces each, a single piece at 4 on the left
  // goes on to 4 on the right, and one that leaves at 0 enters the other wall at 0.
  if (overCorner || overEnd) {
    wanted.dir = 1 - run.dir;
    wanted.start = overCorner ? PieceCount(wanted.dir) - 1 : 0;
  }
  setEditorWallSize(wanted);
}

void WallEditer::wallEditerRotate() { setEditorWallSize({1 - run.dir, 0, run.count}); }

void WallEditer::setWallSprite() {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(wallPaperId);
  if (!row) return;
  // Three sprites take turns: the first goes to pieces 0, 3, 6 and so on, across both walls
  // without a new start. A failed load leaves its pieces as they are.
  for (int kind = 0; kind < 3; ++kind)
    Assets::Load<Sprite>(Concat(row->sprites, "_", kind + 1))
        .WhenDone(this, [this, kind](const AssetHandle& handle) {
          for (int i = kind; i < int(wallList.size()) && handle.Succeeded(); i += 3)
            wallList[i]->sprite = handle.Get<Sprite>();
        });
}

// ---- By fingers

void WallEditer::EditWallMouseDown(Vec2 position) {
  isHeld = true;
  wallMouseOffset = MapUtils::CellUnder(position);
}

void WallEditer::EditWallDrag(Vec2 position) {
  MapCell under = MapUtils::CellUnder(position);
  int way = Along(under - wallMouseOffset);
  if (std::abs(way) < kPiece) return;
  // The mark follows the finger only when the step was made. At the end of a wall it stays, and
  // the run moves back once the finger is two cells on the other side of it.
  if (setEditorWallSize({run.dir, run.start + (way > 0 ? 1 : -1), run.count})) wallMouseOffset = under;
}

void WallEditer::wallEditVertexDrag(Node* vertex, bool atEnd, Vec2 position) {
  int way = Along(MapUtils::CellUnder(position) - MapUtils::WorldPosToCellPos(vertex->WorldPosition()));
  if (std::abs(way) < kPiece) return;
  int step = way > 0 ? 1 : -1;
  // The opposite end stays where it is. Pulling the start inwards turns start 2, count 3 into
  // start 3, count 2; a count of 0 is refused.
  setEditorWallSize(atEnd ? WallRun{run.dir, run.start, run.count + step}
                          : WallRun{run.dir, run.start + step, run.count - step});
}

void WallEditer::Apply(bool all) {
  ShopDataProxy& shop = *ShopDataProxy::inst();
  if (!shop.shopData) return;
  int start = all ? 0 : FirstIndex();
  int count = all ? int(shop.shopData->wallPaperList.size()) : run.count;
  if (isPaid_ || shop.shopData->hasWall(wallPaperId)) return shop.SetWall(start, count, wallPaperId, false);
  // The purchase may end after the run has moved or the editor is gone, so the callback carries
  // copies and asks whether the editor still exists.
  BuyPaper(wallPaperId, [&shop, start, count, id = wallPaperId, self = Ref<WallEditer>(this)] {
    shop.SetWall(start, count, id, true);
    if (self) self->isPaid_ = true;
  });
}

}  // namespace game
