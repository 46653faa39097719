/*
 * Runs the hall's main window. onInit ties the buttons to requests and the stores' notices to
 * small refresh methods; onShown calls all of these once, so that later notices need to renew just
 * their own part. Opening other windows is left to whoever hears the messages sent here. Two
 * overlays lie on top: a coin tip, where OpenTip shows at most one, and the detail of a running
 * skill, where ShowBuffDetailInfo starts a countdown that HideBuffDetail stops. isCovered_ carries
 * the shifted state over to the next onShown.
 */
#include "client/union/UnionMainView.h"

#include "client/config/PeopleNames.h"
#include "client/config/WorldPar.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/steps/UnionTaskFace.h"
#include "client/stores/CityDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Limits.h"
#include "client/ui/MiddleIn.h"
#include "client/ui/Panels.h"

namespace game {

using Events = GameEventType::UnionEvent;

void UnionMainUI::onInit() {
  isShowResPanel = true;
  UnionMainUIComp& pane = *contentPane;
  pane.cityBtn->clicked.Add(this, [] {
    HotfixBridge::inst()->ChangeState(StateTransition{kGameState::Town, true});
  });
  pane.findBtn->clicked.Add(this, [] {
    // The president's hall keeps the lists of all unions.
    auto hall = CityDataProxy::inst()->GetBuildingData(CityBuildingId::Union);
    // A hall that is in the city data with a state of zero refuses with its name; with no entry at
    // all the search window is asked for directly.
    if (hall && !hall->state) return ShowRefusal("建筑物 {0} 尚未解锁", {LocalText(hall->config->name)});
    Trigger(Events::SHOWUI_UNIONFINDTOOL);
  });
  pane.aidBtn->clicked.Add(this, [] { Tell("ShowUI_UnionAidUIView"); });
  pane.taskBtn->clicked.Add(this, [] {
    if (HasLevel(Par::UnionTasksLevel)) Tell("ShowUI_UnionTaskUIView");
  });
  pane.detailBtn->clicked.Add(this, [] { Trigger(Events::SHOWUI_UNIONINFO); });
  pane.wealBtn->clicked.Add(this, [] { Tell("ShowUI_UnionWealUIView"); });
  pane.noticeBtn->clicked.Add(this, [] { Tell("ShowUI_UnionNotice"); });

  pane.selfUnionTokenBtn->clicked.Add(this, [this] { OpenTip(contentPane->selfUnionCoinTipObj); });
  pane.unionCoinBtn->clicked.Add(this, [this] { OpenTip(contentPane->unionCoinTipObj); });
  pane.tipMaskBtn->clicked.Add(this, [this] { OpenTip(nullptr); });
  pane.spendBtn->clicked.Add(this, [this] {
    OpenTip(nullptr);
    SpendUnionCoins();
  });
  pane.studyBtn->clicked.Add(this, [this] {
    OpenTip(nullptr);
    Tell("ShowUI_UnionWealUIView");
  });
  pane.unionBuffDetailBgBtn->clicked.Add(this, [this] { HideBuffDetail(); });

  // These are registered here and not in onShown, so that showing the window again adds no second
  // listener.
  User().onUnionDetail.Add(&pane, [this] { SetUnoinDetailInfo(); });
  User().onChange.Add(&pane, [this](const Response_User_DataChange&) { UpdateTokensMess(); });
  // The two numbers that come with the event are not used: UpdateTokensMess reads both totals
  // afresh from the store.
  EventController::inst()->AddListener(GameEventType::ItemChangeEvent::UNION_UNIONCOIN, &pane,
                                       [this](int64_t, int64_t) { UpdateTokensMess(); });
  EventController::inst()->AddListener(GameEventType::TaskEvent::TASK_REFRESHUNIONTASKMESS, &pane,
                                       [this] { RefreshTaskRedPoint(); });
  User().onUnionSkills.Add(&pane, [this] { UpdateUnoinBuffInfo(); });
}

void UnionMainUI::onShown() {
  // After a shiftOut with no shiftIn or onHide since, the panels are placed as shifted out, so
  // they don't appear under the window that covers this one.
  PlacePanels(*contentPane, !isCovered_);
  // Closes a tip that was left open when the window was last hidden, and its mask with it.
  OpenTip(nullptr);
  SetUnoinDetailInfo();
  UpdateTokensMess();
  UpdateUnoinBuffInfo();
  RefreshAidRedPointMess();
  RefreshTaskRedPoint();
  setButtonFlag();
}

void UnionMainUI::setButtonFlag() {
  // Both buttons ask for the same window, so one switch governs both. They show at 1; at 0 or 2
  // they are hidden.
  for (auto& button : {contentPane->wealBtn, contentPane->studyBtn})
    button->GetNode()->SetActive(int(WorldPar(Par::HasUnionWelfare)) == 1);
}

// Without this the next onShown would still take the window for covered and place its panels
// outside.
void UnionMainUI::onHide() { isCovered_ = false; }

void UnionMainUI::shiftOut() {
  isCovered_ = true;
  MovePanelsOut(*contentPane);
}

void UnionMainUI::shiftIn() {
  isCovered_ = false;
  MovePanelsIn(*contentPane);
  // Coming back doesn't run onShown or its refreshes here, so listeners get the window's id to do
  // their own part.
  Tell("View_OnShow", viewID());
}

// ---- The union

void UnionMainUI::SetUnoinDetailInfo() {
  UnionMainUIComp& pane = *contentPane;
  const UnionDetailInfo& mine = User().unionDetailInfo;
  // With 12 members and room for 30 the coloured part reads 12/30. The label is trimmed because
  // one space is added after it.
  auto counted = [](const char* what, const std::string& number) {
    return Concat(Trim(LocalText(what)), " <color=#ffc000>", number, "</color>");
  };
  pane.unionLvTx->text = ToText(mine.unionLevel);
  pane.unionNameTx->text = UnionNameOf(mine.unionId, mine.unionName);
  pane.unionMemberNumTx->text = counted("成员数", Concat(mine.memberList.size(), "/", mine.memberNumLimit));
  pane.worthTx->text = counted("净价值", Grouped(mine.Worth()));
}

void UnionMainUI::UpdateTokensMess() {
  contentPane->selfUnionTokenTx->text = Grouped(User().playerData->unionCoin);
  contentPane->unionCoinTx->text = Grouped(User().Union_uCoin());
}

void UnionMainUI::RefreshAidRedPointMess() {
  size_t waiting = User().union_canAidList().size();
  contentPane->aidRedPointObj->SetActive(waiting > 0);
  contentPane->aidRedPointNumTx->text = ToText(waiting);
}

void UnionMainUI::RefreshTaskRedPoint() {
  contentPane->taskRedPoint->SetActive(User().task_unionTaskNeedShowRedPoint());
}

void UnionMainUI::OpenTip(Node* tip) {
  // A null tip matches neither, so OpenTip(nullptr) closes both and the mask. It is no toggle: a
  // second tap on the same coin leaves its tip open.
  for (Node* one : {contentPane->selfUnionCoinTipObj.Get(), contentPane->unionCoinTipObj.Get()})
    one->SetActive(one == tip);
  curOpenTipObj = tip;
  contentPane->tipMaskBtn->GetNode()->SetActive(tip != nullptr);
}

// ---- Skills that run

void UnionMainUI::UpdateUnoinBuffInfo() {
  // The icons may now stand for other skills, so the detail is closed as well and can't go on
  // explaining an old one.
  for (auto& item : contentPane->unionBuffItems) item->UpdateData();
  HideBuffDetail();
}

void UnionMainUI::HideBuffDetail() {
  clearBuffDetailTimer();
  contentPane->unionBuffDetailBgBtn->GetNode()->SetActive(false);
}

// To the right of the icon, or to its left where there is no room; the frame's point follows.
void UnionMainUI::ShowBuffDetailInfo(Node* icon, const std::shared_ptr<UnionBuffData>& buffData) {
  constexpr float kBeside = 50;
  const UnionTechnologyConfig* skill = buffData ? buffData->config() : nullptr;
  // Returns before anything is touched, so a detail that is already open stays as it was.
  if (!skill || !icon) return;
  UnionMainUIComp& pane = *contentPane;
  pane.unionBuffDetailBgBtn->GetNode()->SetActive(true);
  Node* room = pane.unionBuffDetailBgBtn->GetNode();
  Box& panel = *pane.unionBuffDetailTf->GetBox();
  Vec2 at = MiddleIn(room, icon);
  float width = panel.Size().x, edge = room->GetBox()->Size().x / 2;
  // Positions count from the middle of the room, so its right edge lies at half its width. In a
  // room 1000 wide the edge is 500: with a panel of 300, an icon at 100 reaches 100 + 50 + 300 =
  // 450 and the panel goes right, its middle at 300. An icon at 200 would reach 550, so the panel
  // goes left, its middle at 0.
  bool isRight = at.x + kBeside + width < edge;
  panel.SetPosition({at.x + (isRight ? 1 : -1) * (kBeside + width / 2), at.y});
  pane.unionBuffDetailBgTf->GetNode()->SetScale({isRight ? -1.0f : 1.0f, 1, 1});

  constexpr float kHighest = 5;
  pane.unionBuffNameTx->text = LocalText(skill->name);
  pane.unionBuffDesTx->text =
      LocalText(skill->skill_desc, {Concat("<color=#4dff6e>", skill->add2_num, "</color>")});
  // Level 3 of 5 fills 0.6 of the bar.
  pane.unionBuffFillBgTf->fill = float(skill->now_level) / kHighest;
  // Has to be set before the timer starts, since setBuffDetailTimer takes the length and the end
  // from it.
  _curBuffData = buffData;
  setBuffDetailTimer();
}

void UnionMainUI::setBuffDetailTimer() {
  const UnionTechnologyConfig* skill = _curBuffData ? _curBuffData->config() : nullptr;
  if (!skill) return;
  // At least 1, so that a skill without a duration doesn't make the slider divide by zero.
  float whole = float(std::max(1, skill->skill_time * TimeUtils::MIN_SECS));
  // Forming the text also moves the slider: 900 seconds left of 1800 put it at 0.5. The slider and
  // the length are captured by value, so a running countdown needs neither this window nor
  // _curBuffData.
  contentPane->unionBuffCountdownTx->format = [slider = contentPane->unoinBuffSlider, whole](int left) {
    slider->SetValue(float(left) / whole, true);
    return TimeUtils::timeSpanStrip(left, true);
  };
  contentPane->unionBuffCountdownTx->CountTo(_curBuffData->end.Time());
}

void UnionMainUI::clearBuffDetailTimer() { contentPane->unionBuffCountdownTx->Stop(); }

}  // namespace game
