#pragma once

namespace server {

class Turn;

// Tells the client what lies on the street before the shop.
void TellRubbish(Turn& turn);

}  // namespace server
