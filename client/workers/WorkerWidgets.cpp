/*
 * Fills the widgets that the worker windows share, and words the reason why somebody cannot be
 * hired. Callers hand in a config row or a worker's data, and the widgets write it straight into
 * their nodes. WorkerDrawings is the one that keeps something: its rows and tap handler stay in
 * members, because its cells are filled by index later on. A worker's card chooses its look by his
 * state, and adds experience only for those who are hired.
 */
#include "client/workers/WorkerWidgets.h"

#include "client/config/BuildingConfig.h"
#include "client/config/GameFacts.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/stores/CityDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/PackBadge.h"
#include "client/workers/WorkerText.h"

namespace game {

// His school, once he has learnt all that it teaches.
static const CityBuildingData* FinishedSchool(const WorkerData& worker) {
  if (!worker.config) return nullptr;
  auto school = CityDataProxy::inst()->GetBuildingData(worker.config->connect_build_id);
  if (!school) LogError("未找到对应建筑物的信息  建筑物ID ： ", worker.config->connect_build_id);
  // The school counts as finished when its effect value is not above the worker's level: with a
  // value of 10, a worker at level 10 gets the school and one at level 9 gets null. The bare
  // pointer owns nothing and is meant for use at once.
  return school && school->effectVal() <= float(worker.level) ? school.get() : nullptr;
}

// The first reason that fits wins. With a shopkeeper at level 3 and a worker who needs 5, the
// level is named even if he also comes in a pack. If none fits, the text is empty.
std::string WhyLocked(const WorkerConfig& worker) {
  if (gameFacts.playerLevel() < worker.level) return LocalText("需要店主达到{0}级", {Grouped(worker.level)});
  if (worker.get_type == worker.kFromPack) return LocalText("需要等待礼包活动开启");
  const auto* building = worker.get_type == worker.kForBuilding
                             ? BuildingConfigManager::inst()->GetConfig(worker.build_id)
                             : nullptr;
  if (building)
    return LocalText("需要{0}达到{1}级", {LocalText(building->name), Grouped(worker.build_level_id)});
  return "";
}

void WorkerDrawingItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    // The handler is read at the tap and not here, so a cell can be given another drawing and
    // handler later.
    if (onClickHandle) onClickHandle();
  });
}

void WorkerDrawingItem::setData(const EquipDrawingsConfig& equipDrawCfg) {
  GetNode()->SetName(ToText(equipDrawCfg.id));
  icon->SetSprite(equipDrawCfg.atlas, equipDrawCfg.icon);
  subTypeIcon->Show(equipDrawCfg.sub_type);
  lvText->text = ToText(equipDrawCfg.level);
  nameText->text = LocalText(equipDrawCfg.name);
}

void WorkerDrawings::Show(const std::vector<int>& drawingIds, const std::function<void(int)>& onClick) {
  onClick_ = onClick;
  // The old rows are taken out for the comparison at the end, which also leaves rows_ empty for
  // the new ones.
  const auto before = std::exchange(rows_, {});
  for (int id : drawingIds)
    if (const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(id)) rows_.push_back(row);
  // The scroller is made once, on the first call. Its renderer reads rows_ and onClick_ from this
  // object, so later calls need only change those and set the count.
  if (!cells_) {
    cells_.emplace(list, 0);
    cells_->setItemRenderer([this](int index, WorkerDrawingItem* cell) {
      cell->setData(*rows_[index]);
      // The id is copied, so a tap does not depend on what stands at that index by then.
      cell->onClickHandle = [this, id = rows_[index]->id] { onClick_(id); };
    });
  }
  cells_->setCount(int(rows_.size()));
  // The same drawings in the same order keep their place in the list; any other list starts from
  // the top.
  if (rows_ != before) list->ScrollToStart();
}

void WorkerPerson::Show(const WorkerConfig& worker) {
  workerTf->ShowModel(worker.model, worker.pic);
  worker.pic.empty() ? workerTf->Stand() : workerTf->Play("idle");
  typeIcon->SetSprite("worker_atlas", worker.profession_icon);
  nameText->text = LocalText(worker.name);
  typeText->text = LocalText(worker.profession);
}

void WorkerItemComp::InitWorkerData(const WorkerData& worker) {
  bool isHired = worker.state == EWorkerState::Unlock, isLocked = worker.state == EWorkerState::Locked;
  // The marks for the state come before the check of the row, so they are right even for a worker
  // without one.
  unLockObj->SetActive(isHired);
  lockObj->SetActive(!isHired);
  lockBgObj->SetActive(isLocked);
  redPoint->SetActive(worker.state == EWorkerState::CanUnlock && worker.isNew);
  if (!worker.config) return;
  const WorkerConfig& row = *worker.config;
  bool isInPack = worker.state == EWorkerState::CanUnlock && row.locked == 1;
  // The badge is called for each worker who has a row, with 0 if he is in no pack. It therefore
  // has to stand first in the condition; the error is only for a pack that should have shown.
  if (!ShowPackBadge(giftBgIcon, giftIcon, isInPack ? row.sale_id : 0) && isInPack)
    LogError("没有该礼包id对应的礼包，但是与之绑定的工匠是可解锁状态  工匠id: ", row.id,
             "   礼包id : ", row.sale_id);
  headIcon->SetSprite(StaticConstants::roleHeadIconAtlasName, row.icon);
  typeIcon->SetSprite("worker_atlas", row.profession_icon);
  // Why he cannot be hired keeps its colour.
  for (Node* part : GetNode()->Children())
    if (part != lockObj.Get()) GUIHelper::SetUIGray(part, part == headIcon->GetNode() ? !isHired : isLocked);
  nameTxt->text = LocalText(row.name);
  professionTxt->text = LocalText(row.profession);
  addSpeedText->text = SpeedText(worker.addSpeed);
  if (isHired) ShowExperience(worker);
  lockTips_up->GetNode()->SetActive(!isLocked);
  lockTips_up->text = LocalText(row.lock_des);
  // The lower line gives the reason while he is locked, and otherwise invites the player to hire
  // him; the colour follows the same choice.
  lockTips_down->text = isLocked ? WhyLocked(row) : LocalText("招募{0}", {LocalText(row.name)});
  lockTips_down->color = GUIHelper::GetColorByColorHex(isLocked ? "FF586C" : "FFCF0D");
}

void WorkerItemComp::ShowExperience(const WorkerData& worker) {
  const CityBuildingData* school = FinishedSchool(worker);
  // The bar is full if the school has no more to teach him or if there is no maximum. The second
  // case also keeps the division below from dividing by zero.
  bool isFull = school || worker.maxExp < 1;
  levelLimitTipTx->text =
      school && school->NextLevel()
          ? LocalText("需要{0}级{1}", {Grouped(school->level + 1), LocalText(school->config->name)})
          : "";
  levelTxt->text = ToText(worker.level);
  // 2 of 100 would be 0.02 and is raised to 0.05, so that the bar never looks empty.
  expSlider->fill = isFull ? 1 : std::max(0.05f, float(worker.exp) / float(worker.maxExp));
  expSlider->GetNode()->GetOrAdd<GUIIcon>()->SetSprite(isFull ? "hero_atlas_2" : "__common_1",
                                                       isFull ? "gongjiang_jinduman" : "zhizuo_jindutiao1");
  expTxt->text = isFull ? ""
                        : Concat(LocalText("经验"), " ", Grouped(worker.exp), "/<color=#72e75b>",
                                 Grouped(worker.maxExp), "</color>");
}

}  // namespace game
