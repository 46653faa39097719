/*
 * Reads and writes whole files, checks that a name stays below a folder, and holds two folder
 * paths for the process. A missing file is simply no result, while a failed write also reaches the
 * log. The folder paths are plain globals without a lock, so they must be set before other threads
 * read them.
 */
#include "engine/base/Files.h"

#include <unistd.h>

#include <cstdio>
#include <fstream>

#include "engine/base/Log.h"

namespace engine {
namespace fs = std::filesystem;

std::optional<std::string> ReadFile(const Path& file) {
  std::error_code error;
  if (!fs::is_regular_file(file, error)) return std::nullopt;
  std::ifstream in(file, std::ios::binary);
  auto size = fs::file_size(file, error);
  if (!in || error) return std::nullopt;
  std::string content(size, '\0');
  in.read(content.data(), std::streamsize(content.size()));
  if (in.bad()) {
    LogError("cannot read ", file.string());
    return std::nullopt;
  }
  content.resize(size_t(in.gcount()));  // some files of the system say more than they hold
  return content;
}

bool WriteFile(const Path& file, std::string_view content) {
  std::error_code error;
  if (file.has_parent_path()) fs::create_directories(file.parent_path(), error);
  Path beside = file;
  beside += ".new";
  FILE* out = std::fopen(beside.c_str(), "wb");
  // The bytes must be on the disk before the rename below; otherwise a crash could leave the real
  // name on a half-written file.
  bool good = out && std::fwrite(content.data(), 1, content.size(), out) == content.size() &&
              std::fflush(out) == 0 && fsync(fileno(out)) == 0;
  // fclose stands first so that the handle is closed even after a failed write.
  if (out) good = std::fclose(out) == 0 && good;
  if (good) {
    fs::rename(beside, file, error);
    good = !error;
  }
  if (!good) {
    fs::remove(beside, error);
    LogError("cannot write ", file.string());
  }
  return good;
}

std::optional<Path> Inside(const Path& folder, std::string_view name) {
  Path wanted(name);
  if (wanted.empty() || wanted.is_absolute()) return std::nullopt;
  std::error_code error;
  Path root = fs::weakly_canonical(folder, error), full = fs::weakly_canonical(folder / wanted, error);
  if (error) return std::nullopt;
  Path relative = full.lexically_relative(root);
  // With folder "data", the name "a/../../x" becomes "../x" and is refused; "a/.." becomes ".",
  // the folder itself, and is refused too.
  if (relative.empty() || *relative.begin() == ".." || relative == ".") return std::nullopt;
  return full;
}

static Path gPersistent = "saved", gPackaged = "data";
const Path& PersistentFolder() { return gPersistent; }
void SetPersistentFolder(const Path& folder) { gPersistent = folder; }
const Path& PackagedFolder() { return gPackaged; }
void SetPackagedFolder(const Path& folder) { gPackaged = folder; }

}  // namespace engine
