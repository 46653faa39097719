// What the player has, as the top bar counts it, and the rewards that fly there.
#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/menu/TopPlayerInfoView.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/PrizesToCome.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/Rewards.h"
#include "client/ui/Sounds.h"

namespace game {

using Items = GameEventType::ItemChangeEvent;

static constexpr int kRewardEffect = 3002;

static const PlayerData* Player() { return UserDataProxy::inst()->playerData.get(); }

// ---- Values

int64_t TopPlayerInfoView::Source(int itemType) {
  // What PrizesToCome still holds is taken off, so with 500 gold stored and 80 to come the bar
  // reads 420. The two counters read from elsewhere have no such deduction. A player must be
  // loaded before the call, whatever the counter.
  const PlayerData& player = *Player();
  switch (itemType) {
    case kGold:
      return player.gold - PrizesToCome::Of(StaticConstants::glodID);
    case kGem:
      return player.gem - PrizesToCome::Of(StaticConstants::gemID);
    case kEnergy:
      return player.energy - PrizesToCome::Of(StaticConstants::energyID);
    case kSelfUnionCoin:
      return player.unionCoin - PrizesToCome::Of(StaticConstants::unionCoinID);
    case kUnionCoin:
      return UserDataProxy::inst()->Union_uCoin();
    case kWorkerGameCoin:
      return HotfixBridge::inst()->GetActivity_WorkerGameCoinCount();
    default:
      return getCurVal(itemType);
  }
}

Text* TopPlayerInfoView::TextOf(int itemType) {
  TopPlayerinfoPanel& pane = *contentPane;
  // The type is the index, so the order must follow the values of the counter constants. Entry 0
  // is empty because counters start at 1.
  Text* texts[] = {nullptr,
                   pane.glodText,
                   pane.gemText,
                   pane.energyText,
                   pane.selfUnionTokenTx,
                   pane.unionCoinTx,
                   pane.activity_workerGame_coinTx};
  return itemType > 0 && itemType < kCounters ? texts[itemType] : nullptr;
}

int64_t TopPlayerInfoView::getCurVal(int itemType) {
  return itemType > 0 && itemType < kCounters ? shown_[itemType] : 0;
}

void TopPlayerInfoView::setCurVal(int itemType, int64_t curVal) {
  if (itemType > 0 && itemType < kCounters) shown_[itemType] = curVal;
}

void TopPlayerInfoView::clearTween(int itemType) {
  if (itemType > 0 && itemType < kCounters) counting_[itemType].Kill();
}

void TopPlayerInfoView::resetTween(int itemType, const Tween& tween) {
  if (itemType > 0 && itemType < kCounters) counting_[itemType] = tween;
}

// Keeps the stored number and its text together. A running count calls this at its steps, so
// shown_ holds the number on screen at that moment, and an interrupted count can go on from there.
void TopPlayerInfoView::Write(int itemType, int64_t value) {
  setCurVal(itemType, value);
  if (Text* text = TextOf(itemType))
    text->text = itemType == kEnergy ? Concat(value, "/", Player()->energyLimit)
                                     : AbbreviationUtility::AbbreviateNumber(double(value), 2);
}

// Gives 0 without a limit instead of dividing by it. The share isn't capped: 120 energy with a
// limit of 100 gives 1.2.
static float EnergyShare(int64_t energy) {
  return Player()->energyLimit > 0 ? float(energy) / float(Player()->energyLimit) : 0;
}

void TopPlayerInfoView::ShowNow(int itemType) {
  // TextOf comes first because it also rejects types out of range, before the type is used as an
  // index.
  if (!TextOf(itemType) || flying_[size_t(itemType)]) return;  // it counts when they land
  clearTween(itemType);
  Write(itemType, Source(itemType));
}

void TopPlayerInfoView::UpdateUnionTokens() {
  for (int itemType : {kSelfUnionCoin, kUnionCoin}) {
    ShowNow(itemType);
    // Replaces the abbreviated text from ShowNow by the grouped number. If ShowNow held back
    // because of a flight, this writes the old value again.
    TextOf(itemType)->text = Grouped(getCurVal(itemType));
  }
}

void TopPlayerInfoView::UpdateActivity_workerGameCoin() {
  ShowNow(kWorkerGameCoin);
  TextOf(kWorkerGameCoin)->text = Grouped(getCurVal(kWorkerGameCoin));
}

void TopPlayerInfoView::updateGAndG() {
  if (!Player()) return;
  ShowNow(kGold);
  ShowNow(kGem);
  // Tickets have no counter type, so their text is set directly, without counting or waiting for a
  // flight.
  contentPane->lotteryItemText->text =
      Grouped(ItemBagProxy::inst()->resItemCount(kWheelTicket) - PrizesToCome::Of(kWheelTicket));
  contentPane->luxuryText->text = ToText(Player()->prosperity);
}

void TopPlayerInfoView::ShowPortrait() {
  const PlayerData* player = Player();
  if (player)
    contentPane->portrait->ShowPerson(
        player->gender == uint32_t(EGender::Female) ? EGender::Female : EGender::Male, player->userDress);
}

void TopPlayerInfoView::updateResUI() {
  const PlayerData* player = Player();
  if (!player) return;
  TopPlayerinfoPanel& pane = *contentPane;
  // Runs once per showing, as onInit and onHide clear the flag. Later calls refresh just the
  // level, the VIP marks and the experience bar, and so don't cut off a count that is under way.
  if (!std::exchange(isFilled_, true)) {
    updateGAndG();
    UpdateUnionTokens();
    ShowNow(kEnergy);
    UpdateActivity_workerGameCoin();
    ShowPortrait();
    Tween::Kill(pane.energySlider);
    Tween::Value(pane.energySlider, pane.energySlider->Value(), EnergyShare(Source(kEnergy)), 0.35f,
                 [slider = pane.energySlider.Get()](float value) { slider->SetValue(value); });
  }
  pane.playerLv->text = ToText(player->level);
  pane.huangguanImg->SetActive(player->isVip());
  pane.vipLvBg->SetActive(player->isVip());
  // A small part is always filled, so that the bar is seen as one.
  pane.lvbar->SetValue(player->MaxExp > 0 ? std::max(0.05f, float(player->CurrExp) / float(player->MaxExp))
                                          : 1);
}

// Counts from the number on screen, not from the old amount passed in, which is ignored. A change
// that comes during a count therefore takes over without a jump. Rising takes 0.8 seconds, falling
// 0.4.
void TopPlayerInfoView::updateItemNum(int64_t, int64_t newVal, int itemType) {
  if (!TextOf(itemType) || !Player()) return;
  int64_t now = getCurVal(itemType);
  float seconds = now < newVal ? 0.8f : 0.4f;
  if (itemType == kEnergy) {
    Slider* slider = contentPane->energySlider;
    Tween::Kill(slider);
    Tween::Value(slider, slider->Value(), EnergyShare(newVal), seconds,
                 [slider](float value) { slider->SetValue(value); });
  }
  // Must come before the test for equality: a count still running would otherwise write past the
  // value set here.
  clearTween(itemType);
  if (now == newVal) return Write(itemType, newVal);
  if (itemType == kGold && now < newVal) PlaySound(kCoinsSound);
  resetTween(itemType, Tween::Count(TextOf(itemType), now, newVal, seconds,
                                    [this, itemType](int64_t value) { Write(itemType, value); }));
}

// Energy that was spent while the bar did not look goes before more is added.
void TopPlayerInfoView::checkEnergyAnimNormal(int64_t newVal) {
  // Shown 50 with 30 left, the bar drops to 28 at once and the count that follows runs up to 30. A
  // gap below 6 is left alone, and the result never goes under 0.
  if (getCurVal(kEnergy) - newVal < 6) return;
  int64_t value = std::max<int64_t>(0, newVal - 2);
  Tween::Kill(contentPane->energySlider);
  clearTween(kEnergy);
  contentPane->energySlider->SetValue(EnergyShare(value));
  Write(kEnergy, value);
}

void TopPlayerInfoView::updateEnergyLimitNum() {
  if (!isShowing || !Player()) return;
  // The amount stays the same, but its text contains the limit and has to be written again.
  Write(kEnergy, getCurVal(kEnergy));
  Slider* slider = contentPane->energySlider;
  Tween::Value(slider, slider->Value(), EnergyShare(getCurVal(kEnergy)), 0.2f,
               [slider](float value) { slider->SetValue(value); });
}

void TopPlayerInfoView::showExpChange(int64_t changeExp) {
  if (changeExp < 1) return;
  Text* text = contentPane->addExpText;
  Node* node = text->GetNode();
  // A gain still on display is replaced, not added to. The text drops into place while it grows
  // for 0.3 seconds, rests for 2, shrinks in 0.1 and is then cleared.
  Tween::Kill(node);
  text->text = LocalText("+{0}EXP", {Grouped(changeExp)});
  Tween::MoveBox(node, {kKeep, -12}, 0.5f).From(Vec2{kKeep, -200});
  Tween::Scale(node, 1, 0.3f).From(0.0).OnEnd(text, [=] {
    Tween::Scale(node, 0, 0.1f).Delay(2).Ease(Ease::kInQuad).OnEnd(text, [text] { text->text.clear(); });
  });
}

// ---- Flights

void TopPlayerInfoView::Pulse(Node* icon) {
  // Killing the last pulse and starting from scale 1 keeps quick landings from adding up to an
  // ever larger icon.
  Tween::Kill(icon);
  Tween::Scale(icon, 1.2f, 0.12f).From(1.0).Loops(2, true);
}

// Sends count copies of the picture to the target. The callback first goes with the first copy
// alone, or runs at once if the target is hidden. With a count below 1 it would never run, and the
// counter that Lands has blocked would stay blocked, so callers that pass one make sure of at
// least 1.
void TopPlayerInfoView::Fly(int itemId, Node* picture, Node* target, int64_t count,
                            void (TopPlayerInfoView::*pulse)(), const std::function<void()>& first) {
  constexpr float kCloseTogether = 70;
  Node* sky = FGUI::inst()->vfxPlanel;
  auto start = FlightStartOf(itemId);
  // Await may bring the bar in, so whether the target is active can be tested only after it.
  Await();
  if (!target->IsActive()) {  // such as energy while he furnishes
    if (first) first();
    return;
  }
  for (int64_t i = 0; i < count; ++i) {
    Node* icon = picture->Copy(sky);
    auto* flight = icon->GetOrAdd<fly>();
    if (start) {
      flight->SetStart(start);
      flight->range = kCloseTogether;
    }
    flight->tt = target;
    flight->SetCallback(engine::Bind(contentPane, [this, pulse, first = i == 0 ? first : nullptr] {
      if (pulse) (this->*pulse)();
      if (first) first();
    }));
    icon->SetActive(true);
  }
  // Without a known start the effect plays an eighth of the height off the middle, which is -200
  // for a height of 1600.
  Vec2 middle{0, -0.125f * sky->GetBox()->Size().y};
  FGUI::inst()->ShowEffect(kRewardEffect, sky->ToWorld().Point(Vec3(start ? start() : middle)));
}

// When the first one lands, more may have come or gone: the bar counts to what the player has then.
std::function<void()> TopPlayerInfoView::Lands(std::string_view event, int itemType, int64_t oldNum) {
  // Raised when the flight is prepared, not when it lands, so that ShowNow leaves the counter
  // alone from now on. It is a number, not a flag, because flights of one kind can overlap. It
  // goes down before the event is sent, so that listeners no longer find this flight in it.
  ++flying_[size_t(itemType)];
  return [=, this] {
    --flying_[size_t(itemType)];
    Trigger(event, oldNum, Source(itemType));
  };
}

void TopPlayerInfoView::AddFlyEnergy(int64_t changeNum, int64_t oldNum, int64_t) {
  if (changeNum < 1) return;
  // At most 35 icons fly, even for 100 energy; the number still counts the full amount. On
  // landing, checkEnergyAnimNormal lowers the bar first, since the event sent by land starts the
  // count from what is shown.
  Fly(StaticConstants::energyID, contentPane->flyEnergyTF, contentPane->energyTargetTf,
      std::min<int64_t>(changeNum, 35), &TopPlayerInfoView::energyIconBreatheAnim,
      [=, this, land = Lands(Items::ENERGYNUM_ADD, kEnergy, oldNum)] {
        checkEnergyAnimNormal(Source(kEnergy));
        land();
      });
}

void TopPlayerInfoView::AddFlyGold(int64_t changeNum, int64_t oldNum, int64_t) {
  // One coin for every 10 gold, from 1 to 35: 5 gold sends 1, 250 sends 25 and 1000 sends 35.
  Fly(StaticConstants::glodID, contentPane->flyGoldTF, contentPane->goldTargetTf,
      std::clamp<int64_t>(changeNum / 10, 1, 35), &TopPlayerInfoView::goldIconBreatheAnim,
      Lands(Items::GOLDNUM_ADD, kGold, oldNum));
}

// No landing callback is passed, so gems in flight don't hold their counter back, and the icon
// doesn't pulse.
void TopPlayerInfoView::AddFlyGem(int64_t changeNum) {
  Fly(StaticConstants::gemID, contentPane->flyGemTF, contentPane->gemTargetTf,
      std::min<int64_t>(changeNum, 15), nullptr, {});
}

void TopPlayerInfoView::AddFlyUnionCoin(int64_t changeNum, int64_t oldNum, int64_t) {
  if (changeNum < 1) return;
  Fly(StaticConstants::unionCoinID, contentPane->flyUnionCoinTF, contentPane->unionCoinTargetTf,
      std::min<int64_t>(changeNum, 35), &TopPlayerInfoView::unionCoinBreathAnim,
      Lands(Items::SELF_UNIONCOIN, kSelfUnionCoin, oldNum));
}

void TopPlayerInfoView::AddFlyActivityWorkerGameCoin(int64_t changeNum, int64_t oldNum, int64_t) {
  if (changeNum < 1) return;
  Fly(0, contentPane->flyActivity_workerGameCoinTf, contentPane->activity_workerGameCoinTf,
      std::min<int64_t>(changeNum, 35), &TopPlayerInfoView::activityWorkerGameBreathAnim,
      Lands(Items::ACTIVITY_WORKERGAME_COIN, kWorkerGameCoin, oldNum));
}

}  // namespace game
