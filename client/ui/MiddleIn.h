#pragma once
#include "client/Client.h"
#include "engine/scene/Node.h"

namespace game {

// Where the middle of something is seen, in the space of a window's node: of a widget or of something in the world.
Vec2 MiddleIn(const Node* space, const Node* target);
// Where a finger meets it.
Rect TouchedIn(const Node* space, const Node* target);
// Whether it belongs to a window.
bool IsInWindow(const Node* target);

}  // namespace game
