/*
 * Reads comma-separated text into described objects, string maps or bare cells. For typed rows the
 * header line is matched once against the fields of the row class, which gives each column a
 * reader function and an offset; every later line then writes its cells straight into a new
 * object. Readers report a bad cell by returning false, and their callers turn that into an
 * exception with the place or field name. ReadTable is the boundary where such an exception
 * becomes a log entry. A source must be set before tables can be fetched by name.
 */
#include "client/config/CSVParser.h"

#include <stdexcept>

#include "client/core/ScriptList.h"
#include "engine/base/Log.h"
#include "engine/reflect/DeepCopy.h"

namespace game {
namespace {

// Shared by all lookups by name; while it is unset, every table counts as not found.
CSVParser::Source source;

// Walks the lines of a text. One CR LF anywhere makes that the only line end.
class Lines {
 public:
  explicit Lines(std::string_view text) : text_(text), rest_(text) {
    if (text.find(CSVParser::RNSTR_SPLIT) != text.npos) end_ = CSVParser::RNSTR_SPLIT;
    // A UTF-8 byte order mark would otherwise become part of the first column's name, and that
    // column would match no field.
    if (rest_.starts_with("\xEF\xBB\xBF")) rest_.remove_prefix(3);
  }
  // Text after the last line end counts as a line even when it is empty, so "a\n" gives "a" and
  // then "". Row readers pass over that empty line.
  bool Next() {
    if (isOver_) return false;
    size_t at = rest_.find(end_);
    isOver_ = at == rest_.npos;
    line = rest_.substr(0, at);
    if (!isOver_) rest_.remove_prefix(at + end_.size());
    ++number;
    return true;
  }
  // Moves behind the first `count` lines; for none, back to the start.
  void Skip(int count) {
    if (!count) *this = Lines(text_);
    while (number < count - 1)
      if (!Next()) throw std::runtime_error(Concat("fewer than ", count, " lines"));
  }

  std::string_view line;
  // Counts from 0 and is -1 before the first Next; messages add 1 to it.
  int number = -1;

 private:
  std::string_view text_, rest_, end_ = "\n";
  bool isOver_ = false;
};

// Hands on each cell with its place; stops when `take` gives false.
template <class Take>
void EachCell(std::string_view line, char mark, Take take) {
  // There is always one cell more than there are marks: "a,,b" gives "a", "" and "b", and an empty
  // line gives a single empty cell.
  const char* from = line.data();
  const char* const end = from + line.size();
  for (size_t place = 0;; ++place) {
    const char* at = from;
    while (at != end && *at != mark) ++at;
    if (!take(place, std::string_view(from, at - from)) || at == end) return;
    from = at + 1;
  }
}

struct Header {
  std::vector<std::string_view> names;  // empty: the column is not read
  size_t twin = SIZE_MAX;               // the first column whose name another one has already

  explicit Header(std::string_view line) {
    EachCell(line, CSVParser::FIELD_SPLIT, [&](size_t place, std::string_view name) {
      // The name is emptied but still stored, because the position in `names` must stay equal to
      // the column's place in a row.
      if (name.find('\r') != name.npos) name = {};
      // Only the first repeated name is remembered. It is no error yet: Check throws once a row
      // reaches that column, so a table without rows still passes.
      if (!name.empty() && twin == SIZE_MAX && std::find(names.begin(), names.end(), name) != names.end())
        twin = place;
      names.push_back(name);
      return true;
    });
  }
  // Once for each row that has a cell at `place`.
  void Check(size_t place) const {
    if (place == twin) throw std::runtime_error(Concat("two columns are named \"", names[place], '"'));
  }
};

using Reader = bool (*)(std::string_view cell, char splitMark, const Type& type, void* field);

// Tries the cell as it stands and only then trimmed and without a leading plus. "+5" is retried as
// "5", while "+-5" keeps its plus rather than turn into -5. A refused cell leaves the field
// untouched.
template <class T>
bool ReadNumber(std::string_view cell, char, const Type&, void* field) {
  std::optional<T> number = ToNumber<T>(cell);
  if (!number) {
    cell = Trim(cell);
    if (cell.starts_with('+') && !cell.starts_with("+-")) cell.remove_prefix(1);
    number = ToNumber<T>(cell);
  }
  if constexpr (std::is_floating_point_v<T>)  // "inf" and "nan" are no numbers of a table
    if (number && !std::isfinite(*number)) return false;
  if (number) *static_cast<T*>(field) = *number;
  return number.has_value();
}

bool ReadText(std::string_view cell, char, const Type&, void* field) {
  static_cast<std::string*>(field)->assign(cell);
  return true;
}

// Refuses nothing: whatever is not exactly "1", such as "true" or " 1", sets false.
bool ReadBool(std::string_view cell, char, const Type&, void* field) {
  *static_cast<bool*>(field) = cell == "1";
  return true;
}

// A constant's name goes before a number. A number is not checked against the constants of the
// enum.
bool ReadEnum(std::string_view cell, char, const Type& type, void* field) {
  const TypeInfo* info = type.info();
  const ConstantInfo* named = info ? info->FindConstant(cell) : nullptr;
  std::optional<int64_t> number = named ? named->number : ToNumber<int64_t>(Trim(cell));
  if (!number) return false;
  // Copies only as many bytes as the enum has, which relies on the low bytes coming first and on
  // enums of at most eight bytes.
  std::memcpy(field, &*number, type.size);
  return true;
}

template <class T>
bool ReadList(std::string_view cell, char splitMark, const Type&, void* field) {
  auto& list = *static_cast<std::vector<T>*>(field);
  // The cell replaces what the row's constructor put into the list.
  list.clear();
  bool isGood = true;
  EachCell(cell, splitMark, [&](size_t, std::string_view item) {
    // Texts keep empty items and numbers drop them: with ':' as mark, "1::2" becomes three texts
    // but two numbers. A number that cannot be read ends the walk, with a zero already appended
    // for it.
    if constexpr (std::is_same_v<T, std::string>)
      list.emplace_back(item);
    else if (!item.empty())
      isGood = ReadNumber<T>(item, splitMark, kType<T>, &list.emplace_back());
    return isGood;
  });
  return isGood;
}

template <class T>
bool Is(const Type& type) {
  return *type.id == typeid(T);
}

// Tries each listed type both as a single value and as a vector of it; null when the field is
// neither.
template <class... T>
Reader FindNumber(const Type& type) {
  Reader reader = nullptr;
  ((Is<T>(type)                ? void(reader = ReadNumber<T>)
    : Is<std::vector<T>>(type) ? void(reader = ReadList<T>)
                               : void()),
   ...);
  return reader;
}

// Null for a kind that no cell can hold.
Reader FindReader(const Type& type) {
  // Enums are told by their kind, since each is a type of its own that no list of exact types
  // could cover.
  if (type.kind == Kind::kText) return ReadText;
  if (type.kind == Kind::kBool) return ReadBool;
  if (type.kind == Kind::kEnum) return ReadEnum;
  if (Is<std::vector<std::string>>(type)) return ReadList<std::string>;
  return FindNumber<int, uint32_t, float, uint16_t, uint8_t, double, int64_t>(type);
}

// Without a reader the cells of the column are passed over, whatever they hold.
struct Column {
  Reader read = nullptr;
  const Type* type = nullptr;
  size_t offset = 0;
};

std::vector<Column> FindColumns(const Header& header, const TypeInfo& row) {
  std::vector<Column> columns;
  for (std::string_view name : header.names) {
    Column& column = columns.emplace_back();
    // Serves only as a point to measure from. If the base class lies 16 bytes in and the field 8
    // bytes into that, the offset is 24, and it holds for every row without another lookup.
    char start = 0;
    void* holder = &start;  // moves to the base class that has the field
    if (const FieldInfo* field = name.empty() ? nullptr : row.FindField(name, &holder))
      column = {FindReader(*field->type), field->type,
                size_t(static_cast<char*>(holder) - &start) + field->offset};
  }
  return columns;
}

// The class of rows that a script names.
const TypeInfo& RowClass(const std::string& name) {
  const TypeInfo* info = FindType(name);
  // Checked before any text is read, so that an unsuitable class fails even for an empty table.
  if (!info || !info->create || info->toObject || !info->type->copy || !IsOpenToScripts(*info, ""))
    throw std::runtime_error(Concat("no rows can be of a class ", name));
  return *info;
}

void ReadField(const TypeInfo& row, void* made, const std::string& name, const std::string& cell,
               char splitMark) {
  // An empty cell or an unknown name changes nothing. FindField may move `made` to a base class,
  // so the field must be addressed through the moved pointer.
  const FieldInfo* field = cell.empty() ? nullptr : row.FindField(name, &made);
  Reader read = field ? FindReader(*field->type) : nullptr;
  if (read && !read(cell, splitMark, *field->type, field->In(made)))
    throw std::runtime_error(Concat("\"", name, "\": \"", cell, "\" cannot be read"));
}

}  // namespace

void CSVParser::SetSource(Source from) { source = std::move(from); }

const std::string* CSVParser::GetCSV(const std::string& csvName) {
  return source ? source(csvName) : nullptr;
}

void CSVParser::ReadTable(const std::string& csvName, const std::function<void(const std::string&)>& parse) {
  const std::string* csv = GetCSV(csvName);
  if (!csv) return LogError("CSV cache not found : ", csvName);
  // Reached when `parse` has thrown; it adds the table's name to the log.
  if (!Guarded(csvName, [&] { parse(*csv); })) LogError("CSV parse error : ", csvName);
}

// The row is appended before its cells are read, so after a throw the caller's container still
// holds the unfinished one.
void CSVParser::ReadRows(std::string_view csv, const TypeInfo& row, const std::function<void*()>& append,
                         char splitMark, int skipLine) {
  Lines lines(csv);
  lines.Next();
  Header header(lines.line);
  std::vector<Column> columns = FindColumns(header, row);
  lines.Skip(skipLine);
  while (lines.Next()) {
    if (lines.line.empty()) continue;
    // Asked for anew on each line and not kept longer, since a growing vector may move the rows
    // made before.
    char* made = static_cast<char*>(append());
    EachCell(lines.line, FIELD_SPLIT, [&](size_t place, std::string_view cell) {
      // Cells beyond the header are ignored; a line that is too short leaves its remaining fields
      // at their defaults.
      if (place == columns.size()) return false;
      header.Check(place);
      const Column& column = columns[place];
      // An empty cell keeps the default that the row was made with, so it does not mean zero.
      if (!cell.empty() && column.read && !column.read(cell, splitMark, *column.type, made + column.offset))
        throw std::runtime_error(Concat("line ", lines.number + 1, ", column \"", header.names[place],
                                        "\": \"", cell, "\" cannot be read"));
      return true;
    });
  }
}

std::vector<std::map<std::string, std::string>> CSVParser::DeserializeWithFieldName(std::string_view csv,
                                                                                    int skipline) {
  std::vector<std::map<std::string, std::string>> rows;
  Lines lines(csv);
  lines.Next();
  Header header(lines.line);
  lines.Skip(skipline);
  while (lines.Next()) {
    if (lines.line.empty()) continue;
    auto& row = rows.emplace_back();
    EachCell(lines.line, FIELD_SPLIT, [&](size_t place, std::string_view cell) {
      if (place == header.names.size()) return false;
      header.Check(place);
      // Empty cells are kept here as empty texts, but a short line lacks the keys of its missing
      // columns.
      if (!header.names[place].empty()) row.emplace(header.names[place], cell);
      return true;
    });
  }
  return rows;
}

// Takes the text as it is: a byte order mark stays in the first cell, and the CR of a CR LF stays
// in the last cell of its line.
std::vector<std::vector<std::string>> CSVParser::Deserialize(std::string_view csv, int skipline) {
  std::vector<std::string_view> lines = Split(csv, NLINE_SPLIT);
  // The cast makes a negative count huge, so that it throws too. A count equal to the number of
  // lines gives no rows.
  if (size_t(skipline) > lines.size()) throw std::runtime_error(Concat("fewer than ", skipline, " lines"));
  std::vector<std::vector<std::string>> rows;
  for (size_t i = skipline; i < lines.size(); ++i) {
    std::vector<std::string_view> cells = Split(lines[i], FIELD_SPLIT);
    rows.emplace_back(cells.begin(), cells.end());
  }
  return rows;
}

// ---- For scripts

CSVParser::ScriptRows CSVParser::ParseConfigs(const std::string& row, std::string_view csv, char splitMark,
                                              int skipLine) {
  const TypeInfo& info = RowClass(row);
  // Each row is allocated by itself, so its address holds while this vector grows.
  std::vector<std::shared_ptr<void>> made;
  ReadRows(
      csv, info, [&] { return made.emplace_back(MakeShared(info)).get(); }, splitMark, skipLine);
  ScriptRows rows;
  for (auto& one : made) rows.emplace_back(*info.type, one.get());
  return rows;
}

std::optional<CSVParser::ScriptRows> CSVParser::GetConfigsFromCache(const std::string& row,
                                                                    const std::string& csvName,
                                                                    char splitMark, int skipLine) {
  // Set only after the whole parse has succeeded: a failure leaves it without a value, while a
  // table without rows gives an empty list.
  std::optional<ScriptRows> rows;
  ReadTable(csvName, [&](const std::string& csv) { rows = ParseConfigs(row, csv, splitMark, skipLine); });
  return rows;
}

CSVParser::ScriptRows CSVParser::DeserializeByType(
    const std::string& row, const std::vector<std::map<std::string, std::string>>& csvList, char splitMark) {
  const TypeInfo& info = RowClass(row);
  ScriptRows rows;
  for (auto& cells : csvList) {
    std::shared_ptr<void> made = MakeShared(info);
    // Line numbers are lost by this stage, so an error names just the field and the cell.
    for (auto& [name, cell] : cells) ReadField(info, made.get(), name, cell, splitMark);
    rows.emplace_back(*info.type, made.get());
  }
  return rows;
}

void CSVParser::setValueByType(const ScriptValue& obj, const std::string& fi, const std::string& content,
                               char splitMark) {
  auto [info, object] = obj.Described();
  // Access is asked of the declaring class, hence the walk up the bases. Unlike a column of a
  // table, an unknown field throws here.
  const TypeInfo* owner = info;  // the class among its bases that declares the field
  while (owner && std::ranges::none_of(owner->fields, [&](auto& field) { return field.name == fi; }))
    owner = owner->base ? owner->base() : nullptr;
  if (!object || !owner || !IsOpenToScripts(*owner, fi))
    throw std::runtime_error(Concat("no row has a field ", fi));
  // Starts again from the object's own class, because FindField finds the way to the base itself.
  // Empty content leaves the old value and does not clear it.
  ReadField(*info, object, fi, content, splitMark);
}

void CSVParser::parseValueTypeArray(const std::string& content, const ScriptValue& obj, const std::string& fi,
                                    char splitMark, bool jumpEmpty) {
  // The list reader would silently drop empty items, so they must be refused here, before the
  // field is touched. "1::2" throws unless `jumpEmpty` is set; wholly empty content passes either
  // way.
  if (!jumpEmpty && !content.empty())
    EachCell(content, splitMark, [&](size_t, std::string_view item) {
      if (item.empty()) throw std::runtime_error(Concat("\"", content, "\" has an empty item"));
      return true;
    });
  setValueByType(obj, fi, content, splitMark);
}

}  // namespace game
