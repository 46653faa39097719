#pragma once
#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "client/Client.h"

namespace game {

// The layer of the device's maker: accounts, payment, adverts, notifications, statistics. It is asked by the
// name of a method and answers later by calling a method of PlatformManager, by name and with one text.
class PlatformLayer {
 public:
  using Value = std::variant<std::monostate, bool, int, std::string>;

  virtual ~PlatformLayer() = default;
  virtual Value Call(const std::string& method, const std::vector<Value>& arguments = {}) = 0;

  std::string Text(const std::string& method) { return As<std::string>(Call(method)); }
  int Number(const std::string& method) { return As<int>(Call(method)); }
  bool Is(const std::string& method) { return As<bool>(Call(method)); }
  template <class T>
  static T As(const Value& value) {
    const T* held = std::get_if<T>(&value);
    return held ? *held : T{};
  }
};

using PayCallback = std::function<void(bool success, const std::string& gameOrderId, const std::string& data,
                                       const std::string& sign, const std::string& code)>;

}  // namespace game
