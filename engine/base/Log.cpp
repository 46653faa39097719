/*
 * Filters, cleans and prints log lines, then hands each to the listeners. WriteLog does this on
 * the calling thread: the level check comes first, so a dropped line costs little, and control
 * characters go before anyone sees the text. One mutex guards the listener map and its counter;
 * the level is atomic and needs no lock.
 */
#include "engine/base/Log.h"

#include <cxxabi.h>
#include <execinfo.h>

#include <atomic>
#include <cstdio>
#include <map>
#include <memory>
#include <mutex>

namespace engine {
namespace {

using Listener = std::function<void(const LogEntry&)>;

std::mutex gMutex;
int gNextListener = 1;
std::atomic<LogKind> gLeast = LogKind::kInfo;

std::map<int, std::shared_ptr<Listener>>& Listeners() {
  static auto* listeners =
      new std::map<int, std::shared_ptr<Listener>>;  // threads write until the process ends
  return *listeners;
}

std::string Stack() {
  void* calls[32];
  int count = backtrace(calls, 32);
  char** names = backtrace_symbols(calls, count);
  std::string text;
  // Leaves out the three innermost calls, those nearest to this function.
  for (int i = 3; names && i < count; ++i) {
    std::string line = names[i];
    // A line such as "app(name+0x12) [0x34]" is cut to "name"; one without a name, "app(+0x12)",
    // stays whole.
    size_t from = line.find('('), to = line.find('+', from);
    if (from != std::string::npos && to != std::string::npos && to > from + 1) {
      line = line.substr(from + 1, to - from - 1);
      int status = 0;
      if (char* plain = abi::__cxa_demangle(line.c_str(), nullptr, nullptr, &status)) {
        line = plain;
        free(plain);
      }
    }
    text += line + '\n';
  }
  free(names);
  return text;
}

// What others wrote must not move the terminal's cursor.
void HideControls(std::string& text) {
  for (size_t i = 0; i < text.size(); ++i) {
    char& c = text[i];
    // Where char is signed, bytes of longer UTF-8 characters are negative; c >= 0 keeps them from
    // being taken for controls.
    if ((c >= 0 && c < ' ' && c != '\n' && c != '\t') || c == 0x7F) c = '?';
    // U+0080 to U+009F: some terminals obey those too.
    if (c == '\xC2' && i + 1 < text.size() && uint8_t(text[i + 1]) < 0xA0) c = text[i + 1] = '?';
  }
}

}  // namespace

void WriteLog(LogKind kind, std::string text) {
  if (kind < gLeast) return;
  HideControls(text);
  static constexpr const char* kNames[] = {"debug: ", "", "warning: ", "error: ", "exception: "};
  std::fprintf(stderr, "%s%s\n", kNames[int(kind)], text.c_str());
  LogEntry entry{kind, std::move(text), {}};
  std::map<int, std::shared_ptr<Listener>> listeners;
  {
    std::lock_guard lock(gMutex);
    // Copied under the lock but called outside it, so a listener may add or remove listeners
    // without a deadlock. The shared pointers keep a listener alive that another thread removes
    // meanwhile; it may still get this entry.
    listeners = Listeners();
  }
  if (listeners.empty()) return;
  if (kind >= LogKind::kError) entry.stack = Stack();
  for (auto& [id, listener] : listeners) (*listener)(entry);
}

int AddLogListener(Listener listener) {
  std::lock_guard lock(gMutex);
  Listeners()[gNextListener] = std::make_shared<Listener>(std::move(listener));
  return gNextListener++;
}

void RemoveLogListener(int id) {
  std::lock_guard lock(gMutex);
  Listeners().erase(id);
}

void SetLogLevel(LogKind least) { gLeast = least; }

}  // namespace engine
