// How a piece of furniture looks: its order among others, what lies on it, and in windows.
#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/GameLayer.h"
#include "client/core/SpiderWeb.h"
#include "client/shop/EquipFlight.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/PetDataProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Collider.h"
#include "engine/ui/LayoutFile.h"

namespace game {
namespace {

// Outdoors too: all that stands on the map is sorted together.
constexpr const char* kStandingLayer = "map_Actor";
constexpr const char* kFloorLayer = "map_floor";
constexpr const char* kLiftedLayer = "Actors_PickUp";
// All three share the floor layer: the grid lies above carpets at rest, and a lifted carpet above
// both.
constexpr int kCarpetOrder = 10001, kCarpetGridOrder = 10002, kLiftedCarpetOrder = 10005;

// The pieces that a new player has to clean, each with the last group of the tutorial's steps before that.
constexpr std::pair<int, int> kDirtyPieces[] = {{60001, 1}, {70001, 2}, {90001, 10}};

}  // namespace

// ---- What lies on it

void Furniture::HangCobwebs() {
  const GuideInfo& guide = GuideDataProxy::inst()->CurInfo();
  // A piece stays dirty up to and including its group: 70001 in groups up to 2, and no longer in
  // 3.
  bool isDirty = std::ranges::any_of(
      kDirtyPieces, [&](auto& piece) { return piece.first == uid && guide.m_curGroup <= piece.second; });
  if (!isDirty || !guide.m_curCfg || guide.isAllOver || renderObjs.empty()) return;
  auto* webs = BuildScene("shop/Cobwebs", furnitureGO)->Get<SpiderWeb>();
  // The scene has their places as parts of the picture.
  Rect picture = renderObjs[0]->Area();
  for (auto& web : webs->spiders) {
    // The parts become places in the model: with a picture from -1 and 2 wide, 0.25 becomes -0.5.
    Vec3 part = web->Position();
    web->SetPosition({picture.x + part.x * picture.w, picture.y + part.y * picture.h});
    // Listed with the light, so that updateSortingOrder keeps the webs just above the picture.
    for (Renderer* renderer : web->GetAll<Renderer>(true)) subRenderObjs.push_back(renderer);
  }
  GuideDataProxy::inst()->spiders.push_back(webs);
}

// ---- Before and behind others

void Furniture::UpdatePickUpSortingLayer() {
  // Flat pieces stay in the floor layer even when lifted; for carpets the higher order does the
  // lifting.
  std::string layer(LiesFlat() ? kFloorLayer : isPickUp ? kLiftedLayer : kStandingLayer);
  int last = renderObjs.empty() || !renderObjs.back() ? 0 : renderObjs.back()->Order();
  for (auto& renderer : renderObjs) {
    renderer->SetSortingLayer(layer);
    if (type == kTileGroupType::Carpet) renderer->SetOrder(isPickUp ? kLiftedCarpetOrder : kCarpetOrder);
  }
  if (selectedGrid)
    type == kTileGroupType::Carpet ? selectedGrid->Setorder(kFloorLayer, kCarpetGridOrder)
                                   : selectedGrid->Setorder(kStandingLayer, isPickUp ? last + 10 : 1);
  if (shelfDisplay && type != kTileGroupType::Carpet) shelfDisplay->SetSortingLayer(layer);
  // Comes last because it reads the order of the first renderer, which may just have changed.
  OrderForFingers();
}

// Of two pieces below a finger it takes the one in front, and a lifted one before all others.
void Furniture::OrderForFingers() {
  constexpr int kLifted = 1000000;
  auto* collider = furnitureGO ? furnitureGO->Get<Collider>() : nullptr;
  // A piece of order 350 counts as 1000350 while lifted, so it gets the finger before those at
  // rest.
  if (collider && !renderObjs.empty()) collider->order = renderObjs[0]->Order() + (isPickUp ? kLifted : 0);
}

void Furniture::updateSortingOrder() {
  if (renderObjs.empty() || !renderObjs[0]) return;
  auto order = [&](const Renderer& renderer) {
    // Taken from each renderer's own place, so the result is right only after the piece has been
    // moved.
    Vec3 place = renderer.GetNode()->WorldPosition();
    return MapUtils::GetTileMapOrder(place.y, place.x, currSize.x, currSize.y);
  };
  // Carpets have fixed orders and stop here; neither the finger order nor the upgrade bubble is
  // brought up to date.
  if (type == kTileGroupType::Carpet)
    return renderObjs[0]->SetOrder(isPickUp ? kLiftedCarpetOrder : kCarpetOrder);
  if (shelfDisplay)
    shelfDisplay->SetSortingOrder(currSize.x, currSize.y, -1);
  else
    for (auto& renderer : renderObjs) renderer->SetOrder(order(*renderer));
  for (auto& web : subRenderObjs)
    if (web) web->SetOrder(renderObjs[0]->Order() + 1);
  // After the renderers have their new orders, since both the collider and the glow's effect build
  // on them.
  OrderForFingers();
  updateUpgradePop(ShopDataProxy::inst()->GetFuriture(uid));
}

// ---- In a window, and back to the map

void Furniture::SetUIPosition(Node* parent, const std::string& sortingLayer, int sortingOrder, int height) {
  // Comes before the change of parent, so a lifted piece first returns to its recorded cells and
  // marks them.
  HideGrid();
  SetColliderVisible(false);
  // Flights still under way jump to their end, before parent and scale change beneath them.
  for (EquipFlight* flight : GetNode()->GetAll<EquipFlight>()) Tween::Complete(flight->GetNode());
  if (upgradeAttacher) upgradeAttacher->GetNode()->SetActive(false);
  // Keeps the call with its arguments for OnLoaded, which repeats it when a new model arrives.
  // While it is set, the piece counts as in a window: SetCellPosInt does not move the node and
  // updateData leaves the place alone.
  toWindow_ = [=, this] { SetUIPosition(parent, sortingLayer, sortingOrder, height); };
  GetNode()->SetParent(parent, false);
  GetNode()->SetLayer(parent->Layer(), true);
  GetNode()->SetPosition({});
  // Taller pieces are shown smaller: a height of 4 gives 140. Heights of 32 and more would leave
  // no positive scale.
  GetNode()->SetScale(float(160 - 5 * height));
  if (furnitureGO) {
    Tween::Kill(furnitureGO);  // it may just be put down
    // toUIOffset centres the unturned picture; the turned model is mirrored, so its offset is too.
    furnitureGO->SetPosition({dir ? -toUIOffset.x : toUIOffset.x, toUIOffset.y});
  }
  for (auto& renderer : renderObjs) {
    renderer->SetSortingLayer(sortingLayer);
    renderer->SetOrder(sortingOrder);
  }
  if (!shelfDisplay) return;
  shelfDisplay->SetSortingLayer(sortingLayer);
  shelfDisplay->SetSortingOrder(currSize.x, currSize.y, sortingOrder);
}

void Furniture::ReSetPos() {
  IndoorMap* map = IndoorMap::inst();
  if (!map || (changemodel_ && !needReSetPos)) return;
  changemodel_ = needReSetPos = false;
  // Has to be empty before ResetState, or SetCellPosInt would still leave the node where the
  // window had it.
  toWindow_ = nullptr;
  GetNode()->SetParent(map->indoorFlootNode, false);
  GetNode()->SetLayer(kFurnitureLayer, true);
  GetNode()->SetScale(1);
  if (furnitureGO) furnitureGO->SetPosition({0, 0, type == kTileGroupType::Carpet ? 0.5f : 0});
  ResetState();
  updateSortingOrder();
  SetColliderVisible(true);
  // An unselected piece takes its cells again in HideGrid, which may also remove it if it is still
  // in the store. A selected one keeps them free and has its place checked.
  if (!isSelected) return HideGrid();
  ShowGrid();
  map->ChangeFurniturePosint(uid, cellpos, dir);
}

// ---- What it shows

void Furniture::updateUpgradePop(const IndoorData::Item& data) {
  if (!data) return;
  Vec3 place = GetNode()->WorldPosition();
  // A little above the piece's own order, so that bubble and tip stand before it.
  int order = MapUtils::GetTileMapOrder(place.y, place.x, currSize.x, currSize.y) + 5;
  if (pethouseFeedTips) {
    pethouseFeedTips->setSortingLayer(kStandingLayer);
    pethouseFeedTips->setSortingOrder(order);
  }
  bool isUpgrading = data->state == kItemState::Upgrading || data->state == kItemState::Upgraded;
  UpdateUpgradeAnim(isUpgrading);
  if (!isUpgrading) {
    if (!upgradeAttacher) return;
    // The bubble is only hidden and serves again for the next upgrade.
    upgradeAttacher->setFinished();
    upgradeAttacher->GetNode()->SetActive(false);
    return;
  }
  if (!upgradeAttacher) {
    Node* bubble = BuildLayout("shop/UpgradeBubble", PopUIRoot);
    if (!bubble) return;
    upgradeAttacher = bubble->Get<UpgradeAttacher>();
    upgradeAttacher->GetNode()->SetLayer(GetNode()->Layer(), true);
  }
  upgradeAttacher->GetNode()->SetActive(true);
  upgradeAttacher->FUid = uid;
  upgradeAttacher->setSortingLayer(std::string(isPickUp ? kLiftedLayer : kStandingLayer));
  upgradeAttacher->setSortingOrder(order, false);
  double left = data->entityState.leftTime();
  // Time that has run out counts as finished, even while the record still says Upgrading.
  if (left <= 0 || data->state == kItemState::Upgraded)
    upgradeAttacher->setFinished();
  else
    upgradeAttacher->setTime(data->entityState.stateTime(), left);
}

void Furniture::UpdateUpgradeAnim(bool running) {
  // updateSortingOrder gets here often, during a drag too; without this check the glow would start
  // afresh each time.
  if (LiesFlat() || running == isUpgrading_) return;
  isUpgrading_ = running;
  if (UpgradeVfx && !renderObjs.empty()) {
    UpgradeVfx->SetActive(running);
    if (running) {
      UpgradeVfx->SetPosition(PopUIRoot->Position());
      SetSorting(UpgradeVfx, kStandingLayer, renderObjs[0]->Order() + 1);
    }
  }
  for (auto& renderer : renderObjs) {
    // A stopped recolouring leaves the tint it had reached, so the colour is reset whether the
    // glow starts or ends.
    Tween::Kill(renderer);
    // It stays clear before a customer who is served.
    renderer->color = Color().WithAlpha(renderer->color.a);
    if (running)
      Tween::Recolor(renderer, GUIHelper::GetColorByColorHex("9BFB9E"), 1.5f)
          .Ease(Ease::kInQuad)
          .Loops(-1, true);
  }
}

void Furniture::ResetShelfData() {
  if (type != kTileGroupType::Shelf || !furnitureGO) return;
  // Looked up again because the display belongs to the model and goes with it.
  shelfDisplay = furnitureGO->Get<ShelfDisplay>();
  auto data = ShopDataProxy::inst()->GetFuriture(uid);
  // A piece with the temporary uid or without a record is not bound; its display is still noted
  // for sorting.
  if (IsNew() || !data || !shelfDisplay) return;
  const ShelfUpgradeConfig* row =
      ShelfUpgradeConfigManager::inst()->getConfigByType(currFurniture->type_2, data->level);
  Trigger(GameEventType::FurnitureDisplayEvent::ShelfDisplay_ReBind, uid, shelfDisplay, row);
}

void Furniture::OnResItemCountChange() {
  if (type != kTileGroupType::ResourceBin || renderObjs.empty()) return;
  const auto* row = ResourceBinUpgradeConfigManager::inst()->getConfigByType(currFurniture->type_2, 1);
  if (!row) return;
  if (!ItemBagProxy::inst()->GetItem(row->item_id))
    return LogError("itembagProxy 找不到item ：", row->item_id);
  auto stock = gameFacts.stock(row->item_id);
  if (!stock) return;
  auto [count, limit] = *stock;
  // With a limit of 10, stock from 1 to 5 gives stage 1, from 6 to 9 stage 2, and 10 stage 3. Half
  // of an odd limit is rounded down: of 5, two is stage 1 and three is stage 2.
  int stage = count <= 0 ? 0 : count == limit ? 3 : count <= limit / 2 ? 1 : 2;
  if (stage == resBoxStage) return;
  resBoxStage = stage;
  Assets::Load<Sprite>(Concat(currFurniture->prefabnew, "_0", stage))
      .WhenDone(this, [this, stage, model = furnitureGO](const AssetHandle& handle) {
        // The stage or the model may have changed during loading; a late picture must not replace
        // the newer one.
        if (stage != resBoxStage || !model || model != furnitureGO || !handle.Succeeded()) return;
        renderObjs[0]->sprite = handle.Get<Sprite>();
      });
}

void Furniture::UpdatePethouseFeedTips() {
  if (type != kTileGroupType::PetHouse || IsDesigningShop()) return;
  PetDataProxy& pets = *PetDataProxy::inst();
  auto pet = pets.GetPetDataByFurnitureUid(uid);
  if (!pet) return;
  // Time left until the next feeding means that the pet is not hungry yet.
  if (pet->petInfo.petNextFeedTime > 0 || !pets.GetPethouseNeedFeedTips(pet->petUid))
    return HidePethouseFeedTips();
  if (!pethouseFeedTips) {
    Node* tip = BuildLayout("shop/PetFeedTip", PopUIRoot);
    if (!tip) return;
    pethouseFeedTips = tip->Get<PethouseFeedTips>();
    tip->SetName("PetFeedTip");
    tip->SetLayer(GetNode()->Layer(), true);
    pethouseFeedTips->FUid = uid;
  }
  pethouseFeedTips->GetNode()->SetActive(true);
  // Gives the tip its layer and order by way of updateUpgradePop, which a newly built one still
  // lacks.
  updateSortingOrder();
}

void Furniture::HidePethouseFeedTips() {
  if (pethouseFeedTips) pethouseFeedTips->GetNode()->SetActive(false);
}

void Furniture::Admire() {
  if (!furnitureGOParent) return;
  constexpr float kStretch = 0.2f;
  UpdateUpgradeAnim(true);
  // The parent is stretched, not the model, whose scale holds the direction. Starting from 1 keeps
  // repeated calls from adding up.
  Tween::Kill(furnitureGOParent);
  furnitureGOParent->SetScale(1);
  Tween::Scale(furnitureGOParent, Vec3{1, 1.1f, 1}, kStretch).Loops(2, true);
  // As long as the stretch there and back, 0.4 seconds. The record is read again then, since an
  // upgrade may have begun or ended, and the glow stays on if one is there.
  Tween::Wait(this, 2 * kStretch).OnEnd(this, [this] {
    auto data = ShopDataProxy::inst()->GetFuriture(uid);
    UpdateUpgradeAnim(data && (data->state == kItemState::Upgrading || data->state == kItemState::Upgraded));
  });
}

void Furniture::EquipFlyOnAnim() {
  if (!furnitureGOParent) return;
  // Both this and Admire scale the same node, so the newer one replaces the other. It squashes the
  // piece and lets it back within 0.16 seconds.
  Tween::Kill(furnitureGOParent);
  furnitureGOParent->SetScale(1);
  Tween::Scale(furnitureGOParent, Vec3{1.08f, 0.9f, 1}, 0.08f).Loops(2, true);
}

}  // namespace game
