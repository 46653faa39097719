/*
 * Finds a reward's picture, name and description in the config tables and puts them into a reward
 * cell. LooksOf picks the table by itemType and falls back to the item's own row, then to the
 * equipment tables. SetData draws a cell from the result, and setData adds the pop-in. A click
 * only raises an event with the data and the button's node, which CommonSystem answers with a
 * window.
 */
#include "client/ui/CommonReward.h"

#include "client/config/EquipConfig.h"
#include "client/config/FurnitureConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/ItemConfig.h"
#include "client/config/LookConfig.h"
#include "client/config/WorkerConfig.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/EquipFacts.h"

namespace game {
namespace {

using Data = CommonRewardData;

RewardLooks OfItem(const itemConfig* item) {
  return item ? RewardLooks{item->atlas, item->icon, "", LocalText(item->name), LocalText(item->desc)}
              : RewardLooks{};
}

// The quality row gives the name and the outline colour, the drawing behind it the picture and the
// description. Without a row or a drawing all texts stay empty.
RewardLooks OfEquip(int id) {
  const EquipConfig* equip = EquipConfigManager::inst()->GetEquipInfoConfig(id);
  if (!equip || !equip->equipDrawingsConfig) return {};
  const EquipDrawingsConfig& drawing = *equip->equipDrawingsConfig;
  return {drawing.atlas, drawing.icon,
          StaticConstants::qualityTxtColor.Of(equip->equipQualityConfig->quality), equip->quality_name(),
          LocalText(drawing.desc)};
}

}  // namespace

RewardLooks LooksOf(const CommonRewardData& data) {
  const itemConfig* item = ItemconfigManager::inst()->GetConfig(data.rewardId);
  // An item names what it stands for in its effect: if item 500 has effect 12, worker, furniture
  // or dress 12 is looked up. Without an item row rewardId itself is taken as that id.
  int target = item ? item->effect : data.rewardId;
  std::string desc = item ? LocalText(item->desc) : "";
  switch (data.itemType) {
    case Data::kWorker:
      if (const auto* worker = WorkerConfigManager::inst()->GetConfig(target))
        return {StaticConstants::roleHeadIconAtlasName, worker->icon, "", LocalText(worker->name),
                LocalText(worker->desc)};
      // A target that this table lacks goes on to the fallback at the end, as in the cases below.
      break;
    case Data::kDrawing:
    case Data::kDrawingItem:
      // Both types share the drawing's picture and name, but the item that brings a drawing keeps
      // its own description.
      if (const auto* drawing = DrawingBehind(data))
        return {drawing->atlas, drawing->icon, "", LocalText(drawing->name),
                data.itemType == Data::kDrawing ? LocalText(drawing->desc) : desc};
      break;
    case Data::kEquip:
      return OfEquip(data.rewardId);
    case Data::kFurniture:
      if (const auto* furniture = FurnitureConfigManager::inst()->getConfig(target))
        return {furniture->atlas, furniture->icon, "", LocalText(furniture->name),
                desc.empty() ? LocalText(furniture->des) : desc};
      break;
    case Data::kDress:
      if (const auto* dress = dressconfigManager::inst()->GetConfig(target)) {
        // When rewardId was the dress itself there is no item yet, so the one whose effect is this
        // dress is sought for its description.
        if (!item) item = ItemconfigManager::inst()->GetConfigByEffectId(dress->id);
        return {"ClotheIcon_atlas", dress->icon, "", LocalText(dress->name),
                item ? LocalText(item->desc) : ""};
      }
      break;
  }
  // Types without a case end here too. An id without an item row is tried as equipment, which
  // gives empty looks if that fails as well.
  return item ? OfItem(item) : OfEquip(data.rewardId);
}

std::string ItemName(const CommonRewardData& data) {
  // An equipment id counts quality rows, so an item that happens to have the same number must not
  // lend its name.
  const itemConfig* item =
      data.itemType == Data::kEquip ? nullptr : ItemconfigManager::inst()->GetConfig(data.rewardId);
  return item ? LocalText(item->name) : LooksOf(data).name;
}

const EquipDrawingsConfig* DrawingBehind(const CommonRewardData& data) {
  EquipConfigManager* rows = EquipConfigManager::inst();
  if (data.itemType == Data::kEquip) return rows->GetEquipDrawingsCfgByEquipId(data.rewardId);
  if (data.itemType == Data::kDrawing) return rows->GetEquipDrawingsCfg(data.rewardId);
  if (data.itemType != Data::kDrawingItem) return nullptr;
  const itemConfig* item = ItemconfigManager::inst()->GetConfig(data.rewardId);
  return rows->GetEquipDrawingsCfg(item ? item->effect : data.rewardId);
}

void CommonRewardItem::Awake() {
  // The data is read at the click, so a cell that was filled again tells of what it shows then.
  selfBtn->clicked.Add(
      this, [this] { Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO, data, selfBtn->GetNode()); });
}

void CommonRewardItem::setData(const CommonRewardData& shown, int index) {
  SetData(shown);
  if (shown.rewardId != -1) doAnim(index);
}

void CommonRewardItem::doAnim(int index) {
  // The value grows by 0.1 with each cell, from 0.46 at index 0 to 0.76 at index 3, which makes
  // them appear in turn.
  DoTweenUtil::PopIn(bgIcon->GetNode(), 0.46f + 0.1f * float(index));
}

void CommonRewardItem::SetData(const CommonRewardData& shown) {
  // Returns before data is set, so a cleared cell keeps its last data.
  if (shown.rewardId == -1) return clearData();
  data = shown;
  RewardLooks looks = LooksOf(data);
  icon->SetSprite(looks.atlas, looks.icon, looks.outline);
  nameText->text = looks.name;
  nameText->color = QualityColor(data.rarity);
  numText->text = Grouped(data.count);
  bgIcon->SetSprite(StaticConstants::commonAtlas, StaticConstants::GetItemBgIcon.Of(data.rarity));
  tuzhiImg->SetActive(data.itemType == Data::kDrawingItem || data.itemType == Data::kDrawing);
  // Cells are used again, so one that clearData has hidden must be shown.
  GetNode()->SetActive(true);
}

}  // namespace game
