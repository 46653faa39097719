#include "client/characters/ShopperStateBase.h"
#include "client/config/HeroConfig.h"
#include "client/config/MarketConfig.h"
#include "client/config/Pick.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/figures/SpineUtils.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ShopperDataProxy.h"

namespace game {
namespace {

constexpr float kPatience = 2;  // seconds without a way or an answer

void Refuse(Shopper& shopper) {
  Trigger(GameEventType::ShopperEvent::SHOPPER_REFUSE, shopper.shopperUid, true);
}

struct ShopperToInDoorState : ShopperStateBase {
  explicit ShopperToInDoorState(Shopper* shopper) : ShopperStateBase(shopper, State::toInDoor) {}

  void onEnter(const StateInfo*) override {
    canMoveToInDoor = _shopper->isInDoor();
    moveEndHandlerTrigger = false;
    turn.Restart();
    if (!_shopper->CheckHasTypeHandler()) LeaveAtOnce(ShopperLeaveReason::kUnknownType);
  }

  void onUpdate() override {
    if (moveEndHandlerTrigger) {
      // He has asked for something that can be made, and nobody answers.
      answerTime += Clock::Delta();
      if (answerTime >= kPatience) _shopper->SetState(State::leave);
    } else if (canMoveToInDoor) {
      if (!_shopper->isMoving()) Arrive();
    } else if (turn.HasCome()) {
      canMoveToInDoor = _shopper->MoveIn(IsSpecial());
      if (!canMoveToInDoor) LeaveAtOnce(ShopperLeaveReason::kNoWayIn);
    }
  }

 private:
  void LeaveAtOnce(int reason) {
    _shopper->isNew = false;
    ShopperLeaveReason why(reason);
    _shopper->SetState(State::leave, &why);
    Refuse(*_shopper);
  }

  void Arrive() {
    moveEndHandlerTrigger = true;
    answerTime = 0;
    if (!_shopper->isBuy() || Record().shopperState == kShopperAtCounter)
      return _shopper->SetState(State::toCounter);
    int wish = WishOfBeginner();
    if (!wish) return _shopper->SetState(State::ramble);
    Trigger(Events::SHOPPER_BUY_CONFIRM, _shopper->shopperUid, "", wish);
  }

  // While the player is new, who does not find what he wants takes something that can be made; else 0.
  int WishOfBeginner() {
    const OneShopper& record = Record();
    auto isWanted = [&](auto& item) { return item->equipid == record.targetEquipId; };
    if (IsOpen(Par::ShelfBuyersLevel) || record.shopperComeType ||
        std::ranges::any_of(ItemBagProxy::inst()->GetOnShelfEquipItems(), isWanted))
      return 0;
    auto drawings = EquipDataProxy::inst()->GetEquipDatasBySubTypes(
        HeroProfessionConfigManager::inst()->GetAllFieldEquipId(record.shopperId),
        MarketEquipLvManager::inst()->GetCurMarketLevel());
    if (drawings.empty()) return 0;
    int drawing = drawings[RandomBelow(int(drawings.size()))]->equipDrawingId;
    auto* piece = EquipConfigManager::inst()->GetEquipQualityConfig(drawing, 1);
    return piece ? piece->id : 0;
  }

  bool canMoveToInDoor = false, moveEndHandlerTrigger = false;
  float answerTime = 0;
  WayTurn turn;
};

struct ShopperToCounterState : ShopperStateBase {
  explicit ShopperToCounterState(Shopper* shopper) : ShopperStateBase(shopper, State::toCounter) {}

  void onEnter(const StateInfo*) override {
    timer = 0;
    canMoveToCounter = false;
    turn.Restart();
  }

  void onUpdate() override {
    if (canMoveToCounter) {
      if (!_shopper->isMoving()) _shopper->SetState(State::queuing);
      return;
    }
    timer += Clock::Delta();
    if (turn.HasCome()) canMoveToCounter = _shopper->MoveToCounter(IsSpecial());
    if (canMoveToCounter || timer < kPatience) return;
    LogError("顾客到不了柜台，直接拒绝~~~");
    _shopper->isNew = false;  // he does not try it again
    ShopperLeaveReason why(ShopperLeaveReason::kNoWayToCounter);
    _shopper->SetState(State::leave, &why);
    Refuse(*_shopper);
  }

  bool canMoveToCounter = false;
  float timer = 0;
  WayTurn turn;
};

struct ShopperQueuingState : ShopperStateBase {
  explicit ShopperQueuingState(Shopper* shopper) : ShopperStateBase(shopper, State::queuing) {}

  void onEnter(const StateInfo*) override {
    otherIdleAnimTimer = checkTopPopOutTimer = bubbleShakeAnimTime_timer = 0;
    DrawShakeTime();
    _shopper->isNew = false;
    _shopper->RefreshCurCellPos();
    _shopper->PlayRandom(Act::normal_standby);
    _shopper->ShowPopupCheckOut();
    _shopper->CountAtCounter(true);
    if (Record().shopperType == int(EShopperType::HighPriceBuy))
      Trigger(GameEventType::PetCompEvent::PET_LEAVEDOORWAY);
  }

  void onUpdate() override {
    CharacterAttacher* head = _shopper->Attacher();
    if (Passes(checkTopPopOutTimer, checkTopPopOutTime) && !head->headBubbleIsShow &&
        !ShopperDataProxy::inst()->isDealing)
      _shopper->ShowPopupCheckOut();
    if (!_shopper->isBargaining && Passes(otherIdleAnimTimer, otherIdleAnimTime) && randomResult(50))
      _shopper->PlayOnce(Act::special_standby, [this] {
        if (_shopper->GetCurState() == State::queuing && !_shopper->isBargaining)
          _shopper->PlayRandom(Act::normal_standby);
      });
    if (!Passes(bubbleShakeAnimTime_timer, bubbleShakeAnimTime_time)) return;
    DrawShakeTime();
    if (randomResult(50) && head->headBubbleIsShow && !head->isShowTalkPop && head->spAnim->IsRunning() &&
        !ShopperDataProxy::inst()->isDealing)
      head->spAnim->CrossFade("idle_2", 0);
  }

 private:
  static bool Passes(float& timer, float time) {
    timer += Clock::Delta();
    if (timer < time) return false;
    timer = 0;
    return true;
  }
  void DrawShakeTime() {
    bubbleShakeAnimTime_time = RandomBetween(bubbleShakeAnimTime_bottom, bubbleShakeAnimTime_top);
  }

  // Seconds.
  static constexpr float checkTopPopOutTime = 2, otherIdleAnimTime = 5;
  static constexpr float bubbleShakeAnimTime_bottom = 4, bubbleShakeAnimTime_top = 6;
  float checkTopPopOutTimer = 0, otherIdleAnimTimer = 0;
  float bubbleShakeAnimTime_time = 0, bubbleShakeAnimTime_timer = 0;
};

struct ShopperReadyToLeaveState : ShopperStateBase {
  explicit ShopperReadyToLeaveState(Shopper* shopper) : ShopperStateBase(shopper, State::readyToLeave) {}

  void onEnter(const StateInfo* info) override {
    _shopper->HideHead();
    if (_shopper->readyLeaveType == EAIReadyToLeave::none) {
      // Nothing has been said about the way when the server only takes him out.
      ShopperLeaveReason why(ShopperLeaveReason::kNoWayToCounter);
      return _shopper->SetState(State::leave, _shopper->shopperData->leaveFlag == 1 ? &why : nullptr);
    }
    auto* bought = dynamic_cast<const ReadyToLeaveStateInfo*>(info);
    Begin(End(_shopper->readyLeaveType, bought ? bought->equipId : -1));
  }

 private:
  Routine End(EAIReadyToLeave type, int equipId) {
    co_await NextFrame();
    const EquipConfig* piece =
        equipId < 0 ? nullptr : EquipConfigManager::inst()->GetEquipInfoConfig(equipId);
    auto kind = piece ? EquipSubType(piece->equipDrawingsConfig->sub_type) : EquipSubType::max;
    bool isCarried =
        kind == EquipSubType::shield || (piece && piece->equipDrawingsConfig->type == int(EquipType::Weapon));
    std::string putsAway;
    if (piece) {
      if (isCarried) putsAway = MakeRoom(kind);
      _shopper->Character()->SwitchClothingByEquipId(equipId);
    }
    co_await _shopper->Perform(type == EAIReadyToLeave::fail ? Act::rejected : Act::successful_transaction);
    if (isCarried) {
      co_await _shopper->Perform(putsAway);
      _shopper->Character()->PutAway(kind);
    }
    _shopper->readyLeaveType = EAIReadyToLeave::none;
    _shopper->SetState(State::leave);
  }

  // Where the new piece will be carried. Returns the movement that puts it there.
  std::string MakeRoom(EquipSubType kind) {
    std::string motion;
    SpineCharacterController& figure = *_shopper->Character();
    for (bool isFront : {true, false})
      figure.TakeOutSlotAttachment(SpineUtils::GetPlaceWeaponSlotName(figure.gender, kind, isFront, motion),
                                   isFront);
    return motion;
  }
};

struct ShopperLeaveState : ShopperStateBase {
  explicit ShopperLeaveState(Shopper* shopper) : ShopperStateBase(shopper, State::leave) {}

  void onEnter(const StateInfo* info) override {
    canLeave = false;
    timer = 0;
    turn.Restart();
    _shopper->CountAtCounter(false);
    auto* why = dynamic_cast<const ShopperLeaveReason*>(info);
    why ? Complain(why->reason) : _shopper->HideHead();
  }

  void onUpdate() override {
    if (canLeave) {
      if (!_shopper->isMoving()) Go();
      return;
    }
    if (turn.HasCome()) canLeave = _shopper->MoveLeave();
    timer += Clock::Delta();
    if (!canLeave && timer >= kLongestSearch) Go();
  }

 private:
  void Complain(int reason) {
    bool isFull = _shopper->shopperData->leaveFlag == 1;
    if (reason == ShopperLeaveReason::kUnknownType)
      return LogError("没有对应类型顾客的处理逻辑，直接拒绝离开 顾客类型(对应EShopperType) : ",
                      Record().shopperType);
    if (reason == ShopperLeaveReason::kNoWayToCounter && !_shopper->isBuy() && !isFull && RandomBelow(3))
      return;
    _shopper->Attacher()->SetVisible(_shopper->isVisible);
    _shopper->SetTalkSpacing(999);
    _shopper->Say(reason == ShopperLeaveReason::kNoWayIn ? TalkConditionType::cantMoveToInDoor
                  : isFull                               ? TalkConditionType::queuingNumIsFull
                                                         : TalkConditionType::shopper_cantMoveToCounter);
  }

  void Go() {
    // It may be that nobody knows him any more.
    ShopperDataProxy::inst()->RemoveShopper(_shopper->shopperUid);
    _shopper->ClearPosCache();
    _shopper->DestroySelf();
  }

  static constexpr float kLongestSearch = 10;  // seconds; walled in for ever he just goes
  bool canLeave = false;
  float timer = 0;
  WayTurn turn;
};

}  // namespace

std::vector<std::shared_ptr<StateBase>> ShopperStates(Shopper* shopper) {
  return {std::make_shared<ShopperToInDoorState>(shopper),     MakeShopperRambleState(shopper),
          std::make_shared<ShopperToCounterState>(shopper),    std::make_shared<ShopperQueuingState>(shopper),
          std::make_shared<ShopperReadyToLeaveState>(shopper), std::make_shared<ShopperLeaveState>(shopper)};
}

}  // namespace game
