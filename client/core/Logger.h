#pragma once
#include "client/Client.h"
#include "engine/base/Log.h"

namespace game {

// Subjects of debug lines.
enum class E_LOG_TAG {
  NONE = 0,
  ACTOR = 1,
  AIREACT = 2,
  GAME_STATE = 4,
  BATTLE = 8,
  LEVEL = 16,
  HUD = 32,
  CONFIG = 64,
  UI = 128,
  NETWORK = 256,
  AUDIO = 512,
  BUFF = 1024,
  ALL = 1024
};

// What the game does, step by step, for whoever looks for a fault: silent until somebody sets ENABLED. Warnings and errors
// are always written.
struct Logger {
  static constexpr int CACHE_LENGTH = 4096;

  static inline bool ENABLED = false;
  static inline bool IS_MOBILE = false;  // errors are warnings there
  static inline E_LOG_TAG m_ignoreTag = E_LOG_TAG::BUFF;

  // A line of several parts, put together only when it is written.
  template <class... Parts>
  static void Debug(const Parts&... parts) {
    if (ENABLED) [[unlikely]]
      log(Concat(parts...), "#ffffff");
  }

  static void log(const std::string& message, const std::string& color);
  static void info(const std::string& message);
  static void info(const std::string& message, E_LOG_TAG tag);
  static void warning(const std::string& message);
  static void error(const std::string& message);
  static void logException(const std::exception& exception);
  static void LogCallInfo(const char* caller = __builtin_FUNCTION());

  // Gathers lines, and adds them to the file LOG_PATH once they are long enough. For the main thread alone.
  static void filed(const std::string& text);
  static void init();

  static inline std::string LOG_PATH = "log.txt", m_logCache;
};

}  // namespace game
