#include "client/shop/LookViews.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/stores/UserDetailDataProy.h"

namespace game {

void LookView::Show(const std::string& name, int level) {
  contentPane->nameTx->text = name;
  contentPane->levelTx->text = ToText(level);
}

void VisitShopView::onShown() {
  const UserData& keeper = UserDetailDataProy::inst()->currVisitUserData->userData;
  Show(LocalText(keeper.nickName), keeper.level);
}

void VisitShopView::GoBack() { HotfixBridge::inst()->ChangeState({kGameState::Shop, false}); }

}  // namespace game
