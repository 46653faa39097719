#pragma once
#include "client/Client.h"
#include "engine/scene/Node.h"

namespace game {

// Where the middle of something is seen, in the space of a window's node: of a widget or of something in the world.
Vec2 MiddleIn(const Node* space, const Node* target);
// Where a finger meets it.
Rect TouchedIn(const Node* space, const Node* target);
// Puts a hand (theme/Finger) there, whose tip only reaches the edge of the target: what is written on that can be read.
// Where there is no room for it below, it points from above.
void PointAt(Node* hand, const Node* target, Vec2 place, float angle);
// Whether it belongs to a window.
bool IsInWindow(const Node* target);

}  // namespace game
