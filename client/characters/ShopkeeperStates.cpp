#include "client/characters/IndoorRoleSystem.h"
#include "client/characters/Shopkeeper.h"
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

constexpr int kTries = 3;

struct ShopkeeperState : StateBase {
  ShopkeeperState(Shopkeeper* keeper, States state) : _shopkeeper(keeper), state_(state) {}
  int getState() const override { return int(state_); }

  void Say(TalkConditionType condition) {
    _shopkeeper->Talk(LocalText(AITalkConfigManager::inst()->GetSpkeeperRandomTalk(int(condition))));
  }

  Shopkeeper* _shopkeeper;
  States state_;
};

struct ShopkeeperOnCounterRoundState : ShopkeeperState {
  explicit ShopkeeperOnCounterRoundState(Shopkeeper* keeper)
      : ShopkeeperState(keeper, States::onCounterRound) {}

  void onEnter(const StateInfo*) override {
    _shopkeeper->CheckIsRoundCounter() ? _shopkeeper->FaceToCounter()
                                       : _shopkeeper->SetState(States::toCounter);
    timer = 0;
    isIdle = isBargaining = false;  // he may have walked meanwhile
  }

  void onUpdate() override {
    logicTimer += Clock::Delta();
    if (logicTimer >= logicRunTime) {
      logicTimer = 0;
      // He may have set out just before somebody came.
      if (!_shopkeeper->CheckIsRoundCounter()) return _shopkeeper->SetState(States::toCounter);
      if (ShopperDataProxy::inst()->isDealing) {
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
    if (!isIdle) return;
    timer += Clock::Delta();
    if (timer < otherIdleAnimTime) return;
    timer = 0;
    if (RandomBelow(8) == 0)
      _shopkeeper->PlayOnce(Act::special_standby, [this] {
        if (isIdle) _shopkeeper->PlayRandom(Act::normal_standby);
      });
    CharacterAttacher* head = _shopkeeper->Attacher();
    if (_shopkeeper->isShowingAcheivement && randomResult(50) && head->headBubbleIsShow &&
        !head->isShowTalkPop && head->spAnim->IsRunning())
      head->spAnim->CrossFade("idle_2", 0);
  }

  // Seconds.
  static constexpr float logicRunTime = 1, otherIdleAnimTime = 5;
  float timer = 0, logicTimer = 0;
  bool isBargaining = false, isIdle = false;
};

struct ShopkeeperRambleState : ShopkeeperState {
  explicit ShopkeeperRambleState(Shopkeeper* keeper) : ShopkeeperState(keeper, States::ramble) {}

  void onEnter(const StateInfo*) override {
    isWaiting = false;
    int walk = getRandomValuefromweights(weights);
    if (walk < 0) return;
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
  void onUpdate() override {
    if (!isWaiting) return;
    timer += Clock::Delta();
    if (timer >= waitTime) onEnter(nullptr);
  }
  void onExit() override {
    look_.End();
    _shopkeeper->onMoveEndCompleteHandler = nullptr;
  }

 private:
  void Wait() {
    waitTime = RandomBetween(WorldPar(Par::LeastShopkeeperPause), WorldPar(Par::MostShopkeeperPause));
    timer = 0;
    isWaiting = true;
  }
  void AtTheEnd(const std::function<void()>& action) {
    _shopkeeper->onMoveEndCompleteHandler = [this, action] {
      _shopkeeper->onMoveEndCompleteHandler = nullptr;
      action();
    };
  }

  void GoToEmptyShelf(bool talks) {
    int shelf = ShopDataProxy::inst()->GetOneEmptyShelfUid();
    if (!_shopkeeper->MoveToFurniture(shelf)) return Stroll(false);
    AtTheEnd([this, shelf, talks] {
      _shopkeeper->FaceToFurniture(shelf);
      if (talks) Say(TalkConditionType::shopkeeper_shelfIsNull);
      Wait();
    });
  }

  void Stroll(bool talks) {
    for (int i = 0; i < kTries; ++i)
      if (_shopkeeper->MoveToRandomPos())
        return AtTheEnd([this, talks] {
          if (talks) Say(TalkConditionType::shopkeeper_rambleOver);
          Wait();
        });
    talks ? Stroll(false) : Wait();
  }

  void GoToPet() {
    IndoorRoleSystem* people = IndoorRoleSystem::inst();
    int uid = people ? people->GetOnePetUid() : -1;
    if (!_shopkeeper->MoveToPet(uid)) return Stroll(false);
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

  std::vector<int> weights = AITalkProbConfigManager::inst()->GetWeights(5000, 6000);
  float timer = 0, waitTime = 0;
  bool isWaiting = false;
  PetLook look_;
};

struct ShopkeeperToCounterState : ShopkeeperState {
  explicit ShopkeeperToCounterState(Shopkeeper* keeper) : ShopkeeperState(keeper, States::toCounter) {}

  void onEnter(const StateInfo*) override {
    num = 0;
    Go();
  }
  void onUpdate() override {
    auto counter = ShopDataProxy::inst()->GetCounter();
    Furniture* furniture = counter ? IndoorMap::inst()->GetFunitures(counter->uid) : nullptr;
    if (furniture && !furniture->Results) return GiveUp();
    if (_shopkeeper->isMoving()) return;
    if (_shopkeeper->CheckIsRoundCounter()) {
      if (!_shopkeeper->isTalking()) Say(TalkConditionType::shopkeeper_customerCome);
      return _shopkeeper->SetState(States::onCounterRound);
    }
    if (!_shopkeeper->isCanMoveToCounter) return Complain();
    num++ < kTries ? Go() : GiveUp();
  }

 private:
  void Go() { _shopkeeper->isCanMoveToCounter = _shopkeeper->moveToCounter(); }
  void GiveUp() {
    if (_shopkeeper->isMoving()) _shopkeeper->stopMove();
    Complain();
  }
  void Complain() {
    if (!_shopkeeper->isTalking()) _shopkeeper->Talk(LocalText("我走不到柜台啊"));
  }

  int num = 0;
};

}  // namespace

std::vector<std::shared_ptr<StateBase>> ShopkeeperStates(Shopkeeper* shopkeeper) {
  return {std::make_shared<ShopkeeperOnCounterRoundState>(shopkeeper),
          std::make_shared<ShopkeeperRambleState>(shopkeeper),
          std::make_shared<ShopkeeperToCounterState>(shopkeeper),
          std::make_shared<ShopkeeperState>(shopkeeper, States::inGuide)};
}

}  // namespace game
