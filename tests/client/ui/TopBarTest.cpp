/*
 * Opens the bar with the player's gold, energy and coins, changes them through events and checks
 * texts and sliders; a last test does the same for the sound settings. The mediator hears the
 * event that opens the bar, so it is entered before any test runs. Numbers come partly from the
 * store and partly from the event's old and new values, and the tests set the two apart to see
 * which one is shown.
 */
#include <gmock/gmock.h>

#include "client/core/AudioManager.h"
#include "client/core/TimeUtils.h"
#include "client/menu/GameShopUIMediator.h"
#include "client/menu/SettingPanelView.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "tests/client/ui/ScriptsFixture.h"

namespace game {
namespace {

class TopBarTest : public WindowsWithScripts {
 protected:
  TopBarTest() {
    UserDataProxy::inst()->Init();
    GuideDataProxy::inst()->CurInfo().isAllOver = true;
    PlayerData& player = *UserDataProxy::inst()->playerData;
    player.gold = 100;
    player.energy = 20;
    player.energyLimit = 40;
    mediator->OnEnter();
  }
  // The mediator is a member, so it outlives this body and is destroyed before the base class
  // clears the world.
  ~TopBarTest() override {
    GuideDataProxy::inst()->CurInfo().Clear();
    EventController::inst()->Cleanup();
  }
  // Gives null if the bar has not appeared within half a second.
  TopPlayerInfoView* OpenBar() {
    EventController::inst()->TriggerEvent(GameEventType::SHOWUI_SHOWTOPINFOUI);
    Wait(0.5f);
    return GUIManager::Shown<TopPlayerInfoView>();
  }
  std::unique_ptr<GameShopUIMediator> mediator{New<GameShopUIMediator>()};
};

TEST_F(TopBarTest, CountsUpWhenTheFirstCoinHasLanded) {
  auto* bar = OpenBar();
  ASSERT_TRUE(bar);
  EXPECT_EQ(bar->contentPane->glodText->text, "100");
  UserDataProxy::inst()->playerData->gold = 1100;
  // The arguments are the gain, the old amount and the new one.
  EventController::inst()->TriggerEvent(GameEventType::GOLD_FLY, int64_t(1000), int64_t(100), int64_t(1100));
  Node* sky = FGUI::inst()->vfxPlanel;
  EXPECT_EQ(std::ranges::count_if(sky->Children(), [](Node* n) { return n->Get<fly>(); }), 35);
  // All 35 coins are in the air, and the number must not run ahead of them.
  EXPECT_EQ(bar->getCurVal(TopPlayerInfoView::kGold), 100);
  // The event promised 1100, but the count has to end at what the store holds when they have
  // landed.
  UserDataProxy::inst()->playerData->gold = 900;  // some are spent before they land
  Wait(2.5f);
  EXPECT_EQ(bar->contentPane->glodText->text, "900");
  EXPECT_EQ(std::ranges::count_if(sky->Children(), [](Node* n) { return n->Get<fly>(); }), 0);
}

TEST_F(TopBarTest, HearsEachEventOnceAfterItWasHidden) {
  auto* bar = OpenBar();
  bar->hide();
  Wait(0.5f);
  ASSERT_EQ(OpenBar(), bar);
  // The store still says 20, so the 15 can only come from the event. 15 of 40 puts the slider at
  // 0.375.
  EventController::inst()->TriggerEvent(GameEventType::ItemChangeEvent::ENERGYNUM_REDUCE, int64_t(20),
                                        int64_t(15));
  Wait(0.6f);
  EXPECT_EQ(bar->contentPane->energyText->text, "15/40");
  EXPECT_NEAR(bar->contentPane->energySlider->Value(), 15 / 40.0f, 1e-4);
}

TEST_F(TopBarTest, ALimitOfNothingIsNoFault) {
  // The slider's share would be 20 / 0; it has to be 0 instead.
  UserDataProxy::inst()->playerData->energyLimit = 0;
  auto* bar = OpenBar();
  EXPECT_EQ(bar->contentPane->energyText->text, "20/0");
  EXPECT_EQ(bar->contentPane->energySlider->Value(), 0);
}

TEST_F(TopBarTest, CoinsAreToldToTheLastOneUntilTheyCount) {
  UserDataProxy::inst()->playerData->unionCoin = 12345;
  auto* bar = OpenBar();
  EXPECT_EQ(bar->contentPane->selfUnionTokenTx->text, Grouped(12345));
  // On opening, the full number stands there; after a change it is written in short form.
  EventController::inst()->TriggerEvent(GameEventType::ItemChangeEvent::SELF_UNIONCOIN, int64_t(12345),
                                        int64_t(12300));
  Wait(0.6f);
  EXPECT_EQ(bar->contentPane->selfUnionTokenTx->text, AbbreviationUtility::AbbreviateNumber(12300, 2));
}

// What the player has chosen stays until he changes it.
TEST_F(TopBarTest, OpeningTheSettingsChangesNone) {
  if (!AudioManager::inst()) Node::Create("audio")->Add<AudioManager>();
  AudioManager* audio = AudioManager::inst();
  // Neither volume is at an end or default that the window might set by itself: opening must leave
  // 0.3 as it is and show the music as muted.
  audio->SetSoundVolume(0.3f);
  audio->SetMusicVolume(0);
  auto* view = GUIManager::OpenView<SettingPanelView>();
  Wait(0.5f);
  EXPECT_FLOAT_EQ(audio->soundVolume, 0.3f);
  EXPECT_EQ(audio->musicVolume, 0);
  EXPECT_TRUE(view->contentPane->muteMusicEffectImgObj->ActiveSelf());
  view->contentPane->soundEffectTog->SetOn(false);
  EXPECT_EQ(audio->soundVolume, 0);
  // Switching on again gives full volume, not the 0.3 from before; the slider counts to 100 where
  // the volume counts to 1.
  view->contentPane->soundEffectTog->SetOn(true);
  EXPECT_EQ(audio->soundVolume, 1);
  EXPECT_EQ(view->contentPane->soundEffectSlider->Value(), 100);
  // The sound is back at 1 already, so only the music is reset for later tests.
  audio->SetMusicVolume(1);
}

}  // namespace
}  // namespace game
