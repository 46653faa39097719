#pragma once
#include "client/config/HeroReturns.h"
#include "client/messages/HeroSlots.h"
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// The server's tables for what client and server reckon alike.
class TablesOf : public HeroTables {
 public:
  explicit TablesOf(const Rules& rules) : rules_(rules) {}
  float Parameter(Par id) const override { return rules_.Parameter(id); }
  const EquipQualityConfig* Piece(int equipId) const override { return rules_.pieces.Find(equipId); }
  const EquipDrawingsConfig* Drawing(int drawingId) const override { return rules_.drawings.Find(drawingId); }
  const HeroProfessionConfigData* Profession(int id) const override { return rules_.professions.Find(id); }
  const heroupgradeconfig* Level(int level) const override { return rules_.heroLevels.Find(level); }
  std::vector<const itemConfig*> Items() const override { return rules_.items.All(); }

 private:
  const Rules& rules_;
};

// As the client wants to see him now. Whoever has rested long enough is idle.
HeroInfo Dated(HeroInfo hero, int now, const Rules& rules);
// Of the player who asks; refuses when there is none.
HeroInfo& FindHero(Turn& turn, int uid);
// One who is not on a journey.
HeroInfo& FindHeroAtHome(Turn& turn, int uid);

// A new hero of that profession: a name, a look unlike the others', a talent as good as his aptitude, and a weapon.
HeroInfo AnyHero(int profession, int aptitude, const Rules& rules, const std::vector<RoleDress>& others = {});
// A name that neither the player nor another of his heroes has, as long as there are any.
void NameAnew(Turn& turn, HeroInfo& hero);
// Gives him a slot and an id; refuses when none is free.
HeroInfo& TakeIn(Turn& turn, HeroInfo hero);

// What journeys do to him: he has to rest, or the piece of a slot breaks and can only be repaired.
void Tire(HeroInfo& hero, int seconds, int now);
void Break(HeroInfo& hero, int slot);
// As many levels as the experience reaches and the town allows. Gives what was too much.
int64_t Teach(HeroInfo& hero, int64_t experience, Player& player, const Rules& rules);
// What he wears goes into the bag: one piece, all, or only what his profession does not suit.
void TakeOff(Turn& turn, HeroInfo& hero, int slot);
// Puts on a piece that was bought for that slot, and tells the client; it stays in the bag if he cannot wear it now.
void WearIfHeCan(Turn& turn, int heroUid, int slot, const std::string& equipUid);
void TakeOffAll(Turn& turn, HeroInfo& hero, bool onlyUnsuitable = false);

int HeroRarity(int aptitude, const Rules& rules);
// The lowest aptitude of a rarity, which counts from 1, and the highest.
std::pair<int, int> AptitudesOf(int rarity, const Rules& rules);
// With what he wears, his talent and his genes.
HeroPropertyData AttributesOf(const HeroInfo& hero, const Rules& rules);
int FightingPower(const HeroInfo& hero, const Rules& rules);
HeroGrowth GrowthOf(const HeroInfo& hero);

}  // namespace server
