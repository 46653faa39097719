#pragma once
#include "client/platform/Platform.h"

namespace game {

// The platform layer of a plain computer: an account that belongs to the device, adverts and payments that
// only pretend, statistics in a local file.
class LocalPlatform : public PlatformLayer {
 public:
  Value Call(const std::string& method, const std::vector<Value>& arguments) override;
};

// Shows a web page in the player's browser. Only http and https addresses; false when it is none.
bool OpenWebPage(const std::string& address);

}  // namespace game
