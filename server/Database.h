#pragma once
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Text.h"

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// The file is no database, or what stands in it is not whole. Any other failure may pass.
struct DamagedDatabase : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A file of tables. Statements are prepared once; values only ever take the places of question marks.
class Database {
 public:
  using Row = std::vector<std::string>;

  explicit Database(const engine::Path& file);
  ~Database();
  Database(const Database&) = delete;

  // The rows that the statement gives. Throws when it fails.
  template <class... Values>
  std::vector<Row> Run(const char* sql, const Values&... values) {
    return RunWith(sql, {std::string_view(engine::ToText(values))...});
  }

  // All or nothing: what was written since is taken back unless Keep was reached. One within another is kept with it.
  class Change {
   public:
    explicit Change(Database& database);
    ~Change();
    void Keep();

   private:
    Database& database_;
    const bool isInner_;
    bool isOpen_ = true;
  };

 private:
  std::vector<Row> RunWith(const char* sql, std::initializer_list<std::string_view> values);
  [[noreturn]] void Fail(const char* sql);

  sqlite3* file_ = nullptr;
  std::map<std::string_view, sqlite3_stmt*> statements_;
};

}  // namespace server
