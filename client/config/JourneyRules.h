#pragma once
#include <array>

#include "client/config/ExploreConfig.h"
#include "client/config/HeroConfig.h"
#include "client/config/ItemConfig.h"
#include "client/config/WorldParConfig.h"

// What client and server reckon alike about expeditions.
namespace game {

// Where a party goes in an area: to one of its materials, or to its boss.
enum class kExploreTarget { First = 1, Second, Third, Boss };

using FindInstance = std::function<const ExploreInstanceConfigData*(int id)>;

// What the levels of an area have brought by now. Of several rows of one kind the last one counts.
struct AreaGains {
  float restTimePercent = 1, exploreTimePercent = 1, addExpPercent = 1;  // factors
  std::array<int, 3> dropCount{};                                        // more of each material
  int difficult = 1;                                                     // the highest that is open
  std::array<int, 4> openTargets{};                                      // 1 for each that is open
  std::vector<int> nextAreas;                                            // that can be bought by now

  void Apply(const ExploreInstanceLvConfigData& row, const FindInstance& find);
};

// What talents do on the way besides fighting. The first two help the hero himself, the others his whole party.
enum class JourneyTalent { Rest = 13, Experience, Finds, Time };
// As a part of 1; 0 without a talent.
inline float ValueOf(JourneyTalent effect, const HeroTalentDataBase* talent) {
  return talent ? talent->GetValByType(int(effect)) : 0;
}

// What an item does for the party that takes it along, and what its heroes' talents do for all of them.
struct JourneyBoost {
  float time = 1, finds = 1, experience = 1;  // factors
  float attack = 0;                           // so much more of it

  // Another item does nothing, nor does null. Of several talents for the same the best one counts.
  static JourneyBoost Of(const itemConfig* item, const std::vector<const HeroTalentDataBase*>& talents = {});
  static const std::vector<ItemType>& Kinds() {
    static const std::vector kinds{ItemType::ExploreTimeItem, ItemType::ExploreAddYieldItem,
                                   ItemType::ExploreAttBonus, ItemType::ExploreExpBonusItem};
    return kinds;
  }
};

// What runs for everybody and for the union helps each party besides; all in per cent.
struct JourneyBuffs {
  float speed = 0, unionSpeed = 0, finds = 0, experience = 0, unionExperience = 0;

  // What is running, by GlobalBuffType and by kind of science.
  using Running = std::function<float(int type)>;
  static JourneyBuffs Of(const Running& everybodys, const Running& unions);
  float ExperienceFactor() const { return (1 + experience / 100) * (1 + unionExperience / 100); }
};

// Whether a place of the party, from 0, is open there.
bool IsPlaceOpen(const ExploreInstanceConfigData& journey, int place);

// Seconds from the gate and back.
int JourneyTime(const ExploreInstanceConfigData& journey, int heroes, float areaFactor, float boostFactor,
                const JourneyBuffs& buffs = {});

// How many of a material come home, from the least to the most.
struct FindsRange {
  int least = 0, most = 0;
};
// `target` is one of the three materials. `townBonus` is what the town adds, as a part of 1.
FindsRange FindsOf(const ExploreInstanceConfigData& journey, int target, int areaBonus, float boostFactor,
                   float townBonus, const JourneyBuffs& buffs = {});
int MaterialOf(const ExploreInstanceConfigData& journey, int target);

// Per cent of the won fights with a boss that bring a key, by difficulty - 1.
inline constexpr std::array kKeyChance{25, 35, 50};

// The parameter that tells how often a piece of that quality breaks when its hero falls, of 10,000.
Par BreakParameter(int quality);

// So many of a party stand in front, where one profession type belongs.
constexpr int kFrontPlaces = 2;
inline bool BelongsInFront(const HeroProfessionConfigData& profession) { return profession.type == 1; }

}  // namespace game
