/*
 * Runs the three windows of a shop extension: the offer with its prices in gold and gems, the
 * countdown while it is built, and the result. They read level, state and money from the shared
 * shop and player data without changing them. Purchases are announced as events, and the finish
 * button calls OwnShopSystem. In each window onInit connects the buttons and onShown fills in what
 * holds at that moment.
 */
#include "client/shop/ExtensionViews.h"

#include "client/config/GemPrices.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/player/UserDataProxy.h"
#include "client/shop/OwnShopSystem.h"
#include "client/shop/ShopDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Sounds.h"
#include "client/ui/Tips.h"

namespace game {
namespace {

using Events = GameEventType;

ShopDataProxy& Shop() { return *ShopDataProxy::inst(); }
UserDataProxy& User() { return *UserDataProxy::inst(); }

const ExtensionConfig* Size(int level) { return ExtensionConfigManager::inst()->GetExtensionConfig(level); }

// The colour is set in both cases, so a price that was red before turns normal once it can be
// paid. Owning exactly the price is enough.
void ShowPrice(Text* text, int64_t price, int64_t owned) {
  text->text = Grouped(price);
  text->color = owned < price ? GUIHelper::GetColorByColorHex("FD4F4F") : Color();
}

}  // namespace

// ---- The offer

void ExtensionPanelView::onInit() {
  isShowResPanel = true;
  contentPane->upgradeBtn->clicked.Add(this, [this] { ForGold(); });
  contentPane->upgradeImmediatelyBtn->clicked.Add(this, [this] { ForGems(); });
  contentPane->closeBtn->clicked.Add(this, [] { Trigger(Events::HIDEUI_EXTENSIONPANEL); });
}

void ExtensionPanelView::onShown() {
  PlaySound(140);
  ExtensionPanelComp& my = *contentPane;
  const ExtensionConfig* now = Size(Shop().shopData->shopLevel);
  // Kept for the two purchase buttons, which use it unchecked; without a row for the next level
  // the window therefore hides at once.
  next_ = Size(Shop().shopData->shopLevel + 1);
  if (!now || !next_) return hide();
  my.area_OldCount_Txt->text = Concat(now->size_x, "x", now->size_y);
  my.area_NewCount_Txt->text = Concat(next_->size_x, "x", next_->size_y);
  my.space_OldCount_Txt->text = ToText(now->furniture);
  // Growing from 20 to 26 pieces reads "26(+6)".
  my.space_NewCount_Txt->text = Concat(next_->furniture, "(+", next_->furniture - now->furniture, ")");
  my.upgrade_NeedTime_Txt->text = TimeUtils::timeSpanStrip(next_->time, true);
  my.btn_NeedLevel_Txt->text = ToText(next_->shopkeeper_level);
  my.notArriveLv->SetActive(int(User().playerData->level) < next_->shopkeeper_level);
  ShowPrice(my.btn_NeedCoin_Txt, next_->money, User().playerData->gold);
  ShowPrice(my.btn_NeedDiam_Txt1, next_->diamond, User().playerData->gem);
  ShowBlocks(*now);
}

// Closes the confirmation, so that the next visit needs two presses for gems again.
void ExtensionPanelView::onHide() { contentPane->confirmUpgradeObj->SetActive(false); }

std::vector<bool> ExtensionPanelView::NewBlocks(int oldX, int oldY, int newX, int newY) {
  std::vector<bool> blocks;
  // The first dimension is the outer loop. From 2 by 2 to 2 by 3 the result is false, false, true,
  // and the same once more.
  for (int x = 0; x < newX; ++x)
    for (int y = 0; y < newY; ++y) blocks.push_back(x >= oldX || y >= oldY);
  return blocks;
}

void ExtensionPanelView::ShowBlocks(const ExtensionConfig& old) {
  constexpr int kBlock = 2;  // cells
  ExtensionPanelComp& my = *contentPane;
  Node* area = my.blocks->GetNode();
  area->DestroyChildren();
  // With two cells to a block, 20 by 20 cells make 10 by 10 blocks. The scale below is then 5.5 /
  // 20 = 0.275, because the first term has fallen to 0.19; at 5 by 5 blocks the first term still
  // wins with 0.595.
  int x = next_->size_x / kBlock, y = next_->size_y / kBlock;
  my.blocks->count = x;
  // A large plan would hardly be seen otherwise.
  area->SetScale(std::max(1 - (0.027f * float(y) + 0.054f * float(x)), 5.5f / float(x + y)));
  // Height goes in first, so that x changes fastest in the list and each run of x blocks is one
  // row, matching the count set above.
  auto blocks = NewBlocks(old.size_y / kBlock, old.size_x / kBlock, y, x);
  for (bool isNew : blocks) {
    // Every block is a copy of the old one; a new block differs only by the colour taken from
    // newImg.
    Node* block = my.oldPfb->GetNode()->Copy(area);
    block->SetActive(true);
    if (isNew) block->Get<Image>()->color = my.newImg->color;
  }
}

void ExtensionPanelView::ForGold() {
  const PlayerData& player = *User().playerData;
  // Level comes before money, so a player who lacks both is told about the level.
  if (int(player.level) < next_->shopkeeper_level) return ShowRefusal("店主等级不足");
  if (player.gold < next_->money) return ShowRefusal("新币不足");
  Trigger(Events::ExtensionEvent::EXTENSION_POST_COINEXTENSION);
}

void ExtensionPanelView::ForGems() {
  // The first press only opens the confirmation; a press while that is open goes on to the
  // purchase.
  if (!contentPane->confirmUpgradeObj->ActiveSelf()) return contentPane->confirmUpgradeObj->SetActive(true);
  // With a price of 120 and 100 gems, 20 are missing, and that number goes to the hint instead of
  // a purchase.
  int64_t missing = next_->diamond - User().playerData->gem;
  if (missing > 0) return Tell("ShowUI_GameHintUI", 31, ScriptValue(), missing);
  Trigger(Events::ExtensionEvent::EXTENSION_POST_DIAMEXTENSION);
}

// ---- While it is built

void ExtendingPanelView::onInit() {
  ExtendingPanelComp& my = *contentPane;
  my.closeBtn->clicked.Add(this, [this] { hide(); });
  my.immediatelyBtn->clicked.Add(this, [this] { contentPane->confirmBtn->GetNode()->SetActive(true); });
  my.confirmBtn->clicked.Add(this, [this] {
    Trigger(Events::ExtensionEvent::EXTENSION_POST_FINISHEXTENSION);
    hide();
  });
  my.finishBtn->clicked.Add(this, [] { OwnShopSystem::inst()->shopUpgradeFinish(); });
}

void ExtendingPanelView::onShown() {
  PlaySound(10);
  contentPane->confirmBtn->GetNode()->SetActive(false);
  // Removes a timer left from an earlier showing, so that two never update the window side by
  // side.
  GameTimer::inst()->RemoveTimer(remainTimerId);
  remainTimerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { TimeUpdate(); });
  // Fills the window at once instead of leaving old values there until the timer first fires.
  TimeUpdate();
}

void ExtendingPanelView::onHide() {
  PlaySound(11);
  // The id goes back to 0, so a later removal cannot name a timer that is already gone.
  GameTimer::inst()->RemoveTimer(std::exchange(remainTimerId, 0));
}

void ExtendingPanelView::TimeUpdate() {
  ExtendingPanelComp& my = *contentPane;
  const IndoorData& shop = *Shop().shopData;
  int left = int(shop.leftTime());
  // Whole seconds count, so 0.6 seconds left is already over. The state Upgraded also ends the
  // countdown, whatever the clock says.
  bool isOver = left < 1 || shop.currentState == kItemState::Upgraded;
  my.immediatelyBtn->GetNode()->SetActive(!isOver);
  my.finishBtn->GetNode()->SetActive(isOver);
  // With 300 of 1200 seconds left the bar is at 0.75. The lower bound of 1 prevents a division by
  // zero when the state has no duration.
  my.remainTimeSlider->fill = isOver ? 1 : 1 - float(left) / float(std::max(shop.stateTime(), 1.0));
  if (isOver) {
    my.timeText->text = LocalText("扩建完成！");
    // An open confirmation would otherwise still offer to pay for a building that is finished.
    my.confirmBtn->GetNode()->SetActive(false);
    return GameTimer::inst()->RemoveTimer(std::exchange(remainTimerId, 0));
  }
  my.timeText->text = TimeUtils::timeSpanStrip(left, true);
  // Reckoned anew from the remaining seconds at each update, so both price labels and the button
  // below follow the countdown.
  int price = DiamondCountUtils::GetFurnitureUpgradeDiamonds(left);
  ShowPrice(my.diamCountText1, price, User().playerData->gem);
  ShowPrice(my.diamCountText2, price, User().playerData->gem);
  my.immediatelyBtn->interactable = User().playerData->gem >= price;
}

// ---- When it is done

void ExtensionFinishView::onInit() {
  contentPane->confirmBtn->clicked.Add(this, [this] { hide(); });
}

void ExtensionFinishView::onShown() {
  PlaySound(68);
  // Both rows start from the level that the shop has when the window opens. Without a row above
  // it, the second text says that the highest level is reached.
  const ExtensionConfig *now = Size(Shop().shopData->shopLevel), *next = Size(Shop().shopData->shopLevel + 1);
  contentPane->oldValue->text = now ? ToText(now->furniture) : "";
  contentPane->newValue->text = now && next
                                    ? Concat(next->furniture, "(+", next->furniture - now->furniture, ")")
                                    : LocalText("已满级");
}

}  // namespace game
