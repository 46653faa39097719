#pragma once
#include <nlohmann/json.hpp>

#include "client/Client.h"
#include "engine/base/Files.h"
#include "engine/reflect/Json.h"

namespace game {

// The ciphers of messages and stored files: DES in CBC mode, as the protocol wants it. The request's key changes
// with the gate's answer and with every login.
struct FileUtils {
  // ---- The key in force; written on the main thread, read by the sending one too
  static void SetDkkIndex(int idx);  // one of Protocol::keys, as the gate chose
  static int GetDkkIndex();
  static void OverrideEncByDkk() { SetDkkIndex(GetDkkIndex()); }  // back to it, before each login
  static void SetEnc(const std::string& enc);                     // the session's own
  static std::string GetEnc();
  static void SetBindEnc(const std::string& bindenc);
  static void SetFirstEnc(int st) { SetEnc(GenFirstEnc(st)); }
  // The key of a day, from the server's time.
  static std::string GenFirstEnc(int st);

  // ---- Messages. An empty answer (and a line in the log) when the key or the data does not fit
  static std::string ReqEnc(std::string_view bytes);  // to hexadecimal digits
  static std::string ReqDec(std::string_view hex);
  static std::string BindRoleEnc(std::string_view bytes);
  static std::string BindRoleDec(std::string_view hex);

  // None when the key has no 8 characters, or the data is damaged.
  static std::optional<std::string> Encrypt(std::string_view bytes, const std::string& key,
                                            const std::string& iv);
  static std::optional<std::string> Decrypt(std::string_view bytes, const std::string& key,
                                            const std::string& iv);

  // ---- Files, as scripts use them: complete paths, folders that end in "/". What fails is logged
  static void checkAndCreateDirectory(const std::string& path);
  static void copyFile(const std::string& src, const std::string& dest, bool overwrite);
  // The files directly in the folder whose names match: "*" and "?" stand for others, and nothing for all.
  static void copyFolderFiles(const std::string& srcDir, const std::string& destDir,
                              const std::string& pattern, bool overwrite);
  static void deleteFolderFiles(const std::string& path, const std::string& pattern);
  static void checkDelete(const std::string& path);  // a file, or a folder that is empty
  // None when there is no such file; as a text without the mark of its encoding.
  static std::optional<std::string> loadFile(const std::string& path) { return ReadFile(path); }
  static std::optional<std::string> loadTxtFile(const std::string& path);
  static bool saveFile(const std::string& bytes, const std::string& path) { return WriteFile(path, bytes); }

  // ---- Objects in files that only this installation reads
  template <class T>
  static bool serializeObjectWithEncrypto(const T& object, const std::string& path) {
    return saveFile(encryptoStream(ToJsonText(object)), path);
  }
  template <class T>
  static std::optional<T> desrializeObjectWithDecrypto(const std::string& path) {
    auto sealed = loadFile(path);
    auto text = sealed ? decryptoStream(*sealed) : std::nullopt;
    if (!text) return std::nullopt;
    T object{};
    FromJson(ParseJson(*text, path), object);
    return object;
  }
  static std::string encryptoStream(const std::string& bytes);
  static std::optional<std::string> decryptoStream(const std::string& bytes);
};

// Digests as scripts compare them.
struct EncryptoUtils {
  static std::string MD5Encrypt(const std::string& data);   // in small letters
  static std::string EncryptSHA1(const std::string& text);  // A9-99-3E-...
  // The same key twice gives the bytes back.
  static std::string XORBytes(std::string bytes, const std::string& key);
};

// The inner layer of every message: Base64 with a letter put in at two places.
std::string Scramble(std::string_view bytes);
// None when it is no such text.
std::optional<std::string> Unscramble(std::string_view text);

}  // namespace game
