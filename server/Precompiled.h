#pragma once
// What nearly every handler reads: the player, the rules and a turn.
#include "client/Precompiled.h"

#include "server/Turn.h"
