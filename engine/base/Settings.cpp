/*
 * Keeps named values in memory and stores them as one JSON object. The constructor fills the map
 * without marking a change; setters and deletions mark it, and Flush writes only then.
 */
#include "engine/base/Settings.h"

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"

namespace engine {

using nlohmann::json;

Settings::Settings(Path file) : file_(std::move(file)) {
  auto text = ReadFile(file_);
  if (!text) return;
  // With exceptions off, bad text gives a discarded value, which is no object and so takes the
  // branch below.
  json all = json::parse(*text, nullptr, false);
  if (!all.is_object()) {
    std::error_code error;
    // Moved away because the next Flush would write over it.
    std::filesystem::rename(file_, file_.string() + ".broken", error);
    LogError("settings do not parse, starting with none: ", file_.string());
    return;
  }
  for (auto& [key, value] : all.items()) {
    if (value.is_number_integer()) values_[key] = value.get<int>();
    if (value.is_number_float()) values_[key] = value.get<float>();
    if (value.is_string()) values_[key] = value.get<std::string>();
  }
}

template <class T>
static const T* Find(const auto& values, const std::string& key) {
  // The kind must match as well: a value set as int 1 gives GetFloat its fallback.
  auto found = values.find(key);
  return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}

int Settings::GetInt(const std::string& key, int fallback) const {
  auto value = Find<int>(values_, key);
  return value ? *value : fallback;
}
float Settings::GetFloat(const std::string& key, float fallback) const {
  auto value = Find<float>(values_, key);
  return value ? *value : fallback;
}
std::string Settings::GetText(const std::string& key, const std::string& fallback) const {
  auto value = Find<std::string>(values_, key);
  return value ? *value : fallback;
}

void Settings::Set(const std::string& key, Value value) {
  // A new key is always a change; an existing one only when its kind or value differs, which
  // spares needless writes.
  auto [at, isNew] = values_.try_emplace(key, value);
  if (!isNew && at->second == value) return;
  at->second = std::move(value);
  changed_ = true;
}

void Settings::Delete(const std::string& key) { changed_ |= values_.erase(key) != 0; }

void Settings::DeleteAll() {
  changed_ |= !values_.empty();
  values_.clear();
}

void Settings::Flush() {
  if (!changed_) return;
  json all = json::object();
  for (auto& [key, value] : values_) std::visit([&, &k = key](auto& v) { all[k] = v; }, value);
  // Invalid UTF-8 is replaced because dump would otherwise throw, even out of the destructor.
  // After a failed write the mark stays, so the next Flush tries again.
  changed_ = !WriteFile(file_, all.dump(1, ' ', false, json::error_handler_t::replace));
}

Settings& DeviceSettings() {
  // The path is fixed at the first call, so SetPersistentFolder must come before it.
  static Settings settings(PersistentFolder() / "settings.json");
  return settings;
}

}  // namespace engine
