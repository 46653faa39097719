#pragma once
#include "client/stores/ItemBagProxy.h"
#include "client/stores/ShopperDataProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/GUIManager.h"
#include "client/ui/PieceWarnings.h"
#include "client/ui/Scrolls.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Text.h"

namespace game {

// A piece that the customer might like instead.
struct SuggestListItem : Holder {
  Ref<Button> pickBtn;
  Ref<GUIIcon> itemBgIcon, qualityIcon, itemIcon;
  Ref<KindSign> subTypeIcon;
  Ref<Text> itemNameTx, levelTx, storeTx, sellPriceText, suggestEnergyText;
  Ref<Node> obj_superEquipSign, qualityFrame;
  std::string equipUid;
  int recommend_energy = 0;
  std::function<void(const std::string&)> onclickCallBack;

  void setData(const EquipItem& item, const std::function<void(const std::string&)>& onclick);
  void Awake() override;
};

// Stands above the customer with whom the player deals, where the card cannot point at him.
class ServedSign : public Component {
 public:
  void LateUpdate() override;
};

struct ShopperDealUIComp : Holder {
  // ---- Who he is
  Ref<Node> topNpcObj;  // for special customers
  Ref<GUIIcon> npcHeadIcon;
  Ref<Text> npcNameTx, npcTalkTx;
  int speaker = 0;  // whose words stand there
  Ref<Node> shopperHeadTip;
  Ref<GUIIcon> tipBgImage, tipBgArrowIcon, tipHeroBgIcon, tipHeroProfessionIcon;
  Ref<Text> tipShopperDisTx;
  Ref<Node> tipWorkerIcon;
  Ref<Button> headTipBtn;
  // ---- What it is about
  Ref<GUIIcon> equipIcon;
  Ref<KindSign> equipSubTypeIcon;
  Ref<Node> equipQualityIcon, obj_superEquipSign, equipLvObj;
  Ref<Text> equipLvTx, equipNameTx, batch_itemNameTx, targetCountTx;
  // ---- The price
  Ref<Text> equipPriceTx, highPriceTimesTx, discountsPriceTx;
  std::vector<Ref<Node>> goldState;  // as usual, higher, lower
  Ref<Node> TipBgAnimator;           // jumps while the price changes
  Ref<Node> highPriceIcon, highPriceArrowUpImg, highPriceIconObj, discountsPriceObj;
  // ---- Buttons, with the energy that they bring or cost
  bool isPurchase = false;
  Ref<Node> otherPlace;  // changes places with the button for the deal while he buys, and takes its taps
  Ref<Button> discountBtn, doubleBtn, chatBtn, refuseBtn, checkoutBtn, stockBtn, cancelBtn, lastShopperBtn,
      nextShopperBtn, bgBtn;
  Ref<Text> discountBtnText, discountTLText, doubleBtnText, doubleTLText, chatBtnText, refuseTLText,
      checkoutBtnText, checkoutTLText;
  Ref<Node> discountTLImage, discountArrowUp, discountArrowDown, doubleTLImage, doubleArrowUp,
      doubleArrowDown, chatTLImage, refuseTLImage, checkoutTLImage;
  Ref<Node> fullSure;  // whether he gives a discount though his energy is full
  Ref<GUIIcon> checkoutIcon;
  // ---- Another piece for him
  Ref<Node> SuggestBtnTF, suggestInventory, suggestBgImg, suggest_superEquipSignObj, suggestBringsLess;
  Ref<Button> SuggestBtn, OtherSuggestBtn, closeSuggestInventoryBtn;
  Ref<GUIIcon> SuggestIcon;
  Ref<Text> SuggestTLText, SuggestPriceTx;
  Ref<ListView> suggestItemList;
  Ref<Animator> uiAnimator;
  // ---- More about the piece
  Ref<Button> tip_infoTip;
  Ref<GUIIcon> tip_typeicon;
  Ref<Text> tip_nameTx, tip_levelTx, tip_disTx, tip_countTx;
  // ---- What a warrior gives on top
  Ref<GUIIcon> batch_awardIcon;
  Ref<Button> batch_awardBtn, tip_awardTip;
  Ref<Text> batch_awardCountTx, batch_awardNameTx, batch_awardPriceTx, awardTipTx, countdownTx;
  Ref<Node> countdownObj;
};

// The deal with a customer at the counter. The camera looks at him; the window leaves him free.
class ShopperUIView : public ViewBase<ShopperDealUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ShopperUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

  virtual void SetShopperData(int shopperuid);
  // The same with a new speech bubble; `notSetScale` when the player turned to him.
  virtual void SetShopperDataWithAnim(int shopperuid, bool notSetScale);
  // His record has changed; nothing for somebody else.
  virtual void UpdateInfo(int shopperuid);
  // The player has more energy now, or less.
  virtual void UpdateInfo();

  virtual void showSuggestList();
  virtual void SetListItemTotalCount(int count);
  virtual void listitemRenderer(int index, SuggestListItem* cell);
  // Draws those in view anew.
  virtual void refreshList();

  int currShopperUId = 0;          // 0: nobody
  bool isShowingSuggests = false;  // the list of other pieces for him

 protected:
  void DoShowAnimation() override;

 private:
  // ---- All customers
  virtual bool checkError(int shopperuid);
  virtual void resetUIState(const ShopperData& sData);
  virtual void setRoleAction(int shopperuid);
  virtual void setGoldInfo(int shopperuid, bool isNotChanged);
  virtual void setEnergyInfo(const ShopperData& sData);
  virtual void setBubbleIcon(const ShopperData& sData);
  // A tap that was meant for the last buyer's button is not to spend anything: where the player buys, nothing lies there.
  virtual void PlaceCheckout(bool isPurchase);
  virtual void SlideIn();
  virtual void setShopperInfo(const ShopperData& sData);

  // ---- Common ones; see ShopperUICommon.cpp
  virtual void setCommonShopperInfo(const ShopperData& sData);
  virtual void setCommonTopInfo(const ShopperData& sData);
  virtual void ShowPiece(const EquipConfig& piece, const std::string& name);
  virtual void setCommonDiscountInfo(const ShopperData& sData, const EquipQualityConfig& piece);
  virtual void setCommonDoubleInfo(const ShopperData& sData, const EquipQualityConfig& piece);
  virtual void setCommonChatInfo(const ShopperData& sData);
  virtual void setCommonSuggestInfo(const ShopperData& sData);
  virtual void setCommonCheckInfo(const ShopperData& sData, const EquipQualityConfig& piece);
  virtual void ShowPercentOff(const ShopperData& sData, const EquipQualityConfig& piece);
  virtual void ShowCheckout(bool canPay);
  virtual void ForgetShopper();

  // ---- Special ones; see ShopperUIOffers.cpp
  virtual void setSpecialShopperInfo(const ShopperData& sData);
  virtual void setSpecialBaseInfo(const ShopperData& sData);
  virtual void setWarriorShopperInfo(const ShopperData& sData);
  virtual void setWorkerShopperInfo(const ShopperData& sData);
  virtual void setHighPriceBuyShopperInfo(const ShopperData& sData);
  virtual void setSellCopyItemShopperInfo(const ShopperData& sData);
  virtual void setSellMultipleShopperInfo(const ShopperData& sData);
  virtual void ShowSpeaker(const ShopperData& sData, int condition);
  virtual void ShowStock(bool isEnough);
  virtual void setCountdownTimer();
  virtual void countdownMethod();
  virtual void clearCountdownTimer();
  virtual void onBatchAwardBtnClick();

  // ---- Suggestions; see ShopperUISuggest.cpp
  virtual void SetSuggestList(const ItemBagProxy::Equips& equips);
  virtual ItemBagProxy::Equips FilterTargetEquip(const ItemBagProxy::Equips& equips);
  virtual void SetCurrSuggest(const EquipItem& equip);
  virtual void HideSuggestList();
  virtual void OnSuggestItemClick(const std::string& equipUid);

  // ---- The player's decisions; see ShopperUIDeal.cpp
  virtual void Connect();
  virtual void onCheckoutBtnClick();
  virtual void CheckOut(int shopperuid);
  virtual PieceWarnings GetWarnings(const OneShopper& shopper);
  virtual void setrefuseInfo(const ShopperData& sData);
  virtual void Refuse();
  virtual void showTipInfo();

  // The record of whom it shows; null for nobody.
  virtual std::shared_ptr<ShopperData> Shown() const;

  int timeuid = 0, countdownTimerId = 0;
  Tween priceTxTween;
  int currparse = 0;  // the number that stands in the price
  ItemBagProxy::Equips currOnShelfEquips;
  int listItemCount = 0;
  std::string currSuggestEquipItemUId;
  NOT_REFLECTED SimpleScroller<SuggestListItem> scroller_;
};

// What the panels share: off and grey, or on.
void SetUsable(Button* button, bool isUsable);

}  // namespace game
