/*
 * Fills the picture of a building and the line that compares what it gives on two levels. The
 * picture fits the building into its box and draws both additions at the same scale. For the
 * comparison, ShowNext and ShowLast choose the levels, GainText and NextEffectText make the texts,
 * and the private Show puts them into the widgets.
 */
#include "client/city/CityWidgets.h"

#include "client/config/GameFacts.h"
#include "client/core/TimeUtils.h"
#include "client/stores/CityDataProxy.h"

namespace game {

void BuildingPicture::Show(const CityBuildingData& data) {
  if (!data.config) return;
  building->SetSprite(data.config->big_icon);
  if (!building->sprite) return;
  more->SetSprite(Concat("town/more_", data.buildingId));
  most->SetSprite(Concat("town/most_", data.buildingId));
  Vec2 room = GetNode()->GetBox()->Size(), size = building->sprite->size;
  // The smaller ratio lets the building fit both ways: 400 by 200 in a room of 200 by 200 gives
  // 0.5. The additions use the same factor so that they match it.
  float scale = std::min(room.x / size.x, room.y / size.y);
  // All parts are drawn around the same point of the ground.
  Vec2 ground = {(building->sprite->pivot.x - 0.5f) * size.x * scale,
                 (building->sprite->pivot.y - 0.5f) * size.y * scale};
  for (Image* part : {building.Get(), more.Get(), most.Get()}) {
    // The building itself shows from level 0, the additions from their own levels. A part without
    // a sprite stays hidden on any level.
    int from = part == more.Get() ? data.kMoreLevel : part == most.Get() ? data.kMostLevel : 0;
    part->GetNode()->SetActive(part->sprite && data.level >= from);
    if (!part->sprite) continue;
    Box& box = *part->GetNode()->GetBox();
    // Each part turns on its own sprite's pivot, so one position brings all pivots together. With
    // a pivot of (0.5, 0.1) and a drawn height of 100, `ground` is (0, -40).
    box.SetPivot(part->sprite->pivot);
    box.SetSize(part->sprite->size * scale);
    box.SetPosition(ground);
  }
}

std::string GainText(const CityBuildingData& data, const BuildingUpgradeConfig* about, bool isLastLv) {
  if (!about) return "";
  auto percent = [](float part) { return Percent(std::round(part * 100)); };
  CityDataProxy& town = *CityDataProxy::inst();
  if (data.buildingId == CityBuildingId::Guides)
    return percent(town.GetExploreGroupRestTimeSpeedUp(about->effect_id, isLastLv));
  if (data.buildingId == CityBuildingId::Gatherers)
    return percent(town.GetExploreDropMaterialOutputUp(about->effect_id, isLastLv));
  // `isLastLv` counts as 1 here: on level 4 it picks the row of level 3. A level without a row
  // gives an empty text.
  const BuildingUpgradeConfig* row = data.LevelRow(data.level - isLastLv);
  return row ? row->GetEffectDec() : "";
}

std::string NextEffectText(const CityBuildingData& data) {
  const BuildingUpgradeConfig* next = data.NextLevel();
  return next ? next->GetEffectDec() : LocalText("已满级");
}

// The gatherers turn to another material with each level: there only what comes counts.
void BuildingGain::ShowNext(const CityBuildingData& data) {
  bool isOther = data.buildingId == CityBuildingId::Gatherers;
  // An empty text before also hides the arrow. The plus is left out on the highest level, where a
  // notice stands instead of a value.
  Show(data, data.level, true, isOther ? "" : GainText(data, data.NextOrLast(), false),
       (isOther && data.NextLevel() ? "+" : "") + NextEffectText(data));
}

void BuildingGain::ShowLast(const CityBuildingData& data) {
  // Without an upgradeConfig both texts are empty, as GainText gives nothing for a null row.
  Show(data, data.level - 1, false, GainText(data, data.upgradeConfig, true),
       data.upgradeConfig ? data.upgradeConfig->GetEffectDec() : "");
}

void BuildingGain::Show(const CityBuildingData& data, int iconLevel, bool isNext, const std::string& before,
                        const std::string& after) {
  // The call fills `atlas` while it returns the sprite, so `atlas` has to be declared first.
  std::string atlas, sprite = data.GetIconAndAtlas(atlas, iconLevel);
  icon->SetSprite(atlas, sprite);
  captionTx->text = data.GetValueTipStr(isNext);
  oldValueTx->text = before;
  arrow->SetActive(!before.empty());
  newValueTx->text = after;
}

}  // namespace game
