/*
 * Lets the player dress his shopkeeper, pay for what he has tried on and save the look. The panel
 * shows the role and opens the list, where a first tap tries a piece on and a second one leads to
 * buying it. What is worn and what is owned lives in the shared ShopkeeperDataProxy, so the views
 * ask it again after a change instead of keeping their own copy. Applying sends the look if all of
 * it is free or bought; otherwise the panel collects the unpaid pieces and sells them by currency,
 * gold before gems.
 */
#include "client/wardrobe/WardrobeViews.h"

#include <ranges>

#include "client/config/RoleConfig.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

constexpr int kPiecesInARow = 4, kUnpaidInARow = 3;

ShopkeeperDataProxy& Wardrobe() { return *ShopkeeperDataProxy::inst(); }

std::string PartName(const dressconfig& piece) {
  // Exterior parts index their table directly, all others count from 20: type_2 of 23 reads
  // faTypes[3].
  return LocalText(piece.type_1 == int(PanelType::exterior) ? StaticConstants::exTypes[piece.type_2]
                                                            : StaticConstants::faTypes[piece.type_2 - 20]);
}

int Currency(bool forGems) { return forGems ? StaticConstants::gemID : StaticConstants::glodID; }

// Nobody spends his last gold on clothes. Only who lacks gems is told.
bool CanPay(bool forGems, int64_t price) {
  // Gold must exceed the price: with 500 gold, 499 can be paid and 500 cannot.
  return forGems ? HasMoney(StaticConstants::gemID, price) : UserDataProxy::inst()->playerData->gold > price;
}
std::string PriceOf(bool forGems, int64_t price) {
  // Keeps the shown price in step with CanPay: 500 asked of exactly 500 gold is marked as too
  // dear, because paying it will be refused.
  bool isAll = !forGems && price == UserDataProxy::inst()->playerData->gold;
  return isAll ? TooDear(price) : PriceText(Currency(forGems), price);
}

void Stand(DressUpSystem* role) {
  role->Play(IndoorRoleActionConfigManager::inst()->GetRandomAction(role->gender,
                                                                    kIndoorRoleActionType::normal_standby),
             true);
}

}  // namespace

// ---- ShopkeeperPanelView

void ShopkeeperPanelView::onInit() {
  isShowResPanel = true;
  ShopkeeperPanelComp& my = *contentPane;
  auto on = [this](Button* button, void (ShopkeeperPanelView::*act)()) {
    button->clicked.Add(this, [this, act] { (this->*act)(); });
  };
  my.exteriorBtn->clicked.Add(this, [this] { OpenList(PanelType::exterior); });
  my.fashionBtn->clicked.Add(this, [this] { OpenList(PanelType::fashion); });
  my.finishBtn->clicked.Add(this, [this] { hide(); });
  my.cancleBtn->clicked.Add(this, [] {
    // The role freezes while the question is open; ShopkeeperPromptView::onHide sets the speed
    // back to 1.
    if (DressUpSystem* role = Wardrobe().curRole()) role->SetAnimationSpeed(0);
    Trigger(GameEventType::SHOWUI_PROMPT);
  });
  on(my.applyBtn, &ShopkeeperPanelView::ApplyChangeClothe);
  my.batchCloseBtn->clicked.Add(this, [this] { ShowBatch(false); });
  on(my.batchAllBtn, &ShopkeeperPanelView::BatchRemoveAllClothe);
  on(my.batchApplyBtn, &ShopkeeperPanelView::BatchApplyClothe);
  _batchItems = SimpleScroller<CustomBuyItemComp>(my.batchContent, kUnpaidInARow);
  _batchItems.setItemRenderer([this](int index, CustomBuyItemComp* cell) {
    const dressconfig* piece = getListData[index]->config;
    cell->InitData(getListData[index], int(Wardrobe().curGender));
    // While gold is being paid, the mask covers the pieces that cost gems, since BuyDress leaves
    // them out of that request.
    cell->maskObj->SetActive(!isGemBuy && !piece->IsForGold());
    // A cell is rendered again for other pieces. Without clearing, one tap would also take off the
    // pieces it showed before.
    cell->deleteBtn->clicked.Clear();
    // The handler holds the table row and not the index, because the refresh after it rebuilds the
    // list and shifts the indices.
    cell->deleteBtn->clicked.Add(this, [this, piece] {
      Wardrobe().TakeOff(*piece);
      RefreshBatchData();
    });
  });
  Wardrobe().lookChanged.Add(&my, [this] {
    if (isShowing) SwitchSex(Wardrobe().curGender);
  });
  Wardrobe().batchSold.Add(&my, [this] {
    // Pieces in the other currency may still be unpaid after a sale; the panel then fills again
    // with these. When nothing is left to pay, it stays closed.
    if (isShowing && !Wardrobe().JudgeIsAllFreeOrBuy(Wardrobe().curGender)) RefreshBatchData();
  });
  EventController::inst()->AddListener(GameEventType::DressUpEvent::USERCUSTOM, &my, [this] {
    if (isShowing) hide();
  });
}

void ShopkeeperPanelView::onShown() {
  PlaySound(14);
  contentPane->batchPanel->SetActive(isPaying_);
  ShowFinishBtnOrChangeBtn(Wardrobe().IsSaved());
  // Must follow ShowFinishBtnOrChangeBtn, which switches on the very buttons that have to be
  // hidden under an open list.
  if (GUIManager::Shown<ShopkeeperSubUIView>()) HideButtons();
  if (auto* canvas = contentPane->modelCanvas->Get<Canvas>()) {
    canvas->SetLayer(sortingLayerName());
    // Layers the scene behind the window: with UIorder 10 the model canvas gets 8, the role 9 in
    // SwitchSex.
    canvas->SetOrder(int(UIorder) - 2);
  }
  SwitchSex(Wardrobe().curGender);
}

void ShopkeeperPanelView::onHide() {
  PlaySound(15);
  GiveBack();
  isPaying_ = false;
}

// The list of pieces that came with the wardrobe may be closed by now.
bool ShopkeeperPanelView::ShowAgain() {
  if (isPaying_) RefreshBatchData();
  return true;
}

void ShopkeeperPanelView::ShowBatch(bool isShown) {
  isPaying_ = isShown;
  contentPane->batchPanel->SetActive(isShown);
}

void ShopkeeperPanelView::SwitchSex(EGender gender) {
  contentPane->exteriorBtn->GetNode()->Find("icon")->Get<Image>()->SetSprite(
      "icons/" + TabOf(int(FacadeType::Face), gender).iconName);
  Node* place = contentPane->roleTrans;
  for (EGender sex : {EGender::Male, EGender::Female}) {
    DressUpSystem* role = Wardrobe().RoleOf(sex);
    if (!role) continue;
    // A role that already stands here is left alone, so a change of look does not start its
    // animation over.
    if (role->GetNode()->Parent() != place) {
      role->SetUIPosition(place, sortingLayerName(), int(UIorder) - 1, 1);
      role->SetAnimationSpeed(1);
      Stand(role);
    }
    // Both roles are placed, but only the one of the chosen sex is seen.
    role->SetActive(sex == gender);
  }
}

void ShopkeeperPanelView::GiveBack() {
  for (DressUpSystem* role : {Wardrobe().Man.Get(), Wardrobe().Woman.Get()}) Wardrobe().Hide(role);
}

void ShopkeeperPanelView::ShowFinishBtnOrChangeBtn(bool isFinish) {
  ShopkeeperPanelComp& my = *contentPane;
  my.finishBtn->GetNode()->SetActive(isFinish);
  my.changeBtnList->SetActive(!isFinish);
  // These two are switched on in either case, which undoes HideButtons once the list has closed.
  for (Button* button : {my.exteriorBtn.Get(), my.fashionBtn.Get()}) button->GetNode()->SetActive(true);
}

// They lie below the list of pieces.
void ShopkeeperPanelView::HideButtons() {
  ShopkeeperPanelComp& my = *contentPane;
  for (Button* button : {my.exteriorBtn.Get(), my.fashionBtn.Get(), my.finishBtn.Get()})
    button->GetNode()->SetActive(false);
  my.changeBtnList->SetActive(false);
}

void ShopkeeperPanelView::OpenList(PanelType type) {
  HideButtons();
  Trigger(GameEventType::SHOWUI_SHOPKEEPERSUBPANEL, type);
}

void ShopkeeperPanelView::SendLook() {
  Request_User_Custom request;
  request.gender = int(Wardrobe().curGender);
  request.userDress = Wardrobe().Look(Wardrobe().curGender);
  SendOnce(this, request);
}

void ShopkeeperPanelView::ApplyChangeClothe() {
  // The look goes to the server only when nothing worn is unpaid. Otherwise the payment panel or
  // the offers open, and BuyDress sends it later.
  Wardrobe().JudgeIsAllFreeOrBuy(Wardrobe().curGender) ? SendLook() : RefreshBatchData();
}

// What is still to be paid: in gold if anything costs gold, else in gems.
void ShopkeeperPanelView::RefreshBatchData() {
  ShopkeeperPanelComp& my = *contentPane;
  getListData = Wardrobe().ReturnNotBuyIdList(Wardrobe().curGender);
  packs_.clear();
  auto isInPack = [](auto& piece) { return piece->config->get_type == dressconfig::kInOffer; };
  // Gathers each offer once, from the back of the list: pieces of offers 7, 9, 7 give packs_ 7, 9.
  for (auto& piece : getListData | std::views::reverse)
    if (int pack = piece->config->sale_id; isInPack(piece) && !std::ranges::count(packs_, pack))
      packs_.push_back(pack);
  // Pieces from offers are sold through their own window, so they must be gone before the prices
  // are added up.
  std::erase_if(getListData, isInPack);
  for (int pack : packs_) Tell("CSCallLua_ShowGiftDeatilUI", pack);
  int64_t gold = 0, gems = 0;
  // Each currency has its own sum. Gold pieces at 300 and 200 with a gem piece at 40 give 500 gold
  // and 40 gems; 500 gold is asked now, the gems in a later round.
  for (auto& piece : getListData) (piece->config->IsForGold() ? gold : gems) += piece->config->Price();
  isGemBuy = gold == 0;
  price_ = isGemBuy ? gems : gold;
  my.batchGemIcon->SetActive(isGemBuy);
  my.batchGlodIcon->SetActive(!isGemBuy);
  my.batchPriceText->text = PriceOf(isGemBuy, price_);
  // Agreed works on this node, so consent starts anew with each newly counted price.
  my.batchSelectObj->SetActive(false);
  ShowBatch(!getListData.empty());
  _batchItems.setCount(int(getListData.size()));
  // With neither pieces nor offers left there is nothing to pay, and the buttons go by whether the
  // look is saved.
  if (getListData.empty() && packs_.empty()) ShowFinishBtnOrChangeBtn(Wardrobe().IsSaved());
}

void ShopkeeperPanelView::BatchApplyClothe() {
  // Consent is checked first, so CanPay with its notice about missing gems runs only after it.
  if (Agreed(contentPane->batchSelectObj) && CanPay(isGemBuy, price_)) BuyDress();
}

void ShopkeeperPanelView::BuyDress() {
  // Open offers block the purchase: they are shown again, in the opposite order to
  // RefreshBatchData, and nothing is sent while any remain.
  for (int pack : packs_ | std::views::reverse) Tell("CSCallLua_ShowGiftDeatilUI", pack);
  if (!packs_.empty()) return;
  Request_User_BuyDress request;
  // A gold round takes only the gold pieces, a gem round the whole list, which then holds no piece
  // with a gold price to pay.
  for (auto& piece : getListData)
    if (isGemBuy || piece->config->IsForGold()) request.dressIdList.push_back(piece->config->id);
  // Marks a batch purchase and has to be set before the request leaves; the window for one piece
  // sets 0.
  Wardrobe().buyType = 1;
  SendOnce(this, request);
  // Else what costs gems comes next, and the look once all of it is his.
  if (request.dressIdList.size() == getListData.size()) SendLook();
  // If pieces are still unpaid after the sale, the batchSold handler from onInit opens the panel
  // again.
  ShowBatch(false);
}

void ShopkeeperPanelView::BatchRemoveAllClothe() {
  for (auto& piece : getListData) Wardrobe().TakeOff(*piece->config);
  ShowBatch(false);
  // Asked only after the pieces are off, since without them the look may match the saved one
  // again.
  ShowFinishBtnOrChangeBtn(Wardrobe().IsSaved());
}

// ---- ShopkeeperSubUIView

void ShopkeeperSubUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSettingAndCantClickGem;
  ShopkeeperSubUIComp& my = *contentPane;
  for (Button* button : {my.closeBtn.Get(), my.bgCloseBtn.Get()})
    button->clicked.Add(this, [this] { hide(); });
  // Builds the handler for one sex. The store changes first, because ShowSex and ShowTabs both
  // read curGender from it.
  auto choose = [this](EGender sex) {
    return [this, sex] {
      Wardrobe().ChangeSex(sex);
      ShowSex();
      ShowTabs();
    };
  };
  my.maleBtn->clicked.Add(this, choose(EGender::Male));
  my.femaleBtn->clicked.Add(this, choose(EGender::Female));
  for (ToggleGroupEX* group : {my.group.Get(), my.fashionGroup.Get()})
    group->OnSelectedIndexValueChange = [this, group](int index) {
      // Both groups share this handler, but ShowTab looks the index up in the current panel's
      // group. An index from the hidden group would name the wrong part.
      if (!group->GetNode()->IsActive()) return;
      PlaySound(kTabSound);
      ShowTab(index);
    };
  pieces_ = SimpleScroller<ShopClothingItemComp>(my.scrollView, kPiecesInARow);
  pieces_.setItemRenderer([this](int index, ShopClothingItemComp* cell) {
    cell->GetNode()->SetName(Concat("piece ", needDatas[index]->config->id));
    cell->InitData(
        needDatas[index], int(Wardrobe().curGender),
        [this](ShopClothingItemComp* tapped, bool byPlayer) {
          // A cell can also report itself; without this check that would count as a tap and could
          // try on or buy a piece.
          if (byPlayer) SmallItemClickHandler(tapped->Data());
        },
        index);
  });
}

void ShopkeeperSubUIView::ShowTabs() {
  // Labels the tabs of both groups, the hidden one too, as their icons depend on the sex.
  for (PanelType type : {PanelType::exterior, PanelType::fashion})
    for (auto& toggle : Tabs(type)->togglesBtn())
      if (auto* tab = toggle->GetNode()->Get<ShopTypeItemComp>())
        tab->InitData({TabOf(toggle->GetNode()->Get<ItemSubType>()->subType, Wardrobe().curGender)},
                      int(type));
}

void ShopkeeperSubUIView::setData(PanelType type) {
  // Set before anything else, since PartOf and ShowTab go by curPanel.
  curPanel = type;
  ShowTabs();
  ShopkeeperSubUIComp& my = *contentPane;
  bool isExterior = type == PanelType::exterior;
  my.group->GetNode()->SetActive(isExterior);
  my.fashionGroup->GetNode()->SetActive(!isExterior);
  // Selecting a tab can run the handler from onInit, which writes tab_, so the wanted tab is kept
  // in a copy.
  int tab = tab_;
  Tabs(type)->SetselectedIndex(tab);
  // Called directly as well, so that the contents are drawn even if the selection did not change.
  ShowTab(tab);
}

ToggleGroupEX* ShopkeeperSubUIView::Tabs(PanelType type) {
  return type == PanelType::exterior ? contentPane->group : contentPane->fashionGroup;
}

int ShopkeeperSubUIView::PartOf(int tab) {
  // The part comes from the toggle's own node, so tabs need not stand in the order of the part
  // numbers.
  return Tabs(curPanel)->togglesBtn().at(size_t(tab))->GetNode()->Get<ItemSubType>()->subType;
}

void ShopkeeperSubUIView::ShowTab(int index) {
  int part = PartOf(index);
  tab_ = index;
  bool isExterior = curPanel == PanelType::exterior;
  // Fashion parts start at 20 here too: part 22 takes its title from faTypes[2].
  contentPane->topText->text =
      LocalText(isExterior ? StaticConstants::exTypes[part] : StaticConstants::faTypes[part - 20]);
  contentPane->oneObj->SetActive(part == 0);
  contentPane->twoObj->SetActive(part != 0);
  // Part 0 is the choice between man and woman and has no pieces to list.
  if (part == 0) return ShowSex();
  ShowPieces();
  // Only a change of tab scrolls back. After a piece is tried on, ShowPieces runs alone and the
  // player keeps his place.
  contentPane->scrollView->ScrollToStart();
}

void ShopkeeperSubUIView::ShowSex() {
  contentPane->maleSelect->SetActive(Wardrobe().curGender == EGender::Male);
  contentPane->femaleSelect->SetActive(Wardrobe().curGender == EGender::Female);
}

void ShopkeeperSubUIView::ShowPieces() {
  // The list is replaced before setCount, since the cells are drawn from needDatas by index.
  needDatas = Wardrobe().GetCurSexTypeSubDatas(curPanel, PartOf(tab_), Wardrobe().curGender);
  pieces_.setCount(int(needDatas.size()));
}

// The order of the checks decides what a tap does. Unowned pieces that cannot be had here are
// turned away first; one not yet worn is tried on, and only a further tap on a worn, unowned piece
// leads to its offer or to the buying window. A worn piece that he owns does nothing.
void ShopkeeperSubUIView::SmallItemClickHandler(const ShopkeeperDataProxy::Piece& piece) {
  const dressconfig& row = *piece->config;
  bool isOwned = piece->IsOwned();
  // A piece from an offer is refused only while the bridge has no purchase data for its sale_id.
  if (!isOwned && row.get_type == row.kInOffer &&
      HotfixBridge::inst()->GetDirectPurchaseDataById(row.sale_id).IsNil())
    return ShowRefusal("服饰尚未解锁");
  if (!isOwned && row.get_type == row.kElsewhere) return ShowTip("通过大亨之路解锁该服饰");
  if (!piece->isSelect) {
    Wardrobe().TryOn(row);
    return ShowPieces();
  }
  if (isOwned) return;
  row.get_type == row.kInOffer ? Tell("CSCallLua_ShowGiftDeatilUI", row.sale_id)
                               : Trigger(GameEventType::SHOWUI_SINGLEBUY, piece);
}

void ShopkeeperSubUIView::onHide() {
  // The next opening starts at the first tab; reopening without hiding keeps the current one.
  tab_ = 0;
  // Brings back the wardrobe's buttons, which OpenList had hidden.
  Trigger(GameEventType::JUDGESHOPKEEPERDRESS, Wardrobe().IsSaved());
}

// ---- ShopkeeperSingleBuyView

void ShopkeeperSingleBuyView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->buyBtn->clicked.Add(this, [this] { Buy(); });
}

void ShopkeeperSingleBuyView::setData(const ShopkeeperDataProxy::Piece& piece) {
  // Kept for Buy, which reads the row and its price from here.
  curData = piece;
  ShopkeeperSingleBuyCom& my = *contentPane;
  const dressconfig& row = *piece->config;
  my.topText->text = LocalText("解锁 {0}", {PartName(row)});
  my.nameText->text = LocalText(row.name);
  my.icon->GetNode()->GetOrAdd<GUIIcon>()->SetSprite("ClotheIcon_atlas", row.icon);
  my.icon->color = Wardrobe().ColorOf(row);
  my.goldObj->SetActive(row.IsForGold());
  my.gemObj->SetActive(!row.IsForGold());
  my.priceText->text = PriceOf(!row.IsForGold(), row.Price());
  my.sureAgainObj->SetActive(false);
  // Only gold greys the button out. For gems it stays open to taps, so that CanPay can tell the
  // player what he lacks.
  my.buyBtn->interactable = !row.IsForGold() || CanPay(false, row.Price());
}

void ShopkeeperSingleBuyView::Buy() {
  const dressconfig& row = *curData->config;
  // Here the money is checked before consent, so nobody is asked to confirm what he cannot pay.
  if (!CanPay(!row.IsForGold(), row.Price()) || !Agreed(contentPane->sureAgainObj)) return;
  Wardrobe().buyType = 0;
  SendOnce(this, Of(&Request_User_BuyDress::dressIdList, {row.id}));
}

// ---- ShopkeeperPromptView

void ShopkeeperPromptView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSettingAndEnergy;
  for (Button* button : {contentPane->closeBtn.Get(), contentPane->cancleBtn.Get()})
    button->clicked.Add(this, [this] {
      hide();
      Trigger(GameEventType::SHOWUI_SHOPKEEPERPANEL);
    });
  contentPane->confirmBtn->clicked.Add(this, [this] {
    Wardrobe().InitClotheOnRole();
    hide();
    // Has to go out before the wardrobe is hidden, because setSpBtnState reaches only a shown
    // view.
    Trigger(GameEventType::SETSPBTNSTATE, true);
    Trigger(GameEventType::HIDEUI_SHOPKEEPERPANEL);
  });
}

// A tap beside it closes it too.
void ShopkeeperPromptView::onHide() {
  // However the question was closed, the roles frozen by the cancel button move again. Either role
  // may be missing.
  for (DressUpSystem* role : {Wardrobe().Man.Get(), Wardrobe().Woman.Get()})
    if (role) {
      role->SetAnimationSpeed(1);
      Stand(role);
    }
}

}  // namespace game
