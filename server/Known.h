#pragma once
#include <cstdint>
#include <map>
#include <optional>

#include "engine/reflect/Type.h"

namespace server {

// What the client of one player has heard of him. Each change of what it has to know gets the next number; see
// AnswerNumbers.
class NOT_REFLECTED Known {
 public:
  // One of the things that clients know: the command of the message that tells it, and which of several it is.
  using Part = std::pair<int, int64_t>;

  // Knows no single changes up to that one.
  explicit Known(int64_t begin = 0) : latest_(begin), forgotten_(begin), told_(begin) {}

  int64_t Latest() const { return latest_; }
  // For several parts that have changed together.
  int64_t Next() { return ++latest_; }
  void SetChange(const Part& part, int64_t number);
  // The part's last change after `known`, 0 when there was none. Of one who knows too little all parts have changed.
  int64_t ChangeOf(const Part& part, int64_t known) const;

  // Up to where the client knows everything, by what it says. One that says nothing knows all answers.
  int64_t SeenBy(std::optional<int64_t> said) const {
    return !said ? told_ : *said >= 0 && *said <= latest_ ? *said : 0;
  }
  void SetTold() { told_ = latest_; }

  // Asked once a minute: whether the client has been silent for so long that it is not worth any memory.
  bool IsLeft() { return ++silentMinutes_ > 10; }
  Known& Ask(int64_t now) { return silentMinutes_ = 0, asked_ = now, *this; }
  // When it did so last: while he plays that is every few seconds.
  int64_t Asked() const { return asked_; }

 private:
  int64_t latest_, forgotten_, told_, asked_ = 0;
  int silentMinutes_ = 0;
  std::map<Part, int64_t> changes_;
};

}  // namespace server
