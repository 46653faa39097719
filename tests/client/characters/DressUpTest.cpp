/*
 * Dresses figures from the game's own tables and checks which pictures and colours their slots
 * show. CharacterManager hands a figure over through a callback that may come some frames later,
 * and its pieces may need further frames, so the tests run World frames between asking and
 * looking. Clothes come as rows of the dress table, equipment by its own ids, and Shown() reads
 * the result from a slot. Manager and tables serve the whole suite, while figures and loaded data
 * are dropped after each test. The last test wears nothing: it compares the tables with the figure
 * data.
 */
#include <gmock/gmock.h>

#include "client/config/RoleConfig.h"
#include "client/figures/CharacterManager.h"
#include "client/figures/FigureStand.h"
#include "client/figures/SpineUtils.h"
#include "engine/assets/Sprites.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "tests/client/config/GameTables.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Direction = RoleDirectionType;

// Rows of the game's own tables.
enum {
  kMan = 10001,
  kNeatHair = 1021,
  kCurls = 1023,
  kRedShirt = 3001,
  kApron = 3011,
  kNoHat = 3201,
  kCap = 3202,
  kStraw = 3204,
  kWreath = 3207
};
// The first two are ids of equipment. The third is the dress that curDress names once the light
// helmet is on.
enum { kIronSword = 201021, kLightHelmet = 212021, kHelmetDress = 212020 };

class DressUpTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    // The tables must be in place before the managers below read them.
    tablefixture::UseGameTables();
    AddContentAtlases();
    for (IConfigManager* manager : std::initializer_list<IConfigManager*>{
             dressconfigManager::inst(), CharacterModelConfigManager::inst(), EquipConfigManager::inst(),
             EquipActionConfigManager::inst(), IndoorRoleActionConfigManager::inst(),
             PetConfigManager::inst()})
      manager->InitCSVConfig();
    figures = CharacterManager::inst();
    Frames();
  }
  ~DressUpTest() override {
    // The figures go first and some frames pass before the data they draw from is unloaded.
    World::Clear();
    Frames();
    figures->UnLoadAllSkeletonDataAsset();
  }

  // Four frames are usually enough here for pieces to load and be put on.
  static void Frames(int count = 4) {
    for (int i = 0; i < count; ++i) World::Frame(0.02);
  }
  // A man who wears nothing yet.
  static DressUpSystem* Man(const std::vector<int>& dresses = {}, bool repacked = false) {
    DressUpSystem* made = nullptr;
    figures->GetCharacter<DressUpSystem>("SkeletonDataman", dresses, EGender::Male, 0.14f, repacked,
                                         [&](DressUpSystem* man) { made = man; });
    // Stops as soon as the callback has delivered the figure. After ten frames without one the
    // result is null.
    for (int i = 0; i < 10 && !made; ++i) Frames(1);
    return made;
  }
  static std::string Shown(DressUpBase* figure, const char* slot) {
    auto* found = figure->Skeleton()->FindSlot(slot);
    // An unknown slot and an empty one both give "", so a test for "" does not prove that the slot
    // exists.
    return found && found->sprite ? found->sprite->name : "";
  }
  static const dressconfig* Row(int id) { return dressconfigManager::inst()->GetConfig(id); }

  static inline CharacterManager* figures = nullptr;
};

TEST_F(DressUpTest, LooksBecomeListsAndBack) {
  RoleDress dress{.modelColor = 1, .face = 2, .hair = 3, .weapon = 4, .shoes = 5, .headHat = 6};
  // Parts that are zero are left out, so the list has six entries for six set parts and none for
  // an empty look.
  EXPECT_THAT(SpineUtils::RoleDressToUintList(dress), ElementsAre(1, 2, 3, 4, 5, 6));
  // The head's list drops the weapon 4 and the shoes 5.
  EXPECT_THAT(SpineUtils::RoleDressToHeadDressIdList(dress), ElementsAre(1, 2, 3, 6));
  EXPECT_THAT(SpineUtils::RoleDressToUintList({}), IsEmpty());
  EXPECT_EQ(SpineUtils::GetDressIdByType_2(dress, 2), 3);
  EXPECT_EQ(SpineUtils::GetDressIdByType_2(dress, 25), 4);
  // A part that is not set answers 0.
  EXPECT_EQ(SpineUtils::GetDressIdByType_2(dress, 6), 0);
}

TEST_F(DressUpTest, WeaponsHaveAPlaceOnTheBack) {
  struct Case {
    EGender gender;
    EquipSubType type;
    bool isFront;
    const char *slot, *motion;
  } cases[] = {{EGender::Male, EquipSubType::bow, false, "weapon_twohand_back", "putguntwo"},
               {EGender::Female, EquipSubType::handgun, true, "weapon_onehand", "putgunone"},
               {EGender::Female, EquipSubType::shield, true, "woman_shield_front2", "putshield"},
               {EGender::Male, EquipSubType::cap, true, "", ""}};
  for (auto& c : cases) {
    // Filled beforehand, so that the cap shows that the motion is emptied and not merely left
    // alone.
    std::string motion = "before";
    EXPECT_EQ(SpineUtils::GetPlaceWeaponSlotName(c.gender, c.type, c.isFront, motion), c.slot);
    EXPECT_EQ(motion, c.motion);
  }
}

TEST_F(DressUpTest, PiecesReplaceEachOther) {
  // Cap and straw hat want the same place, and the one named first wins. The id 999999 has no row
  // and must not stop the others.
  DressUpSystem* man = Man({kCap, kStraw, 999999, kNeatHair, kRedShirt});
  ASSERT_TRUE(man);
  Frames();
  EXPECT_FALSE(man->isInDressing);
  EXPECT_EQ(Shown(man, "hat"), "figures/hat_cap") << "the one nearer the front stays on";
  EXPECT_EQ(Shown(man, "hair"), "figures/hair_man_1_front");
  // The shirt shows as a colour on the torso, taken from the val of its row.
  EXPECT_EQ(man->Skeleton()->FindSlot("torso")->color, *ColorFromText(Row(kRedShirt)->val));
  EXPECT_EQ(man->curDress.headHat, kCap);

  // Equipment goes over fashion of the same part; what brought more slots leaves none behind.
  man->SwitchClothingByEquipId(kLightHelmet);
  // The apron replaces the shirt but fills a slot of its own besides, which the shirt put on
  // afterwards has to empty again.
  man->SwitchClothingByCfg(Row(kApron));
  Frames();
  EXPECT_EQ(Shown(man, "hat"), "figures/hat_light_helmet");
  EXPECT_EQ(man->curDress.headHat, kHelmetDress);
  EXPECT_EQ(Shown(man, "apron"), "figures/apron_front");
  man->SwitchClothingByCfg(Row(kRedShirt));
  Frames();
  EXPECT_EQ(Shown(man, "apron"), "");
}

TEST_F(DressUpTest, HairThatWouldPeekOutIsPressedBelowAHat) {
  // The same curls have two pictures, and the hat decides which one is shown.
  constexpr const char *kFree = "figures/hair_man_3_front", *kPressed = "figures/hair_man_3_front_hat";
  DressUpSystem* man = Man({kCurls});
  // The cases build on each other. Cap and straw hat press the curls and the wreath frees them;
  // the neat hair keeps its picture under the straw hat. The curls that follow are put on while
  // the straw hat is still worn and must be pressed at once, until the hat goes.
  struct Case {
    int piece;
    const char* hair;
  } cases[] = {{kCap, kPressed},
               {kStraw, kPressed},
               {kWreath, kFree},
               {kStraw, kPressed},
               {kNeatHair, "figures/hair_man_1_front"},
               {kCurls, kPressed},
               {kNoHat, kFree}};
  for (auto& c : cases) {
    man->SwitchClothingByCfg(Row(c.piece));
    Frames();
    EXPECT_EQ(Shown(man, "hair"), c.hair) << c.piece;
  }
}

TEST_F(DressUpTest, AFigureThatIsSeenChangesAtOnce) {
  DressUpSystem* man = Man();
  std::string hairAtEnd = "never";
  // Reads the hair at the moment of the call, which shows whether the change was already visible
  // then.
  man->OverallClothing({kRedShirt, kCurls, kCap}, [&] { hairAtEnd = Shown(man, "hair"); });
  // Nothing has run since the call, so even the shirt, which needs just a colour, must not show
  // before the rest.
  EXPECT_NE(man->Skeleton()->FindSlot("torso")->color, *ColorFromText(Row(kRedShirt)->val))
      << "the shirt waits";
  for (int i = 0; i < 5 && man->isInDressing; ++i) Frames(1);
  EXPECT_EQ(hairAtEnd, "figures/hair_man_1_front") << "told before the change is seen";
  EXPECT_EQ(Shown(man, "hair"), "figures/hair_man_3_front_hat");
  EXPECT_EQ(man->Skeleton()->FindSlot("torso")->color, *ColorFromText(Row(kRedShirt)->val));
  // With nothing to put on it ends at once.
  bool ended = false;
  // The unknown id leaves an empty list, so the callback comes before the call returns and no
  // frame is needed.
  man->OverallClothing({999999}, [&] { ended = true; });
  EXPECT_TRUE(ended);
}

TEST_F(DressUpTest, AFigureThatRepacksIsHiddenUntilItIsDressed) {
  int told = 0;
  DressUpSystem* man = nullptr;
  // The first callback delivers the figure as soon as it is made, the second one tells that it is
  // dressed.
  figures->GetCharacterByModel<DressUpSystem>(
      kMan, 1, true, [&](DressUpSystem* made) { man = made; }, [&](DressUpSystem*) { ++told; });
  for (int i = 0; i < 10 && !man; ++i) Frames(1);
  ASSERT_TRUE(man);
  // Handed over while still hidden, so that nobody sees it half dressed.
  EXPECT_FALSE(man->GetNode()->ActiveSelf());
  Frames();
  EXPECT_TRUE(man->GetNode()->ActiveSelf());
  EXPECT_EQ(told, 1);
}

TEST_F(DressUpTest, AFigureThatIsDressedAnewWhileItIsHiddenIsSeen) {
  DressUpSystem* man = nullptr;
  // The second callback starts another change at the very moment the first one ends. The figure
  // must not stay hidden between the two.
  figures->GetCharacterByModel<DressUpSystem>(
      kMan, 1, true, [&](DressUpSystem* made) { man = made; },
      [&](DressUpSystem* made) { made->OverallClothing({kStraw}); });
  Frames(10);
  ASSERT_TRUE(man);
  EXPECT_EQ(Shown(man, "hat"), "figures/hat_straw");
  EXPECT_TRUE(man->GetNode()->ActiveSelf());

  // With true it is hidden at once to repack. The next reset, with false, comes before a frame has
  // run and has to show it again.
  figures->ReSetCharacter(man, "SkeletonDataman", {kCurls, kWreath}, EGender::Male, true);
  EXPECT_FALSE(man->GetNode()->ActiveSelf());
  figures->ReSetCharacter(man, "SkeletonDataman", {}, EGender::Male, false);
  Frames();
  EXPECT_TRUE(man->GetNode()->ActiveSelf());
}

TEST_F(DressUpTest, WhatIsNotWantedAnyMoreIsNotPutOn) {
  DressUpSystem* man = Man();
  man->SwitchClothingByCfg(Row(kStraw));  // still loads
  // Taking the hat off needs no picture, so it may be done before the straw hat has loaded. The
  // late straw hat must then be dropped.
  man->SwitchClothingByCfg(Row(kNoHat));
  Frames();
  EXPECT_EQ(Shown(man, "hat"), "");
  man->SwitchClothingByCfg(Row(kCurls));
  // Three changes without a frame between them: the last one counts, so the hair is neither the
  // curls nor the neat hair but that of the woman's body.
  figures->ReSetCharacter(man, "SkeletonDataman", {kNeatHair}, EGender::Male, false);
  figures->ReSetCharacter(man, "SkeletonDatawoman", {}, EGender::Female, false);
  Frames();
  EXPECT_EQ(man->gender, EGender::Female);
  EXPECT_EQ(Shown(man, "hair"), "figures/hair_woman_2_front");
}

TEST_F(DressUpTest, MovementsGoOnAndTellTheirEnd) {
  DressUpSystem* man = Man();
  int ends = 0;
  auto end = [&](std::shared_ptr<FigureTrack>) { ++ends; };
  man->Play("nod", false, 1, 0, end);
  // The movement is already running, so this call ends at once and its callback brings the count
  // to 1, while the first callback is still to come.
  man->Play("nod", false, 1, 0, end);
  EXPECT_EQ(ends, 1) << "the second one does not begin";
  // A new body goes on with it, and tells its end once.
  figures->ReSetCharacter(man, "SkeletonDatawoman", {}, EGender::Female, false);
  // 70 frames are 1.4 seconds, enough for the nod to end. The first callback then makes it 2, even
  // though the body was exchanged on the way.
  Frames(70);
  EXPECT_EQ(ends, 2);
  man->Play("nod", false, 1, 0, end);
  Frames(70);
  EXPECT_EQ(ends, 3) << "again";
  // A movement that the figure lacks ends at once, even though it was asked to repeat; otherwise
  // whoever waits for its end would wait for good.
  man->Play("no such movement", true, 1, 0, end);
  EXPECT_EQ(ends, 4);
}

TEST_F(DressUpTest, APersonTurnsInFourDirections) {
  SpineCharacterController* person = nullptr;
  int ready = 0;
  // A full person consists of two figures, one seen from the front and one from the back, and is
  // delivered once both are there.
  figures->GetFullCharacterByModel<DressUpSystem>(kMan, 0.14f, true,
                                                  [&](auto* made) { person = made, ++ready; });
  Frames(8);
  ASSERT_EQ(ready, 1);
  EXPECT_FALSE(person->isInDressing());
  EXPECT_EQ(Shown(person->system_back, "hair"), "figures/hair_man_2_back");
  EXPECT_EQ(person->direction, Direction::Right);
  // One of the two figures is active at a time, and the sides are made by mirroring: Left is the
  // back mirrored, Right the front. The value max looks like Right but is kept as it was given.
  struct Case {
    Direction direction;
    bool front, mirrored;
  } cases[] = {{Direction::Positive, false, false},
               {Direction::Negative, true, false},
               {Direction::Left, false, true},
               {Direction::Right, true, true},
               {Direction::max, true, true}};
  for (auto& c : cases) {
    person->SetDirection(c.direction);
    EXPECT_EQ(person->direction, c.direction);
    EXPECT_EQ(person->system_front->GetNode()->IsActive(), c.front) << int(c.direction);
    EXPECT_EQ(person->system_back->GetNode()->IsActive(), !c.front);
    EXPECT_EQ((c.front ? person->system_front : person->system_back)->Skeleton()->mirrored, c.mirrored);
  }
  // The side that comes into sight goes on where the other one was.
  person->Play("walk", true);
  // 20 frames are 0.4 seconds of walking, so a back that took the time over is past 0.3, while one
  // that began anew would be near 0.
  Frames(20);
  person->SetDirection(Direction::Positive);
  EXPECT_GT(person->system_back->Skeleton()->Track()->time, 0.3f);
}

TEST_F(DressUpTest, CarriedThingsMoveToAnotherSlot) {
  DressUpSystem* man = Man();
  man->SwitchClothingByEquipId(kIronSword);
  Frames();
  ASSERT_EQ(Shown(man, "man_guntwo_front_r"), "icons/equip_iron_sword");
  // The target does not exist, so the sword must stay where it is and not vanish.
  man->AttToAnotherSlot("man_guntwo_front_r", "nowhere");
  EXPECT_EQ(Shown(man, "man_guntwo_front_r"), "icons/equip_iron_sword");
  // The sword leaves the old slot empty, and the turn of 90 is found on the bone of the new one.
  man->AttToAnotherSlot("man_guntwo_front_r", "weapon_onehand", 90, {1, 2}, {1, 1});
  EXPECT_EQ(Shown(man, "man_guntwo_front_r"), "");
  EXPECT_EQ(Shown(man, "weapon_onehand"), "icons/equip_iron_sword");
  EXPECT_EQ(man->Skeleton()->BoneOf("weapon_onehand")->turn, 90);
}

TEST_F(DressUpTest, WhatNobodyWearsIsForgottenOnceThereIsMuch) {
  // Data that is already loaded is handed over within the call. Otherwise the callback comes
  // later, when this function may have returned, so the answer is shared and not a plain local.
  // The unload gives back what the question itself took.
  auto isHere = [](const std::string& address) {
    auto answered = std::make_shared<bool>();
    figures->GetSkeletonDataAsset(address, [answered](auto&) { *answered = true; });
    figures->UnLoadSkeletonDataAsset(address);
    return *answered;
  };
  DressUpSystem* man = Man({kNeatHair});
  Frames();
  int count = 0;
  for (const dressconfig* row : dressconfigManager::inst()->GetAllConfig())
    if (row->type_1 != 3 && !row->atlas.empty())
      for (const char* side : {"", "_back"})
        if (++count < 60)
          figures->GetSkeletonDataAsset(row->atlas + side, [address = row->atlas + side](auto&) {
            figures->UnLoadSkeletonDataAsset(address);
          });
  ASSERT_GT(count, 50);
  Frames();
  // Unused data is still kept after these few frames; it goes within the next 40, which are 0.8
  // seconds.
  EXPECT_TRUE(isHere("hat_straw"));
  Frames(40);
  EXPECT_FALSE(isHere("hat_straw"));
  EXPECT_TRUE(isHere("hair_man_1")) << "is worn";
  EXPECT_TRUE(isHere("SkeletonDataman"));
  man->GetNode()->DestroyNow();
}

TEST_F(DressUpTest, WindowsShowTheLastLooksAskedFor) {
  auto* stand = Node::CreateBox("stand")->Add<FigureStand>();
  stand->ShowModel(kMan);
  // Asked for before the first model could appear, so the man must not come up in the end.
  stand->ShowModel(70001);
  stand->Play("rest", false);
  Frames(8);
  auto* figure = stand->GetNode()->Child(0)->Get<GraphicDressUpSystem>();
  ASSERT_TRUE(figure);
  EXPECT_EQ(Shown(figure, "head"), "figures/cat_head");
  EXPECT_EQ(figure->Skeleton()->Track()->motion, "rest") << "was asked for before the figure was there";
  // 300 frames are 6 seconds, longer than the rest takes. It does not repeat, so the figure falls
  // back to idle.
  Frames(300);
  EXPECT_EQ(figure->Skeleton()->Track()->motion, "idle") << "afterwards";
  stand->Play("rest", false);
  // With the figure already there, the movement begins without waiting for a frame.
  EXPECT_EQ(figure->Skeleton()->Track()->motion, "rest");
  Frames(300);
  EXPECT_EQ(figure->Skeleton()->Track()->motion, "idle") << "afterwards";
}

TEST_F(DressUpTest, ABodyTakesPiecesOver) {
  auto merged =
      SpineUtils::MergeMaterials(FigureData::Load("SkeletonDataman"), {FigureData::Load("face_beard")}, 2);
  ASSERT_TRUE(merged);
  EXPECT_EQ(merged->pixelsPerUnit * 2, FigureData::Load("SkeletonDataman")->pixelsPerUnit);
  for (auto& picture : SpineUtils::GetRegions(FigureData::Load("face_beard")))
    EXPECT_TRUE(std::ranges::any_of(merged->slots, [&](auto& slot) { return slot.sprite == picture; }));
  // This is a pointer into the figure's own map of motions. Copied along unchanged it would still
  // point into the source body.
  EXPECT_EQ(merged->always, &merged->motions.find("blink")->second) << "its own, not that of the other body";
}

// Whatever the tables name can be worn, by men and women, and is seen from both sides.
TEST_F(DressUpTest, EveryPieceFitsTheBodies) {
  // Problems are collected and compared at the end, so one run names them together instead of
  // stopping at the first.
  std::vector<std::string> problems;
  // Warnings that are logged while the data loads count as problems too.
  int listener = AddLogListener([&](const LogEntry& entry) {
    if (entry.kind >= LogKind::kWarning) problems.push_back(entry.text);
  });
  std::map<std::string, std::shared_ptr<const FigureData>> bodies;
  for (const char* name : {"SkeletonDataman", "SkeletonDataman_back", "SkeletonDatawoman",
                           "SkeletonDatawoman_back", "pet_cat", "pet_dog", "pet_owl", "pet_dragon"})
    ASSERT_TRUE(bodies[name] = FigureData::Load(name)) << name;
  for (const dressconfig* row : dressconfigManager::inst()->GetAllConfig()) {
    for (EGender gender : {EGender::Male, EGender::Female}) {
      // A row with gender 0 is tried on both bodies.
      if (row->gender && row->gender != int(gender)) continue;
      std::string body = figures->GetPeopleShapeNudeSpinePath(gender);
      // A row may name several slots with '/' between them, and the front body must have each of
      // them.
      for (std::string_view slot : Split(gender == EGender::Male ? row->slot_man : row->slot_woman, '/'))
        if (!slot.empty() && bodies[body]->FindSlot(slot) < 0)
          problems.push_back(Concat(row->id, ": ", body, " has no ", slot));
      if (row->atlas.empty()) continue;
      for (std::string side : {"", "_back"}) {
        // Such a name is built from the atlas, then the side, then the sex for rows of type_1 3,
        // which gives an ending like "_backman".
        std::string address = row->atlas + side +
                              (row->type_1 != 3          ? ""
                               : gender == EGender::Male ? "man"
                                                         : "woman");
        auto piece = FigureData::Load(address);
        // One picture whose slot the body has on the same side is enough for a piece to fit.
        bool fits = piece && std::ranges::any_of(piece->slots, [&](auto& slot) {
                      return slot.sprite && bodies[body + side]->FindSlot(slot.name) >= 0;
                    });
        // Faces have no other side.
        if (!fits && (side.empty() || row->type_2 != int(FacadeType::Face)))
          problems.push_back(address + " fits nowhere");
      }
    }
  }
  for (auto* row : IndoorRoleActionConfigManager::inst()->GetAllConfig())
    for (int action = 1; action <= int(kIndoorRoleActionType::haggle); ++action)
      if (!bodies["SkeletonDataman"]->motions.contains(row->GetAction(action)))
        problems.push_back("no movement " + row->GetAction(action));
  // Every model can be made, and heroes and monsters move as the fights want it.
  std::vector<std::pair<std::string, int>> fighters = {{"SkeletonDataman", 999999}};
  for (const modelconfig* row : CharacterModelConfigManager::inst()->GetAllConfig())
    fighters.push_back({row->model_path, row->monster_action});
  for (const EquipDrawingsConfig* drawing : EquipConfigManager::inst()->GetAllEquipConfigs())
    fighters.push_back({"SkeletonDatawoman", drawing->id});
  for (auto& [body, action] : fighters) {
    auto figure = FigureData::Load(body);
    if (!figure) problems.push_back("no figure " + body);
    // Without a figure there is no fight either, so the loop goes on before the figure's motions
    // are read below.
    const EquipAction* fight = figure ? EquipActionConfigManager::inst()->GetCfg(action) : nullptr;
    if (!fight) continue;
    for (const std::string& motion :
         {fight->act_combat_standby, fight->act_run, fight->act_attack, fight->act_hit, fight->act_victory,
          fight->act_failed, fight->act_failed_standby, fight->act_resurrection, fight->act_skill})
      if (!figure->motions.contains(motion)) problems.push_back(Concat(body, " cannot ", motion));
  }
  for (const char* motion : {"idle", "walk", "call", "play", "rest", "rest_01", "rest_02", "rest_03"})
    for (const char* pet : {"pet_cat", "pet_dog", "pet_owl", "pet_dragon"})
      if (!bodies[pet]->motions.contains(motion)) problems.push_back(Concat(pet, " cannot ", motion));
  // The listener writes into the local list, so it has to go before the list does.
  RemoveLogListener(listener);
  EXPECT_THAT(problems, IsEmpty());
}

}  // namespace
}  // namespace game
