// Equipment that flies out of a making slot, onto a shelf or into a storage box.
#include "client/assets/AtlasAssetHandler.h"
#include "client/assets/SpriteEX.h"
#include "client/core/StaticConstants.h"
#include "client/core/Tips.h"
#include "client/menu/MenuUIView.h"
#include "client/shop/EquipFlight.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "engine/render/Camera.h"
#include "engine/ui/Widget.h"

namespace game {
namespace {

// Returns a piece only if its config and its drawing are both there, so callers can read name,
// atlas and icon without further checks. Otherwise it returns null.
std::shared_ptr<EquipItem> PieceOf(const std::string& equipUid) {
  auto piece = ItemBagProxy::inst()->GetEquipItem(equipUid);
  return piece && piece->equipConfig && piece->equipConfig->equipDrawingsConfig ? piece : nullptr;
}

// Keeps the uid and looks the furniture up on landing, because the map or the furniture may be
// gone by then. In that case nothing is played.
std::function<void()> Lands(int furnitureUid) {
  return [furnitureUid] {
    Furniture* furniture = IndoorMap::inst() ? IndoorMap::inst()->GetFunitures(furnitureUid) : nullptr;
    if (furniture) furniture->EquipFlyOnAnim();
  };
}

}  // namespace

// Turns the slot's centre on the screen into a point of the world, lifted to at least 10 above the
// height of the bottom bar. With a bar 150 high, a centre at 90 becomes 160, and one at 300 stays.
// Without a main camera the result is the zero vector.
Vec3 MenuUIView::GetStartPos(int slot) {
  constexpr float kAboveBar = 10;
  Camera* camera = Camera::Main();
  if (!camera) return {};
  Vec2 screen = ScreenArea(contentPane->makeSlots->GetSlot(slot)->GetNode()).Center();
  screen.y = std::max(screen.y, ScreenArea(contentPane->bottomAniTf).h + kAboveBar);
  return camera->ToWorld(screen);
}

void MenuUIView::SetEquipFly(int slot, const std::string& equipUid, int toStoreBasket) {
  // For a shelf nothing flies yet. The slot is only remembered, and PlayEquipFly starts from it,
  // so this call has to come first.
  if (toStoreBasket != 1) {
    slotId = slot;
    return;
  }
  constexpr float kSize = 0.44f, kEndSize = 0.2f, kOutline = 0.02f;
  int trunkUid = 0;
  // trunkUid is filled by this call and read by Lands further down, so the order matters.
  Vec3 trunk = ShopDataProxy::inst()->GetOneTrunkPosition(trunkUid);
  Node* node = Node::Create("spriteRender");
  auto* sprite = node->Add<SpriteRenderer>();
  node->SetScale(kSize);
  if (auto piece = PieceOf(equipUid)) {
    const EquipDrawingsConfig& drawing = *piece->equipConfig->equipDrawingsConfig;
    sprite->outlineWidth = kOutline;
    if (piece->quality > 1)
      sprite->outlineColor = GUIHelper::GetColorByColorHex(StaticConstants::qualityColor.Of(piece->quality));
    // The picture comes through a callback, and the flight below is started without waiting for
    // it.
    AtlasAssetHandler::inst()->GetAtlasSprite(
        drawing.atlas, drawing.icon, engine::Bind(node, [node](const std::shared_ptr<GSprite>& picture) {
          node->GetOrAdd<SpriteEX>()->SetmGSprite(picture);
        }));
    ShowTip("没有{0}可用的家具，已存放进物品栏", {LocalText(drawing.name)}, kNoticeColor);
  }
  EquipFlight::PlayerEquipFlyAnimBySlot(sprite, *contentObject->Get<Canvas>(),
                                        {GetStartPos(slot),
                                         trunk,
                                         {kEndSize, kEndSize, kEndSize},
                                         true,
                                         [node = Ref(node), lands = Lands(trunkUid)] {
                                           lands();
                                           // The node was made only for this flight, so it is
                                           // removed here, after the landing is played. The Ref is
                                           // tested because the node may already be gone.
                                           if (node) node->Destroy();
                                         }});
}

void MenuUIView::PlayEquipFly(const ShelfChange_Equip_SFX_Data& data) {
  if (!data.onOrOff || !data.spriteRenderer) return;
  const Canvas& screen = *contentObject->Get<Canvas>();
  Node* place = data.spriteRenderer->GetNode();
  // On a shelf that a window shows it lies at once.
  IndoorMap* map = IndoorMap::inst();
  if (!map || !place->IsBelow(map->indoorFlootNode)) return;
  // The piece flies to the place and scale that its sprite has on the shelf. The start stays empty
  // until the branches below fill it in.
  EquipFlight::Way way{{}, place->Position(), place->Scale(), false, Lands(data.shelfUid)};
  if (data.isFromSlotOrBox != 0) {
    int trunkUid = 0;
    // The uid of the box is not used afterwards, since the piece leaves the box and lands on the
    // shelf.
    way.start = ShopDataProxy::inst()->GetOneTrunkPosition(trunkUid);
    return EquipFlight::PlayEquipFlyAnim(data.spriteRenderer, screen, way);
  }
  // slotId was left here by SetEquipFly.
  way.start = GetStartPos(slotId);
  if (auto piece = PieceOf(data.equipUid)) ShowTip("您存放了{0}", {piece->equipConfig->name()}, kNoticeColor);
  EquipFlight::PlayerEquipFlyAnimBySlot(data.spriteRenderer, screen, way);
}

}  // namespace game
