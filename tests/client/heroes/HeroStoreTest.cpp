/*
 * Drives the shared hero store with server answers and passing time, and checks both what it holds
 * and what is asked of the server. Load replaces the hero list, Change pushes single heroes, Wait
 * lets frames go by, and sent collects the command numbers of outgoing requests. RoleSystem has to
 * be entered for this, and the stores and the recorder have to be taken down afterwards, because
 * they are shared by the tests.
 */
#include <gmock/gmock.h>

#include "client/heroes/RoleSystem.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "engine/script/Script.h"
#include "tests/client/heroes/HeroTables.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using Events = GameEventType::RoleEvent;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kMercenary = 1001, kHunter = 1002, kMage = 1003;

// Aptitude is the same for all heroes made here, so they differ by profession and level unless a
// test changes more.
HeroInfo Hero(int uid, int profession = kMercenary, int level = 1) {
  HeroInfo hero;
  hero.heroUid = uid;
  hero.heroId = profession;
  hero.level = level;
  hero.aptitude = 20;
  return hero;
}
HeroInfo Busy(int uid, ERoleState state, int seconds) {
  HeroInfo hero = Hero(uid);
  hero.currentState = int(state);
  hero.stateRemainTime = seconds;
  return hero;
}

// The store with the game's own tables, and the system that asks the server.
class HeroStoreTest : public StoreTest {
 protected:
  // The tables come first, as the stores and the heroes loaded later look up their rows in them.
  HeroStoreTest() {
    tablefixture::ReadHeroTables();
    UserDataProxy::inst()->Init();
    ItemBagProxy::inst()->Init();
    heroes->Init();
    system->OnEnter();
    sent_ = NetworkEvent::inst()->onSendRequest.Add(
        [this](const std::shared_ptr<HttpMsgRqstBase>& request) { sent.push_back(request->GetCMD()); });
  }
  ~HeroStoreTest() override {
    // The recorder points into this fixture while NetworkEvent lives on, so it must be removed
    // before sent is destroyed.
    NetworkEvent::inst()->onSendRequest.Remove(sent_);
    system->OnExit();
    heroes->Clear();
    ItemBagProxy::inst()->Clear();
  }
  void Load(std::vector<HeroInfo> list) {
    Response_Hero_Data reply;
    // Three places, whatever the length of the list; the count of free places depends on it.
    reply.heroFieldLimit = 3;
    reply.heroList = std::move(list);
    Answer(reply);
  }
  void Change(std::vector<HeroInfo> list) {
    Response_Hero_Change push;
    push.heroList = std::move(list);
    Answer(push);
  }
  static void Wait(int seconds) {
    // Quarter seconds add up exactly in binary, so the whole seconds in the tests don't drift.
    for (int i = 0; i < seconds * 4; ++i) World::Frame(0.25);
  }
  std::vector<int> Order() {
    std::vector<int> uids;
    for (auto& hero : heroes->HeroListSort()) uids.push_back(hero->uid);
    return uids;
  }

  RoleDataProxy* heroes = RoleDataProxy::inst();
  std::unique_ptr<RoleSystem> system{New<RoleSystem>()};
  std::vector<int> sent;

 private:
  ListenerId sent_;
};

TEST_F(HeroStoreTest, AsksWhatBecameOfHeroesWhoseTimeIsUp) {
  Load({Busy(1, ERoleState::Resting, 3), Busy(2, ERoleState::Resting, 0), Hero(3)});
  Wait(2);
  EXPECT_THAT(sent, IsEmpty());
  EXPECT_EQ(heroes->GetHeroDataByUid(1)->remainTime(), 1);
  // Four seconds have passed by now and hero 1 had three, so one request is out. Without an answer
  // it is sent again within the next five seconds.
  Wait(2);
  EXPECT_THAT(sent, ElementsAre(10520));
  Wait(5);
  EXPECT_THAT(sent, ElementsAre(10520, 10520)) << "the answer was lost";
  Response_Hero_DataRefresh reply;
  // The answer shows him without a running time, which ends the asking: twelve more seconds bring
  // nothing.
  reply.hero = Hero(1);
  Answer(reply);
  Wait(12);
  EXPECT_EQ(sent.size(), 2u);

  // Of two records the newer time counts; with the player all of them go.
  Load({Busy(1, ERoleState::Resting, 2)});
  Load({Busy(1, ERoleState::Resting, 20)});
  auto hero = heroes->GetHeroDataByUid(1);
  // Four seconds are past the first time of 2 but not the second of 20, so a request here would
  // mean that the old time was still running.
  Wait(4);
  EXPECT_EQ(sent.size(), 2u);
  heroes->Clear();
  // Longer than the 20 seconds he had left, so the silence shows that Clear has ended the waiting
  // too.
  Wait(30);
  EXPECT_EQ(sent.size(), 2u);
  EXPECT_THAT(heroes->HeroList, IsEmpty());
}

// The answer that said so was lost.
TEST_F(HeroStoreTest, WindowsHearWhoHasChangedOrLeftMeanwhile) {
  Load({Hero(1), Hero(2)});
  std::vector<int> told;
  EventController::inst()->AddListener(Events::RESPONSE_SETHEROINFODATA, system.get(),
                                       [&](int uid) { told.push_back(uid); });
  // Against the list before, 1 is missing and 2 has risen to level 5; both are told. 3 is new and
  // is not.
  Load({Hero(2, kMercenary, 5), Hero(3)});
  EXPECT_THAT(told, ElementsAre(1, 2));
}

TEST_F(HeroStoreTest, ListsHeroesWhoCanGoFirst) {
  HeroInfo strong = Hero(4, kMercenary, 9);
  Load({Busy(1, ERoleState::Fighting, 9), Busy(2, ERoleState::Resting, 30), Busy(3, ERoleState::Resting, 5),
        strong, Hero(5)});
  // Idle heroes lead, the higher level first. Then come the resting ones by time left, 5 before 30
  // seconds, and the fighter is last although his 9 seconds are fewer than 30.
  EXPECT_THAT(Order(), ElementsAre(4, 5, 3, 2, 1));
  EXPECT_EQ(heroes->GetIdleStateHeroCount(), 2);
  // Three places less five heroes: the number may go below zero.
  EXPECT_EQ(heroes->FieldNumAbtractHeroNum(), -2);
  // The neighbours form a ring in the sorted order: true steps back from the first to the last,
  // false steps on from the last to the first.
  EXPECT_EQ(heroes->GetNearHeroData(heroes->GetHeroDataByUid(4), true), 1);
  EXPECT_EQ(heroes->GetNearHeroData(heroes->GetHeroDataByUid(1), false), 4);
  // A hero already selected is passed over, so place 0 now goes to the next idle one.
  heroes->GetHeroDataByUid(4)->isSelect = true;
  EXPECT_EQ(heroes->GetHeroUidByExplore(0), 5);
}

TEST_F(HeroStoreTest, FillsAPartyByPlace) {
  EXPECT_EQ(heroes->GetHeroUidByExploreIndex(0), -1);
  Load({Hero(1, kHunter, 9), Hero(2, kMercenary, 2), Hero(3, kMercenary, 5)});
  // Level alone doesn't decide: the hunter has 9, yet the front goes to the better of the two
  // mercenaries.
  EXPECT_EQ(heroes->GetHeroUidByExploreIndex(0), 3) << "the stronger fighter stands in front";
  EXPECT_EQ(heroes->GetHeroUidByExploreIndex(2), 1) << "the strongest stands behind";
}

TEST_F(HeroStoreTest, TakesPushedHeroesOnlyAfterTheirAnswer) {
  Load({Hero(1)});
  auto level = [this] { return heroes->GetHeroDataByUid(1)->level; };
  int before = 0, told = 0;
  EventController::inst()->AddListener(Events::ROLEUSEITEMANIM_SHOW, system.get(),
                                       [&](const HeroInfo&) { before = level(); });
  EventController::inst()->AddListener(Events::RESPONSE_SETHEROINFODATA, system.get(), [&](int) { ++told; });
  // With an item selected, the change is shown through ROLEUSEITEMANIM_SHOW; with -1, further
  // down, it goes out as RESPONSE_SETHEROINFODATA.
  heroes->curSelectItemId = 110001;
  Change({Hero(1, kMercenary, 2)});
  EXPECT_EQ(level(), 1) << "nobody asked for it";
  Response_Hero_UseItem refused;
  refused.errorCode = int(Refused::kNoMoney);
  Answer(refused);
  Change({Hero(1, kMercenary, 2)});
  EXPECT_EQ(level(), 1) << "the card was not used";
  // A good answer lets one push through. The push of level 3 below finds that used up and is
  // dropped.
  Answer(Response_Hero_UseItem());
  Change({Hero(1, kMercenary, 2)});
  // The listener runs before the new values are written, so it can still read level 1 from the
  // store while the push holds 2.
  EXPECT_EQ(before, 1) << "whoever shows it sees the old level";
  EXPECT_EQ(level(), 2);
  Change({Hero(1, kMercenary, 3)});
  EXPECT_EQ(level(), 2);
  EXPECT_EQ(told, 0);
  heroes->curSelectItemId = -1;
  Answer(Response_Hero_UseItem());
  Change({Hero(1, kMercenary, 2)});
  EXPECT_EQ(told, 1) << "the window of the cards is closed already";
  // An answer to a recovery opens the way for a push just as a used item does.
  Answer(Response_Hero_Recover());
  Change({Hero(1, kMercenary, 3)});
  EXPECT_EQ(level(), 3);
}

TEST_F(HeroStoreTest, RecruitsAreAskedForWhenTheirTimeIsUp) {
  Response_Hero_BuyList list;
  list.nextRefreshTime = 3;
  list.enlistHeroList.resize(2);
  list.enlistHeroList[0].heroId = kHunter;
  // The index 7 differs from the offer's place in the list, which is 1, so a lookup by place would
  // fail here.
  list.enlistHeroList[1].heroIndex = 7;
  list.enlistHeroList[1].heroId = kMage;
  Answer(list);
  EXPECT_FALSE(heroes->recruitIsNew);
  EXPECT_EQ(heroes->GetCurIndexRecruitData(7)->heroId, kMage);
  EXPECT_GT(heroes->GetCurIndexRecruitData(7)->attributeConfig.hp_basic, 0);
  Wait(2);
  EXPECT_THAT(sent, IsEmpty());
  // Seven seconds in all, against the 3 that were given, and still a single request.
  Wait(5);
  EXPECT_THAT(sent, ElementsAre(10504));
  list.nextRefreshTime = 0;
  Answer(list);
  EXPECT_TRUE(heroes->recruitIsNew);
  EXPECT_TRUE(heroes->heroRedPointShow());
  list.nextRefreshTime = 5;
  // Starts a new time of 5 seconds, so that Clear has something to stop; otherwise the silence
  // after it would prove nothing.
  Answer(list);
  heroes->Clear();
  Wait(20);
  EXPECT_EQ(sent.size(), 1u);
}

TEST_F(HeroStoreTest, ASlotGoesOnWithWhatItWasNeededFor) {
  heroes->slotComType = 0;
  heroes->buyHeroIndex = 2;
  heroes->buyHeroCostType = int(EGoldOrGem::Gold);
  Response_Hero_FieldUnlock reply;
  reply.heroFieldLimit = 4;
  Answer(reply);
  // The first answer uses up the pending purchase, so a repeated one sends nothing. What follows
  // depends on slotComType: 0 leads to 10508, 2 to 10532.
  EXPECT_THAT(sent, ElementsAre(10508));
  Answer(reply);
  EXPECT_THAT(sent, ElementsAre(10508)) << "he is hired once";
  heroes->slotComType = 2;
  Answer(reply);
  EXPECT_THAT(sent, ElementsAre(10508, 10532));
}

TEST_F(HeroStoreTest, APieceIsWorthTheSameToAllAndATalentAddsToIt) {
  // Fighting power rounds each stat up, so a piece's worth by itself and the gain from wearing it
  // may differ by a few points.
  constexpr int kSwordsman = 7, kRounding = 3;
  EquipConfigManager* rows = EquipConfigManager::inst();
  auto blades = rows->GetEquipDrawingsConfigs(1, int(EquipSubType::sharp));
  int best = rows->GetEquipQualityConfig(blades.back()->id, 5)->id;
  std::vector<int> worth, gain;
  for (int talent : {0, kSwordsman}) {
    HeroInfo info = Hero(1);
    info.talentId = talent;
    Load({info});
    auto hero = heroes->GetHeroDataByUid(1);
    // Taken before the piece is put on. Load has just replaced the hero, so the second round
    // doesn't begin with the blade of the first.
    int before = hero->fightingNum;
    worth.push_back(hero->PowerOf(best));
    hero->WearEquip(1, {best, 1});
    gain.push_back(hero->fightingNum - before);
  }
  EXPECT_NEAR(gain[0], worth[0], kRounding);
  EXPECT_EQ(worth[1], worth[0]);
  EXPECT_GT(gain[1], gain[0] + kRounding) << "his talent favours blades";
}

TEST_F(HeroStoreTest, APortraitShowsArmourOverClothesAndNothingInHisHands) {
  constexpr int kSword = 201020, kVest = 209020, kShirt = 1, kStick = 2;
  auto piece = [](int drawing) { return EquipConfigManager::inst()->GetEquipQualityConfig(drawing, 1); };
  HeroInfo info = Hero(1);
  info.equip1 = {piece(kSword)->id, 1};
  info.equip2 = {piece(kVest)->id, 1};
  info.roleDress.upper = kShirt;
  info.roleDress.weapon = kStick;
  Load({info});
  auto shown = PortraitOf(*heroes->GetHeroDataByUid(1)).dressIds;
  shown.resize(2);  // the colour of his hat comes last
  // The vest's picture comes before the shirt's. A sword or a stick among the first two would
  // break this.
  EXPECT_THAT(shown, ElementsAre(piece(kVest)->dressId, kShirt));
}

TEST_F(HeroStoreTest, ScriptsFindTheOffersOfARarity) {
  constexpr int kIds[] = {1, 2, 3, 4}, kAptitudes[] = {20, 47, 45, 30};  // the last one stands first
  // Ids start at 1, so offer(0) leaves every hero locked.
  auto offer = [&](int affordable) {
    Response_Hero_ExchangeList reply;
    for (int i = 0; i < 4; ++i) {
      ExchangeHeroInfo& one = reply.exchangeHeroList.emplace_back();
      one.id = kIds[i];
      one.heroInfo = Hero(kIds[i]);
      one.heroInfo.aptitude = kAptitudes[i];
      one.exchangeState = int(one.id == affordable ? EHeroExchangeState::Idle : EHeroExchangeState::Lock);
    }
    Answer(reply);
  };
  Script::Open();
  auto place = [](int rarity) {
    return Script::Run(Concat("return RoleDataProxy.inst():GetTargetIndexByRarity(", rarity, ")"), "newer")
        .As<int>();
  };
  offer(0);
  // Turned round, the aptitudes read 30, 45, 47, 20. The run of this rarity covers places 1 and 2,
  // counted from 0, and its end is taken while nobody in it can be had; once id 3 can be, his
  // place 1 wins.
  EXPECT_EQ(place(int(EHeroRarity::R)), 2) << "the end of the first run";
  EXPECT_EQ(place(int(EHeroRarity::SSR)), -1);
  EXPECT_EQ(place(9), -1) << "no rarity";
  offer(3);
  EXPECT_EQ(place(int(EHeroRarity::R)), 1) << "he can be taken";
  Script::Close();
}

TEST_F(HeroStoreTest, FindsBetterPiecesInTheBag) {
  Load({Hero(1)});
  EquipConfigManager* rows = EquipConfigManager::inst();
  auto blades = rows->GetEquipDrawingsConfigs(1, int(EquipSubType::sharp));
  ASSERT_FALSE(blades.empty());
  int plain = rows->GetEquipQualityConfig(blades[0]->id, 1)->id;
  int epic = rows->GetEquipQualityConfig(blades[0]->id, 4)->id;
  // Writes each change as field and uid, so "1plain " means that the stack "plain" belongs in
  // field 1.
  auto best = [this] {
    std::string all;
    for (auto& change : heroes->GetHeroBestEquips(1)) all += Concat(change.equipField, change.equipUid, " ");
    return all;
  };
  EXPECT_EQ(best(), "");
  ItemBagProxy::inst()->updateEquipNum("plain", plain, 1, 0, false, 0);
  EXPECT_EQ(best(), "1plain ");
  EXPECT_TRUE(heroes->heroRedPointShow());
  EXPECT_EQ(heroes->GetHeroDataByUid(1)->hasRedPoint, 1);
  Response_Hero_Equip reply;
  reply.heroUid = 1;
  reply.equipField = 1;
  reply.equip = {plain, 1};
  // The answer puts the piece on the hero but leaves the stack in the bag, so an equal piece must
  // not count as better.
  Answer(reply);
  EXPECT_EQ(best(), "") << "the same again";
  ItemBagProxy::inst()->updateEquipNum("epic", epic, 1, 0, false, 1);
  EXPECT_EQ(best(), "1epic ") << "from a shelf too";
  // With 2 the hero no longer lights the point, although the epic piece is still waiting for him.
  heroes->GetHeroDataByUid(1)->hasRedPoint = 2;
  EXPECT_FALSE(heroes->heroRedPointShow()) << "seen";
}

}  // namespace
}  // namespace game
