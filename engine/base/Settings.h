#pragma once
#include <map>
#include <string>
#include <variant>

#include "engine/base/Files.h"

namespace engine {

// Small values by name that outlive the program. A value that was never set differs from 0 and from "".
class Settings {
 public:
  // Reads the file; one that does not parse is set aside as "<name>.broken" and the store starts empty.
  explicit Settings(Path file);
  ~Settings() { Flush(); }

  int GetInt(const std::string& key, int fallback = 0) const;
  float GetFloat(const std::string& key, float fallback = 0) const;
  std::string GetText(const std::string& key, const std::string& fallback = "") const;
  void SetInt(const std::string& key, int value) { Set(key, value); }
  void SetFloat(const std::string& key, float value) { Set(key, value); }
  void SetText(const std::string& key, std::string value) { Set(key, std::move(value)); }
  bool Has(const std::string& key) const { return values_.count(key) != 0; }
  void Delete(const std::string& key);
  void DeleteAll();
  // Writes the file when something changed since the last time.
  void Flush();

 private:
  using Value = std::variant<int, float, std::string>;
  void Set(const std::string& key, Value value);

  Path file_;
  std::map<std::string, Value> values_;
  bool changed_ = false;
};

// The device's one store, "settings.json" in the persistent folder.
Settings& DeviceSettings();

}  // namespace engine
