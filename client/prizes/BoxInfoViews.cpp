/*
 * Shows what a treasure box can hold and lets the player pick a box to open. The info window has a
 * page of chances and a page of exclusive things; setData loads the box, and setType switches
 * pages and fills the second. The other window lists the boxes with their keys. A tap there leads
 * to the market if the player has none of that kind, and otherwise closes the window and asks for
 * the box to be opened.
 */
#include "client/prizes/BoxInfoViews.h"

#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Sounds.h"

namespace game {

// Serves both the scroller and the centring in setType, which have to agree.
static constexpr int kInRow = 4;

// ---- ExclusiveItem

void ExclusiveItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    // A drawing opens the window of the equipment that its row names in effect. Everything else,
    // also an id without a row, gets the common tip beside the button.
    const itemConfig* row = ItemconfigManager::inst()->GetConfig(data.itemId);
    if (row && row->type == int(ItemType::EquipmentDrawing))
      return Trigger(GameEventType::SHOWUI_EQUIPINFOUIBYDRAWINGID, row->effect);
    Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO, commonData, selfBtn->GetNode());
  });
}

void ExclusiveItem::setData(const ExclusiveItemData& shown) {
  data = shown;
  commonData = {data.itemId, 1, 1, CommonRewardData::kDrawingItem};
  const itemConfig* row = ItemconfigManager::inst()->GetConfig(data.itemId);
  RewardLooks looks = LooksOf({data.itemId, 1, 1, row ? row->type : 0});
  icon->SetSprite(looks.atlas, looks.icon);
  thingText->text = looks.name;
  bool isKnown = data.isUnlock == 1;
  GUIHelper::SetUIGray(bg, !isKnown);
  selectObj->SetActive(isKnown);
}

// ---- TreasureBoxInfoChanceItem

void TreasureBoxInfoChanceItem::setData(int boxItemId) {
  constexpr int kFirstBox = 50001;
  for (size_t i = 0; i < allText.size(); ++i) {
    // The chances lie in one run, a block for each box in the order of the ids, each block as long
    // as allText. With four texts, box 50003 starts at (50003 - 50001) * 4 = 8 places after
    // basicNum. Box ids therefore have to follow each other without gaps, and a change in the
    // number of texts moves every block but the first.
    int place = (boxItemId - kFirstBox) * int(allText.size()) + int(i);
    allText[i]->text = Percent(WorldPar(basicNum + place) / 100);
  }
}

// ---- TreasureBoxInfoUIView

void TreasureBoxInfoUIView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  cells_ = SimpleScroller<ExclusiveItem>(contentPane->scrollView, kInRow);
  cells_.setItemRenderer([this](int index, ExclusiveItem* cell) { cell->setData(itemList[size_t(index)]); });
  contentPane->group->chosen.Add(this, [this](int index) { typeSelectChange(index); });
}

void TreasureBoxInfoUIView::setData(kTreasureBoxInfoType boxType, int boxId) {
  // Has to come before the page is chosen, because setType reads the things from it.
  data = TreasureBoxDataProxy::inst()->GetDataByBoxId(boxId);
  RewardLooks looks = LooksOf({boxId, 1, 1, int(ItemType::Box)});
  contentPane->nameText->text = looks.name;
  contentPane->boxIcon->SetSprite(looks.atlas, looks.icon);
  contentPane->infoObj->setData(boxId);
  contentPane->group->Select(int(boxType), true);
  // Fills the page for the new box even if its tab was chosen before. The tab sound therefore also
  // plays when the window is set up.
  typeSelectChange(int(boxType));
}

void TreasureBoxInfoUIView::typeSelectChange(int index) {
  PlaySound(kTabSound);
  setType(kTreasureBoxInfoType(index));
}

void TreasureBoxInfoUIView::setType(kTreasureBoxInfoType boxType) {
  curBoxType = boxType;
  contentPane->infoObj->GetNode()->SetActive(boxType == kTreasureBoxInfoType::Chance);
  contentPane->exclusiveObj->SetActive(boxType == kTreasureBoxInfoType::Exclusive);
  // The chances need nothing more: setData has filled them for this box.
  if (boxType != kTreasureBoxInfoType::Exclusive) return;
  // A box without data gives an empty list, and the text for that case is shown. The list must be
  // in place before setCount, since the renderer reads from it.
  itemList = data ? data->items() : std::vector<ExclusiveItemData>();
  contentPane->emptyText->GetNode()->SetActive(itemList.empty());
  cells_.setCount(int(itemList.size()));
  // A few lie in the middle.
  constexpr float kCell = 202;
  Box& rows = *contentPane->scrollView->content->GetBox();
  // Each missing cell moves the row by half a cell: two things leave two gaps, so 2 * 202 / 2 =
  // 202. From four things on the shift is 0, which also undoes that of a box shown earlier.
  int missing = std::max(0, kInRow - int(itemList.size()));
  rows.SetPosition({float(missing) * kCell / 2, rows.Position().y});
}

// ---- TreasureBoxItem

void TreasureBoxItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    if (!data) return;
    // Only the number of boxes decides here. Missing keys do not stop the tap; they just turn the
    // key number red.
    if (data->count <= 0)
      return Open(GameEventType::MarketCompEvent::MARKETUI_REQUIREDITEM, 1, data->boxItemId, 1, true);
    if (clickAction) clickAction(data->boxItemId);
  });
}

void TreasureBoxItem::setData(const TreasureBoxDataProxy::Box& box,
                              const std::function<void(int)>& clickHandler) {
  data = box;
  clickAction = clickHandler;
  // Boxes the player does not have stay in the list, dimmed, with the market sign in place of
  // their number.
  bool isThere = box->count > 0;
  auto show = [](int itemId, GUIIcon* picture, Text* name) {
    const itemConfig* row = ItemconfigManager::inst()->GetConfig(itemId);
    // Without a row the cell keeps the picture and name it had.
    if (!row) return;
    picture->SetSprite(row->atlas, row->icon);
    name->text = LocalText(row->name);
  };
  show(box->boxItemId, icon, nameText);
  show(box->keyId, keyIcon, keyNameText);
  GUIHelper::SetUIGrayColor(icon->iconImage(), isThere ? 1 : 0.5f);
  numText->GetNode()->SetActive(isThere);
  numText->text = LocalText("x{0}", {Grouped(box->count)});
  marketImg->SetActive(!isThere);
  keyNumText->text = Grouped(box->keyCount);
  keyNumText->color = GUIHelper::GetColorByColorHex(box->keyCount > 0 ? "#FFFFFF" : "#FF5E5E");
  bottomText->text = LocalText(isThere ? "立即打开" : "通过市场购买");
}

// ---- SelectTreasureBoxView

void SelectTreasureBoxView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  cells_ = SimpleScroller<TreasureBoxItem>(contentPane->scrollView, 0);
  cells_.setItemRenderer([this](int index, TreasureBoxItem* cell) {
    cell->setData(allBoxes[size_t(index)], [this](int boxId) { OnBoxClick(boxId); });
  });
}

void SelectTreasureBoxView::shiftIn() {
  PopupView::shiftIn();
  // Read anew whenever the window shifts in, so the numbers of boxes and keys are those of that
  // moment.
  ShowBoxes();
}

void SelectTreasureBoxView::ShowBoxes() {
  // The renderer takes its boxes from this list by index, so it is replaced before the count is
  // set.
  allBoxes = TreasureBoxDataProxy::inst()->boxList();
  contentPane->emptyTBox->GetNode()->SetActive(allBoxes.empty());
  cells_.setCount(int(allBoxes.size()));
  cells_.setItemByIndex(0);
}

void SelectTreasureBoxView::OnBoxClick(int boxId) {
  hide();
  Trigger(GameEventType::TreasureBoxEvent::OPENBOX_SHOWUI, boxId);
}

}  // namespace game
