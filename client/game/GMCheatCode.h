#pragma once
#include "client/core/Singleton.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"

namespace game {

// For developers: a box for commands, opened with F1. Those that begin with "!" test something here, all others go to
// the server. It exists only where the setting "developer" is 1.
class GMCheatCode : public SingletonMono<GMCheatCode> {
  SCRIPTED
 public:
  // Adds it to the game where it is allowed.
  static void Install();

  bool isActivate = false;  // the box is open
  std::string gmCode;
  virtual void sendGMCodeToServer();

  void Update() override;

 protected:
  void init() override;

 private:
  virtual void RunHere(std::string_view name, std::string_view argument);
  virtual void testcabck();
  Ref<Node> box_;
};

}  // namespace game
