/*
 * Keeps a copy of the accounts and puts it in their place when they are lost or damaged. CopyIfOld
 * makes the copy while NoteToken writes down token numbers that it may lack; Rescued brings both
 * together before the accounts are opened. New files grow under another name and are renamed last,
 * so that a half-written one never bears the final name.
 */
#include "server/Rescue.h"

#include <fstream>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "server/Database.h"

namespace server {

using namespace engine;

namespace {

constexpr auto kDay = std::chrono::hours(24);

Path Beside(const Path& file, const std::string& end) { return file.string() + end; }
Path CopyOf(const Path& file) { return Beside(file, ".lastday"); }

// An empty file holds nobody.
bool IsThere(const Path& file) {
  std::error_code missing;
  auto size = std::filesystem::file_size(file, missing);
  return !missing && size > 0;
}

// Only DamagedDatabase counts as damage. Other exceptions go on to the caller, so that a failing
// disk does not get good accounts set aside.
bool IsSound(const Path& file) {
  try {
    return Database(file).Run("PRAGMA quick_check(1)")[0][0] == "ok";
  } catch (const DamagedDatabase&) {
    return false;
  }
}

void SetAside(const Path& file) {
  // One ending for all three parts, so that they can still be opened together.
  std::string aside = Concat(".damaged.", Clock::WallSeconds());
  // What was written last may still lie beside the file.
  for (const char* part : {"", "-wal", "-shm"}) {
    std::error_code ignored;
    std::filesystem::rename(Beside(file, part), Beside(file, aside + part), ignored);
  }
  LogError("The accounts are lost or damaged. What is left of them lies in ", file.string(), aside, " now");
}

// Who has joined since the copy is not in it: his number goes to nobody else.
void SkipNumbers(const Path& file) {
  constexpr int kMostInADay = 1'000'000;
  Database copy(file);
  copy.Run("CREATE TABLE IF NOT EXISTS skipped (id INTEGER)");
  // If the highest id in the copy is 500, then 1000500 is noted.
  copy.Run("INSERT INTO skipped SELECT MAX(id) + ? FROM player", kMostInADay);
}

// Those of today, and those that the copy may just have missed.
Path TokensOf(const Path& file) { return Beside(file, ".tokens"); }
Path OldTokensOf(const Path& file) { return Beside(file, ".tokens.old"); }

void RecallTokens(const Path& copy, const Path& file) {
  Database players(copy);
  Database::Change change(players);
  for (const Path& notes : {OldTokensOf(file), TokensOf(file)}) {
    std::string text = ReadFile(notes).value_or("");
    for (std::string_view line : Split(text, '\n')) {
      auto words = Split(line, ' ');
      // Skips a line that is not an id and a number. The update only raises: a note of 4 leaves 5
      // as it is, so repeated notes and their order do no harm. A record that is not valid JSON is
      // compared with the noted number itself and stays untouched.
      if (words.size() == 2)
        players.Run(
            "UPDATE player SET record = json_set(record, '$.tokenNumber', CAST(?2 AS INTEGER)) "
            "WHERE id = ?1 AND iif(json_valid(record), coalesce(record ->> '$.tokenNumber', 0), ?2) "
            "< CAST(?2 AS INTEGER)",
            words[0], words[1]);
    }
  }
  change.Keep();
}

}  // namespace

Path Rescued(const Path& file) {
  // Sound accounts stay, and with neither accounts nor copy there is nothing to rescue, as at the
  // first start.
  if (IsThere(file) ? IsSound(file) : !IsThere(CopyOf(file))) return file;
  SetAside(file);  // a log that was written beside other accounts would damage those of the copy
  if (!IsThere(CopyOf(file))) return file;
  // It has the name of the accounts only when it is whole.
  Path next = Beside(file, ".rescue");
  // Leftovers of a rescue that was broken off do not belong to the fresh copy.
  for (const char* part : {"-wal", "-shm"}) std::filesystem::remove(Beside(next, part));
  std::filesystem::copy_file(CopyOf(file), next, std::filesystem::copy_options::overwrite_existing);
  SkipNumbers(next);
  RecallTokens(next, file);
  std::filesystem::rename(next, file);
  LogError("The accounts of the last good day take their place");
  return file;
}

void CopyIfOld(const Path& file) {
  Path copy = CopyOf(file), next = Beside(copy, ".new");
  std::error_code missing;
  auto made = std::filesystem::last_write_time(copy, missing);
  // A copy that does not exist yet counts as old.
  if (!missing && std::filesystem::file_time_type::clock::now() - made < kDay) return;
  if (!IsSound(file)) return LogError("The accounts are damaged; their copy stays as it is");
  // VACUUM INTO refuses a file that already has something in it.
  std::filesystem::remove(next, missing);
  // Moved before the copy is made: a token noted meanwhile goes into a new file, and those noted
  // just before remain in the old one.
  std::filesystem::rename(TokensOf(file), OldTokensOf(file), missing);
  Database(file).Run("VACUUM INTO ?", next.string());
  std::filesystem::permissions(next,
                               std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
  std::filesystem::rename(next, copy);
}

void NoteToken(const Path& file, const std::string& userId, int number) {
  std::ofstream notes(TokensOf(file), std::ios::app);
  notes << userId << ' ' << number << '\n';
  if (!notes.flush()) LogError("Cannot write ", TokensOf(file).string());
}

}  // namespace server
