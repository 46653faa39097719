// What EquipSystem opens and keeps current.
#include "client/core/HotfixBridge.h"
#include "client/crafting/EquipSystem.h"
#include "client/ui/Tips.h"

namespace game {

static void NotOpen() { ShowTip("尚未开放，敬请期待！"); }

void EquipSystem::openEquipListUI() { NotOpen(); }
void EquipSystem::hideEquipListUI() {}

void EquipSystem::SelectEquip(int slotId) {
  currSlotHandler = slotId;
  openEquipListUI();
}

void EquipSystem::ShowMakeEquipList(int, bool) { NotOpen(); }
void EquipSystem::showTargetEquipType(int) {}
void EquipSystem::RefreshEquipListUI() {}
void EquipSystem::ShowMakingSlotInfo(int) { NotOpen(); }
void EquipSystem::RefreshMakingView(int, int) {}
void EquipSystem::HideMakingView() {}
void EquipSystem::showEquipDrawingsInfoUI(int, const EquipDataProxy::Drawings&) { NotOpen(); }
void EquipSystem::showEquipInfoByEquipDrawingId(int) { NotOpen(); }
void EquipSystem::hideEquipDrawingsInfoUI() {}
void EquipSystem::refreshEquipInfoUIStarUp() {}
void EquipSystem::OpenRequiredUI(int, int, int, bool) { NotOpen(); }
void EquipSystem::checkLackResUI() { ShowRefusal("材料不足"); }
void EquipSystem::hideLackResUI() {}
void EquipSystem::RefreshResProductionBar(int) {}
void EquipSystem::OnResItemChange(int) {}
void EquipSystem::showResourceBuyProductionUI(int) { NotOpen(); }

}  // namespace game
