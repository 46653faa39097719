#pragma once
#include <map>
#include <random>

#include "client/config/ExploreConfig.h"
#include "client/config/HeroAttributes.h"
#include "client/config/SkillConfig.h"
#include "client/messages/CombatReport.h"
#include "client/messages/HeroRecords.h"

namespace server {

using namespace game;
struct Rules;

// Somebody who can fight: how he is shown, what he is worth and what he can do.
struct Fighter {
  CombatFighter shown;  // its key and life are given by the fight
  HeroPropertyData stats;
  std::vector<const HeroSkillConfig*> skills;
  float life = 1;  // the part that he comes with
};
using Party = std::vector<Fighter>;
using Wave = std::vector<Fighter>;

struct FightResult {
  bool isWon = false;
  // Its result lists the party in the order in which it was given.
  CombatReport report;
};

constexpr int kUsualRounds = 15;
// The party meets one wave after another; who is hurt stays hurt. After so many rounds it has lost.
FightResult Fight(const Party& party, const std::vector<Wave>& waves, std::mt19937& chance,
                  int rounds = kUsualRounds);

// Heroes by their place in the party, which counts from 1: 1 and 2 stand in front.
Party PartyOf(const std::map<int, HeroInfo>& heroes, const Rules& rules);
// Whom a party meets on that journey.
std::vector<Wave> WavesOf(const ExploreInstanceConfigData& journey, const Rules& rules);
// After how many rounds a fight is lost, by the tables.
int RoundsOf(const Rules& rules);
// The fight of heroes on a journey, by the tables. What they took along may add a part to their attack.
FightResult FightOn(const ExploreInstanceConfigData& journey, const std::map<int, HeroInfo>& heroes,
                    const Rules& rules, float moreAttack = 0);

}  // namespace server
