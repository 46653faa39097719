#pragma once
#include "client/messages/Message.h"

namespace game {

// A look: the row of the dress table for each part, 0 for none.
struct RoleDress {
  int modelColor = 0;
  int face = 0;
  int faceColor = 0;
  int hair = 0;
  int hairColor = 0;
  int eyesColor = 0;
  int weapon = 0;
  int upper = 0;
  int lower = 0;
  int shoes = 0;
  int headHat = 0;
};

// A dress id for each part number.
struct UserDress {
  int dress1 = 0;
  int dress2 = 0;
  int dress3 = 0;
  int dress4 = 0;
  int dress5 = 0;
  int dress6 = 0;
  int dress7 = 0;
  int dress8 = 0;
  int dress20 = 0;
  int dress21 = 0;
  int dress22 = 0;
  int dress23 = 0;
  int dress24 = 0;
  int dress25 = 0;
};

}  // namespace game
