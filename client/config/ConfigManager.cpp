#include "client/config/ConfigManager.h"

namespace game {

bool TableBase::AddKey(const char* name, int64_t key, const void* row) {
  if (byKey_.emplace(key, row).second) return true;
  LogError(name, ": two rows have the id ", key);
  return false;
}

const void* TableBase::FindKey(int64_t key) const {
  auto found = byKey_.find(key);
  return found == byKey_.end() ? nullptr : found->second;
}

}  // namespace game
