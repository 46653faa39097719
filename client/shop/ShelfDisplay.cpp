#include "client/shop/ShelfDisplay.h"

#include <ranges>

#include "client/assets/AtlasAssetHandler.h"
#include "client/assets/SpriteEX.h"
#include "client/config/EquipConfig.h"
#include "client/core/EventController.h"
#include "client/core/MapUtils.h"
#include "client/core/StaticConstants.h"
#include "client/ui/GUIHelper.h"
#include "engine/animation/Tween.h"

namespace game {

static constexpr int kPlaces = 6;

void ShelfDisplay::Init() {
  if (isInit) return;
  isInit = true;
  for (Node* child : GetNode()->Children()) {
    auto* shelf = child->Get<SpriteRenderer>();
    if (!shelf) continue;
    spriteRenders.push_back(shelf);
    defaultOrderDic[shelf] = shelf->Order();
    for (Node* place : child->Children()) {
      auto* slot = place->Get<SpriteRenderer>();
      if (!slot) continue;
      defaultOrderDic[slot] = slot->Order();
      auto number = ToNumber<int>(place->Name());
      if (!number) continue;
      slot->SetEnabled(false);
      spriteRendersDic[*number] = slot;
    }
  }
}

void ShelfDisplay::RefreshDisPlay(const std::vector<ShelfEquip>& list) {
  for (const ShelfEquip& equip : list) TakeEquipOnOrOff(equip, 0, true, 0);
}

void ShelfDisplay::TakeEquipOnOrOff(const ShelfEquip& equip, int isAuto, bool onOrOff, int isFromSlotOrBox) {
  Init();
  auto found = spriteRendersDic.find(equip.fieldId);
  if (found == spriteRendersDic.end() || !found->second) return;
  SpriteRenderer* slot = found->second;
  Tween::Complete(slot->GetNode());  // it may still be flying
  if (!onOrOff) {
    goods_.erase(equip.fieldId);
    slot->SetEnabled(false);
  } else {
    const EquipConfig* row = EquipConfigManager::inst()->GetEquipInfoConfig(equip.equipId);
    if (!row || !row->equipDrawingsConfig) return LogError("货架上架时 未找到该装备 equipId:", equip.equipId);
    Ref<SpriteEX> picture = slot->GetNode()->GetOrAdd<SpriteEX>();
    Goods& goods = goods_[equip.fieldId];
    if (goods.equip.equipUid != equip.equipUid) picture->SetmGSprite(nullptr);
    goods = {equip};
    // One that stays hidden flies there too.
    Place(*slot, equip, (equip.fieldId - 1) % kPlaces + 1);
    AtlasAssetHandler::inst()->GetAtlasSprite(
        row->equipDrawingsConfig->atlas, row->equipDrawingsConfig->icon,
        Bind(this,
             [=, this, field = equip.fieldId, uid = equip.equipUid](const std::shared_ptr<GSprite>& sprite) {
               auto wanted = goods_.find(field);
               if (picture && wanted != goods_.end() && wanted->second.equip.equipUid == uid)
                 picture->SetmGSprite(sprite);
             }));
  }
  Arrange();
  if (isAuto == 1)
    Trigger(GameEventType::FurnitureDisplayEvent::ShelfChange_Equip_SFX,
            ShelfChange_Equip_SFX_Data{slot, onOrOff, equip.equipUid, isFromSlotOrBox, shelfUid});
}

// Whatever has a place keeps it; others take that of their slot, or else the first free one.
void ShelfDisplay::Arrange() {
  std::set<int> free;
  for (int place = 1; place <= kPlaces; ++place) free.insert(place);
  for (auto& [slot, goods] : goods_ | std::views::drop(kPlaces)) goods.place = 0;
  for (auto& [slot, goods] : goods_) free.erase(goods.place);
  for (auto& [slot, goods] : goods_ | std::views::take(kPlaces)) {
    if (goods.place) continue;
    goods.place = free.count(slot) ? slot : *free.begin();
    free.erase(goods.place);
    Tween::Complete(spriteRendersDic[slot]->GetNode());
    Place(*spriteRendersDic[slot], goods.equip, goods.place);
  }
  HideRest();
}

void ShelfDisplay::HideRest() {
  for (auto& [slot, goods] : goods_) spriteRendersDic[slot]->SetEnabled(goods.place > 0);
}

void ShelfDisplay::Place(SpriteRenderer& slot, const ShelfEquip& equip, int place) {
  constexpr float kOutline = 0.02f;
  int type = _shelfCfg ? _shelfCfg->type : 0;
  const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(equip.equipId);
  const auto* row =
      ShelfDisplayConfigManager::inst()->GetConfig(piece->equipDrawingId, type, getcurShelfLevel());
  auto numbers = row ? row->getSlotByIndex(place) : std::vector<float>();
  Node* node = slot.GetNode();
  if (numbers.size() == 4) {
    node->SetScale(numbers[0]);
    node->SetPosition({numbers[1], numbers[2]});
    node->SetAngles({node->Angles().x, node->Angles().y, numbers[3]});
  } else {
    LogWarning("No place ", place, " on a shelf of type ", type, " and size ", getcurShelfLevel(),
               " for drawing ", piece->equipDrawingId);
  }
  slot.outlineColor =
      equip.equipQuality <= 1
          ? Color{0, 0, 0}
          : GUIHelper::GetColorByColorHex(StaticConstants::qualityColor.Of(equip.equipQuality));
  slot.outlineWidth = kOutline;
}

void ShelfDisplay::SetSortingLayer(const std::string& sortingLayer) {
  Init();
  for (auto& shelf : spriteRenders) {
    shelf->SetSortingLayer(sortingLayer);
    for (Node* slot : shelf->GetNode()->Children())
      if (auto* renderer = slot->Get<SpriteRenderer>()) renderer->SetSortingLayer(sortingLayer);
  }
}

void ShelfDisplay::SetSortingOrder(int sizex, int sizey, int sortingOrder) {
  Init();
  for (auto& shelf : spriteRenders) {
    Vec3 place = shelf->GetNode()->WorldPosition();
    int base = sortingOrder == -1 ? MapUtils::GetTileMapOrder(place.y, place.x, sizex, sizey) : sortingOrder;
    for (Node* slot : shelf->GetNode()->Children())
      if (auto* renderer = slot->Get<SpriteRenderer>()) renderer->SetOrder(base + defaultOrderDic[renderer]);
    shelf->SetOrder(base + defaultOrderDic[shelf]);
  }
}

int ShelfDisplay::getcurShelfLevel() const {
  int level = _shelfCfg ? _shelfCfg->level : 1;
  return level <= 5 ? 1 : level <= 10 ? 2 : 3;
}

}  // namespace game
