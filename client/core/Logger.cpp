/*
 * Writes log lines, the plain and tagged ones only while ENABLED is set, and gathers the text
 * given to filed in memory until it is worth a write to the file.
 */
#include "client/core/Logger.h"

#include <fstream>

#include "engine/reflect/Enumerators.h"

namespace game {

void Logger::log(const std::string& message, const std::string& color) {
  if (ENABLED) WriteLog(LogKind::kInfo, Concat("<color=", color, ">", message, "</color>"));
}

void Logger::info(const std::string& message) {
  if (ENABLED) WriteLog(LogKind::kInfo, message);
}

void Logger::info(const std::string& message, E_LOG_TAG tag) {
  // Tags are bits: BATTLE (8) & BUFF (1024) is 0 and gets written, while BUFF itself is dropped;
  // NONE always passes.
  if (!ENABLED || int(tag) & int(m_ignoreTag)) return;
  WriteLog(LogKind::kInfo, Concat("[", EnumeratorName(tag), "]:", message));
}

void Logger::warning(const std::string& message) { WriteLog(LogKind::kWarning, message); }

void Logger::error(const std::string& message) {
  WriteLog(IS_MOBILE ? LogKind::kWarning : LogKind::kError, message);
}

void Logger::logException(const std::exception& exception) {
  WriteLog(LogKind::kException, exception.what());
}

void Logger::LogCallInfo(const char* caller) { WriteLog(LogKind::kInfo, Concat("[", caller, "] called")); }

void Logger::filed(const std::string& text) {
  m_logCache += text;
  // Exactly 4096 bytes still wait; the next byte writes them all.
  if (m_logCache.size() <= CACHE_LENGTH) return;
  std::ofstream file(LOG_PATH, std::ios::app);
  if (!(file << m_logCache).flush()) error(Concat("cannot write ", LOG_PATH));
  // Emptied even after a failed write, so the cache cannot grow without end.
  m_logCache.clear();
}

void Logger::init() {
  LOG_PATH = "log.txt";
#ifdef __ANDROID__
  IS_MOBILE = true;
#endif
}

}  // namespace game
