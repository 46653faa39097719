#pragma once

namespace game {

// A store of the logged-in player's data, as scripts drive it: Init before the login, Clear when another
// player may follow.
struct IDataModelProx {
  virtual ~IDataModelProx() = default;
  virtual void Init() = 0;
  virtual void Clear() = 0;
};

}  // namespace game
