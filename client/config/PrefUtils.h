/*
 * Gives scripts a fixed set of device settings, addressed by an enum instead of free text. Reads
 * go straight to the device's settings, while each change passes through one helper that also
 * flushes them.
 */
#pragma once
#include "client/Client.h"
#include "engine/base/Settings.h"

namespace game {

// The names of the settings that scripts may keep.
enum class kPrefKey { PatchVersion, NewInstalled, CatalogName, NeedPlayUIAnim };

// Settings for scripts, written to the device at once.
class PrefUtils {
 public:
  static void setInt(kPrefKey key, int val) {
    Store([&](Settings& all) { all.SetInt(NameOf(key), val); });
  }
  static void setFloat(kPrefKey key, float val) {
    Store([&](Settings& all) { all.SetFloat(NameOf(key), val); });
  }
  static void setString(kPrefKey key, const std::string& str) {
    Store([&](Settings& all) { all.SetText(NameOf(key), str); });
  }
  // The default is only handed back, not stored, so a key that was never set stays unset.
  static int getInt(kPrefKey key, int defaultVal) { return DeviceSettings().GetInt(NameOf(key), defaultVal); }
  static float getFloat(kPrefKey key, float defaultVal) {
    return DeviceSettings().GetFloat(NameOf(key), defaultVal);
  }
  static std::string getString(kPrefKey key, const std::string& defaultVal) {
    return DeviceSettings().GetText(NameOf(key), defaultVal);
  }
  static void del(kPrefKey key) {
    Store([&](Settings& all) { all.Delete(NameOf(key)); });
  }
  // Every setting of the device, not only these.
  static void clearAll() {
    // This also wipes what SaveManager keeps, because both use the same device settings.
    Store([](Settings& all) { all.DeleteAll(); });
  }

 private:
  // Indexed by the value of kPrefKey, so both lists must keep the same order and length.
  static constexpr const char* PrefKeyStrings[] = {"PatchVersion", "NewInstalled", "CatalogName",
                                                   "NeedPlayUIAnim"};
  static std::string NameOf(kPrefKey key) { return PrefKeyStrings[int(key)]; }
  // Applies the change first and flushes after it, so that the flush covers the new value.
  template <class Change>
  static void Store(Change change) {
    change(DeviceSettings());
    DeviceSettings().Flush();
  }
};

}  // namespace game
