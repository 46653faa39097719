#pragma once
#include "client/config/JourneyRules.h"
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// Refuse when the player has no such place, or the area is not open to him.
Expedition& FindExpedition(Turn& turn, int slotId);
ExploreGroupData& FindArea(Player& player, int area);
// What its levels have brought.
AreaGains GainsOf(const ExploreGroupData& area, const Rules& rules);

inline bool IsOut(const Expedition& expedition) { return expedition.slot.exploreState != 0; }
inline int HomeTime(const Expedition& expedition) { return expedition.slot.exploringRemainTime; }

// As the client wants to see them now.
ExploreSlot Dated(ExploreSlot slot, int now);
ExploreGroupData Dated(ExploreGroupData area, const Player& player, int now, const Rules& rules);

// Those who are out, by their place, which counts from 1.
std::map<int, HeroInfo*> HeroesOn(const Expedition& expedition, Player& player);
// What they are good at.
std::vector<const HeroTalentDataBase*> TalentsOf(const std::map<int, HeroInfo*>& party, const Rules& rules);
// All who are out are home after so many seconds.
void Hurry(Player& player, Expedition& expedition, int home);

// A pile has its limit; for the rest somebody pays a quarter of what it is worth.
void TakeFind(Player& player, OneRewardItem& find, const Rules& rules);

// Whoever is on a journey that newer tables have dropped is home at once, and what he took along is in the bag again.
void EndLostJourneys(Player& player, const Rules& rules);

// A box and its key have the same number within their kind.
inline int KeyOf(int box) { return box + 10000; }

}  // namespace server
