#pragma once
#include <optional>
#include <string>

#include "client/Client.h"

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
};

// The inner layer of every message: Base64 with a letter put in at two places.
std::string Scramble(std::string_view bytes);
// None when it is no such text.
std::optional<std::string> Unscramble(std::string_view text);

}  // namespace game
