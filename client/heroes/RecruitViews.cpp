/*
 * Runs the hiring of heroes: a bar of cards that can be turned by a tap, and a sub window with the
 * price of one recruit. The bar fills its cards from the store behind Heroes(). A refresh raises
 * recruitIsRefreshing there and sends a request; doCardsAnim turns the cards one after another,
 * and the last of them lowers the flag. While it is up, closing and refreshing only show a tip, so
 * skipCardsAnim has to lower it when it cuts the turning short. The sub window then asks to buy,
 * or leads to buying a slot first.
 */
#include "client/heroes/RecruitViews.h"

#include "client/config/Pick.h"
#include "client/config/SaveManager.h"
#include "client/config/Wording.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"
#include "engine/scene/Routine.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;

constexpr const char* kSkipsTurning = "RoleRecruitAnimSkipFlag";
constexpr int kTurningSound = 109;

// The next change is free: until then nobody of the old list can be hired.
bool IsClosed() { return Heroes().costValue < 1; }

// From one edge to the face, or from the face to the edge.
Routine Spin(Node* card, float from, float to, float seconds) {
  Tween turn = Tween::Spin(card, Vec3{0, to, 0}, seconds).From(Vec3{0, from, 0}).Ease(Ease::kLinear);
  // The lambda refers to the tween, but both are locals of the coroutine and live in its frame
  // until the wait is over.
  auto isOver = [&] { return !turn.IsPlaying(); };
  co_await Until(isOver);
}

std::string TalentPromise(int rarity) {
  // Only rarities 3 and 4 promise a talent; otherwise the text is empty.
  return rarity == 4   ? LocalText("招募必出<Color=#ff911c>传奇天赋</Color>")
         : rarity == 3 ? LocalText("招募必出<Color=#c617ff>史诗天赋</Color>")
                       : "";
}

std::vector<int> HandAndBody(const HeroProfessionConfigData& profession) {
  // A copy, since the lists of the profession are shared config and must stay as they are.
  std::vector<int> kinds = profession.equip1;
  kinds.insert(kinds.end(), profession.equip2.begin(), profession.equip2.end());
  return kinds;
}

void StopTurning(RecruitItemUI* card) {
  // The card owns the delay from doCardsAnim, and its routine is TurnOver. Both have to end before
  // ClearAnim tidies up, as a stopped routine no longer gets to its own call of it.
  Tween::Kill(card);
  StopRoutines(card);
  card->ClearAnim();
}

}  // namespace

// ---- RecruitItemUI

void RecruitItemUI::Awake() {
  selfBtn->clicked.Add(this, [this] { Flip(); });
  recruitBtn->clicked.Add(this, [this] {
    if (recruitClickHandler && data) recruitClickHandler(data, index);
  });
}

void RecruitItemUI::setFreeItem() {
  // Without data neither a flip nor the hire button does anything.
  data = nullptr;
  Cover(true);
}

void RecruitItemUI::Cover(bool isCovered) {
  // A card that is filled while it still turns keeps its cover: freeObj stays, and front and
  // bottomObj remain hidden until the turning is over.
  freeObj->SetActive(isCovered || isRefreshing);
  bottomObj->SetActive(!isRefreshing);
  canNotRecruitObj->SetActive(isCovered);
  // The order of the test matters: setFreeItem comes here with null data, which may be read only
  // when the card is not covered.
  recruitDoneObj->SetActive(!isCovered && data->recruitState);
  recruitBtn->GetNode()->SetActive(!isCovered && !data->recruitState);
  // Each filling starts again with the face side. A flip caught at 45 degrees would otherwise go
  // on, or leave the card tilted.
  Tween::Kill(front);
  Tween::Kill(back);
  isBack_ = false;
  front->SetAngles({});
  front->SetActive(!isRefreshing);
  back->SetActive(false);
}

void RecruitItemUI::setData(const Recruit& heroData, int place) {
  if (!heroData) return LogError("招募英雄数据是空");
  data = heroData;
  index = place;
  Cover(IsClosed());
  // Both sides read the profession without a check, so a recruit without one gets no further than
  // the cover.
  if (!data->professionCfg) return;
  bool isFree = UserDataProxy::inst()->playerData->heroBuyFreeCount > 0;
  recruitTxt->text = LocalText(isFree ? "免费招募" : "招募");
  // The front goes first, because ShowBack copies its life, attack and armour texts.
  ShowFront();
  ShowBack();
}

void RecruitItemUI::ShowFront() {
  const HeroProfessionConfigData& profession = *data->professionCfg;
  int rarity = RarityOf(data->intelligence);
  SetHeroSprite(bgIcon, StaticConstants::roleRecruitBgIconName[rarity - 1]);
  SetHeroSprite(intelligenceIcon, StaticConstants::roleIntelligenceIconStr[rarity - 1]);
  ShowProfession(typeBgIcon, typeIcon, &profession);
  nameText->text = CallingText(profession.name, data->gender);
  intelligenceText->text = ColouredByRarity(ToText(data->intelligence), rarity);
  const HeroPropertyData& stats = data->attributeConfig;
  lifeText->text = Grouped(stats.hp_basic);
  attackText->text = Grouped(stats.atk_basic);
  armorText->text = Grouped(stats.def_basic);
  speedText->text = Grouped(stats.spd_basic);
  highRarityTxt->text = TalentPromise(rarity);
  highRarityObj->SetActive(rarity > 2);
  ShowKinds(equipType, HandAndBody(profession));
  constexpr int kFighters = 1;
  // Filling the card brings back the picture, so a script that wants the dressed figure has to
  // call SetHeroFigureData again afterwards.
  roleTrans->GetNode()->SetActive(false);
  heroPosIcon->GetNode()->SetActive(true);
  heroPosIcon->SetSpriteURL((data->gender == int(EGender::Male) ? "m_" : "w_") + profession.ocp_icon, "",
                            false, true);
  Vec3 place = heroPosIcon->GetNode()->Position();
  // The x is set outright and not added to the old one, so filling the card repeatedly does not
  // push the picture further left.
  heroPosIcon->GetNode()->SetPosition({profession.type == kFighters ? -20.0f : 0.0f, place.y});
}

void RecruitItemUI::SetHeroFigureData(const std::string&, int) {
  if (!data || !data->professionCfg) return;
  heroPosIcon->GetNode()->SetActive(false);
  roleTrans->GetNode()->SetActive(true);
  roleTrans->Show(LooksOf(data->professionCfg, data->gender, data->roleDress, data->GetAllWearEquipId()));
  roleTrans->Stand();
}

void RecruitItemUI::ShowBack() {
  storyText->text = LocalText(data->professionCfg->ocp_story);
  skill->setData(data->skillCfg);
  skillNameTxt->text = data->skillCfg ? LocalText(data->skillCfg->skill_name) : "";
  backLifeText->text = lifeText->text;
  backAttackText->text = attackText->text;
  backArmorText->text = armorText->text;
}

void RecruitItemUI::Flip() {
  // Refuses a tap during either half of a turn, since isBack_ changes at once and a second flip
  // would swap the sides too early.
  if (!data || IsClosed() || isRefreshing || Tween::IsPlaying(front) || Tween::IsPlaying(back)) return;
  Node *from = isBack_ ? back : front, *to = isBack_ ? front : back;
  isBack_ = !isBack_;
  // The sides change places at 90 degrees, when the card is seen edge-on. The other one goes on
  // from -90 to 0, which makes half a second in all.
  Tween::Spin(from, Vec3{0, 90, 0}, 0.25f).From(Vec3()).OnEnd(this, [from, to] {
    from->SetActive(false);
    to->SetActive(true);
    Tween::Spin(to, Vec3(), 0.25f).From(Vec3{0, -90, 0});
  });
}

void RecruitItemUI::setRefreshAnim(const std::function<void()>& animComp) {
  // Raised before the routine starts: it blocks Flip, and ClearAnim does nothing without it.
  isRefreshing = true;
  for (Node* side : {front.Get(), back.Get()}) Tween::Kill(side);  // a tap may be turning it
  front->SetActive(false);
  back->SetActive(false);
  bottomObj->SetActive(false);
  freeObj->SetActive(true);
  // TurnOver takes the callback by value, so the coroutine keeps its own copy after this reference
  // has ended.
  StartRoutine(this, TurnOver(animComp));
}

// Slower and slower, each time with another colour; at last he stands there.
Routine RecruitItemUI::TurnOver(std::function<void()> animComp) {
  constexpr std::array kHalfTurns{0.11f, 0.15f, 0.22f, 0.32f};
  constexpr float kLastHalf = 0.23f;
  // The four rounds take 2 * (0.11 + 0.15 + 0.22 + 0.32) = 1.6 seconds; with the two last halves
  // of 0.23 the whole turning lasts about 2.06.
  for (float seconds : kHalfTurns) {
    co_await Spin(freeObj, 0, 90, seconds);
    // The colour changes while the card stands edge-on, so nobody sees it jump.
    SetHeroSprite(randomIcon, StaticConstants::roleRecruitBgIconName[RandomBelow(4)]);
    co_await Spin(freeObj, -90, 0, seconds);
  }
  co_await Spin(freeObj, 0, 90, kLastHalf);
  // The order of these three counts. ClearAnim lowers isRefreshing, or Cover would hide the face
  // when the callback fills the card; and Cover also resets the angle of the front and kills its
  // tweens, so the last spin may start only after that.
  ClearAnim();
  animComp();
  co_await Spin(front, -90, 0, kLastHalf);
}

void RecruitItemUI::ClearAnim() {
  // A card at rest is left alone, which lets StopTurning be called on all of them. freeObj is not
  // hidden here; the next filling decides about it in Cover.
  if (!std::exchange(isRefreshing, false)) return;
  front->SetActive(true);
  freeObj->SetAngles({});
  SetHeroSprite(randomIcon, "yingxiong_zhaomudi5");
}

// ---- RoleRecruitBarView

void RoleRecruitBarView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noRoleAndSettingAndEnergy;
  // Cards that were turning went with the other layout.
  Heroes().recruitIsRefreshing = false;
  RoleRecruitBarComp& pane = *contentPane;
  // Kept because InitRecruitHeroData replaces the host's lines while a refresh is free and needs
  // these to put back.
  smallTalk_ = pane.host->lines;
  pane.closeBtn->clicked.Add(this,
                             [this] { Heroes().recruitIsRefreshing ? ShowTip("正在刷新卡牌中") : hide(); });
  pane.btn_probabilityPublic->clicked.Add(this, [] { Tell("ShowProbabilityPublic", 0); });
  // The cost type is read from the store at the purchase, not when the handler is set.
  pane.refreshBtn->onBuy = [this] { clickRefreshMethod(Heroes().costType); };
  pane.freeRefreshBtn->clicked.Add(this, [this] { clickRefreshMethod(0); });
  pane.Toggle_skipAnim->changed.Add(
      this, [](bool skips) { SaveManager::inst()->SaveInt(kSkipsTurning, skips, true); });
  for (auto& card : pane.allHeroes)
    card->recruitClickHandler = [this](const RecruitItemUI::Recruit& recruit, int index) {
      ClickRecruitBtnHandler(recruit, index);
    };
}

// Whoever is seen while others are on their way, or on a card that has yet to turn, has gone.
void RoleRecruitBarView::ClickRecruitBtnHandler(const RecruitItemUI::Recruit& heroData, int index) {
  bool isAsking = NetworkEvent::inst()->IsWaiting(Request_Hero_BuyListRefresh::wCmd, "");
  // Shared pointers compare by identity, so a recruit of the old list is refused even if the new
  // one at his index has the same values.
  if (isAsking || heroData != Heroes().GetCurIndexRecruitData(index)) return ShowTip("正在刷新卡牌中");
  Trigger(Events::ROLERECRUITSUB_SHOWUI, heroData, index);
}

void RoleRecruitBarView::onShown() {
  contentPane->Toggle_skipAnim->SetOn(SaveManager::inst()->GetInt(kSkipsTurning, true) == 1, true);
  // Switched off before the first filling, so that wasFree is false there and opening the window
  // does not set off the tap guard.
  contentPane->freeRefreshBtn->GetNode()->SetActive(false);
  InitRecruitHeroData();
}

void RoleRecruitBarView::Fill(int index) {
  RecruitItemUI* card = contentPane->allHeroes.at(size_t(index));
  auto recruit = Heroes().GetCurIndexRecruitData(index);
  recruit ? card->setData(recruit, index) : card->setFreeItem();
}

void RoleRecruitBarView::setRecruitHeroItem() {
  for (int i = 0; i < int(contentPane->allHeroes.size()); ++i) Fill(i);
}

void RoleRecruitBarView::InitRecruitHeroData() {
  RoleDataProxy& store = Heroes();
  RoleRecruitBarComp& pane = *contentPane;
  Tell("RefreshUI_RoleRecruitBar");
  // While cards are turning they are left as they are; each is filled by its own callback in
  // doCardsAnim.
  if (!store.recruitIsRefreshing) setRecruitHeroItem();

  // With 10 as the limit and 7 refreshes done, left is 3, the text reads 7/10 and the slider
  // stands at 0.7. At 10 nothing is left, and the other wording is used.
  int sureAfter = int(WorldPar(Par::SureRecruit)), left = sureAfter - store.refreshCount;
  pane.probebilityText->text =
      left ? LocalText("再刷新<color=#72e75b>{0}</color>次必出<color=#f36cf9>SR</color>", {Grouped(left)})
           : LocalText("下次必出<color=#f36cf9>SR</color>");
  pane.probebilityText->GetNode()->SetActive(!IsClosed());
  pane.probebilitySliderTx->text = Concat(store.refreshCount, "/", sureAfter);
  // Never below 0.05, so a count of 0 still shows a bit of the bar; a limit of 0 fills it without
  // dividing.
  pane.probebilitySlider->fill =
      sureAfter > 0 ? std::max(0.05f, float(store.refreshCount) / float(sureAfter)) : 1;

  bool isFree = IsClosed();
  pane.host->lines = isFree ? std::vector<std::string>{"按“免费刷新”，看看今天谁来了。"} : smallTalk_;
  // Has to be read before the next line changes it, as only the step from free to paid needs the
  // guard.
  bool wasFree = pane.freeRefreshBtn->GetNode()->ActiveSelf();
  pane.freeRefreshBtn->GetNode()->SetActive(isFree);
  pane.refreshBtn->GetNode()->SetActive(!isFree);
  // Who taps the free one once more, since nobody seems to come, must not pay.
  if (wasFree && !isFree) TapGuard::Renew(pane.refreshBtn, 2);
  if (isFree) store.costType = int(EGoldOrGem::None);
  // When the refresh is not free, the dot goes out and recruitIsNew is not touched. When it is
  // free, the exchange uses the mark up, so one new list lights the dot once.
  if (!isFree || std::exchange(store.recruitIsNew, false)) pane.redPoint->SetActive(isFree);
  pane.refreshBtn->SetPrice(StaticConstants::gemID, store.costValue);
  pane.timeObj->SetActive(store.nextRecruits.Left() > 0);
  pane.timeText->format = [](int seconds) { return TimeUtils::timeSpan3Str(seconds); };
  pane.timeText->CountTo(store.nextRecruits.Time());
}

// Those who lie face down cannot be hired any more.
bool RoleRecruitBarView::LosesSomebody() {
  return !IsClosed() && std::ranges::any_of(Heroes().recruitList, [](auto& recruit) {
    // Those already hired are no loss; of the others, rarity 3 and above counts.
    return !recruit->recruitState && RarityOf(recruit->intelligence) > 2;
  });
}

void RoleRecruitBarView::clickRefreshMethod(int costType) {
  if (Heroes().recruitIsRefreshing) return ShowTip("正在刷新卡牌中");
  if (!LosesSomebody()) return Refresh(costType);
  // The flag is still down while the question is open, so a player who declines can go on using
  // the window.
  Trigger(GameEventType::SHOWUI_OKCANCLE_MSGBOX, "当前有高品质英雄尚未招募，确认是否继续刷新？",
          engine::Bind(this, [this, costType] { Refresh(costType); }));
}

void RoleRecruitBarView::Refresh(int costType) {
  // Tests and raises the flag in one step, so a second confirmation sends no second request.
  if (std::exchange(Heroes().recruitIsRefreshing, true)) return;
  Trigger(Events::REQUEST_RECRUITREFRESH, costType);
}

void RoleRecruitBarView::doCardsAnim() {
  constexpr float kOneAfterAnother = 0.4f;
  PlaySound(kTurningSound);
  int count = int(contentPane->allHeroes.size());
  for (int i = 0; i < count; ++i) {
    RecruitItemUI* card = contentPane->allHeroes[size_t(i)];
    StopTurning(card);  // it may still show the list before
    // The wait belongs to the card, which is how StopTurning can cancel one that has not begun.
    // Card 3 starts after 1.2 seconds.
    Tween::Wait(card, float(i) * kOneAfterAnother).OnEnd(this, [this, card, i, count] {
      card->setRefreshAnim(engine::Bind(this, [this, i, count] {
        // All cards turn for the same time and start in order, so the last one is also the last to
        // be filled.
        if (i == count - 1) Heroes().recruitIsRefreshing = false;
        Fill(i);
      }));
    });
  }
}

void RoleRecruitBarView::shiftIn() {
  PopupView::shiftIn();
  skipCardsAnim();
}

void RoleRecruitBarView::ViewUpdate() { CoverBGBtn->interactable = !Heroes().recruitIsRefreshing; }

void RoleRecruitBarView::skipCardsAnim() {
  // Does nothing unless a refresh is under way, so hiding the window can call it at any time.
  if (!std::exchange(Heroes().recruitIsRefreshing, false)) return;
  // Stop first, fill afterwards: a card still marked as refreshing would keep its face hidden.
  for (auto& card : contentPane->allHeroes) StopTurning(card);
  setRecruitHeroItem();
}

// ---- RoleRecruitSubView

void RoleRecruitSubView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->recruitBtn->clicked.Add(this, [this] { RecruitSendMessage(curIndex, int(EGoldOrGem::Gold)); });
}

void RoleRecruitSubView::setData(const RecruitItemUI::Recruit& heroData, int index) {
  // An incomplete recruit leaves the window and curIndex as they were.
  if (!heroData || !heroData->professionCfg) return;
  curRecruitData = heroData;
  curIndex = index;
  RoleRecruitSubComp& pane = *contentPane;
  pane.face->Show(*heroData);
  pane.titleText->text = CallingText(heroData->professionCfg->name, heroData->gender);
  pane.probText->text = TalentPromise(RarityOf(heroData->intelligence));
  pane.hpText->text = Grouped(heroData->attributeConfig.hp_basic);
  pane.atkText->text = Grouped(heroData->attributeConfig.atk_basic);
  pane.defText->text = Grouped(heroData->attributeConfig.def_basic);
  ShowKinds(pane.allEquipType, HandAndBody(*heroData->professionCfg));
  bool isFree = UserDataProxy::inst()->playerData->heroBuyFreeCount > 0;
  // A free hire shows the price as 0, without the coin, and on the other button face.
  pane.recruitTxt->text = PriceText(StaticConstants::glodID, isFree ? 0 : heroData->recruitCostGold);
  pane.priceIcon->GetNode()->SetActive(!isFree);
  pane.recruitBtn->GetNode()->Get<Image>()->SetSprite(isFree ? kEarningFace : kPayingFace);
}

void RoleRecruitSubView::RecruitSendMessage(int index, int costType) {
  RoleDataProxy& store = Heroes();
  bool isFree = UserDataProxy::inst()->playerData->heroBuyFreeCount > 0;
  auto offer = store.GetCurIndexRecruitData(index);
  // A free hire skips the check of money; otherwise the cost type decides which of the two prices
  // must be covered.
  if (offer && !isFree &&
      !(costType == int(EGoldOrGem::Gem) ? HasMoney(StaticConstants::gemID, offer->recruitCostGem)
                                         : HasMoney(StaticConstants::glodID, offer->recruitCostGold)))
    return;
  // With enterType 1 the request goes out at once; with 0 it needs a positive count from
  // FieldNumAbtractHeroNum, or else the way leads to the slot window. Any other value ends in the
  // next line.
  if (store.enterType == 1 || (store.enterType == 0 && store.FieldNumAbtractHeroNum() > 0))
    return Trigger(Events::REQUEST_BUYHERO, index, costType);
  if (store.enterType != 0) return;
  if (store.JudgeHeroFieldIsMax()) return ShowTip("无空闲槽位", {}, kNoticeColor);
  // The choice goes into the store before the event, so that whoever handles it finds the index
  // and the cost type there.
  store.slotComType = 0;
  store.buyHeroIndex = index;
  store.buyHeroCostType = costType;
  Trigger(Events::BUYSLOT_SHOWUI, store.heroFieldCount);
}

}  // namespace game
