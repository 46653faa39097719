/*
 * Fills a window about one worker that has two pages: his speed and school, or the drawings that
 * belong to him. Init stores the worker in _data, redraws the part both pages share and then draws
 * the page kept in _index. The pager, ShowAgain and the two worker events all lead back to Init,
 * so there is one path for a new worker and for a plain refresh. The events redraw only while the
 * window shows and has a worker.
 */
#include "client/workers/WorkerInfoView.h"

#include "client/config/BuildingConfig.h"
#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/Sounds.h"
#include "client/workers/WorkerText.h"

namespace game {

using Workers = GameEventType::WorkerCompEvent;

void WorkerInfoView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  WorkerInfoComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  WorkerStore* workers = RoleDataProxy::inst();
  // The first function finds the id of a neighbour, the second shows the worker with that id, and
  // the third sends an arrow's tap through the virtual turnPage.
  pager_.Use(
      pane.leftBtn, pane.rightBtn, [workers](int id, int step) { return workers->NextWorker(id, step); },
      [this, workers](int id) { Init(workers->GetWorker(id)); }, [this](bool isLeft) { turnPage(isLeft); });
  pane.toggleGroup->chosen.Add(this, [this](int index) {
    PlaySound(kTabSound);
    OnSelectedValueChange(index);
  });
  pane.investBtn->clicked.Add(this, [this] {
    Open(GameEventType::CityBuildingEvent::BUILDING_ONCLICK, _data->config->connect_build_id);
  });
  pane.expInfoBtn->clicked.Add(this, [this] { ShowExperienceTip(true); });
  pane.expTipsCloseBtn->clicked.Add(this, [this] { ShowExperienceTip(false); });
  // He learns while he is looked at.
  auto refresh = [this] {
    if (isShowing && _data) Init(_data);
  };
  EventController::inst()->AddListener(Workers::Worker_DataChg, &pane, refresh);
  EventController::inst()->AddListener(Workers::Worker_ExpChange, &pane,
                                       [refresh](const std::vector<WorkerExpData>&) { refresh(); });
}

// The tip is put away on closing, so that the next opening does not start with it.
void WorkerInfoView::onHide() { ShowExperienceTip(false); }

// The tip and the button that closes it are switched together; one left on without the other would
// be a tip that cannot be closed or a button over nothing.
void WorkerInfoView::ShowExperienceTip(bool shown) {
  contentPane->expTipsObj->SetActive(shown);
  contentPane->expTipsCloseBtn->GetNode()->SetActive(shown);
}

void WorkerInfoView::Init(const WorkerStore::Worker& data) {
  // This also catches an id for which the store has no worker. It returns before _data is touched,
  // so the last good worker stays.
  if (!data || !data->config) return hide();
  // Has to be compared before _data is overwritten on the next line.
  bool isAnother = _data != data;
  _data = data;
  WorkerInfoComp& pane = *contentPane;
  // Events refresh the same worker often, so his figure is left alone then, unless the list of
  // drawings is still empty.
  if (isAnother || !pane.drawings->list->Count()) pane.person->Show(*data->config);
  pane.lvText->text = LocalText("等级{0}", {Grouped(data->level)});
  // A maxExp below 1 means a full bar and avoids a division by zero. Otherwise a little experience
  // stays visible: 5 of 200 would be 0.025 and is raised to 0.05.
  pane.expSlider->fill =
      data->maxExp < 1 ? 1 : std::clamp(float(data->exp) / float(data->maxExp), 0.05f, 1.0f);
  pane.expTx->text = Concat(Grouped(data->exp), "/", Grouped(data->maxExp));
  pager_.Seen(_data->id);
  pane.toggleGroup->Select(_index, true);
  // Draws the page directly, so that a refresh on the same tab also brings its contents up to
  // date.
  OnSelectedValueChange(_index);
}

bool WorkerInfoView::ShowAgain() {
  Init(_data);
  return true;
}

void WorkerInfoView::OnSelectedValueChange(int index) {
  _index = index;
  // The index is kept even without a worker, and the next Init opens that page.
  if (!_data) return;
  contentPane->infoUI->SetActive(index == 0);
  contentPane->drawingUI->SetActive(index != 0);
  index == 0 ? onInfoState() : onDrawingState();
}

void WorkerInfoView::onInfoState() {
  const WorkerConfig& row = *_data->config;
  WorkerInfoComp& pane = *contentPane;
  pane.descText->text = LocalText(row.desc);
  pane.curSpeedTx->text = SpeedText(_data->addSpeed);
  pane.nextSpeedTx->text = SpeedText(_data->nextSpeed());
  const auto* school = BuildingConfigManager::inst()->GetConfig(row.connect_build_id);
  // Without a row for the building there is nowhere to lead to, so the button goes away and the id
  // is logged.
  pane.investBtn->GetNode()->SetActive(school);
  if (school)
    pane.investBtnTx->text = LocalText(school->name);
  else
    LogError("未找到对应建筑物的信息  建筑物ID ： ", row.connect_build_id);
}

void WorkerInfoView::onDrawingState() {
  // Kept in a member because a tap hands on the whole list together with the id of the drawing,
  // and it reads the list at that moment.
  equips = EquipDataProxy::inst()->GetEquipsByWorkerId(_data->id);
  std::vector<int> ids;
  for (auto& drawing : equips) ids.push_back(drawing->equipDrawingId);
  contentPane->drawings->Show(
      ids, [this](int drawingId) { Trigger(GameEventType::SHOWUI_EQUIPINFOUI, drawingId, equips); });
}

}  // namespace game
