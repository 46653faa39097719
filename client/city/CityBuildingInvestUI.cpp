/*
 * Runs the window in which a player picks a number of clicks and pays for them with gold or gems.
 * SetData keeps a copy of the building, from which ShowTop and ShowProgress redraw the window, and
 * Choose sets the count together with the bars, the coins and both prices. Payments, page turns
 * and ranking requests leave as events; the ranking comes back through RefreashUnionRankListInfo.
 * onInit has to run before SetData, as it builds the scroller for the ranking.
 */
#include "client/city/CityBuildingInvestUI.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::CityBuildingEvent;
using Type = kCityBuildingType;

using Money = Request_City_BuildCost;
constexpr int kRankPage = 1;

// Places are shown with a picture of the building, all other types with a worker.
bool IsPlace(const CityBuildingData& data) { return data.Is(Type::Resource) || data.Is(Type::Special); }

std::string TypeText(const CityBuildingData& data) {
  return data.Is(Type::Resource)  ? LocalText("资源")
         : data.Is(Type::Science) ? LocalText("工匠")
         : data.Is(Type::Special) ? LocalText("特殊")
                                  : "";
}
std::string Verb(const CityBuildingData& data) { return IsPlace(data) ? "改造" : "研究"; }

// Gold and gems.
std::pair<int64_t, int64_t> CostOf(int before, int clicks, int grade) {
  // GetInvestCost returns the gold and writes the gems into its last argument. Callers pass as
  // before the clicks the player has already made, or 0 to price them from the first one.
  uint64_t gems = 0;
  uint64_t gold = BuildingCostConfigManager::inst()->GetInvestCost(before, clicks, grade, gems);
  return {int64_t(gold), int64_t(gems)};
}

}  // namespace

// ---- One line of the ranking

void InvestRankItem::SetData(int index, const BuildTopList& rankData, int cost_grade) {
  place->Show(index + 1);
  rankBg->SetEnabled(index % 2 == 0);
  nameTx->text = LocalText(rankData.name);
  investNumTx->text = LocalText("{0} 投资", {Grouped(rankData.investNum)});
  // Shows the gold that so many clicks cost from the first one on, whatever they were paid with.
  costNumTx->text = Grouped(CostOf(0, rankData.investNum, cost_grade).first);
}

// ---- The window

void CityBuildingInvestUI::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::selfUnionToken;
  CityBuildingInvestUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.leftBtn->clicked.Add(this, [this] { onTurnPageBtnClick(true); });
  pane.rightBtn->clicked.Add(this, [this] { onTurnPageBtnClick(false); });
  auto steps = [this](OverrideButton* button, void (CityBuildingInvestUI::*step)()) {
    constexpr int kStepSound = 125;
    // The same step hangs on both the callback and clicked, but only clicked adds the sound.
    button->SetClickCallback([this, step] { (this->*step)(); });
    button->clicked.Add(this, [this, step] {
      PlaySound(kStepSound);
      (this->*step)();
    });
  };
  steps(pane.delBtn, &CityBuildingInvestUI::onDelBtnClick);
  steps(pane.addBtn, &CityBuildingInvestUI::onAddBtnClick);
  pane.goldBtn->onBuy = [this] { onCostBtnClick(Money::kGold); };
  pane.gemBtn->onBuy = [this] { onCostBtnClick(Money::kGems); };
  pane.toggleGroup->chosen.Add(this, [this](int index) { OnSelectedValueChange(index); });
  ranks_ = SimpleScroller<InvestRankItem>(pane.superList, 1, 0);
  // The renderer reads rankList without a bounds check, so every change of the list has to be
  // followed by setCount.
  ranks_.setItemRenderer([this](int index, InvestRankItem* line) {
    line->SetData(index, rankList[index], _data.config->cost_grade);
  });
}

void CityBuildingInvestUI::SetData(const CityBuildingData& data) {
  if (!data.config || !data.upgradeConfig) return hide();
  // Has to be compared before _data is overwritten below.
  bool isAnother = data.buildingId != _data.buildingId;
  _data = data;
  // Makes the ranking count as outdated even for the same building: if its page is open, the
  // OnSelectedValueChange at the end asks for it again.
  isHasRankMess = false;
  CityBuildingInvestUIComp& pane = *contentPane;
  if (isAnother) {
    TapGuard::Renew(&pane);
    // The lines of the former building must not stand under this one until the answer comes. For
    // the same building they stay.
    rankList.clear();
    ranks_.setCount(0);
  }
  ShowTop();
  ShowProgress();
  setShareContent();
  pane.toggleGroup->Select(_index, true);
  OnSelectedValueChange(_index);
}

void CityBuildingInvestUI::Refresh(const CityBuildingData& data) {
  int clicks = clickCount;
  SetData(data);
  // SetData has gone back to one click, or to 0 if none can be added. Example: 5 clicks are
  // chosen, 10 are needed, and the paid ones rise from 3 to 7; then min(5, 10 - 7) leaves 3
  // chosen.
  if (clicks && clickCount) Choose(std::min(clicks, _data.needClickCount() - _data.costCount()));
}

bool CityBuildingInvestUI::ShowAgain() {
  // Passes a copy, since SetData assigns to _data while it still reads its argument.
  Refresh(CityBuildingData(_data));
  ranks_.setCount(int(rankList.size()));  // until the server has told it anew
  return true;
}

void CityBuildingInvestUI::ShowTop() {
  CityBuildingInvestUIComp& pane = *contentPane;
  pane.buildingNameTip->text = LocalText(_data.config->name);
  pane.buildingDesTx->text = LocalText(_data.config->introduction_dec);
  pane.investDes->text = LocalText(_data.config->functional_dec);
  pane.buildingTypeTx->text = TypeText(_data);
  pane.lvTx->text = ToText(_data.level);
  pane.investTop->SetActive(IsPlace(_data));
  pane.scienceTop->SetActive(!IsPlace(_data));
  // Hidden first, so that the badge stays away for places and when the worker is not found.
  pane.workerLvBgObj->SetActive(false);
  pane.gain->ShowNext(_data);
  // Places end here. The rest shows the worker whose id stands in unlock_id.
  if (IsPlace(_data)) return pane.buildingIcon->Show(_data);
  auto worker = RoleDataProxy::inst()->GetWorker(_data.config->unlock_id);
  if (!worker || !worker->config) return LogError("未获取到对应工匠 工匠ID ： ", _data.config->unlock_id);
  pane.person->Show(*worker->config);
  pane.person->workerTf->SetMirrored(gameFacts.isLandscape());
  pane.gain->icon->SetSprite(StaticConstants::roleHeadIconAtlasName, worker->config->icon);
  pane.science_roleTalkTx->text = LocalText(worker->config->desc);
  pane.workerLvBgObj->SetActive(worker->state == EWorkerState::Unlock);
  pane.workerLvTx->text = ToText(worker->level);
}

void CityBuildingInvestUI::ShowProgress() {
  CityBuildingInvestUIComp& pane = *contentPane;
  std::string verb = LocalText(Verb(_data));
  for (auto& text :
       {pane.investToggleTip, pane.investToggleBgTip, pane.goldBtn->verbTxt, pane.gemBtn->verbTxt})
    text->text = verb;
  pane.invest_sliderTip->text = LocalText(IsPlace(_data) ? "改造所需次数" : "研究所需次数");
  // From 0, onAddBtnClick chooses the first click without asking what the player owns. If the
  // building is full it chooses nothing, and Choose(0) still has to fill the bars and prices.
  clickCount = 0;
  onAddBtnClick();
  if (!clickCount) Choose(0);
  if (_data.NextLevel()) return;
  // Has to come after Choose, which has just written prices into these texts.
  for (auto& price : {pane.goldBtn, pane.gemBtn})
    price->priceTxt->text = Concat("<color=#fd4f4f>", LocalText("已满级"), "</color>");
}

// ---- How many clicks

bool CityBuildingInvestUI::CanPay(int clicks) const {
  auto [gold, gems] = CostOf(_data.oneSelfCostCount, clicks, _data.config->cost_grade);
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  // Either gold or gems must cover the whole price; the two are not added up.
  return player.gold >= gold || player.gem >= gems;
}

// The first one can always be chosen.
void CityBuildingInvestUI::onAddBtnClick() {
  // With 8 of 10 clicks paid and 2 chosen, 8 + 2 reaches 10 and no more can be added. Without a
  // next level none can be added at all.
  bool isFull = _data.costCount() + clickCount >= _data.needClickCount() || !_data.NextLevel();
  if (!isFull && (!clickCount || CanPay(clickCount + 1))) Choose(clickCount + 1);
}

void CityBuildingInvestUI::onDelBtnClick() {
  // Stops at 1, so the player cannot go back to an empty choice.
  if (clickCount > 1) Choose(clickCount - 1);
}

void CityBuildingInvestUI::Choose(int clicks) {
  clickCount = clicks;
  CityBuildingInvestUIComp& pane = *contentPane;
  int has = _data.costCount(), needs = _data.needClickCount();
  // With 3 of 12 paid and 3 chosen, the bars stand at 0.25 and 0.5. Both end at 1, and a building
  // that needs nothing shows them full.
  auto share = [&](int count) { return needs > 0 ? std::min(float(count) / float(needs), 1.0f) : 1; };
  pane.curSliderFill->fill = share(has);
  pane.fillTween->fill = share(has + clicks);
  pane.invest_sliderChgTx->text = Concat(LocalText("{0}(+{1})", {Grouped(has), Grouped(clicks)}),
                                         "/<color=#54f942>", Grouped(needs), "</color>");
  pane.addSelfUnionTokenTx->text = Concat("+", Grouped(clicks * int(WorldPar(Par::InvestmentCoins))));
  // The price goes by the player's own clicks so far, while the bars go by costCount.
  auto [gold, gems] = CostOf(_data.oneSelfCostCount, clicks, _data.config->cost_grade);
  pane.goldBtn->SetPrice(StaticConstants::glodID, gold);
  pane.gemBtn->SetPrice(StaticConstants::gemID, gems);
}

void CityBuildingInvestUI::onCostBtnClick(int moneyType) {
  if (!_data.NextLevel()) return ShowTip("建筑物已达到最高级");
  if (clickCount) Trigger(Events::CITYBUILDING_INVEST, _data.buildingId, moneyType, clickCount);
}

// ---- Pages

void CityBuildingInvestUI::onTurnPageBtnClick(bool isLeft) {
  Trigger(Events::CITYBUILDINGINVESTUI_TURNPAGE, isLeft, _data.buildingId);
}

void CityBuildingInvestUI::OnSelectedValueChange(int index) {
  PlaySound(kTabSound);
  _index = index;
  for (size_t i = 0; i < contentPane->toggleLinks.size(); ++i)
    contentPane->toggleLinks[i]->SetActive(int(i) == index);
  // Asks whenever the page is chosen until an answer has come, then not again before the next
  // SetData.
  if (index == kRankPage && !isHasRankMess && _data.config)
    Trigger(Events::CITYBUILDING_INVEST_RANK_DATA, _data.buildingId);
}

void CityBuildingInvestUI::RefreashUnionRankListInfo(const std::vector<BuildTopList>& list) {
  rankList = list;
  isHasRankMess = true;
  // Stable, so those with equal investments keep the order in which the list came.
  std::ranges::stable_sort(rankList, std::ranges::greater(), &BuildTopList::investNum);
  ranks_.setCount(int(rankList.size()));
}

}  // namespace game
