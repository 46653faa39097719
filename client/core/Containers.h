#pragma once
#include <cstring>
#include <list>
#include <mutex>
#include <shared_mutex>

#include "client/config/Pick.h"
#include "engine/script/Script.h"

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

// Objects that are used again and again.
template <class T>
class ScalableObjectPool {
 public:
  using Action = std::function<void(T&)>;

  // The actions run on an object when it is handed out and when it comes back.
  explicit ScalableObjectPool(Action actionGet = {}, Action actionRelease = {}, int capacity = 0,
                              bool enableNew = true)
      : get_(std::move(actionGet)), release_(std::move(actionRelease)), enableNew_(enableNew) {
    idle_.reserve(capacity);
  }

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

// Sorts by an order that a script may have put in place of the game's: one that contradicts itself does no harm. Equals
// keep their places.
template <class T, class Order>
void SortByAny(std::vector<T>& values, const Order& isBefore) {
  std::list<T> sorted(values.begin(), values.end());
  sorted.sort(isBefore);
  values.assign(sorted.begin(), sorted.end());
}

// ---- For scripts

// Gives out first what `Before` puts first; in no order among equals.
template <class T, class Before>
class PriorityQueue {
 public:
  static constexpr int MAX_CAPACITY = 32768;

  explicit PriorityQueue(int Capacity = 8) {
    if (Capacity > MAX_CAPACITY) throw std::length_error("capacity exceed 32768 !");
    heap_.reserve(Capacity);
  }

  int Count() const { return int(heap_.size()); }
  void enqueue(const T& item) {
    heap_.push_back(item);
    std::push_heap(heap_.begin(), heap_.end(), After);
  }
  T dequeue() {
    T item = peek();
    std::pop_heap(heap_.begin(), heap_.end(), After);
    heap_.pop_back();
    return item;
  }
  T peek() const {
    if (heap_.empty()) throw std::logic_error("PriorityQueue is empty!!!");
    return heap_.front();
  }
  void clear() { heap_.clear(); }

 private:
  static bool After(const T& a, const T& b) { return Before()(b, a); }

  std::vector<T> heap_;
};

// Numbers by their size, texts by their letters.
struct NOT_REFLECTED SmallerValue {
  bool operator()(const ScriptValue& a, const ScriptValue& b) const {
    auto x = a.As<double>(), y = b.As<double>();
    return x && y ? *x < *y : a.As<std::string>() < b.As<std::string>();
  }
};
struct NOT_REFLECTED GreaterValue {
  bool operator()(const ScriptValue& a, const ScriptValue& b) const { return SmallerValue()(b, a); }
};

class MinPriorityQueue : public PriorityQueue<ScriptValue, SmallerValue> {};
class MaxPriorityQueue : public PriorityQueue<ScriptValue, GreaterValue> {};
class MinPriorityQueueInt : public PriorityQueue<int, std::less<int>> {};
class MaxPriorityQueueInt : public PriorityQueue<int, std::greater<int>> {};

// Keeps the values that are asked for most. Of equals the one goes that has waited longest. Keys are texts or numbers.
class LFUCache {
 public:
  int capacity = 0;
  std::function<void(const ScriptValue&)> onRemoveLastHandler;

  int size() const { return int(cache_.size()); }
  // Nil when there is none.
  ScriptValue Get(const ScriptValue& key) {
    auto found = cache_.find(NameOf(key));
    if (found == cache_.end()) return {};
    Use(found->second);
    return found->second->value;
  }
  void Put(const ScriptValue& key, const ScriptValue& value) {
    if (capacity <= 0) return;
    if (auto found = cache_.find(NameOf(key)); found != cache_.end()) {
      found->second->value = value;
      return Use(found->second);
    }
    if (size() >= capacity) {
      ScriptValue last = entries_.front().key;
      cache_.erase(NameOf(last));
      entries_.pop_front();
      if (onRemoveLastHandler) onRemoveLastHandler(last);
    }
    entries_.push_front({key, value});
    cache_[NameOf(key)] = entries_.begin();
    Use(entries_.begin());
  }

 private:
  struct Entry {
    ScriptValue key, value;
    int uses = 0;
  };
  using Name = std::pair<std::optional<double>, std::string>;
  static Name NameOf(const ScriptValue& key) {
    Name name{key.As<double>(), key.As<std::string>().value_or("")};
    if (!name.first && !key.As<std::string>()) throw std::invalid_argument("keys are texts or numbers");
    return name;
  }
  using Place = std::list<Entry>::iterator;

  // Behind all that were used as often.
  void Use(Place entry) {
    ++entry->uses;
    auto next = std::find_if(std::next(entry), entries_.end(),
                             [&](const Entry& other) { return other.uses > entry->uses; });
    entries_.splice(next, entries_, entry);
  }

  std::list<Entry> entries_;  // the least used first
  std::map<Name, Place> cache_;
};

// 512 KB that threads share. What finds no room at the end begins anew.
class ConcurrentBuffer {
 public:
  static constexpr int BUFFER_SIZE = 524288;

  // Letters of a text, from one on; gives how many bytes were written, 0 when they find no room at all.
  int write(const std::string& s, int startIdx, int len) {
    std::u32string letters = FromUtf8(s);
    if (startIdx < 0 || len < 0 || size_t(startIdx) + size_t(len) > letters.size()) return 0;
    std::string bytes = ToUtf8(letters.substr(startIdx, len));
    std::unique_lock lock(lock_);
    if (bytes.size() > size_t(BUFFER_SIZE)) return 0;
    if (cursor_ + bytes.size() >= size_t(BUFFER_SIZE)) cursor_ = 0;
    std::memcpy(buffer_.data() + cursor_, bytes.data(), bytes.size());
    cursor_ += bytes.size();
    return int(bytes.size());
  }
  // Bytes go to the same place again and again.
  void write(const std::vector<uint8_t>& bytes, int startIdx, int len) {
    if (startIdx < 0 || len < 0 || len > BUFFER_SIZE || size_t(startIdx) + size_t(len) > bytes.size())
      throw std::out_of_range("[ConcurrentBuffer] write exceed");
    std::unique_lock lock(lock_);
    if (cursor_ + size_t(len) >= size_t(BUFFER_SIZE)) cursor_ = 0;
    std::memcpy(buffer_.data() + cursor_, bytes.data() + startIdx, size_t(len));
  }
  // What lies behind the place where the next text will be written.
  std::vector<uint8_t> read(int len) const {
    std::shared_lock lock(lock_);
    if (len < 0 || cursor_ + size_t(len) > size_t(BUFFER_SIZE))
      throw std::out_of_range(Concat("[ConcurrentBuffer] read exceed : ", int64_t(cursor_) + len));
    return {buffer_.begin() + long(cursor_), buffer_.begin() + long(cursor_) + len};
  }

 private:
  mutable std::shared_mutex lock_;
  std::vector<uint8_t> buffer_ = std::vector<uint8_t>(BUFFER_SIZE);
  size_t cursor_ = 0;
};

}  // namespace game
