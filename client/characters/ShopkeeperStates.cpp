/*
 * Decides from frame to frame what the shopkeeper does. At the counter he stands idle or haggles;
 * in the shop he takes a walk picked by weight, acts at its end, pauses and picks again; on his
 * way to the counter he sets out anew when he stops short. The ramble state hangs its next action
 * on the shopkeeper's single end-of-walk handler, so leaving that state has to clear it. The other
 * states watch his position instead.
 */
#include "client/characters/ShopkeeperStates.h"

#include "client/characters/IndoorRoleSystem.h"
#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/config/WorldPar.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/ShopperDataProxy.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

using Act = kIndoorRoleActionType;
using States = MachineShopkeeperState;

// Both for random places in one stroll and for fresh starts towards the counter.
constexpr int kTries = 3;

}  // namespace

void ShopkeeperState::Say(TalkConditionType condition) {
  _shopkeeper->Talk(LocalText(AITalkConfigManager::inst()->GetSpkeeperRandomTalk(int(condition))));
}

// ---- At the counter

void ShopkeeperOnCounterRoundState::onEnter(const StateInfo*) {
  _shopkeeper->CheckIsRoundCounter() ? _shopkeeper->FaceToCounter()
                                     : _shopkeeper->SetState(States::toCounter);
  timer = 0;
  isIdle = isBargaining = false;  // he may have walked meanwhile
}

void ShopkeeperOnCounterRoundState::onUpdate() {
  // The card of a deal would cover his words.
  if (ShopperDataProxy::inst()->isDealing && _shopkeeper->isTalking()) _shopkeeper->HidePopup();
  logicTimer += Clock::Delta();
  // Place and deal are looked at once a second, not in each frame.
  if (logicTimer >= logicRunTime) {
    logicTimer = 0;
    // He may have set out just before somebody came.
    if (!_shopkeeper->CheckIsRoundCounter()) return _shopkeeper->SetState(States::toCounter);
    if (ShopperDataProxy::inst()->isDealing) {
      // The exchange starts the haggling once per deal; later checks find the flag set and let the
      // animation go on.
      if (!std::exchange(isBargaining, true)) _shopkeeper->PlayRandom(Act::haggle);
      isIdle = false;
    } else {
      if (!std::exchange(isIdle, true)) {
        _shopkeeper->FaceToCounter();
        _shopkeeper->PlayRandom(Act::normal_standby);
      }
      isBargaining = false;
    }
  }
  // Time spent on a deal doesn't count towards the next special idle animation.
  if (!isIdle) return;
  timer += Clock::Delta();
  if (timer < otherIdleAnimTime) return;
  timer = 0;
  // One chance in eight, drawn every five idle seconds.
  if (RandomBelow(8) == 0)
    _shopkeeper->PlayOnce(Act::special_standby, [this] {
      // A deal may have begun during the special animation, and going back to standby would then
      // cut off the haggling.
      if (isIdle) _shopkeeper->PlayRandom(Act::normal_standby);
    });
  CharacterAttacher* head = _shopkeeper->Attacher();
  if (_shopkeeper->isShowingAcheivement && randomResult(50) && head->headBubbleIsShow &&
      !head->isShowTalkPop && head->spAnim->IsRunning())
    head->spAnim->CrossFade("idle_2", 0);
}

// ---- About in the shop

void ShopkeeperRambleState::OnMade() { weights = AITalkProbConfigManager::inst()->GetWeights(5000, 6000); }

void ShopkeeperRambleState::onEnter(const StateInfo*) {
  isWaiting = false;
  int walk = getRandomValuefromweights(weights);
  if (walk < 0) return;
  // The pick is an index from 0 and the walks are numbered from 5001, so 2 gives 5003, a silent
  // walk to an empty shelf. A negative pick starts no walk.
  _shopkeeper->rambleType = ShopkeeperRambleType(int(ShopkeeperRambleType::shopkeeper_ramble_1) + walk);
  switch (_shopkeeper->rambleType) {
    case ShopkeeperRambleType::shopkeeper_ramble_1:
      return GoToEmptyShelf(true);
    case ShopkeeperRambleType::shopkeeper_ramble_2:
      return Stroll(true);
    case ShopkeeperRambleType::shopkeeper_ramble_3:
      return GoToEmptyShelf(false);
    case ShopkeeperRambleType::shopkeeper_ramble_4:
      return Stroll(false);
    case ShopkeeperRambleType::shopkeeper_ramble_5:
      return GoToPet();
    default:
      return;
  }
}

void ShopkeeperRambleState::onUpdate() {
  if (!isWaiting) return;
  timer += Clock::Delta();
  // Calls onEnter directly to pick the next walk, so onExit doesn't run between two walks.
  if (timer >= waitTime) onEnter(nullptr);
}

void ShopkeeperRambleState::onExit() {
  // Lets the pet go, and also tells the callback of the looking animation that he has left.
  look_.End();
  // Otherwise the end of a later walk, such as the one to the counter, would still run the
  // ramble's action.
  _shopkeeper->onMoveEndCompleteHandler = nullptr;
}

void ShopkeeperRambleState::Wait() {
  waitTime = RandomBetween(WorldPar(Par::LeastShopkeeperPause), WorldPar(Par::MostShopkeeperPause));
  timer = 0;
  isWaiting = true;
}

void ShopkeeperRambleState::AtTheEnd(const std::function<void()>& action) {
  _shopkeeper->onMoveEndCompleteHandler = [this, action] {
    // Cleared before the action, so that one the action sets would survive. This lambda outlives
    // the clearing because the shopkeeper calls a copy of it.
    _shopkeeper->onMoveEndCompleteHandler = nullptr;
    action();
  };
}

void ShopkeeperRambleState::GoToEmptyShelf(bool talks) {
  int shelf = ShopDataProxy::inst()->GetOneEmptyShelfUid();
  // With no shelf he can reach, -1 included, he takes a silent stroll instead.
  if (!_shopkeeper->MoveToFurniture(shelf)) return Stroll(false);
  AtTheEnd([this, shelf, talks] {
    _shopkeeper->FaceToFurniture(shelf);
    if (talks) Say(TalkConditionType::shopkeeper_shelfIsNull);
    Wait();
  });
}

void ShopkeeperRambleState::Stroll(bool talks) {
  // Stops at the first place he can reach. A talking stroll that fails three times falls back to a
  // silent one, so six places may be tried before he just waits.
  for (int i = 0; i < kTries; ++i)
    if (_shopkeeper->MoveToRandomPos())
      return AtTheEnd([this, talks] {
        if (talks) Say(TalkConditionType::shopkeeper_rambleOver);
        Wait();
      });
  talks ? Stroll(false) : Wait();
}

void ShopkeeperRambleState::GoToPet() {
  IndoorRoleSystem* people = IndoorRoleSystem::inst();
  int uid = people ? people->GetOnePetUid() : -1;
  if (!_shopkeeper->MoveToPet(uid)) return Stroll(false);
  // The look begins as he sets out, so the pet keeps still until he gets there. Without people
  // MoveToPet has already failed, so the pointer is good here.
  look_.Begin(people->GetPetByUid(uid));
  AtTheEnd([this, uid] {
    _shopkeeper->FaceToPet(uid);
    _shopkeeper->PlayOnce(Act::ornamental_pets, [this] {
      if (!look_.IsOn()) return;  // somebody called him away
      _shopkeeper->PlayRandom(Act::normal_standby);
      look_.End();
      Say(TalkConditionType::lookPet);
      Wait();
    });
  });
}

// ---- On his way there

void ShopkeeperToCounterState::onEnter(const StateInfo*) {
  num = 0;
  Go();
}

void ShopkeeperToCounterState::onUpdate() {
  auto counter = ShopDataProxy::inst()->GetCounter();
  Furniture* furniture = counter ? IndoorMap::inst()->GetFunitures(counter->uid) : nullptr;
  // Checked before the walk is, so that he stops even halfway.
  if (furniture && !furniture->Results) return GiveUp();
  if (_shopkeeper->isMoving()) return;
  if (_shopkeeper->CheckIsRoundCounter()) {
    if (!_shopkeeper->isTalking() && !ShopperDataProxy::inst()->isDealing)
      Say(TalkConditionType::shopkeeper_customerCome);
    return _shopkeeper->SetState(States::onCounterRound);
  }
  // The last start found no way, so this state tries no more until it is entered again.
  if (!_shopkeeper->isCanMoveToCounter) return Complain();
  // The start in onEnter isn't counted: num goes 0, 1, 2 for three more, and at 3 he gives up,
  // after four in all.
  num++ < kTries ? Go() : GiveUp();
}

void ShopkeeperToCounterState::Go() { _shopkeeper->isCanMoveToCounter = _shopkeeper->moveToCounter(); }

void ShopkeeperToCounterState::GiveUp() {
  if (_shopkeeper->isMoving()) _shopkeeper->stopMove();
  Complain();
}

void ShopkeeperToCounterState::Complain() {
  // Runs in frame after frame while he is stuck; the check keeps his words from starting over each
  // time.
  if (!_shopkeeper->isTalking()) _shopkeeper->Talk(LocalText("我走不到柜台啊"));
}

}  // namespace game
