/*
 * Does the work on local files for FileUtils: folders, copies, deletions, texts and objects.
 * Operations on many files go through ForFilesIn, which picks the files and hands each to a
 * function for one file. Objects are read through ReadObject, which accepts them only when nothing
 * was reported, and files for this installation are enciphered with the protocol's first key.
 */
#include <fnmatch.h>

#include <nlohmann/json.hpp>

#include "client/net/FileUtils.h"
#include "client/net/Protocol.h"
#include "engine/base/Bytes.h"
#include "engine/base/Log.h"

namespace game {
namespace {

namespace fs = std::filesystem;

// Looks at regular files directly in the folder; subfolders and what they hold are left alone.
template <class Code>
void ForFilesIn(const std::string& folder, const std::string& pattern, Code code) {
  Guarded(folder, [&] {
    // Collected first, since `code` may delete or add files in this very folder, and a running
    // iterator need not cope with that.
    std::vector<Path> files;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
      if (entry.is_regular_file()) files.push_back(entry.path());
    for (const Path& file : files)
      if (pattern.empty() || fnmatch(pattern.c_str(), file.filename().c_str(), 0) == 0) code(file);
  });
}

}  // namespace

void FileUtils::checkAndCreateDirectory(const std::string& path) {
  Guarded(path, [&] { fs::create_directories(path); });
}

void FileUtils::copyFile(const std::string& src, const std::string& dest, bool overwrite) {
  Guarded(src, [&] {
    // Without overwriting, a destination that exists is an error and not a silent skip.
    fs::copy_file(src, dest, overwrite ? fs::copy_options::overwrite_existing : fs::copy_options::none);
  });
}

void FileUtils::copyFolderFiles(const std::string& srcDir, const std::string& destDir,
                                const std::string& pattern, bool overwrite) {
  ForFilesIn(srcDir, pattern,
             [&](const Path& file) { copyFile(file, destDir + file.filename().string(), overwrite); });
}

void FileUtils::deleteFolderFiles(const std::string& path, const std::string& pattern) {
  ForFilesIn(path, pattern, [](const Path& file) { checkDelete(file); });
}

void FileUtils::checkDelete(const std::string& path) {
  // Removes a file or an empty folder; a path that does not exist is no error.
  Guarded(path, [&] { fs::remove(path); });
}

void FileUtils::checkDeleteFolder(const std::string& path, const std::string& pattern) {
  if (fs::is_directory(path)) deleteFolderFiles(path, pattern);
}

void FileUtils::checkDeleteFolderItself(const std::string& path) {
  // A folder that still holds something stays, since remove does not empty it.
  if (fs::is_directory(path)) checkDelete(path);
}

bool FileUtils::saveFileCheckDir(const std::string& bytes, const std::string& path) {
  // A bare file name has no parent folder, and there is nothing to create for it.
  if (Path folder = Path(path).parent_path(); !folder.empty()) checkAndCreateDirectory(folder);
  return saveFile(bytes, path);
}

bool FileUtils::saveTxtFileUnicode(const std::string& path, const std::string& content) {
  std::string bytes;
  // The low byte goes first, and no mark of the byte order is written.
  auto put = [&](char32_t unit) { bytes.append({char(unit & 0xFF), char(unit >> 8)}); };
  for (char32_t letter : FromUtf8(content)) {
    if (letter < 0x10000) {
      put(letter);
      continue;
    }
    // Letters beyond 0xFFFF take two units: 0x1F600 less 0x10000 is 0xF600, which gives 0xD83D and
    // 0xDE00, four bytes in all.
    put(0xD800 + ((letter - 0x10000) >> 10));
    put(0xDC00 + ((letter - 0x10000) & 0x3FF));
  }
  return saveFile(bytes, path);
}

std::string FileUtils::GetBytesMD5(std::string_view fileBytes) { return ToHex(Md5(fileBytes)); }
std::string FileUtils::ToHexString(std::string_view bts) { return ToHex(bts); }

bool FileUtils::ReadObject(const Type& type, void* object, const std::string& text, const std::string& name) {
  auto json = ParseJson(text, name);
  // A null result counts as failure, so a text that is just "null" is refused too.
  bool isGood = !json.is_null();
  FromJson(json, type, object, {.report = [&](const std::string& problem) {
             LogError(name, ": ", problem);
             // One problem is enough. The object may be partly filled by then, and
             // deserializeDataBytes drops it.
             isGood = false;
           }});
  return isGood;
}

std::optional<std::string> FileUtils::loadTxtFile(const std::string& path) {
  constexpr std::string_view kMark = "\xEF\xBB\xBF";
  auto text = loadFile(path);
  // Removes the three bytes of the UTF-8 mark, which would otherwise stand before the first
  // letter.
  if (text && text->starts_with(kMark)) text->erase(0, kMark.size());
  return text;
}

std::string FileUtils::encryptoStream(const std::string& bytes) {
  // An empty text means failure, which serializeObjectWithEncrypto tests before it writes, so an
  // existing file is not replaced by nothing.
  return Encrypt(bytes, Protocol::Current().keys[0], Protocol::Current().iv).value_or("");
}

std::optional<std::string> FileUtils::decryptoStream(const std::string& bytes) {
  auto plain = Decrypt(bytes, Protocol::Current().keys[0], Protocol::Current().iv);
  if (!plain) LogError("These bytes were not enciphered here");
  return plain;
}

}  // namespace game
