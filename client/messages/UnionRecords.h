#pragma once
#include "client/messages/Message.h"

namespace game {

// The player's union in short.
struct UnionData {
  std::string unionId;
  std::string unionName;
  int unionLevel = 0;
  int memberJob = 0;
};

}  // namespace game
