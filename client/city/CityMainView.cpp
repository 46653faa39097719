#include "client/city/CityMainView.h"

#include "client/config/WorldParConfig.h"
#include "client/stores/ChatDataProxy.h"
#include "client/stores/CityBuildingData.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/MarketDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/TreasureBoxDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"

namespace game {

namespace {

// Global parameters: the player's level that opens something.
enum OpensAt { kMarket = 101, kUnion = 132, kChat = 137, kRuins = 182, kBoxes = 403 };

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

void CityMainView::Refresh() {
  RefreshHeroIdleCount();
  RefreshRedPoints();
  RefreshUnlockBtn();
  contentPane->chatBtn->GetNode()->SetActive(GuideDataProxy::inst()->CurInfo().isAllOver);
  UpdateBtnRedDot();
}

void CityMainView::RefreshHeroIdleCount() {
  int idle = Heroes().GetIdleStateHeroCount();
  contentPane->heroIdleCountText->text = ToText(idle);
  contentPane->heroIdleCountText->GetNode()->Parent()->SetActive(idle > 0);
  contentPane->workerRedPoint->SetActive(Heroes().HasNewPeople());
}

void CityMainView::RefreshRedPoints() {
  contentPane->tBoxRedPoint->SetActive(TreasureBoxDataProxy::inst()->newBoxGroupId != 0);
  contentPane->obj_marketRedPoint->SetActive(MarketDataProxy::inst()->redPointShow);
  Tell("cityUI_refreshRedPoints");
}

void CityMainView::UpdateBtnRedDot() {
  contentPane->chatRedPoint->SetActive(ChatDataProxy::inst()->hasRedTip &&
                                       gameFacts.playerLevel() >= LevelOf(kChat));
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

// ---- GameCityUIMediator

void GameCityUIMediator::AddListeners() {
  EventController::inst()->AddListener(GameEventType::CityUIMediatorEvent::REFRESH_CITYUI_REDPOINT, this, [] {
    if (auto* screen = GUIManager::Shown<CityMainView>()) screen->RefreshRedPoints();
  });
}

}  // namespace game
