#include "client/shop/LookViews.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/player/UserDetailDataProy.h"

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

void PetHouseDesignView::setData(const std::shared_ptr<PetData>& pet) {
  pet ? Show(pet->petInfo.petName, pet->petInfo.petLevel) : Show(LocalText("宠物"), 0);
}

void PetHouseDesignView::GoBack() { Trigger(GameEventType::ShopDesignEvent::EXITPETHOUSE); }

}  // namespace game
