/*
 * Shows the areas to explore with their targets and levels, and sends the player's choices on as
 * events. The panel takes the groups from ExploreDataProxy and gives each to an area row, which
 * fills its progress part and its target widgets. The info and unlock windows are filled by
 * setData with a group id instead, and hide themselves if that id is unknown. Names, prices and
 * gains come from the config tables, looked up by group and level. Groups are only read here: a
 * tap triggers an event, and the widgets change when setData runs again.
 */
#include "client/explore/AreaViews.h"

#include "client/config/StoreConfig.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/heroes/HeroWidgets.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"
#include "client/ui/UnionBuffItem.h"

namespace game {
namespace {

using Events = GameEventType::ExploreEvent;

constexpr float kLeastSeen = 0.05f;   // of a bar
constexpr float kBesideLock = 0.75f;  // what a locked target will bring, smaller than what is open
constexpr Color kFullColor{0x57 / 255.0f, 1, 0x3B / 255.0f, 1}, kBusyColor{1, 0xD9 / 255.0f, 7 / 255.0f, 1};
constexpr Color kAimColor{0xA2 / 255.0f, 0x65 / 255.0f, 0x74 / 255.0f, 1};
constexpr Color kPaperColor{0xF6 / 255.0f, 0xE6 / 255.0f, 0xC4 / 255.0f, 1},
    kWoodColor{0x4A / 255.0f, 0x24 / 255.0f, 0x10 / 255.0f, 1};

// A bar keeps a sliver even when empty: 0 of 100 gives 0.05, 30 of 100 gives 0.3 and 150 of 100
// gives 1. A whole of 0 or less counts as full, which also avoids dividing by zero.
float ShareOf(int64_t part, int64_t whole) {
  return whole > 0 ? std::clamp(float(part) / float(whole), kLeastSeen, 1.0f) : 1;
}

// The area's first to third material, if the level is about one.
std::string MaterialOf(const ExploreInstanceLvConfigData& level) {
  auto* area = ExploreInstanceConfigManager::inst()->GetConfigByGroupId(level.instance_id);
  if (!area || level.effect_id.empty()) return "";
  // Only the first entry counts: 1 and 2 pick their own drop, and other numbers the third.
  int which = level.effect_id[0];
  auto* item = ItemconfigManager::inst()->GetConfig(which == 1   ? area->drop1_id
                                                    : which == 2 ? area->drop2_id
                                                                 : area->drop3_id);
  return item ? LocalText(item->name) : "";
}

}  // namespace

std::string AreaName(int groupId) {
  auto* boss = ExploreInstanceConfigManager::inst()->GetConfigByGroupId(groupId);
  return boss ? LocalText(boss->instance_name) : "";
}

std::string JourneyTitle(const ExploreInstanceConfigData& journey, bool isColoured) {
  // The clamp comes before the cast, since difficulty 0 would otherwise become -1 and then a huge
  // index. Difficulty 2 gives index 1, and 5 gives 2.
  size_t difficulty = size_t(std::clamp(journey.difficulty, 1, 3) - 1);
  std::string hard = LocalText(StaticConstants::diffType[difficulty]);
  if (isColoured) hard = Concat("<color=", StaticConstants::diffColor[difficulty], ">", hard, "</color>");
  return LocalText("{0}  {1}", {LocalText(journey.instance_name), hard});
}

std::string GainText(const ExploreInstanceLvConfigData& level) {
  // Both texts get the same values in this order: {0} is the amount and {1} the material, which is
  // empty if none is found.
  std::vector<std::string> values{Grouped(level.effect_num), MaterialOf(level)};
  return WithMore(LocalText(level.effect_dec1, values), LocalText(level.effect_dec2, values));
}

bool IsMore(const ExploreInstanceLvConfigData& level) {
  constexpr int kMaterials = 1, kExperience = 6;
  return level.effect_type == kMaterials || level.effect_type == kExperience;
}

void ShowScene(GUIIcon* picture, int groupId) {
  if (auto* boss = ExploreInstanceConfigManager::inst()->GetConfigByGroupId(groupId))
    picture->SetSprite("areas", boss->scenes);
}

// ---- ExploreProgress

void ExploreProgress::Show(int groupId, int level, int exp) {
  if (auto* boss = ExploreInstanceConfigManager::inst()->GetConfigByGroupId(groupId))
    icon->SetSprite(StaticConstants::exploreAtlas, boss->instance_icon);
  nameText->text = AreaName(groupId);
  levelText->text = ToText(level);
  // No row above the current level means it is the last: the bar is full, the text says max, and
  // the return keeps the lines below from using a null next.
  auto* next = AreaLevels().GetConfigDataByGroupAndLevel(groupId, level + 1);
  nextObj->SetActive(next);
  scheduleText->text = next ? Concat(Grouped(exp), "/", Grouped(next->need_instance_exp)) : "max";
  scheduleSlider->fill = next ? ShareOf(exp, next->need_instance_exp) : 1;
  if (!next) return;
  nextIcon->SetSprite(next->effect_atlas, next->effect_icon);
  nextUpObj->SetActive(IsMore(*next));
}

// ---- ExploreSmallItemView

void ExploreSmallItemView::Awake() {
  selfBtn->clicked.Add(this, [this] {
    int group = groupData->groupData.groupId;
    // An open area leads to the preparations, with the target's type less one, so type 1 goes out
    // as 0. An area that can be unlocked leads to the unlock window, and a locked one does
    // nothing.
    if (groupData->isOpen())
      Trigger(Events::EXPLOREPREPARE_SHOWUI, group, data.type - 1);
    else if (groupData->groupData.groupState == int(EExploreGroupState::CanUnlock))
      Trigger(Events::EXPLOREUNLOCK_SHOWUI, group);
  });
}

// A material need only be unlocked, but the boss must be idle too, so nobody sets out while it is
// being fought, waits or is ready. In an open area both the tap and the grey look rest on this.
bool ExploreSmallItemView::CanLeave() const {
  bool isBoss = data.type == int(kExploreTarget::Boss);
  return data.unlockState &&
         (!isBoss || groupData->groupData.bossExploreState == int(EBossExploreState::EB_Idle));
}

void ExploreSmallItemView::setData(const std::shared_ptr<ExploreGroup>& group, int exploreIndex) {
  groupData = group;
  // The target is copied while the group is shared: a new boss state in that group reaches
  // CanLeave at once, a new unlockState only with the next setData.
  data = group->explores[size_t(exploreIndex)];
  GetNode()->SetName(ToText(data.id));  // the tutorial finds it by that
  // A target counts as locked only inside an open area; a closed area shows a lock of its own.
  bool isBoss = data.type == int(kExploreTarget::Boss), isLocked = group->isOpen() && !data.unlockState;
  bossBgImg->SetActive(isBoss);
  bossKeyObj->SetActive(isBoss && data.unlockState);
  findsObj->SetActive(isBoss && data.unlockState &&
                      group->groupData.bossExploreState == int(EBossExploreState::EB_Ready));
  lockObj->SetActive(isLocked);
  icon->GetNode()->SetScale(isLocked ? kBesideLock : 1);
  // Set back first, because ShowBoss and ShowMaterial fill these only in some states, and an
  // earlier countdown or colour would stay.
  stateTime->GetNode()->SetActive(false);
  stateText->text = "";
  stateText->color = {};
  stateText->GetNode()->Parent()->SetActive(data.unlockState);
  aimText->text = !isBoss ? LocalText("探索区域") : data.unlockState ? "" : LocalText("挑战头目");
  aimText->color = isLocked ? Color() : kAimColor;
  aimText->outlineColor = isLocked ? kWoodColor : kPaperColor;
  isBoss ? ShowBoss() : ShowMaterial();
  if (isLocked) ShowLock();
  // In an area that can be unlocked the targets are grey yet can be pressed, since the tap opens
  // the unlock window.
  selfBtn->interactable =
      group->isOpen() ? CanLeave() : group->groupData.groupState == int(EExploreGroupState::CanUnlock);
  for (Node* part : {icon->GetNode(), bossBgImg.Get()}) GUIHelper::SetUIGray(part, !CanLeave());
}

void ExploreSmallItemView::ShowBoss() {
  if (auto* boss = MonsterConfigManager::inst()->GetConfig(data.id)) {
    icon->SetSprite(boss->monster_atlas, boss->monster_icon);
    nameText->text = LocalText(boss->monster_name);
  }
  if (!data.unlockState) return;
  // The picture is named by number: area 3 has the key 60003.
  keyIcon->SetSprite("item_atlas", ToText(60000 + groupData->groupData.groupId));
  switch (EBossExploreState(groupData->groupData.bossExploreState)) {
    case EBossExploreState::EB_Idle:
      stateText->text = LocalText("可挑战");
      stateText->color = kFullColor;
      break;
    case EBossExploreState::EB_FightIng:
      stateText->text = LocalText("挑战中");
      stateText->color = kBusyColor;
      break;
    case EBossExploreState::EB_Wait:
      stateTime->GetNode()->SetActive(true);
      stateTime->CountTo(groupData->bossEnd.Time());
      break;
    case EBossExploreState::EB_Ready:
      stateText->text = LocalText("就绪");
      stateText->color = kFullColor;
      break;
  }
}

void ExploreSmallItemView::ShowMaterial() {
  auto item = ItemBagProxy::inst()->GetItem(data.id);
  if (!item) return;
  icon->SetSprite(item->row->atlas, item->row->icon);
  nameText->text = LocalText(item->row->name);
  if (!data.unlockState) return;
  // One limit serves all materials; a stock at or above it turns green.
  int64_t limit = UserDataProxy::inst()->playerData->pileLimit;
  stateText->text = Concat(Grouped(item->count), "/", Grouped(limit));
  if (item->count >= limit) stateText->color = kFullColor;
}

void ExploreSmallItemView::ShowLock() {
  int group = groupData->groupData.groupId;
  // exp counts from the start of the present level, so the total of the levels before is added to
  // make it comparable with the total for unlockLevel. If level 3 starts at 300 and exp is 50,
  // done is 350; against a need of 1000 the bar stands at 0.35.
  int64_t done = AreaLevels().GetExpByCurLevel(groupData->groupData.level, group) + groupData->groupData.exp;
  lockText->text = LocalText("{0}{1}级解锁", {AreaName(group), Grouped(data.unlockLevel)});
  int64_t need = AreaLevels().GetExpByCurLevel(data.unlockLevel, group);
  lockSlider->fill = ShareOf(done, need);
  lockScheduleText->text = Concat(LocalText("经验:"), Grouped(done), "/", Grouped(need));
}

// ---- ExploreItemView

void ExploreItemView::Awake() {
  upgradeBtn->clicked.Add(this, [this] { Trigger(Events::EXPLOREINFO_SHOWUI, data->groupData.groupId); });
  unlockBtn->clicked.Add(this, [this] { Trigger(Events::EXPLOREUNLOCK_SHOWUI, data->groupData.groupId); });
}

void ExploreItemView::setData(const std::shared_ptr<ExploreGroup>& group) {
  data = group;
  const ExploreGroupData& area = group->groupData;
  bool isLocked = area.groupState == int(EExploreGroupState::Locked);
  progress->Show(area.groupId, area.level, area.exp);
  ShowScene(scene, area.groupId);
  mist->SetActive(!group->isOpen());
  progress->knownObj->SetActive(group->isOpen());
  upgradeBtn->GetNode()->SetActive(group->isOpen());
  lockObj->SetActive(!group->isOpen());
  unlockBtn->GetNode()->SetActive(!isLocked && !group->isOpen());
  auto* first = AreaLevels().GetConfigDataByGroupAndLevel(area.groupId, 1);
  if (first) priceText->text = PriceText(StaticConstants::glodID, first->unlock_gold);
  // A locked area names the one whose id is one lower: area 4 asks for a level of area 3. One that
  // can be unlocked shows the word for its cost instead.
  lockText->text = isLocked ? LocalText("{0}到达{1}级可解锁",
                                        {AreaName(area.groupId - 1), Grouped(group->unlockNextExploreLevel)})
                            : LocalText("花费");
  // Widgets beyond the number of targets are hidden, and the second test keeps setData within
  // explores.
  for (size_t i = 0; i < smallItems.size(); ++i) {
    smallItems[i]->GetNode()->SetActive(i < group->explores.size());
    if (i < group->explores.size()) smallItems[i]->setData(group, int(i));
  }
}

// ---- ExplorePanelView

void ExplorePanelView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::selfUnionToken;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  areas_ = SimpleScroller<ExploreItemView>(contentPane->scrollView, 0);
  areas_.setItemRenderer([this](int index, ExploreItemView* row) { row->setData(groupData[size_t(index)]); });
}

void ExplorePanelView::onShown() {
  PlaySound(kOpenSound);
  UpdateUnoinBuffInfo();
  setData();
}
void ExplorePanelView::onHide() { PlaySound(kTabSound); }

void ExplorePanelView::shiftIn() {
  PopupView::shiftIn();
  setData();
}

// The tutorial points at what stands there.
void ExplorePanelView::setData() {
  contentPane->scrollView->movable = !GuideDataProxy::inst()->CurInfo().Running();
  // The renderer looks rows up in groupData by index, so the list must be replaced before the
  // count is set.
  groupData = ExploreDataProxy::inst()->ExploreList();
  areas_.setCount(int(groupData.size()));
}

void ExplorePanelView::UpdateUnoinBuffInfo() { UnionBuffItem::UpdateAll(contentPane->GetNode()); }

// Searches the list of the last setData, so the panel must have been shown first; an unknown id
// leads to the first row.
void ExplorePanelView::jumpToTargetExplore(int exploreGroupId) {
  auto found =
      std::ranges::find(groupData, exploreGroupId, [](auto& group) { return group->groupData.groupId; });
  areas_.setItemByIndex(found == groupData.end() ? 0 : int(found - groupData.begin()));
}

// ---- ExploreInfoView

void ExploreInfoItemView::setData(const ExploreInstanceLvConfigData& level, int curLevel) {
  // With curLevel 3, levels 1 to 3 are reached, 4 is marked as the next, and from 5 on the rows
  // fade to 0.6.
  bool isReached = level.instance_lv <= curLevel;
  levelText->text = ToText(level.instance_lv);
  gainText->text = GainText(level);
  icon->SetSprite(level.effect_atlas, level.effect_icon);
  upObj->SetActive(IsMore(level));
  unlockObj->SetActive(isReached);
  selectObj->SetActive(level.instance_lv == curLevel + 1);
  GetNode()->GetOrAdd<CanvasGroup>()->SetAlpha(level.instance_lv > curLevel + 1 ? 0.6f : 1);
}

void ExploreInfoView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  levels_ = SimpleScroller<ExploreInfoItemView>(contentPane->scrollView, 1);
  levels_.setItemRenderer(
      [this](int index, ExploreInfoItemView* row) { row->setData(*cfgData[size_t(index)], curLevel); });
}

void ExploreInfoView::onShown() { PlaySound(kOpenSound); }

void ExploreInfoView::setData(int groupId) {
  auto group = ExploreDataProxy::inst()->GetGroupDataByGroupId(groupId);
  if (!group) return hide();
  // curLevel and cfgData must both be in place before setCount, as the renderer reads them for
  // each row.
  curLevel = group->groupData.level;
  contentPane->progress->Show(groupId, curLevel, group->groupData.exp);
  cfgData = AreaLevels().GetConfigDataByGroup(groupId);
  levels_.setCount(int(cfgData.size()));
  levels_.setItemByIndex(curLevel);
}

// ---- ExploreUnlockView

void ExploreUnlockView::onInit() {
  isShowResPanel = true;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->goldBtn->onBuy = [this] { UnlockExplore(0); };
  contentPane->gemBtn->onBuy = [this] { UnlockExplore(1); };
}

// Only sends the request and leaves the window open. groupId_ comes from the last setData that
// found all it needed.
void ExploreUnlockView::UnlockExplore(int costType) {
  Trigger(Events::REQUEST_EXPLOREUNLOCK, groupId_, costType);
}

void ExploreUnlockView::onShown() { PlaySound(kOpenSound); }
void ExploreUnlockView::onHide() { PlaySound(kTabSound); }

void ExploreUnlockView::setData(int groupId) {
  auto group = ExploreDataProxy::inst()->GetGroupDataByGroupId(groupId);
  auto* row = AreaLevels().GetConfigDataByGroupAndLevel(groupId, 1);
  auto* boss = ExploreInstanceConfigManager::inst()->GetConfigByGroupId(groupId);
  // All three must be found before anything is filled or groupId_ changes; the name and both
  // prices come from the row of level 1.
  if (!group || !row || !boss) return hide();
  groupId_ = groupId;
  ExploreUnlockCom& pane = *contentPane;
  pane.desText->text = LocalText("解锁{0}冒险吗？", {LocalText(row->instance_name)});
  pane.headIcon->SetSprite(StaticConstants::exploreAtlas, boss->instance_icon);
  for (size_t i = 0; i < pane.icons.size(); ++i)
    if (auto* item = ItemconfigManager::inst()->GetConfig(group->explores[i].id))
      pane.icons[i]->SetSprite(item->atlas, item->icon);
  pane.goldBtn->SetPrice(StaticConstants::glodID, row->unlock_gold);
  pane.gemBtn->SetPrice(StaticConstants::gemID, row->unlock_diamond);
}

}  // namespace game
