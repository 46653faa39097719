#pragma once
#include "client/messages/PrizeMessages.h"
#include "server/Player.h"

namespace server {

class Turn;

// What the others in town have won after `from` until `to`. They turn the wheel too, one every few minutes: the same ones
// whoever asks.
std::vector<game::Recording> WinsOfOthers(const Turn& turn, const Player& player, int from, int to);

// Prizes that he has got elsewhere since give way to what they would bring him now.
void OfferOthers(Player& player, const Rules& rules);

}  // namespace server
