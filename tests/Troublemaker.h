#pragma once
#include <climits>
#include <cstring>
#include <random>

#include "client/net/MessageBody.h"
#include "engine/reflect/Json.h"

namespace game {

// Writes messages as nobody means them: limits, nonsense, and things that belong elsewhere.
class Troublemaker {
 public:
  explicit Troublemaker(unsigned seed = 11) : random_(seed) {}

  // Every other number and text is one of these from now on: what the player really has.
  void Learn(std::vector<int64_t> numbers) { known_ = std::move(numbers); }
  // Most messages ask for what stood in such answers, as it is called there.
  void Hear(const HttpMsgRspdBase& answer) { Hear(*FindType(typeid(answer)), &answer, {}); }
  // Numbers and texts by the names of their fields.
  using Facts = std::map<std::string, std::string>;
  // Some messages of that class say this.
  void Learn(const std::string& type, const Facts& facts) {
    auto& all = good_[type];
    if (all.size() == kMostOfAKind) all.erase(all.begin() + ptrdiff_t(Below(all.size())));
    all.push_back(std::make_shared<const Facts>(facts));
  }
  // The last one was a success: there will be others like it.
  void Praise() {
    Facts facts;
    Note(*written_, message_.get(), facts);
    Learn(written_->name, facts);
  }
  // `Base`: HttpMsgRqstBase or HttpMsgRspdBase.
  template <class Base>
  std::string Write(const TypeInfo& type) {
    std::shared_ptr<Base> message(static_cast<Base*>(type.create()));
    message_ = message;
    Begin(type);
    for (const FieldInfo& field : type.fields) Fill(field, message.get());
    return MessageText(*message);
  }

  // One of a few bytes turned, lost, or sent twice: what a broken line does.
  std::string Damage(std::string text) {
    for (int count = 1 + int(Below(3)); count > 0 && !text.empty(); --count) {
      size_t at = Below(text.size()), length = Below(text.size() - at) + 1;
      switch (Below(4)) {
        case 0:
          text[at] = char(Below(256));
          break;
        case 1:
          text.resize(at);
          break;
        case 2:
          text.erase(at, std::min<size_t>(length, 9));
          break;
        default:
          text.insert(at, std::string(text, at, length));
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
  void Begin(const TypeInfo& type) {
    written_ = &type;
    isSensible_ = !heard_.empty() && Below(3);
    subjects_.clear();
    if (auto good = good_.find(type.name); good != good_.end() && Below(2)) subjects_ = {OneOf(good->second)};
  }
  bool Remembers() { return !known_.empty() && Below(2); }

  static constexpr size_t kMostOfAKind = 60;

  // Of lists the first entry.
  static void Note(const std::string& name, const Type& type, void* value, Facts& facts) {
    if (type.kind == Kind::kText)
      facts[name] = *static_cast<const std::string*>(value);
    else if (type.kind == Kind::kInt)
      facts[name] = ToJsonText(type, value);
    else if (type.kind == Kind::kRecord)
      Note(*type.info(), value, facts);
    else if (type.kind == Kind::kList && type.count(value))
      Note(name, *type.element, type.at(value, 0), facts);
  }
  static void Note(const TypeInfo& type, void* record, Facts& facts) {
    for (const FieldInfo& field : type.fields) Note(field.name, *field.type, field.In(record), facts);
  }

  // What stands in a record and in those around it, and then what each record in it says.
  void Hear(const TypeInfo& type, const void* record, Facts facts) {
    constexpr size_t kMostOfAList = 5;
    for (const FieldInfo& field : type.fields)
      if (field.type->kind == Kind::kText || field.type->kind == Kind::kInt)
        Note(field.name, *field.type, const_cast<void*>(field.In(record)), facts);
    auto held = std::make_shared<const Facts>(facts);
    for (const FieldInfo& field : type.fields) {
      const Type& inner = *field.type;
      auto* value = const_cast<void*>(field.In(record));
      if (inner.kind == Kind::kInt || inner.kind == Kind::kText) {
        auto& all = heard_[field.name];
        if (all.size() == kMostOfAKind) all.erase(all.begin());
        all.push_back(held);
      } else if (inner.kind == Kind::kRecord) {
        Hear(*inner.info(), value, facts);
      } else if (inner.kind == Kind::kList && inner.element->kind == Kind::kRecord && inner.count(value)) {
        for (size_t i = 0; i < kMostOfAList; ++i)
          Hear(*inner.element->info(), inner.at(value, Below(inner.count(value))), facts);
      }
    }
  }

  // What requests call otherwise than answers, or write in a way of their own.
  struct Asked {
    const char *name, *heard, *text;
  };
  static constexpr Asked kAsked[] = {{"costMoney", "goldPrice", "?"},
                                     {"unitPrice", "goldPrice", "?"},
                                     {"dealLocation", "boothFileId", "?"},
                                     {"offShelf", "boothFileId", "?"},
                                     {"targetId", "userId", "?"},
                                     {"heroId", "heroUid", "?"},
                                     {"exploreSlotId", "slotId", "?"},
                                     {"taskId", "taskUid", "?"},
                                     {"achievementId", "id", "?"},
                                     {"sevenDayTaskId", "id", "?"},
                                     {"sevenDayListId", "taskListId", "?"},
                                     {"heroInfoUIds", "heroUid", "?,0,0,0,0"},
                                     {"purchase", "gameOrderId", "{\"OriginalJson\":\"test:?\"}"}};

  // From the record that the message is about already, if it says that too. Empty when nobody has said it.
  std::string Recall(const std::string& name) {
    for (auto& facts : subjects_)
      if (auto said = facts->find(name); said != facts->end()) return said->second;
    std::vector<Asked> ways{{name.c_str(), name.c_str(), "?"}};
    std::ranges::copy_if(kAsked, std::back_inserter(ways),
                         [&](const Asked& one) { return one.name == name; });
    std::erase_if(ways, [&](const Asked& one) { return !heard_.contains(one.heard); });
    if (ways.empty()) return "";
    auto [_, heard, text] = OneOf(ways);
    auto subject = std::ranges::find_if(subjects_, [&](auto& facts) { return facts->contains(heard); });
    if (subject == subjects_.end()) {
      auto& all = heard_.at(heard);
      subject = subjects_.insert(subjects_.begin(), Below(3) ? OneOf(all) : all.back());
    }
    return Replace(text, "?", (*subject)->at(heard));
  }

  void Fill(const FieldInfo& field, void* record) {
    const Type& type = *field.type;
    void* value = field.In(record);
    if (!isSensible_ || type.kind == Kind::kRecord || !Below(9)) return Fill(type, value);
    std::string heard = Recall(field.name);
    int64_t number = ToNumber<int64_t>(heard.substr(0, heard.find(','))).value_or(int64_t(Below(2)));
    if (type.kind == Kind::kText)
      *static_cast<std::string*>(value) = heard;
    else if (type.kind == Kind::kInt)
      memcpy(value, &number, type.size);
    else if (type.element->kind == Kind::kRecord)
      Fill(*type.element, type.append(value));
    else if (!heard.empty())
      memcpy(type.append(value), &number, type.element->size);
  }
  void Fill(const Type& type, void* value) {
    // Furniture, equipment, drawings, clothes and materials of the first shop, its cells, and what is no number for anything.
    static constexpr int kNumbers[] = {0,      1,    1,     2,     2,     3,       6,       7,     8,
                                       20,     25,   10002, 11002, 30002, 60001,   70001,   80001, 201020,
                                       201021, 1021, 3001,  3203,  15001, INT_MAX, INT_MIN, -1};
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
        for (const FieldInfo& field : type.info()->fields) Fill(field, value);
        return;
      default:
        for (int count = OneOf(kNumbers) % 4; count > 0; --count) Fill(*type.element, type.append(value));
    }
  }

  std::mt19937 random_;
  std::vector<int64_t> known_;
  std::map<std::string, std::vector<std::shared_ptr<const Facts>>> heard_;  // by what they say
  std::map<std::string, std::vector<std::shared_ptr<const Facts>>> good_;   // by the class of the message
  std::vector<std::shared_ptr<const Facts>> subjects_;  // of the message that is being written
  bool isSensible_ = false;
  const TypeInfo* written_ = nullptr;
  std::shared_ptr<void> message_;
};

}  // namespace game
