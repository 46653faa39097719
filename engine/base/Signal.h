#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Object.h"

namespace engine {

// Names one listener of a signal; 0 names none.
using ListenerId = uint32_t;

// A list of listeners, called in the order in which they were added. Listeners may come and go while it is
// fired: a new one is first called by the next firing, a removed one not any more.
template <class... Args>
class Signal {
 public:
  using Listener = std::function<void(Args...)>;

  Signal() = default;
  // The listeners belong to one object: its copy starts without any.
  Signal(const Signal&) {}
  Signal& operator=(const Signal&) { return *this; }

  ListenerId Add(Listener listener) {
    entries_.push_back(std::make_shared<Entry>(++last_, std::move(listener)));
    return last_;
  }
  // The listener ends with its owner.
  template <class Code>
  ListenerId Add(Object* owner, Code code) {
    return Add(Listener(Bind(owner, std::move(code))));
  }
  void Remove(ListenerId id) {
    std::erase_if(entries_, [&](auto& entry) { return entry->id == id && ((entry->id = 0), true); });
  }
  void Clear() {
    for (auto& entry : entries_) entry->id = 0;
    entries_.clear();
  }
  bool Empty() const { return entries_.empty(); }
  size_t Count() const { return entries_.size(); }

  // A listener that throws is logged, and the next one is called.
  void Fire(Args... args) const {
    auto now = entries_;
    for (auto& entry : now)
      if (entry->id) Guarded("listener", [&] { entry->call(args...); });
  }

 private:
  struct Entry {
    Entry(ListenerId i, Listener c) : id(i), call(std::move(c)) {}
    ListenerId id;
    Listener call;
  };
  std::vector<std::shared_ptr<Entry>> entries_;
  ListenerId last_ = 0;
};

}  // namespace engine
