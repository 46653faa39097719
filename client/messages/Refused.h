#pragma once

namespace game {

// Error codes of replies. The client has messages for the first ones.
enum class Refused {
  kOldClient = 101,
  kOldContent,
  kElsewhere,  // logged in on another device
  kBanned,
  kMuted,  // may not chat
  kMaintenance,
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
  kPaidTomorrow,           // others have paid him enough today
  kPlatformLogin = 10001,  // has to be renewed
  // ---- Of unions
  kNoSuchUnion,
  kUnionWithoutPlaces,
  kUnionFull,
  kUnionDissolved,
  kUnionNotEntered,
  kUnionLevel,  // the player's is too low for it
  kUnionNameless,
  kUnionNotFounded,
  kUnionNameTaken,
  kUnionPrivate,
  kUnionNotMade,
  kUnionInvest = 10016,  // he has invested too little
  kUnionWait,            // it has thrown him out, for the message's seconds; or its leader may come back
  kUnionTaskTaken,       // another member was faster
  kUnionAidOver,         // nobody needs his help any more
  kUnionFundsSpent,      // by him, today
};

// The server knows the thing in another state than whoever asked for it.
inline bool WasOtherwise(Refused why) {
  return why == Refused::kOutOfStep || why == Refused::kNotYours || why == Refused::kNotNow;
}

}  // namespace game
