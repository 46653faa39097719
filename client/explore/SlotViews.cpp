/*
 * Shows the parties that are out: as icons on a strip, in a pop-up that sells one more place, and
 * in a pop-up for a single party. The views read the slots that Journeys() holds and answer
 * presses with events or calls to scripts, so a slot's state is not changed here. The dock gives
 * each slot to its widget, which redraws itself as seconds pass, while the single party's view
 * runs a timer for as long as that party is away. That view needs setAdventureDataBySlot first,
 * since its other methods work on the slot found there.
 */
#include "client/explore/SlotViews.h"

#include "client/config/GameFacts.h"
#include "client/config/GemPrices.h"
#include "client/config/ShopConfig.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/LoopEventcomp.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/explore/AreaViews.h"
#include "client/steps/GuideManager.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/stores/HeroLimits.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::ExploreEvent;

constexpr float kSpringBackSeconds = 5;
constexpr Color kHomeColor{1, 0xD9 / 255.0f, 7 / 255.0f, 1};

// From 0 at the start to 1 at home: with 150 of 600 seconds left it is 1 - 0.25 = 0.75. A total of
// 0 counts as done, which also avoids dividing by it.
float ShareDone(const ExploreSlotData& slot) {
  return slot.exploreTotalTime > 0 ? 1 - float(slot.exploringRemainTime()) / float(slot.exploreTotalTime) : 1;
}

// Those that are left close up towards the third place.
int CloseGap(const SlotStrip::Counts& left) {
  // Counts of 2, 1, 0 and 3 give 2, by the first case. Counts of 0, 1, 1 and 2 give 4 - 3 = 1, by
  // the second. With fewer than three left in all, the result is below zero.
  return left[3] >= 2 && left[0] > 0 ? left[0] : left[0] + left[1] + left[2] + left[3] - 3;
}

}  // namespace

void CollectFinds(const ExploreSlotData& party) {
  PlaySound(kCollectSound);
  party.isRefuge() ? Tell("Request_RefugeEnd", party.slotId)
                   : Trigger(Events::REQUEST_EXPLOREEND, party.slotId);
}

// ---- ExploreSlotItem

void ExploreSlotItem::Start() {
  getBtn()->clicked.Add(this, [this] { onSlotBtnClick(); });
}

// The times of a pile would hide each other.
void ExploreSlotItem::SetAnimProgress(float progress) {
  StripSlot::SetAnimProgress(progress);
  timeText->GetNode()->SetActive(progress > 0.5f);
}

// Without a slot the widget just hides. For an idle one the new state is still noted before the
// return, so the next party to come home from this place counts as a change.
void ExploreSlotItem::UpdateState(const std::shared_ptr<ExploreSlotData>& slot) {
  if (!slot) return GetNode()->SetActive(false);
  data = slot;
  int before = std::exchange(slotState, slot->exploreState);
  liuguang->SetActive(slot->isFinished());
  if (slot->isIdle()) return;
  setIconData();
  shown_ = -1;
  if (slot->isExploring()) ShowTime();
  // ShowHome starts an endless pulse, so it runs on the change of state and not on each refresh,
  // which would make the pulse jump back to its beginning. As slotState starts at -1, a party that
  // is already home when first shown gets it too.
  if (slot->isFinished() && before != slotState) ShowHome();
}

// A refuge is asked for before the missing journey, so it gets its own icon even when its
// exploreId has no row. If the boss or the material has no row, the icon stays as it was.
void ExploreSlotItem::setIconData() {
  auto* journey = ExploreInstanceConfigManager::inst()->GetConfig(data->exploreId);
  if (data->isRefuge()) return icon->SetSprite(Journeys().refugeAtlas, Journeys().refugeIcon);
  if (!journey) return icon->clear();
  if (data->exploreType == int(kExploreTarget::Boss)) {
    if (auto* boss = MonsterConfigManager::inst()->GetConfig(journey->boss_id))
      icon->SetSprite(boss->monster_atlas, boss->monster_icon);
  } else if (auto* item = ItemconfigManager::inst()->GetConfig(MaterialOf(*journey, data->exploreType))) {
    icon->SetSprite(item->atlas, item->icon);
  }
}

// Runs each frame, but the text and the fill are set again just when the number of seconds differs
// from the one shown.
void ExploreSlotItem::Update() {
  if (data && data->isExploring() && shown_ != data->exploringRemainTime()) ShowTime();
}

void ExploreSlotItem::ShowTime() {
  shown_ = data->exploringRemainTime();
  // The widget may still carry the pulse, size and colour of a party that came home before, so all
  // three are reset before the new time is written.
  Tween::Kill(timeText->GetNode());
  timeText->GetNode()->SetScale(1);
  timeText->color = {};
  timeText->text = shown_ > 0 ? TimeUtils::timeSpanShort(shown_) : "0";
  coolBg->fill = ShareDone(*data);
}

void ExploreSlotItem::ShowHome() {
  Node* text = timeText->GetNode();
  timeText->text = LocalText("就绪");
  timeText->color = kHomeColor;
  coolBg->fill = 1;
  Tween::Kill(text);
  // Shrinks from 1.3 to normal size and back until something kills it, which ShowTime and a press
  // on a finished party do.
  Tween::Scale(text, 1, 0.5f).From(1.3).Ease(Ease::kInOutQuad).Loops(-1, true);
}

void ExploreSlotItem::onSlotBtnClick() {
  if (!data) return;
  if (data->isFinished()) {
    // The pulse ends with the press. A refresh that finds the same finished state does not start
    // it again.
    Tween::Kill(timeText->GetNode());
    timeText->GetNode()->SetScale(1);
    return CollectFinds(*data);
  }
  int slot = data->slotId;
  if (data->isExploring()) {
    data->isRefuge() ? Tell("ShowUI_RefugeAdventure", slot)
                     : Trigger(Events::ROLEADVENTUREBYSLOT_SHOWUI, slot);
  }
}

// ---- ExploreDock

void ExploreDock::Awake() {
  slots->closeGap = CloseGap;
  slots->onRefill.Add(this, [this](ESlotAnimType animType) { updateMakeSlots(animType); });
  exploreBtn->clicked.Add(this, [this] { onExploreBtnClick(); });
  GameTimer* timer = GameTimer::inst();
  if (!timer) return;
  auto* back =
      timer->AddLoopTimerComp(slots->GetNode(), kSpringBackSeconds, [this] { slots->springbackMethod(); });
  // Dragging sets the clock back to zero, so a strip that was about to spring back waits the full
  // five seconds from the start of the drag.
  slots->slotSR->onBeginDragHandle.Add(this, [back](Vec2) { back->_time = 0; });
}

// Idle slots are hidden but stay among the ids, so KeepOnly spares their widgets and drops those
// whose slot has left the list. A Refresh leaves slotIndex alone; other kinds number the slots
// anew in list order, the third getting 2. Positions are worked out last, when it is settled who
// is visible.
void ExploreDock::updateMakeSlots(ESlotAnimType animType) {
  std::vector<int> ids;
  for (auto& slot : Journeys().exploreSlotList()) {
    auto* widget = static_cast<ExploreSlotItem*>(slots->GetSlot(slot->slotId));
    if (animType != ESlotAnimType::Refresh) widget->slotIndex = int(ids.size());
    widget->GetNode()->SetActive(!slot->isIdle());
    widget->UpdateState(slot);
    ids.push_back(slot->slotId);
  }
  slots->KeepOnly(ids);
  slots->updateSlotsPos(animType);
  int idle = Journeys().SlotIdleCount();
  residueText->text = idle ? ToText(idle) : "+";
}

void ExploreDock::onExploreBtnClick() {
  ExploreDataProxy& store = Journeys();
  // The cases go in order: a free slot, no slots known at all, one more to buy, and none left to
  // buy. The chosen slot is noted in curSlotId before any event goes out.
  if (auto slot = store.GetFreeSlotData()) {
    store.curSlotId = slot->slotId;
    // What is known is seen at once; what is new of it follows.
    store.isOpenExplorePanel = store.ExploreList().empty();
    // With an empty list nothing opens at this point: the flag stays set and just the request goes
    // out.
    if (!store.isOpenExplorePanel) Trigger(Events::EXPLORE_SHOWUI);
    Trigger(Events::REQUEST_EXPLOREGROUPDATA);
  } else if (!store.slotCount()) {
    // A count of zero means that there is no list to judge by, so it is asked for before a place
    // is offered for sale.
    Trigger(Events::REQUEST_EXPLORESLOTDATA);
  } else if (FieldConfigManager::inst()->GetFieldConfig(FieldCostConfig::kJourney, store.slotCount() + 1)) {
    // The row looked up is that of the next place, but the view is given the present count: with 3
    // slots, row 4 must exist and 3 is passed on.
    Trigger(Events::EXPLOREBUYSLOT_SHOWUI, store.slotCount());
  } else {
    ShowTip("槽位已满", {}, kNoticeColor);
  }
}

// ---- ExploreBuySlotView

void ExploreBuySlotView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  ExploreBuySlotCom& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.toExploreBtn->clicked.Add(this, [this] {
    hide();
    Trigger(Events::EXPLORE_SHOWUI);
  });
  pane.place->onBuy = [this](int pay) { buyRoleSlotField(pay); };
}

void ExploreBuySlotView::buyRoleSlotField(int costType) { Trigger(Events::REQUEST_BUYEXPLORESLOT, costType); }

void ExploreBuySlotView::Init(int slotNum) {
  contentPane->place->Show(FieldCostConfig::kJourney, slotNum);
  ShowParties();
}

void ExploreBuySlotView::ShowParties() {
  auto& cells = contentPane->parties;
  // This is a copy, so taking out the idle ones leaves the store's list whole. Parties beyond the
  // number of cells are not drawn, and cells beyond the number of parties are hidden.
  auto out = Journeys().exploreSlotList();  // who is home first stands first
  std::erase_if(out, [](auto& slot) { return slot->isIdle(); });
  for (size_t i = 0; i < cells.size(); ++i) {
    cells[i]->GetNode()->SetActive(i < out.size());
    if (i < out.size()) cells[i]->UpdateState(out[i]);
  }
  CountdownText& next = *contentPane->nextHome;
  next.GetNode()->SetActive(!out.empty());
  if (out.empty()) return;
  if (out[0]->isExploring()) return next.CountTo(out[0]->homecoming.Time());
  // The countdown stops before the text is written, or its next step could write over the message.
  next.Stop();
  next.GetNode()->Get<Text>()->text = LocalText("有队伍回来了。点一下，看看收获！");
}

// ---- RoleAdventureView

void RoleAdventureItemUI::setData(const RoleHeroData& hero) {
  face->Show(hero);
  levelText->text = ToText(hero.level);
  expSlider->fill = ProgressOf(hero).share;
}

void RoleAdventureView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noRoleAndSettingAndEnergy;
  RoleAdventureComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.finishBtn->clicked.Add(this, [this] { Collect(); });
  pane.gemBtn->onBuy = [this] {
    // The party may have come home while the price was still on the button. Then the press
    // collects the finds and asks for no payment.
    if (!data || !data->isExploring()) return Collect();
    if (!gameFacts.isGuideOver()) GuideManager::inst()->secondIsNotWait = true;
    RoleDataProxy::inst()->roleHeroState = kRoleHeroChange::ExploreImmediately;
    Trigger(Events::REQUEST_EXPLOREIMMEDIATELY, data->slotId);
  };
}

void RoleAdventureView::onShown() { PlaySound(kOpenSound); }
// A timerId of 0 stands for no timer. Swapping it in while removing keeps an old id from being
// removed twice.
void RoleAdventureView::onHide() { GameTimer::inst()->RemoveTimer(std::exchange(timerId, 0)); }

void RoleAdventureView::Collect() {
  if (!data) return;
  if (!gameFacts.isGuideOver()) GuideManager::inst()->secondIsNotWait = false;
  int slot = data->slotId;
  hide();
  Trigger(Events::REQUEST_EXPLOREEND, slot);
}

void RoleAdventureView::setAdventureDataBySlot(int slotId) {
  auto slot = Journeys().GetSlotDataById(slotId);
  auto* journey = slot ? ExploreInstanceConfigManager::inst()->GetConfig(slot->exploreId) : nullptr;
  if (!journey) return hide();
  // Set before the calls below, because ShowFinds, setHeroData and setState read the party from
  // here.
  data = slot;
  RoleAdventureComp& pane = *contentPane;
  // Turns a difficulty of 1 to 3 into an index of 0 to 2. Values outside are pulled in, so 0 gives
  // 0 and 5 gives 2, and the array is not read past its end.
  size_t difficulty = size_t(std::clamp(journey->difficulty, 1, 3) - 1);
  pane.difficultyText->text = JourneyTitle(*journey);
  SetHeroSprite(pane.difficultyIcon, StaticConstants::diffIconName[difficulty]);
  pane.adventureIcon->SetSprite(StaticConstants::exploreAtlas, journey->instance_icon);
  ShowFinds(*journey);
  setHeroData();
  setState();
}

void RoleAdventureView::Refresh(int slotId) {
  if (data && data->slotId == slotId) setAdventureDataBySlot(slotId);
}

void RoleAdventureView::ShowFinds(const ExploreInstanceConfigData& journey) {
  contentPane->notBossObj->SetActive(!journey.isBoss());
  if (journey.isBoss()) return;
  // Heroes whose data is not found add no talent, so the range counts the boosts of those who are
  // known and of the item taken along.
  std::vector<const HeroTalentDataBase*> talents;
  for (int uid : data->heroInfoUIds)
    if (auto hero = RoleDataProxy::inst()->GetHeroDataByUid(uid)) talents.push_back(hero->talentConfig);
  JourneyBoost boost = JourneyBoost::Of(ItemconfigManager::inst()->GetConfig(data->useItemId), talents);
  FindsRange range = Journeys().FindsFor(journey, data->exploreType, boost.finds);
  contentPane->dungeonText->text = LocalText("{0} - {1}", {Grouped(range.least), Grouped(range.most)});
  if (auto* item = ItemconfigManager::inst()->GetConfig(MaterialOf(journey, data->exploreType)))
    contentPane->awardIcon->SetSprite(item->atlas, item->icon);
}

void RoleAdventureView::setHeroData() {
  if (!data) return;
  auto& cells = contentPane->heroes;
  for (size_t i = 0; i < cells.size(); ++i) {
    bool isThere = i < data->heroInfoUIds.size();
    // A hero who is not found leaves his own cell hidden; those after him do not move up.
    auto hero = isThere ? RoleDataProxy::inst()->GetHeroDataByUid(data->heroInfoUIds[i]) : nullptr;
    cells[i]->GetNode()->SetActive(hero != nullptr);
    if (hero) cells[i]->setData(*hero);
  }
}

void RoleAdventureView::setState() {
  if (!data) return;
  RoleAdventureComp& pane = *contentPane;
  pane.finishTextObj->SetActive(data->isFinished());
  pane.finishBtn->GetNode()->SetActive(data->isFinished());
  pane.gemBtn->GetNode()->SetActive(data->isExploring());
  pane.residueText->GetNode()->SetActive(data->isExploring());
  pane.dungeonSlider->fill = ShareDone(*data);
  // The old timer goes first, so repeated calls leave one running at most. Tick is then called at
  // once, or price and time would be stale for the first 0.3 seconds.
  GameTimer::inst()->RemoveTimer(std::exchange(timerId, 0));
  if (!data->isExploring()) return;
  Tick();
  timerId = GameTimer::inst()->AddTimer(this, 0.3f, 0, [this] { Tick(); });
}

void RoleAdventureView::Tick() {
  // Once the party is no longer away, setState removes the timer and shows the finish button. It
  // returns before calling Tick in that case, so the two do not call each other endlessly.
  if (!data->isExploring()) return setState();
  RoleAdventureComp& pane = *contentPane;
  int left = data->exploringRemainTime();
  bool isFree = UserDataProxy::inst()->playerData->exploreImmediatelyFreeCount > 0;
  pane.gemBtn->SetPrice(StaticConstants::gemID,
                        isFree ? 0 : DiamondCountUtils::GetExploreOrMakeEquipUpgradeDiamonds(left));
  pane.residueText->text = left > 0 ? TimeUtils::timeSpanStrip(left, true) : LocalText("{0}秒", {"0"});
  pane.dungeonSlider->fill = ShareDone(*data);
}

}  // namespace game
