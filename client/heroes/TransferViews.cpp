/*
 * Shows what a hero can change into, compares it with the present and asks for the change. Opening
 * the main window collects the possible professions, and choosing a tab makes one of them the
 * target, from which attributes, growth, skill, equipment kinds and costs are drawn. The button
 * then checks level and materials before it triggers the request; the hero is not altered here. A
 * second window starts from a profession instead of a hero and lists those that can follow it.
 */
#include "client/heroes/TransferViews.h"

#include "client/config/Wording.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/heroes/HeroInfoViews.h"
#include "client/heroes/NewProfession.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;

constexpr int kMissingMaterials = 27;

// A star for each whole point.
void ShowGrowth(const std::vector<Ref<GUIIcon>>& stars, float growth) {
  // growth is a copy that drops by one per star. With 2.5 and five stars the values are 2.5, 1.5,
  // 0.5, -0.5 and -1.5: two full stars, one partial, two empty.
  for (auto& star : stars) {
    SetHeroSprite(star, growth >= 1  ? "yingxiong_xingcheng"
                        : growth > 0 ? "yingxiong_xingcheng2"
                                     : "yingxiong_xingcheng1");
    --growth;
  }
}

std::string VerbOf(const RoleHeroData& hero) {
  return LocalText(hero.config->hero_grade == 1 ? "转职" : "进阶");
}

// What he could keep on.
std::vector<int> WornAs(const RoleHeroData& hero, const HeroProfessionConfigData& target) {
  // Goes through slots 1 to 6, where an equipId of 0 means an empty slot. A piece counts only if
  // it has a drawing and the target wears its sub_type in that same slot.
  std::vector<int> worn;
  for (int slot = 1; slot <= 6; ++slot) {
    int piece = hero.GetEquipByField(slot)->equipId;
    auto* drawing = piece ? EquipConfigManager::inst()->GetEquipDrawingsCfgByEquipId(piece) : nullptr;
    if (drawing && target.Wears(slot, drawing->sub_type)) worn.push_back(piece);
  }
  return worn;
}

}  // namespace

// ---- The parts

void HeroTransferNeedMatItem::Awake() {
  btn_tip->clicked.Add(this, [this] {
    Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO, _rewardData, btn_tip->GetNode());
  });
}

void HeroTransferNeedMatItem::SetData(const HeroProfessionNeedMatData& data) {
  auto item = ItemBagProxy::inst()->GetItem(data.itemId);
  if (!item) return;
  _rewardData = {item->ID, 1, item->row->property, item->row->type};
  icon_mat->SetSprite(item->row->atlas, item->row->icon);
  // Only the owned number is coloured: 3 of 5 shows a red 3, 5 of 5 a green 5.
  const char* colour = item->count >= data.needItemCount ? "#6bff3e" : "#ff0000";
  tx_count->text = Concat("<color=", colour, ">", item->count, "</color>/", data.needItemCount);
}

// Only a gain is green: 120 to 135 colours the 135, while 120 to 110 or to 120 stays plain.
void HeroChangeLine::Show(int now, int next) {
  curText->text = Grouped(now);
  nextText->text = next > now ? Concat("<color=#2f9e3f>", Grouped(next), "</color>") : Grouped(next);
}

// ---- RoleTransferView

void RoleTransferView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->transferBtn->clicked.Add(this, [this] { Transfer(); });
  contentPane->group->OnSelectedIndexValueChange = [this](int index) { typeSelectedChange(index); };
}

// Hero and professions are stored before the tabs are touched, because typeSelectedChange reads
// both. An unknown hero or an empty list closes the window.
void RoleTransferView::setData(int heroUid) {
  curData = RoleDataProxy::inst()->GetHeroDataByUid(heroUid);
  if (!curData) return hide();
  professionCfg = HeroProfessionConfigManager::inst()->GetTransferData(curData->id, curData->intelligence);
  if (professionCfg.empty()) return hide();
  bool isSingle = professionCfg.size() == 1;
  const HeroProfessionConfigData& first = *professionCfg.front();
  contentPane->singleTypeIcon->SetSprite(first.atlas, first.ocp_icon);
  contentPane->singleText->text = CallingText(first.name, curData->gender);
  contentPane->singleObj->SetActive(isSingle);
  contentPane->group->GetNode()->SetActive(!isSingle);
  auto& tabs = contentPane->group->togglesBtn();
  for (size_t i = 0; i < tabs.size(); ++i) {
    Node* tab = tabs[i]->GetNode();
    // The layout has a fixed set of tabs. With two professions the first two are filled in list
    // order and the rest are switched off.
    tab->SetActive(i < professionCfg.size());
    if (i >= professionCfg.size()) continue;
    const HeroProfessionConfigData& row = *professionCfg[i];
    auto* looks = tab->Get<RoleTransferItemUI>();
    tab->SetName(ToText(row.id));
    looks->icon->SetSprite(row.atlas, row.ocp_icon);
    looks->nameText->text = looks->selectText->text = CallingText(row.name, curData->gender);
  }
  contentPane->roleTrans->Show(LooksOf(*curData));
  contentPane->roleTrans->Stand();
  if (!isSingle) contentPane->group->SetselectedIndex(0);
  // With a single profession the group is not used, so this call is what fills the window. With
  // several it fills it whether or not selecting tab 0 reported a change.
  typeSelectedChange(0);
}

// Tabs follow the order of professionCfg, so a position in the list is also the tab's index. An id
// that is not in the list leaves the choice as it is.
void RoleTransferView::jumpToTargetToggle(int heroId) {
  auto found = std::ranges::find(professionCfg, heroId, &HeroProfessionConfigData::id);
  if (found != professionCfg.end()) contentPane->group->SetselectedIndex(int(found - professionCfg.begin()));
}

void RoleTransferView::typeSelectedChange(int index) {
  // Must come before the clamp below, where size() - 1 would wrap around on an empty list.
  if (professionCfg.empty()) return;
  if (professionCfg.size() > 1) PlaySound(kTabSound);
  // Clamped to the last row: index 3 with two professions gives row 1. A negative index becomes
  // huge as size_t and ends on the last row too.
  target_ = professionCfg[std::min(size_t(index), professionCfg.size() - 1)];
  RoleTransferComp& pane = *contentPane;
  pane.desText->text = LocalText(target_->ocp_story);
  ShowAttributes(*target_);
  ShowGrowth(pane.hpGrewList, target_->grew_hp);
  ShowGrowth(pane.atkGrewList, target_->grew_atk);
  ShowGrowth(pane.defGrewList, target_->grew_def);
  // May be null when the change brings no skill; the description is then cleared, so that the last
  // tab's text does not remain.
  const HeroSkillShowConfig* skill = NewSkill(*curData->config, *target_);
  pane.skill->setData(skill);
  pane.skillDescText->text = skill ? LocalText(skill->skill_dec) : "";
  ShowKinds(pane.unlockNewEquipType, NewKinds(*curData->config, *target_));
  setPayData(*target_);
}

void RoleTransferView::ShowAttributes(const HeroProfessionConfigData& target) {
  if (!curData) return;
  HeroPropertyData next;
  // Reckoned with the hero's present level, aptitude and talent, but only with the pieces the
  // target can wear. A piece that would have to come off therefore shows as a loss.
  next.setData(*HeroAttributeConfigManager::inst()->GetDataByLevelAndProfession(curData->level, target.id),
               curData->intelligence, WornAs(*curData, target), curData->talentConfig);
  const HeroPropertyData& now = curData->attributeConfig;
  RoleTransferComp& pane = *contentPane;
  pane.life->Show(now.hp_basic, next.hp_basic);
  pane.attack->Show(now.atk_basic, next.atk_basic);
  pane.armor->Show(now.def_basic, next.def_basic);
  pane.speed->Show(now.spd_basic, next.spd_basic);
  pane.dodge->Show(now.dodge_basic, next.dodge_basic);
  pane.accuracy->Show(now.acc_basic, next.acc_basic);
}

void RoleTransferView::setPayData(const HeroProfessionConfigData& target) {
  if (!curData) return;
  RoleTransferComp& pane = *contentPane;
  auto needs = target.GetHeroProfessionNeedMatDatas();
  // Looks at the whole list of needs, even beyond the cells of the layout. An empty list counts as
  // enough.
  heroProfessNeedMatEnough = std::ranges::all_of(
      needs, [](auto& need) { return ItemBagProxy::inst()->CheckRes(need.itemId, need.needItemCount); });
  for (size_t i = 0; i < pane.heroTransferNeedMatItems.size(); ++i) {
    pane.heroTransferNeedMatItems[i]->GetNode()->SetActive(i < needs.size());
    if (i < needs.size()) pane.heroTransferNeedMatItems[i]->SetData(needs[i]);
  }
  bool hasLevel = curData->level >= target.level_need, isReady = hasLevel && heroProfessNeedMatEnough;
  // At level 18 with level_need 20 the button names level 20; from 20 on it shows the verb, even
  // if materials are short.
  pane.transferText->text =
      hasLevel ? VerbOf(*curData) : LocalText("{0}级后可转职", {Grouped(target.level_need)});
  pane.tipObj->SetActive(isReady);
  TapGuard::Renew(pane.transferBtn);
  // The colour tells whether the change is possible, but the button is not disabled: Transfer says
  // what is lacking.
  pane.transferBtn->GetNode()->Get<Image>()->SetSprite(isReady ? "__common_1/icon_lvse"
                                                               : "__common_1/icon_huang");
}

// Level is tested before materials, so a hero short of both hears of the level first. The material
// test uses the result of the last setPayData, which therefore has to run again when the bag
// changes.
void RoleTransferView::Transfer() {
  if (!target_) return;
  if (curData->level < target_->level_need)
    return ShowRefusal("要达到{0}级可转职", {Grouped(target_->level_need)});
  if (!heroProfessNeedMatEnough) return Tell("ShowUI_GameHintUI", kMissingMaterials);
  Trigger(Events::REQUEST_HEROTRANSFER, curData->uid, target_->id);
}

// ---- RoleTransferPreviewUI

void RoleTransferPreviewItem::setData(const HeroProfessionConfigData& data, int gender) {
  ShowProfession(typeBgIcon, typeIcon, &data);
  typeText->text = CallingText(data.name, gender);
  descText->text = LocalText(data.ocp_story);
  // Without an earlier profession there is nothing to compare with, and the skill cell is given
  // null.
  auto* last = HeroProfessionConfigManager::inst()->GetConfig(data.pre_profession);
  skill->setData(last ? MainNewSkill(*last, data) : nullptr);
}

void RoleTransferPreviewUI::onInit() {
  isShowResPanel = true;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  rows_ = SimpleScroller<RoleTransferPreviewItem>(contentPane->scrollView, 1);
  rows_.setItemRenderer([this](int index, RoleTransferPreviewItem* row) {
    row->setData(*canTransferList[size_t(index)], gender_);
  });
}

void RoleTransferPreviewUI::onShown() { PlaySound(kOpenSound); }
void RoleTransferPreviewUI::onHide() { PlaySound(kTabSound); }

void RoleTransferPreviewUI::setData(int heroId) {
  HeroProfessionConfigManager* rows = HeroProfessionConfigManager::inst();
  const HeroProfessionConfigData* profession = rows->GetConfig(heroId);
  if (!profession) return hide();
  RoleTransferPreviewComp& pane = *contentPane;
  ShowProfession(pane.typeBgIcon, pane.typeIcon, profession);
  // Only the gender is taken from the hero window below, for the wording of the names. Without
  // that window or its hero, the male form is used.
  auto* below = GUIManager::Shown<RoleHeroInfoView>();
  auto hero = below ? Heroes().GetHeroDataByUid(below->heroUid) : nullptr;
  gender_ = hero ? hero->gender : int(EGender::Male);
  pane.typeText->text = CallingText(profession->name, gender_);
  pane.descText->text = LocalText(profession->ocp_story);
  pane.skill->setData(HeroSkillShowConfigManager::inst()->GetConfig(profession->id_skill1));
  // Asks with the greatest aptitude instead of a hero's own, so the preview can list professions
  // that RoleTransferView would not offer to a weaker hero.
  canTransferList = rows->GetTransferData(heroId, int(WorldPar(Par::GreatestAptitude)));
  pane.isMaxObj->SetActive(canTransferList.empty());
  // Comes last, since the row renderer reads canTransferList and gender_ by index.
  rows_.setCount(int(canTransferList.size()));
}

}  // namespace game
