/*
 * Keeps the account of one career and prints it as tables. While he plays, others write into the
 * open chapter, the open day and the public maps; EndChapter and EndDay put the open ones away and
 * begin new ones. Print shows the chapters put away, then the days, then the totals by cause, so a
 * level or day that is still open has no row. Names go through a table of English texts that the
 * constructor reads once.
 */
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
  // A text longer than the width is not cut but pushes the line to the right; without the min the
  // subtraction would wrap round.
  return std::string(width - std::min(width, text.size()), ' ') + text;
}
std::string Left(const std::string& text, size_t width) {
  return text + std::string(width - std::min(width, text.size()), ' ');
}
std::string Hundredths(double value) {
  // Padded to three digits so that one stands before the point: 0.05 becomes "5", then "005", then
  // "0.05".
  std::string text = ToText(std::lround(value * 100));
  text.insert(0, 3 - std::min<size_t>(3, text.size()), '0');
  return text.insert(text.size() - 2, ".");
}

template <class Key>
std::pair<Key, int> Most(const std::map<Key, int>& counts) {
  // Of equal counts the first key wins. An empty map gives an empty key and 0, which Print relies
  // on.
  auto most = std::ranges::max_element(counts, {}, [](auto& one) { return one.second; });
  return most == counts.end() ? std::pair<Key, int>() : std::pair<Key, int>(*most);
}

}  // namespace

Diary::Diary(const server::Rules& rules, const std::string& player) : rules_(rules), player_(player) {
  // Without the file the table stays empty, and NameOf gives back the source text.
  auto text = ReadFile("data/texts/EN/tables.json");
  auto json = ParseJson(text.value_or("{}"), "texts");
  // Names are one text each; sentences may have forms for one and for many.
  for (auto& [source, english] : json.items())
    if (english.is_string()) english_[source] = english.get<std::string>();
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
  // Level, time, days and gold held run on into the next chapter; its sums, such as earned and
  // spent, begin at zero.
  next.level = now.level + 1;
  next.seconds = now.seconds;
  next.days = now.days;
  next.held = now.held;
  now = next;
}

void Diary::EndDay() {
  days_.push_back(today);
  today = {};
}

std::vector<int64_t> Diary::Reached() const {
  std::vector<int64_t> seconds;
  for (const Chapter& chapter : chapters_) seconds.push_back(chapter.seconds);
  return seconds;
}

// What is new: a level, a drawing, an area, somebody or something that he has for the first time.
void Diary::PrintDays() const {
  std::cout << "  day level        gold  gems  new\n";
  int before = 0;
  for (size_t i = 0; i < days_.size(); ++i) {
    const Day& day = days_[i];
    std::cout << Right(ToText(i + 1), 5) << Right(ToText(day.level), 6) << Right(ToText(day.gold), 12)
              << Right(ToText(day.gems), 6) << Right(ToText(day.news - before), 5) << "\n";
    // The news of a day is a running total, so the day before is taken off: totals of 10 and 14
    // print as 10 and 4.
    before = day.news;
  }
}

void Diary::Print() const {
  std::cout
      << "\n"
      << player_ << "\n"
      << "level  from h  minutes  day  made served suggested      earned       spent        held  tier areas "
         "drawings fragments worker  "
         "idle waiting for    short of            saves for (minutes until it is paid)\n";
  int64_t before = 0;
  int day = 1;
  for (const Chapter& chapter : chapters_) {
    auto [reason, seconds] = Most(chapter.waits);
    auto [material, times] = Most(chapter.missing);
    int idle = 0;
    for (auto& [what, wait] : chapter.waits) idle += wait;
    // At least one second, as it is divided by below. The seconds of a chapter are a running
    // total, so the end of the chapter before is taken off.
    int64_t lasted = std::max<int64_t>(1, chapter.seconds - before);
    double share = double(idle) / double(lasted);
    // Gold per minute: 6000 earned in 1200 seconds is 300, so a dream that lacks 1500 is shown
    // with 5 minutes. The floor of 1 keeps the income above zero.
    double income = double(std::max<int64_t>(1, chapter.earned)) * 60 / double(lasted);
    std::string dream = "nothing";
    // The dearest that he could pay by the end of the level, or else the next one.
    for (auto& [missing, what] : chapter.dreams)
      if (missing <= chapter.earned || dream == "nothing")
        dream = Concat(what, " (", int(double(missing) / income + 0.5), ")");
    std::cout << Right(ToText(chapter.level), 5) << Right(Hundredths(double(before) / 3600), 8)
              << Right(ToText(lasted / 60), 9) << Right(ToText(day), 5) << Right(ToText(chapter.made), 6)
              << Right(ToText(chapter.served), 7) << Right(ToText(chapter.suggested), 10)
              << Right(ToText(chapter.earned), 12) << Right(ToText(chapter.spent), 12)
              << Right(ToText(chapter.held), 12) << Right(Concat(chapter.tier, "/", chapter.openTier), 6)
              << Right(ToText(chapter.areas), 6) << Right(ToText(chapter.drawings), 9)
              << Right(ToText(chapter.fragments), 10) << Right(ToText(chapter.bestWorker), 7)
              << Right(ToText(int(share * 100 + 0.5)) + " %", 6) << " " << Left(reason, 14)
              << Left(times ? NameOfItem(material) : "", 20) << dream << "\n";
    before = chapter.seconds;
    // The next level begins on the day on which this one ended.
    day = int(chapter.days) + 1;
  }
  PrintDays();
  auto print = [](const char* title, const auto& counts) {
    if (counts.empty()) return;
    std::cout << title;
    for (auto& [what, count] : counts) std::cout << "  " << what << ": " << count << "\n";
  };
  print("Gold came from\n", income);
  print("Gold went to\n", costs);
  print("Gems came from\n", gems);
  print("Fragments of drawings came from\n", fragments);
  print("Seconds went to\n", time);
  print("Refused without a reason\n", refused);
  std::cout << "Goals of the first seven days, reached on day\n";
  std::map<int, std::string> days;
  // Turned round from goals with their day to days with their goals, so that the goals of one day
  // share a line.
  for (auto& [goal, day] : goals) days[day] += Concat(" ", goal);
  for (auto& [day, reached] : days) std::cout << "  " << day << ":" << reached << "\n";
  std::cout << "Achievements, and stages of their road, taken on day\n";
  for (auto& [day, taken] : achievements) std::cout << "  " << day << ":" << taken << "\n";
  std::cout << "Tasks of the main line, and the minutes for which each was open\n ";
  for (auto one = tasks.begin(); one != tasks.end(); ++one) {
    // A task counts as open until the next one is seen: seen at 600 and 1500 seconds, the first
    // was open for 15 minutes. The last has no end yet.
    auto next = std::next(one);
    std::cout << " " << one->first << ":"
              << (next == tasks.end() ? "open" : ToText((next->second - one->second) / 60));
  }
  std::cout << "\n";
  for (const std::string& what : blocked) std::cout << "Never: " << what << "\n";
}

}  // namespace career
