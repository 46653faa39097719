// What the shopkeeper hears of customers, clothes and achievements.
#include "client/characters/Shopkeeper.h"
#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/shop/IndoorMapEditSys.h"

namespace game {

void IndoorMapEditSys::AddListeners_Shopkeeper() {
  using Events = GameEventType::ShopkeeperComEvent;
  auto on = [this](std::string_view event, void (*act)(Shopkeeper&)) {
    EventController::inst()->AddListener(event, this, [this, act] {
      if (shopKeeper) act(*shopKeeper);
    });
  };
  on(Events::CHANGECLOTHE, [](Shopkeeper& keeper) { keeper.ChangeClothing(); });
  on(Events::ADDROUNDCOUNTERNUM,
     [](Shopkeeper& keeper) { keeper.SetRoundCounterShopperNum(keeper.roundCounterShopperNum() + 1); });
  on(Events::SUBTRACTROUNDCOUNTERNUM,
     [](Shopkeeper& keeper) { keeper.SetRoundCounterShopperNum(keeper.roundCounterShopperNum() - 1); });
  on(Events::SHOPPEALLNEW, [](Shopkeeper& keeper) {
    if (keeper.GetCurState() != MachineShopkeeperState::inGuide)
      keeper.SetState(MachineShopkeeperState::ramble);
  });
  EventController::inst()->AddListener(Events::SHOPKEEPER_ACHEIVEMENTREFRESH, this,
                                       &IndoorMapEditSys::SpawnShopkeeper);
}

void IndoorMapEditSys::SpawnShopkeeper() {
  if (shopKeeper)
    gameFacts.hasNewAchievement() ? shopKeeper->ShowAcheivementBubble() : shopKeeper->HideAcheivementBubble();
}

}  // namespace game
