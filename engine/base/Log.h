#pragma once
#include <functional>
#include <string>

#include "engine/base/Text.h"

namespace engine {

enum class LogKind { kDebug, kInfo, kWarning, kError, kException };

struct LogEntry {
  LogKind kind = LogKind::kInfo;
  std::string text;
  // Calls that led here, innermost first; only errors and exceptions have it.
  std::string stack;
};

// Writes one line to the terminal and hands the entry to every listener. May be called from any thread; the
// listeners run there too.
void WriteLog(LogKind kind, std::string text);

// Adds a listener for every entry; returns the number that removes it.
int AddLogListener(std::function<void(const LogEntry&)> listener);
void RemoveLogListener(int id);
// Lines of a lesser kind are neither written nor heard; kInfo at the start.
void SetLogLevel(LogKind least);

template <class... Parts>
void LogDebug(const Parts&... parts) {
  WriteLog(LogKind::kDebug, Concat(parts...));
}
template <class... Parts>
void LogInfo(const Parts&... parts) {
  WriteLog(LogKind::kInfo, Concat(parts...));
}
template <class... Parts>
void LogWarning(const Parts&... parts) {
  WriteLog(LogKind::kWarning, Concat(parts...));
}
template <class... Parts>
void LogError(const Parts&... parts) {
  WriteLog(LogKind::kError, Concat(parts...));
}

// Runs code that must not stop the frame: an exception is logged with where it happened.
template <class Code>
bool Guarded(std::string_view where, Code&& code) {
  try {
    code();
    return true;
  } catch (const std::exception& e) {
    WriteLog(LogKind::kException, Concat(where, ": ", e.what()));
    return false;
  }
}

}  // namespace engine
