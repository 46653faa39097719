#include "client/workers/WorkerWidgets.h"

#include "client/config/GameFacts.h"
#include "client/ui/DoTweenUtil.h"

namespace game {

void WorkerDrawingItem::Awake() {
  DoTweenUtil::ButtonClickTween(selfBtn, [this] {
    if (onClickHandle) onClickHandle();
  });
}

void WorkerDrawingItem::setData(const EquipDrawingsConfig& equipDrawCfg) {
  icon->SetSprite(equipDrawCfg.atlas, equipDrawCfg.icon);
  if (const auto* kind = EquipConfigManager::inst()->GetEquipTypeByID(equipDrawCfg.sub_type))
    subTypeIcon->SetSprite(kind->Atlas, kind->icon);
  lvText->text = ToText(equipDrawCfg.level);
  nameText->text = LocalText(equipDrawCfg.name);
}

void WorkerDrawings::Show(const std::vector<int>& drawingIds, const std::function<void(int)>& onClick) {
  onClick_ = onClick;
  rows_.clear();
  for (int id : drawingIds)
    if (const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(id)) rows_.push_back(row);
  if (!cells_) {
    cells_.emplace(list, 0);
    cells_->setItemRenderer([this](int index, WorkerDrawingItem* cell) {
      cell->setData(*rows_[index]);
      cell->onClickHandle = [this, id = rows_[index]->id] { onClick_(id); };
    });
  }
  cells_->setCount(int(rows_.size()));
  list->ScrollToStart();
}

void WorkerPerson::Show(const WorkerConfig& worker) {
  if (worker.pic.empty()) {
    workerTf->ShowModel(worker.model);
    workerTf->Stand();
  } else {
    workerTf->Show({worker.pic, {}, EGender::Male});
    workerTf->Play("idle");
  }
  typeIcon->SetSprite("worker_atlas", worker.profession_icon);
  nameText->text = LocalText(worker.name);
  typeText->text = LocalText(worker.profession);
}

}  // namespace game
