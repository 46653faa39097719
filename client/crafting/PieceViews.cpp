/*
 * Two windows about single pieces. RequiredUIView tells how many of a wanted piece are missing and
 * leads to making or buying it; it keeps the request in its fields, so it can count again whenever
 * it comes back in. UseAdvancedEquipView asks whether a precious piece may really be used. Its
 * mediator holds the queue of pieces and the action, and shows one piece after the other through
 * the same window. The action runs only after a yes to each; the first no drops both queue and
 * action.
 */
#include "client/crafting/PieceViews.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/Tips.h"
#include "client/crafting/DrawingListView.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {

// ---- A piece that is missing

void RequiredUIView::onInit() {
  RequiredComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.makeBtn->clicked.Add(this, [this] { Make(); });
  pane.marketBuyBtn->clicked.Add(this, [this] {
    using Market = GameEventType::MarketCompEvent;
    const auto* piece = EquipConfigManager::inst()->GetEquipQualityConfig(currEquipId, currEquipQuality);
    // The market wants the id of the row for this drawing and quality, not the drawing id; without
    // such a row the tap does nothing.
    if (piece) Trigger(Market::MARKETUI_REQUIREDITEM, 0, piece->id, curNeedCount, _allQuality);
  });
}

void RequiredUIView::onShown() { PlaySound(kOpenSound); }

void RequiredUIView::onHide() {
  PlaySound(kTabSound);
  Trigger(GameEventType::ShopperEvent::SHOPPER_UPDATEBYENERGY);
}

// Pieces may have been made or bought in the meantime, so the stored request is counted afresh. If
// there are enough by now, SetInfo hides the window.
void RequiredUIView::shiftIn() {
  PopupView::shiftIn();
  SetInfo(currEquipId, currEquipQuality, curNeedCount, _allQuality);
}

// The request is stored before anything can end the call early, because the buttons and shiftIn
// read it from the fields. An unknown drawing or a sufficient stock hides the window instead of
// filling it.
void RequiredUIView::SetInfo(int equipdrawingId, int quality, int needCount, bool allQuality) {
  currEquipId = equipdrawingId;
  currEquipQuality = quality;
  curNeedCount = needCount;
  _allQuality = allQuality;
  const EquipDrawingsConfig* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(equipdrawingId);
  const EquipQualityConfig* piece =
      EquipConfigManager::inst()->GetEquipQualityConfig(equipdrawingId, quality);
  ItemBagProxy* bag = ItemBagProxy::inst();
  int held = allQuality && piece ? bag->getEquipNumberBySuperQuip(piece->id)
                                 : bag->getEquipNumber(equipdrawingId, quality);
  if (!row || held >= needCount) return hide();
  contentPane->equipNameTx->text = LocalText(row->name);
  // Who has plain ones would wonder what is missing.
  contentPane->qualityText->text =
      quality > 1 ? InQualityColor(LocalText(StaticConstants::qualityNames.Of(quality)), quality) : "";
  // Tells of finished pieces of this drawing that still lie in a making slot. They are not part of
  // held, which counts the bag, and their quality is not compared here.
  contentPane->benchTx->GetNode()->SetActive(std::ranges::any_of(Crafting().equipSlotList, [&](auto& slot) {
    return slot->makeState == MakingSlot::kDone && slot->equipDrawingId == equipdrawingId;
  }));
  contentPane->numberTx->text = StockText(held, needCount, {.isShort = nullptr, .size = 56});
  contentPane->titleTx->text = LocalText("缺少要求-{0}/{1}", {Grouped(held), Grouped(needCount)});
  contentPane->equipIcon->SetSpriteURL(row->big_icon, StaticConstants::qualityColor.Of(quality), true);
}

void RequiredUIView::Make() {
  auto drawing = EquipDataProxy::inst()->GetEquipData(currEquipId);
  if (!drawing || !drawing->IsActive()) return ShowRefusal("对应图纸还未解锁！");
  hide();
  Trigger(GameEventType::EquipEvent::EQUIP_SHOWMAKELIST, currEquipId, EquipListUIView::HasTabs());
}

// ---- A piece that is precious

void UseAdvancedEquipView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { Answer(false); });
  contentPane->cancleBtn->clicked.Add(this, [this] { Answer(false); });
  contentPane->okBtn->clicked.Add(this, [this] { Answer(true); });
}

void UseAdvancedEquipView::onShown() { PlaySound(kOpenSound); }
void UseAdvancedEquipView::onHide() { PlaySound(kTabSound); }

// Does not hide the window: the mediator decides whether the next piece follows in it or it
// closes.
void UseAdvancedEquipView::Answer(bool isAgreed) {
  if (backEvent) backEvent(isAgreed, curItemIntroduceTx);
}

void UseAdvancedEquipView::setCurrEquipInfo(int equipid, const std::string& itemIntroduceTx) {
  // Stored before the lookup can fail, since Answer hands this text back and the mediator needs it
  // for the next piece.
  curItemIntroduceTx = itemIntroduceTx;
  TapGuard::Renew(contentPane);
  const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(equipid);
  if (!piece) return;
  UseAdvancedEquipTipsCom& pane = *contentPane;
  int quality = piece->equipQualityConfig->quality;
  std::string color = StaticConstants::qualityTxtColor.Of(quality);
  pane.itemName->text = piece->quality_name();
  pane.qualiyText->text = LocalText(StaticConstants::qualityNames.Of(quality));
  pane.qualiyText->color = GUIHelper::GetColorByColorHex(color);
  pane.itemBg->SetSprite(StaticConstants::staticAtlasName, StaticConstants::qualityColorSprict.Of(quality));
  ShowQualityFrame(pane.qualityFrame, quality);
  pane.itemIcon->SetSprite(piece->equipDrawingsConfig->atlas, piece->equipDrawingsConfig->icon, color);
  pane.itemIntroduce->text = itemIntroduceTx;
}

void UseAdvancedEquipTipsMediator::AddListeners() {
  EventController::inst()->AddListener(GameEventType::UseAdvancedEquip, this,
                                       &UseAdvancedEquipTipsMediator::onUseAdvancedEquip);
}

void UseAdvancedEquipTipsMediator::onUseAdvancedEquip(const std::function<void()>& callback,
                                                      const std::vector<int>& equipList,
                                                      const std::string& itemIntroduceTx) {
  currEquipList = equipList;
  okCallBack = callback;
  // Begins as if a question had just been answered with yes. That shows the first piece or, with
  // an empty list, runs the callback at once without asking.
  onUIBack(true, itemIntroduceTx);
}

// The text goes into the view and comes back with the answer, so the mediator needs no field for
// it.
void UseAdvancedEquipTipsMediator::showView(int equipid, const std::string& itemIntroduceTx) {
  GUIManager::OpenView<UseAdvancedEquipView>([this, equipid, itemIntroduceTx](UseAdvancedEquipView* view) {
    view->backEvent = Bind(this, [this](bool agreed, const std::string& text) { onUIBack(agreed, text); });
    view->setCurrEquipInfo(equipid, itemIntroduceTx);
  });
}

// With pieces 7 and 9, the opening call takes 7 out and shows it. A yes shows 9 and leaves the
// list empty, and the next yes runs the action. A no skips the rest at either point, and the
// action is discarded uncalled.
void UseAdvancedEquipTipsMediator::onUIBack(bool value, const std::string& itemIntroduceTx) {
  if (value && !currEquipList.empty()) {
    int next = currEquipList.front();
    currEquipList.erase(currEquipList.begin());
    return showView(next, itemIntroduceTx);
  }
  // Gone before the action: that may ask something else.
  auto action = std::exchange(okCallBack, {});
  // Has to come before the action as well: it clears currEquipList, and would otherwise wipe out
  // the list of a new question that the action has just put.
  hideView();
  if (value && action) action();
}

void UseAdvancedEquipTipsMediator::hideView() {
  currEquipList.clear();
  GUIManager::HideView<UseAdvancedEquipView>();
}

}  // namespace game
