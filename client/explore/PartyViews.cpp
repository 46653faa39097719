/*
 * Lets the player gather a party for one target of an area and sends it off. setData picks the
 * area and target, setDifficultyData finds the matching row in curExploreCfg, and places are then
 * filled by suggestion, tap or drag. ShowJourney and the ShowParty within it reckon power, time
 * and finds anew from party_, selectItem and curDiff. Setting out runs from clickExploreStartBtn
 * through SetOut to Leave, and isLeaving_ holds that state until the request is refused or lost,
 * or the window closes.
 */
#include "client/explore/PartyViews.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/explore/ChoiceViews.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/stores/HeroLimits.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/CommonReward.h"
#include "client/ui/FGUI.h"
#include "client/ui/GameMsgTipSystem.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::ExploreEvent;

enum { kLeaveSound = 149 };
constexpr float kLeaveSeconds = 1.5f;

}  // namespace

// ---- ExplorePrepareView

void ExplorePrepareView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  WireButtons();
  InitComponent();
  auto& cards = contentPane->allHeroes;
  for (size_t i = 0; i < cards.size(); ++i) {
    cards[i]->index = int(i);
    cards[i]->onClick = [this](int place) { clickPlace(place); };
    cards[i]->onDropped = [this](int from, int to) {
      // Both heroes stay in the party, so their isSelect marks stay as they are and Put isn't
      // needed. One of the two places may be empty.
      std::swap(party_[size_t(from)], party_[size_t(to)]);
      Trigger(Events::REFRESH_SORTHEROLIST);
      Tell("Refresh_SortHeroList");
      for (int place : {from, to}) contentPane->allHeroes[size_t(place)]->CheckPosAndProfessionType();
    };
  }
  // Whoever could not leave can try again.
  auto stay = [this] {
    // Reacts only if this window was about to leave, and clears the mark first, so that
    // ShowJourney makes the buttons usable again.
    if (std::exchange(isLeaving_, false)) ShowJourney();
  };
  Journeys().onRefused.Add(contentObject, [stay](Refused) { stay(); });
  Journeys().onLost.Add(contentObject, stay);
  // What made the way shorter may end while he chooses.
  auto reckon = [this] {
    if (isShowing) ShowJourney();
  };
  EventController::inst()->AddListener(GameEventType::GlobalBuffEvent::GLOBALBUFF_DELBUFFITEM,
                                       contentPane.Get(), [reckon](int) { reckon(); });
  UserDataProxy::inst()->onUnionSkills.Add(contentObject, reckon);
}

void ExplorePrepareView::WireButtons() {
  ExplorePrepareCom& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.infoBtn->clicked.Add(this, [this] { Trigger(Events::EXPLOREINFO_SHOWUI, data->groupData.groupId); });
  // One step beyond either end does no harm, as setDifficultyData keeps the value between 1 and 3.
  pane.leftBtn->clicked.Add(this, [this] { setDifficultyData(curDiff - 1); });
  pane.rightBtn->clicked.Add(this, [this] { setDifficultyData(curDiff + 1); });
  pane.exploreBtn->clicked.Add(this, [this] { clickExploreStartBtn(); });
  pane.useItemBtn->clicked.Add(this, [this] {
    // The button has two roles: with nothing chosen it opens the choice, otherwise it takes the
    // chosen item away again.
    if (!selectItem) return Trigger(Events::EXPLOREUSEITEM_SHOWUI, int(ExploreUseItemView::kBoosts));
    ShowTip("{0}已移除", {LocalText(selectItem->name)}, GUIHelper::GetColorByColorHex("FFEA00"));
    selectItem = nullptr;
    ShowJourney();
  });
  pane.showItemBtn->clicked.Add(this, [this, &pane] {
    if (selectItem)
      Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO,
              CommonRewardData(selectItem->id, 1, 1, selectItem->type), pane.showItemBtn->GetNode());
  });
  pane.showTalentBtn->clicked.Add(this, [this] { ExplainTalent(); });
  WireFacts();
}

void ExplorePrepareView::WireFacts() {
  auto explain = [this](Button* fact, const char* title, const char* text) {
    fact->clicked.Add(this, [fact, title, text] {
      Trigger(GameEventType::CommonEvent::COMMONMORETITLECONTENT_SETINFO, LocalText(title), LocalText(text),
              fact->GetNode());
    });
  };
  explain(contentPane->suggestBtn, "每位英雄建议战力", "每位英雄最好有这么强。");
  explain(contentPane->timeBtn, "探险时间", "去的英雄越多，回来得越快。");
  explain(contentPane->partyBtn, "全队战力", "前面是这支队伍的，后面是这里大约需要的。");
}

void ExplorePrepareView::onShown() { PlaySound(kOpenSound); }

void ExplorePrepareView::onHide() {
  for (Hero& hero : party_) {
    // The mark sits on the hero, who lives on in RoleDataProxy. Left set, it would make AddHeroCom
    // turn him down from then on.
    if (hero) hero->isSelect = false;
    hero = nullptr;
  }
  // Whoever stands there next time greets, and says nothing of this one's place.
  for (auto& card : contentPane->allHeroes) card->Show(nullptr, true);
  selectItem = nullptr;
  // With 0 the next journey shows its suggested power at once instead of counting from this one's.
  suggestFight = 0;
  // A departure still waiting in SetOut finds this cleared, and Leave sends nothing.
  isLeaving_ = false;
}

void ExplorePrepareView::shiftIn() {
  PopupView::shiftIn();
  DropAbsent();
}

void ExplorePrepareView::DropAbsent() {
  if (!data) return;
  auto& heroes = RoleDataProxy::inst()->HeroList;
  for (int place = 0; place < int(party_.size()); ++place) {
    const Hero& hero = party_[size_t(place)];
    // Drops whoever is no longer idle or has gone from the list of heroes, for either can happen
    // while another window lies above this one.
    if (hero && (!hero->isIdle() || !std::ranges::count(heroes, hero))) Put(place, nullptr);
  }
  ShowJourney();
}

bool ExplorePrepareView::ShowAgain() {
  if (data) ShowJourney();
  return data != nullptr;
}

void ExplorePrepareView::setData(int group, int clickIndex) {
  // The window may be open for another area already, so the old party and item are let go before
  // the new data comes in.
  onHide();
  data = Journeys().GetGroupDataByGroupId(group);
  if (!data) return hide();
  curIndex = clickIndex;
  setDifficultyData(1);
  // Asked again because setDifficultyData sets data to null when the area has no row for this
  // difficulty.
  if (data) setAutomaticHeroData();
}

void ExplorePrepareView::refreshData() {
  if (data) setAutomaticHeroData();
}

void ExplorePrepareView::setDifficultyData(int difficulty) {
  curDiff = std::clamp(difficulty, 1, 3);
  // Bosses have rows of their own, under type 2; ordinary targets use type 1. A difficulty that is
  // still locked can be looked at too: ShowJourney only disables the button for setting out.
  curExploreCfg = ExploreInstanceConfigManager::inst()->GetDataByTypeAndDifficultyGroup(
      data->groupData.groupId, isBoss() ? 2 : 1, curDiff);
  if (!curExploreCfg) {
    data = nullptr;
    return hide();
  }
  // Another difficulty may open fewer places. Whoever stands in a closed one is sent back, or he
  // would stay marked and count towards the power.
  for (int place = 0; place < int(party_.size()); ++place)
    if (!IsPlaceOpen(*curExploreCfg, place)) Put(place, nullptr);
  ShowJourney();
}

// ---- Who goes

void ExplorePrepareView::Put(int place, const Hero& hero) {
  Hero& now = party_[size_t(place)];
  // Changes to a place that bring or remove a hero should come through here, so that isSelect
  // agrees with party_. The old mark goes before the new one is set, so putting the same hero back
  // leaves him marked.
  if (now) now->isSelect = false;
  now = hero;
  if (now) now->isSelect = true;
}

void ExplorePrepareView::setAutomaticHeroData() {
  RoleDataProxy* heroes = RoleDataProxy::inst();
  for (int place = 0; place < int(party_.size()); ++place) {
    // Fills only open places that are still empty, so what the player chose is kept. A uid of -1
    // means there is no suggestion for the place.
    if (party_[size_t(place)] || !IsPlaceOpen(*curExploreCfg, place)) continue;
    int uid = heroes->GetHeroUidByExploreIndex(place);
    if (uid != -1) Put(place, heroes->GetHeroDataByUid(uid));
  }
  ShowJourney();
}

// Nobody is driven from his place.
void ExplorePrepareView::AddHeroCom(int heroUid, int place) {
  Hero hero = RoleDataProxy::inst()->GetHeroDataByUid(heroUid);
  // A hero who is already chosen is turned down, so nobody can stand in two places.
  if (!data || !hero || !hero->isIdle() || hero->isSelect) return;
  auto isFree = [this](int at) {
    return at >= 0 && at < int(party_.size()) && !party_[size_t(at)] && IsPlaceOpen(*curExploreCfg, at);
  };
  // The wanted place wins if it is free, otherwise the first free one from the left. With 0 and 2
  // taken, a wish for 2 ends at 1. If none is free the loop runs out and the next line gives up.
  for (int at = 0; !isFree(place) && at < int(party_.size()); ++at) place = at;
  if (!isFree(place)) return;
  Put(place, hero);
  ShowParty();
  contentPane->allHeroes[size_t(place)]->CheckPosAndProfessionType();
}

void ExplorePrepareView::RemoveHeroCom(int heroUid, int place) {
  if (!data || place < 0 || place >= int(party_.size())) return;
  // The uid must still match, so a late request can't remove someone who has taken the place
  // since.
  if (party_[size_t(place)] && party_[size_t(place)]->uid == heroUid) Put(place, nullptr);
  ShowParty();
}

void ExplorePrepareView::clickPlace(int place) {
  // A negative place becomes a huge number as size_t, so one comparison covers both ends.
  if (!curExploreCfg || size_t(place) >= party_.size()) return;
  if (const Hero& hero = party_[size_t(place)]) return RemoveHeroCom(hero->uid, place);
  Trigger(Events::EXPLOREHERO_SHOWUI, place, curExploreCfg->id, Boost().experience);
}

int ExplorePrepareView::HeroCount() const {
  return int(std::ranges::count_if(party_, [](auto& hero) { return hero != nullptr; }));
}

JourneyBoost ExplorePrepareView::Boost() const {
  std::vector<const HeroTalentDataBase*> talents;
  for (auto& hero : party_)
    if (hero) talents.push_back(hero->talentConfig);
  // Reckoned anew at each call, as it depends on the item and on the talents of the whole party. A
  // hero who joins can therefore change the power of the others.
  return JourneyBoost::Of(selectItem, talents);
}

int ExplorePrepareView::PowerOf(const RoleHeroData& hero) const {
  // Only the basic attack is boosted, and what it adds is turned into power and rounded up. With a
  // boost of 0.25, a basic attack of 201 and a rate of 1.5 it is 75.375, so 76 is added to
  // fightingNum.
  float more = Boost().attack * float(hero.attributeConfig.atk_basic);
  return hero.fightingNum + int(std::ceil(WorldPar(Par::PowerOfAttack) * more));
}

void ExplorePrepareView::ShowParty() {
  ExplorePrepareCom& pane = *contentPane;
  JourneyBoost boost = Boost();
  int sum = 0;
  // The sum must be complete before the first card is shown, since each card judges its hero's
  // mood by the party's power as well as his own.
  for (auto& hero : party_) sum += hero ? PowerOf(*hero) : 0;
  float gain = data->AddExpPercent() * float(curExploreCfg->hero_exp) * boost.experience;
  for (size_t i = 0; i < party_.size(); ++i) {
    ExploreHeroItemView& card = *pane.allHeroes[i];
    // Comes first, because setHeroTween works with the hero the card holds. Empty places are shown
    // too, so that a card whose hero left is cleared.
    card.Show(party_[i], IsPlaceOpen(*curExploreCfg, int(i)));
    if (!party_[i]) continue;
    card.setHeroTween(gain);
    card.setHeroFighit(PowerOf(*party_[i]), *curExploreCfg, sum);
  }
  // The number of heroes, the area, the boost and the buffs running now all go into the time,
  // which is why the end of a buff has to bring the player back through here.
  int seconds = JourneyTime(*curExploreCfg, HeroCount(), data->exploreTimePercent, boost.time, BuffsNow());
  pane.timeText->text = TimeUtils::timeSpanStrip(seconds, true);
  pane.heroNumText->text = ToText(HeroCount());
  pane.partyText->text = StockText(sum, curExploreCfg->team_strength);
  setAwardItemData();
  RefreshShowTalent();
}

// A talent that enough others answer to helps all of them.
void ExplorePrepareView::RefreshShowTalent() {
  constexpr int kNeeded = 3;
  selectTalent.reset();
  for (auto& hero : party_) {
    auto ring = hero && hero->talentConfig ? hero->talentConfig->GetRingVal() : std::nullopt;
    // The first talent in the order of places wins; later ones are passed over.
    if (selectTalent || !ring) continue;
    auto answers = [&](auto& one) { return one && one->config->type == ring->GetRingHeroType(); };
    // The hero who brings the talent counts too if his own type fits. With a ring for type 2 and
    // party types 2, 2, 1, 2 there are three answers, which is enough; with only two the talent
    // isn't shown.
    if (std::ranges::count_if(party_, answers) < kNeeded) continue;
    selectTalent = ring;
    selectTalent->isOpen = true;
  }
  contentPane->showTalentBtn->GetNode()->SetActive(selectTalent.has_value());
  if (!selectTalent) return;
  if (auto* skill = HeroSkillShowConfigManager::inst()->GetConfig(selectTalent->talentId))
    contentPane->talentIcon->SetSprite(skill->skill_atlas, skill->skill_icon);
}

void ExplorePrepareView::ExplainTalent() {
  if (!selectTalent) return;
  std::string name = LocalText(selectTalent->talentDesc);
  const HeroBuffConfigData* buff = HeroBuffConfigManager::inst()->GetConfig(selectTalent->type);
  std::string effect = buff ? LocalText(buff->name, {Grouped(selectTalent->value)}) : "";
  // When the effect reads the same as the name, it is left out rather than shown twice.
  Trigger(GameEventType::CommonEvent::COMMONMORETITLECONTENT_SETINFO, name, effect == name ? "" : effect,
          contentPane->showTalentBtn->GetNode());
}

// ---- Where they go

void ExplorePrepareView::ShowJourney() {
  // No row means that nothing has been chosen yet or that setDifficultyData found none, and the
  // rest reads the row throughout.
  if (!curExploreCfg) return;
  ExplorePrepareCom& pane = *contentPane;
  const ExploreGroupData& area = data->groupData;
  pane.progress->Show(area.groupId, area.level, area.exp);
  ShowScene(pane.scene, area.groupId);
  pane.difficultyText->text = LocalText(StaticConstants::diffType[curDiff - 1]);
  pane.difficultyText->color = GUIHelper::GetColorByColorHex(StaticConstants::diffColor[curDiff - 1]);
  SetHeroSprite(pane.difficultyIcon, StaticConstants::diffIconName[curDiff - 1]);
  for (size_t i = 0; i < pane.points.size(); ++i)
    pane.points[i]->color = Color(1, 1, 1, int(i) + 1 == curDiff ? 1 : 0.35f);
  pane.leftBtn->interactable = !isLeaving_ && curDiff > 1;
  pane.rightBtn->interactable = !isLeaving_ && curDiff < 3;
  // The number runs from the last suggestion to the new one, say from 1200 to 1800. The first time
  // `before` is 0, and it starts at its goal, so nothing seems to move.
  int before = std::exchange(suggestFight, curExploreCfg->recommend_power);
  Tween::Kill(pane.suggestText);
  Tween::Count(pane.suggestText, before ? before : suggestFight, suggestFight, 0.8f,
               [text = pane.suggestText.Get()](int64_t now) { text->text = Grouped(now); })
      .Ease(Ease::kOutExpo);
  // A locked difficulty shows the level it needs in place of the usual word, and its button can't
  // be pressed.
  bool isOpen = curDiff <= data->difficult;
  pane.exploreText->text =
      isOpen ? LocalText("探索") : LocalText("{0}级解锁", {Grouped(data->dfficLevel[size_t(curDiff - 1)])});
  pane.exploreBtn->interactable = isOpen && !isLeaving_;
  ShowBoss();
  ShowBoost();
  ShowParty();
}

void ExplorePrepareView::ShowBoss() {
  auto* boss = isBoss() ? MonsterConfigManager::inst()->GetConfig(curExploreCfg->boss_id) : nullptr;
  contentPane->bossObj->SetActive(boss);
  if (!boss) return;
  contentPane->bossIcon->SetSprite(boss->monster_atlas, boss->monster_icon);
  contentPane->bossText->text = LocalText(boss->monster_name);
}

void ExplorePrepareView::ShowBoost() {
  ExplorePrepareCom& pane = *contentPane;
  pane.showItemBtn->GetNode()->SetActive(selectItem);
  pane.useItemText->text = selectItem ? LocalText(selectItem->name) : LocalText("选择强化");
  if (selectItem)
    pane.useItemIcon->SetSprite(selectItem->atlas, selectItem->icon);
  else
    pane.useItemIcon->SetSprite("icons", "item_backpack");
  size_t owned = ItemBagProxy::inst()->GetItemsByTypes(JourneyBoost::Kinds(), false).size();
  // How many he owns matters only while he has yet to choose, so the number is hidden once an item
  // is set.
  pane.useItemNumObj->SetActive(!selectItem);
  pane.useItemNumText->text = ToText(owned);
}

void ExplorePrepareView::setAwardItemData() {
  ExplorePrepareCom& pane = *contentPane;
  // A boss fills four cells and any other target one, so those of the last choice are hidden
  // first.
  for (auto& cell : pane.allItem) cell->GetNode()->SetActive(false);
  float boost = Boost().finds;
  pane.stockObj->SetActive(!isBoss());
  auto show = [&](int cell, int target) {
    pane.allItem[size_t(cell)]->setData(MaterialOf(*curExploreCfg, target),
                                        Journeys().FindsFor(*curExploreCfg, target, boost));
  };
  if (isBoss()) {
    // Targets count from 1 and cells from 0: the three materials take cells 0 to 2, and the key
    // takes cell 3.
    for (int target = 1; target <= 3; ++target) show(target - 1, target);
    return pane.allItem[3]->setRandomData(curDiff, data->groupData.groupId);
  }
  // curIndex counts from 0, so 1 means target 2. Its finds still go into the first cell.
  show(0, curIndex + 1);
  pane.limitText->text =
      Concat(Grouped(ItemBagProxy::inst()->resItemCount(MaterialOf(*curExploreCfg, curIndex + 1))), "/",
             Grouped(UserDataProxy::inst()->playerData->pileLimit));
}

void ExplorePrepareView::SelectItemComplete(int itemId) {
  // An unknown id leaves nothing chosen, even if there was an item before.
  selectItem = ItemconfigManager::inst()->GetConfig(itemId);
  if (!selectItem || !data) return;
  ShowTip("{0}添加为强化品", {LocalText(selectItem->name)}, GUIHelper::GetColorByColorHex("FFEA00"));
  ShowJourney();
}

// ---- Off they go

void ExplorePrepareView::clickExploreStartBtn() {
  auto slot = Journeys().GetFreeSlotData();
  if (!slot) return ShowTip("无可用探索栏位");
  // Kept now and read by Leave after the questions and the wait, so the request names the slot
  // that was found here.
  Journeys().curSlotId = slot->slotId;
  if (!HeroCount()) return ShowTip("请先选择英雄参战");
  std::string broken;
  for (auto& hero : party_) {
    auto* piece = hero ? EquipConfigManager::inst()->GetEquipInfoConfig(hero->brokenEquip.equipId) : nullptr;
    // Names are joined with a dot between them, and none before the first. Heroes with nothing
    // broken add nothing.
    if (piece) broken += (broken.empty() ? "" : " · ") + piece->name();
  }
  auto leave = [this] {
    // A boss brings several things, so no single material is looked up and 0 stands in its place.
    // Without a row there is no question about room.
    int material = isBoss() ? 0 : MaterialOf(*curExploreCfg, curIndex + 1);
    const itemConfig* row = ItemconfigManager::inst()->GetConfig(material);
    int64_t limit = UserDataProxy::inst()->playerData->pileLimit;
    // Asks as soon as the store is full: with a limit of 5000, 4999 sets out at once and 5000 asks
    // first.
    if (!row || ItemBagProxy::inst()->resItemCount(material) < limit) return SetOut();
    std::string question =
        LocalText("仓库里放不下更多了：{0}，{1}。多出来的只换一点新币。升级储物箱能多放一些。仍然出发吗？",
                  {LocalText(row->name), Concat(Grouped(limit), "/", Grouped(limit))});
    Trigger(GameEventType::SHOWUI_OKCANCLE_MSGBOX, question, engine::Bind(this, [this] { SetOut(); }));
  };
  // The two questions come one after the other: broken equipment first, and the one about room
  // only once the player accepts that.
  if (broken.empty()) return leave();
  // What broke may be seen nowhere else: whoever stays for it comes to its repair.
  GUIManager::OpenView<MsgBoxUIView>([=, this](MsgBoxUIView* box) {
    box->setMsgTextWithCancleBtn(LocalText("出发后，损坏的装备就无法修复了：{0}。仍然出发吗？", {broken}),
                                 "确认", "维修");
    box->okBtnOnclick = engine::Bind(this, leave);
    box->otherwise = engine::Bind(this, [this] {
      // The answer may come after this window has closed or while the game changes its state, and
      // then the repair isn't opened.
      if (isShowing && !gameFacts.isChangingState())
        Trigger(GameEventType::RoleEvent::SHOWUI_EQUIPDAMAGEDINFO);
    });
  });
}

void ExplorePrepareView::SetOut() {
  // Set before ShowJourney, which reads it to disable setting out and the change of difficulty.
  isLeaving_ = true;
  ShowJourney();
  for (auto& card : contentPane->allHeroes) card->Strike();
  PlaySound(kLeaveSound);
  // The mask lasts exactly as long as the wait below, so the party can't be changed between the
  // strike and the request.
  FGUI::inst()->showGlobalMask(kLeaveSeconds);
  Tween::Wait(this, kLeaveSeconds).OnEnd(this, [this] { Leave(); });
}

void ExplorePrepareView::Leave() {
  // Closing the window or a refusal during the wait clears the mark, and then no request goes out.
  // It stays set after sending, which keeps the buttons disabled until an answer or the closing.
  if (!isLeaving_) return;
  ExploreSlot party;
  party.slotId = Journeys().curSlotId;
  party.exploreId = curExploreCfg->id;
  party.exploreType = curIndex + 1;
  for (int place = 0; place < int(party_.size()); ++place) {
    const Hero& hero = party_[size_t(place)];
    // One entry for each place, in order: the hero's uid, 0 for an open place left empty, -1 for a
    // closed one. Hero 17 in front, an empty place and a closed one give 17, 0, -1.
    party.heroInfoUIds.push_back(hero ? hero->uid : IsPlaceOpen(*curExploreCfg, place) ? 0 : -1);
  }
  Trigger(Events::REQUEST_EXPLORESTART, party, selectItem ? selectItem->id : 0);
}

}  // namespace game
