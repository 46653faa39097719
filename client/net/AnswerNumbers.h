#pragma once
#include "client/Client.h"
#include "engine/reflect/Type.h"

namespace game {

// What changes for a player has rising numbers, and they travel beside the messages: requests bring the last one up to
// which the client knows everything, answers these. So the server tells again whatever was lost on its way, and the client
// leaves out what has been overtaken.
struct NOT_REFLECTED AnswerNumbers {
  int64_t latest = 0;  // the last change that the answer knows of
  int64_t since = 0;   // it tells of all later ones than this
  // From the message at `first` on, each that tells what has changed: the number of its change.
  size_t first = 0;
  std::vector<int64_t> told;

  std::string ToText() const;
  // Only zeros when it is no such text.
  static AnswerNumbers Read(std::string_view text);

  // Whether a client that knows everything up to `known` has heard of this message's change already.
  bool IsOld(size_t message, int64_t known) const;
  // What it knows with this answer. One that comes late may have replaced newer values by its own.
  int64_t KnownWith(int64_t known) const { return since <= known ? latest : known; }
};

}  // namespace game
