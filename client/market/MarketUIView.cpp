/*
 * Draws the player's stalls from the market data and turns clicks on them into events. Opening the
 * window, coming back to it and the signal onBooths all end in ShowBooths, which reads the shared
 * proxy. The window therefore shows what is known at once, while onShown and shiftIn also ask the
 * server for newer figures. RefreshMyList gives each stall its state, and the shopkeeper is placed
 * last because his position depends on those states.
 */
#include "client/market/MarketUIView.h"

#include "client/config/GameFacts.h"
#include "client/config/MarketConfig.h"
#include "client/core/EventController.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIHelper.h"

namespace game {
namespace {

using Events = GameEventType::MarketCompEvent;

}  // namespace

// ---- BoothItemComp

void BoothItemComp::Awake() {
  selfButton->clicked.Add(this, [this] { onButtonClick(); });
}

// Shows one of the four nodes and forgets the goods. SetData has to call this first and store its
// goods afterwards, or they would be lost again.
void BoothItemComp::SetState(kBoothStateType state) {
  _state = state;
  _data = nullptr;
  for (auto [shown, node] : {std::pair(kBoothStateType::Lock, lockStateObj),
                             {kBoothStateType::Extension, addStateObj},
                             {kBoothStateType::OK, okStateObj},
                             {kBoothStateType::HasItem, boothStateObj}})
    node->SetActive(shown == state);
  obj_redPoint->SetActive(false);
  bool isOpen = state == kBoothStateType::OK || state == kBoothStateType::HasItem;
  shutter->SetActive(!isOpen);
  lamplight->SetActive(isOpen);
  daylight->evening = GUIHelper::GetColorByColorHex(isOpen ? "#ffdebd" : "#9e94c2");
  selfButton->interactable = state != kBoothStateType::Lock;
}

// The level goes before the order of purchase. With a demand of 10, a player of level 8 sees the
// level alone; at level 10 it disappears and the text names the stall to buy first.
void BoothItemComp::SetNeeds(int level, int before) {
  bool isLevelMissing = level > gameFacts.playerLevel();
  levelObj->SetActive(isLevelMissing);
  levelText->text = ToText(level);
  beforeText->text = isLevelMissing ? "" : LocalText("先购买第{0}个摊位", {Grouped(before)});
}

// Behind the goods, or beside the sign of a free stall.
void BoothItemComp::Receive(Node* keeper) {
  constexpr float kBehindGoods = 15, kBesideSign = -122;
  keeper->SetParent(keeperPlace, false);
  Box& box = *keeper->GetBox();
  // Only x depends on the state, so this has to run after SetState or SetData; y stays as the
  // layout has it.
  box.SetPosition({_state == kBoothStateType::HasItem ? kBehindGoods : kBesideSign, box.Position().y});
}

void BoothItemComp::SetData(const std::shared_ptr<BoothItem>& data) {
  SetState(kBoothStateType::HasItem);
  _data = data;
  // Something that waits outranks a listing whose time is over: if both are true, the stall shows
  // the exchange and its own red point, and only the first event below is sent.
  bool hasChanged = data->exchangeNum > 0, isOffer = data->IsOffer(), isOver = !data->remainTime();
  notChangeObj->SetActive(!hasChanged);
  hasChangedObj->SetActive(hasChanged);
  obj_redPoint->SetActive(hasChanged ? data->redPoint : isOver);
  ware->Show(*data);
  typeText->text = LocalText(isOffer ? "报价" : "请求");
  typeText->color = GUIHelper::GetColorByColorHex(isOffer ? "#78f452" : "#37e7fd");
  ShowDirection(arrowIcon, isOffer);
  // An offer brings in money, a request brings in the thing itself, so the icon shows what the
  // player will receive.
  isOffer ? ShowMoney(moneyIcon, data->moneyType) : moneyIcon->SetSprite(data->Atlas(), data->Icon());
  hc_exchangeNumText->text = LocalText(
      "x{0}",
      {isOffer ? AbbreviationUtility::AbbreviateNumber(data->exchangeNum, 2) : ToText(data->exchangeNum)});
  nc_numText->text = LocalText("x{0}", {ToText(data->remainNum)});
  // A stall is drawn again and again with other goods; a countdown from the earlier ones must not
  // run on below the new text.
  countdown->Stop();
  nc_timeText->color = GUIHelper::GetColorByColorHex(isOver ? "FD4F4F" : "F0B331");
  if (isOver)
    nc_timeText->text = LocalText("已过期");
  else if (!hasChanged)
    countdown->CountTo(data->end.Time() - 1);
  // Sent at each drawing, not just when the state changes, so listeners must cope with hearing of
  // the same goods repeatedly.
  if (hasChanged)
    Trigger(Events::MARKETUI_MARKETITEMCHANGED, data);
  else if (isOver)
    Trigger(Events::MARKETUI_MARKETITEMPASTTIME, data);
}

// Goods with an exchange are dealt with at once by their field; others, even those whose time is
// over, open the window with their details. A locked stall does nothing.
void BoothItemComp::onButtonClick() {
  switch (_state) {
    case kBoothStateType::HasItem:
      return _data->exchangeNum > 0 ? Trigger(Events::MARKET_BOOTHITEMDEALWITH, _data->boothField)
                                    : Trigger(Events::SHOWUI_BOOTHITEMINFOUI, _data);
    case kBoothStateType::OK:
      return Trigger(Events::SHOWUI_BOOTHCREATELISTUI);
    case kBoothStateType::Extension:
      return Trigger(Events::SHOWUI_MARKETBUYBOOTHUI);
    default:
      return;
  }
}

// ---- MarketUIView

void MarketUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  MarketUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  for (auto [button, side] : {std::pair(pane.buyMarketBtn, kMarketTradingHallType::selfBuy),
                              {pane.sellMarketBtn, kMarketTradingHallType::selfSell}})
    button->clicked.Add(this, [side] { Trigger(Events::SHOWUI_MARKETTRADINGHALLUI, side); });
  Market().onBooths.Add(&pane, [this] { ShowBooths(); });
}

void MarketUIView::onShown() {
  DressKeeper();
  ShowBooths();
  Trigger(Events::MARKETBOOTH_REQUEST_DATA);
}

void MarketUIView::shiftIn() {
  ViewBase::shiftIn();
  Trigger(Events::MARKETBOOTH_REQUEST_DATA);
}

// He has seen what there was.
void MarketUIView::onHide() {
  ViewBase::onHide();
  // The mark sits on the shared goods, not on the stall, so the next drawing finds it gone too.
  for (auto& booth : Market().boothList) booth->redPoint = false;
  Market().SetRedPoint(false);
}

bool MarketUIView::ShowAgain() {
  DressKeeper();
  ShowBooths();
  return true;
}

void MarketUIView::ShowBooths() { RefreshMyList(Market().boothNum, Market().boothList); }

// Stalls are filled in the order of the list. With 3 owned and 2 listings, stalls 0 and 1 hold
// goods, 2 is free, 3 can be bought and the rest are locked. Config rows count from 1, so stall i
// takes row i + 1, and i is also the number of the stall before it.
void MarketUIView::RefreshMyList(int owned, const MarketDataProxy::Booths& booths) {
  for (int i = 0; i < int(contentPane->boothItems.size()); ++i) {
    BoothItemComp& stall = *contentPane->boothItems[size_t(i)];
    if (const BoothDataConfig* row = MarketBoothConfigManger::inst()->GetConfig(i + 1))
      stall.SetNeeds(row->level_demand, i);
    if (i < owned && i < int(booths.size()))
      stall.SetData(booths[size_t(i)]);
    else
      stall.SetState(i < owned    ? kBoothStateType::OK
                     : i == owned ? kBoothStateType::Extension
                                  : kBoothStateType::Lock);
  }
  PlaceKeeper();
}

void MarketUIView::DressKeeper() {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  contentPane->keeper->ShowPerson(
      player.gender == uint32_t(EGender::Female) ? EGender::Female : EGender::Male, player.userDress);
  contentPane->keeper->Stand();
}

// Where he sells something, or else where he can set something out.
void MarketUIView::PlaceKeeper() {
  auto& booths = Market().boothList;
  // The last stall he may stand at, limited by both the owned number and the layout; -1 means that
  // none is owned, and he is hidden.
  int last = std::min(Market().boothNum, int(contentPane->boothItems.size())) - 1;
  contentPane->keeper->GetNode()->SetActive(last >= 0);
  if (last < 0) return;
  auto selling = std::ranges::find_if(booths, [](auto& one) { return one->IsOffer() && one->remainNum > 0; });
  bool sells = selling != booths.end();
  // The first offer with stock wins. Without one he goes to the first free stall: 3 owned and 2
  // requests give stall 2. With 3 requests there is no free one, and the limit keeps him at stall
  // 2.
  int stall = std::min(last, int(sells ? selling - booths.begin() : std::ssize(booths)));
  contentPane->boothItems[size_t(stall)]->Receive(contentPane->keeper->GetNode());
}

// The number passed in is not used: the proxy must already hold the new count when this is called.
void MarketUIView::AddBoothNumCallBack(int) { ShowBooths(); }

}  // namespace game
