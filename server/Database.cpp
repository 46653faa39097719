#include "server/Database.h"

#include <sqlite3.h>

#include "engine/base/Log.h"

namespace server {

using namespace engine;

Database::Database(const Path& file) {
  std::filesystem::create_directories(file.parent_path());
  if (sqlite3_open(file.c_str(), &file_) != SQLITE_OK) Fail("open");
  sqlite3_busy_timeout(file_, 5000);
  // Nobody else on the machine may read the accounts.
  std::filesystem::permissions(file,
                               std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
  Run("PRAGMA journal_mode = WAL");
  Run("PRAGMA synchronous = NORMAL");
  Run("PRAGMA temp_store = MEMORY");
  // Records are long: by default every few dozen requests would wait for the disk. So the log takes up to 16 MB; what
  // a copy of the accounts makes it grow beyond that goes back to the disk.
  Run("PRAGMA wal_autocheckpoint = 4000");
  Run("PRAGMA journal_size_limit = 20000000");
}

Database::~Database() {
  for (auto& [text, statement] : statements_) sqlite3_finalize(statement);
  sqlite3_close(file_);
}

void Database::Fail(const char* sql) {
  std::string problem = Concat(sql, ": ", sqlite3_errmsg(file_));
  int code = sqlite3_errcode(file_) & 0xff;
  if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw DamagedDatabase(problem);
  throw std::runtime_error(problem);
}

std::vector<Database::Row> Database::RunWith(const char* sql,
                                             std::initializer_list<std::string_view> values) {
  sqlite3_stmt*& statement = statements_[sql];
  if (!statement && sqlite3_prepare_v2(file_, sql, -1, &statement, nullptr) != SQLITE_OK) Fail(sql);
  for (int place = 0; std::string_view value : values)
    sqlite3_bind_text(statement, ++place, value.data() ? value.data() : "", int(value.size()), SQLITE_STATIC);
  std::vector<Row> rows;
  int state;
  while ((state = sqlite3_step(statement)) == SQLITE_ROW) {
    Row& row = rows.emplace_back();
    for (int i = 0; i < sqlite3_column_count(statement); ++i) {
      auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
      row.emplace_back(text ? text : "", size_t(sqlite3_column_bytes(statement, i)));
    }
  }
  sqlite3_reset(statement);
  if (state != SQLITE_DONE) Fail(sql);
  return rows;
}

Database::Change::Change(Database& database)
    : database_(database), isInner_(!sqlite3_get_autocommit(database.file_)) {
  database_.Run(isInner_ ? "SAVEPOINT inner" : "BEGIN");
}

void Database::Change::Keep() {
  database_.Run(isInner_ ? "RELEASE inner" : "COMMIT");
  isOpen_ = false;
}

Database::Change::~Change() {
  // A full disk may have ended it already.
  if (isOpen_ && !sqlite3_get_autocommit(database_.file_))
    Guarded("database", [this] {
      database_.Run(isInner_ ? "ROLLBACK TO inner" : "ROLLBACK");
      if (isInner_) database_.Run("RELEASE inner");
    });
}

}  // namespace server
