/*
 * Compares versions as numbers, keeps the player's choice about window animation and tells whether
 * the device is an iPad.
 */
#include "client/config/GameSettingManager.h"

#include "client/config/SaveManager.h"
#include "engine/base/Files.h"

namespace game {

int64_t GameSettingManager::VersionNumber(const std::string& version) {
  return ToNumber<int64_t>(Replace(version, ".", "0")).value_or(0);
}

static constexpr const char* kNeedPlayUIAnim = "NeedPlayUIAnim";

bool GameSettingManager::needShowUIAnim() {
  // Saved choices are 1 for on and -1 for off, which leaves 0 to mean no choice yet; that is saved
  // as on and answered with true.
  int chosen = SaveManager::inst()->GetInt(kNeedPlayUIAnim, true);
  if (!chosen) SetNeedShowUIAnim(true);
  return !chosen || chosen == 1;
}

void GameSettingManager::SetNeedShowUIAnim(bool needShow) {
  SaveManager::inst()->SaveInt(kNeedPlayUIAnim, needShow ? 1 : -1, true);
}

bool GameSettingManager::IsIpad() {
  // An unreadable file counts as an empty name, so the answer is false.
  std::string model = ReadFile("/sys/class/dmi/id/product_name").value_or("");
  return Lower(Trim(model)).starts_with("ipad");
}

}  // namespace game
