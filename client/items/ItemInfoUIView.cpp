#include "client/items/ItemInfoUIView.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/TimeUtils.h"
#include "client/stores/EquipDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/ViewParts.h"

namespace game {
namespace {

// What it goes into: first what the player can make already, then by tier.
std::vector<const EquipDrawingsConfig*> MadeOf(int itemId) {
  std::vector<const EquipDrawingsConfig*> drawings;
  for (const EquipDrawingsConfig* row : EquipConfigManager::inst()->GetAllEquipConfigs())
    if ((row->component1_type == needMaterialsInfo::kItem && row->component1_id == itemId) ||
        (row->component2_type == needMaterialsInfo::kItem && row->component2_id == itemId))
      drawings.push_back(row);
  std::ranges::stable_sort(drawings, {}, [](const EquipDrawingsConfig* row) {
    return std::pair(!EquipDataProxy::inst()->GetEquipData(row->id), row->level);
  });
  return drawings;
}

}  // namespace

void ItemUse::Awake() {
  selfBtn->clicked.Add(this, [this] { Trigger(GameEventType::SHOWUI_EQUIPINFOUIBYDRAWINGID, drawingId_); });
}

void ItemUse::Show(const EquipDrawingsConfig& drawing) {
  drawingId_ = drawing.id;
  useIcon->SetSprite(drawing.atlas, drawing.icon);
  useTx->text = LocalText(drawing.name);
  GUIHelper::SetUIGray(GetNode(), !EquipDataProxy::inst()->GetEquipData(drawing.id));
}

void ItemInfoUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
}

void ItemInfoUIView::ShowInfo(int itemid) {
  const itemConfig* row = ItemconfigManager::inst()->GetConfig(itemid);
  if (!row) return hide();
  ItemInfoUIComp& pane = *contentPane;
  ItemBagProxy* bag = ItemBagProxy::inst();
  const auto* drawing = row->type == int(ItemType::EquipmentDrawing)
                            ? EquipConfigManager::inst()->GetEquipDrawingsCfg(row->effect)
                            : nullptr;
  drawing ? pane.icon->SetSprite(drawing->atlas, drawing->icon) : pane.icon->SetSprite(row->atlas, row->icon);
  pane.nameTx->text = LocalText(row->name);
  pane.typeTx->text = bag->GetItemTypeStr(ItemType(row->type));
  pane.desTx->text = LocalText(row->desc);
  pane.inventoryTx->text = Grouped(bag->resItemCount(itemid));

  constexpr float kPlain = 900, kCaption = -76, kRow = 170;
  constexpr size_t kInRow = 3;
  auto uses = MadeOf(itemid);
  pane.uses->SetActive(!uses.empty());
  for (size_t i = 0; i < pane.useList.size(); ++i) {
    pane.useList[i]->GetNode()->SetActive(i < uses.size());
    if (i < uses.size()) pane.useList[i]->Show(*uses[i]);
  }
  size_t rows = (std::min(uses.size(), pane.useList.size()) + kInRow - 1) / kInRow;
  pane.uiAnimator->GetNode()->Get<FitsScreen>()->SetHeight(rows ? kPlain + kCaption + kRow * float(rows)
                                                                : kPlain);
}

}  // namespace game
