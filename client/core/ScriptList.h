#pragma once
#include "client/Client.h"
#include "engine/reflect/Type.h"

namespace game {

// What the game's scripts see. They come with newer assets from whoever runs the server, so that nothing among it
// reaches files, other hosts, credentials or the program itself. `member` is a field, an operation or a constant that
// the class declares; empty for the class as a whole.
bool IsOpenToScripts(const TypeInfo& type, std::string_view member);

// Whether nil may stand for the objects that an operation is handed. To all others they have to be there.
bool TakesNone(const TypeInfo& type, std::string_view operation);

}  // namespace game
