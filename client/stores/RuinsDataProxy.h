#pragma once
#include "client/config/RuinsRules.h"
#include "client/core/IDataModelProx.h"
#include "client/core/Moment.h"
#include "client/messages/ActivityMessages.h"
#include "client/messages/Refused.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/RoleHeroData.h"

namespace game {

// How far the player is in the ruins, who of his heroes can go there, and the last fight.
class RuinsDataProxy : public TSingletonHotfix<RuinsDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Hero = std::shared_ptr<RoleHeroData>;
  static constexpr int kWaves = 3;  // in each house

  void Init() override;
  void Clear() override;

  // Asks until it is known how things stand; until then `house` is 0.
  virtual void Ask() { Await(0); }
  // Sends the party, unless it is not known how things stand.
  virtual void Fight();
  // Null when he is not at home.
  virtual Hero FindHero(int uid) const;
  // Who holds the house that is to be freed next; null when there is none.
  virtual const ExploreInstanceConfigData* Journey() const;

  int house = 0;             // beyond the last one when all are free
  int monsters = 0;          // that are left in it
  std::vector<Hero> heroes;  // who are idle elsewhere, with their wounds from here; the strongest first
  Moment nextDay;            // then they are whole again, or the way begins anew
  std::vector<int> party;    // who goes next, by their places; 0 for nobody

  Reply<Response_Activity_Battle> fight;                    // null before the first one
  const ExploreInstanceConfigData* fightJourney = nullptr;  // where it was
  int monstersBefore = 0;
  bool isFightNews = false;  // the player has neither seen it nor read how it has ended

  Signal<> onChange, onFight;
  Signal<Refused> onRefused;  // a fight

 private:
  virtual void Await(int seconds);
  virtual void TakeData(const Reply<Response_Activity_Data>& reply);
  virtual void TakeFight(const Reply<Response_Activity_Battle>& reply);
};

inline RuinsDataProxy& Ruins() { return *RuinsDataProxy::inst(); }

}  // namespace game
