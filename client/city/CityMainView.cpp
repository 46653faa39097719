/*
 * Runs the town's main screen with its buttons, red points and strip of slots. onInit ties the
 * buttons to other scenes and windows and listens for events, upon which Refresh or one of its
 * parts reads the stores again; the screen keeps no copy of their state. GameCityUIMediator passes
 * news about red points on to the screen while it is shown.
 */
#include "client/city/CityMainView.h"

#include "client/config/WorldPar.h"
#include "client/stores/ChatDataProxy.h"
#include "client/stores/CityBuildingData.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/MarketDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/TreasureBoxDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"

namespace game {

namespace {

void GoTo(kGameState state) { HotfixBridge::inst()->ChangeState(StateTransition{state, true}); }

}  // namespace

void CityMainView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::selfUnionToken;
  CityUIComp& pane = *contentPane;
  pane.shopBtn->clicked.Add(this, [] { GoTo(kGameState::Shop); });
  pane.ruinsBtn->clicked.Add(this, [] {
    // The level is checked at the click, because RefreshUnlockBtn does no more than grey the
    // button.
    if (HasLevel(Par::RuinsLevel)) GoTo(kGameState::Ruins);
  });
  pane.heroBtn->clicked.Add(this, [] { Open(GameEventType::RoleEvent::ROLE_SHOWUI); });
  pane.marketBtn->clicked.Add(this, [] {
    // Takes the same way as a click on the building itself, so CityBuildingSystem still checks
    // whether the market is locked.
    if (HasLevel(Par::MarketLevel))
      Open(GameEventType::CityBuildingEvent::BUILDING_ONCLICK, int(CityBuildingId::Market));
  });
  pane.unionBtn->clicked.Add(this, [] { Open(GameEventType::UnionEvent::ENTER_UNIONSCENE); });
  pane.chatBtn->clicked.Add(this, [] {
    if (HasLevel(Par::ChatLevel)) Open(GameEventType::ChatSysEvent::CHAT_SHOWVIEW);
  });
  pane.tBoxBtn->clicked.Add(this, [] {
    // The guide is asked first; if it forbids the button, the level is not checked at all.
    if (GuideDataProxy::inst()->CurInfo().Allows("宝箱按钮") && HasLevel(Par::BoxesLevel))
      GoTo(kGameState::TBox);
  });
  // These end with the layout.
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::UpdateGameRedPoints, contentObject, [this] { UpdateBtnRedDot(); });
  events->AddListener(GameEventType::ExploreEvent::EXPLORE_UPDATESLOTDATA, contentObject,
                      [this](ESlotAnimType animType) {
                        // News about slots is dropped while the screen is not showing.
                        if (isShowing) updateMakeSlots(animType);
                      });
  // Each of these can change several things at once, levels and guide included, so everything is
  // redrawn.
  for (std::string_view event : {GameEventType::UIUnlock::SHOP_ONLVUP, GameEventType::UIUnlock::GUIDE_END,
                                 GameEventType::REFRESHMAINUIREDPOINT})
    events->AddListener(event, contentObject, [this] { Refresh(); });
}

void CityMainView::Refresh() {
  RefreshHeroIdleCount();
  RefreshRedPoints();
  RefreshUnlockBtn();
  // The button is absent until the guide is all over; whether it is grey is decided separately, by
  // level.
  contentPane->chatBtn->GetNode()->SetActive(GuideDataProxy::inst()->CurInfo().isAllOver);
  UpdateBtnRedDot();
}

void CityMainView::RefreshHeroIdleCount() {
  MarkPeople(contentPane->heroIdleCountText, contentPane->workerRedPoint, Heroes().GetIdleStateHeroCount(),
             Heroes().HasNewPeople());
}

void CityMainView::RefreshRedPoints() {
  // Any group id but 0 counts as new boxes.
  contentPane->tBoxRedPoint->SetActive(TreasureBoxDataProxy::inst()->newBoxGroupId != 0);
  contentPane->obj_marketRedPoint->SetActive(MarketDataProxy::inst()->redPointShow);
  Tell("cityUI_refreshRedPoints");
}

void CityMainView::UpdateBtnRedDot() {
  // A hint alone is not enough: below the chat's level the point stays hidden.
  contentPane->chatRedPoint->SetActive(ChatDataProxy::inst()->hasRedTip && IsOpen(Par::ChatLevel));
}

void CityMainView::AllSlotHide() {
  // Hides the nodes only; the slots remain in the strip.
  for (StripSlot* slot : contentPane->slots->getCurWorkingSlots()) slot->GetNode()->SetActive(false);
}

void CityMainView::updateMakeSlots(ESlotAnimType animType) { contentPane->slots->onRefill.Fire(animType); }

void CityMainView::RefreshUnlockBtn() {
  CityUIComp& pane = *contentPane;
  // Pairs each button with the level that opens it. Where the click in onInit checks a level too,
  // both must name the same one, or a button would look open and still refuse.
  for (auto [button, opens] : {std::pair(pane.marketBtn.Get(), Par::MarketLevel),
                               {pane.unionBtn.Get(), Par::UnionLevel},
                               {pane.tBoxBtn.Get(), Par::BoxesLevel},
                               {pane.chatBtn.Get(), Par::ChatLevel},
                               {pane.ruinsBtn.Get(), Par::RuinsLevel}})
    SetGreyBelow(button->GetNode(), opens);
}

// ---- GameCityUIMediator

void GameCityUIMediator::AddListeners() {
  EventController::inst()->AddListener(GameEventType::CityUIMediatorEvent::REFRESH_CITYUI_REDPOINT, this,
                                       &GameCityUIMediator::refreshCityUIRedPoint);
}

void GameCityUIMediator::refreshCityUIRedPoint() {
  // The event carries no data, as RefreshRedPoints reads the stores itself, so nothing has to be
  // remembered while the screen is away.
  if (auto* screen = GUIManager::Shown<CityMainView>()) screen->RefreshRedPoints();
}

}  // namespace game
