/*
 * Leads purchases to GamePay and has it run checkorder after a login and when the network is
 * linked again. Whatever comes of a purchase, OffersDataProxy asks anew before the caller's `done`
 * runs.
 */
#include "client/offers/MallSystem.h"

#include "client/core/EventController.h"
#include "client/purchases/GamePay.h"
#include "client/stores/OffersDataProxy.h"
#include "client/stores/UserDataProxy.h"

namespace game {

void MallSystem::AddListeners() {
  User().onLogin.Add(Stay(), [this] {
    checkOrders();
    OffersDataProxy::inst()->Ask();  // how long the card runs
    Trigger(GameEventType::GameAdEvent::GAMEAD_GETDATA);
  });
  EventController::inst()->AddListener(GameEventType::NETWORK_RELINK, this, &MallSystem::checkOrders);
}

void MallSystem::checkOrders() { GamePay::inst()->checkorder(); }

// What is offered then is asked for anew.
void MallSystem::Buy(const PayProduct& product, const std::function<void(bool)>& done) {
  // `done` is not called in this case.
  if (!product.priceId) return;
  // The lambda holds its own copy of `done`, as the caller's may be gone when the answer comes.
  GamePay::inst()->Pay(product.priceId, product.productId, product.payActivityType, product.payActivityId,
                       [done](bool isBought) {
                         OffersDataProxy::inst()->Ask();
                         if (done) done(isBought);
                       });
}

}  // namespace game
