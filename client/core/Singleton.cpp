#include "client/core/Singleton.h"

namespace game {

void ApplyHotfix(const TypeInfo*, Object*) {}

}  // namespace game
