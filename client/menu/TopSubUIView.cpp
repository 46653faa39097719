/*
 * Wires the buttons of a small menu and keeps its red dots and grey buttons up to date. Most
 * buttons go through Wire, which checks the level, closes the menu and then acts. onInit connects
 * them once, while onShown reads levels and settings again each time the menu opens. The red dots
 * also follow UpdateGameRedPoints.
 */
#include "client/menu/TopSubUIView.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/MoneyBoxDataProxy.h"
#include "client/ui/Limits.h"

namespace game {

// Stands in for the ranking's level when the config has none, which keeps the button shut for
// players below it.
static constexpr int kNever = 999;

// The level is checked at the tap, so a player who has risen meanwhile gets through without new
// wiring. If it is too low the menu stays open. An empty action, as for the background, only
// closes.
void TopSubUIView::Wire(Button* button, const std::function<void()>& action, int level) {
  button->clicked.Add(this, [=, this] {
    if (!HasLevel(level)) return;
    hide();
    if (action) action();
  });
}

// Keeps a view of the name, not a copy, so pass only names that last as long as the button, such
// as the constants of GameEventType.
static std::function<void()> Raises(std::string_view event) {
  return [event] { Open(event); };
}

void TopSubUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::none;
  TopSubUIComp& pane = *contentPane;
  Wire(pane.bgBtn, {});
  Wire(pane.acheivementBtn, Raises(GameEventType::AcheivementEvent::SHOWUI_ACHEIVEMENTUI));
  Wire(pane.emailBtn, Raises(GameEventType::EmailEvent::SHOWUI_EmailMainUI));
  // Not through Wire, because the box must also have its config row and its data before the menu
  // may close.
  pane.moneyBoxBtn->clicked.Add(this, [this] {
    const auto* opens = WorldParConfigManager::inst()->GetConfig(int(Par::MoneyBoxLevel));
    if (!opens || !HasLevel(int(opens->parameters)) || !MoneyBoxDataProxy::inst()->moneyBoxData) return;
    hide();
    Trigger(GameEventType::MoneyBoxEvent::MONEYBOX_SHOWUI);
  });
  Wire(
      pane.rankBtn, [] { Tell("Request_RankList", 1); }, int(WorldPar(Par::RankingLevel, kNever)));
  Wire(pane.exchangeBtn, [] { Tell("Open_ExchangeUI"); });
  Wire(pane.settingBtn, [] {
    // Wire has closed the menu by now, so before the guide is over a tap closes it and opens
    // nothing.
    if (GuideDataProxy::inst()->CurInfo().isAllOver) Trigger(GameEventType::SHOWUI_SETTINGPANEL);
  });
  EventController::inst()->AddListener(GameEventType::UpdateGameRedPoints, contentPane,
                                       [this] { UpdateRedDots(); });
}

void TopSubUIView::onShown() {
  UpdateRedDots();
  auto box = MoneyBoxDataProxy::inst()->moneyBoxData;
  // Without data for the box, level 1 is taken.
  SetGreyBelow(contentPane->moneyBoxBtn->GetNode(), box ? box->startMinLv : 1);
  SetGreyBelow(contentPane->rankBtn->GetNode(), Par::RankingLevel);
  contentPane->exchangeBtn->GetNode()->SetActive(WorldPar(Par::HasExchange) == 1);
}

void TopSubUIView::UpdateRedDots() {
  AccountDataProxy* account = AccountDataProxy::inst();
  contentPane->emailRedPoint->SetActive(gameFacts.hasNewMail());
  contentPane->acheivementRedPoint->SetActive(gameFacts.hasNewAchievement());
  // Needs both: an account that is bound to something, and bindingClaimState set.
  contentPane->settingRedPoint->SetActive(account->currbindingType != EBindingType::None &&
                                          account->bindingClaimState);
}

}  // namespace game
