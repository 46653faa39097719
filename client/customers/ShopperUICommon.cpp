// The deal with somebody who wants or offers one piece.
#include "client/config/CustomerRules.h"
#include "client/config/Wording.h"
#include "client/config/WorkerConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/TimeUtils.h"
#include "client/customers/ShopperUIView.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Limits.h"

namespace game {

using Events = GameEventType::ShopperEvent;

// Fills the deal window for a customer who wants or offers one piece. setCommonShopperInfo writes
// the line about the customer, looks up the piece, and hands its quality row to the parts that set
// the buttons. What the player can afford is read from Me(), so the buttons are right for the
// moment of drawing and need another pass when gold, energy or level change. For a customer of
// kind Sell the roles turn round: the player pays, so wordings, arrows and the checkout test
// differ. ShowPiece, ShowCheckout and ShowPercentOff also serve the special offers.
static const PlayerData& Me() { return *UserDataProxy::inst()->playerData; }

// The event carries the uid, so it has to go out before the field is cleared. A second call finds
// zero and sends nothing.
void ShopperUIView::ForgetShopper() {
  if (currShopperUId) Trigger(Events::SHOPPER_StopBargaining, currShopperUId);
  currShopperUId = 0;
}

void ShopperUIView::setCommonShopperInfo(const ShopperData& sData) {
  setCommonTopInfo(sData);
  const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(sData.data.targetEquipId);
  // Everything below reads the piece or its quality row, so an unknown id ends the deal here. With
  // currShopperUId at zero, the buttons that Connect wires through tell do nothing either.
  if (!piece) return ForgetShopper();
  const EquipQualityConfig& row = *piece->equipQualityConfig;
  ShowPiece(*piece, piece->name());
  setCommonDiscountInfo(sData, row);
  setCommonDoubleInfo(sData, row);
  setCommonChatInfo(sData);
  setCommonSuggestInfo(sData);
  setCommonCheckInfo(sData, row);
}

void ShopperUIView::setCommonTopInfo(const ShopperData& sData) {
  ShopperDealUIComp& pane = *contentPane;
  const OneShopper& shopper = sData.data;
  // The same shopperId is tried as a hero's profession first and as a resident second. With
  // neither, the error is logged and the text stays as it was.
  const auto* profession = HeroProfessionConfigManager::inst()->GetConfig(shopper.shopperId);
  pane.tipWorkerIcon->SetActive(!profession);
  pane.tipHeroBgIcon->GetNode()->SetActive(profession);
  if (profession) {
    // Types count from 1 and the array from 0, so type 1 takes entry 0. A type below 1 must not
    // get here.
    pane.tipHeroBgIcon->SetSprite(StaticConstants::roleAtlasName,
                                  StaticConstants::heroTypeBgIconName[profession->type - 1]);
    pane.tipHeroProfessionIcon->SetSprite(profession->atlas, profession->ocp_icon);
    pane.tipShopperDisTx->text =
        LocalText(sData.Is(EShopperType::Sell) ? "{0}级{1}想卖" : "{0}级{1}想要",
                  {Grouped(shopper.shopperLevel), CallingText(profession->name, sData.getGender())});
  } else if (const auto* resident = ArtisanNPCConfigManager::inst()->GetConfig(shopper.shopperId)) {
    pane.tipShopperDisTx->text = LocalText("{0}有笔特殊的报价", {LocalText(resident->name)});
  } else {
    LogError("买卖顾客，既不是英雄，也不是Npc sData.data.shopperId: ", shopper.shopperId,
             " sData.data.shopperGuideTaskId:", shopper.shopperGuideTaskId);
  }
}

// The caller passes the name because the common deal and the special offers word it differently.
// Both the quality row and the drawing are used unchecked, so the piece must have them.
void ShopperUIView::ShowPiece(const EquipConfig& piece, const std::string& name) {
  ShopperDealUIComp& pane = *contentPane;
  int quality = piece.equipQualityConfig->quality;
  const EquipDrawingsConfig& drawing = *piece.equipDrawingsConfig;
  pane.obj_superEquipSign->SetActive(IsSuper(quality));
  pane.equipNameTx->text = name;
  pane.equipNameTx->color = QualityColor(quality);
  pane.equipQualityIcon->SetActive(false);
  // Has to be switched on again, as setSpecialBaseInfo hides it for an item that is no equipment.
  pane.equipLvObj->SetActive(true);
  pane.equipLvTx->text = ToText(drawing.level);
  pane.equipSubTypeIcon->Show(drawing.sub_type, quality);
  pane.equipIcon->SetSprite(drawing.atlas, drawing.icon,
                            quality == 1 ? "" : StaticConstants::qualityColor.Of(quality));
}

void ShopperUIView::setCommonDiscountInfo(const ShopperData& sData, const EquipQualityConfig& piece) {
  ShopperDealUIComp& pane = *contentPane;
  bool isOpen = IsUnlocked(pane.discountBtn), isSeller = sData.Is(EShopperType::Sell);
  pane.discountBtn->GetNode()->SetActive(isOpen);
  if (!isOpen) return;
  bool isNew = IsPriceOpen(sData.data);
  pane.discountBtnText->text = LocalText(isSeller ? "多付" : "折扣");
  pane.discountArrowDown->SetActive(!isSeller);
  pane.discountArrowUp->SetActive(isSeller);
  pane.discountTLText->text = Concat("+", piece.discount_energy);
  pane.discountTLImage->SetActive(isNew);
  // A buyer can be given a discount only if his pieces are in stock; a seller brings his own, so
  // stock does not matter. No energy is compared, because this step adds energy.
  SetUsable(pane.discountBtn, isNew && (isSeller || !sData.IsMissing()));
}

void ShopperUIView::setCommonDoubleInfo(const ShopperData& sData, const EquipQualityConfig& piece) {
  ShopperDealUIComp& pane = *contentPane;
  bool isOpen = IsUnlocked(pane.doubleBtn), isSeller = sData.Is(EShopperType::Sell);
  pane.doubleBtn->GetNode()->SetActive(isOpen);
  if (!isOpen) return;
  bool isNew = IsPriceOpen(sData.data);
  pane.doubleBtnText->text = LocalText(isSeller ? "少付" : "消耗体力加成收益");
  pane.doubleArrowUp->SetActive(!isSeller);
  pane.doubleArrowDown->SetActive(isSeller);
  pane.doubleTLText->text = Concat("-", piece.double_energy);
  pane.doubleTLImage->SetActive(isNew);
  // This step costs energy, so the player must have it: with a cost of 30, 29 leaves the button
  // unusable and 30 is enough.
  SetUsable(pane.doubleBtn, isNew && (isSeller || !sData.IsMissing()) && Me().energy >= piece.double_energy);
}

void ShopperUIView::setCommonChatInfo(const ShopperData& sData) {
  ShopperDealUIComp& pane = *contentPane;
  bool isOpen = IsUnlocked(pane.chatBtn);
  pane.chatBtn->GetNode()->SetActive(isOpen);
  if (!isOpen) return;
  // Zero means that they have not talked yet, 1 that it went well, and any other value that it
  // backfired. Once it is not zero the button just shows the result.
  int talked = sData.data.hasChat;
  pane.chatBtnText->text = LocalText(!talked ? "闲聊" : talked == 1 ? "成功" : "适得其反");
  pane.chatTLImage->SetActive(!talked);
  SetUsable(pane.chatBtn, !talked);
}

void ShopperUIView::setCommonSuggestInfo(const ShopperData& sData) {
  bool isBuyer = sData.Is(EShopperType::Buy);
  if (!IsUnlocked(contentPane->SuggestBtn) || !isBuyer || !IsPriceOpen(sData.data))
    return contentPane->SuggestBtnTF->SetActive(false);
  // The button is not shown here: SetSuggestList does that if it finds a fitting piece the player
  // has the energy for.
  SetSuggestList(ItemBagProxy::inst()->GetOnShelfEquipItems());
}

void ShopperUIView::setCommonCheckInfo(const ShopperData& sData, const EquipQualityConfig& piece) {
  ShopperDealUIComp& pane = *contentPane;
  bool isSeller = sData.Is(EShopperType::Sell);
  pane.checkoutBtnText->text = LocalText(isSeller ? "购买" : "售卖");
  pane.checkoutIcon->SetSprite("ShopperUI_atlas", isSeller ? "goumai_jiaoyikuang4" : "goumai_jiaoyikuang3");
  if (isSeller) {
    pane.SuggestBtnTF->SetActive(false);
    // The player pays, so his gold decides, and gold equal to the price is enough.
    ShowCheckout(Me().gold >= sData.data.price);
    return ShowPercentOff(sData, piece);
  }
  bool isEnough = !sData.IsMissing();
  // Below this level the checkout button stays in place even when pieces are missing, instead of
  // giving way to the stock button.
  bool isBeginner = int(Me().level) < int(WorldPar(Par::StockLevel, 3));
  ShowStock(isEnough || isBeginner);
  // Must follow ShowStock, which makes a visible checkout button usable. For a beginner without
  // the piece, ShowStock(true) enables it and this line disables it again.
  SetUsable(pane.checkoutBtn, isEnough);
}

// The player buys.
void ShopperUIView::ShowCheckout(bool canPay) {
  contentPane->stockBtn->GetNode()->SetActive(false);
  contentPane->checkoutBtn->GetNode()->SetActive(true);
  contentPane->checkoutBtn->GetNode()->Get<Image>()->SetSprite(kPayingFace);
  SetUsable(contentPane->checkoutBtn, canPay);
}

void ShopperUIView::ShowPercentOff(const ShopperData& sData, const EquipQualityConfig& piece) {
  // Starting from a double keeps the product out of integer range limits and makes the division
  // below a fractional one.
  double usual = double(sData.data.targetCount) * piece.price_gold;
  // For 2 pieces at 500 the usual price is 1000: a price of 800 gives 80 and so 20 percent off,
  // and 995 gives 99.5, floored to 99, so 1 percent off. A usual price of zero skips the division
  // and counts as no reduction.
  int off = usual > 0 ? 100 - int(std::floor(sData.data.price / usual * 100)) : 0;
  // A price at or above the usual one gives zero or less, and a free offer gives 100; the badge is
  // hidden for both.
  contentPane->discountsPriceObj->SetActive(off >= 1 && off <= 99);
  contentPane->discountsPriceTx->text = Concat("<size=32>", LocalText("优惠"), "</size>\n", Percent(off));
}

}  // namespace game
