// What makings take, and what the player lacks for them.
#include "client/config/GuideConfig.h"
#include "client/config/ShopConfig.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/crafting/CraftingWidgets.h"
#include "client/crafting/EquipSystem.h"
#include "client/crafting/MaterialViews.h"
#include "client/steps/GuideManager.h"
#include "client/steps/ShelfWay.h"
#include "client/stores/CityDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

// The stacks that a component may come from, in the order in which they are used up.
std::vector<std::shared_ptr<EquipItem>> StacksFor(int equipId) {
  std::vector<std::shared_ptr<EquipItem>> stacks;
  EquipConfigManager* rows = EquipConfigManager::inst();
  const EquipQualityConfig* wanted = rows->GetEquipQualityConfig(equipId);
  if (!wanted) return stacks;
  for (int quality : QualitiesFor(wanted->quality))
    if (auto* row = rows->GetEquipQualityConfig(wanted->equip_id, quality))
      if (auto stack = ItemBagProxy::inst()->GetEquipItem(row->id)) stacks.push_back(stack);
  return stacks;
}

// The row about a material whose workshop in the town is still locked.
const helpConfig* MissingBuilding(int itemId) {
  const helpConfig* row =
      GameHelpNavigationConfigManager::inst()->GetHelpConfigBytyp(helpConfig::kNoBuilding, itemId);
  auto building = row ? CityDataProxy::inst()->GetBuildingData(row->Needed()) : nullptr;
  return building && building->IsLocked() ? row : nullptr;
}

}  // namespace

// Whoever is missing altogether is told first.
bool EquipSystem::HasMakers(const EquipDrawingsConfig& drawing) const {
  auto makers = MakersOf(drawing);
  for (auto [id, level] : makers) {
    if (HasWorker(id)) continue;
    ShowRefusal("需要招募工匠{0}", {NameOfWorker(id)});
    return false;
  }
  for (auto [id, level] : makers) {
    if (HasWorker(id, level)) continue;
    ShowTip("需要工匠{0}达到等级{1}", {NameOfWorker(id), Grouped(level)}, kWarningColor);
    return false;
  }
  return true;
}

bool EquipSystem::CheckMakeEquipRes(int equipDrawingId) {
  auto refuse = [] {
    PlaySound(kRefusedSound);
    return false;
  };
  const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(equipDrawingId);
  auto drawing = Crafting().GetEquipData(equipDrawingId);
  if (!row || !drawing || !HasMakers(*row)) return refuse();
  if (!drawing->IsActive()) {
    Trigger(GameEventType::SHOWUI_UNLOCKDRAWINGUI, equipDrawingId);
    return refuse();
  }

  lackResItems.clear();
  for (const needMaterialsInfo& need : drawing->needRes) checkRes(need);
  for (const needMaterialsInfo& need : {drawing->specialRes_1, drawing->specialRes_2})
    if (need.needId > 0) checkRes(need);
  if (lackResItems.empty()) return true;
  _lackResEquipDrawingId = equipDrawingId;
  showLackResUIView();
  return refuse();
}

bool EquipSystem::checkRes(const needMaterialsInfo& need) {
  bool isEnough = OwnedOf(need) >= need.needCount;
  if (!isEnough) lackResItems.push_back(need);
  return isEnough;
}

// A material that nobody in the town makes yet leads to who could; one that has no bin leads to that. What is short before it
// stands in a window.
void EquipSystem::showLackResUIView() {
  for (const needMaterialsInfo& need : lackResItems) {
    const helpConfig* help = need.type == need.kMaterial ? MissingBuilding(need.needId) : nullptr;
    if (!help && need.type == need.kMaterial) help = MissingFurniture(helpConfig::kNoBin, need.needId);
    if (!help) {
      checkLackResUI();
      continue;
    }
    if (help->help_type == helpConfig::kNoBuilding)
      GUIManager::ClosePopUps();  // the building's window opens below them
    else if (Crafting().lackResIsShowing)
      checkLackResUI();  // without what has come meanwhile
    return Tell("ShowUI_GameHintUI", help->id);
  }
}

// After something was bought: for the drawing whose shortage is on the screen, and no other. What lies above that window
// stays there.
void EquipSystem::_checkMakeEquipRes() {
  auto* view = GUIManager::Shown<LackResUIView>();
  if (view && GUIManager::CurrWindow() != view) return view->CheckAgain();
  if (Crafting().lackResIsShowing && CheckMakeEquipRes(_lackResEquipDrawingId)) hideLackResUI();
}

void EquipSystem::UseComponent(const needMaterialsInfo& need) {
  if (need.needId <= 0) return;
  if (need.type == need.kItem) ItemBagProxy::inst()->UseItem(need.needId, need.needCount);
  if (need.type != need.kEquipment) return;
  int left = need.needCount;
  for (auto& stack : StacksFor(need.needId)) {
    if (left < 1) break;
    int used = std::min(left, stack->count);
    ItemBagProxy::inst()->UseEquip(stack->itemUid, used);
    left -= used;
  }
}

PieceWarnings EquipSystem::GetWarnings(const EquipData& drawing) const {
  PieceWarnings warnings;
  for (const needMaterialsInfo& need : {drawing.specialRes_1, drawing.specialRes_2}) {
    const auto* wanted = EquipConfigManager::inst()->GetEquipQualityConfig(need.needId);
    if (need.type != need.kEquipment || !wanted) continue;
    int left = need.needCount;
    for (auto& stack : StacksFor(need.needId)) {
      if (left < 1) break;
      AddWarnings(warnings, *stack, stack->quality > wanted->quality);
      left -= stack->count;
    }
  }
  return warnings;
}

// Nothing in the shop can show such a piece, or what can is full.
void EquipSystem::HintAtShelf(int drawingId, bool isInStore) {
  constexpr int kLacksShelf = 2, kShelvesAreFull = 10;
  const auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfg(drawingId);
  const helpConfig* help = drawing ? MissingFurniture(helpConfig::kNoShelf, drawing->sub_type) : nullptr;
  if (!help && isInStore) Tell("CheckGuideTrigger", kShelvesAreFull, 0);
  int furnitureId = help ? help->Needed() : 0;
  if (!furnitureId) return;
  if (!HotfixBridge::inst()->GetTriggerIsTrig(furnitureId))
    Tell("CheckGuideTrigger", kLacksShelf, furnitureId);
  else if (!GuideManager::inst()->isInTriggerGuide)
    Tell("ShowUI_GameHintUI", help->id);
}

// ---- More slots

void EquipSystem::BuyMakingSlot(int payType) {
  const FieldCostConfig* price =
      FieldConfigManager::inst()->GetFieldConfig(FieldCostConfig::kMaking, Crafting().mskeSlotCount() + 1);
  auto& player = UserDataProxy::inst()->playerData;
  if (!price || !player) return;
  if (payType && player->gem < price->diamond) {
    ShowRefusal("金条不够");
    return checkMakeSlotDirectPurchase(price->diamond);
  }
  if (!payType && !HasMoney(StaticConstants::glodID, price->money)) return;
  if (!payType && int(player->level) < price->level) return ShowRefusal("店主等级不足");
  SendOnce(this, Of(&Request_Equip_BuySlot::useGem, payType));
}

void EquipSystem::checkMakeSlotDirectPurchase(int price) {
  Tell("CSCallLua_CheckMakeSlotDirectPurchase", Crafting().mskeSlotCount() + 1, price);
}

}  // namespace game
