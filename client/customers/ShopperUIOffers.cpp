// What special customers want or offer.
#include "client/config/RoleConfig.h"
#include "client/config/SellPrice.h"
#include "client/config/WorkerConfig.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/customers/ShopperUIView.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/FurnitureBuffMgr.h"
#include "client/stores/UserDataProxy.h"

namespace game {

using Events = GameEventType::ShopperEvent;

// Fills the deal window for warriors, workers and others with a special offer.
// setSpecialShopperInfo lets setSpecialBaseInfo hide the bargaining buttons and show the piece or
// item, and then calls the method for the customer's kind, which builds on that result and must
// come second. Those methods choose between the player selling, through ShowStock, and the player
// paying, through ShowCheckout. The pane is reused from one customer to the next, so they also
// switch off what an earlier one may have left. A warrior who leaves by himself gets a countdown,
// driven by a timer whose id is kept in countdownTimerId.
constexpr const char* kAtlas = "ShopperUI_atlas";
constexpr const char* kSellIcon = "goumai_jiaoyikuang3";
// Both icons are named from the player's side: this one is for customers who sell to him, the one
// above for those he sells to.
constexpr const char* kBuyIcon = "goumai_jiaoyikuang4";

// Null when the target is no known equipment, so callers have to check before they use it.
static const EquipConfig* PieceOf(const ShopperData& sData) {
  return EquipConfigManager::inst()->GetEquipInfoConfig(sData.data.targetEquipId);
}

void ShopperUIView::setSpecialShopperInfo(const ShopperData& sData) {
  setSpecialBaseInfo(sData);
  switch (EShopperType(sData.data.shopperType)) {
    case EShopperType::Warrior:
      return setWarriorShopperInfo(sData);
    case EShopperType::Worker:
      return setWorkerShopperInfo(sData);
    case EShopperType::HighPriceBuy:
      return setHighPriceBuyShopperInfo(sData);
    case EShopperType::SellCopyItem:
      return setSellCopyItemShopperInfo(sData);
    case EShopperType::SellMultiple:
      return setSellMultipleShopperInfo(sData);
    // An unlisted kind keeps what setSpecialBaseInfo has shown.
    default:
      return;
  }
}

void ShopperUIView::setSpecialBaseInfo(const ShopperData& sData) {
  ShopperDealUIComp& pane = *contentPane;
  for (Node* node : {pane.doubleBtn->GetNode(), pane.discountBtn->GetNode(), pane.chatBtn->GetNode(),
                     pane.SuggestBtnTF.Get()})
    node->SetActive(false);
  // A positive equipment id decides; the item id is read only without one. If the piece is
  // unknown, the customer is forgotten, but the caller still goes on to the method for his kind,
  // which is why methods that need the piece check it again.
  if (sData.data.targetEquipId > 0) {
    const EquipConfig* piece = PieceOf(sData);
    return piece ? ShowPiece(*piece, LocalText(piece->equipDrawingsConfig->name)) : ForgetShopper();
  }
  const itemConfig* item = ItemconfigManager::inst()->GetConfig(sData.data.targetItemId);
  if (!item)
    return LogError("this shopper error, the shopperuid is : ", sData.data.shopperUid,
                    "    targetItemId :", sData.data.targetItemId,
                    "      targetEquipId :", sData.data.targetEquipId);
  pane.equipNameTx->text = LocalText(item->name);
  // The text may still have the quality colour of the piece shown before. An item gets plain
  // white, and the marks for quality, level and kind of equipment are hidden below.
  pane.equipNameTx->color = {1, 1, 1, 1};
  for (Node* node : {pane.equipQualityIcon.Get(), pane.equipLvObj.Get(), pane.equipSubTypeIcon->GetNode()})
    node->SetActive(false);
  pane.equipIcon->SetSprite(item->atlas, item->icon);
}

// The condition selects which lines he may say: warriors pass 99 and buyers at a high price pass
// 100. The pane remembers the last speaker, so if it holds 7, a redraw for 7 keeps the words and a
// call for 9 draws new ones at random.
void ShopperUIView::ShowSpeaker(const ShopperData& sData, int condition) {
  constexpr int kCustomers = 5;
  ShopperDealUIComp& pane = *contentPane;
  pane.topNpcObj->SetActive(true);
  // His name and words stand in their own box, so the usual line about the customer is emptied.
  pane.tipShopperDisTx->text = "";
  // He does not change his words while they are read.
  if (std::exchange(pane.speaker, sData.data.shopperUid) != sData.data.shopperUid)
    pane.npcTalkTx->text = LocalText(AITalkConfigManager::inst()->GetRanomTalkMsg(kCustomers, condition));
  if (const auto* resident = ArtisanNPCConfigManager::inst()->GetConfig(sData.data.shopperId)) {
    pane.npcHeadIcon->SetSprite(StaticConstants::roleHeadIconAtlasName, resident->icon);
    pane.npcNameTx->text = LocalText(resident->name);
  }
}

// Without enough pieces the way leads to the workshop.
void ShopperUIView::ShowStock(bool isEnough) {
  // Exactly one of the two buttons is visible after this call. The face is set as well, because
  // ShowCheckout puts another one on the same button.
  contentPane->checkoutBtn->GetNode()->SetActive(isEnough);
  contentPane->checkoutBtn->GetNode()->Get<Image>()->SetSprite(kEarningFace);
  contentPane->stockBtn->GetNode()->SetActive(!isEnough);
  // A caller who wants the button visible but unusable has to disable it after this call.
  if (isEnough) SetUsable(contentPane->checkoutBtn, true);
}

// ---- A warrior

void ShopperUIView::setWarriorShopperInfo(const ShopperData& sData) {
  ShopperDealUIComp& pane = *contentPane;
  const OneShopper& shopper = sData.data;
  // Name and colour are copied from the text that setSpecialBaseInfo has just filled, so this must
  // not run before it. The original text is then hidden, or the name would appear twice.
  pane.batch_itemNameTx->text = pane.equipNameTx->text;
  pane.batch_itemNameTx->color = pane.equipNameTx->color;
  pane.batch_itemNameTx->GetNode()->SetActive(true);
  pane.equipNameTx->GetNode()->SetActive(false);
  pane.tipWorkerIcon->SetActive(false);
  pane.tipHeroBgIcon->GetNode()->SetActive(false);
  // His sign of somebody new gives way to what he wants.
  if (ShopperDataProxy::inst()->HasMet(sData.data.shopperUid))
    Trigger(Events::SHOPPER_ReShowPopupCheckOut, sData.data.shopperUid);
  pane.checkoutBtnText->text = LocalText("售卖");
  pane.batch_awardIcon->GetNode()->Parent()->SetActive(true);
  pane.batch_awardPriceTx->GetNode()->Parent()->SetActive(true);
  // Only a customer who leaves by himself has a time to count down to.
  if (sData.isAutoLeave) {
    pane.countdownObj->SetActive(true);
    setCountdownTimer();
  }
  for (auto& state : pane.goldState) state->SetActive(false);
  ShowSpeaker(sData, 99);
  pane.checkoutIcon->SetSprite(kAtlas, kSellIcon);
  ShowStock(!sData.IsMissing());
  if (const itemConfig* reward = ItemconfigManager::inst()->GetConfig(shopper.rewardItemId)) {
    // Icon, name and colour come from the reward's own row, which may not exist, hence the check.
    // The count and the price below do not depend on it.
    pane.batch_awardIcon->SetSprite(reward->atlas, reward->icon);
    pane.batch_awardNameTx->text = LocalText(reward->name);
    pane.batch_awardNameTx->color = QualityColor(reward->property);
  }
  pane.equipPriceTx->text = "";
  // A single reward gets no number; three show as x3.
  pane.batch_awardCountTx->text =
      shopper.rewardItemCount > 1 ? LocalText("x{0}", {ToText(shopper.rewardItemCount)}) : "";
  pane.batch_awardPriceTx->text = AbbreviationUtility::AbbreviateNumber(currparse, 2);
}

void ShopperUIView::setCountdownTimer() {
  // The window can be redrawn many times for the same warrior. Removing the old timer first keeps
  // it to one, whose id is the one stored.
  clearCountdownTimer();
  // Called once by hand, as the timer would leave the old text standing for its first second.
  countdownMethod();
  countdownTimerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { countdownMethod(); });
}

void ShopperUIView::countdownMethod() {
  // The timer may tick while nobody is shown, so the record is checked. The time is held at 1 or
  // more: with 0 or less left the text stays at one second until he is gone.
  if (auto record = Shown())
    contentPane->countdownTx->text = TimeUtils::timeSpan3Str(std::max(record->leaving.Left(), 1));
}

void ShopperUIView::clearCountdownTimer() {
  // The id is set to zero as it is handed over, so a second call does nothing and cannot remove a
  // timer by an old id.
  if (countdownTimerId) GameTimer::inst()->RemoveTimer(std::exchange(countdownTimerId, 0));
}

void ShopperUIView::onBatchAwardBtnClick() {
  auto record = Shown();
  const itemConfig* reward =
      record ? ItemconfigManager::inst()->GetConfig(record->data.rewardItemId) : nullptr;
  // Nobody shown, or a reward without a row, opens no tip.
  if (!reward) return;
  contentPane->tip_awardTip->GetNode()->SetActive(true);
  contentPane->awardTipTx->text = LocalText(reward->desc);
}

// ---- The others

void ShopperUIView::setWorkerShopperInfo(const ShopperData& sData) {
  ShopperDealUIComp& pane = *contentPane;
  pane.tipWorkerIcon->SetActive(true);
  pane.tipHeroBgIcon->GetNode()->SetActive(false);
  // ShowPiece may just have switched this sign on for a super piece; a worker's offer goes without
  // it.
  pane.obj_superEquipSign->SetActive(false);
  pane.checkoutBtnText->text = LocalText("购买");
  const WorkerConfig* worker = WorkerConfigManager::inst()->GetConfig(sData.data.shopperId);
  // If the worker is unknown the sentence is still written, with an empty name.
  pane.tipShopperDisTx->text = LocalText("{0}有笔特殊的报价", {worker ? LocalText(worker->name) : ""});
  pane.checkoutIcon->SetSprite(kAtlas, kBuyIcon);
  ShowCheckout(UserDataProxy::inst()->playerData->gold >= sData.data.price);
}

// How much a piece usually brings, without the buffs of the whole shop.
static int UsualPrice(const EquipConfig& piece) {
  const EquipDrawingsConfig& drawing = *piece.equipDrawingsConfig;
  SellBonuses bonuses;
  // Without a record for this drawing the bonuses keep their initial values, and the price is
  // worked out from those.
  if (auto record = EquipDataProxy::inst()->GetEquipData(drawing.id)) {
    FurnitureBuffMgr* decorations = FurnitureBuffMgr::inst();
    bonuses.drawing = record->sellAddition;
    bonuses.subType = decorations->GetBuffValByType(FurnitureBuffType::sell_subTypePriceUp, drawing.sub_type);
    bonuses.allTypes = decorations->GetBuffValByType(FurnitureBuffType::sell_allPriceUp, 0);
    // A negative value from the bridge counts as no bonus, so luxury cannot lower the usual price.
    bonuses.luxury = float(std::max(0, HotfixBridge::inst()->GetLuxuryBuff(drawing.type)));
  }
  return SellPrice(piece.equipQualityConfig->price_gold, bonuses);
}

void ShopperUIView::setHighPriceBuyShopperInfo(const ShopperData& sData) {
  ShopperDealUIComp& pane = *contentPane;
  const EquipConfig* piece = PieceOf(sData);
  // Both the usual price and the badge need the piece. setSpecialBaseInfo has already let go of
  // the customer in this case.
  if (!piece) return;
  // His sign of somebody new gives way to what he wants.
  if (ShopperDataProxy::inst()->HasMet(sData.data.shopperUid))
    Trigger(Events::SHOPPER_ReShowPopupCheckOut, sData.data.shopperUid);
  pane.tipWorkerIcon->SetActive(false);
  pane.tipHeroBgIcon->GetNode()->SetActive(false);
  pane.checkoutBtnText->text = LocalText("售卖");
  pane.checkoutIcon->SetSprite(kAtlas, kSellIcon);
  pane.highPriceIcon->SetActive(true);
  pane.highPriceArrowUpImg->SetActive(sData.data.hasDouble == 1);
  // The fraction is dropped: 2500 against a usual 1000 gives 2. At 900 the result is 0, and the
  // badge is hidden rather than showing x0. A usual price of zero skips the division and hides it
  // too.
  int usual = UsualPrice(*piece), times = usual > 0 ? sData.data.price / usual : 0;
  pane.highPriceIconObj->SetActive(times > 0);
  pane.highPriceTimesTx->text = Concat("<size=32>", LocalText("价格"), "</size>\nx", times);
  ShowSpeaker(sData, 100);
  ShowStock(!sData.IsMissing());
}

// Also the groundwork for setSellMultipleShopperInfo, so a change here shows in both kinds of
// offer.
void ShopperUIView::setSellCopyItemShopperInfo(const ShopperData& sData) {
  ShopperDealUIComp& pane = *contentPane;
  pane.tipWorkerIcon->SetActive(false);
  pane.tipHeroBgIcon->GetNode()->SetActive(false);
  pane.obj_superEquipSign->SetActive(false);
  pane.checkoutBtnText->text = LocalText("购买");
  const auto* resident = ArtisanNPCConfigManager::inst()->GetConfig(sData.data.shopperId);
  pane.tipShopperDisTx->text = LocalText("{0}有笔特殊的报价", {resident ? LocalText(resident->name) : ""});
  // Whoever was shown before may have been a buyer.
  pane.checkoutIcon->SetSprite(kAtlas, kBuyIcon);
  // The player pays, so his gold decides and the stock button is hidden.
  ShowCheckout(UserDataProxy::inst()->playerData->gold >= sData.data.price);
}

void ShopperUIView::setSellMultipleShopperInfo(const ShopperData& sData) {
  const EquipConfig* piece = PieceOf(sData);
  if (!piece) return;
  // Has to come before the lines below: it switches the super sign off, and they set it again
  // according to the quality of this piece.
  setSellCopyItemShopperInfo(sData);
  int quality = piece->equipQualityConfig->quality;
  contentPane->obj_superEquipSign->SetActive(IsSuper(quality));
  // The reduction is worked out against the usual price of the whole lot, not of a single piece.
  ShowPercentOff(sData, *piece->equipQualityConfig);
}

}  // namespace game
