/*
 * Shows the player's heroes and workers in one scrolling list and sells places for more heroes.
 * RolePanelUIView collects workers, heroes and doors whenever it is drawn or its tab changes, and
 * its scroller hands each entry to a RoleListItemUI, which becomes a hero's card, a worker's card
 * or a door. The kind it took on last also decides what a click does. Cells are reused, so timers,
 * tweens and borrowed heads of the former entry must be let go before the next is shown. The store
 * behind Heroes() carries the marks for news and slotComType, through which a click on a door
 * affects what RoleBuySlotView offers.
 */
#include "client/heroes/HeroListViews.h"

#include "client/config/GemPrices.h"
#include "client/config/MediaConfig.h"
#include "client/config/ShopConfig.h"
#include "client/config/Wording.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"
#include "engine/render/Scope.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;

// How a door looks: the name given to its node, a sprite from the icons atlas, and a caption that
// still has to go through LocalText.
struct Door {
  const char *name, *icon, *text;
};
Door DoorOf(kRoleItemType type) {
  switch (type) {
    case kRoleItemType::AddField:
      return {"addSlot", "expand", "新的栏位"};
    case kRoleItemType::AddNew:
      return {"addNew", "helmet", "空闲栏位"};
    case kRoleItemType::ExchangeHero:
      return {"exchangeHero", "trophy", "名人堂"};
    case kRoleItemType::RecruitHero:
      return {"recruitHero", "scroll", "英雄酒馆"};
    case kRoleItemType::RecoverHero:
      return {"allResting", "item_pot_of_food", "全部恢复"};
    default:
      return {"item", "none", ""};
  }
}

// Behind it waits something that the player has not looked at.
bool HasNews(kRoleItemType door) {
  // Used for the point on the door and for the one on the heroes' tab, so both agree. A mark alone
  // is not enough for the hall and the tavern: someone must be there to exchange, or costValue
  // must be below 1. Other kinds have no news.
  const RoleDataProxy& store = Heroes();
  switch (door) {
    case kRoleItemType::AddField:
      return store.hasCanBuyField;
    case kRoleItemType::ExchangeHero:
      return store.exchangeIsNew && store.hasCanExchangeHero();
    case kRoleItemType::RecruitHero:
      return store.recruitIsNew && store.costValue < 1;
    default:
      return false;
  }
}

}  // namespace

// ---- RoleHeroItemComp

void RoleHeroItemComp::Awake() {
  // The button does nothing until the guide reports isAllOver, so the tutorial can't be left
  // through it.
  treatBtn->clicked.Add(this, [this] {
    if (GuideDataProxy::inst()->CurInfo().isAllOver) Trigger(Events::SINGLEROLERESTING_SHOWUI, curData, 0);
  });
}

void RoleHeroItemComp::InitHeroData(const Hero& data) {
  curData = data;
  levelText->text = ToText(data->level);
  nameText->text = ColouredByRarity(LocalText(data->nickName), data->rarity());
  fightText->text = Grouped(data->fightingNum);
  face->ShowFrame(data->config, data->intelligence);
  // The head of the hero shown before goes back before the next is asked for. TakeHead overwrites
  // graphicDressUp, and with it the card's only hold on the old head, which would stay on the
  // stand.
  GiveHeadBack();
  Heroes().resetHeroGraphicDress(data->uid, [this](DressUpBase* head) { TakeHead(head); });
  stars->Show(*data);
  noWeaponObj->SetActive(!data->equip1.equipId);
  JudgeCanTransfer();
  JudgeHasRedPoint();
  setHeroState();
}

void RoleHeroItemComp::TakeHead(DressUpBase* head) {
  graphicDressUp = head;
  face->headStand->Borrow(head);
}

// Another card may have it by now.
void RoleHeroItemComp::GiveHeadBack() {
  // The pointer is emptied in any case, so a second call does nothing. The head itself moves only
  // if it still hangs on this card's stand; if another card has borrowed it since, it stays there.
  DressUpBase* head = std::exchange(graphicDressUp, nullptr);
  if (head && head->GetNode()->Parent() == face->headStand->GetNode())
    head->GetNode()->SetParent(FGUI::inst()->heroGraphicCacheParent, false);
}

void RoleHeroItemComp::setHeroState() {
  const RoleHeroData& hero = *curData;
  idleObj->SetActive(hero.isIdle());
  restingObj->SetActive(hero.isResting());
  exploreObj->SetActive(hero.isFighting());
  face->GetNode()->GetOrAdd<Tint>()->SetGrey(hero.isFighting());
  if (hero.isFighting()) CountState(exploreText, hero);
  // What follows concerns the bar and the countdown of a resting hero alone.
  if (!hero.isResting()) return;
  CountState(restingText, hero);
  // At least 1, so that equal start and end times don't divide by zero. With a start of 100, an
  // end of 400 and 75 left, the bar begins at 1 - 75/300 = 0.75 and takes 75 to reach 1, at an
  // even pace that matches the time passed.
  float whole = float(std::max(1, hero.endTime - hero.startTime));
  float left = float(hero.remainTime());
  // The card may be drawn again while its bar still runs. Without this, two tweens would write
  // different values to the same bar.
  Tween::Kill(restingBar);
  Tween::Value(restingBar, 1 - left / whole, 1, left, [bar = restingBar.Get()](float done) {
    bar->fill = done;
  }).Ease(Ease::kLinear);
}

void RoleHeroItemComp::JudgeCanTransfer() { transferObj->SetActive(Heroes().CanTransferNow(*curData)); }

void RoleHeroItemComp::JudgeHasRedPoint() {
  // The search through the bag comes last, so it is skipped for a hero who was already looked at
  // or is exploring. 2 is set by the hero's own window and keeps the point away even if better
  // pieces turn up.
  bool isShown = curData->hasRedPoint != 2 && !curData->isFighting() &&
                 !Heroes().GetHeroBestEquips(curData->uid).empty();
  if (isShown) curData->hasRedPoint = 1;
  redPoint->SetActive(isShown);
}

// ---- RoleListItemUI

void RoleListItemUI::Awake() {
  selfBtn->clicked.Add(this, [this] { BtnClickMethod(); });
}

void RoleListItemUI::OnDisable() {
  // The timer service can be gone when cells are switched off, hence the test. timerId goes back
  // to 0 in the same step, so no later call removes that timer a second time.
  if (GameTimer* timer = GameTimer::inst()) timer->RemoveTimer(std::exchange(timerId, 0));
}

// The tutorial finds cells by their names.
void RoleListItemUI::Become(kRoleItemType kind, const std::string& name) {
  type = kind;
  GetNode()->SetName(name);
  // Called directly to stop the timer of a former door. A cell that showed the healing of all and
  // now shows a hero would otherwise go on writing prices.
  OnDisable();
  hero->GetNode()->SetActive(kind == kRoleItemType::Hero);
  if (worker) worker->GetNode()->SetActive(kind == kRoleItemType::Worker);
  door->SetActive(kind != kRoleItemType::Hero && kind != kRoleItemType::Worker);
}

// The cell is named by the hero's uid, as a worker's is by his id, while doors have fixed names
// from DoorOf.
void RoleListItemUI::InitHeroData(const RoleHeroItemComp::Hero& hero_) {
  Become(kRoleItemType::Hero, ToText(hero_->uid));
  data = hero_;
  hero->InitHeroData(hero_);
}

void RoleListItemUI::InitWorkerData(const std::shared_ptr<WorkerData>& worker_) {
  // Most cells never show one.
  if (!worker) {
    Node* card = BuildLayout("workers/Card", selfBtn->GetNode());
    // Anchored to both corners with no margins, the card always fills the cell's button.
    card->MakeBox().SetAnchors({0, 0}, {1, 1});
    card->GetBox()->Fill(0, 0, 0, 0);
    worker = card->Get<WorkerItemComp>();
  }
  Become(kRoleItemType::Worker, ToText(worker_->id));
  workerData = worker_;
  worker->InitWorkerData(*worker_);
}

void RoleListItemUI::InitDoor(kRoleItemType door_) {
  Door looks = DoorOf(door_);
  // Must come before the timer below is started, since Become removes whatever timer the cell has.
  Become(door_, looks.name);
  doorIcon->SetSprite("icons", looks.icon);
  doorTxt->text = LocalText(looks.text);
  bool isSlot = door_ == kRoleItemType::AddField;
  middleText->GetNode()->SetActive(isSlot);
  // The price belongs to the place after the last one owned: with 4 places, row 5 is read. A
  // player below the level of that row sees the level needed, others that a place can be unlocked.
  int next = Heroes().heroFieldCount + 1;
  auto* price = isSlot ? FieldConfigManager::inst()->GetFieldConfig(FieldCostConfig::kHero, next) : nullptr;
  if (price)
    middleText->text = gameFacts.playerLevel() >= price->level
                           ? LocalText("可解锁一个栏位")
                           : LocalText("<color=#B63801>{0}级</color>+1个栏位", {Grouped(price->level)});
  doorPoint->SetActive(HasNews(door_));
  healing->SetActive(door_ == kRoleItemType::RecoverHero);
  if (door_ != kRoleItemType::RecoverHero) return;
  // Written once at once, as the timer would leave the former texts standing until its first call.
  ShowHealAll(itemNumText, gemNumText);
  timerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { ShowHealAll(itemNumText, gemNumText); });
}

void RoleListItemUI::BtnClickMethod() {
  RoleDataProxy& store = Heroes();
  switch (type) {
    case kRoleItemType::Hero:
      return Trigger(Events::ROLEINFO_SHOWUI, data->uid);
    case kRoleItemType::Worker:
      // A hired worker opens his own window; for the others the click leads to recruiting.
      if (workerData->state == EWorkerState::Unlock)
        return Trigger(GameEventType::WorkerCompEvent::SHOWUI_WORKERINFOUI, workerData);
      return Trigger(GameEventType::WorkerCompEvent::Worker_ClickToRecruit, workerData->id, true,
                     std::function<void()>());
    // With slotComType at 1, Newcomer finds nobody, so a place bought from here is offered without
    // a hero. While an unlocking is still under way the value is left alone, because it belongs to
    // the hero of that purchase.
    case kRoleItemType::AddField:
      // Whoever one is bought for already comes all the same.
      if (!NetworkEvent::inst()->IsWaiting(Request_Hero_FieldUnlock::wCmd, "")) store.slotComType = 1;
      store.hasCanBuyField = false;
      Trigger(Events::BUYSLOT_SHOWUI, store.heroFieldCount);
      // That window covers no list, which would draw anew when it comes back.
      return Trigger(Events::ROLEISSHOWING_SHOWUI);
    case kRoleItemType::AddNew:
      return Tell("ShowUI_RoleAddNew");
    case kRoleItemType::ExchangeHero:
      // The mark is cleared at the click. The point on the cell follows when the list is drawn
      // again, for InitDoor asks HasNews each time.
      store.exchangeIsNew = false;
      return Tell("ShowUI_RoleExchange");
    case kRoleItemType::RecruitHero:
      store.enterType = 0;
      store.recruitIsNew = false;
      return Trigger(Events::ROLERECRUIT_SHOWUI);
    case kRoleItemType::RecoverHero:
      return Trigger(Events::ALLROLERESTING_SHOWUI);
    // The kind of a cell that has not been filled yet; a click on it does nothing.
    case kRoleItemType::max:
      return;
  }
}

// ---- RolePanelUIView

void RolePanelUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  RolePanelComp& pane = *contentPane;
  roleType = 0;  // a new layout begins there: nobody has looked at the workers on it
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.tabs->OnSelectedIndexValueChange = [this](int index) { typeSelectedChange(index); };
  cells_ = SimpleScroller<RoleListItemUI>(pane.list, 0);
  cells_.setItemRenderer([this](int index, RoleListItemUI* cell) {
    // One renderer serves both tabs, because roleType is read when a cell is drawn. On the heroes'
    // tab the doors take the first places: with 3 doors, cells 0 to 2 are doors and cell 3 shows
    // heroDatas[0].
    size_t place = size_t(index);
    if (roleType == 1) return cell->InitWorkerData(workerDatas[place]);
    if (place < doors_.size()) return cell->InitDoor(doors_[place]);
    cell->InitHeroData(heroDatas[place - doors_.size()]);
  });
}

void RolePanelUIView::setData() {
  // The lists have to be collected first: setTextData counts workerDatas and looks through doors_,
  // which are filled here.
  typeSelectedChange(contentPane->tabs->selectedIndex());
  setTextData();
}

void RolePanelUIView::shiftIn() {
  PopupView::shiftIn();
  setData();
}

void RolePanelUIView::onHide() {
  Heroes().ClearHeroGraphicDressCache();
  // Closing the window on the workers' tab counts as having seen them, just like changing to the
  // other tab.
  if (roleType == 1) WorkersSeen();
}

// Who is new stays marked while the player looks: cells are drawn more than once.
void RolePanelUIView::WorkersSeen() {
  // Stops early when nobody is new, so the main screen isn't asked to refresh its points for
  // nothing.
  if (!Heroes().workerRedPointShow()) return;
  for (auto& worker : workerDatas) worker->isNew = false;
  contentPane->workerPoint->SetActive(false);
  Trigger(GameEventType::REFRESHMAINUIREDPOINT);
}

void RolePanelUIView::toggleIndexSet(int index) {
  // Choosing the tab that is already open changes no value and so wouldn't reach the handler; the
  // list is drawn directly instead. Otherwise the handler collects the lists before the texts are
  // set.
  if (index == contentPane->tabs->selectedIndex()) return setData();
  contentPane->tabs->SetselectedIndex(index);
  setTextData();
}

void RolePanelUIView::typeSelectedChange(int index) {
  PlaySound(kTabSound);
  // roleType must change before the cells are counted anew, since their renderer goes by it. The
  // old value tells whether the workers were just on display; they are marked as seen before their
  // list is replaced.
  int last = std::exchange(roleType, index);
  if (last == 1 && index != 1) WorkersSeen();
  workerDatas = Heroes().WorkerList();
  std::erase_if(workerDatas, [](auto& worker) { return !worker->canShow(); });
  // Stable, so that workers who compare as equal keep the store's order and don't swap places from
  // one drawing to the next.
  std::ranges::stable_sort(workerDatas, [](auto& a, auto& b) { return a->CompareTo(*b) < 0; });
  heroDatas = Heroes().HeroListSort();
  ListDoors();
  // The tutorial points at cells.
  contentPane->list->movable = !GuideDataProxy::inst()->CurInfo().Running();
  if (last != index) cells_.setCount(0);  // another list begins at its start
  cells_.setCount(int(index == 1 ? workerDatas.size() : doors_.size() + heroDatas.size()));
}

void RolePanelUIView::ListDoors() {
  RoleDataProxy& store = Heroes();
  doors_.clear();
  // A free place gives the door to fill it, a full house the door to buy one more, and a full
  // house at its limit neither. The list thus begins with two to four doors.
  bool hasRoom = store.FieldNumAbtractHeroNum() > 0;
  if (hasRoom || !store.JudgeHeroFieldIsMax())
    doors_.push_back(hasRoom ? kRoleItemType::AddNew : kRoleItemType::AddField);
  doors_.push_back(kRoleItemType::ExchangeHero);
  doors_.push_back(kRoleItemType::RecruitHero);
  if (!store.GetRestingStateHeroCount().empty()) doors_.push_back(kRoleItemType::RecoverHero);
}

void RolePanelUIView::setTextData() {
  RoleDataProxy& store = Heroes();
  RolePanelComp& pane = *contentPane;
  pane.heroCountTxt->text = pane.heroCountOnTxt->text =
      Concat(LocalText("空闲英雄"), " ", store.GetIdleStateHeroCount(), "/", store.HeroList.size());
  // Only unlocked workers count as hired, but the total is of those left after the filter, so
  // hidden ones don't appear in it. Both tabs' counts are right whichever is open, as both lists
  // are collected each time.
  auto hired =
      std::ranges::count_if(workerDatas, [](auto& one) { return one->state == EWorkerState::Unlock; });
  pane.workerCountTxt->text = pane.workerCountOnTxt->text =
      Concat(LocalText("工匠"), " ", hired, "/", workerDatas.size());
  pane.workerPoint->SetActive(store.workerRedPointShow());
  pane.heroPoint->SetActive(std::ranges::any_of(doors_, HasNews));
}

// ---- RoleBuySlotView

// Who comes as soon as there is room, and for how much gold.
static std::optional<std::pair<std::string, int64_t>> Newcomer() {
  // An exchanged hero comes with slotComType 2, a recruit with 0, and the latter only if he isn't
  // paid in gems, isn't recruited yet and has a profession. An offer of type 2 that can't be found
  // ends at the next test, as 2 is not 0. An empty result means nobody comes, whereas a sum of 0
  // means that somebody comes free.
  const RoleDataProxy& store = Heroes();
  if (store.slotComType == 2)
    if (auto offer = store.GetExchangeDataById(store.exchangeHeroId))
      return std::pair(LocalText(offer->nickName), offer->unlockCost);
  if (store.slotComType != 0 || store.buyHeroCostType == int(EGoldOrGem::Gem)) return {};
  auto recruit = store.GetCurIndexRecruitData(store.buyHeroIndex);
  if (!recruit || recruit->recruitState || !recruit->professionCfg) return {};
  bool isFree = UserDataProxy::inst()->playerData->heroBuyFreeCount > 0;
  return std::pair(CallingText(recruit->professionCfg->name, recruit->gender),
                   int64_t(isFree ? 0 : recruit->recruitCostGold));
}

void RoleBuySlotView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->place->onBuy = [this](int pay) { buyRoleSlotField(pay); };
}

// Who has gold for the place alone would pay for it, and nobody comes.
void RoleBuySlotView::buyRoleSlotField(int costType) {
  auto* place =
      FieldConfigManager::inst()->GetFieldConfig(FieldCostConfig::kHero, Heroes().heroFieldCount + 1);
  auto newcomer = Newcomer();
  // Gold has to cover both sums. If the place costs 1000 and the hero 500, a player with 1200 is
  // stopped here and no request leaves. Other ways of paying, or a place without a newcomer, go
  // straight to the request.
  if (costType == BuyPlace::kGold && place && newcomer &&
      !HasMoney(StaticConstants::glodID, place->money + newcomer->second))
    return;
  Trigger(Events::REQUEST_BUYNEWSLOT, costType);
}

void RoleBuySlotView::Init(int slotNum) {
  contentPane->place->Show(FieldCostConfig::kHero, slotNum);
  // The random tip stands only while nobody is waiting to move in; otherwise the newcomer's name
  // and price replace it.
  std::string hint = LocalText(GameTipsConfigManager::inst()->GetRandomTipsByType(TipsType::HeroBuySlot));
  if (auto newcomer = Newcomer()) {
    auto& [name, gold] = *newcomer;
    hint = LocalText("栏位都住满了。买下新栏位，这位英雄马上加入：{0}（{1}）",
                     {name, gold ? LocalText("另付{0}新币", {Grouped(gold)}) : LocalText("免费")});
  }
  contentPane->place->hintText->text = hint;
}

}  // namespace game
