#pragma once
#include <nlohmann/json_fwd.hpp>

#include "engine/base/Math.h"
#include "engine/reflect/Type.h"

namespace engine {

// Any described value as JSON: classes by the names of their fields, bases first; in lines where an indent is given.
// References to objects are left out. Bytes that are no characters become U+FFFD.
std::string ToJsonText(const Type& type, const void* value, int indent = -1);
template <class T>
std::string ToJsonText(const T& value, int indent = -1) {
  return ToJsonText(kType<T>, &value, indent);
}

// The same at the end of a text that is at hand.
void WriteJson(std::string& text, const Type& type, const void* value, int indent = -1);

// What reading meets on its way.
struct JsonProblems {
  // A text where a shared object or a reference is wanted: gives it, or returns false.
  std::function<bool(const Type& type, void* holder, const std::string& name)> find;
  // Called for each thing that does not fit; the rest is read all the same.
  std::function<void(const std::string& problem)> report;
};

// Reads a value; what the JSON does not name keeps its value. A class may also stand as a list of its fields
// ([3, 4] for a point), a colour as "#rrggbb" or "#rrggbbaa", an enumerator by its name with or without "k".
void FromJson(const nlohmann::ordered_json& json, const Type& type, void* value,
              const JsonProblems& problems);
template <class T>
void FromJson(const nlohmann::ordered_json& json, T& value, const JsonProblems& problems = {}) {
  FromJson(json, kType<T>, &value, problems);
}

// One field or, where there is none of that name, the operation "Set" + Name with one argument.
void SetByName(const TypeInfo& info, void* object, const std::string& name,
               const nlohmann::ordered_json& json, const JsonProblems& problems);

// The text as JSON; a text that does not parse gives null and one line in the log with `name` and the line.
nlohmann::ordered_json ParseJson(std::string_view text, std::string_view name);

// "#rrggbb", "#rrggbbaa", "#rgb", "#rgba", all also without "#".
std::optional<Color> ColorFromText(std::string_view text);

}  // namespace engine
