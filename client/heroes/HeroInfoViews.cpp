/*
 * Fills the window about a single hero and leads from there to what can be done with him.
 * setHeroInfoData looks him up by uid, keeps him in data and heroUid, and then lets one Show
 * method after another draw its part of the layout from these two. Turning the page, coming back
 * to the window and the end of automatic equipping lead to the same method, so the window follows
 * what the store holds at that moment. Buttons change nothing on the hero themselves: they send
 * events, messages to scripts or requests, or open another view. Most Show methods read data
 * unchecked, so a hero must have been found before they run.
 */
#include "client/heroes/HeroInfoViews.h"

#include "client/config/Wording.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/Tips.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/stores/HeroLimits.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;

constexpr int kWearAllSound = 129;

}  // namespace

void RoleHeroInfoView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSettingAndEnergy;
  RoleHeroInfoComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  // As an event, so that he is still seen when the screen has been turned.
  pager_.Use(
      pane.leftBtn, pane.rightBtn,
      [this](int uid, int step) { return data ? Heroes().GetNearHeroData(data, step < 0) : uid; },
      [](int uid) { Trigger(Events::ROLEINFO_SHOWUI, uid); });
  // Index 0 is the page of values, 1 the page of skills. Entering the skills goes back to the
  // first one, whichever was open before.
  pane.tabs->OnSelectedIndexValueChange = [this](int index) {
    PlaySound(kTabSound);
    contentPane->infoPage->SetActive(index == 0);
    contentPane->skillPage->SetActive(index == 1);
    if (index == 1) contentPane->skillTabs->SetselectedIndex(0);
  };
  pane.skillTabs->OnSelectedIndexValueChange = [this](int index) {
    PlaySound(kClickSound);
    ShowSkill(index);
  };
  WireActions();
}

// Every button here goes through the helper below, which drops the click while data is null. The
// actions can therefore read data and heroUid without a test of their own; a new button wired past
// the helper would need one.
void RoleHeroInfoView::WireActions() {
  RoleHeroInfoComp& pane = *contentPane;
  // Scripts may open the window before they say who is meant.
  auto on = [this](Button* button, auto act) {
    // The action is copied into the handler, because the helper's own parameter is gone long
    // before a click comes.
    button->clicked.Add(this, [this, act] {
      if (data) act();
    });
  };
  on(pane.useExpBtn, [this] {
    if (!IsAway("英雄探索期间不能使用经验卡")) Trigger(Events::ROLEUSEEXPITEM_SHOWUI, heroUid);
  });
  on(pane.transferBtn, [this] {
    if (!IsAway("英雄探索期间不能转职")) Trigger(Events::ROLETRANSFER_SHOWUI, heroUid);
  });
  on(pane.professionBtn, [this] { Trigger(Events::SHOWUI_TRANSFERPREVIEW, data->id); });
  on(pane.attributeBtn, [this] {
    if (!contentPane->showCAttPanel) return Tell("ShowUI_RoleAtt", heroUid);
    Trigger(Events::SHOWUI_ROLEHEROATTVIEW, data->attributeConfig);
  });
  on(pane.wearAllBtn, [this] { equipAllWear(); });
  // Goes from the hero to his slot and from the slot to its journey, whose type decides which
  // window opens. Towers and the gold castle are shown by scripts, the rest by an event. Without a
  // journey there is nothing to open, so it is logged and the click ends there.
  on(pane.exploringBtn, [this] {
    auto* journeys = ExploreDataProxy::inst();
    int slot = journeys->GetSlotIdByHeroUid(heroUid);
    auto journey = journeys->GetSlotDataById(slot);
    if (!journey) return LogError("没有英雄uid为", heroUid, "的副本槽位");
    switch (EExploreSlotType(journey->slotType)) {
      case EExploreSlotType::Tower:
        return Tell("ShowUI_RefugeAdventure", slot);
      case EExploreSlotType::GoldCastle:
        return Tell("OpenUI_GoldenCityAdventure", slot);
      case EExploreSlotType::None:
      case EExploreSlotType::Normal:
        return Trigger(GameEventType::ExploreEvent::ROLEADVENTUREBYSLOT_SHOWUI, slot);
    }
  });
  on(pane.starsBtn, [this] {
    Trigger(GameEventType::CommonEvent::COMMONMORETITLECONTENT_SETINFO, LocalText("转职次数"),
            LocalText("亮星表示已达到的职业阶级，空星表示还可以转职的次数。"),
            contentPane->starsBtn->GetNode());
  });
  on(pane.rarityBtn, [this] {
    Trigger(GameEventType::CommonEvent::COMMONMORETITLECONTENT_SETINFO, LocalText("资质"),
            LocalText("从N、R、SR到SSR越来越稀有。数字越大，属性越高。"), contentPane->rarityBtn->GetNode());
  });
  on(pane.restingBtn, [this] { Trigger(Events::SINGLEROLERESTING_SHOWUI, data, 1); });
  using Kind = kRolePropertyType;
  // The three buttons differ only in the property they stand for. Its number is stored in each
  // handler, since the loop variable no longer exists when the button is pressed.
  for (auto [button, kind] : std::initializer_list<std::pair<Button*, Kind>>{
           {pane.lifeAddBtn, Kind::hp}, {pane.defenceAddBtn, Kind::def}, {pane.attackAddBtn, Kind::atk}})
    on(button, [this, kind = int(kind)] { Tell("ShowUI_UseGeneItem", heroUid, kind); });

  // The same button opens and closes the settings. The refusal comes first, so they can't be
  // opened while he is exploring.
  on(pane.settingBtn, [this] {
    if (IsAway("英雄探索期间不能设置英雄信息")) return;
    contentPane->settingObj->SetActive(!contentPane->settingObj->ActiveSelf());
  });
  on(pane.settingBgBtn, [this] { contentPane->settingObj->SetActive(false); });
  // The form gets a shared pointer to the hero shown at the click, so it keeps that hero even if
  // this window moves on to another.
  on(pane.renameBtn, [this] {
    contentPane->settingObj->SetActive(false);
    GUIManager::OpenView<RoleRenameView>([hero = data](RoleRenameView* form) { form->setData(hero); });
  });
  on(pane.fireBtn, [this] { setFireData(); });
}

void RoleHeroInfoView::setFireData() {
  contentPane->settingObj->SetActive(false);
  GUIManager::OpenView<RoleFireView>([hero = data](RoleFireView* form) { form->setFireData(hero); });
}

// Tells the player the reason itself when the answer is true, so callers just stop. It reads data
// directly and needs a hero to be set.
bool RoleHeroInfoView::IsAway(const std::string& refusal) const {
  if (data->isFighting()) ShowRefusal(refusal);
  return data->isFighting();
}

// An unknown uid closes the window before anything is drawn, and heroUid keeps its former value.
// Once the hero is found, heroUid must be set before the Show methods, as the lines of numbers and
// the search for better equipment use it.
void RoleHeroInfoView::setHeroInfoData(int uid) {
  data = Heroes().GetHeroDataByUid(uid);
  if (!data) return hide();
  heroUid = uid;
  pager_.Seen(uid);
  // 1 means that his card in the list shows a red point, 2 that the player has looked. A value of
  // 0 stays as it is, so a hero whose point was never shown can still get one later.
  if (data->hasRedPoint == 1) data->hasRedPoint = 2;
  ShowHead();
  ShowTalent();
  ShowStats();
  ShowExperience();
  ShowTransfer();
  ShowSkills();
  ShowEquips();
  ShowState();
}

// Others may have changed him meanwhile.
void RoleHeroInfoView::shiftIn() {
  PopupView::shiftIn();
  if (heroUid) setHeroInfoData(heroUid);
}

// The two rarity tables are read one place apart: rarity 3 takes icon name 2 and colour 3. Rarity
// must be at least 1, or the icon's index falls below zero.
void RoleHeroInfoView::ShowHead() {
  RoleHeroInfoComp& pane = *contentPane;
  int rarity = data->rarity();
  pane.nickNameTxt->text = LocalText(data->nickName);
  pane.levelTxt->text = ToText(data->level);
  pane.intelligenceTxt->text = ColouredByRarity(ToText(data->intelligence), rarity);
  SetHeroSprite(pane.intelligenceIcon, StaticConstants::roleIntelligenceIconStr[rarity - 1]);
  pane.professionTxt->text = CallingText(data->config->name, data->gender);
  ShowProfession(pane.typeBgIcon, pane.typeIcon, data->config);
  pane.stars->Show(*data);
  pane.rarityLight->color = GUIHelper::GetColorByColorHex(StaticConstants::roleIntelligenceColor[rarity]);
  pane.roleTrans->Show(LooksOf(*data));
  ShowOff();
}

// How he moves with what he holds, then at ease.
void RoleHeroInfoView::ShowOff() {
  // Standing comes first, so that a hero without an entry for his action is left at ease and not
  // in a movement begun earlier.
  contentPane->roleTrans->Stand();
  if (auto* action = ActionOf(*data)) contentPane->roleTrans->Play(action->act_combat_standby_show, false);
}

void RoleHeroInfoView::ShowTalent() {
  RoleHeroInfoComp& pane = *contentPane;
  const HeroTalentDataBase* talent = data->talentConfig;
  pane.talentFrame->GetNode()->SetActive(talent);
  if (!talent) return;
  // Talent qualities begin at 2 for these tables. Quality 4 gives place 2 for the caption and the
  // frame, while its name is coloured as rarity 3.
  int place = talent->quality - 2;
  pane.talentNameTxt->text = ColouredByRarity(LocalText(talent->name), talent->quality - 1);
  pane.talentQualityTxt->text =
      LocalText("{0}天赋", {LocalText(StaticConstants::roleTalentQualityStr[place])});
  SetHeroSprite(pane.talentFrame, StaticConstants::roleTalentBgIconName[place]);
  const HeroSkillShowConfig* skill = HeroSkillShowConfigManager::inst()->GetConfig(talent->skill_id);
  if (skill) pane.talentIcon->SetSprite(skill->skill_atlas, skill->skill_icon);
  std::string effects;
  // Joins the texts that are filled, with a line break only between two of them. If the first and
  // third are filled, the result is two lines without a gap.
  for (auto* text : {&talent->easy_txt_1, &talent->easy_txt_2, &talent->easy_txt_3, &talent->easy_txt_4})
    if (!text->empty()) effects += (effects.empty() ? "" : "\n") + LocalText(*text);
  pane.talentTxt->text = skill ? WithMore(effects, LocalText(skill->skill_dec)) : effects;
}

// heroUid goes along so that a line can tell a new value of the same hero, which it counts up or
// down to, from a change of hero, which it shows at once.
void RoleHeroInfoView::ShowStats() {
  RoleHeroInfoComp& pane = *contentPane;
  const HeroPropertyData& stats = data->attributeConfig;
  pane.lifeLine->Show(heroUid, stats.hp_basic, stats.hp_gene);
  pane.attackLine->Show(heroUid, stats.atk_basic, stats.atk_gene);
  pane.defenceLine->Show(heroUid, stats.def_basic, stats.def_gene);
  pane.fightLine->Show(heroUid, data->fightingNum);
}

void RoleHeroInfoView::ShowExperience() {
  RoleHeroInfoComp& pane = *contentPane;
  HeroProgress progress = ProgressOf(*data);
  pane.expBar->fill = progress.share;
  pane.expTxt->text = progress.text;
  pane.limitObj->SetActive(progress.isLimited);
  pane.useExpBtn->GetNode()->SetActive(!progress.isLast);
  auto* level = heroupgradeconfigManager::inst()->GetHeroUpgradeConfig(data->level);
  pane.equipClassTxt->text = LocalText("可穿戴装备等阶：") + ToText(level ? level->equip_lv : 0);
}

void RoleHeroInfoView::ShowTransfer() {
  RoleHeroInfoComp& pane = *contentPane;
  auto targets = HeroProfessionConfigManager::inst()->GetTransferData(data->id, data->intelligence);
  // One target within reach is enough. At level 12, with targets that need 10 and 20, the button
  // is not grey. With no targets left it is hidden, and the sign for the top grade takes its
  // place.
  bool isReady =
      std::ranges::any_of(targets, [this](auto* target) { return target->level_need <= data->level; });
  pane.transferBtn->GetNode()->SetActive(!targets.empty());
  pane.topGradeObj->SetActive(targets.empty());
  GUIHelper::SetUIGray(pane.transferBtn->GetNode(), !isReady);
  pane.transferPoint->SetActive(Heroes().CanTransferNow(*data));
  pane.transferTxt->text = LocalText(data->config->hero_grade == 1 ? "转职" : "进阶");
}

void RoleHeroInfoView::ShowSkills() {
  ::game::ShowSkills(contentPane->allSkills, *data);
  // The chosen tab is kept when the player pages from hero to hero, so its text has to be written
  // again for the new one.
  ShowSkill(contentPane->skillTabs->selectedIndex());
}

// Who has fewer than the one before him begins with his first.
void RoleHeroInfoView::ShowSkill(int index) {
  auto skills = data ? data->GetAllSkillId() : std::vector<const HeroSkillShowConfig*>();
  // The cast turns a negative index into a huge one, so one comparison covers both ends. If index
  // 3 was open and the next hero has two skills, 3 >= 2 sends the tabs back to the first.
  if (size_t(index) >= skills.size()) return contentPane->skillTabs->SetselectedIndex(0);
  contentPane->skillNameTxt->text = LocalText(skills[size_t(index)]->skill_name);
  contentPane->skillDescTxt->text = LocalText(skills[size_t(index)]->skill_dec);
}

void RoleHeroInfoView::ShowEquips() {
  // Slots are numbered from 1 but stored from 0: a better piece for field 3 marks equips[2]. The
  // count becomes a yes or no, so several pieces for a field mean the same as one.
  auto better = Heroes().GetHeroBestEquips(heroUid);
  for (int i = 0; i < int(contentPane->equips.size()); ++i)
    contentPane->equips[size_t(i)]->setData(
        data, i + 1, std::ranges::count(better, i + 1, &HeroChangeEquipData::equipField));
}

void RoleHeroInfoView::ShowState() {
  RoleHeroInfoComp& pane = *contentPane;
  pane.idleObj->SetActive(data->isIdle());
  pane.restingObj->SetActive(data->isResting());
  pane.exploreObj->SetActive(data->isFighting());
  // These three refuse through IsAway while he explores, and grey shows it beforehand. The
  // transfer button refuses too, but its grey stands for the level and is set in ShowTransfer.
  GUIHelper::SetUIGray(pane.settingBtn->GetNode(), data->isFighting());
  GUIHelper::SetUIGray(pane.useExpBtn->GetNode(), data->isFighting());
  GUIHelper::SetUIGray(pane.wearAllBtn->GetNode(), data->isFighting());
  CountState(data->isFighting() ? pane.exploreTxt : pane.restingTxt, *data);
}

// Puts nothing on by itself. It sends the uid and the chosen pieces as a request, and
// RoleEquipAutoEnd redraws afterwards. When there is nothing better, a tip appears and neither
// sound nor request follows.
void RoleHeroInfoView::equipAllWear() {
  if (IsAway("探索中不可切换装备")) return;
  std::vector<HeroEquipAuto> pieces;
  for (auto& change : Heroes().GetHeroBestEquips(heroUid))
    pieces.push_back({change.equipUid, change.equipField});
  if (pieces.empty()) return ShowTip("没有可以替换的更高级装备", {}, kNoticeColor);
  PlaySound(kWearAllSound);
  Trigger(Events::REQUEST_HEROWEARALLEQUIP, heroUid, pieces);
}

void RoleHeroInfoView::RoleEquipAutoEnd(int uid) {
  // He has turned the page meanwhile: there is only less in the bag for the one he looks at now.
  if (data && uid != heroUid) return ShowEquips();
  setHeroInfoData(uid);
  // Has to follow the redraw: ShowHead ends in ShowOff, which would put him at ease again and
  // replace this movement.
  contentPane->roleTrans->Play("happy", false);
}

}  // namespace game
