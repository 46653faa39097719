/*
 * Checks the making of pieces: what a drawing costs and teaches, how the slots count down, and how
 * starts, finished pieces and the bag stay in step with the server. A test acts as the player
 * through system, then reads store, bag and tips for what he sees and sent for what went out;
 * Answer, Refuse and OnFailed play the server. A start shows its effect before the server has
 * heard of it, so the order of start, sending and answer matters. The tests begin with three idle
 * slots and 40 iron.
 */
#include "client/config/SaveManager.h"
#include "tests/client/crafting/CraftingFixture.h"

namespace fixture {
namespace {

using testing::ElementsAre;
using enum MakingSlot::State;

class MakingTest : public Crafting {};

// ---- Drawings

TEST_F(MakingTest, MilestonesMakeAPieceCheaperAndDearer) {
  struct Case {
    int milestones, iron;
    float price;
  };
  const EquipDrawingsConfig& sword = *EquipConfigManager::inst()->GetEquipDrawingsCfg(kSword);
  // The first milestone lowers the iron from 6 to 4 and the fourth to 3; the second raises the
  // price by a tenth. The fifth changes neither.
  for (Case c : {Case{0, 6, 1}, {1, 4, 1}, {2, 4, 1.1f}, {3, 4, 1.1f}, {4, 3, 1.1f}, {5, 3, 1.1f}}) {
    EXPECT_EQ(CostsOf(sword, c.milestones).materials[0].needCount, c.iron) << c.milestones;
    EXPECT_FLOAT_EQ(SellFactor(sword, c.milestones), c.price) << c.milestones;
  }
  // 1800 seconds cost 50, which is 36 seconds for each point. A point that is begun counts in
  // full, so one second more costs 51.
  EXPECT_EQ(EnergyToFinish(sword, 1800), 50);
  EXPECT_EQ(EnergyToFinish(sword, 1801), 51);
  EXPECT_EQ(EnergyToFinish(sword, 0), 0);
}

TEST_F(MakingTest, KnowsTheWayToTheNextMilestone) {
  struct Case {
    int made, milestones, done, all;
  };
  // The bar counts from the milestone reached to the next: 7 made with the first one at 3 gives 4
  // of 7, and 40 made gives 10 of 30. At level 5 nothing is subtracted any more, and all 70 stand
  // against the 3 of the first milestone.
  for (Case c : {Case{2, 0, 2, 3}, {7, 1, 4, 7}, {40, 4, 10, 30}, {70, 5, 70, 3}}) {
    Learn({.equipDrawingId = kSword, .equipState = 2, .beenMake = c.made, .progressLevel = c.milestones});
    auto sword = store->GetEquipData(kSword);
    EXPECT_EQ(std::pair(sword->currBarValue, sword->barMaxValue), std::pair(c.done, c.all)) << c.made;
  }
  EXPECT_EQ(store->GetEquipDatas(0).size(), 2u) << "a drawing has one record";
}

TEST_F(MakingTest, WhatAMilestoneTeachesIsListedUntilItIsThere) {
  // Without this the drawings from the fixture would already count as known.
  store->Clear();
  EXPECT_THAT(store->GetNotUnLockEquips(1), ElementsAre(kSword)) << "what begins the kind";
  Learn({.equipDrawingId = kSword, .equipState = 2});
  EXPECT_THAT(store->GetNotUnLockEquips(1), ElementsAre(kMachete));
  Learn({.equipDrawingId = kMachete, .equipState = 1});
  // The sword is learnt again when the machete is already there, so this update must not list the
  // machete once more.
  Learn({.equipDrawingId = kSword, .equipState = 2});
  EXPECT_THAT(store->GetNotUnLockEquips(1), ElementsAre());
}

// ---- Slots

TEST_F(MakingTest, DoneSlotsComeFirstThenTheSoonest) {
  store->ClearMakeSlots();
  struct Case {
    int state, seconds;
  };
  int id = 0;
  // An idle slot has state 0 and is not started. Slots 1 and 4 are done, 2 is idle, 3 has 200
  // seconds left and 5 has 100, hence the order 1, 4, 5, 3 without slot 2.
  for (Case c : {Case{kDone, 0}, {kIdle, 0}, {kMaking, 200}, {kDone, 0}, {kMaking, 100}})
    if (auto slot = store->AddMakeSlot(++id); c.state) slot->StartWork(kSword, c.seconds, 300, c.state);
  // Sorting a sorted list must change nothing, and the two done slots must keep their places.
  for (int again : {1, 2}) {
    store->MaskeSlotsSort();
    EXPECT_THAT(store->GetAllWorkEquipMakeSlot(), ElementsAre(1, 4, 5, 3)) << again;
  }
  EXPECT_EQ(store->GetIdleEquipMakeSlot(-1), 2);
  // The argument is a slot to pass over. Slot 2 is the one idle slot, so nothing remains and the
  // result is -1.
  EXPECT_EQ(store->GetIdleEquipMakeSlot(2), -1);
}

TEST_F(MakingTest, ASlotTellsEachSecondUntilItIsStopped) {
  std::vector<int> left;
  auto slot = store->GetMakeSlot(1);
  slot->coolTimeChange = [&](int, float seconds) { left.push_back(int(seconds)); };
  slot->StartWork(kSword, 3, 25, kMaking);
  // Five seconds pass but three calls come: the slot falls silent once it has told 0.
  for (int second = 0; second < 5; ++second) Later(1);
  EXPECT_THAT(left, ElementsAre(2, 1, 0));
  slot->StartWork(kSword, 30, 30, kMaking);
  slot->CancelWork();
  // The first run reached its end, and what it may have sent must not be counted for the cancelled
  // one.
  sent.clear();
  Later(60);
  EXPECT_EQ(Sent<Request_Equip_MakeRefresh>(), 0);
  // Cancelling stops the clock but leaves the state as it was.
  EXPECT_EQ(slot->makeState, kMaking);
}

TEST_F(MakingTest, ScriptsAskForNewDrawingsAndFreeSlots) {
  auto answer = [](const char* code) { return Script::Run(code, "test").As<int>().value_or(-1); };
  store->GetMakeSlot(1)->StartWork(kSword, 3, 25, kMaking);
  EXPECT_EQ(answer("return EquipDataProxy.inst():GetFreeMakeSlot().slotId"), 2);
  store->SetNewEquipDrawing(kSword);
  // The length is returned if the removal says yes, so 1 means both that it was accepted and that
  // the drawing is still listed.
  EXPECT_EQ(
      answer(
          "return EquipDataProxy.inst():RemoveNewDrawing(1) and #EquipDataProxy.inst():GetAllNewDrawings()"),
      1)
      << "it stays";
  const char* isNews = "return EquipDataProxy.inst():GetEquipData(1).isNewActivate and 1 or 0";
  // The mark is kept between runs. Without a saved value the drawing counts as new, so the key is
  // deleted before the test and again after it.
  SaveManager::inst()->DeleteKey("isn1");
  EXPECT_EQ(answer(isNews), 1);
  Script::Run("EquipDataProxy.inst():GetEquipData(1):SetisNewActivate(false)", "test");
  EXPECT_EQ(answer(isNews), 0);
  SaveManager::inst()->DeleteKey("isn1");
}

TEST_F(MakingTest, ASlotAsksForItsEndUntilItIsAnswered) {
  store->GetMakeSlot(1)->StartWork(kSword, 3, 25, kMaking);
  Later(3);
  // The end came after three seconds. Four more bring no second request while the first is
  // unanswered.
  Wait(4);
  EXPECT_EQ(Sent<Request_Equip_MakeRefresh>(), 1);
  EXPECT_EQ(States()[0], kMaking) << "only the server makes it a done one";
  NetworkEvent::inst()->OnFailed(Response_Equip_MakeRefresh::wCmd);
  // The request fails and is refused as well, yet both together lead to one new request, not two.
  Refuse<Response_Equip_MakeRefresh>(1);
  Wait(2);
  EXPECT_EQ(Sent<Request_Equip_MakeRefresh>(), 2);
  Response_Equip_MakeRefresh answer;
  answer.makingSlot = {.slotId = 1, .equipDrawingId = kSword, .makingState = kDone};
  Answer(answer);
  Wait(6);
  EXPECT_EQ(Sent<Request_Equip_MakeRefresh>(), 2);
  EXPECT_EQ(States()[0], kDone);
}

// ---- Starts

TEST_F(MakingTest, StartsTravelTogetherAndTheLastOneAtOnce) {
  system->EquipMakeStart(kSword);
  Wait(0.5f);
  system->EquipMakeStart(kSword);
  // 1.3 seconds after the first start nothing has gone out; at 1.7 seconds one message carries
  // both.
  Wait(0.8f);
  EXPECT_EQ(Sent<Request_Equip_MakeStart>(), 0);
  Wait(0.4f);
  ASSERT_EQ(Sent<Request_Equip_MakeStart>(), 1);
  EXPECT_EQ(std::dynamic_pointer_cast<Request_Equip_MakeStart>(sent.back())->makeStartList.size(), 2u);
  // This takes the third slot. Nothing could join the message any more, so it does not wait.
  system->EquipMakeStart(kSword);
  EXPECT_EQ(Sent<Request_Equip_MakeStart>(), 2) << "no slot is left";
  EXPECT_THAT(States(), ElementsAre(kMaking, kMaking, kMaking));
  EXPECT_EQ(bag->resItemCount(kIron), 40 - 3 * 6);
  system->EquipMakeStart(kSword);
  EXPECT_EQ(tips.back(), "没有空的槽");
}

TEST_F(MakingTest, WhatIsUsedIsGoneBeforeTheServerKnows) {
  system->EquipMakeStart(kSword);
  bag->SetServerCount(kIron, 41);  // told before it heard of the start
  // The server's 41 still includes the 6 iron of the start. The player keeps seeing 40 - 6 = 34,
  // and the one that was gained shows when the start is answered.
  EXPECT_EQ(bag->resItemCount(kIron), 34);
  Response_Equip_MakingList older;
  older.makingList = {{.slotId = 1}, {.slotId = 2}, {.slotId = 3}};
  Answer(older);
  EXPECT_EQ(States()[0], kMaking);
  // The same old list comes once before this call and once after it, and neither time may it free
  // the slot.
  system->SyncEquipMakerData();
  Answer(older);
  EXPECT_EQ(States()[0], kMaking);
  bag->SetServerCount(kIron, 35);
  int news = 0;
  // Listening begins after the new count was set, so the one event heard belongs to the answer.
  EventController::inst()->AddListener(GameEventType::BagEvent::BAG_RES_UPDATE, listener,
                                       [&](int) { ++news; });
  Response_Equip_MakeStart answer;
  answer.makingList = {
      {.slotId = 1, .equipDrawingId = kSword, .endTime = 25, .remainTime = 24, .makingState = 1}};
  Answer(answer);
  EXPECT_EQ(bag->resItemCount(kIron), 35);
  EXPECT_EQ(news, 1) << "one more than the player has seen";
  EXPECT_EQ(store->GetMakeSlot(1)->currTime(), 24);
}

TEST_F(MakingTest, ARefusedOrLostStartIsTakenBack) {
  for (bool isLost : {false, true}) {
    // Each round counts its own request for the data.
    sent.clear();
    system->EquipMakeStart(kSword);
    system->SyncEquipMakerData();
    isLost ? NetworkEvent::inst()->OnFailed(Response_Equip_MakeStart::wCmd)
           : Refuse<Response_Equip_MakeStart>(5);
    // A refusal is acted upon at once, a lost message after a wait of up to 5.2 seconds.
    if (isLost) Wait(5.2f);
    EXPECT_EQ(tips.back(), "数据异常，已重新同步");
    ASSERT_EQ(Sent<Request_Equip_Data>(), 1);
    Response_Equip_Data truth;
    truth.makingList = {{.slotId = 1}, {.slotId = 2}, {.slotId = 3}};
    Answer(truth);
    // The iron is back once the server's list and its count have both come.
    bag->SetServerCount(kIron, 40);
    EXPECT_THAT(States(), ElementsAre(kIdle, kIdle, kIdle));
    EXPECT_EQ(bag->resItemCount(kIron), 40);
  }
}

TEST_F(MakingTest, SaysWhyItCannotBegin) {
  struct Case {
    int workerLevel, iron;
    const char* tip;
  };
  bag->updateEquipNum("swords", 12, 9, 0, false, 0);
  // The worker's level is checked before the iron. With 3 iron there is no tip, but the lacking
  // item is listed; with 4 the making begins.
  for (Case c : {Case{2, 40, "需要工匠smith达到等级3"}, {3, 3, nullptr}, {3, 4, "开始制作machete"}}) {
    tips.clear();
    Hire(c.workerLevel);
    bag->updateItemNum(kIron, c.iron);
    system->EquipMakeStart(kMachete);
    if (c.tip)
      EXPECT_THAT(tips, ElementsAre(c.tip));
    else
      EXPECT_EQ(system->lackResItems.size(), 1u);
  }
  EXPECT_THAT(States(), ElementsAre(kMaking, kIdle, kIdle));
}

// The component takes four swords of quality 2 or better.
TEST_F(MakingTest, PreciousPiecesAreUsedLastAndAskedAbout) {
  // Of the four needed, one is good, one is locked and two are super, which leaves 3 of the 5
  // super ones. The locked piece is asked about twice, once for its lock and once for its quality.
  bag->updateEquipNum("good", 12, 1, 0, false, 0);
  bag->updateEquipNum("locked", 13, 1, 0, true, 0);
  bag->updateEquipNum("super", 112, 5, 0, false, 0);
  std::vector<std::pair<int, int>> asked;
  for (auto& warning : system->GetWarnings(*store->GetEquipData(kMachete)))
    asked.emplace_back(warning.type, warning.equipId);
  EXPECT_THAT(asked, ElementsAre(std::pair(0, 13), std::pair(1, 13), std::pair(1, 112)));
  system->EquipMakeStart(kMachete);
  EXPECT_EQ(States()[0], kIdle) << "nobody has agreed";
  // The script agrees twice on purpose; the second call must not begin another piece.
  Script::Run(R"(require('Events').On('UseAdvancedOrLockEquipTipsEvent.UseAdvancedOrLockEquipFromCS',
                                      function(warnings, agreed) agreed() agreed() end))",
              "test");
  system->EquipMakeStart(kMachete);
  EXPECT_THAT(States(), ElementsAre(kMaking, kIdle, kIdle)) << "one answer begins one piece";
  EXPECT_EQ(bag->getEquipNumber("good") + bag->getEquipNumber("locked"), 0);
  EXPECT_EQ(bag->getEquipNumber("super"), 3);
}

// ---- The finished piece

TEST_F(MakingTest, AFullBagTakesNothing) {
  bag->updateEquipNum("swords", 11, 9, 0, false, 0);
  // With a limit of 9 the bag is full and both taps give a tip. With 10 the first tap sends the
  // request and the second does nothing.
  for (int limit : {9, 10}) {
    UserDataProxy::inst()->playerData->bagLimit = limit;
    system->Equipmaked(1);
    system->Equipmaked(1);
  }
  EXPECT_EQ(Sent<Request_Equip_MakeEnd>(), 1) << "two taps take one piece";
  EXPECT_THAT(tips, ElementsAre("仓库已满，请升级您的保险柜！", "仓库已满，请升级您的保险柜！"));
}

TEST_F(MakingTest, WhatAMakingUsesUpMakesRoomInTheBag) {
  int news = 0;
  EventController::inst()->AddListener(GameEventType::BagEvent::Bag_inventory_numChg, listener,
                                       [&] { ++news; });
  UserDataProxy::inst()->playerData->bagLimit = 4;
  // Four pieces fill the bag, and the machete uses up all four.
  bag->updateEquipNum("good", 12, 4, 0, false, 0);
  system->EquipMakeStart(kMachete);
  EXPECT_EQ(news, 1);
  sent.clear();
  // The start is still waiting to be sent. Taking a piece sends it first.
  system->Equipmaked(2);
  ASSERT_EQ(sent.size(), 2u) << "the server would find no room before it has heard of the start";
  EXPECT_EQ(sent[0]->GetCMD(), int(Request_Equip_MakeStart::wCmd));
  EXPECT_EQ(sent[1]->GetCMD(), int(Request_Equip_MakeEnd::wCmd));
}

TEST_F(MakingTest, ASlotTheServerDoesNotKnowBecomesFree) {
  store->GetMakeSlot(2)->StartWork(kSword, 0, 25, kDone);
  Response_Equip_MakeEnd answer;
  answer.makingSlot.slotId = 2;
  answer.errorCode = 7;
  Answer(answer);
  EXPECT_EQ(States()[1], kDone) << "only refused";
  answer.errorCode = 300;
  Answer(answer);
  EXPECT_EQ(States()[1], kDone) << "the piece before took the last place";
  // The limit is what differs from the answer before: with room in the bag, code 300 can no longer
  // mean a full one, so the slot is freed and the data asked for.
  UserDataProxy::inst()->playerData->bagLimit = 4;
  Answer(answer);
  EXPECT_EQ(States()[1], kIdle);
  EXPECT_EQ(Sent<Request_Equip_Data>(), 1);
}

}  // namespace
}  // namespace fixture
