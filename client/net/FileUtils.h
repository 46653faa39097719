#pragma once
#include <optional>
#include <string>

#include "client/Client.h"
#include "engine/base/Files.h"
#include "engine/reflect/Json.h"

namespace game {

// The cipher of messages: DES in CBC mode, as the protocol wants it. The request's key changes with the gate's answer
// and with every login.
struct FileUtils {
  // ---- The key in force; written on the main thread, read by the sending one too
  static void SetDkkIndex(int idx);  // one of Protocol::keys, as the gate chose
  static int GetDkkIndex();
  static void OverrideEncByDkk() { SetDkkIndex(GetDkkIndex()); }  // back to it, before each login
  static void SetEnc(const std::string& enc);                     // the session's own
  static std::string GetEnc();
  // The key of a day, from the server's time.
  static std::string GenFirstEnc(int st);
  static void SetFirstEnc(int st) { SetEnc(GenFirstEnc(st)); }

  // ---- Messages. An empty answer (and a line in the log) when the key or the data does not fit
  static std::string ReqEnc(std::string_view bytes);  // to hexadecimal digits
  static std::string ReqDec(std::string_view hex);
  // For scripts: the same under a key that they bring themselves.
  static void SetBindEnc(const std::string& bindenc);
  static std::string BindRoleEnc(std::string_view bytes);
  static std::string BindRoleDec(std::string_view hex);

  // None when the key has no 8 characters, or the data is damaged.
  static std::optional<std::string> Encrypt(std::string_view bytes, const std::string& key,
                                            const std::string& iv);
  static std::optional<std::string> Decrypt(std::string_view bytes, const std::string& key,
                                            const std::string& iv);

  // ---- Files: complete paths, folders that end in "/". What fails is logged. Closed to scripts
  static void checkAndCreateDirectory(const std::string& path);
  static void copyFile(const std::string& src, const std::string& dest, bool overwrite);
  // The files directly in the folder whose names match: "*" and "?" stand for others, and nothing for all.
  static void copyFolderFiles(const std::string& srcDir, const std::string& destDir,
                              const std::string& pattern, bool overwrite);
  static void deleteFolderFiles(const std::string& path, const std::string& pattern);
  // The same, unless there is no such folder.
  static void checkDeleteFolder(const std::string& path, const std::string& pattern);
  static void checkDeleteFolderItself(const std::string& path);  // when it is empty
  static void checkDelete(const std::string& path);
  // None when there is no such file; as a text without the mark of its encoding.
  static std::optional<std::string> loadFile(const std::string& path) { return ReadFile(path); }
  static std::optional<std::string> loadTxtFile(const std::string& path);
  static bool saveFile(const std::string& bytes, const std::string& path) { return WriteFile(path, bytes); }
  static bool saveFile(const std::string& bytes, const std::string& path, size_t offset, size_t length) {
    return saveFile(bytes.substr(offset, length), path);
  }
  static bool saveFileCheckDir(const std::string& bytes, const std::string& path);
  static bool saveTxtFileDefault(const std::string& path, const std::string& content) {
    return saveFile(content, path);
  }
  static bool saveTxtFileUTF8(const std::string& path, const std::string& content) {
    return saveFile(content, path);
  }
  static bool saveTxtFileUnicode(const std::string& path, const std::string& content);  // two bytes each
  static std::string GetBytesMD5(std::string_view fileBytes);
  static std::string ToHexString(std::string_view bts);

  // ---- Objects of any described class in files
  template <class T>
  static bool serializeData(const T& object, const std::string& path) {
    return saveFileCheckDir(ToJsonText(object, 1), path);
  }
  // None when there is no such file, or not all of it fits.
  template <class T>
  static std::optional<T> deserializeData(const std::string& path) {
    auto bytes = loadFile(path);
    return bytes ? deserializeDataBytes<T>(*bytes, path) : std::nullopt;
  }
  template <class T>
  static std::optional<T> deserializeDataBytes(const std::string& bytes, const std::string& name = "data") {
    T object{};
    return ReadObject(kType<T>, &object, bytes, name) ? std::optional<T>(std::move(object)) : std::nullopt;
  }
  // In files that only this installation reads.
  template <class T>
  static bool serializeObjectWithEncrypto(const T& object, const std::string& path) {
    std::string sealed = encryptoStream(ToJsonText(object));
    return !sealed.empty() && saveFileCheckDir(sealed, path);
  }
  template <class T>
  static std::optional<T> desrializeObjectWithDecrypto(const std::string& path) {
    auto sealed = loadFile(path);
    auto text = sealed ? decryptoStream(*sealed) : std::nullopt;
    return text ? deserializeDataBytes<T>(*text, path) : std::nullopt;
  }
  template <class T>
  static bool serializeDataCrypto(const T& object, const std::string& path) {
    return serializeObjectWithEncrypto(object, path);
  }
  template <class T>
  static std::optional<T> deserializeDataCrypto(const std::string& path) {
    return desrializeObjectWithDecrypto<T>(path);
  }
  static std::string encryptoStream(const std::string& bytes);
  static std::optional<std::string> decryptoStream(const std::string& bytes);

 private:
  static bool ReadObject(const Type& type, void* object, const std::string& text, const std::string& name);
};

// The inner layer of every message: Base64 with a letter put in at two places.
std::string Scramble(std::string_view bytes);
// None when it is no such text.
std::optional<std::string> Unscramble(std::string_view text);

}  // namespace game
