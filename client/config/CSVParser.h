#pragma once
#include <algorithm>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/Client.h"
#include "engine/script/Script.h"

namespace game {

// Turns the text of a rule table into rows. Line 0 names the columns, and each column sets the field of the
// same name; cells end at ",", there is no quoting.
class CSVParser {
 public:
  static constexpr char NLINE_SPLIT = '\n';
  static constexpr char FIELD_SPLIT = ',';
  static constexpr char STRING_SPLIT = ':';
  static constexpr char SEMICOLON_SPLIT = ';';
  static constexpr const char *RNSTR_SPLIT = "\r\n", *WIN_LINEFEED = "\r\n";
  static constexpr std::array<char, 2> RNLINE_SPLIT{'\r', '\n'};
  // Lines before the first row: the names, and two that belong to the table's authors.
  static constexpr int kSkipLine = 3;

  // A table's current text; null when there is no such table.
  static const std::string* GetCSV(const std::string& csvName);
  // Where the texts come from: the table catalog, or a folder in tools and servers.
  using Source = std::function<const std::string*(const std::string& csvName)>;
  static void SetSource(Source source);

  // The rows of a table; none (and the reason in the log) when one cell of it cannot be read.
  template <class T>
  static std::optional<std::vector<T>> GetConfigsFromCache(const std::string& csvName,
                                                           char splitMark = STRING_SPLIT,
                                                           int skipLine = kSkipLine) {
    std::optional<std::vector<T>> rows;
    ReadTable(csvName, [&](const std::string& csv) { rows = ParseConfigs<T>(csv, splitMark, skipLine); });
    return rows;
  }

  // The rows of any text. Throws with line and column of a cell that cannot be read.
  template <class T>
  static std::vector<T> ParseConfigs(std::string_view csv, char splitMark = STRING_SPLIT,
                                     int skipLine = kSkipLine) {
    std::vector<T> rows;
    rows.reserve(std::count(csv.begin(), csv.end(), NLINE_SPLIT));
    ReadRows(
        csv, *InfoOf<T>(), [&]() -> void* { return &rows.emplace_back(); }, splitMark, skipLine);
    return rows;
  }

  // The cells of each row by column name.
  static std::vector<std::map<std::string, std::string>> DeserializeWithFieldName(std::string_view csv,
                                                                                  int skipline);
  // The bare cells of every line from `skipline` on; only LF ends a line here.
  static std::vector<std::vector<std::string>> Deserialize(std::string_view csv, int skipline);

  // ---- The same without templates
  // Gives a table's text to `parse`; what that throws ends in the log.
  static void ReadTable(const std::string& csvName, const std::function<void(const std::string&)>& parse);
  // Fills the objects of class `row` that `append` makes.
  static void ReadRows(std::string_view csv, const TypeInfo& row, const std::function<void*()>& append,
                       char splitMark = STRING_SPLIT, int skipLine = kSkipLine);

  // ---- For scripts alone. They name the class of the rows, one that they may see
  using ScriptRows = std::vector<ScriptValue>;
  static std::optional<ScriptRows> GetConfigsFromCache(const std::string& row, const std::string& csvName,
                                                       char splitMark = STRING_SPLIT,
                                                       int skipLine = kSkipLine);
  static ScriptRows ParseConfigs(const std::string& row, std::string_view csv, char splitMark = STRING_SPLIT,
                                 int skipLine = kSkipLine);
  // From what DeserializeWithFieldName gives.
  static ScriptRows DeserializeByType(const std::string& row,
                                      const std::vector<std::map<std::string, std::string>>& csvList,
                                      char splitMark = STRING_SPLIT);
  // Sets a field as a cell does. Throws when that cannot be read.
  static void setValueByType(const ScriptValue& obj, const std::string& fi, const std::string& content,
                             char splitMark = STRING_SPLIT);
  // The same for a list of numbers, in which only `jumpEmpty` allows empty items.
  static void parseValueTypeArray(const std::string& content, const ScriptValue& obj, const std::string& fi,
                                  char splitMark, bool jumpEmpty);

  // Texts that scripts keep by their names. GetCSV does not look here.
  static inline std::map<std::string, std::string> ConfigCaches;
  static void SetConfigCaches(const std::map<std::string, std::string>& caches) { ConfigCaches = caches; }
  static void ClearCaches() { ConfigCaches.clear(); }
  static void InitTypes() {}
};

}  // namespace game
