#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// As scripts ask for it: who lists all managers would otherwise build all of their templates once more.
inline IConfigManager* ConfigManagerOf(const std::type_info& type) {
  const MethodInfo* inst = FindType(type)->FindMethod("inst");
  void* instance = nullptr;
  inst->call(nullptr, nullptr, &instance, false);
  return dynamic_cast<IConfigManager*>(inst->result->object(&instance));
}

template <class... Managers>
std::vector<IConfigManager*> ConfigManagers() {
  return {ConfigManagerOf(typeid(Managers))...};
}

}  // namespace game
