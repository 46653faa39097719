/*
 * Turns messages and records into JSON and back, guided by the descriptions of their classes
 * instead of code for each message. Writer goes through the described fields and gives each a
 * short key by its place, or its name in the readable form; Reader first notes where each key
 * stands in a parsed JsonText and then fills the fields in their order. Both sides thus depend on
 * equal field order. Requests begin with a sequence number and a command, responses with
 * errorCode, timestamp and message, and RecordText does the same work for single records held by
 * scripts.
 */
#include "client/messages/Message.h"

#include "client/messages/JsonText.h"
#include "engine/base/Log.h"

namespace game {
namespace {

// The place in this table is the key's number on both sides. PlaceOf computes the reverse without
// the table, so the two have to change together.
constexpr std::string_view kKeys[] = {"b", "c",  "d",  "e",  "f",  "g",  "h",  "i",  "j",  "k",  "l",  "m",
                                      "n", "o",  "p",  "q",  "r",  "s",  "t",  "u",  "v",  "w",  "x",  "y",
                                      "z", "a1", "a2", "a3", "a4", "a5", "a6", "a7", "a8", "a9", "aa", "ab"};
constexpr size_t kKeyCount = std::size(kKeys);
// Where the own fields begin.
constexpr size_t kRecordKeys = 0, kRequestKeys = 1, kHeadKeys = 1, kResponseKeys = 4;

// "c" gives 1, "a3" gives 27 and "ab" gives 35. Anything else, such as "_0", gives 36, a spare
// slot that belongs to no field.
size_t PlaceOf(std::string_view key) {
  if (key.size() == 1 && key[0] >= 'b' && key[0] <= 'z') return key[0] - 'b';
  if (key.size() != 2 || key[0] != 'a') return kKeyCount;
  if (key[1] >= '1' && key[1] <= '9') return 25 + key[1] - '1';
  return key[1] == 'a' ? 34 : key[1] == 'b' ? 35 : kKeyCount;
}

template <class Message>
const TypeInfo& ClassOf(const Message& message) {
  // typeid looks at the object itself and not at the type of the reference, so the methods of the
  // base classes find the fields of the actual message.
  const TypeInfo* type = FindType(typeid(message));
  if (!type) throw std::logic_error(Concat("no header describes the message ", typeid(message).name()));
  return *type;
}
int CommandOf(const TypeInfo& type) {
  const ConstantInfo* command = type.FindConstant("wCmd");
  return command ? int(command->number) : 0;
}

int64_t ReadInt(const Type& type, const void* value) {
  return type.size == 4 ? *static_cast<const int32_t*>(value) : *static_cast<const int64_t*>(value);
}
const std::string& ReadText(const void* value) { return *static_cast<const std::string*>(value); }

bool IsEmpty(const Type& type, const void* value) {
  switch (type.kind) {
    case Kind::kInt:
      return ReadInt(type, value) == 0;
    case Kind::kText:
      return ReadText(value).empty();
    case Kind::kList:
      return type.count(value) == 0;
    default:
      // A record is empty when each of its fields is, down through the records inside it.
      return std::ranges::all_of(
          type.info()->fields, [&](const FieldInfo& field) { return IsEmpty(*field.type, field.In(value)); });
  }
}

enum class Form { kRequest, kResponse, kReadable };

// Writes an object member by member.
class Writer {
 public:
  explicit Writer(Form form) : form_(form) {}

  void Int(std::string_view name, int64_t number) {
    Name(name);
    Int(number);
  }
  void Fields(std::span<const FieldInfo> fields, const void* object, size_t firstKey) {
    for (const FieldInfo& field : fields) {
      const void* value = field.In(object);
      // The key is used up even if the field is then left out; otherwise the fields after it would
      // slip to wrong keys.
      std::string_view key = kKeys[firstKey++];
      if (IsLeftOut(*field.type, value)) continue;
      field_ = field.name;
      Name(form_ == Form::kReadable ? field.name : key);
      // The readable form shows only the length of a secret, so a token of 32 letters appears as
      // "32 characters". The mark belongs on texts alone, as the value is read as one. The other
      // forms write the secret itself.
      if (form_ == Form::kReadable && field.marks & kSecret)
        AppendJsonText(json_, Concat(ReadText(value).size(), " characters"));
      else
        Value(*field.type, value);
    }
  }
  std::string Finish() { return std::move(json_) + "}"; }

 private:
  // Lists and records always travel, but for the fields of a response.
  bool IsLeftOut(const Type& type, const void* value) const {
    if (form_ == Form::kReadable) return false;
    bool isPlain = type.kind == Kind::kInt || type.kind == Kind::kText;
    // A 0 or an empty text is left out everywhere. An empty list is written as [] in a request and
    // inside records, but is missing when it is a field of the response itself, where depth_ is 0.
    return (isPlain || (form_ == Form::kResponse && depth_ == 0)) && IsEmpty(type, value);
  }
  void Name(std::string_view name) {
    if (json_.back() != '{') json_.push_back(',');
    json_.append("\"").append(name).append("\":");
  }
  void Int(int64_t number) {
    // Room enough: the longest 64-bit number has 20 characters with its sign.
    char digits[24];
    json_.append(digits, std::to_chars(digits, std::end(digits), number).ptr);
  }
  void Value(const Type& type, const void* value) {
    switch (type.kind) {
      case Kind::kInt:
        return Int(ReadInt(type, value));
      case Kind::kText:
        return AppendJsonText(json_, ReadText(value));
      case Kind::kRecord:
        return Record(*type.info(), value);
      case Kind::kList:
        return List(type, const_cast<void*>(value));
      default:
        throw std::logic_error(
            Concat("fields like ", field_, " cannot travel: numbers, texts, records and lists do"));
    }
  }
  void Record(const TypeInfo& type, const void* record) {
    json_.push_back('{');
    // Each record on the wire starts with this member, as in {"_":0,"b":5}. Reader has no field
    // for it and passes over it.
    if (form_ != Form::kReadable) Int("_", 0);
    ++depth_;
    Fields(type.fields, record, kRecordKeys);
    --depth_;
    json_.push_back('}');
  }
  void List(const Type& type, void* list) {
    json_.push_back('[');
    for (size_t i = 0, count = type.count(list); i < count; ++i) {
      if (i > 0) json_.push_back(',');
      // Elements are written even when they are 0 or empty, so positions in the list hold.
      Value(*type.element, type.at(list, i));
    }
    json_.push_back(']');
  }

  Form form_;
  std::string json_ = "{";
  int depth_ = 0;
  std::string_view field_;  // that is being written
};

// Of answers: the next number, the sum with a few thousands and the difference of any two are numbers too. Moments of time
// need most of the room above.
void LeaveRoom(int32_t& number) { number = std::clamp(number, -40'000'000, 2'100'000'000); }
void LeaveRoom(int64_t& number) {
  // With half the range on either side, the difference between the largest and the smallest still
  // fits.
  constexpr int64_t kMost = std::numeric_limits<int64_t>::max() / 2;
  number = std::clamp(number, -kMost, kMost);
}

// Reads the members of an object that stands somewhere in the text.
class Reader {
 public:
  Reader(const JsonText& json, uint32_t place, bool isAnswer) : json_(json), isAnswer_(isAnswer) {
    const JsonText::Value& group = json_.At(place);
    isObject_ = group.kind == JsonText::Kind::kObject;
    // Hops from name to name over the nested values. Of equal keys the last one counts, and
    // unknown keys share the spare slot. Place 0 is the whole text and never the value of a key,
    // so 0 can stand for a missing one.
    for (uint32_t name = place + 1; isObject_ && name < group.next; name = json_.At(name + 1).next)
      values_[PlaceOf(json_.Raw(json_.At(name)))] = name + 1;
  }

  // In the order of the fields, whatever that in the text. Marks the keys that it has read.
  bool Fields(std::span<const FieldInfo> fields, void* object, size_t firstKey, uint64_t* held = nullptr) {
    for (const FieldInfo& field : fields) {
      size_t key = firstKey++;
      // A missing key leaves the field as it was, which is its default in a fresh object.
      if (!values_[key]) continue;
      // The first unreadable value ends the reading; fields filled before it keep their new
      // values.
      if (!Value(*field.type, field.In(object), values_[key])) return false;
      if (held) *held |= uint64_t(1) << key;
    }
    return isObject_;
  }

 private:
  bool Value(const Type& type, void* to, uint32_t place) {
    const JsonText::Value& value = json_.At(place);
    switch (type.kind) {
      case Kind::kInt:
        return type.size == 4 ? Number(value, *static_cast<int32_t*>(to))
                              : Number(value, *static_cast<int64_t*>(to));
      case Kind::kText:
        return json_.ReadText(value, *static_cast<std::string*>(to));
      case Kind::kRecord:
        return Record(type, to, place);
      case Kind::kList:
        return List(type, to, place);
      default:
        return false;
    }
  }
  template <class T>
  bool Number(const JsonText::Value& value, T& to) const {
    if (!json_.ReadNumber(value, to)) return false;
    // An answer's 2147483647 becomes 2100000000 here, while numbers of requests are kept as sent.
    if (isAnswer_) LeaveRoom(to);
    return true;
  }
  // Keeps what can be read of a record and goes on after it.
  bool Record(const Type& type, void* record, uint32_t place) {
    // The result is dropped on purpose, so one bad record does not fail the whole message. Its
    // fields before the bad value are filled, those after it keep their defaults.
    Reader(json_, place, isAnswer_).Fields(type.info()->fields, record, kRecordKeys);
    return true;
  }
  bool List(const Type& type, void* list, uint32_t place) {
    const JsonText::Value& group = json_.At(place);
    // An empty object stands for an empty list.
    if (group.kind != JsonText::Kind::kList)
      return group.kind == JsonText::Kind::kObject && group.next == place + 1;
    // Elements go behind those already in the list, which is not cleared first.
    for (uint32_t at = place + 1; at < group.next; at = json_.At(at).next) {
      if (type.element->kind == Kind::kRecord) {
        // The element is appended before it is read, so even a bad one keeps its place in the
        // list.
        Record(*type.element, type.append(list), at);
        continue;
      }
      // Lists of plain values are read as 32-bit numbers, so their elements must have that type.
      int32_t number;
      if (!Number(json_.At(at), number)) return false;
      *static_cast<int32_t*>(type.append(list)) = number;
    }
    return true;
  }

  const JsonText& json_;
  const bool isAnswer_;
  bool isObject_;
  std::array<uint32_t, kKeyCount + 1> values_{};  // where the value of each key stands, 0 for none
};

// errorCode, timestamp and message.
std::span<const FieldInfo> ResponseHead() {
  // Relies on these three being the last fields of the base class, in this order; they take "c",
  // "d" and "e".
  static const std::span<const FieldInfo> head = InfoOf<HttpMsgRspdBase>()->fields.last(3);
  return head;
}

// The record that a script holds.
std::pair<const TypeInfo*, void*> RecordIn(const ScriptValue& value) {
  auto [info, record] = value.Described();
  if (!record) throw std::invalid_argument("wants a record");
  return {info, record};
}

std::string Written(const ScriptValue& value, Form form) {
  auto [info, record] = RecordIn(value);
  Writer writer(form);
  if (form != Form::kReadable) writer.Int("_", 0);
  writer.Fields(info->fields, record, kRecordKeys);
  return writer.Finish();
}

}  // namespace

std::string RecordText::Encode(const ScriptValue& record) { return Written(record, Form::kRequest); }
std::string RecordText::GetJsonData(const ScriptValue& record) { return Written(record, Form::kReadable); }

bool RecordText::Decode(const ScriptValue& value, const std::string& text) {
  auto [info, record] = RecordIn(value);
  JsonText json;
  // Starts at "b" like a record inside a message, and limits numbers as in answers. On false some
  // fields may already be changed.
  return json.Parse(text) && Reader(json, 0, true).Fields(info->fields, record, kRecordKeys);
}

bool MsgHead::IncKeyMsgSeq() {
  // A received message keeps the number it came with. Otherwise the counter is raised first, so
  // after 7 the message gets 8.
  if (isReceiving) return false;
  _keyMsgSeq = ++keyMsgSeqBase;
  return true;
}

int HttpMsgRqstBase::GetCMD() const { return CommandOf(ClassOf(*this)); }

std::string HttpMsgRqstBase::Encode() const {
  const TypeInfo& type = ClassOf(*this);
  Writer writer(Form::kRequest);
  // With number 5 and guideId 7, a Request_User_SetGuide becomes {"_0":5,"_1":10117,"c":7}. The
  // sequence number has to be set before this.
  writer.Int("_0", msgHead.GetKeyMsgSeq());
  writer.Int("_1", CommandOf(type));
  writer.Fields(type.fields, this, kRequestKeys);
  return writer.Finish();
}

std::string HttpMsgRqstBase::GetJsonParams() const {
  const TypeInfo& type = ClassOf(*this);
  Writer writer(Form::kReadable);
  writer.Int("msgSeq", msgHead.GetKeyMsgSeq());
  writer.Int("wCmd", CommandOf(type));
  writer.Fields(type.fields, this, kRequestKeys);
  return writer.Finish();
}

bool HttpMsgRqstBase::Decode(const JsonText& json) {
  // "_0" is no field key and so needs its own search. The command in "_1" is not compared, so the
  // caller must have chosen the right class.
  if (const JsonText::Value* number = json.Find("_0")) json.ReadNumber(*number, msgHead._keyMsgSeq);
  return Reader(json, 0, false).Fields(ClassOf(*this).fields, this, kRequestKeys);
}

int HttpMsgRspdBase::GetCMD() const { return CommandOf(ClassOf(*this)); }

bool HttpMsgRspdBase::Has(std::string_view field) const {
  size_t key = kHeadKeys;
  for (std::span<const FieldInfo> fields : {ResponseHead(), ClassOf(*this).fields})
    for (const FieldInfo& each : fields) {
      // Bits are numbered like the keys: 1 to 3 for the head, from 4 on for the message's own
      // fields. A bit is set once a value was read, so a 0 that was sent counts as present.
      if (each.name == field) return held_ >> key & 1;
      ++key;
    }
  LogError(ClassOf(*this).name, " has no field ", field);
  return false;
}

bool HttpMsgRspdBase::Decode(const JsonText& json) {
  Reader reader(json, 0, true);
  bool isRead = reader.Fields(ResponseHead(), this, kHeadKeys, &held_);
  // Copied before the message's own fields are read, so the error code is known even if those
  // fail.
  result = errorCode;
  serverTime = timestamp;
  return isRead && reader.Fields(ClassOf(*this).fields, this, kResponseKeys, &held_);
}

bool HttpMsgRspdBase::Decode(const std::string& text) {
  JsonText json;
  return json.Parse(text) && Decode(json);
}

std::string HttpMsgRspdBase::Encode() const {
  Writer writer(Form::kResponse);
  // Head fields at 0 are left out as well: with timestamp 100 and guideId 7, a
  // Response_User_SetGuide becomes {"d":100,"f":7}.
  writer.Fields(ResponseHead(), this, kHeadKeys);
  writer.Fields(ClassOf(*this).fields, this, kResponseKeys);
  return writer.Finish();
}

std::string HttpMsgRspdBase::GetJsonData() const {
  Writer writer(Form::kReadable);
  writer.Fields(ResponseHead(), this, kHeadKeys);
  writer.Fields(ClassOf(*this).fields, this, kResponseKeys);
  return writer.Finish();
}

std::string UniversalNetworkRequest::getParams() const {
  std::string all;
  // The texts are joined in order with nothing between them.
  for (const std::string& text : texts) all += text;
  return all;
}

}  // namespace game
