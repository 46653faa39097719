/*
 * Fills described objects from JSON and fetches the text of data files; problems with single
 * values are logged and do not make the reading fail.
 */
#include "engine/animation/DataFile.h"

#include <nlohmann/json.hpp>

#include "engine/assets/Sprites.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"

namespace engine {

// Deals with sprites alone: the cast holds only because the type was compared first. An empty name
// clears the sprite and counts as found, while an unknown one leaves null and returns false.
static bool FindByName(const Type& type, void* holder, const std::string& name) {
  if (*type.id != typeid(std::shared_ptr<const Sprite>)) return false;
  auto& sprite = *static_cast<std::shared_ptr<const Sprite>*>(holder);
  sprite = name.empty() ? nullptr : FindSprite(name);
  return sprite || name.empty();
}

bool ReadData(std::string_view text, const std::string& file, const Type& type, void* value) {
  auto json = ParseJson(text, file);
  if (json.is_null()) return false;
  FromJson(json, type, value, {.find = FindByName, .report = [&](const std::string& problem) {
                                 LogError(file, ": ", problem);
                               }});
  return true;
}

std::optional<std::string> DataText(const std::string& folder, const std::string& name) {
  auto text = Content::Read(folder + "/" + name + ".json");
  if (!text) LogError("there is no ", folder, "/", name, ".json");
  return text;
}

}  // namespace engine
