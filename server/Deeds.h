#pragma once
#include "server/Player.h"

namespace server {

struct Rules;

// What players do, counted in their records for good. Tasks, goals and achievements remember where they began and read
// on from there. The numbers stand in the records: what is new comes last.
enum class Deed {
  // ---- In the shop; pieces, and of which drawing
  kMake = 1,
  kMakeOfClass,    // which class of equipment
  kMakeOfQuality,  // of this quality or a better one
  kSell,
  kStock,  // put on a shelf by hand
  // ---- With customers
  kServe,  // each deal is one
  kBuy,
  kDiscount,
  kSurcharge,
  kSuggest,
  kChat,      // that pleased
  kEarn,      // gold
  kBestDeal,  // the most gold at once
  // ---- Materials: pieces, and which
  kGrow,
  kBring,  // from a journey
  // ---- Heroes
  kHireHero,   // of which rarity
  kRaiseHero,  // to which level
  kChangeProfession,
  kDressHero,  // pieces
  // ---- Journeys that were won
  kExplore,  // which journey
  kExploreArea,
  kBeatBoss,  // of which area
  // ---- More
  kInvest,  // clicks, in which building
  kAddStar,
  kOpenBox,  // of which group
  kTurnWheel,
  kPickUp,  // from the street
  kOffer,   // on the market
};

// `of` is what the deed was done to: 0 if that does not matter.
void Did(Player& player, Deed deed, int of = 0, int64_t times = 1);
// For what counts only when it is more than ever before.
void Reached(Player& player, Deed deed, int64_t value);
// All together when `of` is 0.
int64_t TimesDone(const Player& player, Deed deed, int of = 0);
// The highest that it was ever done to, such as a level; 0 for none.
int HighestDone(const Player& player, Deed deed);

// What can be told of those who played before deeds were counted.
void RecallDeeds(Player& player, const Rules& rules);

}  // namespace server
