/*
 * Keeps small values in the device's settings, under keys that can be shared or belong to one user
 * or account, and removes or renames files. Users and accounts are kept apart by the key alone, so
 * the current login decides which value is found.
 */
#include "client/config/SaveManager.h"

#include "client/config/GameFacts.h"
#include "client/core/Logger.h"
#include "engine/base/Settings.h"

namespace game {

// Key "volume" for user "42" becomes "volume42". A value has to be read and deleted with the same
// flag it was saved with.
static std::string KeyOf(const std::string& key, bool bindinguser) {
  return bindinguser ? key + gameFacts.userId() : key;
}

bool SaveManager::HasKey(const std::string& key, bool bindinguser) {
  return DeviceSettings().Has(KeyOf(key, bindinguser));
}
void SaveManager::SaveInt(const std::string& key, int value, bool bindinguser) {
  DeviceSettings().SetInt(KeyOf(key, bindinguser), value);
}
void SaveManager::SaveFloat(const std::string& key, float value, bool bindinguser) {
  DeviceSettings().SetFloat(KeyOf(key, bindinguser), value);
}
void SaveManager::SaveString(const std::string& key, const std::string& value, bool bindinguser) {
  DeviceSettings().SetText(KeyOf(key, bindinguser), value);
}
int SaveManager::GetInt(const std::string& key, bool bindinguser) {
  return DeviceSettings().GetInt(KeyOf(key, bindinguser));
}
float SaveManager::GetFloat(const std::string& key, bool bindinguser) {
  return DeviceSettings().GetFloat(KeyOf(key, bindinguser));
}
std::string SaveManager::GetString(const std::string& key, bool bindinguser) {
  return DeviceSettings().GetText(KeyOf(key, bindinguser));
}
void SaveManager::DeleteKey(const std::string& key, bool bindinguser) {
  DeviceSettings().Delete(KeyOf(key, bindinguser));
}

void SaveManager::RemoveData(const Path& path) {
  // A file that does not exist is no error here, but other failures throw.
  std::filesystem::remove(path);
  if (debug) Logger::Debug("Data Removed");
}

void SaveManager::SetAside(const Path& path) {
  // With an error code the rename does not throw; if it fails, the file stays where it was.
  std::error_code error;
  std::filesystem::rename(path, path.string() + ".broken", error);
}

void SaveManager::SaveAccountText(const std::string& key, const std::string& text) {
  std::string account = gameFacts.account();
  // Without an account nothing is stored, so players who are not known yet do not share one entry.
  if (!account.empty()) DeviceSettings().SetText(account + "_" + key, text);
}

std::string SaveManager::GetAccountText(const std::string& key) {
  std::string account = gameFacts.account();
  return account.empty() ? "" : DeviceSettings().GetText(account + "_" + key);
}

}  // namespace game
