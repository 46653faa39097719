/*
 * Takes a customer through his visit: in at the door, to the counter, the wait there, the end of
 * the deal, and out again. The walking states reset their flags in onEnter and poll in onUpdate,
 * first for a way, then for the figure to stand still, before they go on. Shopper does the walking
 * itself; the states start it and read isMoving. Searches for a way wait for a turn. A customer
 * who cannot go on enters the leave state with a reason, which decides what he says there.
 */
#include "client/characters/ShopperStates.h"

#include "client/config/HeroConfig.h"
#include "client/config/MarketConfig.h"
#include "client/config/Pick.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/figures/SpineUtils.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ShopperDataProxy.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

using State = MachineShopperState;
using Act = kIndoorRoleActionType;

constexpr float kPatience = 2;  // seconds without a way or an answer

// A repeating timer: it adds the frame's time, and on reaching the limit starts again from zero,
// so the overshoot is lost. With a limit of 2, a timer at 1.99 and a frame of 0.03 it returns true
// and leaves 0, not 0.02. It runs just in frames in which it is called, so its place in a
// condition matters.
bool Passes(float& timer, float time) {
  timer += Clock::Delta();
  if (timer < time) return false;
  timer = 0;
  return true;
}

}  // namespace

// One routine at a time: the old one is stopped before its id is overwritten, since onExit can
// stop no more than the id kept here.
void ShopperStateBase::Begin(Routine routine) {
  StopRoutine(routine_);
  routine_ = _shopper->Run(std::move(routine));
}

// The reason is a local, so a state must read what it needs from it while it is being entered and
// may not keep the pointer.
void ShopperStateBase::GiveUp(int reason) {
  _shopper->isNew = false;  // he does not try it again
  ShopperLeaveReason why(reason);
  _shopper->SetState(State::leave, &why);
  Trigger(GameEventType::ShopperEvent::SHOPPER_REFUSE, _shopper->shopperUid, true);
}

// ---- On his way in

void ShopperToInDoorState::onEnter(const StateInfo*) {
  // Who is inside already needs no search: once he stands still, the next update takes him to
  // Arrive.
  canMoveToInDoor = _shopper->isInDoor();
  moveEndHandlerTrigger = false;
  turn.Restart();
  if (!_shopper->CheckHasTypeHandler()) GiveUp(ShopperLeaveReason::kUnknownType);
}

// The phases are tested from last to first: waiting for an answer, walking in, looking for a way.
// A failed search ends the visit at once here, whereas the way to the counter is tried for
// kPatience seconds.
void ShopperToInDoorState::onUpdate() {
  if (moveEndHandlerTrigger) {
    // He has asked for something that can be made, and nobody answers.
    answerTime += Clock::Delta();
    // Without a reason he leaves silently, and no SHOPPER_REFUSE is sent, as GiveUp is not
    // involved.
    if (answerTime >= kPatience) _shopper->SetState(State::leave);
  } else if (canMoveToInDoor) {
    if (!_shopper->isMoving()) Arrive();
  } else if (turn.HasCome()) {
    // For a special customer this is true even when no walk was started; he then arrives where he
    // stands.
    canMoveToInDoor = _shopper->MoveIn(IsSpecial());
    if (!canMoveToInDoor) GiveUp(ShopperLeaveReason::kNoWayIn);
  }
}

// The flag is set first, so that onUpdate does not come here again while an answer is awaited.
void ShopperToInDoorState::Arrive() {
  moveEndHandlerTrigger = true;
  answerTime = 0;
  // Just a buyer who has not yet been at the counter gets as far as a wish or a look around.
  if (!_shopper->isBuy() || Record().shopperState == kShopperAtCounter)
    return _shopper->SetState(State::toCounter);
  int wish = WishOfBeginner();
  if (!wish) return _shopper->SetState(State::ramble);
  Trigger(GameEventType::ShopperEvent::SHOPPER_BUY_CONFIRM, _shopper->shopperUid, "", wish);
}

// Draws one of the drawings found for his shopperId and the current market level, and takes its
// config at quality 1. No drawing or no config gives 0, just as when the shelf level is open, he
// has a come type, or his piece lies on a shelf; Arrive then lets him ramble.
int ShopperToInDoorState::WishOfBeginner() {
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

MapCell ShopperToInDoorState::randomTalkPos() {
  auto& cells = ShopperDataProxy::inst()->shopperToIndoorCanTalkPosList;
  return ListExstensions::GetRandomElement(cells);
}

void ShopperToInDoorState::talk() {
  if (!_shopper->isTalking() && Record().shopperType != int(EShopperType::Worker))
    _shopper->Say(TalkConditionType::beforeIndoor);
}

// ---- To the counter

void ShopperToCounterState::onEnter(const StateInfo*) {
  timer = 0;
  canMoveToCounter = false;
  turn.Restart();
}

void ShopperToCounterState::onUpdate() {
  if (canMoveToCounter) {
    if (!_shopper->isMoving()) _shopper->SetState(State::queuing);
    return;
  }
  timer += Clock::Delta();
  // A special customer gets true even without a way and then queues where he stands.
  if (turn.HasCome()) canMoveToCounter = _shopper->MoveToCounter(IsSpecial());
  // The time spent waiting for a turn counts too. A way found in the very frame in which patience
  // runs out still wins, because it is tested first.
  if (canMoveToCounter || timer < kPatience) return;
  LogError("顾客到不了柜台，直接拒绝~~~");
  GiveUp(ShopperLeaveReason::kNoWayToCounter);
}

// ---- There

void ShopperQueuingState::onEnter(const StateInfo*) {
  otherIdleAnimTimer = checkTopPopOutTimer = bubbleShakeAnimTime_timer = 0;
  DrawShakeTime();
  _shopper->isNew = false;
  // Settles which cell is his, stepping aside if need be, and saves it.
  _shopper->RefreshCurCellPos();
  _shopper->PlayRandom(Act::normal_standby);
  _shopper->ShowPopupCheckOut();
  // Taken back on entering the leave state and again in DestroySelf.
  _shopper->CountAtCounter(true);
  if (Record().shopperType == int(EShopperType::HighPriceBuy))
    Trigger(GameEventType::PetCompEvent::PET_LEAVEDOORWAY);
}

void ShopperQueuingState::onUpdate() {
  CharacterAttacher* head = _shopper->Attacher();
  // Passes comes first, so this clock runs on while the bubble shows. A hidden bubble therefore
  // comes back at the next two-second beat, not at once.
  if (Passes(checkTopPopOutTimer, checkTopPopOutTime) && !head->headBubbleIsShow &&
      !ShopperDataProxy::inst()->isDealing)
    _shopper->ShowPopupCheckOut();
  // Here isBargaining comes first, so the idle clock stands still during a bargain.
  if (!_shopper->isBargaining && Passes(otherIdleAnimTimer, otherIdleAnimTime) && randomResult(50))
    _shopper->PlayOnce(Act::special_standby, [this] {
      // The movement may end after he has left the queue or begun to bargain; the standby must not
      // replace what he is doing then.
      if (_shopper->GetCurState() == State::queuing && !_shopper->isBargaining)
        _shopper->PlayRandom(Act::normal_standby);
    });
  if (!Passes(bubbleShakeAnimTime_timer, bubbleShakeAnimTime_time)) return;
  DrawShakeTime();
  if (randomResult(50) && head->headBubbleIsShow && !head->isShowTalkPop && head->spAnim->IsRunning() &&
      !ShopperDataProxy::inst()->isDealing)
    head->spAnim->CrossFade("idle_2", 0);
}

// A new length between 4 and 6 seconds for each round, so customers who came together do not shake
// in step.
void ShopperQueuingState::DrawShakeTime() {
  bubbleShakeAnimTime_time = RandomBetween(bubbleShakeAnimTime_bottom, bubbleShakeAnimTime_top);
}

// ---- After the deal

void ShopperReadyToLeaveState::onEnter(const StateInfo* info) {
  _shopper->HideHead();
  if (_shopper->readyLeaveType == EAIReadyToLeave::none) {
    // Nothing has been said about the way when the server only takes him out.
    ShopperLeaveReason why(ShopperLeaveReason::kNoWayToCounter);
    // With leaveFlag 1 he gets a reason and so says that the queue is full; otherwise he goes
    // silently.
    return _shopper->SetState(State::leave, _shopper->shopperData->leaveFlag == 1 ? &why : nullptr);
  }
  // The cast gives null for a missing info as well as for one of another type; -1 then stands for
  // nothing bought.
  auto* bought = dynamic_cast<const ReadyToLeaveStateInfo*>(info);
  Begin(End(_shopper->readyLeaveType, bought ? bought->equipId : -1));
}

// Type and id are passed by value because the routine outlives onEnter; the info they come from
// must not be used in here.
Routine ShopperReadyToLeaveState::End(EAIReadyToLeave type, int equipId) {
  co_await NextFrame();
  const EquipConfig* piece = equipId < 0 ? nullptr : EquipConfigManager::inst()->GetEquipInfoConfig(equipId);
  auto kind = piece ? EquipSubType(piece->equipDrawingsConfig->sub_type) : EquipSubType::max;
  // True just with a piece, since kind is max without one. Shields are named apart so that they
  // count whatever their type is.
  bool isCarried =
      kind == EquipSubType::shield || (piece && piece->equipDrawingsConfig->type == int(EquipType::Weapon));
  std::string putsAway;
  if (piece) {
    // The old attachments go before the new clothing is put on; the movement is kept for after the
    // reaction.
    if (isCarried) putsAway = MakeRoom(kind);
    _shopper->Figure()->SwitchClothingByEquipId(equipId);
  }
  co_await _shopper->Perform(type == EAIReadyToLeave::fail ? Act::rejected : Act::successful_transaction);
  if (isCarried) {
    co_await _shopper->Perform(putsAway);
    _shopper->Figure()->PutAway(kind);
  }
  // Must come before SetState: leaving the state stops this routine, so nothing after that call
  // can be relied on.
  _shopper->readyLeaveType = EAIReadyToLeave::none;
  _shopper->SetState(State::leave);
}

// Empties the front and the back slot for this kind. Both calls write to the same motion, so the
// result is what stands there after the back slot.
std::string ShopperReadyToLeaveState::MakeRoom(EquipSubType kind) {
  std::string motion;
  SpineCharacterController& figure = *_shopper->Figure();
  for (bool isFront : {true, false})
    figure.TakeOutSlotAttachment(SpineUtils::GetPlaceWeaponSlotName(figure.gender, kind, isFront, motion),
                                 isFront);
  return motion;
}

// ---- On his way out

void ShopperLeaveState::onEnter(const StateInfo* info) {
  canLeave = false;
  timer = 0;
  turn.Restart();
  _shopper->CountAtCounter(false);
  auto* why = dynamic_cast<const ShopperLeaveReason*>(info);
  why ? Complain(why->reason) : _shopper->HideHead();
}

void ShopperLeaveState::onUpdate() {
  if (canLeave) {
    if (!_shopper->isMoving()) Go();
    return;
  }
  if (turn.HasCome()) canLeave = _shopper->MoveLeave();
  timer += Clock::Delta();
  // The search is repeated at his turns for up to 10 seconds. After that he is removed from where
  // he stands, so a walled-in customer does not stay for ever.
  if (!canLeave && timer >= kLongestSearch) Go();
}

void ShopperLeaveState::Complain(int reason) {
  bool isFull = _shopper->shopperData->leaveFlag == 1;
  if (reason == ShopperLeaveReason::kUnknownType)
    return LogError("没有对应类型顾客的处理逻辑，直接拒绝离开 顾客类型(对应EShopperType) : ",
                    Record().shopperType);
  // RandomBelow(3) gives 0, 1 or 2, and just 0 goes on: one in three of those who are not buyers
  // complains about the way, unless the queue is full.
  if (reason == ShopperLeaveReason::kNoWayToCounter && !_shopper->isBuy() && !isFull && RandomBelow(3))
    return;
  _shopper->Attacher()->SetVisible(_shopper->isVisible);
  _shopper->SetTalkSpacing(999);
  // No way in is tested before the full queue, so it wins when both hold.
  _shopper->Say(reason == ShopperLeaveReason::kNoWayIn ? TalkConditionType::cantMoveToInDoor
                : isFull                               ? TalkConditionType::queuingNumIsFull
                                                       : TalkConditionType::shopper_cantMoveToCounter);
}

void ShopperLeaveState::Go() {
  // It may be that nobody knows him any more.
  ShopperDataProxy::inst()->RemoveShopper(_shopper->shopperUid);
  _shopper->ClearPosCache();
  _shopper->DestroySelf();
}

}  // namespace game
