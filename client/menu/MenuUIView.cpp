/*
 * Runs the main screen of the shop: it wires the buttons, decides which are shown, greyed or
 * marked with a red dot, and keeps the strip of crafting slots in step with EquipDataProxy. onInit
 * sets up handlers and listeners, onShown fills the screen from stores and scripts, and onHide
 * tells the scripts to clear their buttons. Decisions rest on the progress of the tutorial, the
 * player's level and what the stores report as waiting. Panels that belong to scripts are reached
 * by message name through Tell.
 */
#include "client/menu/MenuUIView.h"

#include "client/config/GameSettingManager.h"
#include "client/config/SaveManager.h"
#include "client/config/UIUnLockConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/GameTimer.h"
#include "client/core/Tips.h"
#include "client/menu/MakeSlot.h"
#include "client/messages/EquipMessages.h"
#include "client/messages/OfferKinds.h"
#include "client/net/NetworkEvent.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/steps/GuideManager.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/ChatDataProxy.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/stores/GlobalBuffDataProxy.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/MarketDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/SevenDayGoalDataProxy.h"
#include "client/stores/TreasureBoxDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Limits.h"
#include "client/ui/PopUIInfo.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/UnionBuffItem.h"
#include "client/ui/ViewPrefabName.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

constexpr float kSpringBackSeconds = 10;
// This key is stored with the player's saved values. Under another text the hint about turning the
// screen would come back for players who have already used it.
constexpr const char* kHasSeenTurning = "zhuanzhuanpingmu";
constexpr int kSellsSlots = 2802;  // the step of the tutorial from which on more making slots are offered

bool GuideIsOver() { return GuideDataProxy::inst()->CurInfo().isAllOver; }
bool GuideAllows(const std::string& button = "") { return GuideDataProxy::inst()->CurInfo().Allows(button); }

// From which level on the table opens a button of this screen.
int LevelOf(const Button* button) {
  // Rows are matched by the name of the button's node, so renaming the node in the layout loses
  // its level. Only rows of type 2 count, and without a match the level is 0.
  for (const UIUnLockConfig* row : UIUnLockConfigMrg::inst()->getConfigsByUIName(ViewPrefabName::MainUI))
    if (row->ui_btn == button->GetNode()->Name() && row->type == 2) return row->unlock_num;
  return 0;
}

// How many slots the first pile keeps when one has gone: the gap is closed from the side that has more.
int CloseGap(const SlotStrip::Counts& left) {
  // The first pile gives up one slot or none. If second is empty, it gives one when it holds more
  // than one; if only third is empty, when last is below two; if both are filled, when last is
  // empty. So {2, 1, 0, 1} returns 1, while {2, 1, 0, 3} and {2, 1, 1, 1} return 2. An empty first
  // pile stays at 0.
  auto [first, second, third, last] = left;
  bool fromFirst = first > 0 && (!second ? first > 1 : !third ? last < 2 : !last);
  return first - fromFirst;
}

}  // namespace

// ---- Life

void MenuUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::all;
  windowAnimTime = 0.6f;
  WireButtons();
  contentPane->makeSlots->closeGap = CloseGap;
  // These end with the layout.
  EventController::inst()->AddListener(GameEventType::UpdateGameRedPoints, contentObject,
                                       [this] { UpdateBtnRedDot(); });
  // A new level and the end of the tutorial can each open buttons, so both events redo the greying
  // and the visibility.
  for (std::string_view event : {GameEventType::UIUnlock::SHOP_ONLVUP, GameEventType::UIUnlock::GUIDE_END})
    EventController::inst()->AddListener(event, contentObject, [this] {
      RefreshUIUnlock();
      RefreshBtnActive();
    });
  GameTimer::inst()->AddLoopTimerComp(contentPane->makeSlots->GetNode(), kSpringBackSeconds,
                                      [this] { contentPane->makeSlots->springbackMethod(); });
}

// Conditions are tested inside the handlers, at the moment of the press, because level and
// tutorial step change while the screen lives.
void MenuUIView::WireButtons() {
  mainUIComp& pane = *contentPane;
  pane.heroBtn->clicked.Add(this, [this] { onHeroBtnClick(); });
  pane.taskBtn->clicked.Add(this, [this] { OnTaskBtnClick(); });
  pane.openBagBtn->clicked.Add(this, [] {
    if (GuideAllows()) Open(GameEventType::SHOWUI_BAGUI);
  });
  pane.btn_design->clicked.Add(this, [] {
    if (!GuideAllows("设计按钮")) return;
    if (auto* design = IndoorMapEditSys::inst()) design->isClickFunriture = false;
    Trigger(GameEventType::ShopDesignEvent::EDITMODE_CHANGE, DesignMode::modeSelection,
            IndoorMap::tempItemUid);
  });
  pane.cityBtn->clicked.Add(this, [button = pane.cityBtn.Get()] {
    if (HasLevel(LevelOf(button))) HotfixBridge::inst()->ChangeState(StateTransition{kGameState::Town, true});
  });
  pane.makeBtn->clicked.Add(this, [this] { onMakeBtnClick(); });
  pane.btn_Chat->clicked.Add(this, [] {
    if (HasLevel(Par::ChatLevel)) Open(GameEventType::ChatSysEvent::CHAT_SHOWVIEW);
  });
  pane.btn_welfare->clicked.Add(this, [] { Tell("ShowUI_WelfareUI", EGiftPage::None); });
  pane.btn_mall->clicked.Add(this, [] { Tell("ShowUI_MallUI", 0); });
  pane.refugeBtn->clicked.Add(this, [] { Tell("ShowUI_RefugeUI"); });
  pane.btn_landscape->clicked.Add(this, [this] {
    // This has to be saved before setBindingBtnActive runs, since that reads the same key and then
    // hides the button.
    SaveManager::inst()->SaveInt(kHasSeenTurning, 1, true);
    setBindingBtnActive();
    Trigger(GameEventType::SHOWUI_SETTINGPANEL);
  });
  pane.bindingBtn->clicked.Add(this, [] {
    if (AccountDataProxy::inst()->currbindingType == EBindingType::None) Tell("ShowUI_BindingUI");
  });
}

void MenuUIView::onHeroBtnClick() { Open(GameEventType::RoleEvent::ROLE_SHOWUI); }

void MenuUIView::OnTaskBtnClick() {
  if (HasLevel(Par::DailyTasksLevel)) Open(GameEventType::SHOWUI_TASKPANEL);
}

void MenuUIView::onMakeBtnClick() {
  // Nothing can be made or bought before the server has named the slots that there are.
  if (!EquipDataProxy::inst()->mskeSlotCount()) return ShowTip("尚未开放，敬请期待！");
  // While a piece is on its way into the bag, its slot is as good as free.
  bool isClearing = std::ranges::any_of(EquipDataProxy::inst()->equipSlotList, [](auto& slot) {
    return NetworkEvent::inst()->IsWaiting(Request_Equip_MakeEnd::wCmd, ToText(slot->slotId));
  });
  // addImg also serves as the sign that no slot is idle, because RefreshMakeBtnState shows it only
  // then. With every slot busy and none clearing, the press offers another slot instead, provided
  // the tutorial is over or has passed kSellsSlots.
  if (isClearing || !contentPane->addImg->ActiveSelf()) {
    if (GuideAllows()) Open(GameEventType::EquipEvent::EQUIP_PRODUCTION_SELECT, -1);
  } else if (GuideIsOver() || GuideDataProxy::inst()->CurInfo().JudgeIsFinishById(kSellsSlots)) {
    Open(GameEventType::SHOWUI_BuyMakingSlot);
  }
}

// It waits outside while the shop is designed, also when the screen turns.
void MenuUIView::onShown() {
  // The "or" keeps a true that was set earlier; a plain assignment would lose it when the shop is
  // not being designed.
  makesRoom_ = makesRoom_ || IsDesigningShop();
  MainScreen::onShown();
  updateMakeSlots(ESlotAnimType::Normal);
  RefreshGlobalBuff();
  RefreshPayGiftBtns();
  RefreshOnlineRewardBtns();
  RefreshLuxuryItem();
  RefreshRefugeBtn();
  showDirectPurchasePanel();
  showLookBackPanel();
  showVipOverduPanel();
  UpdateUnoinBuffInfo();
}

void MenuUIView::onHide() {
  MainScreen::onHide();
  Tell("MainUI_ClearGiftBtns");
  Tell("Clear_OnlineBtn");
  // The timer would otherwise run on for a screen that is hidden.
  clearBuffDetailTimer();
}

bool MenuUIView::HasGreatButton() { return IsUnlocked(contentPane->makeBtn); }

void MenuUIView::Refresh() {
  RefreshBtnActive();
  RefreshRedPoint();
  RefreshUIUnlock();
  UpdateBtnRedDot();
}

// ---- Making

void MenuUIView::updateMakeSlots(ESlotAnimType animType) {
  EquipDataProxy* store = EquipDataProxy::inst();
  SlotStrip& strip = *contentPane->makeSlots;
  // Sorting comes before the loop because slotIndex is taken from the position in the store. Other
  // kinds of animation keep the order as it is.
  if (animType == ESlotAnimType::Normal) store->MaskeSlotsSort();
  std::vector<int> ids;
  for (int i = 0; i < store->mskeSlotCount(); ++i) {
    const EquipMakerSlot& slot = *store->GetMakeSlotByIndex(i);
    // The strip is asked by slotId, not by position, so a widget stays with its slot when the
    // order changes. The cast relies on the strip holding MakeSlot widgets.
    auto* widget = static_cast<MakeSlot*>(strip.GetSlot(slot.slotId));
    widget->slotIndex = i;
    // An idle slot is hidden, yet its id still goes into the list below, so KeepOnly does not drop
    // its widget.
    widget->GetNode()->SetActive(slot.makeState != MakingSlot::kIdle);
    widget->UpdateState(slot.makeState, slot.equipDrawingId, slot.currTime(), slot.totalTime);
    ids.push_back(slot.slotId);
  }
  // Widgets whose slot the store no longer has must go before the rest are given their places.
  strip.KeepOnly(ids);
  strip.updateSlotsPos(animType);
  RefreshMakeBtnState();
}

void MenuUIView::RefreshMakeBtnState() {
  // With 2 idle slots the text reads 2 and addImg is hidden; with 0 the text is empty and addImg
  // is shown. onMakeBtnClick reads addImg, so this has to run after each change of the slots.
  int idle = EquipDataProxy::inst()->GetIdleEquipMakeSlotNum();
  contentPane->addImg->SetActive(idle == 0);
  contentPane->idleSlotNumTx->text = idle > 0 ? ToText(idle) : "";
}

void MenuUIView::setTarget() {
  auto working = contentPane->makeSlots->getCurWorkingSlots();
  // Finished slots move to the front and both groups keep their order. The target is thus the
  // first finished slot, or the first working one if none is finished.
  std::ranges::stable_partition(
      working, [](StripSlot* slot) { return static_cast<MakeSlot*>(slot)->makeState == MakingSlot::kDone; });
  if (working.empty()) return;
  int drawing = static_cast<MakeSlot*>(working[0])->CurrEquipId();
  // A slot without a drawing has 0 here, which the tutorial receives as -1. Both fields are set
  // before the event, so that its listeners find them up to date.
  GuideManager::inst()->CurrEquipId = drawing ? drawing : -1;
  GuideManager::inst()->curTargetBtn = working[0]->GetNode();
  Trigger(GameEventType::GuideEvent::SETSLOTTARGET, working[0]->GetNode());
}

// ---- What waits, and what is open

void MenuUIView::RefreshRedPoint() {
  mainUIComp& pane = *contentPane;
  MarkPeople(pane.heroIdleCount, pane.workerRedPoint, Heroes().GetIdleStateHeroCount(),
             Heroes().HasNewPeople());
  pane.city_redPoint->SetActive(Journeys().HasFinishExplore() || MarketDataProxy::inst()->redPointShow ||
                                TreasureBoxDataProxy::inst()->newBoxGroupId != 0);
  // The level is tested too, so that a button that is still locked shows no dot.
  pane.task_redPoint->SetActive(IsOpen(Par::DailyTasksLevel) && User().task_needShowRedPoint());
  Tell("mainUI_refreshRedPoints");
}

void MenuUIView::UpdateBtnRedDot() {
  mainUIComp& pane = *contentPane;
  bool hasNewDrawing = EquipDataProxy::inst()->hasNewEquipDrawing();
  pane.RedDot->SetActive(hasNewDrawing);
  // The count gives way to the dot. Its parent is hidden rather than the text, so
  // RefreshMakeBtnState can go on writing the number without bringing it back.
  pane.idleSlotNumTx->GetNode()->Parent()->SetActive(!hasNewDrawing);
  RefreshChatRedPoint();
}

void MenuUIView::RefreshChatRedPoint() {
  contentPane->chatBtnRedPoint->SetActive(IsOpen(Par::ChatLevel) && ChatDataProxy::inst()->hasRedTip);
}

void MenuUIView::RefreshUIUnlock() {
  SetGreyBelow(contentPane->taskBtn->GetNode(), Par::DailyTasksLevel);
  SetGreyBelow(contentPane->btn_Chat->GetNode(), Par::ChatLevel);
  // The city's level comes from the unlock table, the same one its click handler asks, while the
  // two above use world parameters.
  SetGreyBelow(contentPane->cityBtn->GetNode(), LevelOf(contentPane->cityBtn));
}

void MenuUIView::RefreshBtnActive() {
  SevenDays().AnnounceWaiting();
  setBindingBtnActive();
  setWelfareBtnActive();
}

void MenuUIView::setBindingBtnActive() {
  contentPane->btn_Chat->GetNode()->SetActive(GuideIsOver());
  // Every call hides this button again, so a script that wants it has to show it afterwards.
  contentPane->bindingBtn->GetNode()->SetActive(false);
  contentPane->btn_landscape->GetNode()->SetActive(GuideIsOver() && GameSettingManager::inst()->IsIpad() &&
                                                   SaveManager::inst()->GetInt(kHasSeenTurning, true) == 0);
}

void MenuUIView::setWelfareBtnActive() {
  // The row is looked up first, so a missing parameter counts as not reached. The button shows if
  // either the unlock or the level allows it.
  bool hasLevel = WorldParConfigManager::inst()->GetConfig(int(Par::GiftsLevel)) && IsOpen(Par::GiftsLevel);
  contentPane->btn_welfare->GetNode()->SetActive(IsUnlocked(contentPane->btn_welfare) || hasLevel);
}

// ---- What scripts fill

void MenuUIView::RefreshPayGiftBtns() {
  // The old buttons go first, or each showing of the screen would add another set.
  contentPane->commonGiftParent_luaBehaviour->GetNode()->DestroyChildren();
  Tell("MainUI_RefreshGiftBtn", contentPane->commonGiftParent_luaBehaviour);
}

void MenuUIView::RefreshOnlineRewardBtns() {
  if (!GuideIsOver() || !IsOpen(Par::TimeGiftsLevel)) return;
  contentPane->onlineReward_luaBehaviour->GetNode()->DestroyChildren();
  Tell("Refresh_OnlineBtn", contentPane->onlineReward_luaBehaviour);
}

void MenuUIView::RefreshLuxuryItem() {
  if (GuideIsOver() && IsOpen(Par::LuxuryLevel)) Tell("RefreshUI_Luxury", contentPane->luxuryItem);
}

void MenuUIView::RefreshRefugeBtn() {
  // While it is closed the button is hidden here; once open, the script gets both the text and the
  // button to fill.
  if (!GuideIsOver() || !IsOpen(Par::RefugeLevel)) return SetRefugeBtnState(false);
  Tell("Set_MainUIRefugeBtn", contentPane->refugeTimeText, contentPane->refugeBtn);
  // The flag is read and cleared in one step, so one request opens the panel once. While the
  // refuge is closed, the return above leaves the flag waiting.
  if (std::exchange(Journeys().needShowRefugePanel, false)) Tell("ShowUI_RefugePanelUI");
}

void MenuUIView::SetRefugeBtnState(bool state) { contentPane->refugeBtn->GetNode()->SetActive(state); }

void MenuUIView::showDirectPurchasePanel() { Tell("showDirectPurchasePanel"); }
void MenuUIView::showLookBackPanel() {
  if (GuideIsOver()) Tell("Check_LookBackUI");
}
void MenuUIView::showVipOverduPanel() { Tell("ShowUI_VipOverDueUI"); }

// ---- What helps the shop; its signs follow it by themselves

void MenuUIView::RefreshGlobalBuff() {
  if (IsOpen(Par::BlessingsLevel) && GuideIsOver()) showGlobalBuffPanel();
}

void MenuUIView::UpdateUnoinBuffInfo() {
  UnionBuffItem::UpdateAll(contentPane->GetNode());
  clearBuffDetailTimer();
}

// The cast to void gives both branches of the conditional the same type.
void MenuUIView::showSystemBtn(bool slotRefresh) { slotRefresh ? Enter() : void(MovePanelsIn(*contentPane)); }

void MenuUIView::hideSystemBtn() {
  // A script may call this while there is no layout.
  if (contentPane) MovePanelsOut(*contentPane);
}

void MenuUIView::clearBuffDetailTimer() {
  if (buffDetailTimerComp) GameTimer::inst()->removeLoopTimer(buffDetailTimerComp);
  // With the pointer cleared, onHide and UpdateUnoinBuffInfo can both call this without removing
  // one timer twice.
  buffDetailTimerComp = nullptr;
}

void MenuUIView::showGlobalBuffPanel() {
  std::string account = AccountDataProxy::inst()->account();
  // Without an account name, the players of one device would share the marks below.
  if (account.empty()) return;
  for (auto& buff : GlobalBuffDataProxy::inst()->GetAllGlobalBuffData()) {
    std::string key = Concat(account, "_globalBuff", buff->buffuId);
    // The mark is kept on the device for each account and buff, so another device announces the
    // buff again. A buff with less than 1 left is passed over and not marked.
    if (buff->remainTime() < 1 || DeviceSettings().GetInt(key, 0) == 1) continue;
    auto news = std::make_shared<Award_AboutGlobalBuff>();
    news->type = ReceiveInfoUIType::GlobalBuff;
    news->buffType = buff->buffType;
    AnnouncePopUp(news);
    DeviceSettings().SetInt(key, 1);
  }
}

}  // namespace game
