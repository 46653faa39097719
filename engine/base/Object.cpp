/*
 * Builds the exception for a Ref that is used without a living object.
 */
#include "engine/base/Object.h"

#include <cxxabi.h>

#include <stdexcept>

#include "engine/base/Text.h"

namespace engine {

void ThrowMissing(const std::type_info& type) {
  int status = 0;
  char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
  std::string text = Concat("the ", name ? name : type.name(), " that is wanted here is gone or missing");
  // The text already holds its own copy of the name; free accepts null.
  free(name);
  throw std::logic_error(text);
}

}  // namespace engine
