#pragma once
#include <climits>
#include <random>

#include "client/net/MessageBody.h"

namespace game {

// Writes messages as nobody means them: limits, nonsense, and things that belong elsewhere.
class Troublemaker {
 public:
  // `Base`: HttpMsgRqstBase or HttpMsgRspdBase.
  template <class Base>
  std::string Write(const TypeInfo& type) {
    std::unique_ptr<Base> message(static_cast<Base*>(type.create()));
    for (const FieldInfo& field : type.fields) Fill(*field.type, field.In(message.get()));
    return MessageText(*message);
  }

 private:
  template <class List>
  auto OneOf(const List& list) {
    return list[std::uniform_int_distribution<size_t>(0, std::size(list) - 1)(random_)];
  }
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
          *static_cast<int32_t*>(value) = OneOf(kNumbers);
        else
          *static_cast<int64_t*>(value) = int64_t(OneOf(kNumbers)) * OneOf(kNumbers);
        return;
      case Kind::kText:
        *static_cast<std::string*>(value) = OneOf(kTexts);
        return;
      case Kind::kRecord:
        for (const FieldInfo& field : type.info()->fields) Fill(*field.type, field.In(value));
        return;
      default:
        for (int count = OneOf(kNumbers) % 4; count > 0; --count) Fill(*type.element, type.append(value));
    }
  }

  std::mt19937 random_{11};
};

}  // namespace game
