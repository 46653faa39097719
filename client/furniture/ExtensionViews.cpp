#include "client/furniture/ExtensionViews.h"

#include "client/config/GameFacts.h"
#include "client/config/GemPrices.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/shop/OwnShopSystem.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType;

const ExtensionConfig* Size(int level) { return ExtensionConfigManager::inst()->GetExtensionConfig(level); }

}  // namespace

// ---- The offer

void ExtensionPanelView::onInit() {
  isShowResPanel = true;
  contentPane->upgradeBtn->onBuy = [] { Trigger(Events::ExtensionEvent::EXTENSION_POST_COINEXTENSION); };
  contentPane->upgradeImmediatelyBtn->onBuy = [] {
    Trigger(Events::ExtensionEvent::EXTENSION_POST_DIAMEXTENSION);
  };
  contentPane->closeBtn->clicked.Add(this, [] { Trigger(Events::HIDEUI_EXTENSIONPANEL); });
}

void ExtensionPanelView::onShown() {
  PlaySound(140);
  ExtensionPanelComp& my = *contentPane;
  const ExtensionConfig* now = Size(Shop().shopData->shopLevel);
  next_ = Size(Shop().shopData->shopLevel + 1);
  if (!now || !next_) return hide();
  my.area_OldCount_Txt->text = Concat(now->size_x, "x", now->size_y);
  my.area_NewCount_Txt->text = Concat(next_->size_x, "x", next_->size_y);
  my.space_OldCount_Txt->text = ToText(now->furniture);
  my.space_NewCount_Txt->text = Concat(next_->furniture, "(+", next_->furniture - now->furniture, ")");
  my.upgrade_NeedTime_Txt->text = TimeUtils::timeSpanStrip(next_->time, true);
  my.upgradeBtn->verbTxt->text = Concat(LocalText("扩建"), " · ", my.upgrade_NeedTime_Txt->text);
  my.upgradeBtn->SetPrice(StaticConstants::glodID, next_->money);
  my.upgradeBtn->SetLevel(next_->shopkeeper_level);
  my.upgradeImmediatelyBtn->SetPrice(StaticConstants::gemID, next_->diamond);
  ShowBlocks(*now);
}

std::vector<bool> ExtensionPanelView::NewBlocks(int oldX, int oldY, int newX, int newY) {
  std::vector<bool> blocks;
  for (int x = 0; x < newX; ++x)
    for (int y = 0; y < newY; ++y) blocks.push_back(x >= oldX || y >= oldY);
  return blocks;
}

void ExtensionPanelView::ShowBlocks(const ExtensionConfig& old) {
  constexpr int kBlock = 2;  // cells
  ExtensionPanelComp& my = *contentPane;
  Node* area = my.blocks->GetNode();
  area->DestroyChildren();
  int x = next_->size_x / kBlock, y = next_->size_y / kBlock;
  my.blocks->count = x;
  // A large plan would hardly be seen otherwise.
  area->SetScale(std::max(1 - (0.027f * float(y) + 0.054f * float(x)), 5.5f / float(x + y)));
  auto blocks = NewBlocks(old.size_y / kBlock, old.size_x / kBlock, y, x);
  for (bool isNew : blocks) {
    Node* block = my.oldPfb->GetNode()->Copy(area);
    block->SetActive(true);
    if (isNew) block->Get<Image>()->color = my.newImg->color;
  }
}

// ---- While it is built

void ExtendingPanelView::onInit() {
  ExtendingPanelComp& my = *contentPane;
  my.closeBtn->clicked.Add(this, [this] { hide(); });
  my.immediatelyBtn->onBuy = [this] {
    Trigger(Events::ExtensionEvent::EXTENSION_POST_FINISHEXTENSION);
    hide();
  };
  my.finishBtn->clicked.Add(this, [] { OwnShopSystem::inst()->shopUpgradeFinish(); });
}

void ExtendingPanelView::onShown() {
  PlaySound(10);
  GameTimer::inst()->RemoveTimer(remainTimerId);
  remainTimerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { TimeUpdate(); });
  TimeUpdate();
}

void ExtendingPanelView::onHide() {
  PlaySound(11);
  GameTimer::inst()->RemoveTimer(std::exchange(remainTimerId, 0));
}

void ExtendingPanelView::TimeUpdate() {
  ExtendingPanelComp& my = *contentPane;
  const IndoorData& shop = *Shop().shopData;
  int left = int(shop.leftTime());
  bool isOver = left < 1 || shop.currentState == kItemState::Upgraded;
  my.immediatelyBtn->GetNode()->SetActive(!isOver);
  my.finishBtn->GetNode()->SetActive(isOver);
  my.remainTimeSlider->fill = isOver ? 1 : 1 - float(left) / float(std::max(shop.stateTime(), 1.0));
  if (isOver) {
    my.timeText->text = LocalText("扩建完成！");
    return GameTimer::inst()->RemoveTimer(std::exchange(remainTimerId, 0));
  }
  my.timeText->text = TimeUtils::timeSpanStrip(left, true);
  my.immediatelyBtn->SetPrice(StaticConstants::gemID, DiamondCountUtils::GetFurnitureUpgradeDiamonds(left));
}

// ---- When it is done

void ExtensionFinishView::onInit() {
  contentPane->confirmBtn->clicked.Add(this, [this] { hide(); });
}

void ExtensionFinishView::onShown() {
  PlaySound(68);
  const ExtensionConfig *now = Size(Shop().shopData->shopLevel), *next = Size(Shop().shopData->shopLevel + 1);
  contentPane->oldValue->text = now ? ToText(now->furniture) : "";
  contentPane->newValue->text = now && next
                                    ? Concat(next->furniture, "(+", next->furniture - now->furniture, ")")
                                    : LocalText("已满级");
}

}  // namespace game
