/*
 * Fills a popup with a cell for each building that CityDataProxy lists for it: an open one shows
 * its progress to the next level, a closed one what holds it shut. Each showing reads the list
 * anew and sets the scroller's count, and the renderer hands the entries to the cells. It also
 * remembers what it drew, and only hiding the window takes the new marks away. Taps leave a cell
 * as events with the building's id, some by way of recruiting a worker.
 */
#include "client/city/ScienceLabUI.h"

#include "client/city/CityWidgets.h"
#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/stores/CityDataProxy.h"
#include "client/stores/RoleDataProxy.h"

namespace game {

using Events = GameEventType::CityBuildingEvent;
using UnlockType = kCityBuildingUnlockType;

// ---- One of them

void WorkerInvestItem::Awake() {
  selfBtn->clicked.Add(this, [this] { onButtonClick(); });
}

void WorkerInvestItem::SetData(const std::shared_ptr<CityBuildingData>& data) {
  _data = data;
  GetNode()->SetName(ToText(data->buildingId));
  // A building that waits for one worker is drawn as open although it is locked; onButtonClick
  // then leads to that worker first.
  bool isOpen = !data->IsLocked() || data->WaitsFor(UnlockType::NeedOneWorker);
  lockObj->SetActive(!isOpen);
  unLockObj->SetActive(isOpen);
  redPointObj->SetActive(isOpen && data->isNew);
  if (isOpen) {
    ShowOpen();
  } else {
    BackGround->SetSprite("__common_1", "zhizuo_wupindi1");
    lockTips->text = getLockTips();
  }
  // atlas is declared first so that it exists when the call fills it; the sprite's name is what
  // the call returns.
  std::string atlas, sprite = data->GetIconAndAtlas(atlas, data->level);
  icon->SetSprite(atlas, sprite);
  lvTx->text = ToText(data->level);
  professionTx->text = LocalText(data->config->name);
  professionLvTips->text = data->GetValueTipStr(true);  // so do icon and numbers
}

void WorkerInvestItem::ShowOpen() {
  int has = _data->costCount(), needs = _data->needClickCount();
  bool isMax = !_data->NextLevel();
  BackGround->SetSprite("__common_1", isMax ? "zhizuo_wupindi2" : "zhizuo_wupindi");
  professionBg->SetSprite("__common_1", isMax ? "zhizuo_mingzidi1" : "zhizuo_mingzidi");
  unLock_maxObj->SetActive(isMax);
  unLock_notMaxObj->SetActive(!isMax);
  unLock_maxLvTx->text = LocalText("{0}级", {Grouped(_data->level)});
  // The bar never looks empty: 0 of 20 still gives 0.05, 5 of 20 gives 0.25, and 30 of 20 stops at
  // 1. Nothing is divided when needs is 0.
  expSlider->fill = needs > 0 ? std::clamp(float(has) / float(needs), 0.05f, 1.0f) : 0.05f;
  sliderTx->text = Concat(Grouped(has), "/", Grouped(needs));
  curLvTx->text = GainText(*_data, _data->NextOrLast(), false);
  nextLvTx->text = NextEffectText(*_data);
}

std::string WorkerInvestItem::getLockTips() {
  const BuildingConfig& row = *_data->config;
  // A cell can be filled more than once, so a worker's face from before must go; only the
  // NeedOneWorker case brings the icon back.
  lockIcon->GetNode()->SetActive(false);
  auto progress = [&](int has, int needs) {
    lockSlider->fill = needs > 0 ? std::clamp(float(has) / float(needs), 0.0f, 1.0f) : 0;
    lockSliderTx->text = Concat(Grouped(has), "/", Grouped(needs));
  };
  switch (UnlockType(row.unlock_type)) {
    case UnlockType::Unlock:
      return LocalText("已解锁");
    case UnlockType::BuildingLv: {
      auto other = CityDataProxy::inst()->GetBuildingData(row.unlock_id);
      progress(other ? other->level : 0, row.unlock_val);
      const BuildingConfig* named = BuildingConfigManager::inst()->GetConfig(row.unlock_id);
      return LocalText("需{0}等级达到{1}", {named ? LocalText(named->name) : "", Grouped(row.unlock_val)});
    }
    case UnlockType::ShopLv:
      progress(gameFacts.playerLevel(), row.unlock_val);
      return LocalText("需店主等级达到{0}", {Grouped(row.unlock_val)});
    case UnlockType::NeedOneWorker: {
      progress(0, 1);
      const WorkerConfig* worker = WorkerConfigManager::inst()->GetConfig(row.unlock_id);
      lockIcon->GetNode()->SetActive(worker);
      if (worker) lockIcon->SetSprite(StaticConstants::roleHeadIconAtlasName, worker->icon);
      return LocalText("需解锁工匠{0}", {worker ? LocalText(worker->name) : ""});
    }
  }
  return "";
}

void WorkerInvestItem::onButtonClick() {
  // The id is copied because the callback may run when this cell already holds another building.
  int id = _data->buildingId;
  if (!_data->IsLocked() || !_data->WaitsFor(UnlockType::NeedOneWorker))
    return Trigger(Events::BUILDING_ONCLICK, id);
  Trigger(GameEventType::WorkerCompEvent::Worker_ClickToRecruit, _data->config->unlock_id, false,
          [id] { Trigger(Events::BUILDING_ONCLICK, id); });
}

// ---- The window

void ScienceLabUI::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSettingAndEnergy;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  cells_ = SimpleScroller<WorkerInvestItem>(contentPane->superList, 0);
  cells_.setItemRenderer([this](int index, WorkerInvestItem* cell) {
    cell->SetData(list[index]);
    seen_.push_back(list[index]);
  });
}

void ScienceLabUI::onShown() { Refresh(); }

// What was new has been seen. Until now it was marked: cells are drawn more than once.
void ScienceLabUI::onHide() {
  // The swap leaves seen_ empty for the next showing. An entry drawn twice is in it twice, and
  // clearing its mark again changes nothing.
  for (auto& school : std::exchange(seen_, {})) school->isNew = false;
  // Sent after the marks are cleared, so that whoever reads them on this event finds the new
  // state.
  Trigger(Events::HUD_BUILDINGUPREFRESH, int(CityBuildingId::ScienceLab));
}

void ScienceLabUI::Refresh() {
  // The renderer indexes list, so list has to be replaced before the count is set.
  list = CityDataProxy::inst()->GetAllCanShowScienceBuildingData();
  cells_.setCount(int(list.size()));
}

}  // namespace game
