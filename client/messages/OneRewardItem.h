#pragma once
#include "client/messages/Message.h"

namespace game {

// One granted item, and what the server turned parts of the grant into.
struct OneRewardItem {
  int itemType = 0;
  int itemId = 0;
  int quality = 0;
  int64_t count = 0;
  int recycledItemType1 = 0;
  int recycledItemId1 = 0;
  int recycledQuality1 = 0;
  int64_t recycledCount1 = 0;
  int recycledItemType2 = 0;
  int recycledItemId2 = 0;
  int recycledQuality2 = 0;
  int64_t recycledCount2 = 0;
};

}  // namespace game
