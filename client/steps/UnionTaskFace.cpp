/*
 * Fills the view of a union task and holds two actions that go with union play. Show draws from
 * the task it is handed and keeps nothing of it. The two free functions read the stores afresh at
 * each call and, when their conditions hold, raise an event for whoever listens.
 */
#include "client/steps/UnionTaskFace.h"

#include "client/config/Wording.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ProductionDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/CommonSystem.h"
#include "client/ui/Sounds.h"

namespace game {

void UnionTaskFace::Awake() {
  starsBtn->clicked.Add(this, [this] {
    CommonTipsView::Explain(LocalText("声望榜"),
                            LocalText("星星越多，声望越高。本周声望最高的成员会得到一顶皇冠。"),
                            starsBtn->GetNode(), [] { Tell("ShowUI_UnionRenown"); });
  });
}

void UnionTaskFace::Show(const UnionTaskData& task) {
  unionTaskTargetIcon->SetSprite(task.atlas, task.icon);
  for (int i = 0; i < int(stars.size()); ++i) {
    // With 3 points, stars 0, 1 and 2 get the lit sprite and the rest the other one.
    bool isLit = i < task.data.point;
    stars[size_t(i)]->SetSprite(isLit ? "__common_1" : "union_atlas",
                                isLit ? "lianmeng_shengwang" : "lianmeng_shengwang2");
  }
  // Icon and stars need no row of the table; the name and rewards below do.
  if (!task.config) return;
  unionTaskNameTx->text =
      LocalText(task.config->desc, {Grouped(task.data.limit), CountedName(task.about, task.data.limit)});
  auto reward = [](GUIIcon* icon, Text* number, const itemConfig* item, int count) {
    icon->SetSprite(item ? item->atlas : "", item ? item->icon : "");
    number->text = LocalText("X{0}", {ToText(count)});
  };
  reward(selfAwardIcon, selfAwardNumTx, task.selfAwardConfig, task.config->reward_number);
  reward(unionAwardIcon, unionAwardNumTx, task.unionAwardConfig, task.config->union_reward_num);
}

void SpendUnionCoins() {
  int wanted = 0;
  double least = std::numeric_limits<double>::max();
  for (auto& [itemId, production] : ProductionDataProxy::inst()->resSlotList) {
    // A limit below 1 is skipped, as the share below is divided by it.
    if (!production->isActivate || production->countLimit < 1 ||
        !UnionResourceConfigManager::inst()->GetConfig(itemId))
      continue;
    double filled = double(ItemBagProxy::inst()->resItemCount(itemId)) / production->countLimit;
    // The exchange hands back the old least while storing the new one, so shares of 0.5, 0.2 and
    // 0.4 choose the second; on a tie the first one met stays.
    if (filled < std::exchange(least, std::min(least, filled))) wanted = itemId;
  }
  if (wanted) Trigger(GameEventType::BagEvent::ShopDesign_Resource_BuyProduction, wanted);
}

void GiveUpUnionTask() {
  constexpr int kGiveUpSound = 127;
  auto own = User().selfUnionTask();
  if (!own) return;
  // While waiting time is left, neither the sound nor the request goes out.
  if (int wait = User().unionTaskCancelCoolTime(); wait > 0)
    return ShowRefusal("您可以在{0}后再次放弃。", {TimeUtils::timeSpanStrip(wait, true)});
  PlaySound(kGiveUpSound);
  Trigger(GameEventType::UnionEvent::UNION_REQUEST_CANCELUNIONTASK, own->data.taskUid);
}

}  // namespace game
