// A page of the trading hall while players have set out 10,000 things: what an open hall costs the server every few
// seconds. The whole way of a request, without HTTP.
#include <benchmark/benchmark.h>

#include "client/messages/MarketMessages.h"
#include "server/Now.h"
#include "server/Traders.h"
#include "tests/server/Guest.h"

namespace {

using namespace game;

constexpr int kListings = 10'000, kBooths = 8, kLevel = 60;

struct Hall {
  Hall() {
    guest.LogIn();
    server::Player player = guest.Record();
    player.data.level = kLevel;
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);

    const server::Rules& rules = play.game->rules;
    std::vector<server::Ware> wares;
    // Takes only pieces that have a usual price in gold and are open at the player's level; the
    // listings below compute their prices from that usual price.
    for (const EquipQualityConfig* piece : rules.pieces.All())
      if (server::Ware ware{kMarketEquipment, piece->equip_id, piece->quality};
          server::UsualPrice(ware, kMarketGold, rules) && server::IsOpen(ware, kLevel, rules))
        wares.push_back(ware);
    for (const itemConfig* item : rules.items.All())
      if (server::Ware ware{kMarketItem, item->id, 0}; server::UsualPrice(ware, kMarketGold, rules))
        wares.push_back(ware);
    // One transaction around all 10,000 listings, so that they are not committed one by one.
    play.game->accounts.Storage().Run("BEGIN");
    for (int i = 0; i < kListings; ++i) {
      server::Listing listing;
      // Eight booths to an owner make 1250 owners: listing 17 is booth 2 of "somebody 2". The kind
      // changes after every two listings, so each owner has both kinds.
      listing.owner = Concat("somebody ", i / kBooths);
      listing.booth = i % kBooths + 1;
      listing.kind = i / 2 % 2;
      listing.ware = wares[size_t(i * 7) % wares.size()];
      listing.price = int(server::UsualPrice(listing.ware, kMarketGold, rules)) * 2;
      listing.begun = int(server::Now());
      // Two days ahead in seconds, 172,800, so that no listing runs out during the measurement.
      listing.ends = listing.begun + 48 * 3600;
      listing.left = 5;
      play.game->market.Put(listing);
    }
    play.game->accounts.Storage().Run("COMMIT");
  }

  // Must stand before guest, which is made from it.
  servertest::Play play;
  servertest::Guest guest{play};
};

// 0: a class of equipment, 1: all weapons, 2: the latest of all, 3: materials and boxes.
void MarketPage(benchmark::State& state) {
  // Filled once, before the first loop is timed, and then shared by all four pages.
  static Hall hall;
  Request_Market_OneItemList request;
  if (state.range(0) == 0) request.subTypesList = {1};
  if (state.range(0) == 1) request.subTypesList = {1, 2, 3, 4, 5, 8, 6, 7};
  request.findAllItem = state.range(0) == 2;
  request.itemType = state.range(0) == 3 ? kMarketItem : kMarketEquipment;
  for (auto _ : state) {
    state.PauseTiming();
    // The text is written anew for each call while the clock stands still; only Take is measured.
    std::string text = hall.guest.TextOf(request);
    state.ResumeTiming();
    benchmark::DoNotOptimize(hall.play.game->Take(hall.guest.session, text));
  }
  state.counters["wares"] =
      double(hall.guest.Ask<Response_Market_OneItemList>(request).sellOneItemList.size());
}
BENCHMARK(MarketPage)->DenseRange(0, 3)->Unit(benchmark::kMicrosecond);

}  // namespace
