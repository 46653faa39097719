/*
 * Shows one running union skill as an icon with a ring and hides its node when there is none.
 * Awake and both signals lead to UpdateData, which fetches the buff and brings the node back;
 * Update then only sets the ring and hides the node at the end.
 */
#include "client/ui/UnionBuffItem.h"

#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/stores/UserDataProxy.h"

namespace game {

void UnionBuffItem::Awake() {
  button->clicked.Add(this, [this] { onButtonClick(); });
  User().onUnionSkills.Add(this, [this] { UpdateData(); });
  User().onUnion.Add(this, [this] { UpdateData(); });
  UpdateData();
}

void UnionBuffItem::UpdateData() {
  _data = User().GetUnionBuffData(big_type);
  const UnionTechnologyConfig* row = _data ? _data->config() : nullptr;
  GetNode()->SetActive(row != nullptr);
  if (!row) return;
  unionBuffIcon->SetSprite(row->atlas, row->icon);
  Update();
}

void UnionBuffItem::UpdateAll(const Node* below) {
  for (UnionBuffItem* item : below->GetAll<UnionBuffItem>(true)) item->UpdateData();
}

void UnionBuffItem::Update() {
  const UnionTechnologyConfig* row = _data ? _data->config() : nullptr;
  if (!row) return;
  int left = _data->remainTime();
  // The length is taken as at least 1, which keeps the division from zero. With 1800 seconds in
  // all and 450 left, the ring is filled to 0.25.
  ringImg->fill = std::min(1.0f, float(left) / float(std::max(1, row->skill_time * TimeUtils::MIN_SECS)));
  if (left < 1) GetNode()->SetActive(false);
}

void UnionBuffItem::onButtonClick() {
  if (isMemberOfUnionMainUI)
    return Trigger(GameEventType::UnionEvent::UNION_REQUEST_BUFFDETAIL, GetNode(), _data);
  Tell("ShowUI_UnionBuffDesPanel", GetNode(), _data);
}

}  // namespace game
