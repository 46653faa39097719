/*
 * Shows equips in the slots of a shelf. Init collects the renderers below this node once, and the
 * other public methods that need them call it first, so their order is free. TakeEquipOnOrOff
 * finds the slot by fieldId, places it from the display table and loads the picture, while wanted_
 * remembers which equip each slot is waiting for. The sorting methods move the boards and their
 * slots together.
 */
#include "client/shop/ShelfDisplay.h"

#include "client/assets/AtlasAssetHandler.h"
#include "client/assets/SpriteEX.h"
#include "client/config/EquipConfig.h"
#include "client/core/EventController.h"
#include "client/core/Logger.h"
#include "client/core/MapUtils.h"
#include "client/core/StaticConstants.h"
#include "client/ui/GUIHelper.h"
#include "engine/animation/Tween.h"

namespace game {

void ShelfDisplay::Init() {
  if (isInit) return;
  isInit = true;
  for (Node* child : GetNode()->Children()) {
    auto* shelf = child->Get<SpriteRenderer>();
    if (!shelf) continue;
    spriteRenders.push_back(shelf);
    // The orders are recorded once, before any sorting changes them. A slot of order 3 thus gets
    // 103 for base 100 and later 203 for base 200, not a growing sum.
    defaultOrderDic[shelf] = shelf->Order();
    for (Node* place : child->Children()) {
      auto* slot = place->Get<SpriteRenderer>();
      if (!slot) continue;
      defaultOrderDic[slot] = slot->Order();
      // The node's name is the fieldId: a child called "3" serves field 3. Children without a
      // number are sorted with the shelf but never hold an equip.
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
  std::string& wanted = wanted_[equip.fieldId];
  if (!onOrOff) {
    wanted.clear();
  } else {
    const EquipConfig* row = EquipConfigManager::inst()->GetEquipInfoConfig(equip.equipId);
    if (!row || !row->equipDrawingsConfig) return LogError("货架上架时 未找到该装备 equipId:", equip.equipId);
    Place(*slot, equip, row->equipDrawingId);
    Ref<SpriteEX> picture = slot->GetNode()->GetOrAdd<SpriteEX>();
    // A different equip clears the old picture at once, so it is not seen while the new one loads;
    // the same equip keeps its picture.
    if (std::exchange(wanted, equip.equipUid) != equip.equipUid) picture->SetmGSprite(nullptr);
    AtlasAssetHandler::inst()->GetAtlasSprite(
        row->equipDrawingsConfig->atlas, row->equipDrawingsConfig->icon,
        Bind(this,
             [=, this, field = equip.fieldId, uid = equip.equipUid](const std::shared_ptr<GSprite>& sprite) {
               // A picture that arrives after the slot was given to another equip is dropped.
               if (picture && wanted_[field] == uid) picture->SetmGSprite(sprite);
             }));
  }
  slot->SetEnabled(onOrOff);
  // RefreshDisPlay passes 0, so filling a whole shelf triggers no effect events.
  if (isAuto == 1)
    Trigger(GameEventType::FurnitureDisplayEvent::ShelfChange_Equip_SFX,
            ShelfChange_Equip_SFX_Data{slot, onOrOff, equip.equipUid, isFromSlotOrBox, shelfUid});
}

void ShelfDisplay::Place(SpriteRenderer& slot, const ShelfEquip& equip, int drawingId) {
  constexpr float kOutline = 0.02f;
  int type = _shelfCfg ? _shelfCfg->type : 0;
  const auto* row = ShelfDisplayConfigManager::inst()->GetConfig(drawingId, type, getcurShelfLevel());
  if (!row)
    LogError("~~~~~~~~~~~~~~~~~~未找到对应装备显示配置表   equipId = ", equip.equipId,
             "   shelfType = ", type, "   shelfLv = ", getcurShelfLevel(), "    field = ", equip.fieldId);
  auto place = row ? row->getSlotByIndex(equip.fieldId) : std::vector<float>();
  Node* node = slot.GetNode();
  // The four numbers are scale, x, y and the angle about z: {0.5, 1, 2, 90} puts the slot at (1,
  // 2), at half scale, turned by 90 degrees. Otherwise the slot stays as it is.
  if (place.size() == 4) {
    node->SetScale(place[0]);
    node->SetPosition({place[1], place[2]});
    node->SetAngles({node->Angles().x, node->Angles().y, place[3]});
  } else if (row) {
    Logger::Debug("______________该装备暂未配置货架显示    equipId = ", equip.equipId,
                  "   shelfType = ", type, "   shelfLv = ", getcurShelfLevel(), "    field = ", equip.fieldId,
                  "     已设定为当前槽位的装备spriteReder的大小位置");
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
    // With -1 each board takes its order from its own place on the map; any other value is the
    // common base of all boards.
    int base = sortingOrder == -1 ? MapUtils::GetTileMapOrder(place.y, place.x, sizex, sizey) : sortingOrder;
    for (Node* slot : shelf->GetNode()->Children())
      if (auto* renderer = slot->Get<SpriteRenderer>()) renderer->SetOrder(base + defaultOrderDic[renderer]);
    shelf->SetOrder(base + defaultOrderDic[shelf]);
  }
}

int ShelfDisplay::getcurShelfLevel() const {
  int level = _shelfCfg ? _shelfCfg->level : 1;
  // Levels up to 5 give 1, 6 to 10 give 2 and 11 upwards 3; without a config the level counts as
  // 1.
  return level <= 5 ? 1 : level <= 10 ? 2 : 3;
}

}  // namespace game
