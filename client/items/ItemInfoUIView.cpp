/*
 * Fills the popup about one item: onInit sets up the panel and the close button, and ShowInfo
 * writes the item's row and the player's count into the widgets.
 */
#include "client/items/ItemInfoUIView.h"

#include "client/config/GameFacts.h"
#include "client/core/TimeUtils.h"

namespace game {

void ItemInfoUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
}

void ItemInfoUIView::ShowInfo(int itemid) {
  const itemConfig* row = ItemconfigManager::inst()->GetConfig(itemid);
  // An unknown id closes the window, which would otherwise go on showing the item before.
  if (!row) return hide();
  ItemInfoUIComp& pane = *contentPane;
  ItemBagProxy* bag = ItemBagProxy::inst();
  // A drawing's `effect` is the id of its row in the drawings table, whose picture is shown;
  // without such a row the item's own picture serves.
  const auto* drawing = row->type == int(ItemType::EquipmentDrawing)
                            ? EquipConfigManager::inst()->GetEquipDrawingsCfg(row->effect)
                            : nullptr;
  drawing ? pane.icon->SetSprite(drawing->atlas, drawing->icon) : pane.icon->SetSprite(row->atlas, row->icon);
  pane.nameTx->text = LocalText(row->name);
  pane.typeTx->text = bag->GetItemTypeStr(ItemType(row->type));
  pane.desTx->text = LocalText(row->desc);
  pane.inventoryTx->text = Grouped(bag->resItemCount(itemid));
}

}  // namespace game
