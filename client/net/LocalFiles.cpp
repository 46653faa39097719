#include <fnmatch.h>

#include "client/net/FileUtils.h"
#include "client/net/Protocol.h"
#include "engine/base/Bytes.h"
#include "engine/base/Log.h"

namespace game {
namespace {

namespace fs = std::filesystem;

template <class Code>
void ForFilesIn(const std::string& folder, const std::string& pattern, Code code) {
  Guarded(folder, [&] {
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
  Guarded(path, [&] { fs::remove(path); });
}

std::optional<std::string> FileUtils::loadTxtFile(const std::string& path) {
  constexpr std::string_view kMark = "\xEF\xBB\xBF";
  auto text = loadFile(path);
  if (text && text->starts_with(kMark)) text->erase(0, kMark.size());
  return text;
}

std::string FileUtils::encryptoStream(const std::string& bytes) {
  return Encrypt(bytes, Protocol::Current().keys[0], Protocol::Current().iv).value_or("");
}

std::optional<std::string> FileUtils::decryptoStream(const std::string& bytes) {
  auto plain = Decrypt(bytes, Protocol::Current().keys[0], Protocol::Current().iv);
  if (!plain) LogError("These bytes were not enciphered here");
  return plain;
}

std::string EncryptoUtils::MD5Encrypt(const std::string& data) { return ToHex(Md5(data)); }

std::string EncryptoUtils::EncryptSHA1(const std::string& text) {
  std::string result;
  for (unsigned char byte : Sha1(text)) {
    if (!result.empty()) result += '-';
    result += "0123456789ABCDEF"[byte >> 4];
    result += "0123456789ABCDEF"[byte & 15];
  }
  return result;
}

std::string EncryptoUtils::XORBytes(std::string bytes, const std::string& key) {
  for (size_t i = 0; i < bytes.size() && !key.empty(); ++i) bytes[i] ^= key[i % key.size()];
  return bytes;
}

}  // namespace game
