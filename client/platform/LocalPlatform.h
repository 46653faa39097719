#pragma once
#include "client/platform/Platform.h"

namespace game {

// The platform layer of a plain computer: an account that belongs to the device, adverts and payments that
// only pretend, statistics in a local file.
class LocalPlatform : public PlatformLayer {
 public:
  Value Call(const std::string& method, const std::vector<Value>& arguments) override;

  // ---- Its shop and its adverts are shown by somebody else. Without him nothing is bought or watched
  struct Sale {
    std::string product, order, name;
    int cents = 0;
  };
  // Asks the player whether he agrees, and says so.
  static inline std::function<void(const Sale&)> sell;
  static void EndSale(const Sale& sale, bool isAgreed);
  static inline std::function<void()> showAdvert;
  static void EndAdvert(bool isWatched);
};

// Shows a web page in the player's browser. Only http and https addresses; false when it is none.
bool OpenWebPage(const std::string& address);

}  // namespace game
