/*
 * Runs the life of the top bar: wires its buttons and listeners, slides it in and out, picks the
 * counters that suit the current window and opens the explanations. onInit sets up what lasts as
 * long as the layout, onShown what onHide removes again. shiftIn and shiftOut note in isWanted_
 * whether the bar should be seen. Await brings it in for a flight of rewards and, through
 * isAwaiting_, puts off leaving until its wait is over.
 */
#include "client/menu/TopPlayerInfoView.h"

#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/config/UIUnLockConfig.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/localisation/LanguageManager.h"
#include "client/menu/TopSubUIView.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/steps/UnionTaskFace.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"
#include "client/ui/ViewPrefabName.h"

namespace game {
namespace {

using Bars = TopPlayerShowType;

constexpr float kInY = 30, kOutY = 306;
constexpr int kMallOfGems = 3;

bool GuideIsOver() { return GuideDataProxy::inst()->CurInfo().isAllOver; }
bool IsBarOpen() { return UIUnLockConfigMrg::inst()->GetBtnInteractable("Top"); }
void SetActive(const Component* widget, bool active) { widget->GetNode()->SetActive(active); }

}  // namespace

// ---- Life

void TopPlayerInfoView::onInit() {
  // Counts left over from an earlier layout, whose flights can't land any more, would keep ShowNow
  // from writing. With isFilled_ cleared as well, the next updateResUI fills in the counters.
  flying_ = {};
  isAwaiting_ = false;
  TopPlayerinfoPanel& pane = *contentPane;
  isFilled_ = false;
  workerAniItems.clear();
  animItemPool.clear();
  noticesY_ = pane.expAniTf->GetBox()->Position().y;
  pane.lvbar->SetValue(0);
  // The menu would lie above what opens from here.
  for (Button* button : {pane.shopkeeperBtn.Get(), pane.mailBtn.Get(), pane.addGemBtn.Get()})
    button->clicked.Add(this, [] { GUIManager::HideView<TopSubUIView>(); });
  pane.shopkeeperBtn->clicked.Add(this, [] {
    if (!GuideIsOver()) return;
    Trigger(GameEventType::HIDEUI_CHANGENAME);
    Trigger(GameEventType::SHOWUI_SELFROLEINFO);
  });
  pane.gameSettingBtn->clicked.Add(this, [] {
    if (GuideIsOver()) Trigger(GameEventType::SHOWUI_SUBTOP);
  });
  pane.mailBtn->clicked.Add(this, [] { Open(GameEventType::EmailEvent::SHOWUI_EmailMainUI); });
  pane.addGemBtn->clicked.Add(this, [this] {
    if (GuideIsOver() && !std::ranges::count(cantClickViewName, GUIManager::GetCurrWindowViewID()))
      Tell("ShowUI_MallUI", kMallOfGems);
  });
  // The plus sign decides whether a tap counts: SetBtnShow hides it while the window this would
  // open is the current one.
  pane.activity_workerGame_coinBtn->clicked.Add(this, [this] {
    if (contentPane->img_activity_workerGame_coinAdd->ActiveSelf()) Tell("ShowUI_WorkerGameCoinGiftsUI");
  });
  WireTips();
  // These end with the layout.
  LanguageManager::inst()->ChangeLangeuageEvent.Add(contentPane, [this] { UpdateShow(); });
  // The listeners from here on belong to contentObject, not contentPane, so the removal in onShown
  // and onHide spares them and they go on while the view is hidden.
  EventController::inst()->AddListener(GameEventType::UI_TOPTESPANEL_ShiftOut, contentObject,
                                       [this](bool out) { out ? shiftOut() : shiftIn(); });
  // An explanation would lie above the window that opens, and keep the first tap from it.
  EventController::inst()->AddListener(GameEventType::UIUnlock::VIEW_ONSHOW, contentObject,
                                       [this](const std::string& viewId) {
                                         if (viewId != ViewPrefabName::TextTip) OpenTip(nullptr);
                                       });
  EventController::inst()->AddListener(
      GameEventType::SevenDayGoalEvent::SEVENDAY_CONTENTCHANGE, contentObject,
      [this](const std::shared_ptr<SevenDayGoalSingle>& goal) { SevenDayContentChange(goal); });
  EventController::inst()->AddListener(
      GameEventType::TaskEvent::TASK_CONTENTCHANGE, contentObject,
      [this](const std::shared_ptr<TaskData>& task) { TaskContentChange(task); });
  EventController::inst()->AddListener(GameEventType::TaskEvent::SHOWTIP_UNIONTASK, contentObject,
                                       [this] { ShowUnionTaskTip(); });
  EventController::inst()->AddListener(GameEventType::TaskEvent::SHOWTIP_DAILYTASK, contentObject,
                                       [this] { ShowDailyTaskTip(); });
  // Sent after the listeners above are in place, so that a tip raised in answer is not missed.
  Tell("Check_UnionTaskTip");
  Tell("Check_DailyTaskTip");
}

void TopPlayerInfoView::onShown() {
  // Showing the view twice without hiding it in between would otherwise register these listeners a
  // second time.
  EventController::inst()->RemoveListeners(contentPane);
  EventController::inst()->AddListener(GameEventType::DressUpEvent::USERCUSTOM, contentPane,
                                       [this] { ShowPortrait(); });
  EventController::inst()->AddListener(GameEventType::UI_TopRes_Update, contentPane,
                                       [this] { UpdateShow(); });
  EventController::inst()->AddListener(GameEventType::UpdateGameRedPoints, contentPane,
                                       [this] { UpdateRedDots(); });
  EventController::inst()->AddListener(GameEventType::BagEvent::Bag_inventory_numChg, contentPane,
                                       [this] { InventoryNumChange(); });
  EventController::inst()->AddListener(
      GameEventType::WorkerCompEvent::Worker_ExpChange, contentPane,
      [this](const std::vector<WorkerExpData>& changes) { WorkerExpChange(changes); });
  EventController::inst()->AddListener(GameEventType::SHOW_FurnitureNumLimit, contentPane,
                                       [this](bool show) { showMapCountLimit(show); });
  UpdateRedDots();
  updateResUI();
  notShow(IsBarOpen());
  showMapCountLimit(IsDesigningShop());
}

void TopPlayerInfoView::onHide() {
  // Amounts may change while the view is hidden, so the next showing has to fill in the counters
  // again.
  isFilled_ = false;
  EventController::inst()->RemoveListeners(contentPane);
}

// Passing true shows the bar, despite the name.
void TopPlayerInfoView::notShow(bool show) {
  if (contentObject) contentObject->SetActive(show);
}

void TopPlayerInfoView::UpdateRedDots() {
  AccountDataProxy* account = AccountDataProxy::inst();
  contentPane->settingRedPoint->SetActive(
      gameFacts.hasNewMail() || gameFacts.hasNewAchievement() ||
      (account->currbindingType != EBindingType::None && account->bindingClaimState));
  // Elsewhere it would lie over the window's cross or the menu.
  SetActive(contentPane->mailBtn, gameFacts.hasNewMail() && GuideIsOver() &&
                                      GUIManager::IsMainScreen(GUIManager::GetCurrWindowViewID()));
}

// ---- In and out

void TopPlayerInfoView::shiftOut() {
  // The wish is noted even while a flight is awaited; the end of that wait sees it and calls this
  // again.
  isWanted_ = false;
  if (isAwaiting_) return;
  showMapCountLimit(false);
  SetActive(contentPane->moneyBoxTip.Get(), false);  // would hang into the window that follows
  if (!IsBarOpen()) return notShow(false);
  Node* bar = contentPane->animTf;
  // Completing a running move puts the bar at that move's end, so the exact comparison with kOutY
  // below is reliable.
  Tween::Complete(bar);
  if (isShowing && bar->GetBox()->Position().y != kOutY) Tween::MoveBox(bar, {kKeep, kOutY}, 0.5f);
}

void TopPlayerInfoView::shiftIn() {
  // The event can arrive when there is no layout, since its listener is tied to another object.
  if (!contentPane) return;
  isWanted_ = true;
  bool isAboutPets = GUIManager::GetCurrWindowViewID().find("Pet") != std::string::npos;
  showMapCountLimit(IsDesigningShop() && !isAboutPets);
  bool isOpen = IsBarOpen();
  notShow(isOpen);
  if (!isOpen) return;
  TopPlayerinfoPanel& pane = *contentPane;
  if (isShowing) {
    UpdateRedDots();
    shiftInAnim();
  }
  // This pair is only ever hidden here, because whether it appears also depends on the window,
  // which SetBtnShow judges. The pair after it is switched both ways.
  for (Button* button : {pane.gameSettingBtn.Get(), pane.shopkeeperBtn.Get()})
    if (!IsUnlocked(button)) SetActive(button, false);
  for (Button* button : {pane.goldTipBtn.Get(), pane.addGemBtn.Get()}) SetActive(button, IsUnlocked(button));
  if (!GUIManager::GetCurrWindowViewID().empty() && GUIManager::curLuaTopPlayerShowType != Bars::none)
    SetBtnShow(GUIManager::curLuaTopPlayerShowType);
}

// Over a window without a bar it comes until all have landed; nobody is disturbed in a fight.
void TopPlayerInfoView::Await() {
  constexpr float kFlight = 2.4f;
  bool isFighting = gameFacts.state() == kGameState::Battle;
  if (isWanted_ || !isShowing || !IsBarOpen() || isFighting) return;
  notShow(true);
  SetBtnShow(Bars::noSetting);
  shiftInAnim();
  isAwaiting_ = true;
  visit_.Kill();
  // Another flight during the wait starts it afresh, so the bar stays 2.4 seconds from the latest
  // one. If shiftIn was called meanwhile, isWanted_ is true and the bar remains.
  visit_ = Tween::Wait(contentPane, kFlight).OnEnd(contentPane, [this] {
    isAwaiting_ = false;
    if (!isWanted_) shiftOut();
  });
}

void TopPlayerInfoView::shiftInAnim() {
  TopPlayerinfoPanel& pane = *contentPane;
  Tween::Complete(pane.animTf);
  Box& bar = *pane.animTf->GetBox();
  // A bar that is already in place doesn't play its entrance again, so shiftIn may be called
  // repeatedly.
  if (bar.Position().y == kInY) return;
  bar.SetPosition({bar.Position().x, kInY});
  // The bar itself has jumped into place by now; what follows only animates its parts, so it can
  // be left out without harm to the layout.
  if (!GameSettingManager::inst()->needShowUIAnim()) return;
  auto enter = [](Node* node, Vec2 from, Vec2 to, float seconds, Ease ease) {
    // Finishes an entrance still under way, so that two moves don't pull at the same part.
    Tween::Complete(node);
    Tween::MoveBox(node, to, seconds).From(from).Ease(ease);
  };
  enter(pane.gameSettingBtn->GetNode(), {kKeep, 200}, {kKeep, -78}, 0.3f, Ease::kOutQuint);
  enter(pane.shopkeeperBtn->GetNode(), {-500, kKeep}, {-70, kKeep}, 0.3f, Ease::kOutBack);
  // The three start together but arrive one after another, energy after 0.4 seconds, gold after
  // 0.5 and gems after 0.6.
  float seconds = 0.4f;
  for (Node* counter :
       {pane.energyTipBtn->GetNode(), pane.goldTipBtn->GetNode(), pane.addGemBtn->GetNode()}) {
    enter(counter, {kKeep, 500}, {kKeep, -27}, seconds, Ease::kOutBack);
    seconds += 0.1f;
  }
  for (Node* counter : {pane.lotteryObj.Get(), pane.luxuryObj.Get()})
    enter(counter, {kKeep, 500}, {kKeep, -27}, 0.6f, Ease::kOutBack);
}

void TopPlayerInfoView::SetBtnShow(TopPlayerShowType showtype) {
  std::string window = GUIManager::GetCurrWindowViewID();
  // Without a current window the parts stay as they were last set.
  if (window.empty()) return;
  TopPlayerinfoPanel& pane = *contentPane;
  // A main screen gets the whole bar whatever the show type says.
  bool isWhole = GUIManager::IsMainScreen(window) || showtype == Bars::all || showtype == Bars::noEnergy;
  bool isLottery = showtype == Bars::lottery;
  SetActive(pane.gameSettingBtn, isWhole && IsUnlocked(pane.gameSettingBtn));
  SetActive(pane.shopkeeperBtn,
            !isLottery && showtype != Bars::noRoleAndSettingAndEnergy && IsUnlocked(pane.shopkeeperBtn));
  // In other windows the portrait may still be seen, but it doesn't react to taps.
  pane.shopkeeperBtn->interactable = isWhole;
  // Relies on the order of TopPlayerShowType: types before noSettingAndEnergy keep the energy
  // counter, so a new type must be placed on the right side of it. The type ignore is let in by
  // name.
  SetActive(pane.energyTipBtn, (showtype < Bars::noSettingAndEnergy || showtype == Bars::ignore) &&
                                   IsUnlocked(pane.energyTipBtn));
  SetActive(pane.goldTipBtn, !isLottery);
  pane.lotteryObj->SetActive(isLottery);
  pane.luxuryObj->SetActive(showtype == Bars::luxury);
  SetActive(pane.addGemBtn, showtype != Bars::roleExchange);
  SetActive(pane.selfUnionTokenBtn, showtype == Bars::selfUnionToken);
  // Goes by the window's id, not by the show type, so another window that needs this counter has
  // to be added here.
  SetActive(pane.unionCoinBtn, window == "UnionWealUI" || window == "UnionWealUpDetailUI" ||
                                   window == ViewPrefabName::UnionTaskResultUI);
  SetActive(pane.activity_workerGame_coinBtn, showtype == Bars::activity_workerGame);
  if (showtype == Bars::activity_workerGame)
    pane.img_activity_workerGame_coinAdd->SetActive(window != "WorkerGameCoinGiftsUI");
  UpdateRedDots();
}

// ---- Explanations

void TopPlayerInfoView::WireTips() {
  TopPlayerinfoPanel& pane = *contentPane;
  auto opens = [this](Button* button, Node* tip) {
    button->clicked.Add(this, [this, tip] {
      if (GuideIsOver()) OpenTip(tip);
    });
  };
  opens(pane.energyTipBtn, pane.energyTipObj);
  opens(pane.goldTipBtn, pane.goldTipObj);
  opens(pane.selfUnionTokenBtn, pane.selfUnionCoinTipObj);
  opens(pane.unionCoinBtn, pane.unionCoinTipObj);
  pane.tipMaskBtn->clicked.Add(this, [this] { OpenTip(nullptr); });
  pane.spendBtn->clicked.Add(this, [this] {
    OpenTip(nullptr);
    SpendUnionCoins();
  });
}

// Keeps at most one explanation open: the former is hidden before the new one is shown, and null
// just closes. The mask is active exactly as long as one is open, and a tap on it comes back here
// with null.
void TopPlayerInfoView::OpenTip(Node* tip) {
  if (curOpenTipObj) curOpenTipObj->SetActive(false);
  curOpenTipObj = tip;
  SetActive(contentPane->tipMaskBtn, tip != nullptr);
  if (!tip) return;
  tip->SetActive(true);
  if (tip != contentPane->goldTipObj) return;
  int64_t gold = UserDataProxy::inst()->playerData->gold;
  // Assigned, not appended, so that the line added below doesn't pile up when the tip is opened
  // again. Exactly 10000 gold gets no second line, 10001 does.
  contentPane->goldTipTx->text = LocalText("新币是店长手头的主要货币，能通过向顾客售卖物品获得。");
  // The counter shortens such a number.
  if (gold > 10000)
    contentPane->goldTipTx->text += "\n" + LocalText("<size=26>您的新币：{0}</size>", {Grouped(gold)});
}

}  // namespace game
