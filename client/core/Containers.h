#pragma once
#include <algorithm>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <stdexcept>
#include <vector>

#include "client/config/Pick.h"

namespace game {

// A queue of fixed size, open at both ends: never allocates after it was made, and drops what finds no room.
template <class T>
class LoopQueue {
 public:
  explicit LoopQueue(int capacity) : queue_(capacity) {}

  int Count() const { return count_; }
  void enqueue(T item) {
    if (count_ < Capacity()) Slot(count_++) = std::move(item);
  }
  void enqueueHead(T item) {
    if (count_ == Capacity()) return;
    head_ = (head_ + Capacity() - 1) % Capacity();
    ++count_;
    Slot(0) = std::move(item);
  }
  // An empty value when there is nothing.
  T dequeue() {
    if (!count_) return {};
    T item = std::exchange(Slot(0), {});
    head_ = (head_ + 1) % Capacity();
    --count_;
    return item;
  }
  T dequeueTail() { return count_ ? std::exchange(Slot(--count_), {}) : T{}; }
  T peekHead() const { return count_ ? queue_[head_] : T{}; }
  void clear() { *this = LoopQueue(Capacity()); }

 private:
  int Capacity() const { return int(queue_.size()); }
  T& Slot(int place) { return queue_[(head_ + place) % Capacity()]; }

  std::vector<T> queue_;
  int head_ = 0, count_ = 0;
};

// Gives out first what `Before` puts first; in no order among equals.
template <class T, class Before>
class PriorityQueue {
 public:
  int Count() const { return int(heap_.size()); }
  void enqueue(T item) {
    heap_.push_back(std::move(item));
    std::push_heap(heap_.begin(), heap_.end(), After);
  }
  // Not to be asked when it is empty.
  T dequeue() {
    std::pop_heap(heap_.begin(), heap_.end(), After);
    T item = std::move(heap_.back());
    heap_.pop_back();
    return item;
  }
  const T& peek() const {
    if (heap_.empty()) throw std::logic_error("PriorityQueue is empty!!!");
    return heap_.front();
  }
  void clear() { heap_.clear(); }

 private:
  static bool After(const T& a, const T& b) { return Before()(b, a); }

  std::vector<T> heap_;
};
template <class T>
using MinPriorityQueue = PriorityQueue<T, std::less<T>>;
template <class T>
using MaxPriorityQueue = PriorityQueue<T, std::greater<T>>;

// Keeps the values that are asked for most. Of equals the one goes that has waited longest.
template <class Key, class Value>
class LFUCache {
 public:
  explicit LFUCache(int capacity, std::function<void(const Key&)> onRemoveLastHandler = {})
      : capacity_(capacity), removed_(std::move(onRemoveLastHandler)) {}

  // An empty value when there is none.
  Value Get(const Key& key) {
    auto found = cache_.find(key);
    if (found == cache_.end()) return {};
    Use(found->second);
    return found->second->value;
  }
  void Put(const Key& key, Value value) {
    if (capacity_ == 0) return;
    if (auto found = cache_.find(key); found != cache_.end()) {
      found->second->value = std::move(value);
      return Use(found->second);
    }
    if (int(cache_.size()) == capacity_) {
      Key last = entries_.front().key;
      cache_.erase(last);
      entries_.pop_front();
      if (removed_) removed_(last);
    }
    entries_.push_front({key, std::move(value)});
    cache_[key] = entries_.begin();
    Use(entries_.begin());
  }

 private:
  struct Entry {
    Key key;
    Value value;
    int uses = 0;
  };
  using Place = typename std::list<Entry>::iterator;

  // Behind all that were used as often.
  void Use(Place entry) {
    ++entry->uses;
    auto next = std::find_if(std::next(entry), entries_.end(),
                             [&](const Entry& other) { return other.uses > entry->uses; });
    entries_.splice(next, entries_, entry);
  }

  int capacity_;
  std::function<void(const Key&)> removed_;
  std::list<Entry> entries_;  // the least used first
  std::map<Key, Place> cache_;
};

// Objects that are used again and again.
template <class T>
class ScalableObjectPool {
 public:
  using Action = std::function<void(T&)>;

  // The actions run on an object when it is handed out and when it comes back.
  explicit ScalableObjectPool(Action actionGet = {}, Action actionRelease = {}, bool enableNew = true)
      : get_(std::move(actionGet)), release_(std::move(actionRelease)), enableNew_(enableNew) {}

  int CountAll() const { return all_; }
  int CountInactive() const { return int(idle_.size()); }
  int CountActive() const { return all_ - CountInactive(); }

  // Null when all are in use and no new ones may be made.
  std::shared_ptr<T> Get() {
    if (idle_.empty()) {
      if (!enableNew_) return nullptr;
      idle_.push_back(std::make_shared<T>());
      ++all_;
    }
    std::shared_ptr<T> item = std::move(idle_.back());
    idle_.pop_back();
    if (get_) get_(*item);
    return item;
  }
  void Release(const std::shared_ptr<T>& item) {
    if (!idle_.empty() && idle_.back() == item) return;
    if (release_) release_(*item);
    idle_.push_back(item);
  }
  void Clear() { idle_.clear(); }

 private:
  Action get_, release_;
  bool enableNew_;
  int all_ = 0;
  std::vector<std::shared_ptr<T>> idle_;
};

struct ListExstensions {
  template <class T>
  static std::vector<T> Shuffle(std::vector<T> list) {
    for (int left = int(list.size()); left > 1; --left) std::swap(list[left - 1], list[RandomBelow(left)]);
    return list;
  }
  // Of a list that is not empty.
  template <class T>
  static T GetRandomElement(const std::vector<T>& list) {
    return list.at(RandomBelow(int(list.size())));
  }
  // Fewer when the list has no more.
  template <class T>
  static std::vector<T> GetRandomElements(const std::vector<T>& list, int elementsCount) {
    std::vector<T> some = Shuffle(list);
    some.resize(std::min(some.size(), size_t(std::max(0, elementsCount))));
    return some;
  }
};

}  // namespace game
