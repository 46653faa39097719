/*
 * Fades whatever covers the thing the player is looking at, and gives it back its alpha
 * afterwards. Each LateUpdate describes that thing as a Seen: a piece being placed comes first,
 * then the shopkeeper beside his pet, then the customer being served. Look runs when the
 * description differs from the last one; it undoes its earlier changes before it makes new ones,
 * so that alphas already faded are not taken for original ones.
 */
#include "client/shop/ClearView.h"

#include "client/core/Daylight.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/ShopperDataProxy.h"
#include "engine/render/SortingGroup.h"

namespace game {
namespace {

constexpr float kFaded = 0.35f, kFadedBeforeFaces = 0.12f;
constexpr float kTouches = 0.04f;  // so small a part hides nothing
// Where bubbles float over the middle of a piece.
constexpr Rect kBubble{-0.55f, 0.6f, 1.1f, 1.5f};

bool IsBefore(const Renderer& one, int layer, int order) {
  // The sorting layer decides first and the order counts only within the same layer. Equal orders
  // do not count as before.
  return one.GetSortingLayer() == layer ? one.Order() > order : one.GetSortingLayer() > layer;
}

// Of all that stands on the map; not the floor, no light, and nothing that a finger lifts.
std::vector<SpriteRenderer*> Standing() {
  const int standing = SortingLayer("map_Actor");
  std::vector<SpriteRenderer*> sprites;
  for (Renderer* renderer : ActiveRenderers())
    if (auto* sprite = dynamic_cast<SpriteRenderer*>(renderer); sprite && sprite->sprite &&
                                                                sprite->GetSortingLayer() == standing &&
                                                                !dynamic_cast<NightLight*>(sprite))
      sprites.push_back(sprite);
  return sprites;
}

// The piece of furniture or the part of the house that it belongs to, or itself.
Node* PieceOf(const SpriteRenderer& sprite) {
  // Furniture is asked for before sorting groups, so that all sprites of one piece give the same
  // node even if groups lie inside it.
  if (auto* piece = sprite.GetNode()->GetInParents<Furniture>()) return piece->GetNode();
  auto* part = sprite.GetNode()->GetInParents<SortingGroup>();
  return part ? part->GetNode() : sprite.GetNode();
}

// The share of an area that lies in another one.
float Covered(const Rect& area, const Rect& by) {
  float width = std::min(area.Right(), by.Right()) - std::max(area.x, by.x);
  float height = std::min(area.Top(), by.Top()) - std::max(area.y, by.y);
  // The share is of the first area, so exchanging the arguments changes the result. For a person
  // of 0.7 by 1.7, kTouches is reached at about 0.048 square units. The lower bound keeps an empty
  // area from dividing by zero.
  return width > 0 && height > 0 ? width * height / std::max(area.w * area.h, 1e-4f) : 0;
}

}  // namespace

Rect WorldArea(const SpriteRenderer& sprite) {
  Rect area = sprite.Area();
  const Affine& toWorld = sprite.GetNode()->ToWorld();
  Vec3 a = toWorld.Point({area.x, area.y}), b = toWorld.Point({area.Right(), area.Top()});
  // A mirrored node has a negative scale, which puts the left corner on the right; the minimum and
  // the absolute value keep width and height from becoming negative.
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

ClearView::Seen ClearView::Piece() {
  Furniture* piece = IsDesigningShop() ? IndoorMap::inst()->CurrSelectEntity() : nullptr;
  SpriteRenderer* picture = piece && !piece->renderObjs.empty() ? piece->renderObjs[0].Get() : nullptr;
  if (!picture) return {};
  // The parent of the picture becomes the root, so that sprites beside the picture in the same
  // model are not taken for something that hides it.
  return {WorldArea(*picture), picture->GetSortingLayer(), picture->Order(), picture->GetNode()->Parent(),
          kFaded};
}

ClearView::Seen ClearView::Person(const Vec3& place, float left) {
  constexpr Vec2 kSize{0.7f, 1.7f};
  // The place is the middle of the feet: the area reaches half a width to each side and the full
  // height upwards.
  return {{place.x - kSize.x / 2, place.y, kSize.x, kSize.y},
          SortingLayer("map_Actor"),
          MapUtils::GetTileMapOrder(place.y, place.x, 1, 1),
          nullptr,
          left};
}

ClearView::Seen ClearView::Customer() {
  auto* customers = ShopperDataProxy::inst();
  IShopperFigure* figure = customers->findFigure(customers->served());
  return figure ? Person(figure->GetPosition(), kFadedBeforeFaces) : Seen();
}

// The house itself stays as it is.
ClearView::Seen ClearView::Keeper() {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  bool isThere = design && design->shopDesignMode == DesignMode::LookPetHouse && design->petHouse_shopkeeper;
  // The factor 1 leaves furniture in front of him as it is, but Look still takes sprites outside
  // any Furniture down to 0.
  return isThere ? Person(design->petHouse_shopkeeper->GetNode()->WorldPosition(), 1) : Seen();
}

void ClearView::LateUpdate() {
  if (!IndoorMap::inst()) return;
  Seen wanted = Piece();
  // An empty Seen has width 0, which stands for nothing to show, here as well as in Look.
  if (wanted.area.w <= 0) wanted = Keeper();
  if (wanted.area.w <= 0) wanted = Customer();
  if (!(wanted == seen_)) Look(wanted);
}

void ClearView::Look(const Seen& wanted) {
  seen_ = wanted;
  // The list is emptied as it is walked, and sprites that are gone by now are skipped.
  for (auto& [sprite, alpha] : std::exchange(faded_, {}))
    if (sprite) sprite->color.a = alpha;
  for (auto& bubble : std::exchange(bubbles_, {}))
    if (bubble) bubble->SetActive(true);
  if (wanted.area.w <= 0) return;
  for (Furniture* piece : IndoorMap::inst()->IndoorFunituresList()) {
    // A root is set only for a piece being placed, so bubbles are switched off for people alone.
    if (wanted.root || !piece->PopUIRoot) continue;
    Vec3 middle = piece->PopUIRoot->WorldPosition();
    Rect bubble{middle.x + kBubble.x, middle.y + kBubble.y, kBubble.w, kBubble.h};
    if (Covered(wanted.area, bubble) < kTouches) continue;
    piece->PopUIRoot->SetActive(false);
    bubbles_.push_back(piece->PopUIRoot);
  }
  std::vector<SpriteRenderer*> sprites = Standing();
  auto hides = [&](SpriteRenderer* sprite) {
    bool isOwn = wanted.root && sprite->GetNode()->IsBelow(wanted.root);
    return !isOwn && IsBefore(*sprite, wanted.layer, wanted.order) &&
           Covered(wanted.area, WorldArea(*sprite)) >= kTouches;
  };
  // What lies on a piece fades with it.
  std::set<Node*> pieces;
  for (SpriteRenderer* sprite : sprites)
    if (hides(sprite)) pieces.insert(PieceOf(*sprite));
  // A second pass is needed because a sprite that covers nothing itself must fade when another
  // sprite of its piece does.
  for (SpriteRenderer* sprite : sprites) {
    if (!pieces.count(PieceOf(*sprite))) continue;
    faded_.emplace_back(sprite, sprite->color.a);
    // Even a faint awning would draw lines across a face.
    bool isGone = !wanted.root && !sprite->GetNode()->GetInParents<Furniture>();
    // Multiplying respects a sprite that was translucent before: 0.8 becomes 0.28 with kFaded.
    sprite->color.a *= isGone ? 0 : wanted.left;
  }
}

}  // namespace game
