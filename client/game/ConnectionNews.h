#pragma once
#include "client/Client.h"
#include "engine/base/Object.h"

namespace game {

// Shows the player how the connection is, and tells the features what the server has for them; as long as the owner
// lives.
void WatchConnection(Object* owner);

}  // namespace game
