#pragma once
#include "client/messages/OfferKinds.h"

namespace server {

using game::EAdType;

class Turn;

// What can be had for adverts, so many times a day; players with a card need not watch them.

// Takes one of today's: for the advert that he has watched, or with his card. Refuses without either.
void UseAdvert(Turn& turn, EAdType kind, bool withCard);
// Whether one is left today.
bool IsAdvertLeft(Turn& turn, EAdType kind);

}  // namespace server
