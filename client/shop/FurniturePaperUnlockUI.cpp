/*
 * Asks the player whether to unlock a wallpaper or floor, and runs the caller's payment callback
 * when he presses a price button. BuyPaper checks that the item exists and the level suffices,
 * opens the window and fills it through setbuyInfo. The callback waits in _okcallback until Buy
 * takes it or onHide drops it, so closing the window pays nothing.
 */
#include "client/shop/FurniturePaperUnlockUI.h"

#include "client/config/GameFacts.h"
#include "client/core/StaticConstants.h"
#include "client/core/Tips.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/IndoorData.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {

void FurniturePaperUnlockUI::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->goldBtn->onBuy = contentPane->gemBtn->onBuy = [this] { Buy(); };
}

void FurniturePaperUnlockUI::onShown() { PlaySound(10); }

void FurniturePaperUnlockUI::onHide() {
  _okcallback = nullptr;
  PlaySound(11);
}

void FurniturePaperUnlockUI::setbuyInfo(int currEditId, const std::function<void()>& okcallback) {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(currEditId);
  if (!row) return hide();
  _okcallback = okcallback;
  contentPane->msgTx->text = LocalText(row->name);
  contentPane->titleText->text =
      LocalText(row->type_1 == int(kTileGroupType::Wall) ? "墙纸解锁" : "地板解锁");
  contentPane->icon->SetSprite(row->atlas, row->icon);
  bool forGold = row->cost_type == row->kGold;
  contentPane->goldBtn->GetNode()->SetActive(forGold);
  contentPane->gemBtn->GetNode()->SetActive(!forGold);
  contentPane->goldBtn->SetPrice(StaticConstants::glodID, row->cost_num);
  // A kVip item shows 0 on the gem button whatever cost_num says.
  contentPane->gemBtn->SetPrice(StaticConstants::gemID, row->cost_type == row->kVip ? 0 : row->cost_num);
}

void FurniturePaperUnlockUI::setbuyInfo(int currEditId, bool, const std::function<void()>& okcallback) {
  setbuyInfo(currEditId, okcallback);
}

void FurniturePaperUnlockUI::Buy() {
  // Taken out before hide(), because onHide clears _okcallback; a second press then finds null and
  // pays nothing.
  auto pay = std::exchange(_okcallback, nullptr);
  hide();
  if (pay) pay();
}

void BuyPaper(int furnitureId, const std::function<void()>& pay) {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(furnitureId);
  if (!row) return;
  if (gameFacts.playerLevel() < row->unlock_lv) return ShowRefusal("等级不够");
  // Captures by value, so the callback keeps its own furnitureId and pay even if it runs after
  // BuyPaper has returned.
  GUIManager::OpenView<FurniturePaperUnlockUI>([=](FurniturePaperUnlockUI* view) {
    if (row->cost_type != row->kVip)
      IndoorMapEditSys::inst()->buyCheck(row->cost_type, row->cost_num, row->cost_num, row->unlock_lv);
    view->setbuyInfo(furnitureId, pay);
  });
}

}  // namespace game
