#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// One pet as clients want it: where it is, and the seconds until it is hungry.
OnePetInfo Dated(OnePetInfo pet, const Player& player, int now);
// Those who live there; without the places that nobody has moved into.
std::vector<OnePetInfo> PetsOf(const Player& player, int now);
// The one that others see with him; empty when he has none.
OnePetInfo MainPet(const Player& player, int now);

bool IsPetHouse(int furnitureId, const Rules& rules);
// A pet's place comes with each pet's house: opens those that are missing.
void OpenPetPlaces(Player& player, const Rules& rules);

// Tells the client of every pet that has come, looks different now, or went in or out of the shop. What feeding does
// stands in its answer.
void TellPets(Turn& turn, const Player& before, const Player& after);

}  // namespace server
