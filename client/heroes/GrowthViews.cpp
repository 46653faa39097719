/*
 * Feeds experience cards to a hero and celebrates what he gains by them, by an expedition or by a
 * new profession. The card window keeps the chosen card in the hero store, checks it in UseCard
 * and sends a request; useExpItemAnim then takes the new hero data, records it and either moves
 * the bar or asks for the celebration. The celebration compares the hero's present values with
 * those worked out for an earlier level or profession. Its contentType decides what follows when
 * it closes: back to the cards, or word that the expedition's celebration has ended.
 */
#include "client/heroes/GrowthViews.h"

#include "client/config/Wording.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/heroes/NewProfession.h"
#include "client/stores/HeroLimits.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;

}  // namespace

// ---- ExpItemUI

void ExpItemUI::Awake() {
  selfBtn->clicked.Add(this, [this] {
    if (clickHandler) clickHandler(this, itemId);
  });
}

void ExpItemUI::setData(const std::shared_ptr<Item>& item) {
  itemId = item->ID;
  GetNode()->SetName(ToText(itemId));
  icon->SetSprite(item->row->atlas, item->row->icon);
  nameText->text = LocalText(item->row->name);
  addExpText->text = LocalText("+{0}EXP", {Grouped(item->row->effect)});
  numText->text = ToText(item->count);
  // The choice lives in the store and not in the card, so each card works out its own mark
  // whenever it is filled.
  selectObj->SetActive(itemId == Heroes().curSelectItemId);
}

// ---- RoleUseExpItemView

void RoleUseExpItemView::onInit() {
  isShowResPanel = true;
  RoleUseExpItemComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] {
    hide();
    // The hero stays in data after hiding, so the way back to his window still knows his uid.
    if (data) Trigger(Events::ROLEINFO_SHOWUI, data->uid);
  });
  pane.useBtn->clicked.Add(this, [this] { UseCard(); });
  cards_ = SimpleScroller<ExpItemUI>(pane.scroll, 0);
  cards_.setItemRenderer([this](int index, ExpItemUI* card) {
    card->clickHandler = [this](ExpItemUI* chosen, int itemId) { setCurItemId(chosen, itemId); };
    card->setData(expItemList[size_t(index)]);
  });
}

void RoleUseExpItemView::setCurItemId(ExpItemUI*, int itemId) {
  Heroes().curSelectItemId = itemId;
  // Fills the whole list again, which takes the mark from the former card as well as giving it to
  // the new one. The card pointer is therefore not needed.
  setExpItemContent();
}

void RoleUseExpItemView::onHide() {
  // The store outlives this window, so the choice is reset to -1, which stands for no card;
  // otherwise the next opening would begin with an old one.
  Heroes().curSelectItemId = -1;
  if (data) Trigger(Events::RESPONSE_SETHEROINFODATA, data->uid);
}

void RoleUseExpItemView::setData(int heroUid) {
  data = Heroes().GetHeroDataByUid(heroUid);
  if (!data) return hide();
  contentPane->face->Show(*data);
  contentPane->nameText->text = LocalText(data->nickName);
  // Only the last level disables the button. The other reasons against using a card are told by
  // UseCard when it is pressed.
  contentPane->useBtn->interactable = !ProgressOf(*data).isLast;
  // A bar still growing for the last hero would write over the values set below.
  Tween::Kill(contentPane->levelBar);
  ShowProgress();
  setExpItemContent();
}

void RoleUseExpItemView::ShowProgress() {
  HeroProgress progress = ProgressOf(*data);
  contentPane->levelText->text = ToText(data->level);
  contentPane->scheduleText->text = progress.text;
  contentPane->levelBar->fill = progress.share;
  // Keeps the number in step with the text, as the next animation starts from it.
  shownExp_ = data->exp;
}

void RoleUseExpItemView::setExpItemContent() {
  contentPane->hint->SetActive(Heroes().curSelectItemId < 0);
  expItemList = ItemBagProxy::inst()->GetItemsByType(ItemType::HeroExp);
  cards_.setCount(int(expItemList.size()));
}

void RoleUseExpItemView::UseCard() {
  if (!data) return;
  // The refusals go from the choice to the hero and then to the stock, and the first that applies
  // is shown. The stock is checked although a card was chosen, because the choice stays after the
  // last card of its kind is used up.
  int card = Heroes().curSelectItemId;
  HeroProgress progress = ProgressOf(*data);
  if (card < 0) return ShowRefusal("先选择一个道具");
  if (data->isFighting()) return ShowRefusal("探险期间不可使用道具");
  if (progress.isLast) return ShowRefusal("等级已满不能使用道具");
  if (progress.isLimited) return ShowRefusal("已经达到等级上限，请去升级英雄之家！");
  if (ItemBagProxy::inst()->resItemCount(card) < 1) return ShowRefusal("数量不足");
  Trigger(Events::REQUEST_USEHEROITEM, card, data->uid);
}

void RoleUseExpItemView::useExpItemAnim(const HeroInfo& curInfo) {
  // With no hero shown there is nothing to animate, but the new data must still reach the store.
  if (!data) return Heroes().RecordHeroData(curInfo);
  Image* bar = contentPane->levelBar;
  Tween::Kill(bar);
  // The old values have to be read before RecordHeroData, since data shows the new ones
  // afterwards. shownExp_ and the bar may stand halfway through an earlier animation, and this one
  // starts from there.
  int lastLevel = data->level, lastExp = shownExp_;
  float last = bar->fill;
  Heroes().RecordHeroData(curInfo);
  // The answer may belong to another hero than the one now shown; it is recorded, and the window
  // stays as it is.
  if (data->uid != curInfo.heroUid) return;
  ShowProgress();
  setExpItemContent();
  // After a new level the bar would have to run past its end, so it simply stands at the new value
  // that ShowProgress set.
  if (lastLevel < data->level) return Trigger(Events::ROLEUPGRADE_SHOWUI, data->uid);
  // The number grows with the bar; another card goes on from where both are.
  auto grow = [=, this, gain = data->exp - lastExp, now = bar->fill,
               need = ProgressOf(*data).need](float part) {
    // At part 0 the bar is where it was, at part 1 where it should be. With 100 shown and 300
    // reached, gain is 200 and half the way shows 200; a card used at that moment starts from 200.
    // If need is 0, the text from ShowProgress stays.
    bar->fill = last + (now - last) * part;
    shownExp_ = lastExp + int(float(gain) * part);
    if (need) contentPane->scheduleText->text = Concat(Grouped(shownExp_), "/", Grouped(need));
  };
  // The bar owns this animation, which is why killing by the bar stops it in setData and before
  // the next card.
  Tween::Value(bar, 0, 1, 0.7f, grow).Ease(Ease::kOutExpo);
}

// ---- RoleUpgradeView

void HeroGain::Show(int gain) {
  valueTxt->text = Grouped(gain);
  // The arrow stands only for a real gain; with 0 the number is shown alone.
  upImg->SetActive(gain > 0);
}

void RoleUpgradeView::onInit() {
  // Whoever gave him cards may go on with it.
  contentPane->confirmBtn->clicked.Add(this, [this] {
    // Read before hide, because onHide sets contentType back to 0.
    bool isFromCards = contentType == kExperienceItems;
    hide();
    if (isFromCards) Trigger(Events::ROLEUSEEXPITEM_SHOWUI, data->uid);
  });
}

void RoleUpgradeView::ShowHero(int heroUid) {
  data = Heroes().GetHeroDataByUid(heroUid);
  // Leaves data null for an unknown hero, and both callers test it before they go on.
  if (!data) return hide();
  PlaySound(kLevelSound);
  RoleUpgradeComp& pane = *contentPane;
  pane.nickNameTx->text = LocalText(data->nickName);
  pane.fightTx->text = Grouped(data->fightingNum);
  ShowProfession(pane.typeBgIcon, pane.typeIcon, data->config);
  SetHeroSprite(pane.qualityIcon, StaticConstants::roleIntelligenceIconStr[data->rarity() - 1]);
  pane.stars->Show(*data);
  pane.roleTrans->Show(LooksOf(*data));
  pane.roleTrans->Stand();
  pane.roleTrans->Play("happy", false);
}

void RoleUpgradeView::ShowGains(int lastLevel, int lastProfession) {
  if (!data) return;
  HeroPropertyData last;
  // Works out the earlier values with the hero's present intelligence, equipment and talent, so
  // that the difference comes from level or profession alone. If he has 120 life now and would
  // have had 100, the gain shown is 20.
  last.setData(*HeroAttributeConfigManager::inst()->GetDataByLevelAndProfession(lastLevel, lastProfession),
               data->intelligence, data->GetAllWearEquipId(), data->talentConfig);
  const HeroPropertyData& now = data->attributeConfig;
  contentPane->life->Show(now.hp_basic - last.hp_basic);
  contentPane->attack->Show(now.atk_basic - last.atk_basic);
  contentPane->defence->Show(now.def_basic - last.def_basic);
}

void RoleUpgradeView::setData(int heroUid, int type) {
  contentType = type;
  ShowHero(heroUid);
  if (!data) return;
  RoleUpgradeComp& pane = *contentPane;
  pane.titleText->text = LocalText("英雄升级");
  pane.contentText->text =
      LocalText("恭喜！{0}已到达等级{1}", {LocalText(data->nickName), Grouped(data->level)});
  pane.levelObj->SetActive(true);
  pane.levelText->text = ToText(data->level);
  // A levelBefore of 0 means that none is known, and one level back is taken, but not below 1. At
  // level 7 with levelBefore 4 the gains cover three levels, with 0 only one; at level 1 he is
  // compared with himself.
  int before = data->levelBefore ? data->levelBefore : std::max(1, data->level - 1);
  auto* levels = heroupgradeconfigManager::inst();
  auto *now = levels->GetHeroUpgradeConfig(data->level), *last = levels->GetHeroUpgradeConfig(before);
  // The notice appears only if the wearable tier differs between the two levels, and a missing row
  // for either leaves it empty.
  pane.noticeText->text = now && last && now->equip_lv != last->equip_lv
                              ? LocalText("可穿戴{0}阶装备", {Grouped(now->equip_lv)})
                              : "";
  pane.transferObj->SetActive(false);
  ShowGains(before, data->id);
}

void RoleUpgradeView::setTransferData(int heroUid) {
  contentType = kTransfer;
  ShowHero(heroUid);
  if (!data) return;
  // The hero already has his new profession here, so the old one is found through its
  // pre_profession.
  auto* last = HeroProfessionConfigManager::inst()->GetConfig(data->config->pre_profession);
  if (!last) return hide();
  // The level that the old profession required decides the wording: 0 marks a beginner's change of
  // profession, anything else an advance.
  bool isAdvance = last->level_need != 0;
  RoleUpgradeComp& pane = *contentPane;
  pane.titleText->text = LocalText(isAdvance ? "进阶成功!" : "转职成功!");
  pane.contentText->text =
      LocalText(isAdvance ? "恭喜!{0}进阶成为{1}!" : "恭喜!{0}转职成为{1}!",
                {LocalText(data->nickName), CallingText(data->config->name, data->gender)});
  pane.noticeText->text = "";
  pane.levelObj->SetActive(false);
  pane.transferObj->SetActive(true);
  // The level is the same on both sides, so the gains come from the profession only.
  ShowGains(data->level, last->id);
  JudgeNewUnlock(*last);
}

void RoleUpgradeView::JudgeNewUnlock(const HeroProfessionConfigData& last) {
  auto kinds = NewKinds(last, *data->config);
  contentPane->hasUnlockEquipType->SetActive(!kinds.empty());
  contentPane->notHasUnlockEquipType->SetActive(kinds.empty());
  ShowKinds(contentPane->allEquipTypeIcon, kinds);
  contentPane->newSkill->setData(NewSkill(last, *data->config));
}

// However it was closed: what comes after an expedition waits for that, and so do others who have risen.
void RoleUpgradeView::onHide() {
  // The exchange resets the type as it is read, so the end of an expedition is told once for each
  // celebration.
  if (std::exchange(contentType, 0) == kExpedition) Trigger(GameEventType::ExploreEvent::HEROUPGRADEEND);
  Trigger(GameEventType::ExploreEvent::UPGRADENEXT);
}

}  // namespace game
