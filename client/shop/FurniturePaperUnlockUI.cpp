#include "client/shop/FurniturePaperUnlockUI.h"

#include "client/core/StaticConstants.h"
#include "client/stores/IndoorData.h"
#include "client/stores/UserDataProxy.h"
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

void FurniturePaperUnlockUI::setbuyInfo(int currEditId, bool isFree,
                                        const std::function<void()>& okcallback) {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(currEditId);
  if (!row) return hide();
  _okcallback = okcallback;
  contentPane->msgTx->text = LocalText(row->name);
  contentPane->titleText->text =
      LocalText(row->type_1 == int(kTileGroupType::Wall) ? "墙纸解锁" : "地板解锁");
  contentPane->icon->SetSprite(row->atlas, row->icon);
  bool forGold = row->cost_type == row->kGold;
  int64_t price = isFree ? 0 : row->cost_num;
  contentPane->goldBtn->GetNode()->SetActive(forGold);
  contentPane->gemBtn->GetNode()->SetActive(!forGold);
  contentPane->goldBtn->SetPrice(StaticConstants::glodID, price);
  contentPane->gemBtn->SetPrice(StaticConstants::gemID, price);
}

void FurniturePaperUnlockUI::Buy() {
  auto pay = std::exchange(_okcallback, nullptr);
  hide();
  if (pay) pay();
}

void BuyPaper(int furnitureId, const std::function<void()>& pay) {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(furnitureId);
  if (!row || !HasLevel(row->unlock_lv)) return;
  bool isFree = row->cost_type == row->kVip ||
                (row->cost_type == row->kGold && UserDataProxy::inst()->playerData->designFreeCount > 0);
  GUIManager::OpenView<FurniturePaperUnlockUI>(
      [=](FurniturePaperUnlockUI* view) { view->setbuyInfo(furnitureId, isFree, pay); });
}

}  // namespace game
