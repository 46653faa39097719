/*
 * Reads and writes values as JSON through their type descriptions. Reader follows the type, fills
 * a value that already exists and reports what does not fit. The members of a JSON object go
 * through SetByName, which finds a field or setter and starts a new Reader for it, with the name
 * put before its problems. Writer follows the value and appends to a text. Between JSON and
 * memory, integers and enumerations of different sizes travel as int64_t.
 */
#include "engine/reflect/Json.h"

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"

namespace engine {

using Json = nlohmann::ordered_json;

namespace {

int64_t ReadInt(const Type& type, const void* value) {
  switch (type.size) {
    case 1:
      return type.isSigned ? *static_cast<const int8_t*>(value) : *static_cast<const uint8_t*>(value);
    case 2:
      return type.isSigned ? *static_cast<const int16_t*>(value) : *static_cast<const uint16_t*>(value);
    case 4:
      // Without a word about it the two would meet as uint32_t, and -1 become 4294967295.
      return type.isSigned ? int64_t(*static_cast<const int32_t*>(value))
                           : *static_cast<const uint32_t*>(value);
    default:
      return *static_cast<const int64_t*>(value);
  }
}

// Takes the first bytes of the number, which are its low ones on a little-endian machine. Nothing
// is checked here; numbers from JSON pass FitsInt first.
void WriteInt(const Type& type, void* value, int64_t number) { std::memcpy(value, &number, type.size); }

// One signed byte takes -128 to 127, an unsigned one 0 to 255. Eight bytes leave early, because
// the shifts below would overflow.
bool FitsInt(const Type& type, int64_t number) {
  if (type.size == 8) return true;
  int bits = int(type.size) * 8;
  return type.isSigned ? number >= -(1LL << (bits - 1)) && number < 1LL << (bits - 1)
                       : number >= 0 && number < 1LL << bits;
}

// Names in JSON are texts, so a number as key is written in digits; ReadMap turns it back.
std::string KeyText(const Type& type, const void* key) {
  return type.kind == Kind::kText ? *static_cast<const std::string*>(key) : ToText(ReadInt(type, key));
}

// Besides the exact name, one without its leading "k" is accepted in any case of letters:
// "localnetwork" fits kLocalNetwork.
bool EnumeratorFits(std::string_view name, std::string_view wanted) {
  if (name == wanted) return true;
  return name.size() > 1 && name[0] == 'k' && Lower(name.substr(1)) == Lower(wanted);
}

// All fields of a class, those of its bases first, each with its object moved to the right place.
template <class Visit>
void EachField(const TypeInfo* info, void* object, const Visit& visit) {
  if (!info) return;
  if (info->base) EachField(info->base(), static_cast<char*>(object) + info->baseOffset, visit);
  for (const FieldInfo& field : info->fields) visit(field, field.In(object));
}

class Reader {
 public:
  explicit Reader(const JsonProblems& problems) : problems_(problems) {}

  // The kind of the target decides, not that of the JSON. A simple value that does not fit is
  // reported and stays as it was.
  void Read(const Json& json, const Type& type, void* value) {
    switch (type.kind) {
      case Kind::kBool:
        if (!json.is_boolean()) return Report("true or false", json);
        *static_cast<bool*>(value) = json;
        return;
      case Kind::kInt:
        // 3.0 is refused, because the parser holds it as a floating-point number.
        if (!json.is_number_integer() || !FitsInt(type, json)) return Report("a whole number", json);
        return WriteInt(type, value, json);
      case Kind::kFloat:
        if (!json.is_number()) return Report("a number", json);
        if (type.size == 4) *static_cast<float*>(value) = json;
        if (type.size == 8) *static_cast<double*>(value) = json;
        return;
      case Kind::kText:
        if (!json.is_string()) return Report("a text", json);
        *static_cast<std::string*>(value) = json.get<std::string>();
        return;
      case Kind::kEnum:
        return ReadEnum(json, type, value);
      case Kind::kRecord:
        return ReadRecord(json, type, value);
      case Kind::kList:
        return ReadList(json, type, value);
      case Kind::kMap:
        return ReadMap(json, type, value);
      case Kind::kOptional:
        // null leaves it empty. Otherwise the item is appended first and then filled, so it is
        // there even when its value does not fit.
        type.clear(value);
        if (!json.is_null()) Read(json, *type.element, type.append(value));
        return;
      case Kind::kShared:
      case Kind::kRef:
        // A name goes to the caller's `find`, whose result tells whether that settled it. A
        // kShared can also be made on the spot from a JSON object, a kRef cannot.
        if (json.is_string() && problems_.find && problems_.find(type, value, json)) return;
        if (type.kind == Kind::kShared && json.is_object() && type.makeNew && type.info())
          return ReadRecord(json, *type.info()->type, type.makeNew(value));
        return Report("the name of something that exists", json);
      default:
        return Report("nothing", json);
    }
  }

 private:
  void Report(std::string_view wanted, const Json& json) {
    // Lists and objects are named by type alone, and anything else is cut to 60 bytes, to keep
    // messages short.
    std::string has = json.is_structured() ? json.type_name() : json.dump().substr(0, 60);
    if (problems_.report) problems_.report(Concat("wants ", wanted, ", has ", has));
  }

  // A number needs to fit the size only, even if no constant has it; Writer puts enumerations out
  // that way. A text takes the first constant that fits.
  void ReadEnum(const Json& json, const Type& type, void* value) {
    if (json.is_number_integer() && FitsInt(type, json)) return WriteInt(type, value, json);
    if (json.is_string() && type.info())
      for (const ConstantInfo& constant : type.info()->constants)
        if (EnumeratorFits(constant.name, json.get_ref<const std::string&>()))
          return WriteInt(type, value, constant.number);
    Report(type.info() ? Concat("one of ", type.info()->name) : "a number", json);
  }

  void ReadRecord(const Json& json, const Type& type, void* value) {
    // Just the text form is special to Color; arrays and objects are read as for other records.
    if (json.is_string() && *type.id == typeid(Color)) {
      auto color = ColorFromText(json.get_ref<const std::string&>());
      if (!color) return Report("a colour", json);
      *static_cast<Color*>(value) = *color;
      return;
    }
    const TypeInfo* info = type.info();
    if (!info) return Report("nothing", json);
    if (json.is_array()) {
      // Values go to the fields in order, those of the bases first. Two values for three fields
      // leave the third as it was; five set three and report "at most 3 values".
      size_t next = 0;
      EachField(info, value, [&](const FieldInfo& field, void* at) {
        if (next < json.size()) Read(json[next++], *field.type, at);
      });
      if (next < json.size()) Report(Concat("at most ", next, " values"), json);
      return;
    }
    if (!json.is_object()) return Report(info->name, json);
    // Fields that are not named keep their values, so JSON may give just what differs from the
    // defaults.
    for (auto& [name, item] : json.items()) SetByName(*info, value, name, item, problems_);
  }

  void ReadList(const Json& json, const Type& type, void* value) {
    if (!json.is_array() || !type.at) return Report("a list", json);
    // A list of fixed length has no append: it is overwritten from the front and keeps its items
    // beyond the end of the JSON.
    if (type.append) type.clear(value);
    for (size_t i = 0; i < json.size(); ++i) {
      void* item = type.append ? type.append(value) : i < type.count(value) ? type.at(value, i) : nullptr;
      if (!item) return Report("a shorter list", json);
      Read(json[i], *type.element, item);
    }
  }

  // The map is not emptied first: entries that the JSON does not name stay.
  void ReadMap(const Json& json, const Type& type, void* value) {
    if (!json.is_object() || !type.slot) return Report("names with values", json);
    for (auto& [name, item] : json.items()) {
      int64_t number = 0;
      // Points to the name itself or to `number`, so both have to live until the slot is found.
      // For a key of one signed byte, "300" is reported and skipped, and the other entries are
      // still read.
      const void* key = &name;
      if (type.key->kind != Kind::kText) {
        auto read = ToNumber<int64_t>(name);
        if (!read || !FitsInt(*type.key, *read)) {
          Report("a number as name", name);
          continue;
        }
        number = *read;
        key = &number;
      }
      Read(item, *type.element, type.slot(value, key));
    }
  }

  // Only a reference: the callbacks have to outlive the Reader, which FromJson makes for a single
  // call.
  const JsonProblems& problems_;
};

// Writes text at once: a tree of values would take several times as long.
class Writer {
 public:
  Writer(std::string& text_, int indent) : text(text_), indent_(indent) {}

  void Write(const Type& type, const void* value) {
    switch (type.kind) {
      case Kind::kBool:
        text.append(*static_cast<const bool*>(value) ? "true" : "false");
        return;
      case Kind::kInt:
      case Kind::kEnum:
        return WriteNumber(ReadInt(type, value));
      case Kind::kFloat:
        return type.size == 4 ? WriteFloat(*static_cast<const float*>(value))
                              : WriteFloat(*static_cast<const double*>(value));
      case Kind::kText:
        return WriteText(*static_cast<const std::string*>(value));
      case Kind::kRecord:
        Open('{');
        EachField(type.info(), const_cast<void*>(value), [&](const FieldInfo& field, void* at) {
          Kind kind = field.type->kind;
          // Left before Next, so that neither comma nor name remains. As items of a list, such
          // values appear as null.
          if (kind == Kind::kRef || kind == Kind::kPointer || kind == Kind::kFunction ||
              kind == Kind::kOpaque)
            return;
          Next();
          text.append(1, '"').append(field.name).append(indent_ < 0 ? "\":" : "\": ");
          Write(*field.type, at);
        });
        return Close('}');
      case Kind::kList:
        Open('[');
        for (size_t i = 0; type.at && i < type.count(value); ++i) {
          Next();
          Write(*type.element, type.at(const_cast<void*>(value), i));
        }
        return Close(']');
      case Kind::kMap:
        Open('{');
        type.walk(value, [&](const void* key, const void* item) {
          Next();
          WriteText(KeyText(*type.key, key));
          text.append(indent_ < 0 ? ":" : ": ");
          Write(*type.element, item);
        });
        return Close('}');
      case Kind::kOptional:
        if (type.count(value)) return Write(*type.element, type.at(const_cast<void*>(value), 0));
        break;
      case Kind::kShared:
        // Written in full at each holder: an object held twice appears twice.
        if (void* object = type.get(value); object && type.info()) return Write(*type.info()->type, object);
        break;
      default:
        break;
    }
    text.append("null");
  }

  std::string& text;

 private:
  // to_chars gives the shortest digits that read back as the same number, whatever the locale. The
  // longest double takes 24 characters, an int64_t 20.
  void WriteNumber(auto number) {
    char digits[32];
    text.append(digits, std::to_chars(digits, std::end(digits), number).ptr);
  }
  // JSON has no way to write infinity or NaN.
  void WriteFloat(auto number) { std::isfinite(number) ? WriteNumber(number) : void(text.append("null")); }

  void WriteText(std::string_view words) {
    // Where char is signed, bytes above 127 are negative and take the slower way below as well.
    auto isPlain = [](char c) { return c >= 32 && c != '"' && c != '\\'; };
    if (std::ranges::all_of(words, isPlain)) {
      text.append(1, '"').append(words).append(1, '"');
      return;
    }
    text.push_back('"');
    for (char c : ToUtf8(FromUtf8(words))) {
      if (c == '"' || c == '\\') text.push_back('\\');
      // Without the cast, bytes of UTF-8 above 127 could be taken for control characters. A line
      // break, 10, becomes a u escape ending in 000a.
      if (uint8_t(c) >= 32)
        text.push_back(c);
      else
        text.append({'\\', 'u', '0', '0', char('0' + (c >> 4)), "0123456789abcdef"[c & 15]});
    }
    text.push_back('"');
  }

  void Open(char bracket) {
    text.push_back(bracket);
    ++depth_;
    isFirst_ = true;
  }
  void Next() {
    if (!std::exchange(isFirst_, false)) text.push_back(',');
    Break();
  }
  void Close(char bracket) {
    --depth_;
    // Empty brackets stay together on one line. The flag ends as false because the brackets around
    // now hold at least this item, so the next one there gets its comma.
    if (!std::exchange(isFirst_, false)) Break();
    text.push_back(bracket);
  }
  void Break() {
    // A negative indent keeps everything on one line; 2 at depth 3 gives a line break and six
    // spaces.
    if (indent_ >= 0) text.append("\n").append(size_t(indent_ * depth_), ' ');
  }

  const int indent_;
  int depth_ = 0;
  bool isFirst_ = true;  // of what stands in the innermost brackets
};

}  // namespace

std::string ToJsonText(const Type& type, const void* value, int indent) {
  std::string text;
  WriteJson(text, type, value, indent);
  return text;
}

void WriteJson(std::string& text, const Type& type, const void* value, int indent) {
  Writer(text, indent).Write(type, value);
}

void FromJson(const Json& json, const Type& type, void* value, const JsonProblems& problems) {
  Reader(problems).Read(json, type, value);
}

// The operation of that name with one argument; `object` is moved to the class that has it.
static const MethodInfo* FindSetter(const TypeInfo* info, std::string_view name, void*& object) {
  for (; info; info = info->base ? info->base() : nullptr) {
    // The class itself comes before its bases, so its own setter wins. The argument has to be
    // constructible because SetByName builds one. `object` moves on after a class was searched in
    // vain, and thus fits the class of the method returned.
    for (const MethodInfo& method : info->methods)
      if (method.name == name && method.arguments.size() == 1 && method.arguments[0]->construct)
        return &method;
    object = static_cast<char*>(object) + info->baseOffset;
  }
  return nullptr;
}

void SetByName(const TypeInfo& info, void* object, const std::string& name, const Json& json,
               const JsonProblems& problems) {
  JsonProblems here = problems;
  // Each level puts its class and name in front and passes the problem outwards, so a nested one
  // reads "Outer.inner Inner.x wants a number, has true".
  here.report = [&](const std::string& problem) {
    if (problems.report) problems.report(Concat(info.name, ".", name, " ", problem));
  };
  void* holder = object;
  // A field that is not private comes before a setter; a private one can be reached here through
  // its setter only.
  if (const FieldInfo* field = info.FindField(name, &holder); field && !(field->marks & kPrivate))
    return FromJson(json, *field->type, field->In(holder), here);
  std::string setter = "Set" + name;
  // "speed" becomes "SetSpeed". The size check covers an empty name.
  if (setter.size() > 3 && setter[3] >= 'a' && setter[3] <= 'z') setter[3] = char(setter[3] - 32);
  // FindField was given the address of `holder` and may have moved it, so the search starts again
  // from the whole object.
  holder = object;
  const MethodInfo* method = FindSetter(&info, setter, holder);
  if (!method) return here.report("is unknown");
  const Type& type = *method->arguments[0];
  std::unique_ptr<char[]> memory(new char[type.size]);
  type.construct(memory.get());
  // Declared after `memory`, so it goes first: the value is destroyed before its bytes are
  // released.
  std::unique_ptr<void, void (*)(void*)> value(memory.get(), type.destroy);
  FromJson(json, type, value.get(), here);
  void* arguments[] = {value.get()};
  if (method->result->kind == Kind::kVoid) method->call(holder, arguments, nullptr, false);
}

// Comments in the text are allowed. A failure is logged and gives a JSON null, which a caller
// cannot tell from a text that says null.
Json ParseJson(std::string_view text, std::string_view name) {
  try {
    return Json::parse(text, nullptr, true, true);
  } catch (const Json::parse_error& error) {
    auto line = 1 + std::count(text.begin(), text.begin() + std::min(error.byte, text.size()), '\n');
    LogError(name, ":", line, ": does not parse: ", error.what());
  } catch (const Json::out_of_range& error) {
    LogError(name, ": a number is too large: ", error.what());
  }
  return nullptr;
}

std::optional<Color> ColorFromText(std::string_view text) {
  if (!text.empty() && text[0] == '#') text.remove_prefix(1);
  std::string whole;
  if (text.size() == 3 || text.size() == 4) {
    for (char digit : text) whole.append(2, digit);
    // `text` now looks into `whole`, which therefore has to live as long as the function. "f80"
    // has become "ff8800".
    text = whole;
  }
  if (text.size() != 6 && text.size() != 8) return std::nullopt;
  uint32_t value = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
  // from_chars stops at the first character that is no hex digit, so "12345g" parses but does not
  // reach the end.
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  // Six digits mean fully opaque: ff8000 becomes ff8000ff.
  if (text.size() == 6) value = value << 8 | 0xFF;
  // Cuts one byte out and scales it to 0 to 1: for ff8000ff, part(24) is 1 and part(16) is 128 /
  // 255, about 0.5.
  auto part = [&](int shift) { return float(value >> shift & 0xFF) / 255.0f; };
  return Color{part(24), part(16), part(8), part(0)};
}

}  // namespace engine
