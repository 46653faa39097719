/*
 * Shows the three windows of a shop expansion: the offer with a preview of the larger room, the
 * countdown, and the result. Purchase buttons raise events and leave the requests to
 * ExtensionSystem. The offer looks up the next size in onShown and keeps it in next_, from which
 * ShowRoom builds the preview out of copied sprites. The countdown refreshes itself by a timer
 * that ends when the work is over or the window hides.
 */
#include "client/furniture/ExtensionViews.h"

#include "client/config/FurnitureConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/GemPrices.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/MapUtils.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/shop/OwnShopSystem.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/Sounds.h"
#include "engine/assets/Sprites.h"

namespace game {
namespace {

using Events = GameEventType;

// Interface units to one unit of the world; sizes and positions in the preview must use the same
// factor.
constexpr float kUnits = 100;

// May give null, for instance above the highest level, so callers test the result.
const ExtensionConfig* Size(int level) { return ExtensionConfigManager::inst()->GetExtensionConfig(level); }

// How much furniture the shop will hold, and how much more that is.
std::string NewLimit(const ExtensionConfig& now, const ExtensionConfig& next) {
  // From 20 to 30 pieces this reads "30(+10)".
  return LocalText("{0}(+{1})", {ToText(next.furniture), ToText(next.furniture - now.furniture)});
}

}  // namespace

// ---- The offer

void ExtensionPanelView::onInit() {
  isShowResPanel = true;
  Trigger(Events::ExtensionEvent::EXTENSION_CALLBACKS_SHOPUPGRADE);  // for scripts
  contentPane->upgradeBtn->onBuy = [] { Trigger(Events::ExtensionEvent::EXTENSION_POST_COINEXTENSION); };
  contentPane->upgradeImmediatelyBtn->onBuy = [] {
    Trigger(Events::ExtensionEvent::EXTENSION_POST_DIAMEXTENSION);
  };
  contentPane->closeBtn->clicked.Add(this, [] { Trigger(Events::HIDEUI_EXTENSIONPANEL); });
}

void ExtensionPanelView::onShown() {
  PlaySound(140);
  ExtensionPanelComp& my = *contentPane;
  const ExtensionConfig* now = Size(Shop().shopData->shopLevel);
  next_ = Size(Shop().shopData->shopLevel + 1);
  // At the highest level there is nothing to offer, so the window closes itself. The lines below
  // and ShowRoom rely on next_ being set.
  if (!now || !next_) return hide();
  my.area_OldCount_Txt->text = LocalText("{0}x{1}", {ToText(now->size_x), ToText(now->size_y)});
  my.area_NewCount_Txt->text = LocalText("{0}x{1}", {ToText(next_->size_x), ToText(next_->size_y)});
  my.space_OldCount_Txt->text = ToText(now->furniture);
  my.space_NewCount_Txt->text = NewLimit(*now, *next_);
  my.upgrade_NeedTime_Txt->text = TimeUtils::timeSpanStrip(next_->time, true);
  my.upgradeBtn->verbTxt->text = Concat(LocalText("扩建"), " · ", my.upgrade_NeedTime_Txt->text);
  my.upgradeBtn->SetPrice(StaticConstants::glodID, next_->money);
  my.upgradeBtn->SetLevel(next_->shopkeeper_level);
  my.upgradeImmediatelyBtn->SetPrice(StaticConstants::gemID, next_->diamond);
  TapGuard::Renew(my.upgradeBtn.Get(), TapGuard::kToRead);
  // Needs next_, and so comes after the test above.
  ShowRoom();
}

// A picture's size and place in the world, in hundredths.
Image* ExtensionPanelView::Lay(const std::string& sprite, const CellPosition& place, Node* parent) {
  // Copies a template node under the parent. If the sprite is not found, the copy is not switched
  // on, but its image is still returned, so callers can go on using the result.
  Node* node = contentPane->piece->GetNode()->Copy(parent);
  auto* image = node->Get<Image>();
  image->sprite = FindSprite(sprite);
  if (!image->sprite) return image;
  node->SetActive(true);
  node->GetBox()->SetPivot(image->sprite->pivot);
  // A sprite 128 pixels wide at 64 pixels per unit is 2 units wide in the world and becomes 200
  // here.
  node->GetBox()->SetSize(image->sprite->size * (kUnits / image->sprite->pixelsPerUnit));
  node->GetBox()->SetPosition(MapUtils::CellPosToWorldPos({place.x, place.y, 0}).xy() * kUnits);
  // Any direction other than 0 is shown as the mirror image.
  if (place.dir) node->SetScale({-1, 1, 1});
  return image;
}

void ExtensionPanelView::ShowRoom() {
  constexpr float kWall = 1.8f, kEdge = 24;
  Node *room = contentPane->room, *light = contentPane->light;
  // light is a child of room that survives the loop below, so it is emptied separately.
  light->DestroyChildren();
  // Goes through a copy of the list, since destroying children may change the original.
  for (Node* child : std::vector(room->Children().begin(), room->Children().end()))
    if (child != light) child->Destroy();

  const IndoorData& shop = *Shop().shopData;
  auto pictures = [](int id) {
    const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(id);
    return row ? row->sprites : "";
  };
  for (const CellPosition& place : IndoorGridMapClr::inst()->GetfloorPosList(next_->sequence)) {
    auto tile = shop.FindFloor(place.x, place.y);
    std::string picture = pictures(tile ? tile->id : StaticConstants::floorDefaultId);
    Lay(picture, place, room);
    // A cell that the shop already has a tile for is finished. The others are the gain: their
    // floor is laid again in light, with a white cell on top.
    if (tile) continue;
    Lay(picture, place, light);
    Lay("shop/cell_white", place, light)->GetNode()->SetScale(2);
  }
  // Declared outside the loop on purpose of the result: a place without a paper of its own takes
  // over the last one found, and the default holds until the first is found.
  int paper = StaticConstants::wallDefaultId;
  for (const CellPosition& place : IndoorGridMapClr::inst()->GetWallPosList(next_->sequence)) {
    for (auto& piece : shop.wallPaperList)
      if (piece->index == place.index) paper = piece->id;
    // Runs through the three wall pictures by index: 0 gives 1, 4 gives 2, 5 gives 3. The bare
    // wall is laid before its paper, so that the paper lies over it.
    int kind = place.index % 3 + 1;
    Lay(Concat("shop/wall_base_", kind), place, room);
    Lay(Concat(pictures(paper), "_", kind), place, room);
  }
  const ExtensionConfig& to = *next_;
  auto pillar = [&](const char* which, int x, int y) {
    Lay(Concat("shop/pillar_", which), {0, x, y, 0}, room);
  };
  // The last cells belong to the room, so a corner at the far side lies one cell beyond the
  // maximum.
  pillar("left", to.cell_minx, to.cell_maxy + 1);
  pillar("back", to.cell_maxx + 1, to.cell_maxy + 1);
  pillar("right", to.cell_maxx + 1, to.cell_miny);
  // Puts the light over the floor, walls and pillars laid so far. The sills and the front pillar
  // follow later and so stand before it.
  light->MoveToLast();
  // What stands before the floor; the door stays open.
  auto sill = [&](int x, int y, int dir, int number) {
    Lay(Concat("shop/sill_", number % 3 + 1), {0, x, y, dir}, room);
  };
  constexpr int kDoor = int(StaticConstants::indoorGatePoint.y), kDoorEnd = kDoor + 4;
  // One sill covers two cells, and those starting from kDoor to kDoorEnd are left out. number
  // rises just for sills that are laid, so the gap does not break the cycle of three pictures.
  for (int y = to.cell_miny, number = 0; y < to.cell_maxy; y += 2)
    if (y < kDoor || y > kDoorEnd) sill(to.cell_minx, y, 1, number++);
  for (int x = to.cell_minx, number = 0; x < to.cell_maxx; x += 2) sill(x, to.cell_miny, 0, number++);
  // The corner nearest to the viewer, laid last to cover the ends of both rows of sills.
  pillar("front", to.cell_minx, to.cell_miny);

  // The four outer corners give the extent of the room on screen: left and right its width, front
  // and back its height, with the wall added above the back corner.
  Vec2 left = MapUtils::CellPosToWorldPos({next_->cell_minx, next_->cell_maxy + 1, 0}).xy(),
       right = MapUtils::CellPosToWorldPos({next_->cell_maxx + 1, next_->cell_miny, 0}).xy(),
       front = MapUtils::CellPosToWorldPos({next_->cell_minx, next_->cell_miny, 0}).xy(),
       back =
           MapUtils::CellPosToWorldPos({next_->cell_maxx + 1, next_->cell_maxy + 1, 0}).xy() + Vec2{0, kWall};
  // The margin is taken off on both sides: a parent of 600 by 400 leaves 552 by 352.
  Vec2 size = Vec2{right.x - left.x, back.y - front.y} * kUnits,
       place = room->Parent()->GetBox()->Size() - Vec2{kEdge, kEdge} * 2;
  // The smaller ratio lets both directions fit. A room of 1104 by 500 in 552 by 352 gives 0.5 and
  // not 0.704.
  float scale = std::min(place.x / size.x, place.y / size.y);
  room->SetScale(scale);
  // Shifts the middle of the room to the origin. With left.x -6, right.x 10 and scale 0.5, the
  // middle is at 2 units, and x becomes -100.
  room->GetBox()->SetPosition(Vec2{left.x + right.x, front.y + back.y} * (-kUnits * scale / 2));
}

// ---- While it is built

void ExtendingPanelView::onInit() {
  ExtendingPanelComp& my = *contentPane;
  my.closeBtn->clicked.Add(this, [this] { hide(); });
  my.immediatelyBtn->onBuy = [this] {
    Trigger(Events::ExtensionEvent::EXTENSION_POST_FINISHEXTENSION);
    hide();
  };
  // Does not close the window; ExtensionSystem does so once the shop has grown.
  my.finishBtn->clicked.Add(this, [] { OwnShopSystem::inst()->shopUpgradeFinish(); });
}

void ExtendingPanelView::onShown() {
  PlaySound(10);
  // Drops a timer left from an earlier showing, so that two do not run side by side.
  GameTimer::inst()->RemoveTimer(remainTimerId);
  // Started before the first TimeUpdate, which removes it again if the work is already over. The
  // other way round it would go on ticking.
  remainTimerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { TimeUpdate(); });
  TimeUpdate();
}

void ExtendingPanelView::onHide() {
  PlaySound(11);
  // Clears the id along with the timer, so that the old number is not used for a later removal.
  GameTimer::inst()->RemoveTimer(std::exchange(remainTimerId, 0));
}

void ExtendingPanelView::TimeUpdate() {
  ExtendingPanelComp& my = *contentPane;
  const IndoorData& shop = *Shop().shopData;
  int left = int(shop.leftTime());
  // Either sign is enough: less than a second left, or a state that already says so. The two
  // buttons then change places.
  bool isOver = left < 1 || shop.currentState == kItemState::Upgraded;
  my.immediatelyBtn->GetNode()->SetActive(!isOver);
  my.finishBtn->GetNode()->SetActive(isOver);
  DoTweenUtil::FillWithTime(my.remainTimeSlider, shop.stateTime(), isOver ? 0 : left);
  if (isOver) {
    my.timeText->text = LocalText("扩建完成！");
    return GameTimer::inst()->RemoveTimer(std::exchange(remainTimerId, 0));
  }
  my.timeText->text = TimeUtils::timeSpanStrip(left, true);
  // Set anew at each tick, since the price depends on the seconds that are left.
  my.immediatelyBtn->SetPrice(StaticConstants::gemID, DiamondCountUtils::GetFurnitureUpgradeDiamonds(left));
}

// ---- When it is done

void ExtensionFinishView::onInit() {
  contentPane->confirmBtn->clicked.Add(this, [this] { hide(); });
}

void ExtensionFinishView::onShown() {
  PlaySound(68);
  // Opened after the new data is stored, so "now" is the size just reached and "next" the one that
  // could follow. Without a next size, the second text says that the highest level is reached.
  const ExtensionConfig *now = Size(Shop().shopData->shopLevel), *next = Size(Shop().shopData->shopLevel + 1);
  contentPane->oldValue->text = now ? ToText(now->furniture) : "";
  contentPane->newValue->text = now && next ? NewLimit(*now, *next) : LocalText("已满级");
}

}  // namespace game
