#pragma once
#include <nlohmann/json.hpp>

#include "client/core/Logger.h"
#include "client/core/Singleton.h"
#include "client/net/FileUtils.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"

namespace game {

// What the client keeps on the device: small values by name, and whole objects in files. With `bindinguser` a
// value belongs to the player who is logged in.
class SaveManager : public TSingletonHotfix<SaveManager> {
  SCRIPTED
 public:
  virtual bool HasKey(const std::string& key, bool bindinguser = false);
  virtual void SaveInt(const std::string& key, int value, bool bindinguser = false);
  virtual void SaveFloat(const std::string& key, float value, bool bindinguser = false);
  virtual void SaveString(const std::string& key, const std::string& value, bool bindinguser = false);
  // 0 and "" when there is none.
  virtual int GetInt(const std::string& key, bool bindinguser = false);
  virtual float GetFloat(const std::string& key, bool bindinguser = false);
  virtual std::string GetString(const std::string& key, bool bindinguser = false);
  virtual void DeleteKey(const std::string& key, bool bindinguser = false);

  // Any described object in a file of its own, as JSON. False when that fails; the reason is in the log.
  template <class T>
  static bool Save(const T& data, const Path& path) {
    bool isGood = FileUtils::serializeData(data, path);
    if (debug) Logger::Debug("Data Saved");
    return isGood;
  }
  // `data` keeps what it has when there is no such file or it cannot be read; such a file is set aside as
  // "<name>.broken".
  template <class T>
  static bool Load(const Path& path, T& data) {
    if (!std::filesystem::exists(path)) return false;
    auto read = FileUtils::deserializeData<T>(path);
    read ? void(data = std::move(*read)) : SetAside(path);
    if (debug) Logger::Debug("Data Loaded");
    return read.has_value();
  }
  static inline bool debug = true;  // these tell what they do while lines are written at all
  static void RemoveData(const Path& path);

  // An object among the small values of the player's account; nothing before the login.
  template <class T>
  void SaveGameValue(const std::string& key, const T& value) {
    SaveAccountText(key, ToJsonText(value, 1));
  }
  template <class T>
  bool GetGameValue(const std::string& key, T& result) {
    std::string text = GetAccountText(key);
    result = T{};
    if (text.empty()) return false;
    auto json = ParseJson(text, key);
    FromJson(json, result);
    return !json.is_null();
  }

 private:
  static void SetAside(const Path& path);
  virtual void SaveAccountText(const std::string& key, const std::string& text);
  virtual std::string GetAccountText(const std::string& key);
};

}  // namespace game
