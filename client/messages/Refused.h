#pragma once

namespace game {

// Error codes of replies. The client has messages for the first ones.
enum class Refused {
  kOldClient = 101,
  kOldContent,
  kElsewhere,  // logged in on another device
  kBanned,
  kMaintenance = 106,
  kOutOfStep = 300,  // the server has something else in that slot
  kNotUnderstood = 1001,
  kNotLoggedIn,
  kWrongProof,  // of an account
  kWrongName,
  kNoMoney,
  kLowLevel,
  kNotYours,  // or there is no such thing
  kNotNow,    // in the state that it is in
  kNoRoom,
  kTooMany,
  kServerFault,
  kPlatformLogin = 10001,  // has to be renewed
};

// The server knows the thing in another state than whoever asked for it.
inline bool WasOtherwise(Refused why) {
  return why == Refused::kOutOfStep || why == Refused::kNotYours || why == Refused::kNotNow;
}

}  // namespace game
