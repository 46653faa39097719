// What the shopkeeper hears of customers, clothes and achievements.
#include "client/characters/Shopkeeper.h"
#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/shop/IndoorMapEditSys.h"

namespace game {

// These events can come while there is no shopkeeper. The handlers below then do nothing, and the
// event is not kept for later.
void IndoorMapEditSys::AddListeners_Shopkeeper() {
  using Events = GameEventType::ShopkeeperComEvent;
  EventController* events = EventController::inst();
  events->AddListener(Events::CHANGECLOTHE, this, &IndoorMapEditSys::ShopkeeperChangeClothing);
  events->AddListener(Events::ADDROUNDCOUNTERNUM, this, &IndoorMapEditSys::AddRoundCounterNum);
  events->AddListener(Events::SUBTRACTROUNDCOUNTERNUM, this, &IndoorMapEditSys::SubtractRoundCounterNum);
  events->AddListener(Events::SHOPPEALLNEW, this, &IndoorMapEditSys::ShopperAllNew);
  events->AddListener(Events::SHOPKEEPER_ACHEIVEMENTREFRESH, this, &IndoorMapEditSys::SpawnShopkeeper);
}

void IndoorMapEditSys::ShopkeeperChangeClothing() {
  if (shopKeeper) shopKeeper->ChangeClothing();
}

void IndoorMapEditSys::AddRoundCounterNum() {
  // The setter takes the whole new number, not a difference: with 2 around the counter it gets 3
  // here, and 1 in SubtractRoundCounterNum.
  if (shopKeeper) shopKeeper->SetRoundCounterShopperNum(shopKeeper->roundCounterShopperNum() + 1);
}

void IndoorMapEditSys::SubtractRoundCounterNum() {
  if (shopKeeper) shopKeeper->SetRoundCounterShopperNum(shopKeeper->roundCounterShopperNum() - 1);
}

void IndoorMapEditSys::ShopperAllNew() {
  // IndoorRoleSystem tells this when a new list has nobody at the counter. A shopkeeper in the
  // guide keeps that state.
  if (shopKeeper && shopKeeper->GetCurState() != MachineShopkeeperState::inGuide)
    shopKeeper->SetState(MachineShopkeeperState::ramble);
}

// Creates nobody: it makes the bubble of the present shopkeeper agree with `gameFacts`. The state
// is read afresh each time, not toggled.
void IndoorMapEditSys::SpawnShopkeeper() {
  if (shopKeeper)
    gameFacts.hasNewAchievement() ? shopKeeper->ShowAcheivementBubble() : shopKeeper->HideAcheivementBubble();
}

}  // namespace game
