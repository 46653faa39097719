// Heroes of some fame, who come one after the other for gold.
#include "client/messages/HeroMessages.h"
#include "server/Heroes.h"
#include "server/Told.h"

namespace server {
namespace {

using State = EHeroExchangeState;

bool IsTaken(const Player& player, int id) { return std::ranges::count(player.exchangedHeroes, id); }

// AnyHero makes a whole hero first, and the row then replaces his name. Gender and dress are
// replaced together, and only when the row's model is found; otherwise he keeps those that were
// drawn.
HeroInfo HeroOf(const ExchangeRow& row, const Rules& rules) {
  HeroInfo hero = AnyHero(row.hero, row.aptitude, rules);
  hero.nickName = row.name;
  if (const modelconfig* model = rules.models.Find(row.model)) {
    hero.gender = int(model->GetGender());
    hero.roleDress = model->ToRoleDress();
  }
  return hero;
}

// Each waits until the one before him has come.
std::vector<ExchangeHeroInfo> OffersFor(const Player& player, const Rules& rules) {
  std::vector<ExchangeHeroInfo> offers;
  // Stays true up to and including the first hero who has not been taken, so at most one offer is
  // Idle. With the first of three taken the states are Unlock, Idle, Lock.
  bool isOpen = true;
  for (const ExchangeRow* row : rules.exchangeHeroes.All()) {
    ExchangeHeroInfo& offer = offers.emplace_back();
    offer.id = row->id;
    offer.heroInfo = HeroOf(*row, rules);
    offer.unlockLevel = row->level;
    offer.unlockCost = row->gold;
    bool isTaken = IsTaken(player, row->id);
    // Taken is asked first, so a hero who has come stays Unlock even if one before him has not.
    offer.exchangeState = int(isTaken ? State::Unlock : isOpen ? State::Idle : State::Lock);
    isOpen = isOpen && isTaken;
  }
  return offers;
}

Response_Hero_ExchangeList ShowOffers(Turn& turn, const Request_Hero_ExchangeList&) {
  Response_Hero_ExchangeList reply;
  reply.exchangeHeroList = OffersFor(turn.Me(), turn.rules);
  return reply;
}

Response_Hero_Exchange Exchange(Turn& turn, const Request_Hero_Exchange& request) {
  Player& player = turn.Change();
  const ExchangeRow* row = turn.rules.exchangeHeroes.Find(request.id);
  // Reckoned by the same function that fills the client's list, so the state checked here follows
  // the same rule as the one shown there.
  auto offers = OffersFor(player, turn.rules);
  const ExchangeHeroInfo* offer = FindIn(offers, request.id, &ExchangeHeroInfo::id);
  Demand(row && offer, Refused::kNotYours, "no such offer");
  // Turns away both those already taken and those still waiting for the one before.
  Demand(offer->exchangeState == int(State::Idle), Refused::kNotNow);
  Demand(player.data.level >= row->level, Refused::kLowLevel);
  turn.reason = EItemLogReason::HeroExchange;
  turn.Pay(row->gold, 0);
  // Must be noted before the list for the reply is built, so that it shows him as taken and the
  // next one as open.
  player.exchangedHeroes.push_back(row->id);
  Response_Hero_Buy welcome;
  welcome.newHero = Dated(TakeIn(turn, offer->heroInfo), turn.now, turn.rules);
  turn.Push(welcome);
  Response_Hero_Exchange reply;
  reply.exchangeHeroList = OffersFor(player, turn.rules);
  return reply;
}

const Commands kCommands{ShowOffers, Exchange};
const Told kTold{ShowOffers, &Player::exchangedHeroes};

}  // namespace
}  // namespace server
