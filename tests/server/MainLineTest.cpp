/*
 * Holds the line of main tasks against the tables it is made from and against a running game.
 * OpensAt turns a task into the player's level at which it can be done, and a walk backwards
 * through the line compares that with the level asked for next. Another walk looks up the buttons
 * of the guiding steps in the built layouts. The remaining tests record deeds for a player, and
 * where a guest claims, the deeds must be reckoned and saved before the claim can see them.
 */
#include "client/config/TaskConfig.h"
#include "client/config/WorldPar.h"
#include "client/messages/GuideMessages.h"
#include "client/messages/PetMessages.h"
#include "engine/base/Files.h"
#include "engine/scene/World.h"
#include "engine/ui/LayoutFile.h"
#include "server/Deeds.h"
#include "server/Shop.h"
#include "server/Tasks.h"
#include "tests/client/config/GameTables.h"
#include "tests/server/Guest.h"

using namespace servertest;
using server::Deed;

namespace {

// An unknown worker gives 0, so in the std::max of PieceOpensAt the drawing's tier decides alone.
int WorkerOpensAt(int id, const server::Rules& rules) {
  const WorkerConfig* worker = rules.workers.Find(id);
  return worker ? worker->level : 0;
}

// A piece needs both its tier and the first worker of its drawing, so the later level counts: a
// tier reached at 6 and a worker at 9 give 9. The drawing has to exist and name a worker.
int PieceOpensAt(int drawingId, const server::Rules& rules) {
  const EquipDrawingsConfig& drawing = *rules.drawings.Find(drawingId);
  int level = 1;
  while (rules.TierAt(level) < drawing.level) ++level;
  return std::max(level, WorkerOpensAt(drawing.artisan_id.front(), rules));
}

// The player's level at which that becomes possible.
int OpensAt(const TaskMainConfigData& task, const server::Rules& rules) {
  using Type = MainTaskType;
  int of = task.condition_id, count = task.parameter_num;
  // A place without a price has nothing to wait for and counts as open from level 1.
  auto place = [&](FieldCostConfig::Kind kind) {
    auto* price = rules.PlacePrice(kind, count);
    return price ? price->level : 1;
  };
  switch (Type(task.task_type)) {
    case Type::kMake:
    case Type::kLearnDrawing:
      return PieceOpensAt(of, rules);
    case Type::kOwnFurniture:
      return rules.furniture.Find(of)->unlock_lv;
    case Type::kFurnitureLevel:
      // The step up is looked up from the level before it: a task for level 5 asks what follows
      // level 4.
      return server::NextLevel({.furnitureId = of, .level = count - 1}, rules)->shopkeeper_level;
    case Type::kRecruitWorker:
      return WorkerOpensAt(of, rules);
    case Type::kRecruitHero:
      return place(FieldCostConfig::kHero);
    case Type::kMakingSlots:
      return place(FieldCostConfig::kMaking);
    case Type::kParties:
      return place(FieldCostConfig::kJourney);
    case Type::kShopSize:
      return rules.shopSizes.Find(count)->shopkeeper_level;
    case Type::kInvest:
    case Type::kBuildingLevel: {
      using Wait = kCityBuildingUnlockType;
      const BuildingConfig& building = *rules.buildings.Find(of);
      return building.unlock_type == int(Wait::ShopLv)          ? building.unlock_val
             : building.unlock_type == int(Wait::NeedOneWorker) ? WorkerOpensAt(building.unlock_id, rules)
                                                                : 1;
    }
    case Type::kOffer:
      return int(rules.Parameter(Par::MarketLevel));
    default:
      return 1;
  }
}

// Before the line asks for the next level, a player has to be able to do what stands there.
TEST(MainLine, AsksForNothingThatIsClosed) {
  Play play;
  const server::Rules& rules = play.game->rules;
  auto tasks = rules.mainTasks.All();
  ASSERT_FALSE(tasks.empty());
  int levelAfter = 0;
  // Going backwards keeps in levelAfter the nearest level asked for further on. It starts at 0, so
  // a task behind the last level task fails.
  for (size_t i = tasks.size(); i-- > 0;) {
    const TaskMainConfigData& task = *tasks[i];
    if (i) EXPECT_EQ(task.pre_id, tasks[i - 1]->id);
    if (task.task_type == int(MainTaskType::kPlayerLevel)) {
      levelAfter = task.parameter_num;
      continue;
    }
    // Opening at the very level is too late: if the line asks for level 5 next, this task has to
    // open at 4 or earlier.
    EXPECT_LT(OpensAt(task, rules), levelAfter) << task.id << " " << task.des;
  }
}

// The finger finds its buttons on a screen that stands and on one that lies. The tabs of gifts are made when their
// window opens.
TEST(MainLine, ItsWaysAreInAllLayouts) {
  tablefixture::UseGameTables();
  auto* steps = OperationConfigManager::inst();
  steps->ReLoadCSVConfig();
  int buttons = 0;
  for (const OperationConfigData* step : steps->GetAllConfig()) {
    if (step->main_interface == "WelfareUI") continue;
    for (const char* form : {"", "L"}) {
      std::string view = step->main_interface + form;
      if (step->btn.empty() || !std::filesystem::exists(PackagedFolder() / "layouts" / (view + ".json")))
        continue;
      Node* found = BuildLayout(view);
      // A path such as "a-b" is followed name by name below what was found last. Once a name is
      // missing, found stays null.
      for (std::string_view name : Split(step->btn, '-')) found = found ? found->FindDeep(name) : nullptr;
      EXPECT_TRUE(found) << "step " << step->id << ": " << view << " has no " << step->btn;
      ++buttons;
    }
  }
  World::Clear();
  // Steps without a layout are skipped, so a wrong folder would otherwise pass unnoticed.
  EXPECT_GT(buttons, 0);
}

TEST(MainLine, HeroesWhoAreDressedNeedNotDressAgain) {
  constexpr int kDress = 107;
  Play play;
  server::Player player;
  // This is recorded before the task begins and still counts, so reached stands at 1 from the
  // start.
  server::Did(player, Deed::kDressHero, 0, 3);
  ASSERT_TRUE(server::BeginMainTask(player, kDress, play.game->rules));
  EXPECT_EQ(player.mainTask.reached, 1);
}

// The first task asks for one.
void MakeSwords(const Guest& guest) {
  constexpr int kSword = 201020;
  // The record is copied here, so the deed reaches the game only through Save and Replace below.
  server::Player player = guest.Record();
  server::Did(player, Deed::kMake, kSword, 5);
  server::ReckonMainTask(player, guest.play.game->rules);
  guest.play.game->accounts.Save(player);
  guest.play.game->accounts.Replace(player);
}

// What is reached can be claimed once, and the next one counts from there.
TEST(MainLine, PaysEachTaskOnce) {
  Play play;
  Guest guest(play);
  guest.LogIn();
  auto first = guest.Ask<Response_User_MainTask>(Request_User_MainTask());
  EXPECT_NE(guest.Ask<Response_User_MainTaskReward>(Request_User_MainTaskReward()).errorCode, 0);
  MakeSwords(guest);
  int64_t gold = guest.Record().data.gold;
  auto claimed = guest.Ask<Response_User_MainTaskReward>(Request_User_MainTaskReward());
  ASSERT_EQ(claimed.errorCode, 0);
  EXPECT_EQ(play.game->rules.mainTasks.Find(claimed.nowTask.taskId)->pre_id, first.task.taskId);
  EXPECT_EQ(guest.Record().data.gold, gold + claimed.rewardList.at(0).count);
  // The claim has moved the line on to the next task, and that one is not reached yet.
  EXPECT_NE(guest.Ask<Response_User_MainTaskReward>(Request_User_MainTaskReward()).errorCode, 0);
}

// The commands of both begin with 101, but an answer speaks for its own feature alone.
TEST(MainLine, TellsOfAPetsHouseThatATaskBrings) {
  Play play;
  std::string tasks = play.game->tables.Read("task_main").value();
  const std::string gold = ",10001,40,", house = ",122003,1,";
  // The changed table has to be in place before Restart, which makes the game read its rules
  // again.
  Offer(play.game->places, "task_main", tasks.replace(tasks.find(gold), gold.size(), house));
  play.Restart();
  Guest guest(play);
  guest.LogIn();
  guest.Ask<Response_User_MainTask>(Request_User_MainTask());
  MakeSwords(guest);
  ASSERT_EQ(guest.Ask<Response_User_MainTaskReward>(Request_User_MainTaskReward()).errorCode, 0);
  auto pets = guest.Pushed<Response_User_PetInfo>();
  ASSERT_EQ(pets.size(), 1u);
  EXPECT_EQ(pets[0].petCount, 1);
}

}  // namespace
