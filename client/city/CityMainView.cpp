#include "client/city/CityMainView.h"

#include "client/config/WorldParConfig.h"
#include "client/stores/CityBuildingData.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/MenuFacts.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Panels.h"

namespace game {

namespace {

// Global parameters: the player's level that opens something.
enum OpensAt { kMarket = 101, kUnion = 132, kChat = 137, kRuins = 182, kBoxes = 403 };

constexpr float kExploreX = -115;

int LevelOf(OpensAt what) { return int(WorldPar(what)); }

void GoTo(kGameState state) { HotfixBridge::inst()->ChangeState(StateTransition{state, true}); }

}  // namespace

void CityMainView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::selfUnionToken;
  CityUIComp& pane = *contentPane;
  auto wire = [](Button* button, const std::function<void()>& action) {
    DoTweenUtil::ButtonClickTween(button, action);
  };
  wire(pane.shopBtn, [] { GoTo(kGameState::Shop); });
  wire(pane.ruinsBtn, [] {
    if (HasLevel(LevelOf(kRuins))) GoTo(kGameState::Ruins);
  });
  wire(pane.heroBtn, [] { Open(GameEventType::RoleEvent::ROLE_SHOWUI); });
  wire(pane.marketBtn, [] {
    if (HasLevel(LevelOf(kMarket)))
      Open(GameEventType::CityBuildingEvent::BUILDING_ONCLICK, int(CityBuildingId::Market));
  });
  wire(pane.unionBtn, [] {
    if (HasLevel(LevelOf(kUnion))) Open(GameEventType::UnionEvent::ENTER_UNIONSCENE);
  });
  wire(pane.chatBtn, [] {
    if (HasLevel(LevelOf(kChat))) Open(GameEventType::ChatSysEvent::CHAT_SHOWVIEW);
  });
  wire(pane.tBoxBtn, [] {
    if (GuideDataProxy::inst()->CurInfo().Allows("宝箱按钮") && HasLevel(LevelOf(kBoxes)))
      GoTo(kGameState::TBox);
  });
  // These end with the layout.
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::UpdateGameRedPoints, contentObject, [this] { UpdateBtnRedDot(); });
  for (std::string_view event : {GameEventType::UIUnlock::SHOP_ONLVUP, GameEventType::UIUnlock::GUIDE_END,
                                 GameEventType::REFRESHMAINUIREDPOINT})
    events->AddListener(event, contentObject, [this] { Refresh(); });
}

// How it was hidden does not count: it may come back without a movement.
void CityMainView::onShown() {
  PlacePanels(*contentPane, isShowin);
  PlaceExploreButton();
  Refresh();
}

void CityMainView::Refresh() {
  RefreshHeroIdleCount();
  RefreshRedPoints();
  RefreshUnlockBtn();
  contentPane->chatBtn->GetNode()->SetActive(GuideDataProxy::inst()->CurInfo().isAllOver);
  UpdateBtnRedDot();
}

void CityMainView::RefreshHeroIdleCount() {
  int idle = menuFacts.idleHeroes();
  contentPane->heroIdleCountText->text = ToText(idle);
  contentPane->heroIdleCountText->GetNode()->Parent()->SetActive(idle > 0);
  contentPane->workerRedPoint->SetActive(menuFacts.hasNewPeople());
}

void CityMainView::RefreshRedPoints() {
  contentPane->tBoxRedPoint->SetActive(menuFacts.hasNewBoxes());
  contentPane->obj_marketRedPoint->SetActive(menuFacts.hasMarketNews());
  Tell("cityUI_refreshRedPoints");
}

void CityMainView::UpdateBtnRedDot() {
  contentPane->chatRedPoint->SetActive(menuFacts.hasNewChat() && gameFacts.playerLevel() >= LevelOf(kChat));
}

void CityMainView::RefreshUnlockBtn() {
  CityUIComp& pane = *contentPane;
  for (auto [button, opens] : {std::pair(pane.marketBtn.Get(), kMarket),
                               {pane.unionBtn.Get(), kUnion},
                               {pane.tBoxBtn.Get(), kBoxes},
                               {pane.chatBtn.Get(), kChat},
                               {pane.ruinsBtn.Get(), kRuins}})
    SetGreyBelow(button->GetNode(), LevelOf(opens));
}

// ---- In and out

void CityMainView::DoShowAnimation() {
  ViewBase::DoShowAnimation();
  if (isShowin) showSystemBtn();
}

void CityMainView::DoHideAnimation() {
  ViewBase::DoHideAnimation();
  hideSystemBtn();
}

void CityMainView::shiftOut() {
  if (std::exchange(isShowin, false)) hideSystemBtn();
}

void CityMainView::shiftIn() {
  Tell("View_OnShow", viewID());
  Trigger(GameEventType::UIUnlock::VIEW_ONSHOW, viewID());
  if (std::exchange(isShowin, true) || !contentPane) return;
  Refresh();
  showSystemBtn();
}

// After the panels comes the button that sends heroes out.
void CityMainView::showSystemBtn() {
  constexpr float kOutX = 150, kTilt = 30;
  Node* explore = contentPane->exploreBtn->GetNode();
  float seconds = PanelSeconds() / 2;
  Tween::Kill(explore);
  explore->SetActive(false);
  MovePanelsIn(*contentPane).OnEnd(contentPane, [explore, seconds] {
    explore->SetActive(true);
    explore->SetAngles({0, 0, kTilt});
    Tween::MoveBox(explore, {kExploreX, kKeep}, seconds)
        .From(Vec2{kOutX, kKeep})
        .Ease(Ease::kOutBack)
        .OnEnd(explore, [explore, seconds] { Tween::Turn(explore, 0, seconds); });
  });
}

void CityMainView::PlaceExploreButton() {
  Node* explore = contentPane->exploreBtn->GetNode();
  Tween::Kill(explore);
  explore->GetBox()->SetPosition({kExploreX, explore->GetBox()->Position().y});
  explore->SetAngles({});
  explore->SetActive(true);
}

void CityMainView::hideSystemBtn() {
  if (contentPane) MovePanelsOut(*contentPane);
}

// ---- GameCityUIMediator

void GameCityUIMediator::AddListeners() {
  EventController::inst()->AddListener(GameEventType::CityUIMediatorEvent::REFRESH_CITYUI_REDPOINT, this, [] {
    if (auto* screen = GUIManager::Shown<CityMainView>()) screen->RefreshRedPoints();
  });
}

}  // namespace game
