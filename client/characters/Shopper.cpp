/*
 * Drives a customer from the moment his figure is ready until he leaves, as a shell around a state
 * machine. SetData starts loading the figure, and its callback sets init and enters the first
 * state; until then Update and SetState do nothing. Changes of the server record come in through
 * OnDataChange, results of a deal through ChangeEquip, SellItem and ByRefuseBehavior, and they all
 * end in SetState. The bubble above his head depends on three things together: the queuing state,
 * isBargaining and hidePopupCheckout. Sprites arrive later than they are asked for, so their
 * handlers check these conditions again.
 */
#include "client/characters/Shopper.h"

#include "client/assets/AtlasAssetHandler.h"
#include "client/characters/IndoorRoleSystem.h"
#include "client/characters/ShopperStates.h"
#include "client/config/GameFacts.h"
#include "client/config/HeroConfig.h"
#include "client/config/ItemConfig.h"
#include "client/config/Pick.h"
#include "client/config/SaveManager.h"
#include "client/config/ShopConfig.h"
#include "client/config/WorkerConfig.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Tips.h"
#include "client/figures/SpineUtils.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "engine/base/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"

namespace game {
namespace {

using State = MachineShopperState;
using Events = GameEventType::ShopperEvent;

constexpr int kRefuseTip = 17;  // type of a tutorial step that leaves customers to the player

// The first one at the counter who can get what he wants.
bool IsNext(const ShopperData& shopper) {
  // The order of the shopper list decides who is next, and customers whose goods are missing are
  // passed over. With A missing, B and C queuing in that order, the answer is true for B only.
  for (auto& other : ShopperDataProxy::inst()->GetShopperList()) {
    IShopperFigure* figure = ShopperDataProxy::inst()->findFigure(other->data.shopperUid);
    if (figure && figure->GetCurState() == State::queuing && !other->IsMissing())
      return other.get() == &shopper;
  }
  // Nobody at the counter can be served, so nobody is next.
  return false;
}

}  // namespace

bool IsCovered(const IndoorRole& speaker) {
  constexpr Rect kNear{-1.25f, -1, 3.8f, 2};
  static const Vec3 kWords{0.3f, 1.9f};
  // Tests the spot where the words would appear, not the speaker's feet, and looks up through the
  // parents of the widget because the pointer may hit a label or picture inside a button. Without
  // a camera only the neighbours below count.
  if (Camera* camera = Camera::Main()) {
    Node* widget = Pointers::WidgetAt(camera->ToScreen(speaker.GetNode()->WorldPosition() + kWords));
    if (widget && widget->GetInParents<Button>()) return true;
  }
  // The cast gives null for a uid without a figure and for figures of another class; both are
  // passed over, as is the speaker himself.
  return std::ranges::any_of(ShopperDataProxy::inst()->GetShopperList(), [&](auto& data) {
    auto* other = dynamic_cast<Shopper*>(ShopperDataProxy::inst()->findFigure(data->data.shopperUid));
    return other && other != &speaker && other->Attacher()->headBubbleIsShow &&
           kNear.Contains((other->GetNode()->WorldPosition() - speaker.GetNode()->WorldPosition()).xy());
  });
}

void Shopper::Init() {
  IndoorRole::Init();
  // Each state gets a pointer back to this customer, through which it moves him and makes him
  // talk.
  _machine.Init(
      MakeStates<ShopperToInDoorState, ShopperRambleState, ShopperToCounterState, ShopperQueuingState,
                 ShopperReadyToLeaveState, ShopperLeaveState>(&ShopperStateBase::_shopper, this));
}

// ---- His figure

void Shopper::SetData(const std::shared_ptr<ShopperData>& data, bool isNewOne) {
  // The record and the uid are stored before the figure is asked for, because onCharacterCreated
  // and the states it starts read them.
  shopperData = data;
  isNew = isNewOne;
  const OneShopper& record = data->data;
  shopperUid = record.shopperUid;
  GetNode()->SetName(Concat("Shopper", shopperUid));
  CharacterManager* figures = CharacterManager::inst();
  auto equips = data->GetEquips();
  // Customers without equipment take their looks from the NPC table. A missing row is logged and
  // model 1 is used, so he still gets a figure and can go through his states.
  if (equips.empty()) {
    auto* row = ArtisanNPCConfigManager::inst()->GetConfig(record.shopperId);
    if (!row) LogError("给定顾客数据没有装备信息，且npc表没找到该id shopperId : ", record.shopperId);
    CreateFigure(figures->LooksOfModel(row ? row->model : 1), [this] { onCharacterCreated(); });
  } else {
    std::vector<EquipSubType> carried;
    // A negative type means that he carries no weapon. Weapon and shield are gathered here and put
    // into his hands once the figure exists.
    if (int weapon = data->GetInitWeaponEquipType_2(); weapon >= 0) carried.push_back(EquipSubType(weapon));
    if (data->GetInitShieldEquipCfg()) carried.push_back(EquipSubType::shield);
    std::vector<int> dress = SpineUtils::RoleDressToUintList(record.roleDress);
    if (auto* profession = HeroProfessionConfigManager::inst()->GetConfig(record.shopperId))
      dress.push_back(profession->HatColour());
    // Two steps follow each other: first the figure, then what he carries, and only then
    // onCharacterCreated. The list is captured by value because the local one is gone when the
    // callback runs.
    CreateFigure(figures->LooksOfHero(EGender(record.gender), equips, dress),
                 [this, carried] { placeWeapon(carried, [this] { onCharacterCreated(); }); });
  }
  // The figure may not be there yet, which is why onCharacterCreated applies the invisibility to
  // the skeleton again.
  if (IsDesigningShop()) SetVisible(false);
}

void Shopper::onCharacterCreated() {
  if (!isVisible) _character->SetSkeletonAlpha(0);
  SetBubbleClickHandler(Bind(this, [this] { onShopperClick(); }));
  _attacher->TouchBody();
  UpdateSortingOrder();
  // Must come before SetState, which ignores every call while init is false; the other way round
  // he would never enter his first state.
  init = true;
  SetState(isNew ? State::toInDoor : State::queuing);
}

void Shopper::Update() {
  if (!init) return;
  // A way that has become old is searched anew only when his turn has come, not at once.
  if (isWayOld_ && turn_.HasCome()) FindNewWay();
  _machine.OnUpdate();
  SizeWish();
  // Read after the machine has run, since its update may have moved him to another state.
  auto state = GetCurState();
  if (shopperData->data.shopperState != kShopperFinished || state >= State::readyToLeave) return;
  // Time counts only while the record says finished and he has not begun to leave, and SetState
  // puts it back to zero. He then goes by himself after 2 seconds, or after 6 when
  // hidePopupCheckout tells that the deal is done.
  timer += Clock::Delta();
  // What he has bought may still be on its way to him.
  if (timer >= (hidePopupCheckout ? kLongestDelivery : autoCheckLeaveTime)) SetState(State::leave);
}

void Shopper::SetState(State state, const StateInfo* info) {
  if (!init) return;
  timer = 0;
  _machine.SetState(int(state), info);
  // Asks the machine instead of using the argument, in case entering the state has already led on
  // to another. Only a customer who is queuing reacts to a touch.
  _attacher->SetTouchable(GetCurState() == State::queuing);
}

bool Shopper::isInDoor() {
  // The cell he stands on is counted on the whole map, while the size of the shop is in indoor
  // cells, so it is converted before the comparison.
  MapCell cell = MapUtils::MapCellPosToIndoorCellpos(currCellPos);
  return ShopDataProxy::inst()->GetIndoorSize().Contains(cell.x, cell.y);
}

// Who stands at the counter hears of his deal first.
void Shopper::OnDataChange() {
  // Someone who was here before the player and is not marked isAutoLeave is not moved by changes
  // of his record.
  if (!shopperData->isAutoLeave && !isNew) return;
  int wanted = shopperData->data.shopperState;
  // The answer may come when he has just given up waiting for it.
  bool hasGivenUp = isNew && GetCurState() == State::leave;
  // Relies on the order of the states: everything before toCounter is still on the way in or
  // looking around. One who is already walking to the counter or queuing is not sent there twice.
  if (wanted == kShopperAtCounter && (hasGivenUp || GetCurState() < State::toCounter)) {
    // HideHead may have hidden everything above his head when he gave up, so it has to be shown
    // again before he queues.
    if (hasGivenUp) _attacher->SetVisible(isVisible);
    SetState(State::toCounter);
  }
  // A customer in the queue is left out on purpose: the calls that close the deal move him on, and
  // otherwise the timer in Update does.
  if (wanted == kShopperFinished && GetCurState() < State::queuing) SetState(State::readyToLeave);
}

// ---- The deal

void Shopper::Bargaining() {
  if (GetCurState() != State::queuing) return;
  // While this is set, ShowPopupCheckOut shows nothing.
  isBargaining = true;
  PlayRandom(kIndoorRoleActionType::haggle);
}

void Shopper::StopBargaining() {
  // The flag is cleared in any state, but the standing movement starts only in the queue, so that
  // it does not replace the movement of someone who is walking away.
  isBargaining = false;
  if (GetCurState() == State::queuing) PlayRandom(kIndoorRoleActionType::normal_standby);
}

void Shopper::ChangeEquip(int equipId) {
  // He may have given up waiting for it.
  if (GetCurState() == State::leave && _character) return _character->SwitchClothingByEquipId(equipId);
  readyLeaveType = EAIReadyToLeave::success;
  // Lives only until this method returns, so the state has to take the id from it while it is
  // being entered. readyLeaveType is set before for the same reason: the state may read it on
  // entry.
  ReadyToLeaveStateInfo bought(equipId);
  SetState(State::readyToLeave, &bought);
}

void Shopper::SellItem() {
  // The result may come after he has set off; then he simply goes on leaving.
  if (GetCurState() == State::leave) return;
  readyLeaveType = EAIReadyToLeave::success;
  SetState(State::readyToLeave);
}

void Shopper::ByRefuseBehavior() {
  if (GetCurState() == State::leave) return;
  readyLeaveType = EAIReadyToLeave::fail;
  SetState(State::readyToLeave);
}

void Shopper::TakeBackDeal() {
  // Cleared first, because ShowPopupCheckOut does nothing while it is set. It also shortens the
  // wait in Update to 2 seconds again.
  hidePopupCheckout = false;
  ShowPopupCheckOut();
}

void Shopper::CountAtCounter(bool isThere) {
  // Tells of changes only, so repeated calls do no harm: true, true, false sends one addition and
  // one subtraction, and the count stays even.
  if (std::exchange(isCounted_, isThere) == isThere) return;
  isThere ? Tell("ADDROUNDCOUNTERNUM") : Tell("SUBTRACTROUNDCOUNTERNUM");
}

Routine Shopper::Perform(std::string motion) {
  // The name is passed by value because the routine goes on after the caller's string may be gone.
  // Without a figure it ends at once instead of waiting.
  if (!_character) co_return;
  _character->Play(motion, false);
  co_await Seconds(_character->GetAnimTimeByName(motion));
}

Routine Shopper::Perform(kIndoorRoleActionType action) {
  // Male is only a stand-by for the lookup when there is no figure; the routine then ends without
  // playing anything.
  EGender gender = _character ? _character->gender : EGender::Male;
  return Perform(IndoorRoleActionConfigManager::inst()->GetRandomAction(gender, action));
}

void Shopper::onShopperClick() {
  if (!HotfixBridge::inst()->GetShopkeeperCanMoveToCounter()) return ShowRefusal("店主到不了柜台，无法交易");
  const GuideConfigData* step = GuideDataProxy::inst()->CurInfo().Running();
  // While a tutorial step is running, a click counts only if the step is about ShopperUI or is of
  // the type kRefuseTip.
  if (step && step->btn_view != "ShopperUI" && step->guide_type != kRefuseTip) return;
  const OneShopper& record = shopperData->data;
  if (record.shopperState != kShopperAtCounter) return;  // he has been served
  // Has to be saved before the deal opens, as IsFirstVisit depends on whether he has been met.
  if (IsFirstVisit()) SaveManager::inst()->SaveInt(ShopperDataProxy::VisitKey(shopperUid), 1);

  if (D2DragCamera* camera = D2DragCamera::inst())
    camera->LookAt(GetPosition(), kCameraMoveType::shopperDeal, 0, false, false, Ease::kOutSine);
  Trigger(Events::SHOPPER_START_CHECKOUT, shopperUid);
  Tell("CheckGuideTrigger", 3, record.shopperGuideTaskId);
}

// ---- Above his head

bool Shopper::IsFirstVisit() {
  // Only warriors and high-price buyers without a shopperComeType can be on a first visit, and
  // only until they have been met.
  const OneShopper& record = shopperData->data;
  auto type = EShopperType(record.shopperType);
  return (type == EShopperType::Warrior || type == EShopperType::HighPriceBuy) && !record.shopperComeType &&
         !ShopperDataProxy::inst()->HasMet(shopperUid);
}

void Shopper::ShowPopupCheckOut() {
  if (GetCurState() == State::queuing && !isBargaining && !hidePopupCheckout) showPopupCheckout();
}

bool Shopper::showPopupCheckout() {
  // Tries the cases in order: first visit, a piece of equipment, then an item. The result tells
  // whether a wish was asked for.
  const OneShopper& record = shopperData->data;
  if (isTalking()) HidePopup();
  faceToCounter();
  // A first visit shows a sign instead of the wish, with quality and count 0, and returns before
  // the tutorial check below.
  if (IsFirstVisit()) {
    ShowWish("main_atlas", "zhuejiemian_tishitanhao", 0, 0);
    return true;
  }
  if (auto* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfgByEquipId(record.targetEquipId)) {
    auto* piece = EquipConfigManager::inst()->GetEquipQualityConfig(record.targetEquipId);
    ShowWish(drawing->atlas, drawing->icon, piece->quality, record.targetCount);
  } else if (record.targetItemId < 1) {
    LogError("showPopupCheckout cfg not found targetEquipId:", record.targetEquipId,
             "  targetItemId:", record.targetItemId, "    uid:", shopperUid);
    // With neither equipment nor item there is nothing to deal about, so he is sent away and the
    // refusal is announced. An item id that is set but unknown, further below, is only logged and
    // leaves his state as it is.
    SetState(State::leave);
    Trigger(Events::SHOPPER_REFUSE, shopperUid, true);
    return false;
  } else if (auto* item = ItemconfigManager::inst()->GetConfig(record.targetItemId)) {
    ShowWish(item->atlas, item->icon, 0, record.targetCount);
  } else {
    LogError("showPopupCheckout cfg not found targetItemId:", record.targetItemId);
    return false;
  }
  Tell("CheckGuideTrigger", 7, record.shopperGuideTaskId);
  return true;
}

void Shopper::ShowWish(const std::string& atlas, const std::string& icon, int quality, int count) {
  constexpr float kSide = 0.67f;  // of a square in the bubble
  auto type = EShopperType(shopperData->data.shopperType);
  // Those who bring something get one background for the bubble, those who want something get the
  // other.
  bool brings = type == EShopperType::Sell || type == EShopperType::Worker ||
                type == EShopperType::SellCopyItem || type == EShopperType::SellMultiple;
  AtlasAssetHandler* atlases = AtlasAssetHandler::inst();
  atlases->GetAtlasSprite(
      "main_atlas", brings ? "zhuejiemian_qipao1" : "zhuejiemian_qipao2",
      Bind(this, [this](const std::shared_ptr<GSprite>& sprite) { SetSpBgIcon(sprite->sprite()); }));
  // He may want something else by the time it has come.
  int wish = ++wish_;
  // Both sprites are loaded on their own, and the number tells an outdated icon from the current
  // one. If wish 4 is still loading when wish 5 is asked for, the icon of 4 finds wish_ at 5 and
  // is dropped.
  atlases->GetAtlasSprite(
      atlas, icon, Bind(this, [=, this](const std::shared_ptr<GSprite>& sprite) {
        // Even the current icon is dropped if he has left the queue, the deal is done or another
        // deal is open, since a bubble would then appear over something finished.
        if (wish != wish_ || GetCurState() != State::queuing || hidePopupCheckout ||
            ShopperDataProxy::inst()->isDealing)
          return;
        // Quality 0, used for items and first visits, and quality 1 get no coloured outline; it
        // begins with 2.
        bool isFine = quality > 1;
        Color outline =
            isFine ? GUIHelper::GetColorByColorHex(StaticConstants::qualityColor.Of(quality)) : Color();
        ShowSpPop(sprite->sprite(), count, true, isFine, outline, true, kSide);
      }));
}

// Who wants what is not there yet does not call for the player; the next one calls loudest.
void Shopper::SizeWish() {
  constexpr float kPause = 0.5f, kSmall = 0.72f, kSmallest = 0.6f, kFade = 0.3f;
  // The countdown runs only in the queue, as the first condition cuts off the second. The list is
  // searched twice a second at most, not in each frame.
  if (GetCurState() != State::queuing || (untilLook_ -= Clock::Delta()) > 0) return;
  untilLook_ = kPause;
  bool isMissing = shopperData->IsMissing();
  // The next one gets 1, others who can be served 0.72, and those whose goods are missing 0.6.
  // IsNext passes over missing goods, so the first case never hides the last.
  float size = IsNext(*shopperData) ? 1 : isMissing ? kSmallest : kSmall;
  _attacher->ShowMissing(isMissing && !IsFirstVisit());
  // Scales only when the size changes. It starts at 0, so the first look in the queue always sets
  // one.
  if (std::exchange(wishSize_, size) != size)
    Tween::Scale(_attacher->spRoot, size, kFade).Ease(Ease::kOutBack);
}

void Shopper::HidePopupCheckout() {
  // Set before hiding, so that an icon still loading is refused in ShowWish. It also gives Update
  // the longer wait.
  hidePopupCheckout = true;
  HidePopup();
}

void Shopper::SetSpBubbleAlpha(float alpha, float duration) {
  isBubbleAlpha = alpha != 1;
  _attacher->SetSpBubbleAlpha(alpha, duration);
}

void Shopper::HideHead() {
  if (_attacher->isShowTalkPop) return;
  HidePopup([this] {
    // Runs once the bubble has gone and checks again, as a new bubble may have come up or he may
    // have been called back to the counter in the meantime.
    if (!_attacher->headBubbleIsShow && GetCurState() >= State::readyToLeave) _attacher->SetVisible(false);
  });
}

std::vector<std::string> Shopper::GetTalkStrs(TalkConditionType condition) {
  const OneShopper& record = shopperData->data;
  std::string line = LocalText(
      AITalkConfigManager::inst()->GetRandomTalk(record.shopperId, record.shopperLevel, int(condition)));
  std::vector<std::string> parts;
  // A line of the table can hold several parts: "a|b" becomes "a" and "b", which Say passes on
  // together.
  for (std::string_view part : Split(line, '|')) parts.emplace_back(part);
  return parts;
}

void Shopper::Say(TalkConditionType condition) {
  auto parts = GetTalkStrs(condition);
  if (parts.size() > 1) return Talk(parts, {}, {});
  if (!parts.empty()) Talk(parts[0]);
}

bool Shopper::MayTalk() {
  // Asking has a price: while he looks around, every yes counts as one line, so call it once per
  // talk. With a limit of 2 the third talk is refused. A talk in several parts counts once, and -1
  // means no limit.
  if (GetCurState() != State::ramble) return true;
  if (rambleTalkeCountLimit != -1 && rambleTalkeCount >= rambleTalkeCountLimit) return false;
  ++rambleTalkeCount;
  return true;
}

void Shopper::Talk(const std::string& msg, const std::function<void()>& talkComplete) {
  // When the line is refused, talkComplete is not called either, so nothing important may hang on
  // it.
  if (MayTalk()) IndoorRole::Talk(msg, talkComplete);
}

void Shopper::Talk(const std::vector<std::string>& msgs, const std::function<void()>& stepComplete,
                   const std::function<void()>& endComplete) {
  if (MayTalk()) IndoorRole::Talk(msgs, stepComplete, endComplete);
}

}  // namespace game
