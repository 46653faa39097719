/*
 * Draws the small parts of the wheel's screen: the sectors, the pointer, the chest of the current
 * stage, and a row of tabs for scripts. Sectors and chest keep a copy of what InitData gives them
 * and pass the reward on to a tip when tapped. Sectors and pointer read the turn of the disc frame
 * by frame, so the code that spins it need not tell them.
 */
#include "client/prizes/LotteryWidgets.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/ui/Sounds.h"
#include "engine/animation/Tween.h"
#include "engine/base/Clock.h"

namespace game {

static constexpr const char* kAtlas = "lottery_atlas";

// Rare prizes lie on their colour, the others on two in turn.
static Color BackOf(const LotteryData& prize) {
  static constexpr Color kRare{0.9f, 0.76f, 1}, kVeryRare{1, 0.84f, 0.38f}, kOdd{1, 0.88f, 0.76f};
  if (prize.rarity == JackpotData::kCommon) return prize.index % 2 ? kOdd : Color();
  return prize.rarity == JackpotData::kVeryRare ? kVeryRare : kRare;
}

// ---- AwardItemUI

void AwardItemUI::Awake() {
  selfBtn->clicked.Add(
      this, [this] { Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO, commonData, icon->GetNode()); });
}

// The prize stays upright, however the disc turns.
void AwardItemUI::LateUpdate() {
  // The world direction of the node's own x axis gives its whole turn, and the button is turned
  // back by as much: at 30 degrees it gets -30.
  Vec3 side = GetNode()->ToWorld().ax;
  selfBtn->GetNode()->SetAngles({0, 0, -Degrees(std::atan2(side.y, side.x))});
}

void AwardItemUI::InitData(const LotteryData& shown) {
  data = shown;
  commonData = {data.itemId, data.itemNum, data.rarity, data.type};
  // Without a config the data is stored, but the look stays as it was.
  if (!data.itemConfig) return;
  GetNode()->SetActive(true);
  // Puts out what SetHighLight lit; the state icon gets its usual sprite back below.
  highObj->SetActive(false);
  RewardLooks looks = LooksOf(commonData);
  icon->SetSprite(looks.atlas, looks.icon);
  numText->text = LocalText("x{0}", {AbbreviationUtility::AbbreviateNumber(double(data.itemNum), 2)});
  bgIcon->GetNode()->SetActive(data.rarity != JackpotData::kCommon);
  if (data.rarity == JackpotData::kVeryRare || data.rarity == JackpotData::kRare) {
    qualityText->text = LocalText(data.rarity == JackpotData::kVeryRare ? "超稀有" : "稀有");
    bgIcon->SetSprite(kAtlas, data.rarity == JackpotData::kVeryRare ? "zhuanpan_chuanqi" : "zhuanpan_xiyou");
  }
  bool isWon = data.prizeState == 1;
  icon->iconImage()->color = isWon ? Color{0.5f, 0.5f, 0.5f} : Color();
  stateIcon->SetSprite(kAtlas, isWon ? "zhuanpan_wupindihui" : "zhuanpan_wupindi");
  stateIcon->iconImage()->color = isWon ? Color() : BackOf(data);
  gouObj->SetActive(isWon);
  grayObj->SetActive(isWon);
}

void AwardItemUI::SetHighLight(const std::function<void()>& callback) {
  constexpr float kSeconds = 0.5f;
  highObj->SetActive(true);
  stateIcon->SetSprite(kAtlas, "zhuanpan_wupindiliang");
  stateIcon->iconImage()->color = {};
  // Calling an empty function would throw, so no timer is started for one.
  if (callback) GameTimer::inst()->AddTimer(this, kSeconds, 1, callback);
}

// ---- LotteryPointer

void LotteryPointer::Update() {
  constexpr float kSector = 30, kSways = 15;  // degrees, and as many a second that are no turn
  constexpr double kBetween = 0.07;
  float angle = disc->Angles().z, before = std::exchange(angle_, angle), way = angle - before;
  // Edges lie at multiples of 30 degrees: from -29 to -31 the floor goes from -1 to -2, and an
  // edge has passed.
  bool isPassed = std::floor(angle / kSector) != std::floor(before / kSector);
  // The idle sway, 30 degrees in 6.5 seconds, is too slow to tick. The pause between ticks holds
  // them to about 14 a second, while the first spin passes 24 sectors a second on average.
  if (!isPassed || std::abs(way) < kSways * Clock::Delta() || Clock::Now() - tickedAt_ < kBetween) return;
  tickedAt_ = Clock::Now();
  PlaySound(kTurnSound);
  Tween::Kill(GetNode());
  // The pointer is thrown to the side that the disc's direction gives and springs back to 0.
  Tween::Turn(GetNode(), 0, 0.25f).From(way < 0 ? -16.0 : 16.0).Ease(Ease::kOutBack);
}

// ---- CumulativeItemUI

void CumulativeItemUI::Awake() {
  clickBtn->clicked.Add(this, [this] {
    std::vector<CommonRewardData> rewards;
    auto add = [&](int id, int num, int type) {
      // An id of 0 or less is an empty slot and is left out of the tip.
      if (id > 0) rewards.emplace_back(id, num, 1, type);
    };
    add(_data.reward_item_id1, _data.reward_item_num1, _data.reward_type1);
    add(_data.reward_item_id2, _data.reward_item_num2, _data.reward_type2);
    add(_data.reward_item_id3, _data.reward_item_num3, _data.reward_type3);
    Trigger(GameEventType::CommonEvent::COMMONMORETIPS_SETINFO, rewards, clickBtn->GetNode());
  });
}

void CumulativeItemUI::InitData(const CumulativeRewardData& stage) {
  constexpr int kGreatStage = 3;
  // RefreshCumulativeData reads the former stage through Data(), so it has to do that before
  // calling this.
  _data = stage;
  icon->SetSprite(kAtlas, stage.sequence == kGreatStage ? "renwu_baoxiang3" : "renwu_baoxiang2");
}

// ---- ToggleGroupLottery

void ToggleGroupLottery::SetToggleEvent() {
  if (togglesBtn().empty()) return;
  togglesBtn()[0]->SetOn(false, true);  // it tells only when it was off
  togglesBtn()[0]->SetOn(true);
}

void ToggleGroupLottery::OnEnable() {
  ToggleGroupEX::OnEnable();
  if (!NotNeedEnable) SetToggleEvent();
}

}  // namespace game
