/*
 * Runs the bar at the top of the screen with the player's level, portrait and counters of money
 * and energy. onInit wires the buttons, onShown adds the listeners and fills the values, and
 * onHide takes those listeners away again. A gain usually goes through an AddFly method, whose
 * first icon to carry a callback triggers an event with the old and new amount; updateItemNum
 * counts from the number on display to a new one. The numbers on display are kept in shown_, apart
 * from the player's data, and SetBtnShow picks the parts that suit the current window.
 */
#include "client/ui/TopPlayerInfoView.h"

#include "client/config/GameFacts.h"
#include "client/config/GameSettingManager.h"
#include "client/config/UIUnLockConfig.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/heroes/RoleDataProxy.h"
#include "client/items/ItemBagProxy.h"
#include "client/localisation/LanguageManager.h"
#include "client/player/AccountDataProxy.h"
#include "client/player/UserDataProxy.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/shop/ShopDataProxy.h"
#include "client/tasks/GuideDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Show = TopPlayerShowType;
using Items = GameEventType::ItemChangeEvent;

constexpr int kLotteryItem = 140001;
constexpr int kRewardEffect = 3002;
// The two resting heights of the bar. shiftOut and shiftInAnim compare its position with them
// exactly, to see whether it is there already.
constexpr float kInY = 30, kOutY = 306;
constexpr int kMallOfGems = 3;
constexpr Color kFullColor{1, 0.16f, 0.16f, 1};

// May be null. Source, Write and EnergyShare use it unchecked, so their callers have to check
// first, as UpdateShow and updateItemNum do.
const PlayerData* Player() { return UserDataProxy::inst()->playerData.get(); }
bool GuideIsOver() { return GuideDataProxy::inst()->CurInfo().isAllOver; }
// By its name in the table of what unlocks when.
bool IsOpen(const std::string& name) { return UIUnLockConfigMrg::inst()->GetBtnInteractable(name); }
// The name of the node in the layout is the key in the table, so renaming a button there changes
// what it is looked up by.
bool IsOpen(const Component* widget) { return IsOpen(widget->GetNode()->Name()); }
void SetActive(const Component* widget, bool active) { widget->GetNode()->SetActive(active); }
bool IsDesigning() {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  return design && design->isDesigning();
}

}  // namespace

// ---- Life

void TopPlayerInfoView::onInit() {
  TopPlayerinfoPanel& pane = *contentPane;
  isFilled_ = false;
  // Both lists hold plain pointers to copies made below a pane's expAniTf, so a new layout starts
  // without them.
  workerAniItems.clear();
  animItemPool.clear();
  pane.lvbar->SetValue(0);
  pane.shopkeeperBtn->clicked.Add(this, [] {
    if (!GuideIsOver()) return;
    Trigger(GameEventType::HIDEUI_CHANGENAME);
    Trigger(GameEventType::SHOWUI_SELFROLEINFO);
  });
  pane.gameSettingBtn->clicked.Add(this, [] {
    if (GuideIsOver()) Trigger(GameEventType::SHOWUI_SUBTOP);
  });
  pane.addGemBtn->clicked.Add(this, [] {
    // These windows sell gems' worth themselves.
    std::string window = GUIManager::GetCurrWindowViewID();
    if (GuideIsOver() && window != ViewPrefabName::ShopkeeperSubPanel && window != "GiftDetailUI")
      Tell("ShowUI_MallUI", kMallOfGems);
  });
  pane.activity_workerGame_coinBtn->clicked.Add(this, [this] {
    // The plus sign doubles as the permission to open the window; SetBtnShow hides it while that
    // very window is the current one.
    if (contentPane->img_activity_workerGame_coinAdd->ActiveSelf()) Tell("ShowUI_WorkerGameCoinGiftsUI");
  });
  WireTips();
  // These end with the layout.
  LanguageManager::inst()->ChangeLangeuageEvent.Add(contentPane, [this] { UpdateShow(); });
  EventController::inst()->AddListener(GameEventType::UI_TOPTESPANEL_ShiftOut, contentObject,
                                       [this](bool out) { out ? shiftOut() : shiftIn(); });
  Tell("Check_UnionTaskTip");
  Tell("Check_DailyTaskTip");
}

void TopPlayerInfoView::onShown() {
  // Being shown twice without a hide between would otherwise add these listeners a second time.
  // The one for shifting out belongs to contentObject and is registered once, in onInit.
  EventController::inst()->RemoveListeners(contentPane);
  EventController::inst()->AddListener(GameEventType::DressUpEvent::USERCUSTOM, contentPane,
                                       [this] { ShowPortrait(); });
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
  notShow(IsOpen("Top"));
  showMapCountLimit(IsDesigning());
}

void TopPlayerInfoView::onHide() {
  // Changes are not followed while the bar is hidden, so the next updateResUI has to fill in
  // everything again.
  isFilled_ = false;
  EventController::inst()->RemoveListeners(contentPane);
}

void TopPlayerInfoView::notShow(bool show) {
  // Contrary to the name, true shows the bar and false hides it.
  if (contentObject) contentObject->SetActive(show);
}

void TopPlayerInfoView::UpdateRedDots() {
  AccountDataProxy* account = AccountDataProxy::inst();
  // An unclaimed binding counts only for an account that is bound to something; new mail or a new
  // achievement is enough by itself.
  contentPane->settingRedPoint->SetActive(
      gameFacts.hasNewMail() || gameFacts.hasNewAchievement() ||
      (account->currbindingType != EBindingType::None && account->bindingClaimState));
}

// ---- In and out

void TopPlayerInfoView::shiftOut() {
  if (!IsOpen("Top")) return notShow(false);
  Node* bar = contentPane->animTf;
  // A move still under way is brought to its end first, so that the comparison below sees a
  // resting position and not one in between.
  Tween::Complete(bar);
  if (isShowing && bar->GetBox()->Position().y != kOutY) Tween::MoveBox(bar, {kKeep, kOutY}, 0.5f);
}

void TopPlayerInfoView::shiftIn() {
  if (!contentPane) return;
  showMapCountLimit(IsDesigning());
  bool isOpen = IsOpen("Top");
  notShow(isOpen);
  if (!isOpen || !isShowing) return;
  TopPlayerinfoPanel& pane = *contentPane;
  UpdateRedDots();
  shiftInAnim();
  // These two are just switched off here when locked, while the next two are set either way.
  // SetBtnShow comes last, since its choice for the current window overrides both.
  for (Button* button : {pane.gameSettingBtn.Get(), pane.shopkeeperBtn.Get()})
    if (!IsOpen(button)) SetActive(button, false);
  for (Button* button : {pane.goldTipBtn.Get(), pane.addGemBtn.Get()}) SetActive(button, IsOpen(button));
  if (!GUIManager::GetCurrWindowViewID().empty() && GUIManager::curLuaTopPlayerShowType != Show::none)
    SetBtnShow(GUIManager::curLuaTopPlayerShowType);
}

void TopPlayerInfoView::shiftInAnim() {
  TopPlayerinfoPanel& pane = *contentPane;
  Tween::Complete(pane.animTf);
  Box& bar = *pane.animTf->GetBox();
  // A bar that is in already stays as it is, so repeated calls do not replay the entrance.
  if (bar.Position().y == kInY) return;
  // The bar itself jumps into place; what is seen moving are its parts, and these stay still when
  // the player's settings turn such animation off.
  bar.SetPosition({bar.Position().x, kInY});
  if (!GameSettingManager::inst()->needShowUIAnim()) return;
  auto enter = [](Node* node, Vec2 from, Vec2 to, float seconds, Ease ease) {
    // Ending the former move first keeps two tweens from pulling at the same node; kKeep leaves
    // that axis as it is.
    Tween::Complete(node);
    Tween::MoveBox(node, to, seconds).From(from).Ease(ease);
  };
  enter(pane.gameSettingBtn->GetNode(), {kKeep, 200}, {kKeep, -78}, 0.3f, Ease::kOutQuint);
  enter(pane.shopkeeperBtn->GetNode(), {-500, kKeep}, {-70, kKeep}, 0.3f, Ease::kOutBack);
  float seconds = 0.4f;
  // The counters arrive one after another: energy after 0.4 seconds, gold after 0.5 and gems after
  // 0.6, together with the two below.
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
  if (window.empty()) return;
  TopPlayerinfoPanel& pane = *contentPane;
  bool isMain = window == ViewPrefabName::MainUI || window == ViewPrefabName::CityUI;
  // The main and city windows count as whole whatever type is asked for.
  bool isWhole = isMain || showtype == Show::all || showtype == Show::noEnergy;
  bool isLottery = showtype == Show::lottery;
  SetActive(pane.gameSettingBtn, isWhole && IsOpen(pane.gameSettingBtn));
  SetActive(pane.shopkeeperBtn,
            !isLottery && showtype != Show::noRoleAndSettingAndEnergy && IsOpen(pane.shopkeeperBtn));
  // In a window that is not whole the portrait may still be seen, but it cannot be clicked.
  pane.shopkeeperBtn->interactable = isWhole;
  // The comparison relies on the order of TopPlayerShowType: a value placed before
  // noSettingAndEnergy shows the energy, one placed after it does not, apart from `ignore`.
  SetActive(pane.energyTipBtn,
            (showtype < Show::noSettingAndEnergy || showtype == Show::ignore) && IsOpen(pane.energyTipBtn));
  SetActive(pane.goldTipBtn, !isLottery);
  pane.lotteryObj->SetActive(isLottery);
  pane.luxuryObj->SetActive(showtype == Show::luxury);
  SetActive(pane.addGemBtn, showtype != Show::roleExchange);
  SetActive(pane.selfUnionTokenBtn, showtype == Show::selfUnionToken);
  // The union's coins go by the window alone; the type has no say here.
  SetActive(pane.unionCoinBtn, window == "UnionWealUI" || window == "UnionWealUpDetailUI" ||
                                   window == ViewPrefabName::UnionTaskResultUI);
  SetActive(pane.activity_workerGame_coinBtn, showtype == Show::activity_workerGame);
  if (showtype == Show::activity_workerGame)
    pane.img_activity_workerGame_coinAdd->SetActive(window != "WorkerGameCoinGiftsUI");
}

// ---- Explanations

void TopPlayerInfoView::WireTips() {
  TopPlayerinfoPanel& pane = *contentPane;
  auto opens = [this](Button* button, Node* tip) {
    // The guide is asked at each click, not when wiring, so the tips begin to work as soon as it
    // is over.
    button->clicked.Add(this, [this, tip] {
      if (GuideIsOver()) OpenTip(tip);
    });
  };
  opens(pane.energyTipBtn, pane.energyTipObj);
  opens(pane.goldTipBtn, pane.goldTipObj);
  opens(pane.selfUnionTokenBtn, pane.selfUnionCoinTipObj);
  opens(pane.unionCoinBtn, pane.unionCoinTipObj);
  pane.tipMaskBtn->clicked.Add(this, [this] { OpenTip(nullptr); });
}

void TopPlayerInfoView::OpenTip(Node* tip) {
  // One tip is open at a time: the former one closes first, and null just closes it. The mask is
  // active exactly while a tip is open, and a click on it ends here with null.
  if (curOpenTipObj) curOpenTipObj->SetActive(false);
  curOpenTipObj = tip;
  SetActive(contentPane->tipMaskBtn, tip != nullptr);
  if (!tip) return;
  tip->SetActive(true);
  if (tip != contentPane->goldTipObj) return;
  int64_t gold = Player()->gold;
  // Assigned anew at each opening, so the line added below does not pile up. It appears from 10001
  // on.
  contentPane->goldTipTx->text = LocalText("新币是店长手头的主要货币，能通过向顾客售卖物品获得。");
  // The counter shortens such a number.
  if (gold > 10000)
    contentPane->goldTipTx->text += "\n" + LocalText("<size=26>您的新币：{0}</size>", {Grouped(gold)});
}

// ---- Values

int64_t TopPlayerInfoView::Source(int itemType) {
  const PlayerData& player = *Player();
  switch (itemType) {
    case kGold:
      return player.gold;
    case kGem:
      return player.gem;
    case kEnergy:
      return player.energy;
    case kSelfUnionCoin:
      return player.unionCoin;
    case kWorkerGameCoin:
      return HotfixBridge::inst()->GetActivity_WorkerGameCoinCount();
    // Handing back the number on display makes UpdateShow write the same one again instead of
    // clearing it.
    default:
      return getCurVal(itemType);  // the union tells its coins by an event
  }
}

Text* TopPlayerInfoView::TextOf(int itemType) {
  TopPlayerinfoPanel& pane = *contentPane;
  // The item type is the index, so the order here has to follow the values of the types; place 0
  // belongs to no counter.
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
  // This is the number on display, which lags behind the player's data while a count is running.
  // Types without a counter give 0.
  return itemType > 0 && itemType < kCounters ? shown_[itemType] : 0;
}

void TopPlayerInfoView::Write(int itemType, int64_t value) {
  // Number and text change together here, so getCurVal matches what is read on the bar. The type
  // must have a counter, as TextOf is not checked. Energy reads like "30/60" and takes the limit
  // of this moment.
  shown_[itemType] = value;
  TextOf(itemType)->text = itemType == kEnergy ? Concat(value, "/", Player()->energyLimit)
                                               : AbbreviationUtility::AbbreviateNumber(double(value), 2);
}

static float EnergyShare(int64_t energy) {
  // 30 of 60 gives 0.5; a limit of zero gives an empty bar instead of a division by zero. More
  // energy than the limit gives a share above 1.
  return Player()->energyLimit > 0 ? float(energy) / float(Player()->energyLimit) : 0;
}

void TopPlayerInfoView::UpdateShow() {
  if (!Player()) return;
  for (int itemType = kGold; itemType < kCounters; ++itemType) {
    // A count still running would write its own numbers over the one set here.
    counting_[itemType].Kill();
    Write(itemType, Source(itemType));
  }
  contentPane->lotteryItemText->text = Grouped(ItemBagProxy::inst()->resItemCount(kLotteryItem));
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
  // True for the first call after onInit or onHide: that one fills all counters and the portrait
  // and lets the energy bar slide to its share. Later calls refresh just the level, the VIP marks
  // and the experience.
  if (!std::exchange(isFilled_, true)) {
    UpdateShow();
    ShowPortrait();
    Tween::Kill(pane.energySlider);
    Tween::Value(pane.energySlider, pane.energySlider->Value(), EnergyShare(player->energy), 0.35f,
                 [slider = pane.energySlider.Get()](float value) { slider->SetValue(value); });
  }
  pane.playerLv->text = ToText(player->level);
  pane.huangguanImg->SetActive(player->isVip());
  pane.vipLvBg->SetActive(player->isVip());
  // A small part is always filled, so that the bar is seen as one.
  pane.lvbar->SetValue(player->MaxExp > 0 ? std::max(0.05f, float(player->CurrExp) / float(player->MaxExp))
                                          : 1);
}

void TopPlayerInfoView::updateItemNum(int64_t newVal, int itemType) {
  if (!TextOf(itemType) || !Player()) return;
  int64_t now = getCurVal(itemType);
  // Gains count up slowly, losses run down in half the time.
  float seconds = now < newVal ? 0.8f : 0.4f;
  if (itemType == kEnergy) {
    Slider* slider = contentPane->energySlider;
    Tween::Kill(slider);
    Tween::Value(slider, slider->Value(), EnergyShare(newVal), seconds,
                 [slider](float value) { slider->SetValue(value); });
  }
  // The count starts from the number on display, so one that is interrupted goes on from there: on
  // the way from 100 to 200, a new value of 300 at 150 counts from 150 to 300.
  counting_[itemType].Kill();
  // Nothing to count, but writing still brings the limit behind the energy up to date.
  if (now == newVal) return Write(itemType, newVal);
  // Heard when gold is spent as well as when it is gained.
  if (itemType == kGold) PlaySound(kCoinsSound);
  counting_[itemType] = Tween::Count(TextOf(itemType), now, newVal, seconds,
                                     [this, itemType](int64_t value) { Write(itemType, value); });
}

// Energy that was spent while the bar did not look goes before more is added.
void TopPlayerInfoView::checkEnergyAnimNormal(int64_t newVal) {
  // With 50 on display and a new value of 40, the gap of 10 puts the counter at 38, from where the
  // following event can count up to 40. A gap below 6 is left alone.
  if (getCurVal(kEnergy) - newVal < 6) return;
  int64_t value = std::max<int64_t>(0, newVal - 2);
  // Both tweens have to stop before the values are set, or their next step would overwrite them.
  Tween::Kill(contentPane->energySlider);
  counting_[kEnergy].Kill();
  contentPane->energySlider->SetValue(EnergyShare(value));
  Write(kEnergy, value);
}

void TopPlayerInfoView::updateEnergyLimitNum() {
  if (!isShowing || !Player()) return;
  // The amount stays the same; writing it again puts the new limit behind it, and the slider moves
  // to the new share.
  Write(kEnergy, getCurVal(kEnergy));
  Slider* slider = contentPane->energySlider;
  Tween::Value(slider, slider->Value(), EnergyShare(getCurVal(kEnergy)), 0.2f,
               [slider](float value) { slider->SetValue(value); });
}

void TopPlayerInfoView::showExpChange(int64_t changeExp) {
  if (changeExp < 1) return;
  Text* text = contentPane->addExpText;
  Node* node = text->GetNode();
  // A further gain starts the show afresh, and the former one no longer shrinks the new text away.
  Tween::Kill(node);
  text->text = Concat("+", changeExp, "EXP");
  Tween::MoveBox(node, {kKeep, -12}, 0.5f).From(Vec2{kKeep, -200});
  // It grows for 0.3 seconds, stays for 2, shrinks within 0.1 and is then emptied.
  Tween::Scale(node, 1, 0.3f).From(0.0).OnEnd(text, [=] {
    Tween::Scale(node, 0, 0.1f).Delay(2).Ease(Ease::kInQuad).OnEnd(text, [text] { text->text.clear(); });
  });
}

// ---- Flights

static void Pulse(Node* icon) {
  // Icons arrive in quick succession; stopping the former pulse and starting from 1 keeps the
  // target from growing with each of them.
  Tween::Kill(icon);
  Tween::Scale(icon, 1.2f, 0.12f).From(1.0).Loops(2, true);
}

void TopPlayerInfoView::Fly(Node* picture, Node* target, int64_t count, const std::function<void()>& first) {
  // `first` goes with icon 0 alone, so the event is told once however many icons fly. With a count
  // of zero or less there is no icon and `first` does not run, though the effect still shows.
  for (int64_t i = 0; i < count; ++i) {
    Node* icon = picture->Copy(FGUI::inst()->vfxPlanel);
    auto* flight = icon->GetOrAdd<fly>();
    flight->tt = target;
    flight->SetCallback(engine::Bind(contentPane, [target, first = i == 0 ? first : nullptr] {
      Pulse(target);
      if (first) first();
    }));
    // Activated last, when target and callback are set.
    icon->SetActive(true);
  }
  Node* sky = FGUI::inst()->vfxPlanel;
  // The effect is placed an eighth of the sky's height from its origin, at -240 for a height of
  // 1920.
  FGUI::inst()->ShowEffect(kRewardEffect, sky->ToWorld().Point({0, -0.125f * sky->GetBox()->Size().y}));
}

static std::function<void()> Tells(std::string_view event, int64_t oldNum, int64_t newNum) {
  // The function keeps a mere view of the event's name until an icon lands, so the name must live
  // that long: pass a constant, not a temporary string.
  return [=] { Trigger(event, oldNum, newNum); };
}

void TopPlayerInfoView::AddFlyEnergy(int64_t changeNum, int64_t oldNum, int64_t newNum) {
  Fly(contentPane->flyEnergyTF, contentPane->energyTargetTf, std::min<int64_t>(changeNum, 35),
      [=, this, tell = Tells(Items::ENERGYNUM_ADD, oldNum, newNum)] {
        // The counter has to drop before the event is told, so that whoever answers it counts up
        // from the lowered number.
        checkEnergyAnimNormal(newNum);
        tell();
      });
}

void TopPlayerInfoView::AddFlyGold(int64_t changeNum, int64_t oldNum, int64_t newNum) {
  // One coin flies for every ten gained, but at least 1 and at most 35: 5 gold send 1, 120 send 12
  // and 1000 send 35.
  Fly(contentPane->flyGoldTF, contentPane->goldTargetTf, std::clamp<int64_t>(changeNum / 10, 1, 35),
      Tells(Items::GOLDNUM_ADD, oldNum, newNum));
}

void TopPlayerInfoView::AddFlyGem(int64_t changeNum) {
  // No event is told here; the icons just make the target pulse, so the number needs its update
  // from elsewhere.
  Fly(contentPane->flyGemTF, contentPane->gemTargetTf, std::min<int64_t>(changeNum, 15), {});
}

void TopPlayerInfoView::AddFlyUnionCoin(int64_t changeNum, int64_t oldNum, int64_t newNum) {
  // One icon for each coin, up to 35, whatever larger amount the event tells.
  Fly(contentPane->flyUnionCoinTF, contentPane->unionCoinTargetTf, std::min<int64_t>(changeNum, 35),
      Tells(Items::SELF_UNIONCOIN, oldNum, newNum));
}

void TopPlayerInfoView::AddFlyActivityWorkerGameCoin(int64_t changeNum, int64_t oldNum, int64_t newNum) {
  Fly(contentPane->flyActivity_workerGameCoinTf, contentPane->activity_workerGameCoinTf,
      std::min<int64_t>(changeNum, 35), Tells(Items::ACTIVITY_WORKERGAME_COIN, oldNum, newNum));
}

// ---- Notices

void TopPlayerInfoView::PlaceNotices(float seconds) {
  for (size_t i = 0; i < workerAniItems.size(); ++i) {
    // The parent is moved, not the item, as the item slides within it. The places lie at -60,
    // -150, -240 and so on, in the order of the list.
    Node* place = workerAniItems[i].second->GetNode()->Parent();
    Tween::Kill(place);
    Tween::MoveBox(place, {kKeep, -90 * float(i) - 60}, seconds);
  }
}

void TopPlayerInfoView::ShowWorkerNotice(int workerId, float share, const std::string& icon,
                                         const std::string& text) {
  // A worker whose notice is still on display gets new data in it instead of a second notice.
  auto found = std::ranges::find(workerAniItems, workerId, [](auto& item) { return item.first; });
  TopPlayerAniItem* item = found != workerAniItems.end() ? found->second : nullptr;
  // Items that have finished are used again before another copy is made.
  if (!item && !animItemPool.empty()) {
    item = animItemPool.back();
    animItemPool.pop_back();
  }
  // Each slides in a place of its own, which moves up.
  if (!item)
    item = contentPane->expAniItemPfb->GetNode()
               ->Parent()
               ->Copy(contentPane->expAniTf)
               ->GetAll<TopPlayerAniItem>(true)[0];
  if (found == workerAniItems.end()) {
    workerAniItems.emplace_back(workerId, item);
    item->GetNode()->Parent()->SetActive(true);
    // Without any time, so the new notice stands in its place at once instead of travelling there.
    PlaceNotices(0);
    // Set anew for each use, because an item from the pool may have served another worker before.
    // The item returns to the pool, its entry goes, and the remaining notices close the gap.
    item->delAniCallBack = [this, item, workerId] {
      animItemPool.push_back(item);
      // Searched by worker, since the positions in the list shift whenever an earlier notice ends.
      std::erase_if(workerAniItems, [&](auto& one) { return one.first == workerId; });
      PlaceNotices(0.15f);
    };
  }
  item->SetData(share, StaticConstants::roleHeadIconAtlasName, icon, text);
}

void TopPlayerInfoView::WorkerExpChange(const std::vector<WorkerExpData>& changes) {
  for (const WorkerExpData& change : changes) {
    auto worker = RoleDataProxy::inst()->GetWorker(change.id);
    if (!worker || !worker->config) continue;
    // A change of 0 stands for a worker who cannot gain more: the bar is full and the text says so
    // in red.
    bool isFull = change.changeExp == 0;
    // 30 of 120 gives 0.25; a maximum of zero or less counts as full and avoids the division.
    float share = isFull || worker->maxExp <= 0 ? 1 : float(worker->exp) / float(worker->maxExp);
    ShowWorkerNotice(change.id, share, worker->config->icon,
                     isFull ? "<color=#ff2828>" + LocalText("已满") + "</color>"
                            : Concat("+", change.changeExp, " ", LocalText("经验")));
  }
}

void TopPlayerInfoView::InventoryNumChange() {
  int64_t count = ItemBagProxy::inst()->GetEquipInventory(), limit = ItemBagProxy::inst()->bagCountLimit();
  // 30 of 50 gives 0.6. Without a limit the bar stays empty, and the text shows the two numbers
  // even when both are 0.
  contentPane->inventoryAni->SetData(limit > 0 ? float(count) / float(limit) : 0, "", "",
                                     limit > 0 && count == limit
                                         ? "<color=#ff2828>" + LocalText("已满") + "</color>"
                                         : Concat(count, "/", limit));
}

void TopPlayerInfoView::showMapCountLimit(bool show) {
  const auto& shop = ShopDataProxy::inst()->shopData;
  // shiftIn can be asked for by an event, and the limit is updated from several places, so the
  // pane is checked here too.
  if (!contentPane) return;
  bool isForPets = GUIManager::GetCurrWindowViewID().find("Pet") != std::string::npos;
  // Hidden in windows with "Pet" in their name, even while the shop is being designed. The numbers
  // below are filled in all the same.
  SetActive(contentPane->mapCountLimit, show && shop && !isForPets);
  if (!shop) return;
  int count = shop->indoorMapFurniture, limit = shop->furnitureLimit();
  // At least 1, so the slider keeps a range with a limit of 0. It is set before the value, which
  // is measured against it.
  contentPane->mapCountLimit->maximum = float(std::max(1, limit));
  contentPane->mapCountLimit->SetValue(float(count));
  contentPane->mapCountLimitText->text = Concat(count, "/", limit);
  // The warning colour begins when the limit is reached, not when it is passed: 20 of 20 is shown
  // in it, 19 of 20 is not.
  contentPane->mapCountLimitText->color = count < limit ? Color{} : kFullColor;
}

}  // namespace game
