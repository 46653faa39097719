/*
 * Shows running buffs as slots on the main screen and as a window with the news of one.
 * GlobalBuffSlots fetches the list from GlobalBuffDataProxy on each refresh or deletion and deals
 * it out to its items. A tap raises an event with the buff's type, by which
 * GlobalBuffDetailUI::SetData finds the buff again. The window then keeps it in _data, and a timer
 * renews the countdown.
 */
#include "client/blessings/GlobalBuffViews.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/ui/DoTweenUtil.h"
#include "engine/reflect/Enumerators.h"
#include "engine/ui/Layout.h"

namespace game {
namespace {

using BuffEvents = GameEventType::GlobalBuffEvent;

void ShowIcon(const Ref<GUIIcon>& icon, const GlobalBuffData& buff) {
  if (buff.config)
    icon->SetSprite(buff.config->type_atlas, buff.config->type_icon);
  else
    icon->clear();
}

}  // namespace

// ---- On the main screen

void GlobalBuffItem::Awake() {
  if (!button) button = GetNode()->GetOrAdd<Button>();
  button->clicked.Add(this, [this] { onClick(); });
}

void GlobalBuffItem::SetData(const std::shared_ptr<GlobalBuffData>& data) {
  if (!data) return Clear();
  _data = data;
  ShowIcon(buffIcon, *data);
  std::string title = data->title_2();
  // Only the part after the plus fits the slot: "Gold+20%" gives "+20%". Without a plus the text
  // is empty.
  auto effect = Split(title, '+');
  effectTx->text = effect.size() > 1 ? Concat("+", effect[1]) : "";
  remainTimeTx->CountTo(data->end.Time());
  GetNode()->SetActive(true);
}

void GlobalBuffItem::Clear() {
  remainTimeTx->Stop();
  GetNode()->SetActive(false);
}

void GlobalBuffItem::onClick() {
  if (_data) Trigger(BuffEvents::GLOBALBUFF_SHOWUI_DETAIL, _data->buffType);
}

void GlobalBuffSlots::Awake() {
  EventController* events = EventController::inst();
  events->AddListener(BuffEvents::GLOBALBUFF_REFRESHUI_BUFFITEM, this, &GlobalBuffSlots::Refresh);
  events->AddListener(BuffEvents::GLOBALBUFF_DELBUFFITEM, this, [this](int) { Refresh(); });
}

void GlobalBuffSlots::Refresh() {
  GlobalBuffDataProxy::Buffs buffs;
  // While this is not open the list stays empty, and the loop below hides every slot.
  if (IsOpen(Par::BlessingsLevel)) buffs = GlobalBuffDataProxy::inst()->GetAllGlobalBuffData();
  // With three buffs and five slots the last two get null. Buffs beyond the last slot are not
  // shown.
  for (size_t i = 0; i < slots.size(); ++i) slots[i]->SetData(i < buffs.size() ? buffs[i] : nullptr);
}

// ---- The news

void GlobalBuffDetailUI::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::all;
  contentPane->okBtn->clicked.Add(this, [this] { hide(); });
}

void GlobalBuffDetailUI::onHide() {
  timerComp.Kill();
  Trigger(GameEventType::ReceiveEvent::GO_ON);
}

void GlobalBuffDetailUI::SetData(GlobalBuffType buffType) {
  // Replaced even by null, so that no later step works with the buff shown before.
  _data = GlobalBuffDataProxy::inst()->GetGlobalBuffData(buffType);
  if (_data) return Show();
  LogError("该buff类型不存在  buffType: ", EnumeratorName(buffType));
  hide();
}

bool GlobalBuffDetailUI::ShowAgain() {
  if (_data) Show();
  return true;
}

void GlobalBuffDetailUI::Show() {
  constexpr const char* kNoNews = "-1";
  constexpr float kCaptionEdges = 84, kButtonHeight = 85;
  GlobalBuffDetailUIComp& pane = *contentPane;
  DateTime date = TimeUtils::getDateTimeBySecs(GameTimer::inst()->serverNow());
  pane.gameDateTimeTx->text = LocalText("{0}月{1}日 救赎日38年", {Grouped(date.month), Grouped(date.day)});
  pane.topLeftTx->text = LocalText(_data->title_0());
  pane.titleTx->text = LocalText(_data->title_1());
  ShowIcon(pane.buffIcon, *_data);
  std::string title = _data->title_2();
  auto effect = Split(title, '+');
  // "Gold+20%" keeps "Gold" plain and sets "+20%" in green at size 48; without a plus there are
  // only dashes.
  pane.effectTx->text =
      effect.size() > 1 ? Concat(effect[0], "<size=48><color=#2f9400>+", effect[1], "</color></size>") : "--";
  pane.desTx->text = LocalText(_data->title_3());
  pane.remainTip->text = LocalText("{0} <size=32>结束还有：</size>", {LocalText(_data->title_1())});
  std::string herald = _data->herald();
  pane.advanceNoticeTx->text =
      LocalText(herald == kNoNews ? "02号堡垒正在筹备神秘活动，堡垒日报将实时报道相关信息。" : herald);
  RebuildLayout(pane.advanceNoticeTf);
  pane.okBtnTx->text = LocalText(_data->con());
  // The button follows its caption: a text 120 wide gives 204 by 85.
  pane.okBtn->GetNode()->GetBox()->SetSize({pane.okBtnTx->PreferredWidth() + kCaptionEdges, kButtonHeight});
  // Show can run again while the window is open; the old timer must end or two would tick.
  timerComp.Kill();
  // Puts the hand in place at once. Otherwise countdownMethod would swing it over from where the
  // buff before had left it.
  pane.clockHand->SetAngles({0, 0, TimeUtils::timeSpanAngle(std::max(1, _data->remainTime()))});
  countdownMethod();
  timerComp = DoTweenUtil::Timer(1, -1, engine::Bind(contentPane, [this] { countdownMethod(); }));
}

void GlobalBuffDetailUI::countdownMethod() {
  if (!_data) return;
  // Never less than 1, so a buff that is over stays at one second until the window is closed.
  int left = std::max(1, _data->remainTime());
  contentPane->remainTimeTx->text = TimeUtils::timeSpan3Str(left);
  Tween::Turn(contentPane->clockHand, TimeUtils::timeSpanAngle(left), 0.5f);
}

void GlobalBuffDetailUI::DelOneBuff(int buffUid) {
  if (_data && _data->buffuId == buffUid) hide();
}

}  // namespace game
