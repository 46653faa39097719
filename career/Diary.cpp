#include "career/Diary.h"

#include <iostream>
#include <nlohmann/json.hpp>

#include "engine/base/Files.h"
#include "engine/reflect/Json.h"

namespace career {
namespace {

using namespace engine;

// To the given width: numbers to the right, words to the left.
std::string Right(const std::string& text, size_t width) {
  return std::string(width - std::min(width, text.size()), ' ') + text;
}
std::string Left(const std::string& text, size_t width) {
  return text + std::string(width - std::min(width, text.size()), ' ');
}
std::string Tenths(double value) {
  std::string text = ToText(std::round(value * 10) / 10);
  return text.find('.') == text.npos ? text + ".0" : text;
}

template <class Key>
std::pair<Key, int> Most(const std::map<Key, int>& counts) {
  auto most = std::ranges::max_element(counts, {}, [](auto& one) { return one.second; });
  return most == counts.end() ? std::pair<Key, int>() : std::pair<Key, int>(*most);
}

}  // namespace

Diary::Diary(const server::Rules& rules, const std::string& player) : rules_(rules), player_(player) {
  auto text = ReadFile("data/texts/EN/tables.json");
  auto json = ParseJson(text.value_or("{}"), "texts");
  for (auto& [source, english] : json.items()) english_[source] = english.get<std::string>();
}

std::string Diary::NameOf(const std::string& text) const {
  auto english = english_.find(text);
  return english == english_.end() ? text : english->second;
}

std::string Diary::NameOfItem(int itemId) const {
  const game::itemConfig* item = rules_.items.Find(itemId);
  return item ? NameOf(item->name) : std::string(ToText(itemId));
}

void Diary::EndChapter() {
  chapters_.push_back(now);
  Chapter next;
  next.level = now.level + 1;
  next.seconds = now.seconds;
  next.days = now.days;
  next.held = now.held;
  now = next;
}

void Diary::Print() const {
  std::cout
      << "\n"
      << player_ << "\n"
      << "level  hours    days  made served      earned       spent        held  tier areas drawings worker  "
         "idle waiting for    short of            saves for (minutes until it is paid)\n";
  int64_t before = 0;
  for (const Chapter& chapter : chapters_) {
    auto [reason, seconds] = Most(chapter.waits);
    auto [material, times] = Most(chapter.missing);
    int idle = 0;
    for (auto& [what, wait] : chapter.waits) idle += wait;
    int64_t lasted = std::max<int64_t>(1, chapter.seconds - before);
    double share = double(idle) / double(lasted);
    double income = double(std::max<int64_t>(1, chapter.earned)) * 60 / double(lasted);
    std::string dream = "nothing";
    // The dearest that he could pay by the end of the level, or else the next one.
    for (auto& [missing, what] : chapter.dreams)
      if (missing <= chapter.earned || dream == "nothing")
        dream = Concat(what, " (", int(double(missing) / income + 0.5), ")");
    before = chapter.seconds;
    std::cout << Right(ToText(chapter.level), 5) << Right(Tenths(double(chapter.seconds) / 3600), 7)
              << Right(Tenths(chapter.days), 8) << Right(ToText(chapter.made), 6)
              << Right(ToText(chapter.served), 7) << Right(ToText(chapter.earned), 12)
              << Right(ToText(chapter.spent), 12) << Right(ToText(chapter.held), 12)
              << Right(Concat(chapter.tier, "/", chapter.openTier), 6) << Right(ToText(chapter.areas), 6)
              << Right(ToText(chapter.drawings), 9) << Right(ToText(chapter.bestWorker), 7)
              << Right(ToText(int(share * 100 + 0.5)) + " %", 6) << " " << Left(reason, 14)
              << Left(times ? NameOfItem(material) : "", 20) << dream << "\n";
  }
  auto print = [](const char* title, const auto& counts) {
    if (counts.empty()) return;
    std::cout << title;
    for (auto& [what, count] : counts) std::cout << "  " << what << ": " << count << "\n";
  };
  print("Gold came from\n", income);
  print("Gold went to\n", costs);
  print("Seconds went to\n", time);
  print("Refused without a reason\n", refused);
  std::cout << "Goals of the first seven days, reached on day\n";
  std::map<int, std::string> days;
  for (auto& [goal, day] : goals) days[day] += Concat(" ", goal);
  for (auto& [day, reached] : days) std::cout << "  " << day << ":" << reached << "\n";
  std::cout << "Achievements, and stages of their road, taken on day\n";
  for (auto& [day, taken] : achievements) std::cout << "  " << day << ":" << taken << "\n";
  for (const std::string& what : blocked) std::cout << "Never: " << what << "\n";
}

}  // namespace career
