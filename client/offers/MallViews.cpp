/*
 * Fills the window of gem packs, the window of the VIP card, and the one that tells what was
 * bought. The first two ask OffersDataProxy when they are shown, draw at once from what it already
 * holds, and draw again when onChange fires. Their buy buttons hand the current product to
 * MallSystem::Buy, which has the offers asked for again, so a purchase comes back to these windows
 * as a change of the offers.
 */
#include "client/offers/MallViews.h"

#include "client/config/GameFacts.h"
#include "client/config/OfferRules.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/offers/MallSystem.h"
#include "client/platform/LocalPlatform.h"
#include "client/purchases/GamePay.h"
#include "client/stores/UserDataProxy.h"

namespace game {
namespace {

OffersDataProxy& Offers() { return *OffersDataProxy::inst(); }

// A till that is only played takes nothing.
std::string PriceOf(const PayProduct& product) {
  return LocalPlatform::sell ? LocalText("免费") : GamePay::inst()->GetProductPrice(product.productId);
}

}  // namespace

// ---- Gems

void PackCell::Awake() {
  // Added once, but `data` is read at the press, so the button sells the pack that setData gave
  // the cell last.
  buyBtn->clicked.Add(this, [this] { MallSystem::Buy(data.payProduct); });
}

void PackCell::setData(const GeneralPurchase& offer) {
  data = offer;
  // No price id means the pack cannot be bought now: the button gives way to a countdown.
  bool isSold = !offer.payProduct.priceId;
  GetNode()->SetActive(true);
  icon->SetSprite(offer.pic1, offer.pic2);
  countTxt->text = Grouped(offer.rewardItem.count);
  nameTxt->text = LocalText(offer.txt);
  buyBtn->GetNode()->SetActive(!isSold);
  soldTxt->GetNode()->SetActive(isSold);
  if (!isSold) priceTxt->text = PriceOf(offer.payProduct);
  soldTxt->pattern = "{0}后再来";
  // Runs to the start of the next week by the server's time and then asks for the offers again. A
  // pack on sale stops it, as the cell may still be counting for an earlier state.
  isSold ? soldTxt->CountTo(double(NextWeek(ServerNow())), [] { Offers().Ask(); }) : soldTxt->Stop();
}

void MallView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSettingAndCantClickGem;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->cardBtn->clicked.Add(this, [] { Tell("ShowUI_BuyVipUI", 0); });
  Offers().onChange.Add(contentPane, [this] { Refresh(); });
}

void MallView::onShown() {
  Offers().Ask();
  Refresh();
}

void MallView::Refresh() {
  // The layout sets the number of cells: with 6 cells and 4 packs the last two are hidden, and
  // packs beyond the last cell are not shown.
  auto& cells = contentPane->packs;
  for (size_t i = 0; i < cells.size(); ++i)
    i < Offers().packs.size() ? cells[i]->setData(Offers().packs[i]) : cells[i]->GetNode()->SetActive(false);
  const PlayerData& player = *User().playerData;
  // Plain text, not a countdown: the time left stands as it was at the last Refresh.
  contentPane->cardTxt->text =
      player.isVip() ? LocalText("还有{0}", {TimeUtils::timeSpanStrip(Offers().cardEnd.Left(), true)})
                     : LocalText("免看广告，存钱罐多给，修理更便宜");
}

// ---- The card

void BuyVipView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  // The card is looked up at the press, so a product that arrived while the window was open is the
  // one that gets bought.
  contentPane->buyBtn->clicked.Add(this, [] { MallSystem::Buy(Offers().card.payProduct); });
  Offers().onChange.Add(contentPane, [this] { Refresh(); });
}

void BuyVipView::onShown() {
  Offers().Ask();
  Refresh();
}

void BuyVipView::Refresh() {
  constexpr int kBestLevel = 5;
  BuyVipComp& pane = *contentPane;
  const PlayerData& player = *User().playerData;
  const PayProduct& product = Offers().card.payProduct;
  // A player whose level is still 0 sees what the first level gives.
  int level = std::max(1, player.vipLevel);
  pane.levelTxt->text = Concat("VIP ", level);
  pane.timeTxt->pattern = "还有{0}";
  if (player.isVip())
    pane.timeTxt->CountTo(Offers().cardEnd.Time());
  else {
    // Stopped first, so that no countdown is still running on the node when the fixed wording goes
    // into its Text.
    pane.timeTxt->Stop();
    pane.timeTxt->GetNode()->Get<Text>()->text = LocalText("有效期30天");
  }
  pane.buyBtn->GetNode()->SetActive(product.priceId);
  pane.priceTxt->text = PriceOf(product);
  // Without a card the note says that it ends by itself. At VIP 5 it speaks only of renewal. At
  // VIP 3 it promises VIP 4, at once if there is a price id, otherwise for the last three days.
  bool rises = player.isVip() && level < kBestLevel;
  pane.noteTxt->text = !player.isVip() ? LocalText("到期就结束，不会自动续期。")
                       : !rises        ? LocalText("最后三天可以续期")
                       : !product.priceId ? LocalText("最后三天续期，就能升到VIP {0}", {Grouped(level + 1)})
                                          : LocalText("现在续期，升到VIP {0}", {Grouped(level + 1)});
  ShowBenefits(level);
}

// Rows that `level` has not reached yet are shown too, but locked and with the level that brings
// them. An unknown level leaves the rows as they were.
void BuyVipView::ShowBenefits(int level) {
  const VipLevelConfigData *row = VipLevelConfigManager::inst()->GetConfig(level), *best = nullptr;
  if (!row) return;
  // From which level on it has the last two.
  auto from = [&](auto field) {
    // Walks up from level 1 to the first row with more than 0 in the field: 0, 0, 1 gives 3. The
    // first missing row ends the search with 0.
    for (int i = 1; (best = VipLevelConfigManager::inst()->GetConfig(i)); ++i)
      if (best->*field > 0) return i;
    return 0;
  };
  struct Benefit {
    std::string text;
    int level = 1;
  };
  // The order here is the order on screen. The percentages are those of the shown level; entries
  // without a level of their own hold from level 1 on.
  const Benefit benefits[] = {
      {LocalText("转盘、重置和每日宝箱都不用看广告")},
      {LocalText("存钱罐多给{0}%", {Grouped(row->type_6)})},
      {LocalText("用新币修理装备，便宜{0}%", {Grouped(row->type_2)})},
      {LocalText("探险队多带回一样东西")},
      {LocalText("每天多一个任务宝箱"), from(&VipLevelConfigData::type_8)},
      {LocalText("转盘转十次便宜10%"), from(&VipLevelConfigData::type_9)},
  };
  auto& rows = contentPane->benefits;
  // Ends with the shorter of both lists, so layout and table may differ in length.
  for (size_t i = 0; i < rows.size() && i < std::size(benefits); ++i) {
    // A benefit from level 3 on is faded and locked at level 2, and ticked at level 3.
    bool isLocked = benefits[i].level > level;
    rows[i]->text->text = benefits[i].text;
    rows[i]->text->color.a = isLocked ? 0.55f : 1;
    rows[i]->lockObj->SetActive(isLocked);
    rows[i]->tick->SetActive(!isLocked);
    rows[i]->levelTxt->text = Concat("VIP ", benefits[i].level);
  }
}

// ---- What has been bought

void BoughtView::onInit() {
  contentPane->okBtn->clicked.Add(this, [this] { hide(); });
}

// Sent from here and not from the button, so that the next news also follow when the window is
// closed in another way.
void BoughtView::onHide() { Trigger(GameEventType::ReceiveEvent::GO_ON); }

void BoughtView::setData(const std::string& atlas, const std::string& icon, const std::string& name) {
  contentPane->icon->SetSprite(atlas, icon);
  contentPane->nameTxt->text = LocalText(name);
}

}  // namespace game
