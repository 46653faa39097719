/*
 * Fills the prize wheel's windows: the prizes just won, the record of wins and a small popup of
 * rewards. The reward window is filled with one prize or with many, and its closing leads to
 * buttonClickHandler, where isTaken_ lets the work happen once. The record window turns a tab into
 * a lotteryType, reads that list from LotteryDataProxy and lets the scroller draw rows from the
 * copy it keeps.
 */
#include "client/prizes/LotteryRewardViews.h"

#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Logger.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Rewards.h"
#include "client/ui/Sounds.h"

namespace game {

static constexpr int kVeryRareSound = 106;

// ---- LotteryRewardItem

void LotteryRewardItem::Awake() {
  selfBtn->clicked.Add(
      this, [this] { Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO, data, selfBtn->GetNode()); });
}

// Cells are used again, so the effects are switched on or off each time, and the node is shown at
// the end in case clearData hid it.
void LotteryRewardItem::setData(const CommonRewardData& shown) {
  data = shown;
  Logger::Debug("转盘获得的奖励id是", data.rewardId);
  // An id of -1 stands for no prize: the cell is hidden and the rest is skipped.
  if (data.rewardId == -1) return clearData();
  RewardLooks looks = LooksOf(data);
  nameText->text = ItemName(data);
  icon->SetSprite(looks.atlas, looks.icon, looks.outline);
  bool isRare = data.rarity == JackpotData::kRare, isVeryRare = data.rarity == JackpotData::kVeryRare;
  rareEffect->SetActive(isRare);
  srareEffect->SetActive(isVeryRare);
  qualityIcon->GetNode()->SetActive(isRare || isVeryRare);
  if (isVeryRare) PlaySound(kVeryRareSound);
  if (isRare || isVeryRare) {
    // The bool serves as index: 0 for rare, 1 for very rare.
    qualityIcon->SetSprite("lottery_atlas", StaticConstants::GetLotteryQualityBgIcon[isVeryRare]);
    qualityText->text = LocalText(isVeryRare ? "超稀有" : "稀有");
  }
  nameText->color = GUIHelper::GetColorByColorHex(isVeryRare ? "#ffd40d" : isRare ? "#f10dff" : "#ffffff");
  // Rarity counts from 1 and the icons from 0: rarity 3 takes icon 2, and a 0 is held at icon 0.
  bgIcon->SetSprite(StaticConstants::commonAtlas,
                    StaticConstants::GetLotteryBgIcon[std::max(0, data.rarity - 1)]);
  numText->text = Grouped(data.count);
  GetNode()->SetActive(true);
}

// ---- LotteryGetRewardView

void LotteryGetRewardView::onInit() {
  // If hiding has already run onHide, the call of buttonClickHandler after it returns at once.
  auto take = [this] {
    hide();
    buttonClickHandler();
  };
  contentPane->confirmBtn->clicked.Add(this, take);
  contentPane->singleConfirmBtn->clicked.Add(this, take);
}

void LotteryGetRewardView::setSingleRewardInfo(const CommonRewardData& data) {
  LotteryGetRewardComp& pane = *contentPane;
  pane.allObj->SetActive(false);
  pane.singleObj->SetActive(true);
  pane.effectTrans->SetActive(true);
  constexpr float kSeconds = 20, kFourTurns = -1440;
  // A spin left from an earlier prize is ended first, or two would turn the same node.
  Tween::Kill(pane.effectTrans);
  // Four whole turns end at the angle where they began, so the endless loop shows no jump. 1440
  // degrees in 20 s make one turn in 5 s.
  Tween::Spin(pane.effectTrans, kFourTurns, kSeconds).From(0.0).Ease(Ease::kLinear).Loops(-1);
  RewardLooks looks = LooksOf(data);
  if (looks.name.empty()) return;
  bool isEquip = data.itemType == CommonRewardData::kEquip;
  pane.singleIcon->GetNode()->GetBox()->SetSize(isEquip ? Vec2{512, 512} : Vec2{256, 256});
  if (const auto* drawing = DrawingBehind(data))
    pane.singleIcon->SetSpriteURL(drawing->big_icon, looks.outline, true);
  else
    pane.singleIcon->SetSprite(looks.atlas, looks.icon);
  pane.singleDescText->text = LocalText("{0} x{1}", {looks.name, Grouped(data.count)});
  if (GameSettingManager::inst()->needShowUIAnim()) pane.singleAnim->CrossFade("show", 0);
  if (data.rarity == JackpotData::kVeryRare) PlaySound(kVeryRareSound);
}

void LotteryGetRewardView::setRewardInfo(const std::vector<CommonRewardData>& rewardsList) {
  LotteryGetRewardComp& pane = *contentPane;
  pane.allObj->SetActive(true);
  pane.singleObj->SetActive(false);
  pane.effectTrans->SetActive(false);
  // Cells past the end of the list are hidden: with 10 cells and 3 prizes, cells 3 to 9 go.
  for (size_t i = 0; i < pane.allItems.size(); ++i) {
    if (i >= rewardsList.size()) {
      pane.allItems[i]->clearData();
      continue;
    }
    pane.allItems[i]->setData(rewardsList[i]);
    // The number passed grows with the cell: 0.2 for the first, 0.92 for the tenth.
    DoTweenUtil::PopIn(pane.allItems[i]->GetNode(), 0.2f + 0.08f * float(i));
  }
}

// The wheel goes on from here.
void LotteryGetRewardView::buttonClickHandler() {
  // The flag is set while it is tested, so a call that comes back in through the events below
  // stops here. onShown clears it for the next prizes.
  if (std::exchange(isTaken_, true)) return;
  // allObj is off for a single prize, which therefore does not fly. Hidden cells hold no prize and
  // are passed over.
  if (contentPane->allObj->ActiveSelf())
    for (auto& cell : contentPane->allItems)
      if (cell->GetNode()->ActiveSelf()) FlyFrom(cell->icon->GetNode(), cell->data.rewardId);
  // Read once before the event, so the listeners and Tell get the same answer even if a listener
  // changes tempList.
  bool isStageDone = !LotteryDataProxy::inst()->tempList.empty();
  Trigger(GameEventType::LotteryEvent::LOTTERY_GETREWARDCOMPLETE, isStageDone);
  Tell("WelfareLottery_refreshCumulativeData", isStageDone);
}

// However it was closed.
void LotteryGetRewardView::onHide() {
  // The spin loops without end, so it has to be stopped here.
  Tween::Kill(contentPane->effectTrans);
  buttonClickHandler();
  Trigger(GameEventType::UI_TopRes_Update);
}

// ---- ExhibitionItemUI

void ExhibitionItemUI::setData(const Recording& record, bool isWorld) {
  // As people call themselves: neither translated nor read for tags.
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  nameText->tags = false;
  // In the world list a win under another name keeps that name. The player's own wins, and the
  // whole of his own list, go through playerName().
  nameText->text = isWorld && record.name != player._playeruname ? record.name : player.playerName();
  const itemConfig* row = ItemconfigManager::inst()->GetConfig(record.recordingContent);
  if (!row) return LogError("转盘的记录itemId在表里不匹配");
  RewardLooks looks = LooksOf({row->id, record.count, 1, row->type});
  icon->SetSprite(looks.atlas, looks.icon);
  contentText->text = LocalText("{0} * {1}", {LocalText(row->name), Grouped(record.count)});
}

// ---- LotteryRecordView

void LotteryRecordView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  rows_ = SimpleScroller<ExhibitionItemUI>(contentPane->scrollView, 1, 8);
  // Rows are drawn by index from curRecordingList, so that list must be replaced before the
  // scroller gets its new count.
  rows_.setItemRenderer([this](int index, ExhibitionItemUI* row) {
    row->onUpdateItem(index);
    row->setData(curRecordingList[size_t(index)], lotteryType == kLotteryType::World);
  });
  contentPane->group->chosen.Add(this, [this](int index) { ChangeWorldOrMyself(index); });
}

void LotteryRecordView::onShown() {
  // max means that no tab was chosen yet and gives tab 0; later openings return to the last one.
  int tab = lotteryType == kLotteryType::max ? 0 : int(lotteryType);
  contentPane->group->Select(tab, true);
  ChangeWorldOrMyself(tab);
}

void LotteryRecordView::ChangeWorldOrMyself(int index) {
  PlaySound(kTabSound);
  // The tab's place is the enum's value, so the order of the toggles must follow kLotteryType.
  lotteryType = kLotteryType(index);
  SetExhibitionData();
}

void LotteryRecordView::SetExhibitionData() {
  curRecordingList = LotteryDataProxy::inst()->GetRecordingByType(lotteryType);
  contentPane->emptyText->GetNode()->SetActive(curRecordingList.empty());
  contentPane->emptyText->text =
      LocalText(lotteryType == kLotteryType::World ? "还没有人中奖" : "您还没有中过奖");
  rows_.setCount(int(curRecordingList.size()));
  rows_.setItemByIndex(int(curRecordingList.size()) - 1);  // the latest
}

// ---- LotteryPopupUI

void PopupAwardItemUI::setData(const ShowPopupData& data) {
  if (!data.itemConfig) return;
  icon->SetSprite(data.itemConfig->atlas, data.itemConfig->icon);
  numText->text = ToText(data.itemNum);
}

void LotteryPopupUI::Start() {
  // The handler is looked up at the tap, so it may be set or changed after Start, or be absent.
  close_btn->clicked.Add(this, [this] {
    if (clickHandler) clickHandler();
  });
}

void LotteryPopupUI::InitData(kLotteryPopupType type, const std::vector<ShowPopupData>& config) {
  // The order follows kLotteryPopupType: Lottery is 2 and takes the third title.
  static constexpr Values kTitles{"累计奖励", "奖池奖励", "恭喜你抽到了", "获得累计奖励"};
  GetNode()->SetActive(true);
  titleText->text = LocalText(kTitles[int(type)]);
  for (size_t i = 0; i < allIcons.size(); ++i) {
    // Icons without a reward are hidden; rewards beyond the last icon are not shown.
    allIcons[i]->GetNode()->SetActive(i < config.size());
    if (i < config.size()) allIcons[i]->setData(config[i]);
  }
}

}  // namespace game
