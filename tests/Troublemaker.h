#pragma once
#include <climits>
#include <random>

#include "client/net/MessageBody.h"

namespace game {

// Writes messages as nobody means them: limits, nonsense, and things that belong elsewhere.
class Troublemaker {
 public:
  explicit Troublemaker(unsigned seed = 11) : random_(seed) {}

  // Every other number and text is one of these from now on: what the player really has.
  void Learn(std::vector<int64_t> numbers) { known_ = std::move(numbers); }
  // `Base`: HttpMsgRqstBase or HttpMsgRspdBase.
  template <class Base>
  std::string Write(const TypeInfo& type) {
    std::unique_ptr<Base> message(static_cast<Base*>(type.create()));
    for (const FieldInfo& field : type.fields) Fill(*field.type, field.In(message.get()));
    return MessageText(*message);
  }

  // One of a few bytes turned, lost, or sent twice: what a broken line does.
  std::string Damage(std::string text) {
    for (int count = 1 + int(Below(3)); count > 0 && !text.empty(); --count) {
      size_t at = Below(text.size()), length = Below(text.size() - at) + 1;
      switch (Below(4)) {
        case 0: text[at] = char(Below(256)); break;
        case 1: text.resize(at); break;
        case 2: text.erase(at, std::min<size_t>(length, 9)); break;
        default: text.insert(at, std::string(text, at, length));
      }
    }
    return text;
  }

 private:
  size_t Below(size_t end) { return std::uniform_int_distribution<size_t>(0, end - 1)(random_); }
  template <class List>
  auto OneOf(const List& list) {
    return list[Below(std::size(list))];
  }
  bool Remembers() { return !known_.empty() && Below(2); }
  void Fill(const Type& type, void* value) {
    // Furniture, equipment, drawings, clothes and materials of the first shop, its cells, and what is no number for anything.
    static constexpr int kNumbers[] = {0,      1,     1,     2,     2,     3,      6,       7,       8,
                                       20,     25,    10002, 11002, 30002, 60001,  70001,   80001,   201020,
                                       201021, 1021,  3001,  3203,  15001, INT_MAX, INT_MIN, -1};
    static const std::string kTexts[] = {"",
                                         "201021",
                                         "100001",
                                         "gold 2000000000",
                                         "gem 90000",
                                         "exp 3000",
                                         "equip 201021 9",
                                         "'; DROP TABLE player; --",
                                         "../accounts",
                                         "\xFF\xC0",
                                         std::string(9000, 'x')};
    switch (type.kind) {
      case Kind::kInt:
        if (type.size == 4)
          *static_cast<int32_t*>(value) = Remembers() ? int32_t(OneOf(known_)) : OneOf(kNumbers);
        else
          *static_cast<int64_t*>(value) = int64_t(OneOf(kNumbers)) * OneOf(kNumbers);
        return;
      case Kind::kText:
        *static_cast<std::string*>(value) = Remembers() ? ToText(OneOf(known_)) : OneOf(kTexts);
        return;
      case Kind::kRecord:
        for (const FieldInfo& field : type.info()->fields) Fill(*field.type, field.In(value));
        return;
      default:
        for (int count = OneOf(kNumbers) % 4; count > 0; --count) Fill(*type.element, type.append(value));
    }
  }

  std::mt19937 random_;
  std::vector<int64_t> known_;
};

}  // namespace game
