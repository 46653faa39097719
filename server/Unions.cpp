/*
 * Holds the unions in memory and in the database, and lets a request work on copies of its own.
 * Loading first builds the unions of the residents' table, then lets saved records take their
 * place. Within a request a draft goes before the held union, and an empty draft stands for a
 * dissolved one. Keep writes the drafts to the database and Settle moves them into memory; Settle
 * also clears them, so Keep has to run first.
 */
#include "server/Unions.h"

#include <nlohmann/json.hpp>

#include "client/config/PeopleNames.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"
#include "server/Now.h"
#include "server/Rules.h"
#include "server/UnionLife.h"

namespace server {
namespace {

Union Begin(const UnionRow& row, int founded, const Rules& rules) {
  Union one;
  one.id = ToText(row.id);
  one.name = row.name;
  one.founded = founded;
  one.places = row.places;
  OpenDoor(one, row);
  // It has researched what a smaller one could.
  constexpr int kFundsOfLevel = 500;
  one.funds = row.level * kFundsOfLevel;
  for (const UnionTechnologyConfig* science : rules.sciences.All())
    if (science->need_level < row.level) {
      int& level = one.sciences[science->big_type];
      // Several rows may share a big_type, so the highest level stays whatever their order. A
      // union of level 3 gets the rows that need level 1 or 2.
      level = std::max(level, science->technology_level);
    }
  one.sciences[int(EUnionScienceType::UnionLevelUp)] = row.level;
  one.nextGuest = founded + rules.Unions().guest_pause;
  // Who has played for the longest time leads it.
  const Resident* first = nullptr;
  for (const Resident* resident : rules.townspeople.All()) {
    if (resident->union_id != row.id) continue;
    one.members.push_back({.userId = ToText(resident->id), .since = founded});
    // With equal hours the one who comes first in the table stays ahead.
    if (!first || resident->hours > first->hours) first = resident;
  }
  if (first) one.Find(ToText(first->id))->job = int(EUnionJob::President);
  return one;
}

}  // namespace

// ---- All of them

Unions::Unions(Database& database, const Rules& rules, int townFounded)
    : database_(database), townFounded_(townFounded) {
  database_.Run("CREATE TABLE IF NOT EXISTS unions (id INTEGER PRIMARY KEY, record TEXT NOT NULL)");
  for (const UnionRow* row : rules.unions.All()) Hold(Begin(*row, townFounded, rules));
  for (auto& row : database_.Run("SELECT id, record FROM unions")) {
    int id = ToNumber<int>(row[0]).value_or(0);
    // Counted before dissolved rows are skipped, so that a new union does not get the number of an
    // old one.
    last_ = std::max(last_, id);
    if (row[1].empty()) continue;  // dissolved
    Union one;
    auto json = ParseJson(row[1], "union " + row[0]);
    FromJson(json, one);
    if (one.IsOver(int(Now()))) continue;
    // Hold files a union under the id inside its record, so an id unlike its row's could push out
    // another union.
    if (one.id == row[0] && (one.deserted || !one.members.empty()))
      Hold(one);
    else
      LogError("The record of union ", row[0], " is damaged");
  }
}

bool Unions::HasHad(const std::string& id) const {
  int number = ToNumber<int>(id).value_or(0);
  return number >= kFirstPlayersUnion && number <= last_;
}

void Unions::Hold(const Union& one) {
  int id = ToNumber<int>(one.id).value();
  // This forgets the homes of members who have left since. It erases the held entry, so `one` must
  // not be that entry itself.
  Drop(id);
  for (const Comrade& comrade : one.members)
    if (!IsResident(comrade.userId)) homes_[comrade.userId] = id;
  all_[id] = one;
  last_ = std::max(last_, id);
}

void Unions::Drop(int id) {
  auto held = all_.find(id);
  if (held == all_.end()) return;
  // Only homes that still point here go. If a player moves from union 7 to 5, Settle holds 5
  // first, and dropping the old 7 must leave his new home alone.
  for (const Comrade& comrade : held->second.members)
    if (auto home = homes_.find(comrade.userId); home != homes_.end() && home->second == id)
      homes_.erase(home);
  all_.erase(held);
}

// ---- Those of one request

const Union* UnionDrafts::Find(const std::string& id) {
  auto number = NumberOfId(id);
  if (!number) return nullptr;
  if (auto draft = drafts_.find(*number); draft != drafts_.end())
    return draft->second ? &*draft->second : nullptr;
  auto held = unions_.all_.find(*number);
  if (held == unions_.all_.end() || held->second.IsOver(now_)) return nullptr;
  // Nothing is due yet, so the held one serves without a copy. Otherwise a draft lives through
  // what was due, and later calls find that draft.
  if (held->second.nextEvent > now_) return &held->second;
  Union& draft = Change(held->second);
  Live(draft, now_, unions_.townFounded_, rules_);
  return &draft;
}

const Union* UnionDrafts::Of(const std::string& userId) {
  // Drafts come first because homes_ knows nothing of who joined during this request.
  for (auto& [id, draft] : drafts_)
    if (draft && !IsResident(userId) && draft->Find(userId)) return &*draft;
  auto home = unions_.homes_.find(userId);
  const Union* found = home == unions_.homes_.end() ? nullptr : Find(ToText(home->second));
  // He may have left in the draft while homes_ still names the union.
  return found && found->Find(userId) ? found : nullptr;
}

std::vector<const Union*> UnionDrafts::All() const {
  std::vector<const Union*> all;
  for (auto& [id, one] : unions_.all_) {
    auto draft = drafts_.find(id);
    if (draft == drafts_.end() && !one.IsOver(now_)) all.push_back(&one);
    if (draft != drafts_.end() && draft->second) all.push_back(&*draft->second);
  }
  return all;
}

Union& UnionDrafts::Change(const Union& one) {
  std::optional<Union>& draft = drafts_[ToNumber<int>(one.id).value()];
  if (!draft) draft = one;
  return *draft;
}

Union& UnionDrafts::Found(const std::string& name) {
  Union one;
  // last_ grows only once Settle holds the union, so a second founding before that would get the
  // same draft.
  one.id = ToText(unions_.last_ + 1);
  one.name = name;
  one.founded = now_;
  one.nextGuest = now_ + rules_.Unions().first_guest;
  return Change(one);
}

// The empty entry has to stay: it hides the held union from Find, has Keep write an empty record
// and has Settle drop the union.
void UnionDrafts::Dissolve(const Union& one) { drafts_[ToNumber<int>(one.id).value()].reset(); }

std::vector<std::pair<std::string, UnionTale>> UnionDrafts::TakeTales() {
  std::vector<std::pair<std::string, UnionTale>> tales;
  for (auto& [id, draft] : drafts_)
    if (draft)
      for (UnionTale& tale : std::exchange(draft->tales, {})) tales.emplace_back(draft->id, std::move(tale));
  return tales;
}

void UnionDrafts::Keep() {
  for (auto& [id, draft] : drafts_)
    unions_.database_.Run("INSERT OR REPLACE INTO unions VALUES (?, ?)", id, draft ? ToJsonText(*draft) : "");
}

void UnionDrafts::Settle() {
  for (auto& [id, draft] : drafts_) draft ? unions_.Hold(*draft) : unions_.Drop(id);
  drafts_.clear();
}

}  // namespace server
