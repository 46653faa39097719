/*
 * Fills the window about one drawing and turns its buttons into events. Both forms of ShowInfo
 * look up the config row, set currData and end in Show, which remembers drawingId_ and repaints
 * the parts from the row and currData. A null currData means the drawing is only looked at, so
 * progress, makings and stars count as zero there. Later events look the row up again by
 * drawingId_ and repaint the window, or the costs alone when materials change. Currency and stock
 * are read from the stores at each repaint, not kept here.
 */
#include "client/crafting/DrawingInfoView.h"

#include "client/config/GuideConfig.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/Limits.h"
#include "client/ui/LuaListItem.h"
#include "client/ui/Sounds.h"

namespace game {

using Equips = GameEventType::EquipEvent;

// What an ingredient is, and what will do for it.
static void Explain(const needRes& cell) {
  // Equipment gets a text bubble at its own cell, since several pieces may do for it; other needs
  // open the item window by id. An empty answer from WhatWillDo means there is no restriction, so
  // the text says that any quality will do.
  const needMaterialsInfo& need = cell.need;
  if (need.type != need.kEquipment) return Trigger(GameEventType::BagEvent::BAG_SHOW_ITEMINFO, need.needId);
  std::string willDo = WhatWillDo(need);
  if (willDo.empty()) willDo = LocalText("任何品质都行。");
  Trigger(GameEventType::CommonEvent::COMMONMORETITLECONTENT_SETINFO, NameOf(need), willDo, cell.GetNode());
}

void EquipInfoUIView::onInit() {
  isShowResPanel = true;
  EquipInfoUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  // Neighbour gives null for a list of fewer than two drawings; the pager then gets the same id
  // back and stays where it is.
  auto next = [this](int id, int step) {
    auto other = step < 0 ? GetFrontEquipItem(id) : GetNextEquipItem(id);
    return other ? other->equipDrawingId : id;
  };
  pager_.Use(pane.leftBtn, pane.rightBtn, next,
             [this](int id) { ShowInfo(EquipDataProxy::inst()->GetEquipData(id), dataList); });
  pane.makeBtn->clicked.Add(
      this, [this] { Trigger(GameEventType::ProductionEvent::EQUIP_PRODUCTIONLIST_START, drawingId_); });
  pane.activateBtn->clicked.Add(this, [this] { Activate(); });
  pane.starUpBtn->clicked.Add(this, [this] { onStarUpBtnClick(); });
  // Show also sets this toggle from the data. Comparing with currData first means that only a real
  // change by the player is sent on.
  pane.favoriteBtn->changed.Add(this, [this](bool isOn) {
    if (!currData || isOn == (currData->favorite == 1)) return;
    PlaySound(kClickSound);
    Trigger(Equips::EQUIP_FAVORITE, drawingId_, isOn);
  });
  for (auto& cell : pane.needResList)
    cell->GetNode()->Get<Button>()->clicked.Add(this, [cell] { Explain(*cell); });
  if (const itemConfig* item = ItemconfigManager::inst()->GetConfig(kStarItem))
    pane.starUpItemIcon->SetSprite(item->atlas, item->icon);
  // Used for the first page and for each later choice. onHide leaves _curIndex alone, so Show
  // selects the tab that was last looked at.
  auto showPage = [this](int index) {
    _curIndex = index;
    for (int i = 0; i < int(contentPane->toggleLinkObjs.size()); ++i)
      contentPane->toggleLinkObjs[i]->SetActive(i == index);
  };
  showPage(_curIndex);
  pane.tabs->chosen.Add(this, [showPage](int index) {
    PlaySound(kTabSound);
    showPage(index);
  });
  // What a making uses up, and what the server says of the drawing.
  for (std::string_view event :
       {std::string_view(GameEventType::ProductionEvent::PRODUCTIONLIST_STATE_Change),
        std::string_view(Equips::EQUIP_SHOWREFRESH)})
    EventController::inst()->AddListener(event, contentPane.Get(), [this] {
      if (auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(drawingId_)) Show(*row);
    });
  // Materials grow, and are bought in a window above this one.
  for (std::string_view event :
       {std::string_view(GameEventType::ProductionEvent::RES_PRODUCTIONLIST_REFRESHUI),
        std::string_view(GameEventType::BagEvent::BAG_RES_UPDATE)})
    EventController::inst()->AddListener(event, contentPane.Get(), [this](int) {
      // Only the costs depend on materials, so the rest is not repainted, and a hidden window is
      // left alone.
      auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(drawingId_);
      if (isShowing && row) ShowNeeds(*row);
    });
}

EquipDataProxy::Drawing EquipInfoUIView::Neighbour(int id, int step) const {
  if (dataList.size() < 2) return nullptr;
  return EquipDataProxy::inst()->GetEquipData(NextOf(dataList, id, step, &EquipData::equipDrawingId));
}

// Lets go of the player's data, but keeps drawingId_, from which ShowAgain builds the window.
void EquipInfoUIView::onHide() {
  currData = nullptr;
  dataList.clear();
  _curNeedStarUpItemNum = 0;
}

// A drawing that is null or has no config row closes the window. currData has to be set before
// Show, because the parts painted there read it.
void EquipInfoUIView::ShowInfo(const EquipDataProxy::Drawing& data,
                               const EquipDataProxy::Drawings& datalist) {
  const auto* row = data ? EquipConfigManager::inst()->GetEquipDrawingsCfg(data->equipDrawingId) : nullptr;
  if (!row) return hide();
  currData = data;
  // When the pager calls, datalist is dataList itself, so the list must not be cleared before this
  // assignment.
  dataList = datalist;
  Show(*row);
}

// Works from the config alone. With the list emptied, the arrows find no neighbour and lead
// nowhere.
void EquipInfoUIView::ShowInfo(int equipDrawingId) {
  const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(equipDrawingId);
  if (!row) return hide();
  currData = nullptr;
  dataList.clear();
  Show(*row);
}

// False tells the caller that there is no drawing to show, as when drawingId_ has no config row.
bool EquipInfoUIView::ShowAgain() {
  const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(drawingId_);
  if (row) Show(*row);
  return row;
}

void EquipInfoUIView::Show(const EquipDrawingsConfig& row) {
  EquipInfoUIComp& pane = *contentPane;
  // std::exchange returns the former id, so the guard is renewed when another drawing comes in,
  // but not when an event repaints the same one.
  if (std::exchange(drawingId_, row.id) != row.id) TapGuard::Renew(&pane);
  if (auto* script = pane.GetNode()->Get<LuaListItem>()) script->SetData(drawingId_);
  pane.tabs->Select(_curIndex, true);
  pane.equipName->text = LocalText(row.name);
  pane.equipIcon->SetSpriteURL(row.big_icon);
  ShowKind(pane.typeIcon, row.sub_type);
  pane.typeText->text = TierAndKind(row);
  pane.desText->text = LocalText(row.desc);
  pane.shelfWay->ShowMissing(row.sub_type);
  pane.favoriteBtn->GetNode()->SetActive(currData != nullptr);
  pane.favoriteBtn->SetOn(currData && currData->favorite == 1, true);
  pager_.Seen(drawingId_);

  ShowMakers(pane.needWorkerList, row);
  ShowNeeds(row);
  ShowActions(row);
  pane.stockTx->text = LocalText("x{0}", {Grouped(ItemBagProxy::inst()->getEquipAllNumber(row.id))});
  if (const EquipConfig* plain = EquipConfigManager::inst()->GetEquipInfoConfig(row.id, 1))
    pane.facts->Show(*plain, plain->equipQualityConfig->price_gold);
  ShowMilestones(row);
  ShowStarSteps(row);
}

// Costs depend on the milestones reached; without currData they are those of level 0.
void EquipInfoUIView::ShowNeeds(const EquipDrawingsConfig& row) {
  ShowCosts(contentPane->needResList, CostsOf(row, currData ? currData->progressLevel : 0));
}

void EquipInfoUIView::ShowActions(const EquipDrawingsConfig& row) {
  EquipInfoUIComp& pane = *contentPane;
  pane.makeBtn->GetNode()->SetActive(currData && currData->IsActive());
  pane.activateBtn->GetNode()->SetActive(currData && currData->equipState == EquipInfo::kUnlocked);
  // Asks the store as well: a learned drawing opened by its id has no currData, and must not be
  // called unlearned. It then shows neither button nor this note.
  pane.notLearned->SetActive(!currData && !EquipDataProxy::inst()->GetEquipData(row.id));
  int64_t fragments = UserDataProxy::inst()->playerData->drawing;
  pane.activateCountTx->text =
      StockText(fragments, row.activate_drawing, {.isShort = "fd4f4f", .isEnough = "4cf0ff"});
  pane.makeTimeTx->GetNode()->SetActive(currData != nullptr);
  if (currData) pane.makeTimeTx->text = TimeUtils::timeSpanStrip(int(currData->makeTime), false);
}

void EquipInfoUIView::ShowMilestones(const EquipDrawingsConfig& row) {
  int reached = currData ? currData->progressLevel : 0, made = currData ? currData->beenMake : 0, before = 0;
  auto steps = row.GetProgressItemInfos();
  for (int i = 0; i < int(std::min(steps.size(), contentPane->progressList.size())); ++i) {
    // The exp of a step counts from the very first making, so each bar covers only the part since
    // the step before. With steps at 10 and 30, one reached and 18 made, the second bar shows (18
    // - 10) / 20 = 0.4. A span of zero or less gives 0 instead of a division by zero.
    int span = steps[i].exp - before;
    float progress = i < reached ? 1 : i > reached || span <= 0 ? 0 : float(made - before) / float(span);
    // What the server has not counted yet is not reached.
    contentPane->progressList[i]->setInfo(i, steps[i], i < reached ? 1 : std::min(progress, 0.99f));
    // Has to come after the bar is set, as the next step starts where this one ends.
    before = steps[i].exp;
  }
}

void EquipInfoUIView::ShowStarSteps(const EquipDrawingsConfig& row) {
  EquipInfoUIComp& pane = *contentPane;
  int stars = currData ? currData->starLevel : 0;
  auto steps = row.GetStarUpProgressItemInfos();
  for (int i = 0; i < int(std::min(steps.size(), pane.starUpList.size())); ++i)
    pane.starUpList[i]->SetData(steps[i], i < stars);
  ShowStars(pane.starIcons, stars);
  // Also true when the drawing has no star steps at all, which keeps the index below within the
  // list.
  bool isFull = stars >= int(steps.size());
  pane.allStars->SetActive(isFull);
  pane.starUpBtn->GetNode()->SetActive(currData && currData->IsActive() && !isFull);
  // The number of stars is also the index of the next step: with 2 of 3 stars, steps[2] is what
  // comes next. onStarUpBtnClick compares the stock with this number.
  _curNeedStarUpItemNum = isFull ? 0 : steps[std::max(0, stars)].needNum;
  int64_t owned = ItemBagProxy::inst()->resItemCount(kStarItem);
  pane.starUpCountTx->text =
      StockText(owned, _curNeedStarUpItemNum, {.isShort = "ff2828", .needed = "f39b10"});
}

void EquipInfoUIView::RefreshStarUpInfo() {
  const auto* row = currData ? EquipConfigManager::inst()->GetEquipDrawingsCfg(drawingId_) : nullptr;
  if (row) ShowStarSteps(*row);
}

// The fragments are counted again at the touch. Once the request is handed on, the window closes
// without waiting for an answer.
void EquipInfoUIView::Activate() {
  const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(drawingId_);
  if (!row) return;
  if (UserDataProxy::inst()->playerData->drawing < row->activate_drawing)
    return Tell("ShowUI_GameHintUI", helpConfig::kNoFragments);
  Trigger(Equips::EQUIP_UNLOCKEQUIP, drawingId_);
  hide();
}

// The need is the one ShowStarSteps stored at its last run, while the stock is read afresh.
// Nothing is used up here.
void EquipInfoUIView::onStarUpBtnClick() {
  if (ItemBagProxy::inst()->resItemCount(kStarItem) < _curNeedStarUpItemNum)
    return ShowRefusal("升星道具不足");
  Trigger(Equips::EQUIP_STARUP, drawingId_);
}

}  // namespace game
