// What EquipSystem opens and keeps current.
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/crafting/DrawingInfoView.h"
#include "client/crafting/DrawingListView.h"
#include "client/crafting/EquipSystem.h"
#include "client/crafting/MakingViews.h"
#include "client/crafting/MaterialViews.h"
#include "client/crafting/PieceViews.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {

// ---- The list

void EquipSystem::openEquipListUI() {
  // Opening the list does not touch currSlotHandler, so a slot chosen through SelectEquip still
  // holds for the next making.
  equipListUIView = GUIManager::OpenView<EquipListUIView>([](EquipListUIView* list) {
    list->SetUIInfo();
    Trigger(GameEventType::MainlineTaskEvent::Reset_TargetEquipType);
  });
}

void EquipSystem::hideEquipListUI() { GUIManager::HideView<EquipListUIView>(); }

void EquipSystem::SelectEquip(int slotId) {
  currSlotHandler = slotId;
  openEquipListUI();
}

// Leads the list to one drawing. With `jump` and a known drawing its subtype is selected,
// otherwise the main tab. Tab and highlight are both set before SetUIInfo runs.
static void PointAt(EquipListUIView* list, int drawingId, bool jump) {
  const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(drawingId);
  if (jump && row)
    list->setShowListSubtype(row->sub_type);
  else
    list->setMainToggle();
  list->curHighLightEqiupDrawingId = drawingId;
  list->SetUIInfo();
}

void EquipSystem::ShowMakeEquipList(int equipDrawingId, bool jump) {
  equipListUIView = GUIManager::OpenView<EquipListUIView>([=](EquipListUIView* list) {
    // Marks the list as led to a drawing before PointAt has it filled.
    list->isLed = true;
    PointAt(list, equipDrawingId, jump);
  });
}

void EquipSystem::showTargetEquipType(int equipDrawingId) {
  // Works on a list that is already on the screen and opens none. The subtype is selected only if
  // the list has tabs.
  if (auto* list = GUIManager::Shown<EquipListUIView>())
    PointAt(list, equipDrawingId, EquipListUIView::HasTabs());
}

void EquipSystem::RefreshEquipListUI() {
  if (auto* list = GUIManager::Shown<EquipListUIView>()) list->UpdateUIInfo();
}

// ---- One making

void EquipSystem::ShowMakingSlotInfo(int slotId) {
  constexpr int kSlotSound = 38;
  // An unknown slot gives neither sound nor window.
  if (!EquipDataProxy::inst()->GetMakeSlot(slotId)) return;
  PlaySound(kSlotSound);
  // The callback finds the slot by its id instead of holding on to it, because SetSlots clears and
  // rebuilds the slots.
  equipMakingView = GUIManager::OpenView<EquipMakingView>(
      [slotId](EquipMakingView* view) { view->showInfo(EquipDataProxy::inst()->GetMakeSlot(slotId)); });
}

void EquipSystem::RefreshMakingView(int slotId, int makingState) {
  // Replies may call this freely: without an open window nothing happens. The slot id goes along
  // so that the view can tell whether it is meant.
  if (auto* view = GUIManager::Shown<EquipMakingView>()) view->setState(slotId, makingState);
}

// Whose piece has been taken. The player may look at another one by now.
void EquipSystem::HideMakingView() {
  // Goes by state and not by a given slot. If slot 2 was emptied while the player looks at slot 3,
  // which is still working, the window is told about 2 but not about 3.
  for (auto& slot : EquipDataProxy::inst()->equipSlotList)
    if (slot->makeState == MakingSlot::kIdle) RefreshMakingView(slot->slotId, MakingSlot::kIdle);
}

// ---- One drawing

void EquipSystem::showEquipDrawingsInfoUI(int equipDrawingId, const EquipDataProxy::Drawings& list) {
  // Captures by value, so the callback has its own copy of the list and does not depend on the
  // caller's.
  GUIManager::OpenView<EquipInfoUIView>([=](EquipInfoUIView* view) {
    auto drawing = EquipDataProxy::inst()->GetEquipData(equipDrawingId);
    // A drawing the player does not have yet is shown by its id alone, without the list to go with
    // it.
    drawing ? view->ShowInfo(drawing, list) : view->ShowInfo(equipDrawingId);
  });
}

void EquipSystem::showEquipInfoByEquipDrawingId(int equipDrawingId) {
  GUIManager::OpenView<EquipInfoUIView>([=](EquipInfoUIView* view) { view->ShowInfo(equipDrawingId); });
}

void EquipSystem::hideEquipDrawingsInfoUI() { GUIManager::HideView<EquipInfoUIView>(); }

void EquipSystem::refreshEquipInfoUIStarUp() {
  if (auto* view = GUIManager::Shown<EquipInfoUIView>()) view->RefreshStarUpInfo();
}

void EquipSystem::OpenRequiredUI(int equipDrawingId, int quality, int count, bool allQuality) {
  GUIManager::OpenView<RequiredUIView>(
      [=](RequiredUIView* view) { view->SetInfo(equipDrawingId, quality, count, allQuality); });
}

// ---- What is missing

void EquipSystem::checkLackResUI() {
  // This flag is what _checkMakeEquipRes tests after a purchase to decide whether the shortage
  // must be checked again.
  EquipDataProxy::inst()->lackResIsShowing = true;
  GUIManager::RefillView<LackResUIView>(Bind(this, [this](LackResUIView* view) {
    lackResUIView = view;
    // Reads lackResItems when the callback runs. showLackResUIView may come here once for each
    // short item, and each time the whole list is handed over.
    view->setData(lackResItems);
  }));
}

void EquipSystem::hideLackResUI() { GUIManager::HideView<LackResUIView>(); }

void EquipSystem::RefreshResProductionBar(int itemId) {
  // The three windows are asked separately, since more than one of them can be showing the same
  // material.
  if (auto* list = GUIManager::Shown<EquipListUIView>()) list->RefreshResProductionBar(itemId);
  if (auto* view = GUIManager::Shown<LackResUIView>()) view->RefreshResProduction(itemId);
  if (auto* view = GUIManager::Shown<ResourceBuyProductionUI>()) view->RefreshResProduction(itemId);
}

void EquipSystem::OnResItemChange(int itemId) {
  if (auto* list = GUIManager::Shown<EquipListUIView>()) list->updateResListUI(itemId);
}

void EquipSystem::showResourceBuyProductionUI(int itemId) {
  _resourceBuyProductionUI = GUIManager::OpenView<ResourceBuyProductionUI>(
      [=](ResourceBuyProductionUI* view) { view->setItem(itemId); });
}

}  // namespace game
