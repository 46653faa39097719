/*
 * Feeds server answers about the union into the user's store and checks what the player may see of
 * them: members, aid, tasks, sciences and skills. Answers fill the lists, and as frames pass the
 * store counts down their times and raises request events when something has run out. The fixture
 * counts two of these events. Market and price facts are read as well, since sciences and skills
 * change them.
 */
#include <gmock/gmock.h>

#include "client/config/GameFacts.h"
#include "client/config/SellPrice.h"
#include "client/messages/Refused.h"
#include "client/stores/MarketDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using UnionEvents = GameEventType::UnionEvent;

// The player "me" is a common member of union "7". Configs are read from small tables written
// here, so the expected numbers can be followed to their rows.
class TheUnion : public StoreTest {
 protected:
  TheUnion() {
    user.Clear();
    user.Init();
    user.playerData->userUid = "me";
    // He must have a union before the answers come, as the store drops union answers for somebody
    // without one.
    user.SetUnion({"7", "Northwind", 3, int(EUnionJob::Common)});
    UnionTechnologyConfigManager::inst()->InitCSVConfig();
    UnionLevelConfigManager::inst()->InitCSVConfig();
    UnionTaskConfigManager::inst()->InitCSVConfig();
    ItemconfigManager::inst()->InitCSVConfig();
    EventController::inst()->AddListener(UnionEvents::UNION_REQUEST_TASKLIST, &user,
                                         [this] { ++askedForTasks; });
    EventController::inst()->AddListener(UnionEvents::UNION_REQUEST_MEMBERHELPLIST, &user,
                                         [this] { ++askedForAid; });
  }
  ~TheUnion() override { user.Clear(); }

  // Goes in steps of 0.2 seconds, five to a second, so that countdowns run as they do in frames
  // and not in one jump.
  void Pass(int seconds) {
    for (int i = 0; i < seconds * 5; ++i) World::Frame(0.2);
  }
  // What the player may see of each list, by uid.
  std::vector<int> Board() {
    std::vector<int> uids;
    for (auto& task : user.UnionTaskList()) uids.push_back(task->data.taskUid);
    return uids;
  }
  static std::vector<int> Uids(const UnionStore::HelpList& list) {
    std::vector<int> uids;
    for (auto& one : list) uids.push_back(one->severData.furnitureUid);
    return uids;
  }

  UserDataProxy& user = User();
  int askedForTasks = 0, askedForAid = 0;
  // As a member it is in place before the constructor's body, which reads these tables through
  // InitCSVConfig. In union_technology, big_type and technology_level together pick a row.
  tablefixture::Tables tables{
      {"union_technology",
       "id,big_type,technology_level,need_level,add_num,add2_num\n"
       "1,3,1,2,5,5\n2,3,2,4,10,10\n3,13,1,1,5,7\n4,13,2,1,9,11\n5,17,1,1,2,2\n6,21,1,1,1,1\n7,21,2,1,2,2\n"},
      {"union_level", "level\n1\n2\n"},
      {"union_task", "id,big_type\n3,2\n7,2\n9,5\n11,3\n"},
      {"item", "id,name\n5,iron\n"}};
};

// The higher job comes first, then the higher investment, then the higher level. So b with job 8
// leads, c with job 1 follows, d has invested 9, and e stands before a because both invested 5 but
// e has level 3.
TEST_F(TheUnion, MembersStandByJobInvestmentAndLevel) {
  UnionDetailData data{.unionId = "7"};
  data.memberList = {{.userId = "a", .memberJob = 0, .invest = 5, .level = 2},
                     {.userId = "b", .memberJob = 8},
                     {.userId = "c", .memberJob = 1},
                     {.userId = "d", .memberJob = 0, .invest = 9},
                     {.userId = "e", .memberJob = 0, .invest = 5, .level = 3}};
  user.SetUnionDetail(data);
  // The same answer again must replace the list: five members, not ten.
  user.SetUnionDetail(data);
  std::string order;
  for (const UnionMemberInfo& member : user.unionDetailInfo.memberList) order += member.userId;
  EXPECT_EQ(order, "bcdea");
}

TEST_F(TheUnion, AidIsForOthersOfTheSameUnion) {
  EXPECT_EQ(user.helpFurnitureFlag, 1) << "nobody asks for aid before the server has answered";
  Response_Union_MemberHelpList list;
  list.helpList = {
      {.furnitureUid = 1, .userId = "me", .unionId = "7", .stateEndTime = 3},
      {.furnitureUid = 2, .userId = "a", .unionId = "7", .stateEndTime = 90, .memberList = {{"me"}}},
      {.furnitureUid = 3, .userId = "b", .unionId = "7", .stateEndTime = 90, .memberList = {{"a"}}},
      {.furnitureUid = 4, .userId = "c", .unionId = "8", .stateEndTime = 90}};
  Answer(list);
  // Request 1 is his own and 4 belongs to another union, so neither is shown. He has helped with 2
  // already, which puts it behind 3 and keeps it off the list of those he can still aid.
  EXPECT_THAT(Uids(user.union_aidShowList()), ElementsAre(3, 2));
  EXPECT_THAT(Uids(user.union_canAidList()), ElementsAre(3));
  EXPECT_EQ(user.helpFurnitureFlag, 0);

  Response_Union_HelpMember refused;
  // A refusal carries no list. It must not be taken for an empty one, but it is a reason to ask
  // for the list again.
  refused.errorCode = int(Refused::kNotNow);
  Answer(refused);
  EXPECT_EQ(user.union_helpList.size(), 4u) << "a refusal empties nothing";
  EXPECT_EQ(askedForAid, 1) << "the server knows it in another state";

  // Request 1 ends at 3, so four seconds are enough for it to run out and cause one more question.
  Pass(4);
  EXPECT_EQ(askedForAid, 2) << "the first has finished what he builds";
}

TEST_F(TheUnion, TheBoardHasItsOrder) {
  Response_Union_TaskList list;
  using Task = OneUnionTaskData;
  list.taskList = {{.taskUid = 1, .taskId = 7, .state = Task::kOpen},
                   {.taskUid = 2, .taskId = 3, .state = Task::kOpen},
                   {.taskUid = 3, .taskId = 3, .userId = "a", .state = Task::kRunning, .endTime = 50},
                   {.taskUid = 4, .taskId = 3, .userId = "b", .state = Task::kRunning, .endTime = 20},
                   {.taskUid = 5,
                    .taskId = 9,
                    .userId = "me",
                    .state = Task::kFinished,
                    .endTime = 90,
                    .taskTargetId = 40},
                   {.taskUid = 6, .taskId = 3, .state = Task::kOpen}};
  list.unionTaskCancelCoolTime = 10;
  Answer(list);
  // His own task 5 leads. Open ones follow by task id and then uid: 2 and 6 with id 3, then 1 with
  // id 7. Running ones come last, the earliest end first: 4 at 20, then 3 at 50.
  EXPECT_THAT(Board(), ElementsAre(5, 2, 6, 1, 4, 3));
  EXPECT_EQ(user.selfUnionTask()->strParam_2(), "40");
  EXPECT_TRUE(user.task_unionTaskNeedShowRedPoint());

  // Takes the place on the board to start from and gives the uid of the task that turning leads
  // to.
  auto turn = [&](int from, bool isLeft) {
    return user.GetCheckTurnPageData(isLeft, user.UnionTaskList()[size_t(from)])->data.taskUid;
  };
  // Only the open tasks 2, 6 and 1 form the ring. Left of 2 is therefore 1, and neither his own
  // task nor the running ones are passed on the way.
  EXPECT_EQ(turn(1, true), 1) << "round and round";
  EXPECT_EQ(turn(1, false), 6);
  EXPECT_EQ(turn(4, false), 4) << "one that runs has no neighbours";

  EXPECT_EQ(user.unionTaskCancelCoolTime(), 10);
  // The wait of 10 is over within eleven seconds and leads to one request, although no task has
  // ended yet.
  Pass(11);
  EXPECT_EQ(askedForTasks, 1) << "the wait is over";
  EXPECT_EQ(user.unionTaskCancelCoolTime(), 0);
  // Without a new wait, the second request can only come from task 4, whose end is at 20. Task 3
  // with 50 is still running.
  list.unionTaskCancelCoolTime = 0;
  list.taskList.pop_back();
  Answer(list);
  Pass(21);
  EXPECT_EQ(askedForTasks, 2) << "the first task has run out";
}

TEST_F(TheUnion, TasksChangeTheirLanguageWithThePlayer) {
  Response_Union_TaskList list;
  list.taskList = {{.taskUid = 1, .taskId = 11, .state = OneUnionTaskData::kOpen, .taskTargetId = 5}};
  Answer(list);
  // The language changes after the list has arrived. A text made on arrival would still be the old
  // one, so the parameter must be put together when it is read. Task 11 is of type 3, whose target
  // 5 is looked up as the item iron.
  auto before = std::exchange(
      gameFacts.text, [](const std::string& key, const std::vector<std::string>&) { return "the " + key; });
  EXPECT_EQ(user.unionTaskList[0]->strParam_2(), "the iron");
  // The text function is shared by the whole program and has to be put back.
  gameFacts.text = before;
}

TEST_F(TheUnion, SciencesOpenWithTheUnionsLevel) {
  enum Types { kMaterial = 3, kJourneys = 13, kSales = 17, kUnion = 21 };
  auto state = [&](int type) { return user.getUnionScienceDataByType(type)->state; };
  EXPECT_EQ(user.UnionLevel(), 1);
  Response_Union_ScienceList list;
  // Each entry is a level and a type. The material science needs union level 2 for its first step,
  // and with kUnion at 1 it stays locked.
  list.scienceList = {{0, kMaterial}, {0, kSales}, {1, kUnion}};
  Answer(list);
  EXPECT_EQ(state(kMaterial), UnionScienceData::kLocked);
  EXPECT_EQ(marketFacts.unionBonus(kMarketItemType::selfSell), 0) << "not researched yet";

  Response_Union_ScienceUpgrade higher;
  // Raising kUnion to 2 meets the need_level of 2 in the first table row, so the states of
  // sciences missing from this answer must be worked out again too. Sales has a single row, which
  // makes level 1 its last.
  higher.scienceList = {{2, kUnion}, {1, kSales}};
  higher.unionPoint = 90;
  Answer(higher);
  EXPECT_EQ(state(kMaterial), UnionScienceData::kCanUnlock) << "although the answer does not name it";
  EXPECT_EQ(state(kSales), UnionScienceData::kResting) << "its last level";
  EXPECT_EQ(user.UnionScienceList()[0]->serverData.type, kUnion);
  EXPECT_EQ(user.Union_uCoin(), 90);
  // The 2 comes from the sales row and counts for selling only.
  EXPECT_EQ(marketFacts.unionBonus(kMarketItemType::selfSell), 2);
  EXPECT_EQ(marketFacts.unionBonus(kMarketItemType::selfBuy), 0);
}

TEST_F(TheUnion, ASkillHelpsUntilItIsOver) {
  constexpr int kJourneys = 13;
  std::vector<int> asked;
  EventController::inst()->AddListener(UnionEvents::UNION_REQUEST_SKILLREFRESH, &user,
                                       [&](int type) { asked.push_back(type); });
  Response_Union_ScienceSkillUse used;
  used.skill = {.level = 2, .type = kJourneys, .time = 3};
  Answer(used);
  // Level 2 of type 13 is the row "4,13,2,1,9,11", and a skill in use takes its add2_num, 11.
  EXPECT_EQ(priceFacts.unionBuff(kJourneys), 11) << "also before the sciences are known";
  // The skill lasts 3 seconds. Once over, it gives nothing, its data is gone, and the server is
  // asked about that type exactly once.
  Pass(4);
  EXPECT_EQ(priceFacts.unionBuff(kJourneys), 0);
  EXPECT_THAT(asked, ElementsAre(kJourneys));
  EXPECT_EQ(user.GetUnionBuffData(kJourneys), nullptr);
}

// What was on its way when he left is not his any more.
TEST_F(TheUnion, WhoLeavesKeepsNothing) {
  Response_Union_ScienceList sciences;
  sciences.scienceList = {{1, 17}};
  Response_Union_ScienceSkillUse used;
  used.skill = {.level = 1, .type = 13, .time = 90};
  Response_Union_TaskList tasks;
  tasks.taskList = {{.taskUid = 1, .taskId = 7, .userId = "me", .state = 2, .endTime = 3}};
  tasks.unionTaskRefreshTime = 5;
  // Sends the same three answers before and after he leaves, so that only his membership makes the
  // difference.
  auto tellAll = [&] { Answer(sciences), Answer(used), Answer(tasks); };
  tellAll();
  int changes = 0;
  ListenerId listener = user.onUnion.Add([&] { ++changes; });
  // The id is still "7". A new name or job is no change of union, so onUnion stays silent and the
  // tasks are kept.
  user.SetUnion({"7", "Westwind", 3, 1});
  EXPECT_EQ(changes, 0) << "only another name";
  EXPECT_EQ(user.unionTaskList.size(), 1u);
  user.SetUnion({});
  EXPECT_EQ(changes, 1);
  // These answers come too late: he has no union by now, and none of them may fill the store
  // again.
  tellAll();
  // The listener counts into a local variable, so it is removed before the test ends.
  user.onUnion.Remove(listener);
  EXPECT_THAT(user.unionTaskList, IsEmpty());
  EXPECT_THAT(user.unionScienceDic, IsEmpty());
  EXPECT_EQ(priceFacts.unionBuff(13), 0);
  // Ten seconds pass both the task's end at 3 and the refresh at 5. A countdown that outlived the
  // union would show up here as a request.
  Pass(10);
  EXPECT_EQ(askedForTasks, 0);
}

// Whatever the server sends, the level stays at 0 or above and below INT_MAX, so one can be added
// to it without overflow.
TEST_F(TheUnion, LevelsOfTheBoardCanBeReckonedWith) {
  for (int level : {INT_MAX, INT_MIN}) {
    Response_Union_TaskList reply;
    reply.unionTaskLevel = level;
    Answer(reply);
    EXPECT_TRUE(user.unionTaskLevel >= 0 && user.unionTaskLevel < INT_MAX) << level;
  }
}

}  // namespace
}  // namespace game
