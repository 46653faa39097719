#pragma once
#include "engine/assets/Content.h"

namespace engine {

// Reads a described class from JSON text; sprites stand there by name. What does not fit is logged with
// `file`. False when the text is no JSON at all.
bool ReadData(std::string_view text, const std::string& file, const Type& type, void* value);

// The text of data/<folder>/<name>.json; none and a line in the log when there is no such file.
std::optional<std::string> DataText(const std::string& folder, const std::string& name);

// The class as data/<folder>/<name>.json has it, read once. Null when there is no such file.
template <class T>
std::shared_ptr<const T> LoadData(const std::string& folder, const std::string& name) {
  static MadeFromContent<T> data;
  auto [found, isNew] = data.known.try_emplace(name);
  if (!isNew) return found->second;
  auto text = DataText(folder, name);
  auto read = std::make_shared<T>();
  if (text && ReadData(*text, folder + "/" + name + ".json", kType<T>, read.get())) found->second = read;
  return found->second;
}

}  // namespace engine
