/*
 * Fills the small cells that the making windows share: workers, costs, progress, stars and growing
 * materials. ShowMakers and ShowCosts get their cells from the caller, hide those beyond the data
 * and leave out data beyond the cells. For a cost, ShowNeed draws the picture, OwnedOf counts the
 * stock and needRes writes the numbers. ResComp hands the growth of a material to its
 * LackResSlider, which then runs on by itself from frame to frame.
 */
#include "client/crafting/CraftingWidgets.h"

#include "client/config/GameFacts.h"
#include "client/config/WorkerConfig.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ProductionDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "engine/animation/Tween.h"
#include "engine/base/Clock.h"

namespace game {

bool HasWorker(int id, int level) { return RoleDataProxy::inst()->HasWorker(id, level); }

std::string NameOfWorker(int id) {
  const WorkerConfig* row = WorkerConfigManager::inst()->GetConfig(id);
  return row ? LocalText(row->name) : "";
}

static std::string WhatIsMissing(const Maker& maker) {
  std::string name = NameOfWorker(maker.workerId), level = Grouped(maker.level);
  // The order matters: the last line reads the worker's level, so it may be reached only for
  // somebody who works here but has learned too little.
  if (HasWorker(maker.workerId, maker.level)) return LocalText("{0}：可以制作", {name});
  if (!HasWorker(maker.workerId)) return LocalText("{0}：需要{1}级，还没招募", {name, level});
  return LocalText("{0}：需要{1}级，现在{2}级",
                   {name, level, Grouped(RoleDataProxy::inst()->GetWorker(maker.workerId)->level)});
}

void ShowMakers(const std::vector<Ref<needWorker>>& cells, const EquipDrawingsConfig& drawing, bool inFull) {
  auto makers = MakersOf(drawing);
  for (size_t i = 0; i < cells.size(); ++i) {
    cells[i]->GetNode()->SetActive(i < makers.size());
    if (i >= makers.size()) continue;
    const Maker& maker = makers[i];
    const WorkerConfig* person = WorkerConfigManager::inst()->GetConfig(maker.workerId);
    bool isReady = HasWorker(maker.workerId, maker.level);
    cells[i]->workerIcon->SetSprite(StaticConstants::roleHeadIconAtlasName, person ? person->icon : "");
    cells[i]->workerLv->text = inFull ? WhatIsMissing(maker) : LocalText("{0}级", {Grouped(maker.level)});
    cells[i]->workerLv->color = GUIHelper::GetColorByColorHex(isReady ? "FFFFFF" : "cc2201");
  }
}

int OwnedOf(const needMaterialsInfo& need) {
  ItemBagProxy* bag = ItemBagProxy::inst();
  return need.type == need.kEquipment ? bag->getEquipNumberBySuperQuip(need.needId)
                                      : int(bag->resItemCount(need.needId));
}

std::string NameOf(const needMaterialsInfo& need) {
  if (need.type == need.kEquipment) {
    const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(need.needId);
    return piece ? piece->name() : "";
  }
  const itemConfig* item = ItemconfigManager::inst()->GetConfig(need.needId);
  return item ? LocalText(item->name) : "";
}

bool ShowNeed(GUIIcon* icon, const needMaterialsInfo& need) {
  // False tells the caller that there is nothing to show, and ShowCosts then hides the cell. The
  // same goes for an id without a row in the configuration.
  if (need.needId <= 0) return false;
  if (need.type == need.kEquipment) {
    const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(need.needId);
    if (piece)
      icon->SetSprite(piece->equipDrawingsConfig->atlas, piece->equipDrawingsConfig->icon,
                      StaticConstants::qualityColor.Of(piece->equipQualityConfig->quality));
    return piece;
  }
  const itemConfig* item = ItemconfigManager::inst()->GetConfig(need.needId);
  if (item) icon->SetSprite(item->atlas, item->icon);
  return item;
}

std::string WhatWillDo(const needMaterialsInfo& need) {
  const EquipQualityConfig* wanted =
      need.type == need.kEquipment ? EquipConfigManager::inst()->GetEquipQualityConfig(need.needId) : nullptr;
  // Quality 1 is the lowest, so any piece will do; for what is no equipment `wanted` is null.
  if (!wanted || wanted->quality == 1) return "";
  std::string text =
      LocalText("需要{0}或更高的品质。", {LocalText(StaticConstants::qualityNames.Of(wanted->quality))});
  std::string lesser;
  // Lists what falls short, without the qualities he has none of. If PlainQuality() gives 4 and he
  // has two pieces of quality 1 and five of quality 3, two entries are joined by the dot.
  for (int quality = 1; quality < wanted->PlainQuality(); ++quality)
    if (int count = ItemBagProxy::inst()->getEquipNumber(wanted->equip_id, quality))
      lesser += Concat(
          lesser.empty() ? "" : " · ",
          LocalText("{0} x{1}", {LocalText(StaticConstants::qualityNames.Of(quality)), Grouped(count)}));
  return lesser.empty() ? text : Concat(text, "\n", LocalText("现有：{0}", {lesser}));
}

void needRes::setData(int haveCount, int needCount, bool enough) {
  isEnough = enough;
  // Without a need there is no pair of numbers for StockText, so the colour alone tells whether it
  // is enough.
  if (needCount < 1) {
    countText->text = Grouped(haveCount);
    countText->color = GUIHelper::GetColorByColorHex(enough ? "FFFFFF" : "cc2201");
    return;
  }
  countText->text = StockText(haveCount, needCount);
  // Takes back the colour that the branch above may have left in a reused cell.
  countText->color = {};
}

void needRes::setData(const std::string& atlas, const std::string& picture, int haveCount, int needCount,
                      bool enough, int quality) {
  iconImage->SetSprite(atlas, picture, StaticConstants::qualityColor.Of(quality));
  setData(haveCount, needCount, enough);
}

void ShowCosts(const std::vector<Ref<needRes>>& cells, const MakingCosts& costs) {
  std::vector<needMaterialsInfo> needs = costs.materials;
  needs.insert(needs.end(), costs.components.begin(), costs.components.end());
  for (size_t i = 0; i < cells.size(); ++i) {
    // The bounds are checked before ShowNeed reads the need. A need that can't be shown leaves its
    // own cell hidden; the later ones don't move up.
    bool isSeen = i < needs.size() && ShowNeed(cells[i]->iconImage, needs[i]);
    cells[i]->GetNode()->SetActive(isSeen);
    if (!isSeen) continue;
    cells[i]->need = needs[i];
    int owned = OwnedOf(needs[i]), needed = needs[i].needCount;
    // A material shows only what is needed: with 30 owned of 50 it says 50 in red. Anything else
    // shows both numbers, such as 1 owned of 2.
    needs[i].type == needMaterialsInfo::kMaterial ? cells[i]->setData(needed, 0, owned >= needed)
                                                  : cells[i]->setData(owned, needed, owned >= needed);
  }
}

void StepBar::Show(int value, int maximum) {
  // A maximum of 0 would divide by zero, so the bar stays empty. Only the bar is clamped: 7 of 5
  // fills it, and the text still says 7/5.
  bar->fill = maximum > 0 ? std::clamp(float(value) / float(maximum), 0.0f, 1.0f) : 0;
  barTxt->text = Concat(Grouped(value), "/", Grouped(maximum));
}

void ShowStars(const std::vector<Ref<GUIIcon>>& stars, int count) {
  for (int i = 0; i < int(stars.size()); ++i)
    stars[i]->SetSprite("equipMakeUI_atlas", i < count ? "zhizuo_xingxing" : "zhizuo_xingxing1");
}

void EquipProgress::setInfo(int, const progressItemInfo& info, float progress) {
  // Taken from the progress before it is clamped for the bar; a reached milestone swaps makeImg
  // for endImage and drops its number.
  bool isReached = progress >= 1;
  progresBar->fill = std::clamp(progress, 0.0f, 1.0f);
  expTx->text = isReached ? "" : Grouped(info.exp);
  nameTx->text = LocalText(info.dec);
  GUIHelper::SetMilestonesIconText(info, icon, valueTx);
  iconBg->SetActive(info.type == int(MilestoneReward::kUnlocksDrawing));
  makeImg->SetActive(!isReached);
  endImage->SetActive(isReached);
}

void EquipStarUpProgress::SetData(const starUpProgressItemInfo& info, bool on) {
  img_on->SetActive(on);
  img_off->SetActive(!on);
  icon_effect->SetSprite(info.atlas, info.iconName);
  tx_effect->text = info.title;
  tx_des->text = info.des;
  tx_des->color = GUIHelper::GetColorByColorHex(on ? "#FFFFFF" : "#E0B884");
}

// ---- Materials

void LackResSlider::RefreshMakeBar(float seconds, float done) {
  maxValue = seconds;
  value = done;
  // Draws at once instead of waiting for the next frame. Update draws before it adds the time, so
  // the bar first shows exactly `done`.
  Update();
}

void LackResSlider::Update() {
  // The value runs on past the maximum, and the clamp keeps the bar full until the next refresh.
  makeBar->fill = maxValue > 0 ? std::clamp(value / maxValue, 0.0f, 1.0f) : 0;
  value += Clock::Delta();
}

void ResComp::RefreshMakeBar(bool full, float maxvalue, float done) {
  makeBar->GetNode()->SetActive(!full);
  if (!full) makeBar->RefreshMakeBar(maxvalue, done);
}

void ResComp::Show(int itemId) {
  auto production = ProductionDataProxy::inst()->GetResProduction(itemId);
  GetNode()->SetActive(production && production->isActivate);
  // Leaves itemId_ and shown_ as they were, so a material that comes back is compared with the
  // amount last shown.
  if (!production || !production->isActivate) return;
  int64_t owned = ItemBagProxy::inst()->resItemCount(itemId);
  double limit = production->countLimit;
  bool isFull = double(owned) >= limit;
  RefreshMakeBar(isFull, float(production->duration), float(production->time()));
  // A limit of 0 or less also counts as full, so red is asked for first. With a limit of 50, 50
  // owned are green and 49 white.
  count->color = GUIHelper::GetColorByColorHex(limit <= 0 ? "fd4f4f" : isFull ? "52fb66" : "FFFFFF");
  // Another material in the same cell gets a new picture, and its amount is not compared with that
  // of the last one.
  bool isNew = std::exchange(itemId_, itemId) != itemId;
  if (isNew) ShowNeed(icon, {needMaterialsInfo::kMaterial, itemId, 0});
  // The amount is remembered in any case, whether or not it is animated. A fall from 80 to 65
  // counts down for half a second; a rise is written at once.
  if (int64_t before = std::exchange(shown_, owned); !isNew && owned < before) {
    // What is used up is seen to go.
    Tween::Kill(count);
    Tween::Count(count, before, owned, 0.5f,
                 [text = count.Get()](int64_t now) { text->text = Grouped(now); });
    Tween::Kill(icon);
    Tween::Scale(icon->GetNode(), 1, 0.4f).From(Vec3{1.5f, 1.5f, 1}).Ease(Ease::kOutBack);
  } else if (!Tween::IsPlaying(count) || owned != before) {
    // Reached when the number changed or no countdown is running. An old countdown has to stop
    // here, or it would write over the new number; with an unchanged amount it may finish.
    Tween::Kill(count);
    count->text = Grouped(owned);
  }
}

}  // namespace game
