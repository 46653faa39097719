/*
 * Fills the two popup lists from which a party is put together, one of heroes and one of boost
 * items. Each view reads the stores, keeps the result in a vector and gives its scroller a count;
 * the renderer then looks up the vector by cell number. A tap on a cell runs the callback that
 * came with its data, whereupon the view hides and an event carries the choice on, so neither view
 * changes the party itself. The list of heroes may begin with an extra cell for healing all who
 * rest.
 */
#include "client/explore/ChoiceViews.h"

#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/explore/SlotViews.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/stores/HeroLimits.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"

namespace game {
namespace {

using Events = GameEventType::ExploreEvent;
using Heroes = GameEventType::RoleEvent;

constexpr int kNoSuchItem = 30;

}  // namespace

// ---- ExploreSelectHeroItem

void ExploreSelectHeroItem::Awake() {
  // The state is tested at the tap, so a cell that was filled again answers for its present data.
  // Null data stands for the heal-all cell. A hero who is neither resting nor idle gets no answer.
  selfBtn->clicked.Add(this, [this] {
    if (!data) return Trigger(Heroes::ALLROLERESTING_SHOWUI);
    if (data->isResting()) return Trigger(Heroes::SINGLEROLERESTING_SHOWUI, data, 0);
    if (data->isIdle() && addComHandler) addComHandler(data->uid);
  });
  infoBtn->clicked.Add(this, [this] {
    if (data) Trigger(Heroes::ROLEINFO_SHOWUI, data->uid);
  });
}

void ExploreSelectHeroItem::setData(const Hero& hero, const std::function<void(int heroUid)>& addAction,
                                    float canAddExp) {
  data = hero;
  addComHandler = addAction;
  // This cell may have shown the heal-all entry before, and its repeating timer must not run on
  // under a hero. The id becomes 0 so that a later call does not name a timer that is gone.
  GameTimer::inst()->RemoveTimer(std::exchange(timerId, 0));
  GetNode()->SetName(ToText(hero->uid));
  heroObj->SetActive(true);
  restObj->SetActive(false);
  face->Show(*hero);
  face->GetNode()->GetOrAdd<Tint>()->SetGrey(hero->isResting());
  stars->Show(*hero);
  levelText->text = ToText(hero->level);
  nameText->text = ColouredByRarity(LocalText(hero->nickName), hero->rarity());
  powerText->text = Grouped(hero->fightingNum);
  idleObj->SetActive(hero->isIdle());
  restingObj->SetActive(hero->isResting());
  if (hero->isResting()) restText->CountTo(hero->stateEnd.Time());
  ShowExperience(canAddExp);
}

// What he has, and what the journey would add.
void ExploreSelectHeroItem::ShowExperience(float canAddExp) {
  // With share 0.4 and after 0.7 the solid bar stands at 0.4 and the blinking one at 0.7. With
  // after 1.3 the blinking bar is capped at 1 and an idle hero also gets the up sign.
  HeroProgress progress = ProgressOf(*data, canAddExp);
  bool grows = progress.Grows();
  levelSlider->fill = progress.share;
  tweenImage->fill = std::min(1.0f, progress.after);
  upObj->SetActive(progress.after >= 1 && data->isIdle());
  limitTx->GetNode()->SetActive(progress.isLimited);
  // Ends the endless blinking of whoever was in this cell before, which would otherwise go on when
  // the new hero gains nothing.
  Tween::Kill(tweenImage);
  if (grows) Tween::Fade(tweenImage, 0.8f, 1.2f).From(0.0).Loops(-1);
}

void ExploreSelectHeroItem::setAllTreatData() {
  data = nullptr;
  GetNode()->SetName("allResting");
  heroObj->SetActive(false);
  restObj->SetActive(true);
  ShowHealAll(itemNumText, gemNumText);
  // The entry can be filled twice without a hero in between; without this a second timer would run
  // beside the first.
  GameTimer::inst()->RemoveTimer(timerId);
  timerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { ShowHealAll(itemNumText, gemNumText); });
}

// ---- ExploreSelectHeroView

void ExploreSelectHeroView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->tavernBtn->clicked.Add(this, [] { Tell("ShowUI_RoleAddNew"); });
  contentPane->homeBtn->clicked.Add(this, [this] {
    hide();
    // The finished party is looked up at the tap. If there is none by then, the window just
    // closes.
    if (auto party = ExploreDataProxy::inst()->GetFinishedSlotData()) CollectFinds(*party);
  });
  cells_ = SimpleScroller<ExploreSelectHeroItem>(contentPane->scrollView, 0);
  cells_.setItemRenderer([this](int cell, ExploreSelectHeroItem* item) {
    // With the extra cell in front, cell 1 shows hero 0; without it, cell 0 does. The flag counts
    // as 1 or 0 both here and in the count that setData gives.
    if (isHaveRestHero && cell == 0) return item->setAllTreatData();
    item->setData(
        allNotSelectHeroes[size_t(cell - isHaveRestHero)], [this](int heroUid) { AddHeroComplete(heroUid); },
        canAddExpNum);
  });
}

// Fills the list again with the last arguments, as heroes may have changed meanwhile. Before the
// first setData exploreId is 0 and there is nothing to repeat.
void ExploreSelectHeroView::shiftIn() {
  PopupView::shiftIn();
  if (exploreId) setData(index, exploreId, curItemAddPercent);
}

void ExploreSelectHeroView::setData(int place, int journey, float itemAddPercent) {
  RoleDataProxy* heroes = RoleDataProxy::inst();
  heroes->curExploreSelectHeroIndex = index = place;
  exploreId = journey;
  curItemAddPercent = itemAddPercent;
  auto* row = ExploreInstanceConfigManager::inst()->GetConfig(journey);
  auto area = row ? ExploreDataProxy::inst()->GetGroupDataByGroupId(row->instance_group) : nullptr;
  // With an area factor of 1.5, 100 experience and an item factor of 1.2 each hero would gain 180.
  // An unknown journey or area gives 0.
  canAddExpNum = area ? area->AddExpPercent() * float(row->hero_exp) * itemAddPercent : 0;
  allNotSelectHeroes = heroes->GetNotFightingStateHeroList();
  isHaveRestHero = !heroes->GetRestingStateHeroCount().empty();
  contentPane->emptyText->GetNode()->SetActive(allNotSelectHeroes.empty());
  contentPane->emptyText->text = LocalText(heroes->HeroList.empty() ? "您还没有英雄" : "没有空闲的英雄");
  ShowHome();
  // Comes last because the renderer reads both the vector and the flag set above.
  cells_.setCount(int(allNotSelectHeroes.size()) + isHaveRestHero);
}

void ExploreSelectHeroView::ShowHome() {
  constexpr float kEdge = 6, kBottom = 16, kRoom = 124;
  bool isHome = ExploreDataProxy::inst()->HasFinishExplore();
  contentPane->homeBtn->GetNode()->SetActive(isHome);
  contentPane->tavernBtn->GetNode()->SetActive(!isHome);
  // The home button needs room below the list, so the bottom inset grows from 16 to 140.
  contentPane->scrollView->GetNode()->GetBox()->Fill(kEdge, isHome ? kBottom + kRoom : kBottom, kEdge, kEdge);
}

void ExploreSelectHeroView::AddHeroComplete(int heroUid) {
  hide();
  Trigger(Events::EXPLOREPREPAREADD_COM, heroUid, index);
}

void ExploreSelectHeroView::RemoveHeroComplete(int heroUid, int place) {
  hide();
  // Takes the place from the caller, since this can run in a window that was opened without
  // setData.
  index = place;
  Trigger(Events::EXPLOREPREPAREREMOVE_COM, heroUid, index);
}

// ---- ExploreUseItemView

void ExploreIntensifyItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    if (!data) return;
    // A count below 1 brings a hint and leaves the window open, so the player can pick something
    // else.
    if (data->count < 1) return Tell("ShowUI_GameHintUI", kNoSuchItem);
    if (onclickCallBack) onclickCallBack(data->ID);
  });
  infoBtn->clicked.Add(this, [this] {
    if (data) Trigger(GameEventType::BagEvent::BAG_SHOW_ITEMINFO, data->ID);
  });
}

void ExploreIntensifyItem::setData(const std::shared_ptr<Item>& item,
                                   const std::function<void(int)>& onclick) {
  if (!item) return;
  data = item;
  onclickCallBack = onclick;
  GetNode()->SetName(ToText(item->ID));
  icon->SetSprite(item->row->atlas, item->row->icon);
  nameText->text = LocalText(item->row->name);
  desText->text = LocalText(item->row->desc);
  numText->text = ToText(item->count);
  numText->color = item->count > 0 ? Color() : kRefusalColor;
}

void ExploreUseItemView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  cells_ = SimpleScroller<ExploreIntensifyItem>(contentPane->scrollView, 0);
  cells_.setItemRenderer([this](int cell, ExploreIntensifyItem* item) {
    item->setData(allItems[size_t(cell)], [this](int itemId) { OnItemClick(itemId); });
  });
}

void ExploreUseItemView::GetItemLists(int itemType) {
  // Another type leaves the list as it was.
  if (itemType != kBoosts) return;
  contentPane->titleText->text = LocalText("选择强化");
  allItems = ItemBagProxy::inst()->GetItemsByTypes(JourneyBoost::Kinds(), true);
  contentPane->emptyTBox->text = LocalText("无加成道具");
  contentPane->emptyTBox->GetNode()->SetActive(allItems.empty());
  cells_.setCount(int(allItems.size()));
}

void ExploreUseItemView::OnItemClick(int itemId) {
  hide();
  Trigger(Events::EXPLOREUSEITEM_COMPLETE, itemId);
}

}  // namespace game
