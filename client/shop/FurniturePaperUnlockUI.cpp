#include "client/shop/FurniturePaperUnlockUI.h"

#include "client/config/GameFacts.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/player/UserDataProxy.h"
#include "client/shop/IndoorData.h"
#include "client/tasks/GuideManager.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Sounds.h"
#include "client/ui/Tips.h"

namespace game {

void FurniturePaperUnlockUI::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->goldBtn->clicked.Add(this, [this] { _meet ? Buy() : ShowRefusal("新币不足"); });
  contentPane->gemBtn->clicked.Add(this, [this] {
    if (_meet) return contentPane->gemAffirmObj->GetNode()->SetActive(true);
    Tell("ShowUI_GameHintUI", 31, ScriptValue(), int64_t(row_->cost_num));
  });
  contentPane->gemAffirmObj->clicked.Add(this, [this] { Buy(); });
}

void FurniturePaperUnlockUI::onShown() { PlaySound(10); }

void FurniturePaperUnlockUI::onHide() {
  contentPane->gemAffirmObj->GetNode()->SetActive(false);
  _okcallback = nullptr;
  PlaySound(11);
}

void FurniturePaperUnlockUI::setbuyInfo(int currEditId, bool meet, const std::function<void()>& okcallback) {
  row_ = FurnitureConfigManager::inst()->getConfig(currEditId);
  if (!row_) return hide();
  _meet = meet;
  _okcallback = okcallback;
  contentPane->msgTx->text = LocalText(row_->name);
  contentPane->titleText->text =
      LocalText(row_->type_1 == int(kTileGroupType::Wall) ? "墙纸解锁" : "地板解锁");
  contentPane->icon->SetSprite(row_->atlas, row_->icon);
  bool forGold = row_->cost_type == 1;
  contentPane->goldBtn->GetNode()->SetActive(forGold);
  contentPane->gemBtn->GetNode()->SetActive(!forGold);
  contentPane->goldCostTx->text = contentPane->gemCostTx->text = Grouped(row_->cost_num);
  contentPane->goldCostTx->color = meet ? Color() : kRefusalColor;
}

void FurniturePaperUnlockUI::Buy() {
  auto pay = std::exchange(_okcallback, nullptr);
  hide();
  if (pay) pay();
}

static bool CanPay(const FurnitureConfig& row) {
  if (GuideManager::inst()->isInTriggerGuide) return true;
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  bool forGold = row.cost_type == 1;
  if (forGold ? player.gold >= row.cost_num || player.designFreeCount > 0 : player.gem >= row.cost_num)
    return true;
  ShowRefusal(forGold ? "新币不足" : "金条不够");
  return false;
}

void BuyPaper(int furnitureId, const std::function<void()>& pay) {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(furnitureId);
  if (!row) return;
  if (gameFacts.playerLevel() < row->unlock_lv) return ShowRefusal("等级不够");
  GUIManager::OpenView<FurniturePaperUnlockUI>(
      [row, pay](FurniturePaperUnlockUI* view) { view->setbuyInfo(row->id, CanPay(*row), pay); });
}

}  // namespace game
