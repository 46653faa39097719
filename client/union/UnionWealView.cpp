/*
 * Shows the union's sciences and skills on separate pages of rows and lets a member spend the
 * union's funds on them. Refresh fills the two lists from the user store, and the scrollers'
 * renderers hand each entry to its row, with whether today's wish is used up. A click is checked
 * here for right, wish and funds before it triggers a request. Answers come back through the
 * store's signals, which set wish_ or fill the rows again.
 */
#include "client/union/UnionWealView.h"

#include "client/config/GameFacts.h"
#include "client/config/UnionRules.h"
#include "client/core/GameTimer.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::UnionEvent;

// Whether the player may have it, and the union can pay it. Tells what is missing.
bool MaySpend(int64_t price, bool hadWish) {
  // The first reason that holds is the one told: the right, then the wish, then the funds. A price
  // equal to the funds passes, so 500 can be paid out of 500.
  if (!MaySpendUnionFunds(User().playerData->memberJob))
    ShowRefusal("只有会长和管理员可以使用联盟资金");
  else if (hadWish)
    ShowRefusal("您今天已经动用过联盟资金了，明天再来！");
  else if (User().Union_uCoin() < price)
    ShowRefusal("联盟资金不足");
  else
    return true;
  return false;
}

// Missing funds do not grey the button; FundsText marks the price for that.
void ShowWhetherMaySpend(Button* button, bool hadWish) {
  button->GetNode()->GetOrAdd<Tint>()->SetGrey(hadWish || !MaySpendUnionFunds(User().playerData->memberJob));
}

// Who he is there today.
std::string MeToday() {
  // This is a stamp to compare, not to show. It differs once the account, the union or the
  // server's day does, so a wish lapses without being reset.
  return Concat(gameFacts.account(), " ", gameFacts.unionId(), " ", ServerNow() / TimeUtils::DAY_SECS);
}

std::string FundsText(int64_t price) {
  return price > User().Union_uCoin() ? TooDear(price) : Grouped(price);
}

// The sciences that wait for this level of the union.
std::string OpenedBy(const UnionLevelConfig* level) {
  std::string names;
  if (!level) return names;
  for (int id : level->GetShowItemTechnologyIds())
    if (const auto* science = UnionTechnologyConfigManager::inst()->GetConfig(id))
      names += (names.empty() ? "" : " · ") + LocalText(science->name);
  return names;
}

void ShowScience(const UnionScienceData& science, GUIIcon* icon, Text* level, Text* name) {
  icon->SetSprite(science.config->atlas, science.config->icon);
  level->text = ToText(science.serverData.level);
  name->text = LocalText(science.config->name);
}

}  // namespace

// ---- UnionScienceItem

void UnionScienceItem::Awake() {
  riseBtn->clicked.Add(this, [this] { Rise(); });
}

void UnionScienceItem::Rise() {
  // A science at its top level has no nextLvCfg. SetData hides the button then, so a click finds
  // one here.
  if (MaySpend(_data->nextLvCfg->need_point, hadWish))
    Trigger(Events::UNION_REQUEST_SCIENCEUPGRADE, _data->serverData.type);
}

void UnionScienceItem::SetData(const std::shared_ptr<UnionScienceData>& science) {
  _data = science;
  const UnionTechnologyConfig* next = science->nextLvCfg;
  ShowScience(*science, icon, levelTx, nameTx);
  bool isKnown = science->serverData.level > 0;
  std::string effect = ToText(science->config->add_num);
  // With add_num 5 now and 8 at the next level this reads "5 → 8". An unknown science shows a
  // single number, for it has no effect yet to compare with.
  if (isKnown && next) effect += Concat("<color=#3f8f24> → ", next->add_num, "</color>");
  effectTx->text = LocalText(science->config->desc, {effect});
  // What the union's next level opens takes the place of the effect text, it is not added to it.
  if (std::string opened = OpenedBy(science->unionNextLvCfg); !opened.empty())
    effectTx->text = LocalText("下一级开放：{0}", {opened});
  bool isOpen = next && (science->state == UnionScienceData::kCanUnlock ||
                         science->state == UnionScienceData::kCanRise);
  riseBtn->GetNode()->SetActive(isOpen);
  ShowWhetherMaySpend(riseBtn, hadWish);
  verbTxt->text = LocalText(isKnown ? "研究" : "解锁");
  priceTx->text = next ? FundsText(next->need_point) : "";
  lockTx->GetNode()->SetActive(!isOpen);
  lockTx->text =
      next ? LocalText(next->next_union_level_desc, {Grouped(next->need_level)}) : LocalText("已满级");
}

// ---- UnionSkillItem

void UnionSkillItem::Awake() {
  useBtn->clicked.Add(this, [this] {
    if (MaySpend(SkillPrice(*_data->config), hadWish))
      Trigger(Events::UNION_REQUEST_USESKILL, _data->serverData.type);
  });
}

void UnionSkillItem::SetData(const std::shared_ptr<UnionScienceData>& science) {
  _data = science;
  const UnionTechnologyConfig& skill = *science->config;
  ShowScience(*science, icon, levelTx, nameTx);
  // skill_time counts minutes, so 30 becomes 1800 seconds.
  int seconds = skill.skill_time * TimeUtils::MIN_SECS;
  effectTx->text = Concat(LocalText(skill.skill_desc, {Grouped(skill.add2_num)}), "  (",
                          TimeUtils::timeSpanStrip(seconds, true), ")");
  bool isKnown = science->serverData.level > 0;
  auto running = User().GetUnionBuffData(science->serverData.type);
  // A running skill hides its button, so it cannot be asked for again from here until it has
  // ended.
  useBtn->GetNode()->SetActive(isKnown && !running);
  ShowWhetherMaySpend(useBtn, hadWish);
  priceTx->text = FundsText(SkillPrice(skill));
  lockTx->GetNode()->SetActive(!isKnown);
  runsObj->SetActive(running != nullptr);
  // The row may have shown a running skill before, whose countdown must not go on under this one.
  if (!running) return countdown->Stop();
  // The bar shows the part of the time that is left: 450 of 1800 seconds gives 0.25. A skill
  // without a duration counts as one second, which avoids a division by zero.
  countdown->format = [bar = left, whole = float(std::max(1, seconds))](int rest) {
    bar->SetValue(float(rest) / whole, true);
    return TimeUtils::timeSpanStrip(rest, true);
  };
  countdown->CountTo(running->end.Time());
}

// ---- UnionWealUI

void UnionWealUI::onInit() {
  isShowResPanel = true;
  UnionWealComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.toggleGroup->chosen.Add(this, [this](int page) {
    PlaySound(kTabSound);
    ShowPage(page);
  });
  scienceRows_ = SimpleScroller<UnionScienceItem>(pane.scienceList, 0);
  scienceRows_.setItemRenderer([this](int index, UnionScienceItem* row) {
    row->hadWish = wish_ == MeToday();
    row->SetData(sciences_[size_t(index)]);
  });
  skillRows_ = SimpleScroller<UnionSkillItem>(pane.skillList, 0);
  skillRows_.setItemRenderer([this](int index, UnionSkillItem* row) {
    row->hadWish = wish_ == MeToday();
    row->SetData(skills_[size_t(index)]);
  });
  // Elsewhere a study does not use up the day's wish, so wish_ stays as it is.
  User().onUnionStudied.Add(&pane, [this] {
    if (IsResidentsUnion(gameFacts.unionId())) wish_ = MeToday();
  });
  // The server may know of a wish that wish_ does not hold. Its refusal is taken as news of one,
  // and the rows are drawn again to show it.
  User().onUnionRefused.Add(&pane, [this](int why) {
    if (why != int(Refused::kUnionFundsSpent)) return;
    wish_ = MeToday();
    Refresh();
  });
  User().onUnionSkills.Add(&pane, [this] {
    if (isShowing) Refresh();
  });
}

void UnionWealUI::onShown() {
  User().union_needRequest_Science = 0;
  Trigger(Events::UNION_REQUEST_SCIENCELIST);  // the funds grow without news
  ShowAgain();
}

bool UnionWealUI::ShowAgain() {
  Refresh();
  contentPane->toggleGroup->Select(page_, true);
  // The page is set directly too, so that it does not depend on the toggle group reporting a
  // choice.
  ShowPage(page_);
  return true;
}

void UnionWealUI::ShowPage(int page) {
  page_ = page;
  for (size_t i = 0; i < contentPane->pages.size(); ++i) contentPane->pages[i]->SetActive(int(i) == page);
}

void UnionWealUI::Refresh() {
  sciences_.clear();
  skills_.clear();
  for (auto& science : User().UnionScienceList()) {
    // The rows read config without a check, so an entry that has none must not reach them.
    if (!science->config) continue;
    sciences_.push_back(science);
    // A skill stands in both lists: it is studied on one page and used on the other.
    if (IsUnionSkill(science->serverData.type)) skills_.push_back(science);
  }
  // The counts come last, since the renderers index the lists that were just filled.
  scienceRows_.setCount(int(sciences_.size()));
  skillRows_.setCount(int(skills_.size()));
}

}  // namespace game
