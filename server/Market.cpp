/*
 * Keeps the players' listings in the database and mirrors them in memory, once by owner and booth
 * and once by kind and ware. Put and Remove write the row, raise the stored version and then
 * change the mirror. Refresh loads everything anew when the stored version differs from the one in
 * memory, so it has to run before the mirror is read. What residents trade is not written as time
 * passes: a Listing works it out for the moment asked.
 */
#include "server/Market.h"

#include <nlohmann/json.hpp>

#include "engine/reflect/Json.h"
#include "server/People.h"

namespace server {

Listing Listing::At(int now) const {
  Listing listing = *this;
  // Residents stop at the end of the listing, hence the smaller time. TradedBy moves the copy's
  // `since` on, so the same pieces are not counted again from the copy.
  listing.Trade(TradedBy(std::min(now, ends), listing.since));
  return listing;
}

int Listing::LeftAt(int now) const {
  if (ends <= now) return 0;
  // A scratch value takes the moved time, so looking changes nothing.
  int from = since;
  return left - TradedBy(now, from);
}

int Listing::TradedBy(int now, int& from) const {
  return pause > 0 && now >= first ? TimesSince(from, now, pause, left) : 0;
}

void Listing::Trade(int pieces) {
  auto what = kMarketItemType(kind);
  left -= pieces;
  // Three pieces sold add three times the price after tax; for other kinds they add 3, the pieces
  // themselves.
  waits += what == kMarketItemType::selfSell ? pieces * AfterTax(what, money, timeIndex, price) : pieces;
}

Market::Market(Database& database) : database_(database) {
  for (const char* table : {
           "CREATE TABLE IF NOT EXISTS listing (owner TEXT, booth INTEGER, record TEXT NOT NULL, "
           "PRIMARY KEY (owner, booth)) WITHOUT ROWID",
           "CREATE TABLE IF NOT EXISTS market (version INTEGER)",
           "INSERT INTO market SELECT 0 WHERE NOT EXISTS (SELECT * FROM market)",
       })
    database_.Run(table);
}

void Market::Refresh() {
  int64_t version = ToNumber<int64_t>(database_.Run("SELECT version FROM market")[0][0]).value_or(0);
  if (version == version_) return;
  version_ = version;
  all_.clear();
  bySubject_.clear();
  for (auto& row : database_.Run("SELECT record FROM listing")) {
    Listing listing;
    FromJson(ParseJson(row[0], "listing"), listing);
    Hold(listing);
  }
}

std::vector<Listing> Market::Of(const std::string& owner) const {
  std::vector<Listing> found;
  for (auto next = all_.lower_bound({owner, 0}); next != all_.end() && next->first.first == owner; ++next)
    found.push_back(next->second);
  return found;
}

std::vector<const Listing*> Market::For(kMarketItemType kind, const Ware& ware) const {
  // The pointers lead into `all_` and hold until their listing is put again or removed, or Refresh
  // reloads.
  std::vector<const Listing*> found;
  if (auto keys = bySubject_.find({int(kind), ware}); keys != bySubject_.end())
    for (auto& [key, listing] : keys->second) found.push_back(listing);
  return found;
}

void Market::Put(const Listing& listing) {
  database_.Run("INSERT OR REPLACE INTO listing VALUES (?, ?, ?)", listing.owner, listing.booth,
                ToJsonText(listing));
  Count();
  Hold(listing);
}

void Market::Remove(const Listing& listing) {
  database_.Run("DELETE FROM listing WHERE owner = ? AND booth = ?", listing.owner, listing.booth);
  Count();
  Drop({listing.owner, listing.booth});
}

// Memory and table take the same number, so an own write causes no reload. If the write is undone,
// the table is back at 7 while memory has 8, and Refresh notices.
void Market::Count() { database_.Run("UPDATE market SET version = ?", ++version_); }

void Market::Hold(const Listing& listing) {
  Key key{listing.owner, listing.booth};
  // The booth may now hold another ware, whose old entry in the index would otherwise remain.
  Drop(key);
  const Listing& held = all_[key] = listing;
  bySubject_[{listing.kind, listing.ware}][key] = &held;
}

void Market::Drop(const Key& key) {
  auto held = all_.find(key);
  if (held == all_.end()) return;
  Subject subject{held->second.kind, held->second.ware};
  // The index points into `all_`, so its entry goes first.
  bySubject_[subject].erase(key);
  if (bySubject_[subject].empty()) bySubject_.erase(subject);
  all_.erase(held);
}

}  // namespace server
