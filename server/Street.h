#pragma once
#include "client/messages/RubbishMessages.h"

namespace server {

using namespace game;

class Turn;

// What lies on the street before the shop.
Response_Rubbish_List ShowRubbish(Turn& turn);

}  // namespace server
