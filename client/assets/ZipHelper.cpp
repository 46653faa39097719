/*
 * Reads and writes archives in memory. Methods that unpack a zip go through Read, which turns a
 * damaged one into an empty list, and those that store files go through Save, which has Inside
 * work out each place below the target folder. A file that cannot be saved makes the result false
 * but does not stop the others. ZipFile goes the other way, from a folder to an archive.
 */
#include "client/assets/ZipHelper.h"

#include <fnmatch.h>

#include "client/assets/ResPathUtility.h"
#include "engine/base/Bytes.h"
#include "engine/base/Log.h"
#include "engine/base/Zip.h"

namespace game {

static std::vector<ZipEntry> Read(const std::string& archive) {
  auto files = ReadZip(archive);
  if (!files) LogError("A zip archive cannot be read");
  // To the callers an empty archive and an unreadable one look the same; only the second is
  // logged.
  return files.value_or(std::vector<ZipEntry>());
}

static bool Save(const ZipEntry& file, const Path& folder) {
  auto place = Inside(folder, file.name);
  if (!place) LogError("A zip archive wants to write outside of its folder: ", file.name);
  return place && WriteFile(*place, file.bytes);
}

std::optional<std::string> ZipHelper::UnGZip2(const std::string& byteArray, size_t largest) {
  return Gunzip(byteArray, largest);
}

std::optional<std::string> ZipHelper::UnGZip(const std::string& dataBytes) {
  std::vector<ZipEntry> files = Read(dataBytes);
  return files.empty() ? std::nullopt : std::optional(files[0].bytes);
}

bool ZipHelper::Decompress(const std::string& dataBytes, const std::string& dir, const Take& entryCallback,
                           bool saveLocal) {
  // The folder's own name is checked as well, before the archive is read.
  auto folder = Inside(GameDataFolder(), dir);
  if (!folder) return false;
  std::vector<ZipEntry> files = Read(dataBytes);
  bool isGood = !files.empty();
  for (ZipEntry& file : files) {
    // Folders inside the archive are dropped: "a/b.txt" is saved and handed on as "b.txt". File
    // names must therefore differ without their folders.
    file.name = Path(file.name).filename();
    if (saveLocal) isGood &= Save(file, *folder);
    // Called also when the file was not saved; only the result tells of that.
    if (entryCallback) entryCallback(file.bytes, folder->string() + "/", file.name);
  }
  return isGood;
}

bool ZipHelper::Unzip(const std::string& archive, const std::string& savePath) {
  std::vector<ZipEntry> files = Read(archive);
  bool isGood = !files.empty();
  for (const ZipEntry& file : files) isGood &= Save(file, savePath);
  return isGood;
}

bool ZipHelper::UnzipWithoutSave(
    const std::string& archive,
    const std::function<void(const std::string& name, const std::string& bytes)>& entryCallback) {
  std::vector<ZipEntry> files = Read(archive);
  for (const ZipEntry& file : files) entryCallback(file.name, file.bytes);
  return !files.empty();
}

bool ZipHelper::ZipFile(const std::string& folder, const std::string& savePath, const std::string& filters) {
  if (!std::filesystem::is_directory(folder)) {
    LogError("ZipFile failed Directory not found: ", folder);
    return false;
  }
  std::vector<ZipEntry> files;
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    const Path& path = entry.path();
    // The pattern is matched with the bare name, so "*.txt" takes "sub/a.txt" too.
    if (!entry.is_regular_file() || fnmatch(filters.c_str(), path.filename().c_str(), 0) != 0) continue;
    auto bytes = ReadFile(path);
    if (!bytes) {
      LogError("ZipFile cannot read ", path.string());
      // Giving up here comes before any writing, so what stands at savePath stays as it was.
      return false;
    }
    files.push_back({path.lexically_relative(folder).generic_string(), *std::move(bytes)});
  }
  // A folder is walked in no fixed order; sorting gives the same files the same places in the
  // archive.
  std::ranges::sort(files, {}, &ZipEntry::name);
  return WriteFile(savePath, WriteZip(files));
}

}  // namespace game
