#pragma once
#include <map>

#include "client/config/MarketRules.h"
#include "server/Database.h"

namespace server {

using namespace game;

struct Rules;

// A thing that is traded.
struct Ware {
  int type = 0;             // MarketKind
  int id = 0, quality = 0;  // of equipment the drawing; an item has no quality
  auto operator<=>(const Ware&) const = default;
};

// What a player has in one of his booths.
struct Listing {
  std::string owner;
  int booth = 0;
  int kind = 0;  // kMarketItemType
  Ware ware;
  int money = 0, price = 0, timeIndex = 0;
  int begun = 0, ends = 0;
  int left = 0;       // pieces that are still to be traded
  int64_t waits = 0;  // for him: money, or pieces that he asked for
  int64_t paid = 0;   // how much of that money is from other players
  int since = 0;      // when residents began to think of the next piece, ...
  int pause = 0;      // ... and how long they do; 0: it is nothing for them
  int first = 0;      // before that moment none of them comes

  bool IsOpen(int now) const { return left > 0 && ends > now; }
  // With what residents have bought or brought by then.
  Listing At(int now) const;
  // How many pieces others can still have then, or bring.
  int LeftAt(int now) const;
  // Somebody has traded pieces of it.
  void Trade(int pieces);

 private:
  // Pieces that residents trade by then; moves `from` on to where they began to think of the next one.
  int TradedBy(int now, int& from) const;
};

// All listings, those of players who are away too. They lie in the accounts' database and in memory.
class Market {
 public:
  explicit Market(Database& database);

  // What a refused change has written is forgotten with it: to be called before anything else in a turn.
  void Refresh();
  // By their booths, as they were last written.
  std::vector<Listing> Of(const std::string& owner) const;
  // Those that are for one ware.
  std::vector<const Listing*> For(kMarketItemType kind, const Ware& ware) const;
  void Put(const Listing& listing);
  void Remove(const Listing& listing);

 private:
  using Key = std::pair<std::string, int>;
  using Subject = std::pair<int, Ware>;
  void Hold(const Listing& listing);
  void Drop(const Key& key);
  void Count();

  Database& database_;
  int64_t version_ = -1;  // of what memory holds
  std::map<Key, Listing> all_;
  std::map<Subject, std::map<Key, const Listing*>> bySubject_;  // into `all_`
};

}  // namespace server
